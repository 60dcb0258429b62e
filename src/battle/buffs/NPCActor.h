#pragma once
#include "battle/core/HitContract.h"
#include "engine/scene/Component.h"
#include "framework/core/events/UIEventType.h"

DESCRIBED_ENUM(NPCEventType, Buff3Pick1, BuffTwoPool2Pick1, BuffWorkBench, Buff1Debuff2Buff, WeaponBuff, SprintBuff,
               buffrepeater);

// Stands in a room in place of monsters. When the player walks into it, it vanishes and offers buffs; the room is clear
// when the player has picked from each.
class NPCActor : public engine::Component, public IDelayLive {
 public:
  bool isFocus = false;  // the camera keeps it in view while it waits
  ::NPCEventType NPCEventType = ::NPCEventType::Buff3Pick1;
  float ShowDelay = 0.5f;  // seconds from the touch to the offer
  float Repairs = 0;       // the share of the player's HP that the first touch restores

  int ResId = 0;  // its row of the monster table
  int InsId = 0;
  bool IsInvoke = false;      // the player has touched it
  bool IsBusinessed = false;  // the offer of any of the room's NPCs is open
  bool IsChated = false;      // done

  void Setup();
  void PlayEffect();
  void NPCEventAction();
  void UIUpdateBuff(UIEventType type) const;
  void OnNpcBusinessedHandler(bool isBusinessed) { IsBusinessed = isBusinessed; }
  void OnNpcChatHandler();
  void DelayLive(float, engine::Callback<>) override {}

  void OnTriggerEnter(engine::Collider& other) override { Touch(other); }
  void OnTriggerStay(engine::Collider& other) override { Touch(other); }

 protected:
  void OnDestroy() override;

 private:
  void Touch(const engine::Collider& other);
  void RepairPlayer();
  void FinishWithoutOffer();
  void WaitAgain();

  engine::RoutineHandle vanishing_;

  DESCRIBED(NPCActor)
};
