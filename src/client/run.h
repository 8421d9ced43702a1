#pragma once

#include "client/options.h"

// The modes of the program. Each returns the exit code.

int Play(const Options& options);          // in a window, until the player closes it
int PlayJourney(const Options& options);   // plays a script
int ShowTemplate(const Options& options);  // shows a single template
