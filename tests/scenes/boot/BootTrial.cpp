#include "../Hand.h"
#include "app/Launcher.h"
#include "engine/base/types/BindableEvent.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Application.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/entry/TextInput.h"
#include "framework/game/account/SaveFlags.h"
#include "ui/framework/overlay/AsyncSceneLoader.h"
#include "ui/framework/overlay/UILoadingView.h"
#include "ui/screens/hub/UIMainCtrl.h"
#include "ui/screens/hub/UIRenameWindowView.h"
#include "ui/screens/start/UIServerCanvasView.h"

using namespace engine;

class BootTrial : public Component {
 public:
  std::string Name = "晨星";  // without one, it quits when it is asked
  BindableEvent<> OnHome;     // in place of quitting

 protected:
  void OnStart() override {
    Owner().KeepAcrossScenes();
    StartRoutine(Play());
  }

 private:
  Routine Play() {
    const Task<> opening = Launcher::Instance()->Open("S_Start");
    co_await opening;
    co_await RealSeconds(0.2f);
    if (!Launcher::Instance()->Options.Offline) co_await LogIn();
    co_await Rest();
    OnHome.IsEmpty() ? Application::Quit() : OnHome();
  }

  Routine LogIn() {
    co_await Use(Scenes::FindFirst<UIServerCanvasView>()->Btn_Start, 0);
    Until arrived([] { return Scenes::FindFirst<UIMainCtrl>() && AsyncSceneLoader::Instance()->loadView->IsEnd; });
    co_await arrived;
    if (GameHelper::NetSavaPassed(GameHelper::HasRenamed)) {
      Log::Info("The trial was not asked for a name");
    } else {
      co_await GiveName(Scenes::FindFirst<UIMainView>()->renameWindowView);
    }
  }

  Routine GiveName(Ref<UIRenameWindowView> window) {
    Until asked([window] { return window->IsActiveAndEnabled(); });
    co_await asked;
    if (Name.empty()) co_return;
    Log::Info("The trial gives a name");
    co_await Rest();
    window->Input_NamaField->SetText("");
    co_await Use(window->Input_NamaField, 0.1f);
    InputFeed::Text(Name);
    co_await Rest();
    co_await Use(window->Btn_Confirm, 0);
    Until saved([] { return GameHelper::NetSavaPassed(GameHelper::HasRenamed); });
    co_await saved;
  }

  // Longer than a request's mask, however slow the frames are.
  static Routine Rest() {
    for (int step = 0; step < 10; ++step) co_await Seconds(0.1f);
  }

  DESCRIBED(BootTrial)
};

DESCRIBE(BootTrial) { type.Inherits<Component>().Fields<&BootTrial::Name, &BootTrial::OnHome>(); }
