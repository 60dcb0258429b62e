#include "ui/screens/chips/ChipParts.h"

#include "data/config/GameBaseData.h"
#include "data/config/StaticDataUtils.h"
#include "data/design/DataManager.h"
#include "data/design/chips/ChipTables.h"
#include "engine/render/textures/Sprite.h"
#include "engine/scene/Instantiate.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/text/Label.h"
#include "framework/game/extensions/Hierarchy.h"
#include "game/progress/RecordView.h"
#include "net/game/messages/equipment/BioChipMessages.h"
#include "net/game/messages/equipment/SlotMessages.h"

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
  ShowIfAny(image, EntryOf(pictures, quality, Quality::BLUE));
}

}  // namespace

const Vantrel::Data::Model::ChipData& RowOf(const BioChip& chip) {
  return OrEmpty(LocalData().ChipDatas->GetInfo(chip.Code));
}

RankUtilData RankOf(Quality quality) {
  return EntryOf(Base().UIStaticData.rankData.rankUtilDatas, quality, Quality::GREEN);
}

UIChipQualityAsset EffectsOf(Quality quality) { return Base().GetChipAssetByQuality(quality); }

bool IsInMainSlot(const BioChip& chip) {
  return std::ranges::count(OrEmpty(RecordView::Current().Slots().MainBioChipSlots), chip.Id) > 0;
}

ChipSlotType WhereInstalled(const BioChip& chip) {
  if (std::ranges::count(OrEmpty(RecordView::Current().Slots().SubBioChipSlots), chip.Id) > 0)
    return ChipSlotType::Shape;
  return IsInMainSlot(chip) ? ChipSlotType::Terminal : ChipSlotType::None;
}

std::string InRankColor(const std::string& name, Quality quality) {
  const std::string code = RankOf(quality).RankCode;
  return code.empty() ? name : Format("<color=#{0}>{1}</color>", code, name);
}

void ShowIfAny(const Image& image, Ref<Sprite> picture) {
  if (!Widgets::IsSet(image)) return;
  image->SetSprite(picture);
  image->SetEnabled(static_cast<bool>(picture));
}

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

void ShowSums(Transform& panel, const std::vector<Chip>& chips) {
  constexpr std::pair<int, const char*> Properties[] = {{1, "Health"}, {3, "Atk"}, {14, "Def"}};
  for (const auto& [type, name] : Properties) {
    float sum = 0;
    for (const Chip& chip : chips) {
      for (const auto& prop : OrEmpty(chip->Props)) {
        if (prop && prop->PropType == type) sum += prop->BaseValue;
      }
    }
    PartOf<Label>(panel, Format("Text_PropertyTitle_{0}/Text_PropertyValue_{0}", name))->SetText(ToString(sum));
  }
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
