/*
 * Turns a described message into the binary form by walking its type description.
 * BinaryForm::Write hands the message to WriteField, which puts a tag and then the value. A
 * message value is a block that runs WriteField again for its fields, so nesting is recursion over
 * one shared Output. Lists and maps put their item tags once, ahead of the count, and the items
 * follow untagged.
 */
#include "engine/base/types/TypeOf.h"
#include "net/protocol/codec/BinaryForm.h"
#include "net/protocol/codec/TagUtil.h"
#include "net/protocol/codec/Wire.h"

using namespace engine;

namespace Quillet {
namespace {

class BinaryWriter {
 public:
  std::string Output;

  void WriteField(const TypeInfo& type, const void* value) {
    const QuilletTag tag = TagUtil::OfField(type);
    // An empty Optional or Shared is refused as a field, even of a message type, though an absent
    // message gets through as a list or map item.
    if (IsHolder(type) && !type.Holder->Get(value)) throw QuilletGlobal::ERR_UNSUPPORT_TYPE;
    Put(tag);
    Write(tag, type, value);
  }

 private:
  static bool IsHolder(const TypeInfo& type) { return type.Kind == Kind::Optional || type.Kind == Kind::Shared; }

  void Put(QuilletTag tag) { AppendNumber(Output, IdOf(tag)); }
  void PutCount(size_t count) { AppendNumber(Output, static_cast<uint32_t>(count)); }

  void Write(QuilletTag tag, const TypeInfo& type, const void* value) {
    // The tag already names the held type, as OfField looks through holders, so only the type and
    // the value are unwrapped.
    if (IsHolder(type)) return WriteHeld(tag, *type.Element, type.Holder->Get(value));
    if (TagUtil::IsProto(tag)) return WriteBlock(type.Fields, value);
    if (TagUtil::IsBaseValue(tag)) return void(Output.append(static_cast<const char*>(value), type.Size));
    switch (tag) {
      case QuilletTag::String:
        // A UInt or Long map key arrives here with the String tag: key 7 becomes the length 1 and
        // the text "7".
        return WriteText(type.Print(value));
      case QuilletTag::Time:
        return AppendNumber(Output, TimeUtil::ToUnixMilliSeconds(*static_cast<const DateTime*>(value)));
      case QuilletTag::BoolArray:
        return WriteBits(type, value);
      case QuilletTag::List:
        Put(TagUtil::OfListItem(*type.Element));
        return WriteItems(type, value);
      case QuilletTag::Map:
        return WriteMap(type, value);
      default:
        // Number arrays end here; their own tag implies the item tag.
        return WriteItems(type, value);
    }
  }

  // Inside a list or a map, a message may be absent.
  void WriteHeld(QuilletTag tag, const TypeInfo& type, const void* value) {
    if (value) return Write(tag, type, value);
    if (!TagUtil::IsProto(tag)) throw QuilletGlobal::ERR_UNSUPPORT_TYPE;
    WriteBlock({}, nullptr);
  }

  void WriteBlock(std::span<const FieldInfo> fields, const void* message) {
    // Shared messages could form a cycle, which this limit ends. A throw leaves depth_ raised, so
    // a writer serves one message only.
    if (++depth_ > BinaryForm::MaxDepth) throw QuilletGlobal::ERR_PACKET_WRONG_FORMAT;
    AppendNumber(Output, static_cast<uint8_t>(fields.size()));
    for (const FieldInfo& field : fields) WriteField(*field.Type, field.At(message));
    Put(QuilletTag::End);
    --depth_;
  }

  void WriteText(const std::string& text) {
    if (text.size() > UINT16_MAX) throw QuilletGlobal::ERR_PACKET_WRONG_FORMAT;
    AppendNumber(Output, static_cast<uint16_t>(text.size()));
    Output += text;
  }

  void WriteBits(const TypeInfo& type, const void* list) {
    const size_t count = type.List->Size(list);
    PutCount(count);
    for (size_t i = 0; i < count; ++i) {
      // Flag i fills bit i % 8, lowest first: true, false, true gives the byte 5.
      if (i % 8 == 0) Output += '\0';
      bool flag = false;
      type.List->Get(list, i, &flag);
      Output.back() = static_cast<char>(Output.back() | flag << i % 8);
    }
  }

  void WriteItems(const TypeInfo& type, const void* list) {
    const QuilletTag itemTag = TagUtil::OfField(*type.Element);
    const size_t count = type.List->Size(list);
    PutCount(count);
    for (size_t i = 0; i < count; ++i) Write(itemTag, *type.Element, type.List->At(const_cast<void*>(list), i));
  }

  void WriteMap(const TypeInfo& type, const void* map) {
    const QuilletTag keyTag = TagUtil::OfMapKey(*type.Key);
    const QuilletTag valueTag = TagUtil::OfMapValue(*type.Element);
    Put(keyTag);
    Put(valueTag);
    PutCount(type.Map->Size(map));
    type.ForEachEntry(map, [&](const void* key, const void* value) {
      Write(keyTag, *type.Key, key);
      Write(valueTag, *type.Element, value);
    });
  }

  int depth_ = 0;
};

}  // namespace

std::string BinaryForm::Write(const QuilletSerializable& message) {
  BinaryWriter writer;
  writer.WriteField(message.GetType(), dynamic_cast<const void*>(&message));
  return std::move(writer.Output);
}

}  // namespace Quillet
