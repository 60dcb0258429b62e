/*
 * Makes the TypeInfo records behind the templates of TypeOf.h. Each record starts in Allocate()
 * and gets its size and operations from WithLife(), either at once through NewType() or later,
 * when a named type is first needed complete. NewNamedType() reads a name out of a function
 * signature, while NameOf() composes one from element and key.
 */
#include "engine/base/types/TypeOf.h"

#include <cstring>
#include <mutex>

#include "engine/base/types/Value.h"

namespace engine::detail {
namespace {

// Types are made from any thread, on first use, and stay for good.
TypeInfo& Allocate() {
  // Both objects are made with new and not deleted, so destructors that run at program exit can
  // still read the records. Adding at the end of a deque does not move the records already there,
  // to which others hold references.
  static std::mutex& mutex = *new std::mutex;
  static std::deque<TypeInfo>& types = *new std::deque<TypeInfo>;
  const std::lock_guard lock(mutex);
  return types.emplace_back();
}

// Allocates `Extra` bytes behind what it is asked for, and tells where they begin.
template <class T>
struct TailAllocator {
  using value_type = T;
  size_t Extra;
  void** Tail;

  TailAllocator(size_t extra, void** tail) : Extra(extra), Tail(tail) {}
  // allocate_shared() rebinds the allocator to its own block type, so both fields must survive the
  // conversion.
  template <class U>
  TailAllocator(const TailAllocator<U>& other) : Extra(other.Extra), Tail(other.Tail) {}

