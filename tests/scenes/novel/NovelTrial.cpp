#include "../Hand.h"
#include "../Pictures.h"
#include "app/GameStart.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Application.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/text/Label.h"
#include "tools/novel/VNCtrl.h"
#include "tools/novel/VNView.h"

using namespace engine;

namespace {

class NovelTrial : public Component {
 public:
  Ref<VNCtrl> Novel;

 protected:
  void OnStart() override {
    GameStart::Run().Detach();
    if (Application::Settings().Headless) StartRoutine(Read());
  }

 private:
  Routine Read() {
    const Ref<VNView> view = Novel->view;
    for (co_await Seconds(1.5f); Novel->IsActiveAndEnabled(); co_await Seconds(1.5f)) {
      const Ref<Button> option = view->selection->GetComponentInChildren<Button>();
      Log::Info("{0}: {1}", option ? "The reader chooses" : "The story says",
                (option ? option->GetComponentInChildren<Label>() : view->dialogText)->GetText());
      KeepPicture(Format("line{0}", Novel->currentID));
      if (option && !std::exchange(hasLookedAround_, true)) {
        co_await LookInto(view->logBt, view->logBox);
        co_await LookInto(view->skipBt, view->skipWin);
      }
      co_await Use(option ? Ref<Component>(option) : Ref<Component>(view->dialogText), 0);
    }
    Log::Info("The story ended after line {0}", Novel->currentID - 1);
    Application::Quit();
  }

  static Routine LookInto(Ref<Button> opener, Ref<SceneObject> dialog) {
    co_await Use(opener, 0.5f);
    KeepPicture(dialog->Name());
    co_await Use(dialog->GetTransform().Find("Window/Header/Close"), 0.2f);
  }

  bool hasLookedAround_ = false;

  DESCRIBED(NovelTrial)
};

DESCRIBE(NovelTrial) { type.Inherits<Component>().Fields<&NovelTrial::Novel>(); }

}  // namespace
