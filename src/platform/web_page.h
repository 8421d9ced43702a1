#pragma once

#include <string>
#include <vector>

/// The web page that contains the game in a browser. Elsewhere the calls have no effect. The page
/// itself calls objects of the game by name.
class WebPage {
 public:
  static WebPage& Instance();

  virtual void Call(const std::string& function, const std::vector<std::string>& texts = {}) = 0;
};
