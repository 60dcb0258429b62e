#pragma once
#include "data/table/model/DataAttributes.h"

namespace Ashgrove::Data::Helper::DataPathHelper {

// A rooted `path` replaces the folder. For the main thread.
std::string GetDataPath(Core::DataPathType type, const std::string& path);

}  // namespace Ashgrove::Data::Helper::DataPathHelper
