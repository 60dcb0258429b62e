#pragma once
// What the program knows about its own types. Files, messages, tables, copies and scripts all work from this.
#include <any>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/base/types/Described.h"

namespace engine {

class Value;

enum class Kind : uint8_t {
  Opaque,  // a class without a description
  Bool,
  Int8,
  UInt8,
  Int16,
  UInt16,
  Int32,
  UInt32,
  Int64,
  UInt64,
  Float,
  Double,
  Text,      // std::string
  TextView,  // std::string_view; parameters and results only
  Enum,      // always 32 bits
  Record,    // a described class
  List,      // vector, deque, array
  Map,       // Dictionary, map, unordered_map
  Optional,
  Shared,   // shared_ptr, Shared
  Pointer,  // a raw pointer, or a reference that a method returns
  Ref,
  Any,  // Value
  Function,
  Signal,
  Task,
  Namespace,  // static members only
};

// Marks that a description puts on a class or a member for some other layer to read.
class Attributes {
 public:
  void Add(std::any attribute) { items_.push_back(std::move(attribute)); }
  template <class A>
  const A* Find() const {
    for (const std::any& item : items_) {
      if (const A* attribute = std::any_cast<A>(&item)) return attribute;
    }
    return nullptr;
  }

 private:
  std::vector<std::any> items_;
};

struct ParameterInfo {
  const TypeInfo* Type;    // without const and reference
  bool IsWritten = false;  // taken as T&
};

struct Signature {
  std::vector<ParameterInfo> Parameters;
  const TypeInfo* Result = nullptr;  // none for void
};

struct MethodInfo : Signature {
  std::string Name;
  bool IsStatic = false;
  // A free function listed with the class of its first parameter. It is static: the object goes in as that parameter.
  bool IsExtension = false;
  std::vector<Value> Defaults;  // of the last parameters
  engine::Attributes Attributes;

  // `self` points to an object of the class that lists this method, and each argument to a value of its parameter's
  // type. The result is constructed in `result`, which is raw memory of Result->Size bytes.
  void Invoke(void* self, void* const* arguments, void* result) const {
    Thunk(Target, static_cast<char*>(self) + (self ? SelfOffset : 0), arguments, result);
  }

  void (*Thunk)(const void* target, void* self, void* const* arguments, void* result) = nullptr;
  alignas(void*) char Target[2 * sizeof(void*)] = {};
  ptrdiff_t SelfOffset = 0;
};

struct FieldInfo {
  std::string Name;
  std::string Column;  // its name in a table; empty when it is no column
  const TypeInfo* Type = nullptr;
  ptrdiff_t Offset = 0;
  void* StaticAddress = nullptr;
  bool IsKey = false;
  bool IsReadOnly = false;
  std::optional<MethodInfo> Setter;  // what scripts write through, when writing has consequences
  engine::Attributes Attributes;

  void* At(void* object) const { return StaticAddress ? StaticAddress : static_cast<char*>(object) + Offset; }
  const void* At(const void* object) const { return At(const_cast<void*>(object)); }
};

struct PropertyInfo {
  std::string Name;
  MethodInfo Getter;
  std::optional<MethodInfo> Setter;
  engine::Attributes Attributes;
};

struct Enumerator {
  std::string Name;
  int32_t Number;
};

struct ListOperations {
  size_t (*Size)(const void* list);
  void* (*At)(void* list, size_t index);  // none for vector<bool>, whose items have no address
  void (*Get)(const void* list, size_t index, void* item);
  void (*Set)(void* list, size_t index, const void* item);
  void (*Resize)(void* list, size_t size);  // none for a list of fixed size
};

struct MapOperations {
  using Visitor = void (*)(void* context, const void* key, void* value);
  size_t (*Size)(const void* map);
  void* (*Find)(void* map, const void* key);
  void* (*FindOrAdd)(void* map, const void* key);
  bool (*Remove)(void* map, const void* key);
  void (*Clear)(void* map);
  void (*Visit)(void* map, Visitor visitor, void* context);
};

// Of the kinds Optional and Shared.
struct HolderOperations {
  void* (*Get)(const void* holder);  // none when absent
  void (*Reset)(void* holder);
  void* (*Emplace)(void* holder);  // Optional
  std::shared_ptr<void> (*Share)(const void* holder);
  void (*Adopt)(void* holder, std::shared_ptr<void> target);
};

// A function whose signature is known only at run time; arguments and result are passed as for MethodInfo::Invoke,
// but `result` is a constructed value to assign to.
using DynamicFunction = std::function<void(void* const* arguments, void* result)>;

struct FunctionOperations {
  bool (*IsSet)(const void* function);
  void (*Bind)(void* function, CallbackIdentity identity, DynamicFunction target);
  void (*Invoke)(const void* function, void* const* arguments, void* result);  // `result` is raw memory
};

// A listener is a value of the signal's Element type.
struct SignalOperations {
  void (*Add)(void* signal, const void* listener);
  void (*Remove)(void* signal, const void* listener);
  void (*Clear)(void* signal);
  void (*Invoke)(const void* signal, void* const* arguments);
  void* (*BoundCalls)(void* signal);  // a BindableEvent's std::vector<BoundCall>; none for a plain Signal
};

struct TaskOperations {
  bool (*IsDone)(const void* task);
  void (*Then)(const void* task, std::function<void(const void* result, std::exception_ptr error)> next);
};

// An object together with its most derived type.
struct Instance {
  const TypeInfo* Type = nullptr;
  void* Address = nullptr;

