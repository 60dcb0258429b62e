/*
 * Cuts a difficulty's chapters into segments and keeps a short window of them alive as the map
 * moves. Init makes a record for each segment and shows the first ones; DetectScroll then compares
 * the map's position with the window on each frame, taking segments from the pool at one end and
 * returning them at the other. Chapter ordinals are worked out from the records, so positions can
 * be found for chapters whose nodes aren't alive. Selection and mode events lead back to SetPos,
 * which scrolls and renews the drag range.
 */
#include "ui/screens/map/ChapterScrollMGR.h"

#include "engine/base/types/Describe.h"
#include "engine/tween/TransformTweens.h"
#include "framework/core/events/UIUpdateEvent.h"
#include "framework/game/pool/ObjectPool.h"
#include "framework/game/screens/ScreenHelpers.h"
#include "framework/game/time/TimedCallbacks.h"
#include "game/progress/RecordView.h"
#include "game/progress/chapters/ChapterSystem.h"
#include "net/game/messages/player/PlayerInfo.h"
#include "ui/framework/screen/Widgets.h"
#include "ui/screens/map/DragableObj.h"

using namespace engine;

namespace {

constexpr int LivingSegments = 3;
constexpr float JourneyTime = 0.8f;

// Set by each map as it wakes, so the last one to wake is the one that Instance gives.
Ref<ChapterScrollMGR> latestMap;

const Internet::Data::ChapterState& ServerState() { return OrEmpty(RecordView::Current()->ChapterState); }

bool IsMainChapterOf(int difficulty, int id) {
  const Shared<ChapterResData> chapter = ChapterSystem::GetChapterByIndexType(id, ChapterType::Main);
  return chapter && chapter->difficulty == difficulty;
}

// Whether or not its segment is alive. 0 for a chapter that the map lacks.
int OrdinalOn(const ChapterScrollMGR& map, int chapterId) {
  for (const auto& unit : map.CurUnitScrollData.allDatas) {
    // Empty slots take no ordinal: a segment with the ids 0, 101, 102 that begins at 1 gives 101
    // the ordinal 1 and 102 the ordinal 2.
    for (int ordinal = unit->beginChapterSortorder(); const int id : unit->chapterIdxs) {
      if (id <= 0) continue;
      if (id == chapterId) return ordinal;
      ++ordinal;
    }
  }
  return map.GetChapIdxById(chapterId);
}

}  // namespace

int ChapterScrollMGR::ChapterUnitData::beginChapterSortorder() const {
  // The map's empty first slot is part of lastChapterSortorder, which makes ordinals start at 1.
  // With three slots to a segment, the first holds 0 and two chapters: 3 - 2 = 1. The next holds
  // three chapters: 6 - 3 = 3.
  return lastChapterSortorder - static_cast<int>(std::ranges::count_if(chapterIdxs, [](int id) { return id > 0; }));
}

Ref<ChapterScrollMGR> ChapterScrollMGR::Instance() { return latestMap; }

void ChapterScrollMGR::OnWake() {
  latestMap = this;
  held_.Listen(On<&ChapterScrollMGR::UIUpdateHandler>(this));
  // Init goes first, since SetPos finds the ordinal in the records that Init makes.
  Init(ChapterMaps::Normal);
  SetPos();
}

void ChapterScrollMGR::UIUpdateHandler(const UIUpdateEvent& event) {
  if (event.type == UIEventType::onChapterModeSwitch) {
    Init(event.intParam1);
    SetPos();
  } else if (event.type == UIEventType::iChapterSelected && event.intParam1 <= 0) {
    SetPos();
  }
}

void ChapterScrollMGR::Init(int modename) {
  // For an unknown difficulty, value throws here, before anything of the present map has been
  // changed.
  unitCombineTemp = GetModeData(modename).value().unitCombineTemp;
  CurSelectMode = modename;
  const bool isHard = modename == ChapterMaps::Hard;
  Widgets::SetActive(Prefab_Map_Hard, isHard);
  Widgets::SetActive(Prefab_Map_Normal, !isHard);

  GameHelper::ClearParentChilds(parent);
  // Emptied and not replaced, because the segments are handed this same shared dictionary.
  MapChapterIdToNode->Clear();
  CurUnitScrollData.ClearAllData();
  const ChapterSystem& chapters = ChapterSystem::Instance();
  InitChapterScrollUnit((isHard ? chapters.GetChapterHardData() : chapters.GetChapterNormalData()).Keys());
  // A short map may have fewer segments than this; ShowUnit ignores an empty record.
  for (int i = 0; i < LivingSegments; ++i) ShowUnit(CurUnitScrollData.AddEndData());
  _lastPosz = 0;  // where those segments are the right ones
}

