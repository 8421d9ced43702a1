#pragma once

#include <optional>
#include <string>
#include <string_view>

// Cleans names, mottos and messages of other players, who may have typed anything.

/// Returns the text to be shown: without escapes and control characters, cut to 400 letters and
/// `lines` lines. Colour marks stay, so show it in a label with marks="no" or remove them with
/// StripMarks (engine/text/font.h).
std::string TypedText(std::string_view text, int lines = 1);
/// The same for a text without escapes.
std::string ShownText(std::string_view text, int lines = 1);
/// The same for names of players and teams, which are cut to 40 letters.
std::string TypedName(std::string_view text);
std::string ShownName(std::string_view text);

/// Replaces escapes by their characters: "\n" by a line break, "\u00e9" by "é". Returns nothing if
/// one of them is malformed.
std::optional<std::string> Unescaped(std::string_view text);
