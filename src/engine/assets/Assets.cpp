#include "engine/assets/Assets.h"

#include <deque>
#include <map>

#include "engine/assets/ContentReader.h"
#include "engine/assets/LoadBounds.h"
#include "engine/assets/PassingAssets.h"
#include "engine/assets/TemplateParameters.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Application.h"
#include "engine/scene/Scenes.h"

namespace engine {
namespace {

struct Mounted {
  std::shared_ptr<AssetSource> Source;
  Assets::Rank Rank;
};

struct LoadedFile : ContentReader::Result {
  size_t Number = 0;  // in the order of loading
};

struct Library {
  std::vector<Mounted> Sources;  // the one that counts most first
  // By source and the file's own address.
  std::map<const AssetSource*, std::map<std::string, LoadedFile>> Loaded;
  size_t LoadCount = 0;
  std::vector<ContentReader::Result> Forgotten;  // until the scene that used them is gone
  std::deque<ContentReader::Result> Fading;
  std::map<std::string, Assets::Loader, std::less<>> Loaders;
};
Library& library = *new Library;

struct File {
  const AssetSource* Source = nullptr;
  std::string Address;
};

File LocateIn(const AssetSource& source, std::string_view address) {
  if (source.Contains(address)) return {&source, std::string(address)};
  std::string standIn = std::string(address) + std::string(DescribedEnding);
  return source.Contains(standIn) ? File{&source, std::move(standIn)} : File{};
}

File Locate(std::string_view address) {
  for (const Mounted& mounted : library.Sources) {
    if (File file = LocateIn(*mounted.Source, address); file.Source) return file;
  }
  return {};
}

// The file itself, where `listed` is a catalogue's entry.
File Held(File listed) try {
  if (!listed.Source) return {};
  const AssetSource& holder = listed.Source->HolderOf(listed.Address);
  return &holder == listed.Source ? std::move(listed) : LocateIn(holder, listed.Address);
} catch (const std::exception& error) {
  Log::Error("{0}: {1}", listed.Address, error.what());
  return {};
}

void Read(const File& file, ContentReader::Result& content) {
  const std::string ending = std::filesystem::path(file.Address).extension();
  const std::string name = std::filesystem::path(PublicAddress(file.Address)).stem();
  std::string bytes = file.Source->Read(file.Address);

  ContentReader reader(file.Address, name, content);
  if (ending == ".prefab") return reader.ReadTemplate(bytes);
  if (ending == ".scene") return reader.ReadScene(bytes);
  if (ending == DescribedEnding) return reader.ReadAsset(bytes);

  Ref<Asset> asset;
  if (const auto loader = library.Loaders.find(ending); loader != library.Loaders.end()) {
    try {
      asset = loader->second(std::move(bytes));
    } catch (const Assets::Replaced& replaced) {
      Log::Error("{0}: {1}", file.Address, replaced.what());
      asset = replaced.StandIn;
    }
  } else {
    const Ref<TextAsset> text = New<TextAsset>();
    text->Text = std::move(bytes);
    asset = text;
  }
  asset->Name = name;
  content.Main = asset;
  asset->OnLoaded();
}

void Destroy(const ContentReader::Result& content) {
  if (const auto root = content.Main.As<SceneObject>()) root->DestroyNow();
  if (const auto asset = content.Main.As<Asset>()) asset->Destroy();
  for (const Ref<Asset>& inner : content.Inner) {
    if (inner) inner->Destroy();
  }
}

void DestroyFirstFading() {
  const ContentReader::Result content = library.Fading.front();
  library.Fading.pop_front();
  Destroy(content);
}

Routine EndFading(size_t count) {
  constexpr float LongestFade = 2;
  co_await RealSeconds(LongestFade);
  while (count-- > 0) DestroyFirstFading();
}

// Whoever still refers to a template must find it gone, and load it anew. A sound or a picture may have to fade.
void DestroyForgotten(const std::string&) {
  const size_t before = library.Fading.size();
  for (const ContentReader::Result& content : std::exchange(library.Forgotten, {})) {
    content.Main.As<SceneObject>() ? Destroy(content) : library.Fading.push_back(content);
  }
  TemplateParameters::ForgetDestroyed();
  if (library.Fading.size() > before) RoutineHandle::Start(EndFading(library.Fading.size() - before));
}

// The entry is there before the file is read, so files may refer to each other. A broken file is reported once.
Ref<Object> LoadFile(const File& file) {
  if (!file.Source) return nullptr;
  const LoadBounds deeper;
  const auto [place, isNew] = library.Loaded[file.Source].try_emplace(file.Address);
  LoadedFile& content = place->second;
  if (!isNew && !content.Main.WasDestroyed()) return content.Main;

  content.Main = nullptr;
  content.Number = ++library.LoadCount;
  try {
    Read(file, content);
  } catch (const std::exception& error) {
    Destroy(std::exchange<ContentReader::Result>(content, {}));
    if (dynamic_cast<const LoadBounds::Exceeded*>(&error) && !deeper.IsOutermost()) {
      library.Loaded[file.Source].erase(place);  // it may be sound by itself
      throw;
    }
    Log::Error("{0}: {1}", file.Address, error.what());
  }
  return content.Main;
}

std::string_view FileOf(std::string_view address) { return address.substr(0, address.find('#')); }

Ref<Object> PartOf(Ref<Object> main, std::string_view address, const TypeInfo& type) {
  const size_t hash = address.find('#');
  const std::string_view part = hash == std::string_view::npos ? "" : address.substr(hash + 1);
  if (!main || (part.empty() && main->GetType().Is(type))) return main;
  if (const auto asset = main.As<Asset>()) return asset->Part(part, type);
  const Ref<Transform> inner = main.As<SceneObject>()->GetTransform().Find(part);
  return inner ? ContentReader::ObjectOrComponent(inner->Owner(), type) : nullptr;
}

Ref<SceneObject> LoadScene(std::string_view name) {
  if (name.ends_with(".scene")) return Assets::Load<SceneObject>(name);
  for (const std::string& address : Assets::List("")) {
    if (('/' + address).ends_with(Format("/{0}.scene", name))) return Assets::Load<SceneObject>(address);
  }
  return nullptr;
}

}  // namespace

namespace Assets {

void Mount(std::shared_ptr<AssetSource> source, Rank rank) {
  const auto place = std::ranges::find_if(library.Sources, [&](const Mounted& other) { return other.Rank <= rank; });
  library.Sources.insert(place, {std::move(source), rank});
}

void Unmount(const std::shared_ptr<AssetSource>& source, bool destroyLoaded) {
  const auto loaded = library.Loaded.extract(source.get());
  std::erase_if(library.Sources, [source](const Mounted& mounted) { return mounted.Source == source; });
  if (!destroyLoaded || !loaded) return;
  for (const auto& [address, content] : loaded.mapped()) Destroy(content);
}

bool Contains(std::string_view address) { return Locate(address).Source != nullptr; }

std::vector<std::string> List(std::string_view folder) {
  const std::string prefix = std::string(folder) + (folder.empty() || folder.ends_with('/') ? "" : "/");
  Dictionary<std::string, bool> addresses;
  for (const Mounted& mounted : library.Sources) {
    for (const std::string& address : mounted.Source->AddressesThatBegin(prefix))
      addresses.TryAdd(PublicAddress(address), true);
  }
  return addresses.Keys();
}

Ref<Object> Load(std::string_view address, const TypeInfo& type) {
  return PartOf(LoadFile(Held(Locate(FileOf(address)))), address, type);
}

Ref<Object> LoadFrom(const AssetSource& source, std::string_view address, const TypeInfo& type) {
  return PartOf(LoadFile(LocateIn(source, FileOf(address))), address, type);
}

size_t LoadCount() { return library.LoadCount; }

void ForgetLoadsAfter(size_t count) {
  const auto isLater = [&](const auto& entry) { return entry.second.Number > count; };
  const auto isLaterScene = [&](const auto& entry) { return isLater(entry) && entry.first.ends_with(".scene"); };
  for (const auto& [source, files] : library.Loaded) {
    if (std::ranges::any_of(files, isLaterScene)) return;
  }
  for (auto& [source, files] : library.Loaded) {
    for (const auto& file : files) {
      if (isLater(file)) library.Forgotten.push_back(file.second);
    }
    std::erase_if(files, isLater);
  }
}

std::string ResourceAddress(std::string_view path) {
  const std::filesystem::path wanted = "Resources/" + std::string(path);
  for (const std::string& address : List(wanted.parent_path().string())) {
    if (std::filesystem::path(address).replace_extension() == wanted) return address;
  }
  return {};
}

void AddLoader(std::string ending, Loader loader) { library.Loaders[std::move(ending)] = std::move(loader); }

}  // namespace Assets

AT_STAGE(MountContent, Stage::Engine, -100) {
  Scenes::SetSource(&LoadScene);
  Scenes::Unloaded().Add(&DestroyForgotten);
  if (const auto& folder = Application::Settings().DataPath; !folder.empty())
    Assets::Mount(AssetSource::OpenFolder(folder), Assets::Rank::Loose);
}

// Before the services end, because assets may hold on to their devices.
AT_STAGE(UnmountContent, Stage::EngineShutdown, -100) {
  while (!library.Sources.empty()) Assets::Unmount(std::shared_ptr(library.Sources.front().Source), true);
  for (const ContentReader::Result& content : std::exchange(library.Forgotten, {})) Destroy(content);
  while (!library.Fading.empty()) DestroyFirstFading();
  library.Loaders.clear();
}

}  // namespace engine
