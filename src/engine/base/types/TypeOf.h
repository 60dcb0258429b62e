/*
 * Maps a C++ type to its TypeInfo at compile time and creates the record on first use. TypeOf()
 * goes through MentionedType() or HeldType() to a TypeMaker specialization, whose Make() asks for
 * the records of the element, key or parameters and so builds nested types from the inside out.
 * Each maker also supplies a table of functions that take void* and cast back to the real type,
 * which lets code without the type work on its values. Classes and enumerations come from Named()
 * instead and get their life once they are held. Caller is the common path by which functions and
 * signals are invoked with arguments given by address.
 */
#pragma once
// TypeOf<T>(): the TypeInfo of any type, built from its shape where it is a container, a pointer or a function.
#include <array>
#include <deque>
#include <new>
#include <type_traits>

#include "engine/base/Nullable.h"
#include "engine/base/types/TypeInfo.h"

namespace engine {

// Declared only, so that the specializations below can name these templates. Their full
// definitions are needed where a maker's Make() is instantiated.
template <class T>
class Task;
template <class... Parameters>
class BindableEvent;

namespace detail {

// The operations on a value, as one constant for each type.
struct Life {
  size_t Size;
  bool IsPlain;
  // Null when T has no default constructor, and then NewShared is null too.
  void (*Construct)(void*);
  // Null when there is nothing to run, so callers test it first.
  void (*Destruct)(void*);
  void (*Assign)(void*, const void*);
  std::shared_ptr<void> (*NewShared)();
};

std::shared_ptr<void> NewSharedValue(size_t size, void (*construct)(void*), void (*destruct)(void*));

template <class T>
struct LifeOf {
  // The parentheses matter: they make numbers zero and pointers null, where a plain `new T` would
  // leave them unset.
  static void Construct(void* memory) { new (memory) T(); }
  static void Destruct(void* value) { static_cast<T*>(value)->~T(); }
  static void Assign(void* to, const void* from) { *static_cast<T*>(to) = *static_cast<const T*>(from); }
  static std::shared_ptr<void> NewShared() {
    // shared_from_this() works only if a shared_ptr that owns the T itself was made, which is when
    // the object's weak pointer is set. NewSharedValue() owns a cell instead, so such classes need
    // make_shared.
    if constexpr (requires(T value) { value.shared_from_this(); }) {
      return std::make_shared<T>();
    } else {
      return NewSharedValue(sizeof(T), &Construct, &Destruct);  // far cheaper to compile than make_shared
    }
  }