  T* allocate(size_t count) {
    constexpr size_t Alignment = alignof(std::max_align_t);
    // Rounds up so that a value of any ordinary alignment can stand behind the head. With an
    // alignment of 16, 40 bytes become (40 + 15) / 16 * 16 = 48.
    const size_t head = (count * sizeof(T) + Alignment - 1) / Alignment * Alignment;
    void* memory = ::operator new(head + Extra);
    *Tail = static_cast<char*>(memory) + head;
    return static_cast<T*>(memory);
  }
  void deallocate(T* memory, size_t) { ::operator delete(memory); }
  bool operator==(const TailAllocator&) const = default;
};

// A map must come with a key. Optional, Shared, Pointer and Ref take the bare name of their
// element, so such names are not unique.
std::string NameOf(Kind kind, const TypeInfo* element, const TypeInfo* key) {
  const std::string inner = element ? element->Name : "";
  switch (kind) {
    case Kind::List:
      return "list of " + inner;
    case Kind::Map:
      return "map of " + key->Name + " to " + inner;
    case Kind::Function:
      return "function";
    case Kind::Signal:
      return "event";
    case Kind::Task:
      return "task";
    default:
      return inner;
  }
}

template <class T>
const TypeInfo& BuiltIn(Kind kind, const char* name) {
  // One record for each T; calls after the first ignore their arguments.
  static const TypeInfo& type = [&]() -> TypeInfo& {
    TypeInfo& made = NewType(kind, LifeOf<T>::Get());
    made.Name = made.FullName = name;
    return made;
  }();
  return type;
}

}  // namespace

const TypeInfo& TypeMaker<bool>::Held() { return BuiltIn<bool>(Kind::Bool, "bool"); }
const TypeInfo& TypeMaker<int8_t>::Held() { return BuiltIn<int8_t>(Kind::Int8, "int8"); }
const TypeInfo& TypeMaker<uint8_t>::Held() { return BuiltIn<uint8_t>(Kind::UInt8, "uint8"); }
const TypeInfo& TypeMaker<int16_t>::Held() { return BuiltIn<int16_t>(Kind::Int16, "int16"); }
const TypeInfo& TypeMaker<uint16_t>::Held() { return BuiltIn<uint16_t>(Kind::UInt16, "uint16"); }
const TypeInfo& TypeMaker<int32_t>::Held() { return BuiltIn<int32_t>(Kind::Int32, "int32"); }
const TypeInfo& TypeMaker<uint32_t>::Held() { return BuiltIn<uint32_t>(Kind::UInt32, "uint32"); }
const TypeInfo& TypeMaker<int64_t>::Held() { return BuiltIn<int64_t>(Kind::Int64, "int64"); }
const TypeInfo& TypeMaker<uint64_t>::Held() { return BuiltIn<uint64_t>(Kind::UInt64, "uint64"); }
const TypeInfo& TypeMaker<float>::Held() { return BuiltIn<float>(Kind::Float, "float"); }
const TypeInfo& TypeMaker<double>::Held() { return BuiltIn<double>(Kind::Double, "double"); }
const TypeInfo& TypeMaker<std::string>::Held() { return BuiltIn<std::string>(Kind::Text, "text"); }
const TypeInfo& TypeMaker<std::string_view>::Held() { return BuiltIn<std::string_view>(Kind::TextView, "text"); }
const TypeInfo& TypeMaker<Value>::Held() { return BuiltIn<Value>(Kind::Any, "value"); }

std::shared_ptr<void> NewSharedValue(size_t size, void (*construct)(void*), void (*destruct)(void*)) {
  struct Cell {
    void* Value = nullptr;
    void (*Destruct)(void*) = nullptr;
    ~Cell() {
      if (Destruct) Destruct(Value);
    }
  };
  // One allocation for the count, the cell and the value behind them.
  void* memory = nullptr;
  auto cell = std::allocate_shared<Cell>(TailAllocator<Cell>{size, &memory});
  construct(memory);
  cell->Value = memory;
  // Set after construct() has returned: if that throws, the cell goes away without destructing an
  // unfinished value.
  cell->Destruct = destruct;
  return {std::move(cell), memory};
}

TypeInfo& WithLife(TypeInfo& type, const Life& life) {
  // Size 0 marks a record that has no life yet, since no complete type has that size. A second
  // call changes nothing.
  if (type.Size != 0) return type;
  type.Size = life.Size;
  type.IsPlain = life.IsPlain;
  type.Construct = life.Construct;
  type.Destruct = life.Destruct;
  type.Assign = life.Assign;
  type.NewShared = life.NewShared;
  return type;
}

TypeInfo& NewType(Kind kind, const Life& life, const TypeInfo* element, const TypeInfo* key) {
  TypeInfo& type = WithLife(Allocate(), life);
  type.Kind = kind;
  type.Element = element;
  type.Key = key;
  type.Name = type.FullName = NameOf(kind, element, key);
  return type;
}

TypeInfo& NewPointerType(Kind kind, const TypeInfo& target) {
  Life life = kind == Kind::Ref ? LifeOf<RefData>::Get() : LifeOf<void*>::Get();
  // One Life serves pointers to any target, so they are copied as bytes. The plus signs turn both
  // lambdas into function pointers, which gives the conditional one type.
  life.Assign = kind == Kind::Ref ? +[](void* to, const void* from) { std::memcpy(to, from, sizeof(RefData)); }
                                  : +[](void* to, const void* from) { std::memcpy(to, from, sizeof(void*)); };
  return NewType(kind, life, &target);
}

TypeInfo& AsEnum(TypeInfo& type) {
  if (type.Kind != Kind::Enum) type.Kind = Kind::Enum;
  return type;
}

// The signature ends with "[with T = Vantrel::Data::ArmorData]".
TypeInfo& NewNamedType(const char* signature) {
  std::string_view name = signature;
  name = name.substr(name.find("T = ") + 4);
  name.remove_suffix(1);

  TypeInfo& type = Allocate();
  size_t shortName = 0;
  int depth = 0;
  // A separator inside template arguments does not start the short name: "A::Box<B::C>" becomes
  // "A.Box<B.C>" with shortName 2, so Name is "Box<B.C>".
  for (size_t i = 0; i < name.size(); ++i) {
    depth += (name[i] == '<') - (name[i] == '>');
    if (name.substr(i).starts_with("{anonymous}::")) {
      // One character short of the whole text, because the loop's own ++i passes the last colon.
      i += std::strlen("{anonymous}:");
    } else if (name.substr(i).starts_with("::")) {
      type.FullName += '.';
      ++i;
      if (depth == 0) shortName = type.FullName.size();
    } else {
      type.FullName += name[i];
    }
  }
  type.Name = type.FullName.substr(shortName);
  return type;
}

}  // namespace engine::detail
