// The chapters between battles: their state and rewards, the boards, and what a challenge lends.
#include "game/progress/chapters/ChapterSystem.h"
#include "game/progress/reddots/StateCodeUpdateSystem.h"
#include "game/requests/LostAnswer.h"

using namespace Requests;

void GameData::OnRequestChapterState(const NetworkEvent& e) {
  Ask(e, GetChapterState(), Logged(), [](auto state) {
    Record().ChapterState = state;
    ChapterSystem& chapters = ChapterSystem::Instance();
    chapters.KeepChoice([&] { chapters.UpdateNetInfo(Record()); });
    Tell(UIEventType::OnChapterStateUpdate);
  });
}

void GameData::OnRequestGetChapterLevelReward(const NetworkEvent& e) {
  using R = GetChapterLevelReward;
  const R request = With<&R::ChapterId, &R::LevelIdx, &R::Greedy, &R::CourseType, &R::InstanceType, &R::Difficulty>(
      e.ChapterId, e.LevelIdx, e.IsRecieveAll, e.COURSE_TYPE, e.INSTANCE_TYPE, e.intParam1);
  using Answer = GetChapterLevelRewardResp;
  const auto read = TheReward(&Answer::Reward, &Answer::ChapterState, &PlayerInfo::ChapterState);
  const auto rewarded = [](const RecordView& record) { return OrEmpty(record->ChapterState).ChapterRewardLevelNode; };
  AskOnce(e, request, Shown(e, Logged()), rewarded, read, [received = e.call](auto answer) {
    Update(&PlayerInfo::ChapterState, answer->ChapterState);
    received(answer->Reward);
    StateCodeUpdateSystem::UpdateMainChapterRewardAvailable();
    Gain(UIEventType::OnGetChapterReward)(answer->Reward);
  });
}

void GameData::OnEndlessGetRank(const NetworkEvent& e) {
  Ask(e, With<&GetRankPage::RankType>(e.rankType), Warned(), [](auto page) {
    Local().playerRank = page->SelfRankRecord;
    Tell<&UIUpdateEvent::rankData>(UIEventType::OnEndlessRankUpdate, page);
  });
}

void GameData::OnNightMareGetRank(const NetworkEvent& e) {
  Ask(e, With<&GetRankPage::RankType>(RANK_TYPE::NIGHTMARE_BOSS), Warned(), [](auto page) {
    Local().playerNightMareRank = page->SelfRankRecord;
    Local().NightMareRankList = OrEmpty(page->RankRecords);
    Tell<&UIUpdateEvent::rankData>(UIEventType::OnNightMareRankUpdate, page);
  });
}

void GameData::OnGetDailyWeaponById(const NetworkEvent& e) {
  Ask(e, With<&GetWeaponForInstance::InstanceId>(e.intParam1), Shown(e, Logged()), e.afterNetWaitWeapon);
}

void GameData::OnGetDailyWeaponByIdLua(const NetworkEvent& e) {
  const int64_t id = e.longParam1;
  Ask(e, With<&GetWeaponForInstance::InstanceId>(static_cast<int32_t>(id)), Logged(), [id](auto weapon) {
    Tell<&UIUpdateEvent::weapon, &UIUpdateEvent::longParam1>(UIEventType::OnGetDailyWeaponLua, weapon, id);
  });
}
