#pragma once
#include "scripting/rumbel/RumbelCommands.h"

namespace Torvane::Support::Lang::Rumbel {

// A loaded script. It runs its "$main" up to the next keyword, and waits there until the host lets it move on.
// RumbelEnv makes them.
class RumbelScript : public std::enable_shared_from_this<RumbelScript> {
 public:
  std::string Path;
  std::string ClassName;

  // Starts at once, unless `attachedScript` is including it. Throws RumbelException.
  void Load(std::string_view text, const std::string& filename, RumbelScript* attachedScript);
  // True, and nothing runs, when "$main" had completed before or is missing. After an error the script stands at the
  // command that failed.
  bool Step();
  // Inside a step, that step goes on afterwards.
  void AllowMoveNext();
  // Of a loop. False for one too many since the host last let the script move on.
  bool CountRound() { return ++rounds_ <= MaxRounds; }

  // Its functions then run as parts of `script`.
  void Attach(RumbelScript& script);
  // The first of a class name stays.
  void RegistInclude(engine::Shared<RumbelScript> script) { included_.TryAdd(script->ClassName, script); }
  engine::Shared<RumbelScript> GetInclude(const std::string& name) const { return included_.ValueOr(name); }
  // Whether this is the script of that path, or is included by it, directly or through others.
  bool IsWithin(const std::string& path) const { return Path == path || (includer_ && includer_->IsWithin(path)); }
  // Throws RumbelException.
  std::shared_ptr<RumbelFunction> GetFunction(const std::string& name) const;

 private:
  static constexpr int MaxRounds = 100'000;  // within a second

  engine::Dictionary<std::string, std::shared_ptr<RumbelFunction>> functions_;
  std::shared_ptr<RumbelFunction> main_;
  engine::Dictionary<std::string, engine::Shared<RumbelScript>> included_;
  const RumbelScript* includer_ = nullptr;
  bool completed_ = false;
  bool movesOn_ = false;
  bool inStep_ = false;
  int rounds_ = 0;

  DESCRIBED(RumbelScript)
};

}  // namespace Torvane::Support::Lang::Rumbel
