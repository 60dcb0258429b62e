#pragma once
#include "engine/assets/Asset.h"
#include "ui/framework/screen/Wired.h"

namespace engine {
class RecyclingList;
}

struct TestConfigs {
  engine::Ref<engine::SceneObject> obj;
  float scale = 1;  // 0 counts as 1

  DESCRIBED(TestConfigs)
};

// The resource "Config/EffectTestConfig".
class EffectTestConfig : public engine::Asset {
 public:
  std::vector<TestConfigs> objData;

  DESCRIBED(EffectTestConfig)
};

// The effect previewer: it plays the configured effects in turn, or the one that is picked from its list.
class TeXiaoTest : public Wired<> {
 public:
  engine::Ref<engine::Transform> pos;  // where they play
  engine::Ref<engine::Button> autoPlayBtn, playAgainBtn;
  int playTime = 5;                         // seconds, unless the effect's particles have run already
  engine::Ref<engine::SceneObject> prefab;  // a cell, with the children "name" and "btn"
  engine::Ref<engine::RecyclingList> loopTest;
  engine::Ref<engine::Button> leftBtn, rightBtn;  // put the list away, and bring it back
  engine::Ref<engine::Label> curText;
  engine::Ref<engine::Image> sliderImg;  // the time that is left

  bool isAuto = false;
  engine::Ref<EffectTestConfig> config;
  int curIndex = 0;
  engine::Ref<engine::SceneObject> curObj;
  float waitTime = 0;

  // Behind the last comes the first. The waits of earlier plays go on, and each ends whatever is shown by then.
  void Play(int index);

 protected:
  void OnStart() override;

 private:
  void FillCell(engine::Ref<engine::SceneObject> cell, int index);
  void SwitchAuto();
  void ShowList(bool shown);
  float DurationOf(engine::SceneObject& effect) const;
  engine::Routine EndAfter(float seconds);

  engine::Vector3 oldPos;  // the list's

  DESCRIBED(TeXiaoTest)
};
