#include "ui/screens/hub/ways/Ways.h"

#include "data/design/DataManager.h"
#include "data/design/progress/SystemTables.h"
#include "engine/assets/NamedParts.h"
#include "engine/ui/controls/Button.h"
#include "game/progress/properties/CombatEffectiveness.h"
#include "ui/framework/screen/Notices.h"

using namespace engine;

void Ways::WireButtonOf(const UIMainCtrl::Object& page, std::string_view name, Wiring& wired, Callback<> way) {
  if (const Ref<SceneObject> found = NamedParts::Nearest(*page, name))
    wired.OnClick(found->GetComponent<Button>(), std::move(way));
}

bool Ways::IsOpenOrWarn(UIMainCtrl& hub, int systemId) {
  if (GameDataHelper::IsSystemOpened(systemId)) return true;
  hub.mWarnView->Show(Vantrel::Data::LocalData().SystemOpenConfig->GetSystemOpenConditionDesc(systemId));
  return false;
}
