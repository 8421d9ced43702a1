#pragma once

#include "engine/base/reply.h"
#include "engine/data/json.h"
#include "engine/scene/manager.h"

/// What the game asks of Facebook about friends.
class SocialManager : public Manager<SocialManager> {
 public:
  /// Calls back with Facebook's answer, or with none.
  void GetFBFriendsListStandalone(Reply<Json> onComplete);
};
