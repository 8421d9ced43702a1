#pragma once

#include "ui/hints/hint_base.h"

/// Stays until whoever showed it closes it.
class HintEnterArea : public HintBase {};
