/*
 * Decodes the tagged binary form into an object by walking its type description and the bytes side
 * by side. Tags on the wire tell a value's kind and not its field, so values fill the fields by
 * position; each tag is checked against the one that TagUtil expects, and the value is then read
 * by that tag. Messages, lists and maps come back to Read for what they contain. The read position
 * and the depth are shared by all these calls, so a reader serves one message and is of no use
 * after an exception.
 */
#include "engine/base/types/TypeOf.h"
#include "net/protocol/codec/BinaryForm.h"
#include "net/protocol/codec/TagUtil.h"
#include "net/protocol/codec/Wire.h"

using namespace engine;

namespace Quillet {
namespace {

// Lists and maps grow as their items are read, so a count that the bytes don't bear out costs nothing.
class BinaryReader {
 public:
  explicit BinaryReader(std::string_view bytes) : wire_(bytes) {}

  void ReadMessage(const TypeInfo& type, void* message) {
    TakeTag();  // the id, which is not checked
    ReadBlock(type, message);
  }

 private:
  QuilletTag TakeTag() { return QuilletTag{wire_.Number<uint16_t>()}; }

  static QuilletTag Check(QuilletTag found, QuilletTag wanted) {
    if (found == wanted) return found;
    const bool isValueTag = found > QuilletTag::End && found < QuilletTag::Proto;
    if (!isValueTag) QuilletSerializable::GetTypeByTag(IdOf(found));  // throws when it is no message's id either
    throw QuilletGlobal::ERR_TYPE_NOT_MATCH;
  }

  // False when the value is a message that came as an empty block.
  bool Read(QuilletTag tag, const TypeInfo& type, void* value) {
    if (type.Kind == Kind::Optional) return Read(tag, *type.Element, type.Holder->Emplace(value));
    if (type.Kind == Kind::Shared) {
      const std::shared_ptr<void> target = type.Element->NewShared();
      type.Holder->Adopt(value, target);
      return Read(tag, *type.Element, target.get());
    }
    if (TagUtil::IsProto(tag)) return ReadBlock(type, value);
    ReadPlain(tag, type, value);
    return true;
  }

  // An empty block leaves an optional or shared value absent, while a record held in place
  // remains. List items don't come through here, so an empty message in a list stays an object.
  void ReadOrLeaveAbsent(QuilletTag tag, const TypeInfo& type, void* value) {
    if (!Read(tag, type, value) && type.Kind != Kind::Record) type.Holder->Reset(value);
  }

  void ReadPlain(QuilletTag tag, const TypeInfo& type, void* value) {
    switch (tag) {
      case QuilletTag::Bool:
        return void(*static_cast<bool*>(value) = wire_.Number<uint8_t>() != 0);
      case QuilletTag::String:
        if (!type.Parse(wire_.Take(wire_.Number<uint16_t>()), value)) throw QuilletGlobal::ERR_TYPE_NOT_MATCH;
        return;
      case QuilletTag::Time:
        return void(*static_cast<DateTime*>(value) = TimeUtil::FromUnixMilliseconds(wire_.Number<int64_t>()));
      case QuilletTag::BoolArray:
        return ReadBits(type, value);
      case QuilletTag::List:
        return ReadItems(ListItemTag(*type.Element), type, value);
      case QuilletTag::Map:
        return ReadMap(type, value);
      default:
        if (TagUtil::IsArrayLike(tag)) return ReadItems(TagUtil::GetArrayBaseType(tag), type, value);
        // What is left has a fixed size. The tag was checked against the type before, so type.Size
        // is the length to take, and the bytes are copied in their order on the wire.
        std::memcpy(value, wire_.Take(type.Size).data(), type.Size);
    }
  }

  bool ReadBlock(const TypeInfo& type, void* message) {
    if (++depth_ > BinaryForm::MaxDepth) throw QuilletGlobal::ERR_PACKET_WRONG_FORMAT;
    wire_.Take(1);  // the count
    size_t filled = 0;
    for (QuilletTag tag = TakeTag(); tag != QuilletTag::End; tag = TakeTag()) {
      // More values than fields are refused, but fewer are accepted: with three fields and two
      // values, the third field keeps what it held.
      if (filled == type.Fields.size()) throw QuilletGlobal::ERR_PACKET_WRONG_FORMAT;
      const FieldInfo& field = type.Fields[filled++];
      ReadOrLeaveAbsent(Check(tag, TagUtil::OfField(*field.Type)), *field.Type, field.At(message));
    }
    --depth_;
    return filled > 0;
  }

  QuilletTag ListItemTag(const TypeInfo& item) {
    const QuilletTag tag = TakeTag();
    // Of the tags below Buffer, only String may stand for list items; the others are refused
    // before they are compared with the item type.
    if (tag < QuilletTag::Buffer && tag != QuilletTag::String) throw QuilletGlobal::ERR_UNSUPPORT_TYPE;
    return Check(tag, TagUtil::OfListItem(item));
  }

  static void Resize(const TypeInfo& type, void* list, size_t size) {
    if (!type.List->Resize) throw QuilletGlobal::ERR_UNSUPPORT_TYPE;
    type.List->Resize(list, size);
  }

  void ReadBits(const TypeInfo& type, void* list) {
    const size_t count = wire_.Number<uint32_t>();
    // Ten flags take (10 + 7) / 8 = 2 bytes, and flag 9 is bit 1 of the second, counted from the
    // lowest. The bytes are taken before the list is resized, so a false count fails before it
    // costs memory.
    const std::string_view bits = wire_.Take((count + 7) / 8);
    Resize(type, list, count);
    for (size_t i = 0; i < count; ++i) {
      const bool flag = bits[i / 8] >> i % 8 & 1;
      type.List->Set(list, i, &flag);
    }
  }

  void ReadItems(QuilletTag itemTag, const TypeInfo& type, void* list) {
    Resize(type, list, 0);
    for (size_t i = 0, count = wire_.Number<uint32_t>(); i < count; ++i) {
      Resize(type, list, i + 1);
      // The item's address is asked for after each resize, as growing may move the items.
      Read(itemTag, *type.Element, type.List->At(list, i));
    }
  }

  void ReadMap(const TypeInfo& type, void* map) {
    const QuilletTag keyTag = Check(TakeTag(), TagUtil::OfMapKey(*type.Key));
    const QuilletTag valueTag = Check(TakeTag(), TagUtil::OfMapValue(*type.Element));
    type.Map->Clear(map);
    const Temporary key(*type.Key);
    for (uint32_t left = wire_.Number<uint32_t>(); left > 0; --left) {
      Read(keyTag, *type.Key, key.Get());
      // Without this check, a repeated key would get the earlier entry from FindOrAdd and
      // overwrite its value. An absent value still keeps its key in the map.
      if (type.Map->Find(map, key.Get())) throw QuilletGlobal::ERR_PACKET_WRONG_FORMAT;
      ReadOrLeaveAbsent(valueTag, *type.Element, type.Map->FindOrAdd(map, key.Get()));
    }
  }

  WireReader wire_;
  int depth_ = 0;
};

}  // namespace

void BinaryForm::Read(std::string_view bytes, QuilletSerializable& message) {
  // The cast to void* gives the start of the whole object, whatever base the reference names; the
  // fields are located from there.
  BinaryReader(bytes).ReadMessage(message.GetType(), dynamic_cast<void*>(&message));
}

}  // namespace Quillet
