#pragma once
#include "engine/ui/graphics/Graphic.h"
#include "engine/ui/text/TextBlock.h"

namespace engine {

// What becomes of text that does not fit the rect. Truncating always leaves the first line.
DESCRIBED_ENUM(TextOverflow, Overflow, Truncate);

// Text in a rect; Markup.h lists the tags. It wishes the size that the text needs.
class Label : public Graphic, public ILayoutSource {
 public:
  const std::string& GetText() const { return text_; }
  void SetText(std::string text) { ChangeText(text_, std::move(text)); }
  // Whether tags are followed, or shown.
  bool RichText() const { return richText_; }
  void SetRichText(bool rich) { ChangeText(richText_, rich); }

  // Without one of its own, the default font.
  Ref<Font> GetFont() const;
  void SetFont(Ref<Font> font) { ChangeText(font_, font); }
  float FontSize() const { return fontSize_; }
  void SetFontSize(float size);
  bool Bold() const { return bold_; }
  void SetBold(bool bold) { ChangeText(bold_, bold); }
  // In line heights.
  float LineSpacing() const { return lineSpacing_; }
  void SetLineSpacing(float spacing);

  Alignment GetAlignment() const { return alignment_; }
  void SetAlignment(Alignment alignment) { ChangeShape(alignment_, alignment); }
  bool Wraps() const { return wraps_; }
  void SetWraps(bool wraps) { ChangeText(wraps_, wraps); }
  TextOverflow Overflow() const { return overflow_; }
  void SetOverflow(TextOverflow overflow) { ChangeShape(overflow_, overflow); }

  // There is an outline while its width is above 0.
  float OutlineWidth() const { return outlineWidth_; }
  void SetOutlineWidth(float width);
  Color OutlineColor() const { return outlineColor_; }
  void SetOutlineColor(Color color) { ChangeShape(outlineColor_, color); }

  // Up to date at once, active or not: the width without wrapping, and the height at the rect's present width.
  float PreferredWidth();
  float PreferredHeight();
  // What any text would need in this label's style.
  Vector2 Measure(std::string_view text, float width = INFINITY) const;
  // Whether all of the text lies within the rect.
  bool Fits();
  // What the drawn lines cover, in the rect's space.
  Rect TextArea();
  // The lines that are drawn, without tags.
  std::vector<std::string> ShownLines();

  // For editing, in the rect's space: the gap before the letter of that index, with no width; and the nearest gap.
  Rect GapAt(size_t index);
  size_t GapNear(Vector2 point);

  // One that does not wrap insists on its width.
  SizeWish Wish(Axis2D axis) override;

 protected:
  void OnWake() override;
  void Build(Shape& shape, float pixelsPerUnit) override;

 private:
  static constexpr float DefaultFontSize = 24;

  // A line as it is drawn. `Origin` is the block's top, at the line's left end.
  struct PlacedLine : TextLine {
    Vector2 Origin;
  };

  template <class T>
  void ChangeText(T& field, T value) {
    if (field == value) return;
    field = std::move(value);
    letters_.reset();
    MarkShapeChanged();
    MarkLayoutDirty();
  }
  std::vector<Letter> Read(std::string_view text) const;
  TextBlock Set(std::span<const Letter> letters, float width) const;
  const TextBlock& Block();
  std::vector<PlacedLine> PlaceLines();
  void AddGlyphs(Shape& shape, std::span<const PlacedLine> lines, float pixelsPerUnit, float outline);

  std::string text_;
  bool richText_ = true;
  Ref<Font> font_;
  float fontSize_ = DefaultFontSize;
  bool bold_ = false;
  float lineSpacing_ = 1;
  Alignment alignment_ = Alignment::Center;
  bool wraps_ = true;
  TextOverflow overflow_ = TextOverflow::Overflow;
  float outlineWidth_ = 0;
  Color outlineColor_ = Color::Black;

  std::optional<std::vector<Letter>> letters_;  // none: all that follows is out of date
  float unwrappedWidth_ = 0;
  TextBlock block_;
  float blockWidth_ = 0;

  DESCRIBED(Label)
};

}  // namespace engine
