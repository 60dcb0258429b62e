#include "scripting/rumbel/RumbelEnv.h"

#include "engine/base/system/Files.h"
#include "engine/base/types/TypeOf.h"
#include "engine/scene/Application.h"

using namespace engine;

namespace Torvane::Support::Lang::Rumbel::RumbelEnv {
namespace {

RumbelKeywords table;

Shared<RumbelScript> FromText(const std::string& text, const std::string& filename, RumbelScript* attachedScript) {
  const auto script = std::make_shared<RumbelScript>();
  script->Load(text, filename, attachedScript);
  return script;
}

}  // namespace

AT_STAGE(ForgetRumbelHost, Stage::Shutdown) {
  OnLoadScript = nullptr;
  OnEvalCond = nullptr;
  OnCustomKeyword = nullptr;
  OnEvalScript = nullptr;
  table = {};
}

Shared<RumbelScript> Load(const std::string& filename, RumbelScript* attachedScript) {
  return FromText(OnLoadScript(filename), filename, attachedScript);
}

Shared<RumbelScript> LoadFile(const std::string& filename, RumbelScript* attachedScript) {
  return FromText(Files::Read(filename), filename, attachedScript);
}

void SetKeywords(RumbelKeywords keywords) { table = std::move(keywords); }

void AutoLinkKeywords() {
  for (const TypeInfo* type : Types::All()) {
    const auto* attribute = type->Attributes.Find<RumbelKeywordAttribute>();
    if (!attribute || !type->NewShared || !type->Is(TypeOf<IRumbelKeyword>())) continue;
    const std::shared_ptr<void> object = type->NewShared();
    auto* keyword = static_cast<IRumbelKeyword*>(type->CastTo(TypeOf<IRumbelKeyword>(), object.get()));
    table.Add(attribute->Name, [object, keyword](const Shared<RumbelEventArg>& arg) { keyword->Execute(arg); });
  }
}

std::optional<RumbelAction> FindKeyword(const std::string& keyword) {
  if (const RumbelAction custom = OnCustomKeyword(keyword)) return custom;
  if (table.Contains(keyword)) return table.Get(keyword);
  return std::nullopt;
}

}  // namespace Torvane::Support::Lang::Rumbel::RumbelEnv
