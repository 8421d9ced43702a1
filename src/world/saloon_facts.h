#pragma once

#include <string>

#include "world/region.h"

/// What analytics want to know of the saloon in which something happens.
struct SaloonFacts {
  explicit SaloonFacts(const Location& saloon)
      : type(EnumName(saloon.type())), name(saloon.name()), uid(saloon.uid()) {
    if (saloon.blackjackTemplate)
      templateId = std::to_string(saloon.blackjackTemplate->worldTemplateId);
    if (!saloon.pokerTemplate) return;
    templateId = std::to_string(saloon.pokerTemplate->worldTemplateId);
    badge = saloon.pokerTemplate->badge;
  }

  std::string type, name, uid;
  std::string templateId = "0";
  std::string badge;
};
