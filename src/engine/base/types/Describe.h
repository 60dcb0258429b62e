#pragma once
// One description for each class, at the end of its .cpp:
//
//   DESCRIBE(ActorHpBar) {
//     type.Inherits<Component>().Fields<&ActorHpBar::HpSlider>().Methods<&ActorHpBar::Show>();
//   }
#include <cstring>

#include "engine/base/types/Value.h"

namespace engine {

// Picks one of several functions of one name: Overload<void(int)>(&Gun::Fire), Overload<int() const>(&Gun::Ammo).
template <class Signature, class Class>
constexpr auto Overload(Signature Class::*method) {
  return method;
}
template <class Signature>
constexpr auto Overload(Signature* function) {
  return function;
}

namespace detail {

// The distance from an object to one of its members or bases, without an object.
template <class T>
T* Probe() {
  return reinterpret_cast<T*>(alignof(std::max_align_t) * 4096);
}
template <class T, class Base>
__attribute__((no_sanitize("undefined"))) ptrdiff_t BaseOffset() {
  return reinterpret_cast<char*>(static_cast<Base*>(Probe<T>())) - reinterpret_cast<char*>(Probe<T>());
}

template <class F, class R, class Class, class... Parameters>
struct Thunk {
  static void Run(const void* target, void* self, void* const* arguments, void* result) {
    F function;
    std::memcpy(&function, target, sizeof function);
    if constexpr (std::is_void_v<Class>) {
      CallerOf<R, Parameters...>::Call(function, arguments, result);
    } else {
      CallerOf<R, Parameters...>::Call(function, arguments, result, static_cast<Class*>(self));
    }
  }
};

// A method before it has a name; plain data, because descriptions make thousands of them.
struct MethodSketch {
  decltype(MethodInfo::Thunk) Run;
  const TypeInfo* Result;
  ptrdiff_t SelfOffset;
  bool IsStatic;
  size_t ParameterCount;
  const ParameterInfo* Parameters;
  char Target[sizeof(MethodInfo::Target)];
};

template <class T, class R, class Class, class... Parameters, class F>
MethodSketch Sketch(F function) {
  static const ParameterInfo parameters[] = {ParameterOf<Parameters>()..., {}};
  MethodSketch sketch{&Thunk<F, R, Class, Parameters...>::Run,
                      ResultOf<R>(),
                      0,
                      std::is_void_v<Class>,
                      sizeof...(Parameters),
                      parameters,
                      {}};
  if constexpr (!std::is_void_v<Class>) sketch.SelfOffset = BaseOffset<T, Class>();
  std::memcpy(sketch.Target, &function, sizeof function);
  return sketch;
}
template <class T, class R, class Class, class... Parameters, bool Safe>
MethodSketch SketchOf(R (Class::*method)(Parameters...) noexcept(Safe)) {
  return Sketch<T, R, Class, Parameters...>(method);
}
template <class T, class R, class Class, class... Parameters, bool Safe>
MethodSketch SketchOf(R (Class::*method)(Parameters...) const noexcept(Safe)) {
  return Sketch<T, R, Class, Parameters...>(method);
}
template <class T, class R, class... Parameters, bool Safe>
MethodSketch SketchOf(R (*function)(Parameters...) noexcept(Safe)) {
  return Sketch<void, R, void, Parameters...>(function);
}

struct FieldSketch {
  const TypeInfo* Type;
  ptrdiff_t Offset;
  const void* StaticAddress;
  bool IsReadOnly;
};

template <class T, class F, class Class>
FieldSketch FieldOf(F Class::*member) {
  static_assert(!std::is_function_v<F>, "list methods with Methods<>");
  // A pointer to a data member is its offset.
  return {&HeldType<F>(), BaseOffset<T, Class>() + std::bit_cast<ptrdiff_t>(member), nullptr, std::is_const_v<F>};
}
template <class T, class F>
FieldSketch FieldOf(F* variable) {
  return {&HeldType<F>(), 0, variable, std::is_const_v<F>};
}

// The part of TypeBuilder that needs no template. `signature` is a __PRETTY_FUNCTION__ that spells out the members.
class Builder {
 public:
  explicit Builder(TypeInfo& type) : type_(type) {}

 protected:
  enum class Role { Method, Extension, Constructor };

  void AddBase(const TypeInfo& base, ptrdiff_t offset, bool isInterface);
  void AddFields(const char* signature, std::initializer_list<FieldSketch> fields, bool stored);
  void AddMethods(const char* signature, std::initializer_list<MethodSketch> methods, Role role);
  void AddProperties(const char* signature, std::initializer_list<MethodSketch> getters);
  void Rename(std::string_view name);
  void SetSetter(const MethodSketch& setter);
  void SetColumn(std::string_view column, bool isKey);
  void SetDefaults(std::initializer_list<Value> defaults);
  void Mark(std::any attribute);

