#include "popups/modes/match_with_friend_popup.h"

#include "core/content/example_content.h"
#include "engine/format.h"
#include "player/backend/clan_component.h"
#include "player/lobby/event_mode_checker.h"
#include "player/session/match_helper.h"
#include "player/session/online_manager.h"
#include "player/session/play_fab_auth_service.h"
#include "popups/modes/dungeon_entries.h"
#include "popups/modes/tags.h"
#include "rules/constants/online.h"
#include "texts/texts.h"

namespace Viza {

REGISTER_COMPONENT(MatchWithFriendPopup);

void MatchWithFriendPopup::OnCreated() {
  Popup::OnCreated();
  OnlyButtonClosable = true;
  inputField->limit = kCodeLength;
  inputField->onChanged.Add(this, &MatchWithFriendPopup::OnValueChanged);
}

void MatchWithFriendPopup::SetPopup(GameMode mode, std::string_view dungeon, int level, Failures failures) {
  gameMode = mode;
  dungeonId = dungeon;
  dungeonLevel = level;
  m_failures = std::move(failures);
  tags->ResetTags();
  tags->AddTag(mode);
  if (mode == GameMode::Dungeon)
    tags->AddTag(TitleOfDungeon(dungeon) + " " + Format(Texts::dungeonLevelShortFormat(), level));
  if (EventModeChecker::IsManager(*PlayFabAuthService::PlayFabId)) tags->AddTag(Tags::MANAGER_TAG);
  isWaiting = isWaitingForJoiner = isWaitingForCreater = false;
  roomId.clear();
  inputField->SetSilently("");
  ResetText();
}

void MatchWithFriendPopup::OnValueChanged(const std::string& text) {
  roomId = text;
  ResetText();
}

void MatchWithFriendPopup::ResetText() {
  confirmText->text = isWaiting   ? Texts::waitForFriendText()
                      : isValid() ? Texts::joinRoomButtonText()
                                  : Texts::createRoomButtonText();
  bodyText->text = isWaitingForJoiner    ? Texts::playWithFriendCreatingBodyText()
                   : isWaitingForCreater ? Texts::playWithFriendJoiningBodyText()
                                         : Texts::playWithFriendDefaultBodyText();
  shareButton->Object().SetActive(CanBeShared());
  confirmButton->Object().SetActive(!CanBeShared());
}

void MatchWithFriendPopup::OnFrame() {
  inputField->interactable = confirmButton->interactable = !isWaiting;
  const OnlineManager& session = *OnlineManager::instance.Get();
  if (isWaitingForJoiner && session.needToCheckPhotonConnectionForMatchPopup && !session.isReady())
    GiveUp(m_failures.onNetworkFail);
}

// ---- Into the room

void MatchWithFriendPopup::OnConfirm() {
  if (isWaiting) return;
  isWaiting = true;
  ResetText();
  if (isValid())
    Start(Join(), m_join);
  else
    Create();
}

/// Whoever waits in the room is brought into the battle by the session.
void MatchWithFriendPopup::Create() {
  const OnlineManager::Match match{.gameMode = gameMode,
                                   .dungeonId = dungeonId,
                                   .dungeonLevel = dungeonLevel,
                                   .owner = this,
                                   .afterFail = [this] { GiveUp(m_failures.onCreateFail); }};
  const auto created = [this](const std::string& code) {
    inputField->SetSilently(code);
    roomId = code;
    isWaitingForJoiner = true;
    ResetText();
  };
  const OnlineManager::FriendRoom room{
      .create = true,
      .id = {},
      .failRetryCount = Constants::maxFriendRoomJoinRetryCount,
      .afterCreateRoomSuccess = created,
      .afterSuccess = [this] { EndSharing(&ChatManager::SendShareGameClose); }};
  if (!OnlineManager::instance->FriendMatch(match, room)) GiveUp(m_failures.onNetworkFail);
}

Routine MatchWithFriendPopup::Join() {
  const auto join = MatchHelper::instance()->JoinWithRoomId(gameMode, dungeonId, dungeonLevel, roomId,
                                                            Constants::maxFriendRoomJoinRetryCount);
  while (join->StillGoing()) {
    if (join->WaitingForCreater && !isWaitingForCreater) {
      isWaitingForCreater = true;
      ResetText();
    }
    co_await NextFrame{};
  }
  using Status = MatchAsyncOperation::Status;
  if (join->State == Status::Completed) co_return;
  GiveUp(join->State == Status::JoinFailed ? m_failures.onJoinFail : m_failures.onNetworkFail);
}

/// The code stays in the field of who joins: it may only need a letter mended.
void MatchWithFriendPopup::GiveUp(const std::function<void()>& tell) {
  if (!isWaiting) return;
  EndSharing(&ChatManager::SendShareGameCancel);
  if (isWaitingForJoiner) OnValueChanged(""), inputField->SetSilently("");
  isWaiting = isWaitingForJoiner = isWaitingForCreater = false;
  ResetText();
  if (tell) tell();
}

// ---- The clan is invited too

bool MatchWithFriendPopup::CanBeShared() const {
  const bool isForClans = gameMode == GameMode::Battle || gameMode == GameMode::Coop;
  return isWaitingForJoiner && isForClans && ClanComponent::Joined() && !m_sharedMessage;
}

void MatchWithFriendPopup::OnSharedButtonClicked() {
  m_sharedMessage = ChatManager::instance()->SendShareGame(gameMode, roomId);
  ResetText();
}

void MatchWithFriendPopup::EndSharing(void (ChatManager::*end)(GameMode, const std::string&,
                                                               const std::string&)) {
  if (const auto invitation = std::exchange(m_sharedMessage, nullptr))
    (ChatManager::instance()->*end)(invitation->gameMode, invitation->roomId, invitation->GetId());
}

void MatchWithFriendPopup::CloseByManager() {
  EndSharing(&ChatManager::SendShareGameCancel);
  m_join.Stop();
  if (std::exchange(isWaiting, false)) OnlineManager::instance->CancelMatch();
  isWaitingForJoiner = false;
  Popup::CloseByManager();
}

void MatchWithFriendPopup::Preview() {
  LoadExampleContent();
  SetPopup(GameMode::Dungeon, "D001", 2, {});
}

}  // namespace Viza
