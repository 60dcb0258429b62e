#include "engine/base/math/Curve.h"
#include "engine/tween/LookTweens.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/TransformTweens.h"
#include "support/EngineTest.h"

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

class TweenTest : public EngineTest {
 protected:
  Tween To(float end, float duration) {
    return Tweens::To([this] { return Number; }, [this](float value) { Number = value; }, end, duration, Body)
        .SetEase(Ease::Linear);
  }
  Callback<> Note(std::string text) {
    return [this, text] { Notes.push_back(text); };
  }

  Ref<Transform> Body = SceneObject::Create("Body")->GetTransform();
  float Number = 0;
  std::vector<std::string> Notes;
};

TEST(EaseTest, NumbersMeanTheirFamilies) {
  const std::pair<int, float> atOneQuarter[] = {
      {0, 0.4375f},    {1, 0.25f},     {2, 0.07612f},   {3, 0.38268f},  {4, 0.14645f},  {5, 0.0625f},   {6, 0.4375f},
      {7, 0.125f},     {9, 0.57813f},  {13, 0.03125f},  {14, 0.00098f}, {18, 0.82322f}, {22, 0.06699f}, {24, 0.91161f},
      {26, -0.06414f}, {30, 0.47266f}, {31, 0.117188f}, {32, 0.75f},    {33, 0.5625f}};
  for (const auto& [number, expected] : atOneQuarter) EXPECT_NEAR(Eased(Ease(number), 0.25f), expected, 1e-4) << number;
  for (int number = 0; number <= 35; ++number) {
    EXPECT_NEAR(Eased(Ease(number), 1e-6f), 0, 0.005) << number;
    EXPECT_NEAR(Eased(Ease(number), 1 - 1e-6f), 1, 0.005) << number;
  }
}

TEST_F(TweenTest, NothingHappensInsideTheCreatingCall) {
  const Tween tween = To(5, 0).OnKill(Note("killed")).OnComplete([&] {
    Notes.push_back("done");
    EXPECT_FALSE(Tweens::IsTweening(Body));
    To(7, 0);
  });
  EXPECT_EQ(Number, 0);
  Step();
  EXPECT_EQ(Number, 5);
  EXPECT_THAT(Notes, ElementsAre("done", "killed"));
  EXPECT_FALSE(tween);
  tween.SetDelay(1).Kill();
  Step();
  EXPECT_EQ(Number, 7);
  EXPECT_THAT(Notes, SizeIs(2));
}

TEST_F(TweenTest, StartIsReadAfterTheDelayAndTheLaterTweenWritesLast) {
  To(100, 0).SetDelay(0.1f);
  To(0.1f, 1).SetDelay(0.1f);
  Step(4);
  EXPECT_EQ(Number, 0);
  Step(26);
  EXPECT_NEAR(Number, 50.05f, 1e-3);
  Step(25);
  EXPECT_EQ(Number, 0.1f);
}

TEST_F(TweenTest, RelativeFromJumpsAndEndsAtTheValueOfTheCall) {
  Number = 10;
  To(3, 0);
  To(3, 0.2f).From(true).SetDelay(0.1f);
  EXPECT_EQ(Number, 13);
  Step(10);
  EXPECT_NEAR(Number, 11.5f, 1e-4);
  Step(5);
  EXPECT_EQ(Number, 10);
}

TEST_F(TweenTest, Loops) {
  const struct {
    int Count;
    LoopType Type;
    float AtFrame12, AtFrame20;
    bool Ends;
  } cases[] = {{0, LoopType::Yoyo, 10, 10, true},
               {2, LoopType::Restart, 2, 10, true},
               {2, LoopType::Yoyo, 8, 0, true},
               {2, LoopType::Incremental, 12, 20, true},
               {-3, LoopType::Incremental, 12, 20, false}};
  for (const auto& loops : cases) {
    Number = 0;
    const Tween tween = To(10, 0.2f).SetLoops(loops.Count, loops.Type);
    Step(12);
    EXPECT_NEAR(Number, loops.AtFrame12, 1e-4);
    Step(8);
    EXPECT_EQ(Number, loops.AtFrame20);
    EXPECT_EQ(!tween, loops.Ends);
  }
}

