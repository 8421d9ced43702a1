#pragma once

#include "ui/widgets/remote_picture.h"

/// A person's picture: the one at their address, otherwise the hat that they wear, otherwise a
/// neutral hat.
///
///   <person name="Friend" w="66" h="66"/>
class PersonPicture : public RemotePicture {
 public:
  void Show(const std::string& address, int64_t hatId);
};
