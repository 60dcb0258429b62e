#pragma once
// What a script's lines become. Control flow asks the script to move on; only a keyword leaves that to the host.
#include "engine/base/Dictionary.h"
#include "engine/base/Nullable.h"
#include "engine/base/types/Described.h"
#include "scripting/rumbel/RumbelParser.h"

namespace Torvane::Support::Lang::Rumbel {

class RumbelScript;

// A keyword's line, with the lines below it as named arguments. Those keyed "-" are list items and get keys of their
// own; of two with one key the first counts.
class RumbelEventArg {
 public:
  std::string Key;
  std::string Value;
  engine::Dictionary<std::string, engine::Shared<RumbelEventArg>> ArgPairs;

  RumbelEventArg(const RumbelNode& node, RumbelScript& script);

  // The script to let move on; none once it is gone.
  engine::Shared<RumbelScript> script() const { return script_.lock(); }
  void Attach(RumbelScript& script);

  std::vector<std::string> keys() const { return ArgPairs.Keys(); }
  std::vector<engine::Shared<RumbelEventArg>> values() const { return ArgPairs.Values(); }
  auto begin() const { return ArgPairs.begin(); }
  auto end() const { return ArgPairs.end(); }
  std::string ToString() const { return Value; }

 private:
  std::weak_ptr<RumbelScript> script_;

  DESCRIBED(RumbelEventArg)
};

class RumbelCommand {
 public:
  RumbelCommand(const RumbelNode& node, RumbelScript& script)
      : script_(script), target_(&script), lineNumber_(node.LineNumber) {}
  virtual ~RumbelCommand() = default;

  // True when the command has completed; it can then be run again.
  virtual bool Step() = 0;
  // From now on it runs as a part of that script, which has included its own.
  virtual void Attach(RumbelScript& script) { target_ = &script; }
  int LineNumber() const { return lineNumber_; }
  // Asks the script that runs it to move on.
  void Finish() const;

 protected:
  bool Holds(const std::string& condition) const;
  [[noreturn]] void Fail(const std::string& description) const;

  RumbelScript& script_;
  RumbelScript* target_;

 private:
  int lineNumber_;
};

// Commands one after the other: a function, and also the body of a block.
class RumbelFunction : public RumbelCommand {
 public:
  using RumbelCommand::RumbelCommand;

  void Add(std::shared_ptr<RumbelCommand> command) { commands_.push_back(std::move(command)); }
  bool IsEmpty() const { return commands_.empty(); }
  bool Step() override;
  void Attach(RumbelScript& script) override;

 private:
  std::vector<std::shared_ptr<RumbelCommand>> commands_;
  size_t next_ = 0;
};

class RumbelKeyCommand : public RumbelCommand {
 public:
  RumbelKeyCommand(const RumbelNode& node, RumbelScript& script)
      : RumbelCommand(node, script), arg_(std::make_shared<RumbelEventArg>(node, script)) {}

  bool Step() override;
  void Attach(RumbelScript& script) override;

 private:
  engine::Shared<RumbelEventArg> arg_;
};

class RumbelEvalCommand : public RumbelCommand {
 public:
  RumbelEvalCommand(const RumbelNode& node, RumbelScript& script) : RumbelCommand(node, script), code_(node.Value) {}

  bool Step() override;

 private:
  std::string code_;
};

// Chooses one of its bodies by conditions, and runs it.
class RumbelBlock : public RumbelCommand {
 public:
  struct Branch {
    std::string Condition;
    std::shared_ptr<RumbelFunction> Body;  // none when it is left out
  };

  RumbelBlock(const RumbelNode& node, RumbelScript& script, std::vector<Branch> branches,
              std::shared_ptr<RumbelFunction> otherwise = nullptr)
      : RumbelCommand(node, script), branches_(std::move(branches)), otherwise_(std::move(otherwise)) {}

  bool Step() override;
  void Attach(RumbelScript& script) override;

 protected:
  // None completes the block.
  virtual RumbelFunction* Choose() const = 0;
  virtual bool Repeats() const { return false; }

  std::vector<Branch> branches_;
  std::shared_ptr<RumbelFunction> otherwise_;

 private:
  RumbelFunction* current_ = nullptr;
};

// "if"
class RumbelSelectCommand : public RumbelBlock {
 public:
  using RumbelBlock::RumbelBlock;

 protected:
  RumbelFunction* Choose() const override;
};

// "while": an "if" without "false" that asks again after its body.
class RumbelLoopCommand : public RumbelSelectCommand {
 public:
  using RumbelSelectCommand::RumbelSelectCommand;

 protected:
  // Throws when the script's loops go round without end.
  RumbelFunction* Choose() const override;
  bool Repeats() const override { return true; }
};

// Every condition is evaluated, and the last one that holds wins.
class RumbelSwitchCommand : public RumbelBlock {
 public:
  using RumbelBlock::RumbelBlock;

 protected:
  RumbelFunction* Choose() const override;
};

}  // namespace Torvane::Support::Lang::Rumbel