TEST_F(TweenTest, ACurveIsStretchedOverTheDuration) {
  To(10, 1).SetEase(Curve::Linear(0, 0, 4, 2));
  Step(10);
  EXPECT_NEAR(Number, 4, 1e-4);
}

TEST_F(TweenTest, OnlyUnscaledTweensRunInAPause) {
  To(10, 0.2f);
  Tweens::LocalMoveX(Body, 4, 0.2f).SetUnscaled();
  Time::SetScale(0);
  Step(5);
  EXPECT_EQ(Number, 0);
  EXPECT_NEAR(Body->LocalPosition().x, 3, 1e-4);
}

TEST_F(TweenTest, PausingAndKillingByTarget) {
  To(10, 0.2f).OnComplete(Note("done")).OnKill(Note("killed"));
  Tweens::MoveY(Body, 1, 1);
  const Tween other = Tweens::MoveY(SceneObject::Create("Other")->GetTransform(), 1, 9);
  Step(2);
  EXPECT_EQ(Tweens::Pause(Body), 2);
  EXPECT_EQ(Tweens::Pause(Body), 0);
  Step(20);
  EXPECT_EQ(Tweens::Resume(Body), 2);
  Step();
  EXPECT_EQ(Tweens::Kill(Body), 2);
  Step(20);
  EXPECT_NEAR(Number, 3, 1e-4);
  EXPECT_THAT(Notes, ElementsAre("killed"));
  EXPECT_TRUE(other.IsPlaying());
}

TEST_F(TweenTest, ADeadTargetEndsItsTweensSilently) {
  const Tween tween = Tweens::Move(Body, {1, 1, 1}, 0.1f).OnComplete(Note("done")).OnKill(Note("killed"));
  Sequence::Create().Append(Tweens::Scale(Body, 2.0f, 0.1f).OnComplete(Note("inner"))).SetLoops(2);
  Step(2);
  Body->Owner().Destroy();
  Step(20);
  EXPECT_FALSE(tween);
  EXPECT_THAT(Notes, IsEmpty());
}

TEST_F(TweenTest, BadInputAndFailingSettersAreReportedOnce) {
  EXPECT_FALSE(To(INFINITY, 1));
  EXPECT_FALSE(To(1, NAN));
  EXPECT_FALSE(Tweens::Path(Body, {{0, NAN, 0}, {NAN, 0, 0}}, 1));
  Tweens::Between(0, 1, 1, [](float) { throw std::runtime_error("broken"); });
  To(10, 0.2f).SetEase(Ease(36));
  Step(5);
  EXPECT_THAT(Logged.TakeErrors(), SizeIs(5));
  EXPECT_NEAR(Number, 5, 1e-4);
}

TEST_F(TweenTest, RotationModes) {
  const std::tuple<RotateMode, float, float> halfWay[] = {
      {RotateMode::Shortest, 330, 0}, {RotateMode::Beyond360, 450, 240}, {RotateMode::LocalAxisAdd, 360, 210}};
  for (const auto& [mode, end, expected] : halfWay) {
    Body->SetLocalEulerAngles({0, 30, 0});
    Tweens::LocalRotate(Body, {0, end, 0}, 0.2f, mode).SetEase(Ease::Linear);
    Step(5);
    EXPECT_NEAR(DeltaAngle(Body->LocalEulerAngles().y, expected), 0, 0.01) << end;
    Step(5);
  }
}

TEST_F(TweenTest, AxesAndAddedMovesCombine) {
  Tweens::MoveX(Body, 1, 0.1f);
  Tweens::MoveZ(Body, 3, 0.2f);
  Tweens::MoveBy(Body, {0, 2, 0}, 0.2f);
  Tweens::MoveBy(Body, {0, 5, 0}, 0.1f);
  Step(10);
  EXPECT_THAT(Body->Position(), IsNear({1, 7, 3}));
}

