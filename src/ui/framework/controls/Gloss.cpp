#include "ui/framework/controls/Gloss.h"

#include "content/services/Localization.h"
#include "content/services/TextDatabase.h"
#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"
#include "engine/ui/layout/LayoutItem.h"
#include "engine/ui/text/Label.h"
#include "engine/ui/text/Markup.h"

using namespace engine;
using namespace Ashgrove::Data::I18n;

namespace {

std::string WithoutTags(const std::string& text) {
  std::string plain;
  for (const Letter& letter : ReadMarkup(text, {})) Text::Append(plain, letter.Character);
  return plain;
}

// Takes the numbers out of a line, and leaves {0}, {1} and so on.
std::vector<std::string> TakeNumbers(std::string& line) {
  constexpr std::string_view Digits = "0123456789";
  std::vector<std::string> numbers;
  for (size_t at = line.find_first_of(Digits); at != line.npos; at = line.find_first_of(Digits, at)) {
    size_t end = std::min(line.find_first_not_of("0123456789.", at), line.size());
    if (line.substr(end, 1) == "%") ++end;
    if (at > 0 && (line[at - 1] == '+' || line[at - 1] == '-')) --at;
    const std::string place = Format("{{{0}}}", numbers.size());
    numbers.push_back(line.substr(at, end - at));
    line.replace(at, end - at, place);
    at += place.size();
  }
  return numbers;
}

const std::string* Find(const std::string& key) {
  if (!Localization::Data) return nullptr;
  for (const auto& [scope, table] : Localization::Data->Tables) {
    if (const auto line = table->GetInfo(key)) return line->Find(Localization::Language());
  }
  return nullptr;
}

// Empty without a row.
std::string Translated(std::string line) {
  const std::vector<std::string> numbers = TakeNumbers(line);
  const std::string* found = Find(line);
  if (!found) return "";
  std::string gloss = *found;
  for (size_t i = 0; i < numbers.size(); ++i) gloss = Text::Replace(gloss, Format("{{{0}}}", i), numbers[i]);
  return gloss;
}

std::string BySentences(const std::string& line) {
  std::vector<std::string> glosses;
  const std::string sentences = Text::Replace(Text::Replace(line, "（", "。"), "）", "。");
  for (const std::string& sentence : Text::Split(sentences, "。", Text::EmptyParts::Drop)) {
    if (const std::string gloss = Translated(sentence); !gloss.empty()) glosses.push_back(gloss);
  }
  return Text::Join(glosses, ". ");
}

// None while it is hidden.
std::string TextOf(const Label& label) { return label.Owner().ActiveInHierarchy() ? label.GetText() : ""; }

}  // namespace

std::string Gloss::Of(const std::string& text) {
  std::vector<std::string> glosses;
  for (const std::string& line : Text::Split(WithoutTags(text), "\n", Text::EmptyParts::Drop)) {
    std::string gloss = Translated(line);
    if (gloss.empty()) gloss = BySentences(line);
    if (!gloss.empty()) glosses.push_back(gloss);
  }
  return Text::Join(glosses, "\n");
}

void Gloss::OnStart() {
  const Transform& parent = *GetTransform().Parent();
  const int place = GetTransform().SiblingIndex();
  above_ = place == 0 ? parent.GetComponent<Label>()
                      : parent.GetChild(place - 1).GetComponentInChildren<Label>(Inactive::Include);
  const Ref<LayoutItem> item = GetComponent<LayoutItem>();
  if (item && !item->Ignored()) room_ = item;
  Refresh();
  Localization::OnLanguageChanged().Add(On<&Gloss::Refresh>(this));
}

void Gloss::OnLateFrame() {
  if (above_ && TextOf(*above_) != explained_) Refresh();
}

void Gloss::OnDestroy() { Localization::OnLanguageChanged().Remove(On<&Gloss::Refresh>(this)); }

void Gloss::Refresh() {
  if (!above_) return;
  explained_ = TextOf(*above_);
  const std::string gloss = Of(explained_);
  GetComponent<Label>()->SetText(gloss);
  if (room_) room_->SetIgnored(gloss.empty());
}

DESCRIBE(Gloss) { type.Inherits<Component>().Methods<&Gloss::Of, &Gloss::Refresh>(); }
