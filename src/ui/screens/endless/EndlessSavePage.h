#pragma once
#include "engine/base/Dictionary.h"
#include "engine/base/Nullable.h"
#include "ui/widgets/popups/Windows.h"

namespace Internet::Data {
struct BattleArchive;
}
class UIBattleBuffTipView;
struct UIUpdateEvent;

// Its content is the saved level's number.
class EndlessSaveResetWin : public WindowView {
  DESCRIBED(EndlessSaveResetWin)
};

// The saved run: its level and its buffs. EndlessView wires its buttons.
class EndlessSavePage : public HudView {
 public:
  engine::Ref<EndlessSaveResetWin> resetWindow;
  engine::Ref<UIBattleBuffTipView> buffTipView;
  engine::Ref<engine::Transform> buffGroup;
  engine::Ref<engine::SceneObject> noBuffs;  // in place of an empty grid
  engine::Ref<engine::Button> resetSave, resetSave_lock, back;
  engine::Ref<engine::Label> level, insideLv;  // the last only without a saved run, which does not tell its own

  // None when no run is saved.
  static engine::Shared<Internet::Data::BattleArchive> Archive();

  void Refresh(const engine::Args& args) override;
  void OpenResetWindow();
  // After a yes, the window closes once the saved run is gone.
  void ResetWindowAction(bool yes);

 protected:
  void OnEnable() override;

 private:
  void RefreshBuff(const std::vector<int>& ids);
  void UIUpdateEventHandler(const UIUpdateEvent& event);

  engine::Dictionary<int, engine::Ref<engine::Sprite>> buffIcons;

  DESCRIBED(EndlessSavePage)
};
