#pragma once
#include "net/game/messages/Enumerations.h"
#include "ui/framework/screen/Wired.h"

class ArmorBaseInfo;
class ArmorDetailInfoBoard;

// The worn armor of a part, and below it those that could take its place, the best first.
class ArmorListInfo : public engine::Component {
 public:
  engine::Ref<ArmorBaseInfo> equippedOne;
  engine::Ref<engine::Transform> list;  // in a scroll view; its first child is the template of a row
  engine::Ref<engine::SceneObject> objNull, armorCompare;
  int64_t idOfArmorNow = 0;

  // Opens the list.
  void SetEquipped(int64_t id);
  void SetList(Internet::Data::EQUIP_TYPE type);
  void OnClickedWeaponItem(Internet::Data::EQUIP_TYPE type, int64_t id);

 private:
  void Compare(Internet::Data::EQUIP_TYPE type, int64_t id);

  DESCRIBED(ArmorListInfo)
};

// The worn armor and another one together.
class ArmorCompare : public Wired<> {
 public:
  engine::Ref<ArmorDetailInfoBoard> armorInfoNow, armorInfoToCompare;
  engine::Ref<engine::Button> btnPuton;
  engine::Ref<engine::SceneObject> armorList;  // closed with it

  void Init(Internet::Data::EQUIP_TYPE type, int64_t idOfArmorNow, int64_t idOfArmorToCompare);

  DESCRIBED(ArmorCompare)
};
