#include "ui/screens/chapters/RewardTrack.h"

#include "engine/tween/TransformTweens.h"
#include "engine/ui/controls/ScrollView.h"
#include "game/progress/RecordView.h"
#include "net/game/messages/player/CommonMessages.h"
#include "net/game/messages/player/PlayerInfo.h"
#include "ui/widgets/items/UIRewardView.h"

using namespace engine;
using namespace Internet::Data;

namespace {

constexpr float ScrollTime = 0.25f, UsualElasticity = 0.1f;

const ChapterState& State() { return OrEmpty(RecordView::Current()->ChapterState); }

}  // namespace

int RewardTrack::Progress(int chapterId) { return OrEmpty(State().ChapterProgress).ValueOr(chapterId); }

bool RewardTrack::IsClaimed(int chapterId, int levelIdx) {
  return OrEmpty(OrEmpty(OrEmpty(State().ChapterRewardLevelNode).ValueOr(chapterId)).Map).ValueOr(levelIdx, true);
}

NetworkEvent RewardTrack::Claim(int chapterId, int levelIdx, bool all, Callback<> redraw, Ref<UIRewardView> view) {
  return NetworkEvent::RequestChapterReward(chapterId, levelIdx, all, [redraw, view](Shared<ItemAddInfo> gains) {
    redraw();
    if (view) view->Show(gains);
  });
}

void RewardTrack::ScrollToRow(Ref<ScrollView> scroll, int row) {
  RectTransform& content = *scroll->Content;
  std::vector<Ref<Transform>> rows = content.GetTransform().Children();
  std::erase_if(rows, [](const Ref<Transform>& child) { return !child->Owner().ActiveSelf(); });
  if (row >= std::ssize(rows)) return;

  // The content hangs from the window's top, so a row's depth is its distance below the content's pivot.
  const float window = scroll->GetRectTransform().Size().y, depth = -rows[row]->LocalPosition().y;
  const float offset = std::clamp(depth - window / 2, 0.0f, std::max(content.Size().y - window, 0.0f));
  scroll->StopMovement();
  scroll->Elasticity = 0;
  Tweens::Kill(content.GetTransform());
  Tweens::LocalMoveY(content.GetTransform(), content.AnchorPoint().y + offset, ScrollTime).OnComplete([scroll] {
    scroll->Elasticity = UsualElasticity;
  });
}
