// Runs the steps of a guide, depending on their type.
#include "core/app_service.h"
#include "core/platform/tracking_manager.h"
#include "core/scenes/spotlight.h"
#include "engine/clock.h"
#include "engine/stage.h"
#include "lobby/guidance/guide_runner.h"
#include "lobby/scene/base_panel.h"
#include "lobby/scene/main_scene.h"
#include "lobby/scene/page_swiper.h"
#include "lobby/shop/shop_item.h"
#include "player/guidance/guidance.h"

namespace Viza {

// An unknown type gives an empty name, which Track drops.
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

// An event without a name isn't sent, so a funnel type that has no name is skipped silently.
static void Track(std::string_view name, const EventParameters& parameters = {}) {
  if (!name.empty()) AppService::Tracking().Event(name, parameters);
}

// The command is taken by value, so a step keeps its data even if the queue it came from is
// cleared meanwhile. GuideAsync plays the next command once this routine has ended.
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
      Track(command.trackingEventName.empty() ? NameOf(*_guideSequence.Trigger) : command.trackingEventName,
            {{"sequenceNumber", std::to_string(command.sequenceNumber)}});
      break;
    case GuideCommandTypes::WriteTrackingFunnel:
      Track(ConvertTrackingEventType(command.trackingFunnelType));
      break;
    case GuideCommandTypes::FocusPanelContent:
      // Without a lobby the step does nothing and the guide goes on.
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

// ---- Longer steps

/// Returns the first active target that fits, or null.
template <class F>
static GuidanceTarget* FindTarget(F fits) {
  std::vector<GuidanceTarget*> targets;
  // Searches the current stage from its root on each call, so a repeated search also finds targets
  // that have appeared since the last one.
  World::Current().GetStage().Root().CollectHereAndBelow(targets);
  const auto found =
      std::ranges::find_if(targets, [&](const GuidanceTarget* target) { return fits(*target); });
  return found == targets.end() ? nullptr : *found;
}

/// Opens the page with the target, because the player may have gone to another page.
static void GoToPageOf(const GuidanceTarget& target) {
  // A target that isn't inside a page, such as one in a popup, gives null here, and the pages stay
  // as they are.
  const auto* page = target.Object().GetHereOrAbove<BasePanel>();
  PageSwiper* pages = page ? page->Object().GetHereOrAbove<PageSwiper>() : nullptr;
  if (pages) pages->GoToPage(page->PageType(), false);
}

// Finds the command's target, opens its page and then plays the view for the command's type. The
// search starts after 5 frames and is tried up to 5 times, one frame apart. If it finds nothing,
// the step is skipped after about 10 frames and the guide continues.
Routine GuideRunner::PlayAtTarget(GuideCommand command) {
  constexpr int kWaitingFrames = 5, kAttempts = 5;  // the effects of the previous step may take some frames
  _ui->SetInputBlocked(true);
  for (int frame = 0; frame < kWaitingFrames; ++frame) co_await EndOfFrame{};
  // Without this, the target of the previous step would end the loop before its first search.
  _target = {};
  for (int attempt = 0; attempt < kAttempts && !_target; ++attempt) {
    _target = FindTarget([&](const GuidanceTarget& candidate) {
      // The number tells apart targets that share trigger and type. The second guide, for example,
      // focuses a Button in step 2 and another in step 4.
      return candidate.IsEqual(command.trigger, command.sequenceNumber, command.targetType);
    });
    if (!_target) co_await NextFrame{};
  }
  // Must come before the return below, or a missing target would leave the input blocked for the
  // next step.
  _ui->SetInputBlocked(false);
  if (!_target) co_return;

  GoToPageOf(*_target);
  if (command.type == GuideCommandTypes::Focus) {
    co_await _ui->Focus(_target, command.fingerAnchor);
  } else if (command.type == GuideCommandTypes::FocusDialogue) {
    // Uses just the first message, so the list must not be empty.
    co_await _ui->FocusDialogue(command.messageGetters.front(), _target, command.fingerAnchor);
  } else {
    co_await _ui->HighlightDialogue(_target, command.messageGetters, command.overrideDuration);
  }
}

Routine GuideRunner::PlayFreeDailyDealAsync(GuideCommand command) {
  const std::optional<int> deal = GuidanceHelper::CheckFreeDailyDeal();
  // Without a free deal there is nothing to search for, and the step ends below. The check of
  // `item` covers targets of this type whose object has no ShopItem.
  _target = !deal ? nullptr : FindTarget([deal](const GuidanceTarget& candidate) {
    const auto* item = candidate.Object().Get<ShopItem>();
    return candidate.Type() == GuidanceTargetTypes::ShopItem && item && item->IsDailyDeal(*deal);
  });
  if (!_target) co_return;
  // Kept as a Ref, because the wait below also has to end when the item no longer exists.
  const Ref<ShopItem> item = _target->Object().Get<ShopItem>();
  co_await _ui->Focus(_target, command.fingerAnchor);
  // A view stays visible after its routine has ended, so the frame has to be removed before the
  // wait.
  _ui->HideAllGuide();

  // Waits for the server's reply. If the purchase has failed, the guide continues.
  _ui->SetInputBlocked(true);
  co_await Until{[item] { return !item || !item->Pending(); }};
  _ui->SetInputBlocked(false);
  co_await NextFrame{};  // the bought item opens a popup
  // Ends at once if no popup has opened, for example after a failed purchase.
  co_await Until{[] { return !FrontPopup(); }};
}

/// Points to the reward in the attendance book. Then waits until no other popup covers the book, or until the
/// book is closed.
Routine GuideRunner::PlayClaimAttendanceRewardAsync(GuideCommand command) {
  _ui->SetInputBlocked(true);
  co_await NextFrame{};
  // Trigger and number don't matter here, just the type.
  _target = FindTarget([](const GuidanceTarget& candidate) {
    return candidate.Type() == GuidanceTargetTypes::AttendanceRewardItem;
  });
  _ui->SetInputBlocked(false);
  if (!_target) co_return;
  // Remembered before the player presses the reward, while the book is still the front popup.
  // Later it is compared with whatever is in front then.
  const Ref<Popup> book = FrontPopup();
  co_await _ui->HighlightDialogue(_target, command.messageGetters, command.overrideDuration);
  co_await _ui->Focus(_target, command.fingerAnchor);
  _ui->HideAllGuide();
  // Gives a popup opened by the press a frame to come to the front. Otherwise the book could still
  // be in front, and the wait would end too early.
  co_await NextFrame{};
  co_await Until{[book] { return !book || !book->IsOpen() || FrontPopup() == book.Get(); }};
}

/// Waits until the battle's scene opens. If the search for an opponent has ended without a battle, the guide
/// ends.
Routine GuideRunner::WaitChangedScene() {
  constexpr float kSearchTimeoutSeconds = 10;
  _ui->HideAllGuide();
  // The handler added in Init sets this flag at every scene change. An earlier change would end
  // the wait at once if the flag weren't reset.
  _activeSceneChanged = false;
  const auto now = [] { return World::Current().GetClock().CappedRealTime(); };
  double lastPopupAt = now();
  // While a popup is in front, the time limit keeps moving. If the last popup closes after 25
  // seconds, the search counts as ended after 35.
  co_await Until{[&] {
    if (FrontPopup()) lastPopupAt = now();
    return _activeSceneChanged || now() > lastPopupAt + kSearchTimeoutSeconds;
  }};
  // An empty queue makes Ongoing() false, so GuideAsync leaves its loop and calls EndProcess. The
  // remaining steps, such as the funnel event for the changed scene, are not played.
  if (!_activeSceneChanged) _guideSequence.CommandQueue.clear();
}

}  // namespace Viza
