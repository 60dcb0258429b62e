#pragma once
#include <filesystem>

#include "framework/core/Singleton.h"

// A story's script. Row 0 names the columns, and every other begins with its line's id. Cells have no quotes and no
// commas. What is not there is the empty text.
class CSV : public Singleton<CSV> {
 public:
  std::vector<std::vector<std::string>> m_ArrayData;

  static CSV& GetIns() { return Instance(); }

  // A file that cannot be read is logged, and leaves no rows.
  void LoadFile(const std::filesystem::path& path, const std::string& fileName);
  std::string GetValue(int id, const std::string& typeName) const;
  std::string GetVaule(int row, int col) const;
};
