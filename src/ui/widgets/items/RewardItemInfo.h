#pragma once
#include "engine/base/math/Color.h"
#include "net/game/messages/Enumerations.h"
#include "ui/framework/screen/Wired.h"

namespace Internet::Data {
struct Armor;
struct BioChip;
}  // namespace Internet::Data

namespace Vantrel::Data::Model {
struct ArmorData;
struct ItemData;
struct WeaponData;
}  // namespace Vantrel::Data::Model

struct RewardItemClickData {
  int itemType = 0;
  int itemCode = 0;
  int64_t itemInstanceId = 0;

  DESCRIBED(RewardItemClickData)
};

// The cell of a reward or a cost: an item, an armor, a weapon or a chip. A count is shown from 2 on. The forms
// without a flag for the name or the received mark leave those as they are.
class RewardItemInfo : public Wired<> {
 public:
  using ItemData = Vantrel::Data::Model::ItemData;
  static constexpr int ItemOrChip = 0, ArmorPiece = 1, WeaponPiece = 2;

  engine::Ref<engine::Image> Img_quality, Img_quality_Count, Img_rankdetail, Img_rank, Img_icon;
  engine::Ref<engine::Label> Text_count, Text_name;
  engine::Ref<engine::SceneObject> Root_Recieved;
  engine::Ref<engine::Button> btnClick;  // may be absent

  int itemType = ItemOrChip;
  int itemCode = 0;
  int64_t itemInstanceId = 0;  // an armor's key in the bag
  bool IsArmor = false;        // a click previews `showarmor`, and clickHandler does not hear of it
  engine::Shared<Vantrel::Data::Model::ArmorData> showarmor;
  engine::Signal<engine::Ref<RewardItemInfo>, RewardItemClickData> clickHandler;

  // With two arguments, an item that the player never holds (experience, a battle's pick-ups) destroys the cell. An
  // unknown id does nothing.
  void SetItem(const ItemData& item, int count);
  void SetItem(const ItemData& item, int count, bool IsShowName, bool IsRecieved);
  void SetItem(int itemId, int count);
  void SetItem(int itemId, int count, bool IsShowName, bool IsRecieved);
  // A text in the count's place.
  void SetItemView(const ItemData& item, const std::string& view, bool IsShowName, bool IsRecieved);

  void SetArmor(const Internet::Data::Armor& armor);
  void SetArmor(const Internet::Data::Armor& armor, bool IsShowName);
  void SetArmor(const Internet::Data::Armor& armor, bool IsShowName, int count);
  void SetArmor(engine::Shared<Vantrel::Data::Model::ArmorData> armor, bool IsShowName);
  void SetWeapon(int id, bool IsRecieved);
  void SetWeapon(const Vantrel::Data::Model::WeaponData& weapon, int count, bool isShowName);
  void SetChip(const Internet::Data::BioChip& chip);

  void CheckItemCount(int count);
  void SetCountColor(engine::Color color);
  void SetCountNotEnoughColor();
  void SetCountDefaultColor();
  // From now on a click opens the item's details.
  void InitClickShowDetail();

 protected:
  void OnStart() override;

 private:
  void Fill(int type, int code, Internet::Data::QUALITY quality, engine::Ref<engine::Sprite> icon);
  void FillItem(const ItemData& item);
  void FillArmor(int code, Internet::Data::QUALITY quality, int grade, const std::string& name);
  void ShowCount(int count);
  void ShowMarks(bool name, bool received);
  void OnClicked();

  DESCRIBED(RewardItemInfo)
};
