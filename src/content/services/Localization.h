#pragma once
#include "engine/base/Nullable.h"
#include "engine/base/async/Task.h"
#include "engine/scene/Component.h"

namespace Ashgrove::Data::I18n {

namespace Internal {
class TextDatabase;
}

// Where a text stands: its table and its key there.
struct ScopedName {
  std::string scope, name;

  DESCRIBED(ScopedName)
};

// Texts by "scope.name", in the current language. A text that is missing reads as its path.
namespace Localization {

// None before the first Reload.
extern engine::Shared<Internal::TextDatabase> Data;

engine::Signal<>& OnLanguageChanged();

// Reads the document, and takes the language that the preferences name under LanguageKey, or else its first.
engine::Task<> Reload();
// Whoever wants a choice to last stores it there.
std::string LanguageKey();
// Empty until one is set.
const std::string& Language();
// A blank one is ignored.
void SetLanguage(const std::string& lang);

// The first and the last piece between dots.
ScopedName ParseScope(const std::string& scope);
std::string Get(const std::string& path);
std::string Get(const std::string& scope, const std::string& name);
std::string Get(const ScopedName& place);

}  // namespace Localization

namespace Action {

// Keeps the label of its object, on the screen or in the world, at a localized text.
class Localize : public engine::Component {
 public:
  std::string key;

  void Refresh();

 protected:
  void OnStart() override;
  void OnDestroy() override;

  DESCRIBED(Localize)
};

}  // namespace Action
}  // namespace Ashgrove::Data::I18n
