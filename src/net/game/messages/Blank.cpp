/*
 * Moves a message between two forms by walking its described fields: optional parts present and
 * empty, or parts that hold nothing absent. FillAbsent works from the outside in, DropEmpty from
 * the inside out. Both work in place, so a part held through a Shared changes for its other
 * holders too.
 */
#include "net/game/messages/Blank.h"

#include "engine/base/json/Json.h"

using engine::Kind;

namespace Internet::Data {
namespace {

// Empty means the same JSON as a fresh value: a nested message whose only content is a Count of 0
// is empty, one with a Count of 3 is not.
bool IsEmpty(const engine::TypeInfo& type, const void* part) {
  const engine::Temporary fresh(type);
  std::string text, freshText;
  engine::Json::Write(type, part, text);
  engine::Json::Write(type, fresh.Get(), freshText);
  return text == freshText;
}

// An entry of a list or a map keeps its place, however empty it is.
void DropEmptyInEntry(const engine::TypeInfo& type, void* entry) {
  if (type.Kind != Kind::Shared || type.Element->Kind != Kind::Record) return;
  if (void* const record = type.Holder->Get(entry)) DropEmpty(*type.Element, record);
}

void DropEmptyInEntries(const engine::TypeInfo& type, void* part) {
  if (type.Kind == Kind::List && type.List->At) {
    for (size_t i = 0; i < type.List->Size(part); ++i) DropEmptyInEntry(*type.Element, type.List->At(part, i));
  } else if (type.Kind == Kind::Map) {
    type.ForEachEntry(part, [&](const void*, void* entry) { DropEmptyInEntry(*type.Element, entry); });
  }
}

}  // namespace

void FillAbsent(const engine::TypeInfo& type, void* record) {
  for (const engine::FieldInfo& field : type.Fields) {
    const engine::TypeInfo& holder = *field.Type;
    void* const value = field.At(record);
    if (holder.Kind != Kind::Optional && holder.Kind != Kind::Shared) continue;
    if (!holder.Holder->Get(value)) {
      holder.Kind == Kind::Shared ? holder.Holder->Adopt(value, holder.Element->NewShared())
                                  : void(holder.Holder->Emplace(value));
    }
    // Parts that were already present are entered too, as their own fields may be absent. A
    // message type that contains itself would recurse without end.
    FillAbsent(*holder.Element, holder.Holder->Get(value));
  }
}

void DropEmpty(const engine::TypeInfo& type, void* record) {
  for (const engine::FieldInfo& field : type.Fields) {
    const engine::TypeInfo& holder = *field.Type;
    if (holder.Kind != Kind::Optional && holder.Kind != Kind::Shared) continue;
    void* const part = holder.Holder->Get(field.At(record));
    if (!part) continue;
    // Inner parts go first, so that a message holding nothing but an empty list can match a fresh
    // one, whose list is absent.
    DropEmpty(*holder.Element, part);
    DropEmptyInEntries(*holder.Element, part);
    if (IsEmpty(*holder.Element, part)) holder.Holder->Reset(field.At(record));
  }
}

}  // namespace Internet::Data
