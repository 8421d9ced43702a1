#pragma once

#include "ui/widgets/remote_picture.h"

/// A person's picture: that of his address, else the hat that he wears, else a hat of nobody's.
///
///   <person name="Friend" w="66" h="66"/>
class PersonPicture : public RemotePicture {
 public:
  void Show(const std::string& address, int64_t hatId);
};
