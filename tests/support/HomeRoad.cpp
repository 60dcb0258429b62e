/*
 * Brings a test into the hub by running the game itself: frames advance through Sandbox and clicks
 * go through Pointing. GoHome chains the steps, and their order matters, because PressStart and
 * GiveName look up their views in the open scenes and use them without waiting. Launch therefore
 * has to finish before PressStart, and AwaitHub, which polls, has to return before GiveName.
 */
#include "support/HomeRoad.h"

#include "app/Launcher.h"
#include "engine/scene/loop/FastClock.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/entry/TextInput.h"
#include "net/protocol/transport/io/Timer.h"
#include "support/Pointing.h"
#include "support/Sandbox.h"
#include "ui/framework/overlay/AsyncSceneLoader.h"
#include "ui/framework/overlay/UILoadingView.h"
#include "ui/screens/hub/UIMainCtrl.h"
#include "ui/screens/hub/UIRenameWindowView.h"
#include "ui/screens/start/UIServerCanvasView.h"

using namespace engine;

namespace HomeRoad {

void PlayUntil(const std::function<bool()>& done) {
  for (int frames = 0; !done(); ++frames) {
    // Counts game time, not real time: at 0.02 s a frame, 60 s are about 3000 frames. `done` is
    // asked before each frame, so a condition already met costs none.
    if (frames * Sandbox::FrameTime > 60) throw std::runtime_error("the game did not get there in a minute");
    Sandbox::Step();
  }
}

void Launch(const Options& options) {
  FastClock::Start();
  Quillet::NetClock::Hold();  // so that a slow machine lets no request time out
  Launcher::Instance()->Options = options;
  const Task<> opening = Launcher::Instance()->Open(options.Scene);
  PlayUntil([&] { return opening.IsDone(); });
  opening.Result();
  Sandbox::Step();
}

void PressStart() { Pointing::Click(*Scenes::FindFirst<UIServerCanvasView>()->Btn_Start); }

Ref<UIMainCtrl> AwaitHub() {
  PlayUntil([] { return Scenes::FindFirst<UIMainCtrl>() && AsyncSceneLoader::Instance()->loadView->IsEnd; });
  Sandbox::Advance(1);
  return Scenes::FindFirst<UIMainCtrl>();
}

void GiveName(const std::string& name) {
  const Ref<UIRenameWindowView> window = Scenes::FindFirst<UIRenameWindowView>();
  window->Input_NamaField->SetText(name);
  Pointing::Click(*window->Btn_Confirm);
  Sandbox::Advance(1);
}

Ref<UIMainCtrl> GoHome() {
  Launch();
  PressStart();
  const Ref<UIMainCtrl> hub = AwaitHub();
  GiveName("晨星");
  return hub;
}

}  // namespace HomeRoad
