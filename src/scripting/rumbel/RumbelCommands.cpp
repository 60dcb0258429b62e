/*
 * Carries out the commands of a script step by step. A Step that returns false wants to be called
 * again, and one that returns true has left the command ready for another run. Functions and
 * blocks pass each Step down to the command whose turn it is. Finish tells target_, the script
 * being run, to move on, while script_ remains the one named in errors.
 */
#include "scripting/rumbel/RumbelCommands.h"

#include "engine/base/system/Random.h"
#include "engine/base/types/Describe.h"
#include "scripting/rumbel/RumbelEnv.h"

using namespace engine;

namespace Torvane::Support::Lang::Rumbel {

// List items get a fresh key because TryAdd would drop all but the first "-". The child's own Key
// remains "-".
RumbelEventArg::RumbelEventArg(const RumbelNode& node, RumbelScript& script)
    : Key(node.Key), Value(node.Value), script_(script.weak_from_this()) {
  for (const RumbelNode& child : node)
    ArgPairs.TryAdd(child.Key == "-" ? Random::NewGuid() : child.Key, std::make_shared<RumbelEventArg>(child, script));
}

void RumbelEventArg::Attach(RumbelScript& script) {
  script_ = script.weak_from_this();
  for (const auto& [key, child] : ArgPairs) child->Attach(script);
}

void RumbelCommand::Finish() const { target_->AllowMoveNext(); }

bool RumbelCommand::Holds(const std::string& condition) const {
  const std::optional<bool> holds = RumbelEnv::OnEvalCond(condition);
  if (!holds) Fail("Cond returns a non boolean value");
  return *holds;
}

void RumbelCommand::Fail(const std::string& description) const {
  throw RumbelException(description, script_.ClassName, lineNumber_);
}

bool RumbelFunction::Step() {
  // There is no command here that could ask the script to move on, so the function does it itself.
  if (IsEmpty()) {
    Finish();
    return true;
  }
  if (!commands_[next_]->Step()) return false;
  // With three commands next_ goes 1, 2, 0, and the return to 0 reports completion.
  next_ = (next_ + 1) % commands_.size();
  return next_ == 0;
}

void RumbelFunction::Attach(RumbelScript& script) {
  RumbelCommand::Attach(script);
  for (const auto& command : commands_) command->Attach(script);
}

bool RumbelKeyCommand::Step() {
  const std::optional<RumbelAction> action = RumbelEnv::FindKeyword(arg_->Key);
  if (!action) Fail("Keyword " + arg_->Key + " not defined.");
  (*action)(arg_);
  // There is no Finish here: the keyword's action gets the script through arg_ and decides when it
  // moves on.
  return true;
}

void RumbelKeyCommand::Attach(RumbelScript& script) {
  RumbelCommand::Attach(script);
  arg_->Attach(script);
}

bool RumbelEvalCommand::Step() {
  RumbelEnv::OnEvalScript(code_, script_.shared_from_this());
  Finish();
  return true;
}

bool RumbelBlock::Step() {
  // Choosing takes a Step of its own. A "while" over two keywords chooses in the first Step, runs
  // them in the second and third, and asks its condition again in the fourth.
  if (!current_) {
    current_ = Choose();
    Finish();
    return !current_;
  }
  if (!current_->Step()) return false;
  current_ = nullptr;
  return !Repeats();
}

void RumbelBlock::Attach(RumbelScript& script) {
  RumbelCommand::Attach(script);
  for (const Branch& branch : branches_) {
    if (branch.Body) branch.Body->Attach(script);
  }
  if (otherwise_) otherwise_->Attach(script);
}

RumbelFunction* RumbelSelectCommand::Choose() const {
  return (Holds(branches_[0].Condition) ? branches_[0].Body : otherwise_).get();
}

RumbelFunction* RumbelLoopCommand::Choose() const {
  // Rounds are counted on the running script, so loops from included scripts add to the same
  // count.
  if (!target_->CountRound()) Fail("The block while never waits for the host, and would not end.");
  return RumbelSelectCommand::Choose();
}

RumbelFunction* RumbelSwitchCommand::Choose() const {
  RumbelFunction* chosen = nullptr;
  for (const Branch& branch : branches_) {
    if (Holds(branch.Condition)) chosen = branch.Body.get();
  }
  // A winning branch with no body or an empty one falls back to otherwise_, just as when no
  // condition holds.
  return chosen && !chosen->IsEmpty() ? chosen : otherwise_.get();
}

DESCRIBE(RumbelEventArg) {
  using A = RumbelEventArg;
  type.State<&A::Key, &A::Value, &A::ArgPairs>().Properties<&A::script, &A::keys, &A::values>().Methods<&A::ToString>();
}

}  // namespace Torvane::Support::Lang::Rumbel
