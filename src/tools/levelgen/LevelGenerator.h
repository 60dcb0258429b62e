#pragma once
#include "tools/levelgen/Section.h"

namespace Morrowgate::LevelGen {

struct InvalidRuleDeclarationException : std::runtime_error {
  InvalidRuleDeclarationException()
      : std::runtime_error("Duplicate tag in special rule declaration, can only define one rule per tag") {}
};

DESCRIBED_ENUM(RuleStatus, NotSatisfied, Satisfied, Completed);

// How many sections of a tag a level should have. The least is pressed for once half of the level stands.
struct TagRule {
  std::string Tag;
  int MinAmount = 0, MaxAmount = 0;
  int sectionsPlaced = 0;

  RuleStatus Status() const;
  bool NotSatisfied() const { return Status() == RuleStatus::NotSatisfied; }
  bool Satisfied() const { return Status() == RuleStatus::Satisfied; }
  bool Completed() const { return Status() == RuleStatus::Completed; }
  void PlaceRuleSection() { ++sectionsPlaced; }

  DESCRIBED(TagRule)
};

// Grows a level when it starts: depth first, with a section behind a door or a dead end at every exit. The same seed
// and templates give the same level. A bad rule, or a tag that no template has, throws and ends it where it is.
class LevelGenerator : public engine::Component {
 public:
  int Seed = 0;  // 0: the random service goes on as it is
  engine::Ref<engine::Transform> SectionContainer;
  int MaxLevelSize = 0;     // in sections
  int MaxAllowedOrder = 0;  // the greatest depth
  std::vector<engine::Ref<Section>> Sections;
  std::vector<engine::Ref<DeadEnd>> DeadEnds;
  std::vector<engine::Ref<Door>> Doors;
  TagList InitialSectionTags;
  std::vector<TagRule> SpecialRules;
  TagList SpaceTags;  // next to a section of one of them, the first of them is not built again

  int LevelSize = 0;  // sections that may still come
  std::vector<engine::Ref<engine::Collider>> DeadEndColliders;
  TagList CreatedTags;           // each section's main one
  std::vector<int> CreatedIdxs;  // the walk: a section stands there again for each return to it
  int CurIdx = -1;               // of the newest section
  int RoomIdx = 0;

  engine::Transform& Container() const { return SectionContainer ? *SectionContainer : GetTransform(); }
  bool HalfLevelBuilt() const { return std::ssize(registeredSections) > LevelSize; }
  // Once the level stands, only the dead ends' are left.
  std::vector<engine::Ref<engine::Collider>> RegisteredColliders() const;
  void DeactivateBounds();

  // Blank pieces to begin a template with.
  void AddSectionTemplate();
  void AddDeadEndTemplate();

 protected:
  void OnStart() override;

 private:
  void TakeSeed();
  void PrepareRules();
  void ShrinkBounds();
  void RemoveCorridorDoors();
  void PruneCorridors();

  void Initialize(Section& section, int parentOrder);
  void Register(Section& section);
  void NoteVisit(Section& section);
  void BuildAnnexes(Section& section);
  void BuildSection(Section& parent, engine::Transform& exit);
  bool Fits(const Section& candidate, const Section& parent) const;
  void KeepSpacesApart(const Section& space, Section& neighbour) const;
  void PlaceDeadEnd(Section& section, engine::Transform& exit);
  void PlaceDoor(Section& parent, const Section& next, engine::Transform& exit);
  void Prune(Section& section);

  engine::Ref<Section> PickSectionWithTag(const TagList& tags) const;
  std::string PickFromExcludedTags(const TagList& tags) const;
  engine::Ref<Section> PickTemplate(const std::string& tag) const;

  std::vector<engine::Ref<Section>> registeredSections;

  DESCRIBED(LevelGenerator)
};

}  // namespace Morrowgate::LevelGen
