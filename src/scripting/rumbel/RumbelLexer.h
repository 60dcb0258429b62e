#pragma once
#include "scripting/rumbel/RumbelCommands.h"

namespace Torvane::Support::Lang::Rumbel::RumbelLexer {

// Builds the script's functions by name, and loads what they include. Throws RumbelSynatxException, also for a function
// that calls itself and a script that includes itself.
engine::Dictionary<std::string, std::shared_ptr<RumbelFunction>> Lex(const RumbelSyntaxTree& tree,
                                                                     RumbelScript& script);

}  // namespace Torvane::Support::Lang::Rumbel::RumbelLexer
