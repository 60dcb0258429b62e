#pragma once
#include "engine/scene/Component.h"
#include "framework/core/Holder.h"

class AIActor;
class MonsterCreator;
struct BossReliveEvent;

// The score of a boss dungeon. Its boss does not die but revives in the next phase, and all damage done to it counts.
class BossDungeonRecorder : public Holder<> {
 public:
  static constexpr int LastPhase = 20;

  engine::Ref<AIActor> RecordTarget() const { return boss_; }
  // The first boss that is given stays.
  void SetTarget(engine::Ref<AIActor> monster);

  int CurrentPhase() const { return std::min(turn_, LastPhase); }
  bool IsReachMax() const { return turn_ > LastPhase; }
  // The score as it stood when the player was removed, and until then as it stands.
  float FinalPoint() const;
  float GetFinalPoint() const;

  // The reinforcements of the current level.
  void BuildMonsterCreator();
  void StopMonsterCreator();

 protected:
  void OnWake() override;

 private:
  void OnBossRelive(const BossReliveEvent& event);
  void StartNextPhase(float overkill);
  void Close();

  engine::Ref<AIActor> boss_;
  engine::Ref<MonsterCreator> creator_;
  int turn_ = 1;
  float beatenHp_ = 0;  // of the phases before this one
  float finalPoint_ = 0;

  DESCRIBED(BossDungeonRecorder)
};
