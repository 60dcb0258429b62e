#pragma once
#include "engine/scene/Component.h"

// The dash bar. Child 0 is the template of a cell, and child k the cell of dash point k. A cell's child 0 is its fill,
// which holds the flash, and its child 1 the mark that shows while there is no dash.
class UIRollBarCtrl : public engine::Component {
 public:
  // A refused dash shakes the bar, or with isPunch punches it.
  float shakeTIme = 0, shakePower = 0;
  int shakeCount = 0;
  float shakeRandom = 0;
  bool shakeIsFade = false;
  bool isPunch = false;
  engine::Vector3 punchDir;
  float punchTime = 0;
  int punchCount = 0;

  bool canShake = true;

  // Makes a cell for each of the player's dash points.
  void InitBar();
  void UpdateBar();
  // Flashes that cell, counted from 1.
  void SetUnitFillEffect(int index);
  void SetNotEnoughAction();

 private:
  void PlayWarnings(bool playing);

  DESCRIBED(UIRollBarCtrl)
};
