/*
 * Splits a start screen into a view, which holds the controls and fits the background, and a
 * controller, which holds the handlers and the flow. The controller finds its view in InitState,
 * and the other handlers rely on that.
 */
#pragma once
// The developers' start screen: a login by name, or none at all. It loads no tables; that is left to its scene.
#include "engine/base/async/Task.h"
#include "engine/base/types/BindableEvent.h"
#include "ui/framework/screen/HudBase.h"
#include "ui/screens/start/StartFlow.h"

namespace engine {
class TextInput;
}
class UIAnnouncementWindowView;
class UILoadingView;

class UIStartView : public HudView {
 public:
  // The code only writes to infoBoard: the host, the user id and the first avatar id.
  engine::Ref<engine::TextInput> userName, infoBoard;
  engine::Ref<engine::Button> loadIn, skip, clearSave, Btn_Announcement, Btn_Start;
  engine::Ref<engine::SceneObject> Panel_MaskStart;
  engine::Ref<engine::Dropdown> dropDown;
  // May be unset; a click on the announcement button then does nothing.
  engine::Ref<UIAnnouncementWindowView> UIAnnouncementWindow;
  engine::Ref<engine::SceneObject> download;
  engine::Ref<engine::Label> downloadInfo;
  engine::Ref<engine::Image> imageBg;

  // Makes the background cover the screen.
  void Init() override;
  void OnClickShowAnnouncement();

  DESCRIBED(UIStartView)
};

class UIStartCtrl : public HudBase {
 public:
  engine::Ref<UIStartView> view;
  engine::Ref<UILoadingView> loadView;
  // Raised by InvokeOnLoadIn before the loading view is opened.
  engine::BindableEvent<> onLoadIn;
  StartFlow::ServerTable mapNameToIp;

  // Both work straight on the local save data; the controller keeps no copy.
  static std::string userName();
  static void SetUserName(const std::string& name);

  void InitState() override;
  void AddListeners() override;

  void OnDropDownValueChange();
  void OnClearSaveClicked();
  void InitNetClient();
  engine::Task<> OnLoadInClicked();
  void OnSkipClicked();
  void InvokeOnLoadIn();
  engine::Task<> DownloadAssetsBundle();
  engine::Task<> OnAssetsBundleFinished();

 private:
  void DisableEntries();

  DESCRIBED(UIStartCtrl)
};
