#include "ui/screens/hub/UIPlayerInfoView.h"

#include "data/design/DataManager.h"
#include "data/design/properties/PropertyTables.h"
#include "data/player/PlayerData.h"
#include "engine/base/types/Describe.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Slider.h"
#include "engine/ui/text/Label.h"
#include "framework/core/events/ScreenEvents.h"
#include "framework/core/events/UIUpdateEvent.h"
#include "framework/game/account/PlayerModel.h"
#include "game/progress/RecordView.h"
#include "game/progress/chapters/ChapterSystem.h"
#include "game/progress/properties/CombatEffectiveness.h"
#include "net/game/messages/player/PlayerInfo.h"
#include "ui/framework/tween/ExitObj.h"
#include "ui/screens/hub/UIRenameWindowView.h"
#include "ui/screens/map/ChapterNode.h"
#include "ui/screens/start/StartFlow.h"
#include "ui/screens/start/UIAnnouncementWindowView.h"

using namespace engine;
using Vantrel::Data::LocalData;
using Widgets::SetText;

namespace {

std::string Score() { return Format("{0:F0}", GameDataHelper::CalcPlayerCE()); }

// A player who has completed every chapter stands at the end of the story.
const ChapterResData& ReachedChapter() {
  const ChapterSystem& chapters = ChapterSystem::Instance();
  const int latest = chapters.GetLatestChapter();
  return *ChapterSystem::MapChapterIdToData.At(latest != 0 ? latest : chapters.GetChapterNormalData().Keys().back());
}

// Of the way from this level to the next. The last one is full.
float ExperienceShare(const PlayerData& player) {
  const auto& levels = *LocalData().InitPropConfig;
  const auto next = levels.GetInfo(player.lv + 1);
  const int reached = OrEmpty(levels.GetInfo(player.lv)).Exp, needed = next ? next->Exp - reached : 0;
  return needed > 0 ? static_cast<float>(player.Exp() - reached) / needed : 1;
}

}  // namespace

void PlayerCard::ShowName(const Ref<Label>& label) {
  if (!Widgets::IsSet(label)) return;
  const auto record = PlayerModel::ServerRecord();
  label->SetRichText(false);
  label->SetText(record ? OrEmpty(record->PlayerBase).Nickname.value_or("") : PlayerModel::LocalRecord()->Nick);
}

void SettingsWindow::OnStart() {
  AudioControls::OnStart();
  wired_.OnClick(btnClose, [this] { Owner().SetActive(false); });
  wired_.OnClick(btnLogin, &GameHelper::BackToLogin);
  wired_.OnClick(btnAnnounce, [this] { dlgAnnounce->Refresh({}); });
  wired_.OnClick(btnRename, [this] { dlgRename->Refresh({}); });
  wired_.Listen<RenameOverEvent>([this](const RenameOverEvent&) { PlayerCard::ShowName(textName); });
}

void SettingsWindow::UpdateData() {
  const auto record = PlayerModel::ServerRecord();
  SetText(textId, record ? record->IdB64.value_or("") : "离线");
  PlayerCard::ShowName(textName);
  SetText(textPlayerLevel, record ? RecordView(*record).Level() : PlayerData::LocalLevel());
  SetText(textPlayerEvaluateScore, Score());
  const ChapterResData& chapter = ReachedChapter();
  const int room = ChapterSystem::Instance().GetChapterArrivedLevelIdx(chapter.id);
  SetText(textChapter, Format("{0} 第{1}关", chapter.chapterNum, room));
  Widgets::SetActive(hardChapterMark, chapter.difficulty == ChapterMaps::Hard);
  btnLogin->SetInteractable(PlayerModel::IsNet());
  btnAnnounce->SetInteractable(PlayerModel::IsNet());
  btnRename->SetInteractable(PlayerModel::IsNet());
  AudioControls::UpdateData();
}

void UIPlayerInfoView::Init() {
  wired_.Listen<UIUpdateEvent>([this](const UIUpdateEvent&) { Refresh({}); });
  wired_.OnClick(btnHead, On<&UIPlayerInfoView::OpenSettings>(this));
}

void UIPlayerInfoView::Refresh(const Args& args) {
  HudView::Refresh(args);
  const PlayerData& player = *PlayerModel::LocalRecord();
  SetText(playerLevel, player.lv);
  SetText(textPlayerEvaluateScore, Score());
  if (Widgets::IsSet(sliderExp)) sliderExp->SetValue(ExperienceShare(player));
}

void UIPlayerInfoView::OpenSettings() {
  ExtensionMethods::OpenObjClickedClose(dlgSettings);
  dlgSettings->GetComponent<SettingsWindow>()->UpdateData();
}

DESCRIBE(SettingsWindow) {
  using S = SettingsWindow;
  type.Inherits<AudioControls>()
      .Fields<&S::textId, &S::textName, &S::textPlayerLevel, &S::textPlayerEvaluateScore, &S::textChapter,
              &S::hardChapterMark, &S::btnLogin, &S::btnAnnounce, &S::btnRename, &S::btnClose, &S::dlgAnnounce,
              &S::dlgRename>();
}

DESCRIBE(UIPlayerInfoView) {
  using V = UIPlayerInfoView;
  type.Inherits<HudView>()
      .Fields<&V::playerLevel, &V::textPlayerEvaluateScore, &V::btnHead, &V::dlgSettings, &V::sliderExp>();
}
