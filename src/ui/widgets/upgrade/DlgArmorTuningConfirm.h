#pragma once
#include "ui/framework/screen/Wired.h"
#include "ui/widgets/upgrade/UpgradeParts.h"

namespace Internet::Data {
struct ArmorTuningProp;
}

// A tuning's roll beside the present sub properties. Its screen wires the buttons that roll again and keep the roll.
class DlgArmorTuningConfirm : public Wired<> {
 public:
  engine::Ref<engine::Transform> propList;  // name, value, a decoration, new name, new value
  engine::Ref<engine::Button> btnGiveup, btnContinue, btnConfirm;
  engine::Ref<engine::Label> textItemCondition;
  engine::Ref<engine::Sprite> spContinueOff, spContinueOn, spContinueDisable;
  engine::Ref<RewardItemInfo> tuningMaterial;

  // Until the next roll is shown or refused, the shown one cannot be kept: the server may have the next one already.
  void BeginRolling();
  void EndRolling(int errCode);
  void UpdateData(const Internet::Data::ArmorTuningProp& tuningResult);
  void UpdateTuningCondition(int64_t armorId);
  void SwitchContinueButtonSprite(bool isEnable);

 protected:
  void OnStart() override;

  DESCRIBED(DlgArmorTuningConfirm)
};
