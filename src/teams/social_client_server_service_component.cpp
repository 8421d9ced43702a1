#include "teams/social_client_server_service_component.h"

#include "engine/scene/class_table.h"

template class ClassTable<SocialClientServerServiceComponent>;

void SocialClientServerServiceComponent::init() {
  servertype_ = ServerType::SOCIAL;
  disconnectAfterSecconds_ = 20;
  BaseClientServerServiceComponent::init();
}
