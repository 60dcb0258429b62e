#pragma once
#include "engine/base/types/TypeOf.h"

namespace Internet::Data {

// Makes every absent text, list, map and nested message of a record present and empty.
void FillAbsent(const engine::TypeInfo& type, void* record);
// Makes each of them absent that holds nothing, also in the messages of its lists and maps.
void DropEmpty(const engine::TypeInfo& type, void* record);

template <class T>
T Blank() {
  T message;
  FillAbsent(T::StaticType(), &message);
  return message;
}

}  // namespace Internet::Data
