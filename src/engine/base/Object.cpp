#include "engine/base/Object.h"

#include <vector>

#include "engine/base/Ref.h"
#include "engine/base/types/Describe.h"

namespace engine {

int32_t detail::livingIds[MaxObjects];
Object* detail::livingObjects[MaxObjects];

namespace {

struct Slots {
  uint32_t Used = 1;  // slot 0 is the empty Ref's
  int32_t LastId = 0;
  std::vector<uint32_t> Free;
  std::vector<Object*> Retired;
};

// Never destroyed: objects that statics pin are released after main has returned.
Slots& TheSlots() {
  static Slots& slots = *new Slots;
  return slots;
}

void Vacate(uint32_t slot) {
  detail::livingIds[slot] = 0;
  detail::livingObjects[slot] = nullptr;
  TheSlots().Free.push_back(slot);
}

}  // namespace

void detail::ThrowMissingObject(const char* signature) {
  std::string_view name = signature;  // "... [with T = engine::Camera]"
  name.remove_prefix(name.find("T = ") + 4);
  name.remove_suffix(1);
  throw MissingObject(std::string(name));
}

Object::Object() {
  Slots& slots = TheSlots();
  if (!slots.Free.empty()) {
    slot_ = slots.Free.back();
    slots.Free.pop_back();
  } else if (slots.Used < detail::MaxObjects) {
    slot_ = slots.Used++;
  } else {
    throw std::length_error("too many objects are alive");
  }
  id_ = ++slots.LastId;
  detail::livingIds[slot_] = id_;
  detail::livingObjects[slot_] = this;
}

Object::~Object() {
  if (!retired_) Vacate(slot_);
}

void Object::Retire() {
  if (std::exchange(retired_, true)) return;
  Vacate(slot_);
  TheSlots().Retired.push_back(this);
}

void Object::Unpin() const {
  if (--pins_ == 0 && collected_) delete this;
}

void Object::CollectRetired() {
  std::vector<Object*>& retired = TheSlots().Retired;
  // A destructor may retire further objects.
  for (size_t i = 0; i < retired.size(); ++i) {
    Object* object = retired[i];
    object->collected_ = true;
    if (object->pins_ == 0) delete object;
  }
  retired.clear();
}

Object* Object::FromInstanceId(int32_t id) {
  for (uint32_t slot = 1; slot < TheSlots().Used; ++slot) {
    if (detail::livingIds[slot] == id) return detail::livingObjects[slot];
  }
  return nullptr;
}

DESCRIBE(Object) { type.Methods<&Object::InstanceId, &Object::IsAlive>(); }

}  // namespace engine
