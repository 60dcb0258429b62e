/*
 * Fills and reads a row of text cells that is looked up by position or by column name.
 * SetDictionary copies each cell into the index by name, which the string operator reads;
 * positions read the vector.
 */
#include "data/table/DataRow.h"

#include "engine/base/types/Describe.h"

using namespace engine;

namespace Ashgrove::Data::Core {

void DataRow::SetDictionary(Names names, std::vector<std::string> data) {
  byName_.Clear();
  names_ = std::move(names);
  cells_ = std::move(data);
  // Pairs by order: names Id, Rank with cells 7, B, 9 give Rank the B, and 9 has a position only.
  for (size_t i = 0; const std::string& name : *names_) byName_.Add(name, cells_.at(i++));
}

Optional<std::string> DataRow::operator[](const std::string& column) const {
  const std::string* cell = byName_.Find(column);
  return cell ? Optional<std::string>(*cell) : std::nullopt;
}

void DataRow::Clear() {
  if (names_) names_->clear();
  cells_.clear();
}

DESCRIBE(DataRow) {
  type.Constructor<DataRow::Names, std::vector<std::string>>()
      .Properties<&DataRow::Count, &DataRow::Columns>()
      .Method<Overload<std::string(int) const>(&DataRow::operator[])>("Indexer")
      .Method<Overload<Optional<std::string>(const std::string&) const>(&DataRow::operator[])>("Indexer")
      .Methods<&DataRow::SetDictionary, &DataRow::SetData, &DataRow::Clear, &DataRow::Dispose>();
}

}  // namespace Ashgrove::Data::Core
