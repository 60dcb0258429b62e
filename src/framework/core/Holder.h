#pragma once
#include "engine/scene/Component.h"
#include "framework/core/Holdings.h"

// A component of any kind that takes back what it has added to the world when it is destroyed. A subclass that
// overrides OnDestroy calls the base's.
template <class Base = engine::Component>
class Holder : public Base {
 protected:
  void OnDestroy() override {
    held_.Release();
    Base::OnDestroy();
  }

  Holdings held_;
};
