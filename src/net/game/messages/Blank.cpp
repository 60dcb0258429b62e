#include "net/game/messages/Blank.h"

using engine::Kind;

namespace Internet::Data {

void FillAbsent(const engine::TypeInfo& type, void* record) {
  for (const engine::FieldInfo& field : type.Fields) {
    const engine::TypeInfo& holder = *field.Type;
    void* const value = field.At(record);
    if (holder.Kind != Kind::Optional && holder.Kind != Kind::Shared) continue;
    if (!holder.Holder->Get(value)) {
      holder.Kind == Kind::Shared ? holder.Holder->Adopt(value, holder.Element->NewShared())
                                  : void(holder.Holder->Emplace(value));
    }
    FillAbsent(*holder.Element, holder.Holder->Get(value));
  }
}

}  // namespace Internet::Data
