#include "ui/widgets/upgrade/DlgArmorTuningConfirm.h"

#include "engine/base/types/Describe.h"
#include "engine/render/textures/Sprite.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/text/Label.h"
#include "game/progress/equipment/ArmorQueries.h"
#include "net/game/messages/equipment/ArmorMessages.h"
#include "net/protocol/message/QuilletGlobal.h"
#include "ui/widgets/items/PropList.h"
#include "ui/widgets/items/RewardItemInfo.h"

using namespace engine;
using namespace Internet::Data;

void DlgArmorTuningConfirm::OnStart() {
  wired_.OnClick(btnGiveup, [this] { Owner().SetActive(false); });
}

void DlgArmorTuningConfirm::BeginRolling() { btnConfirm->SetInteractable(false); }

void DlgArmorTuningConfirm::EndRolling(int errCode) {
  btnConfirm->SetInteractable(true);
  // That roll was made, but its answer is lost.
  if (errCode == Quillet::QuilletGlobal::ERR_REQUEST_TIMEOUT.Code) Owner().SetActive(false);
}

void DlgArmorTuningConfirm::UpdateData(const ArmorTuningProp& tuningResult) {
  btnConfirm->SetInteractable(true);
  if (const Shared<Armor> armor = RecordView::Current().Armors().ValueOr(tuningResult.Id)) {
    const auto present = PropList::Present(OrEmpty(armor->SubProps));
    const auto rolled = PropList::Present(OrEmpty(tuningResult.Props));
    std::vector<std::pair<PropText, PropText>> rows;
    for (size_t i = 0; i < std::min(present.size(), rolled.size()); ++i) {
      rows.emplace_back(PropText(present[i]->PropType, present[i]->BaseValue, "0.#"),
                        PropText(rolled[i]->PropType, rolled[i]->BaseValue, "0.#"));
    }
    Widgets::FillRows<SceneObject>(propList, rows, [](SceneObject& row, const auto& texts) {
      const auto& [before, after] = texts;
      const auto write = [&](int child, const std::string& text) {
        row.GetTransform().GetChild(child).GetComponent<Label>()->SetText(text);
      };
      write(0, before.Label);
      write(1, before.Value);
      write(3, after.Label);
      write(4, after.Value);
    });
  }
  UpdateTuningCondition(tuningResult.Id);
}

void DlgArmorTuningConfirm::UpdateTuningCondition(int64_t armorId) {
  const ItemCost cost = GameDataHelper::GetArmorTuningExpend(armorId);
  SwitchContinueButtonSprite(UpgradeParts::ShowMaterial(textItemCondition, tuningMaterial, cost));
}

void DlgArmorTuningConfirm::SwitchContinueButtonSprite(bool isEnable) {
  ActionLook{spContinueOn, spContinueOff, spContinueDisable}.Apply(btnContinue, isEnable);
}

DESCRIBE(DlgArmorTuningConfirm) {
  using V = DlgArmorTuningConfirm;
  type.Inherits<Component>()
      .Fields<&V::propList, &V::btnGiveup, &V::btnContinue, &V::btnConfirm, &V::textItemCondition, &V::spContinueOff,
              &V::spContinueOn, &V::spContinueDisable, &V::tuningMaterial>()
      .Methods<&V::UpdateData, &V::UpdateTuningCondition, &V::SwitchContinueButtonSprite>();
}
