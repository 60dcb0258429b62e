/*
 * Carries events from the threads that queue them to the listeners of their class. Enqueue appends
 * to arriving_ under busMutex, Drain swaps that batch into taken_ and works it off outside the
 * mutex, and TriggerEvent goes straight to Deliver. Script listeners use the same Add and Remove,
 * with ids that lead back to their class and identity. Running counts of queued and delivered
 * events let a Mark tell when an earlier backlog is done.
 */
#include "framework/core/EventManager.h"

#include "engine/base/Log.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/loop/Time.h"
#include "framework/core/events/NetworkEvent.h"
#include "framework/game/extensions/Containers.h"

using namespace engine;

namespace {

// Guards the arriving events and every change of the listeners. Recursive, because the request keeper runs under it.
std::recursive_mutex busMutex;

// Each is a registration of its own, also of a function that is registered already.
class ScriptListener final : public EventListener {
 public:
  explicit ScriptListener(EventManager::InternalEventDelegate callback) : callback_(std::move(callback)) {
    // The object's own address is its identity, so two registrations of one function stay apart
    // and an id removes just its own.
    Identity.Target = this;
  }

  void Call(const Shared<GameEvent>& event) const override { callback_(event); }
  bool OwnerIsGone() const override { return false; }

 private:
  EventManager::InternalEventDelegate callback_;
};

class FailedDelivery final : public std::runtime_error, public Traced {
 public:
  FailedDelivery(std::exception_ptr cause, const TypeInfo& eventClass)
      : std::runtime_error(MessageOf(cause)), trace_("in a listener of " + eventClass.FullName) {
    // Rethrowing gives access to the cause's type. A Traced cause puts its own trace before the
    // line for this event class; others leave that line alone.
    try {
      std::rethrow_exception(cause);
    } catch (const Traced& traced) {
      trace_ = traced.Trace() + '\n' + trace_;
    } catch (...) {
    }
  }

  std::string Trace() const override { return trace_; }

 private:
  std::string trace_;
};

}  // namespace

bool EventManager::QueueEvent(Shared<GameEvent> event) {
  const TypeInfo& type = event->GetType();
  return Instance().Enqueue(type, std::move(event));
}

bool EventManager::Enqueue(const TypeInfo& type, std::shared_ptr<GameEvent>&& event) {
  const std::lock_guard lock(busMutex);
  EventListeners* listeners = ListenersOf(type);
  // A refused event reaches neither the keeper nor queuedCount_. If it were counted, a Mark could
  // wait for a delivery that never comes.
  if (!listeners || listeners->IsEmpty()) return false;
  // Comparing addresses admits this exact class, on which the static cast relies.
  if (keeper_ && &type == requestClass_) keeper_->Keep(std::static_pointer_cast<NetworkEvent>(event));
  arriving_.push_back({listeners, std::move(event)});
  ++queuedCount_;
  return true;
}

void EventManager::SetRequestKeeper(IRequestKeeper* keeper) {
  EventManager& bus = Instance();
  const std::lock_guard lock(busMutex);
  bus.keeper_ = keeper;
  bus.requestClass_ = &ClassOf<NetworkEvent>();
}

void EventManager::Drain() {
  ++reached_.Drains;
  float elapsed = 0;
  // With QueueProcessTime 0.05 and a frame of 0.02, elapsed goes 0.02, 0.04, 0.06, so three events
  // are delivered. With 0 one event still passes, since the test comes before its cost is added.
  while (!(LimitQueueProcessing && elapsed > QueueProcessTime) && HasQueued()) {
    // The event leaves the queue and is counted before its listeners run, so one that throws is
    // not delivered again and holds up no Mark. The local copy also outlives a Dispose called by a
    // listener.
    const Queued next = std::move(taken_[nextTaken_++]);
    ++reached_.Events;
    try {
      Deliver(next.Listeners, next.Event);
    } catch (...) {
      throw FailedDelivery(std::current_exception(), next.Event->GetType());
    }
    if (LimitQueueProcessing) elapsed += Time::Delta();
  }
}

EventManager::Mark EventManager::MarkNow() {
  const std::lock_guard lock(busMutex);
  // With 4 drains begun and 10 events queued so far, the mark is 5 and 10. The added one keeps a
  // mark taken on an empty queue from passing before another drain begins.
  return {Instance().reached_.Drains + 1, Instance().queuedCount_};
}

bool EventManager::HasPassed(Mark mark) {
  const Mark reached = Instance().reached_;
  return reached.Drains >= mark.Drains && reached.Events >= mark.Events;
}

bool EventManager::HasQueued() {
  // The mutex is needed only when the batch is used up. Events that listeners queue meanwhile land
  // in arriving_ and so come after the whole current batch, which keeps the order.
  if (nextTaken_ < taken_.size()) return true;
  taken_.clear();
  nextTaken_ = 0;
  const std::lock_guard lock(busMutex);
  taken_.swap(arriving_);
  return !taken_.empty();
}

void EventManager::TriggerEvent(Shared<GameEvent> event) {
  // Such an event overtakes those still queued and changes neither count, so no Mark takes notice
  // of it.
  Instance().Deliver(Instance().ListenersOf(event->GetType()), event);
}

