#include "data/design/UnknownWord.h"

#include "engine/base/text/Format.h"

namespace Vantrel::Data::Table {

UnknownWord::UnknownWord(const DataTableBase& table, const DataModelBase& row, const std::string& word)
    : text_(engine::Format("{0}: the word \"{1}\" is not known", NameOf(table, row), word)) {}

}  // namespace Vantrel::Data::Table
