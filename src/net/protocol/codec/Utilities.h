#pragma once
// Helpers for those who write a serializer of their own.
#include "engine/base/types/TypeInfo.h"
#include "net/protocol/message/QuilletSerializable.h"

namespace Quillet {

namespace QuilletGlobal {

// From `start` up to but without `end`. Throws std::out_of_range.
Bytes SplitBytes(const Bytes& bytes, size_t start, size_t end);
Bytes MergeBytes(Bytes a, const Bytes& b);

}  // namespace QuilletGlobal

namespace StringUtil {

// Whether it begins with one of A to Z.
bool IsUpperCase(std::string_view text);
// "[A,FF,0]"
std::string ByteArrayToHexString(const Bytes& bytes);

}  // namespace StringUtil

// These look through Optional and Shared, as the encodings do.
namespace ReflectionUtility {

bool IsList(const engine::TypeInfo& type);
bool IsDictionary(const engine::TypeInfo& type);
bool Implements(const engine::TypeInfo& type, const engine::TypeInfo& base);
// They throw std::invalid_argument for a type of another kind.
const engine::TypeInfo& ElementType(const engine::TypeInfo& list);
const engine::TypeInfo& KeyType(const engine::TypeInfo& map);
const engine::TypeInfo& ValueType(const engine::TypeInfo& map);

}  // namespace ReflectionUtility

namespace Codec {

// Whether the message's member of that name travels: its stored fields do.
bool IsSerializeProperty(const engine::TypeInfo& message, std::string_view name);

}  // namespace Codec
}  // namespace Quillet
