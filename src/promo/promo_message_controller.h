#pragma once

#include "engine/data/json.h"
#include "engine/scene/manager.h"

/// Promotion messages, which are not shown yet.
class PromoMessageController : public Manager<PromoMessageController> {
 public:
  void Init() {}
  void SetData(const Json& /*messages*/) {}
  void CheckPromosAndAddToQueue() {}
};
