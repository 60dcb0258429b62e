#pragma once
// Marks on a field for content tools: `.Fields<&Trap::Delay>().With(RenameAttribute{"延迟"})`. The game ignores them.
#include <string>

struct HeightAttribute {
  float height = 0;
};

// Shown, but not to be edited.
struct ShowOnlyAttribute {};

struct RenameAttribute {
  std::string name;
  std::string htmlColor = "#F8F8FF";
};

struct RenameInEditorAttribute {
  std::string name;
};
