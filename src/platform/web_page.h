#pragma once

#include <string>
#include <vector>

/// The page that holds the game in a browser. Elsewhere nobody hears the calls. The page itself
/// calls objects of the game by name.
class WebPage {
 public:
  static WebPage& Instance();

  virtual void Call(const std::string& function, const std::vector<std::string>& texts = {}) = 0;
};
