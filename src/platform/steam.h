#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/event.h"

class Steam {
 public:
  static Steam& Instance();

  /// Raised with the player's answer to a payment: application, order, whether it is authorised.
  Event<uint32_t, uint64_t, uint8_t> OnAuthorization;

  virtual bool initialized() const = 0;
  virtual uint64_t ownId() const = 0;
  virtual std::vector<uint64_t> friends() const = 0;
};