void EventManager::Deliver(EventListeners* listeners, const Shared<GameEvent>& event) {
  // Listeners may have left since the event was queued, so an accepted event can still find none.
  if (!listeners || listeners->IsEmpty()) {
    return Log::Warning("EventManager:No listener for event:" + event->GetType().FullName);
  }
  listeners->Deliver(event);
  // Without a Once listener, delivery needs neither the mutex nor a pass over the list.
  if (!listeners->HasOnceListeners()) return;
  const std::lock_guard lock(busMutex);
  listeners->RemoveIf([](const EventListener& listener) { return listener.Once; });
}

// The main thread may call this without the mutex, as it alone changes the table; Enqueue can run
// on other threads and must hold it.
EventListeners* EventManager::ListenersOf(const TypeInfo& type) const {
  const auto* listeners = listeners_.Find(&type);
  return listeners ? listeners->get() : nullptr;
}

void EventManager::Add(const TypeInfo& type, std::shared_ptr<EventListener> listener) {
  const std::lock_guard lock(busMutex);
  std::shared_ptr<EventListeners>& listeners = listeners_[&type];
  if (!listeners) listeners = std::make_shared<EventListeners>();
  if (!listeners->Contains(listener->Identity)) listeners->Add(std::move(listener));
}

void EventManager::Remove(const TypeInfo& type, CallbackIdentity identity) {
  const std::lock_guard lock(busMutex);
  if (EventListeners* listeners = ListenersOf(type)) {
    listeners->RemoveIf([&](const EventListener& listener) { return listener.Identity == identity; });
  }
}

int EventManager::AddScriptListener(LuaValues& values, const std::string& className, InternalEventDelegate listener) {
  const TypeInfo* type = Types::Find(className);
  // Checked before an id is taken, so a bad name leaves nothing behind in `values`.
  if (!type || !type->Is(GameEvent::StaticType())) throw std::invalid_argument("no event class is named " + className);
  auto registration = std::make_shared<ScriptListener>(std::move(listener));
  const int id = ExtensionMethods::NewId(values);
  values.Add(id, {type, registration->Identity});
  Add(*type, std::move(registration));
  return id;
}

const TypeInfo* EventManager::RemoveScriptListener(LuaValues& values, int id) {
  // The entry is copied first, since removing the id loses the class and identity by which the bus
  // finds the listener.
  const LuaValue value = values.ValueOr(id);
  if (values.Remove(id)) Remove(*value.Class, value.Identity);
  return value.Class;
}

int EventManager::AddListenerLua(const std::string& className, InternalEventDelegate listener) {
  return Instance().AddScriptListener(Instance().luaListeners_, className, std::move(listener));
}

void EventManager::RemoveListenerLua(int id) { Instance().RemoveScriptListener(Instance().luaListeners_, id); }

int EventManager::AddListenerLuaTable(const std::string& className, LuaEventDelegate listener, Value self) {
  const int id =
      Instance().AddScriptListener(Instance().luaTableListeners_, className,
                                   [listener, self](const Shared<GameEvent>& event) { listener(self, event); });
  Log::Info("[Lua事件]添加监听{0},ID:{1}", className, id);
  return id;
}

void EventManager::RemoveListenerLuaTable(int id) {
  if (const TypeInfo* type = Instance().RemoveScriptListener(Instance().luaTableListeners_, id)) {
    Log::Info("[Lua事件]移除监听{0},ID:{1}", type->FullName, id);
  }
}

void EventManager::RemoveAll() {
  EventManager& bus = Instance();
  const std::lock_guard lock(busMutex);
  // The lists are emptied but not erased, because queued events still point to them. Unless new
  // listeners come, those events end in Deliver's warning.
  for (const auto& listeners : bus.listeners_.Values()) listeners->RemoveIf([](const EventListener&) { return true; });
  bus.luaListeners_.Clear();
  bus.luaTableListeners_.Clear();
}

void EventManager::Dispose() {
  RemoveAll();
  taken_.clear();
  nextTaken_ = 0;
  const std::lock_guard lock(busMutex);
  arriving_.clear();
  // Discarded events count as reached: with 10 queued and 7 delivered, the count jumps to 10.
  // Otherwise it would stay 3 behind and hold up later marks.
  reached_.Events = queuedCount_;
}

// For tools that look for leaks: of all classes, without those whose owner is gone.
template <auto ByClass>
static int ListenerCount() {
  int count = 0;
  for (const auto& [eventClass, listeners] : EventManager::Instance().*ByClass) {
    // RemoveIf serves as the walk here. It tests for a lost owner before it calls the lambda, so
    // ownerless listeners leave uncounted and the others stay.
    listeners->RemoveIf([&](const EventListener&) {
      ++count;
      return false;
    });
  }
  return count;
}

DESCRIBE(EventManager) {
  type.State<&EventManager::LimitQueueProcessing, &EventManager::QueueProcessTime>()
      .Method<static_cast<bool (*)(Shared<GameEvent>)>(&EventManager::QueueEvent)>("QueueEvent")
      .Method<static_cast<void (*)(Shared<GameEvent>)>(&EventManager::TriggerEvent)>("TriggerEvent")
      .Method<&ListenerCount<&EventManager::listeners_>>("ListenerCount")
      .Methods<&EventManager::AddListenerLua, &EventManager::RemoveListenerLua, &EventManager::AddListenerLuaTable,
               &EventManager::RemoveListenerLuaTable, &EventManager::RemoveAll, &EventManager::Check>();
}
