#pragma once
// JSON through descriptions, on any thread.
//
// Writing: no white space; a record's stored fields in their order; null for what is absent; enumerations as numbers,
// but by name as map keys; bytes as Base64; floats with the fewest digits that read back, ".0" where they would look
// whole, and "NaN", "Infinity" and "-Infinity" as texts.
//
// Reading: members match a field exactly or else ignoring case; unknown ones are skipped, like a map's entry for an
// unknown enumerator, unless they are to be refused, and missing ones leave the field as it is; lists and maps are made
// anew. A number that does not fit, or null for something that cannot be absent, is an error (a plain text, list or map
// becomes empty). Numbers and texts stand for each other. A Value takes whatever comes: bool, int64 (uint64 beyond its
// range), double, text, Args or JsonObject.
#include <stdexcept>
#include <string>

#include "engine/base/Dictionary.h"
#include "engine/base/types/Value.h"

namespace engine {

struct JsonError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

using JsonObject = Dictionary<std::string, Value>;

namespace Json {

inline constexpr int MaxDepth = 64;

enum class Unknown { Skipped, Refused };

// Appends to `text`.
void Write(const TypeInfo& type, const void* value, std::string& text);
// Throws JsonError, which names the place; `value` may be partly filled then.
void Read(std::string_view text, const TypeInfo& type, void* value, Unknown members = Unknown::Skipped);

template <class T>
std::string Write(const T& value) {
  std::string text;
  const Instance instance = TypeOf<T>().Resolve(const_cast<T*>(&value));
  Write(*instance.Type, instance.Address, text);
  return text;
}

template <class T>
void Fill(std::string_view text, T& value, Unknown members = Unknown::Skipped) {
  const Instance instance = TypeOf<T>().Resolve(&value);
  Read(text, *instance.Type, instance.Address, members);
}

template <class T>
T Read(std::string_view text) {
  T value{};
  Fill(text, value);
  return value;
}

}  // namespace Json
}  // namespace engine
