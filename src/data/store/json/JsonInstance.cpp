#include "data/store/json/JsonInstance.h"

#include "engine/base/system/Files.h"
#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"

using namespace engine;
using namespace std::string_view_literals;

namespace Ashgrove::Data::Core::Json {
namespace {

// The code units behind a byte-order mark.
template <class Unit>
std::basic_string<Unit> UnitsOf(std::string_view bytes) {
  const bool lowFirst = bytes.front() == '\xFF';
  std::basic_string<Unit> units(bytes.size() / sizeof(Unit), 0);
  for (size_t i = 0; i < units.size() * sizeof(Unit); ++i) {
    const size_t place = lowFirst ? i % sizeof(Unit) : sizeof(Unit) - 1 - i % sizeof(Unit);
    units[i / sizeof(Unit)] |= static_cast<Unit>(static_cast<uint8_t>(bytes[i])) << 8 * place;
  }
  return units.substr(1);
}

std::string AsUtf8(std::string bytes) {
  if (bytes.starts_with("\xFF\xFE\0\0"sv) || bytes.starts_with("\0\0\xFE\xFF"sv))
    return Text::Encode(UnitsOf<char32_t>(bytes));
  if (bytes.starts_with("\xFF\xFE") || bytes.starts_with("\xFE\xFF")) return Text::FromUtf16(UnitsOf<char16_t>(bytes));
  return bytes;
}

}  // namespace

Task<> JsonInstance::Read(std::string path) {
  FullPath = path;
  const auto reading = Jobs.Run([path] { return Share(engine::Json::Read<JsonObject>(AsUtf8(Files::Read(path)))); });
  Document = co_await reading;
}

Task<> JsonInstance::Save() {
  return Jobs.Run([document = Document, path = FullPath] { Files::Write(path, engine::Json::Write(*document)); });
}

DESCRIBE(JsonInstance) {
  type.State<&JsonInstance::Document, &JsonInstance::FullPath>().Methods<&JsonInstance::Read, &JsonInstance::Save>();
}

}  // namespace Ashgrove::Data::Core::Json
