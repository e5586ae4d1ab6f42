#include "popups/modes/quorin_popup.h"

#include "core/content/example_content.h"
#include "core/popups/toast_message.h"
#include "core/scenes/lobby_commands.h"
#include "core/scenes/spotlight.h"
#include "player/player_data.h"
#include "popups/modes/dungeon_list.h"
#include "popups/modes/pre_matching_popup.h"
#include "rules/constants.h"
#include "rules/title_data.h"
#include "texts/texts.h"
#include "widgets/tabs/tab_group.h"

namespace Viza {

REGISTER_COMPONENT(QuorinPopup);

/// Only the lobby can begin a game.
static void Play(const std::function<void(IMatchCommand&)>& begin) {
  if (IMatchCommand* lobby = Spotlight::matchCommand()) begin(*lobby);
}

void QuorinPopup::SetFlow(const QuorinPopupFlow& flow) {
  Play([this](IMatchCommand& lobby) { lobby.OpenedMatchingUI = [this] { Close(); }; });
  titleText->text = Texts::RemoveLineFeed(Texts::quorinButtonText());
  holdingTicketCount->text = std::to_string(PlayerData::instance().MirrorTickets());
  price->text = std::to_string(Constants::randomMirrorModeEntranceFee);
  prizeDiamondAmount->text = std::to_string(Constants::randomMirrorModePrizeDiamonds);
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

void QuorinPopup::Preview() {
  LoadExampleContent();
  SetFlow({});
}

}  // namespace Viza
