#include "ui/screens/hub/Prompts.h"

#include "data/design/DataManager.h"
#include "data/design/progress/SystemTables.h"
#include "data/design/settings/SettingTables.h"
#include "data/player/PlayerData.h"
#include "engine/base/types/Describe.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/text/Label.h"

using namespace engine;

void UILevelUpWindow::OnEnable() { Widgets::SetText(lv, PlayerData::LocalLevel()); }

void UnlockSystemInfo::UpdateData(int systemId) {
  using Vantrel::Data::Table::OrBlank;
  const auto& tables = Vantrel::Data::LocalData();
  const auto& system = OrBlank(tables.SystemOpenConfig->GetInfo(systemId));
  Widgets::SetIcon(imageSystemIcon, system.Icon);
  Widgets::SetText(textSystemName, system.SystemName);
  Widgets::SetText(textPurpose, OrBlank(tables.LocalizationConfig->GetInfo(Format("system_{0}", systemId))).Content);
}

DESCRIBE(UILevelUpWindow) { type.Inherits<Component>().Fields<&UILevelUpWindow::lv>(); }

DESCRIBE(UnlockSystemInfo) {
  using U = UnlockSystemInfo;
  type.Inherits<Component>()
      .Fields<&U::imageSystemIcon, &U::textSystemName, &U::textPurpose>()
      .Methods<&U::UpdateData>();
}
