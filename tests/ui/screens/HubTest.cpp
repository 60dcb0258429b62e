#include "engine/render/Graphics.h"
#include "engine/render/cameras/Camera.h"
#include "engine/scene/Application.h"
#include "engine/ui/controls/Slider.h"
#include "engine/ui/controls/Toggle.h"
#include "engine/ui/controls/entry/TextInput.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/pointer/PointerEvent.h"
#include "engine/ui/pointer/PointerRaycaster.h"
#include "engine/ui/pointer/Sight.h"
#include "framework/core/events/ConnectionEvents.h"
#include "framework/core/events/GuideEvents.h"
#include "framework/core/events/ScreenEvents.h"
#include "framework/core/events/UIUpdateEvent.h"
#include "framework/game/account/GameSettings.h"
#include "framework/game/account/PlayerPrefsMgr.h"
#include "framework/game/account/SaveFlags.h"
#include "game/progress/chapters/ChapterSystem.h"
#include "net/game/connection/Client.h"
#include "net/protocol/transport/io/Timer.h"
#include "support/Layouts.h"
#include "ui/framework/screen/Notices.h"
#include "ui/framework/screen/UISystem.h"
#include "ui/screens/HomeTest.h"
#include "ui/screens/armor/UIItemWindow.h"
#include "ui/screens/chapters/ChapterWidgets.h"
#include "ui/screens/hub/MainCamCtrl.h"
#include "ui/screens/hub/Prompts.h"
#include "ui/screens/hub/UIPlayerInfoView.h"
#include "ui/screens/hub/UIRenameWindowView.h"
#include "ui/screens/start/UIAnnouncementWindowView.h"
#include "ui/widgets/items/UpBoxView.h"

using namespace engine;
using Internet::Data::ITEM_TYPE;
using testing::ElementsAre, testing::HasSubstr, testing::IsEmpty, testing::IsSupersetOf, testing::Not, testing::SizeIs,
    testing::StartsWith;

class HubTest : public HomeTest {
 protected:
  static bool IsShown(const Ref<Component>& widget) { return widget->Owner().ActiveInHierarchy(); }
  static void Leave() {
    Pointing::Tap(KeyCode::Escape);
    Advance(1);
  }
  static Vector3 Eye() { return Camera::Main()->GetTransform().Position(); }
  static Ref<Button> ButtonOf(const Ref<SceneObject>& page, const std::string& name) {
    for (const Ref<Button>& button : page->GetComponentsInChildren<Button>()) {
      if (button->Owner().Name() == name) return button;
    }
    return nullptr;
  }
};

TEST_F(HubTest, ShowsTheRecordAndTellsWhyAnEntryIsLocked) {
  EXPECT_EQ(View->chapterTitle->GetText(), "废弃铸造厂");
  EXPECT_EQ(View->chapterIdx->GetText(), "01");
  EXPECT_EQ(View->chapterCount->GetText(), "最高：0/6");
  EXPECT_EQ(View->staminaCost->GetText(), "5");
  EXPECT_EQ(View->upView->STAMINA->GetText(), "50/50");
  EXPECT_TRUE(View->firstBattleMarker->ActiveSelf());
  EXPECT_THAT(Layouts::TextFaults(*Hub->Root), IsEmpty());

  Pointing::Click(*View->btnDownSupply);
  EXPECT_EQ(View->warnView->mWarnText->GetText(), "驾驶员达到2级后开放补给");
  Advance(1);
  EXPECT_EQ(Hub->currentPage(), MainUIPage::Main);
}

TEST_F(HubTest, NoPixelOfALockedEntryLeadsPastItsCover) {
  const Vector2 middle = Pointing::PixelOf(*View->mastery);
  for (float y = 0; y < middle.y * 3; y += 0.5f) {
    const Ref<SceneObject> hit = PointerRaycaster::NearestAt({middle.x, y}).Target;
    EXPECT_NE(PointerEvents::FindHandler(hit, PointerEventKind::Click), &View->mastery->Owner()) << y;
  }
}

