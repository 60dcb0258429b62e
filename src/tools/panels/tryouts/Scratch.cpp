#include "tools/panels/tryouts/Scratch.h"

#include "battle/objects/parts/Turning.h"
#include "engine/animation/clips/AnimationClip.h"
#include "engine/base/LogSwitch.h"
#include "engine/base/system/Random.h"
#include "engine/base/types/Describe.h"
#include "engine/effects/LineRenderer.h"
#include "engine/effects/ParticleSystem.h"
#include "engine/input/Input.h"
#include "engine/navigation/NavAgent.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/loop/Waits.h"
#include "engine/host/Browser.h"
#include "engine/ui/RectTransform.h"
#include "framework/core/events/ScreenEvents.h"
#include "framework/core/events/battle/DamageEvents.h"
#include "framework/game/screens/ScreenHelpers.h"
#include "scripting/lua/CallLuaSystem.h"
#include "ui/framework/screen/HudHelper.h"

using namespace engine;

namespace {

constexpr float Decay = 0.993f;

// Each inner key's slope leans towards the next key by `weight`; at 0 it is the mean of its two sides.
void SmoothTangents(std::vector<Keyframe>& keys, float weight) {
  const auto slopeAfter = [&](size_t i) {
    return (keys[i + 1].Value - keys[i].Value) / (keys[i + 1].Time - keys[i].Time);
  };
  for (size_t i = 0; i < keys.size(); ++i) {
    const float before = slopeAfter(i == 0 ? 0 : i - 1), after = slopeAfter(std::min(i, keys.size() - 2));
    keys[i].InTangent = keys[i].OutTangent = before + (after - before) * (1 + weight) / 2;
  }
}

Routine Square(int number, Callback<int> answer) {
  co_await NextFrame();
  answer(number * number);
}

void LogIfInteger(const Value& value) {
  if (const int* number = value.Find<int>()) Log::Info("{0}", *number);
}

template <class T>
void LogByValueAndByType(T value) {
  LogIfInteger(value);
  if constexpr (std::same_as<T, int>) Log::Info("{0}", value);
}

}  // namespace

void Test2::OnStart() {
  LuaFunctionManager::I().DoSth2();
  held_.Listen<DamageEvent>([](const DamageEvent&) { Log::Info("15!"); });
}

void Test2::OnDestroy() {
  Holder::OnDestroy();
  LuaFunctionManager::I().DoSth3();
  LuaFunctionManager::I().Dispose();
}

void Test2::OnButtonClicked() { EventManager::QueueEvent(ShowConfirmWindowEvent(9)); }

void Test2::OnButtonClicked2() {
  EventManager::QueueEvent(DamageEvent(45, nullptr, false, 0, DamgeType::Default, nullptr, nullptr));
}

void Test2::UpdateAttackPropHandler() { Log::Info("lua!"); }

void Test2::OnParticlesStopped() {
  Log::Info("特效停止播放 is playing :{0}", ps->IsPlaying());
  StartRoutine(Watch());
}

Routine Test2::Watch() {
  for (;;) {
    while (!ps->IsPlaying()) co_await NextFrame();
    Log::Error("特效已播放");
    while (ps->IsPlaying()) co_await NextFrame();
    Log::Info("特效停止 is playing :{0}", ps->IsPlaying());
  }
}

void TestItemView::OnWake() { Log::Info("【Test!】Awake!!{0}", Owner().Name()); }
void TestItemView::OnDestroy() { Log::Info("【Test!】destory!!{0}", Owner().Name()); }

void TestUIView::Refresh() {
  GameHelper::ClearParentChilds(Root);
  for (int i = 0; i < 5; ++i) Instantiate(obj, Root)->SetName(obj->Name() + ToString(made_++));
  Log::Info("开始进入Refresh");
}

void TestRa::OnStart() {
  tar->GetOrAddComponent<ResetToUpParent>()->Init(0.3f, [] { Log::Info("ssssss!!!SSSSS"); });
}

void testRay::OnWake() { rect_ = GetComponent<RectTransform>(); }

void testRay::OnStart() {
  const TypeInfo& single = TypeOf<float>();
  for (const std::string& name : {single.FullName, single.Name, single.FullName}) Log::Info(name);
  FillCurve();
  Log::Info("{0}", std::pow(Decay, 300.0f));
  StartRoutine(Square(5, [](int square) { Log::Info("{0}", square); }));
  Test({});
  LogByValueAndByType(5);
}

void testRay::FillCurve() {
  curve.Keys.clear();
  for (float i = 0; i < 1000; ++i) curve.Keys.push_back({150 * i, 1 - std::pow(Decay, i)});
  SmoothTangents(curve.Keys, 3);
}

void testRay::OnFixedStep() {
  if (Input::KeyWentDown(KeyCode::Space)) HudHelper::SetRtPivotSafe(rect_, {Random::Value(), Random::Value()});
}

void testRay::Test(const Args& parameters) {
  if (!parameters.empty()) LogIfInteger(parameters.front());
}

void DefDataTest::OnFrame() {
  dirction = Quaternion::Euler({0, 30 * Time::Delta(), 0}) * dirction;
  for (const Ref<LineRenderer>& each : line) each->StartWidth = each->EndWidth = 0.02f;
}

void DefDataTest::OnClickToUrl() { Browser::Open(Url); }

void DebugSwitchOnOff::OnWake() {
  Log::Info("是否允许警告信息 {0}", !Log::IsQuiet());
  Log::SetQuiet(closeDebug);
}

DESCRIBE(Test2) {
  type.Inherits<Component>()
      .Fields<&Test2::ps>()
      .Methods<&Test2::OnButtonClicked, &Test2::OnButtonClicked2, &Test2::UpdateAttackPropHandler>();
}
DESCRIBE(TestItemView) { type.Inherits<Component>(); }
DESCRIBE(TestUIView) {
  type.Inherits<Component>().Fields<&TestUIView::Root, &TestUIView::obj>().Methods<&TestUIView::Refresh>();
}
DESCRIBE(TestLazerAnim) { type.Inherits<Component>().Fields<&TestLazerAnim::clip>(); }
DESCRIBE(TestRa) { type.Inherits<Component>().Fields<&TestRa::nma, &TestRa::tar, &TestRa::oripos, &TestRa::one>(); }
DESCRIBE(testRay) { type.Inherits<TestRa>().Fields<&testRay::curve>(); }
DESCRIBE(DefDataTest) {
  using T = DefDataTest;
  type.Inherits<Component>().Fields<&T::dirction, &T::line, &T::Url>().Methods<&T::OnClickToUrl>();
}
DESCRIBE(DataTest) { type.Inherits<Component>(); }
DESCRIBE(DebugSwitchOnOff) { type.Inherits<Component>().Fields<&DebugSwitchOnOff::closeDebug>(); }
DESCRIBE(TempPlayer) { type.State<&TempPlayer::Name, &TempPlayer::Level, &TempPlayer::Gold>(); }

namespace Morrowgate::Lua::LuaFrameWork::Wrap {

void LuaTester::OnLuaCall() { Log::Info("[LuaFrameWork] Debuger:  OnWrap Call!{0}", Int_Tester++); }

DESCRIBE(LuaTester) { type.State<&LuaTester::Int_Tester>().Methods<&LuaTester::OnLuaCall>(); }

}  // namespace Morrowgate::Lua::LuaFrameWork::Wrap
