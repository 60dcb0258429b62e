/*
 * Fills and shows the two kinds of chapter label. On the scrolling map, a label looks up its
 * chapter by id, wires its own button and turns a tap into a queued ChapterNodeClickedEvent; Show
 * and Hide both stop running tweens before they change it. On the fixed map, the caller passes in
 * the chapter's values, and the label takes its colours and background sprite from the static UI
 * data.
 */
#include "ui/screens/map/ChapterLabels.h"

#include "data/config/GameBaseData.h"
#include "data/config/StaticDataUtils.h"
#include "engine/base/types/Describe.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/pointer/PointerRaycaster.h"
#include "engine/ui/text/Label.h"
#include "framework/core/events/ScreenEvents.h"
#include "game/progress/chapters/ChapterSystem.h"
#include "ui/framework/screen/HudHelper.h"
#include "ui/framework/tween/ExitObj.h"

using namespace engine;
using Widgets::SetActive;
using Widgets::SetText;

namespace {

// Greys a leading zero: 5 becomes a grey 0 and a plain 5, 12 stays as it is, and 0 gives a grey 0
// before a plain one.
std::string WithGreyZero(int number) {
  const std::string digits = Format("{0:00}", number);
  return digits.starts_with('0') ? Format("<color=#999DB3>{0}</color>{1}", digits.substr(0, 1), digits.substr(1))
                                 : digits;
}

const UIStaticChapterData& Looks() { return StaticDataUtils::Instance()->GameBaseData->UIStaticData.chapterData; }

}  // namespace

void ChapterNodeInfoNew::OnWake() {
  held_.Listen<OnSetChapterNodeRayCast>([rayCast = GetComponent<PointerRaycaster>()](const auto& event) {
    if (rayCast) rayCast->SetEnabled(event.canClick);
  });
  Hide();
}

void ChapterNodeInfoNew::Set(int ChapterId, int idx) {
  const Shared<ChapterResData> chapter = ChapterSystem::MapChapterIdToData.ValueOr(ChapterId);
  if (!chapter) return;
  chapterId = ChapterId;
  // Released first, so that a label set a second time doesn't keep its former click handler.
  click_.Release();
  click_.OnClick(Btn_Click, [ChapterId] {
    // Checked at the tap and not when the label is set, so a chapter unlocked in between answers
    // without another Set.
    if (ChapterSystem::Instance().IsChapterUnLocked(ChapterId))
      EventManager::QueueEvent(ChapterNodeClickedEvent(ChapterId));
  });
  // The counter steps along with the tags: difficulty 2 turns on the second tag and turns off the
  // others.
  for (int difficulty = 1; const Ref<SceneObject>& tag : Tags_ChapterType)
    SetActive(tag, difficulty++ == chapter->difficulty);
  SetText(Text_ChapterName, Format("{0:00}.{1}", idx, chapter->chapterName));
  SetText(Text_ChapterId, WithGreyZero(chapter->currentCompleteLevel));
  SetText(Text_ChapterLevel, Format("/{0}", chapter->levelLength));
  // A chapter without levels divides by 1 instead of 0. With 5 of 20 levels done, a quarter is
  // filled.
  Img_ChapterProgress->SetFillAmount(static_cast<float>(chapter->currentCompleteLevel) /
                                     static_cast<float>(std::max(chapter->levelLength, 1)));
}

void ChapterNodeInfoNew::Show() {
  // A tween left running on the label could overwrite the alpha that is set next.
  KillTweens();
  Owner().GetOrAddComponent<CanvasGroup>()->SetAlpha(0);
  Owner().SetActive(true);
}

void ChapterNodeInfoNew::Hide() {
  KillTweens();
  ExtensionMethods::ExitObj(Owner());
}

void ChapterNodeInfoNew::KillTweens() {
  Tweens::Kill(GetTransform());
  // The group may not exist yet: OnWake hides the label before any Show has added one.
  if (const Ref<CanvasGroup> group = GetComponent<CanvasGroup>()) Tweens::Kill(group);
}

void ChapterNodeInfo::Set(const std::string& chapNum, int cur, int legth) {
  SetText(chapterIdx, chapNum);
  SetText(chapterPro, UIDataHelper::GetChapterCount(cur, legth));
}

void ChapterNodeInfo::Set(int idx, const std::string& chapterNum, int curLevel, int levelCount, bool bUnlocked) {
  Set(chapterNum, curLevel, levelCount);
  // The first chapter, idx 0, reads 01.
  SetText(textChapterNum, Format("{0:00}", idx + 1));
  SetActive(starNode, false);
  Light(bUnlocked);
  for (const Ref<Label>& text : {chapterIdx, textChapterNum})
    text->SetColor(bUnlocked ? Looks().chapterTextSelectedColor : Looks().chapterTextUnselectedColor);
  Owner().SetActive(bUnlocked);
}

void ChapterNodeInfo::SetSelect(bool isSelect) {
  Light(isSelect);
  SetActive(chapterPro, isSelect);
}

// Set lights the background for an unlocked chapter and SetSelect for a selected one. Both write
// the same sprite, so the later call decides.
void ChapterNodeInfo::Light(bool lit) {
  Widgets::SetSprite(chapterBg, lit ? Looks().chapterBgOnImage : Looks().chapterBgOffImage);
}

DESCRIBE(ChapterNodeInfoNew) {
  using T = ChapterNodeInfoNew;
  type.Inherits<Component>()
      .Fields<&T::Text_ChapterName, &T::Text_ChapterLevel, &T::Text_ChapterId, &T::Img_ChapterProgress,
              &T::Tags_ChapterType, &T::Btn_Click>()
      .State<&T::chapterId>()
      .Methods<&T::Set, &T::Show, &T::Hide>();
}

DESCRIBE(ChapterNodeInfo) {
  using T = ChapterNodeInfo;
  type.Inherits<Component>()
      .Fields<&T::chapterIdx, &T::chapterPro, &T::textChapterNum, &T::chapterBg, &T::starNode>()
      .Methods<Overload<void(const std::string&, int, int)>(&T::Set),
               Overload<void(int, const std::string&, int, int, bool)>(&T::Set), &T::SetSelect>();
}
