#include "battle/core/AutoTrigger.h"

#include "engine/base/types/Describe.h"
#include "engine/physics/Collider.h"

using namespace engine;

void AutoTrigger::OnTriggerEnter(Collider& other) { onTriggerEnter(other); }
void AutoTrigger::OnTriggerStay(Collider& other) { onTriggerStay(other); }
void AutoTrigger::OnTriggerExit(Collider& other) { onTriggerExit(other); }

DESCRIBE(AutoTrigger) {
  type.Inherits<Component>()
      .State<&AutoTrigger::onTriggerEnter, &AutoTrigger::onTriggerStay, &AutoTrigger::onTriggerExit>();
}
