#include "player/player_data.h"

#include "core/app_service.h"
#include "core/badges/ui_notification_manager.h"
#include "core/platform/customer_support_manager.h"
#include "core/platform/player_facts.h"
#include "engine/device/preferences.h"
#include "engine/json.h"
#include "player/player_combined_info_cache.h"
#include "player/player_save_queue.h"
#include "records/player_keys.h"
#include "records/quests/achievement_helper.h"
#include "rules/title_data.h"
#include "texts/localization_manager.h"

namespace Viza {

static const PerWorld<PlayerData> s_instance;
static const PerWorld<PlayerCombinedInfoCache> s_combinedInfo;

PlayerData& PlayerData::instance() { return s_instance; }
PlayerCombinedInfoCache& PlayerData::CombinedInfo() { return s_combinedInfo; }

PlayerData::PlayerData() {
  *PlayerFacts::read = ReadFacts;
  LanguageChanged.Add(this, [](VimoLanguage language) {
    // The title screen uses the stored language before the next sign-in.
    if (language != VimoLanguage::None) Preferences::SetText(LocalizationManager::PrefsKey, NameOf(language));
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
  instance().ResetRecordsFromReplies();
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
  queue.SendIfIdle();
}

}  // namespace Viza
