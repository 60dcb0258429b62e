#include "scripting/rumbel/RumbelLexer.h"

#include <filesystem>

#include "scripting/rumbel/RumbelEnv.h"

namespace Torvane::Support::Lang::Rumbel {
namespace {

using Command = std::shared_ptr<RumbelCommand>;
using Body = std::shared_ptr<RumbelFunction>;
using Branches = std::vector<RumbelBlock::Branch>;

class Builder {
 public:
  Builder(const RumbelNode& root, RumbelScript& script) : root_(root), script_(script) {}

  Body FunctionOf(const RumbelNode& node) {
    building_.push_back(&node);
    const Body function = BodyOf(&node);
    building_.pop_back();
    return function;
  }

  void Refuse(bool wrong, const RumbelNode& node, const std::string& description) const {
    if (wrong) throw RumbelSynatxException(description, script_.ClassName, node.LineNumber);
  }

 private:
  Body BodyOf(const RumbelNode* node) {
    if (!node) return nullptr;
    const auto body = std::make_shared<RumbelFunction>(*node, script_);
    for (const RumbelNode& line : *node) line.Key == "include" ? Include(line) : body->Add(CommandOf(line));
    return body;
  }

  Command CommandOf(const RumbelNode& line) {
    if (line.Key == "call") return Call(line);
    if (line.Key == "if") return Select(line);
    if (line.Key == "switch") return Switch(line);
    if (line.Key == "while") return Loop(line);
    if (line.Key == "eval") return std::make_shared<RumbelEvalCommand>(line, script_);
    return std::make_shared<RumbelKeyCommand>(line, script_);
  }

  // A file beside the script, or else a name for the loader.
  void Include(const RumbelNode& line) {
    const std::filesystem::path folder = std::filesystem::path(script_.Path).parent_path();
    const std::string file = (folder / line.Value).lexically_normal().string();
    std::error_code unreadable;
    const bool isFile = !folder.empty() && std::filesystem::is_regular_file(file, unreadable);
    Refuse(script_.IsWithin(isFile ? file : line.Value), line, "Script " + line.Value + " includes itself.");
    script_.RegistInclude(isFile ? RumbelEnv::LoadFile(file, &script_) : RumbelEnv::Load(line.Value, &script_));
  }

  // Each call of the script's own function has a copy, and so its own progress.
  Command Call(const RumbelNode& line) {
    const std::string& name = line.Value;
    if (const RumbelNode* own = root_.GetChild(name)) {
      Refuse(std::ranges::count(building_, own) > 0, line, "Function " + name + " calls itself.");
      return FunctionOf(*own);
    }
    const size_t dot = name.find('.');
    const auto included = std::ranges::count(name, '.') == 1 ? script_.GetInclude(name.substr(0, dot)) : nullptr;
    Refuse(!included, line, "Function " + name + " not found");
    return included->GetFunction(name.substr(dot + 1));
  }

  Command Select(const RumbelNode& block) {
    const RumbelNode *ifTrue = block.GetChild("true"), *ifFalse = block.GetChild("false");
    Refuse(!block.GetChild("cond"), block, "Expect cond tag in block select.");
    Refuse(!ifTrue && !ifFalse, block, "Expect true or false tag in block select.");
    Refuse(block.GetChilds("cond").size() > 1, block, "Two or more cond tag in block select.");
    Refuse(block.GetChilds("true").size() > 1, block, "Two or more true tag in block select.");
    Refuse(block.GetChilds("false").size() > 1, block, "Two or more false tag in block if.");
    Branches branches{{block.GetChild("cond")->Value, BodyOf(ifTrue)}};
    return std::make_shared<RumbelSelectCommand>(block, script_, std::move(branches), BodyOf(ifFalse));
  }

  Command Switch(const RumbelNode& block) {
    Refuse(!block.GetChild("case"), block, "Expect case tag in block switch.");
    Branches cases;
    Body otherwise;
    for (const RumbelNode& part : block) {
      if (part.Key == "case") {
        cases.push_back({ConditionOf(part, block), nullptr});
        cases.back().Body = BodyOf(part.GetChild("prog"));
        continue;
      }
      Refuse(part.Key != "default", block, "Unexpect tag " + part.Key + " in block switch.");
      Refuse(part.GetChild("cond"), block, "Cond tag should not be in block switch default.");
      otherwise = BodyOf(part.GetChild("prog"));
    }
    return std::make_shared<RumbelSwitchCommand>(block, script_, std::move(cases), otherwise);
  }

  Command Loop(const RumbelNode& block) {
    const std::string& condition = ConditionOf(block, block);
    Refuse(!block.GetChild("prog"), block, "Expect prog tag in block while.");
    Refuse(block.GetChilds("prog").size() > 1, block, "Two or more prog tag in block switch case.");
    const Body body = BodyOf(block.GetChild("prog"));
    return std::make_shared<RumbelLoopCommand>(block, script_, Branches{{condition, body}});
  }

  const std::string& ConditionOf(const RumbelNode& part, const RumbelNode& block) const {
    Refuse(!part.GetChild("cond"), block, "Expect cond tag in block switch case.");
    Refuse(part.GetChilds("cond").size() > 1, block, "Two or more cond tag in block switch case.");
    return part.GetChild("cond")->Value;
  }

  const RumbelNode& root_;
  RumbelScript& script_;
  std::vector<const RumbelNode*> building_;
};

}  // namespace

engine::Dictionary<std::string, Body> RumbelLexer::Lex(const RumbelSyntaxTree& tree, RumbelScript& script) {
  Builder builder(*tree.Root, script);
  engine::Dictionary<std::string, Body> functions;
  for (const RumbelNode& node : *tree.Root) {
    if (!node.Key.starts_with('$'))
      throw RumbelSynatxException("Expect function in class.", tree.Name, node.LineNumber);
    builder.Refuse(functions.Contains(node.Key), node, "Function " + node.Key + " has already been declared.");
    functions.Add(node.Key, builder.FunctionOf(node));
  }
  return functions;
}

}  // namespace Torvane::Support::Lang::Rumbel
