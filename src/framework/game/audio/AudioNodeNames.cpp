/*
 * Finds the SENode with a given name among the described enumerators and throws a FormatError if
 * there is none.
 */
#include "framework/game/audio/AudioNodeNames.h"

#include "engine/base/types/TypeOf.h"

using namespace engine;

SENode ParseSENode(std::string_view name) {
  const Enumerator* found = TypeOf<SENode>().FindEnumerator(name);
  if (!found) throw FormatError(Format("\"{0}\" is no SENode", name));
  return static_cast<SENode>(found->Number);
}
