#include "ui/screens/endless/EndlessView.h"

#include "data/design/DataManager.h"
#include "data/design/progress/SystemTables.h"
#include "engine/base/types/Describe.h"
#include "engine/ui/controls/Button.h"
#include "framework/core/events/ConnectionEvents.h"
#include "framework/core/events/NetworkEvent.h"
#include "framework/game/account/PlayerModel.h"
#include "game/progress/chapters/ChapterSystem.h"
#include "game/progress/equipment/EquipSystem.h"
#include "game/progress/properties/CombatEffectiveness.h"
#include "net/game/messages/battle/ArchiveMessages.h"
#include "ui/framework/screen/HudHelper.h"
#include "ui/framework/tween/ExitObj.h"
#include "ui/screens/chapters/RunStarts.h"
#include "ui/screens/endless/EndlessBounsPage.h"
#include "ui/screens/endless/EndlessMainPage.h"
#include "ui/screens/endless/EndlessSavePage.h"
#include "ui/widgets/popups/HudPopHelper.h"

using namespace engine;
namespace {

void TakeSavedWeapon() {
  if (const auto archive = EndlessSavePage::Archive())
    EquipSystem::Instance().ReplaceTempEquip(archive->WeaponId, PlayerModel::IsNet(), PartType::Weapon);
}

}  // namespace

void EndlessView::OnWake() {
  HudView::OnWake();
  wired_.Listen<RequestBattleStartCallBackEvent>([this](const RequestBattleStartCallBackEvent& event) {
    mainPage->battle->SetInteractable(!event.success);
    // A start that has failed may have been repeated. In a battle of another kind, the saved weapon has no place.
    const bool isBegun =
        event.success && ChapterSystem::Instance().CurChapBattleType() == ChapterBattleType::EndlessDungeon;
    isBegun ? TakeSavedWeapon() : EquipSystem::Instance().ReturnTempEquip();
  });
  wired_.OnClick(mainPage->battle, On<&EndlessView::OnBattleClicked>(this));
  wired_.OnClick(mainPage->save, On<&EndlessView::OnSaveClicked>(this));
  wired_.OnClick(mainPage->bonus, On<&EndlessView::OnBonusClicked>(this));
  wired_.OnClick(mainPage->Btn_help, On<&EndlessView::OnClickOpenHelpEndless>(this));
  wired_.OnClick(savePage->resetSave, On<&EndlessSavePage::OpenResetWindow>(savePage.Get()));
  wired_.OnClick(savePage->back, [this] { ChangePage(Page::Main); });
  wired_.OnClick(bonusPage->back, [this] { ChangePage(Page::Main); });
}

void EndlessView::OnEnable() {
  _page = Page::Main;
  for (const Page page : {Page::Main, Page::Bonus, Page::Save}) ObjectOf(page).SetActive(page == _page);
  mainPage->Set();
}

SceneObject& EndlessView::ObjectOf(Page page) const {
  return page == Page::Main ? mainPage->Owner() : page == Page::Bonus ? bonusPage->Owner() : savePage->Owner();
}

void EndlessView::ChangePage(Page page) {
  if (page == _page) return;
  ExtensionMethods::ExitObj(ObjectOf(std::exchange(_page, page)));
  ObjectOf(page).SetActive(true);
}

void EndlessView::OnBattleClicked() {
  constexpr auto Corridor = Internet::Data::BUSINESS_MOD::INFINITY_;
  if (!GameDataHelper::IsSystemOpened(Corridor))
    return HudHelper::PopWarnWindow(
        Vantrel::Data::LocalData().SystemOpenConfig->GetSystemOpenConditionDesc(static_cast<int>(Corridor)));
  EndOfRunQuestion::AskBefore(ChapterSystem::Instance().endlessChapterId, On<&EndlessView::Start>(this));
}

void EndlessView::Start() {
  ChapterSystem::Instance().EnterEndlessLevel();
  TakeSavedWeapon();
  mainPage->battle->SetInteractable(false);
  EventManager::QueueEvent(NetworkEvent(NetworkEventType::BattleStart));
}

void EndlessView::OnClickOpenHelpEndless() { HudPopHelper::Instance()->PopHelpWindow("assist_endless_fuben"); }

DESCRIBE(EndlessView) {
  using V = EndlessView;
  type.Inherits<HudView>()
      .Fields<&V::mainPage, &V::bonusPage, &V::savePage>()
      .Methods<&V::OnBattleClicked, &V::OnSaveClicked, &V::OnBonusClicked, &V::OnClickOpenHelpEndless>();
}
