#pragma once

#include "client/options.h"

// What the program can do. Each gives its exit code.

int Play(const Options& options);          // in a window, until the player closes it
int PlayJourney(const Options& options);   // a script plays
int ShowTemplate(const Options& options);  // one template alone
