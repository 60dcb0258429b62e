#pragma once
#include "engine/base/json/Json.h"
#include "engine/base/types/Copier.h"

// Deep copies of described records; none gives none.
namespace Ashgrove::Data::Helper::DataCloneHelper {

// Writes T's stored fields as text and reads them back.
template <class T>
engine::Shared<T> DeepCloneBySerializer(const engine::Shared<T>& record) {
  return record ? engine::Share(engine::Json::Read<T>(engine::Json::Write(*record))) : nullptr;
}

template <class T>
engine::Shared<T> DeepCloneByReflection(const engine::Shared<T>& record) {
  return engine::DeepCopy(record);
}

template <class T>
engine::Shared<T> DeepClone(const engine::Shared<T>& record) {
  return DeepCloneBySerializer(record);
}

}  // namespace Ashgrove::Data::Helper::DataCloneHelper
