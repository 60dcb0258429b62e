#include "../Hand.h"
#include "../Pictures.h"
#include "app/Launcher.h"
#include "battle/actors/PlayerActor.h"
#include "battle/actors/gauges/DemoUICtrl.h"
#include "battle/actors/gauges/ValueDemo.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/PTBattleActorMgr.h"
#include "battle/flow/queries/BattleQueries.h"
#include "engine/assets/Assets.h"
#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Toggle.h"
#include "engine/ui/controls/entry/TextInput.h"
#include "engine/ui/text/Label.h"
#include "framework/core/EventManager.h"
#include "framework/core/events/ScreenEvents.h"
#include "framework/game/config/DemoConfig.h"
#include "framework/game/config/DeveloperConfig.h"
#include "tools/panels/RuntimeTerminal.h"
#include "tools/panels/UIDebugView.h"
#include "tools/panels/UIGMCanvasView.h"
#include "tools/panels/UIGMEnemy.h"
#include "tools/panels/UIGMPlayerPropertyView.h"

using namespace engine;
using Ashgrove::Terminal::RuntimeTerminal;

class PanelsTrial : public Component {
 protected:
  void OnStart() override {
    Owner().KeepAcrossScenes();
    Assets::LoadResource<DeveloperConfig>("Config/DeveloperConfig")->AccessCode = code_;
    StartRoutine(Play());
  }

 private:
  Routine Play() {
    const Task<> opening = Launcher::Instance()->Open("S_DemoBattle");
    co_await opening;
    Until fighting([] { return GameHelper::Player() && !GameHelper::ActiveEnemies().empty(); });
    co_await fighting;
    co_await RealSeconds(1);
    // Once the room is cleared, the offer of a buff would lie over these two.
    co_await Tune(BattleUtils::ValueDemoMgr);
    co_await LookIntoShop(BattleUtils::ValueDemoMgr->GetComponent<DemoUICtrl>());
    panel_ = Scenes::FindFirst<UIGMCanvasView>();
    co_await Unlock();
    co_await SetHp(panel_->MainView->playerView);
    co_await Spawn(panel_->MainView->enemyView);
    co_await Press(ButtonAt(*panel_, "Root/Window/Header/Close"));
    co_await Command(RuntimeTerminal::I());
    co_await LookBehindHub();
    Application::Quit();
  }

  Routine Unlock() {
    co_await Press(panel_->Btn_CallGm);
    co_await Type(panel_->Input_Auth, code_);
    co_await Press(panel_->Btn_Auth);
    KeepPicture("menu");
  }

  Routine SetHp(Ref<UIGMPlayerPropertyView> page) {
    co_await Press(panel_->MainView->Btn_ShowPlayer);
    const auto rows = page->GetComponentsInChildren<UIGMBoxUnit>();
    co_await Press(rows.at(2)->Toggle_IsOn);
    co_await Type(rows[0]->Input_Value, "98765");
    co_await Press(rows[0]->Btn_Confirm);
    Log::Info("The player has {0} HP", GameHelper::Player()->HP());
    KeepPicture("player");
    co_await Press(page->Btn_Close);
  }

  Routine Spawn(Ref<UIGMEnemy> page) {
    co_await Press(panel_->MainView->Btn_ShowEnemy);
    const Ref<UIGMBoxUnit> row = page->GetComponentsInChildren<UIGMBoxUnit>().at(2);
    co_await Type(row->Input_Enemyid, "20001");
    const std::vector<int> before = BattleUtils::ActorMgr->MapIDtoEnemyActor.Keys();
    co_await Press(row->Btn_Confirm);
    for (const auto& [id, monster] : BattleUtils::ActorMgr->MapIDtoEnemyActor) {
      if (std::ranges::count(before, id) == 0) Log::Info("The monster {0} came", monster->ResId);
    }
    KeepPicture("enemies");
    co_await Press(page->Btn_Close);
  }

  static Routine Command(Ref<RuntimeTerminal> terminal) {
    terminal->RegistCommand("say", [terminal](const std::vector<std::string>& words) {
      terminal->Print(Text::Join(words, "+"));
      Log::Info("The terminal said {0}", Text::Join(words, "+"));
    });
    co_await Press(ButtonAt(*terminal, "Open"));
    co_await Enter(terminal->CommandInput, "say  hello world");
    co_await Enter(terminal->CommandInput, "Clear");
    KeepPicture("terminal");
    terminal->HideTerminal();
  }

  static Routine Tune(Ref<ValueDemo> tuning) {
    co_await Press(tuning->ShowHide);
    co_await Type(tuning->RunSpeed, "6.5");
    Log::Info("The tuned speed is {0}", DemoDataProperty::RunSpeed);
    KeepPicture("tuning");
    co_await Press(tuning->ShowHide);
  }

  static Routine LookIntoShop(Ref<DemoUICtrl> demo) {
    EventManager::QueueEvent(EnterShopEvent());
    co_await RealSeconds(1);
    const auto buttons = demo->ShopPanel->GetComponentsInChildren<Button>();
    co_await Press(buttons.back());  // new offers
    Log::Info("The shop offers {0}", demo->ShopOptions.at(0)->GetComponentInChildren<Label>()->GetText());
    KeepPicture("shop");
    co_await Press(ButtonAt(*demo, "ShopPanel/Window/Header/Close"));
  }

  static Routine LookBehindHub() {
    const Shared<SceneLoad> load = Scenes::Load("S_Main");
    co_await load->Done;
    co_await RealSeconds(1);
    const Ref<UIDebugView> view = Scenes::FindFirst<UIDebugView>();
    co_await Press(ButtonAt(*view, "Open"));
    KeepPicture("hub");
    co_await Press(view->GetTransform().Find("Panel")->GetComponentInChildren<Button>());
    Log::Info("The hub's menu is {0}; GM panels: {1}", view->mainc->ActiveSelf() ? "shown" : "hidden",
              Scenes::FindAll<UIGMCanvasView>().size());
  }

  static Ref<Button> ButtonAt(const Component& root, std::string_view path) {
    return root.GetTransform().Find(path)->GetComponent<Button>();
  }

  // Some frames, however slow they are.
  static Routine Rest() {
    for (int step = 0; step < 4; ++step) co_await RealSeconds(0.1f);
  }

  static Routine Press(Ref<Component> widget) {
    co_await Use(widget, 0);
    co_await Rest();
  }

  static Routine Type(Ref<TextInput> input, std::string text) {
    input->SetText("");
    co_await Press(input);
    InputFeed::Text(text);
    co_await Rest();
  }

  static Routine Enter(Ref<TextInput> input, std::string line) {
    co_await Type(input, line);
    InputFeed::KeyDown(KeyCode::Return);
    InputFeed::KeyUp(KeyCode::Return);
    co_await Rest();
  }

  const std::string code_ = "trial-code";
  Ref<UIGMCanvasView> panel_;

  DESCRIBED(PanelsTrial)
};

DESCRIBE(PanelsTrial) { type.Inherits<Component>(); }
