#pragma once
#include <filesystem>
#include <string>

#include "engine/base/types/Described.h"

namespace Ashgrove::Exceptions {

DESCRIBED_ENUM(ExceptionArgType, Url, Text, File);

inline namespace Internal {

// One argument of the external error reporter.
struct ExceptionArg {
  std::string ArgName;
  std::string ArgContent;
  ExceptionArgType ArgType = ExceptionArgType::Url;

  static ExceptionArg FromText(std::string name, std::string text);
  // The content of these two is the full path, or the address, in Base64.
  static ExceptionArg FromFile(std::string name, const std::string& file);
  static ExceptionArg FromUri(const std::string& address);

  // As one element of the reporter's argument vector. Throws std::out_of_range for an unknown type.
  std::string ToArgument() const;
  // The same between blanks, for showing. It is not quoted, so it must never reach a shell.
  std::string ToString() const { return ' ' + ToArgument() + ' '; }

  DESCRIBED(ExceptionArg)
};

}  // namespace Internal
}  // namespace Ashgrove::Exceptions
