#pragma once

#include "ui/topbar/top_bar_controller.h"
