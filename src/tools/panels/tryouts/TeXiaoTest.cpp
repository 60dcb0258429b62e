#include "tools/panels/tryouts/TeXiaoTest.h"

#include "engine/assets/Assets.h"
#include "engine/base/types/Describe.h"
#include "engine/effects/ParticleSystem.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/loop/Waits.h"
#include "engine/host/Profiler.h"
#include "engine/tween/LookTweens.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/RecyclingList.h"
#include "engine/ui/text/Label.h"

using namespace engine;

void TeXiaoTest::OnStart() {
  config = Assets::LoadResource<EffectTestConfig>("Config/EffectTestConfig");
  wired_.OnEvent(loopTest, &RecyclingList::OnShowCell, On<&TeXiaoTest::FillCell>(this));
  loopTest->SetTemplate(prefab);
  loopTest->SetCount(static_cast<int>(config->objData.size()));
  wired_.OnClick(autoPlayBtn, On<&TeXiaoTest::SwitchAuto>(this));
  wired_.OnClick(playAgainBtn, [this] { Play(curIndex); });
  wired_.OnClick(leftBtn, [this] { ShowList(false); });
  wired_.OnClick(rightBtn, [this] { ShowList(true); });
  Play(curIndex);
  SwitchAuto();
  oldPos = loopTest->GetTransform().LocalPosition();
}

void TeXiaoTest::FillCell(Ref<SceneObject> cell, int index) {
  Transform& parts = cell->GetTransform();
  parts.Find("name")->GetComponent<Label>()->SetText(Format("{0}: {1}", index, config->objData[index].obj->Name()));
  BindableEvent<>& click = parts.Find("btn")->GetComponent<Button>()->OnClick;
  click.Clear();
  click.Add({this, [this, index] { Play(index); }});
}

void TeXiaoTest::Play(int index) {
  if (index < 0 || config->objData.empty()) return;
  curIndex = index < std::ssize(config->objData) ? index : 0;
  const TestConfigs& entry = config->objData[curIndex];
  if (curObj) curObj->Destroy();
  Profiler::Tag("EffectName");
  curObj = Instantiate(entry.obj, pos);
  curObj->GetTransform().SetLocalScale(Vector3::One * (entry.scale == 0 ? 1 : entry.scale));
  curObj->GetTransform().SetLocalPosition({});
  waitTime = DurationOf(*curObj);
  curText->SetText(Format("当前: {0}", curIndex));
  StartRoutine(EndAfter(waitTime));
  Tweens::Kill(sliderImg);
  sliderImg->SetFillAmount(1);
  Tweens::Fill(sliderImg, 0, waitTime);
}

float TeXiaoTest::DurationOf(SceneObject& effect) const {
  float longest = 0;
  for (const Ref<ParticleSystem>& particles : effect.GetComponentsInChildren<ParticleSystem>())
    longest = std::max(longest, particles->PlaybackTime());
  return longest == 0 ? static_cast<float>(playTime) : longest;
}

Routine TeXiaoTest::EndAfter(float seconds) {
  co_await Seconds(seconds);
  if (curObj) curObj->Destroy();
  if (isAuto) Play(curIndex + 1);
}

void TeXiaoTest::SwitchAuto() {
  isAuto = !isAuto;
  autoPlayBtn->TargetGraphic()->SetColor(isAuto ? Color::Blue : Color::White);
  playAgainBtn->SetInteractable(!isAuto);
  if (isAuto) Play(curIndex);
}

void TeXiaoTest::ShowList(bool shown) {
  loopTest->GetTransform().SetLocalPosition(shown ? oldPos : Vector3{1024, 1024, 1024});
  leftBtn->Owner().SetActive(shown);
  rightBtn->Owner().SetActive(!shown);
}

DESCRIBE(TestConfigs) { type.Fields<&TestConfigs::obj, &TestConfigs::scale>(); }
DESCRIBE(EffectTestConfig) { type.Inherits<Asset>().Fields<&EffectTestConfig::objData>(); }

DESCRIBE(TeXiaoTest) {
  using T = TeXiaoTest;
  type.Inherits<Component>()
      .Fields<&T::pos, &T::autoPlayBtn, &T::playAgainBtn, &T::playTime, &T::prefab, &T::loopTest, &T::leftBtn,
              &T::rightBtn, &T::curText, &T::sliderImg>()
      .State<&T::isAuto, &T::config, &T::curIndex, &T::curObj, &T::waitTime>()
      .Methods<&T::Play>();
}