std::optional<ChapterModeData> ChapterScrollMGR::GetModeData(int mode) const {
  const auto found = std::ranges::find(chapterModeDataMap, mode, &ChapterModeData::m_Mode);
  return found != chapterModeDataMap.end() ? std::optional(*found) : std::nullopt;
}

void ChapterScrollMGR::InitChapterScrollUnit(const std::vector<int>& chapters) {
  std::vector<int> slots{0};
  slots.insert(slots.end(), chapters.begin(), chapters.end());
  const int slotCount = static_cast<int>(slots.size());
  // Templates repeat in turn while the queue number keeps rising: with two templates, queue 1, 2,
  // 3 gets the places 1, 2, 1. Five chapters make six slots, which fill two segments of three.
  for (int used = 0, queue = 1, turn = 0; used < slotCount; ++queue) {
    const Ref<ChapterScrollUnit> prefab = unitCombineTemp.at(turn);
    // Without a slot, used would never advance and the loop wouldn't end.
    if (prefab->buildCount < 1) throw std::runtime_error(prefab->Owner().Name() + " has no slot for a chapter");
    const int last = std::min(used + prefab->buildCount, slotCount);
    std::vector<int> ids(slots.begin() + used, slots.begin() + last);
    // Fills up the last segment with zeros, which stand for empty slots. They aren't counted in
    // last, so the ordinals stay right.
    ids.resize(prefab->buildCount);
    CurUnitScrollData.AddDataAtLast(Share(ChapterUnitData{ids, prefab, nullptr, turn + 1, queue, last}));
    used = last;
    turn = (turn + 1) % static_cast<int>(unitCombineTemp.size());
  }
}

// The result tells DetectScroll whether there was a segment to show, which is what stops its loops
// at either end of the map.
bool ChapterScrollMGR::ShowUnit(const Shared<ChapterUnitData>& unit) const {
  if (!unit) return false;
  const Ref<SceneObject> segment = ObjectPool::Instance().GetObj(unit->ScrollUnitPrefab->Owner(), parent);
  unit->ScrollUnitInstance = segment->GetComponent<ChapterScrollUnit>();
  unit->ScrollUnitInstance->Init(unit->chapterIdxs, MapChapterIdToNode, unit->queueIdx,
                                 static_cast<int>(unitCombineTemp.size()), unit->SortIdx,
                                 unit->beginChapterSortorder());
  return true;
}

void ChapterScrollMGR::HideUnit(ChapterUnitData& unit) {
  // The record lets go of its instance first, so it can't keep pointing at a pooled segment that
  // another record may take over.
  if (const auto segment = std::exchange(unit.ScrollUnitInstance, nullptr)) segment->PushToPool();
}

// The server hears of a pick only when its battle starts.
int ChapterScrollMGR::CurrentChapter() const {
  const int picked = ChapterSystem::Instance().currentChapterIdMain();
  // The local pick counts only if it belongs to the shown difficulty; otherwise the server's
  // chapter for that difficulty is used.
  return IsMainChapterOf(CurSelectMode, picked) ? picked
                                                : OrEmpty(ServerState().CurrentMainChapterId).ValueOr(CurSelectMode);
}

void ChapterScrollMGR::SetPos() {
  // The list starts at ordinal 1, so ordinal 3 reads entry 2. An ordinal past the end reads the
  // last entry, and 0, for an unknown chapter, reads the first.
  const int ordinal = std::min(OrdinalOn(*this, CurrentChapter()), static_cast<int>(scrollPosOnSelectedChapter.size()));
  ScrollToPosZ(scrollPosOnSelectedChapter.at(std::max(ordinal - 1, 0)).z);
  SetUpScrollRange();
}

void ChapterScrollMGR::ScrollToPosZ(float posz, Callback<> endCall) {
  // Stops the former journey, so that two tweens don't both drive z.
  scroll_.Kill();
  scroll_ = Tweens::MoveZ(GetTransform(), posz, JourneyTime).OnComplete([endCall] {
    if (const Ref<DragableObj> drag = DragableObj::Instance()) drag->CheckPos();
    endCall();
  });
}

