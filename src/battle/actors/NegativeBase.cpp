#include "battle/actors/NegativeBase.h"

#include "engine/base/types/Describe.h"
#include "framework/game/time/TimedCallbacks.h"

using namespace engine;

void NegativeBase::Init(Ref<::Actor> actor) {
  Actor = actor;
  InitAction();
}

void NegativeBase::AddTier(float time, float value) {
  if (Count() > MaxCount) return;
  const Tier tier{time, value};
  Tiers.push_back(tier);
  CurTier = timers_.Keep(GameHelper::Wait(time, [this, tier] { RemoveTier(tier); }));
  // A tier without time has gone already, and that was its update.
  if (CurTier) Update();
}

void NegativeBase::RemoveTier(Tier tier) {
  const auto found = std::ranges::find(Tiers, tier);
  if (found == Tiers.end()) return;
  Tiers.erase(found);
  Update();
}

void NegativeBase::Update() { Tiers.empty() ? End() : UpdateAction(); }

void NegativeBase::End() {
  EndAction();
  Actor = nullptr;
  Name.clear();
  Tiers.clear();
  timers_.Release();
}

DESCRIBE(NegativeBase::Tier) { type.Fields<&Tier::Time, &Tier::Value>(); }

DESCRIBE(NegativeBase) {
  using T = NegativeBase;
  type.Fields<&T::Name, &T::MaxCount, &T::bUpTime>()
      .State<&T::Tiers, &T::Actor, &T::CurTier, &T::OnInit, &T::OnUpdate, &T::OnEnd>()
      .Properties<&T::Count>()
      .Methods<&T::Init, &T::AddTier, &T::RemoveTier, &T::Update, &T::End, &T::InitAction, &T::UpdateAction,
               &T::EndAction>();
}
