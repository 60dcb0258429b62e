#include "ui/screens/hub/UIMainCtrl.h"

#include "battle/actors/avatar/MainMenuActor.h"
#include "data/config/GameBaseData.h"
#include "data/config/StaticDataUtils.h"
#include "engine/base/types/Describe.h"
#include "engine/tween/LookTweens.h"
#include "engine/tween/TransformTweens.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/pointer/PointerDispatcher.h"
#include "framework/core/events/ConnectionEvents.h"
#include "framework/core/events/GuideEvents.h"
#include "framework/core/events/NetworkEvent.h"
#include "framework/core/events/ScreenEvents.h"
#include "framework/game/account/PlayerModel.h"
#include "framework/game/account/SaveFlags.h"
#include "framework/game/pool/ObjectPool.h"
#include "framework/game/time/TimedCallbacks.h"
#include "game/progress/chapters/ChapterSystem.h"
#include "scripting/lua/CallLuaSystem.h"
#include "ui/framework/screen/HudHelper.h"
#include "ui/framework/screen/Notices.h"
#include "ui/framework/screen/UISystem.h"
#include "ui/screens/chapters/RunStarts.h"
#include "ui/screens/hub/UIMainGuide.h"
#include "ui/screens/hub/UIRenameWindowView.h"
#include "ui/screens/hub/ways/Ways.h"

using namespace engine;
using Widgets::SetActive;

namespace {

constexpr float NewsDelay = 0.5f;

TRAN_PRS Preset(Vector3 position, Vector3 degrees) { return {position, Quaternion::Euler(degrees), Vector3::One}; }

TRAN_PRS PoseOf(const Camera& camera) {
  const Transform& place = camera.GetTransform();
  return {place.Position(), place.Rotation(), place.LocalScale()};
}

void MoveCamera(const TRAN_PRS& pose, std::optional<float> fieldOfView, Callback<> complete, float time) {
  const Ref<Camera> camera = Camera::Main();
  Tweens::Move(camera->GetTransform(), pose.pos, time).OnComplete(std::move(complete));
  Tweens::RotateTo(camera->GetTransform(), pose.rot, time);
  if (fieldOfView) Tweens::FieldOfView(camera, *fieldOfView, time);
}

void SuspendInput(Holdings& until) {
  const Ref<PointerDispatcher> input = PointerDispatcher::Current();
  if (!input) return;
  input->Owner().SetActive(false);
  until.OnRelease([input] { input->Owner().SetActive(true); });
}

}  // namespace

UIMainCtrl::UIMainCtrl()
    : tran_equip(Preset({-1.65f, 1.22f, 2.59f}, {3.924167f, 157.2f, 3.744038e-7f})),
      tran_chapter(Preset({0.09f, 3, -10}, {28, 0.3f, 359})),
      tran_weaponlevelup(Preset({-1.17f, 1.94f, 1.46f}, {13, 157, 0})),
      tran_gacha(Preset({-1.17f, 1.94f, 1.46f}, {13, 159.5f, 0.699999f})) {}

void UIMainCtrl::InitState() {
  Holdings building;
  SuspendInput(building);
  _guideCtrl = GetComponent<UIMainGuideCtrl>();
  view = HudView.As<UIMainView>();
  ChipWays::Init(*this);
  view->Refresh({});
  RefreshChapterDotnode();
  InitPage();
  GearWays::Init(*this);
  ChapterWays::Init(*this);
  view->RefreshUpView();
  view->RefreshPlayerView();
  tran_main = PoseOf(*main());
  fov_main = main()->FieldOfView;
  SetActive(mainViewObjs, true);
  SetActive(mainSceneObj, true);
  SetActive(guidePage, false);
  building.Release();
  if (!禁用新版UI) HandOverToLua();
}

void UIMainCtrl::AddListeners() {
  if (!view) return;
  isListening_ = renameIsDue_ = true;
  wired_.OnClick(view->main, On<&UIMainCtrl::OnMainClicked>(this));
  wired_.OnClick(view->battle, On<&UIMainCtrl::OnMainBattleClicked>(this));
  wired_.OnClick(view->Btn_ShowLua, On<&UIMainCtrl::HandOverToLua>(this));
  wired_.Listen(On<&UIMainCtrl::ServerErrorHandler>(this));
  wired_.Listen<RequestBattleStartCallBackEvent>([this](const RequestBattleStartCallBackEvent& event) {
    if (!event.success) OfferStart();
  });
  wired_.Listen(On<&UIMainCtrl::ShowMainSceneGuideHandler>(this));
  wired_.Listen<PlotSystemExitEvent>([this](const PlotSystemExitEvent&) { OnGuideOpenRename(); });
  wired_.Listen(On<&UIMainCtrl::ShowWeaponRewardPageHandler>(this));
  ListenToModel();
  for (const auto wire : {GearWays::Wire, ChipWays::Wire, RewardWays::Wire, ChapterWays::Wire}) wire(*this, wired_);
}

