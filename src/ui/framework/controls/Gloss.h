#pragma once
#include "engine/scene/Component.h"

namespace engine {
class Label;
class LayoutItem;
}  // namespace engine

// Makes its object's label say in the language of the localized texts what the sibling before it says: a label, or the
// first of a group. A first child explains the label that it hangs on. Each Chinese line is a key of the texts, where
// its numbers, with their signs and percent signs, are {0}, {1} and so on. A line without a row is read by its
// sentences and what stands in brackets, and what has none either is left out. An item's name may have its count behind
// it, " x5". Colours of numbers and of whole lines are kept. An empty gloss takes no room.
class Gloss : public engine::Component {
 public:
  // Whether it has the size, colour and outline of the text that it explains, or keeps its own, as a caption does.
  bool TakesLook = false;

  static std::string Of(const std::string& text);

  void Refresh();

 protected:
  void OnStart() override;
  void OnLateFrame() override;
  void OnDestroy() override;

 private:
  void TakeLook();

  engine::Ref<engine::Label> above_;
  engine::Ref<engine::LayoutItem> room_;  // none when no layout places the line
  std::string explained_;

  DESCRIBED(Gloss)
};
