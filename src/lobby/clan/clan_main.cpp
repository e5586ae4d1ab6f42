#include "lobby/clan/clan_main.h"

#include "core/popups/alert_popup.h"
#include "core/popups/toast_message.h"
#include "core/scenes/lobby_commands.h"
#include "core/scenes/spotlight.h"
#include "engine/clock.h"
#include "engine/format.h"
#include "lobby/chat/chat_message_scroll_list.h"
#include "lobby/clan/clan_emoticon_selector.h"
#include "lobby/clan/clan_room.h"
#include "lobby/clan/create_clan_room_button.h"
#include "player/backend/clan_component.h"
#include "player/clans/chat_manager.h"
#include "player/player_data.h"
#include "player/session/connection_problem.h"
#include "popups/clans/clan_information_popup.h"
#include "popups/modes/dungeon_matching_popup.h"
#include "popups/modes/quorin_coop_mode.h"
#include "rules/global_common.h"
#include "rules/rewards/emoticon_types.h"
#include "rules/title_data.h"
#include "texts/clans.h"
#include "texts/failures.h"
#include "texts/modes.h"
#include "texts/text_formats.h"

namespace Viza {

REGISTER_COMPONENT(ClanMain);

void ClanMain::OnCreated() {
  inputField->onEndEdit.Add(this, [this](const std::string&) { OnEndEdit(); });
  inputField->onChanged.Add(this, [this](const std::string& text) { sendButton->SetActive(!text.empty()); });
  emojiSelector->OnEmojiClicked = [](Emoticon::Types type) {
    ChatManager::instance()->SendEmoji(std::string(NameOf(type)));
  };
  createClanRoomButton->OnModeChosen = [this](GameMode mode) { PlayInClan(mode); };
}

void ClanMain::Bind(const SharedClan& clan) {
  m_clan = clan;
  badge->Bind(clan->Info.emblemIndex, clan->Info.emblemColor);
  nameLabel->text = clan->Name;
}

void ClanMain::Focused(bool active) {
  if (active) return ChatManager::instance()->Read();
  inputField->EndEdit(EditState::LostFocus);
  emojiSelector->SetActive(false);
}

bool ClanMain::TryCloseMenuOrCancel() {
  const bool isMenuOpen = emojiSelector->IsOpen() || createClanRoomButton->IsOpen();
  const bool isCreatingRoom = m_createRoomRoutine.IsRunning();
  emojiSelector->SetActive(false);
  createClanRoomButton->Close();
  if (!isMenuOpen) m_createRoomRoutine.Stop();
  return isMenuOpen || isCreatingRoom;
}

void ClanMain::OpenInformationPopup() {
  Spotlight::sceneCommand()->OpenPopup<ClanInformationPopup>(
      [this](ClanInformationPopup& popup) { popup.Bind(m_clan); });
}

// ---- The chat

static std::string GetAnimatedDots() {
  constexpr float kStepSeconds = 0.3f;
  const int step = static_cast<int>(World::Current().GetClock().GameTime() / kStepSeconds) % 8;
  return std::string(static_cast<std::size_t>(step < 5 ? step + 1 : 9 - step), '.');
}

/// Updates the number of members who are online, and disables the input while the chat isn't connected.
Routine ClanMain::UpdateChatStatus() {
  constexpr float kUpdateIntervalSeconds = 0.1f;
  while (true) {
    const ChatManager& chat = *ChatManager::instance();
    const bool isConnected = ClanComponent::Joined() && chat.status() == ChatManager::Status::Connected;
    inputGroup->interactable = isConnected;
    onlineStatusLabel->text = isConnected ? Format(Texts::clanMain_connectingMembers(),
                                                   chat.Subscribers((*ClanComponent::Data)->Key.Id).size())
                                          : GetAnimatedDots();
    co_await Seconds{kUpdateIntervalSeconds};
  }
}

void ClanMain::SendText() {
  ChatManager::instance()->SendMemberMessage(inputField->Text());
  inputField->SetText("");
}

/// Sends the text if the player has pressed Enter. Otherwise it stays in the field.
void ClanMain::OnEndEdit() {
  if (inputField->GetEditState() != EditState::Done) return;
  SendText();
  inputField->BeginEdit();
}

// ---- Games with other members of the clan

void ClanMain::PlayInClan(GameMode gameMode, const std::string& lostRoomId) {
  if (GlobalCommon::hasEmbeddedServer)
    return AlertPopup::Open(Texts::RemoveLineFeed(Texts::createRoomForClan()), Texts::clanNeedsServices());
  if (gameMode == GameMode::Dungeon) return OpenDungeonRoom(lostRoomId);
  if (gameMode != GameMode::Battle && gameMode != GameMode::Coop) return;
  if (gameMode == GameMode::Coop && !QuorinCoopMode::HasAdmission())
    return AlertPopup::Open(Texts::popupPreMatchingTitleCoopMode(), Texts::alertPopupFailedWithTicket());
  OpenRoom(gameMode, {}, lostRoomId);
}

void ClanMain::OpenDungeonRoom(const std::string& lostRoomId) {
  const Dungeon_ClanDungeon* dungeon = TitleData::instance().dungeon().GetOngoingClan();
  if (!dungeon)
    return ToastMessage::instance()->ShowMessageWithSound(Texts::alertPopupClanDungeonNotInProgress());
  if (DungeonMatchingPopup::IsLocked(dungeon->id)) return DungeonMatchingPopup::OpenLocked(dungeon->id, 0);
  if (PlayerData::instance().DungeonHearts() < 1) return DungeonMatchingPopup::Open(dungeon->id, 0);
  if (ILobbyCommand* lobby = Spotlight::lobbyCommand())
    lobby->SetQuorinPopupFlow(QuorinPopupFlow::Match(dungeon->id));
  OpenRoom(GameMode::Dungeon, dungeon->id, lostRoomId);
}

void ClanMain::OpenRoom(GameMode gameMode, std::string dungeonId, std::string lostRoomId) {
  if (m_createRoomRoutine.IsRunning()) return;
  shareText->text = Format("{0}\n{1}", Texts::GetGameModeString(gameMode), Texts::waitForFriendText());
  StartRoutine(HostRoom(gameMode, std::move(dungeonId), std::move(lostRoomId)), m_createRoomRoutine);
}

/// Whether the dungeon has ended. False if `dungeonId` is empty.
static bool IsClanDungeonOver(const std::string& dungeonId) {
  const Dungeon_ClanDungeon* dungeon = TitleData::instance().dungeon().GetOngoingClan();
  return !dungeonId.empty() && (!dungeon || dungeon->id != dungeonId);
}

/// Keeps a room open for a game with another member. The routine is stopped when the player cancels or the
/// page closes, for example because the battle begins.
Routine ClanMain::HostRoom(GameMode gameMode, std::string dungeonId, std::string lostRoomId) {
  constexpr float kRetryDelaySeconds = 1;
  ClanRoom room;
  while (!room.Open(gameMode, dungeonId, lostRoomId)) co_await Seconds{kRetryDelaySeconds};
  co_await Until{[&] { return room.State() == ClanRoom::States::Failed || IsClanDungeonOver(dungeonId); }};
  if (room.State() != ClanRoom::States::Failed)
    co_return ToastMessage::instance()->ShowMessageWithSound(Texts::alertPopupClanDungeonNotInProgress());
  AlertPopup::Open(Texts::failToCreateFriendRoomTitle(),
                   MatchProblemText(Texts::failToCreateFriendRoomText()));
}

/// Hides the button for games while the player has a room or has typed a text. The input field is wider then.
void ClanMain::OnFrame() {
  const ClanRoom* room = ClanRoom::Current();
  const bool canInvite = !room && inputField->Text().empty();
  createClanRoomButton->Object().SetActive(canInvite);
  inputField->Object().SetSize(
      {canInvite ? narrowInputWidth : wideInputWidth, inputField->Object().Size().y});
  shareCoverLeaflet->SetActive(room);
  sharePendingPanel->SetActive(room && room->State() != ClanRoom::States::Waiting);
}

void ClanMain::Preview() {
  const auto clan = std::make_shared<ClanData>(EntityKey{"C1", "group"}, "Night Watch");
  clan->Info.emblemIndex = 3;
  clan->Info.emblemColor = "FF4D6D";
  Bind(clan);
  chatList->Preview();
}
void ClanMain::PreviewGames() {
  Preview();
  chatList->PreviewGames();
}
void ClanMain::PreviewEmpty() {
  Preview();
  chatList->PreviewEmpty();
}

}  // namespace Viza
