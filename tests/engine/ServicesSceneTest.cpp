#include "engine/audio/Audio.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/text/Label.h"
#include "support/EngineTest.h"
#include "support/Pointing.h"

using namespace engine;
using testing::Contains;
using testing::ContainsRegex;

using ServicesScene = EngineTest;

TEST_F(ServicesScene, AllServicesWorkTogether) {
  Await(Scenes::Load("services")->Done);
  const Bounds room{{0, 1, 0}, {10, 2, 14}};
  for (int frame = 0; frame < 500; ++frame) {
    Step();
    for (const char* name : {"Runner", "Guard", "Hunter", "Ball1", "Ball2", "Ball3"}) {
      const Vector3 place = Scenes::Find(name)->GetTransform().Position();
      ASSERT_TRUE(room.Contains(place)) << name << " is at " << place.ToString();
      for (const char* crate : {"Crate1", "Crate2"}) {
        ASSERT_FALSE(Scenes::Find(crate)->GetComponent<Collider>()->WorldBounds().Contains(place)) << name;
      }
    }
  }
  const std::vector<std::string> told = Logged.TakeInfos();
  EXPECT_THAT(told, Contains("Hunter caught Runner"));
  EXPECT_THAT(told, Contains(ContainsRegex("Runner reached stop 1 by a path of [3-9] corners")));
  EXPECT_THAT(Scenes::Find("Count")->GetComponent<Label>()->GetText(), ContainsRegex(">[1-9][0-9]<"));

  EXPECT_TRUE(Audio::Playing().empty());
  Pointing::Click(Scenes::Find("Panel/Chime")->GetTransform());
  EXPECT_EQ(Audio::Playing().size(), 1u);
}
