#include "data/kelvo/document/KelvoExceptions.h"

#include "engine/base/text/Format.h"

using engine::Format;

namespace Torvane::IO::Kelvo::Exception {

std::string Place::ToString() const {
  std::string text = Format(" (table {0}", Table);
  if (!Column.empty()) text += Format(", column {0}", Column);
  if (Row) text += Format(", row {0}", *Row);
  return text + ')';
}

KelvoException::KelvoException(std::string_view message) : message_(Format("Kelvo error: {0}", message)) {}

KelvoInvalidDocumentException::KelvoInvalidDocumentException(std::string_view scope)
    : KelvoException(Format("Invalid kelvo document. Error occured when parsing : {0}", scope)) {}

KelvoTableNotFoundException::KelvoTableNotFoundException(std::string_view table)
    : KelvoException(Format("Table {0} not found in document.", table)) {}

KelvoTableNameDuplicateException::KelvoTableNameDuplicateException(std::string_view table)
    : KelvoException(Format("Table name {0} duplicate in document.", table)) {}

KelvoDuplicateColumnException::KelvoDuplicateColumnException(std::string_view column)
    : KelvoException(Format("Duplicate column name \"{0}\"", column)) {}

KelvoColumnNotFoundException::KelvoColumnNotFoundException(std::string_view column)
    : KelvoException(Format("Column {0} not found.", column)) {}

KelvoConstraintFailException::KelvoConstraintFailException(std::string_view column, Core::KelvoConstraint constraint)
    : KelvoException(Format("Constraint {0} fail on {1} when modify values.", constraint, column)) {}

KelvoDataTypeIncapableException::KelvoDataTypeIncapableException(std::string_view requestedType,
                                                                 Core::KelvoDataType type)
    : KelvoException(Format("{0} is incapable with {1}.", requestedType, type)) {}

KelvoNameInvalidException::KelvoNameInvalidException(std::string_view name)
    : KelvoException(Format("Name of table or column cannot contain any escape charater. Error in {0}.", name)) {}

KelvoNameTooLongException::KelvoNameTooLongException(std::string_view name)
    : KelvoException(Format("Name of table or column cannot be longer than 64 bytes. Error in {0}.", name)) {}

}  // namespace Torvane::IO::Kelvo::Exception
