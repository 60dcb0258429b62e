#include "data/kelvo/document/KelvoColumnMetadata.h"

#include <algorithm>
#include <locale>

#include "data/kelvo/document/KelvoExceptions.h"
#include "engine/base/text/Parse.h"
#include "engine/base/text/Text.h"

using namespace engine;

namespace Torvane::IO::Kelvo::Core {
namespace {

bool HoldsLetter(std::string_view text, std::ctype_base::mask letterCase) {
  static const std::locale unicode("C.UTF-8");
  const auto& letters = std::use_facet<std::ctype<wchar_t>>(unicode);
  return std::ranges::any_of(
      Text::Decode(text), [&](char32_t character) { return letters.is(letterCase, static_cast<wchar_t>(character)); });
}

}  // namespace

KelvoColumnMetadata KelvoColumnMetadata::FromString(std::string_view text) {
  const size_t comma = text.find(',');
  const std::string_view rest = comma == std::string_view::npos ? "" : text.substr(comma + 1);
  return {KelvoDataType{Parse<int32_t>(text.substr(0, comma))},
          KelvoConstraint{Parse<int32_t>(rest.substr(0, rest.find(',')))}};
}

std::string KelvoColumnMetadata::ToString() const {
  return Format("{0},{1}", static_cast<int>(Type), static_cast<int>(Constraints));
}

void KelvoColumnMetadata::AssertContent(std::string_view column, KelvoDataType cellType, std::string_view text) const {
  using enum KelvoConstraint;
  using Exception::KelvoConstraintFailException;
  if (cellType != KelvoDataType::Text) return;
  if (Has(NotNull) && Text::IsBlank(text)) throw KelvoConstraintFailException(column, NotNull);
  if (Has(AllUpper) && HoldsLetter(text, std::ctype_base::lower)) throw KelvoConstraintFailException(column, AllUpper);
  if (Has(AllLower) && HoldsLetter(text, std::ctype_base::upper)) throw KelvoConstraintFailException(column, AllLower);
}

}  // namespace Torvane::IO::Kelvo::Core
