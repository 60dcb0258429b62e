#pragma once
#include <algorithm>

#include "net/game/messages/Enumerations.h"
#include "ui/framework/screen/Wiring.h"

// A quality's name and level as pictures, with the mark of a reformed piece.
class ArmorQualityTextItem : public engine::Component {
 public:
  engine::Ref<engine::Image> nameIcon, levelIcon;
  engine::Ref<engine::SceneObject> reformTextNode;

  void UpdateData(Internet::Data::QUALITY quality, int level, bool isShowReformText);

  DESCRIBED(ArmorQualityTextItem)
};

// What the heads of an armor and of a weapon have in common. Both serve as the rows of their lists too.
class PieceHeader : public engine::Component {
 public:
  int64_t id = 0;  // its key in the bag
  engine::Ref<engine::Image> qualityFrame, icon;
  engine::Ref<engine::Label> score;
  engine::Ref<engine::Button> equip, btnCompare;  // of a row
  engine::Ref<ArmorQualityTextItem> qualityTextItem;
  engine::Ref<engine::Image> imageEvaluateBg;                 // may be absent
  std::vector<engine::Ref<engine::Sprite>> spEvaluateBgs{7};  // by quality

  // The pieces that `scoreOf` gives a score for, the best first; equal ones stay in the bag's order.
  template <class Pieces, class Score>
  static std::vector<int64_t> Ranked(const Pieces& bag, Score scoreOf) {
    std::vector<std::pair<float, int64_t>> scored;
    for (const auto& [key, piece] : bag) {
      if (const std::optional<float> value = scoreOf(*piece)) scored.emplace_back(*value, key);
    }
    std::ranges::stable_sort(scored, std::greater(), &std::pair<float, int64_t>::first);
    std::vector<int64_t> keys;
    for (const auto& entry : scored) keys.push_back(entry.second);
    return keys;
  }

 protected:
  void ShowPiece(const std::string& name, Internet::Data::QUALITY quality, float effectiveness);
  void ShowQuality(const engine::Ref<engine::Label>& name, Internet::Data::QUALITY quality, int level, bool reformed);

  DESCRIBED(PieceHeader)
};
