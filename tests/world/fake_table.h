#pragma once

#include "engine/base/process_wide.h"
#include "ui/popups/occupation.h"
#include "world/saloon_game.h"

/// While this is set, the player seems to sit at a table. No real game is involved.
inline ProcessWide<bool> sitsAtTable;

inline const Occupation fakeOccupation{&PopupBase::ShowInPoker, [] { return *sitsAtTable; }};
inline const SaloonGame fakeGame{
    {}, nullptr, nullptr, nullptr, [] { return std::vector<OpenTable>(*sitsAtTable ? 1 : 0); }};
