/*
 * Works out the damage of a hit from named tags. Tags are added to one of two sets, dealt_ for the
 * player's own hits and taken_ for those it receives, and each set keeps sums by name. A hit then
 * goes through Scaled, which applies the sums whose names the hit bears. RequestOneHit stores the
 * hit's base tags before it calls OneHitFromPlayer, which when called by itself uses those that
 * were stored last.
 */
#include "battle/buffs/DamageSystem.h"

#include "battle/actors/PlayerActor.h"
#include "battle/flow/queries/BattleQueries.h"
#include "engine/base/types/Describe.h"
#include "framework/game/extensions/Containers.h"
#include "game/progress/properties/FloatCalculator.h"

using namespace engine;

namespace {

// By the tag's number.
const std::string BaseTagTexts[] = {DamageTagData::BaseTag::NormalAttack, DamageTagData::BaseTag::PowerSkill,
                                    DamageTagData::BaseTag::ActiveSkill, DamageTagData::BaseTag::Crit};

bool Names(const DamageTagList& tags, const std::string& name) { return std::ranges::find(tags, name) != tags.end(); }

template <class F>
float Scaled(float damage, const Property::DamageUnit& tags, F matches) {
  // Different names compound, since each factor works on the damage raised so far: 100 with 0.2
  // and 0.5 becomes 120, then 180. Tags of one name were summed beforehand, so 0.2 and 0.3 under
  // the same name give 150.
  for (const auto& [name, factor] : tags.MapNameToFactor()) {
    if (matches(name)) damage += damage * factor;
  }
  // Comes after the factors, so a value is not multiplied: 180 and a value of 10 make 190.
  for (const auto& [name, value] : tags.MapNameToValue()) {
    if (matches(name)) damage += value;
  }
  return damage;
}

// Throws `failure` for a type that is no value either.
bool IsFactor(FloatType type, const char* failure) {
  // Callers ask this before they touch a set, so a wrong type leaves the tags as they were. The
  // text tells which caller it was.
  if (type != FloatType::factor && type != FloatType::value) throw std::runtime_error(failure);
  return type == FloatType::factor;
}

}  // namespace

const std::string& DamageTagData::Get(DamageBaseTag tag) {
  // As a size_t a negative number becomes a huge one, so a single comparison covers both ends of
  // the array.
  return size_t(tag) < std::size(BaseTagTexts) ? BaseTagTexts[size_t(tag)] : throw KeyNotFound();
}

DamageBaseTag DamageTagData::Get(const std::string& text) {
  // Without this test an unknown text would be found at the end of the array and come out as tag
  // number 4.
  if (!Contains(text)) throw KeyNotFound();
  return DamageBaseTag(std::ranges::find(BaseTagTexts, text) - BaseTagTexts);
}

bool DamageTagData::Contains(const std::string& text) { return std::ranges::count(BaseTagTexts, text) > 0; }

namespace Property {

DamageUnit::DamageUnit(int _fromId, const std::vector<DamageTagUnit>& _tags_factor,
                       const std::vector<DamageTagUnit>& _tags_value)
    : fromId(_fromId) {
  // Goes through the same way as later additions, so the sums are ready at once. Both lists count
  // from 1, so an id alone does not tell a factor from a value.
  for (const DamageTagUnit& unit : _tags_factor) AddFactorTag(unit);
  for (const DamageTagUnit& unit : _tags_value) AddValueTag(unit);
}

// An id that was freed is given out again: with 1, 2 and 3 in use, removing 2 makes the next tag
// 2. An id must therefore be forgotten once its tag is removed.
int DamageUnit::Tags::Add(const DamageTagUnit& unit) {
  const int id = ExtensionMethods::NewId(Units);
  Units.Add(id, unit);
  Sum();
  return id;
}

bool DamageUnit::Tags::Remove(int id) {
  // An unknown id, such as one removed before, gives false and leaves the sums alone.
  if (!Units.Remove(id)) return false;
  Sum();
  return true;
}

void DamageUnit::Tags::Sum() {
  // Added up anew from the remaining units instead of subtracting, so no rounding error builds up
  // and a name without units disappears.
  ByName.Clear();
  for (const auto& [id, unit] : Units) ByName[unit.tag] += unit.value;
}

DESCRIBE(DamageUnit) {
  using T = DamageUnit;
  type.Constructor<int, std::vector<DamageTagUnit>, std::vector<DamageTagUnit>>()
      .State<&T::fromId>()
      .Properties<&T::factorTags, &T::valueTags, &T::MapNameToFactor, &T::MapNameToValue>()
      .Methods<&T::AddFactorTag, &T::AddValueTag, &T::RemoveFactorTag, &T::RemoveValueTag, &T::ClearAllTags>();
}

}  // namespace Property

Property::DamageUnit& DamageSystem::PlayerDamageUnit() {
  // The id is brought up to date at each call. Without a player the last one stays.
  if (const Ref<PlayerActor> player = GameHelper::Player()) dealt_.fromId = player->ID;
  return dealt_;
}

