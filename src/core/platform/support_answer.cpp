/*
 * Answers a support page with a popup in the game. The page's id is looked up in a table that
 * pairs ids with getters for a title and a text. The getters are called when the popup opens, so
 * the texts are read at that moment and not when the table is built.
 */
#include "core/platform/support_answer.h"

#include <algorithm>

#include "core/platform/customer_support_manager.h"
#include "core/popups/alert_popup.h"
#include "texts/account.h"
#include "texts/common.h"
#include "texts/modes.h"
#include "texts/ranking.h"
#include "texts/shop.h"
#include "texts/text_formats.h"
#include "texts/text_getter.h"

namespace Viza {

namespace {

struct Answer {
  std::string_view article;
  Texts::TextGetter title, text;
};
using Id = CustomerSupportManager::ArticlePublishId;
// The order matters only for duplicates, where the first entry would win. Ids are compared as
// whole texts, so "1" wouldn't find "11". The kind of page plays no part, which is why the section
// Notice can stand among the articles.
constexpr Answer kAnswers[] = {
    {Id::TodaysMarket, Texts::shopTitleDailyDeal, Texts::supportDailyMarket},
    {Id::QuoriMarket, Texts::shopTitleQuoriChests, Texts::quoriChestDesc},
    {Id::DiamondMarket, Texts::shopTitleDiamonds, Texts::notForSale},
    {Id::CoinMarket, Texts::shopTitleCoins, Texts::supportCoins},
    {Id::Leaderboard, Texts::leaderboardPanelTitle, Texts::seasonLeaderboardDesc},
    {Id::WeeklyDungeonRanking, Texts::weeklyDungeon, Texts::supportWeeklyDungeon},
    {Id::BattleArena, Texts::leaderboardBattleArena, Texts::battleArenaDesc},
    {Id::DungeonInfo, Texts::dungeonMode, Texts::supportDungeon},
    {Id::MirrorModeInfo, Texts::mirrorModeInfoPopupTitle, Texts::mirrorModeInfoPopupBodyText1},
    {Id::Notice, Texts::notice, Texts::supportNotice},
    {Id::Refund, Texts::cs, Texts::supportRefund},
    {Id::LegendaryMarket, Texts::shopTitleLegendDeal, Texts::supportLegendaryMarket},
    {Id::HotDeal, Texts::shopHotDealTitle, Texts::supportHotDeal},
    {Id::Gacha, Texts::gacha_legendaryChest, Texts::supportGacha},
};

}  // namespace

void ShowSupportAnswer(const SupportDesk::Page& page) {
  const auto* answer = std::ranges::find(kAnswers, page.id, &Answer::article);
  // If no id matches, the search returns the end of the table, which must not be dereferenced, so
  // the general answer is opened first.
  if (answer == std::end(kAnswers)) return AlertPopup::Open(Texts::cs(), Texts::supportHome());
  // Only the title loses its line feeds, and the text is passed on as it is.
  AlertPopup::Open(Texts::RemoveLineFeed(answer->title()), answer->text());
}

}  // namespace Viza
