#pragma once
// The rows of the endless mode's rewards. Each list's first child is its template, and rewards that are no items are
// not shown.
#include "data/design/dungeons/EndlessTables.h"
#include "ui/framework/screen/HudView.h"

class UIRewardView;
struct UIStaticEndlessData;

// What the claims of these pages name to the server, whatever the tables say.
inline constexpr int EndlessClaimChapter = 4001;

class EndlessItemIcon : public HudView {
 public:
  engine::Ref<engine::Image> rank, rank_count, icon;
  engine::Ref<engine::Label> count;
  engine::Ref<engine::Button> Btn_Recieve;
  engine::Ref<engine::SceneObject> Mask_Lock, Panel_Recieved;
  engine::Ref<UIRewardView> mRewardView;  // shows what was claimed

  int Idx = 0;  // the reward's level
  engine::Callback<> Action_CallRefresh;

  void SetItem(const Vantrel::Data::Model::ItemData& item, int amount);
  // From now on its button claims, in whichever state; the two covers lie over it.
  void SetItemRecieveState(bool IsLock, bool IsRecieved, int pIdx);
  void OnClickRecieveReward();

  DESCRIBED(EndlessItemIcon)
};

// A level's rewards.
class EndlessBonusLevelItem : public HudView {
 public:
  engine::Ref<engine::Transform> iconGroup;
  bool IsLock = false, IsRecieved = false;

  void SetItems(const std::vector<LocalDropItemData>& one, int pIdx, engine::Callback<> Action_CallRefresh);

  DESCRIBED(EndlessBonusLevelItem)
};

// A level's node, and the bar up to the next.
class EndlessBonusLevelBar : public HudView {
 public:
  engine::Ref<engine::Slider> bar;
  engine::Ref<engine::SceneObject> NextTarget;
  engine::Ref<engine::Image> node;
  engine::Ref<engine::Label> nodeIdx, sideIdx, selfIdxText;

  // The levels of this row, of the one above (its own at the top) and of the one below (0 at the bottom).
  void SetBar(int idx, int nextIdx, int preIdx);

  DESCRIBED(EndlessBonusLevelBar)
};

// The rewards of a range of ranks.
class EndlessBonusUnit : public HudView {
 public:
  using RankRange = Vantrel::Data::Table::EndlessBonusRankTable::RankRange;

  engine::Ref<engine::Transform> iconGroup;
  engine::Ref<engine::Image> frame;
  engine::Ref<engine::Label> rankText;

  void Set(RankRange range, const std::vector<LocalDropItemData>& rewards, const UIStaticEndlessData& config);
  static engine::Ref<engine::Sprite> GetSprite(int rank, const UIStaticEndlessData& config);

  DESCRIBED(EndlessBonusUnit)
};
