// Previews of DungeonMatchingPopup, with example data.
#include "core/content/example_content.h"
#include "player/player_data.h"
#include "popups/modes/dungeon_matching_popup.h"
#include "rules/dungeons/dungeon.h"
#include "rules/time_helper.h"
#include "rules/title_data.h"

namespace Viza {

static void LoadExample(int hearts) {
  LoadExampleContent();
  PlayerData& player = PlayerData::instance();
  player.RenewDungeonHeart(hearts, TimeHelper::NowTimestamp() + 5'000);
  player.dungeon = {};
  player.ticket.RewardAmounts = 0;
  player.ticket.CoopTicketNextRefreshTimestamp = TimeHelper::NowTimestamp() + 5'000;
  player.watchedTicketAds = {};
}
void DungeonMatchingPopup::Preview() {
  LoadExample(2);
  SetPopup("D001", 4);
}
void DungeonMatchingPopup::PreviewWithoutHearts() {
  LoadExample(0);
  SetPopup("D009", 2);
}
void DungeonMatchingPopup::PreviewWithoutAdvertisements() {
  LoadExample(0);
  for (int i = 0; i < TicketAdvertisements::kMaxPerDay; ++i)
    PlayerData::instance().watchedTicketAds.AddWatched(&TicketAdvertisements::hearts,
                                                       TimeHelper::NowTimestamp());
  SetPopup("D009", 2);
}
void DungeonMatchingPopup::PreviewFinished() {
  LoadExample(3);
  PlayerData& player = PlayerData::instance();
  player.dungeon.completedDungeonLevels = player.dungeon.rewardedDungeonLevels = {{"D001", 4}};
  player.ticket.RewardAmounts = TitleData::instance().constants().general.mrtpd;
  SetPopup("D001", 4);
}
void DungeonMatchingPopup::PreviewLocked() {
  LoadExample(3);
  SetPopupWithLockedStage("D009", 0);
}
void DungeonMatchingPopup::PreviewClan() {
  LoadExample(3);
  SetPopup(TitleData::instance().dungeon().GetOngoingClan()->id, 0);
}

}  // namespace Viza
