#include "core/platform/advertisement_manager.h"

#include <algorithm>

#include "engine/clock.h"
#include "engine/device/preferences.h"
#include "engine/format.h"
#include "engine/log.h"
#include "engine/world.h"
#include "texts/failures.h"
#include "texts/shop.h"

namespace Viza {
namespace {

constexpr std::string_view kApplicationKey = "100000000";
constexpr float kDelayWithoutServiceSeconds = 0.5f;
constexpr float kTimeoutSeconds = 15;
// In seconds. If a video was open for longer, the player gets the reward even without a reward event. This
// doesn't apply after an error.
constexpr float kRewardAfterSeconds = 30;

// The player gets the reward despite this error of one ad network, but only kMaxFreeRewards times.
constexpr int kFreeRewardErrorCode = 6;
constexpr std::string_view kFreeRewardNetwork = "SlowAds";
constexpr std::string_view kFreeRewardCountKey = "advertisementFreePassCount";
constexpr int kMaxFreeRewards = 2;

struct KnownError {
  int code;
  std::string_view meaning;
};
constexpr KnownError kKnownErrors[] = {
    {508, "Init failure of mediation/Network"},
    {509, "Show Fail: No ads to show"},
    {520, "Show Fail: No internet connection"},
    {524, "Show Fail: Placement has reached its limit as defined per pace"},
    {526, "Show Fail: Ad unit has reached its daily cap per session"},
    {1007, "Auction Fail: Auction request did not contain all required information"},
    {1022, "Show Fail: Cannot show an RV while another RV is showing"},
    {1023, "Show Fail: No ads to show"},
    {1055, "Load Fail: Load aborted due to timeout."},
    {1056, "Load Fail: Cannot load an interstitial while another interstitial is showing"},
};

double Now() { return World::Current().GetClock().RealTime(); }

void Call(const std::function<void()>& callback) {
  if (callback) callback();
}

}  // namespace

AdvertisementManager::AdvertisementManager(Component* host, TrackingManager& tracking, IAdvertisementUI& ui)
    : m_tracking(tracking), m_ui(ui), m_host(host) {
  m_service.ValidateIntegration();
  m_service.Start(kApplicationKey);
  SubscribeToService();
}

void AdvertisementManager::SubscribeToService() {
  using Text = const std::string&;
  m_service.showFailed.Add(this, [this](const AdError& error, Text info) {
    Record(AdEventTypes::Failed, Format("onAdShowFailedEvent:{0} | {1}", error.description, info), error);
  });
  m_service.loadFailed.Add(this, [this](const AdError& error) {
    Record(AdEventTypes::Failed, Format("onAdLoadFailedEvent:{0}", error.description), error);
  });
  m_service.opened.Add(
      this, [this](Text info) { Record(AdEventTypes::Opened, Format("onAddOpenedEvent:{0}", info)); });
  m_service.closed.Add(
      this, [this](Text info) { Record(AdEventTypes::Closed, Format("onAdClosedEvent:{0}", info)); });
  m_service.becameAvailable.Add(
      this, [this](Text info) { Record(AdEventTypes::Available, Format("onAdAvailableEvent:{0}", info)); });
  m_service.becameUnavailable.Add(this,
                                  [this] { Record(AdEventTypes::Unavailable, "onAdUnavailableEvent"); });
  m_service.rewarded.Add(this, [this](Text placement, Text info) {
    Record(AdEventTypes::Rewarded, Format("onAdRewardedEvent:{0} | {1}", placement, info));
  });
  m_service.clicked.Add(this, [this](Text placement, Text info) {
    Record(AdEventTypes::Click, Format("onAdClickEvent:{0} | {1}", placement, info));
  });
  m_service.impressionRecorded.Add(this, [this](const std::optional<AdImpression>& impression) {
    if (impression) m_tracking.TrackAdRevenueEvent(impression);
  });
}

void AdvertisementManager::Record(AdEventTypes type, std::string_view line, std::optional<AdError> error) {
  Log("[Ad] " + std::string(line));
  m_eventStream.push_back({type, std::move(error)});
}

void AdvertisementManager::ShowAdvertise(const std::string& placement, AdvertisementCallbacks callbacks) {
  m_tracking.Event("AdvertisementManager_ShowAdvertise");
  const std::function<void()> replaced = std::exchange(m_onNotShown, callbacks.onNotShown);
  if (std::exchange(m_hasSpinner, false)) m_ui.CloseSpinner();
  m_routine.Stop();
  if (m_host) m_host->StartRoutine(Run(placement, std::move(callbacks)), m_routine);
  if (replaced) World::Current().Post(replaced);
  if (m_routine.IsRunning()) return;
  // Run hasn't started, because the host is inactive or gone.
  if (m_onNotShown) World::Current().Post(std::exchange(m_onNotShown, {}));
}

Routine AdvertisementManager::Run(std::string placement, AdvertisementCallbacks callbacks) {
  Prepare();
  co_await EndOfFrame{};
  if (!m_service.isSupported) {
    LogWarning("Not supported in the editor.");
    co_await Seconds{kDelayWithoutServiceSeconds};
    Finish();
    Call(callbacks.onSuccess);
    co_return;
  }
  const bool isReady = m_service.IsReady();
  Log(Format("[Ad] isRewardedVideoAvailable:{0}", isReady));
  if (!isReady) {
    m_ui.ShowToast(Texts::notYetTryLater());
    Finish();
    Call(callbacks.onNotShown);
    co_return;
  }
  m_service.Show(placement);
  const double start = Now();
  while (!Contains(m_eventStream, AdEventTypes::Closed) && !Contains(m_eventStream, AdEventTypes::Failed))
    co_await NextFrame{};
  const std::vector<AdEvent> events = m_eventStream;
  Finish();  // first, since a callback may start the next advertisement
  ReportOutcome(events, Now() - start, callbacks);
}

bool AdvertisementManager::Contains(const std::vector<AdEvent>& events, AdEventTypes type) {
  return std::ranges::find(events, type, &AdEvent::type) != events.end();
}

void AdvertisementManager::Prepare() {
  m_hasSpinner = true;
  m_ui.ShowSpinner();
  m_eventStream.clear();
  m_ui.SetMusicMuted(true);
}

void AdvertisementManager::ReportOutcome(const std::vector<AdEvent>& events, float elapsed,
                                         const AdvertisementCallbacks& callbacks) {
  if (elapsed > kTimeoutSeconds) {
    m_tracking.Event("AdvertisementManager_Timeout", {{"elapsedTime", elapsed}});
    Log(Format("AdvertisementManager_Timeout:{0}", elapsed));
  }
  if (Contains(events, AdEventTypes::Rewarded)) {
    Log("[Ad] Closed. and contains Rewarded.");
    Call(callbacks.onSuccess);
  } else if (Contains(events, AdEventTypes::Failed)) {
    Log("[Ad] Closed. and contains Failed.");
    const auto failure = std::ranges::find(events, AdEventTypes::Failed, &AdEvent::type);
    if (failure->error) HandleError(*failure->error, callbacks);
  } else if (Contains(events, AdEventTypes::Opened) && elapsed > kRewardAfterSeconds) {
    Log(Format("[Ad] Closed. elapsedTime:{0}", elapsed));
    m_tracking.Event("AdvertisementManager_Timeout_Rewarded", {{"time", elapsed}});
    Call(callbacks.onSuccess);
  }
  if (Contains(events, AdEventTypes::Closed)) Call(callbacks.onClosed);
}

void AdvertisementManager::HandleError(const AdError& error, const AdvertisementCallbacks& callbacks) {
  const bool getsFreeReward = TryUseFreeReward(error);
  m_ui.ShowToast(Format("Failed. {0}", error.code));
  if (getsFreeReward) return Call(callbacks.onSuccess);
  Call(callbacks.onFail);
  ShowAdError(error);
}

bool AdvertisementManager::TryUseFreeReward(const AdError& error) {
  if (error.code != kFreeRewardErrorCode || error.description.find(kFreeRewardNetwork) == std::string::npos)
    return false;
  m_tracking.Event("AdvertisementManager_NetworkTimeout");
  const int used = Preferences::GetInt(kFreeRewardCountKey);
  if (used >= kMaxFreeRewards) return false;
  Preferences::SetInt(kFreeRewardCountKey, used + 1);
  LogWarning(Format("Free Reward({0})", used));
  return true;
}

void AdvertisementManager::ShowAdError(const AdError& error) {
  const auto* known = std::ranges::find(kKnownErrors, error.code, &KnownError::code);
  if (known != std::end(kKnownErrors)) LogWarning(Format("[Ad] ({0}) {1}", error.code, known->meaning));
  if (error.code == 509 || error.code == 1023)  // these codes mean that no advertisement is available
    m_ui.ShowToast(Texts::notYetTryLater());
  else
    m_ui.ShowAlert(Texts::unableAdsTitle(), Format("[{0}] {1}", error.code, Texts::unableAdsDesc()));
}

void AdvertisementManager::Finish() {
  m_onNotShown = {};
  if (std::exchange(m_hasSpinner, false)) m_ui.CloseSpinner();
  m_eventStream.clear();
  m_ui.SetMusicMuted(false);
}

}  // namespace Viza
