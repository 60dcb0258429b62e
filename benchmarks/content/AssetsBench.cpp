#include "Bench.h"
#include "content/assets/OvarinMLAPI.h"
#include "content/assets/OvarinResource.h"
#include "engine/assets/Assets.h"
#include "engine/assets/sources/BundleManifest.h"
#include "engine/base/system/Files.h"
#include "engine/scene/SceneObject.h"
#include "framework/game/resources/Resources.h"
#include "support/Sandbox.h"

using namespace engine;
using namespace Ovarin;

namespace {

constexpr int Used = 500, PerBundle = 50, Rounds = 20;

std::string NameOf(int asset) { return Format("Item_{0}", asset); }
std::string AddressOf(int asset) {
  return Format("{0}/{1}.prefab", GameHelper::GetPath(ResourceType::DropItem), NameOf(asset));
}
std::string BundleOf(int asset) { return Format("{0}.bundle", asset / PerBundle); }

// The assets that are used lie scattered among the others.
void WriteManifest(const std::filesystem::path& file, int records) {
  OvarinManifest manifest;
  for (int i = 0; i < records; ++i) {
    const int asset = i % (records / Used) * Used + i / (records / Used);
    AssetManifest record(AddressOf(asset), AssetLocation::BundlePackage);
    record.SetGuid(ToString(asset));
    record.SetBundle(BundleOf(asset));
    manifest.Assets->RegistAsset(Share(record));
  }
  Files::Write(file, OvarinMLAPI::EncodeManifest(manifest));
}

}  // namespace

// The same 500 assets, already read, so that nothing hides what finding them costs.
BENCH(AssetsByAddress) {
  const LogCapture quiet;
  const Sandbox app;
  const std::filesystem::path& folder = app.UserFolder();
  std::vector<std::string> names;
  std::map<std::string, std::map<std::string, std::string, std::less<>>> bundles;
  for (int asset = 0; asset < Used; ++asset) {
    names.push_back(NameOf(asset));
    bundles[BundleOf(asset)][AddressOf(asset)] = "Tag: Item";
  }
  for (const auto& [name, files] : bundles) WriteBundle(*AssetSource::InMemory(files), folder / name);
  BundleManifest().Write(folder / "Packages");
  WriteManifest(folder / "large.ovarin", 50'000);
  WriteManifest(folder / "small.ovarin", Used);

  const auto loadAll = [&] {
    for (const std::string& name : names)
      bench::DoNotOptimize(GameHelper::LoadResource<SceneObject>(ResourceType::DropItem, name)->InstanceId());
  };
  // Only one manifest is in force at a time, so they take turns here and each one's best round counts.
  const auto secondsWith = [&](const char* manifest) {
    const Task<> start =
        OvarinMLAPI::LoadOvarinForCurrentPlatform(BasePathType::PersistentDataPath, "", "Packages", manifest);
    if (!Sandbox::StepUntil([&] { return start.IsDone(); })) throw std::runtime_error("the manifest did not load");
    start.Result();
    loadAll();
    const auto begin = std::chrono::steady_clock::now();
    for (int round = 0; round < Rounds; ++round) loadAll();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count() / (Rounds * Used);
  };
  double large = INFINITY, small = INFINITY;
  for (int turn = 0; turn < 10; ++turn) {
    large = std::min(large, secondsWith("large"));
    small = std::min(small, secondsWith("small"));
  }
  bench::Report("a load by address among 50,000 records", large, "among 500", small, bench::AtMost(1.5));
}
