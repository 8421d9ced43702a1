#pragma once

#include <string>

class Label;

/// Shows a text at its natural width, or smaller if it would be wider than the limit.
void ShrinkText(Label& label, const std::string& text, float maxWidth);
/// Shows a text at its natural width, but within the given width and number of lines: it wraps, and
/// the rest is cut off. Meant for texts typed by players.
void FitText(Label& label, const std::string& text, float maxWidth, int lines = 1);
