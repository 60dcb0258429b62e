#pragma once
#include "engine/base/types/BindableEvent.h"
#include "engine/input/KeyCode.h"
#include "engine/ui/controls/Selectable.h"

namespace engine {

class Label;
struct Keystroke;

// What may be typed, and how it is shown.
DESCRIBED_ENUM(InputKind, Any, Integer, Decimal, Password);

// One line of text that is edited while it has the focus. Return and Escape end the editing. Dragging, or
// moving the caret with Shift, selects; Control with A, C, X and V selects all, copies, cuts and pastes. A password
// never reaches the clipboard.
class TextInput : public Selectable, public IDragHandler {
 public:
  // These four are authored, or set before the text.
  Ref<Label> Display;        // shows the text, without following tags; a long text scrolls with the caret
  Ref<Graphic> Placeholder;  // enabled while the text is empty
  InputKind Kind = InputKind::Any;
  int CharacterLimit = 0;  // 0: none

  // For each typed character, for each cut or paste and for code alike, when the text really changes. A listener may
  // set the text.
  BindableEvent<std::string> OnValueChanged;
  BindableEvent<std::string> OnSubmit;   // Return
  BindableEvent<std::string> OnEndEdit;  // whenever it loses the focus

  const std::string& GetText() const { return text_; }
  void SetText(std::string text);
  void SetTextWithoutNotice(std::string text);
  // The number of characters before the caret.
  int Caret() const { return static_cast<int>(caret_); }
  void SetCaret(int caret) { Select(caret, caret); }
  // The characters between the two, with the caret at `to`.
  void Select(int from, int to);
  std::string SelectedText() const;

  void OnPointerDown(const PointerEvent& event) override;
  DragStart OnDragPossible(const PointerEvent&) override { return DragStart::WithAnyMovement; }
  void OnDrag(const PointerEvent& event) override;
  void OnFocusChanged(bool focused) override;

 protected:
  void OnEnable() override;
  void OnFrame() override;

 private:
  size_t SelectionStart() const { return std::min(anchor_, caret_); }
  size_t SelectionEnd() const { return std::max(anchor_, caret_); }
  void MoveCaret(int to, bool selects) { Select(selects ? static_cast<int>(anchor_) : to, to); }
  std::optional<int> GapUnder(const PointerEvent& event) const;
  Rect PlaceOnScreen() const;

  bool Allows(const std::u32string& text, size_t place, char32_t typed) const;
  // In place of the selection, which stays when none of it is allowed.
  void Insert(std::u32string_view typed);
  // The selection, or without one the character on that side of the caret.
  void Erase(int side);
  void Commit(const std::u32string& text, size_t caret);
  void Follow(const Keystroke& stroke);
  void FollowShortcut(KeyCode key);

  void ShowText();
  void ShowMarks();
  void ShowMark(Ref<Graphic>& mark, const char* name, size_t from, size_t to, float alpha);

  std::string text_;

  size_t caret_ = 0;
  size_t anchor_ = 0;  // the selection's other end
  size_t firstShown_ = 0;
  float caretMovedAt_ = 0;
  Ref<Graphic> caretMark_, selectionMark_;

  DESCRIBED(TextInput)
};

}  // namespace engine
