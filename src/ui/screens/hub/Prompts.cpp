#include "ui/screens/hub/Prompts.h"

#include "data/design/DataManager.h"
#include "data/design/progress/SystemTables.h"
#include "data/player/PlayerData.h"
#include "engine/base/types/Describe.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/text/Label.h"

using namespace engine;

void UILevelUpWindow::OnEnable() { Widgets::SetText(lv, PlayerData::LocalLevel()); }

void UnlockSystemInfo::UpdateData(int systemId) {
  const auto& systems = *Vantrel::Data::LocalData().SystemOpenConfig;
  Widgets::SetIcon(imageSystemIcon, systems.GetSystemIcon(systemId));
  Widgets::SetText(textSystemName, Vantrel::Data::Table::OrBlank(systems.GetInfo(systemId)).SystemName);
}

DESCRIBE(UILevelUpWindow) { type.Inherits<Component>().Fields<&UILevelUpWindow::lv>(); }

DESCRIBE(UnlockSystemInfo) {
  using U = UnlockSystemInfo;
  type.Inherits<Component>().Fields<&U::imageSystemIcon, &U::textSystemName>().Methods<&U::UpdateData>();
}
