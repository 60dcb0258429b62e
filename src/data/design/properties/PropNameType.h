#pragma once
#include "engine/base/types/Described.h"

// The player's properties, numbered like the rows of PropTypeTable. A leading "p" marks a percentage.
DESCRIBED_ENUM(PropNameType, MaxHp = 1, pMaxHp, Attack, pAttack, BulletDamageDown, pBulletDamageDown,
               ColliderDamageDown, pColliderDamageDown, pCritRate, pCritDamage, MoveSpeed, pMoveSpeed, pAttackSpeed,
               DamageDown, pDamageDown, DamageUp, pDamageUp, ItemHPCure, pItemHPCure, LevelUpHpCure, pLevelUpHpCure,
               KillHpCure, pKillHpCure, PassLevelHpCure, pPassLevelHpCure, pMissRate, AtkSpeed, pBulletDamageCorrect,
               BulletScatterAngel, pBulletScatterAngel, BulletInitialVelocity, pBulletInitialVelocity,
               BulletAcceleration, BulletCount, pBulletCount, Repel, pRepel, BulletRuningFireCount,
               pBulletRuningFireCount, BulletRuningFireinterval, BulletReflctCount, CatapultRange, pCatapultRange,
               CatapultCount, pReflctDamageDown, pCatapultDamageDown, pPassDamageDown, pMagnification, Traceability,
               pTraceability, Range, pRifle, pLaserGun, pCannon, pShotGun, pEjector, RifleAtt, LaserGunAtt, CannonAtt,
               ShotGunAtt, ForBossAtt, ForOrdinaryAtt, OrdinaryDamAtt, AccumulateDamAtt, ActiveskillDamAtt, pEnAcquiEff,
               pAccumulationSpeed, InitialEnergy, pNolossDam, ExtLinCibletime, pCriLinGenAtt, pPassRecLostlife);
