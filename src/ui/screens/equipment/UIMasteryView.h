#pragma once
#include "ui/framework/screen/HudView.h"
#include "ui/screens/equipment/MasteryCells.h"

namespace engine {
class ToggleGroup;
}

// The player's chips as masteries: five slots and a bag. Nothing opens it; online it shows a change at its next
// Refresh.
class UIMasteryView : public HudView {
 public:
  using Object = engine::Ref<engine::SceneObject>;

  std::vector<engine::Ref<MasteryIconItem>> characterMastery;
  std::vector<Object> characterMaskItem;  // over the slots that are taken
  engine::Ref<engine::Transform> masteryBag;
  engine::Ref<engine::ToggleGroup> masteryType;  // all, and then the three types
  Object masteryInfoObj;
  Object maskbgObj, masterySelectObj;  // the slot picker, with an image for each slot
  Object itemsbgObj;                   // while one is picked for an empty slot
  engine::Ref<MasteryInfoBoard> masteryInfo;
  // By quality and by type, from 1; and the marks, of which the second is an empty slot's.
  std::vector<engine::Ref<engine::Sprite>> charQualitySprite, charTypeSprite, charMaskSprite;

  void Init() override;
  void Refresh(const engine::Args& args) override;
  void RefreshPlayerMastery();
  void RefreshBagMastery(MasteryType type);

  void OpenEquippedMasteryInfo(int64_t id);
  void OpenBagItemInfo(int64_t id) { OpenBoard(id, CheckButtonType(id)); }
  void ClickedBagItem(int64_t id);
  static MasteryButtonType CheckButtonType(int64_t id);
  void SetBoardInfo(engine::Ref<MasteryInfoBoard> board, int64_t id, MasteryButtonType buttonType) const;
  static std::string GetQualityText(MasteryQuality q);

  void OnClickedInstallMastery(int64_t id);
  void OnClickedReplaceMastery(int64_t id);
  void OnClickRemoveMastery(int64_t id);

 private:
  void ShowMastery(MasteryIconItem& cell, int64_t id) const;
  engine::Ref<engine::Sprite> FrameOf(const MasteryLvData& mastery) const;
  engine::Ref<engine::Sprite> TypeIconOf(const MasteryLvData& mastery) const;
  void OpenBoard(int64_t id, MasteryButtonType buttonType);
  void ReplaceInSlot(int slot, int64_t id);

  MasteryType filter_ = MasteryType::All;
  bool isPicking_ = false;  // a click in the bag installs at once
  Wiring board_;

  DESCRIBED(UIMasteryView)
};
