#include <random>

#include "engine/base/Dictionary.h"
#include "engine/base/math/Color.h"
#include "engine/base/math/Curve.h"
#include "engine/base/system/Random.h"
#include "support/EngineTest.h"

using namespace engine;
using testing::ElementsAre;

TEST(Dictionary, WalksInSlotOrder) {
  Dictionary<std::string, int> map{{"a", 1}, {"b", 2}, {"c", 3}, {"d", 4}};
  map.Remove("a");
  map.Remove("c");
  map.Set("b", 20);
  for (const char* key : {"x", "y", "z"}) map.Add(key, 0);
  EXPECT_THAT(map.Keys(), ElementsAre("y", "b", "x", "d", "z"));
  EXPECT_THROW(map.Add("b", 0), DuplicateKey);
  EXPECT_THROW(map.At("a"), KeyNotFound);
}

TEST(Dictionary, AgreesWithAnOrdinaryMap) {
  Dictionary<int, int> map;
  std::map<int, int> model;
  std::mt19937 random(7);
  for (int i = 0; i < 5000; ++i) {
    const int key = static_cast<int>(random() % 300) * 1024;
    if (random() % 3) {
      map[key] = model[key] = i;
    } else {
      ASSERT_EQ(map.Remove(key), model.erase(key) > 0);
    }
  }
  EXPECT_EQ(map.size(), model.size());
  EXPECT_EQ((std::map<int, int>(map.begin(), map.end())), model);
}

TEST(Signal, CallsThoseThatWereThereAndKnowsThemAgain) {
  struct Counter : Component {
    int Count = 0;
    void Add(int amount) { Count += amount; }
  };
  const Sandbox sandbox;
  const Ref<Counter> counter = SceneObject::Create("Counter")->AddComponent<Counter>();
  Signal<int> signal;
  signal.Add([&](int) { signal.Remove(On<&Counter::Add>(counter.Get())); });
  EXPECT_TRUE(signal.Add(On<&Counter::Add>(counter.Get())));
  EXPECT_FALSE(signal.Add(On<&Counter::Add>(counter.Get())));
  signal(1);
  signal(10);
  EXPECT_EQ(counter->Count, 1);

  const Callback<int> late = On<&Counter::Add>(counter.Get());
  counter->Owner().DestroyNow();
  Sandbox::Step();
  late(1);  // the sanitizer would see a call into the freed counter
}

TEST(Math, TurnsAboutZThenXThenY) {
  EXPECT_THAT(Quaternion::Euler(0, 90, 0) * Vector3::Forward, IsNear(Vector3::Right));
  EXPECT_THAT(Quaternion::Euler(90, 0, 0) * Vector3::Forward, IsNear(Vector3::Down));
  EXPECT_THAT(Quaternion::Euler(90, 90, 90) * Vector3::Right, IsNear(Vector3::Right));
  for (const Vector3 angles : {Vector3{10, 200, 30}, {350, 0, 181}, {90, 45, 0}}) {
    EXPECT_THAT(Quaternion::Euler(angles).EulerAngles(), IsNear(angles, 0.01f));
  }
  EXPECT_THAT(Quaternion::LookRotation({1, -1, 0}).EulerAngles(), IsNear({45, 90, 0}, 0.01f));
  EXPECT_NEAR(SignedAngle(Vector3::Forward, Vector3::Right, Vector3::Up), 90, 1e-3);
  EXPECT_NEAR(RotateTowards(Vector3::Forward, Vector3::Back, Pi / 2, 0).y, 0, 1e-5);
  EXPECT_EQ(Vector3::Zero.Normalized(), Vector3::Zero);
}

TEST(Math, RoundsAsSpelledOut) {
  EXPECT_THAT((std::array{RoundHalfEven(2.5f), RoundHalfUp(2.5f), RoundHalfUp(-2.5f), Truncate(-2.9f), Truncate(1e20f),
                          Truncate(NAN)}),
              ElementsAre(2, 3, -3, -2, INT32_MAX, 0));
}

TEST(Math, CurvesAndColours) {
  EXPECT_FLOAT_EQ(Curve::Linear(1, 0, 3, 10).Evaluate(1.5f), 2.5f);
  EXPECT_FLOAT_EQ(Curve::EaseInOut(0, 0, 1, 1).Evaluate(0.25f), 0.15625f);
  EXPECT_FLOAT_EQ(Curve::Linear(1, 0, 3, 10).Evaluate(9), 10);
  EXPECT_EQ(Color::TryParse("#F80")->ToHex(true), "FF8800FF");
  EXPECT_FALSE(Color::TryParse("#F8G"));
}

TEST(Random, IntegersExcludeTheUpperBoundAndFloatsIncludeIt) {
  RandomSource greatest([] { return 1.0; });
  EXPECT_EQ(greatest.Range(0, 5), 4);
  EXPECT_EQ(greatest.Range(3, 3), 3);
  EXPECT_EQ(greatest.Range(INT32_MIN, INT32_MAX), INT32_MAX - 1);
  EXPECT_EQ(greatest.Range(0.1f, 0.7f), 0.7f);
}
