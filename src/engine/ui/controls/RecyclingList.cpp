/*
 * Shows a long line of entries with few cells, by giving those that leave the window to the
 * entries that come into it. A setter marks the shown cells stale and resizes the content. The
 * late frame step then works out which entries the window covers, retires the other cells to the
 * spare list and fills the gaps from it. The template is copied only when no spare is left.
 */
#include "engine/ui/controls/RecyclingList.h"

#include "engine/base/types/Describe.h"
#include "engine/scene/ComponentChecks.h"
#include "engine/scene/Instantiate.h"
#include "engine/ui/controls/ScrollView.h"

namespace engine {
namespace {

Axis2D AxisOf(const ScrollView& view) { return view.Vertical ? Axis2D::Vertical : Axis2D::Horizontal; }

}  // namespace

void RecyclingList::SetTemplate(Ref<SceneObject> cell) {
  if (std::exchange(template_, cell) == cell) return;
  // Cells of the former template can't be used again, so the shown ones join the spares and all
  // are destroyed.
  for (const auto& [index, shown] : std::exchange(shown_, {})) spare_.push_back(shown);
  for (const Ref<SceneObject>& former : std::exchange(spare_, {})) {
    if (former) former->Destroy();
  }
  Restart();
}

void RecyclingList::SetCount(int count) {
  if (Accepts(*this, count >= 0, "count")) count_ = count;
  Restart();
}

void RecyclingList::SetCellSize(float size) {
  if (Accepts(*this, size >= 1 && std::isfinite(size), "cell size")) cellSize_ = size;
  Restart();
}

void RecyclingList::SetSpacing(float spacing) {
  if (Accepts(*this, IsSize(spacing), "spacing")) spacing_ = spacing;
  Restart();
}

Ref<SceneObject> RecyclingList::CellOf(int index) const {
  const auto found = shown_.find(index);
  return found == shown_.end() ? nullptr : found->second;
}

void RecyclingList::Restart() {
  isStale_ = true;
  const Ref<ScrollView> view = GetComponent<ScrollView>();
  if (!view || !view->Content) return;
  // Ten cells of 100 with a spacing of 10 take 10 * 110 - 10 = 1090, as no gap follows the last.
  // Without cells the sum would be -10, hence the floor of 0.
  view->Content->SetSizeAlong(AxisOf(*view), std::max(count_ * (cellSize_ + spacing_) - spacing_, 0.0f));
}

// Measures the window's upper left and lower right corners from the content's upper left, in steps
// of a cell and its spacing. With cells of 100, a spacing of 10 and a window of 300 scrolled down
// by 250, that is 250 / 110 = 2.3 and 550 / 110 = 5, so entries 2 to 4 are shown.
std::pair<int, int> RecyclingList::EntriesInWindow(RectTransform& content, Axis2D axis) const {
  const auto corners = content.ParentRect()->WorldCorners();
  const Vector2 start{content.GetRect().x, content.GetRect().Max().y};
  const auto entriesUpTo = [&](Vector3 corner) {
    const Vector2 way = content.GetTransform().InverseTransformPoint(corner).XY() - start;
    return (axis == Axis2D::Vertical ? -way.y : way.x) / (cellSize_ + spacing_);
  };
  return {Clamp(FloorToInt(entriesUpTo(corners[1])), 0, count_), Clamp(CeilToInt(entriesUpTo(corners[3])), 0, count_)};
}

Ref<SceneObject> RecyclingList::TakeCell(RectTransform& content, Axis2D axis, int index) {
  // The late frame step also retires references whose cell is gone.
  std::erase(spare_, nullptr);
  if (spare_.empty()) spare_.push_back(Instantiate(template_, content.GetTransform()));
  const Ref<SceneObject> cell = spare_.back();
  spare_.pop_back();

  const bool isVertical = axis == Axis2D::Vertical;
  const float start = index * (cellSize_ + spacing_);
  RectTransform& rect = *cell->GetOrAddComponent<RectTransform>();
  rect.SetAnchors(isVertical ? Anchors{{0, 1}, {1, 1}} : Anchors{{0, 0}, {0, 1}});
  if (isVertical) {
    // With cells of 100 and a spacing of 10, entry 2 lies 220 to 320 below the top.
    rect.SetOffsets({0, -start - cellSize_}, {0, -start});
  } else {
    rect.SetOffsets({start, 0}, {start + cellSize_, 0});
  }
  return cell;
}

// Passes the stored values through their setters. Each field is back at its default by then, so a
// refused value leaves the default.
void RecyclingList::OnWake() {
  const int count = std::exchange(count_, 0);
  const float spacing = std::exchange(spacing_, 0.0f);
  SetCellSize(std::exchange(cellSize_, DefaultCellSize));
  SetSpacing(spacing);
  SetCount(count);
}

void RecyclingList::OnLateFrame() {
  const Ref<ScrollView> view = GetComponent<ScrollView>();
  const Ref<RectTransform> content = view ? view->Content : nullptr;
  if (!content || !content->ParentRect() || !template_) return;
  const Axis2D axis = AxisOf(*view);
  const auto [first, end] = EntriesInWindow(*content, axis);

  const bool wasStale = std::exchange(isStale_, false);
  for (auto entry = shown_.begin(); entry != shown_.end();) {
    const bool stays = !wasStale && entry->second && entry->first >= first && entry->first < end;
    if (!stays) spare_.push_back(entry->second);
    entry = stays ? std::next(entry) : shown_.erase(entry);
  }
  // A listener may change the list, or close it.
  for (int index = first; index < end && !isStale_ && IsActiveAndEnabled(); ++index) {
    if (shown_.contains(index)) continue;
    const Ref<SceneObject> cell = TakeCell(*content, axis, index);
    // Entered before the listeners run, so that CellOf finds the cell from within them.
    shown_[index] = cell;
    cell->SetActive(true);
    OnShowCell(cell, index);
  }
  // Done last, so that a cell reused in this frame is not switched off and on again.
  for (size_t i = 0; i < spare_.size(); ++i) {
    if (spare_[i]) spare_[i]->SetActive(false);
  }
}

DESCRIBE(RecyclingList) {
  using L = RecyclingList;
  // After the scroll view has moved the content.
  type.Inherits<Component>()
      .Requires<ScrollView>()
      .ExecutionOrder(1)
      .Field<&L::template_, &L::SetTemplate>("Template")
      .Field<&L::count_, &L::SetCount>("Count")
      .Field<&L::cellSize_, &L::SetCellSize>("CellSize")
      .Field<&L::spacing_, &L::SetSpacing>("Spacing")
      .Fields<&L::OnShowCell>()
      .Methods<&L::CellOf>();
}

}  // namespace engine
