/*
 * Runs child tweens and calls from a list sorted by start time, as if they were one tween. The
 * methods that fill it go through Edit, which lets them at the Timeline only until it is sealed.
 * While it runs, Apply and EndLoop turn a weight into a time for Show, which seeks children and
 * makes calls on the way forwards and leaves the way back to GoBackTo. Entered and Passed record
 * how far each entry has come, and shown_ tells the direction.
 */
#include "engine/tween/Sequence.h"

#include <ranges>

#include "engine/base/Log.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/loop/Time.h"
#include "engine/tween/detail/RunningTween.h"

namespace engine {

class Sequence::Timeline final : public detail::RunningTween {
 public:
  Timeline() : RunningTween(Ease::Linear) {}

  // Remembers the old end as the start that Join uses. Append 1 s, append 2 s, join 5 s: they
  // start at 0, 1 and 1, and the next append starts at 6.
  double NextStart() { return LastAppended = Duration(); }

  void Add(double time, const Ref<RunningTween>& tween) {
    // The time is tested before Nest is called, so a tween refused for its time has not been
    // claimed.
    if (!tween || !Accepts(time)) return;
    if (tween == this || !tween->Nest()) {
      return Log::Error("A sequence takes no tween that is endless, has begun or belongs to a sequence");
    }
    // The child's delay becomes part of its place: at time 2, a delay of 0.5 and a length of 3
    // give 2.5 to 5.5.
    Place({time + tween->Delay(), time + tween->Delay() + tween->Length(), tween});
  }

  void Add(double time, Callback<> call) {
    if (Accepts(time)) Place({time, time, nullptr, std::move(call)});
  }

  void Rewind() override {
    RunningTween::Rewind();
    RewindEntries();
  }

  void Drop() override {
    if (!IsAlive()) return;
    RunningTween::Drop();
    for (const Entry& entry : entries_) {
      if (entry.Child) entry.Child->Drop();
    }
  }

  double LastAppended = 0;

 private:
  struct Entry {
    double Start, End;
    Ref<RunningTween> Child;
    Callback<> Call;
    bool Entered = false, Passed = false;
  };

  static bool Accepts(double time) {
    const bool isGood = time >= 0 && std::isfinite(time);
    if (!isGood) Log::Error("A sequence has no time {0}", time);
    return isGood;
  }

  void Place(Entry entry) {
    SetDuration(std::max(Duration(), entry.End));
    // upper_bound puts an entry behind those with the same start, so they run in the order in
    // which they were added. Show stops at the first entry that is still to come and relies on
    // this sorting.
    entries_.insert(std::ranges::upper_bound(entries_, entry.Start, {}, &Entry::Start), std::move(entry));
  }

  void Begin() override {}
  // Whole increments are taken off, so the time stays within one pass: weight 2.25 with 2
  // increments and a duration of 4 shows time 1.
  void Apply(float weight) override { Show((weight - Increments()) * Duration()); }

  void EndLoop(bool backwards, bool restarts) override {
    // The pass is played to its very end before the entries are reset; otherwise those between the
    // last frame and the end would be skipped.
    Show(backwards ? 0 : Duration());
    if (backwards || restarts) RewindEntries();
  }

  void Show(double time) {
    if (time < std::exchange(shown_, time)) return GoBackTo(time);
    for (Entry& entry : entries_) {
      // Asked again for each entry, since a call made in this loop can end the sequence.
      if (!IsAlive() || entry.Start > time + detail::GameClock::Tolerance) break;
      if (entry.Passed) continue;
      entry.Entered = true;
      // A call has passed at once, and is marked so before it is made. A child has passed when
      // Seek says so.
      entry.Passed = !entry.Child || entry.Child->Seek(time - entry.Start);
      Guard(entry.Call, "a sequence");
      if (entry.Passed && entry.Child) entry.Child->Notify(&Rare::Completed);
    }
  }

  // Later entries first, so that the earliest has the last word on a value that they share.
  void GoBackTo(double time) {
    for (Entry& entry : std::views::reverse(entries_)) {
      // Entries that were never reached, or that end by this time, stay as they are. For a child
      // from 1 to 3, time 2 seeks it to 1 and time 0.5 rewinds it. A call at 2 is reset below 2,
      // and so is made again on the next way forwards.
      if (!entry.Entered || entry.End <= time) continue;
      entry.Passed = false;
      if (time < entry.Start) {
        Reset(entry);
      } else if (entry.Child) {
        entry.Child->Seek(time - entry.Start);
      }
    }
  }

  void RewindEntries() {
    shown_ = 0;
    std::ranges::for_each(std::views::reverse(entries_), &Reset);
  }

  static void Reset(Entry& entry) {
    entry.Passed = false;
    // A child that was never entered is not rewound, so its target is left alone.
    if (std::exchange(entry.Entered, false) && entry.Child) entry.Child->Rewind();
  }

  std::vector<Entry> entries_;  // by their start
  double shown_ = 0;
};

template <class F>
Sequence Sequence::Edit(F change) const {
  if (!running_) return *this;
  if (running_->IsSealed()) {
    Log::Error("A sequence that has begun or belongs to another takes nothing more");
  } else {
    // The cast holds because Create, which starts a Timeline, is what fills a Sequence's handle
    // here.
    change(static_cast<Timeline&>(*running_));
  }
  return *this;
}

Sequence Sequence::Create() { return Sequence(Timeline::Start(new Timeline, nullptr, 0)); }

Sequence Sequence::Append(Tween tween) const {
  return Edit([&](Timeline& line) { line.Add(line.NextStart(), tween.running_); });
}

Sequence Sequence::AppendInterval(float seconds) const {
  // An empty call at the far end stretches the duration. A negative interval counts as 0, and a
  // Join after it starts where the interval starts.
  return Edit([&](Timeline& line) { line.Add(line.NextStart() + std::max(seconds, 0.0f), Callback<>()); });
}

Sequence Sequence::AppendCallback(Callback<> call) const {
  return Edit([&](Timeline& line) { line.Add(line.NextStart(), std::move(call)); });
}

Sequence Sequence::Join(Tween tween) const {
  return Edit([&](Timeline& line) { line.Add(line.LastAppended, tween.running_); });
}

Sequence Sequence::Insert(float time, Tween tween) const {
  return Edit([&](Timeline& line) { line.Add(time, tween.running_); });
}

Sequence Sequence::InsertCallback(float time, Callback<> call) const {
  return Edit([&](Timeline& line) { line.Add(time, std::move(call)); });
}

DESCRIBE(Sequence) {
  using S = Sequence;
  type.Inherits<Tween>()
      .Methods<&S::Create, &S::Append, &S::AppendInterval, &S::AppendCallback, &S::Join, &S::Insert,
               &S::InsertCallback>();
}

}  // namespace engine
