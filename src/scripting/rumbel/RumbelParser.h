#pragma once
// Rumbel is a language for scripts that go step by step. A script is a class of functions, written as key:value lines
// that nest by their indentation:
//
//   Door:
//     $main:
//       if:
//         cond: hasKey == true
//         true:
//           call: $open
//         false:
//           Log: locked
//     $open:
//       eval: opened = true
//
// "include", "call", "if", "switch", "while" and "eval" belong to the language; any other key is one of the host's
// keywords. A line that begins with '#' is a comment, and line numbers count neither comments nor blank lines.
#include <list>
#include <memory>
#include <stdexcept>
#include <string>
#include <vector>

namespace Torvane::Support::Lang::Rumbel {

inline namespace Exception {

struct RumbelException : std::runtime_error {
  RumbelException(const std::string& desp, const std::string& filename, int line);
};
struct NotRumbelFileException : RumbelException {
  NotRumbelFileException(const std::string& filename, int line);
};
struct RumbelClassNameNotFoundException : RumbelException {
  RumbelClassNameNotFoundException(const std::string& filename, int line);
};
struct RumbelFirstLineNotTopGridException : RumbelException {
  RumbelFirstLineNotTopGridException(const std::string& filename, int line);
};
struct RumbelNodeNotChildOfRootException : RumbelException {
  RumbelNodeNotChildOfRootException(const std::string& filename, int line);
};
struct RumbelNodeNotKeyValuePairException : RumbelException {
  RumbelNodeNotKeyValuePairException(const std::string& filename, int line);
};
struct RumbelSynatxException : RumbelException {
  RumbelSynatxException(const std::string& desp, const std::string& filename, int line);
};

}  // namespace Exception

// One line, and the lines below it.
class RumbelNode {
 public:
  std::string Key;
  std::string Value;
  int Depth = 0;  // leading blanks
  RumbelNode* Parent = nullptr;
  int LineNumber = 0;

  RumbelNode(std::string key, std::string value, int depth)
      : Key(std::move(key)), Value(std::move(value)), Depth(depth) {}
  RumbelNode(const RumbelNode&) = delete;

  RumbelNode& AddChild(std::string key, std::string value, int depth);
  // The first of that key, or none.
  const RumbelNode* GetChild(std::string_view key) const;
  std::vector<const RumbelNode*> GetChilds(std::string_view key) const;
  auto begin() const { return children_.begin(); }
  auto end() const { return children_.end(); }

 private:
  std::list<RumbelNode> children_;
};

struct RumbelSyntaxTree {
  std::string Name;
  std::unique_ptr<RumbelNode> Root;
};

class RumbelParser {
 public:
  std::string className;  // of the script that was parsed last

  // `filename` is for the errors.
  RumbelSyntaxTree Parse(std::string_view script, const std::string& filename);
};

}  // namespace Torvane::Support::Lang::Rumbel
