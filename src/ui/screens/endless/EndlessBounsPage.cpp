#include "ui/screens/endless/EndlessBounsPage.h"

#include "data/config/GameBaseData.h"
#include "data/config/StaticDataUtils.h"
#include "data/design/DataManager.h"
#include "engine/base/types/Describe.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/ScrollView.h"
#include "engine/ui/controls/Toggle.h"
#include "framework/game/time/TimedCallbacks.h"
#include "game/progress/chapters/ChapterSystem.h"
#include "game/progress/reddots/RedPointConst.h"
#include "ui/framework/controls/ToggleSelectBt.h"
#include "ui/framework/tween/ExitObj.h"
#include "ui/screens/chapters/RewardTrack.h"
#include "ui/screens/endless/EndlessBonusRows.h"
#include "ui/widgets/items/UIRewardView.h"

using namespace engine;
using Vantrel::Data::LocalData;

namespace {

const auto& Rewards() { return LocalData().EndlessLevelOrderConfig->IdxToItemList(); }

bool IsAhead(int level) { return RewardTrack::Progress(ChapterSystem::Instance().endlessChapterId) < level; }

bool IsClaimable(int level) {
  return !IsAhead(level) && !RewardTrack::IsClaimed(ChapterSystem::Instance().endlessChapterId, level);
}

// The top row once all is claimed.
int TargetRow(const std::vector<int>& levels) {
  for (const auto isTarget : {IsClaimable, IsAhead}) {
    const auto lowest = std::find_if(levels.rbegin(), levels.rend(), isTarget);
    if (lowest != levels.rend()) return static_cast<int>(levels.rend() - lowest) - 1;
  }
  return 0;
}

}  // namespace

void EndlessBonusLevelInfo::Set() {
  using V = EndlessBonusLevelInfo;
  const std::vector<int> levels = Rewards().Keys();
  size_t row = 0;
  Widgets::FillRows<EndlessBonusLevelItem>(barGroup, levels, [&](EndlessBonusLevelItem& items, int level) {
    const int above = row > 0 ? levels[row - 1] : level, below = ++row < levels.size() ? levels[row] : 0;
    items.GetComponent<EndlessBonusLevelBar>()->SetBar(level, above, below);
    items.SetItems(Rewards().At(level), level, On<&V::Set>(this));
  });
  Target_Idx = TargetRow(levels);

  wired_.Release();
  wired_.OnClick(get, On<&V::OnClickRecieveAll>(this));
  wired_.Keep(GameHelper::Wait(RewardTrack::SettleTime, On<&V::GoToTarget>(this)));
  get->SetInteractable(HasAcessableEndlessReward());
  StateCodeUpdate();
}

bool EndlessBonusLevelInfo::HasAcessableEndlessReward() { return std::ranges::any_of(Rewards().Keys(), IsClaimable); }

void EndlessBonusLevelInfo::GoToTarget() { RewardTrack::ScrollToRow(Scroll, Target_Idx); }

void EndlessBonusLevelInfo::OnClickRecieveAll() {
  NetworkEvent claim =
      RewardTrack::Claim(EndlessClaimChapter, 0, true, On<&EndlessBonusLevelInfo::Set>(this), mRewardView);
  claim.COURSE_TYPE = Internet::Data::COURSE_TYPE::INSTANCE;
  claim.INSTANCE_TYPE = Internet::Data::INSTANCE_TYPE::ENDLESS_TOWER;
  EventManager::QueueEvent(std::move(claim));
}

void EndlessBonusOrderInfo::OnWake() {
  HudView::OnWake();
  Set();
}

void EndlessBonusOrderInfo::Set() {
  const UIStaticEndlessData& config = StaticDataUtils::Instance()->GameBaseData->UIStaticData.endlessData;
  Widgets::FillRows<EndlessBonusUnit>(
      rankGroup, LocalData().EndlessBonusRankConfig->MapRankBonusToItemList(),
      [&](EndlessBonusUnit& row, const auto& entry) { row.Set(entry.first, entry.second, config); });
}

void EndlessBounsPage::OnEnable() {
  EndlessDottedPage::OnEnable();
  GameHelper::Wait(2 * Time::Delta(), On<&EndlessBounsPage::SelectFirstTab>(this));
}

// Selecting a tab does not light its toggle.
void EndlessBounsPage::SelectFirstTab() {
  toggles->toggleSelects.at(0).toggle->SetIsOn(true);
  toggles->Select(0, false);
}

void EndlessBounsPage::OnLevelSelected() {
  ExtensionMethods::ExitObj(order);
  level->SetActive(true);
}

void EndlessBounsPage::OnOrderSelected() {
  ExtensionMethods::ExitObj(level);
  order->SetActive(true);
}

const std::string& EndlessBounsPage::DotPath() const {
  return RedPointConst::ChallengeCard_Endless_RewardEntrance_Level;
}

DESCRIBE(EndlessBonusLevelInfo) {
  using V = EndlessBonusLevelInfo;
  type.Inherits<HudView>()
      .Fields<&V::get, &V::Scroll, &V::barGroup, &V::mRewardView>()
      .State<&V::Target_Idx>()
      .Methods<&V::Set, &V::HasAcessableEndlessReward, &V::GoToTarget, &V::OnClickRecieveAll>();
}

DESCRIBE(EndlessBonusOrderInfo) {
  type.Inherits<HudView>().Fields<&EndlessBonusOrderInfo::rankGroup>().Methods<&EndlessBonusOrderInfo::Set>();
}

DESCRIBE(EndlessBounsPage) {
  using V = EndlessBounsPage;
  type.Inherits<EndlessDottedPage>()
      .Fields<&V::toggles, &V::back, &V::level, &V::order, &V::Img_RedDot_RewardLevel>()
      .Methods<&V::OnLevelSelected, &V::OnOrderSelected>();
}
