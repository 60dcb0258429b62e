#include "game/GameData.h"

#include "battle/buffs/PlayerInsideGrowCtrl.h"
#include "data/config/StaticDataUtils.h"
#include "data/design/DataManager.h"
#include "data/design/progress/GuideTables.h"
#include "data/design/progress/SystemTables.h"
#include "data/helpers/TimeHelper.h"
#include "engine/base/text/Parse.h"
#include "engine/base/text/Text.h"
#include "framework/game/account/GameSettings.h"
#include "framework/game/account/SaveFlags.h"
#include "framework/game/audio/AudioSystem.h"
#include "game/NetworkEventUIMaskManager.h"
#include "game/progress/chapters/ChapterSystem.h"
#include "game/progress/equipment/ChipSystem.h"
#include "game/progress/equipment/EquipSystem.h"
#include "game/progress/equipment/MasterySystem.h"
#include "game/progress/properties/GamePropSystem.h"
#include "game/progress/properties/PlayerProp.h"
#include "game/progress/properties/RoleAttributes.h"
#include "game/requests/LostAnswer.h"
#include "net/game/connection/ReconnectManager.h"
#include "scripting/lua/CallLuaSystem.h"

using namespace Requests;
using Vantrel::Data::LocalData;

namespace {

constexpr float ScriptsDelay = 0.2f;

void TakeFlags(const ListOf<Shared<SaveData>>& flags) {
  std::vector<int> guides;
  for (const Shared<SaveData>& flag : OrEmpty(flags)) {
    if (!flag || !flag->Key || flag->Value.value_or("") != GameHelper::Pass) continue;
    GameHelper::NetSaveData.Set(*flag->Key, GameHelper::Pass);
    if (flag->Key->find(GameHelper::GuideKey) == std::string::npos) continue;
    if (const auto id = engine::TryParse<int>(engine::Text::Replace(*flag->Key, GameHelper::GuideKey, "")))
      guides.push_back(*id);
  }
  GameHelper::CallLuaGuide(std::move(guides));
}

// They are stored by account, and the sound was set up before one was known.
void ApplySoundSettings() {
  const engine::Ref<GameSettings> settings = GameSettings::Instance()->Init();
  const engine::Ref<AudioSystem> audio = AudioSystem::Existing();
  if (!audio) return;
  audio->SetBGMMute(settings->IsBGMMute());
  audio->SetBGMdBEx(settings->GetBGMVolume());
  audio->SetSEdBEx(settings->GetSEVolume());
}

// The chapter that its victory has opened, once the player has seen that one and until a room of it is won. A start of
// the chapter itself may be paid, and then another would lose it.
int OnwardFrom(int chapter) {
  if (GameData::HasUnfinishedStart()) return chapter;
  const ChapterSystem& chapters = ChapterSystem::Instance();
  for (const int id : chapters.GetNextChapters(chapter)) {
    const auto next = ChapterSystem::GetChapterByIndexType(id, ChapterType::Main);
    const bool isOpen = next && !next->IsLock() && chapters.IsOpenAtServer(id);
    if (isOpen && !next->isUnseen && next->currentCompleteLevel == 0) return id;
  }
  return chapter;
}

// To the one that was played last, or on from it: the server hears of a new choice only when its battle starts. It is
// shown while a challenge is current.
void ReturnToMainChapter(const Internet::Data::ChapterState& state) {
  ChapterSystem& chapters = ChapterSystem::Instance();
  const int difficulty = state.CurrentMainChapterDifficulty;
  const int newest = OrEmpty(state.CurrentMaxMainChapterId).ValueOr(difficulty);
  const int chapter = OnwardFrom(OrEmpty(state.CurrentMainChapterId).ValueOr(difficulty, newest));
  if (!ChapterSystem::GetChapterByIndexType(chapter, ChapterType::Main)) return;
  if (!ChapterSystem::MapChapterIdToData.Contains(chapters.currentChapterId)) chapters.SetCurrentChapterId(chapter);
  if (chapters.CurChapBattleType() != ChapterBattleType::Main) {
    chapters.buffMainChapterId = chapter;
  } else if (state.CurrentLevelIdx == 0) {  // otherwise its run goes on
    chapters.SetCurrentChapterId(chapter);
  }
}

// The flags are asked for last, since only the latest request is sent again after a lost line.
void TakeRecord(GameData& model, const Shared<PlayerInfo>& info) {
  const int level = info->PlayerBase->Level;
  LostAnswer::Forget();
  PlayerModel::SetServerRecord(info);
  ApplySoundSettings();
  model.UpdateNetInfo();
  ReturnToMainChapter(OrEmpty(info->ChapterState));
  Local().lv = model.PlayerLevelOrg = level;
  EventManager::QueueEvent(NetworkEvent(NetworkEventType::EndlessGetRank));
  EventManager::QueueEvent(NetworkEvent(NetworkEventType::NightMareGetRank));
  LocalData().SystemOpenConfig->CloseAll();
  LocalData().SystemOpenConfig->InitOpenStatus();
  Local().PlayerProp->SetBaseProp(level);
}

}  // namespace

