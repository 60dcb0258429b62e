#include "data/store/sqlite/driver/SqliteCommand.h"

#include "engine/base/types/Describe.h"

namespace Ashgrove::Data::Core::Sqlite {

engine::Shared<SqliteReader> SqliteCommand::ExecuteReader() const {
  const auto lock = Connection->Lock();
  return std::make_shared<SqliteReader>(*this);
}

SqliteReader::SqliteReader(SqliteCommand command) : command_(std::move(command)) {
  statement_.emplace(*command_.Connection, command_.CommandText);
  statement_->Bind(std::vector<std::string_view>(command_.Parameters.begin(), command_.Parameters.end()));
  const bool hasRow = statement_->Step();
  names_ = statement_->ColumnNames();
  if (!hasRow) statement_.reset();
}

bool SqliteReader::Read() {
  const auto lock = command_.Connection->Lock();
  cells_.clear();
  if (!statement_) return false;
  for (size_t i = 0; i < names_.size(); ++i) cells_.push_back(TextOf(statement_->Cell(i)));
  if (!statement_->Step()) statement_.reset();
  return true;
}

void SqliteReader::Dispose() {
  const auto lock = command_.Connection->Lock();
  statement_.reset();
}

DESCRIBE(SqliteCommand) {
  type.Fields<&SqliteCommand::CommandText, &SqliteCommand::Parameters>()
      .State<&SqliteCommand::Connection>()
      .Methods<&SqliteCommand::ExecuteReader, &SqliteCommand::ExecuteNonQuery>();
}

DESCRIBE(SqliteReader) {
  type.Properties<&SqliteReader::ColumnNames, &SqliteReader::Cells>()
      .Methods<&SqliteReader::Read, &SqliteReader::Dispose>();
}

}  // namespace Ashgrove::Data::Core::Sqlite
