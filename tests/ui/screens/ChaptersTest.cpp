#include "data/config/GameBaseData.h"
#include "data/config/StaticDataUtils.h"
#include "data/design/dungeons/WeaponDungeonTables.h"
#include "engine/assets/Assets.h"
#include "engine/assets/NamedParts.h"
#include "engine/render/cameras/Camera.h"
#include "engine/scene/Instantiate.h"
#include "engine/ui/controls/ScrollView.h"
#include "engine/ui/controls/Slider.h"
#include "engine/ui/controls/Toggle.h"
#include "engine/ui/controls/entry/Dropdown.h"
#include "engine/ui/graphics/Image.h"
#include "framework/core/events/ConnectionEvents.h"
#include "framework/core/events/UIUpdateEvent.h"
#include "framework/game/account/PlayerModel.h"
#include "framework/game/account/PlayerPrefsMgr.h"
#include "framework/game/config/DeveloperConfig.h"
#include "game/progress/chapters/ChapterSystem.h"
#include "game/progress/equipment/EquipSystem.h"
#include "net/game/connection/Client.h"
#include "support/Layouts.h"
#include "ui/battle/BuffCells.h"
#include "ui/framework/screen/Notices.h"
#include "ui/screens/HomeTest.h"
#include "ui/screens/chapters/ChapterWidgets.h"
#include "ui/screens/chapters/RunStarts.h"
#include "ui/screens/chapters/UIChallengeGroupView.h"
#include "ui/screens/chapters/UIChallengeView.h"
#include "ui/screens/chapters/UIChapterRewardPageView.h"
#include "ui/screens/chapters/UIChapterView.h"
#include "ui/screens/endless/EndlessBonusRows.h"
#include "ui/screens/endless/EndlessBounsPage.h"
#include "ui/screens/endless/EndlessSavePage.h"
#include "ui/screens/endless/EndlessView.h"
#include "ui/screens/hub/MainCamCtrl.h"
#include "ui/screens/map/ChapterLabels.h"
#include "ui/screens/map/ChapterMapCtrl.h"
#include "ui/screens/map/ChapterScrollMGR.h"
#include "ui/screens/map/DragableObj.h"
#include "ui/widgets/popups/Windows.h"

using namespace engine;
using testing::AllOf, testing::AnyOf, testing::ElementsAre, testing::Gt, testing::HasSubstr, testing::IsEmpty,
    testing::Lt, testing::Not, testing::SizeIs;
using namespace Internet::Data;

namespace {

constexpr int First = 1101, Second = 1102, Hard = 2101, Puzzle = 3001, Endless = 4001, Nightmare = 5001;

class ChaptersTest : public HomeTest {
 protected:
  static ChapterSystem& Chapters() { return ChapterSystem::Instance(); }
  static ChapterScrollMGR& Map() { return *ChapterScrollMGR::Instance(); }
  static Ref<ChapterNode> Node(int id) { return Map().MapChapterIdToNode->At(id); }
  static Vector2 PixelOf(int id) {
    const Vector3 pixel = Camera::Main()->WorldToScreenPoint(Node(id)->GetTransform().Position());
    return {pixel.x, pixel.y};
  }
  static float MapZ() { return Map().GetTransform().Position().z; }
  static int Held(ITEM_TYPE item) { return Account().Record.PlayerBag->Items->ValueOr(static_cast<int>(item)); }

