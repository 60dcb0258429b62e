#include "engine/ui/controls/entry/TextInput.h"

#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"
#include "engine/input/Input.h"
#include "engine/render/text/Font.h"
#include "engine/ui/ScreenPoints.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/pointer/PointerDispatcher.h"
#include "engine/ui/text/Label.h"

namespace engine {
namespace {

constexpr float CaretWidth = 2;
constexpr float BlinkSeconds = 1;

}  // namespace

void TextInput::SetTextWithoutNotice(std::string text) {
  const bool caretAtEnd = caret_ >= Text::Length(text_);
  text_ = CharacterLimit > 0 ? Text::Substring(text, 0, CharacterLimit) : std::move(text);
  SetCaret(caretAtEnd ? INT32_MAX : Caret());
}

void TextInput::SetText(std::string text) {
  const std::string former = text_;
  SetTextWithoutNotice(std::move(text));
  if (text_ != former) OnValueChanged(text_);
}

void TextInput::SetCaret(int caret) {
  caret_ = Clamp(caret, 0, static_cast<int>(Text::Length(text_)));
  caretMovedAt_ = Time::RealNow();
  ShowText();
}

bool TextInput::Allows(const std::u32string& text, char32_t typed) const {
  if (typed < ' ' || typed == 0x7F || (CharacterLimit > 0 && std::ssize(text) >= CharacterLimit)) return false;
  if (Kind != InputKind::Integer && Kind != InputKind::Decimal) return true;
  if (caret_ == 0 && text.starts_with('-')) return false;
  if (typed == '.') return Kind == InputKind::Decimal && text.find('.') == text.npos;
  return (typed >= '0' && typed <= '9') || (typed == '-' && caret_ == 0);
}

void TextInput::Insert(char32_t typed) {
  std::u32string text = Text::Decode(text_);
  if (!Allows(text, typed)) return;
  text_ = Text::Encode(text.insert(caret_, 1, typed));
  SetCaret(Caret() + 1);
  OnValueChanged(text_);
}

void TextInput::Erase(size_t index) {
  std::u32string text = Text::Decode(text_);
  if (index >= text.size()) return;
  text_ = Text::Encode(text.erase(index, 1));
  SetCaret(static_cast<int>(index));
  OnValueChanged(text_);
}

void TextInput::Follow(const Keystroke& stroke) {
  for (const char32_t typed : Text::Decode(stroke.Text)) {
    if (IsUsable()) Insert(typed);
  }
  switch (stroke.Key) {
    case KeyCode::Backspace:
      return Erase(caret_ - 1);
    case KeyCode::Delete:
      return Erase(caret_);
    case KeyCode::LeftArrow:
      return SetCaret(Caret() - 1);
    case KeyCode::RightArrow:
      return SetCaret(Caret() + 1);
    case KeyCode::Home:
      return SetCaret(0);
    case KeyCode::End:
      return SetCaret(INT32_MAX);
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

void TextInput::ShowCaret() {
  if (!Display) return;
  if (!caretMark_) {
    caretMark_ = SceneObject::Create("Caret", Display->GetTransform())->AddComponent<Image>();
    caretMark_->TakesPointer = false;
  }
  const Rect gap = Display->GapAt(caret_ - firstShown_);
  caretMark_->GetRectTransform().SetSize({CaretWidth, gap.Height});
  caretMark_->GetTransform().SetLocalPosition({gap.x, gap.Center().y, 0});
  caretMark_->SetColor(Display->GetColor());
  caretMark_->SetRendererAlpha(Repeat(Time::RealNow() - caretMovedAt_, BlinkSeconds) < BlinkSeconds / 2);
}

void TextInput::OnPointerDown(const PointerEvent& event) {
  const bool aims = Takes(event) && Display;
  const Optional<Vector2> point =
      aims ? ScreenPoints::ToLocal(Display->GetRectTransform(), event.Position, event.EventCamera) : std::nullopt;
  const size_t gap = point ? firstShown_ + Display->GapNear(*point) : 0;
  Selectable::OnPointerDown(event);
  if (point) SetCaret(static_cast<int>(gap));
}

void TextInput::OnFocusChanged(bool focused) {
  Selectable::OnFocusChanged(focused);
  SetCaret(INT32_MAX);
  if (focused) return;
  if (caretMark_) std::exchange(caretMark_, nullptr)->Owner().Destroy();
  OnEndEdit(text_);
}

void TextInput::OnEnable() {
  Selectable::OnEnable();
  ShowText();
}

void TextInput::OnFrame() {
  const auto isEditing = [this] { return IsFocused() && IsUsable() && PointerDispatcher::IsDispatching(); };
  for (const Keystroke& stroke : Input::Keystrokes()) {
    if (isEditing()) Follow(stroke);
  }
  if (IsActiveAndEnabled() && IsFocused()) ShowCaret();
}

DESCRIBE(TextInput) {
  using T = TextInput;
  type.Inherits<Selectable>()
      .Field<&T::text_, &T::SetText>("Text")
      .Fields<&T::Display, &T::Placeholder, &T::Kind, &T::CharacterLimit, &T::OnValueChanged, &T::OnSubmit,
              &T::OnEndEdit>()
      .Property<&T::Caret, &T::SetCaret>()
      .Methods<&T::SetText, &T::SetTextWithoutNotice>();
}

}  // namespace engine
