#include "Staging.h"
#include "engine/base/types/Describe.h"
#include "engine/ui/controls/ScrollView.h"
#include "framework/core/EventManager.h"
#include "framework/core/events/battle/FlowEvents.h"
#include "framework/game/components/GetComponentsCache.h"
#include "framework/game/components/UIEventInfiltrate.h"
#include "framework/game/screens/ScreenHelpers.h"
#include "framework/game/state/GameState.h"
#include "framework/game/values/CommonUtils.h"
#include "framework/game/values/JsonDatas.h"
#include "support/Pointing.h"

using namespace engine;
using testing::ElementsAre;

struct KeyedTestRecord {
  int ID = 0;
  std::string Name;
  DESCRIBED(KeyedTestRecord)
};
DESCRIBE(KeyedTestRecord) { type.Fields<&KeyedTestRecord::ID, &KeyedTestRecord::Name>(); }

using SmallServices = GameTest;

TEST_F(SmallServices, AMarkedObjectGoesWhenTheRoomIsCleared) {
  const auto mine = Staged("Components: [AutoDestroyComponent]");
  EventManager::TriggerEvent(RoomClearEvent());
  Step();
  EXPECT_FALSE(mine);
  EXPECT_FALSE(EventManager::QueueEvent(RoomClearEvent()));
}

TEST_F(SmallServices, DraggingACellScrollsTheListBehindIt) {
  const auto ui = Staged(R"(
Components: [Canvas, PointerRaycaster]
Children:
  - Name: List
    Components: [ScrollView: {Content: ./Content}, RectTransform: {Size: [300, 300]}]
    Children: [{Name: Content, Components: [RectTransform: {Size: [300, 2000]}]}]
  - {Name: Cell, Components: [Image, UIEventInfiltrate]})");
  const auto cell = ui->GetComponentInChildren<UIEventInfiltrate>();
  const auto list = ui->GetComponentInChildren<ScrollView>();
  for (const auto& scroll : {list, {}, list}) cell->AddScroll(scroll);
  EXPECT_EQ(cell->InfiltrateScrollList.size(), 2u);
  Pointing::Drag(*cell, {0, 200});
  EXPECT_GT(list->Content->AnchoredPosition().y, 150);
  EXPECT_FALSE(list->IsDragged());
}

TEST_F(SmallServices, TheCacheHoldsTheActiveComponentsOfItsClasses) {
  const auto cache = Staged(R"(
Components: [MeshRenderer, GetComponentsCache: {_CastTypeNameList: [Renderer, Nonsense, engine.Renderer]}]
Children: [{Components: [ParticleSystem]}, {Active: false, Components: [MeshRenderer]}])")
                         ->GetComponent<GetComponentsCache>();
  cache->GetAllCache();
  EXPECT_EQ(cache->_CacheComponetMap.At("engine.Renderer").size(), 2u);
  EXPECT_THAT(Logged.TakeInfos(), testing::Contains("[GetComponentsCache] :本次缓存了1个Type"));
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre(testing::HasSubstr("Nonsense")));
}

TEST_F(SmallServices, TheCamerasListLosesRepeatedAndDestroyedEntries) {
  const auto a = SceneObject::Create("A"), b = SceneObject::Create("B"), c = SceneObject::Create("C");
  GameHelper::CameraFocus = {a, b, a, c};
  c->DestroyNow();
  GameHelper::CameraFocusClean();
  EXPECT_THAT(GameHelper::CameraFocus, ElementsAre(a, b));
}

TEST_F(SmallServices, NumbersBecomeDigitsAndGroups) {
  EXPECT_THAT(GameHelper::GetPlaceNumber(305), ElementsAre(3, 0, 5));
  EXPECT_THAT(GameHelper::GetPlaceNumber(0), ElementsAre(0));
  EXPECT_EQ(CommonUtils::NumToString(-1234567), "-1,234,567");
  EXPECT_EQ(CommonUtils::NumToString(999), "999");
}

TEST_F(SmallServices, JsonRecordsAreFoundByTheTextOfTheirId) {
  using Records = JsonDatas<KeyedTestRecord>;
  const auto records = Records::FromJson(R"([{"ID": 1, "Name": "a"}, {"ID": 2, "Name": "b"}])");
  EXPECT_EQ(records.Get("2").Name, "b");
  EXPECT_THROW(records.Get("3"), KeyNotFound);
  EXPECT_THROW(Records::FromJson(R"([{"ID": 1}, {"ID": 1}])"), DuplicateKey);
}
