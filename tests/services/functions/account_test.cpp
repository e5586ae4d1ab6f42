#include <regex>

#include "records/inbox.h"
#include "records/player_profile.h"
#include "rules/quests/quest_kinds.h"
#include "rules/rewards/reward_type.h"
#include "services/functions/server_functions_fixture.h"

namespace Viza {
namespace {

class AccountFunctions : public ServerFunctionsFixture {
 protected:
  AccountFunctions() { TryCall("register", R"({"Language":"2"})"); }

  /// Adds a mail with 50 diamonds, which expires after a week.
  void ReceiveMail() {
    Write("inbox", Inbox{.unread = {{.id = "gift",
                                     .rewards = {{.type = RewardType::Diamond, .amount = 50}},
                                     .activatedAt = static_cast<int>(now),
                                     .expiredAt = static_cast<int>(now) + 7 * 24 * 3600,
                                     .duration = 24 * 3600}}});
  }
};

TEST_F(AccountFunctions, OnlyTheFirstTwoNicknamesAreFree) {
  const int price = TitleData::instance().garage().misc.diamondForChangeNickname;
  GrantReward(RewardType::Diamond, 2 * price - Balance("DI"));
  struct {
    const char* nickname;
    const char* refusal;
    int diamonds;
  } cases[] = {
      {"  ab  ", "invalid nickname", 2 * price},
      {"two  spaces", "invalid nickname", 2 * price},
      {"a name that is too long", "invalid nickname", 2 * price},
      {R"(line\nbreak)", "invalid nickname", 2 * price},
      {"Zeus\uFFFF", "invalid nickname", 2 * price},
      {" Player 000042 ", "", 2 * price},
      {"제우스", "", 2 * price},
      {"Zeus", "", price},
      {"Hera", "", 0},
      {"Hera", "", 0},
      {"Gaia", "not enough DI", 0},
  };
  for (const auto& [nickname, refusal, diamonds] : cases) {
    TryCall("buyChangeNickname", R"({"nickname":")" + std::string(nickname) + "\"}");
    EXPECT_EQ(GetErrorDetails(), refusal) << nickname;
    EXPECT_EQ(Balance("DI"), diamonds) << nickname;
  }
  EXPECT_EQ(Read<PlayerData_Player>("player").nickname, "Hera");
  EXPECT_EQ(Read<PlayerGameProgress>("gameProgress").GetProgressValue(ProgressType::NicknameChanged), 3);
}

TEST_F(AccountFunctions, RefusesUnknownSettings) {
  const std::string before = ReadAllData();
  EXPECT_FALSE(TryCall("updateSettings", R"({"push_notification":"True","language":"99","flag_code":"KR"})"));
  EXPECT_FALSE(
      TryCall("updateSettings", R"({"push_notification":"True","language":"1","flag_code":"../x"})"));
  EXPECT_EQ(ReadAllData(), before);
  EXPECT_TRUE(
      TryCall("updateSettings", R"({"push_notification":"False","language":"1","flag_code":"QUORIN"})"));
  const auto settings = Read<PlayerData_Settings>("settings");
  EXPECT_FALSE(settings.push_notification);
  EXPECT_EQ(settings.language, 1);
  EXPECT_EQ(settings.flag_code, "quorin") << "the game's own flag";
}

TEST_F(AccountFunctions, AProfileShowsNothingPrivate) {
  TryCall("updatePushToken", R"({"PushToken":"secret token","Language":2})");
  TryCall("buyChangeNickname", R"({"nickname":"Zeus"})");
  const std::string id = SignIn("one").PlayFabId;
  SignIn("another");
  ASSERT_TRUE(TryCall("getProfile", R"({"targetUserId":")" + id + "\"}"));
  EXPECT_EQ(WriteJsonText(reply).find("secret"), std::string::npos);
  const auto profile = reply.Get<PlayerProfileData>("data");
  EXPECT_EQ(profile.nickname, "Zeus");
  EXPECT_EQ(profile.deck.decks.size(), 5U);
  EXPECT_EQ(profile.deck.dices.size(), 5U);
  EXPECT_FALSE(TryCall("getProfile", R"({"targetUserId":"nobody"})"));
}

TEST_F(AccountFunctions, AProfileToleratesInvalidDecks) {
  Write(PlayerDataKey::decks, std::vector(100, Deck{}));
  Write(PlayerDataKey::selectedDeck, -7);
  TryCall("getProfile", R"({"targetUserId":")" + SignIn("one").PlayFabId + "\"}");
  const PlayerProfileDecks shown = reply.Get<PlayerProfileData>("data").deck;
  ASSERT_EQ(shown.decks.size(), 5U);
  EXPECT_EQ(shown.decks[4].Dices.size(), 5U);
  EXPECT_EQ(shown.selected_deck, 0);
}

