/*
 * Looks up a translation for the text of a neighbouring label and shows it in its own label. Of
 * reads the markup into letters, splits them into lines, and has each turned into a key by
 * PhraseOf, searched by Find and filled in again by Translated. Refresh puts the result on screen,
 * and OnLateFrame calls it again when the neighbour's text differs from explained_. The helpers
 * work on spans of one vector of letters, which Of keeps alive until the gloss is joined.
 */
#include "ui/framework/controls/Gloss.h"

#include "content/services/Localization.h"
#include "content/services/TextDatabase.h"
#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"
#include "engine/ui/layout/LayoutItem.h"
#include "engine/ui/text/Colored.h"
#include "engine/ui/text/Label.h"
#include "engine/ui/text/Markup.h"

using namespace engine;
using namespace Ashgrove::Data::I18n;

namespace {

using Letters = std::span<const Letter>;

// A line of text as the texts have it, and the numbers that were taken out of it.
struct Phrase {
  std::string Key;
  // Views into the letters that PhraseOf was given, so they must not outlive those.
  std::vector<Letters> Numbers;
};

bool IsDigit(const Letter& letter) { return letter.Character >= '0' && letter.Character <= '9'; }

// With its sign and its percent sign; 0 where none begins.
size_t NumberLength(Letters letters) {
  // For "+5%" the sign is 1, the digits end at 2 and the percent sign makes it 3. A lone "+" gives
  // 0. The letters must not be empty.
  const size_t sign = letters[0].Character == '+' || letters[0].Character == '-';
  if (sign == letters.size() || !IsDigit(letters[sign])) return 0;
  size_t end = sign;
  while (end < letters.size() && (IsDigit(letters[end]) || letters[end].Character == '.')) ++end;
  return end + (end < letters.size() && letters[end].Character == '%');
}

std::string Plain(Letters letters) {
  std::string text;
  for (const Letter& letter : letters) Text::Append(text, letter.Character);
  return text;
}

// That a tag gives to all of them.
std::optional<Color> ColorOf(Letters letters) {
  // No value means either that the letters have no colour or that they differ in it. The first
  // letter is read unchecked, so the span must not be empty.
  const std::optional<Color> color = letters[0].Style.Color;
  const bool isOne = std::ranges::all_of(letters, [&](const Letter& letter) { return letter.Style.Color == color; });
  return isOne ? color : std::nullopt;
}

// "3-5" becomes "{0}{1}" with the numbers "3" and "-5", since a sign before a digit belongs to the
// number.
Phrase PhraseOf(Letters letters) {
  Phrase phrase;
  while (!letters.empty()) {
    const size_t number = NumberLength(letters);
    if (number > 0) {
      phrase.Key += Format("{{{0}}}", phrase.Numbers.size());
      phrase.Numbers.push_back(letters.first(number));
    } else {
      Text::Append(phrase.Key, letters[0].Character);
    }
    // Goes on by one letter where no number begins; otherwise the loop would not end.
    letters = letters.subspan(std::max<size_t>(number, 1));
  }
  return phrase;
}

// Empty without a row.
std::string Find(const std::string& key) {
  constexpr std::string_view Count = " x{0}";  // behind an item's name
  for (const auto& [scope, table] : Localization::Data->Tables) {
    const auto line = table->GetInfo(key);
    // A table that has the key but no text in the current language does not end the search; the
    // next one is tried.
    if (const std::string* text = line ? line->Find(Localization::Language()) : nullptr) return *text;
  }
  // "Name x{0}" is searched again as "Name", and the count is put back behind the result for
  // Translated to fill. The suffix names {0}, so a name with a number of its own does not match.
  if (!key.ends_with(Count)) return "";
  const std::string item = Find(key.substr(0, key.size() - Count.size()));
  return item.empty() ? "" : item + std::string(Count);
}

std::string Translated(Letters letters) {
  const Phrase phrase = PhraseOf(letters);
  const std::optional<Color> color = ColorOf(letters);
  std::string gloss = Find(phrase.Key);
  for (size_t i = 0; i < phrase.Numbers.size(); ++i) {
    const std::optional<Color> own = ColorOf(phrase.Numbers[i]);
    const std::string number = Plain(phrase.Numbers[i]);
    // A number is coloured on its own just where it differs from the line. In a red line a red
    // number stays plain and takes its colour from the whole; a red number in an uncoloured line
    // gets its own.
    gloss = Text::Replace(gloss, Format("{{{0}}}", i), own && own != color ? Colored(number, *own) : number);
  }
  // An empty gloss stays without colour tags, because the callers test for empty to recognise a
  // missing row.
  return color && !gloss.empty() ? Colored(gloss, *color) : gloss;
}

// The pieces between those marks that are not empty.
std::vector<Letters> Split(Letters letters, std::u32string_view marks) {
  const auto isMark = [&](const Letter& letter) { return marks.find(letter.Character) != marks.npos; };
  std::vector<Letters> pieces;
  while (!letters.empty()) {
    const size_t length = std::ranges::find_if(letters, isMark) - letters.begin();
    if (length > 0) pieces.push_back(letters.first(length));
    // Skips the piece and its mark; the last piece may have no mark, hence the minimum.
    letters = letters.subspan(std::min(length + 1, letters.size()));
  }
  return pieces;
}

std::string BySentences(Letters line) {
  std::vector<std::string> glosses;
  for (const Letters sentence : Split(line, U"。（）")) {
    if (const std::string gloss = Translated(sentence); !gloss.empty()) glosses.push_back(gloss);
  }
  return Text::Join(glosses, ". ");
}

// None while it is hidden.
std::string TextOf(const Label& label) { return label.Owner().ActiveInHierarchy() ? label.GetText() : ""; }

}  // namespace

// A row for the whole line goes before its sentences. Blank lines, and lines that yield nothing,
// leave no gap in the result.
std::string Gloss::Of(const std::string& text) {
  if (!Localization::Data) return "";
  const std::vector<Letter> letters = ReadMarkup(text, {});
  std::vector<std::string> glosses;
  for (const Letters line : Split(letters, U"\n")) {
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
  // Must be read before Refresh, which sets the same flag. An item that is ignored from the outset
  // is never given room.
  if (item && !item->Ignored()) room_ = item;
  Refresh();
  // A change of language leaves the explained text as it was, so the comparison in OnLateFrame
  // would miss it.
  Localization::OnLanguageChanged().Add(On<&Gloss::Refresh>(this));
}

void Gloss::OnLateFrame() {
  if (!above_) return;
  // A hidden neighbour reads as empty, so hiding it also clears the gloss and showing it brings
  // the gloss back.
  if (TextOf(*above_) != explained_) Refresh();
  if (TakesLook) TakeLook();
}

void Gloss::OnDestroy() { Localization::OnLanguageChanged().Remove(On<&Gloss::Refresh>(this)); }

void Gloss::Refresh() {
  if (!above_) return;
  explained_ = TextOf(*above_);
  const std::string gloss = Of(explained_);
  GetComponent<Label>()->SetText(gloss);
  if (room_) room_->SetIgnored(gloss.empty());
  if (TakesLook) TakeLook();
}

void Gloss::TakeLook() {
  Label& label = *GetComponent<Label>();
  label.SetColor(above_->GetColor());
  label.SetFontSize(above_->FontSize());
  label.SetOutlineWidth(above_->OutlineWidth());
  label.SetOutlineColor(above_->OutlineColor());
}

DESCRIBE(Gloss) { type.Inherits<Component>().Fields<&Gloss::TakesLook>().Methods<&Gloss::Of, &Gloss::Refresh>(); }
