#pragma once
#include "engine/tween/Tween.h"

namespace engine {

// A tween made of tweens and calls on one time line. It is filled in the frame that creates it, and a tween gets its
// delay and its loops before it is added. Incremental loops of the whole count as restarts.
//
//   Sequence::Create().Append(Tweens::Move(door, open, 1)).AppendInterval(2).AppendCallback(close).SetUnscaled();
class Sequence : public Tween {
 public:
  Sequence() = default;
  static Sequence Create();

  // Behind all that is there. A tween that is endless, has begun or belongs to a sequence is refused with an error.
  Sequence Append(Tween tween) const;
  Sequence AppendInterval(float seconds) const;
  // Calls are made only while the sequence runs forwards.
  Sequence AppendCallback(Callback<> call) const;
  // Together with what was appended last.
  Sequence Join(Tween tween) const;
  // At a time of the sequence.
  Sequence Insert(float time, Tween tween) const;
  Sequence InsertCallback(float time, Callback<> call) const;

 private:
  class Timeline;

  explicit Sequence(Tween tween) : Tween(tween) {}
  template <class F>
  Sequence Edit(F change) const;

  DESCRIBED(Sequence)
};

}  // namespace engine
