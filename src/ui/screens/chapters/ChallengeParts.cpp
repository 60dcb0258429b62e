#include "ui/screens/chapters/ChallengeParts.h"

#include "data/helpers/TimeHelper.h"
#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"
#include "engine/ui/text/Label.h"
#include "framework/game/time/TimerUpdate.h"
#include "game/progress/RecordView.h"
#include "game/progress/chapters/ChapterSystem.h"
#include "game/progress/reddots/StateCodeUpdateSystem.h"
#include "net/game/messages/player/PlayerInfo.h"
#include "ui/framework/tween/UIDotweenEditor.h"
#include "ui/widgets/items/Countdown.h"

using namespace engine;

namespace {

std::optional<std::vector<int>> LitInstances(const Shared<IRedDotNotification>& notification) {
  const Optional<Args> body = notification ? notification->Body() : std::nullopt;
  return body && !body->empty() ? body->front().TryAs<std::vector<int>>() : std::nullopt;
}

}  // namespace

void WeeklyCountdown::RunIn(const Ref<Label>& label) {
  if (Widgets::IsSet(label)) label->Owner().GetOrAddComponent<WeeklyCountdown>();
}

void WeeklyCountdown::OnEnable() {
  const Ref<Label> label = GetComponent<Label>();
  const Callback<TimeSpan> show(
      this, [label](TimeSpan left) { label->SetText(GameHelper::TimeHelper.GetFormatTimeSpanStr(left, "d@h@m")); });
  const auto left = std::chrono::floor<std::chrono::seconds>(Countdown::ToNextWeek());
  const int64_t end = GameHelper::TimeHelper.GetCurrentTimeSpan() + left.count();
  show(left);
  CurDeclineMapIndex = TimerUpdate::Instance()->AddDecline(TimerUpdate::Unbounded, end, 1, true, show);
}

void WeeklyCountdown::OnDisable() {
  if (const Ref<TimerUpdate> timers = TimerUpdate::Existing()) timers->RemoveDecline(CurDeclineMapIndex);
}

void ChallengeCardView::ShowDotOf(const std::string& path, std::function<bool(int)> isOwn) {
  const RedPointSystem::OnPointNumChange show(
      this, [this, isOwn](Shared<RedPointNode> node, Shared<IRedDotNotification> notification) {
        if (node->pointNum == 0) return Widgets::SetActive(RedDot, false);  // an unlit node names no instances
        const auto ids = LitInstances(notification);
        if (!ids || !RedDot)
          return Log::Info("【红点刷新打印】 ：  当前注册的红点{0}中传递的消息Body为空！", node->NodeName());
        RedDot->SetActive(std::ranges::any_of(*ids, isOwn));
      });
  dot_.Release();
  RedPointSystem::Instance()->SetRedPointNodeCallBack(path, show);
  dot_.OnRelease([path, show] {
    if (const Ref<RedPointSystem> tree = RedPointSystem::Existing()) tree->RemoveRedPointNodeCallBack(path, show);
  });
}

void ChallengeCardView::RemoveRedDotInvokeCall() {
  HudView::RemoveRedDotInvokeCall();
  dot_.Release();
}

void ChallengeCardView::StateCodeUpdate() { Challenges::UpdateStateCodes(); }

void ChallengeCardView::SlideIn(SceneObject& object) const {
  for (const Ref<UIDotweenEditor>& editor : object.GetComponents<UIDotweenEditor>())
    editor->SetEnabled(editor->EditorName == (CardIndex % 2 == 1 ? "left" : "right"));
}

std::string Challenges::GetCurTimeLimit(const std::string& timeValue) {
  static constexpr const char* Days[] = {"日", "一", "二", "三", "四", "五", "六"};
  std::string text;
  for (bool isFirst = true; const std::string& day : Text::Split(timeValue, "|")) {
    if (!std::exchange(isFirst, false)) text += "、";
    if (day.size() == 1 && day[0] >= '0' && day[0] <= '6') text += Days[day[0] - '0'];
  }
  return text;
}

std::string Challenges::OpeningDays(const std::string& timeValue) {
  return "开放时间:星期" + GetCurTimeLimit(timeValue);
}

std::string Challenges::ChapterNeeded(const ChapterResData& challenge) {
  for (const int id : challenge.unlockChapterId) {
    const auto chapter = ChapterSystem::GetChapterByIndexType(id, ChapterType::Main);
    if (chapter && !ChapterSystem::Instance().IsChapterComplete(id)) return "请先通过" + chapter->chapterNum;
  }
  return "";
}

std::string Challenges::ChapterNeeded(int groupId) {
  for (const auto& [id, chapter] : ChapterSystem::MapChapterIdToData) {
    const auto& instance = chapter->challengeDetailResData;
    if (instance && instance->GroupId == groupId) return ChapterNeeded(*chapter);
  }
  return "";
}

void Challenges::UpdateStateCodes() {
  StateCodeUpdateSystem::UpdateChallengeAccessable();
  StateCodeUpdateSystem::UpdateChallengeEndlessRewardLevelAvailable();
}

DESCRIBE(WeeklyCountdown) { type.Inherits<Component>(); }

DESCRIBE(ChallengeCardView) {
  type.Inherits<HudView>().Fields<&ChallengeCardView::RedDot>().State<&ChallengeCardView::CardIndex>();
}
