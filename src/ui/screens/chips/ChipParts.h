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

void ShowIcon(const Image& image, const BioChip& chip);
void ShowFrame(const Image& image, Quality quality);
void ShowStarBack(const Image& image, Quality quality);
void ShowQualityName(const Image& image, Quality quality);
// In place of the anchor's children.
void ShowStars(const Object& star, const Anchor& root, int count);
// A shown copy. None of an empty template.
Object Place(const Object& prefab, const Anchor& root);

}  // namespace ChipParts
