#include "ui/screens/endless/EndlessMainPage.h"

#include "data/config/GameBaseData.h"
#include "data/config/StaticDataUtils.h"
#include "engine/base/types/Describe.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/text/Label.h"
#include "framework/core/events/NetworkEvent.h"
#include "framework/core/events/UIUpdateEvent.h"
#include "game/progress/RecordView.h"
#include "game/progress/chapters/ChapterSystem.h"
#include "game/progress/reddots/RedPointConst.h"
#include "net/game/messages/battle/RankMessages.h"
#include "ui/screens/chapters/RunStarts.h"

using namespace engine;
using namespace Internet::Data;
using Widgets::SetText;

namespace {
constexpr int CommonFrame = 3;  // those before it are the podium's
}

void EndlessOrderUnit::Set(Shared<RankRecord> data, const UIStaticEndlessData& config) {
  const InfinityRankRecord& record = OrEmpty(OrEmpty(data).InfinityRankRecord);
  if (record.Username.value_or("").empty()) {
    for (const Ref<Label>* label : {&order, &nameText, &maxLevel}) SetText(*label, "---");
    return SetText(time, "--:--");
  }
  Widgets::SetSprite(frame, config.rankSprites.at(std::clamp(record.Rank, 0, CommonFrame)));
  SetText(order, int64_t{record.Rank} + 1);
  nameText->SetRichText(false);
  SetText(nameText, *record.Username);
  SetText(maxLevel, record.Progress);
  SetText(time, Format("{0}分{1}秒", record.TimeSpendSec / 60, Format("{0:00}", record.TimeSpendSec % 60)));
}

void EndlessOrderItem::Set() {
  EventManager::QueueEvent(
      NetworkEvent::With<&NetworkEvent::rankType>(NetworkEventType::EndlessGetRank, RANK_TYPE::INFINITY_));
  wired_.Listen(On<&EndlessOrderItem::UIUpdateEventHandler>(this));
}

void EndlessOrderItem::UIUpdateEventHandler(const UIUpdateEvent& event) {
  if (event.type == UIEventType::OnEndlessRankUpdate) Show(event.rankData);
}

void EndlessOrderItem::Show(Shared<RankPage> page) {
  const UIStaticEndlessData& config = StaticDataUtils::Instance()->GameBaseData->UIStaticData.endlessData;
  const auto& records = OrEmpty(page->RankRecords);
  my->Set(page->SelfRankRecord, config);
  Widgets::FillRows<EndlessOrderUnit>(group, records,
                                      [&](EndlessOrderUnit& row, const auto& record) { row.Set(record, config); });
  Widgets::SetActive(nobody, records.empty());
}

void EndlessDottedPage::AddRedDotInvokeCall() {
  HudView::AddRedDotInvokeCall();
  RedPointSystem::Instance()->SetRedPointNodeCallBack(DotPath(), Dot());
}

void EndlessDottedPage::RemoveRedDotInvokeCall() {
  HudView::RemoveRedDotInvokeCall();
  if (const Ref<RedPointSystem> tree = RedPointSystem::Existing()) tree->RemoveRedPointNodeCallBack(DotPath());
}

void EndlessMainPage::Refresh(const Args& args) {
  HudView::Refresh(args);
  endlessOrder->Set();
  StartWords::Show(battle, ChapterSystem::Instance().endlessChapterId);
  WeeklyCountdown::RunIn(time);
}

const std::string& EndlessMainPage::DotPath() const { return RedPointConst::ChallengeCard_Endless_RewardEntrance; }

DESCRIBE(EndlessOrderUnit) {
  using V = EndlessOrderUnit;
  type.Inherits<HudView>().Fields<&V::frame, &V::order, &V::nameText, &V::maxLevel, &V::time>().Methods<&V::Set>();
}

DESCRIBE(EndlessOrderItem) {
  using V = EndlessOrderItem;
  type.Inherits<HudView>().Fields<&V::my, &V::group, &V::nobody>().Methods<&V::Set>();
}

DESCRIBE(EndlessDottedPage) { type.Inherits<HudView>(); }

DESCRIBE(EndlessMainPage) {
  using V = EndlessMainPage;
  type.Inherits<EndlessDottedPage>()
      .Fields<&V::endlessOrder, &V::time, &V::back, &V::battle, &V::save, &V::bonus, &V::Btn_help,
              &V::Img_RedDot_RewardEntrance>()
      .Methods<&V::Set>();
}