void GameData::OnWake() {
  MonoSingleton::OnWake();
  InitNetMap();
  held_.Listen(engine::On<&GameData::NetworkEventHandler>(this));
  held_.Listen(engine::On<&GameData::UpdateNetBagInfoHandler>(this));
  held_.Listen<PlayerRecordEvent>([this](const PlayerRecordEvent& event) { Renew(event.info); });

  // A newer GameData may have taken a slot by the time this one goes.
  const auto receive = [this](auto& slot, auto handler) {
    slot = handler;
    held_.OnRelease([&slot, handler] {
      if (slot == handler) slot = nullptr;
    });
  };
#define RECEIVE(Message, Handler) receive(Data::OnEvent##Message, engine::On<&GameData::Handler>(this));
  PUSH_HANDLERS(RECEIVE)
}

void GameData::InitNetMap() {
#define MAP(Kind, Handler) MapNetTypeToActions.Add(NetworkEventType::Kind, &Handler);
  REQUEST_HANDLERS(MAP)
}

void GameData::BuildModels() {
  GamePropSystem::Instance().InitPropFriendType();
  PlayerModel::SetLocalRecord(std::make_shared<PlayerData>());
  try {
    Local().NewDebugData();
    EquipSystem::Instance().InitEquipData();
    if (!EquipSystem::Instance().CurrentEquipped.Contains(PartType::Weapon))
      throw std::runtime_error("the weapon table marks no weapon as equipped from the start");
    PlayerInsideGrowCtrl::Instance().InitBuffWeight();
    ChapterSystem::Instance().InitChapterData();
  } catch (...) {
    PlayerModel::SetLocalRecord(nullptr);
    throw;
  }
}

engine::Task<> GameData::InitData() {
  BuildModels();
  return StartScripts();
}

engine::Task<> GameData::StartScripts() {
  const engine::Ref<GameData> self = this;
  co_await engine::Seconds(ScriptsDelay);
  if (self) CallLuaSystem::Instance().Init();
}

void GameData::OnGameLoadIn(Shared<PlayerInfo> info, engine::Callback<bool> OnNetSaveFlushCall) {
  TakeRecord(*this, info);
  GameHelper::TimeHelper.UpdateSvrDateTime(info->PlayerTime->LastLogin);
  CheckNetSaveData(std::move(OnNetSaveFlushCall));
}

void GameData::OnLoadIn(const NetworkEvent& e) {
  TakeRecord(*Instance(), e.info);
  CheckNetSaveData(nullptr);
}

void GameData::Renew(Shared<PlayerInfo> record) {
  PlayerModel::SetServerRecord(record);
  ChapterSystem::Instance().KeepChoice([this] { UpdateNetInfo(); });
  Local().PlayerProp->SetBaseProp(record->PlayerBase->Level);
  EventManager::QueueEvent(UpdateNetBagInfoEvent());
  using enum UIEventType;
  for (const UIEventType news :
       {oOutResourceUpdate, oPlayerBaseInfoUpdate, OnMissionStateUpdate, OnSignStateUpdate, OnGachaStateUpdate})
    Tell(news);
}

void GameData::UpdateNetInfo() {
  if (!PlayerModel::ServerRecord()) return;
  UpdateNetBagInfo();
  MasterySystem::Instance().UpdateNetInfo(Record());
  ChapterSystem::Instance().UpdateNetInfo(Record());
  RoleAttributes::Instance().UpdatePlayerAttributes();
}

void GameData::UpdateNetBagInfo() {
  const Shared<PlayerInfo> record = PlayerModel::ServerRecord();
  if (!record) return;
  StaticDataUtils::Instance()->UpdateNetInfo(*record);
  EquipSystem::Instance().UpdateNetInfo(*record);
  ChipSystem::Instance().UpdateNetInfo(record);
}

void GameData::ClearData() {
  RoleAttributes::Instance().ClearData();
  ChipSystem::Instance().ClearData();
  GamePropSystem::Instance().ClearData();
  EquipSystem::Instance().ClearData();
  MasterySystem::Instance().ClearData();
  ChapterSystem::Instance().ClearData();
  StaticDataUtils::Instance()->Dispose();
  CallLuaSystem::Instance().Dispose();
  PlayerModel::SetServerRecord(nullptr);
  PlayerModel::SetLocalRecord(nullptr);
  MapNetTypeToActions.Clear();
  held_.Release();
  Dispose();
}

