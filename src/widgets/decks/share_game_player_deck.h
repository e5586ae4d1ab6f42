#pragma once
#include <vector>

#include "engine/draw/image.h"
#include "records/clans/clan_messages.h"

namespace Viza {

class SimpleViza;

/// The deck of a player who shares a game in the clan: a king and its towers.
class ShareGamePlayerDeck : public Component {
 public:
  void SetDeck(const ShareGameTowerInfo& deck);
  /// For previews of views that contain such a deck.
  static ShareGameTowerInfo Example();

 private:
  Ref<Image> kingTowerImage;
  std::vector<Ref<SimpleViza>> normalTowers;
  COMPONENT(ShareGamePlayerDeck, Component, kingTowerImage, normalTowers)
};

}  // namespace Viza
