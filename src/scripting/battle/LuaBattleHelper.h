#pragma once
#include "battle/core/HitContract.h"
#include "battle/weapons/Weapon.h"
#include "data/design/TableNames.h"
#include "engine/lua/LuaValues.h"
#include "engine/tween/Tween.h"
#include "framework/game/time/PreparedRoutine.h"

namespace Internet::Data {
struct ItemAddInfo;
}
namespace Vantrel::Data::Model {
struct WeaponSkillData;
}
class Actor;
class AnimCurveObject;
class Bullet;
class ColorBlock;
class EffectConfig;
class GameBaseData;
class HoleComponent;
class MoveProduct;
class ShooterSystem;
class Trap;
struct SkillParamConfig;
enum class FloatType : int32_t;
enum class PropNameType : int32_t;

namespace Morrowgate::Lua::LuaFrameWork::Wrap {

// What the scripts of buffs, skills and chips do to a battle. It has no state:
//
//   local battle = Types.LuaBattleHelper()
//   local id = battle:AddPlayerSpeed(0.2)
//   owner:Keep(function() battle:RemovePlayerSpeed(id) end)
//
// An operation that adds something gives what its partner needs to take exactly that back; one that changes every
// weapon gives an entry for each. Without a player, what concerns the player does nothing and gives 0 or none.
class LuaBattleHelper {
 public:
  using Object = engine::Ref<engine::SceneObject>;
  using Place = engine::Ref<engine::Transform>;
  using Actors = std::vector<engine::Ref<Actor>>;
  using Amounts = std::vector<float>;
  using Ids = std::vector<int>;
  using Texts = std::vector<std::string>;
  using Method = engine::Callback<const engine::Value&>;  // is given the script's `self`
  template <class T>
  using Optional = engine::Optional<T>;
  using Vector3 = engine::Vector3;

  struct TableData {
    engine::Shared<Vantrel::Data::Table::BuffBaseTable> buff;
    engine::Shared<Vantrel::Data::Table::ChipStarTable> chip;
    engine::Shared<Vantrel::Data::Table::WeaponSkillTable> skill;

    DESCRIBED(TableData)
  };

  // The mecha: LuaBattleHelperPlayer.cpp.
  void ChangePlayerCureRate(float value) const;
  Optional<std::vector<Weapon::AtkSpeedIds>> ChangePlayerAtkSpeed(float value) const;
  void RemovePlayerAtkSpeed(const std::vector<Weapon::AtkSpeedIds>& speeds) const;
  void ChangePlayerEnergyStartRate(float value) const;
  void ChangePlayerInsideExp(int value) const;
  void ChangePlayerHp(float value, bool isFactor) const;
  void CurePlayerHpByMaxHp(float factor) const;
  float GetCurrentPlayerHpFactor() const;
  // HP follows by the same amount, which is the result.
  float ChangePlayerMaxHp(FloatType type, float value) const;
  void ChangePlayerRushDot(int value) const;
  // Compounds: twice 0.5 is 2.25 times as fast.
  void ChangePlayerRushDotRegenerateSpeed(float value) const;
  int AddPlayerSkillCdSpeed(float factor) const;
  void RemovePlayerSkillCdSpeed(int id) const;
  int AddPlayerSpeed(float factor) const;
  int ChangePlayerMoveSpeed(FloatType type, float value) const;
  void RemovePlayerMoveSpeedChange(int id) const;
  int ChangePlayerPowerSpeed(FloatType type, float value) const;
  void RemovePlayerPowerSpeedChange(int id) const;
  // Only shows the shield.
  void SetPlayerInvincible(float time) const;
  void PlayerTransUp(Vector3 pos, float time, engine::Ref<AnimCurveObject> curve) const;
  // The properties need no player. The first takes a fraction for a percentage.
  int AddPlayerInsideProp(PropNameType propType, FloatType valueType, float value) const;
  int AddPlayerInsidePropValue(PropNameType propType, FloatType valueType, float value) const;
  bool RemovePlayerInsideProp(PropNameType propType, int id) const;
  void AddPlayerOutsideProp(PropNameType propType, float value) const;
  void RemovePlayerOutsideProp(PropNameType propType, float value) const { AddPlayerOutsideProp(propType, -value); }
  float GetPlayerPropValue(PropNameType propType) const;

