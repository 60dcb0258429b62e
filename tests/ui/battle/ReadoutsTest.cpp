#include "battle/actors/gauges/PopupStateSystem.h"
#include "engine/base/text/Text.h"
#include "engine/render/cameras/Camera.h"
#include "engine/render/textures/Sprite.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/layout/LineLayout.h"
#include "framework/core/events/battle/FlowEvents.h"
#include "game/progress/chapters/ChapterSystem.h"
#include "ui/battle/HudTest.h"
#include "ui/battle/readouts/LevelProcess.h"
#include "ui/battle/readouts/PopTextEffects.h"
#include "ui/battle/readouts/PopTextParts.h"
#include "ui/battle/readouts/PopupTextSystem.h"
#include "ui/battle/readouts/UIHpBarCtrl.h"

using namespace engine;
using testing::AllOf, testing::ElementsAre, testing::Gt, testing::IsEmpty, testing::Lt;

namespace {

class Readouts : public HudTest {
 protected:
  // "Pink 30": the font and the digits of the row at or below `top`. A sign reads "s".
  static std::string Read(const Component& top) {
    std::string font, digits;
    for (const Ref<Image>& image : top.GetComponentInChildren<HorizontalLayout>()->GetComponentsInChildren<Image>()) {
      const std::vector<std::string> words = Text::Split(image->GetSprite()->Name, "_");
      font = words[words.size() - 2];
      digits += words.back().front();
    }
    return font + ' ' + digits;
  }
  static std::vector<Ref<PopTextAniFont>> Pops() {
    return PopupStateSystem::FindRoot()->GetComponentsInChildren<PopTextAniFont>();
  }
  static std::vector<std::string> PopTexts() {
    std::vector<std::string> texts;
    for (const auto& pop : Pops()) texts.push_back(Read(*pop));
    return texts;
  }
  static void Hit(Ref<Actor> actor, int damage) { Send(ShieldDamageEvent(actor, 0, damage, DamgeType::Default)); }

