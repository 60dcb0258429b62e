#pragma once
// An armor with all its properties. An id is a key of the server's bag; one that it lacks throws KeyNotFound.
#include "ui/framework/screen/Wired.h"
#include "ui/widgets/items/PieceHeader.h"
#include "ui/widgets/items/PropList.h"

class ArmorBaseInfo : public PieceHeader {
 public:
  engine::Ref<engine::Image> grade, imageRankBg;
  engine::Ref<engine::Label> qualityLevel, aname;
  engine::Ref<engine::Label> reqLv;  // of a row

  void Set(int64_t _id);
  void Set(const Internet::Data::Armor& armor);
  // Locks a row's button while the player's level is too low.
  void SetLvInfo(const Internet::Data::Armor& armor);

  DESCRIBED(ArmorBaseInfo)
};

class ArmorPropInfo : public PropList {
 public:
  void SetMain(int64_t id);
  void SetMain(const Internet::Data::Armor& armor);
  void SetMain(int64_t idToCompare, int64_t idNow);
  void SetSub(int64_t id);
  void SetSub(const Internet::Data::Armor& armor);
  void SetSub(int64_t idToCompare, int64_t idNow);
  // Slots have no properties to show.
  void SetSlot(int64_t) {}
  void SetSlot(const Internet::Data::Armor&) {}
  // Adds one row, a copy of `x`, with the base value.
  void Set(const Internet::Data::PropInfo& item, engine::Ref<engine::SceneObject> x, int compareResult = 0);

  DESCRIBED(ArmorPropInfo)
};

class ArmorDetailInfoBoard : public engine::Component {
 public:
  engine::Ref<ArmorBaseInfo> baseInfo;
  engine::Ref<ArmorPropInfo> mainPropInfo, subPropInfo;
  engine::Ref<ArmorPropInfo> slotPropInfo;  // neither this
  engine::Ref<engine::Button> Btn_Close;    // nor this is used by the board

  void Set(int64_t id);
  void Set(const Internet::Data::Armor& armor);
  void Set(int64_t idToCompare, int64_t idNow);

  DESCRIBED(ArmorDetailInfoBoard)
};

// The panel of a worn armor, from which it is changed.
class ArmorDetailsInfo : public Wired<> {
 public:
  engine::Ref<ArmorDetailInfoBoard> armorDetailInfo;
  engine::Ref<engine::Image> redDotUpgrade, redDotChange;
  engine::Ref<engine::Button> change;
  engine::Ref<engine::SceneObject> armorList;
  int64_t currentArmorId = 0;

  void Set(int64_t id);
  // A preview: only the board.
  void Set(const Internet::Data::Armor& armor) { armorDetailInfo->Set(armor); }
  void OnClickedChange(int64_t id);

 protected:
  void OnEnable() override;

  DESCRIBED(ArmorDetailsInfo)
};
