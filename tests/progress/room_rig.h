#pragma once

#include <string>
#include <vector>

#include "engine/input/button.h"
#include "net/served_rig.h"
#include "ui/popups/popup_manager.h"

/// A client with the popups of a test, connected to a local server.
class RoomRig final : public ServedRig {
 public:
  explicit RoomRig(Backend& newServer, const std::vector<std::string>& popups)
      : ServedRig(newServer), holder(world.root().AddObject("Popups")) {
    CreatePopups(popups, holder);
    PopupManager::Instance().Init();
  }

  template <class T>
  T& Open(const std::string& popup, const Value& argument = {}) {
    PopupManager::Instance().Open(popup, argument);
    return holder.FindNearest(popup)->Require<T>();
  }
  void Press(const std::string& path) { holder.FindNearest(path)->Require<Button>().OnClick(); }

  Object& holder;  // contains the popups
};
