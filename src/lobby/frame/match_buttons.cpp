#include "lobby/frame/match_buttons.h"

#include "core/popups/alert_popup.h"
#include "core/scenes/spotlight.h"
#include "engine/json.h"
#include "engine/letters.h"
#include "player/backend/play_fab_communicator.h"
#include "player/player_data.h"
#include "player/session/auth_manager.h"
#include "popups/modes/matching_popup.h"
#include "rules/constants.h"
#include "rules/title_data.h"

namespace Viza {

REGISTER_COMPONENT(MatchButtons);

/// Nobody plays without a name. Until new players choose theirs, they get one.
static void GiveName() {
  const std::string& id = *PlayFabAuthService::PlayFabId;
  if (id.size() < 4 || !PlayerData::instance().player.nickname.empty()) return;
  JsonObject parameters;
  parameters.Add("nickname", "Player" + id.substr(id.size() - 4));
  PlayFabCommunicator::ExecuteCloudScript({"buyChangeNickname"}, std::move(parameters),
                                          [](const JsonObject& reply) {
                                            PlayerData::instance().player.nickname =
                                                reply.Get<std::string>("nickname");
                                            AuthManager::instance().InvokePlayerDataChanged();
                                          },
                                          {});
}

void MatchButtons::OnStarted() { GiveName(); }

OnlineManager::Match MatchButtons::MatchOf(GameMode mode) {
  OnlineManager::Match match{.gameMode = mode, .owner = this, .afterFail = [this] { GiveUp(); }};
  const auto& dungeons = TitleData::instance().dungeon().dungeons;
  if (mode == GameMode::Dungeon && !dungeons.empty()) match.dungeonId = dungeons.front().id;
  return match;
}

void MatchButtons::Search(GameMode mode) { OpenWaiting(OnlineManager::instance->QuickMatch(MatchOf(mode))); }

void MatchButtons::OnFriend() {
  OnlineManager::FriendRoom room{.id = std::string(Trim(friendCode->Text())),
                                 .failRetryCount = Constants::maxFriendRoomJoinRetryCount};
  room.create = room.id.empty();
  room.afterCreateRoomSuccess = [this](const std::string& id) { friendCode->SetSilently(id); };
  OpenWaiting(OnlineManager::instance->FriendMatch(MatchOf(GameMode::Battle), room));
}

static void TellOfProblem() {
  Spotlight::sceneCommand()->OpenPopup<AlertPopup>([](AlertPopup& popup) {
    popup.SetTitle(Texts::connectionProblemPopupTitle());
    popup.SetText(Texts::connectionProblemPopupText());
  });
}

void MatchButtons::OpenWaiting(bool hasBegun) {
  if (!hasBegun) return TellOfProblem();
  m_waiting = &Spotlight::sceneCommand()->OpenPopup<MatchingPopup>([this](MatchingPopup& popup) {
    popup.SetupText();
    popup.SetEstimatedTime(5);
    popup.onClose.Add(this, [] { OnlineManager::instance->CancelMatch(); });
  });
}

void MatchButtons::GiveUp() {
  if (m_waiting) m_waiting->Close();
  m_waiting = nullptr;
  TellOfProblem();
}

/// The match has lost its connection: it would wait for ever.
void MatchButtons::OnFrame() {
  const OnlineManager* session = OnlineManager::instance.Get().Get();
  if (m_waiting && m_waiting->IsOpened() && session->needToCheckPhotonConnectionForMatchPopup &&
      !session->isReady())
    GiveUp();
}

}  // namespace Viza
