#pragma once
// What a description says about a table or a database: type.Attribute(DataTableAttribute{"Armor"}). Subclasses inherit
// it.
#include <optional>
#include <string>

#include "engine/base/types/TypeInfo.h"

namespace Ashgrove::Data::Core {

// The folder that a database's file lies in.
DESCRIBED_ENUM(DataPathType, DataPath, LocalDataPath, UserDataPath, UserSavePath, PersistentDataPath, StreamingAssets,
               Absolute);

inline namespace Attribute {

struct DatabaseAttribute {
  Core::DataPathType DataPathType = Core::DataPathType::DataPath;
  std::optional<std::string> FileName;
};

struct DataTableAttribute {
  std::string TableName;
};

// Of the class, or else of its nearest base that has one.
template <class A>
const A* FindInherited(const engine::TypeInfo& type) {
  const A* attribute = type.Attributes.Find<A>();
  return attribute || !type.Base ? attribute : FindInherited<A>(*type.Base);
}

}  // namespace Attribute
}  // namespace Ashgrove::Data::Core
