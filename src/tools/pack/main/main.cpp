// Makes the files that the game ships with from their editable forms. The build runs it.
#include <iostream>

#include "content/update/CryptorKeys.h"
#include "content/update/ScriptReader.h"
#include "engine/assets/sources/AssetSource.h"
#include "engine/base/Log.h"
#include "engine/base/system/Files.h"
#include "engine/base/text/Text.h"
#include "tools/pack/BundlePacker.h"
#include "tools/pack/TableText.h"

using namespace engine;

namespace {

using Words = std::span<char* const>;

using Torvane::IO::Kelvo::KelvoDocument;

void Refuse(const std::vector<std::string>& mistakes) {
  if (!mistakes.empty()) throw std::runtime_error(Text::Join(mistakes, "\n"));
}

KelvoDocument ReadTables(Words files) {
  KelvoDocument document;
  std::vector<std::string> mistakes;
  for (const char* file : files)
    std::ranges::move(TableText::AddTo(document, file, Files::Read(file)), std::back_inserter(mistakes));
  Refuse(mistakes);
  return document;
}

void PackTables(Words words) { Files::Write(words[0], ReadTables(words.subspan(1)).GetBytes()); }

// A language that a table lacks would cost the game all of its texts.
void PackTexts(Words words) {
  const KelvoDocument texts = ReadTables(words.subspan(1));
  Refuse(TableText::FindMissingLanguages(texts));
  Files::Write(words[0], texts.GetBytes());
}

// Tells the build that `target` depends on all in a folder. The folders count too, since new files change them.
void WriteDependencies(const std::filesystem::path& file, const std::string& target, const std::string& folder) {
  const auto escaped = [](const std::string& path) {
    return Text::Replace(Text::Replace(Text::Replace(path, " ", "\\ "), "#", "\\#"), "$", "$$");
  };
  std::string rule = escaped(target) + ": " + escaped(folder);
  for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) rule += ' ' + escaped(entry.path());
  Files::Write(file, rule + '\n');
}

void PackBundles(Words words) {
  const std::string folder = words[0];
  BundlePacker::Pack(words[1], folder);
  if (words.size() > 2) WriteDependencies(words[2], folder + "/list.json", words[1]);
}

// A folder that is not there yet gives an empty package.
void PackScripts(Words words) {
  Ovarin::Cryption::CryptorKeys::UseContent(words[1]);
  const std::string folder = std::string(words[2]) + '/';
  const std::shared_ptr<AssetSource> content = AssetSource::OpenFolder(words[1]);
  Dictionary<std::string, std::string> scripts;
  for (const std::string& file : content->AddressesThatBegin(folder))
    scripts.Add(file.substr(folder.size()), content->Read(file));
  Files::Write(words[0], Torvane::Support::IO::ScriptPackage::WritePackage(scripts));
  if (words.size() > 3) WriteDependencies(words[3], words[0], words[1]);
}

struct Verb {
  std::string_view Name;
  const char* Arguments;
  size_t FewestWords;
  void (*Run)(Words);
};

constexpr Verb Verbs[] = {
    {"tables", "DOCUMENT TABLE...", 1, &PackTables},
    {"texts", "DOCUMENT TABLE...", 1, &PackTexts},
    {"bundles", "FOLDER CONTENT [DEPFILE]", 2, &PackBundles},
    {"scripts", "PACKAGE CONTENT SUBFOLDER [DEPFILE]", 3, &PackScripts},
};

}  // namespace

int main(int count, char** words) try {
  Log::SetConsole(false);
  const Words all(words, count);
  for (const Verb& verb : Verbs) {
    if (all.size() < 2 + verb.FewestWords || verb.Name != all[1]) continue;
    verb.Run(all.subspan(2));
    return 0;
  }
  for (const Verb& verb : Verbs) std::cerr << "usage: pack " << verb.Name << ' ' << verb.Arguments << '\n';
  return 2;
} catch (const std::exception& error) {
  std::cerr << error.what() << '\n';
  return 1;
}
