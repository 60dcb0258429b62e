#pragma once
#include <atomic>
#include <mutex>

#include "app/Options.h"
#include "engine/base/Log.h"
#include "engine/scene/Component.h"

// A trial that uses the whole game for long, from an empty user folder, at a fixed seed and date. It stays across
// scenes. When Play has ended and no error was logged, it prints "NAME OF ITS OBJECT: SUMMARY". Any other end of the
// program is a failure.
class Soak : public engine::Component {
 public:
  bool KeepsUserFolder = false;  // it goes on from what its last start left

  static const Options& Asked();
  static int Count(int usual) { return Asked().Count.value_or(usual); }
  static uint64_t Seed() { return Asked().Seed.value_or(1); }

 protected:
  void OnStart() override;
  void OnDestroy() override;

  // It opens the first scene itself. What it throws is an error.
  virtual engine::Routine Play() = 0;
  virtual std::string Summary() const = 0;

  int Errors() const { return errors_; }
  // Until the next call, errors that contain one of these texts are neither counted nor printed.
  void Excuse(std::vector<std::string> texts);

 private:
  engine::Routine Run();
  void Begin() const;
  void Note(const engine::LogEntry& entry);

  std::atomic<int> errors_ = 0;
  int receiver_ = 0;
  std::mutex mutex_;  // for the excuses, as any thread logs
  std::vector<std::string> excuses_;

  DESCRIBED(Soak)
};
