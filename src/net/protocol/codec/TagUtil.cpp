/*
 * Maps described types to wire tags, and local times to Unix milliseconds. OfField gives the basic
 * answer; the variants for list items, map keys and map values call it and then narrow or replace
 * its tag for their place.
 */
#include "net/protocol/codec/TagUtil.h"

#include "engine/base/system/Clock.h"
#include "net/protocol/QuilletLog.h"
#include "net/protocol/message/QuilletGlobal.h"

using namespace engine;

namespace Quillet {
namespace {

// Each array tag lies this far above its item's tag, which holds only while both runs of tags keep
// the same order.
constexpr int32_t ArrayOffset = IdOf(QuilletTag::BoolArray) - IdOf(QuilletTag::Bool);

QuilletTag OfList(const TypeInfo& item) {
  // A list of lists gets List here too, and is refused only when OfListItem sees the inner list.
  if (item.Kind != Kind::Bool && !item.IsNumber()) return QuilletTag::List;
  return QuilletTag{IdOf(TagUtil::OfField(item)) + ArrayOffset};
}

// The epoch as the local clock reads it: with an offset of two hours, 02:00 on 1 January 1970.
DateTime LocalEpoch() { return DateTime(DateTime::UnixEpoch().Ticks()) + Clock::UtcOffset(TimeSpan::zero()); }

}  // namespace

QuilletTag TagUtil::GetArrayBaseType(QuilletTag tag) {
  if (IsArrayLike(tag)) return QuilletTag{IdOf(tag) - ArrayOffset};
  QuilletLog::Fatal("arr type {0} not recognized", tag);
  return QuilletTag::Null;
}

QuilletTag TagUtil::OfField(const TypeInfo& type) {
  switch (type.Kind) {
    case Kind::Bool:
      return QuilletTag::Bool;
    case Kind::UInt8:
      return QuilletTag::Byte;
    case Kind::Int16:
      return QuilletTag::Short;
    case Kind::UInt16:
      return QuilletTag::UShort;
    case Kind::Enum:
    case Kind::Int32:
      return QuilletTag::Int;
    case Kind::UInt32:
      return QuilletTag::UInt;
    case Kind::Int64:
      return QuilletTag::Long;
    case Kind::UInt64:
      return QuilletTag::ULong;
    case Kind::Float:
      return QuilletTag::Float;
    case Kind::Double:
      return QuilletTag::Double;
    case Kind::Text:
      return QuilletTag::String;
    case Kind::List:
      return OfList(*type.Element);
    case Kind::Map:
      return QuilletTag::Map;
    case Kind::Optional:
    case Kind::Shared:
      return OfField(*type.Element);
    default:
      return &type == &TypeOf<DateTime>() ? QuilletTag::Time : QuilletTag{QuilletSerializable::GetTagByType(type)};
  }
}

QuilletTag TagUtil::OfListItem(const TypeInfo& type) {
  const QuilletTag tag = OfField(type);
  // Base values are refused because OfList gives their lists an array tag instead.
  if (tag != QuilletTag::String && tag != QuilletTag::Time && !IsProto(tag)) throw QuilletGlobal::ERR_UNSUPPORT_TYPE;
  return tag;
}

QuilletTag TagUtil::OfMapKey(const TypeInfo& type) {
  const QuilletTag tag = OfField(type);
  if (tag == QuilletTag::Int) return tag;
  // The String tag makes BinaryWriter print the number. Other number keys, such as Short or ULong,
  // throw.
  if (tag == QuilletTag::String || tag == QuilletTag::UInt || tag == QuilletTag::Long) return QuilletTag::String;
  throw QuilletGlobal::ERR_UNSUPPORT_TYPE;
}

QuilletTag TagUtil::OfMapValue(const TypeInfo& type) {
  const QuilletTag tag = OfField(type);
  return IsBaseValue(tag) ? tag : OfListItem(type);
}

int64_t TimeUtil::ToUnixMilliSeconds(DateTime time) {
  // The cast cuts toward zero: 1.5 ms before the epoch gives -1.
  return std::chrono::duration_cast<std::chrono::milliseconds>(time - LocalEpoch()).count();
}

DateTime TimeUtil::FromUnixMilliseconds(int64_t milliseconds) {
  constexpr int64_t BeyondAnyDate = 400'000'000'000'000;  // and still far from overflowing as ticks
  // Without the clamp an extreme count could wrap around into a valid date; at either bound the
  // sum still lies beyond any date and throws.
  return LocalEpoch() + std::chrono::milliseconds(std::clamp(milliseconds, -BeyondAnyDate, BeyondAnyDate));
}

}  // namespace Quillet
