#pragma once
// Components without behaviour, which templates carry and scripts look for.
#include "engine/scene/Component.h"

class ActorChipBuff : public engine::Component {
  DESCRIBED(ActorChipBuff)
};

class PlayerStatusBarCtrl : public engine::Component {
  DESCRIBED(PlayerStatusBarCtrl)
};

class FBX_NewEnemy_02 : public engine::Component {
  DESCRIBED(FBX_NewEnemy_02)
};
