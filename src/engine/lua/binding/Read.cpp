// From scripts to the host. Tables are read raw, so no script runs meanwhile.
#include <cmath>
#include <cstring>

#include "engine/lua/binding/Binding.h"

namespace engine::lua {
namespace {

constexpr int MostDepth = 32;
// Shared by all walks, so tables nested through Read and FitOf add to the same count.
int depth = 0;

// Bounds the nesting, since a table may contain itself.
struct Level {
  // The count rises even when the level is refused, which matches the destructor. The 33rd nested
  // table is too deep. lua_checkstack reports a full stack instead of raising an error.
  explicit Level(lua_State* L) : IsTooDeep(++depth > MostDepth || !lua_checkstack(L, 8)) {}
  ~Level() { --depth; }
  const bool IsTooDeep;
};

// Calls `visit` with each key at -2 and its value at -1, until it gives false.
template <class F>
bool AllEntries(lua_State* L, int table, F visit) {
  // `table` must be an absolute index, as the key and value pushed here would shift a relative
  // one. An empty table gives true.
  const Level level(L);
  if (level.IsTooDeep) return false;
  // lua_next takes the last key from the top of the stack, so `visit` has to leave the stack as it
  // found it.
  for (lua_pushnil(L); lua_next(L, table); lua_pop(L, 1)) {
    if (visit()) continue;
    // An early end drops the key as well as the value, since lua_next will not consume it.
    lua_pop(L, 2);
    return false;
  }
  return true;
}

// An enumerator given for a number ranks below a derived type given for its base, so an overload
// that takes the enum itself wins.
Fit FitOfBox(const Box& box, const TypeInfo& type) {
  if (box.Type == &type) return Fit::Exact;
  if (box.Type->Kind == Kind::Enum && type.IsNumber()) return Fit::Loose;
  return box.Type->Is(type) ? Fit::Close : Fit::None;
}

// Ranks a number so that overloads can be told apart: 1.5 is exact for a float, while 1 is exact
// for an int32 and merely close for a float.
Fit FitOfNumber(lua_State* L, int index, const TypeInfo& type) {
  const bool isWhole = lua_isinteger(L, index);
  if (type.Kind == Kind::Float || type.Kind == Kind::Double) return isWhole ? Fit::Close : Fit::Exact;
  // A number may become a Text but not a TextView: the string made for it is popped again in
  // ReadNumber, and a view would have nothing to look at.
  if (type.Kind == Kind::Text) return Fit::Loose;
  int converts = 0;
  const lua_Integer number = lua_tointegerx(L, index, &converts);
  // A float converts if it has no fraction: 2.0 passes and ends up as Loose, 2.5 is refused.
  if (!converts || (!type.IsInteger() && type.Kind != Kind::Enum)) return Fit::None;
  // Storing into a temporary tests the range, so 300 does not fit an 8-bit type. UInt64 is left
  // out because its upper half arrives as negative Lua integers.
  if (type.Kind != Kind::UInt64 && !type.StoreInteger(Temporary(type).Get(), number)) return Fit::None;
  if (!isWhole || type.Kind == Kind::Enum) return Fit::Loose;
  // Small numbers prefer int32. For 5 an int64 is only close, but for 5000000000 it is exact, as
  // int32 was already refused above.
  return type.Kind == Kind::Int32 || !std::in_range<int32_t>(number) ? Fit::Exact : Fit::Close;
}

// The first entry tells a list of numbers from a list of texts.
Fit FitOfTable(lua_State* L, int index, const TypeInfo& type) {
  if (&type == &TypeOf<LuaTable>()) return Fit::Exact;
  if (type.Kind == Kind::Record)
    return IsBoxed(type) && type.Construct && !type.Fields.empty() ? Fit::Loose : Fit::None;
  if (type.Kind != Kind::List && type.Kind != Kind::Map) return Fit::None;
  // This stands for an empty table, which says nothing about its items and may be either a list or
  // a map.
  Fit fit = Fit::Close;
  AllEntries(L, lua_absindex(L, index), [&] {
    fit = FitOf(L, -1, *type.Element);
    // The worse of key and item counts, which relies on Fit being ordered from None up to Exact.
    // So {1, 2} is exact for a list of int32 and close for one of floats. A list also needs an
    // integer key.
    fit = std::min(fit, type.Key ? FitOf(L, -2, *type.Key) : lua_isinteger(L, -2) ? Fit::Exact : Fit::None);
    return false;
  });
  return fit;
}

bool ReadNumber(lua_State* L, int index, const TypeInfo& type, void* value) {
  if (type.Kind == Kind::Text) {
    // luaL_tolstring pushes a new string, whereas lua_tolstring would change the number in place,
    // and that would upset lua_next if the number were a key.
    luaL_tolstring(L, index, nullptr);
    *static_cast<std::string*>(value) = TextAt(L, -1);
    lua_pop(L, 1);
    return true;
  }
  if (type.Kind == Kind::Float || type.Kind == Kind::Double) {
    const double number = lua_tonumber(L, index);
    type.Kind == Kind::Float ? void(*static_cast<float*>(value) = static_cast<float>(number))
                             : void(*static_cast<double*>(value) = number);
    // NaN is refused, though it has been written by then. A caller that gets false must not use
    // the value.
    return !std::isnan(number);
  }
  int converts = 0;
  const lua_Integer number = lua_tointegerx(L, index, &converts);
  if (!converts || (!type.IsInteger() && type.Kind != Kind::Enum)) return false;
  // StoreInteger refuses what is out of range. For UInt64 the bits are taken as they are, so -1
  // becomes 18446744073709551615.
  if (type.Kind != Kind::UInt64) return type.StoreInteger(value, number);
  *static_cast<uint64_t*>(value) = static_cast<uint64_t>(number);
  return true;
}

// A table's length may lie far behind its few entries.
bool IsMostlyHoles(lua_State* L, int table, size_t length) {
  constexpr size_t HarmlessLength = 1024;
  size_t entries = 0;
  return length > HarmlessLength && AllEntries(L, table, [&] { return ++entries < length / 2; });
}

bool ReadList(lua_State* L, int table, const TypeInfo& type, void* list) {
  const ListOperations& operations = *type.List;
  const size_t size = lua_rawlen(L, table);
  if (IsMostlyHoles(L, table, size)) return false;
  // A list without Resize has a fixed size: a longer table is refused below, and a shorter one
  // leaves the remaining items as they were.
  if (operations.Resize) operations.Resize(list, size);
  return size <= operations.Size(list) && AllEntries(L, table, [&] {
           // Key 1 gives place 0. A key that is no integer counts as 0, and 0 - 1 wraps to the
           // largest size_t, so the one test against size refuses it along with 0 and negative
           // keys.
           const auto place = static_cast<size_t>(lua_isinteger(L, -2) ? lua_tointeger(L, -2) : 0) - 1;
           // The item is read on the side and then set, so a list that cannot give an item's
           // address works too.
           const Temporary item(*type.Element);
           if (place >= size || !Read(L, -1, *type.Element, item.Get())) return false;
           operations.Set(list, place, item.Get());
           return true;
         });
}

bool ReadMap(lua_State* L, int table, const TypeInfo& type, void* map) {
  // Old entries go first, so the map ends up with the table's alone. If a later entry fails, the
  // map stays partly filled.
  type.Map->Clear(map);
  return AllEntries(L, table, [&] {
    const Temporary key(*type.Key);
    // The key must be read before FindOrAdd uses it; the element is then read straight into its
    // place in the map.
    return Read(L, -2, *type.Key, key.Get()) && Read(L, -1, *type.Element, type.Map->FindOrAdd(map, key.Get()));
  });
}

// By name, or by place.
bool ReadRecord(lua_State* L, int table, const TypeInfo& type, void* record) {
  return !type.Fields.empty() && AllEntries(L, table, [&] {
    // As in ReadList, a key that is no integer wraps to a huge place and is then looked up by
    // name. {1, 2} fills the first two fields, the others keep their values, and an unknown name
    // fails the whole read.
    const auto place = static_cast<size_t>(lua_isinteger(L, -2) ? lua_tointeger(L, -2) : 0) - 1;
    const FieldInfo* field = place < type.Fields.size() ? &type.Fields[place] : type.FindField(TextAt(L, -2));
    return field && Read(L, -1, *field->Type, field->At(record));
  });
}

// A LuaTable holds on to the script's table itself through an anchor; the other kinds copy its
// entries out.
bool ReadTable(lua_State* L, int table, const TypeInfo& type, void* value) {
  if (&type == &TypeOf<LuaTable>()) {
    *static_cast<LuaTable*>(value) = LuaTable(NewAnchor(L, table));
    return true;
  }
  return type.Kind == Kind::List  ? ReadList(L, table, type, value)
         : type.Kind == Kind::Map ? ReadMap(L, table, type, value)
                                  : type.Kind == Kind::Record && ReadRecord(L, table, type, value);
}

bool ReadFunction(lua_State* L, int index, const TypeInfo& type, void* value) {
  if (&type == &TypeOf<LuaFunction>()) {
    *static_cast<LuaFunction*>(value) = LuaFunction(NewAnchor(L, index));
    return true;
  }
  if (type.Kind != Kind::Function) return false;
  // The closure shares this anchor, so the script's function stays anchored as long as any copy of
  // the closure exists.
  const std::shared_ptr<const Anchor> anchor = NewAnchor(L, index);
  // The type is captured by reference, so it must outlive the bound function.
  type.Function->Bind(value, {anchor->Identity, &scriptMark}, [anchor, &type](void* const* arguments, void* result) {
    // Once the anchor's Home has expired the call does nothing, and the result stays as the caller
    // prepared it.
    if (anchor->Home.expired()) return;
    const Signature& signature = type.Signature;
    std::vector<Slot> slots;
    // The slots point at the caller's arguments without copying them, so `arguments` must hold one
    // address for each parameter of the signature.
    slots.reserve(signature.Parameters.size());
    for (const ParameterInfo& parameter : signature.Parameters)
      slots.push_back({parameter.Type->Kind, parameter.Type, *arguments++});
    const Slot resultSlot = signature.Result ? Slot{signature.Result->Kind, signature.Result, result} : Slot{};
    CallScript(*anchor, slots, signature.Result ? &resultSlot : nullptr);
  });
  return true;
}

// The box's value as something that may be kept: itself where it is shared, or else a copy.
std::shared_ptr<void> ShareOf(const Box& box) {
  void* address = box.Open();
  // The new pointer shares the box's ownership but points at the opened address.
  if (box.Share) return {box.Share, address};
  // Null means the value can be neither shared nor copied: ReadShared then fails and ReadAny
  // throws.
  if (!box.Type->NewShared || !box.Type->Assign) return nullptr;
  std::shared_ptr<void> copy = box.Type->NewShared();
  box.Type->Assign(copy.get(), address);
  return copy;
}

bool ReadShared(lua_State* L, int index, const TypeInfo& type, void* holder) {
  const TypeInfo& element = *type.Element;
  const Box* box = BoxAt(L, index);
  const bool isOne = box && box->Type->Is(element);
  // A box of the element's type, or of one derived from it, is shared or copied whole. Anything
  // else, such as a table of fields, is read into a newly made element.
  std::shared_ptr<void> target = isOne ? ShareOf(*box) : element.NewShared ? element.NewShared() : nullptr;
  if (!target || (!isOne && !Read(L, index, element, target.get()))) return false;
  // Taken before `target` is moved away below. The holder owns the whole value but points at its
  // element part.
  void* part = isOne ? box->Type->CastTo(element, target.get()) : target.get();
  type.Holder->Adopt(holder, {std::move(target), part});
  return true;
}

bool ReadBox(const Box& box, const TypeInfo& type, void* value) {
  if (type.Kind == Kind::Ref)
    return box.Type->Is(*type.Element) && box.Type->IsObject && type.SetRef(value, box.Owner.Get());
  if (type.Kind == Kind::Pointer) {
    // A pointer to a destroyed object is read as null and not as a failure. The address is written
    // before the type is checked, so it counts only when the result is true.
    void* address = box.Owner.WasDestroyed() ? nullptr : box.Type->CastTo(*type.Element, box.Open());
    std::memcpy(value, &address, sizeof address);
    return box.Type->Is(*type.Element);
  }
  if (box.Type->Kind == Kind::Enum && type.IsNumber())
    return Value(box.Type->LoadInteger(box.Open())).ConvertTo(type, value);
  // CastTo finds the part of the box's value that is of the wanted type, so a derived value can be
  // given for its base; null means there is none.
  const void* source = box.Type->CastTo(type, box.Open());
  if (source && type.Assign) type.Assign(value, source);
  return source && type.Assign;
}

// 64-bit ids often travel as texts.
bool TakesText(const TypeInfo& type) { return type.Kind == Kind::Enum || type.Kind == Kind::Int64 || type.FromText; }

// For these, Read answers nil by assigning a fresh Temporary. Map is not among them, so a nil map
// is refused although a nil list is taken.
bool MayBeNil(const TypeInfo& type) {
  switch (type.Kind) {
    case Kind::Optional:
    case Kind::Shared:
    case Kind::Pointer:
    case Kind::Ref:
    case Kind::Function:
    case Kind::Text:
    case Kind::TextView:
    case Kind::List:
      return true;
    // A handle, which has no fields to give.
    case Kind::Record:
      return !type.IsObject && type.Construct && type.Assign && type.Fields.empty() && !type.ToText;
    default:
      return false;
  }
}

}  // namespace

Fit FitOf(lua_State* L, int index, const TypeInfo& type) {
  // Any takes everything, so it ranks low and leaves the choice to a more definite type.
  if (type.Kind == Kind::Any) return Fit::Loose;
  const int kind = lua_type(L, index);
  // This covers LUA_TNONE too, which lies below LUA_TNIL, so a missing argument ranks like nil.
  // Kinds with an element and functions fit nil better than texts and handles do.
  if (kind <= LUA_TNIL)
    return !MayBeNil(type) ? Fit::None : type.Element || type.Kind == Kind::Function ? Fit::Close : Fit::Loose;
  switch (type.Kind) {
    case Kind::Ref:
    case Kind::Pointer:
      // The box is measured against what is pointed to. Tables and numbers are refused, since
      // there is no host value to point at.
      return kind == LUA_TUSERDATA ? FitOfBox(*BoxAt(L, index), *type.Element) : Fit::None;
    case Kind::Optional:
    case Kind::Shared:
      return FitOf(L, index, *type.Element);
    default:
      break;
  }
  switch (kind) {
    case LUA_TBOOLEAN:
      return type.Kind == Kind::Bool ? Fit::Exact : Fit::None;
    case LUA_TNUMBER:
      return FitOfNumber(L, index, type);
    case LUA_TTABLE:
      return FitOfTable(L, index, type);
    case LUA_TUSERDATA:
      return FitOfBox(*BoxAt(L, index), type);
    case LUA_TFUNCTION:
      return type.Kind == Kind::Function || &type == &TypeOf<LuaFunction>() ? Fit::Exact : Fit::None;
    case LUA_TSTRING:
      if (type.Kind == Kind::Text || type.Kind == Kind::TextView) return Fit::Exact;
      // The text is parsed on trial into a temporary, so one that names no enumerator, say, rules
      // the overload out early.
      return TakesText(type) && type.Parse(TextAt(L, index), Temporary(type).Get()) ? Fit::Loose : Fit::None;
    default:
      return Fit::None;
  }
}

// Writes into a value that is already constructed. The order matters: Any comes first because it
// accepts nil, and nil comes before Optional so that it empties the optional instead of emplacing
// an item.
bool Read(lua_State* L, int index, const TypeInfo& type, void* value) {
  const int kind = lua_type(L, index);
  if (type.Kind == Kind::Any) {
    *static_cast<Value*>(value) = ReadAny(L, index);
    return true;
  }
  if (kind <= LUA_TNIL) {
    if (MayBeNil(type)) type.Assign(value, Temporary(type).Get());
    return MayBeNil(type);
  }
  if (type.Kind == Kind::Optional) return Read(L, index, *type.Element, type.Holder->Emplace(value));
  if (type.Kind == Kind::Shared) return ReadShared(L, index, type, value);

  switch (kind) {
    case LUA_TNUMBER:
      return ReadNumber(L, index, type, value);
    case LUA_TTABLE:
      // The index is made absolute because the walk over the table pushes keys and values.
      return ReadTable(L, lua_absindex(L, index), type, value);
    case LUA_TFUNCTION:
      return ReadFunction(L, index, type, value);
    case LUA_TUSERDATA:
      return ReadBox(*BoxAt(L, index), type, value);
    case LUA_TBOOLEAN:
      if (type.Kind == Kind::Bool) *static_cast<bool*>(value) = lua_toboolean(L, index);
      return type.Kind == Kind::Bool;
    case LUA_TSTRING:
      // Other kinds parse the text into a value of their own. A TextView just refers to the
      // characters, so it must not outlive the string.
      if (type.Kind != Kind::TextView)
        return (type.Kind == Kind::Text || TakesText(type)) && type.Parse(TextAt(L, index), value);
      *static_cast<std::string_view*>(value) = TextAt(L, index);
      return true;
    default:
      return false;
  }
}

void ReadSlowly(lua_State* L, int index, const Slot& slot) {
  // Nil leaves the slot as it was, so a default put there beforehand survives.
  if (lua_isnil(L, index)) return;
  // A slot may come without a type; its kind then decides between float and int32.
  const TypeInfo& type = slot.Type ? *slot.Type : slot.Kind == Kind::Float ? TypeOf<float>() : TypeOf<int32_t>();
  if (!Read(L, index, type, slot.Address)) throw Misfit(L, index, type, "the script's value");
}

Value ReadAny(lua_State* L, int index) {
  switch (lua_type(L, index)) {
    case LUA_TBOOLEAN:
      return static_cast<bool>(lua_toboolean(L, index));
    case LUA_TSTRING:
      return TextAt(L, index);
    case LUA_TTABLE:
      return LuaTable(NewAnchor(L, index));
    case LUA_TFUNCTION:
      return LuaFunction(NewAnchor(L, index));
    case LUA_TNUMBER: {
      // Numbers with a fraction part are kept as float, so they lose the precision of Lua's
      // doubles. Integers become int32 where they fit and int64 otherwise: 5 is an int32,
      // 3000000000 an int64.
      if (!lua_isinteger(L, index)) return static_cast<float>(lua_tonumber(L, index));
      const int64_t number = lua_tointeger(L, index);
      return std::in_range<int32_t>(number) ? Value(static_cast<int32_t>(number)) : Value(number);
    }
    case LUA_TUSERDATA: {
      const Box& box = *BoxAt(L, index);
      // An object is kept through the box's Owner and never copied; other boxed values go through
      // ShareOf.
      if (box.Type->IsObject) return box.Owner;
      std::shared_ptr<void> share = ShareOf(box);
      return share ? Value::Adopt(*box.Type, std::move(share))
                   : throw LuaError("a " + box.Type->Name + " cannot be kept");
    }
    default:
      // Nil becomes a Value without a type, which PushAny turns back into nil.
      return {};
  }
}

// The error is returned and not thrown, so the caller's own `throw` shows where control ends. A
// box is named by its type, a number by its value and the rest by Lua's type name, as in "the
// operand: Color expected, got nil".
LuaError Misfit(lua_State* L, int index, const TypeInfo& type, std::string_view what) {
  const Box* box = BoxAt(L, index);
  const std::string given = box                                 ? box->Type->Name
                            : lua_type(L, index) == LUA_TNUMBER ? ToString(lua_tonumber(L, index))
                                                                : luaL_typename(L, index);
  return LuaError(Format("{0}: {1} expected, got {2}", what, type.Name, given));
}

}  // namespace engine::lua
