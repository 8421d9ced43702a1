#include "social/social_manager.h"

#include "engine/scene/class_table.h"

template class ClassTable<SocialManager>;

void SocialManager::GetFBFriendsListStandalone(Reply<Json> onComplete) {
  CallLater("friends", 0, [=] { onComplete({}); });
}
