#include "data/kelvo/KelvoInstance.h"

#include "engine/base/system/Files.h"
#include "engine/base/types/Describe.h"

namespace Ashgrove::Data::Core::Kelvo {

engine::Task<> KelvoInstance::Read(std::string path) {
  FullPath = std::move(path);
  Document = engine::Share(Torvane::IO::Kelvo::KelvoDocument());
  return Jobs.Run([document = Document, path = FullPath] { document->FromBytes(engine::Files::Read(path)); });
}

engine::Task<> KelvoInstance::Save() {
  return Jobs.Run([document = Document, path = FullPath] { engine::Files::Write(path, document->GetBytes()); });
}

DESCRIBE(KelvoInstance) {
  type.State<&KelvoInstance::FullPath>().Methods<&KelvoInstance::Read, &KelvoInstance::Save>();
}

}  // namespace Ashgrove::Data::Core::Kelvo
