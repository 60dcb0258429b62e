#pragma once
#include "framework/core/Holdings.h"

// The events of one class that were delivered while it lived.
template <class T>
class Heard : public std::vector<T> {
 public:
  Heard() {
    held_.Listen<T>([this](const T& event) { this->push_back(event); });
  }

 private:
  Holdings held_;
};
