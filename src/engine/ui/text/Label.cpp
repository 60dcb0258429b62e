#include "engine/ui/text/Label.h"

#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"
#include "engine/render/text/Font.h"
#include "engine/scene/ComponentChecks.h"

namespace engine {
namespace {

constexpr int LargestGlyph = 256;  // pixels; larger letters are stretched
constexpr float Slant = 0.2f;
constexpr float Slack = 0.01f;

}  // namespace

Ref<Font> Label::GetFont() const { return font_ ? font_ : Font::Default(); }

void Label::SetFontSize(float size) {
  if (Accepts(*this, std::isfinite(size) && size > 0, "font size")) ChangeText(fontSize_, size);
}

void Label::SetLineSpacing(float spacing) {
  if (Accepts(*this, IsSize(spacing), "line spacing")) ChangeText(lineSpacing_, spacing);
}

void Label::SetOutlineWidth(float width) {
  if (Accepts(*this, IsSize(width), "outline width")) ChangeShape(outlineWidth_, width);
}

std::vector<Letter> Label::Read(std::string_view text) const {
  return (richText_ ? ReadMarkup : ReadPlain)(text, {fontSize_, bold_});
}

TextBlock Label::Set(std::span<const Letter> letters, float width) const {
  return TextBlock::Set(letters, *GetFont(), {width, fontSize_, lineSpacing_});
}

const TextBlock& Label::Block() {
  if (!letters_) {
    letters_ = Read(text_);
    block_ = Set(*letters_, blockWidth_ = INFINITY);
    unwrappedWidth_ = block_.Size().x;
  }
  const float room = GetRectTransform().Size().x;
  const float width = wraps_ && room + Slack < unwrappedWidth_ ? room : INFINITY;
  if (std::exchange(blockWidth_, width) != width) block_ = Set(*letters_, width);
  return block_;
}

float Label::PreferredWidth() {
  Block();
  return unwrappedWidth_;
}

float Label::PreferredHeight() { return Block().Size().y; }
Vector2 Label::Measure(std::string_view text, float width) const { return Set(Read(text), width).Size(); }

SizeWish Label::Wish(Axis2D axis) {
  if (axis == Axis2D::Vertical) return {0, PreferredHeight()};
  return {wraps_ ? 0 : PreferredWidth(), PreferredWidth()};
}

bool Label::Fits() {
  const Vector2 spare = GetRectTransform().Size() - Block().Size();
  return std::min(spare.x, spare.y) >= -Slack;
}

Rect Label::TextArea() {
  const std::vector<PlacedLine> lines = PlaceLines();
  const PlacedLine& widest = *std::ranges::max_element(lines, {}, &PlacedLine::Width);
  return {widest.Origin.x, widest.Origin.y - lines.back().Bottom, widest.Width, lines.back().Bottom};
}

std::vector<Label::PlacedLine> Label::PlaceLines() {
  const TextBlock& block = Block();
  const Rect rect = GetRectTransform().GetRect();
  const bool truncates = overflow_ == TextOverflow::Truncate;
  std::vector<PlacedLine> lines;
  for (TextLine line : block.Lines) {
    if (truncates && !lines.empty() && line.Bottom > rect.Height + Slack) break;
    if (truncates && line.Width > rect.Width + Slack) {
      line.Width = 0;
      for (line.End = line.Begin; line.Width + block.Advances[line.End] <= rect.Width; ++line.End)
        line.Width += block.Advances[line.End];
    }
    lines.push_back({line});
  }
  const Vector2 side = PointOf(alignment_);
  const float top = rect.Max().y - (rect.Height - lines.back().Bottom) * (1 - side.y);
  for (PlacedLine& line : lines) line.Origin = {rect.x + (rect.Width - line.Width) * side.x, top};
  return lines;
}

std::vector<std::string> Label::ShownLines() {
  std::vector<std::string> texts;
  for (const PlacedLine& line : PlaceLines()) {
    std::string& text = texts.emplace_back();
    for (size_t i = line.Begin; i < line.End; ++i) Text::Append(text, (*letters_)[i].Character);
    text.erase(text.find_last_not_of(" \r\n") + 1);
  }
  return texts;
}

Rect Label::GapAt(size_t index) {
  const std::vector<PlacedLine> lines = PlaceLines();
  const PlacedLine& line = *std::find_if(lines.begin(), lines.end() - 1, [&](auto& one) { return index < one.End; });
  float x = line.Origin.x;
  for (size_t i = line.Begin; i < std::min(index, line.End); ++i) x += block_.Advances[i];
  return {x, line.Origin.y - line.Bottom, 0, line.Bottom - line.Top};
}

size_t Label::GapNear(Vector2 point) {
  const std::vector<PlacedLine> lines = PlaceLines();
  const PlacedLine& line =
      *std::find_if(lines.begin(), lines.end() - 1, [&](auto& one) { return point.y > one.Origin.y - one.Bottom; });
  const size_t last = &line == &lines.back() || line.End == line.Begin ? line.End : line.End - 1;
  size_t index = line.Begin;
  for (float x = line.Origin.x; index < last && x + block_.Advances[index] / 2 < point.x; ++index)
    x += block_.Advances[index];
  return index;
}

void Label::AddGlyphs(Shape& shape, std::span<const PlacedLine> lines, float pixelsPerUnit, float outline) {
  Font& font = *GetFont();
  const auto onPixel = [&](float value) { return std::round(value * pixelsPerUnit) / pixelsPerUnit; };
  for (const PlacedLine& line : lines) {
    const float baseline = onPixel(line.Origin.y - line.Baseline);
    float pen = line.Origin.x;
    for (size_t i = line.Begin; i < line.End; pen += block_.Advances[i++]) {
      const auto& [character, style] = (*letters_)[i];
      if (character <= ' ') continue;
      const int pixels = Clamp(RoundHalfUp(style.Size * pixelsPerUnit), 1, LargestGlyph);
      const float unit = style.Size / pixels;
      const Glyph glyph = font.GetGlyph(character, {pixels, style.Bold, outline / unit});
      if (!glyph.Page) continue;

      Color color = outline > 0 ? outlineColor_ : style.Color.value_or(GetColor().WithAlpha(1));
      color.a *= Alpha();
      const Rect area{onPixel(pen) + glyph.Area.x * unit, baseline + glyph.Area.y * unit, glyph.Area.Width * unit,
                      glyph.Area.Height * unit};
      Triangles& triangles = shape.With(glyph.Page);
      triangles.AddRect(area, glyph.Uv, color);
      if (!style.Italic) continue;
      for (Vertex& vertex : std::span(triangles.Vertices).last(4))
        vertex.Position.x += (vertex.Position.y - baseline) * Slant;
    }
  }
}

void Label::OnWake() {
  Graphic::OnWake();
  SetFontSize(std::exchange(fontSize_, DefaultFontSize));
  SetLineSpacing(std::exchange(lineSpacing_, 1.0f));
  SetOutlineWidth(std::exchange(outlineWidth_, 0.0f));
}

void Label::Build(Shape& shape, float pixelsPerUnit) {
  const std::vector<PlacedLine> lines = PlaceLines();
  if (outlineWidth_ > 0) AddGlyphs(shape, lines, pixelsPerUnit, outlineWidth_);
  AddGlyphs(shape, lines, pixelsPerUnit, 0);
}

DESCRIBE(Label) {
  using L = Label;
  type.Inherits<Graphic>()
      .Field<&L::text_, &L::SetText>("Text")
      .Field<&L::richText_, &L::SetRichText>("RichText")
      .Field<&L::font_, &L::SetFont>("Font")
      .Field<&L::fontSize_, &L::SetFontSize>("FontSize")
      .Field<&L::bold_, &L::SetBold>("Bold")
      .Field<&L::lineSpacing_, &L::SetLineSpacing>("LineSpacing")
      .Field<&L::alignment_, &L::SetAlignment>("Alignment")
      .Field<&L::wraps_, &L::SetWraps>("Wraps")
      .Field<&L::overflow_, &L::SetOverflow>("Overflow")
      .Field<&L::outlineWidth_, &L::SetOutlineWidth>("OutlineWidth")
      .Field<&L::outlineColor_, &L::SetOutlineColor>("OutlineColor")
      .Properties<&L::PreferredWidth, &L::PreferredHeight>()
      .Methods<&L::SetText, &L::ShownLines, &L::Measure>()
      .Defaults({INFINITY});
}

}  // namespace engine
