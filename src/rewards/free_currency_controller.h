#pragma once

#include "engine/scene/manager.h"

/// Chips and gold for watching and trying out. There are no such offers yet.
class FreeCurrencyController : public Manager<FreeCurrencyController> {
 public:
  void InitSDK() {}
  void OpenDialog() {}
};