TEST_F(HubTest, ALevelIsToldBeforeTheSystemsThatItOpensOneAtATime) {
  Edit([](const Server::Turn& turn) { turn.Give(ITEM_TYPE::EXP, 50); });
  ASSERT_TRUE(Hub->levelUpWindow->ActiveSelf());
  EXPECT_EQ(Hub->levelUpWindow->GetComponent<UILevelUpWindow>()->lv->GetText(), "2");
  EXPECT_EQ(View->playerView->playerLevel->GetText(), "2");
  EXPECT_NEAR(View->playerView->sliderExp->GetValue(), (50 - 30) / 90.0f, 1e-3f) << "of the way from 30 to 120";
  EXPECT_FALSE(Scenes::FindFirst<UnlockSystemInfo>());

  const auto openedNext = [&] {
    std::vector<std::string> opened;
    for (Click(View->main); const auto prompt = Scenes::FindFirst<UnlockSystemInfo>(); Click(View->main)) {
      EXPECT_EQ(Hub->modalPromptNode->GetTransform().ChildCount(), 1);
      EXPECT_THAT(prompt->textPurpose->GetText(), Not(IsEmpty()));
      EXPECT_THAT(Layouts::TextFaults(prompt->Owner()), IsEmpty());
      opened.push_back(prompt->textSystemName->GetText());
    }
    return opened;
  };
  EXPECT_THAT(openedNext(), ElementsAre("补给"));
  EXPECT_FALSE(IsShown(View->btnDownSupply_lock));
  EXPECT_TRUE(IsShown(View->mastery_lock));

  Edit([](const Server::Turn& turn) { turn.Give(ITEM_TYPE::EXP, 700); });
  EventManager::QueueEvent(UIUpdateEvent(UIEventType::oPlayerBaseInfoUpdate));
  Advance(1);
  EXPECT_FALSE(Scenes::FindFirst<UnlockSystemInfo>()) << "it would open behind the news of the level";
  EXPECT_THAT(openedNext(), ElementsAre("生物芯片", "挑战", "无尽回廊", "挂机收益", "梦魇首领"));
}

TEST_F(HubTest, EachPageIsReachedWithItsCameraAndLeftAgain) {
  LevelUp();
  const Vector3 home = Eye();
  const struct {
    Ref<Button> Entry;
    Ref<SceneObject> Object;
    MainUIPage Page;
    Vector3 Eye;
    std::string Back;
  } ways[] = {{View->character, Hub->equipPage, MainUIPage::Equip, Hub->tran_equip.pos},
              {View->btnDownSupply, Hub->supplyPage, MainUIPage::Supply, Hub->tran_gacha.pos},
              {View->challenge, Hub->challengePage, MainUIPage::Challenge, home},
              {View->chapterShift, Hub->chapterPage, MainUIPage::Chapter, Hub->tran_chapter.pos, "back"},
              {View->btnOpenTask, Hub->taskPage, MainUIPage::Task, home, "btnBack"},
              {View->btnOpenSign, Hub->signPage, MainUIPage::Sign, home, "btnBack"}};
  for (const auto& way : ways) {
    SCOPED_TRACE(ToString(way.Page));
    Click(way.Entry);
    ASSERT_EQ(Hub->currentPage(), way.Page);
    EXPECT_TRUE(way.Object->ActiveSelf() && !Hub->mainPage->ActiveSelf() && !Hub->black->ActiveSelf());
    EXPECT_FALSE(View->main->IsChosen() && IsShown(View->main));
    EXPECT_THAT(Eye(), IsNear(way.Eye));

    Click(way.Back.empty() ? View->main : ButtonOf(way.Object, way.Back));
    ASSERT_EQ(Hub->currentPage(), MainUIPage::Main);
    EXPECT_TRUE(IsShown(View->battle) && IsShown(View->main) && IsShown(View->upView) && View->main->IsChosen());
    EXPECT_TRUE(Hub->mainSceneObj->ActiveInHierarchy() && !way.Object->ActiveSelf());
    EXPECT_THAT(Eye(), IsNear(home));
    EXPECT_EQ(Camera::Main()->FieldOfView, Hub->fov_main);
  }
  for (const Ref<Button>& next : {View->character, View->btnDownSupply}) {
    Click(View->challenge);
    Click(next);
    EXPECT_TRUE(IsShown(View->playerView));
  }
  Click(View->main);

  const Vector3 before = Eye();
  for (const bool show : {true, false}) {
    EventManager::QueueEvent(ShowWeaponRewardPageEvent(show));
    Step(3);
    EXPECT_EQ(Hub->Root->ActiveSelf(), !show);
  }
  EXPECT_TRUE(Hub->mainViewObjs->ActiveSelf());
  EXPECT_THAT(Eye(), IsNear(before));

  Click(View->mastery);
  for (const bool show : {true, false}) {
    EventManager::QueueEvent(ShowWeaponRewardPageEvent(show));
    Step(3);
  }
  EXPECT_FALSE(Hub->Root->ActiveSelf()) << "the chips are in its place";
  Leave();
  EXPECT_TRUE(Hub->Root->ActiveSelf());
}

