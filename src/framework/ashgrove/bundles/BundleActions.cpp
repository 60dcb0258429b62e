/*
 * Two components that do file work for a scene and then raise an event: one loads a list of
 * bundles through AssetBundleManager, the other copies streaming assets into the user's folder and
 * then destroys its object.
 */
#include "framework/ashgrove/bundles/BundleActions.h"

#include "engine/base/async/Threads.h"
#include "engine/base/system/Files.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Application.h"
#include "framework/ashgrove/bundles/AssetBundleManager.h"

using namespace engine;

namespace Ashgrove::Data::Action {

void BundleLoader::OnStart() {
  // Bundles are loaded from the end of the list to its start.
  std::ranges::reverse(bundle_names);
  for (const std::string& name : bundle_names) {
    if (name == "NULL") continue;
    if (is_concurrent) {
      // Loads are only started here, so on_finished does not wait for them.
      AssetBundleManager::I()->LoadAsync(name).Detach();
    } else {
      AssetBundleManager::I()->Load(name);
    }
  }
  on_finished();
}

void FileCopier::OnWake() {
  if (runOnAwake) DoCopy().Detach();
}

Task<> FileCopier::DoCopy() {
  Owner().KeepAcrossScenes();
  // A copy, since the component may change or be destroyed while a file is being copied.
  const std::vector<std::string> names = fileNames;
  for (const std::string& name : names) {
    if (!Files::StaysInside(name))
      throw FileError(Format("the file name \"{0}\" leads out of the user's folder", name));
    const std::filesystem::path source = Application::Settings().StreamingAssetsPath / name;
    const std::filesystem::path destination = Application::Settings().PersistentDataPath / name;
    if (!overWrite && exists(destination)) continue;
    // The task captures just the two paths, so the background thread does not touch the component.
    const Task<> copying = InBackground([=] { Files::Write(destination, Files::Read(source)); });
    co_await copying;
  }
  if (IsAlive()) onFinish();
  // Asked again because onFinish may itself have destroyed the object.
  if (IsAlive()) Owner().Destroy();
}

DESCRIBE(BundleLoader) {
  using L = BundleLoader;
  type.Inherits<Component>().Fields<&L::is_concurrent, &L::bundle_names, &L::on_finished>();
}

DESCRIBE(FileCopier) {
  using C = FileCopier;
  type.Inherits<Component>().Fields<&C::overWrite, &C::runOnAwake, &C::fileNames, &C::onFinish>().Methods<&C::DoCopy>();
}

}  // namespace Ashgrove::Data::Action
