#pragma once
// What the language needs of its host. All of it is forgotten at shutdown.
#include "engine/base/Callback.h"
#include "scripting/rumbel/RumbelScript.h"

namespace Torvane::Support::Lang::Rumbel {

using RumbelAction = engine::Callback<const engine::Shared<RumbelEventArg>&>;

// A keyword as a class: type.Implements<IRumbelKeyword>().Attribute(RumbelKeywordAttribute{"Say"}).
class IRumbelKeyword {
 public:
  virtual ~IRumbelKeyword() = default;
  virtual void Execute(const engine::Shared<RumbelEventArg>& arg) = 0;
};

struct RumbelKeywordAttribute {
  std::string Name;
};

class RumbelKeywords {
 public:
  RumbelKeywords() = default;
  // Throws DuplicateKey.
  RumbelKeywords(std::initializer_list<std::pair<const std::string, RumbelAction>> keywords) : keywords_(keywords) {}

  // The first of a name stays.
  void Add(const std::string& key, RumbelAction action) { keywords_.TryAdd(key, std::move(action)); }
  RumbelAction Get(const std::string& key) const { return keywords_.ValueOr(key); }
  bool Contains(const std::string& keyword) const { return keywords_.Contains(keyword); }
  auto begin() const { return keywords_.begin(); }
  auto end() const { return keywords_.end(); }

 private:
  engine::Dictionary<std::string, RumbelAction> keywords_;
};

namespace RumbelEnv {

inline engine::Function<std::string(const std::string& name)> OnLoadScript;
inline engine::Function<std::optional<bool>(const std::string& condition)> OnEvalCond;
// Asked before the table.
inline engine::Function<RumbelAction(const std::string& keyword)> OnCustomKeyword;
// With the script in whose text the line stands.
inline engine::Callback<const std::string&, const engine::Shared<RumbelScript>&> OnEvalScript;

// By the loader, and from the disk.
engine::Shared<RumbelScript> Load(const std::string& filename, RumbelScript* attachedScript = nullptr);
engine::Shared<RumbelScript> LoadFile(const std::string& filename, RumbelScript* attachedScript = nullptr);

void SetKeywords(RumbelKeywords keywords);
// Adds the described keyword classes whose names are free.
void AutoLinkKeywords();
// None for an unknown keyword; a known one's action may be empty.
std::optional<RumbelAction> FindKeyword(const std::string& keyword);

}  // namespace RumbelEnv
}  // namespace Torvane::Support::Lang::Rumbel
