#pragma once
// What a header needs to declare a described class or enumeration. The descriptions themselves need Describe.h.
#include <cstdint>
#include <string_view>

namespace engine {

class TypeInfo;
template <class T>
class TypeBuilder;

// The root of class families whose members are told apart at run time: objects, events, messages, tree tasks.
class Polymorphic {
 public:
  virtual ~Polymorphic() = default;
  // The description of the most derived class that has one. DESCRIBED overrides it.
  virtual const TypeInfo& GetType() const = 0;

 protected:
  Polymorphic() = default;
  Polymorphic(const Polymorphic&) = default;
  Polymorphic& operator=(const Polymorphic&) = default;
};

namespace detail {

TypeInfo& NewNamedType(const char* signature);
void LoadTypes();

// The one TypeInfo of a class or enumeration. It exists before it is filled, so T may be only declared.
template <class T>
TypeInfo& Named() {
  static TypeInfo& type = NewNamedType(__PRETTY_FUNCTION__);
  return type;
}

// Queues a description at program start; all are run together when the first one is needed.
struct Registration {
  explicit Registration(void (*describe)());
  Registration(TypeInfo& (*enumeration)(), const char* enumerators);

  void (*Describe)() = nullptr;
  TypeInfo& (*Enumeration)() = nullptr;
  const char* Enumerators = nullptr;
  const Registration* Next;
};

}  // namespace detail
}  // namespace engine

// Stands last in a class whose .cpp ends with DESCRIBE(Class). An aggregate stays an aggregate.
#define DESCRIBED(Class)                                             \
 public:                                                             \
  static const ::engine::TypeInfo& StaticType();                     \
  const ::engine::TypeInfo& GetType() const { return StaticType(); } \
  static void Describe(::engine::TypeBuilder<Class>& type);

// Declares a 32-bit `enum class` whose names and numbers are known at run time, in a namespace or in a class:
//   DESCRIBED_ENUM(RANK_TYPE, NONE, INFINITY_ = 3, BOSS);
// A number is a literal, `1 << n` or an earlier name. One trailing underscore is not part of the text name.
#define DESCRIBED_ENUM(Name, ...)                                           \
  enum class Name : int32_t { __VA_ARGS__ };                                \
  static inline const ::engine::detail::Registration registrationOf##Name { \
    &::engine::detail::Named<Name>, #__VA_ARGS__                            \
  }
