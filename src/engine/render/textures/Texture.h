#pragma once
#include "engine/assets/Asset.h"
#include "engine/render/textures/Figure.h"
#include "engine/render/textures/Picture.h"

namespace engine {

class Sprite;

DESCRIBED_ENUM(TextureFilter, Point, Bilinear, Trilinear);
DESCRIBED_ENUM(TextureWrap, Clamp, Repeat);

// A picture that can be drawn; uv (0, 0) is its bottom left corner. It comes from a .png or .jpg file, from code, or
// from text. In each case a Sprite field may name it too. "Panel.png.asset":
//
//   Class: Texture
//   Width: 48
//   Height: 48
//   Border: [16, 16, 16, 16]
//   Paint: [{Color: "#223", Radius: 12}, {Color: "#6CF", Radius: 12, Stroke: 2}]
class Texture : public Asset {
 public:
  TextureFilter Filter = TextureFilter::Trilinear;
  TextureWrap Wrap = TextureWrap::Clamp;
  std::vector<Figure> Paint;  // bottom coat first; white without any
  // What the sprite of the whole texture begins with.
  Vector2 Pivot{0.5f, 0.5f};
  Vector4 Border;
  float PixelsPerUnit = 100;

  static Ref<Texture> Create(Picture picture);
  // A glaring checker, for a picture that could not be had.
  static Ref<Texture> CreateStandIn();
  // A white disc that fades towards its rim, shared by everyone.
  static const Texture& SoftDot();

  int Width() const { return width_; }
  int Height() const { return height_; }
  Vector2 Size() const { return {static_cast<float>(width_), static_cast<float>(height_)}; }
  // Drops what it shows. A size that is none is reported, and changes nothing.
  bool Resize(int width, int height);
  const Picture& Pixels() const;
  void SetPixels(Picture picture);
  // For changes in place that keep the size.
  Picture& EditPixels();
  // Differs whenever the pixels may have changed.
  uint32_t Version() const { return version_; }
  // What it shows now.
  virtual Picture Read() const { return Pixels(); }

  Ref<Sprite> WholeSprite();

  void OnLoaded() override;
  Ref<Object> Part(std::string_view name, const TypeInfo& type) override;

 protected:
  void OnDestroy() override;

 private:
  void SetWidth(int width) { Resize(width, height_); }
  void SetHeight(int height) { Resize(width_, height); }

  int width_ = 4, height_ = 4;
  mutable Picture pixels_;  // painted when first needed
  uint32_t version_ = 1;
  Ref<Sprite> sprite_;

  DESCRIBED(Texture)
};

}  // namespace engine