  TypeInfo& type_;

 private:
  FieldInfo* lastField_ = nullptr;
  MethodInfo* lastMethod_ = nullptr;
  PropertyInfo* lastProperty_ = nullptr;
};

TypeInfo& BeginRecord(TypeInfo& type, const Life& life, bool isPlain);
TypeInfo& BeginNamespace(std::string_view name);
Instance MostDerivedOf(const Polymorphic& object);

}  // namespace detail

// Members take their names from their declarations. Whatever is listed is reachable from scripts.
template <class T>
class TypeBuilder : detail::Builder {
 public:
  using Builder::Builder;

  // The nearest base class that has a description, and further bases or interfaces, described or not.
  template <class Base>
  TypeBuilder& Inherits() {
    AddBase(detail::Named<Base>(), detail::BaseOffset<T, Base>(), false);
    return *this;
  }
  template <class... Interfaces>
  TypeBuilder& Implements() {
    (AddBase(detail::Named<Interfaces>(), detail::BaseOffset<T, Interfaces>(), true), ...);
    return *this;
  }

  // Stored fields, in their order: content fills them, JSON carries them, copies take them.
  template <auto... Members>
  TypeBuilder& Fields() {
    AddFields(__PRETTY_FUNCTION__, {detail::FieldOf<T>(Members)...}, true);
    return *this;
  }
  // A stored field under another name, such as a private one. Scripts write it through `Setter` when there is one.
  template <auto Member, auto Setter = nullptr>
  TypeBuilder& Field(std::string_view name) {
    AddFields(nullptr, {detail::FieldOf<T>(Member)}, true);
    Rename(name);
    if constexpr (!std::is_null_pointer_v<decltype(Setter)>) SetSetter(detail::SketchOf<T>(Setter));
    return *this;
  }
  // Run-time state and static variables: scripts reach them, files and copies don't.
  template <auto... Members>
  TypeBuilder& State() {
    AddFields(__PRETTY_FUNCTION__, {detail::FieldOf<T>(Members)...}, false);
    return *this;
  }

  // A table row's stored fields with the names of their columns; Columns<> where the names are the members' own.
  template <auto Member>
  TypeBuilder& Key(std::string_view column) {
    AddFields(__PRETTY_FUNCTION__, {detail::FieldOf<T>(Member)}, true);
    SetColumn(column, true);
    return *this;
  }
  template <auto Member>
  TypeBuilder& Column(std::string_view column) {
    AddFields(__PRETTY_FUNCTION__, {detail::FieldOf<T>(Member)}, true);
    SetColumn(column, false);
    return *this;
  }
  template <auto... Members>
  TypeBuilder& Columns() {
    AddFields(__PRETTY_FUNCTION__, {detail::FieldOf<T>(Members)...}, true);
    for (auto field = type_.Fields.end() - sizeof...(Members); field != type_.Fields.end(); ++field)
      field->Column = field->Name;
    return *this;
  }

  // Methods, static ones and free functions.
  template <auto... Functions>
  TypeBuilder& Methods() {
    AddMethods(__PRETTY_FUNCTION__, {detail::SketchOf<T>(Functions)...}, Role::Method);
    return *this;
  }
  template <auto Function>
  TypeBuilder& Method(std::string_view name) {
    AddMethods(nullptr, {detail::SketchOf<T>(Function)}, Role::Method);
    Rename(name);
    return *this;
  }
  // Free functions that scripts may also call as methods of their first parameter.
  template <auto... Functions>
  TypeBuilder& Extensions() {
    AddMethods(__PRETTY_FUNCTION__, {detail::SketchOf<T>(Functions)...}, Role::Extension);
    return *this;
  }
  template <auto Function>
  TypeBuilder& Extension(std::string_view name) {
    AddMethods(nullptr, {detail::SketchOf<T>(Function)}, Role::Extension);
    Rename(name);
    return *this;
  }
  // Getters that scripts read like fields.
  template <auto... Getters>
  TypeBuilder& Properties() {
    AddProperties(__PRETTY_FUNCTION__, {detail::SketchOf<T>(Getters)...});
    return *this;
  }
  template <auto Getter, auto Setter = nullptr>
  TypeBuilder& Property(std::string_view name = {}) {
    AddProperties(__PRETTY_FUNCTION__, {detail::SketchOf<T>(Getter)});
    if (!name.empty()) Rename(name);
    if constexpr (!std::is_null_pointer_v<decltype(Setter)>) SetSetter(detail::SketchOf<T>(Setter));
    return *this;
  }

