/*
 * Plays day after day on a desk of its own, which holds the keen player's record, and uses the
 * running game only for real battles. Each session settles time, collects and spends, fights the
 * courses not yet won, then repeats known ones by the rules. Fight hands the desk's record to the
 * launcher's server, flies, and takes the server's record back; it also stores the result that
 * Repeat replays. RowOf turns the record into a table row at the end of each day.
 */
#include <cstdio>
#include <map>
#include <set>

#include "KeenPlayer.h"
#include "Sorties.h"
#include "app/Launcher.h"
#include "data/design/progress/SystemTables.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Application.h"
#include "game/requests/Exchange.h"
#include "server/LocalServer.h"
#include "server/rules/Course.h"
#include "server/rules/Rules.h"
#include "ui/framework/controls/Gloss.h"

using namespace engine;
using namespace std::chrono_literals;
using Requests::With;
using Server::Course;
using Server::Turn;

namespace {

constexpr std::chrono::hours Sessions[] = {12h, 24h};  // so that no stamina is lost
constexpr int TriesADay = 2;                           // of what is not beaten yet

std::string Named(const auto& piece) {
  return Format("{0} {1}", Text::ToLower(ToString(piece.Quality)), Gloss::Of(*piece.Name));
}

std::vector<Server::Armor> WornArmor(const Server::PlayerInfo& player) {
  std::vector<Server::Armor> worn;
  for (const auto& [id, armor] : *player.PlayerBag->Armors) {
    if (armor->IsEquiped) worn.push_back(*armor);
  }
  return worn;
}

// What a player would tell friends about.
std::set<std::string> Achievements(const Server::PlayerInfo& player, const Vantrel::Data::VantrelData& tables) {
  // Being a set, it merges equal texts, such as two chips of the same quality and name, and it is
  // sorted, which the comparison in RowOf needs.
  std::set<std::string> all;
  // The asterisks are Markdown's bold. They also sort before letters, so the bold entries lead the
  // list of news.
  for (const int chapter : *player.ChapterState->CompleteChapterIds) all.insert(Format("**chapter {0}**", chapter));
  for (const auto& [id, weapon] : *player.PlayerBag->Weapons) all.insert(Format("**{0}**", Gloss::Of(*weapon->Name)));
  for (const auto& [id, chip] : *player.PlayerBag->BioChips) all.insert(Named(*chip));
  for (const Server::Armor& armor : WornArmor(player)) all.insert(Named(armor));
  for (size_t slot = 1; slot <= player.PlayerSlots->MainBioChipSlots->size(); ++slot)
    all.insert(Format("chip slot {0}", slot));
  for (const auto& system : *tables.SystemOpenConfig) {
    const bool isClosed = player.BusinessModControl->BusinessModNotFlag->At(Server::BUSINESS_MOD{system->Id});
    if (const std::string name = Gloss::Of(system->SystemName); !isClosed && !name.empty()) all.insert(name);
  }
  // A difficulty of 3 adds nightmares 1, 2 and 3, so that a step over several in one day still
  // lists each of them.
  for (int boss = 1; boss <= player.BossFightInfo->Difficulty; ++boss) all.insert(Format("**nightmare {0}**", boss));
  return all;
}

}  // namespace

// What a change of the tables does to a keen player's first 30 days, as a Markdown table. A chapter is fought for real
// until it is won; further runs go by the rules alone, and end as the latest real one did.
class SoakCalendar : public Sorties {
 public:
  int Days = 30;
  PilotStyle Style = PilotStyle::Newcomer;

 protected:
  Routine Play() override {
    co_await Arrive();
    // Midnight of the current day, from which all sessions are counted. It is set before OpenDesk,
    // because the desk takes its time from now_.
    const DateTime start = now_ = DateTime::Now().Date();
    ThePilot->Style = Style;
    co_await OpenDesk();
    std::puts(
        "| Day | Level | New | Slots | Weapons' stars | Armor's steps | Chips' stars | Corridor's rooms | "
        "Nightmare's phase | Coins | Diamonds |\n| - | - | - | - | - | - | - | - | - | - | - |");
    for (int day = 1; day <= Count(Days); ++day) {
      // Both sessions of a day share these tries: two defeats at noon leave none for the evening.
      tries_.clear();
      for (const std::chrono::hours hour : Sessions) {
        // On day 2 the sessions are 24 + 12 = 36 and 24 + 24 = 48 hours after the start, so the
        // second falls on the midnight that ends the day.
        now_ = start + (day - 1) * 24h + hour;
        co_await PlaySession();
      }
      std::puts(RowOf(day).c_str());
      // Rows show up as they are made, also in a pipe or file, and survive if a later day fails.
      std::fflush(stdout);
    }
  }

