/*
 * Connects the support desk with the game. Page requests go out with the player's data, read at
 * the time of the request, and the desk's events come back as unread counts or answer popups.
 * Counts arrive as text and leave as numbers through onReceiveCsAction.
 */
#include "core/platform/customer_support_manager.h"

#include "core/device/prefs.h"
#include "core/platform/player_facts.h"
#include "core/platform/support_answer.h"
#include "engine/log.h"
#include "engine/read_number.h"
#include "texts/languages.h"

namespace Viza {
namespace {

/// Returns the player's data for the support desk. Uses the values of the last session until the data is
/// loaded.
SupportDesk::KeyValues ReadSupportData() {
  using Prefs::CachedPlayer;
  const PlayerFacts player = PlayerFacts::Now();
  // The two ids depend on playFabId, the other values on hasPlayerRecord. A player who has signed
  // in but has no record yet is thus described by current ids and cached values.
  const bool isKnown = player.playFabId.has_value();
  const auto choose = [&](const std::string& now, const TextPreference& cached) {
    return player.hasPlayerRecord ? now : std::string(cached);
  };
  return {{"PlayFabId", isKnown ? *player.playFabId : std::string(CachedPlayer::PlayFabId)},
          {"Platform/Id", isKnown ? player.signInId : std::string(CachedPlayer::PlatformId)},
          {"Nickname", choose(player.nickname.value_or(""), CachedPlayer::Nickname)},
          {"Tier", choose(std::to_string(player.tier), CachedPlayer::Tier)},
          {"Trophy", choose(std::to_string(player.trophy), CachedPlayer::Trophy)},
          {"Coins", choose(std::to_string(player.coins), CachedPlayer::Coins)},
          {"Diamonds", choose(std::to_string(player.diamonds), CachedPlayer::Diamonds)}};
}

}  // namespace

CustomerSupportManager::CustomerSupportManager() {
  // The three counts share one handler and end in the same event, so a listener can't tell them
  // apart.
  for (auto* counted : {&m_support.unreadCountReceived, &m_support.unreadCountPushed,
                        &m_support.inAppNotificationCountReceived})
    counted->Add(this, &CustomerSupportManager::OnUnreadCountReceived);
  m_support.opened.Add(this, ShowSupportAnswer);
}

void CustomerSupportManager::ChangeLanguage(VimoLanguage language) {
  m_support.language = GetLanguageInfo(language).supportCode;
}

void CustomerSupportManager::Open(SupportDesk::Kind kind, std::string_view id) {
  m_support.Open(kind, std::string(id), ReadSupportData());
}

void CustomerSupportManager::OnUnreadCountReceived(const std::string& count) {
  // An empty text is reported as 0. A text that isn't a number raises no event, so listeners keep
  // the count they had.
  const auto number = count.empty() ? 0 : ReadNumber<std::int32_t>(count);
  if (!number) return LogWarning("The support desk sent an invalid number of unread messages");
  onReceiveCsAction.Raise(*number);
}

}  // namespace Viza
