#pragma once
#include "engine/base/Dictionary.h"
#include "engine/lua/LuaValues.h"
#include "engine/scene/Component.h"

namespace Ashgrove::Scripts::Lua {

inline namespace Attribute {

// On a view model's field: type.Fields<&ShopModel::Gold>().With(LuaInjectAttribute{"gold"}).
struct LuaInjectAttribute {
  std::optional<std::string> Mapping;  // its name in Lua, when that is not the field's own
};

}  // namespace Attribute

// Shares values with a script. A subclass's marked fields are copied into the script's table before the script runs.
class LuaViewModel : public engine::Component {
 public:
  void Bind(const engine::LuaTable& table);
  // Copies the script's value of that name back into its field. False for a name that was never injected.
  bool Notify(const std::string& name);
  // Overwrites the script's values with the fields'.
  void Rebind() { Bind(lua_); }

 private:
  void* AddressOf(const engine::FieldInfo& field);

  engine::Dictionary<std::string, const engine::FieldInfo*> fields_;
  engine::LuaTable lua_;

  DESCRIBED(LuaViewModel)
};

}  // namespace Ashgrove::Scripts::Lua
