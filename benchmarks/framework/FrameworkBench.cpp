#include <boost/signals2.hpp>
#include <thread>
#include <typeindex>

#include "Bench.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/loop/Loop.h"
#include "framework/core/EventManager.h"
#include "framework/core/events/battle/ActorEvents.h"
#include "framework/game/pool/ObjectPool.h"
#include "framework/game/time/TimedCallbacks.h"
#include "support/Sandbox.h"

using namespace engine;

namespace {

struct HpWatcher : Component {
  float Sum = 0;
  void OnHp(const PlayerHPChangeEvent& event) { Sum += event.curHp; }
};

// The same service on Boost.Signals2: events of any class, queued from any thread, delivered by class.
class SignalsBus {
 public:
  auto& SignalOf(std::type_index type) { return signals_[type]; }

  void Queue(std::shared_ptr<GameEvent> event) {
    const std::lock_guard lock(mutex_);
    if (const auto found = signals_.find(typeid(*event)); found != signals_.end()) {
      queue_.emplace_back(&found->second, std::move(event));
    }
  }
  void Drain() {
    {
      const std::lock_guard lock(mutex_);
      taken_.swap(queue_);
    }
    for (const auto& [signal, event] : taken_) (*signal)(*event);
    taken_.clear();
  }

 private:
  using Signal = boost::signals2::signal<void(const GameEvent&)>;

  std::mutex mutex_;
  std::map<std::type_index, Signal> signals_;
  std::vector<std::pair<Signal*, std::shared_ptr<GameEvent>>> queue_, taken_;
};

struct PooledPart : Component {
  float Speed = 1, Range = 2;
  Vector3 Offset;
  Ref<Transform> Target;

  DESCRIBED(PooledPart)
};

DESCRIBE(PooledPart) {
  type.Inherits<Component>().Fields<&PooledPart::Speed, &PooledPart::Range, &PooledPart::Offset, &PooledPart::Target>();
}

}  // namespace

BENCH(EventBus) {
  constexpr int EventsAFrame = 100;
  const Sandbox sandbox;
  std::thread([] {}).join();  // a game has threads, and locks and counts are cheaper until there is one
  SignalsBus theirs;
  for (int i = 0; i < 4; ++i) {
    HpWatcher* watcher = SceneObject::Create("Watcher")->AddComponent<HpWatcher>().Get();
    EventManager::AddListener(On<&HpWatcher::OnHp>(watcher));
    theirs.SignalOf(typeid(PlayerHPChangeEvent)).connect([watcher](const GameEvent& event) {
      watcher->OnHp(static_cast<const PlayerHPChangeEvent&>(event));
    });
  }
  bench::Compare("queue 100 events, deliver each to 4 listeners", {[] {
                   for (int i = 0; i < EventsAFrame; ++i) EventManager::QueueEvent(PlayerHPChangeEvent(1, 2));
                   EventManager::Instance().Drain();
                 }},
                 "Boost.Signals2", {[&] {
                   for (int i = 0; i < EventsAFrame; ++i) theirs.Queue(std::make_shared<PlayerHPChangeEvent>(1, 2));
                   theirs.Drain();
                 }},
                 bench::FasterBy(3));
}

BENCH(PendingWaits) {
  const Sandbox sandbox;
  const auto frameTime = [] {
    const bench::Contender frame{[] { Loop::Step(0.016f); }};
    return bench::Measure(frame, frame).first;
  };
  const double idle = frameTime();
  for (int i = 0; i < 10'000; ++i) GameHelper::Wait(1e9f + 100.0f * i, [] { std::abort(); });
  bench::Report("frame with 10,000 pending waits", frameTime(), "none pending + 20 us", idle + 20e-6, bench::AtMost(1));
}

BENCH(ObjectPool) {
  const Sandbox sandbox;
  const Ref<SceneObject> shot = SceneObject::CreateTemplate("Bullet_Rifle_Normal");
  for (int i = 0; i < 5; ++i) shot->AddComponent<PooledPart>()->Target = shot->GetTransform();
  ObjectPool& pool = ObjectPool::Instance();
  bench::Compare("take and return 100 pooled objects of 5 components", {[&] {
                   for (int i = 0; i < 100; ++i) pool.RecycleObj(pool.GetObj(shot));
                 }},
                 "instantiate and destroy", {[&] {
                   for (int i = 0; i < 100; ++i) Instantiate(shot)->Destroy();
                   detail::RunDestructions();
                   Object::CollectRetired();
                 }},
                 bench::FasterBy(10));
}
