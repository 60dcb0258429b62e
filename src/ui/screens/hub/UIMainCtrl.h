#pragma once
#include "engine/base/async/Task.h"
#include "framework/core/events/NetworkEventType.h"
#include "framework/game/values/TRAN_PRS.h"
#include "ui/framework/screen/HudBase.h"
#include "ui/screens/hub/UIMainView.h"

namespace engine {
class Camera;
}
class MainMenuActor;
class ModalDialog;
class UIMainGuideCtrl;
struct ServerErrorEvent;
struct ShowMainSceneGuide;
struct ShowWeaponRewardPageEvent;
struct UINetworkEventMaskEvent;
struct UIReconnectEvent;
struct UIUpdateEvent;

// The hub, on the object "P_MainCanvas" of the home scene. It turns the pages, moves the camera with them, starts
// battles, and tells the player of new levels, new systems and a lost line. What leads to each page and back stands in
// the folder "ways".
class UIMainCtrl : public HudBase {
 public:
  using Object = engine::Ref<engine::SceneObject>;

  static constexpr float fov_chapter = 46;
  static constexpr float CutTime = 0.01f;  // of a camera move behind the cover

  bool 禁用新版UI = false;  // without it, the hub hands over to the one that is written in Lua

  Object black, UpBoxObj, DownBoxObj;
  Object mainPage, equipPage, masteryPage, chapterPage, challengePage, endlessPage, weaponLevelupPage, armorLevelupPage,
      supplyPage, taskPage, signPage, guidePage;
  Object weaponDetailInfoWindow, armorDetailInfoWindow;
  Object levelUpWindow, modalPromptNode, unlockChapterDlgPrefab, unlockSystemDlgPrefab;
  Object reconnectWindow, networkEventMaskWindow, msgboxBacktoLogin, msgboxTimeout, imageLoading;
  engine::Ref<UIPopWarnView> mWarnView;

  // The groups in the world.
  Object mainViewObjs;  // the hangar and the avatar
  Object mainSceneObj;  // what of it only the main page shows
  Object chapterDotnode, chapterViewObjsNew, weaponLevelupViewObjs, gachaViewObjs, Vfx_WeaponRewardBg;

  // Known from the start on.
  engine::Ref<UIMainView> view;
  engine::Ref<UIMainGuideCtrl> _guideCtrl;
  engine::Ref<HudBase> P_ChipCanvas;
  TRAN_PRS tran_main, tran_equip, tran_chapter, tran_weaponlevelup, tran_gacha;
  float fov_main = 0;

  UIMainCtrl();

  void InitState() override;
  void AddListeners() override;
  void RemoveListeners() override { isListening_ = false; }
  // What is queued while it does not listen is lost to it.
  bool IsListening() const { return isListening_; }

  void InitPage();
  MainUIPage currentPage() const { return pages_.Current(); }
  // A turn to the current page does nothing, and does not call back. After one to the main page come the two checks.
  // Until the new page has faded in, the controls that a turn finds shown take no press. Show others after it.
  void TurnPage(MainUIPage toPage, engine::Callback<> complete = nullptr);
  void TurnPageNoFadeOut(MainUIPage toPage, engine::Callback<> complete = nullptr);
  void BlackFade(engine::Callback<> onBlack);
  // For what a page asks when it is up already: the request's mask would take the first press there.
  void AskUnmasked(NetworkEventType request);
  void ShowBottomBar(bool show) const;
  void OnMainClicked();
  void RefreshChapterDotnode();
  // Shows the hangar, and has the avatar stand anew.
  void ShowAvatar() const;
  // None when the hangar has none.
  engine::Ref<MainMenuActor> Avatar() const;

  static engine::Ref<engine::Camera> main();
  float fov_equip() const { return fov_main; }
  void CameraToMainView(engine::Callback<> completeAction = nullptr, float time = CutTime) const;
  void CameraToEquipView(engine::Callback<> completeAction = nullptr, float time = CutTime) const;
  void CameraToChapterView(engine::Callback<> completeAction = nullptr, float time = CutTime) const;
  void CameraToWeaponLevelupView(engine::Callback<> completeAction = nullptr, float time = CutTime) const;
  void CameraToArmorLevelupView() const { CameraToWeaponLevelupView(); }
  void CameraToGachaView(engine::Callback<> completeAction = nullptr, float time = CutTime) const;

  // Starts the battle of the current chapter.
  void OnBattleClicked();
  // To the endless mode's screen, unless the challenges are open; the second only while that mode's chapter is current.
  void OnGoStraightEndless();
  void CheckEndlessQuitToMain();

  // Each ends when the player has clicked its dialogs away.
  engine::Task<> CheckLevelUp();
  engine::Task<> CheckOpenSystem();
  engine::Task<> CheckChapterUnlock();

 private:
  void HandOverToLua();
  void CheckNewsSoon();
  void OnMainBattleClicked();
  void ServerErrorHandler(const ServerErrorEvent& event);
  void OfferStart();
  void ShowMainSceneGuideHandler(const ShowMainSceneGuide& event);
  void OnGuideOpenRename();
  void ShowWeaponRewardPageHandler(const ShowWeaponRewardPageEvent& event);

  // UIMainCtrlStatus.cpp
  void ListenToModel();
  engine::Task<> CheckNews();
  engine::Task<> UIUpdateEventHandler(UIUpdateEvent event);
  // False when the hub ended before the player closed it.
  engine::Task<bool> ShowPrompt(Object prefab, int id);
  void UIReconnectEventHandler(const UIReconnectEvent& event);
  void UINetworkEventMaskEventHandler(const UINetworkEventMaskEvent& event);
  void OnReconnectClicked();

  Pages<MainUIPage> pages_{*this, MainUIPage::Main};
  bool isListening_ = false;
  bool renameIsDue_ = false;
  bool dropsNextMask_ = false;
  engine::Tween uncovering_;
  engine::Callback<> leaveWeaponReward_;

  DESCRIBED(UIMainCtrl)
};
