#include "scripting/rumbel/RumbelParser.h"

#include "engine/base/text/Format.h"
#include "engine/base/text/Text.h"

using namespace engine;

namespace Torvane::Support::Lang::Rumbel {
namespace {

std::vector<std::string> KeptLines(std::string_view script) {
  std::vector<std::string> lines;
  for (const std::string& line : Text::Split(script, "\n")) {
    const std::string trimmed = Text::Trim(line);
    if (!trimmed.empty() && !trimmed.starts_with('#')) lines.push_back(Text::Replace(line, "\t", "    "));
  }
  return lines;
}

std::optional<std::pair<std::string, std::string>> KeyAndValue(std::string_view line) {
  const size_t colon = line.find(':');
  if (colon == std::string_view::npos) return std::nullopt;
  return std::pair(Text::Trim(line.substr(0, colon)), Text::Trim(line.substr(colon + 1)));
}

}  // namespace

RumbelException::RumbelException(const std::string& desp, const std::string& filename, int line)
    : std::runtime_error(Format("Error: File {0}, Line {1}. {2} ", filename, line, desp)) {}

NotRumbelFileException::NotRumbelFileException(const std::string& filename, int line)
    : RumbelException("File is not a rumbel script file", filename, line) {}

RumbelClassNameNotFoundException::RumbelClassNameNotFoundException(const std::string& filename, int line)
    : RumbelException("Does not contains a class. Every Rumbel script need declare its class name in the first line.",
                      filename, line) {}

RumbelFirstLineNotTopGridException::RumbelFirstLineNotTopGridException(const std::string& filename, int line)
    : RumbelException("First line must top grid (No spaces are allowed in the head)", filename, line) {}

RumbelNodeNotChildOfRootException::RumbelNodeNotChildOfRootException(const std::string& filename, int line)
    : RumbelException("Nodes must be child of the first node (root)", filename, line) {}

RumbelNodeNotKeyValuePairException::RumbelNodeNotKeyValuePairException(const std::string& filename, int line)
    : RumbelException("Missing symbol ':'. Nodes must be key value pairs like key:value", filename, line) {}

RumbelSynatxException::RumbelSynatxException(const std::string& desp, const std::string& filename, int line)
    : RumbelException("Unexpected command. " + desp, filename, line) {}

RumbelNode& RumbelNode::AddChild(std::string key, std::string value, int depth) {
  RumbelNode& child = children_.emplace_back(std::move(key), std::move(value), depth);
  child.Parent = this;
  return child;
}

const RumbelNode* RumbelNode::GetChild(std::string_view key) const {
  const auto found = std::ranges::find(children_, key, &RumbelNode::Key);
  return found == children_.end() ? nullptr : &*found;
}

std::vector<const RumbelNode*> RumbelNode::GetChilds(std::string_view key) const {
  std::vector<const RumbelNode*> found;
  for (const RumbelNode& child : children_) {
    if (child.Key == key) found.push_back(&child);
  }
  return found;
}

RumbelSyntaxTree RumbelParser::Parse(std::string_view script, const std::string& filename) {
  const std::vector<std::string> lines = KeptLines(script);
  if (lines.empty()) throw NotRumbelFileException(filename, 0);
  if (lines[0].starts_with(' ')) throw RumbelFirstLineNotTopGridException(filename, 1);
  const auto header = KeyAndValue(lines[0]);
  if (!header) throw RumbelClassNameNotFoundException(filename, 1);
  className = Text::Trim(Text::Replace(lines[0], ":", ""));

  RumbelSyntaxTree tree{header->first, std::make_unique<RumbelNode>(header->first, "", 0)};
  RumbelNode* last = tree.Root.get();
  for (int number = 2; number <= std::ssize(lines); ++number) {
    const std::string& line = lines[number - 1];
    const int depth = static_cast<int>(line.find_first_not_of(' '));
    if (depth == 0) throw RumbelNodeNotChildOfRootException(filename, number);
    const auto pair = KeyAndValue(line);
    if (!pair) throw RumbelNodeNotKeyValuePairException(filename, number);
    while (last->Depth >= depth) last = last->Parent;
    last = &last->AddChild(pair->first, pair->second, depth);
    last->LineNumber = number;
  }
  return tree;
}

}  // namespace Torvane::Support::Lang::Rumbel
