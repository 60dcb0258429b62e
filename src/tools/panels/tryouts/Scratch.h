#pragma once
// Small components that developers put into a scene to see in the log what the engine and the framework do.
#include "engine/base/math/Curve.h"
#include "engine/scene/Component.h"
#include "framework/core/Holder.h"

namespace engine {
class AnimationClip;
class LineRenderer;
class NavAgent;
class ParticleSystem;
class RectTransform;
}  // namespace engine

// The event bus, the scripts' test hooks, and the end of a particle system.
class Test2 : public Holder<> {
 public:
  engine::Ref<engine::ParticleSystem> ps;  // of this object

  void OnButtonClicked();
  void OnButtonClicked2();
  void UpdateAttackPropHandler();
  void OnParticlesStopped() override;

 protected:
  void OnStart() override;
  void OnDestroy() override;

 private:
  engine::Routine Watch();

  DESCRIBED(Test2)
};

class TestItemView : public engine::Component {
 protected:
  void OnWake() override;
  void OnDestroy() override;

  DESCRIBED(TestItemView)
};

// Fills a list again and again, best with TestItemViews.
class TestUIView : public engine::Component {
 public:
  engine::Ref<engine::Transform> Root;
  engine::Ref<engine::SceneObject> obj;

  void Refresh();

 private:
  int made_ = 0;

  DESCRIBED(TestUIView)
};

class TestLazerAnim : public engine::Component {
 public:
  engine::Ref<engine::AnimationClip> clip;

  DESCRIBED(TestLazerAnim)
};

// Turns `tar` back to where its root faces.
class TestRa : public engine::Component {
 public:
  engine::Ref<engine::NavAgent> nma;
  engine::Ref<engine::SceneObject> tar;
  engine::Vector3 oripos;
  engine::Curve one;

  virtual void Test(const engine::Args& /*parameters*/) {}

 protected:
  void OnStart() override;

  DESCRIBED(TestRa)
};

// Space moves its rectangle's pivot, which must leave the rectangle where it is.
class testRay : public TestRa {
 public:
  engine::Curve curve;

  void Test(const engine::Args& parameters) override;

 protected:
  void OnWake() override;
  void OnStart() override;
  void OnFixedStep() override;

 private:
  void FillCurve();

  engine::Ref<engine::RectTransform> rect_;

  DESCRIBED(testRay)
};

class DefDataTest : public engine::Component {
 public:
  engine::Vector3 dirction = engine::Vector3::Forward;
  std::vector<engine::Ref<engine::LineRenderer>> line;
  std::string Url;

  void OnClickToUrl();

 protected:
  void OnFrame() override;

  DESCRIBED(DefDataTest)
};

class DataTest : public engine::Component {
  DESCRIBED(DataTest)
};

// Switches the console's lines on or off when it wakes. Errors always show.
class DebugSwitchOnOff : public engine::Component {
 public:
  bool closeDebug = false;

 protected:
  void OnWake() override;

  DESCRIBED(DebugSwitchOnOff)
};

struct TempPlayer {
  static inline std::string Name;
  static inline int Level = 0, Gold = 0;

  DESCRIBED(TempPlayer)
};

namespace Morrowgate::Lua::LuaFrameWork::Wrap {

// For a script to see that its calls arrive.
struct LuaTester {
  int Int_Tester = 0;

  void OnLuaCall();

  DESCRIBED(LuaTester)
};

}  // namespace Morrowgate::Lua::LuaFrameWork::Wrap
