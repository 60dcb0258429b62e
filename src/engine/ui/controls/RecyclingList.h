#pragma once
#include <map>

#include "engine/base/types/BindableEvent.h"
#include "engine/scene/Component.h"
#include "engine/ui/RectTransform.h"

namespace engine {

// Fills the scroll view of its object with a line of equal cells, of which only those in the window exist. It sizes the
// view's content, which has no layout of its own. The line runs downwards, or rightwards unless the view is vertical.
//
//   list->OnShowCell.Add({this, [this](Ref<SceneObject> cell, int index) { Fill(*cell, items_[index]); }});
//   list->SetCount(std::ssize(items_));
class RecyclingList : public Component {
 public:
  // Late in a frame, for each cell that comes into the window. It may have shown another entry before.
  BindableEvent<Ref<SceneObject>, int> OnShowCell;

  // What cells are copied from. They are stretched across the content.
  Ref<SceneObject> Template() const { return template_; }
  void SetTemplate(Ref<SceneObject> cell);
  // Each of these three has all cells shown anew, also when the value is the same.
  int Count() const { return count_; }
  void SetCount(int count);
  // Along the line.
  float CellSize() const { return cellSize_; }
  void SetCellSize(float size);
  float Spacing() const { return spacing_; }
  void SetSpacing(float spacing);

  // None while that entry is outside the window.
  Ref<SceneObject> CellOf(int index) const;

 protected:
  void OnWake() override;
  void OnLateFrame() override;

 private:
  static constexpr float DefaultCellSize = 100;

  void Restart();
  // The first entry in the window, and the one behind the last.
  std::pair<int, int> EntriesInWindow(RectTransform& content, Axis2D axis) const;
  Ref<SceneObject> TakeCell(RectTransform& content, Axis2D axis, int index);

  Ref<SceneObject> template_;
  int count_ = 0;
  float cellSize_ = DefaultCellSize;
  float spacing_ = 0;

  std::map<int, Ref<SceneObject>> shown_;
  std::vector<Ref<SceneObject>> spare_;
  bool isStale_ = false;  // the shown cells' entries have changed

  DESCRIBED(RecyclingList)
};

}  // namespace engine
