#include "popups/modes/dungeon_hearts.h"

#include "engine/format.h"
#include "player/player_data.h"
#include "rules/constants/lobby.h"
#include "texts/time_texts.h"

namespace Viza {

REGISTER_COMPONENT(DungeonHearts);

void DungeonHearts::Show() {
  constexpr Colour kFullColour{1, 1, 1, 1}, kEmptyColour{0.09f, 0.055f, 0.24f, 0.55f};
  const PlayerData& player = PlayerData::instance();
  const int hearts = player.DungeonHearts();
  for (std::size_t i = 0; i < dungeonHearts.size(); ++i)
    dungeonHearts[i]->colour = static_cast<int>(i) < hearts ? kFullColour : kEmptyColour;

  const bool isDungeonPopup = mode == DUNGEON_HEART_MODE::NORMAL_POPUP;
  const bool lacksHearts = hearts < (isDungeonPopup ? 1 : Constants::MaxDungeonHeart);
  heartCountText->text = Format(isDungeonPopup ? "({0}/{1})" : "{0}/{1}", hearts, Constants::MaxDungeonHeart);
  conImage->SetActive(isDungeonPopup && !lacksHearts);
  remainingTimePanel->SetActive(lacksHearts && player.ticket.dhts > 0);
  remainingTimeText->text = TimeHelper::GetRemainingText(player.ticket.dhts);
}

Routine DungeonHearts::UpdateRegularly() {
  while (true) {
    Show();
    co_await Seconds{0.5f};
  }
}

}  // namespace Viza