TEST_F(HubTest, WhatCanBeSeenAgainAfterEscapeTakesAPressAtOnce) {
  LevelUp();
  // The map fades away before the main page comes.
  const std::pair<Ref<Button>, float> ways[] = {{View->character, 0.45f},   {View->btnDownSupply, 0.45f},
                                                {View->challenge, 0.45f},   {View->btnOpenTask, 0.45f},
                                                {View->btnOpenSign, 0.45f}, {View->chapterShift, 0.65f}};
  for (const auto& [way, seenAfter] : ways) {
    SCOPED_TRACE(way->Owner().Name());
    Click(way);
    Pointing::Tap(KeyCode::Escape);
    Advance(seenAfter);
    Click(View->playerBag);
    ASSERT_TRUE(View->itemView->Owner().ActiveSelf());
    Pointing::Tap(KeyCode::Escape);
    Advance(0.15f);
    Click(View->character);
    ASSERT_EQ(Hub->currentPage(), MainUIPage::Equip);
    Click(View->main);
  }
}

TEST_F(HubTest, TheBattleButtonComesBackAfterARefusalAndAfterALostLine) {
  Edit([](const Server::Turn& turn) { turn.Pay(ItemCost{static_cast<int>(ITEM_TYPE::STAMINA), 50}); });
  Pointing::Click(*View->battle);
  HomeRoad::PlayUntil([&] { return Scenes::Find("WarnView") != nullptr; });
  Advance(1);
  EXPECT_TRUE(View->battle->Interactable());
  EXPECT_FALSE(View->firstBattleMarker->ActiveSelf());
  EXPECT_EQ(Account().Flags.ValueOr(GameHelper::StartedBattle), GameHelper::Pass);
  Logged.TakeErrors();

  Net::Client::Instance()->Disconnect();
  Click(View->battle);
  Quillet::NetClock::Advance(std::chrono::seconds(3));
  // The time-out comes from the network's thread, which the fast clock does not wait for.
  EXPECT_TRUE(Sandbox::StepUntil([&] { return View->battle->Interactable(); }));
  EXPECT_THAT(Logged.TakeErrors(), Not(IsEmpty()));
}

TEST_F(HubTest, TheStartScreenFollowsOnALogoutThatThePublisherTells) {
  EventManager::QueueEvent(ReceiveLogoutEvent());
  Advance(3);
  EXPECT_EQ(Scenes::Active().Name(), "S_Start");
  EXPECT_THAT(Logged.TakeErrors(), testing::Each(HasSubstr("[Quillet]")));
}

