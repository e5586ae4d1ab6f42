#include "player/session/auth_manager.h"

#include "core/app_service.h"
#include "core/content/wave_info_cache.h"
#include "core/device/prefs.h"
#include "core/kits/tracking_manager.h"
#include "engine/log.h"
#include "online/accounts/account_client.h"
#include "player/backend/play_fab_communicator.h"
#include "player/changes/player_data_manager.h"
#include "player/player_data.h"
#include "player/session/play_fab_auth_service.h"
#include "rules/ranks/trophy_rule.h"

namespace Viza {

static const PerWorld<AuthManager> s_instance;
AuthManager& AuthManager::instance() { return s_instance; }

static void Track(std::string_view event, const std::string& flow = {}) {
  EventParameters parameters{{"class", "AuthManager"}};
  if (!flow.empty()) parameters.emplace_back("flow", flow);
  AppService::Tracking().Event(event, parameters);
}

void AuthManager::OnLoginSuccess(const LoginResult& login) {
  PlayFabAuthService::PlayFabId = login.PlayFabId;
  if (!login.InfoResultPayload) return;
  const CombinedInfoPayload& info = *login.InfoResultPayload;
  userAccountInfo = info.AccountInfo.value_or(UserAccountInfo());
  PlayFabCommunicator::SetOverrideRevision(info.UserReadOnlyData.value_or(UserDataMap()));
  PlayerData::SetPlayerCombinedInfo(info);
}

std::string AuthManager::ServiceIdWithPlatform() const {
  const UserAccountInfo& info = userAccountInfo;
  for (const std::string& device :
       {info.AndroidDeviceInfo.AndroidDeviceId, info.IosDeviceInfo.IosDeviceId, info.CustomIdInfo.CustomId})
    if (!device.empty()) return device;
  const auto named = [](const std::string& name, const char* otherwise, const std::string& id) {
    return (name.empty() ? otherwise : name) + "\n" + id;
  };
  if (const auto& google = info.GoogleInfo; !google.GoogleId.empty())
    return named(google.GoogleName, "Google Play", google.GoogleId);
  if (const auto& center = info.GameCenterInfo; !center.GameCenterId.empty())
    return named("", "Game Center", center.GameCenterId);
  if (const auto& facebook = info.FacebookInfo; !facebook.FacebookId.empty())
    return named(facebook.FullName, "Facebook", facebook.FacebookId);
  if (const auto& apple = info.AppleAccountInfo; !apple.AppleSubjectId.empty())
    return named("", "Apple", apple.AppleSubjectId);
  return {};
}

void AuthManager::InvokePlayerDataChanged() {
  PlayerData::instance().InvokeGameProgressChanged();
  OnPlayerDataChanged.Raise();
}

void AuthManager::RefreshPlayerData(std::function<void()> onRefresh, std::function<void()> onError) {
  if (!AccountClient::Instance().IsSignedIn()) return;
  Track("RefreshPlayerData");
  AccountClient::Instance().Send(
      GetPlayerCombinedInfo{InfoRequestParams},
      [this, onRefresh = std::move(onRefresh), onError](GetPlayerCombinedInfoResult result) {
        userAccountInfo = result.InfoResultPayload.AccountInfo.value_or(UserAccountInfo());
        PlayerData::SetPlayerCombinedInfo(std::move(result.InfoResultPayload));
        if (!PlayerData::instance().Refresh()) {
          if (onError) onError();
          return;
        }
        InvokePlayerDataChanged();
        if (onRefresh) onRefresh();
        PlayerDataManager::instance().RefreshLobby();
        CachePlayerPref();
      },
      [onError](const AccountError& error) {
        Log(error.GenerateErrorReport());
        if (onError) onError();
      });
}

void AuthManager::RefreshPlayerDataWithTitleData(std::function<void()> onRefresh,
                                                 std::function<void()> onError) {
  if (!AccountClient::Instance().IsSignedIn()) return;
  Track("RefreshPlayerDataWithTitleData", "START");
  const auto refresh = [this, onRefresh = std::move(onRefresh), onError = std::move(onError)] {
    RefreshPlayerData(onRefresh, onError);
  };
  PlayFabCommunicator::LoadTitleData(refresh, refresh);
  WaveInfoCache::instance()->UpdateHashcodes();
  Track("RefreshPlayerDataWithTitleData", "END");
}

void AuthManager::CachePlayerPref() const {
  Track("CachePlayerPref");
  const PlayerData& data = PlayerData::instance();
  Prefs::CachedPlayer::Cache(PlayFabAuthService::PlayFabId.Get(), ServiceIdWithPlatform(),
                             data.player.nickname, TrophyRule::GetTier(data.BattleTrophy()),
                             data.BattleTrophy(), data.Coins(), data.Diamonds());
  Preferences::Save();
  Track("CachePlayerPrefEnd");
}

}  // namespace Viza
