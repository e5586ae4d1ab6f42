/*
 * Checks the inbox from the arrival of a letter to its claiming, reading and expiry. Most tests
 * write letters into the player's record, open the inbox through the lobby menu and then act on
 * single rows, which are looked up again by letter id after each step. Coins are compared in the
 * game and, after a reload of the account, on the server, so a reward that is granted twice or in
 * one place only is noticed. Waits drive the replies, the animations and the clock.
 */
#include "popups/account/inbox_popup.h"

#include "engine/ui/button.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/text_field.h"
#include "fixtures/in_the_lobby.h"
#include "lobby/scene/main_scene.h"
#include "lobby/scene/menu_box.h"
#include "online/platform/push_service.h"
#include "popups/account/inbox_item.h"
#include "popups/account/mail_display.h"
#include "popups/progression/chest_info_popup.h"
#include "popups/rewards/reward_info.h"
#include "records/player_keys.h"
#include "rules/rewards/reward_type.h"
#include "rules/time_helper.h"

namespace Viza {
namespace {

class Mailbox : public InTheLobby {
 protected:
  // A positive number of coins makes a reward letter, and zero makes a notice without rewards. The
  // letter expires this many seconds from now, while its duration stays at 1'000.
  static Mail MakeMail(const std::string& id, int coins, int seconds = 1'000) {
    Mail mail{.id = id,
              .type = coins > 0 ? MailType::Reward : MailType::Notice,
              .expiredAt = TimeHelper::NowTimestamp() + seconds,
              .duration = 1'000};
    if (coins > 0) mail.rewards = {{.type = RewardType::Coin, .amount = coins}};
    return mail;
  }
  /// Replaces the content of the inbox with these mails, and opens it from the menu.
  InboxPopup& Open(std::vector<Mail> mails) {
    // The whole record is replaced, including the read and deleted letters, so a test can use the
    // same ids again.
    ChangeRecord(PlayerDataKey::inbox, Inbox{.unread = std::move(mails), .read = {}, .deleted = {}});
    MenuBox& menu = *world.GetStage().ActiveScene().GetHereOrBelow<MenuBox>(true);
    CallOperation(menu, "OnMailBoxClicked");
    Wait(0.5f);
    // The cast to a reference throws if another popup is in front, so a failed opening ends the
    // test here.
    return dynamic_cast<InboxPopup&>(*Spotlight::sceneCommand()->GetCurrentPopup());
  }
  // Searches the active rows and throws if the letter isn't among them. A call is therefore also a
  // check that the letter is displayed.
  static InboxItem& FindRow(const InboxPopup& popup, const std::string& id) {
    for (InboxItem* item : AllActiveIn<InboxItem>(popup.Object()))
      if (item->GetMail().id == id) return *item;
    throw std::runtime_error("no letter " + id);
  }
  /// Reloads the account and returns its coins.
  int ReloadCoins() {
    AuthManager::instance().RefreshPlayerData();
    Wait(0.3f);
    return player.Coins();
  }
};

TEST_F(Mailbox, ARewardIsClaimedOnce) {
  const int before = player.Coins();
  const InboxPopup& popup = Open({MakeMail("a", 120), MakeMail("b", 30)});
  FindRow(popup, "a").onClaim();
  // The second click comes before the first reply can arrive. It must not add another 120 coins.
  FindRow(popup, "a").onClaim();
  Wait(2);
  EXPECT_EQ(player.Coins(), before + 120);
  EXPECT_EQ(FindRow(popup, "a").Type(), InboxItemType::Read);
  EXPECT_EQ(FindRow(popup, "b").Type(), InboxItemType::Unread);
  EXPECT_EQ(ReloadCoins(), before + 120);
}

TEST_F(Mailbox, AChestRewardShowsItsContents) {
  for (const char* id : {"rare", "4001"}) {  // a chest of the garage, and one of the shop
    // The inbox is empty because the test needs it just as the object from which the reward info
    // is opened.
    ShowRewardInfo(Open({}).Object(), MailReward{.type = RewardType::Chest, .chestId = id});
    EXPECT_TRUE(dynamic_cast<ChestInfoPopup*>(Spotlight::sceneCommand()->GetCurrentPopup())) << id;
    // Without this, the check in the next round could pass on the chest popup of this round.
    Spotlight::sceneCommand()->CloseCurrentPopup();
  }
}

TEST_F(Mailbox, AllRewardsAreClaimedAtOnce) {
  const int before = player.Coins();
  InboxPopup& popup = Open({MakeMail("a", 120), MakeMail("b", 30), MakeMail("c", 0)});
  // Claims 120 + 30 = 150 coins. Letter "c" has no reward but must leave the unread letters too.
  popup.OnClickClaimAll();
  Wait(3);
  EXPECT_EQ(player.Coins(), before + 150);
  EXPECT_TRUE(player.inbox.unread.empty());
  EXPECT_EQ(ReloadCoins(), before + 150);
}

TEST_F(Mailbox, ARewardIsGrantedOnceAfterALostReply) {
  const int before = player.Coins();
  const InboxPopup& popup = Open({MakeMail("a", 120)});
  JsonObject parameters;
  parameters.Add("type", std::string("Single"));
  parameters.Add("mailId", std::string("a"));
  // Claims the letter behind the game's back. No callbacks are passed, so the server grants the
  // reward while the game still has the old coins and an unread letter, just as after a lost
  // reply.
  PlayFabCommunicator::ExecuteCloudScript({"readInbox"}, std::move(parameters), {}, {});
  Wait(0.3f);
  ASSERT_EQ(player.Coins(), before) << "the game must not know about the reward yet";
  // The server has already handled this letter. The game must still end up with the 120 coins, and
  // not with 240.
  FindRow(popup, "a").onClaim();
  Wait(2);
  EXPECT_EQ(player.Coins(), before + 120);
  EXPECT_EQ(FindRow(popup, "a").Type(), InboxItemType::Read);
}

TEST_F(Mailbox, LettersAreMarkedReadAndExpire) {
  const InboxPopup& popup = Open({MakeMail("news", 0), MakeMail("late", 50, 5)});
  FindRow(popup, "news").onExpandClicked();
  Wait(0.5f);
  EXPECT_TRUE(FindRow(popup, "news").IsExpanded());
  EXPECT_EQ(FindRow(popup, "news").Type(), InboxItemType::Read);
  // Together with the half second above, 6.5 seconds have passed, which is more than the 5 seconds
  // that "late" had left.
  Wait(6);
  EXPECT_EQ(FindRow(popup, "late").Type(), InboxItemType::Deleted);
  FindRow(popup, "late").onExpandClicked();
  EXPECT_FALSE(FindRow(popup, "late").IsExpanded());
}

TEST_F(Mailbox, ScrollsToAnOpenedLetter) {
  std::vector<Mail> mails;
  for (int i = 0; i < 12; ++i) mails.push_back(MakeMail(std::to_string(i), 10));
  // Adds 300 * 13 = 3,900 characters, which makes this letter taller than the visible part of the
  // list.
  for (int i = 0; i < 300; ++i) mails[5].message["en-US"] += "Dear player, ";
  const InboxPopup& popup = Open(mails);
  ScrollView& scroll = *popup.Object().GetHereOrBelow<ScrollView>();
  // Starts at the end of the list, where an opened letter grows beyond the visible part. The list
  // then has to scroll on to reveal the claim button.
  scroll.SetPosition(scroll.MaxPosition());
  InboxItem& last = FindRow(popup, "0");
  last.onExpandClicked();
  Wait(1);
  // Converts the button's position from world space into the space of the scroll view, in which
  // its box is given.
  const Vec2 claimButton = scroll.Object().ToWorld().Inverse() * last.ClaimButtonPosition();
  EXPECT_TRUE(scroll.Object().LocalBox().Contains(claimButton));
  InboxItem& longMail = FindRow(popup, "5");
  longMail.onExpandClicked();
  Wait(1);
  // A letter that fits into the view could be shown completely, so the check below needs one that
  // doesn't.
  ASSERT_GT(longMail.Object().Size().y, scroll.ViewLength());
  EXPECT_NEAR(scroll.PositionOf(longMail.Object()), scroll.Position(), 1)
      << "the list should scroll to the beginning of the letter";
  Spotlight::sceneCommand()->CloseCurrentPopup();
  Wait(0.5f);
  Open(mails);
  // The reference was taken before the inbox was closed, so the test counts on the same popup
  // being opened again. It must start at the top and not where the player left it.
  EXPECT_EQ(scroll.Position(), 0);
}

/// New mail opens the inbox, but not while the player is typing. More mail that arrives while the inbox is
/// open appears there, and doesn't open it again.
TEST_F(Mailbox, OpensOnceForNewMail) {
  const auto sendMail = [this](const std::string& id) {
    Inbox inbox = player.inbox;
    inbox.unread.push_back(MakeMail(id, 120));
    // Changes the record on the server alone. The game learns about the letter from the push
    // message that follows.
    ChangeRecordOnServer(PlayerDataKey::inbox, inbox);
    PushService::Instance().OnMessageArrived({{"Inbox", ""}});
    Wait(0.5f);
  };
  auto& field = MainScene::Instance()->Object().AddChild("Field").Add<TextField>();
  field.BeginEdit();
  sendMail("a");
  EXPECT_EQ(FrontPopupName(), "");
  field.EndEdit();
  Wait(0.5f);
  ASSERT_EQ(FrontPopupName(), "InboxPopup");
  sendMail("b");
  Popup& inbox = *Spotlight::sceneCommand()->GetCurrentPopup();
  // The row itself isn't needed. The call throws if "b" has not been added to the open inbox.
  FindRow(dynamic_cast<InboxPopup&>(inbox), "b");
  inbox.Close();
  Wait(1);
  EXPECT_EQ(FrontPopupName(), "");
  field.BeginEdit();
  sendMail("c");
  // The letter disappears while the opening is still held back by the typing. The inbox must look
  // at the unread letters again when the typing ends.
  player.inbox.unread.clear();
  field.EndEdit();
  Wait(0.5f);
  EXPECT_EQ(FrontPopupName(), "") << "the mail has already been read";
}

TEST_F(Mailbox, RefreshesAtMostOnceInTenSeconds) {
  InboxPopup& popup = Open({});
  Wait(10);
  popup.OnClickRefresh();
  const int refreshedAt = player.lastInboxRefreshed;
  EXPECT_EQ(refreshedAt, TimeHelper::NowTimestamp());
  Wait(5);
  // This click comes 5 seconds after the last refresh and is ignored. It must not restart the
  // interval either, or the click at 10 seconds would be ignored too.
  popup.OnClickRefresh();
  EXPECT_EQ(player.lastInboxRefreshed, refreshedAt);
  Wait(5);
  popup.OnClickRefresh();
  EXPECT_GT(player.lastInboxRefreshed, refreshedAt);
}

TEST(MailDisplay, ShowsALetterInThePlayersLanguage) {
  const OrderedMap<std::string, std::string> texts{{"en-US", "Hello"}, {"de-DE", "Hallo"}};
  EXPECT_EQ(MailDisplay::GetLocalizedText(texts, VimoLanguage::German), "Hallo");
  // There is no Korean text, so the English one is used. Without any texts the result is empty.
  EXPECT_EQ(MailDisplay::GetLocalizedText(texts, VimoLanguage::Korean), "Hello");
  EXPECT_EQ(MailDisplay::GetLocalizedText({}, VimoLanguage::Korean), "");
  EXPECT_EQ(MailDisplay::ExtractRankFromMessage("Today's league has ended. Rank 12"), 12);
  // The number exceeds 2,147,483,647, the largest 32-bit int, and has to give 0 instead of an
  // overflowed rank.
  EXPECT_EQ(MailDisplay::ExtractRankFromMessage("Today's league has ended. Rank 9999999999"), 0);
}

}  // namespace
}  // namespace Viza
