#pragma once
#include <vector>

#include "engine/draw/image.h"
#include "records/clans/clan_messages.h"

namespace Viza {

class SimpleViza;

/// A player's deck in an invitation or a result that was shared in the clan: the king and the towers.
class ShareGamePlayerDeck : public Component {
 public:
  void SetDeck(const ShareGameTowerInfo& deck);
  /// Returns a deck for previews.
  static ShareGameTowerInfo MakeExample();

 private:
  Ref<Image> kingTowerImage;
  std::vector<Ref<SimpleViza>> normalTowers;
  COMPONENT(ShareGamePlayerDeck, Component, kingTowerImage, normalTowers)
};

}  // namespace Viza