  std::string Summary() const override { return Format("{0} days, {1} real battles", Count(Days), battles_); }

 private:
  // What the latest real battle of a course came to. Rooms is how many of them a repeat wins; 0
  // means that there is nothing to repeat.
  struct Result {
    bool HasWon = false;
    int Rooms = 0, BossStage = 0, BossDamage = 0;
  };

  // It keeps the player, whom the game's own server has only for the real battles.
  Routine OpenDesk() {
    tables_ = std::make_shared<Vantrel::Data::VantrelData>();
    const Task<> reading = tables_->ReadAllDataMT();
    // The desk and the player are built on these tables, so the reading has to end first.
    co_await reading;
    const std::filesystem::path folder = Application::Settings().PersistentDataPath / "calendar";
    // The desk asks the lambda for the time, so its clock moves only when Play sets now_.
    desk_.emplace(Server::Settings{folder, "keen", [this] { return now_; }, Seed()}, tables_);
    player_.emplace(*desk_, *tables_);
    desk_->Edit([&](const Turn& turn) {
      // The desk starts from the record that the game's own server has at this moment.
      turn.Saved = Launcher::Instance()->LocalServer()->Current();
      courses_ = Course::All(turn);
    });
  }

  Routine PlaySession() {
    desk_->SettleTime();
    player_->Collect();
    player_->Spend();
    for (const Course& course : courses_) {
      // The reference writes through to today's count. Ask stands last in the condition below, so
      // a chapter is entered only if it is unwon and has a try left.
      int& tries = tries_[course.Id];
      while (!results_[course.Id].HasWon && tries < TriesADay &&
             player_->Ask(With<&Server::EnterChapter::ChapterId>(course.Id))) {
        ++tries;
        co_await Fight(course);
        player_->Collect();
        player_->Spend();
      }
    }
    // Only courses with an InstanceId are repeated here, each until Repeat refuses. The test for
    // the endless kind follows the call, so that kind still gets its one run. What stamina is left
    // then goes to the best main chapter.
    for (const Course& course : courses_) {
      const bool isEndless = course.Kind == Server::CHAPTER_TYPE::INFINITY_SPACE;  // one run will do
      while (course.InstanceId != 0 && Repeat(course) && !isEndless) continue;
    }
    while (Repeat(BestMainChapter())) continue;
    player_->Collect();
    player_->Spend();
  }

  Routine Fight(Course course) {
    // The game would miss what is worn in its bag if that lost the old pieces at once.
    Routine dressing = Edit([this](const Turn& turn) {
      // This first change only adds pieces and switches the slots; nothing leaves the game's bag
      // yet.
      const Server::PlayerInfo player = player_->Record();
      const auto add = [](const auto& pieces, const auto& bag) {
        for (const auto& [id, piece] : *pieces) bag->Set(id, piece);
      };
      add(player.PlayerBag->Weapons, turn.Bag().Weapons);
      add(player.PlayerBag->Armors, turn.Bag().Armors);
      add(player.PlayerBag->BioChips, turn.Bag().BioChips);
      turn.Player().PlayerSlots = player.PlayerSlots;
    });
    co_await dressing;
    // Now that the new pieces are worn, the desk's whole record can replace the server's, and
    // pieces that the player no longer has disappear.
    Routine arriving = Edit([this](const Turn& turn) { turn.Saved = desk_->Current(); });
    co_await arriving;
    co_await Enter(course.Id);
    ThePilot->Fly();
    while (ThePilot->IsFlying()) co_await NextFrame();
    const Pilot::Outcome& end = ThePilot->Last();
    if (!end.IsBackHome) throw std::runtime_error("the pilot is stuck");
    desk_->Edit([&](const Turn& turn) {
      // The whole record comes back, so the desk has whatever the battle gave or used up.
      turn.Saved = Launcher::Instance()->LocalServer()->Current();
      const Server::BossFightInfo& boss = *turn.Player().BossFightInfo;
      const bool isLimitless = course.Kind == Server::CHAPTER_TYPE::NIGHTMARE_BOSS;
      // A win counts all rooms up to the last; a defeat in room 7 counts 6. A nightmare is never
      // stored as won, so it is fought for real again on later days.
      results_[course.Id] = {end.HasWon && !isLimitless, end.HasWon ? course.LastRoom : end.Room - 1, boss.Phase,
                             boss.Damage};
    });
    ++battles_;
    Log::Info("{0}; {1}", end.ToString(), end.RoomsToString());
  }