void GameData::CheckNetSaveData(engine::Callback<bool> OnSuccessFlushCall) {
  GameHelper::InitNetSaveData();
  std::vector<std::string> keys = GameHelper::NetSaveData.Keys();
  for (const auto& guide : *LocalData().GuideTotalConfig)
    keys.push_back(GameHelper::GuideKey + engine::ToString(guide->GuideId));
  for (const auto& system : *LocalData().BusinessModConfig)
    keys.push_back(engine::Format("SystemOpen_{0}", system->Id));
  CheckGuideNetSaveData(keys, std::move(OnSuccessFlushCall));
}

void GameData::CheckGuideNetSaveData(const std::vector<std::string>& list, engine::Callback<bool> OnSuccessFlushCall) {
  NetworkEvent load(NetworkEventType::LoadData);
  load.strList.Ensure().assign(list.begin(), list.end());
  load.loadValueList = &TakeFlags;
  load.afterNetWaitBool = std::move(OnSuccessFlushCall);
  EventManager::QueueEvent(std::move(load));
}

bool GameData::HasBattleArchive(int chapId) { return OrEmpty(Record().ChapterState->BattleArchives).Contains(chapId); }

void GameData::ResetEndlessSave(int id) { Record().ChapterState->BattleArchives.Ensure().Remove(id); }

void GameData::NetworkEventHandler(const NetworkEvent& e) {
  if (!PlayerModel::IsNet()) return;
  const auto handler = MapNetTypeToActions.ValueOr(e.type);
  if (!handler) throw std::runtime_error(engine::Format("不包含的网络类型{0}", e.type));
  const engine::Ref<NetworkEventUIMaskManager> mask = NetworkEventUIMaskManager::Instance();
  if (!mask->OpenMask(e)) return;
  try {
    handler(e);
  } catch (...) {
    Conclusion(e, {}).Fail(std::current_exception());
  }
  mask->CloseMask(e);
}

void GameData::CommonErrorHandler(std::exception_ptr exception) {
  if (!exception) return;
  try {
    std::rethrow_exception(exception);
  } catch (const Quillet::QuilletNetworkError& error) {
    engine::Log::Error("网络错误QuilletNetworkError！{0} {1}", error.Code, error.what());
  } catch (const Quillet::QuilletInnerError& error) {
    engine::Log::Error("网络错误QuilletInnerError！{0} {1}", error.Code, error.what());
  } catch (const std::exception& error) {
    if (*error.what()) engine::Log::Error("{0}", error.what());
  }
}

// Scripts know the members of RoleAttributes as GameData's.
template <auto Member>
static decltype(auto) OfRole() {
  return std::invoke(Member, RoleAttributes::Instance());
}

DESCRIBE(GameData) {
  using G = GameData;
  using R = RoleAttributes;
  type.State<&G::PlayerLevelOrg, &G::MapNetTypeToActions>()
      .Property<&PlayerModel::LocalRecord>("PlayerData")
      .Property<&PlayerModel::ServerRecord, &PlayerModel::SetServerRecord>("NetPlayerInfo")
      .Properties<&PlayerModel::IsNet>()
      .Methods<&G::InitData, &G::OnGameLoadIn, &G::UpdateNetInfo, &G::UpdateNetBagInfo, &G::ClearData,
               &G::CheckNetSaveData, &G::CheckGuideNetSaveData, &G::HasBattleArchive, &G::ResetEndlessSave,
               &G::NetworkEventHandler>()
      .Property<&OfRole<&R::chargingAttributeDic>>("chargingAttributeDic")
      .Property<&OfRole<&R::technologyAttributeDic>>("technologyAttributeDic")
      .Property<&OfRole<&R::resonanceAttributeDic>>("resonanceAttributeDic")
      .Method<&OfRole<&R::UpdatePlayerAttributes>>("UpdatePlayerAttributes")
      .Method<&OfRole<&R::UpdateRoleChargingAttributes>>("UpdateRoleChargingAttributes")
      .Method<&OfRole<&R::UpdateRoleTechnologyAttributes>>("UpdateRoleTechnologyAttributes")
      .Method<&OfRole<&R::UpdateResonanceAttributes>>("UpdateResonanceAttributes");
#define SHOW_HANDLER(Kind, Handler) type.Methods<&G::Handler>();
  REQUEST_HANDLERS(SHOW_HANDLER)
}

DESCRIBE_NAMESPACE(GameHelper) { type.Property<&GameData::Instance>("GameDataIns"); }