TEST_F(AccountFunctions, OnlyTheFirstVisitOfADayCounts) {
  TryCall("updateAfterLogin");
  EXPECT_EQ(reply.Find("addedProgress"), nullptr) << "the day of the registration should already be counted";
  TryCall("check");
  EXPECT_FALSE(reply.Get<bool>("needUpdate"));

  WaitForMidnight();
  TryCall("updateAfterLogin");
  EXPECT_EQ(reply.Get<JsonObject>("addedProgress").Get<int>("LoginDaily"), 1);
  TryCall("updateAfterLogin");
  EXPECT_EQ(reply.Find("addedProgress"), nullptr);
  TryCall("check");
  EXPECT_TRUE(reply.Get<bool>("needUpdate")) << "the time of the next ticket has changed";
  TryCall("check");
  EXPECT_FALSE(reply.Get<bool>("needUpdate"));

  WaitForMidnight();
  TryCall("checkQuestDaily");
  EXPECT_EQ(reply.Get<JsonObject>("addedProgress").Get<int>("LoginDaily"), 1)
      << "the new day should also count if the game has stayed open";
  for (const int seconds : {0, -60, 60}) {
    Wait(seconds);
    TryCall("updateAfterLogin");
    EXPECT_EQ(reply.Find("addedProgress"), nullptr)
        << "the day must not count twice if the clock is set back a little";
  }
}

TEST_F(AccountFunctions, ReturningPlayersGetASpecialCalendar) {
  constexpr int kNewPlayerCalendar = 1, kNormalCalendar = 2, kReturnCalendar = 3, kDay = 24 * 3600;
  const struct {
    int calendar, daysAway, expected;
  } cases[] = {{kNormalCalendar, 13, kNormalCalendar},
               {kNormalCalendar, 15, kReturnCalendar},
               {kNewPlayerCalendar, 15, kNewPlayerCalendar}};
  for (const auto& [calendar, daysAway, expected] : cases) {
    TryCall("updateAfterLogin");
    Write(PlayerDataKey::attendance, PlayerAttendance{.attendanceId = calendar, .dayIndex = 3});
    Wait(daysAway * kDay);
    TryCall("updateAfterLogin");
    const auto attendance = Read<PlayerAttendance>("attendance");
    EXPECT_EQ(attendance.attendanceId, expected)
        << "calendar " << calendar << " after " << daysAway << " days";
    EXPECT_EQ(attendance.dayIndex, expected == calendar ? 3 : 0);
  }
}

TEST_F(AccountFunctions, TheUsualCalendarContinuesAfterAComeback) {
  TryCall("updateAfterLogin");
  Write(PlayerDataKey::attendance, PlayerAttendance{.attendanceId = 2, .dayIndex = 20});
  Wait(15 * 24 * 3600);
  for (int day = 0; day < 9; ++day, WaitForMidnight()) {
    TryCall("updateAfterLogin");
    const auto attendance = Read<PlayerAttendance>("attendance");
    EXPECT_EQ(attendance.attendanceId, day < 7 ? 3 : 2) << day;
    EXPECT_EQ(attendance.dayIndex, day < 7 ? day : day + 13) << day;
    EXPECT_TRUE(TryCall("requestAttendance",
                        MakeParameters("dayIdx", attendance.dayIndex,
                                       "\"attendanceId\":" + std::to_string(attendance.attendanceId) + ",")));
  }
}

