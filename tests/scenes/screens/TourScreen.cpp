/*
 * Builds a small screen from the game's own interface parts and logs what each one does when used.
 * InitState() starts the services it needs, finds the view and fills its pages, tabs and filter;
 * AddListeners() connects the buttons and relies on the view found there. In a headless run
 * PlayItself() then works through the controls in a fixed order, ending with the one that leaves
 * the scene.
 */
#include "../Hand.h"
#include "data/config/StaticDataUtils.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Application.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Toggle.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/text/Label.h"
#include "framework/game/account/GameSettings.h"
#include "framework/game/audio/AudioSystem.h"
#include "framework/game/time/GameSpeed.h"
#include "ui/framework/controls/Dragable.h"
#include "ui/framework/controls/DropDown.h"
#include "ui/framework/controls/PointerCallbacks.h"
#include "ui/framework/controls/ToggleSelectBt.h"
#include "ui/framework/overlay/AsyncSceneLoader.h"
#include "ui/framework/overlay/Guide.h"
#include "ui/framework/overlay/UILoadingView.h"
#include "ui/framework/screen/HudHelper.h"
#include "ui/framework/tween/ExitObj.h"

using namespace engine;

namespace {

class TourView : public HudView {
 public:
  Ref<SceneObject> pageHome, pageControls, dlgPause, rows;
  Ref<Button> btnControls, btnPause, btnGuide, btnWarn, btnLeave, btnBack, token;
  Ref<ToggleSelectBt> tabs;
  Ref<DropDownEx> filter;
  Ref<ButtonExtension> hold;
  Ref<Guide> guide;

  // Fills one row for each of three fixed amounts done. With a goal of 10 only the 3 falls short;
  // with 30 the 12 does too, so changing tabs visibly changes the rows.
  void ShowTasks(int goal) {
    Widgets::FillRows<Label>(rows, std::array{3, 12, 40},
                             [&](Label& row, int done) { row.SetText("击败敌人  " + Widgets::CostText(done, goal)); });
    Log::Info("The tab shows tasks of {0}", goal);
  }
  // UpdateView() with {10} ends up as ShowTasks(10), so the arguments must match that method's
  // parameters.
  void Refresh(const Args& args) override { Unpack(args, &TourView::ShowTasks); }

  DESCRIBED(TourView)
};

DESCRIBE(TourView) {
  using V = TourView;
  type.Inherits<HudView>()
      .Fields<&V::pageHome, &V::pageControls, &V::dlgPause, &V::rows, &V::btnControls, &V::btnPause, &V::btnGuide,
              &V::btnWarn, &V::btnLeave, &V::btnBack, &V::token, &V::tabs, &V::filter, &V::hold, &V::guide>();
}

// A screen as the game's own are written. The log tells what happens.
class TourScreen : public HudBase {
 public:
  void InitState() override {
    StaticDataUtils::Instance()->Init();
    GameSettings::Instance()->Init();
    AudioSystem::Instance()->Init();
    AsyncSceneLoader::Instance()->SetLoadView(Scenes::FindFirst<UILoadingView>(Inactive::Include));
    // Captures nothing, so it can still run when this screen's scene has been replaced.
    Scenes::Loaded().Add([](Ref<Scene>, LoadMode) {
      if (!AsyncSceneLoader::Instance()->loadView->IsEnd) Log::Info("The scene changed behind the loading view");
    });

    view_ = HudView.As<TourView>();
    pages_.Add(Page::Home, view_->pageHome);
    pages_.Add(Page::Controls, view_->pageControls);
    // The values are 0, 1 and 2 in the order of the names.
    for (int quality = 0; const char* name : {"普通", "精良", "稀有"}) view_->filter->AddMenuItemText(quality++, name);
    view_->tabs->toggleSelects[0].onToggleSelected.Add([this] { UpdateView(view_, {10}); });
    view_->tabs->toggleSelects[1].onToggleSelected.Add([this] { UpdateView(view_, {30}); });
    view_->hold->AddLongPressListener([this] {
      HudHelper::UIShowTip("长按成功", Root->GetTransform(), 1);
      Log::Info("A long press");
    });
    HudHelper::AddDragListener(
        Canvas, view_->token, DragMode::Obj,
        [this] { Log::Info("Dragged by {0:F0}", view_->token->GetRectTransform().AnchoredPosition().x); }, 1.5f);
    // With a player at the screen, nothing is pressed on its own.
    if (Application::Settings().Headless) StartRoutine(PlayItself());
  }

