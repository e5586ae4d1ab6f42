#include "popups/modes/quorin_popup.h"

#include "core/content/example_content.h"
#include "core/scenes/lobby_commands.h"
#include "core/scenes/spotlight.h"
#include "engine/format.h"
#include "player/badges/sealed_contents_manager.h"
#include "player/changes/player_data_manager.h"
#include "player/player_data.h"
#include "player/session/auth_manager.h"
#include "popups/modes/dungeon_list.h"
#include "popups/modes/event_private_mirror_mode.h"
#include "rules/battles/coop_rule.h"
#include "rules/constants/lobby.h"
#include "rules/quests/quest_kinds.h"
#include "rules/title_data.h"
#include "texts/modes.h"
#include "texts/text_formats.h"
#include "widgets/badges/rewardable_button.h"
#include "widgets/tabs/tab_group.h"

namespace Viza {

REGISTER_COMPONENT(QuorinPopup);

/// Calls `action` with the lobby. Does nothing in other scenes, because they can't start games.
static void RunInLobby(const std::function<void(IMatchCommand&)>& action) {
  if (IMatchCommand* lobby = Spotlight::matchCommand()) action(*lobby);
}

void QuorinPopup::OnCreated() {
  Popup::OnCreated();
  OnlyButtonClosable = true;
  AuthManager::instance().OnPlayerDataChanged.Add(this, &QuorinPopup::BindBottoms);
  PlayerDataManager::instance().OnCoopTicketChanged.Add(this, [this](const auto&) { BindBottoms(); });
}

void QuorinPopup::BindBottoms() {
  const int chest = CoopRule::GetChestPriceInTickets(TitleData::instance().garage(), 1);
  const PlayerData& player = PlayerData::instance();
  const bool hasEnoughTickets = player.CoopTickets() >= chest;
  holdingTicketCount->text = std::to_string(player.MirrorTickets());
  quorinChestTicketLabel->text = Format(
      "<color={0}>{1}</color><color=#FFFFFF><size=50%> </size>/<size=50%> </size>{2}</color>",
      hasEnoughTickets ? "#FEDA48" : "#D9D9D9", Texts::GetCommonInt(player.CoopTickets(), true), chest);
  SetRewardable(*quorinChestAnimator, hasEnoughTickets);
  SetRewardable(*inventoryAnimator, inventoryBadge->Count() > 0);
}

void QuorinPopup::SetFlow(const QuorinPopupFlow& flow) {
  RunInLobby([this](IMatchCommand& lobby) { lobby.OpenedMatchingUI = [this] { Close(); }; });
  titleText->text = Texts::RemoveLineFeed(Texts::quorinButtonText());
  BindBottoms();
  price->text = std::to_string(Constants::randomMirrorModeEntranceFee);
  prizeDiamondAmount->text = std::to_string(Constants::randomMirrorModePrizeDiamonds);
  privateMirrorMode->UpdateContent();
  tabGroup->SetTabs(0);
  dungeons->Open(flow);
}

void QuorinPopup::CloseByManager() {
  RunInLobby([](IMatchCommand& lobby) { lobby.OpenedMatchingUI = {}; });
  Popup::CloseByManager();
}

void QuorinPopup::OnDungeonTabSelected() { dungeons->ScrollToNextStage(); }

void QuorinPopup::OnMirrorClicked() {
  RunInLobby([](IMatchCommand& lobby) { lobby.PlayEvent(GameMode::Mirror); });
}
void QuorinPopup::OnMirrorInfoClicked() {
  RunInLobby([](IMatchCommand& lobby) { lobby.OpenMirrorModeInfoUI(); });
}
void QuorinPopup::OnFriendClicked() {
  RunInLobby([](IMatchCommand& lobby) { lobby.OpenFriendMatchUI(GameMode::Battle); });
}

void QuorinPopup::OnQuorinChestClicked() {
  Close();
  if (ILobbyCommand* lobby = Spotlight::lobbyCommand()) lobby->FocusQuorinChestImmediately();
}
void QuorinPopup::OnInventoryClicked() {
  Close();
  if (ILobbyCommand* lobby = Spotlight::lobbyCommand()) lobby->GoToInventory();
}

void QuorinPopup::Preview() {
  LoadExampleContent();
  PlayerData& player = PlayerData::instance();
  player.gameProgress.Set(ProgressType::GamePlayed, 30);
  SealedContentsManager::instance().Init();
  SealedContentsManager::instance().RefreshAll();
  player.RenewDungeonHeart(2, TimeHelper::NowTimestamp() + 5'000);
  player.dungeon.completedDungeonLevels = {{"D001", 4}, {"D002", 2}, {"D003", 0}};
  player.dungeon.rewardedDungeonLevels = {{"D001", 4}, {"D002", 1}, {"D003", 0}};
  SetFlow({});
}
void QuorinPopup::PreviewTimeLimitedDungeons() {
  Preview();
  for (const auto type : {SealedContentsTypes::QuorinModeWeeklyDungeon, SealedContentsTypes::Clan})
    SealedContentsManager::instance().Confirm(type);
  dungeons->Open(QuorinPopupFlow::Match(TitleData::instance().dungeon().GetOngoingClan()->id));
}
void QuorinPopup::PreviewClassic() {
  Preview();
  InventoryTicket& tickets = PlayerData::instance().ticket;
  tickets.CoopTicketNextRefreshTimestamp = TimeHelper::NowTimestamp() + 5'000;
  tickets.RewardAmounts = TitleData::instance().constants().general.mrtpd;
  tabGroup->SetTabs(1);
  privateMirrorMode->Preview();
}

}  // namespace Viza