TEST_F(HubTest, TheConnectionWindowFollowsTheNotices) {
  using enum UIReconnectEventType;
  const auto after = [&](UIReconnectEventType notice) {
    EventManager::QueueEvent(UIReconnectEvent(notice));
    Step(2);
    return std::array{Hub->reconnectWindow->ActiveSelf(), Hub->imageLoading->ActiveSelf(),
                      Hub->msgboxTimeout->ActiveSelf(), Hub->msgboxBacktoLogin->ActiveSelf()};
  };
  EXPECT_THAT(after(Disconnect), ElementsAre(false, false, false, false));
  EXPECT_THAT(after(ReconnectTimeLong), ElementsAre(true, true, false, false));
  EXPECT_THAT(after(ReconnectOK), ElementsAre(false, false, false, false));
  EXPECT_THAT(after(ReconnectTimeout), ElementsAre(true, false, true, false));
  Net::Client::Instance()->Disconnect();
  Advance(0.5f);
  Click(View->btnReconnect);
  EXPECT_TRUE(Net::Client::Instance()->IsConnected());
  EXPECT_THAT(after(MultiDevErr), ElementsAre(true, false, false, true));
  EXPECT_THAT(Logged.TakeErrors(), testing::Contains("您已断线 将清理数据跳转主界面！"));

  const std::string score = View->playerView->textPlayerEvaluateScore->GetText();
  Click(View->btnBacktoLogin);
  ASSERT_EQ(Scenes::Active().Name(), "S_Start");
  EXPECT_THAT(Logged.TakeErrors(), testing::Each(HasSubstr("[Quillet]")));
  HomeRoad::PressStart();
  View = HomeRoad::AwaitHub()->view;
  EXPECT_EQ(View->Text_PlayerName->GetText(), "晨星");
  EXPECT_EQ(View->playerView->textPlayerEvaluateScore->GetText(), score);
  EXPECT_THAT(Scenes::FindAll<UISystem>(), SizeIs(1));
}

TEST_F(HubTest, AStartLeadsToTheMainChapterThatWasPlayedLastOrOnFromItsVictory) {
  const struct {
    int Current, Played, RoomsOfSecond;
    bool IsStarting;
    std::string New, Shown;  // the chapter that is announced, and the one that then stands in the hub
    std::vector<int> Open = {1101, 1102, 2101};
  } cases[] = {{1101, 1101, 3, false, "", "01 废弃铸造厂"},
               {4001, 1101, 3, false, "", "01 废弃铸造厂"},
               {4001, 1102, 3, false, "", "02 铸造厂深层"},
               {1101, 1101, 0, true, "", "01 废弃铸造厂"},
               {1101, 1101, 0, false, "02 铸造厂深层", "02 铸造厂深层"},
               {1101, 1101, 0, false, "", "02 铸造厂深层"},
               {1101, 1101, 0, true, "", "01 废弃铸造厂"},
               {1102, 1102, 6, false, "", "02 铸造厂深层", {1101, 1102}},
               {1102, 1102, 6, false, "01 废弃铸造厂 困难", "01 废弃铸造厂 困难"},
               {1102, 1102, 6, false, "", "01 废弃铸造厂 困难"}};
  const auto headline = [](const auto& number, const auto& name, const auto& hardMark) {
    return number->GetText() + " " + name->GetText() + (hardMark->ActiveSelf() ? " 困难" : "");
  };
  for (int number = 0; const auto& login : cases) {
    SCOPED_TRACE(number++);
    Edit([&](const Server::Turn& turn) {
      turn.Chapters().CurrentChapterId = login.Current;
      turn.Chapters().CurrentMainChapterId->Set(1, login.Played);
      turn.Chapters().CurrentMaxMainChapterId->Set(1, 1102);
      turn.Chapters().ChapterProgress->Set(1101, 6);
      turn.Chapters().ChapterProgress->Set(1102, login.RoomsOfSecond);
      *turn.Chapters().UnlockChapterIds = login.Open;
    });
    PlayerPrefsMgr::SetInt("UnfinishedStart", login.IsStarting);
    LogInAgain();
    Advance(2);
    const Ref<UnlockChapterInfo> news = Scenes::FindFirst<UnlockChapterInfo>();
    EXPECT_EQ(news ? headline(news->textChapterIdx, news->textChapterTitle, news->hardChapterMark) : "", login.New);
    if (news) Click(View->main);
    EXPECT_EQ(headline(View->chapterIdx, View->chapterTitle, View->hardChapterMark), login.Shown);
  }
}

