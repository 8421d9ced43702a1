#pragma once

#include "poker/lobby/saloon_info.h"
#include "poker/lobby/select_buyin_dialog_component.h"
#include "poker/lobby/sit_n_go_popup_component.h"
#include "poker/lobby/sit_n_go_waiting_dialogue_component.h"
#include "poker/lobby/spin_and_play_popup_component.h"
#include "poker/lobby/spinning_wheel.h"
#include "poker/view/challenge_result.h"

// All dialogues of a table's HUD. Template: parts/table_dialogues.xml.
