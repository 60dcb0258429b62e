#pragma once
#include "engine/base/Dictionary.h"
#include "engine/base/types/Value.h"
#include "framework/core/EventListeners.h"
#include "framework/core/Singleton.h"

struct NetworkEvent;

// Keeps the latest request, to send it again after a reconnection.
class IRequestKeeper {
 public:
  // On the thread that queues the request, under the bus mutex.
  virtual void Keep(engine::Shared<NetworkEvent> request) = 0;

 protected:
  ~IRequestKeeper() = default;
};

// The game's event bus. Any thread queues events; once a frame MonoEventManager hands them, first in first out, to the
// listeners of their exact class. Everything but queueing belongs to the main thread.
//
//   EventManager::AddListener(On<&HpBar::OnDamage>(this));  // void OnDamage(const DamageEvent&)
//   EventManager::QueueEvent(GameEndEvent(true));
class EventManager : public Singleton<EventManager> {
 public:
  template <class T>
  using EventDelegate = engine::Callback<const T&>;
  using InternalEventDelegate = engine::Callback<const engine::Shared<GameEvent>&>;
  using LuaEventDelegate = engine::Callback<const engine::Value&, const engine::Shared<GameEvent>&>;

  // With the limit on, each delivered event counts as one frame's duration against QueueProcessTime.
  bool LimitQueueProcessing = false;
  float QueueProcessTime = 0;

  // False, and the event is dropped, when its class has no listener at this moment.
  static bool QueueEvent(engine::Shared<GameEvent> event);
  template <std::derived_from<GameEvent> T>
  static bool QueueEvent(T event) {
    return Instance().Enqueue(ClassOf<T>(), std::make_shared<T>(std::move(event)));
  }
  // Delivers at once.
  static void TriggerEvent(engine::Shared<GameEvent> event);
  template <std::derived_from<GameEvent> T>
  static void TriggerEvent(T event) {
    TriggerEvent(std::make_shared<T>(std::move(event)));
  }

  // A listener that is registered already is ignored, and so is removing one that is not. A lambda needs its class
  // named, AddListener<GameEndEvent>([](auto&) {}), and is found again only through a copy of its EventDelegate.
  template <class T>
  static void AddListener(EventDelegate<T> listener) {
    if (listener) Instance().Add(ClassOf<T>(), std::make_shared<TypedEventListener<T>>(std::move(listener), false));
  }
  template <class T>
  static void AddListenerOnce(EventDelegate<T> listener) {
    if (listener) Instance().Add(ClassOf<T>(), std::make_shared<TypedEventListener<T>>(std::move(listener), true));
  }
  template <class T>
  static void RemoveListener(const EventDelegate<T>& listener) {
    Instance().Remove(ClassOf<T>(), listener.Identity());
  }
  template <class T>
  static bool HasLinstener(const EventDelegate<T>& listener) {
    const EventListeners* listeners = Instance().ListenersOf(ClassOf<T>());
    return listeners && listeners->Contains(listener.Identity());
  }

  // For scripts, which name the class. Each of the two kinds gives the least id that it has free, from 1. A name that
  // is no event class throws.
  static int AddListenerLua(const std::string& className, InternalEventDelegate listener);
  static void RemoveListenerLua(int id);
  static int AddListenerLuaTable(const std::string& className, LuaEventDelegate listener, engine::Value self);
  static void RemoveListenerLuaTable(int id);

  // It is given every NetworkEvent that the bus accepts, and takes itself back with none before it goes.
  static void SetRequestKeeper(IRequestKeeper* keeper);

  // The queued events stay.
  static void RemoveAll();
  // Removes the listeners and the queued events; the bus stays the instance.
  void Dispose() override;
  // For making sure that the bus exists: Instance().Check().
  void Check() const {}
  // Delivers the queued events, and those that their listeners queue. A listener's exception ends the drain, and the
  // rest waits for the next one; it comes out with the event's class in its trace.
  void Drain();

  // A moment in the life of the bus. It is passed when a later drain has begun, and all that was queued is delivered.
  struct Mark {
    uint64_t Drains = 0, Events = 0;
  };
  static Mark MarkNow();
  static bool HasPassed(Mark mark);

 private:
  struct Queued {
    EventListeners* Listeners;
    engine::Shared<GameEvent> Event;
  };
  struct LuaValue {
    const engine::TypeInfo* Class;
    engine::CallbackIdentity Identity;
  };
  using LuaValues = engine::Dictionary<int, LuaValue>;

  template <class T>
  static const engine::TypeInfo& ClassOf() {
    static_assert(std::same_as<decltype(&T::GetType), const engine::TypeInfo& (T::*)() const>,
                  "an event class needs a description of its own");
    static const engine::TypeInfo& type = T::StaticType();
    return type;
  }

  EventListeners* ListenersOf(const engine::TypeInfo& type) const;
  bool Enqueue(const engine::TypeInfo& type, std::shared_ptr<GameEvent>&& event);
  bool HasQueued();
  void Deliver(EventListeners* listeners, const engine::Shared<GameEvent>& event);
  void Add(const engine::TypeInfo& type, std::shared_ptr<EventListener> listener);
  void Remove(const engine::TypeInfo& type, engine::CallbackIdentity identity);
  int AddScriptListener(LuaValues& values, const std::string& className, InternalEventDelegate listener);
  const engine::TypeInfo* RemoveScriptListener(LuaValues& values, int id);

  // A class's entry stays once it is made, so that queued events can point to it.
  engine::Dictionary<const engine::TypeInfo*, std::shared_ptr<EventListeners>> listeners_;
  std::vector<Queued> arriving_;
  // The main thread takes all that has arrived at once, and works it off without the mutex.
  std::vector<Queued> taken_;
  size_t nextTaken_ = 0;
  uint64_t queuedCount_ = 0;
  Mark reached_;
  LuaValues luaListeners_, luaTableListeners_;
  IRequestKeeper* keeper_ = nullptr;
  const engine::TypeInfo* requestClass_ = nullptr;

  DESCRIBED(EventManager)
};
