#include "ui/framework/screen/HudUnit.h"

#include "engine/base/types/Describe.h"
#include "engine/scene/Application.h"
#include "engine/scene/Instantiate.h"

using namespace engine;

Ref<HudUnit> HudUnit::Clone() {
  const Ref<HudUnit> copy = Instantiate(Ref(this), GetTransform().Parent());
  copy->bCloned = true;
  return copy;
}

void HudUnit::Destroy() {
  if (bCloned) Owner().Destroy();
}

int HudScaler::ScreenWidth() const { return Application::Settings().ScreenWidth; }
int HudScaler::ScreenHeight() const { return Application::Settings().ScreenHeight; }

void HudScaler::ResetScale() {
  const Vector2 size = GetRectTransform().Size();
  const auto height = static_cast<float>(ScreenHeight());
  if (size.y > 0) GetRectTransform().SetSize({height / size.y * size.x, height});
  GetTransform().SetLocalPosition(Vector3::Zero);
}

DESCRIBE(HudUnit) {
  type.Inherits<Component>().State<&HudUnit::bCloned>().Methods<&HudUnit::Clone, &HudUnit::Destroy>();
}

DESCRIBE(HudScaler) {
  using S = HudScaler;
  type.Inherits<RectComponent>().Properties<&S::ScreenWidth, &S::ScreenHeight>().Methods<&S::ResetScale>();
}
