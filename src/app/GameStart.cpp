#include "app/GameStart.h"

#include "data/config/StaticDataUtils.h"
#include "data/design/DataManager.h"
#include "data/player/PlayerData.h"
#include "framework/core/MonoEventManager.h"
#include "framework/game/account/PlayerModel.h"
#include "framework/game/audio/AudioSystem.h"
#include "game/GameData.h"
#include "game/progress/chapters/ChapterSystem.h"
#include "game/progress/properties/CombatEffectiveness.h"

using namespace engine;

namespace {

void Report(const PlayerData& player) {
  std::string slots;
  const std::vector<Shared<ActorPart>> parts = player.GetEquipedActorParts(false);
  for (const Shared<ActorPart>& part : parts) {
    slots += Format("{0}{1} {2}", slots.empty() ? "" : ", ", part->PartType, part->Name);
  }
  Log::Info("Player record: level {0}, {1} parts equipped ({2}), {3} in the bag", player.lv, parts.size(), slots,
            player.Bag.MapItemIDToActorPart.size());
  Log::Info("Player properties: attack {0}, HP {1}, combat effectiveness {2:F0}",
            GamePropSystem::Prop(PropNameType::Attack).OutsideValue(),
            GamePropSystem::Prop(PropNameType::MaxHp).OutsideValue(), GameDataHelper::CalcPlayerCE());
}

void Report(const ChapterSystem& chapters) {
  Log::Info("Chapters: {0} built ({1} normal, {2} hard), {3} levels, {4} monsters, {5} challenges",
            chapters.MapChapterIdToData.size(), chapters.GetChapterNormalData().size(),
            chapters.GetChapterHardData().size(), chapters.MapLevelIdToData.size(), chapters.MapMonsterIdToData.size(),
            chapters.MapChallengeDetailIdToData.size());
}

}  // namespace

Task<bool> GameStart::Run() {
  const char* step = "the event pump";
  try {
    MonoEventManager::Instance()->Init();

    step = "the sound";
    AudioSystem::Instance()->Init();

    step = "the configuration assets";
    StaticDataUtils::Instance()->Init();

    step = "the design tables";
    co_await Vantrel::Data::DataManager::AutoReader();

    step = "the catalogue of parts";
    StaticDataUtils::Instance()->Check();

    step = "the player's record";
    GameData::BuildModels();
    Report(ChapterSystem::Instance());
    Report(*PlayerModel::LocalRecord());
  } catch (const std::exception& error) {
    Log::Error("Start-up failed at {0}: {1}", step, error.what());
    co_return false;
  }
  co_return true;
}
