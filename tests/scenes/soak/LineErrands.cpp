#include "LineErrands.h"

#include "../pilot/Pilot.h"
#include "battle/actors/PlayerActor.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/PTBattleMgr.h"
#include "battle/flow/queries/BattleQueries.h"
#include "data/player/PlayerData.h"
#include "engine/scene/Scenes.h"
#include "framework/core/EventManager.h"
#include "framework/core/events/NetworkEvent.h"
#include "framework/game/account/PlayerModel.h"
#include "game/progress/equipment/EquipSystem.h"
#include "net/game/messages/equipment/BagMessages.h"
#include "server/LocalServer.h"
#include "server/rules/Turn.h"
#include "ui/screens/hub/UIMainCtrl.h"

using namespace engine;
using BattleUtils::BattleMgr;

namespace Touring {
namespace {

constexpr int MostTries = 30, LevelItem = 10;
constexpr float LongerThanAReconnect = 6;

Routine Repeat(std::vector<Act> acts, std::string goal, std::function<bool()> isReached) {
  for (int tries = 0; !isReached(); ++tries) {
    if (tries == MostTries) throw std::runtime_error(Format("no way to {0}; it says {1}", goal, ShownTexts()));
    co_await Perform(acts);
  }
}

Act Until(std::string goal, std::function<bool()> isReached, std::vector<Act> acts) {
  return Act(std::bind(&Repeat, acts, goal, isReached));
}

bool IsInHub() { return Scenes::FindFirst<UIMainCtrl>() && IsLoaded(); }

Routine Press(std::string button) {
  const Act click = AnyOf({button});
  co_await click.Run();
  for (float waited = 0; waited < LongerThanAReconnect && !BattleMgr; waited += 0.1f) co_await RealSeconds(0.1f);
}

Act StartBy(std::string button) {
  return Until("the battle", [] { return bool(BattleMgr); }, {Act(std::bind(&Press, button))});
}

Routine Play(int lastRoom, bool givesUp, void (Pilot::*start)()) {
  const Ref<Pilot> pilot = Scenes::FindFirst<Pilot>();
  pilot->GivesUpInRoom = givesUp ? lastRoom : 0;
  ((*pilot).*start)();
  for (; pilot->IsFlying(); co_await NextFrame()) {
    if (const auto player = GameHelper::Player()) player->minvincible = true;  // no battle is lost by chance
  }
  if (pilot->Last().Room != lastRoom || pilot->Last().HasWon == givesUp)
    throw std::runtime_error("the pilot " + pilot->Last().ToString());
}

Act GiveUpIn(int room) { return Act(std::bind(&Play, room, true, &Pilot::Fly)); }
Act Win(int rooms) { return Act(std::bind(&Play, rooms, false, &Pilot::Fly)); }
Act FollowGuideIntoBattle() { return Act(std::bind(&Play, 1, true, &Pilot::StartFromHub)); }

Act FightsWithLoan() {
  return Holds("the lent weapon", [] {
    const auto& lent = EquipSystem::Instance().DailyWepaon;
    return lent && PlayerModel::LocalRecord()->ActorData.GetPart(PartType::Weapon) == lent->Id;
  });
}

// Its armor is what the guide begins with.
Act GiveUpFirstBattle() {
  return Act([] { return Perform({FollowGuideIntoBattle(), Shown("guidePage")}); });
}

// A run that was cut short is resumed, in whatever room.
Routine GiveUpAtOnce() {
  const auto isPlaying = [] { return GameHelper::Player() && BattleMgr->FSM_LOADANISTATE() == BattleAniState::Stop; };
  const std::vector<Act> start{StartBy("battle"), Holds("the first room", isPlaying),
                               Holds("a mecha that is alive", [] { return GameHelper::Player()->HP() > 0; })};
  co_await Perform(start);
  co_await Play(BattleMgr->CurRoundNum, true, &Pilot::Fly);
}

bool IsGuided() { return IsInHub() && Scenes::FindFirst<UIMainCtrl>()->guidePage->ActiveInHierarchy(); }

Routine StepBack() {
  const std::vector<std::string> waysBack{"btnGiveup",   "btnBack", "Btn_Back", "Btn_CloseTab",
                                          "Btn_Confirm", "back",    "main"};
  const Act step = IsGuided() ? FollowGuideIntoBattle() : AnyOf(waysBack);
  co_await step.Run();
}

// As a buff's script would ask for it.
Act DrawBuff() {
  return Do([] { EventManager::QueueEvent(NetworkEvent(NetworkEventType::GetRandomBuff)); });
}

// Stamina does not grow above its limit, so each loss of it is a payment.
Act Stock() {
  return Do([] {
    TheServer().Edit([](const Server::Turn& turn) {
      turn.Bag().Items->Set(LevelItem, 1);
      turn.Bag().Items->Set(static_cast<int>(Server::ITEM_TYPE::STAMINA), 100);
    });
  });
}

std::vector<Act> operator+(std::vector<Act> first, const std::vector<Act>& then) {
  first.insert(first.end(), then.begin(), then.end());
  return first;
}

}  // namespace

Act LogIn() { return Until("the hub", &IsInHub, {AnyOf({"WarnWindow/Btn_Confirm", "Btn_Start"}), Wait(0.5f)}); }

Act TryBattle() { return Act(&GiveUpAtOnce); }

Act FindHome() {
  const auto isHome = [] { return IsInHub() && !IsGuided() && CanClick("btnHead") && CanClick("battle"); };
  return Until("the main page", isHome, {Act(&StepBack)});
}

// clang-format off
std::vector<Act> Upbringing() {
  return {"Btn_Confirm", Wait(1), GiveUpFirstBattle(), FollowGuideIntoBattle(), "playerBag", "list/10", "use",
          CloseNews(), FindHome(), Reach(6), Wait(1), CloseNews(),
          "battle", WinRooms(6), GoHome(), CloseNews(),
          "challenge", "Root_ChallengeCard#0", "battle", WinRooms(10), Archive(), Wait(1), Lose(), GoHome(),
          CloseNews(), Stock(), Wait(1)};
}

std::vector<Errand> Errands() {
  using enum Errand::Kind;
  using Acts = std::vector<Act>;
  constexpr bool Newcomer = true;
  const Acts logInAgain{"btnHead", "btnLogin", LogIn()}, named{"Btn_Confirm", Wait(1), GiveUpFirstBattle()}, guided{FollowGuideIntoBattle()},
      weapon{"character", "Slot_Weapon", "Btn_Upgrade"}, armor{"character", "Slot_Body", "btnOpenArmorLevelUp"},
      tuning = armor + Acts{"btnBottomReform", "btnReform", "btnReform", "btnReform", "btnReform", "btnBottomTuning"},
      install{"Root_Empty/Btn_Install", "300003", "chipDetailUIView/Btn_Install"},
      endless{"challenge", "Root_ChallengeCard#0"}, weaponTrial{"challenge", "Root_ChallengeCard#1"},
      oneRoom{StartBy("battle"), GiveUpIn(1)}, threeRooms{StartBy("battle"), GiveUpIn(3)},
      loan{StartBy("Btn_StartChallenge"), FightsWithLoan(), GiveUpIn(1)}, archived{StartBy("battle"), GiveUpIn(11)},
      nightmare{"Btn_Nightmare", StartBy("Btn_StartNightmare"), GiveUpIn(1)};
  return {
    {"GetPlayerInfo",          Unasked, {}, logInAgain},
    {"LoadData",               Unasked, {}, logInAgain},
    {"GetYieldStat",           Unasked, {}, logInAgain},
    {"GetRankPage",            Unasked, {}, logInAgain, "at the login"},
    {"ChangeNickname",         Asked,   {}, {"Btn_Confirm"}, "", 0, Newcomer},
    {"SaveData",               Unasked, {}, named, "after the name", 0, Newcomer},
    {"SaveData",               Unasked, named, guided, "of the guide's first step", 0, Newcomer},
    {"SaveData",               Unasked, named, guided, "of the guide's last step", 2, Newcomer},
    {"ReplaceEquip",           Unasked, named, guided, "in the guide", 0, Newcomer},
    {"UpgradeSlot",            Unasked, named, guided, "in the guide", 0, Newcomer},

    {"UseLevelUpItem",         Asked,   {"playerBag"}, {"list/10", "use"}},
    {"DigestStaminaDrug",      Asked,   {"playerBag"}, {"list/5", "use"}},
    {"UnwrapChest",            Asked,   {"playerBag"}, {"list/500001", "use"}},
    {"BioChipDebrisExchange",  Asked,   {"playerBag"}, {"list/9", "use"}},
    {"UseBioChipExchangeCard", Asked,   {"playerBag"}, {"list/320001", "use"}},
    {"UsingWeaponFragment",    Asked,   {"playerBag", "Tab_Fragments"}, {"list/110002", "use"}},
    {"UsingBioChipFragment",   Asked,   {"playerBag", "Tab_Fragments"}, {"list/310002", "use"}},
    {"DecomposeArmor",         Asked,   {"playerBag", "Tab_Armor", "btnDecompose", "listArmor#0"},
                                        {"btnDecompose", "btnConfirmOK"}},

    {"ReplaceEquip",           Asked,   {"character"}, {"Slot_Body", "change", "equip"}},
    {"UpgradeSlot",            Asked,   weapon, {"btnLevelUp"}, "of the weapon"},
    {"UpgradeSlot",            Asked,   armor, {"btnLevelUp"}, "of an armor"},
    {"WeaponRankUp",           Asked,   weapon + Acts{"btnBottomStarUp"}, {"btnStarUp"}},
    {"ArmorRemold",            Asked,   armor + Acts{"btnBottomReform"}, {"btnReform"}},
    {"GetArmorTuningProp",     Asked,   tuning, {"btnTuning"}},
    {"SetArmorTuningProp",     Asked,   tuning + Acts{"btnTuning"}, {"btnConfirm"}},
    {"SetBioChipMainSlotHintState", Unasked, {}, {"mastery"}},
    {"InstallBioChip",         Asked,   {"mastery"}, install},
    {"UnloadBioChip",          Asked,   Acts{"mastery"} + install + Acts{FindHome(), OpenMastery()}, {RemoveMastery()}},
    {"IncreBioChipStarNum",    Asked,   {"mastery", "Btn_Upgrade", "300003"}, {"chipUpgradeDetailUIView/Btn_Upgrade"}},

    {"GachaSpin",              Asked,   {"btnDownSupply"}, {"btnSupply5", "btnNoticeOK"}},
    {"SignAndGetReward",       Asked,   {"btnOpenSign"}, {"btnSign"}},
    {"GetSignStageReward",     Asked,   {"btnOpenSign", Rewarded("btnSign"), Outside(), Wait(2)}, {"rewardBoxes"}},
    {"GetMissionReward",       Asked,   {"btnOpenTask"}, {"btnGet"}},
    {"GetMissionIntegralReward", Asked, {"btnOpenTask", Rewarded("btnGet"), Outside()}, {"boxPoints"}},
    {"SettleTimePersistYield", Asked,   {"Btn_Overflow"}, {"Btn_RecieveTime"}},
    {"SettleOverFlowedRecoverStaminaYield", Asked, {"Btn_Overflow"}, {"Btn_RecieveEnergy"}},
    {"GetChapterLevelReward",  Asked,   {"Btn_ChapterReward"}, {"Btn_RecieveAll"}, "of a chapter"},
    {"GetChapterLevelReward",  Asked,   endless + Acts{"bonus"}, {"get"}, "of the endless run"},
    {"GetRankPage",            Unasked, {}, endless},
    {"ClearBattleArchive",     Asked,   endless + Acts{"save", "resetSave"}, {"yes"}},
    {"SetChallengeHintState",  Unasked, {}, weaponTrial},
    {"GetWeaponForInstance",   Asked,   weaponTrial, {"Toggle_ChallengeCard"}},

    {"SaveData",               Unasked, {}, oneRoom, "before a battle"},
    {"EnterChapter",           Unasked, {}, oneRoom},
    {"EnterChapter",           Unasked, weaponTrial + Acts{"Toggle_ChallengeCard"}, loan, "with a loan"},
    {"EnterChapter",           Unasked, endless, archived, "from the archive"},
    {"EnterChapter",           Unasked, {"challenge"}, nightmare, "of the nightmare"},
    {"GetNightmareBossInfo",   Unasked, {"challenge"}, nightmare},
    {"EnterLevel",             Unasked, {}, oneRoom, "of room 0"},
    {"EnterLevel",             Unasked, {}, threeRooms, "of room 2", 2},
    {"BattleEnd",              Unasked, {}, oneRoom, "of room 0"},
    {"BattleEnd",              Unasked, {}, threeRooms, "of a room", 1},
    {"BattleEnd",              Unasked, {}, oneRoom, "of a defeat", 1},
    {"BattleEnd",              Unasked, {}, {StartBy("battle"), Win(6)}, "of a victory", 6},
    {"GetBuffList",            Unasked, {}, threeRooms},
    {"PushBuff",               Unasked, {}, threeRooms},
    {"PickPushBuff",           Unasked, {StartBy("battle"), Wait(3)}, {DrawBuff(), GiveUpIn(2)}},
    {"SetBattleArchive",       Unasked, endless, archived},
    {"GetChapterState",        Unasked, {}, oneRoom},
    {"BattleClear",            Unasked, {}, oneRoom},
  };
}
// clang-format on

}  // namespace Touring
