/*
 * Lets text fields write straight into the static floats of DemoDataProperty, and adds a frame
 * rate label and a keyboard mover that share no state with them. One table pairs each field with
 * its float. OnStart walks it, showing the present value and then listening, and from there each
 * edit goes through Retune. The component also registers itself in BattleUtils from OnWake until
 * OnDestroy.
 */
#include "battle/actors/gauges/ValueDemo.h"

#include "battle/flow/BattleUtils.h"
#include "engine/base/text/Parse.h"
#include "engine/base/types/Describe.h"
#include "engine/input/Input.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/entry/TextInput.h"
#include "engine/ui/text/Label.h"
#include "framework/game/config/DemoConfig.h"
#include "framework/game/config/DeveloperConfig.h"

using namespace engine;

namespace {

constexpr float FrameRatePeriod = 0.5f;

using Tuning = DemoDataProperty;

// Member pointers keep the table independent of an instance, while the floats are static and
// shared by all. The names need not match: the RollDistance field edits RollSpeed. A new value
// needs an entry here, or its field is neither filled nor heard.
constexpr std::pair<Ref<TextInput> ValueDemo::*, float*> Bindings[] = {
    {&ValueDemo::PlayerHitTime, &Tuning::PlayerHitTime},
    {&ValueDemo::HitDistance, &Tuning::HitDistance},
    {&ValueDemo::RollDistance, &Tuning::RollSpeed},
    {&ValueDemo::RunSpeed, &Tuning::RunSpeed},
    {&ValueDemo::PlayerPerShootTime, &Tuning::PlayerPerShootTime},
    {&ValueDemo::RemoteAIPatrolSpeed, &Tuning::RemoteAIPatrolSpeed},
    {&ValueDemo::AIPerMaxMoveDistance, &Tuning::AIPerMaxMoveDistance},
    {&ValueDemo::AIPoundDistance, &Tuning::AIPoundDistance},
    {&ValueDemo::AIPoundSpeed, &Tuning::AIPoundSpeed},
    {&ValueDemo::RollSensitivity, &Tuning::RollSensitivity},
    {&ValueDemo::AIHitTime, &Tuning::AIHitTime},
    {&ValueDemo::AIHitDistance, &Tuning::AIHitDistance},
    {&ValueDemo::RollJoyDistance, &Tuning::RollJoyDistance},
    {&ValueDemo::AIAttackLineTime, &Tuning::AIAttackLineTime},
};

// Half-typed text, such as a lone minus sign, arrives here too. It leaves the value as it was and
// only logs a warning.
void Retune(float& value, const std::string& text) {
  const std::optional<float> typed = TryParse<float>(text);
  if (typed) value = *typed;
  if (!typed) Log::Warning("\"{0}\" is no number; the value stays {1}.", text, value);
}

}  // namespace

void ValueDemo::OnWake() { BattleUtils::ValueDemoMgr = this; }

// The listeners are tied to this component, so they end with it.
void ValueDemo::OnStart() {
  // The button that opens the panel shows only when there is an access code.
  ShowHide->Owner().SetActive(!DeveloperConfig::CurrentAccessCode().empty());
  for (const auto& [input, value] : Bindings) {
    // The text is set before the listener is added, so this first filling does not pass through
    // Retune.
    UpdateView(this->*input, *value);
    (this->*input)->OnValueChanged.Add({this, [value = value](const std::string& text) { Retune(*value, text); }});
  }
}

void ValueDemo::OnDestroy() {
  // Another instance may have registered since, and its entry must survive the end of this one.
  if (BattleUtils::ValueDemoMgr.Get() == this) BattleUtils::ValueDemoMgr = nullptr;
}

void ValueDemo::OnClickShowHide() {
  // Both panels take their state from Panel alone, so one click brings them into step even if they
  // differed.
  const bool shows = !Panel->ActiveInHierarchy();
  Panel->SetActive(shows);
  FPSPanel->SetActive(shows);
}

float ValueDemo::GetValue(Ref<TextInput> input) const { return Parse<float>(input->GetText()); }

void ValueDemo::UpdateView(Ref<TextInput> input, float value) const { input->SetText(ToString(value)); }

void FrameRateLabel::OnFrame() {
  ++frames_;
  // Real time is counted, so slowed or paused game time does not distort the rate. The division
  // uses the time that really passed and not the nominal period: 31 frames in 0.51 seconds give
  // 61.
  if ((seconds_ += Time::RealDelta()) < FrameRatePeriod) return;
  GetComponent<Label>()->SetText(Format("{0:F0} FPS", frames_ / seconds_));
  frames_ = 0;
  seconds_ = 0;
}

void InputCtrl::OnFrame() {
  const Vector3 steering{Input::Axis("Horizontal"), Input::Axis("Vertical"), 0};
  // Scaling by the frame time makes moveSpeed units a second: at 20, a fully pressed axis moves
  // 0.4 in a frame of 0.02 seconds.
  GetTransform().Translate(steering * moveSpeed * Time::Delta());
}

DESCRIBE(ValueDemo) {
  using T = ValueDemo;
  type.Inherits<Component>()
      .Fields<&T::ShowHide, &T::Panel, &T::PlayerHitTime, &T::HitDistance, &T::RollDistance, &T::RunSpeed,
              &T::PlayerPerShootTime, &T::RemoteAIPatrolSpeed, &T::AIPerMaxMoveDistance, &T::AIPoundDistance,
              &T::AIPoundSpeed, &T::RollSensitivity, &T::AIHitTime, &T::AIHitDistance, &T::RollJoyDistance,
              &T::AIAttackLineTime, &T::FPSPanel>()
      .Methods<&T::OnClickShowHide, &T::GetValue, &T::UpdateView>();
}

DESCRIBE(FrameRateLabel) { type.Inherits<Component>(); }

DESCRIBE(InputCtrl) { type.Inherits<Component>().Fields<&InputCtrl::moveSpeed>(); }
