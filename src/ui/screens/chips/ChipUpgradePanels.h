#pragma once
// The two panels of the upgrade page, which take each other's place.
#include "ui/screens/chips/ChipStep.h"

class ChipUpRankSuccessUIView;
class ChipUpgradeResultUIView;
class UIPopWarnView;
class UpItemAmountArea;

// A chip's next step: what it brings and what it costs.
class ChipUpgradeDetailUIView : public ChipStepView {
 public:
  engine::Ref<ChipUpRankSuccessUIView> rankUpView;
  engine::Ref<ChipUpgradeResultUIView> chipUpgradeResultUIView;
  engine::Ref<UIPopWarnView> mWarnView;
  engine::Ref<::UpItemAmountArea> UpItemAmountArea;
  engine::Ref<engine::Button> Btn_Upgrade, Btn_UpRank;  // the controller wires these two
  engine::Ref<engine::Button> Btn_UpgradeLock;          // over them, while the step is not possible
  Object propUpEffectPrefab, Prefab_ChipItem, Prefab_ChipUpgradeMaterial, Prefab_QualityStar;
  Object Panel_UpItem, Vfx_Upgrade;
  Anchor Root_EffectUp, Root_ChipDetail, Root_UpgradeMaterial, Root_QualityStar, Root_QualityStar_Next;
  Anchor Panel_NextRank;          // the quality and stars after the step
  Anchor Panel_Property_Preview;  // the effect after a rank-up
  Label Text_PropertyTitle_Effect_Rank, Text_PropertyTitle_Effect, Text_Cur_Effect;
  Label Text_ChipDetailName, Text_ChipRank, Text_Full;
  Image Img_Quality, Img_Quality_Next;

  engine::Callback<Chip> Action_RefreshUpgradeFull;  // gets a chip that is at the top
  Chip lastChipData;                                 // before the last request
  bool IsUpgradeResult = false;
  std::vector<int> needIds{0};  // the cost's items but the first
  bool HasEnoughItem = true;

  engine::Shared<Vantrel::Data::Model::ChipStarData> ChipNextStarData() const;
  bool HasUnLockLv() const;

  void Show(int64_t chipId, Chip before, bool isResult);
  void Refresh(const engine::Args& args) override { Unpack(WithId(args), &ChipUpgradeDetailUIView::Show); }
  void OnClickLock();
  // Whether the step can be paid.
  void CheckCosts();
  void PopRankUp() { ShowGainSince(lastChipData, propUpEffectPrefab, Root_EffectUp); }
  void OnClickBack();

 private:
  void InitCurChipDetail(const Chip& chip);
  void InitPropertyPreview(const ChipParts::BioChip& chip);
  void InitUpgradeMaterial(const ChipStep& step);
  // Whether the player has that many.
  bool CreatMaterialToRoot(int ItemId, int count);
  void InitButton(const ChipParts::BioChip& chip);

  DESCRIBED(ChipUpgradeDetailUIView)
};

// A chip at the top, and its spare fragments.
class ChipUpgradeFullUIView : public BagChipView {
 public:
  engine::Ref<::UpItemAmountArea> UpItemAmountArea;
  Object Prefab_ChipItem, Prefab_RewardItem, Panel_UpItem;
  Anchor Root_ChipDetail, Root_Chip, Root_Puzzle;
  Label Text_Effect;

  void Show(int64_t chipId);
  void Refresh(const engine::Args& args) override { Unpack(WithId(args), &ChipUpgradeFullUIView::Show); }
  void FlushUI();
  // In place of the anchor's children.
  void InitRewardItem(Anchor Root, int ItemId, int Count);
  void OnClickBack();

  DESCRIBED(ChipUpgradeFullUIView)
};
