#pragma once
#include <filesystem>

#include "data/kelvo/document/KelvoDocument.h"

// The editable form of a document table; demo/tables/README.md describes it.
namespace TableText {

// Adds the table that is named like `file` without its ending. Gives one line for each mistake, and none when it is
// sound.
std::vector<std::string> AddTo(Torvane::IO::Kelvo::KelvoDocument& document, const std::filesystem::path& file,
                               std::string_view text);

// One line for each language that only other tables of these texts have.
std::vector<std::string> FindMissingLanguages(const Torvane::IO::Kelvo::KelvoDocument& texts);

}  // namespace TableText
