#include "ui/screens/tasks/UIOverflowView.h"

#include "data/config/GameBaseData.h"
#include "data/config/StaticDataUtils.h"
#include "data/design/DataManager.h"
#include "data/design/chapters/ChapterTables.h"
#include "data/design/items/ItemTables.h"
#include "data/design/properties/PropertyTables.h"
#include "data/design/settings/SettingTables.h"
#include "data/helpers/TimeHelper.h"
#include "engine/assets/NamedParts.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Instantiate.h"
#include "engine/tween/TransformTweens.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Slider.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/text/Label.h"
#include "framework/core/events/NetworkEvent.h"
#include "framework/game/config/AnimCurveObject.h"
#include "framework/game/extensions/Hierarchy.h"
#include "framework/game/time/TimedCallbacks.h"
#include "framework/game/time/TimerUpdate.h"
#include "game/progress/equipment/SupplyQueries.h"
#include "game/progress/equipment/UpgradeRules.h"
#include "net/game/messages/player/PlayerInfo.h"
#include "ui/framework/screen/Notices.h"
#include "ui/framework/tween/ExitObj.h"
#include "ui/screens/tasks/RewardBoxes.h"
#include "ui/widgets/items/RewardItemInfo.h"
#include "ui/widgets/popups/HudPopHelper.h"
#include "ui/widgets/popups/UIHelpWindowView.h"

using namespace engine;
using namespace std::chrono_literals;
using Vantrel::Data::LocalData;
using Widgets::SetActive;
namespace {

constexpr std::chrono::seconds ShortestTime = 1h, LongestTime = 72h;
constexpr float FlightTime = 0.5f, RewardDelay = 1.2f;

const Internet::Data::YieldStat& Yield() { return OrEmpty(RecordView::Current()->YieldStat); }

const Vantrel::Data::Model::ChapterData& IdleChapter() { return GameDataHelper::GetIdleChapter(RecordView::Current()); }

Ref<SceneObject> ShownCopy(const Ref<SceneObject>& prefab, const Ref<Transform>& parent) {
  const Ref<SceneObject> copy = Instantiate(prefab, parent);
  copy->SetActive(true);
  return copy;
}

}  // namespace

void UIOverflowView::Refresh(const Args& args) {
  HudView::Refresh(args);
  Owner().SetActive(true);
  InitButtonListener();
  ShowRewards();
  SetActive(Effect_Obj, false);
  if (!Vector_EffectStart) Vector_EffectStart = Effect_Obj->GetTransform().LocalPosition();
}

void UIOverflowView::InitButtonListener() {
  wired_.Release();
  wired_.OnClick(Btn_RecieveTime, On<&UIOverflowView::OnClickRecieveTimeReward>(this));
  wired_.OnClick(Btn_RecieveEnergy, On<&UIOverflowView::OnClickRecieveStaminaReward>(this));
  wired_.OnClick(Btn_Help_Time, On<&UIOverflowView::OnClickOpenHelpTime>(this));
  wired_.OnClick(Btn_Help_Energy, On<&UIOverflowView::OnClickOpenHelpEnergy>(this));
  wired_.OnClick(Btn_Back, On<&UIOverflowView::OnClickBack>(this));
  wired_.OnClick(Btn_RecieveTimeLock, [this] { mWarnView->Show("累计时间不足1小时，无法领取"); });
  wired_.OnClick(Btn_RecieveEnergyLock,
                 [this] { mWarnView->Show(Format("体力不足{0}，无法领取", IdleChapter().StaminaCost)); });
}

void UIOverflowView::ShowRewards() {
  InitTimeRewardList();
  InitEnergyRewardList();
  InitTimer();
}

void UIOverflowView::InitTimeRewardList() {
  ExtensionMethods::DestroyChildren(Root_Reward);
  ExtensionMethods::DestroyChildren(Root_Earning);
  MapCountToText.Clear();
  const ItemCost perMinute = ItemCost::Parse(IdleChapter().HangEarnings);
  if (!Yield().IsUnLock || perMinute.ItemId == 0) return;
  MapCountToText.Set(perMinute.Count, CreatRewardItem(perMinute.ItemId, perMinute.Count));
  CreatEarnItem(perMinute.ItemId, perMinute.Count, false);
}

Ref<Label> UIOverflowView::CreatRewardItem(int id, int count) {
  const Ref<SceneObject> cell = ShownCopy(Prefab_RewardItem, Root_Reward);
  cell->GetComponent<RewardItemInfo>()->SetItem(id, count, false, false);
  const Label amount = NamedParts::Nearest(*cell, "Text_Reward_Count")->GetComponent<engine::Label>();
  amount->SetText("");
  SetActive(amount, true);  // the cell hides a count of 1
  return amount;
}

void UIOverflowView::CreatEarnItem(int ItemId, int earnValue, bool IsEmpty) {
  const Ref<SceneObject> row = ShownCopy(Prefab_OverflowItem, Root_Earning);
  const Ref<Image> icon = NamedParts::Nearest(*row, "Img_Icon")->GetComponent<Image>();
  const Label rate = NamedParts::Nearest(*row, "Text_EarningDes")->GetComponent<engine::Label>();
  SetActive(icon, !IsEmpty);
  SetActive(rate, !IsEmpty);
  if (IsEmpty) return;
  Widgets::SetIcon(icon, OrEmpty(LocalData().ItemConfig->GetInfo(ItemId)).Icon);
  rate->SetText(Format("<color=#3aca59>+{0}</color>/分钟", earnValue));
}