DamageSystem::BaseTags& DamageSystem::GetDamageBaseTagByAttackType(AttackType type, BaseTags& baseTags) const {
  // Power and unique attacks share one tag, and other types add none. ActiveSkill and Crit do not
  // follow from the attack type, so a caller has to add them itself.
  if (type == AttackType::NormalAttack) baseTags.push_back(DamageBaseTag::NormalAttack);
  if (type == AttackType::PowerAttack || type == AttackType::UniqueAttack)
    baseTags.push_back(DamageBaseTag::PowerSkill);
  return baseTags;
}

float DamageSystem::RequestOneHit(float inputDamage, const BaseTags& baseTags, const DamageTagList& otherTags, int) {
  // The copy stays after the hit, for later calls of OneHitFromPlayer. The last parameter is not
  // used.
  PlayerCurrentBaseTags = baseTags;
  return OneHitFromPlayer(inputDamage, otherTags);
}

float DamageSystem::OneHitFromPlayer(float inputDamage, const DamageTagList& otherTags) {
  return Scaled(inputDamage, dealt_, [&](const std::string& name) {
    // Base tags are compared by their text, so a tag unit reaches them by that name. A name found
    // among both the base tags and the others still counts once, as Scaled asks once for each
    // name.
    const auto isNamed = [&](DamageBaseTag tag) { return DamageTagData::Get(tag) == name; };
    return std::ranges::any_of(PlayerCurrentBaseTags, isNamed) || Names(otherTags, name);
  });
}

int DamageSystem::OnHitFromEnemy(float inputDamage, const DamageTagList& otherTags) {
  // The fraction is dropped after all tags have been applied, so 37.8 becomes 37, while a hit by
  // the player keeps its fraction. Base tags play no part here; only names in otherTags match.
  return Truncate(Scaled(inputDamage, taken_, [&](const std::string& name) { return Names(otherTags, name); }));
}

int DamageSystem::AddDamageTagFromPlayer(FloatType type, const DamageTagUnit& tagUnit) {
  // The id belongs to the set and the kind it was made for, so the removal needs the same type.
  const bool isFactor = IsFactor(type, "添加伤害标签失败！AddDamageTagFromPlayer");
  return isFactor ? dealt_.AddFactorTag(tagUnit) : dealt_.AddValueTag(tagUnit);
}

bool DamageSystem::RemoveDamageTagFromPlayer(FloatType type, int id) {
  const bool isFactor = IsFactor(type, "移除伤害标签失败！RemoveDamageTagFromPlayer");
  return isFactor ? dealt_.RemoveFactorTag(id) : dealt_.RemoveValueTag(id);
}

int DamageSystem::AddHitTagFromPlayer(FloatType type, const DamageTagUnit& tagUnit) {
  const bool isFactor = IsFactor(type, "添加受击伤害标签失败！AddHitTagFromPlayer");
  return isFactor ? taken_.AddFactorTag(tagUnit) : taken_.AddValueTag(tagUnit);
}

bool DamageSystem::RemoveHitTagFromPlayer(FloatType type, int id) {
  const bool isFactor = IsFactor(type, "移除受击伤害标签失败！RemoveHitTagFromPlayer");
  return isFactor ? taken_.RemoveFactorTag(id) : taken_.RemoveValueTag(id);
}

void DamageSystem::ClearAllFormPlayer() {
  // Ids given out before are void from here on. Numbering starts at 1 again, so an old id could
  // take away a new tag.
  dealt_.ClearAllTags();
  taken_.ClearAllTags();
}

DESCRIBE_NAMESPACE(DamageTagData) {
  using namespace DamageTagData;
  // Both directions of Get share one name, so the overload has to be picked by its signature.
  type.Method<Overload<const std::string&(DamageBaseTag)>(&Get)>("Get")
      .Method<Overload<DamageBaseTag(const std::string&)>(&Get)>("Get")
      .Methods<&Contains>();
}

DESCRIBE_NAMESPACE(DamageTagData::BaseTag) {
  using namespace DamageTagData::BaseTag;
  type.State<&NormalAttack, &PowerSkill, &ActiveSkill, &Crit>();
}

DESCRIBE(DamageTagUnit) { type.Fields<&DamageTagUnit::tag, &DamageTagUnit::value>().Constructor<std::string, float>(); }

DESCRIBE(DamageSystem) {
  using T = DamageSystem;
  type.State<&T::PlayerCurrentBaseTags>()
      .Properties<&T::PlayerDamageUnit, &T::PlayerHitUnit>()
      .Methods<&T::GetDamageBaseTagByAttackType, &T::RequestOneHit, &T::OneHitFromPlayer, &T::OnHitFromEnemy,
               &T::AddDamageTagFromPlayer, &T::RemoveDamageTagFromPlayer, &T::AddHitTagFromPlayer,
               &T::RemoveHitTagFromPlayer, &T::ClearAllFormPlayer>();
}
