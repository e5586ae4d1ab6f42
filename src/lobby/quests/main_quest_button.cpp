/*
 * Shows the current main quest in the lobby and reacts to taps: a completed quest is claimed from
 * the server, an open one leads the player to the place where it can be done. While the button is
 * enabled, changes of progress, quest factors or the client cache run Setup, which looks up the
 * current quest again and adjusts the display. A successful claim first advances the quest in the
 * player data and then runs Setup, so the next quest appears.
 */
#include "lobby/quests/main_quest_button.h"

#include "core/app_service.h"
#include "core/platform/tracking_manager.h"
#include "core/popups/spinner_popup.h"
#include "core/scenes/lobby_commands.h"
#include "core/scenes/spotlight.h"
#include "core/sound/play_sound.h"
#include "lobby/quests/quest_pointer.h"
#include "lobby/quests/quest_type_extension.h"
#include "lobby/scene/guide_target_component.h"
#include "player/backend/quest_component.h"
#include "player/changes/player_cache.h"
#include "player/player_data.h"
#include "player/player_data_ready.h"
#include "player/player_progress.h"
#include "popups/modes/app_review.h"
#include "popups/quests/quest_request_errors.h"
#include "popups/rewards/reward_queue.h"
#include "popups/rewards/shop_reward_icon.h"
#include "rules/rewards/reward_type.h"
#include "rules/title_data.h"

namespace Viza {

REGISTER_COMPONENT(MainQuestButton);

// ---- The displayed quest

void MainQuestButton::OnEnabled() { StartRoutine(SubscribeWhenReady(), m_subscribeRoutine); }

Routine MainQuestButton::SubscribeWhenReady() {
  while (!isPlayerDataReady) co_await Seconds{0.1f};
  PlayerData& player = PlayerData::instance();
  player.GameProgressChanged.Add(this, &MainQuestButton::OnGameProgressChanged);
  player.QuestFactorChanged.Add(this, &MainQuestButton::OnQuestFactorChanged);
  PlayerCache::instance().OnClientCacheChanged.Add(this, &MainQuestButton::OnQuestFactorChanged);
  // Runs once after subscribing, to catch up with everything that changed while the button was
  // disabled or the data wasn't ready.
  Setup();
}

void MainQuestButton::OnDisabled() {
  PlayerData& player = PlayerData::instance();
  player.GameProgressChanged.Remove(this, &MainQuestButton::OnGameProgressChanged);
  player.QuestFactorChanged.Remove(this, &MainQuestButton::OnQuestFactorChanged);
  PlayerCache::instance().OnClientCacheChanged.Remove(this, &MainQuestButton::OnQuestFactorChanged);
}

void MainQuestButton::OnGameProgressChanged(ProgressType) {
  // Game progress matters only to quest types that are measured by it, so other quests skip the
  // refresh here.
  if (currentQuest && QuestHelper::IsDefinedProgressType(currentQuest->type)) Setup();
}
void MainQuestButton::OnQuestFactorChanged(QuestType) {
  if (currentQuest) Setup();
}

void MainQuestButton::Setup() { SetupMainQuest(QuestHelper::GetCurrentMainQuest()); }

void MainQuestButton::SetupMainQuest(const MainQuest* quest) {
  QuestDetail::SetupMainQuest(quest);
  doneObject->SetActive(IsQuestCompletable());
  // Cleared first, so that the handler of a completed quest doesn't stay on the icon when the next
  // quest is still open.
  rewardIcon->onTapped = {};
  if (IsQuestCompletable()) rewardIcon->onTapped = [this] { OnClickComplete(); };
  SetAnimationState();
}

bool MainQuestButton::IsQuestCompletable() const {
  return currentQuest && QuestHelper::IsMainQuestGoalSatisfied(*currentQuest);
}

void MainQuestButton::SetAnimationState() {
  const bool state = IsQuestCompletable();
  // Setup runs on many events, but the trigger must fire only when the state flips; otherwise the
  // animation would start again each time. The bool is set before the trigger, so the transition
  // sees the new value.
  if (state == m_wasCompletable) return;
  animator->SetBool("CanReceive", state);
  animator->SetTrigger("ChangeState");
  m_wasCompletable = state;
}

// ---- Taps and rewards

void MainQuestButton::OnClickComplete() {
  // Both branches below dereference `currentQuest` unchecked, so this test has to come first.
  if (!currentQuest) return;
  PlaySound(IsQuestCompletable() ? "MainQuestBtn2" : "MainQuestBtn1");
  IsQuestCompletable() ? ClaimReward() : GuideToQuestDetail();
}

void MainQuestButton::GuideToQuestDetail() {
  ILobbyCommand* lobby = Spotlight::lobbyCommand();
  if (!lobby || !pointer) return;
  ScrollTargetContent* section = lobby->FocusPanelItem(GetTypeString(currentQuest->type));
  // The cast gives null both for a missing section and for one of another type, so in either case
  // the pointer stays as it is.
  if (auto* target = dynamic_cast<GuideTargetComponent*>(section)) pointer->SetupPointer(*target);
}

void MainQuestButton::ClaimReward() {
  const auto hideSpinner = ShowSpinner();
  const Ref<MainQuestButton> self = this;
  // The reply comes later, when the button may be gone or show another quest. The quest and the
  // start position are therefore copied now, and Setup is called only if `self` still exists.
  QuestComponent::RequestMainQuestDone(
      currentQuest->id,
      [=, quest = *currentQuest, from = rewardIcon->Object().WorldPosition()](const AddedResult& added) {
        hideSpinner();
        QueueRewards({added}, from,
                     [sequence = quest.questSequence] { AppReview::instance()->SetTrigger(sequence); });
        // Has to precede Setup, which would otherwise find the claimed quest still current and
        // offer its reward again.
        OnRewardClaimed(quest);
        if (self) self->Setup();
      },
      [=](const std::string& error) {
        hideSpinner();
        // The player data is untouched after a failure, so the quest remains claimable.
        LogErrorAndRestartIfOutdated("MainQuestButton", error);
      });
}

void MainQuestButton::OnRewardClaimed(const MainQuest& quest) {
  PlayerData& player = PlayerData::instance();
  // Completing the quest first makes GetCurrentMainQuest return the following one, whose start
  // value is then taken from the progress at this moment. After the last quest it returns null and
  // no start value is set.
  player.CompleteMainQuest(quest.id);
  if (const MainQuest* next = QuestHelper::GetCurrentMainQuest())
    player.questSaga.SetStartValue(*next, player.gameProgress);
  AppService::Tracking().EventMainQuestComplete(quest.id);
}

}  // namespace Viza
