#pragma once

#include "engine/component.h"

class Label;
class Location;

/// The plate over a saloon that the player's level has not opened yet.
class LocationLockedComponent : public Component {
 public:
  Ref<Location> location() const { return mLocation; }
  void SetLocation(Location& location);

 private:
  void OnStart() override;
  void updateLanguage();

  Ref<Label> txtTitle, txtLevelReq;
  Ref<Location> mLocation;
};
