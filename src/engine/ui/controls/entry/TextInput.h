#pragma once
#include "engine/base/types/BindableEvent.h"
#include "engine/ui/controls/Selectable.h"

namespace engine {

class Label;
struct Keystroke;

// What may be typed, and how it is shown.
DESCRIBED_ENUM(InputKind, Any, Integer, Decimal, Password);

// One line of text that is edited while it has the focus. Return and Escape end the editing.
class TextInput : public Selectable {
 public:
  // These four are authored, or set before the text.
  Ref<Label> Display;        // shows the text, without following tags; a long text scrolls with the caret
  Ref<Graphic> Placeholder;  // enabled while the text is empty
  InputKind Kind = InputKind::Any;
  int CharacterLimit = 0;  // 0: none

  // For each typed character and for code alike, when the text really changes. A listener may set the text.
  BindableEvent<std::string> OnValueChanged;
  BindableEvent<std::string> OnSubmit;   // Return
  BindableEvent<std::string> OnEndEdit;  // whenever it loses the focus

  const std::string& GetText() const { return text_; }
  void SetText(std::string text);
  void SetTextWithoutNotice(std::string text);
  // The number of characters before the caret.
  int Caret() const { return static_cast<int>(caret_); }
  void SetCaret(int caret);

  void OnPointerDown(const PointerEvent& event) override;
  void OnFocusChanged(bool focused) override;

 protected:
  void OnEnable() override;
  void OnFrame() override;

 private:
  bool Allows(const std::u32string& text, char32_t typed) const;
  void Insert(char32_t typed);
  void Erase(size_t index);
  void Follow(const Keystroke& stroke);
  void ShowText();
  void ShowCaret();

  std::string text_;

  size_t caret_ = 0;
  size_t firstShown_ = 0;
  float caretMovedAt_ = 0;
  Ref<Graphic> caretMark_;

  DESCRIBED(TextInput)
};

}  // namespace engine
