/*
 * Describes the pair key and a function that builds one from two numbers, registered under
 * TwoKeyTable's name because a template is no single type.
 */
#include "data/design/dungeons/TwoKeyTable.h"

#include "engine/base/types/Describe.h"

namespace Vantrel::Data::Table {

DESCRIBE(TwoKeyIds) { type.Fields<&TwoKeyIds::k1, &TwoKeyIds::k2>(); }

static TwoKeyIds Ids(int k1, int k2) { return {k1, k2}; }

DESCRIBE_NAMESPACE(Vantrel::Data::Table::TwoKeyTable) { type.Methods<&Ids>(); }

}  // namespace Vantrel::Data::Table