  // How scripts make one besides the default way: by a constructor, or by static functions that give a T.
  template <class... Parameters>
  TypeBuilder& Constructor() {
    const auto make = +[](Parameters... arguments) { return std::shared_ptr<T>(new T(std::move(arguments)...)); };
    AddMethods(nullptr, {detail::SketchOf<T>(make)}, Role::Constructor);
    return *this;
  }
  template <auto... Functions>
  TypeBuilder& Makers() {
    AddMethods(__PRETTY_FUNCTION__, {detail::SketchOf<T>(Functions)...}, Role::Constructor);
    return *this;
  }

  // The values of the last parameters of the method listed last.
  TypeBuilder& Defaults(std::initializer_list<Value> values) {
    SetDefaults(values);
    return *this;
  }
  // An attribute of the member listed last, and one of the class.
  TypeBuilder& With(std::any attribute) {
    Mark(std::move(attribute));
    return *this;
  }
  TypeBuilder& Attribute(std::any attribute) {
    type_.Attributes.Add(std::move(attribute));
    return *this;
  }

  TypeBuilder& Message(uint16_t id) {
    type_.MessageId = id;
    return *this;
  }
  // Components with a lower order get each hook first. Subclasses inherit it.
  TypeBuilder& ExecutionOrder(int order) {
    type_.ExecutionOrder = order;
    return *this;
  }
  template <class... Components>
  TypeBuilder& Requires() {
    (type_.Required.push_back(&detail::Named<Components>()), ...);
    return *this;
  }
  // Content may give the record as one text: `Parse` is optional<T>(string_view). With `Print`, JSON does so too.
  template <auto Parse, auto Print = nullptr>
  TypeBuilder& Text() {
    type_.FromText = [](std::string_view text, void* value) {
      const auto parsed = Parse(text);
      if (parsed) *static_cast<T*>(value) = *parsed;
      return parsed.has_value();
    };
    if constexpr (!std::is_null_pointer_v<decltype(Print)>) {
      type_.ToText = [](const void* value) -> std::string { return std::invoke(Print, *static_cast<const T*>(value)); };
    }
    return *this;
  }
};

namespace detail {

template <class T>
void RunDescription() {
  TypeInfo& info = Named<T>();
  if constexpr (std::derived_from<T, Object>) {
    BeginRecord(info, Life{sizeof(T)}, false).IsObject = true;
    if constexpr (std::is_default_constructible_v<T>) info.NewObject = []() -> Object* { return new T; };
  } else {
    BeginRecord(info, LifeOf<T>::Get(), std::is_trivially_copyable_v<T>);
  }
  if constexpr (std::derived_from<T, Polymorphic>) {
    info.PolymorphicOffset = BaseOffset<T, Polymorphic>();
    info.MostDerived = [](void* object) { return MostDerivedOf(*static_cast<T*>(object)); };
  }
  TypeBuilder<T> type(info);
  // A class template cannot have a description; it adds to its subclasses' with a static function of this name.
  if constexpr (requires { T::DescribeInherited(type); }) T::DescribeInherited(type);
  T::Describe(type);
}

// Names an enumeration whose names cannot be C++ names.
void DescribeEnum(TypeInfo& type, std::vector<Enumerator> enumerators);

}  // namespace detail
}  // namespace engine

#define ENGINE_JOIN_EXPANDED(a, b) a##b
#define ENGINE_JOIN(a, b) ENGINE_JOIN_EXPANDED(a, b)
#define ENGINE_UNIQUE(name) ENGINE_JOIN(name, __COUNTER__)

#define DESCRIBE(Class)                                                                                              \
  static const ::engine::detail::Registration ENGINE_UNIQUE(registration)(&::engine::detail::RunDescription<Class>); \
  const ::engine::TypeInfo& Class::StaticType() { return ::engine::TypeOf<Class>(); }                                \
  void Class::Describe([[maybe_unused]] ::engine::TypeBuilder<Class>& type)

// Shows free functions and variables to scripts as one table. Several files may add to the same name.
#define DESCRIBE_NAMESPACE(Name) ENGINE_DESCRIBE_NAMESPACE(Name, ENGINE_UNIQUE(DescribeNamespace))
#define ENGINE_DESCRIBE_NAMESPACE(Name, function)                              \
  static void function(::engine::TypeBuilder<void>& type);                     \
  static const ::engine::detail::Registration ENGINE_UNIQUE(registration)([] { \
    ::engine::TypeBuilder<void> type(::engine::detail::BeginNamespace(#Name)); \
    function(type);                                                            \
  });                                                                          \
  static void function(::engine::TypeBuilder<void>& type)

// For a plain `enum class` whose names are texts: DESCRIBE_ENUM_NAMES(SENode, {"按钮点击", 1}, {"返回", 2});
#define DESCRIBE_ENUM_NAMES(Enum, ...)                                     \
  static const ::engine::detail::Registration ENGINE_UNIQUE(registration)( \
      [] { ::engine::detail::DescribeEnum(::engine::detail::Named<Enum>(), {__VA_ARGS__}); })