  bool Repeat(const Course& course) {
    const Result& result = results_[course.Id];
    // Rooms is tested before Ask, so that no run is entered that could not be replayed.
    if (result.Rooms == 0 || !player_->Ask(With<&Server::EnterChapter::ChapterId>(course.Id))) return false;
    desk_->Edit([&](const Turn& turn) {
      using R = Server::BattleEnd;
      const auto won =
          With<&R::Succeed, &R::NightmareBossStage, &R::NightmareBossDamage>(true, result.BossStage, result.BossDamage);
      // With 6 rooms in the result, the rooms up to index 6 are won and the loop stops at 7. It
      // stops earlier if a win closes the run.
      while (turn.Saved.IsRunning && turn.Chapters().CurrentLevelIdx <= result.Rooms) {
        Serve(turn, Server::EnterLevel());
        Serve(turn, won);
      }
      // A run that is still open ends with a BattleEnd whose fields are left at their defaults, as
      // the real one ended short of the last room.
      if (turn.Saved.IsRunning) Serve(turn, R());
    });
    // True means that a run took place, not that it was won; the callers loop until entry is
    // refused.
    return true;
  }

  // By what it gives for its stamina.
  const Course& BestMainChapter() {
    // Courses that cost nothing or are not won are worth 0, and so are rooms of another chapter.
    // Two rooms that each give 10 experience and 40 gold for 5 stamina in all are worth 100 / 5 =
    // 20. If all are worth 0, the first course is returned and Repeat decides whether it can be
    // played.
    const auto worth = [this](const Course& course) {
      float sum = 0;
      if (course.Stamina == 0 || !results_[course.Id].HasWon) return sum;
      for (const auto& room : *course.Rooms) sum += room->ChapterId == course.Id ? room->UserExp + room->Gold : 0;
      return sum / course.Stamina;
    };
    return *std::ranges::max_element(courses_, {}, worth);
  }

  std::string RowOf(int day) {
    const Server::PlayerInfo player = player_->Record();
    std::vector<std::string> news, slots, weapons, armor, chips;
    const std::set<std::string> achieved = Achievements(player, *tables_);
    // The exchange stores today's set and hands over yesterday's, so each row lists only what is
    // new. On the first day that is everything.
    std::ranges::set_difference(achieved, std::exchange(achieved_, achieved), std::back_inserter(news));
    slots.push_back(ToString(player.PlayerSlots->WeaponSlotStat->SlotLevel));
    for (const auto& [part, slot] : *player.PlayerSlots->ArmorSlotStats) slots.push_back(ToString(slot->SlotLevel));
    for (const auto& [id, weapon] : *player.PlayerBag->Weapons) weapons.push_back(ToString(weapon->StarLevel));
    for (const Server::Armor& piece : WornArmor(player)) armor.push_back(ToString(piece.QualityLevel));
    for (const auto& [id, chip] : *player.PlayerBag->BioChips) chips.push_back(ToString(chip->StarNum));
    const Server::BossFightInfo& boss = *player.BossFightInfo;
    const auto corridor = std::ranges::find(courses_, Server::CHAPTER_TYPE::INFINITY_SPACE, &Course::Kind);
    // The order must match the heading that Play prints.
    const std::vector<std::string> cells = {
        ToString(day),
        ToString(player.PlayerBase->Level),
        Text::Join(news, ", "),
        Text::Join(slots, " "),
        Text::Join(weapons, " "),
        Text::Join(armor, " "),
        Text::Join(chips, " "),
        ToString(player.ChapterState->ChapterProgress->ValueOr(corridor->Id)),
        Format("{0}: {1}", boss.Difficulty, boss.Phase),
        ToString(player.PlayerBag->Items->ValueOr(static_cast<int>(Server::ITEM_TYPE::COIN))),
        ToString(player.PlayerBag->Items->ValueOr(static_cast<int>(Server::ITEM_TYPE::DIAMOND)))};
    return Format("| {0} |", Text::Join(cells, " | "));
  }

  DateTime now_;
  Shared<Vantrel::Data::VantrelData> tables_;
  // Empty until OpenDesk has read the tables. The player is made from the desk and declared after
  // it, so it is destroyed first.
  std::optional<Server::Desk> desk_;
  std::optional<KeenPlayer> player_;
  std::vector<Course> courses_;
  std::map<int, Result> results_;
  std::map<int, int> tries_;  // of today
  std::set<std::string> achieved_;
  int battles_ = 0;

  DESCRIBED(SoakCalendar)
};

DESCRIBE(SoakCalendar) { type.Inherits<Sorties>().Fields<&SoakCalendar::Days, &SoakCalendar::Style>(); }
