#include "../Hand.h"
#include "../Pictures.h"
#include "app/GameStart.h"
#include "data/player/PlayerData.h"
#include "engine/assets/Assets.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Application.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/text/Label.h"
#include "framework/core/events/ScreenEvents.h"
#include "framework/game/account/PlayerModel.h"
#include "tools/prototypes/build/BuildCanvas.h"
#include "tools/prototypes/canvases/ConsoleCanvas.h"
#include "tools/prototypes/equip/EquipCanvas.h"
#include "tools/prototypes/map/MapCanvas.h"
#include "ui/widgets/popups/Windows.h"

using namespace engine;
using namespace Prototype;

namespace {

class PrototypesTrial : public Component {
 protected:
  void OnStart() override { StartRoutine(Play()); }

 private:
  static PlayerData& Record() { return *PlayerModel::LocalRecord(); }

  Routine Open(std::string name) {
    if (canvas_) canvas_->SetActive(false);
    for (const Ref<HudBase>& screen : Scenes::FindAll<HudBase>(Inactive::Include)) {
      if (screen->Owner().Name() == name) canvas_ = screen->Owner();
    }
    canvas_->SetActive(true);
    co_await Seconds(1);
    KeepPicture(name);
  }
  Routine Press(std::vector<std::string> names) {
    for (const std::string& name : names) {
      auto parts = canvas_->GetComponentsInChildren<Transform>();
      std::erase(parts, Ref<Transform>(canvas_->GetTransform()));
      const auto part = std::ranges::find(parts, name, [](const Ref<Transform>& one) { return one->Owner().Name(); });
      if (part == parts.end()) throw std::runtime_error("nothing shows the name " + name);
      co_await Use(*part, 0.8f);
      KeepPicture(canvas_->Name() + "-" + name);
    }
  }
  template <class... Names>
  Routine Tap(Names... names) {
    return Press({names...});
  }

  Routine Play() {
    const Task<bool> start = GameStart::Run();
    co_await start;
    co_await Open("Main");
    co_await Tap("Research");
    co_await Open("Develop");
    co_await Open("Pause");
    canvas_->GetComponent<HudBase>()->Root->SetActive(true);
    co_await Seconds(0.5f);
    co_await Tap("Quit", "no");
    if (canvas_->GetComponentInChildren<WindowView>()) Log::Error("The pause canvas's question stays open");
    co_await PickAMission();
    co_await LayChips();
    co_await Build();
    Application::Quit();
  }

  Routine PickAMission() {
    Record().MapMissionToPass[0] = true;
    co_await Open("Map");
    co_await Tap("Stage1");
    const BattleInfoView& info = *canvas_->GetComponentInChildren<BattleInfoView>();
    Log::Info("The map offers {0}, {1}", info.Title->GetText(), info.Reward->GetText());
  }

  static void GiveChip(int id, ChipPosType shape) {
    Chip chip;
    chip.ItemID = id;
    chip.PosType = shape;
    chip.Equip = Assets::Load<SceneObject>(Format("UI/Prototypes/Chip{0}.prefab", shape));
    Record().Bag.AddChip(Share(chip));
  }

  Routine LayChips() {
    GiveChip(1, ChipPosType::H3);
    GiveChip(2, ChipPosType::LT);
    GiveChip(3, ChipPosType::S1);
    co_await Open("Equip");
    co_await Tap("Weapon", "Mask");
    co_await Tap("Puzzle", "IconH3", "Cell20", "IconLT", "Cell02", "IconS1", "Cell22", "Cell22", "Mask");
    Log::Info("{0} chips lie on the board", Record().Bag.MapIDToChipEquipPos.size());
    co_await Open("Console");
    EventManager::QueueEvent(ShowConsoleUIEvent());
    co_await Seconds(0.5f);
    co_await Tap("Cell12");
    Log::Info("The console names the shape {0}", canvas_->GetComponent<ConsoleCanvasCtrl>()->CurrentType);
  }

  Routine Build() {
    co_await Open("Build");
    const Ref<BuildBoxCtrl> slot = canvas_->GetComponentInChildren<BuildBoxCtrl>();
    if (slot->CurState == BuildBoxState::Start) {
      co_await Tap("AddRes", "Build");
      Log::Info("A build for {0} began; {1} are left", slot->CurResCount, Record().ResourceCount);
    } else {
      Log::Info("A build goes on: {0}", slot->View().Time->GetText());
      co_await Tap("Speed", "yes", "Get", "Mask");
      Log::Info("The build was collected; the slot is in {0}", slot->CurState);
    }
  }

  Ref<SceneObject> canvas_;

  DESCRIBED(PrototypesTrial)
};

DESCRIBE(PrototypesTrial) { type.Inherits<Component>(); }

}  // namespace
