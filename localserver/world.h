#pragma once

#include <vector>

#include "engine/data/json.h"

/// The valley's saloons as clients get them, the lower areas first. Their rules are in "template".
const std::vector<Json>& Saloons();
Json SaloonOf(int64_t saloonId);  // none when there is no such saloon
