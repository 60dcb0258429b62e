/*
 * Keeps bundle records, checks files against them and carries them to and from YAML. The file
 * methods all go through SaveToText and ReadFromText, so there is one format and one set of
 * checks. The asynchronous ones give the background thread a list of its own, so it never walks or
 * fills the vector that copies share through bundles_.
 */
#include "content/assets/OvarinBundleDescription.h"

#include <yaml-cpp/emitter.h>

#include "content/assets/OvarinSettings.h"
#include "content/assets/records/HashUtilities.h"
#include "engine/assets/ContentNode.h"
#include "engine/base/async/Threads.h"
#include "engine/base/system/Files.h"
#include "engine/base/text/Parse.h"
#include "engine/base/types/Describe.h"

using namespace engine;

namespace Ovarin {
namespace {

using Form = ContentNode::Form;

void Expect(bool holds, const ContentNode& node) {
  if (!holds) throw FormatError(Format("line {0}, column {1}: this is no list of bundles", node.Line, node.Column));
}

}  // namespace

void OvarinBundleDescription::Add(Record record) { bundles_->push_back(std::move(record)); }

void OvarinBundleDescription::Remove(const Record& record) {
  // Compares pointers, so a different record with equal contents does not match. A record added
  // twice loses its first entry only, and an unlisted one changes nothing.
  if (const auto found = std::find(begin(), end(), record); found != end()) bundles_->erase(found);
}

OvarinBundleDescription::Record OvarinBundleDescription::Get(const std::string& name) const {
  const auto found = std::find_if(begin(), end(), [&](const Record& record) { return record->Name() == name; });
  return found != end() ? *found : nullptr;
}

bool OvarinBundleDescription::Verify(const std::string& name) const {
  const Record record = Get(name);
  // A name that leads out of the bundle folder is refused before a path is made of it.
  if (!record || !Files::StaysInside(name)) return false;
  const auto file = std::filesystem::path(OvarinSettings::Current->BundleDirectoryPath()) / name;
  // The file is hashed only if it exists. The hashes are compared as text, so the listed one must
  // be written just as GetMD5 writes it.
  return is_regular_file(file) && HashUtilities::GetMD5(file) == record->FileHash();
}

std::string OvarinBundleDescription::SaveToText() const {
  YAML::Emitter yaml;
  yaml << YAML::BeginSeq;
  for (const Record& record : *this) {
    yaml << YAML::BeginMap << "Name" << record->Name() << "AssetHash" << record->AssetHash() << "FileHash"
         << record->FileHash() << "Size" << ToString(record->Size()) << YAML::EndMap;
  }
  yaml << YAML::EndSeq;
  return std::string(yaml.c_str()) + '\n';
}

void OvarinBundleDescription::ReadFromText(const std::string& text) {
  const ContentNode root = ContentNode::Parse(text);
  // An empty document counts as an empty list.
  Expect(root.Is == Form::List || root.Is == Form::Nothing, root);
  // Records gather here and replace the shared list only after the last one has been read, so a
  // throw midway changes nothing.
  List records;
  for (const ContentNode& item : root.Items) {
    Expect(item.Is == Form::Map, item);
    OvarinBundleInfo& record = records.emplace_back().Ensure();
    for (const ContentNode& field : item.Items) {
      Expect(field.Is == Form::Scalar || field.Is == Form::Nothing, field);
      if (field.Key == "Name") {
        record.name_ = field.Text;
      } else if (field.Key == "AssetHash") {
        record.assetHash_ = field.Text;
      } else if (field.Key == "FileHash") {
        record.fileHash_ = field.Text;
      } else {
        // An unknown key ends up here and fails the whole read, so a new field must be added to
        // this chain as well as to SaveToText.
        Expect(field.Key == "Size", field);
        record.size_ = Parse<int64_t>(field.Text);
      }
    }
  }
  *bundles_ = std::move(records);
}

void OvarinBundleDescription::SaveToFile(const std::filesystem::path& path) const { Files::Write(path, SaveToText()); }

void OvarinBundleDescription::ReadFromFile(const std::filesystem::path& path) { ReadFromText(Files::Read(path)); }

Task<> OvarinBundleDescription::SaveToFileAsync(std::filesystem::path path) const {
  // The vector is copied before the work starts, so an Add or Remove during the save does not
  // alter what is written. The records themselves are still shared with the copy.
  return InBackground([path, snapshot = OvarinBundleDescription(Share(*bundles_))] { snapshot.SaveToFile(path); });
}

Task<> OvarinBundleDescription::ReadFromFileAsync(std::filesystem::path path) {
  // Holding the shared list keeps it alive, and the coroutine does without this object after the
  // wait. A failed read throws at the co_await, before the list is overwritten.
  const Shared<List> own = bundles_, read = Share(List());
  const Task<> reading = InBackground([path, read] { OvarinBundleDescription(read).ReadFromFile(path); });
  co_await reading;
  *own = *read;
}

DESCRIBE(OvarinBundleDescription) {
  using D = OvarinBundleDescription;
  type.Field<&D::bundles_>("bundles")
      .Methods<&D::Add, &D::Remove, &D::Get, &D::Verify, &D::SaveToText, &D::ReadFromText>();
}

DESCRIBE(EngineBundleHash) {
  type.Field<&EngineBundleHash::SerializedVersion>("serializedVersion").Fields<&EngineBundleHash::Hash>();
}

DESCRIBE(EngineBundleHashes) { type.Fields<&EngineBundleHashes::AssetFileHash, &EngineBundleHashes::TypeTreeHash>(); }

DESCRIBE(EngineBundleManifest) {
  using M = EngineBundleManifest;
  type.Fields<&M::ManifestFileVersion, &M::CRC, &M::Hashes>();
}

}  // namespace Ovarin
