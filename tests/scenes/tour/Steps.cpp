#include "../common/Acts.h"
#include "engine/base/system/Clock.h"
#include "net/protocol/transport/io/Timer.h"
#include "server/LocalServer.h"
#include "server/rules/Rules.h"

using namespace engine;
using namespace Internet::Data;
using namespace std::chrono_literals;

namespace Touring {
namespace {

Act Saved(std::string what, std::function<bool(const Server::Account&)> condition) {
  return Holds("the server to have " + what, [=] { return condition(TheServer().Current()); });
}

Act Flag(std::string key) {
  return Saved(key, [=](const Server::Account& account) { return account.Flags.Contains(key); });
}

Act Has(int item, int count) {
  return Saved(Format("{0} of item {1}", count, item),
               [=](const Server::Account& account) { return account.Record.PlayerBag->Items->ValueOr(item) == count; });
}

Act Wears(EQUIP_TYPE slot, int code) {
  return Saved(Format("{0} worn", code), [=](const Server::Account& account) {
    const int64_t id = account.Record.PlayerSlots->EquipSlots->At(slot);
    const auto& bag = *account.Record.PlayerBag;
    return (slot == EQUIP_TYPE::WEAPON ? bag.Weapons->At(id)->Code : bag.Armors->At(id)->Code) == code;
  });
}

Act BodyArmorIs(QUALITY quality) {
  return Saved(Format("{0} body armor", quality), [=](const Server::Account& account) {
    const int64_t id = account.Record.PlayerSlots->EquipSlots->At(EQUIP_TYPE::BODY);
    return account.Record.PlayerBag->Armors->At(id)->Quality == quality;
  });
}

Act Off(std::string path) {
  return Holds(path + " to be off", [=] { return !CanClick(path); });
}

Act FirstChipSlot(bool isFilled) {
  return Saved(isFilled ? "a chip installed" : "no chip installed", [=](const Server::Account& account) {
    return (account.Record.PlayerSlots->MainBioChipSlots->at(0) > 0) == isFilled;
  });
}

Act FirstChipIs(QUALITY quality) {
  return Saved(Format("a {0} chip", quality), [=](const Server::Account& account) {
    const int64_t id = account.Record.PlayerSlots->MainBioChipSlots->at(0);
    return account.Record.PlayerBag->BioChips->At(id)->Quality == quality;
  });
}

// A window of that title, with a text.
Act Help(std::string title) { return Sees(title + "\\|HELP\\|[^|]{20,}"); }

Act ServerSilent() {
  return Do([] { TheServer().SetSilent(true); });
}

Act TimeOut() {
  return Do([] { Quillet::NetClock::Advance(3s); });
}

Act ServerBack() {
  return Do([] { TheServer().SetSilent(false); });
}

// The server looks at its clock once in a real second, which may be many of the game's.
Act NextDay() {
  return Do([] {
    Clock::Advance(TheServer().Current().Record.PlayerTime->NextDayUpdate - DateTime::Now());
    TheServer().Edit(&Server::SettleTime);
  });
}

Act AllRequestsSeen() {
  return Do([] {
    std::set<std::string> seen = TheServer().RequestsSeen();
    seen.insert("BattleClear");
#define EXPECT_SEEN(Request) \
  if (!seen.contains(#Request)) Log::Error("Tour: the server has seen no " #Request);
    RULED_REQUESTS(EXPECT_SEEN)
#undef EXPECT_SEEN
  });
}

}  // namespace

// A step ends where its picture is taken, so the next one begins by closing what is open.
std::vector<Step> Steps() {
  constexpr int Stamina = 3, ChipCoin = 9;
  constexpr bool CutsTheLine = true;
  // clang-format off
  return {
    {"age",              {"Btn_Age", Shown("Panel_Age")}},
    {"nickname",         {"Btn_Age_Confirm", "Btn_Start", "Btn_RandomName"}},
    {"hub",              {"Btn_Confirm", Gone("Input_NamaField"), Wait(1)}},
    {"first-battle",     {"battle", Wait(2)}},
    {"guide",            {Lose(), GoHome(), Shown("guidePage"), Wait(1)}},
    {"guide-armor",      {"character", "Slot_Body", "change"}},
    {"guide-worn",       {"equip", Wears(EQUIP_TYPE::BODY, 202001), Shown("guideBlank")}},
    {"guide-upgrade",    {"guideBlank", "Slot_Weapon", "Btn_Upgrade", Shown("guideBlank")}},
    {"guide-end",        {"guideBlank", Paid("btnLevelUp"), Sees("晨星步枪\\|Dawn rifle\\|Lv:2\\|")}},
    {"guide-over",       {"guideBlank", Flag("Main_10"), "btnBack", "main", Shown("battle"), Wait(1)}},
    {"locked",           {"mastery_lock", Sees("达到3级后开放")}},

    {"bag",              {"playerBag"}},
    {"bag-item",         {"list/10", Sees("训练记录")}},
    {"level-up",         {"use", Shown("levelUpWindow")}},
    {"new-system",       {Outside(), Wait(0.5f), Sees("补给\\|Supply\\|.*Draw armor")}},
    {"potion",           {CloseNews(), Reach(6), Wait(1), CloseNews(), Gone("mastery_lock"), Shown("Btn_Overflow"),
                          "list/5", "use", Has(Stamina, 65)}},
    {"chest",            {"list/500001", Rewarded("use")}},
    {"chip-coin",        {Outside(), "list/9", Rewarded("use")}},
    {"fragments",        {Outside(), "Tab_Fragments"}},
    {"new-weapon",       {"list/110002", Paid("use"), Sees("获得新武器.*棱光射线")}},
    {"new-chip",         {Outside(), "list/310002", Paid("use"), Sees("获得奖励.*疾行回路")}},
    {"chip-exchange",    {Outside(), "Tab_Items", "list/320001", Paid("use"), Shown("Root_Reward")}},
    {"bag-armor",        {Outside(), "Tab_Armor"}},
    {"scrap-help",       {"btnDecompose", "btnHelp", Help("分解")}},
    {"scrap",            {Outside(), "listArmor#0", Sees("1/50")}},
    {"scrap-confirm",    {"btnDecompose", Shown("btnConfirmOK")}},
    {"scrapped",         {Promised("btnConfirmOK")}},

    {"equipment",        {Outside(), "btnBack", Outside(), "character"}},
    {"piece",            {"equipBag#0", Sees("要求等级：1\\|Needs level 1\\|")}},
    {"properties",       {Outside(), "characterProp", Sees("角色属性")}},
    {"weapon",           {Outside(), "Slot_Weapon", Sees("晨星步枪")}},
    {"skill",            {"UISkillItemArray#0", Sees("Spinning turret\\|.*Cooldown 12 s")}},
    {"weapons",          {Outside(), "Btn_Switch", Sees("棱光射线")}},
    {"weapons-help",     {"btnHelp", Help("武器说明")}},
    {"laser",            {Outside(), "equip", Wears(EQUIP_TYPE::WEAPON, 100002),
                          Shown("Bip001 R Hand/Weapon_Laser_Show")}},
    {"breakthrough",     {"Slot_Weapon", "Btn_Upgrade", Sees("突破"), Paid("btnLevelUp")}},
    {"level-help",       {"btnHelpLevelUp", Help("升级")}},
    {"stars",            {Outside(), "btnShiftLeft", "btnBottomStarUp", Sees("晨星步枪.*攻击\\|Attack\\|40\\|\\+4\\|")}},
    {"star-details",     {"btnDetail", Sees("暴击伤害")}},
    {"star-up",          {Outside(), Paid("btnStarUp"), Sees("升星成功.*攻击\\|Attack\\|40\\|44\\|")}},
    {"star-help",        {Outside(), "btnHelpStarUp", Help("升星")}},
    {"armor",            {Outside(), "btnBack", "Slot_Body"}},
    {"compare",          {"change", "btnCompare", Shown("armorInfoToCompare")}},
    {"armor-level",      {Outside(), Outside(), "Slot_Body", "btnOpenArmorLevelUp", Paid("btnLevelUp")}},
    {"reform",
     {"btnBottomReform", Paid("btnReform"), Paid("btnReform"), Paid("btnReform"), Paid("btnReform"),
      BodyArmorIs(QUALITY::BLUE)}},
    {"reform-help",      {"btnHelpReform", Help("改造")}},
    {"tuning-help",      {Outside(), "btnBottomTuning", "btnHelpTuning", Help("调校")}},
    {"tuning",           {Outside(), Paid("btnTuning"), Shown("btnGiveup")}},
    {"tuned",            {"btnConfirm", Gone("btnGiveup")}},

    {"chips",            {"btnBack", "mastery", Sees("还没有装入芯片")}},
    {"chip-bag",         {"Root_Empty/Btn_Install", Shown("300003")}},
    {"chip",             {"300003", Sees("能量虹吸")}},
    {"chip-installed",   {"chipDetailUIView/Btn_Install", FirstChipSlot(true), Sees("生命  HP\\|80\\|")}},
    {"chip-help",        {"Btn_Help", Sees("主槽位")}},
    {"stars-help",       {"helpWindowView/Btn_Back", "Btn_Upgrade", "Btn_Help", Help("芯片升星")}},
    {"chip-upgrade",     {"helpWindowView/Btn_Back", "300003"}},
    {"chip-stars",       {Paid("chipUpgradeDetailUIView/Btn_Upgrade"), Paid("chipUpgradeDetailUIView/Btn_Upgrade"),
                          Paid("chipUpgradeDetailUIView/Btn_Upgrade"), Shown("Btn_UpRank")}},
    {"chip-rank",        {Paid("Btn_UpRank"), Shown("rankUpView"), FirstChipIs(QUALITY::RED), Wait(1.5f)}},

    {"supply",           {"rankUpView/Btn_Back", "chipUpgradeDetailUIView/Btn_Back", "Btn_Back", "btnDownSupply",
                          Sees("\\|免费  FREE\\|")}},
    {"odds",             {"btnHelp", Sees("防具抽奖概率")}},
    {"draw-effect",      {"btnBack", "btnSupplyOnce"}},
    {"free-draw",        {Shown("btnGacha1Again")}},
    {"buy-vouchers",     {"btnBack", Sees("下次免费"), "btnSupply5", Sees("600钻石")}},
    {"five-armors",      {Paid("btnNoticeOK"), Outside(), "btnSkipEffect", Shown("btnGacha5Again")}},
    {"chip-supply",      {"btnBack", "btnChipSupply"}},
    {"five-chips",       {"btnSupply5", Paid("btnNoticeOK"), Outside(), "btnSkipEffect", Shown("btnGacha5Again")}},
    {"no-diamonds",      {"btnGacha5Again", "btnNoticeOK", Sees("钻石不足")}},

    {"sign",             {"main", "btnOpenSign"}},
    {"signed",           {Rewarded("btnSign")}},
    {"sign-box",         {Outside(), Wait(2), Rewarded("rewardBoxes")}},
    {"sign-done",        {Outside(), Off("btnSign")}},

    {"battle",           {"btnBack", Paid(Changes(Stamina, -5, "battle")), Shown("pause"), Wait(2)}},
    {"battle-controls",  {"pause", TakeBuffs(), "set", "btnPlaySettings", "toggleSkillIconLeft", Wait(0.5f)}},
    {"home",             {"toggleSkillIconRight", Outside(), Wait(0.5f), Outside(), "resume", WinRooms(6), GoHome(),
                          Sees("新章节开放.*铸造厂深层")}},
    {"next-chapter",     {CloseNews(), Sees("铸造厂深层\\|Foundry depths\\|最高：0/6")}},
    {"hard-map",         {"chapterShift", "hard", Gone("chapterView/start")}},
    {"map",              {"normal", MapNode(1102), Sees("铸造厂深层"), Sees("\\|02\\|.*START\\|5\\|")}},
    {"chapter-rewards",  {"back", Sees("铸造厂深层"), Shown("RedDot_ChpaterRewardEntrance"), "Btn_ChapterReward"}},
    {"chapter-reward",   {Rewarded("Btn_Recieve_Flexible")}},
    {"all-rewards",      {Outside(), Rewarded("Btn_RecieveAll")}},
    {"idle",             {Outside(), Shown("Btn_RecieveAll_Lock"), "Btn_Back", Shown("battle"),
                          Gone("RedDot_ChpaterRewardEntrance"), "Btn_Overflow", Wait(1)}},
    {"idle-time",        {Promised("Btn_RecieveTime")}},
    {"idle-done",        {Outside(), Promised("Btn_RecieveEnergy"), Outside(), Shown("Btn_RecieveTimeLock"),
                          Shown("Btn_RecieveEnergyLock")}},
    {"time-help",        {"Btn_Help_Time", Help("挂机收益")}},
    {"stamina-help",     {"Panel_Help/Btn_Back", "Btn_Help_Energy", Sees("超出上限的体力")}},
    {"tasks",            {"Panel_Help/Btn_Back", "Btn_Back", "btnOpenTask"}},
    {"task-reward",      {Promised("btnGet")}},
    {"task-box",         {Outside(), Rewarded("boxPoints")}},
    {"weekly-tasks",     {Outside(), "btnWeek", Sees("通过60个房间")}},
    {"main-tasks",       {"btnAchievement", Rewarded("btnGet"), Outside(), Sees("击败熔炉看守")}},

    {"challenges",       {"btnBack", "challenge"}},
    {"weapon-trial",     {"Root_ChallengeCard#1", "Toggle_ChallengeCard", Sees("\\|3/3\\|.*LOAN\\|棱光射线")}},
    {"trial-help",       {"Btn_Help", Help("武器试炼")}},
    {"trial-battle",     {"Btn_Back", "Btn_StartChallenge", WinRooms(1), Wait(2)}},
    {"trial-done",       {WinRooms(1), GoHome(), CloseNews(), "challenge", "Root_ChallengeCard#1", Sees("\\|2/3\\|")}},
    {"endless",          {"Btn_CloseTab", "Root_ChallengeCard#0", Sees("还没有人")}},
    {"endless-help",     {"Btn_help", Help("无尽回廊")}},
    {"endless-battle",   {"Btn_Back", "battle", WinRooms(10), Archive(), Wait(2)}},
    {"endless-rank",     {Lose(), GoHome(), CloseNews(), Sees("到达  2-1\\|"), "challenge", "Root_ChallengeCard#0",
                          Sees("\\|1\\|[^|]+\\|10\\|")}},
    {"endless-rewards",  {"bonus", Rewarded("Btn_Recieve"), Outside()}},
    {"endless-all",      {Rewarded("get")}},
    {"rank-rewards",     {Outside(), "Tab_Rank", Sees("4-10")}},
    {"archive",          {"back", "save", Sees("\\|10\\|")}},
    {"archive-reset",    {"resetSave", Shown("yes")}},
    {"no-archive",       {"yes", Sees("\\|--\\|")}},
    {"nightmare-card",   {"back", "back", "Btn_Nightmare", Wait(0.5f)}},
    {"nightmare",        {"Btn_StartNightmare", TakeBuffs(), Wait(3)}},
    {"nightmare-done",   {Changes(ChipCoin, 10 + 20, Lose(2)), GoHome(), CloseNews(), "challenge"}},

    {"settings",         {"main", "btnHead", "toggleBGM", Off("sliderBGM")}},
    {"announcement",     {"btnAnnounce", Sees("欢迎")}},
    {"server-silent",    {"Btn_Confirm", "btnClose", "character", "Slot_Body", "btnOpenArmorLevelUp", ServerSilent(),
                          "btnLevelUp", TimeOut(), Sees("正在重新连接")}, CutsTheLine},
    {"server-back",      {Paid(ServerBack()), Gone("imageLoading"), Wait(2), Sees("巡防胸甲\\|Patrol chest\\|Lv:3\\|")}},
    {"next-day-sign",    {"btnBack", "main", NextDay(), Wait(1), "btnOpenSign", Rewarded("btnSign"), Outside(),
                          Wait(2)}},
    {"next-day-tasks",   {"btnBack", "btnOpenTask", Sees("挑战2次主线章节\\|Play 2 chapters\\|0/2")}},
    {"next-day-supply",  {"btnBack", "btnDownSupply", Sees("\\|免费  FREE\\|")}},
    {"logged-out",       {"main", "btnHead", "btnLogin", Shown("Btn_Start")}, CutsTheLine},
    {"logged-in",        {"Btn_Start", Shown("battle"), Wait(5), Gone("Input_NamaField"), Gone("guidePage"),
                          SameRecord()}},
    {"mastery",          {OpenMastery(), "masteryBag#0", Sees("专精详情.*能量虹吸")}},
    {"mastery-removed",  {Outside(), RemoveMastery(), FirstChipSlot(false), AllRequestsSeen()}},
  };
  // clang-format on
}

}  // namespace Touring
