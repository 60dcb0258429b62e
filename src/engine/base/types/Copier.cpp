/*
 * Copies values by walking their TypeInfo. Copy picks the way by kind and calls itself for
 * elements, entries and fields, while CopyRef and CopyShared decide whether a pointer leads to the
 * old object or to a new one. Redirect must be called for all objects of a group before their
 * fields are copied, because a Ref to an object not yet announced keeps the original.
 */
#include "engine/base/types/Copier.h"

#include <cstring>

#include "engine/base/types/BindableEvent.h"

namespace engine {

Copier::~Copier() {
  // The mark lives in the original itself, so it must not outlast this copier.
  for (const Object* original : redirected_) original->copy_ = nullptr;
}

void Copier::Redirect(const Object& original, Object& copy) {
  if (redirected_.empty()) redirected_.reserve(96);
  original.copy_ = &copy;
  redirected_.push_back(&original);
}

void Copier::CopyFields(const Object& from, Object& to) {
  const TypeInfo& type = from.GetType();
  // Goes back from the Polymorphic part to the start of the whole object, from which the field
  // offsets count.
  const auto start = [&](const Polymorphic& object) {
    return reinterpret_cast<const char*>(&object) - type.PolymorphicOffset;
  };
  CopyRecord(type, start(from), const_cast<char*>(start(to)));
}

void Copier::CopyRecord(const TypeInfo& type, const void* from, void* to) {
  for (const FieldInfo& field : type.Fields) Copy(*field.Type, field.At(from), field.At(to));
}

void Copier::CopyRef(const void* from, void* to) const {
  detail::RefData ref;
  std::memcpy(&ref, from, sizeof ref);
  // A copier that announced nothing ignores marks, which may belong to another one.
  if (const Object* original = ref.GetObject(); original && original->copy_ && !redirected_.empty()) {
    Object* copy = original->copy_;
    // The Ref may point to a base inside the object, so its distance from the Object part is
    // carried over to the copy.
    const ptrdiff_t part = static_cast<const char*>(ref.Pointer) - reinterpret_cast<const char*>(original);
    ref = {reinterpret_cast<char*>(copy) + part, copy->slot_, copy->id_};
  }
  std::memcpy(to, &ref, sizeof ref);
}

void Copier::CopyShared(const TypeInfo& type, const void* from, void* to) {
  const Instance original = type.Target(from);
  if (!original || !original.Type->NewShared) return type.Assign(to, from);

  // Finds only records still being copied. If A holds B and B holds A, the inner pointer gets the
  // copy of A already begun instead of starting another.
  const auto known = std::ranges::find(copying_, original.Address, &decltype(copying_)::value_type::first);
  std::shared_ptr<void> copy = known != copying_.end() ? known->second : nullptr;
  if (!copy) {
    copy = original.Type->NewShared();
    // Must be entered before the fields are copied, or a circle would not be recognised.
    copying_.emplace_back(original.Address, copy);
    Copy(*original.Type, original.Address, copy.get());
    copying_.pop_back();
  }
  // The holder may be declared with a base type, so it gets a pointer to that part while sharing
  // ownership of the whole copy.
  void* part = original.Type->CastTo(*type.Element, copy.get());
  type.Holder->Adopt(to, {std::move(copy), part});
}

void Copier::Copy(const TypeInfo& type, const void* from, void* to) {
  if (type.IsPlain) {
    std::memcpy(to, from, type.Size);
    return;
  }
  switch (type.Kind) {
    case Kind::Ref:
      return CopyRef(from, to);
    case Kind::Shared:
      return CopyShared(type, from, to);
    case Kind::Record:
      // A record without described fields can't be walked and is assigned as a whole.
      return type.Fields.empty() && type.Assign ? type.Assign(to, from) : CopyRecord(type, from, to);
    case Kind::List: {
      if (type.Element->IsPlain) return type.Assign(to, from);
      const size_t size = type.List->Size(from);
      if (type.List->Resize) type.List->Resize(to, size);
      for (size_t i = 0; i < size; ++i)
        Copy(*type.Element, type.List->At(const_cast<void*>(from), i), type.List->At(to, i));
      return;
    }
    case Kind::Map:
      type.Map->Clear(to);
      return type.ForEachEntry(from, [&](const void* key, const void* value) {
        // The key is copied completely before the lookup, since changing it inside the map would
        // break its order or hash.
        const Temporary newKey(*type.Key);
        Copy(*type.Key, key, newKey.Get());
        Copy(*type.Element, value, type.Map->FindOrAdd(to, newKey.Get()));
      });
    case Kind::Optional: {
      const void* inner = type.Holder->Get(from);
      return inner ? Copy(*type.Element, inner, type.Holder->Emplace(to)) : type.Holder->Reset(to);
    }
    case Kind::Any: {
      const auto& value = *static_cast<const Value*>(from);
      // The values in a list of arguments may hold Refs themselves, so they are copied one by one.
      if (const Args* items = value.Find<Args>()) {
        Args copies;
        Copy(*value.Type(), items, &copies);
        *static_cast<Value*>(to) = std::move(copies);
        return;
      }
      if (!value.Type() || value.Type()->Kind != Kind::Ref) return type.Assign(to, from);
      detail::RefData ref;
      CopyRef(value.Data(), &ref);
      *static_cast<Value*>(to) = Value::Copy(*value.Type(), &ref);
      return;
    }
    case Kind::Signal:
      // Listeners added by code stay as they are in the target.
      if (const auto bound = type.Signal->BoundCalls) {
        Copy(TypeOf<std::vector<BoundCall>>(), bound(const_cast<void*>(from)), bound(to));
      }
      return;
    case Kind::Function:
      return;
    default:
      if (type.Assign) type.Assign(to, from);
  }
}

}  // namespace engine
