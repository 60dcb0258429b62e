#pragma once
// Which tag of the binary encoding goes with which type.
#include "engine/base/system/DateTime.h"
#include "net/protocol/message/QuilletTag.h"

namespace Quillet {

namespace TagUtil {

constexpr bool IsBaseValue(QuilletTag tag) { return tag >= QuilletTag::Bool && tag <= QuilletTag::Double; }
constexpr bool IsArrayLike(QuilletTag tag) { return tag >= QuilletTag::BoolArray && tag <= QuilletTag::DoubleArray; }
constexpr bool IsProto(QuilletTag tag) { return tag > QuilletTag::Null; }
// The tag of an array's items. Logs any other tag and gives Null.
QuilletTag GetArrayBaseType(QuilletTag tag);

// These look through Optional and Shared, and throw ERR_UNSUPPORT_TYPE for a type that cannot stand in that place.
QuilletTag OfField(const engine::TypeInfo& type);
QuilletTag OfListItem(const engine::TypeInfo& type);
// Unsigned and 64-bit keys travel as decimal texts.
QuilletTag OfMapKey(const engine::TypeInfo& type);
QuilletTag OfMapValue(const engine::TypeInfo& type);

}  // namespace TagUtil

// Milliseconds since 1970 began in UTC. Whatever its kind, a time counts as a reading of the local clock.
namespace TimeUtil {

int64_t ToUnixMilliSeconds(engine::DateTime time);
// Throws std::out_of_range.
engine::DateTime FromUnixMilliseconds(int64_t milliseconds);

}  // namespace TimeUtil
}  // namespace Quillet
