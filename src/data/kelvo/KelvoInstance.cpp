#include "data/kelvo/KelvoInstance.h"

#include "engine/base/types/Describe.h"

namespace Ashgrove::Data::Core::Kelvo {

engine::Task<> KelvoInstance::Read(std::string path) {
  FullPath = std::move(path);
  Document = engine::Share(Torvane::IO::Kelvo::KelvoDocument());
  return Document->FromFileAsync(FullPath);
}

DESCRIBE(KelvoInstance) {
  type.State<&KelvoInstance::FullPath>().Methods<&KelvoInstance::Read, &KelvoInstance::Save>();
}

}  // namespace Ashgrove::Data::Core::Kelvo
