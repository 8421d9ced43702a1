#include "social/user_facebook_authentication.h"

#include "engine/scene/class_table.h"

template class ClassTable<UserFacebookAuthentication>;

void UserFacebookAuthentication::Authenticate(bool, bool) {
  CallLater("Authenticate", 0, [this] { OnFacebookError("Facebook is not available"); });
}
