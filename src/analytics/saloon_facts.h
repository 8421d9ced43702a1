#pragma once

#include <string>

/// What analytics want to know of the saloon in which something happens.
struct SaloonFacts {
  std::string type, name, uid;
  std::string templateId = "0";
  std::string badge;
};