  // Weapons and bullets: LuaBattleHelperWeapons.cpp.
  Optional<Amounts> AddAttackRange(float factor) const;
  Optional<Amounts> AddAttackRangeValue(float value) const;
  void ChangeShootRange(float value) const;
  void RemoveAttackRange(const Amounts& values) const;
  Optional<Amounts> AddAttackRepelForce(float value) const;
  void RemoveAttackRepelForce(const Amounts& values) const;
  void AddShooterEject(int count, float range) const;
  void AddShooterConsecutiveCount(const std::vector<int>& counts) const;
  std::vector<int> GetShooterConsecutiveCount() const;
  Ids AddBulletSpeed(float factor) const;
  void RemoveBulletSpeed(const Ids& ids) const;
  Amounts AddExplosionRangeFactor(float factor) const;
  void RemoveExplosionRangeValue(const Amounts& values) const;
  void AddReflexCount(int count) const;
  void AddBulletCount(int count) const;
  void AddRangeAngle(float du) const;
  void AddPalstance(float speed) const;
  Optional<Amounts> AddAccuracy(float factor) const;
  void RemoveAccuracy(const Amounts& values) const;
  // These two throw for a weapon that is no bullet emitter.
  void SetWeaponChildShooter(engine::Ref<ShooterSystem> ss, float damageFactor) const;
  void CloseWeaponChildShooter() const;
  // Indices count from 0.
  Object GetCurrentWeaponShooter(int idx) const;
  engine::Ref<ShooterSystem> FireBuffShooter(int idx, bool needSetTarget) const;
  engine::Ref<ShooterSystem> SetBuffShooterConfig(int idx, float damageFactor, float critRateFactor, int count) const;
  engine::Callback<> AddFireStartEvent(engine::Ref<ShooterSystem> shooter, Method action, engine::Value self) const;
  void RemoveFireStartEvent(engine::Ref<ShooterSystem> shooter, engine::Callback<> handle) const;
  engine::Callback<> AddFireEndEvent(engine::Ref<ShooterSystem> shooter, Method action, engine::Value self) const;
  void RemoveFireEndEvent(engine::Ref<ShooterSystem> shooter, engine::Callback<> handle) const;
  // Of several on one source, the last one's result counts.
  IDamageAction::Rewrite AddFireDamageFunc(engine::Ref<IDamageAction> source, engine::LuaFunction func) const;
  void RemoveFireDamageFunc(engine::Ref<IDamageAction> source, IDamageAction::Rewrite handle) const;
  // An id for each element; these two need no player.
  Ids AddElementDamage(float factor) const;
  void RemoveElementDamage(const Ids& ids) const;
  std::string GetBulletLabel(Object bullet) const;
  // They leave the target in random directions, and do not hit it.
  void CreatRandomBullet(Object bulletPrefab, engine::Ref<Actor> target, int count) const;
  void BulletAddSpeedEvent(engine::Ref<Bullet> bullet, float minSpeed, float maxSpeed, engine::Callback<> action) const;
  void InitMoveProduct(engine::Ref<MoveProduct> product, float speed, float tick, engine::Callback<> action) const;

  // The room around the player: LuaBattleHelperRoom.cpp.
  // Kills a monster of the type Normal outright.
  void EnemyOnCritDead(engine::Ref<Actor> ai) const;
  // Throws unless the main weapon is a flamethrower.
  engine::Ref<ColorBlock> CreatColorBlock(float hpFactor, float damage, float damageDurFactor, float frontDistance,
                                          float height) const;
  engine::Ref<Trap> CreatElementBall(Vector3 pos, float damage, float size, float lifeTime, float damageDur) const;
  void CreatBlackHoleFromPlayer(Vector3 targetPos, float range, float damageFactor, float speed, float lifeTime,
                                float damageDur, const std::string& dmgName) const;
  // For good unless the time is positive.
  void ConstraintActorWithTime(engine::Ref<Actor> actor, float time) const;
  // One step of `dt` seconds.
  void DragAIToCenter(Vector3 center, float radius, float dt, float dragSpeed) const;
  void RangeDamage(const Texts& objTypes, float damageRange, float damage, Vector3 point, int sid,
                   const DamageTagList& damageTags, AttackType attackType, const std::string& dmgName) const;
  bool CircleRayCheckCollider(Place center, float range) const;
  void AddHole(int itemId, float cd, Method action, engine::Value self) const;
  void RemoveHole(int itemId) const;
  engine::Ref<HoleComponent> GetHoleManager() const;
  void TrapSysLoadTraps() const;
  void TrapSysCloseTraps() const;
  void TrapSysAddTrap(engine::Ref<Trap> one) const;
  void TrapSysRemoveTrap(engine::Ref<Trap> one) const;
  // Normal outside a battle.
  LevelType GetCurLevelType() const;
  bool IsLevelPassed() const;
  // The server draws it.
  void GetRandomBuff() const;
  // `count` of each item, whatever its amount is.
  void OnRecieveBuffDrop(engine::Shared<Internet::Data::ItemAddInfo> items, int count) const;
  Actors GetCurrentActiveEnemy() const;
  Actors GetRangeEnemysFromPlayer() const;
  Actors FindRangeEnemysFromPoint(Vector3 center, float range) const;
  Actors FindEnemysToLink(engine::Ref<Actor> center, float range) const;
  engine::Ref<Actor> GetMaxHpEnemy() const;
  engine::Ref<Actor> GetEnemyWithId(int id) const;