void ChapterScrollMGR::SetUpScrollRange() {
  if (!DragHandler) return;
  // Starts from no range at all and widens it downwards: open chapters at -4 and -12 leave min.z
  // at -12.
  DragHandler->min = DragHandler->max = Vector3::Zero;
  for (const int id : OrEmpty(ServerState().UnlockChapterIds)) {
    // A chapter of the other difficulty gets 0 and is passed over. Unlike
    // scrollPosOnSelectedChapter, the list below is read at the ordinal itself.
    const int ordinal = IsMainChapterOf(CurSelectMode, id) ? OrdinalOn(*this, id) : 0;
    if (ordinal >= 1 && ordinal < std::ssize(listChapterUnlockZPos))
      DragHandler->min.z = std::min(DragHandler->min.z, listChapterUnlockZPos[ordinal]);
  }
}

int ChapterScrollMGR::GetChapIdxById(int id) const {
  if (const Ref<ChapterNode> node = MapChapterIdToNode->ValueOr(id)) return node->Idx;
  Log::Warning("MapChapterIdToNode不存在{0}对应 ID", id);
  return 0;
}

void ChapterScrollMGR::ShowUnlockChapter() {
  ShowUnlockChapterForce(ChapterSystem::Instance().GetFirstUnlockChapterId());
}

void ChapterScrollMGR::ShowUnlockChapterForce(int chapterId) {
  const Ref<ChapterNode> node = MapChapterIdToNode->ValueOr(chapterId);
  if (!node) return;
  ScrollToPosZ(listChapterUnlockZPos.at(node->Idx));
  // This delay is shorter than JourneyTime, so the unlocking begins while the map is still moving.
  GameHelper::Wait(ChapterMaps::UnlockDelay, On<&ChapterNode::ShowUnlock>(node.Get()));
}

void ChapterScrollMGR::DetectScroll() {
  if (std::abs(GetTransform().LocalPosition().z - _lastPosz) <= MinIgnoreOffset) return;
  _lastPosz = GetTransform().LocalPosition().z;
  auto& window = CurUnitScrollData;
  // How many segment lengths the map has moved beyond the window's first segment. From 0 to 1 the
  // window fits and nothing shifts.
  const float passed =
      std::abs(GetTransform().Position().z / unitDistance) - static_cast<float>(window.GetFirstIndex());
  const int whole = static_cast<int>(std::abs(passed));
  if (passed > 1) {
    // With a detectRange of 0.05, 1.03 shifts nothing yet, 1.2 shifts once and 2.5 twice. The
    // margin keeps small movements around a border from swapping segments.
    const int shifts = passed - static_cast<float>(whole) <= detectRange ? whole - 1 : whole;
    // The new segment comes first: when there is none, the loop ends before the old one at the
    // other end is given up.
    for (int i = 0; i < shifts && ShowUnit(window.AddEndData()); ++i) {
      HideUnit(*window.GetHeadData());
      window.RemoveHeadData();
    }
  } else if (passed < 0) {
    // Going back has no margin: -0.3 already shifts once and -1.2 twice.
    for (int i = 0; i <= whole && ShowUnit(window.AddHeadData()); ++i) {
      HideUnit(*window.GetEndData());
      window.RemoveEndData();
    }
  }
}

DESCRIBE(ChapterModeData) { type.Fields<&ChapterModeData::m_Mode, &ChapterModeData::unitCombineTemp>(); }

DESCRIBE(ChapterScrollMGR) {
  using T = ChapterScrollMGR;
  type.Inherits<Component>()
      .Fields<&T::Prefab_Map_Normal, &T::Prefab_Map_Hard, &T::DragHandler, &T::parent, &T::chapterModeDataMap,
              &T::listChapterUnlockZPos, &T::scrollPosOnSelectedChapter, &T::unitDistance, &T::detectRange,
              &T::MinIgnoreOffset>()
      .State<&T::CurSelectMode, &T::MapChapterIdToNode>()
      .Properties<&T::Instance>()
      .Methods<&T::Init, &T::GetModeData, &T::SetPos, &T::SetUpScrollRange, &T::GetChapIdxById, &T::ShowUnlockChapter,
               &T::ShowUnlockChapterForce, &T::DetectScroll>();
  // Described apart from the others for its default: endCall may be left out here too.
  type.Methods<&T::ScrollToPosZ>().Defaults({nullptr});
}

DESCRIBE_NAMESPACE(GameHelper) { type.Property<&ChapterScrollMGR::Instance>("ChapterScrollMGR"); }
