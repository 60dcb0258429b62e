/*
 * Looks up texts in the current language and keeps labels showing them. Reload fills the global
 * Data from the text document and then picks a language. SetLanguage raises the change signal, on
 * which each started Localize component fetches its text again. A lookup goes from the path to a
 * scope and a name, then to the table, the line and the text, and falls back on the path's pieces
 * when one of these is absent.
 */
#include "content/services/Localization.h"

#include "content/services/TextDatabase.h"
#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"
#include "engine/preferences/Preferences.h"
#include "engine/scene/Application.h"
#include "engine/ui/text/Label.h"

using namespace engine;

namespace Ashgrove::Data::I18n {

using Internal::TextDatabase;

namespace Localization {
namespace {

std::string language;
Signal<> languageChanged;

const std::string* Find(const std::string& scope, const std::string& name) {
  const auto* table = Data ? Data->Tables.Find(scope) : nullptr;
  if (!table) return nullptr;
  const Shared<Internal::TextLine>& line = (*table)->GetInfo(name);
  return line ? line->Find(language) : nullptr;
}

}  // namespace

constinit Shared<TextDatabase> Data;

Signal<>& OnLanguageChanged() { return languageChanged; }

Task<> Reload() {
  // The local pointer keeps this database alive through the wait, even if Data is replaced or
  // cleared meanwhile.
  const Shared<TextDatabase> texts = Data = std::make_shared<TextDatabase>();
  co_await texts->ReadAllData();
  const std::vector<std::string>& known = TextDatabase::KnownLanguages;
  const std::string stored = Preferences::GetString(LanguageKey());
  if (!known.empty()) SetLanguage(std::ranges::count(known, stored) > 0 ? stored : known.front());
}

std::string LanguageKey() { return Application::Settings().ProductName + ".Ashgrove.Data.I18n.Lang"; }

const std::string& Language() { return language; }

void SetLanguage(const std::string& lang) {
  // Choosing the current language again raises no signal.
  if (Text::IsBlank(lang) || lang == language) return;
  language = lang;
  languageChanged();
}

// "menu.main.title" gives menu and title. Without a dot both searches return npos, and npos + 1
// wraps to 0, so "title" gives title twice, which Get then shows as a single piece.
ScopedName ParseScope(const std::string& scope) {
  return {scope.substr(0, scope.find('.')), scope.substr(scope.rfind('.') + 1)};
}

std::string Get(const std::string& path) { return Get(ParseScope(path)); }

std::string Get(const ScopedName& place) { return Get(place.scope, place.name); }

std::string Get(const std::string& scope, const std::string& name) {
  if (const std::string* text = Find(scope, name)) return *text;
  return scope == name ? scope : scope + '.' + name;
}

// These are globals, so without this step they would hold the texts and the listeners until static
// destruction.
AT_STAGE(ForgetTexts, Stage::EngineShutdown) {
  Data = nullptr;
  language.clear();
  languageChanged.Clear();
  TextDatabase::KnownLanguages.clear();
}

DESCRIBE_NAMESPACE(Ashgrove::Data::I18n::Localization) {
  using Name = const std::string&;
  type.State<&Data>()
      .Properties<&OnLanguageChanged, &Language, &LanguageKey>()
      .Methods<&Reload, &SetLanguage, &ParseScope>()
      .Method<Overload<std::string(Name)>(&Get)>("Get")
      .Method<Overload<std::string(Name, Name)>(&Get)>("Get")
      .Method<Overload<std::string(const ScopedName&)>(&Get)>("Get");
}

}  // namespace Localization

DESCRIBE(ScopedName) { type.Fields<&ScopedName::scope, &ScopedName::name>(); }

namespace Action {

void Localize::Refresh() {
  if (Text::IsBlank(key)) return;
  if (const Ref<Label> label = GetComponent<Label>()) label->SetText(Localization::Get(key));
}

void Localize::OnStart() {
  // The signal tells only of later changes, so the first text has to be fetched here.
  Refresh();
  Localization::OnLanguageChanged().Add(On<&Localize::Refresh>(this));
}

void Localize::OnDestroy() { Localization::OnLanguageChanged().Remove(On<&Localize::Refresh>(this)); }

DESCRIBE(Localize) { type.Inherits<Component>().Fields<&Localize::key>().Methods<&Localize::Refresh>(); }

}  // namespace Action
}  // namespace Ashgrove::Data::I18n
