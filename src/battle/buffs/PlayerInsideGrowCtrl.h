#pragma once
#include "battle/core/BattleEnums.h"
#include "engine/base/Dictionary.h"
#include "engine/base/Nullable.h"
#include "framework/core/Holdings.h"
#include "framework/core/Singleton.h"
#include "framework/core/events/UIEventType.h"
#include "net/game/messages/Enumerations.h"

struct FSMPlayerInsideGrowStateChangeEvent;
struct InsideGrowEvent;
struct UISelectBuffEvent;

// The player's level, experience and coins within one battle, and the offer of buffs that each level brings.
//
// After a cleared room GrowState runs through its states in their order, and the door stays locked meanwhile. The HUD's
// script sets the three of the experience bar, and LvUpChoosingUpdateUIEnd after a pick; this class sets the others.
class PlayerInsideGrowCtrl : public Singleton<PlayerInsideGrowCtrl> {
 public:
  using NpcOffers = engine::Dictionary<int, Internet::Data::NPC_TYPE>;  // by the NPC's id

  int iGrowLv = 1, iGrowExp = 0, iCoin = 0;
  std::vector<engine::Shared<NpcOffers>> iNpcDetectIdMaps;  // waiting to be shown; the scripts fill it
  bool IsPlayerInBuffGet = false;                           // the HUD refuses to pause
  bool IsLvUpBusinessed = false;                            // a level's offer waits for its pick
  bool IsLvAniPlaying = false;
  bool IsEnterGrowFSM = false;  // from a room's clearing to the end of its growth
  engine::Signal<> LvUpEndEvent;
  engine::Dictionary<int, float> DicBuffIdToWeight;  // for offers without a server
  std::vector<int> SelectableBuffs = {0, 0, 0};      // on offer
  int CurLvUpSum = 0, CurLvUpIndex = 0;              // the levels that are due, and those taken
  int curSelectedBuffid = 0;
  UIEventType curSelectBuffType = UIEventType::npc3In1;

  // At the start and at the end of a battle.
  void Init();
  void End();

  PlayerInsideGrowState GrowState() const { return state_; }
  // A change is announced on the bus, and acted on when that is delivered.
  void SetGrowState(PlayerInsideGrowState state);
  void AddGrowExp(int value);
  void AddGrowCoin(int value);
  // Gains one level if it is due; if none is, the state becomes LvUpChooseEnd.
  bool CheckLv();
  // Calls LvUpEndEvent's listeners, and forgets them.
  void InvokeLvUpEndEvent();

  bool CheckInsideNpcDetect() const { return !iNpcDetectIdMaps.empty(); }
  // Both serve the first waiting NPC offer.
  bool CheckNpc();
  void InsideNpcDetectAction();

  void InitBuffWeight();
  // Draws three different buffs that may be taken, by weight, or as many as have any. Throws when none has.
  void GetGrowBuffDecision();
  float GetTotalWeight() const;
  int GetBuffIdByWeight(float weight) const;
  // After a pick: a repeatable buff that the chapter knows gets likelier, and another is not offered again.
  void ReCalWeight(int buffId);
  void SetBuffWeight(int buffId, float weight) { DicBuffIdToWeight[buffId] = weight; }
  float GetBuffWeight(int buffId) const { return DicBuffIdToWeight.At(buffId); }

  std::string GetGrowBuffName(int buffId) const;
  std::string GetGrowBuffDescribe(int buffId) const;
  std::string GetGrowBuffDescribeDetail(int buffId) const;
  void UIUpdateBuff(UIEventType type) const;

  void InsideGrowEventHandler(const InsideGrowEvent& event);
  void UISelectBuffEventHandler(const UISelectBuffEvent& event);
  void OnGrowStateChangeHandler(const FSMPlayerInsideGrowStateChangeEvent& event);

 private:
  void ForgetLastPick();
  bool CheckInsideLvUp();
  void PlayLvUpAni();
  void InsideLvUpAction();
  void MakeLevelOffer();
  void ShowLevelOffer();
  void EndWithoutOffer();
  void CheckContinuousBuff();
  void ShowGrowAction();

  PlayerInsideGrowState state_ = PlayerInsideGrowState::Idle;
  Holdings held_;

  DESCRIBED(PlayerInsideGrowCtrl)
};