  explicit operator bool() const { return Address != nullptr; }
};

class TypeInfo {
 public:
  struct BaseInfo {
    const TypeInfo* Type;
    ptrdiff_t Offset;
  };

  std::string Name;      // "ArmorData"
  std::string FullName;  // "Vantrel.Data.ArmorData"
  engine::Kind Kind = engine::Kind::Opaque;
  engine::Attributes Attributes;

  // A value's life. Each operation is none where the type does not allow it.
  size_t Size = 0;
  bool IsPlain = false;  // copied as bytes, and holds no Ref
  void (*Construct)(void* memory) = nullptr;
  void (*Destruct)(void* value) = nullptr;
  void (*Assign)(void* to, const void* from) = nullptr;
  std::shared_ptr<void> (*NewShared)() = nullptr;
  Object* (*NewObject)() = nullptr;  // a component made this way is not yet on a scene object

  // Records. All member lists include what is inherited, the base's first.
  const TypeInfo* Base = nullptr;
  std::vector<BaseInfo> Ancestors;  // every described base class and interface
  std::vector<FieldInfo> Fields;    // stored: filled from content, written as JSON, copied with a template
  std::vector<FieldInfo> State;     // for scripts only; static fields stand here
  std::vector<PropertyInfo> Properties;
  std::vector<MethodInfo> Methods;
  std::vector<MethodInfo> Constructors;  // static; each gives the record itself, or a pointer to it
  std::optional<uint16_t> MessageId;
  int ExecutionOrder = 0;
  std::vector<const TypeInfo*> Required;  // components that must stand on the same object
  bool IsObject = false;
  Instance (*MostDerived)(void* object) = nullptr;  // of classes that are Polymorphic
  ptrdiff_t PolymorphicOffset = 0;
  // A record that is written as one text, such as a date.
  bool (*FromText)(std::string_view text, void* value) = nullptr;
  std::string (*ToText)(const void* value) = nullptr;

  std::vector<Enumerator> Enumerators;

  // What a list, map, holder, pointer or task contains, and a signal's listener type.
  const TypeInfo* Element = nullptr;
  const TypeInfo* Key = nullptr;
  engine::Signature Signature;  // Function
  union {
    const ListOperations* List = nullptr;
    const MapOperations* Map;
    const HolderOperations* Holder;
    const FunctionOperations* Function;
    const SignalOperations* Signal;
    const TaskOperations* Task;
  };

  bool IsInteger() const { return Kind >= engine::Kind::Int8 && Kind <= engine::Kind::UInt64; }
  bool IsNumber() const { return Kind >= engine::Kind::Int8 && Kind <= engine::Kind::Double; }
  // True for the type itself, its bases and its interfaces.
  bool Is(const TypeInfo& other) const;
  // The address of an object's part of type `target`; none when this type is no `target`.
  void* CastTo(const TypeInfo& target, void* object) const;
  // What an object known as this type really is.
  Instance Resolve(void* object) const;
  // What a Ref, Shared, Pointer or Optional of this type points to.
  Instance Target(const void* holder) const;
  // Makes a Ref of this type refer to `object`. False when the object is of another class.
  bool SetRef(void* ref, Object* object) const;

  // Calls `visit(key, value)` for each entry of a map of this type.
  template <class F>
  void ForEachEntry(const void* map, F visit) const {
    const auto call = [](void* context, const void* key, void* value) { (*static_cast<F*>(context))(key, value); };
    Map->Visit(const_cast<void*>(map), call, &visit);
  }

  const FieldInfo* FindField(std::string_view name) const;  // among Fields
  const FieldInfo* KeyField() const;
  // The most derived class's method of that name.
  const MethodInfo* FindMethod(std::string_view name) const;
  const Enumerator* FindEnumerator(std::string_view name, bool ignoreCase = false) const;
  const Enumerator* FindEnumerator(int32_t number) const;

  // Of integer kinds and Enum. Storing is false when the number does not fit; a UInt64 is loaded with its bits.
  int64_t LoadInteger(const void* value) const;
  bool StoreInteger(void* value, int64_t number) const;
  // Of numbers, booleans, texts, enumerations (by name or number) and records with a text form.
  bool Parse(std::string_view text, void* value) const;
  std::string Print(const void* value) const;
};

// A default-constructed value of a type that is known only at run time.
class Temporary {
 public:
  explicit Temporary(const TypeInfo& type);
  ~Temporary();
  Temporary(const Temporary&) = delete;
  Temporary& operator=(const Temporary&) = delete;

  void* Get() const { return value_; }

 private:
  const TypeInfo& type_;
  alignas(std::max_align_t) char small_[64];
  std::unique_ptr<char[]> large_;
  void* value_;
};

namespace Types {

// By full name, or else by short name; of several with one short name, the one in the outermost namespace.
const TypeInfo* Find(std::string_view name);
// Every described class, enumeration and namespace, ordered by full name.
std::span<const TypeInfo* const> All();
std::vector<const TypeInfo*> DerivedFrom(const TypeInfo& base);

}  // namespace Types

}  // namespace engine
