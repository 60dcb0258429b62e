// Printing and comparing boxes, enumerators, and the arithmetic of vectors, colours and rotations.
#include <cstring>

#include "engine/base/math/Color.h"
#include "engine/base/math/Quaternion.h"
#include "engine/lua/binding/Binding.h"

namespace engine::lua {
namespace {

// A value that does not fit throws instead of coming back as a failure, so the operators below can
// use the result at once.
template <class T>
T Operand(lua_State* L, int index) {
  T value{};
  if (!Read(L, index, TypeOf<T>(), &value)) throw Misfit(L, index, TypeOf<T>(), "the operand");
  return value;
}

template <class T>
int Give(lua_State* L, const T& value) {
  Push(L, TypeOf<T>(), &value);
  return 1;
}

int ToText(lua_State* L) {
  const Box& box = Self(L);
  if (box.IsGone()) return Give(L, box.Type->Name + " (gone)");
  const MethodInfo* method = FindMethod(*box.Type, "ToString", {});
  // A ToString method of the type itself comes before the general Print, but only if it is not
  // static, since it is called on the box's own value.
  return Give(L, method && !method->IsStatic ? Call(*method, box.Open(), {}).ToString() : box.Type->Print(box.Open()));
}

// "kind " .. kind
int Concatenate(lua_State* L) {
  // luaL_tolstring honours __tostring and pushes its result without touching the operand, so index
  // 2 still means the second operand on the next line.
  luaL_tolstring(L, 1, nullptr);
  luaL_tolstring(L, 2, nullptr);
  lua_concat(L, 2);
  return 1;
}

// Lua asks __eq only about two different userdata (or two tables), so a box compared with itself
// is equal without coming here, even when it is gone.
int Equal(lua_State* L) {
  const Box& a = *BoxAt(L, 1);
  const Box& b = *BoxAt(L, 2);
  if (a.Type != b.Type || a.IsGone() || b.IsGone()) return Give(L, false);
  const TypeInfo& type = *a.Type;
  // Types that are not value-like are equal by identity: two boxes match when both open to the
  // same address.
  if (!IsValueLike(type)) return Give(L, a.Open() == b.Open());
  if (type.Fields.empty() && !type.ToText) return Give(L, std::memcmp(a.Open(), b.Open(), type.Size) == 0);
  if (type.ToText) return Give(L, type.Print(a.Open()) == type.Print(b.Open()));
  // Comparing field by field leaves padding out. Float fields use ==, so 0.0 equals -0.0 and a NaN
  // equals nothing, which their bytes would tell otherwise.
  return Give(L, std::ranges::all_of(type.Fields, [&](const FieldInfo& field) {
                const void *left = field.At(a.Open()), *right = field.At(b.Open());
                return field.Type->Kind == Kind::Float
                           ? *static_cast<const float*>(left) == *static_cast<const float*>(right)
                           : std::memcmp(left, right, field.Type->Size) == 0;
              }));
}

int IndexEnumerator(lua_State* L) {
  if (TextAt(L, 2) == "Value") return Give(L, Operand<int32_t>(L, 1));
  if (TextAt(L, 2) == "Name") return ToText(L);
  throw LuaError("an enumerator has only a Name and a Value");
}

// Read turns an enumerator into its number and takes plain numbers too, so `kind < 3` works as
// well as `kind < other`.
template <class Comparison>
int CompareEnumerators(lua_State* L) {
  return Give(L, Comparison()(Operand<int32_t>(L, 1), Operand<int32_t>(L, 2)));
}

template <class T>
struct Arithmetic {
  static int Add(lua_State* L) { return Give(L, Operand<T>(L, 1) + Operand<T>(L, 2)); }
  static int Subtract(lua_State* L) { return Give(L, Operand<T>(L, 1) - Operand<T>(L, 2)); }
  static int Negate(lua_State* L) { return Give(L, Operand<T>(L, 1) * -1.0f); }
  // Dividing multiplies by the reciprocal, so T needs no division of its own: v / 4 becomes v *
  // 0.25.
  static int Divide(lua_State* L) { return Give(L, Operand<T>(L, 1) * (1 / Operand<float>(L, 2))); }
  static int Multiply(lua_State* L) {
    // The number may stand on either side. For 2 * v the factor is at 1 and the vector at 3 - 1 =
    // 2; for v * 2 they change places.
    const int factor = lua_type(L, 1) == LUA_TNUMBER ? 1 : 2;
    return Give(L, Operand<T>(L, 3 - factor) * Operand<float>(L, factor));
  }

  static void AddTo(lua_State* L, const TypeInfo& type) {
    const luaL_Reg functions[] = {{"__add", &Entry<Add>},      {"__sub", &Entry<Subtract>}, {"__unm", &Entry<Negate>},
                                  {"__mul", &Entry<Multiply>}, {"__div", &Entry<Divide>},   {}};
    if (&type == &TypeOf<T>()) luaL_setfuncs(L, functions, 0);
  }
};

// Only a second operand that fits Quaternion exactly, such as a box of one, joins two rotations.
// Anything else, a plain table included, is read as a Vector3 to be turned.
int Turn(lua_State* L) {
  const auto rotation = Operand<Quaternion>(L, 1);
  return FitOf(L, 2, TypeOf<Quaternion>()) == Fit::Exact ? Give(L, rotation * Operand<Quaternion>(L, 2))
                                                         : Give(L, rotation * Operand<Vector3>(L, 2));
}

}  // namespace

void AddOperators(lua_State* L, const TypeInfo& type) {
  const luaL_Reg common[] = {{"__tostring", &Entry<ToText>}, {"__concat", &Concatenate}, {"__eq", &Entry<Equal>}, {}};
  const luaL_Reg enumerators[] = {{"__index", &Entry<IndexEnumerator>},
                                  {"__lt", &Entry<CompareEnumerators<std::less<>>>},
                                  {"__le", &Entry<CompareEnumerators<std::less_equal<>>>},
                                  {}};
  const luaL_Reg rotations[] = {{"__mul", &Entry<Turn>}, {}};
  // luaL_setfuncs fills the table on top of the stack, so the metatable has to be there on entry
  // and stays there. Later calls replace earlier entries of the same name.
  luaL_setfuncs(L, common, 0);
  if (type.Kind == Kind::Enum) luaL_setfuncs(L, enumerators, 0);
  if (&type == &TypeOf<Quaternion>()) luaL_setfuncs(L, rotations, 0);
  Arithmetic<Vector2>::AddTo(L, type);
  Arithmetic<Vector3>::AddTo(L, type);
  Arithmetic<Vector4>::AddTo(L, type);
  Arithmetic<Color>::AddTo(L, type);
}

}  // namespace engine::lua
