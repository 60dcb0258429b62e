#pragma once
#include <vector>

#include "engine/base/math/Color.h"
#include "engine/base/math/Shapes.h"

namespace engine {

class Picture;

DESCRIBED_ENUM(FigureShape, Rectangle, Ellipse, Diamond, Triangle, Checker, Polygon, Glyph, Text);
// From the figure's Color to its To.
DESCRIBED_ENUM(FigureGradient, Flat, Upwards, Rightwards, Outwards);

// One coat of a picture that is written as text. Lengths are in pixels.
struct Figure {
  FigureShape Shape = FigureShape::Rectangle;
  engine::Color Color = engine::Color::White;
  FigureGradient Gradient = FigureGradient::Flat;
  engine::Color To = engine::Color::Clear;
  Rect Area{0, 0, 1, 1};        // in fractions of the picture, from its bottom left corner
  float Angle = 0;              // degrees, clockwise; at 0 a triangle points up
  float Radius = 0;             // of a rectangle's corners; a checker's cell
  float Stroke = 0;             // above 0: only a rim of that width
  std::vector<Vector2> Points;  // a polygon's corners, in fractions of the area
  std::string Glyph;            // its name in the icon font, such as "sword", or the text; neither takes a stroke

  void PaintOn(Picture& picture) const;

  DESCRIBED(Figure)
};

}  // namespace engine
