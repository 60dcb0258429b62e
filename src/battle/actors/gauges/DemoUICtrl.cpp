#include "battle/actors/gauges/DemoUICtrl.h"

#include "battle/weapons/Weapon.h"
#include "engine/base/system/Random.h"
#include "engine/base/types/Describe.h"
#include "engine/render/cameras/Camera.h"
#include "engine/render/textures/Sprite.h"
#include "engine/scene/Application.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/graphics/RawImage.h"
#include "engine/ui/text/Label.h"
#include "framework/core/events/ScreenEvents.h"
#include "framework/core/events/battle/FlowEvents.h"
#include "ui/framework/screen/HudHelper.h"

using namespace engine;

namespace {

constexpr float MarkerInset = 32;
constexpr int ShopPrice = 600;

// Where a point lies along one axis of the view.
enum Side { Before, Within, Beyond };

// Degrees counter-clockwise, by the side along x and then along y. The marker's picture points up.
constexpr float MarkerAngles[3][3] = {{135, 90, 45}, {180, 0, 0}, {-135, -90, -45}};

Side SideOf(float share, bool edgeIsOutside) {
  if (edgeIsOutside) return share <= 0 ? Before : share >= 1 ? Beyond : Within;
  return share < 0 ? Before : share > 1 ? Beyond : Within;
}

float MarkerPlace(Side side, float share, float length) {
  return side == Before ? MarkerInset : side == Beyond ? length - MarkerInset : share * length;
}

}  // namespace

void DemoUICtrl::OnWake() {
  canvas_ = GetComponent<Canvas>();
  InActiveResetBt();
}

void DemoUICtrl::OnStart() {
  BossHpPanel->SetActive(false);
  held_.Listen(On<&DemoUICtrl::EnterShopEventHandler>(this));
  held_.Listen(On<&DemoUICtrl::ShowConsoleUIHandle>(this));
}

void DemoUICtrl::CheckObjOutLeftRight(Ref<SceneObject> tar, Ref<RectTransform> rt) {
  const Vector2 share = Camera::Main()->WorldToViewportPoint(tar->GetTransform().Position()).XY();
  const Side across = SideOf(share.x, false);
  const Side up = SideOf(share.y, across != Within);
  const bool isInView = across == Within && up == Within;
  rt->Owner().SetActive(!isInView);
  if (isInView) return;
  const ApplicationSettings& screen = Application::Settings();
  const Vector2 view = Vector2(screen.ScreenWidth, screen.ScreenHeight) * HudHelper::GetFixed(1, canvas_);
  rt->SetAnchoredPosition({MarkerPlace(across, share.x, view.x), MarkerPlace(up, share.y, view.y)});
  rt->GetTransform().SetLocalEulerAngles({0, 0, MarkerAngles[across][up]});
}

Vector2 DemoUICtrl::WorldPosToUIPos(Vector3 worldPos, Ref<Canvas> canvas) const {
  return HudHelper::WorldPosToUIPos(worldPos, canvas);
}

void DemoUICtrl::ActiveResetBt(Vector3 worldPos, const std::vector<Ref<Weapon>>&) {
  ResetBt->Owner().SetActive(true);
  RectTransform::Of(*ResetBt)->SetAnchoredPosition(WorldPosToUIPos(worldPos, canvas_));
}

void DemoUICtrl::InActiveResetBt() {
  HudHelper::ButtonListRemoveListener({ResetBt});
  ResetBt->Owner().SetActive(false);
}

void DemoUICtrl::ResetGame() { Scenes::Load("S_DemoBattle"); }

void DemoUICtrl::RefreshShopPanel() {
  for (const Ref<Button>& option : ShopOptions) {
    const auto offer = TempBuff(Random::Range(int(TempBuff::MinID) + 1, int(TempBuff::MaxID)));
    option->GetComponentInChildren<Label>(Inactive::Include)->SetText(Format("{0}:{1}", offer, ShopPrice));
  }
}

void DemoUICtrl::CloseShopPanel() { ShopPanel->SetActive(false); }

void DemoUICtrl::EnterShopEventHandler(const EnterShopEvent&) { ShopPanel->SetActive(true); }

void DemoUICtrl::ShowConsoleUIHandle(const ShowConsoleUIEvent&) { MiniMap->Owner().SetActive(false); }

void DemoUICtrl::GameEndEventHandler(const GameEndEvent&) {
  BattlePanel->SetActive(false);
  MiniMap->Owner().SetActive(false);
}

DESCRIBE(DemoUICtrl) {
  using T = DemoUICtrl;
  type.Inherits<Component>()
      .Fields<&T::ResetBt, &T::Pause, &T::BossHP, &T::BossDef, &T::Warning, &T::MiniMap, &T::Normal, &T::BeAttacked,
              &T::BattlePanel, &T::ResultPanel, &T::ShopPanel, &T::BossHpPanel, &T::ShopOptions, &T::ShopCPText>()
      .State<&T::MaxBossHp, &T::MaxBossDef>()
      .Methods<&T::CheckObjOutLeftRight, &T::WorldPosToUIPos, &T::ActiveResetBt, &T::InActiveResetBt, &T::ResetGame,
               &T::RefreshShopPanel, &T::CloseShopPanel, &T::EnterShopEventHandler, &T::ShowConsoleUIHandle,
               &T::GameEndEventHandler>();
}
