#pragma once
// Includes the component classes that GameUICanvas refers to. They are needed to register it and its
// subclasses.
#include "battle/ui/canvas/disconnected_toast.h"
#include "battle/ui/canvas/screen_ui_hit_effect.h"
#include "battle/ui/ending/ui_ending_sequence_screen.h"
#include "battle/ui/guide/game_guide.h"
#include "battle/ui/panels/player_hp.h"
#include "battle/ui/panels/ui_player_info.h"
#include "battle/ui/screens/ingame_screen.h"
#include "battle/ui/towers/gimmick_info.h"
#include "battle/ui/towers/viza_info.h"
