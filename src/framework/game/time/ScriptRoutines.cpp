// Routines as scripts see them: ctrl:StartRoutine(ctrl:AutoRecycle(2)).
#include "engine/base/types/Describe.h"
#include "engine/effects/ParticleSystem.h"
#include "framework/game/audio/nodes/AudioSENode.h"
#include "framework/game/effects/EffectCtrl.h"
#include "framework/game/effects/EffectOperations.h"
#include "framework/game/time/ClipPlayback.h"
#include "framework/game/time/CoroutineSystem.h"
#include "framework/game/time/PreparedRoutine.h"
#include "framework/game/time/TimedCallbacks.h"

using namespace engine;

// Describes no members: a script gets the value from a maker and hands it on to a starter.
DESCRIBE(PreparedRoutine) {}

namespace {

// Left without a body, so that only functions and methods that return a Routine, matched below,
// can be prepared.
template <auto Maker>
struct Prepared;
template <class... Parameters, Routine (*Maker)(Parameters...)>
struct Prepared<Maker> {
  static PreparedRoutine From(Parameters... arguments) {
    // The arguments are copied into the closure, because the script's call is over by the time the
    // routine is made. Each call of Make runs Maker anew, so one prepared value can be started
    // more than once.
    return {[=] { return Maker(arguments...); }};
  }
};
template <class Class, class... Parameters, Routine (Class::*Maker)(Parameters...)>
struct Prepared<Maker> {
  // The object comes first, which lets a script call this as a method. It is dereferenced only
  // when Make runs, so it must still exist at that time.
  static PreparedRoutine From(Ref<Class> self, Parameters... arguments) {
    return {[=] { return ((*self).*Maker)(arguments...); }};
  }
};

// Here the prepared call becomes a real Routine, owned by the host component.
RoutineHandle StartRoutine(Ref<Component> host, const PreparedRoutine& routine) {
  return host->StartRoutine(routine.Make());
}

// The new routine is made before the host kills the replaced one.
RoutineHandle Creat(Ref<CoroutineSystem> host, const PreparedRoutine& routine, RoutineHandle replaced) {
  return host->Creat(routine.Make(), replaced);
}

RoutineHandle SingleCreat(Ref<CoroutineSystem> host, const PreparedRoutine& routine, RoutineHandle replaced) {
  return host->SingleCreat(routine.Make(), replaced);
}

}  // namespace

DESCRIBE_NAMESPACE(GameHelper) {
  type.Method<&Prepared<&GameHelper::IEWait>::From>("IEWait");
  type.Method<&Prepared<&GameHelper::IEWaitFrame>::From>("IEWaitFrame");
  type.Method<&Prepared<&GameHelper::IELoop>::From>("IELoop");
  type.Method<&Prepared<&GameHelper::Play>::From>("Play").Defaults({nullptr});
}

DESCRIBE_NAMESPACE(ExtensionMethods) {
  // A script may leave out both arguments; it then passes -1 and no callback.
  type.Extension<&Prepared<&EffectCtrl::AutoRecycle>::From>("AutoRecycle").Defaults({-1.0f, nullptr});
  type.Extension<&Prepared<&RandomSoundNode::ExPlay>::From>("ExPlay");
  type.Extension<&Prepared<&ExtensionMethods::OnParticleSystemPlayed>::From>("OnParticleSystemPlayed");
  type.Extension<&StartRoutine>("StartRoutine");
  // Without a third argument an empty handle is passed, so nothing is replaced.
  type.Extension<&Creat>("Creat").Defaults({RoutineHandle()});
  type.Extension<&SingleCreat>("SingleCreat").Defaults({RoutineHandle()});
}
