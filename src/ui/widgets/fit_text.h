#pragma once

#include <string>

class Label;

/// Shows a text as wide as it is, and smaller where it would be wider than this.
void ShrinkText(Label& label, const std::string& text, float widest);
/// Shows a text as wide as it is, but never beyond this width and number of lines: it wraps, and
/// the rest is cut off. For what people have typed.
void FitText(Label& label, const std::string& text, float widest, int lines = 1);
