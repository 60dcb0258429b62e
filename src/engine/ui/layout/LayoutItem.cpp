/*
 * Describes the item's fields, each with the setter that marks the layout as dirty when its value
 * changes.
 */
#include "engine/ui/layout/LayoutItem.h"

#include "engine/base/types/Describe.h"

namespace engine {

DESCRIBE(LayoutItem) {
  using L = LayoutItem;
  type.Inherits<LayoutComponent>()
      .Field<&L::ignored_, &L::SetIgnored>("Ignored")
      .Field<&L::min_, &L::SetMinSize>("MinSize")
      .Field<&L::preferred_, &L::SetPreferredSize>("PreferredSize")
      .Field<&L::flexible_, &L::SetFlexible>("Flexible");
}

}  // namespace engine
