#pragma once
#include <stdexcept>
#include <string>
#include <vector>

namespace engine {

// A content file as a tree that remembers where each thing stands.
struct ContentNode {
  enum class Form { Nothing, Scalar, List, Map };

  Form Is = Form::Nothing;
  std::string Key;   // in its parent, when that is a map
  std::string Text;  // of a scalar
  bool IsQuoted = false;
  std::vector<ContentNode> Items;
  int Line = 0, Column = 0;  // from 1

  // Reads YAML. Throws std::runtime_error, whose text names the place.
  static ContentNode Parse(const std::string& text);

  const ContentNode* Find(std::string_view key) const;
};

}  // namespace engine
