#pragma once
// Includes the classes of all components in GameUICanvas, which its subclasses need for their registration.
#include "battle/ui/canvas/disconnected_toast.h"
#include "battle/ui/canvas/screen_ui_hit_effect.h"
#include "battle/ui/ending/ui_ending_sequence_screen.h"
#include "battle/ui/guide/game_guide.h"
#include "battle/ui/panels/player_hp.h"
#include "battle/ui/panels/ui_player_info.h"
#include "battle/ui/screens/ingame_screen.h"
#include "battle/ui/towers/gimmick_info.h"
#include "battle/ui/towers/viza_info.h"
