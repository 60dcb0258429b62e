#pragma once
// What the chips' pages and cells have in common. Chips have the qualities from blue to red; for any other a picture
// is not drawn and a rank is empty.
#include "data/config/base/UIStaticData.h"
#include "ui/framework/screen/Widgets.h"

namespace Internet::Data {
struct BioChip;
}

namespace Vantrel::Data::Model {
struct ChipData;
}

namespace ChipParts {

using BioChip = Internet::Data::BioChip;
using Chip = engine::Shared<BioChip>;
using Image = engine::Ref<engine::Image>;
using Object = engine::Ref<engine::SceneObject>;
using Anchor = engine::Ref<engine::Transform>;
using Quality = Internet::Data::QUALITY;

// An empty row for a code that the table lacks.
const Vantrel::Data::Model::ChipData& RowOf(const BioChip& chip);
RankUtilData RankOf(Quality quality);
UIChipQualityAsset EffectsOf(Quality quality);
// In a sub slot, or else in a main one, or nowhere.
ChipSlotType WhereInstalled(const BioChip& chip);
bool IsInMainSlot(const BioChip& chip);
std::string InRankColor(const std::string& name, Quality quality);

void ShowIfAny(const Image& image, engine::Ref<engine::Sprite> picture);
void ShowIcon(const Image& image, const BioChip& chip);
void ShowFrame(const Image& image, Quality quality);
void ShowStarBack(const Image& image, Quality quality);
void ShowQualityName(const Image& image, Quality quality);
// Health, attack and defence, into the labels "Text_PropertyTitle_Health/Text_PropertyValue_Health" and so on.
void ShowSums(engine::Transform& panel, const std::vector<Chip>& chips);
// In place of the anchor's children.
void ShowStars(const Object& star, const Anchor& root, int count);
// A shown copy. None of an empty template.
Object Place(const Object& prefab, const Anchor& root);
// Throws when the template lacks it.
template <class T>
engine::Ref<T> PartOf(engine::Transform& root, std::string_view path) {
  return root.Find(path)->GetComponent<T>();
}

}  // namespace ChipParts
