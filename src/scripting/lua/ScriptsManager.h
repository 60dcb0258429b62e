#pragma once
#include "content/update/ScriptReader.h"
#include "framework/ashgrove/common/SingletonBases.h"

namespace Ashgrove::Scripts {

using Torvane::Support::IO::ScriptPackage::ScriptData;
using Torvane::Support::IO::ScriptPackage::ScriptReader;

// One package of scripts, opened when it is first needed.
class ScriptPackage {
 public:
  virtual ~ScriptPackage() = default;
  virtual std::optional<std::string> PackagePath() const = 0;

  // None while there is no such file.
  engine::Shared<ScriptReader> Scripts();
  bool IsLoaded() const { return scripts_ != nullptr; }
  void Load();
  // Keeps what it has when there is no such file. Throws FileError for a damaged one, as all below do.
  void ForceReload();
  // Lays a further package over this one, as trial scenes and tests do.
  void Mount(engine::Shared<ScriptReader> package) { mounted_.push_back(std::move(package)); }

  // Both throw when the package cannot be opened. For a path that it lacks, Find gives none and Get throws.
  engine::Shared<ScriptData> Find(const std::string& path);
  engine::Shared<ScriptData> Get(const std::string& path);

 private:
  engine::Shared<ScriptReader> scripts_;
  std::vector<engine::Shared<ScriptReader>> mounted_;

  DESCRIBED(ScriptPackage)
};

template <class T>
class ScriptsManager : public Common::Singleton::DCLSingletonBase<T>, public ScriptPackage {};

namespace Lua {
class LuaManager : public ScriptsManager<LuaManager> {
 public:
  std::optional<std::string> PackagePath() const override;
  DESCRIBED(LuaManager)
};
}  // namespace Lua

namespace Quorl {
class QuorlManager : public ScriptsManager<QuorlManager> {
 public:
  std::optional<std::string> PackagePath() const override;
  DESCRIBED(QuorlManager)
};
}  // namespace Quorl

namespace Rumbel {
class RumbelManager : public ScriptsManager<RumbelManager> {
 public:
  std::optional<std::string> PackagePath() const override;
  DESCRIBED(RumbelManager)
};
}  // namespace Rumbel

}  // namespace Ashgrove::Scripts