TEST_F(AccountFunctions, RepairsTimesAfterAClockError) {
  constexpr int kDay = 24 * 3600;
  const auto play = [&] {
    TryCall("updateAfterLogin");
    std::string seen;
    for (const char* check :
         {"checkQuestDaily", "checkQuestWeekly", "checkQuestLargeAdBox", "checkSevenDaysMission"})
      seen += WriteJsonText(Call(check));
    TryCall("requestAttendance", R"({"attendanceId":1,"dayIdx":0})");
    TryCall("buyAdCoins", R"({"index":0})");
    return seen + ReadAllData();
  };
  Wait(3'650 * kDay);
  play();
  Wait(-3'650 * kDay);
  const std::string seen = std::regex_replace(play(), std::regex("AcquiredAt[^,]*"), "");
  const std::regex time("[0-9]{10}");
  for (std::sregex_iterator at(seen.begin(), seen.end(), time), end; at != end; ++at)
    EXPECT_LT(std::stoll(at->str()), now + 15 * kDay) << seen.substr(at->position() - 60, 80);
}

TEST_F(AccountFunctions, AnAccountCanBeResetOrDeleted) {
  GrantReward(RewardType::Coin, 5'000);
  ASSERT_TRUE(TryCall("reset"));
  EXPECT_EQ(Balance("CO"), 1'000);
  ASSERT_TRUE(TryCall("delete"));
  EXPECT_EQ(
      services.Handle({"/account/GetPlayerCombinedInfo", ticket, "{}"}, now).body.find("\"errorCode\":0"),
      std::string::npos)
      << "the session should end with the account";
  EXPECT_TRUE(SignIn("one").NewlyCreated);
}

TEST_F(AccountFunctions, AClanMemberCannotDeleteTheAccount) {
  GrantReward(RewardType::Coin, 50'000);
  Call("createClan", R"({"name":"Larks"})");
  EXPECT_FALSE(TryCall("delete"));
  EXPECT_FALSE(SignIn("one").NewlyCreated);
}

TEST_F(AccountFunctions, ProgressIsNotTakenFromClients) {
  EXPECT_TRUE(TryCall("addGameProgress", R"({"reqProgressType":"NicknameChanged","reqCount":1})"));
  EXPECT_FALSE(TryCall("addGameProgress", R"({"reqProgressType":"WinCount","reqCount":1000})"));
  EXPECT_EQ(Read<PlayerGameProgress>("gameProgress").GetProgressValue(ProgressType::NicknameChanged), 0);
}

TEST_F(AccountFunctions, AMailGrantsItsRewardsOnce) {
  ReceiveMail();
  const std::string one = R"({"type":"Single","mailId":"gift"})";
  ASSERT_TRUE(TryCall("readInbox", one));
  EXPECT_EQ(reply.Get<std::vector<AddedResult>>("addedResults").at(0).diamond, 50);
  EXPECT_EQ(Balance("DI"), 150);
  EXPECT_FALSE(TryCall("readInbox", one));
  EXPECT_EQ(GetErrorDetails(), "already read");
  EXPECT_FALSE(TryCall("readInbox", R"({"type":"Single","mailId":"none"})"));
  EXPECT_TRUE(TryCall("readInbox", R"({"type":"All","mailId":""})"));
  EXPECT_EQ(Balance("DI"), 150);

  Wait(24 * 3600);
  TryCall("updateInbox");
  const auto inbox = reply.Get<Inbox>("inbox");
  EXPECT_TRUE(inbox.read.empty());
  ASSERT_EQ(inbox.deleted.size(), 1U);
  EXPECT_EQ(inbox.deleted[0].id, "gift");
  Wait(24 * 3600);
  TryCall("updateInbox");
  EXPECT_TRUE(reply.Get<Inbox>("inbox").deleted.at(0).rewards.empty())
      << "the rewards of deleted mails should be removed, because they only make replies larger";
}

/// The clock runs 400 days ahead for a moment, and the game requests everything that seems due. After the
/// correction, the mail must be there again, and no stored time may be far in the future.
TEST_F(AccountFunctions, RestoresMailAfterAClockError) {
  ReceiveMail();
  Write("player", PlayerData_Player{.battle_trophy = 3'000});  // some offers require trophies
  TryCall("check");
  const std::int64_t today = now;
  Wait(400 * 24 * 3600);
  for (const char* function :
       {"updateInbox", "checkDailyDeal", "checkLegendDeal", "checkFreeDiamondDeal", "checkEmoticonDeal",
        "updateHotDeal", "checkSpecialDeal", "checkQuestDaily", "checkQuestWeekly", "renewTickets"})
    EXPECT_TRUE(TryCall(function)) << function << GetErrorDetails();
  EXPECT_TRUE(Read<Inbox>("inbox").unread.empty());
  Wait(today + 20 - now);
  EXPECT_TRUE(TryCall("checkSpecialDeal"));
  const auto extra = reply.Get<PlayerData_SpecialDeal>("specialDeal").extraDeals;
  EXPECT_TRUE(extra.size() == 1 && extra[0].expiredAt < now + 2 * 86'400);
  TryCall("updateInbox");
  ASSERT_EQ(reply.Get<Inbox>("inbox").unread.size(), 1u);
  EXPECT_TRUE(TryCall("readInbox", R"({"type":"All","mailId":""})"));
  EXPECT_EQ(Balance("DI"), 150);
  const std::string everything = ReadAllData();
  const std::regex time(R"(\b1[0-9]{9}\b)");
  for (std::sregex_iterator found(everything.begin(), everything.end(), time), end; found != end; ++found)
    EXPECT_LT(std::stoll(found->str()), now + 30 * 86'400) << everything.substr(
        static_cast<std::size_t>(std::max<std::ptrdiff_t>(found->position() - 200, 0)), 230);
}

TEST_F(AccountFunctions, AnExpiredMailGrantsNothing) {
  ReceiveMail();
  Wait(8 * 24 * 3600);
  EXPECT_TRUE(TryCall("readInbox", R"({"type":"All","mailId":""})"));
  EXPECT_EQ(Balance("DI"), 100);
}

}  // namespace
}  // namespace Viza
