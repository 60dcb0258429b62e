#include "tools/novel/CSV.h"

#include <ranges>

#include "engine/base/system/Files.h"
#include "engine/base/text/Parse.h"
#include "engine/base/text/Text.h"

using namespace engine;

void CSV::LoadFile(const std::filesystem::path& path, const std::string& fileName) {
  m_ArrayData.clear();
  Log::Info("{0}", path / fileName);
  try {
    const std::string text = Text::Replace(Files::Read(path / fileName), "\r", "");
    Log::Info("file finded!");
    for (const std::string& line : Text::Split(text, "\n")) m_ArrayData.push_back(Text::Split(line, ","));
  } catch (const FileError&) {
    Log::Error("file do not find!");
  }
}

std::string CSV::GetValue(int id, const std::string& typeName) const {
  if (m_ArrayData.empty()) return {};
  const std::vector<std::string>& header = m_ArrayData.front();
  const size_t column = std::ranges::find(header, typeName) - header.begin();
  for (const std::vector<std::string>& row : m_ArrayData | std::views::drop(1)) {
    if (column < std::min(row.size(), header.size()) && TryParse<int>(row[0]) == id) return row[column];
  }
  return {};
}

std::string CSV::GetVaule(int row, int col) const {
  const bool exists = row >= 0 && row < std::ssize(m_ArrayData) && col >= 0 && col < std::ssize(m_ArrayData[row]);
  return exists ? m_ArrayData[row][col] : "";
}
