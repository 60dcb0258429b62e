#pragma once
#include "game/progress/RecordView.h"
#include "ui/framework/screen/Widgets.h"

namespace Internet::Data {
struct PropInfo;
}

// A property as a row shows it. The "%" of its name goes behind the value, which then has the second format.
struct PropText {
  PropText(int propType, float value, std::string_view format = "F0", std::string_view percentFormat = "0.##");

  std::string Label, Value;
};

// The base of the lists of an armor's or a weapon's properties. In a row, child 1 is the label, 2 the value and 3 the
// arrow of a comparison.
class PropList : public engine::Component {
 public:
  using Props = std::vector<engine::Shared<Internet::Data::PropInfo>>;

  engine::Ref<engine::Transform> parent;  // its first child is the template of a row

  // Without the empty entries that a record may have.
  static Props Present(Props props);
  // 1, 0 or -1 by the base values; 0 also when the list lacks that property.
  static int compareProp(const Internet::Data::PropInfo& propToCompare, const Props& propListNow);
  // Of that slot of the player's; without a record of it, its first level.
  static RecordView::SlotLevels LevelsOf(Internet::Data::EQUIP_TYPE slot);
  // Of a main property.
  static float ValueAt(const Internet::Data::PropInfo& prop, RecordView::SlotLevels slot);

 protected:
  // Without a slot they are sub properties, which do not grow. With `worn` the rows get arrows.
  void Fill(const Props& props, std::optional<Internet::Data::EQUIP_TYPE> slot, const Props* worn = nullptr);
  static void FillRow(engine::SceneObject& row, int propType, float value, int compareResult);

  DESCRIBED(PropList)
};
