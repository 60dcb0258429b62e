/*
 * Builds arguments for the error reporter and renders them as command line switches. The factories
 * encode paths and addresses at once, so the content is final when the switch is put together,
 * while plain text passes through unchanged.
 */
#include "framework/ashgrove/exceptions/ExceptionArg.h"

#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"

namespace Ashgrove::Exceptions {
namespace {

std::string Base64Of(const std::string& text) {
  return engine::Text::ToBase64({reinterpret_cast<const uint8_t*>(text.data()), text.size()});
}

}  // namespace

ExceptionArg ExceptionArg::FromText(std::string name, std::string text) {
  return {std::move(name), std::move(text), ExceptionArgType::Text};
}

ExceptionArg ExceptionArg::FromFile(std::string name, const std::string& file) {
  // The path is resolved against the working directory and tidied as text only: in /game,
  // "logs/../a.txt" becomes "/game/a.txt" before encoding.
  return {std::move(name), Base64Of(std::filesystem::absolute(file).lexically_normal()), ExceptionArgType::File};
}

ExceptionArg ExceptionArg::FromUri(const std::string& address) {
  return {"", Base64Of(address), ExceptionArgType::Url};
}

std::string ExceptionArg::ToArgument() const {
  switch (ArgType) {
    case ExceptionArgType::Url:
      return "--url=" + ArgContent;
    case ExceptionArgType::Text:
      return "--arg=" + ArgName + ':' + ArgContent;
    case ExceptionArgType::File:
      return "--file=" + ArgName + ':' + ArgContent;
  }
  // Reached only if the type holds a number outside the enumeration, since each enumerator returns
  // above.
  throw std::out_of_range("unknown type of a reporter argument");
}

DESCRIBE(ExceptionArg) {
  type.Fields<&ExceptionArg::ArgName, &ExceptionArg::ArgContent, &ExceptionArg::ArgType>()
      .Methods<&ExceptionArg::FromText, &ExceptionArg::FromFile, &ExceptionArg::FromUri, &ExceptionArg::ToString>();
}

}  // namespace Ashgrove::Exceptions
