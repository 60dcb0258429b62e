#include "server/wire/Formats.h"

#include "engine/base/json/Json.h"
#include "engine/base/text/Text.h"
#include "net/protocol/codec/Codec.h"
#include "net/protocol/codec/QuilletPackSerializer.h"
#include "server/wire/ServerWire.h"

using namespace engine;
using namespace Quillet;

namespace {

std::string_view After(std::string_view text, std::string_view mark) {
  const size_t at = text.find(mark);
  if (at == text.npos) throw std::runtime_error("the post is no multipart form");
  return text.substr(at + mark.size());
}

}  // namespace

Form ReadForm(std::string_view contentType, std::string_view body) {
  const std::string delimiter = Format("\r\n--{0}", After(contentType, "multipart/form-data; boundary="));
  const std::vector<std::string> parts = Text::Split(Format("\r\n{0}", body), delimiter);
  if (parts.back() != "--\r\n") throw std::runtime_error("the form does not end");
  Form form;
  for (size_t i = 1; i + 1 < parts.size(); ++i) {
    const std::string_view named = After(parts[i], "Content-Disposition: form-data; name=\"");
    form.Add(std::string(named.substr(0, named.find('"'))), std::string(After(named, "\r\n\r\n")));
  }
  return form;
}

HttpAnswer HttpAnswer::Data(std::string_view json) { return {Format(R"({{"data":{0}}})", json)}; }

HttpAnswer HttpAnswer::Refusal(int32_t code, std::string text) {
  return {Json::Write(JsonObject{{"errcode", code}, {"text", text}})};
}

std::vector<std::string> FramesOf(uint32_t transId, const QuilletSerializable& message, QuilletMsgType protocol) {
  return QuilletPackSerializer(protocol).Pieces(Codec::MarshalMessage(transId, message, protocol));
}
