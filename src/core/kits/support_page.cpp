#include "core/kits/support_page.h"

#include "core/kits/customer_support_manager.h"
#include "core/popups/alert_popup.h"
#include "texts/texts.h"

namespace Viza {

static std::string_view AnswerTo(std::string_view article) {
  using Id = CustomerSupportManager::ArticlePublishId;
  static constexpr std::pair<std::string_view, Texts::Producer> kAnswers[] = {
      {Id::TodaysMarket, Texts::guideText_SecondMainQuest_3_1},
      {Id::QuoriMarket, Texts::quoriChestDesc},
      {Id::DiamondMarket, Texts::diamondDesc},
      {Id::CoinMarket, Texts::coinDesc},
      {Id::Leaderboard, Texts::seasonLeaderboardDesc},
      {Id::WeeklyDungeonRanking, Texts::seasonLeaderboardDesc},
      {Id::BattleArena, Texts::battleArenaDesc},
      {Id::DungeonInfo, Texts::tooltip_dungeonHeart_desc},
      {Id::MirrorModeInfo, Texts::mirrorModeInfoPopupBodyText1},
      {Id::Notice, Texts::supportNotice},
      {Id::Refund, Texts::supportRefund},
      {Id::LegendaryMarket, Texts::supportLegendaryMarket},
      {Id::HotDeal, Texts::supportHotDeal},
      {Id::Gacha, Texts::supportGacha},
  };
  for (const auto& [id, answer] : kAnswers)
    if (id == article) return answer();
  return Texts::supportHome();
}

void ShowSupportPage(const SupportDesk::Page& page) { AlertPopup::Open(Texts::cs(), AnswerTo(page.id)); }

}  // namespace Viza
