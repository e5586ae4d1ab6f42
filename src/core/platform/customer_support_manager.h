/*
 * Gives the game one method for each support topic. Each of them picks a page id and ends in the
 * private Open, which adds the player's data and asks the support desk for the page. In the other
 * direction, the desk's unread counts reach the game through onReceiveCsAction.
 */
#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "engine/event.h"
#include "online/platform/support_desk.h"
#include "rules/language.h"

namespace Viza {

/// Opens pages of the support desk, and gives it data about the player.
class CustomerSupportManager : public Referable {
 public:
  /// The support desk's ids of its articles and sections.
  struct ArticlePublishId {
    // ShowSupportAnswer finds its answers by these constants too. A new id needs an entry in its
    // table as well, otherwise its page gets the general answer.
    static constexpr std::string_view TodaysMarket = "7", QuoriMarket = "9", Notice = "11",
                                      DiamondMarket = "14", CoinMarket = "15", Leaderboard = "23",
                                      BattleArena = "24", Refund = "25", LegendaryMarket = "47",
                                      DungeonInfo = "48", MirrorModeInfo = "50", WeeklyDungeonRanking = "51",
                                      HotDeal = "52", Gacha = "53";
  };

  CustomerSupportManager();

  /// Requests the number of unread messages, which is reported by onReceiveCsAction.
  void StartSupport() { m_support.RequestUnreadCount(); }
  // Gives the desk the supportCode of the language, not the enum value.
  void ChangeLanguage(VimoLanguage language);

  // The desk stores the token, not this class, and a later token replaces the earlier one.
  void RegisterPushToken(const std::string& token) { m_support.pushToken = token; }
  void HandlePushNotification(const SupportDesk::KeyValues& message) {
    m_support.HandlePushNotification(message);
  }

  void OpenFAQs() { Open(SupportDesk::Kind::Home, ""); }
  // Notices are a section, so this can't use OpenArticle, which fixes the kind to Article.
  void OpenNotice() { Open(SupportDesk::Kind::Section, ArticlePublishId::Notice); }
  void OpenDailyDeals() { OpenArticle(ArticlePublishId::TodaysMarket); }
  void OpenQuoriMarket() { OpenArticle(ArticlePublishId::QuoriMarket); }
  void OpenDiamondMarket() { OpenArticle(ArticlePublishId::DiamondMarket); }
  void OpenCoinMarket() { OpenArticle(ArticlePublishId::CoinMarket); }
  void OpenLeaderboard() { OpenArticle(ArticlePublishId::Leaderboard); }
  void OpenBattleArena() { OpenArticle(ArticlePublishId::BattleArena); }
  void OpenRefund() { OpenArticle(ArticlePublishId::Refund); }
  void OpenLegendaryMarket() { OpenArticle(ArticlePublishId::LegendaryMarket); }
  void OpenDungeonInfo() { OpenArticle(ArticlePublishId::DungeonInfo); }
  void OpenMirrorModeInfo() { OpenArticle(ArticlePublishId::MirrorModeInfo); }
  void OpenWeeklyDungeonRanking() { OpenArticle(ArticlePublishId::WeeklyDungeonRanking); }
  void OpenHotDeal() { OpenArticle(ArticlePublishId::HotDeal); }
  void OpenGacha() { OpenArticle(ArticlePublishId::Gacha); }

  // For example, "12" from the desk raises 12, an empty text raises 0 and "abc" raises nothing.
  Event<std::int32_t> onReceiveCsAction;  // the number of unread messages

 private:
  void OpenArticle(std::string_view id) { Open(SupportDesk::Kind::Article, id); }
  // Reads the player's data anew on each call, so the desk doesn't get values from the time of
  // construction.
  void Open(SupportDesk::Kind kind, std::string_view id);
  void OnUnreadCountReceived(const std::string& count);

  SupportDesk& m_support = SupportDesk::Instance();
};

}  // namespace Viza
