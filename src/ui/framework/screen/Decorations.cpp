#include "ui/framework/screen/Decorations.h"

#include "engine/base/types/Describe.h"
#include "engine/render/materials/Material.h"

using namespace engine;

void UIOutlighting::OnWake() {
  if (!_shader) _shader = Shader::Find("UI/Custom/TextOutlighting");
}

void UIOutlighting::Outlighting() {
  if (_shader && !material_) material_ = Material::Create(_shader);
  if (material_) {
    material_->SetColor("_OutlightingColor", _color);
    material_->SetFloat("_OutlightingIntensity", _intensity);
  }
  GetComponent<Graphic>()->SetMaterial(material_);
}

void UIOutlighting::OnDestroy() {
  if (material_) material_->Destroy();
}

DESCRIBE(UIOutlighting) {
  using O = UIOutlighting;
  type.Inherits<Component>().Fields<&O::_shader, &O::_color, &O::_intensity>().Methods<&O::Outlighting>();
}

DESCRIBE(EmptyImage) { type.Inherits<Image>(); }

DESCRIBE(TextDescription) {
  type.Inherits<Component>().Fields<&TextDescription::Description>().Properties<&TextDescription::Description_p>();
}
