#pragma once
#include "engine/base/Nullable.h"
#include "framework/core/Holdings.h"

class PlayerActor;

class IBuffEffect {
 public:
  virtual ~IBuffEffect() = default;
  virtual void OnAdd() = 0;
  virtual void OnTick() = 0;
  virtual void OnFlush() = 0;
  virtual void OnRemove() = 0;

  DESCRIBED(IBuffEffect)
};

// An effect's numbers. They belong to the chip that made them, whose effects may share them.
struct BuffEffectConfig : engine::Polymorphic {
  DESCRIBED(BuffEffectConfig)
};

// Changes one of the player's battle values from AddEffect until its time is up or its owner parks it. Meanwhile it
// stands in its owner's list, and ticks every 100 ms of real time. It is always held by a Shared.
class BuffEffectBase : public engine::Polymorphic,
                       public IBuffEffect,
                       public std::enable_shared_from_this<BuffEffectBase> {
 public:
  using Stack = std::vector<engine::Shared<BuffEffectBase>>;

  int ID = 0;  // its kind
  engine::Shared<BuffEffectConfig> buffEffectData;
  bool isSingleStack = false;
  bool isPermanent = false;
  bool isFourceRemove = false;  // removed or expired
  // These and the next two are milliseconds.
  int64_t buff_origin_duration = 0, buff_ticktime = 0;

  int64_t buff_current_duration() const { return duration_; }
  void SetCurrentDuration(int64_t time) { duration_ = std::max<int64_t>(time, 0); }
  int64_t buff_remaintime() const { return remaining_; }
  void SetRemainTime(int64_t time) { remaining_ = std::max<int64_t>(time, 0); }
  engine::Shared<Stack> list_buffstack() const { return stack_.lock(); }
  static engine::Ref<PlayerActor> Player();

  // Without a positive number of seconds it is permanent.
  void Init(engine::Shared<BuffEffectConfig> _effectconfigdata, engine::Shared<Stack> _list_buffstack, float duration,
            bool _isSingleStack);
  void AddEffect();
  void RemoveEffect();
  // Removes it first.
  void PushToPool();
  // By that many seconds.
  void ChangeDuration(float duration);
  void ResetDuration(bool isOrigin);

  void OnAdd() override;
  void OnTick() override {}
  void OnFlush() override;
  void OnRemove() override { held_.Release(); }

 protected:
  // Whatever must be taken back goes into held_.
  virtual void Apply(PlayerActor&) {}

  Holdings held_;

 private:
  static engine::Routine Tick(engine::Shared<BuffEffectBase> effect, int run);

  std::weak_ptr<Stack> stack_;  // it holds this effect
  int64_t duration_ = 0, remaining_ = 0;
  int run_ = 0;  // the loop of an earlier use may still be asleep

  DESCRIBED(BuffEffectBase)
};