void UIMainCtrl::HandOverToLua() {
  Owner().SetActive(false);
  if (const Ref<UISystem> system = GameHelper::GetUISystem()) SetActive(system->m_uiCam, true);
  LuaFunctionManager::I().ClickPopMain();
}

void UIMainCtrl::InitPage() {
  using enum MainUIPage;
  pages_.Reset(Main);
  pages_.Add(Main, mainPage);
  pages_.Add(Equip, equipPage);
  pages_.Add(Mastery, masteryPage);
  pages_.Add(Chapter, chapterPage);
  pages_.Add(Challenge, challengePage);
  pages_.Add(WeaponLevelup, weaponLevelupPage);
  pages_.Add(ArmorLevelup, armorLevelupPage);
  pages_.Add(Supply, supplyPage);
  pages_.Add(Task, taskPage);
  pages_.Add(Sign, signPage);
  SetActive(mainPage, true);
  for (const Object* hidden : {&equipPage, &masteryPage, &chapterPage, &black, &levelUpWindow})
    SetActive(*hidden, false);
  SetActive(view->firstBattleMarker, !GameHelper::NetSavaPassed(GameHelper::StartedBattle));
}

void UIMainCtrl::TurnPage(MainUIPage toPage, Callback<> complete) {
  if (pages_.Turn(toPage, std::move(complete)) && toPage == MainUIPage::Main) CheckNewsSoon();
}

void UIMainCtrl::TurnPageNoFadeOut(MainUIPage toPage, Callback<> complete) {
  if (pages_.TurnNoFadeOut(toPage, std::move(complete)) && toPage == MainUIPage::Main) CheckNewsSoon();
}

void UIMainCtrl::CheckNewsSoon() {
  GameHelper::Wait(NewsDelay, {this, [this] { CheckNews().Detach(); }});
}

void UIMainCtrl::BlackFade(Callback<> onBlack) {
  uncovering_.Kill();  // it would end this cover too
  const Ref<CanvasGroup> cover = black->GetOrAddComponent<CanvasGroup>();
  cover->BlocksPointer = true;
  black->SetActive(true);
  const auto uncover = [this, cover, onBlack] {
    // A page that fails to open must not leave the screen black.
    Guard(onBlack);
    uncovering_ = HudHelper::FadeOut(black, [this] { black->SetActive(false); });
    // Once the page can be made out, it can be used.
    uncovering_.OnUpdate([cover] { cover->BlocksPointer = cover->Alpha() > 0.5f; });
  };
  HudHelper::FadeIn(black, {this, uncover});
}

void UIMainCtrl::ShowBottomBar(bool show) const { view->main->GetTransform().Parent()->Owner().SetActive(show); }

Ref<MainMenuActor> UIMainCtrl::Avatar() const {
  return mainViewObjs->GetComponentInChildren<MainMenuActor>(Inactive::Include);
}

void UIMainCtrl::ShowAvatar() const {
  SetActive(mainViewObjs, true);
  if (const Ref<MainMenuActor> avatar = Avatar()) avatar->ReactivateAnimation();
}

void UIMainCtrl::OnMainClicked() {
  if (currentPage() == MainUIPage::Main) return;
  TurnPage(MainUIPage::Main);
  view->ResetMainButtonIcon(MainUIPage::Main);
  BlackFade([this] {
    for (const Object* shown : {&UpBoxObj, &DownBoxObj, &mainSceneObj}) SetActive(*shown, true);
    CameraToMainView();
    if (const Ref<MainMenuActor> avatar = Avatar()) {
      avatar->EnableDragRotate(false);
      avatar->ResetAvatarTransform();
    }
    SetActive(gachaViewObjs, false);
    ShowAvatar();
    view->ShowUpView(true);
  });
}

void UIMainCtrl::RefreshChapterDotnode() {
  const Object wanted =
      StaticDataUtils::Instance()->GameBaseData->GetChapterDotNode(ChapterSystem::Instance().currentChapterIdMain());
  if (wanted->Name() == chapterDotnode->Name()) return;
  const Transform& old = chapterDotnode->GetTransform();
  const Object node = ObjectPool::Instance().GetObj(wanted, old.Parent(), true);
  node->GetTransform().SetPosition(old.Position());
  node->GetTransform().SetLocalScale(Vector3::One);
  ObjectPool::Instance().RecycleObj(std::exchange(chapterDotnode, node), true);
}

Ref<Camera> UIMainCtrl::main() { return Camera::Main(); }

void UIMainCtrl::CameraToMainView(Callback<> completeAction, float time) const {
  MoveCamera(tran_main, fov_main, std::move(completeAction), time);
}

void UIMainCtrl::CameraToEquipView(Callback<> completeAction, float time) const {
  MoveCamera(tran_equip, fov_equip(), std::move(completeAction), time);
}

void UIMainCtrl::CameraToChapterView(Callback<> completeAction, float time) const {
  MoveCamera(tran_chapter, fov_chapter, std::move(completeAction), time);
}

void UIMainCtrl::CameraToWeaponLevelupView(Callback<> completeAction, float time) const {
  MoveCamera(tran_weaponlevelup, std::nullopt, std::move(completeAction), time);
}

