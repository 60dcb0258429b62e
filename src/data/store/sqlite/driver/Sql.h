#pragma once
#include <string>
#include <vector>

// Statement texts. Each name is quoted and each value is a parameter; the value of a condition comes last.
namespace Ashgrove::Data::Core::Sqlite::Sql {

using Columns = std::vector<std::string>;

// The one column "*" stands for all.
std::string Select(const std::string& table, const Columns& columns = {"*"});
std::string Insert(const std::string& table, const Columns& columns, size_t valueCount);
// Into the table's columns in their own order.
std::string Insert(const std::string& table, size_t valueCount);
std::string Update(const std::string& table, const Columns& columns);
std::string Delete(const std::string& table);
// To be appended to a select, an update or a delete.
std::string Where(const std::string& column);

}  // namespace Ashgrove::Data::Core::Sqlite::Sql
