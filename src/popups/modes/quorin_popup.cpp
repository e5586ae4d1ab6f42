#include "popups/modes/quorin_popup.h"

#include "core/content/example_content.h"
#include "core/popups/toast_message.h"
#include "core/scenes/lobby_commands.h"
#include "core/scenes/spotlight.h"
#include "engine/format.h"
#include "player/player_data.h"
#include "player/session/auth_manager.h"
#include "popups/modes/dungeon_list.h"
#include "popups/modes/event_private_mirror_mode.h"
#include "popups/modes/pre_matching_popup.h"
#include "rules/constants/lobby.h"
#include "rules/title_data.h"
#include "texts/texts.h"
#include "widgets/tabs/tab_group.h"

namespace Viza {

REGISTER_COMPONENT(QuorinPopup);

/// Only the lobby can begin a game.
static void Play(const std::function<void(IMatchCommand&)>& begin) {
  if (IMatchCommand* lobby = Spotlight::matchCommand()) begin(*lobby);
}

void QuorinPopup::OnCreated() {
  Popup::OnCreated();
  AuthManager::instance().OnPlayerDataChanged.Add(this, &QuorinPopup::ShowTickets);
}

/// A chest costs 30 of them. They turn gold once there are enough.
void QuorinPopup::ShowTickets() {
  constexpr int kChest = 30;
  const PlayerData& player = PlayerData::instance();
  holdingTicketCount->text = std::to_string(player.MirrorTickets());
  quorinChestTicketLabel->text =
      Format("<color={0}>{1}</color>/{2}", player.CoopTickets() < kChest ? "#D9D9D9" : "#FEDA48",
             Texts::GetCommonInt(player.CoopTickets()), kChest);
}

void QuorinPopup::SetFlow(const QuorinPopupFlow& flow) {
  Play([this](IMatchCommand& lobby) { lobby.OpenedMatchingUI = [this] { Close(); }; });
  titleText->text = Texts::RemoveLineFeed(Texts::quorinButtonText());
  ShowTickets();
  price->text = std::to_string(Constants::randomMirrorModeEntranceFee);
  prizeDiamondAmount->text = std::to_string(Constants::randomMirrorModePrizeDiamonds);
  privateMirrorMode->UpdateContent();
  tabGroup->SetTabs(0);
  dungeons->Open(flow.LastPlayedDungeonId);
}

void QuorinPopup::CloseByManager() {
  Play([](IMatchCommand& lobby) { lobby.OpenedMatchingUI = {}; });
  Popup::CloseByManager();
}

/// Who has the season's pass plays as often as he likes.
void QuorinPopup::OnCoop() {
  const PlayerData& player = PlayerData::instance();
  const bool hasPass = TitleData::instance().season().ongoing() && player.season.PassQuori;
  if (!hasPass && player.CoopAdmissionTickets() < 1)
    return ToastMessage::instance()->ShowMessageWithSound(Texts::alertPopupFailedWithTicket());
  PreMatchingPopup::Open(GameMode::Coop);
}

void QuorinPopup::OnMirror() {
  Play([](IMatchCommand& lobby) { lobby.PlayEvent(GameMode::Mirror); });
}
void QuorinPopup::OnMirrorInfo() {
  Play([](IMatchCommand& lobby) { lobby.OpenMirrorModeInfoUI(); });
}
void QuorinPopup::OnFriend() {
  Play([](IMatchCommand& lobby) { lobby.OpenFriendMatchUI(GameMode::Battle); });
}

/// The popup leaves, and the lobby turns to another page.
void QuorinPopup::OnQuorinChest() {
  Close();
  if (ILobbyCommand* lobby = Spotlight::lobbyCommand()) lobby->FocusQuorinChestImmediately();
}
void QuorinPopup::OnInventory() {
  Close();
  if (ILobbyCommand* lobby = Spotlight::lobbyCommand()) lobby->GoToInventory();
}

void QuorinPopup::Preview() {
  LoadExampleContent();
  SetFlow({});
}

}  // namespace Viza
