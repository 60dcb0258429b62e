#include "ui/battle/UIGetBuffView.h"

#include "battle/buffs/PlayerInsideGrowCtrl.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/PTBattleMgr.h"
#include "data/config/GameBaseData.h"
#include "data/config/StaticDataUtils.h"
#include "data/design/DataManager.h"
#include "data/design/buffs/BuffTables.h"
#include "engine/base/types/Describe.h"
#include "engine/render/textures/Sprite.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/text/Label.h"
#include "framework/game/account/PlayerModel.h"
#include "framework/game/resources/Resources.h"
#include "framework/game/time/GameSpeed.h"

using namespace engine;
using Widgets::SetActive;

namespace {

const Vantrel::Data::Table::BuffBaseTable& Buffs() { return *Vantrel::Data::LocalData().BuffBaseConfig; }
const GameBaseData& Looks() { return *StaticDataUtils::Instance()->GameBaseData; }
PlayerInsideGrowCtrl& Offers() { return PlayerInsideGrowCtrl::Instance(); }

}  // namespace

void UIGetBuffView::Load() {
  ShowDetails(false);
  wired_.Release();
  wired_.OnClick(closeNDAButton, [this] { ShowDetails(false); });
  wired_.OnClick(openNDAButton, [this] { ShowDetails(true); });
  SkillIcons.Clear();
  for (const auto& row : Buffs()) SkillIcons.Add(row->Id, GameHelper::LoadIconSprite(row->Icon));
}

Ref<Sprite> UIGetBuffView::GetBuffRaritySprite(int buffId) const {
  return Looks().GetBuffRarityFrame(Buffs().GetInfo(buffId)->Rarity);
}

Ref<Sprite> UIGetBuffView::GetBuffWeaponTypeSprite(int buffId) const {
  return Looks().GetBuffWeaponTypeIcon(Buffs().GetInfo(buffId)->Type);
}

void UIGetBuffView::OnEnable() {
  GameHelper::GamePause();
  Offers().IsPlayerInBuffGet = true;
  whileShown_.OnRelease([] {
    Offers().IsPlayerInBuffGet = false;
    GameHelper::GameResume();
  });
  ShowOffer(!PlayerModel::IsNet());
  if (BattleUtils::BattleMgr->isGuideChapter) SetActive(guide, true);
}

void UIGetBuffView::ShowOffer(bool mayRedraw) {
  const std::vector<int>& offer = Offers().SelectableBuffs;
  for (const BuffChoiceLayout* layout : {&typeA, &typeB}) {
    SetActive(layout->redraw, mayRedraw);
    for (size_t i = 0; i < layout->choices.size(); ++i) {
      SetActive(layout->choices[i], i < offer.size());
      if (i < offer.size()) Fill(*layout->choices[i]->GetComponent<UIBuffChoiceView>(), offer[i], layout == &typeA);
    }
  }
}

void UIGetBuffView::Fill(UIBuffChoiceView& choice, int buffId, bool detailed) const {
  const auto row = Buffs().GetInfo(buffId);
  Widgets::SetSprite(choice.frame, GetBuffRaritySprite(buffId));
  Widgets::SetSprite(choice.icon, SkillIcons.At(buffId));
  Widgets::SetText(choice.buffTitle,
                   Format("<color={0}>{1}</color>", Looks().GetBuffRarityTextColor(row->Rarity), row->Name));
  Widgets::SetText(choice.description,
                   detailed ? Offers().GetGrowBuffDescribeDetail(buffId) : Offers().GetGrowBuffDescribe(buffId));
}

void UIGetBuffView::ShowDetails(bool detailed) {
  SetActive(typeA.root, detailed);
  SetActive(typeB.root, !detailed);
}

DESCRIBE(UIBuffChoiceView) {
  using V = UIBuffChoiceView;
  type.Inherits<Component>().Fields<&V::frame, &V::icon, &V::buffTitle, &V::description>();
}

DESCRIBE(BuffChoiceLayout) {
  type.Fields<&BuffChoiceLayout::root, &BuffChoiceLayout::choices, &BuffChoiceLayout::redraw>();
}

DESCRIBE(UIGetBuffView) {
  using V = UIGetBuffView;
  type.Inherits<HudView>()
      .Fields<&V::typeA, &V::typeB, &V::openNDAButton, &V::closeNDAButton, &V::guide>()
      .State<&V::SkillIcons>()
      .Methods<&V::Load, &V::GetBuffRaritySprite, &V::GetBuffWeaponTypeSprite, &V::ShowOffer>();
}
