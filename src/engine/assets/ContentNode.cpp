/*
 * Turns YAML text into a tree of ContentNode values that holds its own copies of the text and
 * where it stands. Convert walks the library's nodes recursively, charging them to one byte count
 * that the whole walk shares, and Parse rethrows the library's errors with the place in the
 * message.
 */
#include "engine/assets/ContentNode.h"

#include <yaml-cpp/yaml.h>

#include <algorithm>

#include "engine/base/text/Format.h"

namespace engine {
namespace {

// An alias may refer to itself, or multiply a small file beyond all measure.
constexpr int MostDepth = 200;
constexpr size_t MostBytes = 100'000'000;

ContentNode Convert(const YAML::Node& source, const YAML::Mark& place, int depth, size_t& bytes) {
  const auto spend = [&](size_t more) {
    if (depth > MostDepth || (bytes += more) > MostBytes)
      throw YAML::Exception(place, "the content is too deep or too large");
  };
  spend(sizeof(ContentNode) + source.Scalar().size());
  ContentNode node{.Line = place.line + 1, .Column = place.column + 1};
  if (source.IsScalar()) {
    node.Is = ContentNode::Form::Scalar;
    node.Text = source.Scalar();
    // yaml-cpp gives a quoted scalar the tag "!", which keeps "5" in quotes apart from a bare 5.
    node.IsQuoted = source.Tag() == "!";
  } else if (source.IsSequence()) {
    node.Is = ContentNode::Form::List;
    for (const YAML::Node& item : source) node.Items.push_back(Convert(item, item.Mark(), depth + 1, bytes));
  } else if (source.IsMap()) {
    node.Is = ContentNode::Form::Map;
    for (const auto& entry : source) {
      spend(entry.first.Scalar().size());
      // An entry stands where its key does, so an error about it points to the name and not to the
      // value.
      node.Items.push_back(Convert(entry.second, entry.first.Mark(), depth + 1, bytes));
      node.Items.back().Key = entry.first.Scalar();
    }
  }
  return node;
}

}  // namespace

ContentNode ContentNode::Parse(const std::string& text) {
  try {
    const YAML::Node root = YAML::Load(text);
    size_t bytes = 0;
    return Convert(root, root.Mark(), 0, bytes);
  } catch (const YAML::Exception& error) {
    throw std::runtime_error(
        Format("line {0}, column {1}: {2}", error.mark.line + 1, error.mark.column + 1, error.msg));
  }
}

const ContentNode* ContentNode::Find(std::string_view key) const {
  // Of equal keys the first counts.
  const auto found = std::ranges::find(Items, key, &ContentNode::Key);
  return Is == Form::Map && found != Items.end() ? &*found : nullptr;
}

}  // namespace engine
