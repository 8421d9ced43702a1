#pragma once

#include "net/base_client_server_service_component.h"

/// The link to the social zone.
class SocialClientServerServiceComponent : public BaseClientServerServiceComponent {
 public:
  void init() override;
};
