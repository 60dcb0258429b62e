#pragma once
// What events and helpers must know of a battle without knowing its classes.
#include "engine/base/types/Described.h"

DESCRIBED_ENUM(AttackType, NormalAttack, PowerAttack, UniqueAttack, Other, Constructor);
DESCRIBED_ENUM(DamgeType, Default = 1, Crit);
DESCRIBED_ENUM(ShieldType, Invincible, Value);
DESCRIBED_ENUM(SkillType, ActiveSkill = 1, PowerSkill, PassiveSkill);
DESCRIBED_ENUM(ActorBuffType, Null, Immobilize, SlowDown, Fragile, Burn, Silence);
DESCRIBED_ENUM(WarningEffectType, CircleEffect, CrossEffect);

DESCRIBED_ENUM(PlayerBehaviorState, Idle, Shoot, Run, Dead, Roll, Skill);
DESCRIBED_ENUM(PlayerNegativeState, Normal, Astrict, Silence, AllAstrict);
DESCRIBED_ENUM(PlayerInsideGrowState, Idle, ExpAniPlay, ExpAniPlaying, ExpAniStop, LvUpAniPlaying, LvUpAniStop,
               LvUpChoosing, LvUpChoosingUpdateUIBegin, LvUpChoosingUpdateUIEnd, LvUpChooseEnd);

DESCRIBED_ENUM(BattleAniState, Preload, Play, Playing, Stop);
DESCRIBED_ENUM(FSMBattleState, BattlePreload, BattleInit, LevelLoadBegin, LevelLoading, LevelLoadEnd);
DESCRIBED_ENUM(LevelType, Start, Normal, Event, Boss);

// What a scene object is, by its tag.
DESCRIBED_ENUM(ObjectType, Player, Enemy, Bullet, Emission, Collider, GroundBox, ItemObj, Undefined, Trap, Flame,
               EffectFillter, HitObject, ShieldCollider, Melee);
