/*
 * Ties the placeholder names of the configuration to the ConfigMapping properties that supply
 * them. TextTemplate compares these strings exactly, including case, with what stands between "${"
 * and "}", so "${dataPath}" takes DataPath. Renaming one leaves that placeholder unfilled in
 * existing texts.
 */
#include "framework/ashgrove/config/ConfigMapping.h"

#include "engine/base/types/Describe.h"
#include "framework/ashgrove/common/TextTemplate.h"

namespace Ashgrove::Config {

DESCRIBE(ConfigMapping) {
  using Mapping = Common::TemplateMappingAttribute;
  type.Property<&ConfigMapping::PersistantPath>().With(Mapping{"persistentDataPath"});
  type.Property<&ConfigMapping::StreamingAssetsPath>().With(Mapping{"streamingAssetsPath"});
  type.Property<&ConfigMapping::DataPath>().With(Mapping{"dataPath"});
  type.Property<&ConfigMapping::Platform>().With(Mapping{"platform"});
  type.Property<&ConfigMapping::ProductName>().With(Mapping{"productName"});
  type.Property<&ConfigMapping::ProductVersion>().With(Mapping{"productVersion"});
  type.Property<&ConfigMapping::EngineVersion>().With(Mapping{"engineVersion"});
}

}  // namespace Ashgrove::Config
