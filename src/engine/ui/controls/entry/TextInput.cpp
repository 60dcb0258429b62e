#include "engine/ui/controls/entry/TextInput.h"

#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"
#include "engine/input/Clipboard.h"
#include "engine/input/Input.h"
#include "engine/input/InputMethod.h"
#include "engine/render/text/Font.h"
#include "engine/ui/ScreenPoints.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/pointer/PointerDispatcher.h"
#include "engine/ui/text/Label.h"

namespace engine {
namespace {

constexpr float CaretWidth = 2;
constexpr float BlinkSeconds = 1;
constexpr float SelectionAlpha = 0.3f;
constexpr int AtEnd = INT32_MAX;

}  // namespace

void TextInput::SetTextWithoutNotice(std::string text) {
  const bool caretAtEnd = caret_ >= Text::Length(text_);
  text_ = CharacterLimit > 0 ? Text::Substring(text, 0, CharacterLimit) : std::move(text);
  SetCaret(caretAtEnd ? AtEnd : Caret());
}

void TextInput::SetText(std::string text) {
  const std::string former = text_;
  SetTextWithoutNotice(std::move(text));
  if (text_ != former) OnValueChanged(text_);
}

void TextInput::Select(int from, int to) {
  const int length = static_cast<int>(Text::Length(text_));
  anchor_ = Clamp(from, 0, length);
  caret_ = Clamp(to, 0, length);
  caretMovedAt_ = Time::RealNow();
  ShowText();
}

std::string TextInput::SelectedText() const {
  return Text::Substring(text_, SelectionStart(), SelectionEnd() - SelectionStart());
}

bool TextInput::Allows(const std::u32string& text, size_t place, char32_t typed) const {
  if (typed < ' ' || typed == 0x7F || (CharacterLimit > 0 && std::ssize(text) >= CharacterLimit)) return false;
  if (Kind != InputKind::Integer && Kind != InputKind::Decimal) return true;
  if (place == 0 && text.starts_with('-')) return false;
  if (typed == '.') return Kind == InputKind::Decimal && text.find('.') == text.npos;
  return (typed >= '0' && typed <= '9') || (typed == '-' && place == 0);
}

void TextInput::Insert(std::u32string_view typed) {
  size_t place = SelectionStart();
  std::u32string text = Text::Decode(text_).erase(place, SelectionEnd() - place);
  for (const char32_t character : typed) {
    if (Allows(text, place, character)) text.insert(place++, 1, character);
  }
  if (place > SelectionStart()) Commit(text, place);
}

void TextInput::Erase(int side) {
  if (anchor_ == caret_) MoveCaret(Caret() + side, true);
  Commit(Text::Decode(text_).erase(SelectionStart(), SelectionEnd() - SelectionStart()), SelectionStart());
}

void TextInput::Commit(const std::u32string& text, size_t caret) {
  const std::string former = std::exchange(text_, Text::Encode(text));
  SetCaret(static_cast<int>(caret));
  if (text_ != former) OnValueChanged(text_);
}

void TextInput::Follow(const Keystroke& stroke) {
  // In some layouts a shortcut types its letter too.
  for (const char32_t typed : Text::Decode(stroke.Control ? "" : stroke.Text)) {
    if (IsUsable()) Insert({&typed, 1});
  }
  if (stroke.Control) FollowShortcut(stroke.Key);

  const bool leavesSelection = anchor_ != caret_ && !stroke.Shift;
  switch (stroke.Key) {
    case KeyCode::Backspace:
      return Erase(-1);
    case KeyCode::Delete:
      return Erase(1);
    case KeyCode::LeftArrow:
      return MoveCaret(leavesSelection ? static_cast<int>(SelectionStart()) : Caret() - 1, stroke.Shift);
    case KeyCode::RightArrow:
      return MoveCaret(leavesSelection ? static_cast<int>(SelectionEnd()) : Caret() + 1, stroke.Shift);
    case KeyCode::Home:
      return MoveCaret(0, stroke.Shift);
    case KeyCode::End:
      return MoveCaret(AtEnd, stroke.Shift);
    case KeyCode::Return:
    case KeyCode::KeypadEnter:
      SetFocused(false);
      return OnSubmit(text_);
    case KeyCode::Escape:
      return SetFocused(false);
    default:
      return;
  }
}

void TextInput::FollowShortcut(KeyCode key) {
  if (key == KeyCode::A) return Select(0, AtEnd);
  if (key == KeyCode::V) return Insert(Text::Decode(Clipboard::GetText()));
  if ((key != KeyCode::C && key != KeyCode::X) || anchor_ == caret_ || Kind == InputKind::Password) return;
  Clipboard::SetText(SelectedText());
  if (key == KeyCode::X) Erase(0);
}

void TextInput::ShowText() {
  if (Placeholder) Placeholder->SetEnabled(text_.empty());
  if (!Display) return;
  std::u32string text = Text::Decode(text_);
  if (Kind == InputKind::Password) text.assign(text.size(), '*');

  // The window onto the text moves only when the caret leaves it, or when there is room again at its end.
  const auto firstThatFitsUpTo = [&](size_t end) {
    float room = Display->GetRectTransform().Size().x - CaretWidth;
    while (end > 0 && (room -= Display->GetFont()->Advance(text[end - 1], Display->FontSize())) >= 0) --end;
    return end;
  };
  firstShown_ =
      IsFocused() ? Clamp(firstShown_, firstThatFitsUpTo(caret_), std::min(caret_, firstThatFitsUpTo(text.size()))) : 0;
  Display->SetRichText(false);
  Display->SetWraps(false);
  Display->SetOverflow(TextOverflow::Truncate);
  Display->SetText(Text::Encode(text.substr(firstShown_)));
}

void TextInput::ShowMarks() {
  if (!Display) return;
  const bool selects = anchor_ != caret_;
  const bool isLit = Repeat(Time::RealNow() - caretMovedAt_, BlinkSeconds) < BlinkSeconds / 2;
  ShowMark(caretMark_, "Caret", caret_, caret_, isLit && !selects ? 1 : 0);
  ShowMark(selectionMark_, "Selection", SelectionStart(), SelectionEnd(), selects ? SelectionAlpha : 0);
}

void TextInput::ShowMark(Ref<Graphic>& mark, const char* name, size_t from, size_t to, float alpha) {
  if (!mark) {
    mark = SceneObject::Create(name, Display->GetTransform())->AddComponent<Image>();
    mark->TakesPointer = false;
  }
  const auto gapAt = [this](size_t index) { return Display->GapAt(std::max(index, firstShown_) - firstShown_); };
  const Rect left = gapAt(from), right = gapAt(to);
  mark->GetRectTransform().SetSize({std::max(right.x - left.x, CaretWidth), left.Height});
  mark->GetTransform().SetLocalPosition({(left.x + right.x) / 2, left.Center().y, 0});
  mark->SetColor(Display->GetColor());
  mark->SetRendererAlpha(alpha);
}

std::optional<int> TextInput::GapUnder(const PointerEvent& event) const {
  if (!Takes(event) || !Display) return std::nullopt;
  RectTransform& rect = Display->GetRectTransform();
  const Optional<Vector2> point = ScreenPoints::ToLocal(rect, event.Position, event.EventCamera);
  if (!point) return std::nullopt;
  // A drag beyond an end brings the next character into view.
  const int beyond = event.Dragging ? (point->x > rect.GetRect().Max().x) - (point->x < rect.GetRect().x) : 0;
  return static_cast<int>(firstShown_ + Display->GapNear(*point)) + beyond;
}

void TextInput::OnPointerDown(const PointerEvent& event) {
  const std::optional<int> gap = GapUnder(event);
  const bool selects = IsFocused() && Input::Shift();
  const size_t firstShown = firstShown_;
  Selectable::OnPointerDown(event);
  if (!gap) return;
  // Taking the focus scrolls to the end, but the text shall stay under the pointer.
  firstShown_ = firstShown;
  MoveCaret(*gap, selects);
}

void TextInput::OnDrag(const PointerEvent& event) {
  if (const std::optional<int> gap = GapUnder(event); gap && IsFocused()) MoveCaret(*gap, true);
}

void TextInput::OnFocusChanged(bool focused) {
  Selectable::OnFocusChanged(focused);
  SetCaret(AtEnd);
  if (focused) return;
  for (Ref<Graphic>* mark : {&caretMark_, &selectionMark_}) {
    if (*mark) std::exchange(*mark, nullptr)->Owner().Destroy();
  }
  OnEndEdit(text_);
}

void TextInput::OnEnable() {
  Selectable::OnEnable();
  ShowText();
}

Rect TextInput::PlaceOnScreen() const {
  const Ref<Canvas> canvas = Canvas::Of(*this);
  const std::array<Vector3, 4> corners = GetRectTransform().WorldCorners();
  const auto pixelOf = [&](Vector3 corner) {
    return ScreenPoints::FromWorld(corner, canvas ? canvas->EventCamera() : nullptr);
  };
  const Vector2 low = pixelOf(corners[0]), high = pixelOf(corners[2]);
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

void TextInput::OnFrame() {
  const auto isEditing = [this] { return IsFocused() && IsUsable() && PointerDispatcher::IsDispatching(); };
  for (const Keystroke& stroke : Input::Keystrokes()) {
    if (isEditing()) Follow(stroke);
  }
  if (isEditing()) InputMethod::Serve(PlaceOnScreen());
  if (IsActiveAndEnabled() && IsFocused()) ShowMarks();
}

DESCRIBE(TextInput) {
  using T = TextInput;
  type.Inherits<Selectable>()
      .Field<&T::text_, &T::SetText>("Text")
      .Fields<&T::Display, &T::Placeholder, &T::Kind, &T::CharacterLimit, &T::OnValueChanged, &T::OnSubmit,
              &T::OnEndEdit>()
      .Property<&T::Caret, &T::SetCaret>()
      .Properties<&T::SelectedText>()
      .Methods<&T::SetText, &T::SetTextWithoutNotice, &T::Select>();
}

}  // namespace engine
