#pragma once
#include "ui/framework/screen/Wired.h"

class UIArmorLevelupView;

// In the showcase: opens the armors' upgrade page, and sends its requests.
class ArmorLevelupActor : public Wired<> {
 public:
  engine::Ref<UIArmorLevelupView> view;
  engine::Ref<engine::Transform> armorTransform;
  engine::Ref<engine::SceneObject> booth;  // hidden while the page is open

  void Enable(bool isEnable);
  void ShowArmor(int64_t armorId, bool bAutoSwitchTab);
  // The armor's model, for scripts; the page itself shows its picture.
  void BuildArmor(int64_t armorId);

  void OnArmorLevelupShiftLeftClicked();
  void OnArmorLevelupShiftRightClicked();
  void OnArmorLevelupLevelUpClicked();
  void OnArmorLevelupReformClicked();
  void OnArmorLevelupTuningClicked();
  void OnArmorLevelupTuningConfirmClicked();

 protected:
  void OnStart() override;

 private:
  engine::Ref<engine::SceneObject> _armorObj;

  DESCRIBED(ArmorLevelupActor)
};
