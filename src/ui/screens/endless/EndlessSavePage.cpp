#include "ui/screens/endless/EndlessSavePage.h"

#include "data/design/DataManager.h"
#include "data/design/buffs/BuffTables.h"
#include "engine/base/types/Describe.h"
#include "engine/render/textures/Sprite.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/text/Label.h"
#include "framework/core/events/NetworkEvent.h"
#include "framework/core/events/UIUpdateEvent.h"
#include "framework/game/resources/Resources.h"
#include "game/progress/RecordView.h"
#include "game/progress/chapters/ChapterSystem.h"
#include "net/game/messages/battle/ArchiveMessages.h"
#include "net/game/messages/player/PlayerInfo.h"
#include "ui/battle/BuffCells.h"
#include "ui/framework/tween/ExitObj.h"

using namespace engine;
using namespace Widgets;
using Internet::Data::BattleArchive;
Shared<BattleArchive> EndlessSavePage::Archive() {
  return OrEmpty(OrEmpty(RecordView::Current()->ChapterState).BattleArchives)
      .ValueOr(ChapterSystem::Instance().endlessChapterId);
}

void EndlessSavePage::OnEnable() {
  SetActive(resetWindow, false);
  Refresh({});
}

void EndlessSavePage::Refresh(const Args& args) {
  HudView::Refresh(args);
  const Shared<BattleArchive> archive = Archive();
  SetActive(resetSave, archive != nullptr);
  SetActive(resetSave_lock, !archive);
  SetText(level, archive ? ToString(archive->LevelIdx) : "--");
  SetText(insideLv, "等级 1");
  SetActive(insideLv, !archive);

  std::vector<int> ids;
  for (const auto& [id, count] : OrEmpty(OrEmpty(archive).BuffsOwned)) ids.insert(ids.end(), std::max(count, 0), id);
  RefreshBuff(ids);
}

void EndlessSavePage::RefreshBuff(const std::vector<int>& ids) {
  SetActive(noBuffs, ids.empty());
  FillRows<UIBattleBuffIconView>(buffGroup, ids, [this](UIBattleBuffIconView& cell, int id) {
    Ref<Sprite>& icon = buffIcons[id];
    if (!icon) icon = GameHelper::LoadIconSprite(Vantrel::Data::LocalData().BuffBaseConfig->GetInfo(id)->Icon);
    cell.Show(id, icon, buffTipView);
  });
}

void EndlessSavePage::OpenResetWindow() {
  ExtensionMethods::OpenObjClickedClose(resetWindow->Owner());
  resetWindow->onClick.Clear();
  resetWindow->onClick.Add(On<&EndlessSavePage::ResetWindowAction>(this));
  resetWindow->Set(level->GetText());
  Refresh({});
}

void EndlessSavePage::ResetWindowAction(bool yes) {
  if (!yes) return ExtensionMethods::ExitObj(resetWindow->Owner());
  wired_.Listen(On<&EndlessSavePage::UIUpdateEventHandler>(this));
  const auto reset = [](bool isWithoutRun) {
    if (isWithoutRun) EventManager::QueueEvent(NetworkEvent(NetworkEventType::EndlessResetSave));
  };
  const auto& state = OrEmpty(RecordView::Current()->ChapterState);
  const bool hasRun = state.CurrentLevelIdx > 0 && state.CurrentChapterId == ChapterSystem::Instance().endlessChapterId;
  if (!hasRun) return reset(true);
  // The run ends first, or the next start would go on with it.
  EventManager::QueueEvent(NetworkEvent::With<&NetworkEvent::afterNetWaitBool>(NetworkEventType::BattleClear, reset));
}

// A repeat of the request is refused once the save is gone, so the record tells, not the answer.
void EndlessSavePage::UIUpdateEventHandler(const UIUpdateEvent&) {
  if (Archive() || !resetWindow->Owner().ActiveSelf()) return;
  Refresh({});
  ExtensionMethods::ExitObj(resetWindow->Owner());
}

DESCRIBE(EndlessSaveResetWin) { type.Inherits<WindowView>(); }

DESCRIBE(EndlessSavePage) {
  using V = EndlessSavePage;
  type.Inherits<HudView>()
      .Fields<&V::resetWindow, &V::buffTipView, &V::buffGroup, &V::noBuffs, &V::resetSave, &V::resetSave_lock, &V::back,
              &V::level, &V::insideLv>()
      .Methods<&V::OpenResetWindow, &V::ResetWindowAction>();
}
