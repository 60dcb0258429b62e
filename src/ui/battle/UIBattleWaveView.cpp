#include "ui/battle/UIBattleWaveView.h"

#include "engine/base/types/Describe.h"
#include "engine/render/textures/Sprite.h"
#include "engine/ui/graphics/Image.h"
#include "ui/framework/screen/HudHelper.h"

using namespace engine;

void UIBattleWaveView::ShowWaveTip(int nextWaveTime) {
  Owner().SetActive(true);
  currentNextWaveTime = nextWaveTime;
  if (currentShowNumber == Hidden) currentShowNumber = 0;
  fade_.Kill();
  fade_ = HudHelper::FadeIn(Owner(), [] { Log::Warning("show wave over"); });
}

void UIBattleWaveView::OnFrame() {
  if (currentNextWaveTime <= 0) return HideBattleWave();
  currentNextWaveTime -= Time::Delta();
  const int seconds = std::max(Truncate(currentNextWaveTime), 0);
  if (seconds != currentShowNumber) ResetNumber(seconds);
}

void UIBattleWaveView::ResetNumber(int seconds) {
  currentShowNumber = seconds;
  const int drawn = std::min(seconds, 99);
  if (numberIconA) {
    numberIconA->Owner().SetActive(drawn >= 10);
    numberIconA->SetSprite(numberSprites.at(drawn / 10));
  }
  Widgets::SetSprite(numberIconB, numberSprites.at(drawn % 10));
}

void UIBattleWaveView::HideBattleWave() {
  if (currentShowNumber == Hidden) return;
  ResetNumber(0);
  currentShowNumber = Hidden;
  fade_.Kill();
  fade_ = HudHelper::FadeOut(Owner(), {this, [this] { Owner().SetActive(false); }});
}

void UIChildUnitChangeAvtive::OnEnable() {
  timer_ = 0;
  shown_ = 0;
  for (const Ref<Transform>& child : GetTransform().Children()) child->Owner().SetActive(child->SiblingIndex() == 0);
}

void UIChildUnitChangeAvtive::OnFixedStep() {
  const int count = GetTransform().ChildCount();
  if (count == 0 || (timer_ += Time::FixedStep) <= time) return;
  timer_ = 0;
  if (shown_ < count) GetTransform().GetChild(shown_).Owner().SetActive(false);
  if (++shown_ >= count) shown_ = 0;
  GetTransform().GetChild(shown_).Owner().SetActive(true);
}

DESCRIBE(UIBattleWaveView) {
  using V = UIBattleWaveView;
  type.Inherits<Component>()
      .Fields<&V::numberIconA, &V::numberIconB, &V::numberSprites>()
      .State<&V::battleWaveInstance, &V::currentNextWaveTime, &V::currentShowNumber>()
      .Methods<&V::ShowWaveTip>();
}

DESCRIBE(UIChildUnitChangeAvtive) { type.Inherits<HudView>().Fields<&UIChildUnitChangeAvtive::time>(); }
