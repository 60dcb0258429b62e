#pragma once
#include "tools/panels/UIGMBoxUnit.h"

// The GM panel's page for the running battle's monsters and rooms, and for the stick.
class UIGMEnemy : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> Root_Enemy;
  engine::Ref<engine::SceneObject> prefab_NumberBox, prefab_ToggleBox, prefab_creatEnemyBox;
  engine::Ref<engine::Button> Btn_Close;

  // Opens it, if there is a player.
  void Refresh();
  // Does nothing: the rows are wired as they are built.
  void InitListener() {}

  DESCRIBED(UIGMEnemy)
};
