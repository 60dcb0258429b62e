#pragma once
#include <vector>

#include "engine/base/types/TypeOf.h"

namespace engine {

// Makes deep copies through descriptions. Lists, maps and shared records are copied; Refs are shared, except those
// whose objects were announced with Redirect. Of an event, only the bound calls are copied.
class Copier {
 public:
  Copier() = default;
  ~Copier();
  Copier(const Copier&) = delete;
  Copier& operator=(const Copier&) = delete;

  // `copy` is of the same class as `original`.
  void Redirect(const Object& original, Object& copy);
  void Copy(const TypeInfo& type, const void* from, void* to);
  // The stored fields of an object into another of its class.
  void CopyFields(const Object& from, Object& to);

 private:
  void CopyRecord(const TypeInfo& type, const void* from, void* to);
  void CopyRef(const void* from, void* to) const;
  void CopyShared(const TypeInfo& type, const void* from, void* to);

  std::vector<const Object*> redirected_;
  std::vector<std::pair<const void*, std::shared_ptr<void>>> copying_;  // keeps circles of records finite
};

template <class T>
T DeepCopy(const T& value) {
  T copy{};
  Copier().Copy(TypeOf<T>(), &value, &copy);
  return copy;
}

}  // namespace engine
