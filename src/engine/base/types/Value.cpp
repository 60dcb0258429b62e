/*
 * Moves values between types known only at run time and calls described methods with them. A Value
 * pairs a type with shared storage; Target() looks through references and optionals to what is
 * meant. AssignTo() stores without changing the value's nature, and ConvertTo() adds conversions
 * between numbers. Call() has a Frame turn the arguments into the parameters' types, invokes the
 * method and wraps the result, while FindMethod() and CallByName() choose the method by trying the
 * same conversion.
 */
#include "engine/base/types/Value.h"

#include <cstring>
#include <list>

#include "engine/base/types/Describe.h"

namespace engine {
namespace {

bool IsReference(Kind kind) { return kind == Kind::Ref || kind == Kind::Shared || kind == Kind::Pointer; }

// The arguments of one call, each as its parameter's type.
class Frame {
 public:
  // Missing arguments come from the end of Defaults. With 3 parameters, 2 defaults and 1 argument,
  // parameter 1 takes Defaults[1 + 2 - 3], the first, and parameter 2 the second.
  bool Fill(const MethodInfo& method, std::span<const Value> arguments) {
    const size_t count = method.Parameters.size();
    if (arguments.size() > count || arguments.size() + method.Defaults.size() < count) return false;
    for (size_t i = 0; i < count; ++i) {
      const Value& value = i < arguments.size() ? arguments[i] : method.Defaults[i + method.Defaults.size() - count];
      void* address = Pass(value, *method.Parameters[i].Type);
      if (!address) return false;
      addresses_.push_back(address);
    }
    return true;
  }
  void* const* Addresses() const { return addresses_.data(); }

 private:
  void* Pass(const Value& value, const TypeInfo& type) {
    // A reference is passed as the address of its target, so the method works on the object
    // itself. If the parameter is of no matching class, for instance a pointer, the steps below
    // are tried.
    if (const Instance target = value.Target(); target && IsReference(value.Type()->Kind)) {
      if (void* address = target.Type->CastTo(type, target.Address)) return address;
    }
    // Without a default constructor no temporary can be made, so the type must match exactly and
    // the Value's own storage is passed.
    if (!type.Construct) return value.Type() == &type ? const_cast<void*>(value.Data()) : nullptr;
    // The method gets a converted copy; what it writes there does not reach the caller's Value.
    void* address = temporaries_.emplace_back(type).Get();
    return value.ConvertTo(type, address) ? address : nullptr;
  }