void UIMainCtrl::CameraToGachaView(Callback<> completeAction, float time) const {
  MoveCamera(tran_gacha, std::nullopt, std::move(completeAction), time);
}

void UIMainCtrl::OnMainBattleClicked() {
  const int chapter = ChapterSystem::Instance().currentChapterIdMain();
  const auto start = [this, chapter] {
    ChapterSystem::Instance().SetCurrentChapterId(chapter);
    EventManager::QueueEvent(NetworkEvent::SaveData(GameHelper::StartedBattle, GameHelper::Pass));
    SetActive(view->firstBattleMarker, false);
    OnBattleClicked();
  };
  EndOfRunQuestion::AskBefore(chapter, {this, start});
}

void UIMainCtrl::OnBattleClicked() {
  view->battle->SetInteractable(false);
  if (!PlayerModel::IsNet()) return ExitTo("S_DemoBattle");
  EventManager::QueueEvent(NetworkEvent(NetworkEventType::BattleStart));
}

void UIMainCtrl::ServerErrorHandler(const ServerErrorEvent& event) {
  if (event.type == NetworkEventType::BattleStart) OfferStart();
}

// The run that it was to go on with may have ended meanwhile.
void UIMainCtrl::OfferStart() {
  view->battle->SetInteractable(true);
  view->ShowChapter();
}

void UIMainCtrl::ShowMainSceneGuideHandler(const ShowMainSceneGuide& event) {
  if (event.target) _guideCtrl->AddNodeTarget(event.idx, event.target);
  _guideCtrl->ShowGuideByIdx(event.idx, event.autoNext);
}

void UIMainCtrl::OnGuideOpenRename() {
  if (std::exchange(renameIsDue_, false)) UpdateView(view->renameWindowView, {true});
}

// The weapon is presented in the hangar, whichever page it was won on.
void UIMainCtrl::ShowWeaponRewardPageHandler(const ShowWeaponRewardPageEvent& event) {
  SetActive(Root, !event.IsShow && !P_ChipCanvas->Root->ActiveSelf());  // the chips take its place
  SetActive(Vfx_WeaponRewardBg, event.IsShow);
  if (!event.IsShow) return std::exchange(leaveWeaponReward_, nullptr)();
  if (leaveWeaponReward_) return;
  leaveWeaponReward_ = [this, hangar = mainViewObjs->ActiveSelf(), map = chapterViewObjsNew->ActiveSelf(),
                        pose = PoseOf(*main()), fieldOfView = main()->FieldOfView] {
    SetActive(mainViewObjs, hangar);
    SetActive(chapterViewObjsNew, map);
    MoveCamera(pose, fieldOfView, nullptr, 0);
  };
  SetActive(mainViewObjs, true);
  SetActive(chapterViewObjsNew, false);
  CameraToMainView(nullptr, 0);
}

DESCRIBE(UIMainCtrl) {
  using C = UIMainCtrl;
  type.Inherits<HudBase>()
      .Field<&C::禁用新版UI>("禁用新版UI")
      .Fields<&C::black, &C::UpBoxObj, &C::DownBoxObj, &C::mainPage, &C::equipPage, &C::masteryPage, &C::chapterPage,
              &C::challengePage, &C::endlessPage, &C::weaponLevelupPage, &C::armorLevelupPage, &C::supplyPage,
              &C::taskPage, &C::signPage, &C::guidePage, &C::weaponDetailInfoWindow, &C::armorDetailInfoWindow>()
      .Fields<&C::levelUpWindow, &C::modalPromptNode, &C::unlockChapterDlgPrefab, &C::unlockSystemDlgPrefab,
              &C::reconnectWindow, &C::networkEventMaskWindow, &C::msgboxBacktoLogin, &C::msgboxTimeout,
              &C::imageLoading, &C::mWarnView>()
      .Fields<&C::mainViewObjs, &C::mainSceneObj, &C::chapterDotnode, &C::chapterViewObjsNew, &C::weaponLevelupViewObjs,
              &C::gachaViewObjs, &C::Vfx_WeaponRewardBg>()
      .State<&C::view, &C::_guideCtrl, &C::P_ChipCanvas, &C::tran_main, &C::tran_equip, &C::tran_chapter,
             &C::tran_weaponlevelup, &C::tran_gacha, &C::fov_main>()
      .Properties<&C::IsListening, &C::currentPage, &C::main, &C::fov_equip>()
      .Methods<&C::InitPage, &C::TurnPage, &C::TurnPageNoFadeOut, &C::BlackFade, &C::RefreshChapterDotnode,
               &C::CameraToMainView, &C::CameraToEquipView, &C::CameraToChapterView, &C::CameraToWeaponLevelupView,
               &C::CameraToArmorLevelupView, &C::CameraToGachaView, &C::OnBattleClicked, &C::OnMainBattleClicked,
               &C::CheckLevelUp, &C::CheckOpenSystem, &C::CheckChapterUnlock, &C::OnGoStraightEndless,
               &C::CheckEndlessQuitToMain>();
}
