// The shipped tables as scripts use them.
#include "data/design/DataManager.h"
#include "data/table/DataRow.h"
#include "engine/lua/Lua.h"
#include "support/EngineTest.h"

namespace {

using namespace engine;

class ScriptedTables : public GameTest {
 protected:
  ScriptedTables() {
    Await(Vantrel::Data::DataManager::AutoReader());
    Run("data = Types.DataManager.I.LocalData");
  }
  static void Run(std::string_view code) { Lua::Run(code, "test"); }
};

TEST_F(ScriptedTables, AreIndexedByKey) {
  Run(R"(
    local props = data.PropTypeConfig
    local attack = props[Types.PropNameType.Attack]
    assert(attack.EnumID == 3 and rawequal(attack, props[3]) and rawequal(attack, props:GetInfo(3)))
    assert(props:Get(attack.Name) == 3 and props:GetSortId(3) == attack.SortID)
    assert(props[-1] == nil and not props:CheckKey(-1))
    assert(data.ArmorQualityConfig["绿"].Quality == "绿" and data.ArmorQualityConfig["灰"] == nil))");
  EXPECT_THROW(Run("return data.PropTypeConfig.Cuont"), LuaError);
  EXPECT_THROW(Run("return data.PropTypeConfig[nil]"), LuaError);
  EXPECT_THROW(Run("return data.PropTypeConfig[3][1]"), LuaError);
}

TEST_F(ScriptedTables, AreWalkedInAscendingKeyOrder) {
  Run(R"(
    local items, all, last = data.ItemConfig, data.ItemConfig:GetAllInfo(), 0
    local rows = items:GetEnumerator()
    assert(#rows > 10 and #rows == items.Count)
    for _, item in ipairs(rows) do
      assert(item.ItemID > last and rawequal(item, all[item.ItemID]))
      last = item.ItemID
    end)");
}

TEST_F(ScriptedTables, OfferTheirOwnOperations) {
  Run(R"(
    assert(data.ItemConfig:GetItemType(1) == Types.ItemTable.ItemType.Coin)
    assert(data.TimeConfig:GetByType(Types.TIME_TYPE.RAID_TIME_POINT).ID == 14)
    local phase = data.NightmareBossBattlePhaseConfig:GetEnumerator()[1]
    assert(rawequal(data.NightmareBossBattlePhaseConfig:Get(phase.Difficult, phase.Phase), phase))
    local range, drops = next(data.EndlessBonusRankConfig.MapRankBonusToItemList)
    assert(range.left <= range.right and drops[1].num > 0))");
}

TEST_F(ScriptedTables, CanBeMadeAndFilled) {
  Run(R"(
    local characters = Types.CharacterTable()
    characters:SetInfo(7, Types.Vantrel.Data.Model.Character{Id = 7, Name = "Ada"})
    assert(characters[7].Name == "Ada" and characters.TableName == "pro_character"))");
}

TEST_F(ScriptedTables, TheIndexerIsChosenByTheKeysType) {
  Lua::Globals().Set("row",
                     Share(Ashgrove::Data::Core::DataRow(Share(std::vector<std::string>{"1", "0"}), {"a", "b"})));
  Run("assert(row[0] == 'a' and row['0'] == 'b' and row.other == nil and row.Count == 2)");
}

}  // namespace
