#include "ui/screens/chips/ChipParts.h"

#include "data/config/GameBaseData.h"
#include "data/config/StaticDataUtils.h"
#include "data/design/DataManager.h"
#include "data/design/chips/ChipTables.h"
#include "engine/render/textures/Sprite.h"
#include "engine/scene/Instantiate.h"
#include "engine/ui/graphics/Image.h"
#include "framework/game/extensions/Hierarchy.h"
#include "game/progress/RecordView.h"
#include "net/game/messages/equipment/BioChipMessages.h"

using namespace engine;
using Vantrel::Data::LocalData;

namespace ChipParts {
namespace {

const GameBaseData& Base() { return *StaticDataUtils::Instance()->GameBaseData; }

template <class Entry>
Entry EntryOf(const std::vector<Entry>& entries, Quality quality, Quality first) {
  const int index = static_cast<int>(quality) - static_cast<int>(first);
  return index >= 0 && index < std::ssize(entries) ? entries[index] : Entry();
}

void ShowPicture(const Image& image, const std::vector<Ref<Sprite>>& pictures, Quality quality) {
  if (!Widgets::IsSet(image)) return;
  const Ref<Sprite> picture = EntryOf(pictures, quality, Quality::BLUE);
  image->SetSprite(picture);
  image->SetEnabled(static_cast<bool>(picture));
}

}  // namespace

const Vantrel::Data::Model::ChipData& RowOf(const BioChip& chip) {
  return OrEmpty(LocalData().ChipDatas->GetInfo(chip.Code));
}

RankUtilData RankOf(Quality quality) {
  return EntryOf(Base().UIStaticData.rankData.rankUtilDatas, quality, Quality::GREEN);
}

UIChipQualityAsset EffectsOf(Quality quality) { return Base().GetChipAssetByQuality(quality); }

void ShowIcon(const Image& image, const BioChip& chip) {
  if (const std::string& icon = RowOf(chip).Icon; !icon.empty()) Widgets::SetIcon(image, icon);
}

void ShowFrame(const Image& image, Quality quality) {
  ShowPicture(image, Base().UIStaticData.chipData.chipQualitySprites, quality);
}

void ShowStarBack(const Image& image, Quality quality) {
  ShowPicture(image, Base().UIStaticData.chipData.chipQualityStarSprites, quality);
}

void ShowQualityName(const Image& image, Quality quality) {
  ShowPicture(image, Base().UIStaticData.chipData.chipQualityFontSprites, quality);
}

void ShowStars(const Object& star, const Anchor& root, int count) {
  ExtensionMethods::DestroyChildren(root);
  for (int i = 0; i < count; ++i) Place(star, root);
}

Object Place(const Object& prefab, const Anchor& root) {
  if (!prefab) return nullptr;
  const Object copy = Instantiate(prefab, root);
  copy->SetActive(true);
  return copy;
}

}  // namespace ChipParts
