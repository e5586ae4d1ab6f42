#include "core/app_service.h"
#include "core/kits/tracking_manager.h"
#include "core/objects/persistent_singleton.h"
#include "core/scenes/spotlight.h"
#include "engine/clock.h"
#include "engine/format.h"
#include "lobby/frame/base_panel.h"
#include "lobby/frame/main_scene.h"
#include "lobby/frame/page_swiper.h"
#include "lobby/guidance/ui_guidance.h"
#include "lobby/shop/shop_item.h"
#include "player/backend/quest_component.h"
#include "player/guidance/guidance.h"
#include "player/player_data.h"
#include "player/player_data_ready.h"

namespace Viza {

/// Plays the guides of the lobby. It and what it shows outlast the scenes, for a guide may lead into a
/// battle.
class GuideRunner : public PersistentSingleton<GuideRunner> {
 public:
  void Init() override;
  bool Ongoing() const { return !_guideSequence.CommandQueue.empty(); }
  GuidanceTrigger OngoingTrigger() const {
    return Ongoing() ? _guideSequence.Trigger : GuidanceTrigger::Nothing;
  }
  void StartGuide(GuideSequence sequence);
  void ForceStop();
  void OnFrame() override;

 private:
  Routine GuideAsync(GuideSequence sequence);
  void EndProcess();

  Routine PlayCommandAsync(GuideCommand command);
  Routine PlayAtTarget(GuideCommand command);
  Routine PlayFreeDailyDealAsync(GuideCommand command);
  Routine PlayClaimAttendanceRewardAsync(GuideCommand command);
  Routine WaitChangedScene();

