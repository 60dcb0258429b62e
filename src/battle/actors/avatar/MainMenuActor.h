#pragma once
#include "framework/core/Holder.h"

class ActorAvatarBuilder;
struct ActorRefreshEvent;

// The mecha in the hub. It wears what is equipped, shows a new part off at ActorRefreshEvent, and turns when dragged.
class MainMenuActor : public Holder<> {
 public:
  bool bShowWeapon = false;
  float bloomValue = 2;                               // stops by which its lights are brighter
  engine::Ref<engine::Transform> AvatarTransformOrg;  // its world pose is the avatar's local one at home
  bool canDragRotate = false;
  float rotateSpeed = 1;  // degrees for each unit of the axis "Mouse X"

  engine::Ref<ActorAvatarBuilder> Builder;
  engine::Ref<engine::SceneObject> Avatar;

  void BuildAvatar();
  void SetAvatarShader();
  void EnableDragRotate(bool isEnable) { canDragRotate = isEnable; }
  // Back to standing, with its weapon in sight.
  void ReactivateAnimation();
  void ResetAvatarTransform();

 protected:
  void OnWake() override;
  void OnStart() override;
  void OnFrame() override;

 private:
  void OnRefresh(const ActorRefreshEvent& event);
  void Dress();
  bool IsDragged() const;

  DESCRIBED(MainMenuActor)
};
