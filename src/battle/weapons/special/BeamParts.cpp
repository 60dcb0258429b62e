#include "battle/weapons/special/BeamParts.h"

#include "engine/base/types/Describe.h"
#include "engine/effects/LineRenderer.h"

using namespace engine;

namespace {

template <class F>
void ForEachLine(const std::vector<Ref<LineRendererUnit>>& units, F visit) {
  for (const Ref<LineRendererUnit>& unit : units) {
    if (const Ref<LineRenderer> line = unit ? unit->GetLineRenderer() : nullptr) visit(*line, unit->WidthRate);
  }
}

}  // namespace

void EmissionRay::OnFixedStep() {
  if (Damage >= MaxDamage) return;
  temp += DamgeUpSpeed * Time::FixedStep;
  if (temp > 1) Damage += static_cast<int>(std::exchange(temp, 0));
}

Ref<LineRenderer> LineRendererUnit::GetLineRenderer() const { return GetComponent<LineRenderer>(); }

void LineRendererController::SetWidth(float width) {
  ForEachLine(Configs, [&](LineRenderer& line, float rate) { line.StartWidth = line.EndWidth = rate * width; });
}

void LineRendererController::SetPosition(int index, Vector3 position) {
  ForEachLine(Configs, [&](LineRenderer& line, float) { line.SetPoint(index, position); });
}

void LineRendererController::SetPosCount(int count) {
  ForEachLine(Configs, [&](LineRenderer& line, float) { line.SetPointCount(count); });
}

DESCRIBE(EmissionRay) {
  using R = EmissionRay;
  type.Inherits<Component>()
      .Implements<IDamageAction>()
      .State<&R::DamgeUpSpeed, &R::MaxDamage, &R::TargetDamageType, &R::creatorID, &R::ReflexIndex, &R::temp>();
}

DESCRIBE(LineRendererUnit) {
  using U = LineRendererUnit;
  type.Inherits<Component>().Fields<&U::WidthRate>().Property<&U::GetLineRenderer>("LineRenderer");
}

DESCRIBE(LineRendererController) {
  using C = LineRendererController;
  type.Inherits<Component>().State<&C::Configs>().Methods<&C::SetWidth, &C::SetPosition, &C::SetPosCount>();
}

DESCRIBE(WarnRay) { type.Inherits<Product>(); }
