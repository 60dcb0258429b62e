#include "engine/lua/binding/Binding.h"

namespace engine::lua {
namespace {

Box& PushBox(lua_State* L, const TypeInfo& type, size_t valueSize = 0) {
  luaL_checkstack(L, 12, nullptr);
  Box& box = *new (lua_newuserdatauv(L, sizeof(Box) + valueSize, 1)) Box{&type};
  PushMetatable(L, type);
  lua_setmetatable(L, -2);
  return box;
}

// Pushes the box that scripts already know under `key` if `isSame` accepts it, or else a new one that `make` pushes.
template <class IsSame, class Make>
void PushKnown(lua_State* L, const char* table, lua_Integer key, IsSame isSame, Make make) {
  PushRegistryTable(L, table, true);
  if (lua_rawgeti(L, -1, key) == LUA_TNIL || !isSame(*BoxAt(L, -1))) {
    lua_pop(L, 1);
    make();
    lua_pushvalue(L, -1);
    lua_rawseti(L, -3, key);
  }
  lua_remove(L, -2);
}

}  // namespace

bool Box::IsGone() const {
  if (!Address || Owner.WasDestroyed()) return true;
  // What lay outside the parent's bytes stays behind when the parent becomes a copy.
  return Parent && (Parent->IsGone() || (!OffsetInParent && Parent->Place() != ParentPlace));
}

void* Box::OpenSlowly() const { return IsGone() ? throw LuaError("the " + Type->Name + " no longer exists") : Place(); }

void* Box::OpenForWriting() const {
  for (const Box* box = this; box; box = box->Parent) {
    if (box->IsItemCopy) throw LuaError("this " + box->Type->Name + " is a copy of an item; replace the item instead");
  }
  return Open();
}

Box& Self(lua_State* L) {
  Box* box = BoxAt(L, 1);
  if (!box) throw LuaError("the object is missing; call with ':'");
  return *box;
}

void PushObject(lua_State* L, Object* object) {
  if (!object || !object->IsAlive()) return lua_pushnil(L);
  PushKnown(
      L, "objects", object->InstanceId(), [](const Box&) { return true; },
      [&] {
        const Instance instance = Object::StaticType().Resolve(object);
        Box& box = PushBox(L, *instance.Type);
        box.Address = instance.Address;
        box.Owner = object;
      });
}

void PushShared(lua_State* L, Instance target, std::shared_ptr<void> share) {
  PushKnown(
      L, "shared", reinterpret_cast<lua_Integer>(target.Address),
      [&](const Box& box) { return box.Type == target.Type; },
      [&] {
        Box& box = PushBox(L, *target.Type);
        box.Address = target.Address;
        box.Share = std::move(share);
      });
}

Box& PushBorrowed(lua_State* L, Instance target, int parent) {
  Box& box = PushBox(L, *target.Type);
  box.Address = target.Address;
  if (parent != 0) {
    box.Parent = BoxAt(L, parent);
    box.ParentPlace = box.Parent->Open();
    lua_pushvalue(L, parent);
    lua_setiuservalue(L, -2, 1);
    // A part of its parent's bytes follows the parent when that becomes a copy.
    const auto offset = reinterpret_cast<uintptr_t>(target.Address) - reinterpret_cast<uintptr_t>(box.ParentPlace);
    if (offset < box.Parent->Type->Size) box.OffsetInParent = offset;
  }
  return box;
}

void* PushEmptyBox(lua_State* L, const TypeInfo& type) { return &PushBox(L, type, type.Size) + 1; }

void Filled(Box& box) {
  box.Address = &box + 1;
  box.HoldsValue = true;
}

void EndLoan(Box& box) {
  if (box.Type->NewShared && box.Type->Assign) {
    box.Share = box.Type->NewShared();
    box.Type->Assign(box.Share.get(), box.Address);
  }
  box.Address = box.Share.get();
}

// Leaves a box that is gone, because a finaliser may still come across it.
int CollectBox(lua_State* L) {
  Box& box = *BoxAt(L, 1);
  void* address = std::exchange(box.Address, nullptr);
  if (std::exchange(box.HoldsValue, false) && box.Type->Destruct) box.Type->Destruct(address);
  box.Share.reset();
  return 0;
}

}  // namespace engine::lua