TEST_F(TweenTest, PathsAreWalkedAtAnEvenSpeed) {
  Tweens::Path(Body, {{1, 0, 0}, {1, 0, 3}}, 0.2f).SetEase(Ease::Linear);
  Step(5);
  EXPECT_THAT(Body->Position(), IsNear({1, 0, 1}));
  Step(5);
  Tweens::Path(Body, {{2, 1, 3}, {3, 0, 3}}, 0.2f, PathType::Smooth).SetEase(Ease::Linear);
  Step(5);
  EXPECT_THAT(Body->Position(), IsNear({2, 1, 3}));
  Step(5);
  EXPECT_EQ(Body->Position(), (Vector3{3, 0, 3}));
}

TEST_F(TweenTest, PunchAndShakeComeBackExactly) {
  const Vector3 home{0.3f, 0.7f, 0};
  Body->SetLocalPosition(home);
  Tweens::PunchScale(Body, {1, 1, 1}, 1);
  Tweens::ShakePosition(Body, 1, 20, 10, 90, true);
  float least = 1, most = 1, farthest = 0;
  for (int frame = 0; frame < 49; ++frame) {
    Step();
    least = std::min(least, Body->LocalScale().x);
    most = std::max(most, Body->LocalScale().x);
    farthest = std::max(farthest, Distance(Body->LocalPosition(), home));
    EXPECT_EQ(Body->LocalPosition().x, std::round(Body->LocalPosition().x));
  }
  Step();
  EXPECT_LT(least, 0.5f);
  EXPECT_GT(most, 1.7f);
  EXPECT_NEAR(farthest, 20, 1);
  EXPECT_EQ(Body->LocalScale(), Vector3::One);
  EXPECT_EQ(Body->LocalPosition(), home);
}

TEST_F(TweenTest, WidgetsAndMaterials) {
  const Ref<Image> image = Body->Owner().AddComponent<Image>();
  const Ref<Material> material = image->OwnMaterial();
  material->SetColor("_Glow", Color::Red);
  Tweens::Tint(image, Color::Blue, 0.1f);
  Tweens::Fade(image, 0.5f, 0.2f);
  Tweens::Fade(material, 0.25f, 0.2f, "_Glow");
  Tweens::AnchoredMoveY(image->GetComponent<RectTransform>(), 40, 0.2f);
  Step(10);
  EXPECT_EQ(image->GetColor(), Color::Blue.WithAlpha(0.5f));
  EXPECT_EQ(material->GetColor("_Glow"), Color::Red.WithAlpha(0.25f));
  EXPECT_EQ(image->GetComponent<RectTransform>()->AnchoredPosition().y, 40);
}

TEST_F(TweenTest, ASequencePlaysItsPartsInTurn) {
  Sequence::Create()
      .Append(To(10, 0.2f).OnComplete(Note("first")))
      .Join(Tweens::MoveX(Body, 1, 0.1f))
      .AppendInterval(0.1f)
      .AppendCallback(Note("call"))
      .Append(To(30, 0.2f))
      .OnComplete(Note("done"));
  Step(5);
  EXPECT_EQ(Body->Position().x, 1);
  Step(9);
  EXPECT_THAT(Notes, ElementsAre("first"));
  Step(6);
  EXPECT_NEAR(Number, 20, 1e-3);
  Step(5);
  EXPECT_EQ(Number, 30);
  EXPECT_THAT(Notes, ElementsAre("first", "call", "done"));
}

TEST_F(TweenTest, SequencesLoop) {
  for (const auto& [type, atFrame12, calls] : {std::tuple{LoopType::Restart, 4, 3}, {LoopType::Yoyo, 22, 2}}) {
    Number = 0;
    Notes.clear();
    Sequence::Create().AppendCallback(Note("call")).Append(To(10, 0.1f)).Append(To(30, 0.1f)).SetLoops(3, type);
    Step(12);
    EXPECT_NEAR(Number, atFrame12, 1e-3);
    Step(18);
    EXPECT_EQ(Number, 30);
    EXPECT_THAT(Notes, SizeIs(calls));
  }
}

TEST_F(TweenTest, ASequenceMayBeKilledByItsOwnCall) {
  const Sequence sequence = Sequence::Create();
  const Tween inner = To(10, 0);
  sequence.AppendCallback([&] { sequence.Kill(); }).Append(inner).OnComplete(Note("done"));
  Step();
  EXPECT_FALSE(inner);
  EXPECT_EQ(Number, 0);
  EXPECT_THAT(Notes, IsEmpty());
}

}  // namespace
