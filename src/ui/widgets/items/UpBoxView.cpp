#include "ui/widgets/items/UpBoxView.h"

#include "engine/base/types/Describe.h"
#include "engine/ui/text/Label.h"
#include "framework/core/events/ConnectionEvents.h"
#include "framework/game/account/PlayerModel.h"
#include "game/progress/RecordView.h"
#include "net/game/messages/equipment/BagMessages.h"
#include "net/game/messages/player/PlayerInfo.h"

using namespace engine;

namespace {

constexpr int Coins = 1, Stamina = 3, Diamonds = 4;
constexpr int ShownStaminaLimit = 50;

}  // namespace

void UpBoxView::OnWake() {
  HudView::OnWake();
  wired_.Listen(On<&UpBoxView::UpdateNetBagInfoHandler>(this));
}

void UpBoxView::Refresh(const Args& args) {
  HudView::Refresh(args);
  if (!PlayerModel::IsNet() || !PlayerModel::ServerRecord()) return;
  const auto& items = OrEmpty(OrEmpty(PlayerModel::ServerRecord()->PlayerBag).Items);
  if (!items.Contains(Stamina)) throw std::runtime_error("不包含体力字段值 请检查");
  Widgets::SetText(STAMINA, Format("{0}/{1}", items.At(Stamina), ShownStaminaLimit));
  Widgets::SetText(textCoin, items.ValueOr(Coins));
  Widgets::SetText(textDiamond, items.ValueOr(Diamonds));
}

DESCRIBE(UpBoxView) {
  type.Inherits<HudView>().Fields<&UpBoxView::STAMINA, &UpBoxView::textCoin, &UpBoxView::textDiamond>();
}
