/*
 * Checks the life of four kinds of singleton: when one is made, what happens to a second one, and
 * what an access gives after the first is disposed or destroyed. The trial types live in a named
 * namespace because object names and messages contain it. Destroyed components go away only with
 * the next Step, so several tests look both before and after one.
 */
#include "engine/base/types/Describe.h"
#include "framework/ashgrove/common/SingletonBases.h"
#include "support/EngineTest.h"

using namespace engine;
using testing::ElementsAre, testing::HasSubstr, testing::SizeIs;
namespace Bases = Ashgrove::Common::Singleton;

namespace SingletonTrial {

struct Plain : Singleton<Plain> {
  int Count = 0;
};
struct Mono : MonoSingleton<Mono> {
  DESCRIBED(Mono)
};
struct OnDemand : Bases::DCLSingletonBase<OnDemand> {};
struct Placed : Bases::ComponentSingletonBase<Placed> {
  DESCRIBED(Placed)
};

DESCRIBE(Mono) {}
DESCRIBE(Placed) {}

using SingletonTest = EngineTest;

TEST_F(SingletonTest, APlainOneIsNewAfterDisposeAndAfterARestart) {
  Plain& first = Plain::Instance();
  first.Count = 3;
  first.Dispose();
  EXPECT_EQ(Plain::Instance().Count++, 0);
  // Dispose only detaches the object: the old reference still reads its own count.
  EXPECT_EQ(first.Count, 3);
  App.Restart();
  EXPECT_EQ(Plain::Instance().Count, 0);
}

TEST_F(SingletonTest, ADestroyedMonoSingletonStaysAwayUntilAnotherWakes) {
  EXPECT_EQ(Mono::Instance()->Owner().Name(), "(singleton) SingletonTrial.Mono");
  EXPECT_EQ(Mono::Instance()->Owner().GetScene(), &Scenes::Kept());
  Mono::Instance()->Owner().Destroy();
  Step();
  // After a plain Destroy no replacement is made; the access gives null and a warning until
  // another component wakes.
  EXPECT_FALSE(Mono::Instance());
  EXPECT_THAT(Logged.TakeWarnings(), ElementsAre(HasSubstr("'SingletonTrial.Mono' already destroyed")));

  const Ref<Mono> another = SceneObject::Create("Another")->AddComponent<Mono>();
  EXPECT_EQ(Mono::Instance(), another);
  EXPECT_EQ(another->Owner().GetScene(), &Scenes::Kept());
  App.Restart();
  EXPECT_TRUE(Mono::Instance());
}

TEST_F(SingletonTest, ADisposedMonoSingletonMakesWayForANewOneAtOnce) {
  const Ref<Mono> old = Mono::Instance();
  old->Dispose();
  const Ref<Mono> fresh = Mono::Instance();
  EXPECT_NE(fresh, old);
  Step();
  EXPECT_FALSE(old);
  // The old component ends during the Step, after the new one has taken over, and must not clear
  // the instance on its way out.
  EXPECT_TRUE(fresh && Mono::Instance() == fresh);
}

TEST_F(SingletonTest, AMissingObjectIsNamedByItsClass) {
  EXPECT_THAT([] { Ref<Mono>()->Dispose(); },
              testing::ThrowsMessage<MissingObject>("SingletonTrial::Mono is missing or destroyed"));
}

TEST_F(SingletonTest, OfTwoMonoSingletonsTheFirstServesAsItIs) {
  for (const char* name : {"First", "Second"}) SceneObject::Create(name)->AddComponent<Mono>();
  EXPECT_EQ(Mono::Instance()->Owner().Name(), "First");
  // An instance that was placed by hand is not moved to the kept scene here, and the error is
  // about the second one.
  EXPECT_EQ(Mono::Instance()->Owner().GetScene(), &Scenes::Active());
  EXPECT_THAT(Logged.TakeErrors(), SizeIs(1));
}

TEST_F(SingletonTest, AFrameworkSingletonIsFoundAndMadeAgain) {
  SceneObject::Create("Mine")->AddComponent<OnDemand>();
  EXPECT_EQ(OnDemand::I()->Owner().Name(), "Mine");
  OnDemand::I()->Dispose();
  Step();
  // Unlike a destroyed Mono, this kind is made again on the next access.
  EXPECT_EQ(OnDemand::I()->Owner().Name(), "(singleton)SingletonTrial.OnDemand");
}

TEST_F(SingletonTest, AComponentSingletonMustBePlacedOnce) {
  EXPECT_THROW(Placed::I(), Ashgrove::Exceptions::SingletonNotInstantiateException);
  const Ref<Placed> first = SceneObject::Create("First")->AddComponent<Placed>();
  SceneObject::Create("Second")->AddComponent<Placed>();
  // The duplicate is reported as soon as it is added, before anything asks for the instance.
  EXPECT_THAT(Logged.TakeErrors(),
              ElementsAre(HasSubstr("<b>[Ashgrove]</b>Duplicate Singleton : SingletonTrial.Placed")));
  EXPECT_EQ(Placed::I(), first);
}

}  // namespace SingletonTrial