TEST_F(HubTest, ALostLineIsToldAndTheNextRequestMendsIt) {
  Net::Client::Instance()->ForceDisconnect();
  const auto tells = [](const Ref<Label>& label) { return label->GetText() == "与服务器的连接已断开"; };
  ASSERT_TRUE(Sandbox::StepUntil([&] { return std::ranges::any_of(Scenes::FindAll<Label>(), tells); }));

  EventManager::QueueEvent(NetworkEvent::SaveData(GameHelper::StartedBattle, GameHelper::Pass));
  Step();
  Quillet::NetClock::Advance(std::chrono::seconds(3));
  const auto isSaved = [] { return GameHelper::NetSavaPassed(GameHelper::StartedBattle); };
  EXPECT_TRUE(Sandbox::StepUntil(isSaved, Sandbox::FrameTime));
  EXPECT_THAT(Logged.TakeErrors(), testing::Contains(StartsWith("网络错误")).Times(1));
}

TEST_F(HubTest, ANameIsCutByWholeCharactersAndShownWithoutMarkup) {
  const Ref<UIRenameWindowView> window = View->renameWindowView;
  View->RefreshRenameWindowView();
  Advance(0.5f);
  EXPECT_THAT(window->Input_NamaField->GetText(), Not(IsEmpty()));
  EXPECT_THAT(Layouts::TextFaults(window->Owner()), IsEmpty());
  for (const auto& [typed, kept] : {std::pair{"一二三四五六七八九", "一二三四五六七八"}, {"1234567𠮷", "1234567"}}) {
    window->Input_NamaField->SetText(typed);
    EXPECT_EQ(window->Input_NamaField->GetText(), kept);
  }

  HomeRoad::GiveName(" ");
  EXPECT_FALSE(window->Btn_Confirm->IsUsable());
  window->Input_NamaField->SetText("");
  window->OnConfirmName();
  window->GetRandomName();
  EXPECT_FALSE(window->Btn_Confirm->IsUsable()) << "the server has yet to judge the first name";
  Advance(1);
  EXPECT_TRUE(window->Btn_Confirm->IsUsable());
  EXPECT_THAT(window->Text_Tip->GetText(), HasSubstr("名字中含有非法字符"));
  EXPECT_THAT(Logged.TakeErrors(), SizeIs(1));
  HomeRoad::GiveName("<b>x</b>");
  EXPECT_FALSE(IsShown(window));
  EXPECT_THAT(View->Text_PlayerName->ShownLines(), ElementsAre("<b>x</b>"));
}

TEST_F(HubTest, WhateverTakesTheKeysANameIsTypedOnAndEnterConfirmsIt) {
  const Ref<UIRenameWindowView> window = View->renameWindowView;
  window->Show(true);
  Advance(0.5f);
  const std::function<void()> distractions[] = {[] { Pointing::Tap(KeyCode::Escape); },
                                                [&] { Pointing::Click(*window->Text_Tip); },
                                                [&] {
                                                  Pointing::Drag(*window->Btn_Confirm, Vector2{0, 300});
                                                }};
  std::string name;
  for (const auto& distract : distractions) {
    distract();
    Step();
    Pointing::Type("星");
    EXPECT_EQ(window->Input_NamaField->GetText(), name += "星");
  }
  Pointing::Tap(KeyCode::Return);
  Advance(1);
  EXPECT_FALSE(IsShown(window));
  EXPECT_EQ(View->Text_PlayerName->GetText(), name);
}

