#include "net/protocol/message/QuilletSerializable.h"

#include "engine/base/json/Json.h"
#include "engine/base/types/Describe.h"
#include "net/protocol/codec/BinaryForm.h"
#include "net/protocol/codec/Codec.h"
#include "net/protocol/message/QuilletGlobal.h"
#include "net/protocol/message/QuilletTag.h"

using namespace engine;

namespace Quillet {
namespace {

struct Registry {
  Registry() {
    for (const TypeInfo* type : Types::DerivedFrom(TypeOf<QuilletSerializable>())) {
      if (type->MessageId) Add(*type, *type->MessageId);
    }
  }

  void Add(const TypeInfo& type, uint16_t id) {
    IdOfType.Set(&type, id);
    TypeOfId.Set(id, &type);
  }

  Dictionary<const TypeInfo*, uint16_t> IdOfType;
  Dictionary<uint16_t, const TypeInfo*> TypeOfId;
};

Registry& Messages() {
  static Registry registry;
  return registry;
}

}  // namespace

uint16_t QuilletSerializable::MsgId() const { return Messages().IdOfType.At(&GetType()); }
bool QuilletSerializable::Is(QuilletTag tag) const { return MsgId() == IdOf(tag); }
std::string QuilletSerializable::ToString() const { return GetType().FullName; }

std::string QuilletSerializable::MarshalJson() const { return Json::Write(*this); }
void QuilletSerializable::UnmarshalJson(std::string_view body) { Json::Fill(body, *this); }

// An error has no binary form.
std::string QuilletSerializable::MarshalBinary() const {
  return GetType().Is(QuilletError::StaticType()) ? std::string() : BinaryForm::Write(*this);
}

void QuilletSerializable::UnmarshalBinary(std::string_view body) {
  if (!GetType().Is(QuilletError::StaticType())) BinaryForm::Read(body, *this);
}

std::string QuilletSerializable::Marshal(QuilletMsgType encoding) const {
  return Codec::IsJson(encoding) ? MarshalJson() : MarshalBinary();
}

void QuilletSerializable::Unmarshal(std::string_view body, QuilletMsgType encoding) {
  Codec::IsJson(encoding) ? UnmarshalJson(body) : UnmarshalBinary(body);
}

void QuilletSerializable::RegisterType(const QuilletSerializable& sample, uint16_t id) {
  Messages().Add(sample.GetType(), id);
}

MessagePtr QuilletSerializable::GetTypeInterface(uint16_t id) {
  const TypeInfo& type = *Messages().TypeOfId.At(id);
  std::shared_ptr<void> made = type.NewShared();
  auto* const message = static_cast<QuilletSerializable*>(type.CastTo(StaticType(), made.get()));
  return {std::move(made), message};
}

MessagePtr QuilletSerializable::GetTypeInterface(QuilletTag tag) { return GetTypeInterface(IdOf(tag)); }

uint16_t QuilletSerializable::GetTagByType(const TypeInfo& type) {
  const uint16_t* id = Messages().IdOfType.Find(&type);
  return id ? *id : throw QuilletGlobal::ERR_UNSUPPORT_TYPE;
}

const TypeInfo& QuilletSerializable::GetTypeByTag(uint16_t id) {
  const TypeInfo* type = Messages().TypeOfId.ValueOr(id);
  return type ? *type : throw QuilletGlobal::ERR_UNSUPPORT_TYPE;
}

DESCRIBE(QuilletSerializable) {
  using S = QuilletSerializable;
  type.Methods<&S::MsgId, &S::Is, &S::ToString, &S::MarshalJson, &S::UnmarshalJson>();
}

}  // namespace Quillet
