#pragma once
// The player's panel in the hub, and the settings that its head opens. Without the server's record, both show the
// local one.
#include "ui/framework/controls/AudioControls.h"
#include "ui/framework/screen/HudView.h"

class UIAnnouncementWindowView;
class UIRenameWindowView;

namespace PlayerCard {

// Players choose their names, so no tag in one is followed.
void ShowName(const engine::Ref<engine::Label>& label);

}  // namespace PlayerCard

class SettingsWindow : public AudioControls {
 public:
  engine::Ref<engine::Label> textId, textName, textPlayerLevel, textPlayerEvaluateScore, textChapter;
  engine::Ref<engine::SceneObject> hardChapterMark;
  engine::Ref<engine::Button> btnLogin, btnAnnounce, btnRename, btnClose;
  engine::Ref<UIAnnouncementWindowView> dlgAnnounce;
  engine::Ref<UIRenameWindowView> dlgRename;

  void UpdateData() override;

 protected:
  void OnStart() override;

  DESCRIBED(SettingsWindow)
};

class UIPlayerInfoView : public HudView {
 public:
  engine::Ref<engine::Label> playerLevel, textPlayerEvaluateScore;
  engine::Ref<engine::Button> btnHead;
  engine::Ref<engine::SceneObject> dlgSettings;
  engine::Ref<engine::Slider> sliderExp;

  void Init() override;
  void Refresh(const engine::Args& args) override;

 private:
  void OpenSettings();

  DESCRIBED(UIPlayerInfoView)
};
