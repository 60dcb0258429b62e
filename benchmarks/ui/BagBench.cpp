#include "Bench.h"
#include "app/Launcher.h"
#include "engine/input/InputFeed.h"
#include "engine/render/Graphics.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/controls/ScrollView.h"
#include "framework/core/EventManager.h"
#include "framework/core/events/NetworkEvent.h"
#include "server/LocalServer.h"
#include "server/rules/Turn.h"
#include "support/HomeRoad.h"
#include "support/Pointing.h"
#include "support/Sandbox.h"
#include "ui/screens/armor/UIItemWindow.h"
#include "ui/screens/hub/UIMainCtrl.h"

using namespace engine;

namespace {

constexpr int ArmorCode = 202003, Few = 100, Many = 2000;

void FillBagTo(int pieces) {
  Launcher::Instance()->LocalServer()->Edit([pieces](const Server::Turn& turn) {
    turn.Give(turn.Goods(Format("60:{0}:{1}", ArmorCode, pieces - std::ssize(*turn.Bag().Armors))));
  });
  // Its answer comes after the pushes.
  EventManager::QueueEvent(NetworkEvent(NetworkEventType::RequestGetYieldStat));
  HomeRoad::PlayUntil([pieces] { return std::ssize(RecordView::Current().Armors()) == pieces; });
  Sandbox::Advance(1);
}

// The processor's part of a frame. Without a device nobody asks the canvases for their triangles.
void Frame(const Component& shown) {
  Sandbox::Step();
  Canvas::Of(shown)->Joined();
}

}  // namespace

BENCH(Bag) {
  const LogCapture log;
  const Sandbox app(Stage::BeforeFirstScene);
  const Ref<UIMainCtrl> hub = HomeRoad::GoHome();
  hub->guidePage->SetActive(false);
  const auto bag = hub->view->itemView;

  const auto open = [&] {
    bag->SetItems(ItemIconType::Armor);
    Frame(*bag);
  };
  const auto close = [&] {
    bag->Owner().SetActive(false);
    Frame(*hub->view);
  };
  const auto secondsToOpen = [&](int pieces) {
    FillBagTo(pieces);
    const auto [first, second] = bench::Measure({open, close}, {open, close});
    return std::min(first, second);
  };
  const double few = secondsToOpen(Few), many = secondsToOpen(Many);
  bench::Report("Opening the bag with 2,000 pieces", many, "with 100", few, bench::AtMost(25));

  open();
  Sandbox::Advance(1);
  const Ref<ScrollView> list = bag->listArmor->GetComponentInParent<ScrollView>();
  InputFeed::MouseMove(Pointing::PixelOf(*list));
  // Down to the last piece first, so that all have their cells.
  HomeRoad::PlayUntil([&] {
    list->SetVerticalPosition(0);
    Sandbox::Step();
    return bag->listArmor->ChildCount() > Many;
  });
  int frames = 0;
  const auto scroll = [&] {
    list->SetVerticalPosition(1 - ++frames % 2000 / 2000.0f);
    Frame(*bag);
  };
  const auto rest = [&] { Frame(*bag); };
  const auto [scrolling, resting] = bench::Measure({scroll}, {rest});
  std::puts(Format("Before drawing, a frame of scrolling takes {0:F2} ms, and one at rest {1:F2} ms", scrolling * 1000,
                   resting * 1000)
                .c_str());
  if (!Graphics::DrawOffScreen()) throw std::runtime_error("The bag cannot be drawn here");
  bench::Compare("A drawn frame of scrolling 2,000 pieces", {scroll}, "one at rest", {rest}, bench::AtMost(2));
}
