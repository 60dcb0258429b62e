#include "ui/framework/screen/ScrolledRows.h"

#include "engine/base/types/Describe.h"
#include "engine/ui/controls/ScrollView.h"

using namespace engine;

void ScrolledRows::OnWake() {
  wired_.OnEvent(GetComponentInParent<ScrollView>(Inactive::Include), &ScrollView::OnValueChanged,
                 On<&ScrolledRows::OnScrolled>(this));
}

void ScrolledRows::OnLateFrame() {
  if (isStale_) Begin();
}

ScrolledRows& ScrolledRows::Of(Transform& list) {
  const Ref<ScrolledRows> rows = list.GetComponent<ScrolledRows>();
  return rows ? *rows : *list.Owner().AddComponent<ScrolledRows>();
}

void ScrolledRows::Show(size_t count, size_t batch, std::function<void(SceneObject&, size_t)> fill) {
  count_ = count;
  batch_ = batch;
  fill_ = std::move(fill);
  isStale_ = true;
  if (IsActiveAndEnabled()) Begin();
}

void ScrolledRows::Begin() {
  isStale_ = false;
  // What the player has scrolled to stays in view.
  const Ref<ScrollView> view = GetComponentInParent<ScrollView>();
  const float passed = made_ > batch_ && view ? (1 - view->VerticalPosition()) * made_ : 0;
  Widgets::detail::FillRows(GetTransform(), nullptr, 0, nullptr);
  made_ = 0;
  AddUpTo(static_cast<size_t>(std::max(passed, 0.0f)) + batch_);
}

void ScrolledRows::AddUpTo(size_t end) {
  Transform& list = GetTransform();
  for (end = std::min(end, count_); made_ < end; ++made_) {
    Widgets::AddRow(list, list.GetChild(0).Owner(), [this](SceneObject& row) { fill_(row, made_); });
  }
}

void ScrolledRows::OnScrolled(Vector2 position) {
  const float rowsBelow = position.y * made_;
  if (!isStale_ && rowsBelow <= batch_ / 2) AddUpTo(made_ + batch_);
}

DESCRIBE(ScrolledRows) { type.Inherits<Component>(); }
