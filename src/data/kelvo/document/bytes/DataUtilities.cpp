/*
 * Converts names, cells and columns to and from the byte form of a document, and checks names.
 * ConvertToBytes writes columns as separated parts through a PartWriter, and Split takes such a
 * sequence apart with MakeRegular and a PartReader. The functions keep no state between calls.
 */
#include "data/kelvo/document/bytes/DataUtilities.h"

#include "data/kelvo/document/KelvoExceptions.h"
#include "data/kelvo/document/bytes/Parts.h"
#include "engine/base/text/Text.h"

namespace Torvane::IO::Kelvo::Utilities::DataUtilities {

std::string Pad(std::string_view bytes, size_t count, char mask) {
  // The min keeps the unsigned subtraction from wrapping when the field is long enough already; 7
  // padded to three bytes with 0 gives 007.
  return std::string(count - std::min(count, bytes.size()), mask).append(bytes);
}

std::string Unpad(std::string_view bytes, char mask) {
  std::string text(bytes);
  std::erase(text, mask);
  return text;
}

std::vector<std::string> Split(std::string_view bytes) {
  std::string regular(bytes);
  // MakeRegular rewrites the copy and gives the count, so it has to run before the reader takes
  // pointers into that copy.
  std::vector<std::string> parts(MakeRegular(regular));
  PartReader reader(regular);
  for (std::string& part : parts) part = reader.Next();
  return parts;
}

std::string ConvertToString(std::string_view bytes) { return engine::Text::FromUtf16(engine::Text::ToUtf16(bytes)); }
std::string ConvertToBytes(std::string_view text) { return std::string(text); }
std::string ConvertToBytes(const Data::IKelvoValue& cell) { return cell.ToString(); }

std::string ConvertToBytes(const Core::KelvoColumns& columns) {
  PartWriter parts;
  for (const auto& [name, metadata] : columns) {
    parts.Add(name);
    parts.Add(metadata.ToString());
  }
  return parts.Take();
}

std::out_of_range NoSuchPosition(size_t position) {
  return std::out_of_range(engine::Format("Index {0} out of range in kelvo row.", position));
}

void AssertValidation(std::string_view name) {
  using namespace std::string_view_literals;
  // The sv suffix keeps the literal's full length; as a plain C string the set would end at the
  // NUL, and quotes and backslashes would pass.
  if (name.find_first_of("\r\n\a\b\t\f\v\0'\"\\"sv) != std::string_view::npos) {
    throw Exception::KelvoNameInvalidException(name);
  }
  if (name.size() > LongestName) throw Exception::KelvoNameTooLongException(name);
}

// Each call makes a cell of its own, holding 0, 0.0 or an empty text.
Data::KelvoCell DefaultValue(Core::KelvoDataType type) {
  switch (type) {
    case Core::KelvoDataType::Int:
      return engine::Share(Data::KelvoInt());
    case Core::KelvoDataType::Double:
      return engine::Share(Data::KelvoDouble());
    case Core::KelvoDataType::Text:
      return engine::Share(Data::KelvoText());
    default:
      throw Exception::KelvoException("Unknown type");
  }
}

}  // namespace Torvane::IO::Kelvo::Utilities::DataUtilities
