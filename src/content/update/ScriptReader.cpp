#include "content/update/ScriptReader.h"

#include "content/update/OvarinCryptor.h"
#include "engine/base/system/Files.h"
#include "engine/base/text/Format.h"
#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"

using namespace engine;
using Ovarin::Cryption::OvarinCryptor;

namespace Torvane::Support::IO::ScriptPackage {
namespace {

constexpr std::string_view Opening = "->>", Closing = "<<-";

// A text cut at its first marker.
struct Cut {
  std::string_view Before;
  std::optional<std::string_view> Path;  // none when there is no marker
  std::string_view After;
};

Cut CutAtMarker(std::string_view text) {
  for (size_t from = 0;;) {
    const size_t opening = text.find(Opening, from);
    const size_t closing = opening == text.npos ? text.npos : text.find(Closing, opening);
    if (closing == text.npos) return {text, {}, {}};
    const size_t start = opening + Opening.size();
    const std::string_view path = text.substr(start, closing - start);
    const size_t lineBreak = path.rfind('\n');
    if (lineBreak == path.npos) return {text.substr(0, opening), path, text.substr(closing + Closing.size())};
    from = start + lineBreak;
  }
}

ScriptData MakeScript(const std::string& path, std::string content) {
  if (path.empty()) throw FormatError("a script of the package has no path");
  const std::string fileName = path.substr(path.rfind('/') + 1);
  return {path, path.substr(0, path.find('.')), fileName.substr(0, fileName.rfind('.')), std::move(content)};
}

}  // namespace

ScriptReader::ScriptReader(std::string path) : sourcePath_(std::move(path)) {
  if (!std::filesystem::is_regular_file(sourcePath_)) throw FileError("Src File Not Found: " + sourcePath_);
  Read();
}

void ScriptReader::Read() { ParseLine(OvarinCryptor().Decrypt(Files::Read(sourcePath_))); }

void ScriptReader::ParseLine(const std::string& text) {
  Cut cut = CutAtMarker(text);
  if (!Text::IsBlank(cut.Before)) throw FormatError("the package's text does not begin with a marker");
  decltype(scripts_) scripts;
  while (cut.Path) {
    const std::string path = Text::Trim(*cut.Path);
    cut = CutAtMarker(cut.After);
    scripts.Add(path, Share(MakeScript(path, Text::Trim(cut.Before))));
  }
  scripts_ = std::move(scripts);
}

Shared<ScriptData> ScriptReader::GetScript(const std::string& path) const {
  const Shared<ScriptData> script = TryGetScript(path);
  return script ? script : throw std::out_of_range("Script " + path + " not found");
}

Shared<ScriptData> ScriptReader::TryGetScript(const std::string& path) const { return scripts_.ValueOr(path); }

std::string WritePackage(const Dictionary<std::string, std::string>& scripts) {
  std::string text = "\n";  // a container cannot be empty
  for (const auto& [path, content] : scripts) {
    const std::string entry = Format("{0}{1}{2}\n{3}\n", Opening, path, Closing, content);
    const Cut cut = CutAtMarker(entry);
    if (path.empty() || cut.Path != Text::Trim(path) || CutAtMarker(cut.After).Path) {
      throw FormatError(Format("the script \"{0}\" cannot stand between a package's markers", path));
    }
    text += entry;
  }
  return OvarinCryptor().Encrypt(text);
}

DESCRIBE(ScriptData) {
  type.Fields<&ScriptData::Path, &ScriptData::ShortPath, &ScriptData::Name, &ScriptData::Content>();
}

DESCRIBE(ScriptReader) {
  using R = ScriptReader;
  type.Constructor<std::string>()
      .Methods<&R::Read, &R::ParseLine, &R::GetScript, &R::TryGetScript>()
      .Method<&R::GetScript>("Indexer");
}

}  // namespace Torvane::Support::IO::ScriptPackage