  // From the top: "bar kind, row x length", then the nodes' kinds, then the label and its place.
  static std::string Column() {
    std::string text;
    for (const Ref<Transform>& part : Scenes::FindFirst<LevelProcess>()->GetTransform().Children()) {
      const Vector3 at = part->LocalPosition();
      if (const auto bar = part->GetComponent<LevelProcessBar>()) {
        const Ref<Sprite> shown = bar->imageBar->GetSprite();
        const char* kind = shown == bar->spBarFront ? "ahead" : shown == bar->spBarCurrent ? "next" : "behind";
        text += Format("{0} {1}x{2}, ", kind, RoundHalfUp(-at.y / 100), part->LocalScale().y);
      } else if (const auto node = part->GetComponent<LevelProcessLevel>()) {
        const Ref<Sprite> kinds[] = {node->spLevelPassed, node->spLevelCurrent, node->spLevelNormal, node->spLevelBoss};
        text += "-*nB?"[std::ranges::find(kinds, node->imageLevel->GetSprite()) - kinds];
      } else {
        text += Format(" {0} at {1},{2}", part->GetComponent<Label>()->GetText(), RoundHalfUp(at.x), RoundHalfUp(at.y));
      }
    }
    return text;
  }
};

TEST_F(Readouts, TheBossBarComesWithTheFirstHitAndLeavesWithTheBoss) {
  const UIHpBarCtrl& bar = *View().bossBar->GetComponent<UIHpBarCtrl>();
  const CanvasGroup& level = *View().level->GetComponent<CanvasGroup>();
  for (const bool isKilledByAHit : {true, false}) {
    const Ref<AIActor> boss = PlaceMonster({0, 0, 12}, Warden);
    boss->Property.MaxHP = boss->BattleProperty.HP = 1000;
    Step(2);
    EXPECT_FALSE(IsShown(bar));
    boss->SetHp(750);
    Advance(0.4f);
    boss->SetHp(250);
    Step(3);
    ASSERT_TRUE(IsShown(bar));
    EXPECT_EQ(Read(bar), "WhiteHp 250");
    EXPECT_EQ(bar.hpBar->FillAmount(), 0.25f);
    EXPECT_THAT(bar.hpChangeBar->FillAmount(), AllOf(Gt(0.3f), Lt(0.75f)));
    Advance(0.3f);
    EXPECT_EQ(level.Alpha(), 0) << "it shows through the bar";

    isKilledByAHit ? boss->DirectDamage(5000, {}, Mecha().ID, AttackType{}, "") : boss->SetHp(0);
    Advance(0.5f);
    EXPECT_FALSE(boss);
    EXPECT_FALSE(IsShown(bar));
    EXPECT_EQ(level.Alpha(), 1);
  }
}

TEST_F(Readouts, ABarRoundsHalvesToEvenAndNeverDividesByZero) {
  UIHpBarCtrl& bar = *View().bossBar->GetComponent<UIHpBarCtrl>();
  for (const auto& [hp, text] : {std::pair{0.4f, "WhiteHp 0"}, {2.5f, "WhiteHp 2"}, {-13.5f, "WhiteHp s14"}}) {
    bar.UpdateHp(hp, 0);
    Step();
    EXPECT_EQ(Read(bar), text);
    EXPECT_EQ(bar.hpBar->FillAmount(), 0);
  }
  bar.SetType(HpBarType::Enemy);
  bar.UpdateHp(50, 50);
  EXPECT_FALSE(IsShown(bar));
}

TEST_F(Readouts, AShieldAboveTheMaximumTakesTheOtherPictures) {
  UIHpBarCtrl& bar = *View().bossBar->GetComponent<UIHpBarCtrl>();
  bar.wholeShieldBar = SceneObject::Create("Shield", bar.GetTransform());
  bar.shieldBar = bar.wholeShieldBar->AddComponent<Image>();
  bar.blue2Sprite = bar.hpBar->GetSprite();
  bar.blue4Sprite = View().pause->GetComponent<Image>()->GetSprite();
  bar.UpdateHp(80, 100);
  bar.UpdateShield(40);
  EXPECT_EQ(bar.shieldBar->GetSprite(), bar.blue2Sprite);
  EXPECT_FLOAT_EQ(bar.shieldBar->FillAmount(), 0.4f);
  bar.UpdateShield(150);
  EXPECT_EQ(bar.shieldBar->GetSprite(), bar.blue4Sprite);
  bar.UpdateShield(0);
  EXPECT_FALSE(bar.wholeShieldBar->ActiveSelf());
  EXPECT_EQ(bar.currentShieldValue, 150);
}

TEST_F(Readouts, TheColumnShowsTheRoomsPageAndThenTheWayToTheNextBoss) {
  std::vector<LevelOrderResData>& rooms = *ChapterSystem::Instance().curChapter()->levelOrderData;
  rooms.resize(13, rooms.back());
  rooms[5].levelType = LevelType::Boss;
  const std::tuple<int, const char*, const char*> cases[] = {
      {3, "ahead 0x6, next 6x1, behind 7x2, nnnnnBn*-- 3/12 at -50,-700", "ahead 0x1, next 1x1, Bn* 3/12 at 0,-280"},
      {5, "ahead 0x4, next 4x1, behind 5x4, nnnnn*---- 5/12 at -50,-500", "* 5/12 at 0,-80"},
      {10, "behind 0x9, *--------- 10/12 at -50,0", "ahead 0x1, next 1x1, nn* 10/12 at 0,-280"},
      {11, "next 0x1, n* 11/12 at -50,-100", "next 0x1, n* 11/12 at 0,-180"},
      {12, "behind 0x1, *- 12/12 at -50,0", "* 12/12 at 0,-80"}};
  for (const auto& [room, page, way] : cases) {
    Battle().CurRoundNum = room;
    Send(EnterRoomEvent());
    Advance(1.3f);
    EXPECT_EQ(Column(), page);
    Advance(0.3f);
    EXPECT_EQ(Column(), way);
  }
}

TEST_F(Readouts, EachKindOfHitHasItsNumber) {
  const Ref<Actor> monster = Dummy({0, 0, 9}), player = &Mecha();
  const std::pair<ShieldDamageEvent, std::vector<std::string>> cases[] = {
      {{monster, 0, 118, DamgeType::Default}, {"White 118"}},
      {{monster, 9, 0, DamgeType::Default}, {}},
      {{monster, 0, 236, DamgeType::Crit}, {"Yellow 236"}},
      {{monster, 9, 0, DamgeType::Crit}, {" "}},
      {{player, 20, 30, DamgeType::Crit}, {"Pink 30", "Blue1 20"}}};
  for (const auto& [event, texts] : cases) {
    Send(event);
    EXPECT_EQ(PopTexts(), texts);
    Advance(1.6f);
    EXPECT_THAT(Pops(), IsEmpty());
  }
  Send(ActorHpChangeOriginEvent(13.5f, 10.2f, monster, false));
  EXPECT_THAT(PopTexts(), ElementsAre("Green s4"));
}

TEST_F(Readouts, ANumberCutsOnlyItsOwnActorsLastOneAndEndsWithItsRoom) {
  const Ref<Actor> first = Dummy({-2, 0, 9}), second = Dummy({2, 0, 9});
  Hit(first, 1);
  const Ref<PopTextAniFont> reused = Pops().front();
  Advance(1);
  EXPECT_TRUE(Scenes::FindFirst<PopupTextSystem>()->_PTE_Enemy->MapActorToLastobj.empty());

  Hit(second, 2);
  Hit(first, 3);
  ASSERT_EQ(Pops().front(), reused);
  EXPECT_TRUE(reused->IsStage());
  Hit(second, 4);
  EXPECT_FALSE(reused->IsStage());
  EXPECT_TRUE(Pops()[1]->IsStage());
  EXPECT_LT(reused->GetComponentInChildren<Canvas>()->SortingOrder,
            Pops()[2]->GetComponentInChildren<Canvas>()->SortingOrder);

  Send(ShieldDamageEvent(&Mecha(), 20, 0, DamgeType::Default));
  Send(EnterRoomEvent());
  Hit(second, 5);
  EXPECT_THAT(PopTexts(), ElementsAre("White 5"));
  EXPECT_TRUE(Pops()[0]->IsStage());
  Battle().BattleClear();
  Advance(1);
  EXPECT_THAT(Pops(), IsEmpty());
}

TEST_F(Readouts, ANumberForAnActorOffTheScreenStaysInsideItsEdge) {
  const Camera& camera = *Camera::Main();
  const Vector2 screen = camera.PixelRect().Size();
  PopTextAniFont& pop = *SceneObject::Create("Pop")->AddComponent<PopTextAniFont>();
  const std::tuple<Vector2, Vector2, bool> cases[] = {{{-0.2f, 0.5f}, {100, screen.y / 2}, true},
                                                      {{1.2f, 1.1f}, {screen.x - 100, screen.y - 100}, true},
                                                      {{1.2f, -0.1f}, {screen.x - 100, 100}, false},
                                                      {{0.5f, 1.1f}, {screen.x / 2, screen.y - 100}, true},
                                                      {{0.5f, -0.1f}, {screen.x / 2, 100}, false}};
  for (const auto& [seen, pixel, isOut] : cases) {
    const Vector3 start = pop.OffsetStartPos(camera.ViewportToWorldPoint({seen.x, seen.y, 37}));
    EXPECT_THAT(camera.WorldToScreenPoint(start), IsNear({pixel.x, pixel.y, 14}, 0.1f));
    EXPECT_EQ(pop.p_IsOutOfBound, isOut);
  }

  // The pinned number is no larger than one on the screen.
  const Ref<Actor> monster = Dummy({-12, 0, 12});
  Hit(monster, 118);
  const Vector3 place = Pops().front()->GetTransform().Position();
  EXPECT_NEAR(camera.WorldToScreenPoint(place).x, 100, 1);
  EXPECT_NEAR(camera.WorldToScreenPoint(place).z, camera.WorldToScreenPoint(monster->GetTransform().Position()).z, 1);
}

}  // namespace
