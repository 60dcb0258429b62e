#pragma once
#include "ui/framework/screen/Wiring.h"

// A component of any kind that lets go of its controls and listeners when it is destroyed. A subclass that overrides
// OnDestroy calls the base's.
template <class Base = engine::Component>
class Wired : public Base {
 protected:
  void OnDestroy() override {
    wired_.Release();
    Base::OnDestroy();
  }

  Wiring wired_;
};
