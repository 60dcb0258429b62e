#include "ui/battle/BattleSettingsDlg.h"

#include "engine/base/types/Describe.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Slider.h"
#include "engine/ui/controls/Toggle.h"
#include "engine/ui/text/Label.h"
#include "framework/game/account/GameSettings.h"
#include "framework/game/audio/AudioSystem.h"
#include "ui/battle/UIBattleCtrl.h"
#include "ui/framework/tween/ExitObj.h"

using namespace engine;

namespace {

constexpr float PreviewDelay = 1;
constexpr float MaxSensitivity = 2;
constexpr int Right = 0, Left = 1;
constexpr Color Selected{2 / 255.0f, 117 / 255.0f, 176 / 255.0f}, NotSelected{131 / 255.0f, 134 / 255.0f, 139 / 255.0f};

GameSettings& Settings() { return *GameSettings::Instance(); }

void Mark(Label& label, bool selected) { label.SetColor(selected ? Selected : NotSelected); }

}  // namespace

void BattleSettingsDlg::OnStart() {
  AudioControls::OnStart();
  wired_.OnClick(btnPlaySettings, On<&BattleSettingsDlg::OpenPlaySettings>(this));
  const Ref<SliderEvent> drags = sliderSound->GetComponent<SliderEvent>();
  drags->AddStartDragListener([this] { preview_.Stop(); });
  drags->AddEndDragListener([this] { preview_ = StartRoutine(Preview()); });
  wired_.OnRelease([drags] {
    if (drags) drags->RemoveAllListener();
  });
}

void BattleSettingsDlg::OpenPlaySettings() {
  ExtensionMethods::OpenObjClickedClose(dlgPlaySettings);
  dlgPlaySettings->GetComponent<BattlePlaySettingsDlg>()->UpdateData();
}

// In real time: the game is paused while the dialog is open.
Routine BattleSettingsDlg::Preview() {
  co_await RealSeconds(PreviewDelay);
  PlayFeedBackSE();
}

void BattleSettingsDlg::PlayFeedBackSE() {
  AudioSystem& audio = *AudioSystem::Instance();
  const AudioSEData sound = audio.MapSENodeToData().ValueOr(SENode::BUFF三选一面板弹出);
  if (sound.clipNames.empty()) return;
  audio.PlaySE(AudioType::System, sound.clipNames.front());
  Log::Info("音效播放完毕");
}

void BattlePlaySettingsDlg::OnStart() {
  wired_.OnSlide(sliderRush, [this](float position) {
    Settings().SetBattleRushSensitivity(MaxSensitivity * position);
    ShowSensitivity();
  });
  WireRushButton(toggleRushBtnOn, true);
  WireRushButton(toggleRushBtnOff, false);
  WireSide(toggleSkillIconLeft, textLeft, Left);
  WireSide(toggleSkillIconRight, textRight, Right);
}

void BattlePlaySettingsDlg::WireRushButton(const Ref<Toggle>& toggle, bool shown) {
  wired_.OnToggle(toggle, [this, shown](bool on) {
    if (!on) return;
    Settings().SetBattleRushButtonOn(shown);
    battleCtrl->RefreshRushButton();
  });
}

void BattlePlaySettingsDlg::WireSide(const Ref<Toggle>& toggle, Ref<Label> label, int side) {
  wired_.OnToggle(toggle, [this, label, side](bool on) {
    Mark(*label, on);
    if (!on) return;
    SetSkillIconPos(side);
    battleCtrl->RefreshSkillIconPos();
  });
}

void BattlePlaySettingsDlg::UpdateData() {
  sliderRush->SetValue(Settings().GetBattleRushSensitivity() / MaxSensitivity);
  ShowSensitivity();
  (Settings().GetBattleRushButtonOn() ? toggleRushBtnOn : toggleRushBtnOff)->SetIsOn(true);
  const bool isLeft = Settings().GetBattleSkillIconPos() != Right;
  (isLeft ? toggleSkillIconLeft : toggleSkillIconRight)->SetIsOn(true);
  Mark(*textLeft, isLeft);
  Mark(*textRight, !isLeft);
}

void BattlePlaySettingsDlg::SetSkillIconPos(int iPos) { Settings().SetBattleSkillIconPos(iPos); }

void BattlePlaySettingsDlg::ShowSensitivity() {
  Widgets::SetText(textRushRatio, Format("{0:F0}%", Settings().GetBattleRushSensitivity() * 100));
}

DESCRIBE(SliderEvent) {
  using T = SliderEvent;
  type.Inherits<Component>()
      .State<&T::EndDragCallBack, &T::StartDragCallBack, &T::DragCallBack>()
      .Methods<&T::AddStartDragListener, &T::AddDragListener, &T::AddEndDragListener, &T::RemoveAllListener>();
}

DESCRIBE(BattleSettingsDlg) {
  using D = BattleSettingsDlg;
  type.Inherits<AudioControls>()
      .Fields<&D::btnPlaySettings, &D::btnCameraSettings, &D::dlgPlaySettings>()
      .Methods<&D::PlayFeedBackSE>();
}

DESCRIBE(BattlePlaySettingsDlg) {
  using D = BattlePlaySettingsDlg;
  type.Inherits<Component>()
      .Fields<&D::sliderRush, &D::textRushRatio, &D::toggleRushBtnOn, &D::toggleRushBtnOff, &D::toggleSkillIconLeft,
              &D::toggleSkillIconRight, &D::battleCtrl, &D::textLeft, &D::textRight>()
      .Methods<&D::UpdateData, &D::SetSkillIconPos>();
}
