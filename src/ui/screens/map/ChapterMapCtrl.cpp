/*
 * Builds one node, label and line for each chapter of a difficulty and moves the whole map along z
 * to bring a chapter into view. Init walks the chapters in order and uses their running index for
 * the lists of anchors, heights and lines, then records each node by chapter id. Scrolling goes
 * back from an id to the node's index through that record, so Init has to run before it.
 */
#include "ui/screens/map/ChapterMapCtrl.h"

#include "data/config/GameBaseData.h"
#include "data/config/StaticDataUtils.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Instantiate.h"
#include "engine/tween/TransformTweens.h"
#include "framework/core/events/UIUpdateEvent.h"
#include "framework/game/extensions/Transforms.h"
#include "framework/game/time/TimedCallbacks.h"
#include "game/progress/chapters/ChapterSystem.h"
#include "ui/screens/map/ChapterLabels.h"

using namespace engine;

namespace {

constexpr float LabelLift = 0.7f;
constexpr float ScrollTime = 0.5f;

}  // namespace

void ChapterMapCtrl::OnWake() {
  held_.Listen<UIUpdateEvent>([this](const UIUpdateEvent& event) {
    if (event.type == UIEventType::iChapterSelected) SetPos();
  });
  Init();
}

// The lists of anchors, label heights and lines each need an entry for every chapter, since at
// throws on a shorter one.
void ChapterMapCtrl::Init() {
  const ChapterSystem& system = ChapterSystem::Instance();
  // Compared by content; any value other than "normal" gives the hard chapters.
  const auto chapters = chapterDifficulty == s_normal ? system.GetChapterNormalData() : system.GetChapterHardData();
  for (int idx = 0; const auto& [id, chapter] : chapters) {
    const Ref<Transform> anchor = chapterNodePos.at(idx);
    const Ref<ChapterNode> node = ChapterNode::Place(id, system.GetFirstUnlockChapterId(), anchor);
    const Ref<ChapterNodeInfo> label = Instantiate(nodeInfoPrefab, anchor);
    // A configured height of 1.0 puts the label at 1.7.
    ExtensionMethods::SetPositionY(label->GetTransform(), chapterInfoUIYOffset.at(idx) + LabelLift);
    // Init comes before the calls below: Set and IsUnLock both work from the chapter id that it
    // stores.
    node->Init(id, idx, chapter, label);
    node->Set();
    label->Set(idx, chapter->chapterNum, chapter->currentCompleteLevel, chapter->levelLength, node->IsUnLock());
    // The index moves on only here, after the anchor, height, node, label and line of this chapter
    // have all used the same value.
    SetLine(id, idx++);
    MapChapterIdToNode.Set(id, node);
  }
}

void ChapterMapCtrl::SetLine(int chapId, int lineIdx) {
  const StaticChapterConfig& materials = StaticDataUtils::Instance()->GameBaseData->chapterConfig;
  const bool isComplete = ChapterSystem::Instance().IsChapterComplete(chapId);
  ChapterMaps::Paint(*lines.at(lineIdx), isComplete ? materials.chapterComplteLineMat : materials.chapterNormalLineMat);
}

void ChapterMapCtrl::SetPos() {
  const int id = ChapterSystem::Instance().currentChapterIdMain(), idx = GetChapIdxById(id);
  const float z = scrollPosOnSelectedChapter.at(idx).z;
  Log::Info("当前选中{0}  {1}  {2}", id, idx, z);
  ScrollToPosZ(z);
}

int ChapterMapCtrl::GetChapIdxById(int id) const {
  const Ref<ChapterNode> node = MapChapterIdToNode.ValueOr(id);
  // An index of 0 is a real node here, so a missing one can't be reported by a number and throws
  // instead.
  return node ? node->Idx : throw std::out_of_range(Format("MapChapterIdToNode不存在{0}对应 ID", id));
}

void ChapterMapCtrl::ScrollToPosZ(float posz) { Tweens::MoveZ(GetTransform(), posz, ScrollTime); }

void ChapterMapCtrl::ShowUnlockChapter() {
  ShowUnlockChapterForce(ChapterSystem::Instance().GetFirstUnlockChapterId());
}

void ChapterMapCtrl::ShowUnlockChapterForce(int chapterId) {
  const Ref<ChapterNode> node = MapChapterIdToNode.ValueOr(chapterId);
  if (!node) return;
  ScrollToPosZ(listChapterUnlockZPos.at(node->Idx));
  // The delay equals ScrollTime, half a second, so the unlocking starts about when the map
  // arrives.
  GameHelper::Wait(ChapterMaps::UnlockDelay, On<&ChapterNode::ShowUnlock>(node.Get()));
}

DESCRIBE(ChapterMapCtrl) {
  using T = ChapterMapCtrl;
  type.Inherits<Component>()
      .Fields<&T::chapterDifficulty, &T::chapterNodePos, &T::lines, &T::nodeInfoPrefab, &T::chapterInfoUIYOffset,
              &T::listChapterUnlockZPos, &T::scrollPosOnSelectedChapter>()
      .State<&T::MapChapterIdToNode>()
      .Methods<&T::Init, &T::SetLine, &T::SetPos, &T::GetChapIdxById, &T::ScrollToPosZ, &T::ShowUnlockChapter,
               &T::ShowUnlockChapterForce>();
}