TEST_F(HubTest, TheSettingsLeadToANewNameAndBackWithTheOldOne) {
  Click(View->playerView->btnHead);
  const Ref<SettingsWindow> settings = Scenes::FindFirst<SettingsWindow>();
  const std::string former = settings->textName->GetText();
  for (const auto& [key, name] : {std::pair{KeyCode::Escape, former}, {KeyCode::Return, "新名"}}) {
    Click(settings->btnRename);
    Pointing::Type("新名");
    Pointing::Tap(key);
    Advance(1);
    EXPECT_FALSE(IsShown(View->renameWindowView));
    EXPECT_EQ(settings->textName->GetText(), name);
  }
}

TEST_F(HubTest, TheSettingsKeepAMutedVolumeAndShowTheAnnouncement) {
  Click(View->playerView->btnHead);
  const Ref<SettingsWindow> settings = Scenes::FindFirst<SettingsWindow>();
  EXPECT_EQ(settings->textChapter->GetText(), "第1章 第1关");
  EXPECT_THAT(Layouts::TextFaults(settings->Owner()), IsEmpty());
  Click(settings->sliderBGM);
  Click(settings->toggleBGM);
  Click(settings->textName);
  EXPECT_TRUE(GameSettings::Instance()->IsBGMMute());
  EXPECT_NEAR(GameSettings::Instance()->GetBGMVolume(), 0.5f, 0.02f);
  EXPECT_FALSE(settings->sliderBGM->Interactable());

  Click(settings->btnAnnounce);
  EXPECT_THAT(settings->dlgAnnounce->Text_Content->GetText(), StartsWith("欢迎"));
  Click(settings->dlgAnnounce->Btn_Confirm);
  Click(settings->btnClose);
  EXPECT_FALSE(IsShown(settings) || IsShown(settings->dlgAnnounce));
}

TEST_F(HubTest, TheSettingsChooseThePicturesQualityAndItsFrames) {
  Click(View->playerView->btnHead);
  const Ref<SettingsWindow> settings = Scenes::FindFirst<SettingsWindow>();
  const auto tab = [&](const std::string& name) {
    return settings->GetTransform().Find("Window/Content/Picture/" + name)->GetComponent<Toggle>();
  };
  EXPECT_TRUE(tab("Quality/High")->IsOn() && tab("FrameLimit/Limit60")->IsOn());
  Click(tab("Quality/Low"));
  Click(tab("FrameLimit/Limit30"));
  EXPECT_LT(Graphics::SceneScale(), 1);
  EXPECT_EQ(Application::Settings().TargetFrameRate, 30);
  EXPECT_FALSE(tab("Quality/High")->IsOn());
}

TEST_F(HubTest, TheSettingsOfAPlayerWhoHasCompletedAllShowTheLastChapter) {
  for (const auto& [id, chapter] : ChapterSystem::MapChapterIdToData)
    chapter->currentCompleteLevel = chapter->levelLength;
  ASSERT_EQ(ChapterSystem::Instance().GetLatestChapter(), 0);
  Click(View->playerView->btnHead);
  const Ref<SettingsWindow> settings = Scenes::FindFirst<SettingsWindow>();
  EXPECT_EQ(settings->textChapter->GetText(), "第2章 第6关");
  EXPECT_FALSE(settings->hardChapterMark->ActiveSelf());

  ChapterSystem::MapChapterIdToData.At(2101)->currentCompleteLevel = 0;
  settings->UpdateData();
  EXPECT_EQ(settings->textChapter->GetText(), "第1章 第1关");
  EXPECT_TRUE(settings->hardChapterMark->ActiveSelf());
  EXPECT_THAT(Layouts::TextFaults(settings->Owner()), IsEmpty());
}

