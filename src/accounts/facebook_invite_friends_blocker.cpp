#include "accounts/facebook_invite_friends_blocker.h"

#include "engine/scene/class_table.h"

template class ClassTable<FacebookInviteFriendsBlocker,
                          Field<&FacebookInviteFriendsBlocker::loadingScreen>>;

void FacebookInviteFriendsBlocker::ShowLoading(bool show) { loadingScreen->SetActive(show); }
