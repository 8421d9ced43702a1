#pragma once

#include "hints/hint_base.h"

/// Stays until whoever showed it closes it.
class HintEnterArea : public HintBase {};