  // Trees, effects, the pool and tweens: LuaBattleHelperScene.cpp.
  std::string GetBehaviorTreeString(Object target, const std::string& name) const;
  bool GetBehaviorTreeBool(Object target, const std::string& name) const;
  float GetBehaviorTreeFloat(Object target, const std::string& name) const;
  void SetBehaviorTreeFloat(Object target, const std::string& name, float value) const;
  Object EffectSysPlayFromPrefab(Object prefab, Place parent, float lifeTime, bool bStayAttach) const;
  Object EffectSysPlayFromInstance(Object instance, float lifeTime, bool bStayAttach) const;
  void EffectSysRycleInstance(Object ins) const;
  // Both return to the pool when their queue has played.
  void PlayEffectQueueFromPrefab(Object prefab, Vector3 pos, float size, float lifeTime) const;
  Object PlayerEffectQueueFromPrefab(Object prefab, float time, Place parent) const;
  Object ObjectPoolGetObj(Object prefab, Place parent, bool worldPositionStays) const;
  Object ObjectPoolGetObjByName(const std::string& name) const;
  Object ObjectPoolGetObjByName(Object prefab) const;
  void ObjectPoolRecycleObj(Object obj, bool worldPositionStays) const;
  void ObjectPoolRecycleAllChild(Object parent) const;
  void ObjectPoolClear() const;
  void CoroutineSysKill(engine::RoutineHandle routine) const;
  Object CreatObject(const std::string& name) const;
  Vector3 SetPos(float x, float y, float z) const { return {x, y, z}; }
  void SetTargetPos(Place transform, Vector3 pos, float height) const;
  void Rotate(Place transform, float x, float y, float z) const;
  engine::Tween TweenFloatTo(float start, float to, float duration, engine::Callback<float> setter) const;
  engine::Tween DOLocalScaleXZ(Object ins, float value, float duration) const;

  // Files, data and names: LuaBattleHelper.cpp.
  // The lines of the shipped list, which is copied to the user's folder. When it cannot be read, those of the last
  // copy.
  Texts LoadLuaBuffPath() const;
  // For StartRoutine. `path` is a URL or a file's path; `onFinish` hears only of a success.
  PreparedRoutine CopyFile(std::string path, std::string toPath, engine::Callback<> onFinish) const;
  TableData GetTableData() const;
  // Like the lookups by label, index and type name below, it throws for what is unknown.
  engine::Shared<Vantrel::Data::Model::WeaponSkillData> GetSkillData(
      engine::Shared<Vantrel::Data::Table::WeaponSkillTable> table, const std::string& id) const;
  engine::Ref<GameBaseData> GetGameBaseData() const;
  engine::Ref<EffectConfig> GetEffectConfigData() const;
  Object GetEffectfireSprintEffect() const;
  Object GetEffectfiretimeSpeedEffect() const;
  Object GetEffectfiregravityTrapEffect() const;
  Object GetEffectfirequickDeliveryEffect() const;
  Object GetEffectimmobilizeEffectEffect() const;
  Object GetSkillPrefab(const std::string& lable) const;
  Object GetSkillPrefab(int idx) const;
  Object GetChipPrefab(const std::string& name) const;
  SkillParamConfig& GetSkillConfig() const;
  SkillType GetSkillType(const std::string& type) const;
  AttackType GetSkillAttackType(const std::string& type) const;
  Texts StrArrayToList(Texts texts) const { return texts; }
  engine::Callback<> ActionLuaToCS(engine::Callback<> func) const { return func; }
  engine::Callback<Object> EventActionObjLuaToCS(engine::Callback<Object> func) const { return func; }
  engine::Callback<float> EventActionFLuaToCS(engine::Callback<float> func) const { return func; }

 private:
  // Each file describes its own operations.
  static void DescribePlayer(engine::TypeBuilder<LuaBattleHelper>& type);
  static void DescribeWeapons(engine::TypeBuilder<LuaBattleHelper>& type);
  static void DescribeRoom(engine::TypeBuilder<LuaBattleHelper>& type);
  static void DescribeScene(engine::TypeBuilder<LuaBattleHelper>& type);

  DESCRIBED(LuaBattleHelper)
};

}  // namespace Morrowgate::Lua::LuaFrameWork::Wrap

using Morrowgate::Lua::LuaFrameWork::Wrap::LuaBattleHelper;
