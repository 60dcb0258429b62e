#pragma once
#include "ui/screens/chips/ChipStep.h"

// Celebrates a rank-up: the chip as it was, and a second later as it is.
class ChipUpRankSuccessUIView : public BagChipView {
 public:
  Object propUpEffectPrefab, Prefab_ChipItem;
  Label Text_Effect;
  Anchor Root_SuccedChip, Root_Effect, Root_EffectUp;

  UIChipQualityAsset asset;  // of the new quality
  Chip lastChipData;

  void Show(int64_t chipId, Chip before);
  void Refresh(const engine::Args& args) override { Unpack(WithId(args), &ChipUpRankSuccessUIView::Show); }
  void FlushUI();
  void PlayRankUpEffect();
  void InitChipIconToRoot(Chip chipData);
  void PopRankUp() { ShowGainSince(lastChipData, propUpEffectPrefab, Root_EffectUp); }
  void OnClickBack();

  DESCRIBED(ChipUpRankSuccessUIView)
};

// A chip before and after its last step. No screen opens it.
class ChipUpgradeResultUIView : public ChipStepView {
 public:
  Label Text_ChipName, Text_QualityTitle, Text_PropertyTitle_Effect;
  std::vector<Object> EffectObjList;  // from purple on
  Image Img_QualityPre, Img_QualityNow, Img_RankBg, Img_RankBgStar, Img_Icon;
  Anchor Root_Star, Root_StarPre, Root_StarNow, Panel_ChipEffect;
  Object Prefab_Star_big, Prefab_Star_normal;

  void Show(int64_t chipId);
  void Refresh(const engine::Args& args) override { Unpack(WithId(args), &ChipUpgradeResultUIView::Show); }
  void InitStarToRoot(Object prefab, Anchor root, int count) { ChipParts::ShowStars(prefab, root, count); }
  void OnClickBack();

 private:
  void InitChipVFX(const ChipParts::BioChip& chip);
  void InitPropertyPreview(const ChipParts::BioChip& chip);
  void InitChipDetail(const ChipParts::BioChip& chip);

  DESCRIBED(ChipUpgradeResultUIView)
};
