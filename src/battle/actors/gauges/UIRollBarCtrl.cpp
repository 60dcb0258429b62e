/*
 * Draws the player's dash points as a row of cells copied from the bar's first child. InitBar
 * builds the row, so it has to run before the other methods find any cells. UpdateBar then reads
 * the points afresh on each call and sets the fills, the marks and the warning clips from them. It
 * and SetUnitFillEffect find a cell by its child index, so the order of the bar's children must
 * not change. The refusal shake stands apart from this and is gated by canShake alone.
 */
#include "battle/actors/gauges/UIRollBarCtrl.h"

#include "battle/actors/PlayerActor.h"
#include "battle/flow/queries/BattleQueries.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Instantiate.h"
#include "engine/tween/TransformTweens.h"
#include "engine/ui/graphics/Image.h"
#include "framework/game/effects/EffectOperations.h"
#include "framework/game/time/TimedCallbacks.h"

using namespace engine;

namespace {

constexpr float FlashTime = 0.5f;

Image& FillOf(const Transform& cell) { return *cell.GetChild(0).GetComponent<Image>(); }
SceneObject& EmptyMarkOf(const Transform& cell) { return cell.GetChild(1).Owner(); }
SceneObject& FlashOf(const Transform& cell) { return cell.GetChild(0).GetChild(0).Owner(); }

}  // namespace

void UIRollBarCtrl::InitBar() {
  const PlayerActor& player = *GameHelper::Player();
  Transform& bar = GetTransform();
  // At once, because cells are found by their index.
  while (bar.ChildCount() > 1) bar.GetChild(bar.ChildCount() - 1).Owner().DestroyNow();
  // The template is active while it is copied, and hidden again after the loop so that it does not
  // show as a cell of its own.
  SceneObject& pattern = bar.GetChild(0).Owner();
  pattern.SetActive(true);
  for (int point = 0; point < player.MaxRollPoint(); ++point) {
    Image& fill = FillOf(Instantiate(pattern, bar)->GetTransform());
    fill.Owner().SetActive(player.RollPoint() > point);
    fill.SetFillAmount(1);
  }
  pattern.SetActive(false);
}

void UIRollBarCtrl::UpdateBar() {
  const float points = GameHelper::Player()->RollPoint();
  PlayWarnings(points < 1);
  for (int point = 1; point < GetTransform().ChildCount(); ++point) {
    const Transform& cell = GetTransform().GetChild(point);
    // With 1.4 points, cell 1 is full, cell 2 is begun because the points round up to 2, and fills
    // to 0.4, and cell 3 is hidden. With exactly 2 points, cell 2 must take the full branch, since
    // the fraction would be 0.
    const bool isBegun = point <= std::ceil(points);
    Image& fill = FillOf(cell);
    fill.Owner().SetActive(isBegun);
    if (isBegun) fill.SetFillAmount(points >= point ? 1 : points - std::floor(points));
    // The marks depend on the total and not on the cell: below one whole point they show in the
    // whole row.
    EmptyMarkOf(cell).SetActive(points < 1);
  }
}

// UpdateBar calls this each time, so a clip that is already playing is left alone; playing it
// again could hold it at its start.
void UIRollBarCtrl::PlayWarnings(bool playing) {
  for (const Ref<ClipPlayer>& warning : GetComponentsInChildren<ClipPlayer>()) {
    if (!playing) {
      warning->Stop();
    } else if (!warning->IsPlaying()) {
      warning->Play();
    }
  }
}

void UIRollBarCtrl::SetUnitFillEffect(int index) {
  // Index 0 is the template, so it is refused along with the indices past the last cell.
  if (index < 1 || index >= GetTransform().ChildCount()) return;
  const Ref<SceneObject> flash = FlashOf(GetTransform().GetChild(index));
  ExtensionMethods::StartAllEffect(flash);
  // The wait is tied to the flash and not to the bar, because InitBar may destroy the cell before
  // the time is up.
  GameHelper::Wait(FlashTime, {flash.Get(), [flash] { ExtensionMethods::ShutAllEffect(flash); }});
}

void UIRollBarCtrl::SetNotEnoughAction() {
  // The exchange reads the permission and withdraws it in one step, so refusals during a running
  // shake do nothing.
  if (!std::exchange(canShake, false)) return;
  const Tween refusal =
      isPunch ? Tweens::PunchPosition(GetTransform(), punchDir, punchTime, punchCount)
              : Tweens::ShakePosition(GetTransform(), shakeTIme, shakePower, shakeCount, shakeRandom, true);
  // This hangs on the kill and not on completion, so a tween that is cut short also lets the bar
  // shake again.
  refusal.OnKill({this, [this] { canShake = true; }});
}

DESCRIBE(UIRollBarCtrl) {
  using T = UIRollBarCtrl;
  type.Inherits<Component>()
      .Fields<&T::shakeTIme, &T::shakePower, &T::shakeCount, &T::shakeRandom, &T::shakeIsFade, &T::isPunch,
              &T::punchDir, &T::punchTime, &T::punchCount>()
      .State<&T::canShake>()
      .Methods<&T::InitBar, &T::UpdateBar, &T::SetUnitFillEffect, &T::SetNotEnoughAction>();
}
