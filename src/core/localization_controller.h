#pragma once

#include <functional>
#include <string>
#include <vector>

class Label;

/// Turns keys of the language table into texts. One parameter takes the place of every "*", several
/// take "*[1]", "*[2]" and so on.
struct LocalizationController {
  /// The text for the label, which the caller writes into it. When the language changes, the label
  /// gets the new text by itself, unless it shows something else by then.
  static std::string Localize(Label& label, const std::string& key,
                              std::vector<std::string> params = {});
  /// Writes into the label what the function gives, and again when the language changes, unless it
  /// shows something else by then: amounts follow the language, too.
  static void Write(Label& label, std::function<std::string()> text);
  /// A text that no label keeps.
  static std::string Text(const std::string& key, const std::vector<std::string>& params = {});
};
