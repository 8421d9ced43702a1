#pragma once

#include <optional>
#include <string>
#include <string_view>

// Names, mottos and messages of other people, who may have typed anything.

/// The text as it is shown: escapes undone, no control characters, at most 400 letters and so many
/// lines. Its label follows no colour marks (marks="no"); for one that has to, StripMarks (in
/// engine/text/font.h) takes them out.
std::string TypedText(std::string_view text, int lines = 1);
/// The same for a text that comes without escapes.
std::string ShownText(std::string_view text, int lines = 1);
/// Names are cut after 40 letters, also those of teams.
std::string TypedName(std::string_view text);
std::string ShownName(std::string_view text);

/// The text without its escapes: "\n" is a line break, "\u00e9" a letter. None when one of them is
/// damaged.
std::optional<std::string> Unescaped(std::string_view text);