  static Life Get() {
    // The operations not named here start as null and are filled in below as far as T allows them.
    Life life{sizeof(T), std::is_arithmetic_v<T> || std::is_enum_v<T>};
    if constexpr (std::is_default_constructible_v<T>) {
      life.Construct = &Construct;
      life.NewShared = &NewShared;
    }
    if constexpr (std::is_destructible_v<T> && !std::is_trivially_destructible_v<T>) life.Destruct = &Destruct;
    // An abstract class can still count as copy assignable, yet assigning through it would copy
    // just the base part of an object.
    if constexpr (std::is_copy_assignable_v<T> && !std::is_abstract_v<T>) life.Assign = &Assign;
    return life;
  }
};

TypeInfo& WithLife(TypeInfo& type, const Life& life);
TypeInfo& NewType(Kind kind, const Life& life, const TypeInfo* element = nullptr, const TypeInfo* key = nullptr);
TypeInfo& NewPointerType(Kind kind, const TypeInfo& target);
TypeInfo& AsEnum(TypeInfo& type);

// The primary template serves classes and enumerations. Mentioned(): T may be only declared. Held(): T is complete.
template <class T>
struct TypeMaker {
  static constexpr bool IsNamed = true;
  static const TypeInfo& Mentioned() { return Named<T>(); }
  static const TypeInfo& Held() {
    static_assert(!std::is_enum_v<T> || sizeof(T) == 4, "enumerations have 32 bits");
    // Completes the same record that Mentioned() returns, so pointers taken while T was merely
    // declared see the size and operations afterwards.
    static const TypeInfo& type = WithLife(std::is_enum_v<T> ? AsEnum(Named<T>()) : Named<T>(), LifeOf<T>::Get());
    return type;
  }
};

// Const and volatile are dropped, so `const T` and `T` share one record.
template <class T>
const TypeInfo& HeldType() {
  return TypeMaker<std::remove_cv_t<T>>::Held();
}

template <class T>
const TypeInfo& MentionedType() {
  // A class may come back with its life still unset, as it need not be complete here. Enumerations
  // go to Held() although they are named, because that is where they get their kind and size.
  // Shaped and built-in types have no Mentioned() at all.
  if constexpr (TypeMaker<std::remove_cv_t<T>>::IsNamed && !std::is_enum_v<T>) {
    return TypeMaker<std::remove_cv_t<T>>::Mentioned();
  } else {
    return HeldType<T>();
  }
}

// The base of the makers of all other types; `Maker::Make()` runs once.
template <class Maker>
struct Shaped {
  static constexpr bool IsNamed = false;
  // The static belongs to Maker, so two TypeMakers that derive from the same maker share a record.
  static const TypeInfo& Held() {
    static const TypeInfo& type = Maker::Make();
    return type;
  }
};

// The definitions of Held() stand in TypeOf.cpp. These declarations must come before any use of
// the types, or the primary template would be instantiated and treat them as named classes.
#define ENGINE_BUILT_IN_TYPE(Type)         \
  template <>                              \
  struct TypeMaker<Type> {                 \
    static constexpr bool IsNamed = false; \
    static const TypeInfo& Held();         \
  }
ENGINE_BUILT_IN_TYPE(bool);
ENGINE_BUILT_IN_TYPE(int8_t);
ENGINE_BUILT_IN_TYPE(uint8_t);
ENGINE_BUILT_IN_TYPE(int16_t);
ENGINE_BUILT_IN_TYPE(uint16_t);
ENGINE_BUILT_IN_TYPE(int32_t);
ENGINE_BUILT_IN_TYPE(uint32_t);
ENGINE_BUILT_IN_TYPE(int64_t);
ENGINE_BUILT_IN_TYPE(uint64_t);
ENGINE_BUILT_IN_TYPE(float);
ENGINE_BUILT_IN_TYPE(double);
ENGINE_BUILT_IN_TYPE(std::string);
ENGINE_BUILT_IN_TYPE(std::string_view);
// Value is still incomplete here. Being not named, it is reached through Held(), whose body is
// compiled where the class is known.
ENGINE_BUILT_IN_TYPE(Value);
#undef ENGINE_BUILT_IN_TYPE

template <class L>
struct ListMaker : Shaped<ListMaker<L>> {
  using Item = typename L::value_type;
  static size_t Size(const void* list) { return static_cast<const L*>(list)->size(); }
  // Must not be instantiated for vector<bool>, whose operator[] returns a proxy. Make() takes its
  // address under `if constexpr` for that reason.
  static void* At(void* list, size_t index) { return &(*static_cast<L*>(list))[index]; }
  // Copies by assignment, so `item` must already be a constructed Item. This and Set() also work
  // for vector<bool>. The index is not checked.
  static void Get(const void* list, size_t index, void* item) {
    *static_cast<Item*>(item) = (*static_cast<const L*>(list))[index];
  }
  static void Set(void* list, size_t index, const void* item) {
    (*static_cast<L*>(list))[index] = *static_cast<const Item*>(item);
  }
  static void Resize(void* list, size_t size) { static_cast<L*>(list)->resize(size); }

  static const TypeInfo& Make() {
    // Not constexpr like the other tables, since entries are added according to L. Make() runs
    // once, and the record keeps the table's address.
    static ListOperations operations{&Size, nullptr, &Get, &Set, nullptr};
    if constexpr (!std::same_as<L, std::vector<bool>>) operations.At = &At;
    if constexpr (requires(L list) { list.resize(0); }) operations.Resize = &Resize;
    TypeInfo& type = NewType(Kind::List, LifeOf<L>::Get(), &HeldType<Item>());
    type.List = &operations;
    return type;
  }
};
template <class T>
struct TypeMaker<std::vector<T>> : ListMaker<std::vector<T>> {};
template <class T>
struct TypeMaker<std::deque<T>> : ListMaker<std::deque<T>> {};
// The length is part of the type but not of its name: arrays of 3 and of 4 floats are two records,
// both called "list of float".
template <class T, size_t N>
struct TypeMaker<std::array<T, N>> : ListMaker<std::array<T, N>> {};

template <class M>
struct MapMaker : Shaped<MapMaker<M>> {
  using K = typename M::key_type;
  // Tells the engine's own map, with its capitalized methods, from the standard ones.
  static constexpr bool IsOurs = requires(M map) { map.Clear(); };

