#pragma once

#include <string>

#include "engine/scene/manager.h"

/// Hands a text to whatever the device sends texts with.
class ShareManager : public Manager<ShareManager> {
 public:
  void Share(const std::string& title, const std::string& subject, const std::string& message);
};