void UIOverflowView::InitEnergyRewardList() {
  const int points = Yield().OverFlowedRecoverStaminaPoints;
  const int cap = OrEmpty(LocalData().InitPropConfig->GetInfo(RecordView::Current().Level())).AccumulativeStamina;
  Widgets::SetText(Text_EnergyOverflow, Format("{0}/{1}", points, cap));
  RewardParts::ShowShare(Slider_Energy, points, cap);
  IsEnergyLock = !GameDataHelper::CanCollectStamina(RecordView::Current());
  SetActive(Btn_RecieveEnergy, !IsEnergyLock);
  SetActive(Btn_RecieveEnergyLock, IsEnergyLock);
}

void UIOverflowView::InitTimer() {
  timer_.Release();
  LockTime(true);
  if (!Yield().IsUnLock || !Owner().ActiveSelf()) return;
  const int64_t start = GameHelper::TimeHelper.DateTimeToStamp(Yield().PersistOriginTime.ToLocalTime());
  const Ref<TimerUpdate> timers = TimerUpdate::Instance();
  const Callback<TimeSpan> tick = On<&UIOverflowView::TickCallFlushUI>(this);
  timer_.OnRelease([timers, index = timers->AddDecline(start, start + LongestTime.count(), 1, false, tick)] {
    if (timers) timers->RemoveDecline(index);
  });
}

void UIOverflowView::TickCallFlushUI(TimeSpan elapsed) {
  Widgets::SetText(Text_Time, GameHelper::TimeHelper.GetFormatTimeSpanStr(elapsed, "h@m@s"));
  for (const auto& [perMinute, amount] : MapCountToText) {
    if (amount) Widgets::SetText(amount, elapsed / 1min * perMinute);
  }
  LockTime(elapsed < ShortestTime);
}

void UIOverflowView::LockTime(bool locked) {
  IsTimeLock = locked;
  SetActive(Btn_RecieveTime, !locked);
  SetActive(Btn_RecieveTimeLock, locked);
}

void UIOverflowView::DoCoinGetEffect() {
  const CurveData& curves = StaticDataUtils::Instance()->GameBaseData->CurveData;
  Transform& coins = Effect_Obj->GetTransform();
  coins.SetLocalPosition(Vector_EffectStart.value_or(coins.LocalPosition()));
  Effect_Obj->SetActive(false);
  Effect_Obj->SetActive(true);
  const Vector3 end = Root_TargetEffectEnd->Position();
  Tweens::MoveX(coins, end.x, FlightTime).SetEase(curves.OverflowCoinGetXCurve->animationCurve).SetUnscaled();
  Tweens::MoveY(coins, end.y, FlightTime).SetEase(curves.OverflowCoinGetYCurve->animationCurve).SetUnscaled();
}

void UIOverflowView::OnClickRecieveTimeReward() {
  EventManager::QueueEvent(NetworkEvent::With<&NetworkEvent::call>(NetworkEventType::ReceiveTimeOverflow,
                                                                   On<&UIOverflowView::ShowRewardPageNoPop>(this)));
}

void UIOverflowView::OnClickRecieveStaminaReward() {
  EventManager::QueueEvent(NetworkEvent::With<&NetworkEvent::call>(NetworkEventType::ReceiveStaminaOverflow,
                                                                   On<&UIOverflowView::ShowRewardPage>(this)));
}

void UIOverflowView::ShowRewardPage(Gains info) {
  ShowRewards();
  HudPopHelper::Instance()->PopRewardPageNormal(info);
}

void UIOverflowView::ShowRewardPageNoPop(Gains info) {
  DoCoinGetEffect();
  ShowRewards();
  GameHelper::Wait(RewardDelay, {this, [info] { HudPopHelper::Instance()->PopRewardPageNormal(info); }});
}

void UIOverflowView::OpenHelp(const std::string& key) {
  const auto row = LocalData().LocalizationConfig->GetInfo(key);
  if (Panel_Help) Panel_Help->Refresh({row->MainHeading, UIHelpWindowType::Single, row->Content});
}

void UIOverflowView::OnClickBack() { ExtensionMethods::ExitObj(Owner()); }

DESCRIBE(UIOverflowView) {
  using V = UIOverflowView;
  type.Inherits<HudView>()
      .Fields<&V::Prefab_RewardItem, &V::Prefab_OverflowItem, &V::Effect_Obj, &V::Panel_Help, &V::mWarnView,
              &V::Root_Earning, &V::Root_Reward, &V::Root_TargetEffectEnd, &V::Slider_Energy, &V::Btn_RecieveTime,
              &V::Btn_RecieveTimeLock, &V::Btn_RecieveEnergy, &V::Btn_RecieveEnergyLock, &V::Btn_Help_Time,
              &V::Btn_Help_Energy, &V::Btn_Back, &V::Text_Time, &V::Text_EnergyOverflow>()
      .State<&V::IsTimeLock, &V::IsEnergyLock>()
      .Methods<&V::OnClickRecieveTimeReward, &V::OnClickRecieveStaminaReward, &V::ShowRewardPage,
               &V::ShowRewardPageNoPop, &V::OnClickOpenHelpTime, &V::OnClickOpenHelpEnergy, &V::OnClickBack>();
}
