#include "net/protocol/message/QuilletResponse.h"

#include "engine/base/types/Describe.h"

namespace Quillet {

QuilletResponse QuilletResponse::Create(std::string text) {
  QuilletResponse response;
  response.SetResp(std::move(text));
  return response;
}

QuilletResponse QuilletResponse::Create(MessagePtr message) {
  QuilletResponse response;
  response.SetResp(std::move(message));
  return response;
}

QuilletResponse QuilletResponse::CreateError(const QuilletError& error) {
  QuilletResponse response;
  response.SetError(error);
  return response;
}

engine::Value QuilletResponse::ResForScripts() const {
  return IsNull() ? engine::Value(message_) : engine::Json::Read<engine::Value>(text_);
}

DESCRIBE(QuilletResponse) {
  using R = QuilletResponse;
  type.Methods<&R::Error, &R::Errored, &R::GetResp, &R::IsNull>().Method<&R::ResForScripts>("Res");
}

}  // namespace Quillet
