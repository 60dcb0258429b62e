#include "tools/levelgen/LevelGenerator.h"

#include "engine/assets/Assets.h"
#include "engine/base/types/Describe.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Instantiate.h"
#include "tools/levelgen/RandomService.h"

using namespace engine;

namespace Morrowgate::LevelGen {
namespace {

using Helpers::ExtensionMethods::PickOne;

constexpr std::string_view CorridorTag = "corridor";
constexpr Vector3 Margins{2, 0, 2};

bool Has(const auto& list, const auto& wanted) { return std::find(list.begin(), list.end(), wanted) != list.end(); }

void Append(auto& list, const auto& more) { list.insert(list.end(), more.begin(), more.end()); }

void DestroyDoors(Section& section, const auto& isMeant) {
  std::erase_if(section.Doors, [&](const Ref<SceneObject>& door) {
    if (!isMeant(*door->GetComponent<Door>())) return false;
    door->Destroy();
    return true;
  });
}

void PlaceResource(std::string_view path) {
  Instantiate(Assets::LoadResource<SceneObject>(path), Vector3{}, Quaternion::Identity);
}

}  // namespace

RuleStatus TagRule::Status() const {
  if (sectionsPlaced < MinAmount) return RuleStatus::NotSatisfied;
  return sectionsPlaced < MaxAmount ? RuleStatus::Satisfied : RuleStatus::Completed;
}

void LevelGenerator::OnStart() {
  TakeSeed();
  PrepareRules();
  LevelSize = MaxLevelSize;
  Initialize(*Instantiate(PickSectionWithTag(InitialSectionTags), Ref(&GetTransform())), 0);
  ShrinkBounds();
  RemoveCorridorDoors();
  PruneCorridors();
}

void LevelGenerator::TakeSeed() {
  if (Seed != 0) RandomService::SetSeed(Seed);
  Seed = RandomService::Seed();
  Log::Info("MapGenSeed:{0}", Seed);
}

void LevelGenerator::PrepareRules() {
  for (TagRule& rule : SpecialRules) {
    if (std::ranges::count(SpecialRules, rule.Tag, &TagRule::Tag) > 1) throw InvalidRuleDeclarationException();
    rule.sectionsPlaced = 0;  // the copy of a generator that has run brings its counts along
  }
}

void LevelGenerator::ShrinkBounds() {
  for (const Ref<Collider>& collider : RegisteredColliders())
    collider->GetTransform().SetLocalScale(collider->GetTransform().LocalScale() - Margins);
}

void LevelGenerator::RemoveCorridorDoors() {
  for (const Ref<Section>& section : registeredSections)
    DestroyDoors(*section,
                 [](const Door& door) { return Has(door.Tag1s, CorridorTag) && Has(door.Tag2s, CorridorTag); });
}

void LevelGenerator::PruneCorridors() {
  for (const Ref<Section>& section : registeredSections) Prune(*section);
  for (const Ref<Section>& section : std::exchange(registeredSections, {})) {
    for (const Ref<Collider>& collider : section->Bounds->Colliders()) std::erase(DeadEndColliders, collider);
  }
}

void LevelGenerator::Initialize(Section& section, int parentOrder) {
  section.LevelGenerator = this;
  section.GetTransform().SetParent(Container());
  Register(section);
  section.order = parentOrder + 1;
  if (section.SectionType == SectionType::Room) section.Idx = ++RoomIdx;
  section.CreatedIdx = ++CurIdx;
  CreatedTags.push_back(section.Tags.at(0));
  NoteVisit(section);
  section.Owner().SetName(Format("{0}_{1}", section.Owner().Name(), CurIdx));
  BuildAnnexes(section);
}

void LevelGenerator::Register(Section& section) {
  registeredSections.emplace_back(section);
  const auto rule =
      std::ranges::find_if(SpecialRules, [&](const TagRule& each) { return Has(section.Tags, each.Tag); });
  if (rule != SpecialRules.end()) rule->PlaceRuleSection();
  --LevelSize;
}

void LevelGenerator::NoteVisit(Section& section) {
  section.BranchIdx.push_back(static_cast<int>(CreatedIdxs.size()));
  CreatedIdxs.push_back(section.CreatedIdx);
}

void LevelGenerator::BuildAnnexes(Section& section) {
  if (section.CreatesTags.empty()) return;
  for (const Ref<Transform>& exit : section.Exits->ExitSpots()) {
    ++section.ExitsCount;
    if (LevelSize < 1 || section.order >= MaxAllowedOrder || RandomService::RollD100(section.DeadEndChance)) {
      PlaceDeadEnd(section, *exit);
      continue;
    }
    if (section.CreatedIdx != CurIdx) NoteVisit(section);
    BuildSection(section, *exit);
  }
}

void LevelGenerator::BuildSection(Section& parent, Transform& exit) {
  const Ref<AdvancedExit> advanced = exit.GetComponent<AdvancedExit>();
  const Ref<Section> candidate =
      Instantiate(PickSectionWithTag(advanced ? advanced->CreatesTags : parent.CreatesTags), Ref(&exit));
  if (!Fits(*candidate, parent)) {
    candidate->Owner().Destroy();
    return PlaceDeadEnd(parent, exit);
  }
  KeepSpacesApart(parent, *candidate);
  KeepSpacesApart(*candidate, parent);
  candidate->LastSections.emplace_back(parent);
  Initialize(*candidate, parent.order);
  candidate->LastExits.emplace_back(exit);
  PlaceDoor(parent, *candidate, exit);
}

bool LevelGenerator::Fits(const Section& candidate, const Section& parent) const {
  const engine::Bounds claimed = candidate.Bounds->Colliders().at(0)->WorldBounds();
  const std::vector<Ref<Collider>> allowed = parent.Bounds->Colliders();
  return std::ranges::none_of(RegisteredColliders(), [&](const Ref<Collider>& other) {
    return !Has(allowed, other) && other->WorldBounds().Intersects(claimed);
  });
}

void LevelGenerator::KeepSpacesApart(const Section& space, Section& neighbour) const {
  if (!Has(SpaceTags, space.Tags.at(0))) return;
  const auto tag = std::ranges::find(neighbour.CreatesTags, SpaceTags.front());
  if (tag != neighbour.CreatesTags.end()) neighbour.CreatesTags.erase(tag);
}

void LevelGenerator::PlaceDeadEnd(Section& section, Transform& exit) {
  const Ref<DeadEnd> cap = Instantiate(PickOne(DeadEnds), Ref(&exit));
  cap->GetTransform().SetParent(Container());
  Append(DeadEndColliders, cap->Bounds->Colliders());
  section.DeadEnds.emplace_back(cap->Owner());
}

void LevelGenerator::PlaceDoor(Section& parent, const Section& next, Transform& exit) {
  const Ref<Door> door = Instantiate(PickOne(Doors), Ref(&exit));
  door->GetTransform().SetParent(Container());
  parent.Doors.emplace_back(door->Owner());
  Append(door->Tag1s, parent.Tags);
  Append(door->Tag2s, next.Tags);
  door->ExitTransdorm = exit;
}

// What it destroys stays readable until the frame ends.
void LevelGenerator::Prune(Section& section) {
  if (!Has(section.Tags, CorridorTag) || std::ssize(section.DeadEnds) != section.ExitsCount) return;
  section.Owner().Destroy();
  for (const Ref<SceneObject>& cap : section.DeadEnds) cap->Destroy();
  for (const Ref<Section>& parent : section.LastSections) {
    for (const Ref<Transform>& exit : section.LastExits) PlaceDeadEnd(*parent, *exit);
    DestroyDoors(*parent, [&](const Door& door) { return Has(section.LastExits, door.ExitTransdorm); });
    Prune(*parent);
  }
}

Ref<Section> LevelGenerator::PickSectionWithTag(const TagList& tags) const {
  for (const TagRule& rule : SpecialRules) {
    if (HalfLevelBuilt() && rule.NotSatisfied() && Has(tags, rule.Tag)) return PickTemplate(rule.Tag);
  }
  return PickTemplate(PickFromExcludedTags(tags));
}

std::string LevelGenerator::PickFromExcludedTags(const TagList& tags) const {
  TagList open;
  for (const std::string& tag : tags) {
    const auto completesIt = [&](const TagRule& rule) { return rule.Tag == tag && rule.Completed(); };
    if (!Has(open, tag) && std::ranges::none_of(SpecialRules, completesIt)) open.push_back(tag);
  }
  return PickOne(open);
}

Ref<Section> LevelGenerator::PickTemplate(const std::string& tag) const {
  std::vector<Ref<Section>> tagged = Sections;
  std::erase_if(tagged, [&](const Ref<Section>& section) { return !Has(section->Tags, tag); });
  return PickOne(tagged);
}

std::vector<Ref<Collider>> LevelGenerator::RegisteredColliders() const {
  std::vector<Ref<Collider>> all = DeadEndColliders;
  for (const Ref<Section>& section : registeredSections) Append(all, section->Bounds->Colliders());
  std::erase(all, nullptr);
  std::sort(all.begin(), all.end());
  all.erase(std::unique(all.begin(), all.end()), all.end());
  return all;
}

void LevelGenerator::DeactivateBounds() {
  for (const Ref<Collider>& collider : RegisteredColliders()) collider->SetEnabled(false);
}

void LevelGenerator::AddSectionTemplate() { PlaceResource("SectionTemplate"); }
void LevelGenerator::AddDeadEndTemplate() { PlaceResource("DeadEndTemplate"); }

DESCRIBE(TagRule) { type.Fields<&TagRule::Tag, &TagRule::MinAmount, &TagRule::MaxAmount>(); }

DESCRIBE(LevelGenerator) {
  using T = LevelGenerator;
  type.Inherits<Component>()
      .Fields<&T::Seed, &T::SectionContainer, &T::MaxLevelSize, &T::MaxAllowedOrder, &T::Sections, &T::DeadEnds,
              &T::Doors, &T::InitialSectionTags, &T::SpecialRules, &T::SpaceTags>()
      .Methods<&T::DeactivateBounds, &T::AddSectionTemplate, &T::AddDeadEndTemplate>();
}

}  // namespace Morrowgate::LevelGen
