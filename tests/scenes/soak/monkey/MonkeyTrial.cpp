#include "MonkeyTrial.h"

#include "../../common/Acts.h"
#include "app/Launcher.h"
#include "data/design/equipment/ArmorTables.h"
#include "data/design/items/ItemTables.h"
#include "engine/base/types/Describe.h"
#include "engine/render/Graphics.h"
#include "engine/scene/Scenes.h"
#include "game/requests/Exchange.h"
#include "net/game/connection/Client.h"
#include "net/protocol/transport/io/Timer.h"
#include "server/LocalServer.h"
#include "server/rules/Course.h"
#include "server/rules/Rules.h"

using namespace engine;
using namespace Internet::Data;
using Requests::With;
using Touring::TheServer;

namespace {

constexpr int LeastStamina = 30, ArchivedRoom = 10;
constexpr int RefreshEvery = 100, FlightEvery = 40;  // inputs

void GiveGoods(const Server::Turn& turn) {
  const int plenty = turn.Random.Range(0, 2) == 0 ? 200 : 5000;
  auto goods = Blank<ItemAddInfo>();
  for (const auto& item : *turn.Tables.ItemConfig) goods.Items->Set(item->ItemID, turn.Random.Range(1, plenty));
  goods.Items->Set(static_cast<int>(ITEM_TYPE::COIN), plenty * 1000);
  goods.Items->Set(static_cast<int>(ITEM_TYPE::EXP), turn.Random.Range(1000, 25000));
  for (const auto& armor : *turn.Tables.ArmorConfig)
    turn.AddGoods(GOODS::ARMOR, armor->Id, turn.Random.Range(0, 4), goods);
  turn.Give(goods);
  Server::Derive(turn);
}

// The run stays open when its chapter has more rooms.
void WinRooms(const Server::Turn& turn, const Server::Course& course, int rooms) {
  turn.Give(ITEM_TYPE::STAMINA, course.Stamina);
  Serve(turn, With<&EnterChapter::ChapterId>(course.Id));
  for (int room = 0; room <= rooms; ++room) {
    Serve(turn, EnterLevel());
    Serve(turn, With<&BattleEnd::Succeed>(true));
  }
}

void WinChapters(const Server::Turn& turn) {
  for (const Server::Course& course : Server::Course::All(turn)) {
    if (course.Kind != CHAPTER_TYPE::MAIN_CHAPTER) continue;
    WinRooms(turn, course, course.LastRoom);
    if (turn.Random.Range(0, 3) == 0) return;
  }
}

void ArchiveEndlessRun(const Server::Turn& turn) {
  const std::vector<Server::Course> courses = Server::Course::All(turn);
  WinRooms(turn, *std::ranges::find(courses, CHAPTER_TYPE::INFINITY_SPACE, &Server::Course::Kind), ArchivedRoom);
  Serve(turn, SetBattleArchive());
  Serve(turn, BattleEnd());
  turn.Chapters().InstanceCount->Clear();
}

}  // namespace

bool MonkeyTrial::IsLoggedIn() {
  return Scenes::Active().Name() != "S_Start" && Net::Client::Instance()->IsConnected();
}

Routine MonkeyTrial::Play() {
  Quillet::NetClock::Hold();
  // What is logged at every logout, and of an answer that it doesn't wait for.
  Excuse({"Quillet Client Disconnect", "stopped 2", "-1006 connection reset"});
  const Task<> opening = Launcher::Instance()->Open("S_Start");
  co_await opening;
  try {
    co_await PlayGame();
  } catch (const std::exception& error) {
    Log::Error("Seed {0}, input {1}: {2}{3}", Seed(), inputs_, error.what(), monkey_.LastInputs());
  }
  if (Asked().Pictures.empty() || !Graphics::DrawOffScreen()) co_return;
  co_await NextFrame();
  co_await EndOfFrame();
  Graphics::SaveScreenshot(std::filesystem::path(Asked().Pictures) / Format("{0}-{1}.png", Owner().Name(), Seed()));
}

Routine MonkeyTrial::PlayInput() {
  co_await monkey_.Act();
  if (++inputs_ % RefreshEvery == 0) co_await Refresh();
  if (inputs_ % FlightEvery == 0) co_await monkey_.FlyAWhile();
}

// The frame waits for the answer, which the pushes precede.
Routine MonkeyTrial::Refresh() {
  TheServer().Edit([](const Server::Turn& turn) {
    turn.Player().PlayerTime->LastStaminaUpdate = turn.Now;
    turn.Give(ITEM_TYPE::STAMINA, LeastStamina - turn.Held(ITEM_TYPE::STAMINA));
    Server::SettleTime(turn);
  });
  if (!IsLoggedIn()) co_return;
  const auto asking = Data::Request(LoadData());
  co_await asking;
}

Routine MonkeyTrial::ProveUnlocked() {
  co_await Refresh();
  co_await monkey_.GoHome();
  co_await Refresh();
  co_await monkey_.StartBattle();
}

void MonkeyTrial::Stock() {
  for (const auto change : {&GiveGoods, &WinChapters, &ArchiveEndlessRun}) TheServer().Edit(change);
}

DESCRIBE(MonkeyTrial) { type.Inherits<Soak>(); }
