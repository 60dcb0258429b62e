/*
 * Copies the marked fields of a view model into a script's table and, on request, back again. Bind
 * records which field each key stands for, and Notify goes by that record, so it returns false
 * before the first Bind.
 */
#include "scripting/lua/LuaViewModel.h"

#include "engine/base/types/Describe.h"

using namespace engine;

namespace Ashgrove::Scripts::Lua {

void LuaViewModel::Bind(const LuaTable& table) {
  lua_ = table;
  for (const auto* fields : {&GetType().Fields, &GetType().State}) {
    for (const FieldInfo& field : *fields) {
      const auto* inject = field.Attributes.Find<LuaInjectAttribute>();
      if (!inject) continue;
      // A field Gold mapped to "gold" is known to the script and to Notify as "gold" only. Should
      // two fields share a key, the later one takes it.
      const std::string key = inject->Mapping.value_or(field.Name);
      lua_.SetFrom(key, *field.Type, AddressOf(field));
      fields_.Set(key, &field);
      Log::Info(field.Name);
    }
  }
}

// The value is read apart first, so that a misfit changes nothing and nil empties the field.
bool LuaViewModel::Notify(const std::string& name) {
  const FieldInfo* field = fields_.ValueOr(name);
  if (!field) return false;
  const Temporary value(*field->Type);
  lua_.GetInto(name, *field->Type, value.Get());
  field->Type->Assign(AddressOf(*field), value.Get());
  return true;
}

void* LuaViewModel::AddressOf(const FieldInfo& field) { return field.At(StaticType().Resolve(this).Address); }

DESCRIBE(LuaViewModel) {
  type.Inherits<Component>().Methods<&LuaViewModel::Bind, &LuaViewModel::Notify, &LuaViewModel::Rebind>();
}

}  // namespace Ashgrove::Scripts::Lua