  static size_t Size(const void* map) { return static_cast<const M*>(map)->size(); }
  static void* Find(void* map, const void* key) {
    M& typed = *static_cast<M*>(map);
    if constexpr (IsOurs) {
      return typed.Find(*static_cast<const K*>(key));
    } else {
      const auto found = typed.find(*static_cast<const K*>(key));
      return found == typed.end() ? nullptr : &found->second;
    }
  }
  // A missing key is added with a default value, so the mapped type needs a default constructor.
  static void* FindOrAdd(void* map, const void* key) { return &(*static_cast<M*>(map))[*static_cast<const K*>(key)]; }
  static bool Remove(void* map, const void* key) {
    if constexpr (IsOurs) {
      return static_cast<M*>(map)->Remove(*static_cast<const K*>(key));
    } else {
      return static_cast<M*>(map)->erase(*static_cast<const K*>(key)) > 0;
    }
  }
  // Assigning an empty map serves both families, whatever their method for clearing is called.
  static void Clear(void* map) { *static_cast<M*>(map) = M(); }
  // Values may be changed during the visit. Erasing the current entry of a standard map would
  // invalidate the iterator that the loop goes on with.
  static void Visit(void* map, MapOperations::Visitor visitor, void* context) {
    for (auto& entry : *static_cast<M*>(map)) visitor(context, &entry.first, &entry.second);
  }

  static const TypeInfo& Make() {
    static constexpr MapOperations operations{&Size, &Find, &FindOrAdd, &Remove, &Clear, &Visit};
    TypeInfo& type = NewType(Kind::Map, LifeOf<M>::Get(), &HeldType<typename M::mapped_type>(), &HeldType<K>());
    type.Map = &operations;
    return type;
  }
};
// The pattern alone fits any template with two or more type arguments, even a vector with its
// allocator. Asking for mapped_type restricts it to maps.
template <template <class...> class M, class K, class V, class... Rest>
requires requires { typename M<K, V, Rest...>::mapped_type; }
struct TypeMaker<M<K, V, Rest...>> : MapMaker<M<K, V, Rest...>> {};

template <class O>
struct OptionalMaker : Shaped<OptionalMaker<O>> {
  static void* Get(const void* holder) {
    auto& optional = *static_cast<O*>(const_cast<void*>(holder));
    return optional ? &optional.value() : nullptr;
  }
  static void Reset(void* holder) { static_cast<O*>(holder)->reset(); }
  // Replaces a value that is already there, so addresses obtained earlier from Get() must not be
  // used afterwards.
  static void* Emplace(void* holder) { return &static_cast<O*>(holder)->emplace(typename O::value_type()); }

  static const TypeInfo& Make() {
    // Share and Adopt stay null, because an optional holds its value inside itself and has no
    // owner to share.
    static constexpr HolderOperations operations{&Get, &Reset, &Emplace};
    TypeInfo& type = NewType(Kind::Optional, LifeOf<O>::Get(), &HeldType<typename O::value_type>());
    type.Holder = &operations;
    return type;
  }
};
template <class T>
struct TypeMaker<std::optional<T>> : OptionalMaker<std::optional<T>> {};
template <class T>
struct TypeMaker<Optional<T>> : OptionalMaker<Optional<T>> {};

template <class T>
struct SharedMaker : Shaped<SharedMaker<T>> {
  using P = std::shared_ptr<T>;
  static void* Get(const void* holder) {
    return const_cast<std::remove_const_t<T>*>(static_cast<const P*>(holder)->get());
  }
  static void Reset(void* holder) { *static_cast<P*>(holder) = nullptr; }
  // Shares ownership under an untyped address. The two-part form is needed for a shared_ptr to
  // const, which does not convert to shared_ptr<void>.
  static std::shared_ptr<void> Share(const void* holder) { return {*static_cast<const P*>(holder), Get(holder)}; }
  static void Adopt(void* holder, std::shared_ptr<void> target) {
    // Read before the move, which leaves `target` empty. The cast adjusts nothing, so the pointer
    // must already be that of the T part, as Value::AssignTo() ensures with CastTo().
    T* const address = static_cast<T*>(target.get());
    *static_cast<P*>(holder) = P(std::move(target), address);
  }