  Ref<UIGuidance> _ui;
  GuideSequence _guideSequence;  // its first step is the one that is played
  RoutineHandle _process;
  bool m_isRunning = false;
  int m_knownPopups = 0;  // the latest that was open when the step began
  bool _activeSceneChanged = false;
  COMPONENT(GuideRunner, Component)
};

// ---- A guide

static Popup* FrontPopup() {
  const BaseScene* scene = Spotlight::sceneCommand();
  return scene ? scene->GetCurrentPopup() : nullptr;
}

void GuideRunner::Init() {
  _ui = Instantiate("guidance/UIGuidance", &Object()).Get<UIGuidance>();
  World::Current().GetStage().activeSceneChanged.Add(this, [this] { _activeSceneChanged = true; });
}

void GuideRunner::StartGuide(GuideSequence sequence) {
  ForceStop();
  Start(GuideAsync(std::move(sequence)), _process);
}

void GuideRunner::ForceStop() {
  _process.Stop();
  EndProcess();
}

Routine GuideRunner::GuideAsync(GuideSequence sequence) {
  Log(Format("{0} started.", NameOf(sequence.Trigger)));
  m_isRunning = true;
  _guideSequence = std::move(sequence);
  QuestComponent::RequestDoneGuidance(_guideSequence.Trigger);
  while (Ongoing()) {
    const Popup* front = FrontPopup();
    m_knownPopups = front ? front->ComponentID : 0;
    co_await PlayCommandAsync(_guideSequence.CommandQueue.front());
    if (Ongoing()) _guideSequence.CommandQueue.pop_front();  // unless the step has ended the guide
  }
  EndProcess();
}

void GuideRunner::EndProcess() {
  if (std::exchange(m_isRunning, false)) Log(Format("{0} finished.", NameOf(_guideSequence.Trigger)));
  _guideSequence = {};
  _ui->HideAllGuide();
  _ui->SetInputBlock(false);
}

/// News that nobody has expected opens below the guide, which steps aside until the player has read it.
void GuideRunner::OnFrame() {
  if (m_isRunning && !_process.IsRunning()) EndProcess();  // a step that fails holds nobody
  const Popup* front = Ongoing() ? FrontPopup() : nullptr;
  _ui->Object().Get<Canvas>()->SetEnabled(!front || front->ComponentID <= m_knownPopups);
}

// ---- Its steps

static std::string_view ConvertTrackingEventType(GuidanceFunnelTypes type) {
  switch (type) {
    case GuidanceFunnelTypes::StartingMainQuest_QuickJoin:
      return "first_ingame_start";
    case GuidanceFunnelTypes::StartingMainQuest_ChangedActiveScene:
      return "first_ingame_complete";
    default:
      return {};
  }
}

static void Track(std::string_view name, const EventParameters& parameters = {}) {
  if (!name.empty()) AppService::Tracking().Event(name, parameters);
}

Routine GuideRunner::PlayCommandAsync(GuideCommand command) {
  switch (command.type) {
    case GuideCommandTypes::Dialogue:
      co_await _ui->Dialogue(command.messageGetters);
      break;
    case GuideCommandTypes::Focus:
    case GuideCommandTypes::FocusDialogue:
    case GuideCommandTypes::HighlightDialogue:
      co_await PlayAtTarget(command);
      break;
    case GuideCommandTypes::WaitChangedScene:
      co_await WaitChangedScene();
      break;
    case GuideCommandTypes::WriteTrackingEvent:
      Track(command.trackingEventName.empty() ? NameOf(_guideSequence.Trigger) : command.trackingEventName,
            {{"sequenceNumber", std::to_string(command.sequenceNumber)}});
      break;
    case GuideCommandTypes::WriteTrackingFunnel:
      Track(ConvertTrackingEventType(command.trackingFunnelType));
      break;
    case GuideCommandTypes::FocusPanelContent:
      if (MainScene* lobby = MainScene::Instance()) lobby->FocusPanelItem(command.panelContentType);
      break;
    case GuideCommandTypes::WaitFreeDailyDeal:
      co_await PlayFreeDailyDealAsync(command);
      break;
    case GuideCommandTypes::WaitClaimAttendanceReward:
      co_await PlayClaimAttendanceRewardAsync(command);
      break;
    case GuideCommandTypes::OpenPopup:
      Spotlight::sceneCommand()->OpenPopup<Popup>(command.popupName, command.openPopupAction);
      break;
  }
}

// ---- At something on the screen

/// The first mark in sight that fits; null without one.
template <class F>
static GuidanceTarget* FindTarget(F fits) {
  std::vector<GuidanceTarget*> targets;
  World::Current().GetStage().Root().GetAllBelow(targets);
  const auto found =
      std::ranges::find_if(targets, [&](const GuidanceTarget* target) { return fits(*target); });
  return found == targets.end() ? nullptr : *found;
}

/// The player may have turned away from the page on which it stands.
static void TurnToPageOf(const GuidanceTarget& target) {
  const auto* page = target.Object().GetAbove<BasePanel>();
  PageSwiper* pages = page ? page->Object().GetAbove<PageSwiper>() : nullptr;
  if (pages) pages->GoToPage(page->PageType(), false);
}

Routine GuideRunner::PlayAtTarget(GuideCommand command) {
  constexpr int kWaitingFrames = 5, kAttempts = 5;  // what the step before has done takes its time
  _ui->SetInputBlock(true);
  for (int frame = 0; frame < kWaitingFrames; ++frame) co_await EndOfFrame{};
  Ref<GuidanceTarget> target;
  for (int attempt = 0; attempt < kAttempts && !target; ++attempt) {
    target = FindTarget([&](const GuidanceTarget& one) {
      return one.IsEqual(command.trigger, command.sequenceNumber, command.targetType);
    });
    if (!target) co_await NextFrame{};
  }
  _ui->SetInputBlock(false);
  if (!target) co_return;

  TurnToPageOf(*target);
  if (command.type == GuideCommandTypes::Focus) {
    co_await _ui->Focus(target, command.fingerAnchor);
  } else if (command.type == GuideCommandTypes::FocusDialogue) {
    co_await _ui->FocusDialogue(command.messageGetters.front(), target, command.fingerAnchor);
  } else {
    co_await _ui->HighlightDialogue(target, command.messageGetters, command.overrideDuration);
  }
}

/// The deal that costs nothing, if the player hasn't taken it.
static const CommonReward* FreeDailyDeal() {
  const auto& daily = PlayerData::instance().dailyDeal;
  if (!daily) return nullptr;
  const auto found = std::ranges::find_if(
      daily->deals, [](const auto& deal) { return deal.price == PriceType::Free && !deal.collected; });
  return found == daily->deals.end() ? nullptr : &*found;
}

Routine GuideRunner::PlayFreeDailyDealAsync(GuideCommand command) {
  const CommonReward* deal = FreeDailyDeal();
  const Ref<GuidanceTarget> target = !deal ? nullptr : FindTarget([deal](const GuidanceTarget& one) {
    const auto* item = one.Object().Get<ShopItem>();
    return one.Type() == GuidanceTargetTypes::ShopItem && item && item->IsDailyDeal(deal->id);
  });
  if (!target) co_return;
  const Ref<ShopItem> item = target->Object().Get<ShopItem>();
  co_await _ui->Focus(target, command.fingerAnchor);
  _ui->HideAllGuide();

  // A purchase that fails leaves it neither pending nor collected, and the guide goes on
  _ui->SetInputBlock(true);
  co_await Until{[item] { return !item || !item->Pending(); }};
  _ui->SetInputBlock(false);
  co_await NextFrame{};  // what was bought opens
  co_await Until{[] { return !FrontPopup(); }};
}

/// The attendance book comes to the front again when the reward has been shown. Who closes it ends the step.
Routine GuideRunner::PlayClaimAttendanceRewardAsync(GuideCommand command) {
  _ui->SetInputBlock(true);
  co_await NextFrame{};
  const Ref<GuidanceTarget> target = FindTarget(
      [](const GuidanceTarget& one) { return one.Type() == GuidanceTargetTypes::AttendanceRewardItem; });
  _ui->SetInputBlock(false);
  if (!target) co_return;
  const Ref<Popup> book = FrontPopup();
  co_await _ui->HighlightDialogue(target, command.messageGetters, command.overrideDuration);
  co_await _ui->Focus(target, command.fingerAnchor);
  _ui->HideAllGuide();
  co_await NextFrame{};
  co_await Until{[book] { return !book || !book->IsOpened() || FrontPopup() == book.Get(); }};
}

/// Into the battle. When the search has come to nothing the player is free, and the guide is over.
Routine GuideRunner::WaitChangedScene() {
  constexpr float kPatience = 10;
  _ui->HideAllGuide();
  _activeSceneChanged = false;
  const auto now = [] { return World::Current().GetClock().GameTime(); };
  float lastSearch = now();
  co_await Until{[&] {
    if (FrontPopup()) lastSearch = now();
    return _activeSceneChanged || now() > lastSearch + kPatience;
  }};
  if (!_activeSceneChanged) _guideSequence.CommandQueue.clear();
}

// ---- For the rest of the game

bool Guidance::Ongoing() { return GuideRunner::IsValueCreated() && GuideRunner::instance()->Ongoing(); }
GuidanceTrigger Guidance::OngoingTrigger() {
  return GuideRunner::IsValueCreated() ? GuideRunner::instance()->OngoingTrigger() : GuidanceTrigger::Nothing;
}
void Guidance::SetTrigger(GuidanceTrigger trigger) {
  Log(Format("Set {0}.", NameOf(trigger)));
  GuideRunner::instance()->StartGuide(GuideSequenceData::GetSequences(trigger));
}
void Guidance::ForceStop() {
  if (GuideRunner::IsValueCreated()) GuideRunner::instance()->ForceStop();
}
void Guidance::Throw(GuidanceException exception) {
  if (exception == GuidanceException::NoMatchingStartingMainQuest) ForceStop();
}

bool GuidanceHelper::CheckMainSceneGuide() {
  if (!MainScene::Instance()) return false;
  Log("MainScene CheckGuide.");
  const bool isDue = !Guidance::Ongoing() && isPlayerDataReady &&
                     PlayerData::instance().guidance.Available(GuidanceTrigger::First);
  if (!isDue) return false;
  Track("Tutorial_Lobby_Start");
  Guidance::SetTrigger(GuidanceTrigger::First);
  return true;
}

bool GuidanceHelper::CheckConditionalGuide(GuidanceTrigger trigger) {
  const bool isDue = trigger == GuidanceTrigger::Attendance && Guidance::OngoingTrigger() != trigger &&
                     isPlayerDataReady && PlayerData::instance().guidance.Available(trigger);
  if (isDue) Guidance::SetTrigger(trigger);
  return isDue;
}

bool GuidanceHelper::IsCurrentRunningTriggerFirst() {
  return Guidance::OngoingTrigger() == GuidanceTrigger::First;
}
bool GuidanceHelper::OngoingGuidanceLockSwipePanel() {
  const GuidanceTrigger trigger = Guidance::OngoingTrigger();
  return trigger == GuidanceTrigger::First || trigger == GuidanceTrigger::Second ||
         trigger == GuidanceTrigger::Test;
}
bool GuidanceHelper::ImmediatelyGetDailyDeal() {
  return Guidance::OngoingTrigger() == GuidanceTrigger::Second;
}

}  // namespace Viza
