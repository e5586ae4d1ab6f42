#pragma once
#include "core/loading/room_loading_screen.h"

namespace Viza {

class VizaSet;

/// The same for a mirror game, in which both play one deck.
class MirrorLoadingScreen : public LazySingletonLoader<MirrorLoadingScreen, RoomLoadingScreen> {
 private:
  bool IsFor(GameMode mode) const override { return mode == GameMode::Mirror; }
  void Setup() override;

  Ref<VizaSet> playerDeck;
  Ref<Label> opponentName, playerName;
  COMPONENT(MirrorLoadingScreen, RoomLoadingScreen, playerDeck, opponentName, playerName)
};

}  // namespace Viza
