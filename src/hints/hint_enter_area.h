#pragma once

#include "hints/hint_base.h"

/// Stays open until it's closed by code.
class HintEnterArea : public HintBase {};
