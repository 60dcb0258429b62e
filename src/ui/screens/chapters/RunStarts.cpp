#include "ui/screens/chapters/RunStarts.h"

#include "engine/base/types/Describe.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/text/Label.h"
#include "framework/core/events/UIUpdateEvent.h"
#include "framework/game/account/PlayerModel.h"
#include "game/progress/RecordView.h"
#include "game/progress/chapters/ChapterSystem.h"
#include "net/game/messages/player/PlayerInfo.h"
#include "ui/framework/tween/ExitObj.h"
#include "ui/widgets/popups/Windows.h"

using namespace engine;

namespace {

const Internet::Data::ChapterState& RunState() { return OrEmpty(OrEmpty(PlayerModel::ServerRecord()).ChapterState); }

bool IsNightmare(int chapterId) {
  const auto challenge = ChapterSystem::MapChapterIdToData.At(chapterId)->challengeDetailResData;
  return challenge && challenge->type == ChallengeInstanceType::NightmareBoss;
}

// So the hub's start goes on with it. A challenge has a start of its own.
void PickInHub(int chapterId) {
  if (!ChapterSystem::GetChapterByIndexType(chapterId, ChapterType::Main)) return;
  ChapterSystem::Instance().SetCurrentChapterId(chapterId);
  EventManager::QueueEvent(UIUpdateEvent(UIEventType::iChapterSelected));
}

bool IsFilled(const SceneObject& price) {
  return !price.GetComponentInChildren<Label>(Inactive::Include)->GetText().empty();
}

}  // namespace

void StartWords::Show(const Ref<Button>& start, int chapterId) {
  const Ref<StartWords> words = start ? start->GetComponent<StartWords>() : nullptr;
  if (!words) return;
  if (words->usual_.empty()) words->usual_ = words->Text->GetText();
  words->chapter_ = chapterId;
  words->Write();
  words->wired_.Listen(On<&StartWords::OnUpdate>(words.Get()));
}

void StartWords::Write() const {
  const bool goesOn = chapter_ == ChapterSystem::Instance().UnfinishedChapter();
  Text->SetText(goesOn ? Format("继续 · 房间{0}", RunState().CurrentLevelIdx) : usual_);
  if (Price) Price->SetActive(!goesOn && IsFilled(*Price));
}

// A run that is just beginning leaves its button's words alone.
void StartWords::OnUpdate(const UIUpdateEvent& event) {
  const bool isOfRuns = event.type == UIEventType::OnChapterStateUpdate || event.type == UIEventType::OnBattleClear;
  if (isOfRuns && GetComponent<Button>()->Interactable()) Write();
}

void EndOfRunQuestion::AskBefore(int chapterId, Callback<> start) {
  const int unfinished = ChapterSystem::Instance().UnfinishedChapter();
  const Ref<EndOfRunQuestion> question = Scenes::FindFirst<EndOfRunQuestion>(Inactive::Include);
  const bool goesOn = unfinished == chapterId || (chapterId == Nightmare && unfinished != 0 && IsNightmare(unfinished));
  if (!question || unfinished == 0 || goesOn) return start();
  question->Ask(unfinished, std::move(start));
}

void EndOfRunQuestion::Ask(int unfinished, Callback<> start) const {
  const Ref<WindowView> window = GetComponent<WindowView>();
  const std::string name = ChapterSystem::MapChapterIdToData.At(unfinished)->ShownName();
  window->Set(Format("{0}\n房间{1}的战斗还没有结束。\n开始新的战斗会放弃它。", name, RunState().CurrentLevelIdx));
  window->onClick.Clear();
  window->onClick.Add([window, unfinished, start](bool agreed) {
    ExtensionMethods::ExitObj(window->Owner());
    agreed ? start() : PickInHub(unfinished);
  });
  window->Owner().SetActive(true);
}

DESCRIBE(StartWords) { type.Inherits<Component>().Fields<&StartWords::Text, &StartWords::Price>(); }
DESCRIBE(EndOfRunQuestion) { type.Inherits<Component>(); }
