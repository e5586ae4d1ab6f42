#include "popups/modes/dungeon_list.h"

#include <algorithm>

#include "core/popups/spinner_popup.h"
#include "core/popups/toast_message.h"
#include "core/scenes/lobby_commands.h"
#include "core/scenes/spotlight.h"
#include "engine/format.h"
#include "engine/ui/layout.h"
#include "player/backend/lobby_component.h"
#include "player/badges/sealed_contents_manager.h"
#include "player/player_data.h"
#include "player/player_progress.h"
#include "player/session/auth_manager.h"
#include "popups/modes/dungeon_item.h"
#include "popups/modes/pre_matching_popup.h"
#include "rules/constants/lobby.h"
#include "rules/ranks/trophy_rule.h"
#include "texts/texts.h"

namespace Viza {

REGISTER_COMPONENT(DungeonList);

void DungeonList::OnCreated() {
  AuthManager::instance().OnPlayerDataChanged.Add(this, &DungeonList::Refresh);
}

void DungeonList::Refresh() {
  const PlayerData& player = PlayerData::instance();
  const auto weekly =
      SealedContentsManager::instance().IsUnsealed(SealedContentsTypes::QuorinModeWeeklyDungeon);
  m_entries = ListDungeons(CurrentDungeons(), {.tier = TrophyRule::GetTier(player.MaxBattleTrophy()),
                                               .criticalDamage = player.criticalDamage(),
                                               .hasWeekly = weekly.Confirmed()});
  while (m_items.size() < m_entries.size()) {
    m_items.emplace_back(Instantiate("popups/dungeons/Item", scroll->content.Get()).Get<DungeonItem>());
    m_items.back()->OnPlay = Play;
  }
  for (std::size_t i = 0; i < m_items.size(); ++i) {
    m_items[i]->Object().SetActive(i < m_entries.size());
    if (i < m_entries.size()) m_items[i]->SetItem(m_entries[i]);
  }
}

void DungeonList::Open(const std::string& lastPlayed) {
  Refresh();
  if (m_entries.empty()) return;
  RebuildLayout(*scroll->content);
  const float each = scroll->content->Size().y / static_cast<float>(m_entries.size());
  const auto place = static_cast<float>(PlaceToOpen(m_entries, lastPlayed, CurrentDungeons()));
  scroll->SetPosition(std::min(each * place, scroll->Limit()));
}

/// Should the match be called off, the list opens here again.
void DungeonList::Play(const DungeonEntry& entry) {
  if (PlayerData::instance().DungeonHearts() < 1) return OfferTickets();
  if (ILobbyCommand* lobby = Spotlight::lobbyCommand())
    lobby->SetQuorinPopupFlow(QuorinPopupFlow::Match(entry.id));
  PreMatchingPopup::Open(GameMode::Dungeon, entry.id, entry.level);
}

void DungeonList::OfferTickets() {
  constexpr int kPrice = Constants::DungeonHeartDiamondPrice;
  if (PlayerData::instance().Diamonds() < kPrice)
    return ToastMessage::instance()->ShowMessageWithSound(Texts::alertPopupFailedWithDiamond());
  BaseScene* scene = Spotlight::sceneCommand();
  scene->OpenDiamondUsePopup(Format(Texts::dungeonHeartPopupDesc(), kPrice), kPrice, [scene] {
    const Ref<Popup> spinner = &scene->OpenPopup<SpinnerPopup>();
    LobbyComponent::RefillDungegonHeart(
        {}, [](bool) { ToastMessage::instance()->ShowMessage(Texts::dungeonHeartTicketRefilled()); }, {},
        [spinner] { CloseSafely(spinner.Get()); });
  });
}

}  // namespace Viza
