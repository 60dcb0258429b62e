#include "../common/Acts.h"
#include "../common/Till.h"
#include "../soak/Soak.h"
#include "app/Launcher.h"
#include "engine/base/types/Describe.h"
#include "engine/render/Graphics.h"
#include "net/protocol/transport/io/Timer.h"
#include "server/LocalServer.h"

using namespace engine;

class Tour : public Soak {
 public:
  float AnswerDelay = 0;   // seconds
  bool IsForeign = false;  // the server

 protected:
  Routine Play() override {
    Quillet::NetClock::Hold();  // so that a slow machine lets no request time out
    if (!Asked().Pictures.empty() && Graphics::DrawOffScreen()) Graphics::SetDrawing(!Asked().Headless);
    const Task<> opening = Launcher::Instance()->Open("S_Start");
    co_await opening;
    Touring::TheServer().SetForeign(IsForeign);
    if (IsForeign) Touring::TheServer().Edit(&Touring::AddUnknowns);
    StartRoutine(Touring::Till::Watch(AnswerDelay));
    for (const Touring::Step& step : steps_) {
      const int errors = Errors();
      ++number_;
      co_await Take(step);
      co_await KeepPicture(step);
      if (Errors() != errors) Log::Error("Tour: step {0}, \"{1}\", failed", number_, step.Name);
      if (isStuck_) break;
    }
  }

  std::string Summary() const override { return Format("{0} steps passed", number_); }

 private:
  static constexpr float TweenTime = 0.4f;

  Routine Take(Touring::Step step) {
    std::vector<std::string> excused = IsForeign ? Touring::ErrorsOfUnknowns() : std::vector<std::string>();
    if (step.CutsTheLine) {
      excused.push_back("Quillet");
    } else {
      step.Acts.push_back(Touring::CanLeave());
    }
    Excuse(excused);
    try {
      co_await Touring::Perform(step.Acts);
    } catch (const std::exception& error) {
      Log::Error("Tour: {0}", error.what());
      isStuck_ = true;
    }
    co_await RealSeconds(TweenTime);
  }

  Routine KeepPicture(Touring::Step step) const {
    if (Asked().Pictures.empty()) co_return;
    Graphics::SetDrawing(true);
    co_await EndOfFrame();
    Graphics::SaveScreenshot(std::filesystem::path(Asked().Pictures) / Format("{0:000}-{1}.png", number_, step.Name));
    Graphics::SetDrawing(!Asked().Headless);
  }

  const std::vector<Touring::Step> steps_ = Touring::Steps();
  int number_ = 0;
  bool isStuck_ = false;

  DESCRIBED(Tour)
};

DESCRIBE(Tour) { type.Inherits<Soak>().Fields<&Tour::AnswerDelay, &Tour::IsForeign>(); }
