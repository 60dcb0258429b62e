/*
 * Converts optional texts to numbers and tests them for content, for C++ and for scripts through
 * the description.
 */
#include "framework/ashgrove/utility/TypeUtilities.h"

#include "engine/base/text/Parse.h"
#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"

using namespace engine;

namespace Ashgrove::Utility::TypeUtilities {

// The absent case comes first, as an empty optional must not be dereferenced.
bool IsNullEmptyOrWhiteSpace(const std::optional<std::string>& text) { return !text || Text::IsBlank(*text); }

// Only an absent text skips Parse; an empty one still reaches it.
int ToInt(const std::optional<std::string>& text) { return text ? Parse<int>(*text) : 0; }
float ToFloat(const std::optional<std::string>& text) { return text ? Parse<float>(*text) : 0; }
double ToDouble(const std::optional<std::string>& text) { return text ? Parse<double>(*text) : 0; }

DESCRIBE_NAMESPACE(Ashgrove::Utility::TypeUtilities) {
  type.Methods<&IsNullEmptyOrWhiteSpace, &ToInt, &ToFloat, &ToDouble>();
}

}  // namespace Ashgrove::Utility::TypeUtilities
