#pragma once
#include "engine/ui/graphics/Image.h"

namespace engine {
class Shader;
}

// Makes its object's text or image glow.
class UIOutlighting : public engine::Component {
 public:
  engine::Ref<engine::Shader> _shader;  // without one, "UI/Custom/TextOutlighting"
  engine::Color _color = engine::Color::White;
  float _intensity = 1;

  // When it starts; call it again after a change.
  void Outlighting();

 protected:
  void OnWake() override;
  void OnStart() override { Outlighting(); }
  void OnDestroy() override;

 private:
  engine::Ref<engine::Material> material_;

  DESCRIBED(UIOutlighting)
};

// Draws nothing, and is there for the pointer.
class EmptyImage : public engine::Image {
 protected:
  void Build(Shape&, float) override {}

  DESCRIBED(EmptyImage)
};

// A designer's note on an object.
class TextDescription : public engine::Component {
 public:
  std::string Description;

  std::string Description_p() const { return Description.empty() ? "这是一份默认的文本描述" : Description; }

  DESCRIBED(TextDescription)
};
