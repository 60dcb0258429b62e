#pragma once
#include <functional>
#include <vector>

#include "engine/scene/loop/Routine.h"
#include "framework/core/EventManager.h"

// What its owner has added to the world: listeners, waits and changes. Release takes them all back, and so does the
// destructor.
//
//   held_.Listen(On<&HpBar::OnDamage>(this));
//   held_.Keep(GameHelper::Wait(2, {this, [this] { Hide(); }}));
//   held_.OnRelease([] { GameHelper::GameResume(); });
class Holdings {
 public:
  Holdings() = default;
  Holdings(const Holdings&) = delete;
  Holdings& operator=(const Holdings&) = delete;
  ~Holdings() { Release(); }

  // A listener that is on the bus already stays single. A lambda needs its class named: Listen<GameEndEvent>(...).
  template <class T>
  void Listen(EventManager::EventDelegate<T> listener) {
    if (EventManager::HasLinstener(listener)) return;
    // A delivery under way still reaches a removed listener, whose target may be gone by then.
    const auto isHeld = std::make_shared<bool>(true);
    EventManager::AddListener<T>({listener.Identity(), [listener, isHeld](const T& event) {
                                    if (*isHeld) listener(event);
                                  }});
    OnRelease([listener, isHeld] {
      *isHeld = false;
      if (EventManager::Existing()) EventManager::RemoveListener(listener);
    });
  }
  // Gives the handle back.
  engine::RoutineHandle Keep(engine::RoutineHandle wait);
  // What `undo` takes back may be gone by then. An exception in it is logged, and the rest is still released.
  void OnRelease(std::function<void()> undo) { undos_.push_back(std::move(undo)); }

  // Stops the waits, then undoes the rest, the latest first.
  void Release();

 private:
  std::vector<engine::RoutineHandle> waits_;
  std::vector<std::function<void()>> undos_;
};
