#pragma once
// The kinds of combat text. Each hears one class of event, and says which number it shows for it.
#include "engine/base/Dictionary.h"
#include "framework/core/Holdings.h"
#include "framework/core/events/battle/ActorEvents.h"
#include "framework/core/events/battle/DamageEvents.h"
#include "framework/game/config/NumberFontData.h"

class PopTextAniFont;
class PopTextFontDefault;
struct PopupConfig;

class PopTextEffectBase : public engine::Polymorphic {
 public:
  engine::Ref<engine::SceneObject> p_PopTextPrefab;
  NumberFontType p_NumberFontType;
  engine::Vector3 Offset;
  engine::Ref<engine::SceneObject> NumberObj;
  engine::Shared<PopupConfig> Config;
  // An entry lasts no longer than its pop.
  engine::Dictionary<engine::Ref<Actor>, engine::Ref<PopTextAniFont>> MapActorToLastobj;

  PopTextEffectBase(engine::Ref<engine::SceneObject> prefab, NumberFontType font)
      : p_PopTextPrefab(prefab), p_NumberFontType(font) {}
  ~PopTextEffectBase() override { ForgetPops(); }

  void SetUp(engine::Vector3 offset, engine::Ref<engine::SceneObject> numberObj, engine::Shared<PopupConfig> config);
  virtual void RegistHandle() = 0;
  void RemoveRegistHandle() { held_.Release(); }

  engine::Ref<engine::Transform> Root();
  // Pops the number over the actor, and cuts short its last one of this kind.
  virtual void InitAniFontType(int number, engine::Ref<Actor> actor);

 protected:
  PopTextFontDefault& FontOf(engine::SceneObject& pop, int number) const;

  Holdings held_;

 private:
  void CutLastPop(engine::Ref<Actor> actor);
  void ForgetPops();

  engine::Ref<engine::Transform> root_;

  DESCRIBED(PopTextEffectBase)
};

template <class Event>
class PopTextEffectNumImage : public PopTextEffectBase {
 public:
  using PopTextEffectBase::PopTextEffectBase;

  void RegistHandle() override {
    RemoveRegistHandle();
    held_.Listen<Event>([this](const Event& event) {
      if (event.Actor) ListenerHandler(event);
    });
  }
  // The event's actor is still there.
  virtual void ListenerHandler(const Event& event) = 0;
};

class PopTextEffectAlieDamage : public PopTextEffectNumImage<ShieldDamageEvent> {
 public:
  using PopTextEffectNumImage::PopTextEffectNumImage;
  void ListenerHandler(const ShieldDamageEvent& event) override;
};

// What the player's shield has taken, after a picture. These pops are not pooled, and none cuts another.
class PopTextEffectAlieShieldDamage : public PopTextEffectNumImage<ShieldDamageEvent> {
 public:
  using PopTextEffectNumImage::PopTextEffectNumImage;
  void ListenerHandler(const ShieldDamageEvent& event) override;
  void InitAniFontType(int number, engine::Ref<Actor> actor) override;
};

class PopTextEffectEnemyDamage : public PopTextEffectNumImage<ShieldDamageEvent> {
 public:
  using PopTextEffectNumImage::PopTextEffectNumImage;
  void ListenerHandler(const ShieldDamageEvent& event) override;
};

class PopTextEffectCritDamage : public PopTextEffectNumImage<ShieldDamageEvent> {
 public:
  using PopTextEffectNumImage::PopTextEffectNumImage;
  void ListenerHandler(const ShieldDamageEvent& event) override;
};

// A monster's heal too.
class PopTextEffectPlayerCure : public PopTextEffectNumImage<ActorHpChangeOriginEvent> {
 public:
  using PopTextEffectNumImage::PopTextEffectNumImage;
  void ListenerHandler(const ActorHpChangeOriginEvent& event) override;
};
