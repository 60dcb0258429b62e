/*
 * Turns a folder kind and a file name into one path. FolderOf asks the application settings or
 * Configure at each call, so nothing is cached here, and GetDataPath appends the name.
 */
#include "data/table/helper/DataPathHelper.h"

#include "engine/base/types/Describe.h"
#include "engine/scene/Application.h"
#include "framework/ashgrove/config/Configure.h"

using namespace engine;

namespace Ashgrove::Data::Helper {
namespace {

std::filesystem::path FolderOf(Core::DataPathType type) {
  switch (type) {
    using enum Core::DataPathType;
    case DataPath:
      return Application::Settings().DataPath;
    case LocalDataPath:
      return Config::Configure::LOCAL_DATA_PATH();
    case UserDataPath:
      return Config::Configure::USER_DATA_PATH();
    case UserSavePath:
      return Config::Configure::USER_SAVE_PATH();
    case PersistentDataPath:
      return Application::Settings().PersistentDataPath;
    case StreamingAssets:
      return Application::Settings().StreamingAssetsPath;
    default:
      // Absolute ends here: an empty folder leaves the path as it was given.
      return {};
  }
}

}  // namespace

std::string DataPathHelper::GetDataPath(Core::DataPathType type, const std::string& path) {
  // For a known folder, an empty path gives just that folder, ending in a separator.
  return FolderOf(type) / path;
}

DESCRIBE_NAMESPACE(Ashgrove::Data::Helper::DataPathHelper) { type.Methods<&DataPathHelper::GetDataPath>(); }

}  // namespace Ashgrove::Data::Helper
