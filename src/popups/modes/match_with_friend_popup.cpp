#include "popups/modes/match_with_friend_popup.h"

#include "core/content/example_content.h"
#include "engine/string_utils.h"
#include "player/backend/clan_component.h"
#include "player/lobby/event_mode_checker.h"
#include "player/player_progress.h"
#include "player/session/match_helper.h"
#include "player/session/match_search.h"
#include "player/session/online_manager.h"
#include "player/session/play_fab_auth_service.h"
#include "popups/modes/tags.h"
#include "rules/constants/online.h"
#include "rules/global_common.h"
#include "texts/modes.h"

namespace Viza {

REGISTER_COMPONENT(MatchWithFriendPopup);

void MatchWithFriendPopup::OnCreated() {
  Popup::OnCreated();
  OnlyButtonClosable = true;
  inputField->limit = kCodeLength;
  inputField->onChanged.Add(this, &MatchWithFriendPopup::OnValueChanged);
  // After Enter with an incomplete code, the player can continue typing.
  inputField->onEndEdit.Add(this, [this](const std::string&) {
    if (inputField->GetEditState() == EditState::Done) inputField->BeginEdit();
  });
}

/// Lets players type a code without tapping the field. Otherwise their code would be lost, and Enter would
/// create a room. After a message about a wrong code, typing replaces it.
void MatchWithFriendPopup::OnFocused() {
  Popup::OnFocused();
  if (IsWaiting() || GlobalCommon::hasEmbeddedServer) return;
  inputField->BeginEdit();
  inputField->SelectAll();
}

void MatchWithFriendPopup::SetPopup(GameMode mode, std::string_view dungeon, int level,
                                    FailureHandlers failures) {
  gameMode = mode;
  dungeonId = dungeon;
  dungeonLevel = level;
  m_failureHandlers = std::move(failures);
  tags->ResetTags();
  tags->AddTag(mode);
  if (mode == GameMode::Dungeon) tags->AddTag(TitleOfDungeon(dungeon, level));
  if (EventModeChecker::IsManager(*PlayFabAuthService::PlayFabId)) tags->AddTag(Tags::MANAGER_TAG);
  m_state = State::Choosing;
  roomId.clear();
  inputField->SetSilently("");
  ResetText();
}

/// Converts the entered code to lower case, because codes contain no capital letters.
void MatchWithFriendPopup::OnValueChanged(const std::string& text) {
  roomId = ToLower(text);
  if (roomId != text) inputField->SetSilently(roomId);
  ResetText();
}

void MatchWithFriendPopup::ResetText() {
  confirmText->text = IsWaiting() ? Texts::waitForFriendText()
                      : isValid() ? Texts::joinRoomButtonText()
                                  : Texts::createRoomButtonText();
  bodyText->text = GlobalCommon::hasEmbeddedServer  ? Texts::playWithFriendNeedsServicesText()
                   : IsHost() && isValid()          ? Texts::playWithFriendCreatingBodyText()
                   : m_state == State::Joining      ? Texts::playWithFriendJoiningBodyText()
                   : m_state == State::AwaitingHost ? Texts::friendIsAwayText()
                                                    : Texts::playWithFriendDefaultBodyText();
  // With an incomplete code, a tap on the button creates a room. Enter must not, because the player wants to
  // join one.
  confirmButton->takesEnter = roomId.empty() || isValid();
  shareButton->Object().SetActive(CanInviteClanMembers());
  confirmButton->Object().SetActive(!CanInviteClanMembers());
}

/// Whether the player would have to create a room for a mirror duel, but isn't allowed to. Only the hosts of
/// a mirror event can create its rooms. All players can join them.
bool MatchWithFriendPopup::isMirrorLock() const {
  return gameMode == GameMode::Mirror && roomId.size() < kCodeLength &&
         !EventModeChecker::IsManager(*PlayFabAuthService::PlayFabId);
}

/// Whether the player can neither create nor join a room with the current input. If the server runs inside
/// this game, no other player can connect to it.
bool MatchWithFriendPopup::IsLocked() const { return GlobalCommon::hasEmbeddedServer || isMirrorLock(); }

void MatchWithFriendPopup::OnFrame() {
  inputField->interactable = !IsWaiting() && !GlobalCommon::hasEmbeddedServer;
  confirmButton->interactable = !IsWaiting() && !IsLocked();
  OnlineManager* session = OnlineManager::instance;
  if (!IsHost() || !session || !session->HasSearchLostConnection()) return;
  session->CancelMatch();
  ResetAfterFailure(m_failureHandlers.onNetworkFail);
}

// ---- Creating and joining a room

void MatchWithFriendPopup::ReopenRoom(const std::string& code) {
  roomId = code;
  inputField->SetSilently(code);
  OpenRoom();
}

void MatchWithFriendPopup::OnConfirm() {
  if (IsWaiting() || IsLocked()) return;
  if (!isValid()) return OpenRoom();
  m_state = State::Joining;
  ResetText();
  StartRoutine(Join(), m_joinRoutine);
}

/// Starts creating the player's room. The battle starts when the friend joins.
void MatchWithFriendPopup::OpenRoom() {
  m_state = State::Opening;
  ResetText();
  const Match match{.gameMode = gameMode,
                    .dungeonId = dungeonId,
                    .dungeonLevel = dungeonLevel,
                    .owner = this,
                    .afterFail = [this] { ResetAfterFailure(m_failureHandlers.onCreateFail); }};
  const auto onRoomCreated = [this](const std::string& code) {  // also called if a lost room was opened again
    inputField->SetSilently(code);
    roomId = code;
    m_state = State::Hosting;
    ResetText();
    // Another member may have cancelled the invitation meanwhile.
    if (std::exchange(m_invitation, nullptr)) OnSharedButtonClicked();
  };
  const FriendRoom room{.create = true,
                        .id = isValid() ? roomId : "",  // an incomplete code is ignored
                        .failRetryCount = Constants::maxFriendRoomJoinRetryCount,
                        .afterCreateRoomSuccess = onRoomCreated,
                        .afterSuccess = {}};
  // The player's deck or name may not be valid for a game.
  if (!OnlineManager::instance->FriendMatch(match, room)) ResetAfterFailure(m_failureHandlers.onNetworkFail);
}

/// Joins the friend's room. Retries for a while, as the friend may have left the game for a moment, perhaps
/// to send the code.
Routine MatchWithFriendPopup::Join() {
  using Status = MatchAsyncOperation::Status;
  const auto join = MatchHelper::instance()->JoinWithRoomId(
      gameMode, dungeonId, dungeonLevel, roomId, Constants::maxFriendRoomJoinRetryCount, this, [this] {
        m_state = State::AwaitingHost;
        ResetText();
      });
  co_await join;
  if (join->State == Status::Completed) co_return;
  ResetAfterFailure(join->State == Status::JoinFailed ? m_failureHandlers.onJoinFail
                    : join->State == Status::RoomFull ? m_failureHandlers.onRoomFull
                                                      : m_failureHandlers.onNetworkFail);
}

/// Stops waiting and calls `showError`. Keeps a code that the player has entered, so that they can correct
/// it. The code of their own room is removed, as it is no longer valid.
void MatchWithFriendPopup::ResetAfterFailure(const std::function<void()>& showError) {
  if (!IsWaiting()) return;
  m_invitation.reset();
  if (IsHost()) {
    roomId.clear();
    inputField->SetSilently("");
  }
  m_state = State::Choosing;
  ResetText();
  if (showError) showError();
}

// ---- Inviting the clan, closing the popup, and previews

bool MatchWithFriendPopup::CanInviteClanMembers() const {
  const bool allowsClanInvitation = gameMode == GameMode::Battle || gameMode == GameMode::Coop;
  return m_state == State::Hosting && allowsClanInvitation && ClanComponent::Joined() && !m_invitation;
}

void MatchWithFriendPopup::OnSharedButtonClicked() {
  m_invitation = std::make_unique<ClanInvitation>(gameMode, roomId);
  ResetText();
}

void MatchWithFriendPopup::CloseByManager() {
  m_invitation.reset();
  m_joinRoutine.Stop();
  if (std::exchange(m_state, State::Choosing) != State::Choosing) MatchHelper::instance()->Cancel();
  Popup::CloseByManager();
}

void MatchWithFriendPopup::Preview() {
  LoadExampleContent();
  SetPopup(GameMode::Dungeon, "D001", 2, {});
}
void MatchWithFriendPopup::PreviewWaiting() {
  SetPopup(GameMode::Battle, "", 0, {});
  inputField->SetText("k7wq");
  m_state = State::Hosting;
  ResetText();
}
void MatchWithFriendPopup::PreviewWithoutServer() {
  GlobalCommon::hasEmbeddedServer = true;
  SetPopup(GameMode::Battle, "", 0, {});
}

}  // namespace Viza
