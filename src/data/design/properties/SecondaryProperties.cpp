/*
 * Registers the conversions that let a column of this type be read from a text.
 */
#include "data/design/properties/SecondaryProperties.h"

#include "engine/base/types/Describe.h"

namespace Vantrel::Data::Model {

// The entries were not kept, so writing a value out does not give back the text it was read from.
std::string SecondaryPropertiesConverter::ConvertTo(const SecondaryProperties& value) {
  return value.GetType().FullName;
}

DESCRIBE(SecondaryProperties) {
  type.Text<&SecondaryPropertiesConverter::ConvertFrom, &SecondaryPropertiesConverter::ConvertTo>()
      .Constructor<std::string_view>();
}

DESCRIBE(SecondaryPropertiesConverter) {
  using C = SecondaryPropertiesConverter;
  type.Methods<&C::CanConvertFrom, &C::ConvertFrom, &C::ConvertTo>();
}

}  // namespace Vantrel::Data::Model
