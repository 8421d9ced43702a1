#pragma once

#include <cstdint>
#include <map>

#include "engine/scene/manager.h"

class Location;

/// Opens locked saloons for gold. It hears the end of every such purchase, also of one whose
/// dialogue was closed meanwhile, so each is paid once.
class SaloonUnlock : public Manager<SaloonUnlock> {
 public:
  /// The id of the call that asks the backend, also of one that has already asked for this saloon.
  /// Without enough gold there is none: -1, and the player is told.
  int Buy(Ref<Location> saloon);
  Event<int, Ref<Location>, bool> OnEnded;  // the call, and whether the saloon is open now

 private:
  std::map<int64_t, int> asked_;  // the calls that wait for their end, by saloon
};
