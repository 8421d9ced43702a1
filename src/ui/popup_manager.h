#pragma once

#include <string>

#include "engine/manager.h"

/// Opens popups by name, one after the other.
class PopupManager : public Manager<PopupManager> {
 public:
  void Init() {}
  void AddToQueue(const std::string& /*popupName*/, Value /*arg*/ = {}, bool /*instantShow*/ = false,
                  const std::string& /*tagName*/ = "default") {}
};