  static const TypeInfo& Make() {
    static constexpr HolderOperations operations{&Get, &Reset, nullptr, &Share, &Adopt};
    // Mentioned is enough, so a class may hold a shared_ptr to itself or to a class that is only
    // declared.
    TypeInfo& type = NewType(Kind::Shared, LifeOf<P>::Get(), &MentionedType<T>());
    type.Holder = &operations;
    return type;
  }
};
// Shared<T> adds nothing to the layout of its base, so the two are one type here.
template <class T>
struct TypeMaker<std::shared_ptr<T>> : SharedMaker<T> {};
template <class T>
struct TypeMaker<Shared<T>> : SharedMaker<T> {};

template <class T>
struct TypeMaker<Ref<T>> : Shaped<TypeMaker<Ref<T>>> {
  static const TypeInfo& Make() { return NewPointerType(Kind::Ref, MentionedType<T>()); }
};
template <class T>
struct TypeMaker<T*> : Shaped<TypeMaker<T*>> {
  // `T*` and `const T*` are two records with the same Element, as the constness of the target is
  // not kept.
  static const TypeInfo& Make() { return NewPointerType(Kind::Pointer, MentionedType<T>()); }
};

template <class P>
ParameterInfo ParameterOf() {
  using Plain = std::remove_reference_t<P>;
  // A reference may be to a class that is only declared, while a parameter by value needs a
  // complete type. `int&` gives int32 with IsWritten true; `const std::string&` and
  // `std::string&&` give text with it false.
  if constexpr (std::is_reference_v<P>) {
    return {&MentionedType<Plain>(), std::is_lvalue_reference_v<P> && !std::is_const_v<Plain>};
  } else {
    return {&HeldType<P>()};
  }
}

// A returned reference becomes a pointer when it may be written through or is to what cannot be copied. Any other is
// copied, since it may point into a container that changes.
template <class R>
struct Returned {
  using Type = std::remove_cv_t<R>;
};
template <class R>
struct Returned<R&> {
  // By case: `int&` and `std::string&` are copied, and `ArmorData&` becomes `ArmorData*`. `const
  // ArmorData&` becomes a pointer only if the class is polymorphic or cannot be copied. `const
  // std::vector<int>&` is copied, since containers are not named types.
  static constexpr bool IsPointer() {
    if constexpr (!std::is_class_v<R>) {
      return false;
    } else if constexpr (!std::is_const_v<R>) {
      return !std::same_as<R, std::string>;
    } else if constexpr (TypeMaker<std::remove_cv_t<R>>::IsNamed) {
      return std::is_polymorphic_v<R> || !std::is_copy_constructible_v<R>;
    } else {
      return false;
    }
  }
  using Type = std::conditional_t<IsPointer(), R*, std::remove_cv_t<R>>;
};

// The record describes what Caller stores, not what is declared: for a reference returned as a
// pointer it is the pointer's. Null stands for void.
template <class R>
const TypeInfo* ResultOf() {
  if constexpr (std::is_void_v<R>) {
    return nullptr;
  } else {
    return &HeldType<typename Returned<R>::Type>();
  }
}

template <class P>
decltype(auto) Argument(void* address) {
  auto& value = *static_cast<std::remove_reference_t<P>*>(address);
  if constexpr (std::is_rvalue_reference_v<P>) {
    return std::move(value);
  } else {
    // With the parentheses, decltype(auto) yields a reference instead of a copy. A parameter of
    // type T& thus writes straight into the caller's storage.
    return (value);
  }
}

// Calls something with arguments given by address and constructs its result in raw memory.
template <class R, class Indices, class... Parameters>
struct Caller;
template <class R, size_t... I, class... Parameters>
struct Caller<R, std::index_sequence<I...>, Parameters...> {
  template <class F, class... Self>
  static void Call(const F& function, [[maybe_unused]] void* const* arguments, [[maybe_unused]] void* result,
                   Self*... self) {
    // The explicit result type keeps a returned reference a reference; without it the lambda would
    // return a copy, whose address could not be taken below.
    const auto call = [&]() -> R {
      if constexpr (sizeof...(Self) > 0) {
        // Self is empty or a single pointer, and the fold merely unpacks it. With a self,
        // `function` is a pointer to a member.
        return ((self, ...)->*function)(Argument<Parameters>(arguments[I])...);
      } else {
        return function(Argument<Parameters>(arguments[I])...);
      }
    };
    using Stored = typename Returned<R>::Type;
    if constexpr (std::is_void_v<R>) {
      call();
    } else if constexpr (std::is_reference_v<R> && std::same_as<Stored, std::remove_reference_t<R>*>) {
      new (result) Stored(&call());
    } else {
      // Placement new, because `result` is raw memory. It must be large enough and aligned, and
      // destructing the value is up to the caller.
      new (result) Stored(call());
    }
  }
};
template <class R, class... Parameters>
using CallerOf = Caller<R, std::index_sequence_for<Parameters...>, Parameters...>;

template <class R, class... Parameters>
struct TypeMaker<Function<R(Parameters...)>> : Shaped<TypeMaker<Function<R(Parameters...)>>> {
  using F = Function<R(Parameters...)>;
  static bool IsSet(const void* function) { return static_cast<bool>(*static_cast<const F*>(function)); }
  static void Bind(void* function, CallbackIdentity identity, DynamicFunction target) {
    *static_cast<F*>(function) = F(identity, [target = std::move(target)](Parameters... values) -> R {
      // The extra null keeps the array from having length zero when there are no parameters. For a
      // reference parameter the address is that of the caller's object, so writes reach it.
      void* const arguments[] = {const_cast<void*>(static_cast<const void*>(&values))..., nullptr};
      if constexpr (std::is_void_v<R>) {
        target(arguments, nullptr);
      } else {
        // The target assigns to this value, so R must be default constructible. If the target
        // leaves it alone, the default is returned.
        R result{};
        target(arguments, &result);
        return result;
      }
    });
  }
  static void Invoke(const void* function, void* const* arguments, void* result) {
    CallerOf<R, Parameters...>::Call(*static_cast<const F*>(function), arguments, result);
  }

