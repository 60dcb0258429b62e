#pragma once
#include "engine/base/async/Task.h"
#include "engine/base/types/BindableEvent.h"
#include "engine/scene/Component.h"

namespace Ashgrove::Data::Action {

// Has the AssetBundleManager load bundles when its scene starts, from the last name to the first.
class BundleLoader : public engine::Component {
 public:
  bool is_concurrent = true;              // the loads have only begun when `on_finished` is raised
  std::vector<std::string> bundle_names;  // "NULL" is skipped
  engine::BindableEvent<> on_finished;

 protected:
  void OnStart() override;

  DESCRIBED(BundleLoader)
};

// Copies files from the streaming assets to the user's folder, then destroys its object.
class FileCopier : public engine::Component {
 public:
  bool overWrite = false;
  bool runOnAwake = true;
  std::vector<std::string> fileNames;
  engine::BindableEvent<> onFinish;

  // Fails at a file that cannot be copied; its old copy and this object stay then, and `onFinish` is not raised.
  virtual engine::Task<> DoCopy();

 protected:
  void OnWake() override;

  DESCRIBED(FileCopier)
};

}  // namespace Ashgrove::Data::Action
