#include "player/player_data.h"

#include "core/app_service.h"
#include "core/badges/ui_notification_manager.h"
#include "core/kits/customer_support_manager.h"
#include "core/kits/player_facts.h"
#include "core/kits/push_messaging_manager.h"
#include "core/kits/tracking_manager.h"
#include "engine/json.h"
#include "player/backend/lobby_component.h"
#include "player/changes/player_data_manager.h"
#include "player/player_combined_info_cache.h"
#include "player/player_data_getter.h"
#include "player/player_save_queue.h"
#include "player/session/auth_manager.h"
#include "player/session/play_fab_auth_service.h"
#include "records/player_keys.h"
#include "records/quests/achievement_helper.h"
#include "rules/ranks/trophy_rule.h"
#include "rules/title_data.h"
#include "texts/localization_manager.h"

namespace Viza {

static const PerWorld<PlayerData> s_instance;
static const PerWorld<PlayerCombinedInfoCache> s_combinedInfo;

PlayerData& PlayerData::instance() { return s_instance; }

static PlayerFacts ReadFacts() {
  const PlayerData& data = PlayerData::instance();
  PlayerFacts facts;
  if (!PlayFabAuthService::PlayFabId->empty()) facts.playFabId = PlayFabAuthService::PlayFabId;
  facts.accountId = AuthManager::instance().ServiceIdWithPlatform();
  facts.hasRecord = data.hasPlayer;
  facts.nickname = data.player.nickname;
  facts.tier = TrophyRule::GetTier(data.BattleTrophy());
  facts.trophy = data.BattleTrophy();
  facts.winStreak = data.WinStreak();
  facts.coins = data.Coins();
  facts.diamonds = data.Diamonds();
  facts.ruby = data.Ruby();
  facts.criticalDamage = data.criticalDamage();
  return facts;
}

PlayerData::PlayerData() {
  *PlayerFacts::read = ReadFacts;
  LanguageChanged.Add(this, [](VimoLanguage language) {
    *LocalizationManager::playerLanguage = language;
    LocalizationManager::SetupTextData(language);
    AppService::CustomerSupport().ChangeLanguage(language);
  });
  GameProgressChanged.Add(this, [this](ProgressType) {
    const int count =
        AchievementHelper::GetSatisfiedAchievementCount(*this, TitleData::instance().achievement());
    AppService::UINotification().Publish(NotificationType::UserProgress, 0, count);
  });
}

void PlayerData::SetPlayerCombinedInfo(CombinedInfoPayload payload) {
  s_combinedInfo->Update(std::move(payload));
}

bool PlayerData::Registered() {
  return s_combinedInfo->UserData.Contains(std::string(PlayerDataKey::Register));
}

void PlayerData::Create() {
  if (instance().Refresh()) instance().CheckToken();
}

bool PlayerData::Refresh() { return Populate(*s_combinedInfo); }

void PlayerData::Reset() {
  PlayerDataRecords kept;
  kept.coins = coins;
  kept.diamonds = diamonds;
  kept.ruby = ruby;
  kept.decks = std::move(decks);
  kept.selectedDeck = selectedDeck;
  kept.settings = std::move(settings);
  kept.notice = std::move(notice);
  kept.battleArena = battleArena;
  kept.emoticonDeck = std::move(emoticonDeck);
  kept.bonus_promotion = std::move(bonus_promotion);
  kept.inAppAd = std::move(inAppAd);
  static_cast<PlayerDataRecords&>(*this) = std::move(kept);
}

void PlayerData::Save(std::string_view key) {
  PlayerSaveQueue& queue = *PlayerSaveQueue::instance();
  const auto add = [&](std::string_view each, auto write) {
    if (key == each || key == PlayerDataKey::all) queue.Add(each, write());
  };
  add(PlayerDataKey::decks, [&] { return WriteJson(decks); });
  add(PlayerDataKey::selectedDeck, [&] { return std::to_string(selectedDeck); });
  add(PlayerDataKey::settings, [&] { return WriteJson(settings); });
  add(PlayerDataKey::emoticonDeck, [&] { return WriteJson(emoticonDeck); });
  queue.SendNext();
}

void PlayerData::CheckToken() {
  bool wasRead = false;
  const auto stored = PlayerDataGetter::GetSafely<PlayerData_Player>(s_combinedInfo->UserData,
                                                                     PlayerDataKey::player, &wasRead);
  if (!wasRead) return LogWarning("failed deserialize a PlayerData_Player.");
  const auto send = [](const std::string& token) {
    if (token.empty()) return;  // this device has none
    LobbyComponent::UpdatePushToken(token, [token] {
      instance().player.UpdateToken(token);
      AppService::Tracking().SetDeviceToken(token);
    });
  };
  const std::string& current = PushMessagingManager::instance().initializeToken();
  if (!current.empty()) {
    if (current != stored.push_token) send(current);
  } else if (stored.push_token.empty()) {
    PushMessagingManager::instance().GetToken(send);
  }
}

}  // namespace Viza