  static void EditChapters(const std::function<void(ChapterState&)>& change) {
    Edit([&](const Server::Turn& turn) { change(turn.Chapters()); });
    EventManager::QueueEvent(NetworkEvent(NetworkEventType::GetChapterState));
    Advance(1);
  }
  static void CompleteFirstChapter() {
    EditChapters([](ChapterState& state) {
      state.ChapterProgress->Set(First, ChapterSystem::MapChapterIdToData.At(First)->levelLength);
      state.CurrentMaxMainChapterId->Set(1, Second);
      for (const int id : {Second, Puzzle, Endless, Nightmare}) state.UnlockChapterIds->push_back(id);
    });
  }
  void OpenMap() {
    Click(View->chapterShift);
    Advance(1);
  }
  void OpenChallenge(int groupId) {
    Click(View->challenge);
    Click(Card(groupId)->Btn_ChallengeCard);
  }
  Ref<UIChallengeCardItemView> Card(int groupId) const {
    const auto cards = Hub->GetComponentsInChildren<UIChallengeCardItemView>();
    return *std::ranges::find(cards, groupId, [](const auto& card) { return card->resdata->GroupId; });
  }
  std::string WarningOf(const Ref<Button>& button) const {
    Pointing::Click(*button);
    const std::string text = View->warnView->IsActiveAndEnabled() ? View->warnView->mWarnText->GetText() : "";
    Advance(1.2f);
    return text;
  }
  static void CloseRewards() {
    Pointing::Click(Vector2{8, 600});
    Advance(1);
  }
  // Its texts, which must be readable.
  static std::string Texts(const Component& shown) {
    EXPECT_THAT(Layouts::TextFaults(shown.Owner()), IsEmpty()) << shown.Owner().Name();
    std::string all = "|";
    for (const Ref<Label>& label : shown.GetComponentsInChildren<Label>()) all += label->GetText() + "|";
    return all;
  }
};

TEST_F(ChaptersTest, ATapPicksAnOpenChapterAndLeavesTheMapFreeToDrag) {
  const auto page = View->chapterView;
  OpenMap();
  Pointing::Click(PixelOf(Second));
  Pointing::Drag({360, 700}, {360, 400});
  Advance(1);
  EXPECT_EQ(Chapters().currentChapterId, First);
  EXPECT_EQ(MapZ(), 0);
  EXPECT_THAT(Texts(*page), HasSubstr("|01|"));
  EXPECT_FALSE(page->Dp_GM_ShowLockChapter->IsActiveAndEnabled() || page->Btn_GM_ShowLockChapter->IsActiveAndEnabled());

  Click(page->back);
  CompleteFirstChapter();
  OpenMap();
  Advance(0.5f);
  EXPECT_EQ(MapZ(), Map().listChapterUnlockZPos[2]);
  Click(page->back);
  Chapters().SetCurrentChapterId(First);
  OpenMap();
  Advance(0.5f);
  EXPECT_EQ(MapZ(), 0);
  Pointing::Drag(PixelOf(Second), PixelOf(Second) + Vector2{0, -40});
  EXPECT_EQ(Chapters().currentChapterId, First);
  EXPECT_THAT(MapZ(), AllOf(Lt(-0.3f), Gt(-1.5f)));
  Pointing::Drag(*Node(Second)->Infonew->Btn_Click, {0, -40});
  EXPECT_EQ(Chapters().currentChapterId, First);
  Pointing::Click(PixelOf(Second));
  Advance(1);
  EXPECT_EQ(Chapters().currentChapterId, Second);
  EXPECT_NEAR(MapZ(), Map().scrollPosOnSelectedChapter[1].z, 1e-3f);
  EXPECT_TRUE(Map().DragHandler->isInter);
  EXPECT_EQ(Node(Second)->Infonew->Text_ChapterId->GetText(), "<color=#999DB3>0</color>0");

  const auto drop = page->dropPanel->GetComponentInChildren<ChapterDropItem>();
  Click(drop->button);
  EXPECT_THAT(Texts(*page), AllOf(HasSubstr("|02|"), HasSubstr("|金币|")));
  Click(drop->button);
  Click(page->hard);
  EXPECT_THAT(Map().MapChapterIdToNode->Keys(), ElementsAre(Hard));
  EXPECT_THAT(Texts(*page), Not(AnyOf(HasSubstr("|金币|"), HasSubstr("PICK A CHAPTER"))));
  EXPECT_FALSE(page->start->Owner().ActiveSelf()) << "no hard chapter is open";
  Click(page->normal);
  EXPECT_THAT(Map().MapChapterIdToNode->Keys(), ElementsAre(First, Second));
  Click(page->back);
  EXPECT_EQ(View->chapterNo->GetText(), "2");

  OpenMap();
  Pointing::Click(*NamedParts::Nearest(page->Owner(), "start")->GetComponent<Button>());
  HomeRoad::PlayUntil([] { return Account().IsRunning; });
  EXPECT_EQ(Account().Record.ChapterState->CurrentChapterId, Second);
}

TEST_F(ChaptersTest, ANewChapterIsAnnouncedAndLitAndDevelopersMayReplayThat) {
  Assets::LoadResource<DeveloperConfig>("Config/DeveloperConfig")->AccessCode = "0123456789";
  const auto page = View->chapterView;
  const auto litModels = [](int id) {
    const auto parts = Node(id)->GetTransform().Parent()->Children();
    return std::ranges::count_if(parts, [](const auto& part) { return part->Owner().Name().ends_with("_Lit"); });
  };
  Chapters().SetCurrentCompleteLevel(99);
  PlayerModel::ServerRecord()->ChapterState->UnlockChapterIds->push_back(Second);
  Pointing::Click(*View->chapterShift);
  Advance(0.5f);
  EXPECT_EQ(litModels(Second), 0);
  Advance(1);
  EXPECT_EQ(litModels(Second), 1);
  EXPECT_NEAR(MapZ(), Map().listChapterUnlockZPos[2], 1e-3f);
  Click(page->Btn_GM_ShowLockChapter);
  EXPECT_EQ(litModels(First), 2);
  Texts(*page);

  Click(page->back);

  Chapters().SetCurrentChapterId(First);
  const auto announcement = [&] {
    Hub->CheckChapterUnlock().Detach();
    Advance(1);
    return Texts(Hub->modalPromptNode->GetTransform());
  };
  ChapterState& state = *PlayerModel::ServerRecord()->ChapterState;
  std::tie(state.CurrentChapterId, state.CurrentLevelIdx) = std::pair(First, 1);
  EXPECT_THAT(announcement(), Not(HasSubstr("02"))) << "a run of the first one goes on";
  state.CurrentLevelIdx = 0;
  EXPECT_THAT(announcement(), HasSubstr("|02|铸造厂深层|"));
  CloseRewards();
  EXPECT_EQ(Chapters().currentChapterId, Second);
  EXPECT_EQ(View->chapterNo->GetText(), "2");
}

TEST_F(ChaptersTest, AnOpenedChapterLightsTheMapsDotAndIsWhatItsStartPlays) {
  EditChapters([](ChapterState& state) {
    state.ChapterRewardLevelNode->Clear();
    for (const int id : {First, Second})
      state.ChapterProgress->Set(id, ChapterSystem::MapChapterIdToData.At(id)->levelLength);
    for (const int id : {Second, Hard}) state.UnlockChapterIds->push_back(id);
  });
  Chapters().SetCurrentChapterId(Second);
  EventManager::QueueEvent(UIUpdateEvent(UIEventType::oPlayerBaseInfoUpdate));
  Advance(1);
  EXPECT_TRUE(View->RedDot_ChapterChoose->ActiveSelf());

  const auto page = View->chapterView;
  const auto hasStart = [&] { return page->start->Owner().ActiveSelf(); };
  PlayerPrefsMgr::SetInt("UnfinishedStart", 1);
  OpenMap();
  EXPECT_EQ(Chapters().currentChapterId, Second) << "its run may be paid";
  Click(page->back);
  PlayerPrefsMgr::SetInt("UnfinishedStart", 0);
  OpenMap();
  EXPECT_THAT(Map().MapChapterIdToNode->Keys(), ElementsAre(Hard));
  EXPECT_TRUE(hasStart());
  Click(page->normal);
  EXPECT_FALSE(hasStart()) << "the current chapter is on the other side";
  EXPECT_THAT(Texts(*page), HasSubstr("PICK A CHAPTER"));
  Pointing::Click(PixelOf(First));
  Advance(1);
  EXPECT_TRUE(hasStart());
  EXPECT_THAT(Texts(*page), Not(HasSubstr("PICK A CHAPTER")));
  EXPECT_EQ(Chapters().currentChapterId, First);
  Click(page->hard);
  EXPECT_FALSE(hasStart());
  Pointing::Click(PixelOf(Hard));
  Advance(1);
  EXPECT_TRUE(hasStart());

  Click(page->back);
  EXPECT_FALSE(View->RedDot_ChapterChoose->ActiveSelf());
  OpenMap();
  Pointing::Click(*page->start);
  HomeRoad::PlayUntil([] { return Account().IsRunning; });
  EXPECT_EQ(Account().Record.ChapterState->CurrentChapterId, Hard);
}

TEST_F(ChaptersTest, ALongMapKeepsThreeSegmentsAliveAndTheFixedMapHasAPlaceForEach) {
  const auto fixed =
      Instantiate(Assets::Load<SceneObject>("Scenes/Home/Map/FixedMap.prefab"))->GetComponent<ChapterMapCtrl>();
  EXPECT_EQ(fixed->GetChapIdxById(Second), 1);
  EXPECT_THROW(fixed->GetChapIdxById(Hard), std::out_of_range);
  EXPECT_EQ(fixed->GetComponentsInChildren<ChapterNodeInfo>().size(), 1u);
  fixed->Owner().Destroy();

  for (int id = 1103; id <= 1108; ++id) {
    ChapterSystem::MapChapterIdToData.Set(id, Share(*ChapterSystem::MapChapterIdToData.At(Second)));
    StaticDataUtils::Instance()->GameBaseData->ChapterNode[0].chapterIds.push_back(id);
  }
  OpenMap();
  // The segments hold 1101, 1102-3, 1104-5, 1106-7 and 1108.
  const std::tuple<float, int, int> cases[] = {{0.9f, 1101, 1105},  {2.04f, 1102, 1107}, {0.7f, 1101, 1105},
                                               {2.06f, 1104, 1108}, {9, 1104, 1108},     {0, 1101, 1105}};
  for (const auto& [segments, first, last] : cases) {
    Map().GetTransform().SetPosition({0, 0, -segments * Map().unitDistance});
    Step(2);
    const std::vector<int> ids = Map().MapChapterIdToNode->Keys();
    EXPECT_EQ(std::pair(std::ranges::min(ids), std::ranges::max(ids)), std::pair(first, last)) << segments;
    EXPECT_EQ(Map().GetComponentsInChildren<ChapterNode>().size(), ids.size());
    EXPECT_EQ(Node(last)->Idx, last - 1100);
    EXPECT_FLOAT_EQ(Node(last)->GetTransform().Position().z - MapZ(), 4.0f + 7 * (last - 1100));
  }

  // It opens at a far chapter too, also when it already stands there.
  Map().scrollPosOnSelectedChapter.resize(8, {0, 0, -49});
  Chapters().SetCurrentChapterId(1108);
  for (int opening = 0; opening < 2; ++opening) {
    View->chapterView->EnterMap();
    Advance(1);
    EXPECT_TRUE(Map().MapChapterIdToNode->Contains(1108)) << opening;
  }
}

TEST_F(ChaptersTest, TheTrackPaysWhatItShowsOnce) {
  constexpr int FirstHardRow = 6;
  const auto page = View->uIChapterRewardPage;
  const auto row = [&](int index) { return page->GetComponentsInChildren<UIChapterRewardItem>().at(index); };
  Click(View->Btn_ChapterReward);
  EXPECT_EQ(page->Target_idx, 1);
  EXPECT_TRUE(row(0)->Obj_Handle->ActiveSelf() && row(1)->Mask_Lock_Flexible->ActiveSelf());
  RectTransform& list = row(1)->Root_RewardList_Normal->GetRectTransform();
  list.SetSizeDelta({-400, 150});
  row(1)->FlushUI();
  EXPECT_EQ(row(1)->Mask_Lock_Flexible->GetComponent<RectTransform>()->Size(), list.Size());
  EXPECT_EQ(row(1)->Btn_Recieve_Flexible->GetRectTransform().Size(), list.Size());
  EXPECT_EQ(row(4)->Root_RewardList->ChildCount(), 4);
  EXPECT_THAT(Texts(*page), HasSubstr("|1-0|"));
  EXPECT_EQ(WarningOf(page->Btn_RecieveAll_Lock), "当前没有可以领取奖励");
  Click(page->Btn_Back);

  EditChapters([](ChapterState& state) { state.ChapterProgress->Set(First, 3); });
  const int coins = Held(ITEM_TYPE::COIN), diamonds = Held(ITEM_TYPE::DIAMOND);
  Click(View->Btn_ChapterReward);
  EXPECT_THAT(Texts(*page), HasSubstr("|1-3|"));
  EXPECT_THAT(Texts(*row(1)), HasSubstr("|300|"));
  Click(row(1)->Btn_Recieve_Flexible);
  EXPECT_EQ(Held(ITEM_TYPE::COIN), coins + 300);
  CloseRewards();
  EXPECT_FALSE(row(1)->Btn_Recieve_Flexible->IsActiveAndEnabled() || page->Btn_RecieveAll->IsActiveAndEnabled());
  EXPECT_EQ(page->Target_idx, 2);
  Click(page->Btn_Back);

  CompleteFirstChapter();
  Click(View->Btn_ChapterReward);
  EXPECT_TRUE(View->RedDot_ChpaterRewardEntrance->ActiveSelf());
  EXPECT_NEAR(page->Scroll_Reward->VerticalPosition(), 1, 0.01f);
  Click(page->Toggle_Hard);
  EXPECT_NEAR(row(FirstHardRow)->GetTransform().Position().y, page->Scroll_Reward->GetTransform().Position().y, 1);
  EXPECT_FALSE(row(FirstHardRow)->curData->IsAccess);
  Texts(*page);
  Click(page->Btn_RecieveAll);
  EXPECT_EQ(Held(ITEM_TYPE::DIAMOND), diamonds + 100);
  EXPECT_FALSE(View->RedDot_ChpaterRewardEntrance->ActiveSelf());
  CloseRewards();
  Click(page->Btn_Back);

  // An open hard chapter has a progress of its own.
  EditChapters([](ChapterState& state) {
    state.ChapterProgress->Set(Second, ChapterSystem::MapChapterIdToData.At(Second)->levelLength);
    state.ChapterProgress->Set(Hard, 2);
    state.UnlockChapterIds->push_back(Hard);
  });
  Click(View->Btn_ChapterReward);
  Click(page->Toggle_Hard);
  const int before = Held(ITEM_TYPE::COIN);
  Click(row(FirstHardRow + 1)->Btn_Recieve_Flexible);
  EXPECT_EQ(Held(ITEM_TYPE::COIN), before + 600);
}

TEST_F(ChaptersTest, RewardsAreClaimedAlsoWhenThePlayerHasReachedAChapterThatTheTablesLack) {
  CompleteFirstChapter();
  EditChapters([](ChapterState& state) { state.CurrentMaxMainChapterId->Set(1, 1199); });
  const int coins = Held(ITEM_TYPE::COIN);
  Click(View->Btn_ChapterReward);
  Click(View->uIChapterRewardPage->Btn_RecieveAll);
  EXPECT_EQ(Held(ITEM_TYPE::COIN), coins + 300);

  // The second chapter, which lies before that one, is open and not played.
  CloseRewards();
  EXPECT_TRUE(View->uIChapterRewardPage->Btn_RecieveAll_Lock->Owner().ActiveSelf());
  EXPECT_FALSE(View->RedDot_ChpaterRewardEntrance->ActiveSelf());

  // A server may leave out one that is complete.
  Click(View->uIChapterRewardPage->Btn_Back);
  EditChapters([](ChapterState& state) { state.ChapterProgress->Remove(Second); });
  Click(View->Btn_ChapterReward);
  EXPECT_TRUE(View->uIChapterRewardPage->Btn_RecieveAll->Owner().ActiveSelf());
}

TEST_F(ChaptersTest, AWeaponTrialStartsOnlyWithItsLoanAndAnOpenDifficulty) {
  Hub->UpdateView(View->chalengeView);
  Hub->challengePage->SetActive(true);
  Advance(0.5f);
  EXPECT_THAT(Texts(*View->chalengeView), HasSubstr("|5级解锁|"));
  Hub->challengePage->SetActive(false);
  LevelUp();
  Click(View->challenge);
  EXPECT_THAT(Texts(*View->chalengeView), AllOf(HasSubstr("|未上榜|"), HasSubstr("天:")));
  const auto asksForChapter = [&] { return Texts(*View->chalengeView).find("请先通过第1章") != std::string::npos; };
  EXPECT_TRUE(asksForChapter());
  EXPECT_TRUE(Card(201)->RedDot->ActiveSelf());
  Click(Card(201)->Btn_ChallengeCard);
  EXPECT_FALSE(Account().Record.HintState->ChallengeHintState->Data->At(201));
  const auto list = View->chalengeView->UIChallengeSecondView;
  const auto card = list->GetComponentInChildren<UIChallengeGroupView>();
  const auto lendFor = [](int id) {
    Edit([id](const Server::Turn& turn) { turn.Tables.WeaponFragmentDungeonConfig->GetInfo(1)->InstanceID = id; });
  };
  lendFor(0);
  Click(card->Toggle_ChallengeCard);
  EXPECT_FALSE(card->Toggle_ChallengeCard->IsOn());
  EXPECT_THAT(Logged.TakeErrors(), SizeIs(1));
  lendFor(201);
  Click(card->Toggle_ChallengeCard);
  EXPECT_EQ(WarningOf(card->Btn_StartChallengeLock), "请先通过第1章");

  CompleteFirstChapter();
  Click(card->Btn_CloseTab);
  Click(card->Toggle_ChallengeCard);
  EXPECT_THAT(Texts(*list),
              AllOf(HasSubstr("|3/3|"), HasSubstr("|棱光射线|"), HasSubstr("日、一、二、三、四、五、六|")));
  EXPECT_EQ(WarningOf(card->GetComponentsInChildren<UIDifficultyDotView>().at(1)->Btn_Lock), "请先完成前一个难度关卡");

  // The server knows better than the card, and the loan goes back.
  Edit([](const Server::Turn& turn) { turn.Chapters().InstanceCount->Set(201, 3); });
  Click(card->Btn_StartChallenge);
  Advance(1);
  EXPECT_FALSE(EquipSystem::Instance().DailyWepaon);
  Edit([](const Server::Turn& turn) { turn.Chapters().InstanceCount->Clear(); });
  Pointing::Click(*card->Btn_StartChallenge);
  HomeRoad::PlayUntil([] { return Account().IsRunning; });
  EXPECT_EQ(Account().Record.ChapterState->CurrentChapterId, Puzzle);
  EXPECT_EQ(EquipSystem::Instance().DailyWepaon->Code, 100002);
}

TEST_F(ChaptersTest, ATrialsSecondDifficultyNamesTheLevelThatItNeeds) {
  LevelUp();
  CompleteFirstChapter();
  EditChapters([](ChapterState& state) { state.ChapterProgress->Set(Puzzle, 2); });
  OpenChallenge(201);
  const auto card = View->chalengeView->UIChallengeSecondView->GetComponentInChildren<UIChallengeGroupView>();
  Click(card->Toggle_ChallengeCard);
  EXPECT_EQ(WarningOf(card->GetComponentsInChildren<UIDifficultyDotView>().at(1)->Btn_Lock), "需要玩家等级达到10级");
}

TEST_F(ChaptersTest, ATrialThatWasBrokenOffGoesOnThoughNoRunIsLeft) {
  constexpr int Harder = 3002;
  ReachLevel(10);
  CompleteFirstChapter();
  EditChapters([](ChapterState& state) {
    state.ChapterProgress->Set(Puzzle, 2);
    state.InstanceCount->Set(201, 3);
    state.CurrentChapterId = Harder;
    state.CurrentLevelIdx = 1;
  });
  OpenChallenge(201);
  const auto card = View->chalengeView->UIChallengeSecondView->GetComponentInChildren<UIChallengeGroupView>();
  Click(card->Toggle_ChallengeCard);
  EXPECT_EQ(Chapters().currentChapterId, Harder);
  EXPECT_TRUE(card->Btn_StartChallenge->IsActiveAndEnabled());
  Click(card->GetComponentsInChildren<UIDifficultyDotView>().at(0)->Toggle_Click);
  EXPECT_FALSE(card->Btn_StartChallenge->IsActiveAndEnabled());
}

TEST_F(ChaptersTest, AStartSaysWhereItGoesOnAndAsksBeforeItEndsAnotherRun) {
  constexpr int Room = 3;
  LevelUp();
  CompleteFirstChapter();
  const auto breakOff = [this](int chapter) {
    EditChapters([=](ChapterState& state) {
      state.CurrentChapterId = chapter;
      state.CurrentLevelIdx = Room;
    });
    Chapters().SetCurrentChapterId(First);
    View->ShowChapter();
    Step();
  };
  const auto says = [](const Ref<Button>& start) { return Texts(*start); };
  const auto question = Hub->GetComponentInChildren<EndOfRunQuestion>(Inactive::Include)->GetComponent<WindowView>();
  EXPECT_THAT(says(View->battle), HasSubstr("|开始战斗|START|5|"));

  breakOff(First);
  EXPECT_THAT(says(View->battle), HasSubstr("|继续 · 房间3|CONTINUE IN ROOM 3|"));
  EXPECT_FALSE(View->staminaCost->Owner().ActiveInHierarchy());
  OpenMap();  // which picks the chapter that has just opened
  EXPECT_EQ(says(View->chapterView->start), "|开始战斗|START|5|");
  Click(View->chapterView->start);
  EXPECT_THAT(Texts(*question), HasSubstr("|废弃铸造厂\n房间3的战斗还没有结束。\n开始新的战斗会放弃它。|"
                                          "Old foundry\nYour battle in room 3 is not over\nA new one gives it up|"));
  Click(question->no);
  EXPECT_FALSE(question->IsActiveAndEnabled());
  EXPECT_EQ(Account().Record.ChapterState->CurrentLevelIdx, Room);
  for (const auto& start : {View->battle, View->chapterView->start})
    EXPECT_THAT(says(start), HasSubstr("|继续 · 房间3|")) << "it leads back to that run";
  breakOff(Hard);
  View->chapterView->OnClickedSelect(Second);
  Step();
  Click(View->chapterView->start);
  EXPECT_THAT(Texts(*question), AllOf(HasSubstr("|废弃铸造厂 · 困难\n"), HasSubstr("|Old foundry, hard\n")));
  Pointing::Click(*question->yes);
  HomeRoad::PlayUntil([] { return Account().Record.ChapterState->CurrentChapterId == Second; });
}

TEST_F(ChaptersTest, TheHubsStartFollowsARunThatEndsLate) {
  const auto endsIn = [](int room) { EditChapters([=](ChapterState& state) { state.CurrentLevelIdx = room; }); };
  for (const bool isHubOff : {false, true}) {
    endsIn(3);
    EXPECT_THAT(Texts(*View->battle), HasSubstr("|继续 · 房间3|"));
    Hub->Owner().SetActive(!isHubOff);
    endsIn(0);
    Hub->Owner().SetActive(true);
    Advance(1);
    EXPECT_THAT(Texts(*View->battle), HasSubstr("|开始战斗|START|5|"));
  }
  endsIn(3);
  View->battle->SetInteractable(false);
  endsIn(0);
  EventManager::QueueEvent(RequestBattleStartCallBackEvent(false));
  Step(2);
  EXPECT_THAT(Texts(*View->battle), HasSubstr("|开始战斗|START|5|")) << "also while a start was being refused";
}

TEST_F(ChaptersTest, AChallengeThatIsClosedTodaySaysWhenItIsOpen) {
  LevelUp();
  CompleteFirstChapter();
  ChapterSystem::MapChallengeDetailIdToData.At(201)->TimeValue = "9";
  Click(View->challenge);
  EXPECT_THAT(Texts(*View->chalengeView), AllOf(HasSubstr("|开放时间:星期"), Not(HasSubstr("9999"))));
}

TEST_F(ChaptersTest, AWeaponTrialThatTheGameStartsAgainByItselfHasItsLoanToo) {
  LevelUp();
  CompleteFirstChapter();
  OpenChallenge(201);
  const auto card = View->chalengeView->UIChallengeSecondView->GetComponentInChildren<UIChallengeGroupView>();
  Click(card->Toggle_ChallengeCard);
  Pointing::Click(*card->Btn_StartChallenge);
  HomeRoad::PlayUntil([] { return Account().IsRunning; });
  EventManager::TriggerEvent(RequestBattleStartCallBackEvent(false));
  EXPECT_FALSE(EquipSystem::Instance().DailyWepaon);
  EventManager::TriggerEvent(RequestBattleStartCallBackEvent(true));
  EXPECT_TRUE(EquipSystem::Instance().DailyWepaon);
}

TEST_F(ChaptersTest, TheDotOfANewChallengeGoesOutOnceItIsOpened) {
  LevelUp();
  Click(View->challenge);
  const std::pair<int, Ref<Button>> ways[] = {{301, Hub->endlessPage->GetComponent<EndlessView>()->mainPage->back},
                                              {201, View->chalengeView->UIChallengeSecondView->Btn_CloseTab}};
  for (const auto& [group, back] : ways) {
    EXPECT_TRUE(Card(group)->RedDot->ActiveSelf() && View->RedDot_ChallengeEntrance->ActiveSelf()) << group;
    Click(Card(group)->Btn_ChallengeCard);
    for (const auto& instance : View->chalengeView->GetComponentsInChildren<UIChallengeGroupView>())
      EXPECT_FALSE(instance->RedDot->ActiveSelf());
    Click(back);
    EXPECT_FALSE(Card(group)->RedDot->ActiveSelf()) << group;
  }
  EXPECT_FALSE(View->RedDot_ChallengeEntrance->ActiveSelf());
}

TEST_F(ChaptersTest, TheEndlessPagesShowTheBoardPayRewardsAndResetTheSave) {
  LevelUp();
  CompleteFirstChapter();
  const auto view = Hub->endlessPage->GetComponent<EndlessView>();
  OpenChallenge(301);
  EXPECT_THAT(Texts(*view), AllOf(HasSubstr("还没有人"), HasSubstr("|---|---|---|--:--|")));
  Click(view->mainPage->back);

  Edit([](const Server::Turn& turn) {
    turn.Saved.EndlessSeconds = 65;
    turn.Saved.IsRunning = true;
    turn.Saved.Earned = Share(turn.Goods(""));
    turn.Player().PlayerBase->Nickname = "<b>Ace";
  });
  EditChapters([](ChapterState& state) {
    state.ChapterProgress->Set(Endless, 7);
    std::tie(state.CurrentChapterId, state.CurrentLevelIdx) = std::pair(Endless, 6);
    BattleArchive& archive = (*state.BattleArchives)[Endless].Ensure();
    archive.LevelIdx = 5;
    archive.BuffsOwned.Ensure() = {{2001, 3}, {2002, 0}, {2004, 1}};
  });
  // News of another kind may come before an answer.
  EventManager::AddListener<NetworkEvent>(
      [](const auto&) { EventManager::QueueEvent(UIUpdateEvent(UIEventType::oOutResourceUpdate)); });
  const Ref<UIChallengeCardItemView> card = Card(301);
  Click(card->Btn_ChallengeCard);
  EXPECT_THAT(Texts(*view), AllOf(HasSubstr("|1|<b>Ace|7|1分05秒|"), HasSubstr("|继续 · 房间6|")));
  EXPECT_EQ(card->Text_Rank->GetText(), "1");
  for (const auto& [room, words] : {std::pair(0, "|开始挑战|"), {6, "|继续 · 房间6|"}}) {
    EditChapters([=](ChapterState& state) { state.CurrentLevelIdx = room; });
    EXPECT_THAT(Texts(*view->mainPage->battle), HasSubstr(words)) << "also if the run ends while the page is open";
  }
  const EndlessOrderUnit& row = *view->mainPage->endlessOrder->my;
  const Vector3 besideName = row.maxLevel->GetTransform().Position();
  row.nameText->SetText("一二三四五六七八九十一二三四五六七八九十\n二");
  Step();
  EXPECT_THAT(row.nameText->ShownLines(), SizeIs(1));
  EXPECT_THAT(row.maxLevel->GetTransform().Position(), IsNear(besideName));
  EXPECT_TRUE(view->mainPage->Img_RedDot_RewardEntrance->ActiveSelf());

  Click(view->mainPage->bonus);
  const auto track = view->GetComponentInChildren<EndlessBonusLevelInfo>();
  const auto icon = [&](int index) { return track->GetComponentsInChildren<EndlessItemIcon>().at(index); };
  EXPECT_EQ(track->Target_Idx, 3);
  EXPECT_FLOAT_EQ(track->GetComponentsInChildren<EndlessBonusLevelBar>().at(2)->bar->GetValue(), 0.4f);
  const int diamonds = Held(ITEM_TYPE::DIAMOND);
  Click(icon(1));
  Click(icon(3));
  EXPECT_EQ(Held(ITEM_TYPE::DIAMOND), diamonds + 20);
  CloseRewards();
  Texts(*view);
  Click(track->get);
  CloseRewards();
  EXPECT_FALSE(track->get->Interactable() || view->bonusPage->Img_RedDot_RewardLevel->ActiveSelf());
  EXPECT_EQ(track->Target_Idx, 1);
  Click(view->bonusPage->GetComponentsInChildren<Toggle>().at(1));
  EXPECT_THAT(Texts(*view), AllOf(HasSubstr("|4-10|"), HasSubstr("|11-50|")));
  Click(view->bonusPage->back);

  Click(view->mainPage->save);
  const auto buffs = view->GetComponentsInChildren<UIBattleBuffIconView>();
  EXPECT_THAT(buffs, SizeIs(4));
  EXPECT_THAT(Texts(*view), HasSubstr("|5|"));
  Pointing::Press(Pointing::PixelOf(*buffs[3]));
  Texts(*view->savePage->buffTipView);
  Pointing::Release();
  EditChapters([](ChapterState& state) {  // a run that was broken off where it had begun from the save
    std::tie(state.CurrentLevelIdx, state.CurrentLevelId) = std::pair(5, 4010001);
    (*state.CurrentClientBattleStats)["ClientFilePush"].Ensure().Count = 1;
  });
  Click(view->savePage->resetSave);
  EXPECT_THAT(Texts(*view->savePage->resetWindow), HasSubstr("|5|"));
  using Mishap = Server::LocalServer::Mishap;
  Launcher::Instance()->LocalServer()->SetMishaps(
      [](const std::string& request) { return request == "BattleClear" ? Mishap::Refusal : Mishap::None; });
  Pointing::Click(*view->savePage->resetWindow->yes);
  Advance(0.5f);
  EXPECT_TRUE(Scenes::FindFirst<UIPopWarnView>()) << "the player hears of the refusal";
  Advance(1);
  EXPECT_THAT(*Account().Record.ChapterState->BattleArchives, Not(IsEmpty())) << "its run still goes on";
  Launcher::Instance()->LocalServer()->SetMishaps(nullptr);
  Click(view->savePage->resetWindow->yes);
  EXPECT_THAT(Texts(*view), HasSubstr("|--|"));
  EXPECT_THAT(*Account().Record.ChapterState->BattleArchives, IsEmpty());
  Click(view->savePage->back);

  EXPECT_THAT(Texts(*view->mainPage->battle), HasSubstr("|开始挑战|"));
  Pointing::Click(*view->mainPage->battle);
  HomeRoad::PlayUntil([] { return Account().IsRunning; });
  EXPECT_EQ(Account().Record.ChapterState->CurrentChapterId, Endless);
}

TEST_F(ChaptersTest, TheWeekEndsByTheServersClock) {
  using namespace std::chrono_literals;
  LevelUp();
  PlayerModel::ServerRecord()->PlayerTime->NextWeekUpdate = DateTime::UtcNow() + 5h + 30min;
  Net::Client::Instance()->tsClientDeltaTimeWithServer = 3h;
  Click(View->challenge);
  EXPECT_THAT(Texts(*View->chalengeView), HasSubstr("|0天:02"));
}

TEST_F(ChaptersTest, TheEndlessStartTellsTheLevelThatItNeedsBeforeItAsksForAnotherRunsEnd) {
  ReachLevel(5);
  EditChapters(
      [](ChapterState& state) { std::tie(state.CurrentChapterId, state.CurrentLevelIdx) = std::pair(First, 3); });
  OpenChallenge(301);
  Pointing::Click(*Hub->endlessPage->GetComponent<EndlessView>()->mainPage->battle);
  EXPECT_FALSE(Scenes::FindFirst<EndOfRunQuestion>());
  const Ref<UIPopWarnView> warning = Scenes::FindFirst<UIPopWarnView>();
  EXPECT_THAT(warning ? warning->mWarnText->GetText() : "", HasSubstr("6级"));
}

TEST_F(ChaptersTest, ARefusedEndlessStartTakesTheSavedWeaponBackAndMayBeTriedAgain) {
  LevelUp();
  EquipSystem& equipment = EquipSystem::Instance();
  const auto attack = [&] { return equipment.MapEquipPropTypeToValue.At(PropNameType::Attack); };
  PlayerInfo& record = *PlayerModel::ServerRecord();
  auto saved = Share(*record.PlayerBag->Weapons->At(equipment.CurrentEquipped.At(PartType::Weapon)));
  saved->MainProps = nullptr;
  record.PlayerBag->Weapons->Set(saved->Id = 987654, saved);
  record.ChapterState->BattleArchives.Ensure()[Endless].Ensure().WeaponId = saved->Id;
  Hub->OnGoStraightEndless();
  Advance(1);

  const float worn = attack();
  const auto view = Hub->endlessPage->GetComponent<EndlessView>();
  view->OnBattleClicked();
  EXPECT_FALSE(view->mainPage->battle->Interactable()) << "a second click would pay for a second run";
  ASSERT_LT(equipment.MapEquipPropTypeToValue.ValueOr(PropNameType::Attack), worn);
  Advance(2);
  EXPECT_FALSE(Account().IsRunning);
  EXPECT_EQ(attack(), worn);
  EXPECT_TRUE(view->mainPage->battle->Interactable());
  EventManager::TriggerEvent(RequestBattleStartCallBackEvent(true));
  EXPECT_LT(attack(), worn) << "the game has repeated the start by itself";
}

TEST_F(ChaptersTest, TheHubReturnsToAnEndlessRunsScreenAndTheNightmareStartsFromTheList) {
  LevelUp();
  CompleteFirstChapter();
  Chapters().EnterEndlessLevel();
  Hub->CheckEndlessQuitToMain();
  Advance(1);
  Click(Hub->endlessPage->GetComponent<EndlessView>()->mainPage->back);
  EXPECT_TRUE(Hub->DownBoxObj->ActiveSelf() && !Hub->endlessPage->ActiveSelf());
  const Ref<Button> way = NamedParts::Nearest(*Hub->challengePage, "Btn_Nightmare")->GetComponent<Button>();
  const Ref<SceneObject> window = NamedParts::Nearest(*Hub->challengePage, "Nightmare");
  Click(way);
  EXPECT_THAT(Texts(window->GetTransform()), HasSubstr("13级后抵达第10阶段"));
  Pointing::Tap(KeyCode::Escape);
  Advance(1);
  EXPECT_FALSE(window->ActiveSelf());
  EXPECT_EQ(Hub->currentPage(), MainUIPage::Challenge) << "Escape closes the window, and does not leave its page";
  Click(way);
  EXPECT_FALSE(Account().IsRunning);
  Pointing::Click(*Hub->GetComponentInChildren<NightmareBossView>());
  HomeRoad::PlayUntil([] { return Account().IsRunning; });
  EXPECT_EQ(Account().Record.ChapterState->CurrentChapterId, Nightmare);
}

TEST_F(ChaptersTest, TheTemplatesAreWhole) {
  for (const char* name :
       {"Chapters/NodeLabel", "Chapters/FixedLabel", "Chapters/LevelIcon", "Chapters/TaskPanel", "Chapters/RewardRow",
        "Pages/Chapter", "Pages/UnlockChapter", "Pages/Challenge", "Pages/Endless"}) {
    EXPECT_THAT(Layouts::UnsetReferences(Format("UI/{0}.prefab", name),
                                         {"ItemDetailWindow.textCount", "ItemDetailWindow.Btn_Back",
                                          "UIEventInfiltrate.InfiltrateScrollList", "UIChapterView.dropView",
                                          // The scene sets these.
                                          "UIChapterView.chapterViewObjsNew", "UIChallengeGroupView.ctrl",
                                          "UIChallengeGroupView.mWarnView",
                                          // A rank's rewards are not claimed.
                                          "EndlessItemIcon.mRewardView"}),
                IsEmpty());
  }
  LevelIconItem& icon = *Layouts::Show("UI/Chapters/LevelIcon.prefab")->GetComponent<LevelIconItem>();
  icon.Set(First);
  EXPECT_THAT(Texts(icon), AllOf(HasSubstr("|0/"), HasSubstr("|第1章|")));
  icon.Set(Second);
  EXPECT_EQ(Texts(icon), "|");
  EXPECT_EQ(Challenges::GetCurTimeLimit("7|1|0"), "、一、日");

  const Ref<MainCamCtrl> stage = MainCamCtrl::Instance();
  stage->InitMain();
  stage->CameraToNightMareView(nullptr, 0);
  stage->CreateNightMareBoss(30002);
  EXPECT_LT(stage->m_NightMareBossIns->GetTransform().LocalScale().x, 1);
}

}  // namespace
