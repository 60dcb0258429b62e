// Members that scripts and layouts may name, though none of ours does.
#include "battle/weapons/ShooterSystem.h"
#include "battle/weapons/special/DanmakuBase.h"
#include "engine/assets/Assets.h"
#include "engine/base/system/Files.h"
#include "engine/lua/Lua.h"
#include "support/ScriptContent.h"
#include "ui/battle/HudTest.h"
#include "ui/screens/HomeTest.h"

using namespace engine;

namespace {

// One member and the Lua that proves it is there. Code is the body of a function, so it may hold
// locals and several statements, and it has to return its verdict; the case passes only if that
// reads as true.
struct MemberCase {
  // ExpectTrue prints this when a case fails and never looks it up.
  std::string Member;
  std::string Code;  // gives true, or a function that does so before long
};

// Goes on after a case that fails.
void ExpectTrue(const std::vector<MemberCase>& cases) {
  // The cases run one after another in the same Lua state. Globals and changes to game objects
  // carry over from one to the next, so a case may build on an earlier one, and a failure can also
  // upset those behind it.
  for (const auto& [member, code] : cases) {
    std::string outcome;
    const auto isSettled = [&] {
      // While the function in outcome returns nil or false, the expression falls through to the
      // function itself, whose text starts with 'function', and the case stays open. Once it
      // returns true, that becomes the text. A plain value settles on the first look, so a plain
      // false fails at once, whereas a function that returns false is asked again until time runs
      // out.
      outcome = EvaluateLua("type(outcome) == 'function' and outcome() or outcome");
      return !outcome.starts_with("function");
    };
    try {
      // The wrapper makes a function of the code and calls it on the spot. Its closing end lands
      // on the last line of the code, which therefore mustn't finish with a Lua line comment. The
      // assignment also replaces what the previous case left in outcome.
      Lua::Run("outcome = (function() " + code + " end)()", "test");
      if (!Sandbox::StepUntil(isSettled, Sandbox::FrameTime)) outcome = "it never came";
    } catch (const std::exception& error) {
      outcome = error.what();
    }
    EXPECT_EQ(outcome, "true") << member;
  }
}

using MembersOfTheGame = StartedGameTest;

TEST_F(MembersOfTheGame, AreThereForScripts) {
  // The FuncLuaInitChip case needs this script: it calls InitChip through ChipSystem and then
  // looks for the row in the global chip.
  AddLuaScripts({{"BattleCore/ChipBuffEffect/ChipBuffEffectMGR.lua", "function InitChip(row) _G.chip = row end"}});
  // These are globals because each case is a chunk of its own and sees no locals from here. The
  // calculator stat starts from 10 and gains 5, hence the 15 in the FloatCalculator cases, and
  // added is the key under which that gain is found again.
  Lua::Run(R"(
    data = Types.DataManager.I.LocalData
    model, bonuses = Types.GameData.Instance, Types.RoleAttributes.Instance
    stat = Types.FloatCalculator(10, 0, 100)
    added = stat:AddValue("value", 5)
    time = Types.Timestamp(3000)
    wrap = Types.Morrowgate.Lua.LuaFrameWork.Wrap)",
           "test");
  // Stamps count milliseconds: 3000 plus two seconds gives 5000. The FloatCalculator cases share
  // stat, so their order counts: the first stores 3 under added while Value stays at 15, the next
  // still reads 15, and the third sees 2 once output is changed. The attribute cases write through
  // RoleAttributes and read through GameData, so a value set in one must appear in the other.
  // GameLoader.Init has to stay behind the cases that read the game data, because it clears that
  // data first.
  ExpectTrue({
      {"BattleConfig.MapBoundDeadZoneDistance", R"(
          return Types.BattleConfig{_MapBoundDeadZoneDistance = 2}.MapBoundDeadZoneDistance == 2)"},
      {"DynamicRangeDetectorConfig.DetectMaxDistance", R"(
          local fan = Types.DynamicRangeDetectorConfig()
          fan.DetectMaxDistance = 7
          return fan._DetectMaxDistance == 7)"},
      {"DynamicRangeDetectorConfig.DetectAngle", R"(
          local fan = Types.DynamicRangeDetectorConfig()
          fan.DetectAngle = 60
          return fan._DetectAngle == 60)"},
      {"SecondaryProperties(propId)", R"(
          return tostring(Types.SecondaryProperties('a;b')) == 'Vantrel.Data.Model.SecondaryProperties')"},
      {"SecondaryPropertiesConverter", R"(
          local converter = Types.SecondaryPropertiesConverter()
          local text = converter:ConvertTo(converter:ConvertFrom('a;b'))
          return converter:CanConvertFrom('a;b') and not converter:CanConvertFrom(5) and
                 text == 'Vantrel.Data.Model.SecondaryProperties')"},
      {"ResourcesHelp.LoadResource", R"(
          return Types.ResourcesHelp.LoadResource('', '', 'UI') == Types.GameHelper.LoadIconSprite(''))"},

      {"Timestamp + time span", "return (time + Types.TimeSpan.FromSeconds(2)).stamp == 5000"},
      {"Timestamp + Timestamp", "return (time + time).stamp == 6000"},
      {"Timestamp - Timestamp", "return (time - Types.Timestamp(1000)):TotalSeconds() == 2"},
      {"Timestamp - integer", "return (time - 400).stamp == 2600"},

      {"DataModelBase.DataListener", R"(
          local row = data.ItemConfig[1]
          local before = #row.DataListener
          row.DataListener = {}
          return before == 1 and #row.DataListener == 0)"},
      {"DataRow(names, data)", "return Types.DataRow({'id', 'name'}, {'7', 'Ada'})['name'] == 'Ada'"},
      {"BuffWeightIds", R"(
          local ids = Types.BuffWeightIds(1101, 7)
          return ids.chapId == 1101 and ids.buffId == 7)"},
      {"BuffWeightTableA.MapIDToData", R"(
          data.BuffWeightAConfig:Init()
          local row = data.BuffWeightAConfig:GetEnumerator()[1]
          return data.BuffWeightAConfig.MapIDToData[{row.ChapterID, row.BuffID}] == row)"},
      {"BuffSystem.MapIDToData", R"(
          data.BuffWeightAConfig:Init()
          return #Types.BuffSystem.Instance.MapIDToData == data.BuffWeightAConfig.Count)"},
      {"TwoKeyTable.Ids", R"(
          local ids = Types.TwoKeyTable.Ids(3, 4)
          return ids.k1 == 3 and ids.k2 == 4)"},
      {"TwoKeyTable.MapIdsToId", R"(
          local phases = data.NightmareBossBattlePhaseConfig
          local row = phases:GetEnumerator()[1]
          return phases.MapIdsToId[Types.TwoKeyTable.Ids(row.Difficult, row.Phase)] == row.ID)"},

      {"ScriptReader indexer", "return Types.LuaManager.I.Scripts['main.lua'].Name == 'main'"},
      {"Localization.ParseScope", R"(
          local place = Types.Localization.ParseScope('menu.sub.title')
          return place.scope == 'menu' and place.name == 'title')"},
      {"Localization.Get(scope and name)", R"(
          return Types.Localization.Get(Types.Localization.ParseScope('menu.sub.title')) == 'menu.title')"},
      {"TextLine indexer", R"(
          local line = Types.TextLine()
          line:Set('en', 'Hello')
          return line['en'] == 'Hello')"},
      {"QuorlEventArg enumeration", R"(
          local arg, all = Types.QuorlEventArg.Create(), ''
          arg:Append('z', '1')
          arg:Append('a', '2')
          for key, child in pairs(arg) do all = all .. key .. child.Value end
          return all == 'z1a2')"},

      {"Wrap.LuaBattleHelper", "return wrap.LuaBattleHelper():GetSkillType('被动') == Types.SkillType.PassiveSkill"},
      {"Wrap.LuaBuffEffectBase", "return wrap.LuaBuffEffectBase().TickTime == 1"},
      {"Wrap.LuaBuffEffectPool", R"(
          wrap.LuaBuffEffectPool.Instance:QueuePool(Types.LuaBuffEffectBase())
          return #wrap.LuaBuffEffectPool.Instance.BEPool == 1)"},

      {"FloatCalculator.Item", "stat[added] = 3; return stat[added] == 3 and stat.Value == 15"},
      {"FloatCalculator.mValue", "return stat.mValue == 15"},
      {"FloatCalculator.TypeFloatGroup.output", "stat.gainValues[added].output.value = 2; return stat[added] == 2"},
      {"DamageTagData.BaseTag", R"(
          local tags, all = Types.DamageTagData, ''
          for _, name in ipairs{'NormalAttack', 'PowerSkill', 'ActiveSkill', 'Crit'} do
            all = all .. tags.Get(tags.BaseTag[name]).Value
          end
          return all == '0123')"},
      {"ChipSystem.FuncLuaInitChip", "Types.ChipSystem.Instance.FuncLuaInitChip('a row'); return chip == 'a row'"},

      {"GameData.chargingAttributeDic", R"(
          bonuses.chargingAttributeDic.Attack = 5
          return model.chargingAttributeDic.Attack == 5)"},
      {"GameData.technologyAttributeDic", R"(
          bonuses.technologyAttributeDic.Attack = 6
          return model.technologyAttributeDic.Attack == 6)"},
      {"GameData.resonanceAttributeDic", R"(
          bonuses.resonanceAttributeDic.Attack = 7
          return model.resonanceAttributeDic.Attack == 7)"},
      {"GameData.MapNetTypeToActions", "return #model.MapNetTypeToActions == 62"},

      {"MainCamCtrl.fov_chapter", "return Types.MainCamCtrl.fov_chapter == 46"},
      {"MainCamCtrl.fov_NightMareMenu", "return Types.MainCamCtrl.fov_NightMareMenu == 30"},
      {"MainCamCtrl.fov_Lottery", "return Types.MainCamCtrl.fov_Lottery == 40"},
      {"Net.Client.Init", R"(
          local client = Types.Net.Client.Instance
          return client:Init():IsDone() and client.instance ~= nil)"},
      {"GameLoader.Init(callback)", R"(
          model:ClearData()
          local start = Types.SceneObject('Loader'):AddComponent('GameLoader'):Init(function() end)
          return function() return start:IsDone() end)"},
  });
}

TEST_F(MembersOfTheGame, AreThereForLayouts) {
  // Here a layout sets the member instead of a script. Components lists what the prefab is made
  // of, and '.' refers to the prefab's own object; a field that holds a component gets the
  // matching one on that object, as mRewardView gets the UIRewardView listed beside it. Code is a
  // single expression on view, and the loop below puts the return in front.
  const struct {
    std::string Member, Components, Code;
  } cases[] = {
      {"UIChapterView.dropView", "UIChapterView: {dropView: .}", "view.dropView == view.Owner"},
      {"UIChapterView.chapterViewObjsNew", "UIChapterView: {chapterViewObjsNew: .}",
       "view.chapterViewObjsNew == view.Owner"},
      {"EndlessItemIcon.mRewardView", "EndlessItemIcon: {mRewardView: .}, UIRewardView: {}",
       "view.mRewardView == view:GetComponent('UIRewardView')"},
      {"SelectableSpriteData.normalSprite",
       "MasteryInfoBoard: {masteryButtonDatas: [{spriteData: {normalSprite: UI/Kit/Sprites/Second.png}}]}",
       "view:GetSpriteState('Install').normalSprite.Name == 'Second'"},
  };
  for (const auto& [member, components, code] : cases) {
    // Each case gets an address of its own, so loading one can't bring back the prefab of another.
    const std::string address = member + ".prefab";
    Sandbox::AddContent({{address, "{Active: false, Components: [" + components + "]}"}});
    // The component under test is listed first in the layout and yet sits at index 1, since the
    // object already has one at index 0. If it is missing, at throws outside the catch in
    // ExpectTrue and ends the whole test, not just this case.
    Lua::Globals().Set("view", Assets::Load<SceneObject>(address)->GetComponents<Component>().at(1));
    ExpectTrue({{member, "return " + code}});
  }
}

using MembersOfABattle = HudTest;

// The cases share one player and one gun. Those for cloaking and minvincible put the flag back
// before they return, and those that fire also call FireShut, so that later cases find a player
// who can be seen and hurt and a gun at rest.
TEST_F(MembersOfABattle, AreThereForScripts) {
  const std::filesystem::path file = App.UserFolder() / "a.txt";
  Files::Write(file, "text");
  Lua::Globals().Set("file", file.string());
  // Firing is what creates the bullet, so hit can be fetched only after FireBegin. The gun is shut
  // again at once, while the bullet stays reachable through lastBullet for the C++ lines below.
  Lua::Run(R"(
    player, actors, hud = Types.GameHelper.Player, Types.BattleUtils.ActorMgr, Types.BattleUtils.UIBattleCtrl
    stats, mover, gun = player.BattleProperty, player.Mover, player.MainWeapon.Shooter
    gun:FireBegin(0, 'NormalAttack')
    hit = gun.lastBullet:GetComponent('BulletHit')
    gun:FireShut())",
           "test");
  AddQuorlScripts({{"Rest.lua", "function step() end"}});
  // Gives the fired bullet a pattern for the _danmaku case, which would otherwise compare nil with
  // nil. The script it names is added first, and its step function does nothing.
  Gun().Shooter.As<ShooterSystem>()->lastBullet->AddComponent<DanmakuBase>(
      [](DanmakuBase& pattern) { pattern.quorlName = "Rest.lua"; });
  // A pCureRate of -2 must read as a CureRate of 0, and a timer 3 short of BaseCd leaves a lastCd
  // of 3. One check takes the bullet's ReflexCount from 1 to 0 and records a hit. Each new
  // calculator starts from a value that the matching property must then show, such as 7 for Atk.
  // Order matters for the gun: ShootEnumerator sets Delay to 9, FIreCoroutine sets it back to 0,
  // and FIreEnumerator runs with that 0. These three read their member between FireBegin and
  // FireShut, since shutting the gun clears it.
  ExpectTrue({
      {"BulletHit._box", "return hit._box == hit:GetComponent('BoxCollider')"},
      {"BulletHit.bounds", "return hit.bounds.Size.x > 0"},
      {"BulletHit.BulletRayHits", R"(
          hit.Transform.Position = {5, 1, 9}
          hit.Transform.Forward = {1, 0, 0}
          hit.ReflexCount = 1
          hit:CheckFixUpdate()
          return hit.ReflexCount == 0 and hit.BulletRayHits[1].Distance > 0)"},
      {"BulletHit._danmaku", "return hit._danmaku == hit:GetComponent('DanmakuBase')"},

      {"Actor.pCureRate", "player.pCureRate = -2; return player.CureRate == 0"},
      {"Actor.cloaking", R"(
          player.cloaking = true
          local isHidden = player.Cloaking
          player.cloaking = false
          return isHidden)"},
      {"Actor.minvincible", R"(
          local hp = player.HP
          player.minvincible = true
          player.HP = hp - 1
          player.minvincible = false
          return player.HP == hp)"},
      {"PTBattleActorMgr.dropEmitter", "return actors.dropEmitter == actors:GetComponent('ItemObjectEmitter')"},
      {"PTBattleActorMgr.holeManager", "return actors.holeManager == actors:GetComponent('HoleComponent')"},
      {"BattleActorProperty.AtkCalculator", R"(
          stats.AtkCalculator = Types.FloatCalculator(7, 0, 9)
          return stats.Atk == 7)"},
      {"BattleActorProperty.MoveSpeedCalculator", R"(
          stats.MoveSpeedCalculator = Types.FloatCalculator(8, 0, 9)
          return mover.Speed == 8)"},
      {"MoveComponent.MoveQueue", R"(
          mover:DirectMove({1, 0, 9}, 1, 1)
          return #mover.MoveQueue == 1 and mover.MoveQueue[1].z == 9)"},
      {"MoveComponent.ParalMoves", "mover:ParalMove({1, 0, 0}, 1, 1); return #mover.ParalMoves == 1"},
      {"MoveComponent.OnEnd", R"(
          local hasEnded
          mover.OnEnd:Add(function() hasEnded = true end)
          mover:DirectMove(player.Transform.Position, 1, 1)
          return function() return hasEnded end)"},
      {"CdCtrl.timer", R"(
          player.SkillCdCtrl:Init(5)
          player.SkillCdCtrl.timer = player.SkillCdCtrl.BaseCd - 3
          return player.SkillCdCtrl.lastCd == 3)"},

      {"ShooterSystem.VelocityCalculator", R"(
          gun.VelocityCalculator = Types.FloatCalculator(7, 0, 9)
          return gun.Velocity == 7)"},
      {"ShooterSystem.ConsecutiveDurCalculator", R"(
          gun.ConsecutiveDurCalculator = Types.FloatCalculator(1, 0, 9)
          return gun.ConsecutiveDur == 1)"},
      {"ShooterSystem.ShootEnumerator", R"(
          gun.Delay = 9
          gun:FireBegin(0, 'NormalAttack')
          local emission = gun.ShootEnumerator
          gun:FireShut()
          return emission ~= nil and gun.ShootEnumerator == nil)"},
      {"ShooterSystem.FIreCoroutine", R"(
          gun.Delay = 0
          gun:FireBegin(0, 'NormalAttack')
          local volley = gun.FIreCoroutine
          gun:FireShut()
          return volley ~= nil and gun.FIreCoroutine == nil)"},
      {"ShooterSystem.FIreEnumerator", R"(
          gun:FireBegin(0, 'NormalAttack')
          local volley = gun.FIreEnumerator
          gun:FireShut()
          return volley ~= nil and gun.FIreEnumerator == nil)"},
      {"UIBattleCtrl.MapPageToObj", "return hud.MapPageToObj[Types.BattleUIPage.Pause] == hud.pausePage"},
      {"LuaBattleHelper.CopyFile", R"(
          local hasCopied
          player:StartRoutine(Types.LuaBattleHelper():CopyFile(file, file, function() hasCopied = true end))
          return function() return hasCopied end)"},
  });
}

using MembersOfTheHub = HomeTest;

TEST_F(MembersOfTheHub, AreThereForScriptsAndLayouts) {
  // Has to be set before the next chunk runs, which takes its views and the card from hub.
  Lua::Globals().Set("hub", Hub);
  // The card comes from the first child of Root_ChallengeGroup, so that list must hold an entry by
  // now; the UIChallengeGroupView cases depend on it.
  Lua::Run(R"(
    model, bonuses = Types.GameData.Instance, Types.RoleAttributes.Instance
    model.NetPlayerInfo.BusinessModControl.BusinessModNotFlag = {}
    rewards, groups = hub.view.uIChapterRewardPage, hub.view.chalengeView
    instances = groups.UIChallengeSecondView
    card = instances.Root_ChallengeGroup:GetChild(0):GetComponent('UIChallengeGroupView')
    -- Whether the layout sets the template for the rows of that list.
    function isModel(prefab, list) return prefab.Transform.Parent == list end)",
           "test");
  // HasBattleArchive stores an archive for 4001 and ResetEndlessSave then removes that same one,
  // so the two belong in this order. Cases with a callback return a function that is asked until
  // the callback has delivered true. The attribute cases plant a 5 and pass when the update has
  // replaced it. Text_Time searches the cards for group 301 and returns nothing if there is none,
  // which fails the case. The last case swaps dropView for a new object and expects the choice of
  // 1101 to hide it.
  ExpectTrue({
      {"GameData.HasBattleArchive", R"(
          model.NetPlayerInfo.ChapterState.BattleArchives = {[4001] = {}}
          return model:HasBattleArchive(4001) and not model:HasBattleArchive(1101))"},
      {"GameData.ResetEndlessSave", R"(
          model:ResetEndlessSave(4001)
          return not Types.GameData.HasBattleArchive(4001))"},
      {"GameData.On<Request>", R"(
          local answered
          local request = Types.NetworkEvent('LoadData')
          request.strList = {'a'}
          request.afterNetWaitBool = function(fine) answered = fine end
          model:OnLoadData(request)
          return function() return answered end)"},
      {"GameData.CheckNetSaveData", R"(
          local fresh
          model:CheckNetSaveData(function(fine) fresh = fine end)
          return function() return fresh end)"},
      {"GameData.CheckGuideNetSaveData", R"(
          local fresh
          model:CheckGuideNetSaveData({'a'}, function(fine) fresh = fine end)
          return function() return fresh end)"},
      {"GameData.UpdateRoleChargingAttributes", R"(
          bonuses.chargingAttributeDic.Attack = 5
          model:UpdateRoleChargingAttributes()
          return bonuses.chargingAttributeDic.Attack ~= 5)"},
      {"GameData.UpdateRoleTechnologyAttributes", R"(
          bonuses.technologyAttributeDic.Attack = 5
          model:UpdateRoleTechnologyAttributes()
          return bonuses.technologyAttributeDic.Attack ~= 5)"},
      {"GameData.UpdateResonanceAttributes", R"(
          bonuses.resonanceAttributeDic.Attack = 5
          model:UpdateResonanceAttributes()
          return bonuses.resonanceAttributeDic.Attack ~= 5)"},
      {"GameData.UpdatePlayerAttributes", R"(
          bonuses.resonanceAttributeDic.Attack = 5
          model:UpdatePlayerAttributes()
          return bonuses.resonanceAttributeDic.Attack ~= 5)"},

      {"UIChapterRewardPageView.Prefab_ChapterRewardItem",
       "return isModel(rewards.Prefab_ChapterRewardItem, rewards.Root_Reward)"},
      {"UIChallengeView.Prefab_ChallengeCard",
       "return isModel(groups.Prefab_ChallengeCard, groups.Root_ChallengeCard)"},
      {"UIChallengeSecondView.Prefab_ChallengeGroup",
       "return isModel(instances.Prefab_ChallengeGroup, instances.Root_ChallengeGroup)"},
      {"UIChallengeGroupView.Prefab_RewardItem", "return isModel(card.Prefab_RewardItem, card.Root_RewardPreview)"},
      {"UIChallengeGroupView.Prefab_DifficultyDot",
       "return isModel(card.Prefab_DifficultyDot, card.Root_DifficultySelecrt)"},
      {"UIChallengeGroupView.ctrl", "return card.ctrl == hub"},
      {"UIChallengeGroupView.mWarnView", "return card.mWarnView == hub.mWarnView"},
      {"UIChallengeCardItemView.Text_Time", R"(
          groups:InitChallengeCardScroll()
          for _, card in pairs(groups:GetComponentsInChildren('UIChallengeCardItemView', true)) do
            if card.resdata and card.resdata.GroupId == 301 then
              return card.Text_Time:GetComponent('WeeklyCountdown') ~= nil
            end
          end)"},
      {"EndlessMainPage.time", R"(
          local page = hub.endlessPage:GetComponent('EndlessView').mainPage
          page:Set()
          return page.time:GetComponent('WeeklyCountdown') ~= nil)"},
      {"UIChapterView.dropView", R"(
          local view = hub.view.chapterView
          view.dropView = Types.SceneObject('Picks')
          view:OnClickedSelect(1101)
          return not view.dropView.ActiveSelf)"},
  });
}

}  // namespace
