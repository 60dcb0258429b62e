#include "engine/render/textures/Texture.h"

#include "engine/assets/Assets.h"
#include "engine/base/types/Describe.h"
#include "engine/render/BuiltIns.h"
#include "engine/render/textures/Sprite.h"
#include "engine/scene/Application.h"

namespace engine {

Ref<Texture> Texture::Create(Picture picture) {
  const Ref<Texture> texture = New<Texture>();
  texture->SetPixels(std::move(picture));
  return texture;
}

Ref<Texture> Texture::CreateStandIn() {
  const Ref<Texture> texture = New<Texture>();
  texture->Resize(64, 64);
  texture->Paint = {{.Color = Color::Black}, {.Shape = FigureShape::Checker, .Color = Color::Magenta, .Radius = 16}};
  return texture;
}

const Texture& Texture::SoftDot() {
  static Ref<Texture> dot;
  if (!dot) {
    dot = detail::NewBuiltIn<Texture>("SoftDot");
    dot->Resize(64, 64);
    // An alpha beyond 1 keeps the core solid.
    dot->Paint = {{FigureShape::Ellipse, Color::White.WithAlpha(1.5f), FigureGradient::Outwards}};
  }
  return *dot;
}

const Picture& Texture::Pixels() const {
  if (pixels_.IsEmpty()) {
    pixels_ = Picture(width_, height_, Paint.empty() ? Color::White : Color::Clear);
    for (const Figure& figure : Paint) figure.PaintOn(pixels_);
  }
  return pixels_;
}

void Texture::SetPixels(Picture picture) {
  if (Resize(picture.Width(), picture.Height())) pixels_ = std::move(picture);
}

Picture& Texture::EditPixels() {
  Pixels();
  ++version_;
  return pixels_;
}

bool Texture::Resize(int width, int height) {
  if (std::min(width, height) < 1 || std::max(width, height) > Picture::LongestSide) {
    Log::Error("The texture \"{0}\" cannot measure {1} x {2} pixels", Name, width, height);
    return false;
  }
  width_ = width;
  height_ = height;
  pixels_ = {};
  ++version_;
  return true;
}

Ref<Sprite> Texture::WholeSprite() {
  if (!sprite_) {
    sprite_ = Sprite::Create(this, {}, Pivot);
    sprite_->Name = Name;
    sprite_->Border = Border;
    sprite_->PixelsPerUnit = PixelsPerUnit;
    sprite_->OnLoaded();
  }
  return sprite_;
}

void Texture::OnLoaded() {
  if (pixels_.IsEmpty()) Resize(std::exchange(width_, 4), std::exchange(height_, 4));
}

Ref<Object> Texture::Part(std::string_view name, const TypeInfo& type) {
  return (name.empty() || name == Name) && TypeOf<Sprite>().Is(type) ? WholeSprite() : nullptr;
}

void Texture::OnDestroy() {
  if (sprite_) sprite_->Destroy();
}

AT_STAGE(AddPictureLoaders, Stage::Engine) {
  for (const char* ending : {".png", ".jpg", ".jpeg"}) {
    Assets::AddLoader(ending, [](std::string bytes) -> Ref<Asset> {
      try {
        return Texture::Create(Picture::Decode(bytes));
      } catch (const std::exception& error) {
        throw Assets::Replaced(error.what(), Texture::CreateStandIn());
      }
    });
  }
}

DESCRIBE(Texture) {
  type.Inherits<Asset>()
      .Field<&Texture::width_, &Texture::SetWidth>("Width")
      .Field<&Texture::height_, &Texture::SetHeight>("Height")
      .Fields<&Texture::Filter, &Texture::Wrap, &Texture::Paint, &Texture::Pivot, &Texture::Border,
              &Texture::PixelsPerUnit>()
      .Methods<&Texture::WholeSprite>();
}

}  // namespace engine
