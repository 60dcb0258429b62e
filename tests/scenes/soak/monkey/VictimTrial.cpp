#include "../../Hand.h"
#include "MonkeyTrial.h"
#include "Standing.h"
#include "engine/base/json/Json.h"
#include "engine/base/text/Parse.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/controls/Button.h"
#include "game/requests/Exchange.h"
#include "ui/screens/start/UIServerCanvasView.h"

using namespace engine;
using namespace Requests;

// The game that KillsTrial starts. It reports the client's record when it has logged in, and again whenever the server
// has confirmed that it is saved. With a count it plays that many inputs; without, it only shows that it is not locked.
class VictimTrial : public MonkeyTrial {
 protected:
  Routine PlayGame() override {
    if (Count(0) > 0 && Seed() % RichEvery == 0) Stock();
    co_await LogIn();
    Report();
    if (Count(0) > 0 && Seed() % FightsEvery == 0) co_await ProveUnlocked();
    while (inputs_ < Count(0)) {
      co_await PlayInput();
      co_await Confirm();
    }
    co_await ProveUnlocked();
  }

  std::string Summary() const override { return "the battle button worked"; }

 private:
  static constexpr int RichEvery = 3, FightsEvery = 2;  // seeds
  static constexpr float LongestLogin = 60;

  Routine LogIn() {
    co_await RealSeconds(0.2f);
    co_await Use(Scenes::FindFirst<UIServerCanvasView>()->Btn_Start, 0);
    for (const float end = Time::RealNow() + LongestLogin; !IsLoggedIn(); co_await NextFrame()) {
      if (Time::RealNow() > end) throw std::runtime_error("the start does not reach the hub");
    }
    LoadData request;
    request.Key.Ensure().push_back(Standing::MarkKey);
    const auto asking = Data::Request(request);
    const Shared<GetSaveData> saved = co_await asking;
    if (!saved->Values->empty()) mark_ = Parse<int>(*saved->Values->front()->Value);
  }

  Routine Confirm() {
    if (!IsLoggedIn()) co_return;
    const auto asking = Data::Request(With<&SaveData::Key, &SaveData::Value>(Standing::MarkKey, ToString(++mark_)));
    co_await asking;
    Report();
  }

  void Report() const {
    Standing standing = Standing::Of(Record(), mark_);
    standing.IsInBattle = Monkey::IsInBattle();
    std::puts((std::string(Standing::Prefix) + Json::Write(standing)).c_str());
    std::fflush(stdout);
  }

  int mark_ = 0;

  DESCRIBED(VictimTrial)
};

DESCRIBE(VictimTrial) { type.Inherits<MonkeyTrial>(); }
