#include "engine/ui/controls/entry/Dropdown.h"

#include "engine/base/types/Describe.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/canvas/RectMask.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/ScrollView.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/layout/LayoutItem.h"
#include "engine/ui/pointer/PointerRaycaster.h"
#include "engine/ui/text/Label.h"

namespace engine {
namespace {

constexpr int PopupOrder = 30000;
constexpr float BlockerSize = 100000;
constexpr float TextMargin = 12;
constexpr float ChosenRowShade = 0.25f;  // towards the text's colour

// Hangs from its top edge.
RectTransform& AddRect(std::string_view name, Transform& parent, Anchors anchors, Vector2 sizeDelta) {
  RectTransform& rect = *SceneObject::Create(name, parent)->AddComponent<RectTransform>();
  rect.SetAnchors(anchors);
  rect.SetPivot({0.5f, 1});
  rect.SetSizeDelta(sizeDelta);
  return rect;
}

constexpr Anchors AlongTop{{0, 1}, {1, 1}};
constexpr Anchors AlongBottom{{0, 0}, {1, 0}};

}  // namespace

void Dropdown::SetOptions(std::vector<std::string> options) {
  Close();
  options_ = std::move(options);
  SetIndexWithoutNotice(index_);
}

void Dropdown::AddOption(std::string option) {
  options_.push_back(std::move(option));
  SetOptions(std::move(options_));
}

void Dropdown::SetIndexWithoutNotice(int index) {
  index_ = std::max(std::min(index, static_cast<int>(options_.size()) - 1), 0);
  if (Caption) Caption->SetText(ChosenText());
}

void Dropdown::SetIndex(int index) {
  const int former = index_;
  SetIndexWithoutNotice(index);
  if (index_ != former) OnValueChanged(index_);
}

std::string Dropdown::ChosenText() const { return size_t(index_) < options_.size() ? options_[index_] : std::string(); }

void Dropdown::Open() {
  const Ref<Canvas> around = Canvas::Of(*this);
  if (popup_ || options_.empty() || !around || !IsActiveAndEnabled()) return;
  popup_ = AddRect("Popup", GetTransform(), Anchors::Stretch, {}).Owner();
  popup_->AddComponent<LayoutItem>()->SetIgnored(true);
  popup_->AddComponent<PointerRaycaster>();
  const Ref<Canvas> canvas = popup_->AddComponent<Canvas>();
  canvas->SetOverridesSorting(true);
  canvas->SortingOrder = PopupOrder;
  for (const Ref<Canvas>& outer : GetComponentsInParent<Canvas>())
    canvas->SortingLayer = std::max(canvas->SortingLayer, outer->SortingLayer);

  RectTransform& blocker = AddRect("Blocker", popup_->GetTransform(), {}, Vector2::One * BlockerSize);
  blocker.SetPivot({0.5f, 0.5f});
  blocker.Owner().AddComponent<Image>()->SetKind(ImageKind::Empty);
  blocker.Owner().AddComponent<Button>()->OnClick.Add(On<&Dropdown::Close>(this));
  // A drag beside the list shall not scroll what the drop-down lies in.
  blocker.Owner().AddComponent<ScrollView>();
  AddList(popup_->GetTransform(), around->Root().GetRectTransform());
}

void Dropdown::AddList(Transform& popup, RectTransform& screen) {
  const float rowHeight = GetRectTransform().Size().y;
  const int count = static_cast<int>(options_.size()), rows = Clamp(MostRows, 1, count);
  RectTransform& list = AddRect("List", popup, AlongBottom, {0, rows * rowHeight});
  const float belowScreen = screen.GetRect().y - screen.GetTransform().InverseTransformPoint(list.WorldCorners()[0]).y;
  if (belowScreen > 0) list.SetAnchoredPosition({0, (rows + 1) * rowHeight});

  RectTransform& content = AddRect("Rows", list.GetTransform(), AlongTop, {0, count * rowHeight});
  content.SetAnchoredPosition({0, Clamp(index_ - rows / 2, 0, count - rows) * rowHeight});
  for (int index = 0; index < count; ++index) AddRow(content.GetTransform(), index);
  list.Owner().AddComponent<RectMask>();
  const Ref<ScrollView> view = list.Owner().AddComponent<ScrollView>();
  view->Content = content;
  view->Ends = ScrollEnds::Clamped;
}

void Dropdown::AddRow(Transform& content, int index) {
  const float height = GetRectTransform().Size().y;
  RectTransform& row = AddRect(ToString(index), content, AlongTop, {0, height});
  row.SetAnchoredPosition({0, -index * height});

  Label& label =
      *AddRect("Text", row.GetTransform(), Anchors::Stretch, {-2 * TextMargin, 0}).Owner().AddComponent<Label>();
  label.SetText(options_[index]);
  label.SetWraps(false);
  label.SetOverflow(TextOverflow::Truncate);
  label.SetColor(Caption ? Caption->GetColor() : Color::Black);
  if (Caption) {
    label.SetFont(Caption->GetFont());
    label.SetFontSize(Caption->FontSize());
    label.SetAlignment(Caption->GetAlignment());
  }

  const Color ground = TargetGraphic() ? TargetGraphic()->GetColor() : Color::White;
  row.Owner().AddComponent<Image>()->SetColor(
      Lerp(ground, label.GetColor(), index == index_ ? ChosenRowShade : 0).WithAlpha(1));
  row.Owner().AddComponent<Button>()->OnClick.Add({this, [this, index] {
                                                     Close();
                                                     if (IsUsable()) SetIndex(index);
                                                   }});
}

void Dropdown::Close() {
  if (!popup_) return;
  popup_->SetActive(false);
  std::exchange(popup_, nullptr)->Destroy();
}

void Dropdown::OnPointerClick(const PointerEvent& event) {
  if (Takes(event)) Open();
}

void Dropdown::OnEnable() {
  Selectable::OnEnable();
  SetIndexWithoutNotice(index_);
}

void Dropdown::OnDisable() {
  Selectable::OnDisable();
  Close();
}

DESCRIBE(Dropdown) {
  using D = Dropdown;
  type.Inherits<Selectable>()
      .Field<&D::options_, &D::SetOptions>("Options")
      .Field<&D::index_, &D::SetIndex>("Index")
      .Fields<&D::Caption, &D::MostRows, &D::OnValueChanged>()
      .Properties<&D::ChosenText, &D::IsOpen>()
      .Methods<&D::AddOption, &D::ClearOptions, &D::SetIndex, &D::SetIndexWithoutNotice, &D::Open, &D::Close>();
}

}  // namespace engine
