/*
 * Leads from the world map into a battle. ShowUnderPanel keeps the mission's index, fills the info
 * view and opens the panel; once that has faded in, a click on HitOut runs Sortie, which writes
 * the index to the local record and leaves for the battle scene. Meanwhile OnFrame pans the camera
 * rig with the pointer. MissionMapCtrl works apart from this and shows the stages by the passes in
 * the same record.
 */
#include "tools/prototypes/map/MapCanvas.h"

#include "data/player/PlayerData.h"
#include "engine/base/types/Describe.h"
#include "engine/input/Input.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/text/Label.h"
#include "framework/game/account/PlayerModel.h"
#include "framework/game/pool/ObjectPool.h"
#include "ui/framework/controls/Dragable.h"
#include "ui/framework/screen/HudHelper.h"

using namespace engine;

namespace Prototype {

void CloneIconView::Refresh(int count) {
  for (const ObjectRef& icon : std::exchange(Icons, {})) ObjectPool::Instance().RecycleObj(icon);
  // Starts at 1 because Icon itself is the first of the row: a count of 3 takes two copies from
  // the pool, a count of 1 or less none.
  for (int i = 1; i < count; ++i) {
    Icons.push_back(ObjectPool::Instance().GetObj(Icon, GetTransform()));
    Icons.back()->GetTransform().SetLocalScale(Vector3::One);
  }
}

void BattleInfoView::Refresh(const Args& args) {
  HudView::Refresh(args);
  if (args.empty() || !args[0].Is<int>()) return;
  // The index counts from 0, the screen from 1: index 2 gives "CASE.03", a reward of 600 and three
  // icons.
  const int number = args[0].As<int>() + 1;
  Widgets::SetText(Title, Format("CASE.0{0}", number));
  Widgets::SetText(Name, "废弃工厂");
  Widgets::SetText(Reward, Format("固定报酬：{0}", number * 200));
  Widgets::SetText(Content, "废弃工厂描述信息");
  CloneIconView->Refresh(number);
}

void MapCanvasCtrl::InitState() {
  Widgets::SetActive(UnderPanel, false);
  View().Refresh({});
}

void MapCanvasCtrl::AddListeners() {
  HudHelper::AddDragListener(Canvas, View().Map, DragMode::Map, nullptr);
  // The map is captured because the release may come when the view has changed; the check covers
  // an image that is gone by then.
  wired_.OnRelease([this, map = View().Map] {
    if (map) HudHelper::RemoveDragListener(Canvas, map);
  });
  wired_.OnClick(View().Back, [this] { ExitTo(HomeScene); });
  // Opens the panel without naming a mission, so mission_ keeps its last value.
  wired_.OnClick(View().TaskPoints, [this](int) { OpenPanel(); });
}

void MapCanvasCtrl::RemoveListeners() { sortie_.Release(); }

void MapCanvasCtrl::ShowUnderPanel(int idx) {
  mission_ = idx;
  UpdateView(View().BattleInfoView, {idx});
  OpenPanel();
}

void MapCanvasCtrl::OpenPanel() {
  // Until the fade is over HitOut does nothing, and opening the panel again does not wire it
  // twice.
  sortie_.Release();
  Widgets::SetActive(UnderPanel, true);
  HudHelper::FadeIn(UnderPanel, {this, [this] { sortie_.OnClick(View().HitOut, On<&MapCanvasCtrl::Sortie>(this)); }});
}

void MapCanvasCtrl::Sortie() {
  // Without a chosen mission the record keeps the index it had.
  if (mission_) PlayerModel::LocalRecord()->CurMissionIdx = *mission_;
  ExitTo(BattleScene);
}

void MapCanvasCtrl::OnFrame() {
  constexpr float LeastPixels = 0.5f, UnitsPerPixel = 0.1f;
  if (Input::ButtonWentDown()) DragStartPos = Input::PointerPosition();
  const Vector2 delta = Input::PointerPosition() - DragStartPos;
  // A move below half a pixel leaves DragStartPos alone, so a slow drag adds up until it counts.
  if (!Input::ButtonHeld() || delta.Magnitude() < LeastPixels) return;
  DragStartPos = Input::PointerPosition();
  Transform& rig = CameraCtrl->GetTransform();
  // Against the pointer, so that the ground seems to follow it: 10 pixels to the right shift the
  // rig by -1 in x.
  rig.Translate(Vector3{delta.x, 0, delta.y} * -UnitsPerPixel);
  const Vector3 place = rig.Position();
  // In both ranges x is the least and y the greatest value. The height is kept.
  rig.SetPosition(
      {std::max(std::min(place.x, XRange.y), XRange.x), place.y, std::max(std::min(place.z, ZRange.y), ZRange.x)});
}

void MissionMapCtrl::RefreshMissionStage() {
  for (int i = 0; const ObjectRef& stage : MissionStage) {
    stage->SetActive(true);
    // Stops at the first stage not passed, which is already shown by then. With stages 0 and 1
    // passed, these are marked clear, 2 is shown unmarked and the later ones are left as they
    // were.
    if (!PlayerModel::LocalRecord()->MapMissionToPass.ValueOr(i++)) return;
    SetStageClear(stage);
  }
}

void MissionMapCtrl::SetStageClear(ObjectRef stage) {
  for (const Ref<Transform>& child : stage->GetTransform().Children()) {
    if (child->Owner().Name() == "BG") child->Owner().SetActive(false);
    if (child->Owner().Name() == "BGClear") child->Owner().SetActive(true);
  }
}

DESCRIBE(CloneIconView) { type.Inherits<Component>().Fields<&CloneIconView::Icon>(); }

DESCRIBE(BattleInfoView) {
  using V = BattleInfoView;
  type.Inherits<HudView>().Fields<&V::CloneIconView, &V::Title, &V::Name, &V::Reward, &V::Content>();
}

DESCRIBE(MapCanvasView) {
  using V = MapCanvasView;
  type.Inherits<CanvasView>().Fields<&V::BattleInfoView, &V::HitOut, &V::Map, &V::TaskPoints>();
}

DESCRIBE(MapCanvasCtrl) {
  using T = MapCanvasCtrl;
  type.Inherits<HudBase>().Fields<&T::UnderPanel, &T::CameraCtrl, &T::XRange, &T::ZRange>();
  type.Methods<&T::ShowUnderPanel>();
}

DESCRIBE(MissionMapCtrl) {
  type.Inherits<Component>().Fields<&MissionMapCtrl::MissionStage>().Methods<&MissionMapCtrl::RefreshMissionStage>();
}

}  // namespace Prototype