  static const TypeInfo& Make() {
    static constexpr FunctionOperations operations{&IsSet, &Bind, &Invoke};
    TypeInfo& type = NewType(Kind::Function, LifeOf<F>::Get());
    type.Signature = {{ParameterOf<Parameters>()...}, ResultOf<R>()};
    type.Function = &operations;
    return type;
  }
};

template <class S, class... Parameters>
struct SignalMaker : Shaped<SignalMaker<S, Parameters...>> {
  using Listener = Callback<Parameters...>;
  static void Add(void* signal, const void* listener) {
    static_cast<S*>(signal)->Add(*static_cast<const Listener*>(listener));
  }
  static void Remove(void* signal, const void* listener) {
    static_cast<S*>(signal)->Remove(*static_cast<const Listener*>(listener));
  }
  static void Clear(void* signal) { static_cast<S*>(signal)->Clear(); }
  static void Invoke(const void* signal, void* const* arguments) {
    // The signal itself is called like a function, with no self and no result.
    CallerOf<void, Parameters...>::Call(*static_cast<const S*>(signal), arguments, nullptr);
  }
  static void* BoundCalls(void* signal) { return &static_cast<S*>(signal)->Bound; }

  static const TypeInfo& Make() {
    static SignalOperations operations{&Add, &Remove, &Clear, &Invoke, nullptr};
    // Signals without a member Bound leave the entry null, which is how a reader tells the two
    // kinds apart.
    if constexpr (requires(S signal) { signal.Bound; }) operations.BoundCalls = &BoundCalls;
    TypeInfo& type = NewType(Kind::Signal, LifeOf<S>::Get(), &HeldType<Listener>());
    type.Signal = &operations;
    return type;
  }
};
template <class... Parameters>
struct TypeMaker<Signal<Parameters...>> : SignalMaker<Signal<Parameters...>, Parameters...> {};
template <class... Parameters>
struct TypeMaker<BindableEvent<Parameters...>> : SignalMaker<BindableEvent<Parameters...>, Parameters...> {};

template <class T>
struct TypeMaker<Task<T>> : Shaped<TypeMaker<Task<T>>> {
  static bool IsDone(const void* task) { return static_cast<const Task<T>*>(task)->IsDone(); }
  static void Then(const void* task, std::function<void(const void*, std::exception_ptr)> next) {
    static_cast<const Task<T>*>(task)->ThenUntyped(std::move(next));
  }

  static const TypeInfo& Make() {
    static constexpr TaskOperations operations{&IsDone, &Then};
    // Element is null for a task without a result.
    TypeInfo& type = NewType(Kind::Task, LifeOf<Task<T>>::Get(), ResultOf<T>());
    type.Task = &operations;
    return type;
  }
};

}  // namespace detail

template <class T>
const TypeInfo& TypeOf() {
  // Comes before the lookup. The makers call HeldType() and MentionedType() directly and so do not
  // enter LoadTypes() again while a record is being made.
  detail::LoadTypes();
  return detail::MentionedType<T>();
}

// An enumerator by its name or its number.
template <class E>
requires std::is_enum_v<E> std::optional<E> TryParseEnum(std::string_view text) {
  E value{};
  // Parse() writes through an untyped pointer, which relies on the 32 bits that Held() asserts for
  // enumerations.
  return TypeOf<E>().Parse(text, &value) ? std::optional(value) : std::nullopt;
}

}  // namespace engine
