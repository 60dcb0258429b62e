#pragma once
#include "battle/core/EquipEnums.h"
#include "ui/framework/screen/HudView.h"

class ArmorDetailsInfo;
class EquipIconItem;
class EquipInfoBoard;
class PlayerPropBoard;
class PlayerPropList;
class WeaponDetailsInfo;
struct UIUpdateEvent;

struct MapPartTpyeToEquipItem {
  PartType partType = PartType::None;
  engine::Ref<EquipIconItem> iconItem;

  DESCRIBED(MapPartTpyeToEquipItem)
};

// The equipment page: the five slots around the mecha, and the pieces in the bag.
class UIEquipView : public HudView {
 public:
  using Object = engine::Ref<engine::SceneObject>;

  std::vector<MapPartTpyeToEquipItem> characterEquip;
  engine::Ref<engine::Transform> equipBag;
  Object equipedInfoObj, bagItemInfoObj;
  engine::Ref<EquipInfoBoard> equipedInfo;
  std::vector<engine::Ref<EquipInfoBoard>> bagItemInfo;  // what is worn on the piece's part, and the piece
  engine::Ref<engine::Button> characterProp;
  engine::Ref<PlayerPropBoard> propBoard;
  engine::Ref<PlayerPropList> PropList;
  engine::Ref<::WeaponDetailsInfo> WeaponDetailsInfo;
  engine::Ref<::ArmorDetailsInfo> ArmorDetailsInfo;
  Object WeaponCompareWindow, WeaponListWindow, ArmorCompareWindow, ArmorListWindow;
  engine::Ref<engine::Label> textCE;
  Object propUpEffectNode, propUpEffectPrefab;

  // The hub calls it, and the view does not call it again when it starts.
  void Init() override;
  void Refresh(const engine::Args& args) override;
  void RefreshPlayerEquip();
  void RefreshBagEquip();

  void OpenEquippedInfo(int64_t id);
  void OpenBagItemInfo(int64_t id);
  void OnClickedReplaceEquip(PartType part, int64_t id);
  void OnClickPropDetails();
  static void SetEquipBoardInfo(engine::Ref<EquipInfoBoard> equippedBoard, int64_t eqid, bool isEquipped);

  // These throw for a value without a text.
  static std::string GetIconRankText(int rank);
  static std::string GetPartText(PartType p);
  static std::string GetQualityText(EquipQuality q);

 protected:
  void OnStart() override;
  void OnDisable() override;

 private:
  void OpenSlot(const EquipIconItem& slot, PartType part);
  void UIUpdateEventHandler(const UIUpdateEvent& e);

  engine::Dictionary<PartType, engine::Ref<EquipIconItem>> mapPartToIconItem;
  float currentCE = 0;
  Wiring replacing_;

  DESCRIBED(UIEquipView)
};
