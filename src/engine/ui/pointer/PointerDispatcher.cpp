#include "engine/ui/pointer/PointerDispatcher.h"

#include <map>

#include "engine/base/types/Describe.h"
#include "engine/input/Input.h"
#include "engine/input/InputFeed.h"
#include "engine/scene/Application.h"
#include "engine/scene/Roster.h"
#include "engine/scene/loop/Loop.h"
#include "engine/ui/pointer/PointerRaycaster.h"
#include "engine/ui/pointer/PointerTrack.h"
#include "engine/ui/pointer/Sight.h"

namespace engine {
namespace {

using Dispatchers = detail::Roster<PointerDispatcher>;

struct Dispatching {
  std::map<int, PointerTrack> Tracks;
  bool InputEnabled = true;
} dispatching;

void Dispatch() {
  Sight::Advance();
  for (const Pointer& pointer : Input::Pointers()) {
    PointerTrack& track = dispatching.Tracks[pointer.Id];
    PointerDispatcher::IsDispatching() ? track.Follow(pointer) : track.Cancel();
    if (!pointer.WentDown) continue;
    for (const auto& [id, other] : dispatching.Tracks) track.YieldTo(other);
  }
}

}  // namespace

Ref<PointerDispatcher> PointerDispatcher::Current() {
  return Dispatchers::All().empty() ? nullptr : Dispatchers::All().back();
}

bool PointerDispatcher::InputEnabled() { return dispatching.InputEnabled; }
void PointerDispatcher::SetInputEnabled(bool enabled) { dispatching.InputEnabled = enabled; }

void PointerDispatcher::OnEnable() { Dispatchers::Join(*this); }
void PointerDispatcher::OnDisable() { Dispatchers::Leave(*this); }

AT_STAGE(StartPointerDispatch, Stage::Engine) {
  Loop::Add(Loop::Phase::Input, &Dispatch, InputFeed::Order + 100);
  Input::SetUiProbe([](Vector2 position) { return bool(PointerRaycaster::NearestAt(position).Target); });
}

AT_STAGE(ForgetPointerDispatch, Stage::EngineShutdown) { dispatching = {}; }

DESCRIBE(PointerDispatcher) {
  using P = PointerDispatcher;
  type.Inherits<Component>().Methods<&P::Current, &P::InputEnabled, &P::SetInputEnabled, &P::IsDispatching>();
}

}  // namespace engine
