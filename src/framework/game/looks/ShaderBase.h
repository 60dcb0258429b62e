#pragma once
#include <string>

#include "engine/scene/Component.h"

namespace engine {
class Material;
class Shader;
}  // namespace engine

// A component with a material of its own, made from the shader that its class names.
class ShaderBase : public engine::Component {
 public:
  virtual std::string ShaderPath() const { return {}; }
  // Both are made on first use.
  engine::Ref<engine::Shader> Shader();
  engine::Ref<engine::Material> Material();

 protected:
  void OnDestroy() override;

 private:
  engine::Ref<engine::Shader> shader_;
  engine::Ref<engine::Material> material_;

  DESCRIBED(ShaderBase)
};
