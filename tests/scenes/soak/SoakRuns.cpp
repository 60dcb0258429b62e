#include <cstdio>

#include "Sorties.h"
#include "app/Launcher.h"
#include "data/design/buffs/BuffTables.h"
#include "data/design/buffs/BuffWeightTables.h"
#include "engine/base/system/Random.h"
#include "engine/base/types/Describe.h"
#include "server/LocalServer.h"
#include "server/rules/Turn.h"

using namespace engine;

// One run from each seed. Any 96 seeds in a row have every chapter with every weapon at every pace.
class SoakRuns : public Sorties {
 public:
  int Runs = 200;

 protected:
  Routine Play() override {
    co_await Arrive();
    co_await OwnEverything();
    for (uint64_t seed = Seed(); seed < Seed() + Count(Runs); ++seed) {
      Random::Seed(seed);
      const Plan plan = PlanOf(seed);
      std::fputs(Format("Seed {0}, chapter {1}, {2}: ", seed, plan.Chapter, plan.ToString()).c_str(), stdout);
      std::fflush(stdout);
      FavourNewBuffs();
      co_await Fly(plan);
      std::puts(Format("{0}, digest {1:x16}", ThePilot->Last().ToString(), Watch.Digest()).c_str());
      won_ += ThePilot->Last().HasWon;
    }
  }

  std::string Summary() const override {
    return Format("{0} runs, {1} won, {2} of {3} buffs taken, digest {4:x16}", Count(Runs), won_,
                  ThePilot->TimesTaken.size(), usualWeights_.size(), Watch.Digest());
  }

 private:
  Plan PlanOf(uint64_t seed) const {
    Plan plan{.Chapter = Chapters[seed % Chapters.size()],
              .Weapon = Weapons[(seed + seed / Chapters.size()) % Weapons.size()],
              .Frames = static_cast<Pace>(seed % 3)};
    // Most pilots are sturdy, or the late rooms would hardly be seen.
    if (Random::Range(0, 4) > 0) plan.Attack = static_cast<float>(Random::Range(1, 4)), plan.Hp = 20;
    if (Random::Range(0, 8) == 0) plan.Style = PilotStyle::Careless;
    if (Random::Range(0, 8) == 0) plan.GivesUpInRoom = Random::Range(1, 12);
    plan.Resumes = Random::Range(0, 3) == 0;
    return plan;
  }

  // The server draws those that no run has taken far more often, or the rare ones would hardly be seen.
  void FavourNewBuffs() {
    Launcher::Instance()->LocalServer()->Edit([this](const Server::Turn& turn) {
      for (const auto& rate : *turn.Tables.BuffWeightAConfig) {
        const auto buff = turn.Tables.BuffBaseConfig->GetInfo(rate->BuffID);
        if (!buff || buff->BaseWeight * rate->WeightRate <= 0) continue;
        const float usual = usualWeights_.try_emplace(buff->Id, buff->BaseWeight).first->second;
        buff->BaseWeight = ThePilot->TimesTaken.contains(buff->Id) ? usual : usual * 30;
      }
    });
  }

  int won_ = 0;
  std::map<int, float> usualWeights_;  // of the buffs on offer

  DESCRIBED(SoakRuns)
};

DESCRIBE(SoakRuns) { type.Inherits<Sorties>().Fields<&SoakRuns::Runs>(); }
