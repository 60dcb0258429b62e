#pragma once
// JSON arrays of described records.
#include <string>
#include <vector>

#include "engine/base/Dictionary.h"
#include "engine/base/json/Json.h"

namespace JsonHelper {

// Throws JsonError.
template <class T>
std::vector<T> getJsonArray(std::string_view json) {
  return engine::Json::Read<std::vector<T>>(json);
}

}  // namespace JsonHelper

// Records by the text of their field `ID`.
template <class T>
struct JsonDatas {
  engine::Dictionary<std::string, T> Dict;

  // Throws DuplicateKey when two records have one ID.
  static JsonDatas FromJson(std::string_view json) {
    JsonDatas datas;
    for (const T& record : JsonHelper::getJsonArray<T>(json)) datas.Dict.Add(engine::Format("{0}", record.ID), record);
    return datas;
  }

  // Throws KeyNotFound.
  const T& Get(const std::string& id) const { return Dict.At(id); }
};
