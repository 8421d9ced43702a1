#pragma once

#include <string>

/// The saloon of an event, as analytics need it.
struct SaloonFacts {
  std::string type, name, uid;
  std::string templateId = "0";
  std::string badge;
};
