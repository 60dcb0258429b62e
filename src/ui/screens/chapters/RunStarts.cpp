#include "ui/screens/chapters/RunStarts.h"

#include "engine/base/types/Describe.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/text/Label.h"
#include "framework/game/account/PlayerModel.h"
#include "game/progress/RecordView.h"
#include "game/progress/chapters/ChapterSystem.h"
#include "net/game/messages/player/PlayerInfo.h"
#include "ui/framework/tween/ExitObj.h"
#include "ui/widgets/popups/Windows.h"

using namespace engine;

namespace {

const Internet::Data::ChapterState& RunState() { return OrEmpty(OrEmpty(PlayerModel::ServerRecord()).ChapterState); }

// 0 without a run that can go on.
int UnfinishedChapter() {
  const int chapter = RunState().CurrentChapterId;
  const bool isKnown = ChapterSystem::MapChapterIdToData.Contains(chapter);
  return isKnown && RunState().CurrentLevelIdx > 0 && !ChapterSystem::Instance().HasLostRun() ? chapter : 0;
}

bool IsNightmare(int chapterId) {
  const auto challenge = ChapterSystem::MapChapterIdToData.At(chapterId)->challengeDetailResData;
  return challenge && challenge->type == ChallengeInstanceType::NightmareBoss;
}

std::string NameOf(int chapterId) {
  const ChapterResData& chapter = *ChapterSystem::MapChapterIdToData.At(chapterId);
  return chapter.challengeDetailResData ? chapter.challengeDetailResData->Name : chapter.chapterName;
}

bool IsFilled(const SceneObject& price) {
  return !price.GetComponentInChildren<Label>(Inactive::Include)->GetText().empty();
}

}  // namespace

void StartWords::Show(const Ref<Button>& start, int chapterId) {
  const Ref<StartWords> words = start ? start->GetComponent<StartWords>() : nullptr;
  if (!words) return;
  if (words->usual_.empty()) words->usual_ = words->Text->GetText();
  const bool goesOn = chapterId == UnfinishedChapter();
  words->Text->SetText(goesOn ? Format("继续 · 房间{0}", RunState().CurrentLevelIdx) : words->usual_);
  if (words->Price) words->Price->SetActive(!goesOn && IsFilled(*words->Price));
}

void EndOfRunQuestion::AskBefore(int chapterId, Callback<> start) {
  const int unfinished = UnfinishedChapter();
  const Ref<EndOfRunQuestion> question = Scenes::FindFirst<EndOfRunQuestion>(Inactive::Include);
  const bool goesOn = unfinished == chapterId || (chapterId == Nightmare && unfinished != 0 && IsNightmare(unfinished));
  if (!question || unfinished == 0 || goesOn) return start();
  question->Ask(unfinished, std::move(start));
}

void EndOfRunQuestion::Ask(int unfinished, Callback<> start) const {
  const Ref<WindowView> window = GetComponent<WindowView>();
  window->Set(
      Format("{0}\n房间{1}的战斗还没有结束。\n开始新的战斗会放弃它。", NameOf(unfinished), RunState().CurrentLevelIdx));
  window->onClick.Clear();
  window->onClick.Add([window, start](bool agreed) {
    ExtensionMethods::ExitObj(window->Owner());
    if (agreed) start();
  });
  window->Owner().SetActive(true);
}

DESCRIBE(StartWords) { type.Inherits<Component>().Fields<&StartWords::Text, &StartWords::Price>(); }
DESCRIBE(EndOfRunQuestion) { type.Inherits<Component>(); }
