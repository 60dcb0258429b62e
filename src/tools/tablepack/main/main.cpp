// tablepack DOCUMENT TABLE...: packs tables from their text form into one document. The build runs it.
#include <iostream>

#include "engine/base/system/Files.h"
#include "tools/tablepack/TableText.h"

int main(int count, char** words) try {
  if (count < 2) throw std::invalid_argument("usage: tablepack DOCUMENT TABLE...");
  Torvane::IO::Kelvo::KelvoDocument document;
  bool isSound = true;
  for (const char* file : std::span(words + 2, count - 2)) {
    for (const std::string& mistake : TableText::AddTo(document, file, engine::Files::Read(file))) {
      std::cerr << mistake << '\n';
      isSound = false;
    }
  }
  if (!isSound) return 1;
  engine::Files::Write(words[1], document.GetBytes());
  return 0;
} catch (const std::exception& error) {
  std::cerr << error.what() << '\n';
  return 1;
}
