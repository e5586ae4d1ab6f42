#pragma once
#include <vector>

#include "engine/draw/image.h"
#include "records/clans/clan_messages.h"

namespace Viza {

class SimpleViza;

/// The deck of a player who has told the clan of it: a king and his towers.
class ShareGamePlayerDeck : public Component {
 public:
  void SetDeck(const ShareGameTowerInfo& deck);
  /// For the previews of what shows such decks.
  static ShareGameTowerInfo Example();

 private:
  Ref<Image> kingTowerImage;
  std::vector<Ref<SimpleViza>> normalTowers;
  COMPONENT(ShareGamePlayerDeck, Component, kingTowerImage, normalTowers)
};

}  // namespace Viza
