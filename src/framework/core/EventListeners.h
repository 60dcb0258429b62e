#pragma once
#include "engine/base/Callback.h"
#include "engine/base/Nullable.h"
#include "framework/core/GameEvent.h"

// One registration on the event bus, the game's or a script's.
class EventListener {
 public:
  virtual ~EventListener() = default;
  virtual void Call(const engine::Shared<GameEvent>& event) const = 0;
  virtual bool OwnerIsGone() const = 0;

  engine::CallbackIdentity Identity;
  bool Once = false;
};

template <class T>
class TypedEventListener final : public EventListener {
 public:
  TypedEventListener(engine::Callback<const T&> callback, bool once) : callback_(std::move(callback)) {
    Identity = callback_.Identity();
    Once = once;
  }

  void Call(const engine::Shared<GameEvent>& event) const override { callback_(static_cast<const T&>(*event.get())); }
  bool OwnerIsGone() const override { return callback_.OwnerIsGone(); }

 private:
  engine::Callback<const T&> callback_;
};

// The listeners of one event class, in the order of their registration. A delivery goes to those that were there when
// it began.
class EventListeners {
 public:
  bool IsEmpty() const { return list_.empty(); }
  bool Contains(const engine::CallbackIdentity& identity) const;
  bool HasOnceListeners() const { return hasOnce_; }

  void Add(std::shared_ptr<EventListener> listener);
  // Listeners whose owner is gone leave with the chosen ones.
  void RemoveIf(const std::function<bool(const EventListener&)>& chosen);
  void Deliver(const engine::Shared<GameEvent>& event);

 private:
  using List = std::vector<std::shared_ptr<EventListener>>;

  List list_;
  std::vector<List> stillWalked_;  // former states of the list, kept until the running deliveries have ended
  int deliveries_ = 0;
  bool hasOnce_ = false;
};