  // A Temporary cannot be moved and may hold its value inside itself. A list keeps the addresses
  // handed out valid as it grows.
  std::list<Temporary> temporaries_;
  std::vector<void*> addresses_;
};

}  // namespace

InvalidCast::InvalidCast(const TypeInfo* from, const TypeInfo& to)
    : std::runtime_error("cannot take " + (from ? from->FullName : "none") + " as " + to.FullName) {}

Value Value::Adopt(const TypeInfo& type, std::shared_ptr<void> value) {
  // Unwraps a Value inside a Value, so that the type seen is that of the content.
  if (type.Kind == Kind::Any) return *static_cast<Value*>(value.get());
  Value result;
  result.type_ = &type;
  result.data_ = std::move(value);
  return result;
}

Value Value::Copy(const TypeInfo& type, const void* value) {
  if (type.Kind == Kind::TextView) return *static_cast<const std::string_view*>(value);
  // An object is not duplicated; the result refers to the same one.
  if (type.IsObject) return static_cast<Object*>(type.CastTo(Object::StaticType(), const_cast<void*>(value)));
  // A pointer to an object becomes a Value of the object with its real type, and a null pointer an
  // empty Value. Other pointers are copied as pointers, without their target.
  if (type.Kind == Kind::Pointer && type.Element->IsObject) {
    const Instance target = type.Target(value);
    return target ? Copy(*target.Type, target.Address) : Value();
  }
  if (!type.NewShared || !type.Assign) throw std::invalid_argument("a " + type.FullName + " cannot be copied");
  std::shared_ptr<void> copy = type.NewShared();
  type.Assign(copy.get(), value);
  return Adopt(type, std::move(copy));
}

// True without a type, for a null reference and for an empty optional.
bool Value::IsNone() const { return !Target(); }

Instance Value::Target() const {
  if (!type_) return {};
  return IsReference(type_->Kind) || type_->Kind == Kind::Optional ? type_->Target(data_.get())
                                                                   : Instance{type_, data_.get()};
}

bool Value::AssignTo(const TypeInfo& type, void* target) const {
  if (type.Kind == Kind::Any) {
    *static_cast<Value*>(target) = *this;
    return true;
  }
  if (type_ == &type && type.Assign) {
    type.Assign(target, data_.get());
    return true;
  }
  const Instance source = Target();
  if (!source) {
    // Kinds with an empty state accept none and are reset from a default value. A number or text
    // refuses it.
    if (!IsReference(type.Kind) && type.Kind != Kind::Optional && type.Kind != Kind::Function) return false;
    type.Assign(target, Temporary(type).Get());
    return true;
  }
  switch (type.Kind) {
    case Kind::Ref: {
      auto* object = static_cast<Object*>(source.Type->CastTo(Object::StaticType(), source.Address));
      return object && type.SetRef(target, object);
    }
    case Kind::Shared: {
      void* address = source.Type->CastTo(*type.Element, source.Address);
      // A Ref or raw pointer does not own its target, so no shared ownership can be made from it.
      if (!address || type_->Kind == Kind::Ref || type_->Kind == Kind::Pointer) return false;
      // A plain value is shared, not copied: its storage becomes the owner, and `address` is the
      // part of type Element within it.
      type.Holder->Adopt(target, {type_->Kind == Kind::Shared ? type_->Holder->Share(data_.get()) : data_, address});
      return true;
    }
    case Kind::Pointer: {
      void* address = source.Type->CastTo(*type.Element, source.Address);
      if (address) std::memcpy(target, &address, sizeof address);
      return address != nullptr;
    }
    case Kind::Optional: {
      // Filled first, so a failed assignment leaves the target as it was.
      const Temporary inner(*type.Element);
      if (!AssignTo(*type.Element, inner.Get())) return false;
      type.Element->Assign(type.Holder->Emplace(target), inner.Get());
      return true;
    }
    case Kind::TextView:
      if (source.Type->Kind != Kind::Text) return false;
      *static_cast<std::string_view*>(target) = *static_cast<const std::string*>(source.Address);
      return true;
    // Reached with the same type when the source was a holder, as when an optional int32 is stored
    // in an int32.
    default:
      if (source.Type != &type || !type.Assign) return false;
      type.Assign(target, source.Address);
      return true;
  }
}

bool Value::ConvertTo(const TypeInfo& type, void* target) const {
  if (AssignTo(type, target)) return true;
  if (!type_) return false;
  if (type.Kind == Kind::Optional) return ConvertTo(*type.Element, type.Holder->Emplace(target));
  const auto isWhole = [](const TypeInfo& one) { return one.IsInteger() || one.Kind == Kind::Enum; };
  // Integers and enumerations convert to each other if the number fits: 200 goes into a uint8, 300
  // does not.
  if (isWhole(*type_) && isWhole(type)) return type.StoreInteger(target, type_->LoadInteger(data_.get()));
  // Any number may become a float or double, but 2.5 is refused for an int32. Booleans do not
  // count as numbers.
  if (!type_->IsNumber() || (type.Kind != Kind::Float && type.Kind != Kind::Double)) return false;

  const double number = type_->IsInteger()           ? static_cast<double>(type_->LoadInteger(data_.get()))
                        : type_->Kind == Kind::Float ? *Find<float>()
                                                     : *Find<double>();
  if (type.Kind == Kind::Float) {
    *static_cast<float*>(target) = static_cast<float>(number);
  } else {
    *static_cast<double*>(target) = number;
  }
  return true;
}

std::string Value::ToString() const { return type_ ? type_->Print(data_.get()) : std::string(); }

// Performs the whole conversion and discards it, so the answer follows the same rules as Call().
bool Accepts(const MethodInfo& method, std::span<const Value> arguments) { return Frame().Fill(method, arguments); }

Value Call(const MethodInfo& method, void* self, std::span<const Value> arguments) {
  // Must outlive Invoke(), since the addresses point into it.
  Frame frame;
  if (!frame.Fill(method, arguments)) throw std::invalid_argument("wrong arguments for " + method.Name);
  if (!method.Result) {
    method.Invoke(self, frame.Addresses(), nullptr);
    return {};
  }
  const TypeInfo& type = *method.Result;
  // Raw memory in units of the strictest ordinary alignment, rounded up. With units of 16 bytes, a
  // result of 40 takes 40 / 16 + 1 = 3 units.
  const auto memory = std::make_shared<std::max_align_t[]>(type.Size / sizeof(std::max_align_t) + 1);
  method.Invoke(self, frame.Addresses(), memory.get());
  // Created after Invoke(), so nothing is destructed if the method throws. The deleter's copy of
  // `memory` keeps the bytes until the destructor has run.
  std::shared_ptr<void> result(memory.get(), [memory, destruct = type.Destruct](void* value) {
    if (destruct) destruct(value);
  });
  // Converted while the frame still exists, as a returned view may look into one of the arguments.
  if (type.Kind == Kind::Pointer || type.Kind == Kind::TextView) return Value::Copy(type, result.get());
  return Value::Adopt(type, std::move(result));
}

const MethodInfo* FindMethod(const TypeInfo& type, std::string_view name, std::span<const Value> arguments) {
  // Backwards, because inherited methods come first in the list and the most derived class must
  // win. Extensions are skipped, since they expect the object as their first parameter.
  for (auto method = type.Methods.rbegin(); method != type.Methods.rend(); ++method) {
    if (method->Name == name && !method->IsExtension && Accepts(*method, arguments)) return &*method;
  }
  return nullptr;
}

bool CallByName(Object& target, std::string_view name, const Value& argument) {
  const Instance self = Object::StaticType().Resolve(&target);
  std::span<const Value> arguments(&argument, argument.Type() ? 1 : 0);
  const MethodInfo* method = FindMethod(*self.Type, name, arguments);
  if (!method) {
    // Tries the other count. An argument of 5 is dropped for a method without parameters, and an
    // empty one is passed as none to a method that takes, say, a Ref.
    arguments = {&argument, 1 - arguments.size()};
    method = FindMethod(*self.Type, name, arguments);
  }
  if (method) Call(*method, self.Address, arguments);
  return method != nullptr;
}

}  // namespace engine
