#pragma once
#include "battle/loading/room_loading_screen.h"

namespace Viza {

class VizaSet;

/// The loading screen of mirror games. Shows both players, and the deck that they share.
class MirrorLoadingScreen : public LazySingletonLoader<MirrorLoadingScreen, RoomLoadingScreen> {
 private:
  bool IsUsedInMode(GameMode mode) const override { return mode == GameMode::Mirror; }
  void Setup() override;

  Ref<VizaSet> playerDeck;
  Ref<Label> opponentName, playerName;
  COMPONENT(MirrorLoadingScreen, RoomLoadingScreen, playerDeck, opponentName, playerName)
};

}  // namespace Viza
