#include "Bench.h"
#include "app/GameStart.h"
#include "data/config/StaticDataUtils.h"
#include "engine/scene/SceneObject.h"
#include "framework/core/EventManager.h"
#include "framework/game/account/PlayerModel.h"
#include "game/progress/GameDataHelper.h"
#include "game/progress/chapters/ChapterSystem.h"
#include "game/progress/equipment/ChipSystem.h"
#include "game/progress/equipment/MasterySystem.h"
#include "game/progress/properties/RoleAttributes.h"
#include "game/progress/reddots/RedPointSystem.h"
#include "game/progress/reddots/StateCodeUpdateSystem.h"
#include "support/Sandbox.h"
#include "support/server/SamplePlayer.h"

using namespace engine;
using Internet::Data::PlayerInfo;

namespace {

void RefreshModels(const Shared<PlayerInfo>& record) {
  PlayerModel::SetServerRecord(record);
  StaticDataUtils::Instance()->UpdateNetInfo(*record);
  EquipSystem::Instance().UpdateNetInfo(*record);
  ChipSystem::Instance().UpdateNetInfo(record);
  MasterySystem::Instance().UpdateNetInfo(*record);
  ChapterSystem::Instance().UpdateNetInfo(*record);
  RoleAttributes::Instance().UpdatePlayerAttributes();
}

void RefreshDots() {
  using Codes = StateCodeUpdateSystem;
  for (const auto update :
       {Codes::UpdateChipMainSlotAccessable, Codes::UpdateChallengeAccessable, Codes::UpdateMainChapterRewardAvailable,
        Codes::UpdateMainSlotInstallable, Codes::UpdateChipUpgradeable, Codes::UpdateOverflowAvailable,
        Codes::UpdatePlayerBagItemUseable, Codes::UpdateChallengeEndlessRewardLevelAvailable}) {
    update();
  }
  // Nothing in the sample's bag is stronger than what is worn, so every piece is weighed.
  bench::DoNotOptimize(GameDataHelper::ShouldShowEquipReddot());
  bench::DoNotOptimize(GameDataHelper::ShouldShowSupplyReddot());
  EventManager::Instance().Drain();
}

}  // namespace

BENCH(ProgressRefresh) {
  LogCapture log;
  const Sandbox app(Stage::BeforeFirstScene);
  const Task<bool> start = GameStart::Run();
  if (!Sandbox::StepUntil([&] { return start.IsDone(); }) || !start.Result()) {
    throw std::runtime_error("the game did not start");
  }
  PlayerModel::SetIsNet(true);
  RedPointSystem::Instance()->InitRedPointTreeNode();

  const auto withPieces = [&](int pieces) {
    const auto refresh = [record = Share(SamplePlayer::NewPlayer(pieces))] {
      RefreshModels(record);
      RefreshDots();
    };
    return bench::Contender{refresh, [&] { log.TakeInfos(); }};
  };
  bench::Compare("refresh all models and red dots from 2,000 pieces", withPieces(2000), "from 100", withPieces(100),
                 bench::AtMost(25));
}
