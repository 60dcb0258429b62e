#pragma once
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>

#include "data/kelvo/document/KelvoColumnMetadata.h"

namespace Torvane::IO::Kelvo::Exception {

// Where in a document something went wrong. Rows count from 0.
struct Place {
  std::string_view Table;
  std::string_view Column;
  std::optional<size_t> Row;

  // " (table Item, column Name, row 3)", to stand after a message.
  std::string ToString() const;
};

class KelvoException : public std::exception {
 public:
  explicit KelvoException(std::string_view message);

  const char* what() const noexcept override { return message_.c_str(); }
  void AddPlace(const Place& place) { message_ += place.ToString(); }

 private:
  std::string message_;
};

struct KelvoInvalidDocumentException : KelvoException {
  explicit KelvoInvalidDocumentException(std::string_view scope);
};

struct KelvoTableNotFoundException : KelvoException {
  explicit KelvoTableNotFoundException(std::string_view table);
};

struct KelvoTableNameDuplicateException : KelvoException {
  explicit KelvoTableNameDuplicateException(std::string_view table);
};

struct KelvoDuplicateColumnException : KelvoException {
  explicit KelvoDuplicateColumnException(std::string_view column);
};

struct KelvoColumnNotFoundException : KelvoException {
  explicit KelvoColumnNotFoundException(std::string_view column);
};

struct KelvoConstraintFailException : KelvoException {
  KelvoConstraintFailException(std::string_view column, Core::KelvoConstraint constraint);
};

struct KelvoDataTypeIncapableException : KelvoException {
  KelvoDataTypeIncapableException(std::string_view requestedType, Core::KelvoDataType type);
};

struct KelvoNameInvalidException : KelvoException {
  explicit KelvoNameInvalidException(std::string_view name);
};

struct KelvoNameTooLongException : KelvoException {
  explicit KelvoNameTooLongException(std::string_view name);
};

}  // namespace Torvane::IO::Kelvo::Exception