TEST_F(HubTest, TheGuideWaitsChainsAndSavesItsCheckpoints) {
  UIMainGuideCtrl& guide = *Hub->_guideCtrl;
  // The lit page button does nothing by itself.
  const Ref<Image> target = View->main->GetComponent<Image>();
  guide.guideTaregts.clear();
  for (int idx = 1; idx <= 10; ++idx) guide.AddNodeTarget(idx, target);
  guide.SetCurrentIdx(0);

  // What is asked for, whether it chains, and how many clicks then end steps. One on the target ends a text with it.
  const std::tuple<int, bool, int> requests[] = {{1, false, 1}, {3, false, 0}, {2, false, 1}, {3, false, 1},
                                                 {4, true, 2},  {7, false, 1}, {8, true, 2}};
  std::vector<int> resumePoints;
  for (const auto& [idx, autoNext, clicks] : requests) {
    EventManager::QueueEvent(ShowMainSceneGuide(idx, autoNext, nullptr));
    Advance(1);
    int made = 0;
    for (; Hub->guidePage->ActiveSelf() && made < 10; ++made) Click(target);
    EXPECT_EQ(made, clicks) << "step " << idx;
    resumePoints.push_back(guide.GetNetSave());
  }
  EXPECT_THAT(resumePoints, ElementsAre(1, 1, 1, 1, 5, 5, 10));
  EXPECT_THAT(Account().Flags.Keys(), IsSupersetOf({"Main_01", "Main_05", "Main_10"}));
}

TEST_F(HubTest, AHastyHandEndsAGuidesTextOnceItCanHaveBeenRead) {
  EventManager::QueueEvent(ShowMainSceneGuide(10, false, nullptr));
  Step();
  ASSERT_TRUE(Hub->guidePage->ActiveSelf());
  const double shownAt = Sight::Now();
  while (Hub->guidePage->ActiveSelf() && Sight::Now() < shownAt + 5) Pointing::Click(Vector2{8, 600});
  EXPECT_NEAR(Sight::Now() - shownAt, Sight::TimeToSee, 0.1);
}

TEST_F(HubTest, TheGuideWaitsWhileSomethingElseIsInFrontOfWhatItPointsAt) {
  LevelUp();
  for (const Ref<Button>& way : {View->mastery, View->chapterShift, View->btnOpenTask, View->btnOpenSign,
                                 View->playerBag, View->playerView->btnHead, View->Btn_ChapterReward}) {
    SCOPED_TRACE(way->Owner().Name());
    Hub->_guideCtrl->SetCurrentIdx(10);
    Hub->guidePage->SetActive(false);
    Pointing::Click(*way);
    Advance(0.1f);
    Hub->_guideCtrl->SetCurrentIdx(1);
    EventManager::QueueEvent(ShowMainSceneGuide(1, false, nullptr));
    Advance(1);
    EXPECT_FALSE(Hub->guidePage->ActiveSelf());
    Leave();
    EXPECT_TRUE(Hub->guidePage->ActiveSelf() && IsShown(View->battle));
  }
  Click(View->character);
  EXPECT_EQ(Hub->_guideCtrl->CurrentIdx(), 2);
  EXPECT_TRUE(Hub->guidePage->ActiveSelf());
}

TEST_F(HubTest, TheScriptsCameraShowsOneSetUpAtATime) {
  MainCamCtrl& camera = *MainCamCtrl::Instance();
  camera.CreateHomeMenuChapterModel(1101);
  EXPECT_EQ(camera.m_HomeMenuChapterIns->GetTransform().Parent(), &camera.mainScene_Normal->GetTransform());
  camera.CameraToNightMareView([] { ADD_FAILURE(); }, 0.5f);
  Advance(0.6f);
  EXPECT_EQ(Camera::Main()->FieldOfView, 30);
  EXPECT_TRUE(camera.nightMareViewObjs->ActiveSelf() && !camera.mainViewObjs->ActiveSelf());
  camera.CameraToMainView(nullptr, 0);
  EXPECT_TRUE(camera.m_HomeMenuChapterIns->ActiveInHierarchy() && !camera.nightMareViewObjs->ActiveSelf());

  camera.CreateHomeMenuChapterModel(7);
  camera.CreateNightMareBoss(7);
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre("当前主界面显示章节不存在:7", "当前噩梦首领看板BOSS 不存在:7"));
  EXPECT_FALSE(camera.m_HomeMenuChapterIns);
}
