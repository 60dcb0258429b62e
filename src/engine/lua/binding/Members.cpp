// Fields, properties and methods of objects, and the tables of classes, enumerations and namespaces.
#include <map>

#include "engine/base/math/Quaternion.h"
#include "engine/lua/binding/Binding.h"

namespace engine::lua {
namespace {

// Gathers methods of one name into one Overloads, in the order described, on which Choose relies
// between equal fits. The map points into `members.Methods`, so adding there must not move earlier
// elements.
Members MembersOf(const TypeInfo& type) {
  Members members;
  std::map<std::string_view, Overloads*> methods;
  for (const MethodInfo& method : type.Methods) {
    Overloads*& overloads = methods[method.Name];
    if (!overloads) overloads = &members.Methods.emplace_back(&type, method.Name);
    overloads->Methods.push_back(&method);
  }
  for (const FieldInfo& field : type.Fields) members.Values.push_back({field.Name, &field});
  for (const FieldInfo& field : type.State) members.Values.push_back({field.Name, &field});
  for (const PropertyInfo& property : type.Properties) members.Values.push_back({property.Name, nullptr, &property});
  return members;
}

// A table of all members by name: a method is its closure, anything else a pointer to its Member.
void PushMembers(lua_State* L, const TypeInfo& type) {
  // The closures and pointers pushed below refer into this entry, so it is kept in the
  // interpreter. A class's metatable and its scope both come here and share it.
  const auto [place, isNew] = Interpreter::Get().MembersByClass.try_emplace(&type);
  Members& members = place->second;
  if (isNew) members = MembersOf(type);
  lua_newtable(L);
  for (const Overloads& overloads : members.Methods) {
    PushPointer(L, &overloads);
    lua_pushcclosure(L, &Entry<CallOverloads>, 1);
    lua_setfield(L, -2, overloads.Name.c_str());
  }
  // Values are set after the methods, so a field or property replaces a method of the same name.
  for (const Member& member : members.Values) {
    PushPointer(L, &member);
    lua_setfield(L, -2, member.Name.c_str());
  }
}

LuaError NoSuchMember(lua_State* L, const std::string& owner) {
  // Makes text of any key, as scripts can index with numbers or objects too.
  luaL_tolstring(L, 2, nullptr);
  return LuaError(Format("{0} has no member {1}", owner, TextAt(L, -1)));
}

// The object of a member that is not static; `box` is none when the member was reached through its class.
void* ObjectFor(const Box* box, bool isStatic, const std::string& name) {
  if (isStatic) return nullptr;
  return box ? box->Open() : throw LuaError(name + " belongs to an object, not to its class");
}

int GetMember(lua_State* L, const Member& member, const Box* box) {
  // Drops the key and what FindMember left, so that only the object, or the scope, remains at 1.
  lua_settop(L, 1);
  if (member.Property) {
    const MethodInfo& getter = member.Property->Getter;
    // A free function may stand for a property by taking the object.
    if (getter.IsStatic) return CallMethod(L, getter, nullptr, getter.Parameters.empty() ? 2 : 1, 0);
    return CallMethod(L, getter, ObjectFor(box, false, getter.Name), 2, 1);
  }
  const FieldInfo& field = *member.Field;
  void* value = field.At(ObjectFor(box, field.StaticAddress, field.Name));
  // A field inside an object names that object as its parent; a static field has none.
  const int parent = field.StaticAddress ? 0 : 1;
  // Behind a setter, a field must not be changed in place.
  if (IsLive(*field.Type) && !field.IsReadOnly && !field.Setter) {
    // The script gets a view of the field itself, so `object.Field.X = 1` reaches the object.
    // Otherwise it gets what Push makes of the value.
    PushBorrowed(L, {field.Type, value}, parent);
  } else {
    Push(L, *field.Type, value, parent);
  }
  return 1;
}

// Judges Vector3, Vector2 and Quaternion only; values of other types pass.
bool IsFinite(const TypeInfo& type, const void* value) {
  if (&type == &TypeOf<Vector3>()) return static_cast<const Vector3*>(value)->IsFinite();
  if (&type == &TypeOf<Vector2>()) return std::isfinite(static_cast<const Vector2*>(value)->SqrMagnitude());
  return &type != &TypeOf<Quaternion>() || static_cast<const Quaternion*>(value)->IsFinite();
}

// Whether the script is what keeps this value alive.
bool BelongsToScript(const Box* box) { return box && (box->HoldsValue || box->Share || BelongsToScript(box->Parent)); }

// The value is read apart first, so that a misfit changes nothing.
int SetMember(lua_State* L, const Member& member, const Box* box) {
  const std::optional<MethodInfo>& setter = member.Property ? member.Property->Setter : member.Field->Setter;
  const std::string& name = member.Property ? member.Property->Name : member.Field->Name;
  // A setter is enough by itself. Without one, the member must be a field that is not read-only,
  // is no signal, and has a type that can be constructed and assigned.
  const bool isWritable =
      setter || (member.Field && !member.Field->IsReadOnly && member.Field->Type->Kind != Kind::Signal &&
                 member.Field->Type->Construct && member.Field->Type->Assign);
  if (!isWritable) throw LuaError(name + " cannot be written");
  if (box) box->OpenForWriting();

  // The truth value is used as an index. A static setter taking (object, value) has the value's
  // type at 1; any other setter has it at 0.
  const TypeInfo& type =
      setter ? *setter->Parameters.at(setter->Parameters.size() > 1 && setter->IsStatic).Type : *member.Field->Type;
  // With a setter this is only a trial, which gives the errors under the member's name; CallMethod
  // reads the value from the stack again.
  if (type.Construct && type.Kind != Kind::Pointer) {
    const Temporary value(type);
    if (!Read(L, 3, type, value.Get())) throw Misfit(L, 3, type, name);
    if (!IsFinite(type, value.Get())) throw LuaError(name + " must be finite");
    if (!setter) {
      type.Assign(member.Field->At(ObjectFor(box, member.Field->StaticAddress, name)), value.Get());
      return 0;
    }
  }
  // A raw pointer to a script's value would outlive it.
  if (!setter) throw LuaError(name + " cannot be written");
  if (type.Kind == Kind::Pointer && BelongsToScript(BoxAt(L, 3)))
    throw LuaError(name + " cannot keep a value of the script's");
  // Object, key and value become object and value, the layout in which a setter taking the object
  // finds its arguments.
  lua_settop(L, 3);
  lua_remove(L, 2);
  const bool takesObject = setter->IsStatic && setter->Parameters.size() > 1;
  // From 1, the object and the value are both arguments; from 2, only the value is, and the object
  // goes in as self unless the setter is static.
  CallMethod(L, *setter, ObjectFor(box, setter->IsStatic, name), takesObject ? 1 : 2, 0);
  return 0;
}

// The members are upvalue 1. Leaves what it found on the stack.
int FindMember(lua_State* L) {
  lua_pushvalue(L, 2);
  // A raw lookup, so no metamethod runs. The type tells the cases apart: a function is a method, a
  // light userdata a Member, and nil no member.
  return lua_rawget(L, lua_upvalueindex(1));
}

// Valid only right after FindMember has answered LUA_TLIGHTUSERDATA.
const Member& FoundMember(lua_State* L) { return *static_cast<const Member*>(lua_touserdata(L, -1)); }

// Hands the object, the key, and when it is written the value, to the method that stands in for a member.
int CallIndexer(lua_State* L, const char* method, int arguments, int results) {
  if (lua_getfield(L, lua_upvalueindex(1), method) != LUA_TFUNCTION) throw NoSuchMember(L, Self(L).Type->Name);
  // The method goes below the object and the key, and cutting the stack to the arguments drops the
  // nil that FindMember left on top.
  lua_insert(L, 1);
  lua_settop(L, arguments + 1);
  lua_call(L, arguments, results);
  return results;
}

int IndexSlowly(lua_State* L) {
  if (!lua_isnil(L, -1)) return GetMember(L, FoundMember(L), &Self(L));
  return CallIndexer(L, "Indexer", 2, 1);
}

// A method is found as its finished closure and returned at once. IndexSlowly runs within the same
// Lua call, so it sees the same stack and upvalues.
int IndexObject(lua_State* L) { return FindMember(L) == LUA_TFUNCTION ? 1 : Entry<IndexSlowly>(L); }

int AssignToObject(lua_State* L) {
  switch (FindMember(L)) {
    case LUA_TLIGHTUSERDATA:
      return SetMember(L, FoundMember(L), &Self(L));
    case LUA_TNIL:
      return CallIndexer(L, "SetIndexer", 3, 0);
    // What was found is a method, and methods cannot be replaced.
    default:
      throw NoSuchMember(L, Self(L).Type->Name);
  }
}

bool IsScope(const std::string& fullName) {
  const auto all = Types::All();
  // Needs Types::All to be sorted by full name. For `Game.Ui` it looks for the first name not
  // below `Game.Ui.`; if any name starts that way, this one does.
  const auto next = std::ranges::lower_bound(all, fullName + '.', {}, &TypeInfo::FullName);
  return next != all.end() && (*next)->FullName.starts_with(fullName + '.');
}

// Upvalue 2 is the scope's full name, 3 its type if it is one.
int IndexScope(lua_State* L) {
  const int found = FindMember(L);
  if (found == LUA_TLIGHTUSERDATA) return GetMember(L, FoundMember(L), nullptr);
  // Methods end here, and so do scopes and enumerators that an earlier lookup has stored.
  if (found != LUA_TNIL) return 1;

  const std::string scope(TextAt(L, lua_upvalueindex(2)));
  const std::string name(TextAt(L, 2));
  const std::string fullName = scope.empty() ? name : scope + '.' + name;
  const auto* type = static_cast<const TypeInfo*>(lua_touserdata(L, lua_upvalueindex(3)));
  const TypeInfo* inner = Types::Find(fullName);
  // An enumerator goes before a scope or type of the same name.
  if (const Enumerator* enumerator = type ? type->FindEnumerator(name) : nullptr) {
    PushEnumerator(L, *type, enumerator->Number);
  } else if (IsScope(fullName) || inner) {
    // Find may answer with a type whose full name differs from the one asked for; the scope is
    // then opened under the type's own name.
    PushScope(L, IsScope(fullName) ? fullName : inner->FullName);
  } else {
    throw NoSuchMember(L, scope.empty() ? "Types" : scope);
  }
  // Stores the result among the members, so the next lookup ends at FindMember. ForgetFound takes
  // these entries out again.
  lua_pushvalue(L, 2);
  lua_pushvalue(L, -2);
  lua_rawset(L, lua_upvalueindex(1));
  return 1;
}

int AssignToScope(lua_State* L) {
  // Only static fields and properties can be written; methods, inner scopes and enumerators are
  // refused like unknown names.
  if (FindMember(L) != LUA_TLIGHTUSERDATA) throw NoSuchMember(L, std::string(TextAt(L, lua_upvalueindex(2))));
  return SetMember(L, FoundMember(L), nullptr);
}

// Types.AttackType(2), Types.AttackType("PowerAttack")
int ConvertToEnumerator(lua_State* L) {
  const TypeInfo& type = Upvalue<TypeInfo>(L);
  int32_t number = 0;
  // Index 1 is the scope being called, so the value to convert is at 2.
  if (!Read(L, 2, type, &number)) throw Misfit(L, 2, type, "the enumerator");
  PushEnumerator(L, type, number);
  return 1;
}

// With `__metatable` set, `getmetatable` returns the name instead of the table, and `setmetatable`
// raises an error.
void Seal(lua_State* L, const std::string& name) {
  PushText(L, name);
  lua_setfield(L, -2, "__metatable");
}

// Metatables that PrepareCollection has let go of, held weakly, so one lives on only while
// something else, such as an object, refers to it.
constexpr const char* ResignedClasses = "resigned classes";

int PairsOfObject(lua_State* L) {
  lua_getglobal(L, "pairs");
  lua_getfield(L, 1, "GetEnumerator");
  lua_pushvalue(L, 1);
  // GetEnumerator is called with the object as self, and the list or map it returns then goes to
  // `pairs`, whose three results are passed on.
  lua_call(L, 1, 1);
  lua_call(L, 1, 3);
  return 3;
}

// Of a class whose description has methods of these names, the members being on top of the stack.
void AddDescribedOperators(lua_State* L, const TypeInfo& type) {
  for (const auto& [event, name] : {std::pair("__add", "operator+"), std::pair("__sub", "operator-")}) {
    // A class without this operator gives nil here, and setting nil adds nothing to the metatable,
    // which is now at -3.
    lua_getfield(L, -1, name);
    lua_setfield(L, -3, event);
  }
  const MethodInfo* walk = type.FindMethod("GetEnumerator");
  const TypeInfo* walked = walk ? walk->Result : nullptr;
  if (walked && walked->Kind == Kind::Pointer) walked = walked->Element;
  // Only a list or a map, directly or behind a pointer, has a `__pairs` of its own to pass the
  // walk to.
  if (!walked || (walked->Kind != Kind::List && walked->Kind != Kind::Map)) return;
  lua_pushcfunction(L, &PairsOfObject);
  lua_setfield(L, -3, "__pairs");
}

void PushNewMetatable(lua_State* L, const TypeInfo& type) {
  lua_newtable(L);
  Seal(L, type.FullName);
  // Must be in place before the metatable is given to an object, since Lua marks objects for
  // finalising at that moment.
  lua_pushcfunction(L, &CollectBox);
  lua_setfield(L, -2, "__gc");
  PushMembers(L, type);
  AddDescribedOperators(L, type);
  const luaL_Reg access[] = {{"__index", &IndexObject}, {"__newindex", &Entry<AssignToObject>}, {}};
  // Takes the members table off the stack as the shared upvalue 1 of both functions.
  luaL_setfuncs(L, access, 1);
  AddOperators(L, type);
  // Comes after the general access functions, because lists, maps, events and tasks put their own
  // `__index` in place of it.
  AddContainerMethods(L, type);
}

// Of the scope on the stack, all but its members: the scopes and enumerators that were found in it.
void ForgetFound(lua_State* L) {
  lua_getmetatable(L, -1);
  lua_getfield(L, -1, "__index");
  // The members table, reached as upvalue 1 of the scope's `__index`.
  lua_getupvalue(L, -1, 1);
  for (lua_pushnil(L); lua_next(L, -2) != 0; lua_pop(L, 1)) {
    // Tables are inner scopes and full userdata are enumerators. Methods are functions and members
    // light userdata, so these stay.
    if (lua_istable(L, -1) || lua_type(L, -1) == LUA_TUSERDATA) {
      lua_pushvalue(L, -2);
      lua_pushnil(L);
      // Lua allows clearing existing fields during lua_next, though not adding new ones.
      lua_rawset(L, -5);
    }
  }
  lua_pop(L, 3);
}

// A table keeps the size of its busiest moment, so its entries move to a new one.
void Renew(lua_State* L, const char* weakTable) {
  PushRegistryTable(L, weakTable, true);
  // The old table stays on the stack while its registry entry is cleared, so that the next call
  // makes a new one.
  lua_pushnil(L);
  lua_setfield(L, LUA_REGISTRYINDEX, weakTable);
  PushRegistryTable(L, weakTable, true);
  for (lua_pushnil(L); lua_next(L, -3) != 0;) {
    // Doubles the key: one copy is used up by the rawset, the other is what lua_next continues
    // from.
    lua_pushvalue(L, -2);
    lua_insert(L, -2);
    lua_rawset(L, -4);
  }
  lua_pop(L, 2);
}

}  // namespace

void PushMetatable(lua_State* L, const TypeInfo& type) {
  // Looks in three places: the registry for classes in use, then the resigned ones, then it builds
  // anew. Taking back a resigned metatable keeps older objects of the class on the same one as new
  // objects.
  if (lua_rawgetp(L, LUA_REGISTRYINDEX, &type) != LUA_TNIL) return;
  lua_pop(L, 1);
  PushRegistryTable(L, ResignedClasses, true);
  if (lua_rawgetp(L, -1, &type) == LUA_TNIL) {
    lua_pop(L, 1);
    PushNewMetatable(L, type);
  }
  lua_remove(L, -2);
  lua_pushvalue(L, -1);
  // A strong reference, which keeps the metatable until PrepareCollection resigns it; the list
  // entry below is how it is found then.
  lua_rawsetp(L, LUA_REGISTRYINDEX, &type);
  Interpreter::Get().ClassesInUse.push_back(&type);
}

void PrepareCollection(lua_State* L) {
  for (const char* table : {"objects", "shared", "scopes", ResignedClasses}) Renew(L, table);
  PushRegistryTable(L, ResignedClasses, true);
  // Moves the metatables from strong to weak references, so a collection can free those of classes
  // without objects. The list is emptied along with this, and PushMetatable enters a class again
  // when it is next used.
  for (const TypeInfo* type : std::exchange(Interpreter::Get().ClassesInUse, {})) {
    lua_rawgetp(L, LUA_REGISTRYINDEX, type);
    lua_rawsetp(L, -2, type);
    lua_pushnil(L);
    lua_rawsetp(L, LUA_REGISTRYINDEX, type);
  }
  lua_pop(L, 1);

  PushRegistryTable(L, "scopes", true);
  // Inner scopes are held by the outer ones that found them. Once forgotten, those that no script
  // holds can be collected.
  for (lua_pushnil(L); lua_next(L, -2) != 0; lua_pop(L, 1)) ForgetFound(L);
  lua_pop(L, 1);
}

void PushScope(lua_State* L, const std::string& fullName) {
  PushRegistryTable(L, "scopes", true);
  if (lua_getfield(L, -1, fullName.c_str()) == LUA_TNIL) {
    lua_pop(L, 1);
    const TypeInfo* type = Types::Find(fullName);
    // A type found under another full name doesn't belong to this scope, which is then treated as
    // a mere namespace.
    if (type && type->FullName != fullName) type = nullptr;
    lua_newtable(L);
    lua_newtable(L);
    Seal(L, fullName);
    // A namespace starts with an empty table, which IndexScope fills with what it finds.
    type ? PushMembers(L, *type) : lua_newtable(L);
    PushText(L, fullName);
    // Null for a namespace, which IndexScope reads back as having no enumerators.
    PushPointer(L, type);
    const luaL_Reg access[] = {{"__index", &Entry<IndexScope>}, {"__newindex", &Entry<AssignToScope>}, {}};
    luaL_setfuncs(L, access, 3);
    if (type) {
      PushPointer(L, type);
      // Calling an enumeration converts a value to an enumerator; calling another type constructs
      // an object.
      lua_pushcclosure(L, type->Kind == Kind::Enum ? &Entry<ConvertToEnumerator> : &Entry<Construct>, 1);
      lua_setfield(L, -2, "__call");
    }
    // The scope itself stays an empty table, so reads and writes by scripts reach `__index` and
    // `__newindex`.
    lua_setmetatable(L, -2);
    lua_pushvalue(L, -1);
    lua_setfield(L, -3, fullName.c_str());
  }
  lua_remove(L, -2);
}

}  // namespace engine::lua
