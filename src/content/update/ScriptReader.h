#pragma once
#include <string>

#include "engine/base/Dictionary.h"
#include "engine/base/Nullable.h"
#include "engine/base/types/Described.h"

namespace Torvane::Support::IO::ScriptPackage {

struct ScriptData {
  std::string Path;       // "ui/a.b.lua"
  std::string ShortPath;  // "ui/a"
  std::string Name;       // "a.b"
  std::string Content;

  DESCRIBED(ScriptData)
};

// The scripts of one package by their exact paths. A package is a cryptor container whose text is a row of entries:
// "->>", the path, "<<-", and the script up to the next such marker. Once it is made, any thread may look scripts up.
class ScriptReader {
 public:
  // Throws engine::FileError when there is no such file, and another exception when it is no package.
  explicit ScriptReader(std::string path);

  // Reads the file again.
  void Read();
  // Takes the scripts of a package's text in place of those it has. A path that comes twice throws, and changes
  // nothing.
  void ParseLine(const std::string& text);

  // Throws std::out_of_range when the package lacks the path.
  engine::Shared<ScriptData> GetScript(const std::string& path) const;
  engine::Shared<ScriptData> operator[](const std::string& path) const { return GetScript(path); }
  // None when the package lacks the path.
  engine::Shared<ScriptData> TryGetScript(const std::string& path) const;

 private:
  engine::Dictionary<std::string, engine::Shared<ScriptData>> scripts_;
  std::string sourcePath_;

  DESCRIBED(ScriptReader)
};

// The bytes of a package file with these scripts (path → text). Throws when a path or a text would break the markers.
std::string WritePackage(const engine::Dictionary<std::string, std::string>& scripts);

}  // namespace Torvane::Support::IO::ScriptPackage
