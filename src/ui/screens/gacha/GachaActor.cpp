#include "ui/screens/gacha/GachaActor.h"

#include "data/design/DataManager.h"
#include "data/design/items/ItemTables.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/base/types/Describe.h"
#include "engine/ui/controls/Button.h"
#include "framework/game/effects/EffectOperations.h"
#include "framework/game/time/CoroutineSystem.h"
#include "game/progress/equipment/ArmorQueries.h"
#include "game/progress/equipment/SupplyQueries.h"
#include "net/game/messages/player/PlayerInfo.h"
#include "ui/screens/gacha/SupplyResultDlgs.h"
#include "ui/screens/gacha/UISupplyView.h"
#include "ui/widgets/popups/ModalDialog.h"

using namespace engine;
using namespace Internet::Data;
using Widgets::SetActive;

namespace {

constexpr float FadeTime = 0.3f, LongestEffect = 3;
constexpr int MillisecondsOfEachResult = 2000;

}  // namespace

void GachaBox::PlayIdleAnim() { GetComponent<ClipPlayer>()->CrossFade(idleAnimName, FadeTime); }

void GachaBox::PlayOpenAnim() {
  const Ref<ClipPlayer> clips = GetComponent<ClipPlayer>();
  clips->Rewind(openAnimName);  // it may still be fading out
  clips->CrossFade(openAnimName, FadeTime);
  ExtensionMethods::StartAllEffect(openEffect);
}

void GachaActor::OnStart() {
  wired_.OnClick(gachaView->btnArmorSupply, On<&GachaActor::OnBtnArmorSupplyClicked>(this));
  wired_.OnClick(gachaView->btnChipSupply, On<&GachaActor::OnBtnChipSupplyClicked>(this));
  wired_.OnClick(gachaView->dlgCancelPlayingGachaEffect, On<&GachaActor::EndEffect>(this));
  wired_.OnClick(gachaView->btnSkipEffect, [this] {
    isSkipEffect = true;
    EndEffect();
  });
  wired_.Listen(On<&GachaActor::UIUpdateEventHandler>(this));
  SetActive(armorModel, true);
}

void GachaActor::OnDestroy() {
  revealing_.Release();
  Wired::OnDestroy();
}

void GachaActor::OnBtnArmorSupplyClicked() {
  SetActive(armorModel, true);
  SetActive(chipModel, false);
  gachaView->OnBtnArmorSupplyClicked();
}

void GachaActor::OnBtnChipSupplyClicked() {
  SetActive(armorModel, false);
  SetActive(chipModel, true);
  gachaView->OnBtnChipSupplyClicked();
}

void GachaActor::UIUpdateEventHandler(const UIUpdateEvent& e) {
  if (e.type == UIEventType::OnGachaStateUpdate) gachaView->RefreshUI();
  if (e.type != UIEventType::OnGacha) return;
  gachaView->HideGachaResult();
  if (e.errCode != 0) return gachaView->UIUpdateEventHandler(e);
  if (!e.gachaSpinResp) return;
  // Not a routine of this object: it must come to its end even if the page is left.
  revealing_.Release();
  revealing_.Keep(CoroutineSystem::Instance()->StartRoutine(Reveal(e)));
}

Routine GachaActor::Reveal(UIUpdateEvent answer) {
  const auto& draws = OrEmpty(answer.gachaSpinResp->Product);
  const bool areMany = draws.size() > 1;
  gachaView->ShowGachaUI(false);
  isSkipEffect = false;
  for (size_t i = 0; i < draws.size() && !isSkipEffect; ++i) {
    Routine effect = PlayGachaEffect(answer.gachaSpinResp->GachaPool, draws[i], areMany);
    co_await effect;
    if (!areMany || isSkipEffect) break;
    Guard([&] { gachaView->dlgResult1->ShowOneGachaResult(OrEmpty(draws[i])); }, "in showing a draw");
    const Task<int> closed =
        gachaView->dlgResult1->GetComponent<ModalDialog>()->Open(true, nullptr, MillisecondsOfEachResult);
    const int choice = co_await closed;
    isSkipEffect = choice == SupplyResult1Dlg::SkipTheRest;
  }
  isSkipEffect = false;
  gachaView->UIUpdateEventHandler(answer);
}

Routine GachaActor::PlayGachaEffect(GACHA_POOL_TYPE poolType, Shared<ItemAddInfo> info, bool needSkip) {
  isPlayingGachaEffect = true;
  SetActive(gachaView->dlgCancelPlayingGachaEffect, true);
  SetActive(gachaView->btnSkipEffect, needSkip);
  // A cell that cannot be filled must not keep the screen covered.
  const auto overlay = gachaView->dlgCancelPlayingGachaEffect->GetComponent<SupplyCancelEffectDlg>();
  Guard([&] { overlay->UpdateData(OrEmpty(info)); }, "in showing a draw");

  const Ref<GachaBox> box = BoxOf(poolType);
  if (box) box->PlayOpenAnim();
  for (const Object& other : gachaEffects) {
    if (other) other->SetActive(false);
  }
  const size_t quality = GetGachaItemQuality(OrEmpty(info));
  const Object effect = quality < gachaEffects.size() ? gachaEffects[quality] : nullptr;
  if (effect) ExtensionMethods::StartAllEffect(effect);

  for (float left = LongestEffect; left > 0 && isPlayingGachaEffect; left -= Time::RealDelta()) co_await NextFrame();

  EndEffect();
  if (effect) effect->SetActive(false);
  if (box) box->PlayIdleAnim();
}

void GachaActor::EndEffect() {
  isPlayingGachaEffect = false;
  SetActive(gachaView->dlgCancelPlayingGachaEffect, false);
}

Ref<GachaBox> GachaActor::BoxOf(GACHA_POOL_TYPE pool) const {
  if (pool == GACHA_POOL_TYPE::ARMOR) return armorModel->GetComponent<GachaBox>();
  return pool == GACHA_POOL_TYPE::BIOCHIP ? chipModel->GetComponent<GachaBox>() : nullptr;
}

int GachaActor::GetGachaItemQuality(const ItemAddInfo& info) {
  if (!OrEmpty(info.Weapons).empty()) return static_cast<int>(info.Weapons->front()->Quality);
  if (!OrEmpty(info.Armors).empty()) return static_cast<int>(info.Armors->front()->Quality);
  if (!OrEmpty(info.BioChips).empty()) return static_cast<int>(info.BioChips->front()->Quality);
  for (const auto& [id, count] : OrEmpty(info.Items)) {
    if (const auto item = Vantrel::Data::LocalData().ItemConfig->GetInfo(id))
      return GameDataHelper::GetQualityByColorText(item->ItemQuality);
  }
  return 0;
}

DESCRIBE(GachaBox) {
  using T = GachaBox;
  type.Inherits<Component>()
      .Fields<&T::idleAnimName, &T::openAnimName, &T::openEffect>()
      .Methods<&T::PlayIdleAnim, &T::PlayOpenAnim>();
}

DESCRIBE(GachaActor) {
  using T = GachaActor;
  type.Inherits<Component>()
      .Fields<&T::gachaView, &T::armorModel, &T::chipModel, &T::gachaEffects>()
      .State<&T::isPlayingGachaEffect, &T::isSkipEffect>()
      .Methods<&T::OnBtnArmorSupplyClicked, &T::OnBtnChipSupplyClicked, &T::GetGachaItemQuality>();
}