  void AddListeners() override {
    wired_.OnClick(view_->btnControls, [this] { pages_.Turn(Page::Controls, [] { Log::Info("The page turned"); }); });
    wired_.OnClick(view_->btnBack, [this] { pages_.Turn(Page::Home); });
    wired_.OnClick(view_->btnPause, On<&TourScreen::Pause>(this));
    wired_.OnClick(view_->btnGuide,
                   [this] { HudHelper::ShowGuideMask(view_->guide, view_->btnWarn->GetComponent<Image>()); });
    wired_.OnClick(view_->btnWarn, On<&TourScreen::Warn>(this));
    wired_.OnClick(view_->btnLeave, [this] { ExitTo("screens-arrival"); });
    wired_.OnEvent(view_->filter, &DropDown::onValueChanged,
                   [this](int) { Log::Info("The filter shows {0}", view_->filter->textLabel->GetText()); });
  }

 private:
  enum class Page { Home, Controls };

  void Pause() {
    ExtensionMethods::OpenObjClickedClose(
        view_->dlgPause, [] { GameHelper::GamePause(); }, [this] { StartRoutine(ResumeWhenClosed()); });
  }
  // Waits for the panel to become inactive, however that comes about. The time scale is logged
  // before GameResume(), so the log shows the one in force during the pause.
  Routine ResumeWhenClosed() {
    Until closed([this] { return !view_->dlgPause->ActiveSelf(); });
    co_await closed;
    Log::Info("The panel closed at time scale {0}", Time::Scale());
    GameHelper::GameResume();
  }
  void Warn() {
    // Must be asked before the guide is hidden on the next line. An active guide here means that
    // the button was pressed while the guide was showing.
    if (view_->guide->Owner().ActiveSelf()) Log::Info("The guided tap came through");
    HudHelper::Hide(view_->guide->Owner());
    HudHelper::PopWarnWindow("当前材料不足");
  }

  Routine PlayItself() {
    co_await RealSeconds(0.6f);
    co_await Use(view_->btnControls, 1);
    co_await Use(view_->tabs->toggleSelects[1].toggle, 0.3f);
    co_await Use(view_->filter, 0.8f);
    // Item 2 is the third name added in InitState().
    co_await Use(view_->filter->GetMenuItem(2), 0.3f);
    co_await Use(view_->hold, 0.2f, 0.5f);
    const Vector2 toTheRight{200, 0};
    co_await Use(view_->token, 0.2f, 0.3f, toTheRight);
    co_await Use(view_->btnBack, 1);
    co_await Use(view_->btnPause, 0.8f);
    // This press comes while the pause panel is up; ResumeWhenClosed() is waiting for that panel
    // to close.
    co_await Use(view_->btnPause, 0.5f);
    // The guide has to be shown before the warning button is pressed, or Warn() would find it
    // inactive and log no guided tap.
    co_await Use(view_->btnGuide, 1.2f);
    co_await Use(view_->btnWarn, 1.1f);
    // Comes last, as it leaves for another scene.
    co_await Use(view_->btnLeave, 0);
  }

  Ref<TourView> view_;
  Pages<Page> pages_{*this, Page::Home};

  DESCRIBED(TourScreen)
};

DESCRIBE(TourScreen) { type.Inherits<HudBase>(); }

}  // namespace
