#include "data/store/sqlite/driver/Sql.h"

#include "engine/base/text/Text.h"

using namespace engine;

namespace Ashgrove::Data::Core::Sqlite::Sql {
namespace {

std::string Quoted(const std::string& name) { return '`' + Text::Replace(name, "`", "``") + '`'; }

std::string List(Columns names, const char* afterEach = "") {
  for (std::string& name : names) name = Quoted(name) + afterEach;
  return Text::Join(names, ",");
}

std::string Values(size_t count) { return " VALUES (" + Text::Join(Columns(count, "?"), ",") + ')'; }

}  // namespace

std::string Select(const std::string& table, const Columns& columns) {
  return "SELECT " + (columns == Columns{"*"} ? "*" : List(columns)) + " FROM " + Quoted(table);
}

std::string Insert(const std::string& table, const Columns& columns, size_t valueCount) {
  return "INSERT INTO " + Quoted(table) + " (" + List(columns) + ')' + Values(valueCount);
}

std::string Insert(const std::string& table, size_t valueCount) {
  return "INSERT INTO " + Quoted(table) + Values(valueCount);
}

std::string Update(const std::string& table, const Columns& columns) {
  return "UPDATE " + Quoted(table) + " SET " + List(columns, "=?");
}

std::string Delete(const std::string& table) { return "DELETE FROM " + Quoted(table); }

std::string Where(const std::string& column) { return " WHERE " + Quoted(column) + "=?"; }

}  // namespace Ashgrove::Data::Core::Sqlite::Sql
