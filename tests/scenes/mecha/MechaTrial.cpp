#include "battle/actors/avatar/ActorAvatarBuilder.h"
#include "data/config/StaticDataUtils.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/base/types/Describe.h"
#include "framework/game/looks/ModelLooks.h"
#include "framework/game/resources/Resources.h"

using namespace engine;

// Dresses a mecha in one suit, and plays a clip on it.
class MechaTrial : public Component {
 public:
  std::string Suit, Weapon;
  Ref<AnimationClip> Clip;

 protected:
  void OnStart() override {
    StaticDataUtils::Instance()->Init();
    const auto armor = [this](const char* part) { return GameHelper::LoadPlayerPart("Armor_" + Suit + "_" + part); };
    const Ref<SceneObject> avatar = GetComponentInChildren<ActorAvatarBuilder>()->TestAvatar(
        {armor("Body"), armor("Arm"), armor("Leg")}, {GameHelper::LoadPlayerPart("Weapon_" + Weapon + "_Show")},
        armor("Head"));
    GameHelper::SetAvatarOutline(avatar->GetTransform(), 0.6f);
    GameHelper::SetAvatarIntensity(avatar->GetTransform(), 2);
    avatar->GetComponent<ClipPlayer>()->AddClip(Clip);
    avatar->GetComponent<ClipPlayer>()->Play(Clip->Name);
  }

  DESCRIBED(MechaTrial)
};

DESCRIBE(MechaTrial) { type.Inherits<Component>().Fields<&MechaTrial::Suit, &MechaTrial::Weapon, &MechaTrial::Clip>(); }
