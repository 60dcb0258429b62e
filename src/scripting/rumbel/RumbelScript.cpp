#include "scripting/rumbel/RumbelScript.h"

#include "engine/base/types/Describe.h"
#include "scripting/rumbel/RumbelLexer.h"

namespace Torvane::Support::Lang::Rumbel {

void RumbelScript::Load(std::string_view text, const std::string& filename, RumbelScript* attachedScript) {
  Path = filename;
  includer_ = attachedScript;
  RumbelParser parser;
  const RumbelSyntaxTree tree = parser.Parse(text, filename);
  ClassName = parser.className;
  functions_ = RumbelLexer::Lex(tree, *this);
  main_ = functions_.ValueOr("$main");
  attachedScript ? Attach(*attachedScript) : AllowMoveNext();
}

bool RumbelScript::Step() {
  if (!main_ || completed_) return true;
  AllowMoveNext();
  return false;
}

void RumbelScript::AllowMoveNext() {
  movesOn_ = true;
  if (inStep_ || !main_) return;
  // A keyword may drop the last reference to its script.
  const struct Stepping {
    ~Stepping() { Script->inStep_ = false; }
    std::shared_ptr<RumbelScript> Script;
  } stepping{shared_from_this()};
  inStep_ = true;
  rounds_ = 0;
  while (!completed_ && std::exchange(movesOn_, false)) completed_ = main_->Step();
}

void RumbelScript::Attach(RumbelScript& script) {
  for (const auto& [name, function] : functions_) function->Attach(script);
}

std::shared_ptr<RumbelFunction> RumbelScript::GetFunction(const std::string& name) const {
  if (const auto function = functions_.ValueOr(name)) return function;
  throw RumbelException("Function " + name + " not found", Path, main_ ? main_->LineNumber() : 0);
}

DESCRIBE(RumbelScript) {
  using S = RumbelScript;
  type.State<&S::Path, &S::ClassName>().Methods<&S::Step, &S::AllowMoveNext>();
}

}  // namespace Torvane::Support::Lang::Rumbel
