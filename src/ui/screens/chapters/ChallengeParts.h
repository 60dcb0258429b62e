#pragma once
// What the challenges' cards and the endless mode's pages share.
#include "game/progress/reddots/RedPointSystem.h"
#include "ui/framework/screen/HudView.h"

struct ChapterResData;

// Makes its object's label count down to the player's weekly reset, while it is enabled.
class WeeklyCountdown : public engine::Component {
 public:
  static void RunIn(const engine::Ref<engine::Label>& label);

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  int CurDeclineMapIndex = 0;

  DESCRIBED(WeeklyCountdown)
};

// The base of a group's and of an instance's card.
class ChallengeCardView : public HudView {
 public:
  engine::Ref<engine::SceneObject> RedDot;
  int CardIndex = 0;

  void RemoveRedDotInvokeCall() override;
  void StateCodeUpdate() override;

 protected:
  // Lets the dot show while that node is lit for an instance that is the card's own. It leaves its former node.
  void ShowDotOf(const std::string& path, std::function<bool(int instanceId)> isOwn);
  // Plays the object's tween "left" on an odd card, and "right" on an even one.
  void SlideIn(engine::SceneObject& object) const;

 private:
  Holdings dot_;

  DESCRIBED(ChallengeCardView)
};

namespace Challenges {

inline constexpr int WeaponGroup = 201, EndlessGroup = 301, NightmareGroup = 401;

// "1|3|5" gives 一、三、五.
std::string GetCurTimeLimit(const std::string& timeValue);
// What a card says that is closed today.
std::string OpeningDays(const std::string& timeValue);
// Asks for the main chapter that it waits for. Empty when there is none.
std::string ChapterNeeded(const ChapterResData& challenge);
// Of the group's first.
std::string ChapterNeeded(int groupId);
// Those of the cards and of the endless mode's rewards.
void UpdateStateCodes();

}  // namespace Challenges
