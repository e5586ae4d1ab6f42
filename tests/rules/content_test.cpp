#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>
#include <regex>

#include "core/content/version_checker.h"
#include "engine/device/application.h"
#include "engine/json.h"
#include "fixtures/content_copy.h"
#include "fixtures/no_errors.h"
#include "fixtures/one_world.h"
#include "rules/dated_content.h"
#include "rules/ranks/trophy_rule.h"
#include "rules/rewards/reward_type.h"
#include "rules/service_tables.h"
#include "rules/title_data.h"
#include "rules/towers/viza_type.h"
#include "services/served_title_data.h"
#include "services/service_tables.h"
#include "services/services.h"
#include "texts/languages.h"

namespace Viza {
namespace {

/// Returns why the server doesn't start with this content; empty if it does.
std::string FindContentError(const std::filesystem::path& content) {
  try {
    const Services services(
        {.content = content, .generatedContentFolder = ASSETS_BUILT, .logSink = MakeFailOnErrorSink()});
    return "";
  } catch (const std::runtime_error& problem) {
    return problem.what();
  }
}

class ContentTest : public OneWorld {
 protected:
  /// Loads the content's title data into `title`.
  void ReadTitleData() {
    const ServedTitleData served(ASSETS_SOURCE "/content/titledata");
    OrderedMap<std::string, std::string> texts;
    for (const auto& [key, text] : served.GetTexts()) texts[key] = text;
    title.Deserialize(texts);
  }
  /// Returns whether the content has an error, and reports it at the first call.
  static bool ReportContentError() {
    static const std::string s_problem = FindContentError(ASSETS_SOURCE "/content");
    if (!std::exchange(s_isReported, true) && !s_problem.empty()) ADD_FAILURE() << s_problem;
    return !s_problem.empty();
  }

  TitleData& title = TitleData::instance();

 private:
  static inline bool s_isReported = false;
};

TEST_F(ContentTest, ContainsNoErrors) { ReportContentError(); }

TEST_F(ContentTest, SeasonsAndDungeonsRunAtAnyTime) {
  if (ReportContentError()) return;
  ReadTitleData();
  const auto begin = [](const auto& dungeons) {
    return TimeHelper::ToTimestamp(TimeHelper::ToDateTimeIso8601Format(dungeons.front().startDate));
  };
  const int first = std::max({title.season().startTimestamp, begin(title.dungeon().weeklyDungeons),
                              begin(title.dungeon().clanDungeons)});
  constexpr int kYear = 365 * 86'400;
  for (const int now : {first, first + kYear, first + 10 * kYear}) {
    World later({.dataFolder = {}, .virtualUtc = now});
    const World::Scope scope(later);
    BegunContent begun;
    Season season = title.season();
    DatedContent::Update(season, begun, now);
    EXPECT_TRUE(TimeHelper::OngoingUtcNow(season.StartDate(), season.EndDate())) << now;
    Dungeon dungeon = title.dungeon();
    DatedContent::Update(dungeon, begun, now);
    EXPECT_TRUE(dungeon.HasOngoingWeekly()) << now;
    EXPECT_TRUE(dungeon.HasOngoingClan()) << now;
  }
}

/// The server also starts if a language lacks a text, so this test looks for missing ones. Players would see
/// the English text instead.
TEST_F(ContentTest, HasTextsInEveryLanguage) {
  if (ReportContentError()) return;
  ReadTitleData();
  const auto& titles = title.season().titles;
  const auto& pictures = title.notice().imageNotice.titleL10ns;
  ServiceTables::Instance().Read(ASSETS_SOURCE "/content");
  for (const LanguageInfo& info : Languages()) {
    const std::string locale(info.locale);
    for (const auto& [name, mail] : ServiceTables::Instance().mails)
      EXPECT_TRUE(mail.title.Contains(locale) && mail.message.Contains(locale))
          << "mails.json: " << name << ": " << locale;
    EXPECT_EQ(std::ranges::count(titles, info.language, &LocalizedText::language), 1)
        << "season.json: titles: " << NameOf(info.language);
    EXPECT_EQ(std::ranges::count(pictures, info.language), 1)
        << "notice.json: titleL10ns: " << NameOf(info.language)
        << ": expected one entry, and a picture in pictures/remote.py";
  }
}

TEST_F(ContentTest, AllowsTheCurrentGameVersion) {
  std::ifstream versions(ASSETS_SOURCE "/content/version/version_info");
  std::string latest, oldest;
  versions >> latest >> oldest;
  const auto number = [](const std::string& text) { return VersionChecker::Version::FromText(text); };
  EXPECT_GE(number(Application::current->version), number(oldest))
      << oldest << " is the oldest version that may play";
}

TEST_F(ContentTest, CoinsAreCheaperInPacksThanInChests) {
  if (ReportContentError()) return;
  ReadTitleData();
  const Garage& garage = title.garage();
  const Misc_CoinShopCoins& pack = garage.misc.coinShopCoins.front();
  for (const int trophies : {0, 4'000, 8'000})
    for (const QuoriChest& offer : TrophyRule::GetQuoriChests(garage, trophies, 0))
      if (offer.price == PriceType::Diamond)
        EXPECT_LT(offer.chest.coin * pack.diamond, pack.coin * offer.priceAmount)
            << offer.name << " at " << trophies;
}

TEST_F(ContentTest, LogsTheDatesOfDungeons) {
  if (ReportContentError()) return;
  const ContentCopy content(ContentFolderForTestClock());
  content.Edit<Dungeon>(TitleDataKey::Dungeon,
                        [](Dungeon& dungeon) { dungeon.clanDungeons.back().endDate = "2032-10-16T00:00Z"; });
  std::string log;
  Services services({.content = content.folder.path,
                     .logSink = [&](LogLevel, std::string_view line) { log += std::string(line) + "\n"; }});
  services.RunMaintenance(1'697'000'000);  // 11 October 2023
  EXPECT_THAT(log, testing::HasSubstr("Weekly dungeon WKLY002 runs from 2023-10-09T00:00:00+00:00 until "
                                      "2023-10-16T00:00:00+00:00"));
  EXPECT_THAT(log, testing::HasSubstr("Clan dungeon CLAN002 runs from 2023-10-09T00:00:00+00:00 until "
                                      "2032-10-16T00:00:00+00:00"));
}

/// If the content has a mistake, the server must not start, and must report the mistake.
TEST_F(ContentTest, ErrorsPreventTheServerFromStarting) {
  if (ReportContentError()) return;
  const auto edit = []<class Record>(std::string_view key, void (*change)(Record&)) {
    return [=](const ContentCopy& content) { content.Edit<Record>(key, change); };
  };
  constexpr auto kAddChest = +[](Viza::Garage& garage) {
    garage.chestItems.push_back(garage.chestItems[1]);
    garage.chestItems.back().id = "christmas";
    garage.chestItems.back().name = "Christmas Chest";
  };
  const std::pair<std::function<void(const ContentCopy&)>, std::string> cases[] = {
      {edit(
           TitleDataKey::Garage, +[](Viza::Garage& garage) { garage.quoriChestItems[1].priceAmount = 0; }),
       "garage.json: quoriChestItems.1.priceAmount: expected more than 0"},
      {edit(
           TitleDataKey::Garage, +[](Viza::Garage& garage) { garage.tierPackages[0].productId = "dm.none"; }),
       "garage.json: tierPackages.0.productId: expected a product id from ProductsList"},
      {edit(
           TitleDataKey::Gacha, +[](TitleData_Gacha& gacha) { gacha.quorin.probDists[0].p += 0.1f; }),
       "gacha.json: quorin.probDists: expected chances that add up to 1"},
      {edit(
           TitleDataKey::QuestBundle, +[](Viza::QuestBundle& quests) { quests.mainQuests[0].rewardId = 7; }),
       "questBundle.json: mainQuests.0.rewardId: expected the id of a reward"},
      {edit(
           TitleDataKey::Garage,
           +[](Viza::Garage& garage) { garage.quoriChestItems[1].price = PriceType::Free; }),
       "garage.json: quoriChestItems.1.price: expected Coin or Diamond, not Free"},
      {edit(
           TitleDataKey::QuestBundle,
           +[](Viza::QuestBundle& quests) { quests.mainQuests[12].targetValue = 25; }),
       "questBundle.json: mainQuests.12.targetValue: expected at most 18"},
      {edit(
           TitleDataKey::Achievement, +[](Viza::Achievement& all) { all.achievements[7].endValue = 40; }),
       "achievement.json: achievements.7.endValue: expected at most 27"},
      {edit(
           TitleDataKey::Garage,
           +[](Viza::Garage& garage) {
             garage.seasonPackages[0].towers[0].towerType = VizaType::UnknownRare;
           }),
       "garage.json: seasonPackages.0.towers.0.towerType: expected a tower that players can own"},
      {edit(
           TitleDataKey::Garage, +[](Viza::Garage& garage) { garage.trophyRewards[0].amount = 1'000; }),
       "garage.json: trophyRewards.0.amount: expected at most 100 chests"},
      {edit(
           TitleDataKey::Garage,
           +[](Viza::Garage& garage) { garage.trophyRewards[0].type = RewardType::RareChest; }),
       "garage.json: trophyRewards.0.type: expected a currency, chest, tower"},
      {edit(
           TitleDataKey::Notice,
           +[](Viza::Notice& notice) { notice.imageNotice.cloudSprite = "notice_clam"; }),
       "notice.json: imageNotice.cloudSprite"},
      {[](const ContentCopy& content) {
         const std::string file = "services/seven_days_mission.json", text = content.folder.Read(file);
         const std::regex days(R"("type": "Login", "missionCondition1": \d+)");
         content.folder.Write(file,
                              std::regex_replace(text, days, R"("type": "Login", "missionCondition1": 30)",
                                                 std::regex_constants::format_first_only));
       },
       "missionCondition1, missionCondition2: expected a goal that players can reach"},
      {edit(
           TitleDataKey::Season, +[](Viza::Season& season) { season.tiers.push_back(season.tiers[0]); }),
       "season.json: tiers.0.order: expected a unique value"},
      {edit(
           TitleDataKey::Dungeon,
           +[](Viza::Dungeon& dungeon) { dungeon.weeklyDungeons[1].startDate = "May"; }),
       "dungeon.json: weeklyDungeons.1.startDate: expected a date"},
      {edit(
           TitleDataKey::Dungeon,
           +[](Viza::Dungeon& dungeon) { dungeon.weeklyDungeons[0].startDate = "2023-10-2T00:00Z"; }),
       "dungeon.json: weeklyDungeons.0.startDate: expected a date"},
      {edit(
           TitleDataKey::Dungeon, +[](Viza::Dungeon& dungeon) { dungeon.weeklyDungeons[1].id = "XMAS002"; }),
       "dungeon.json: weeklyDungeons: id: expected an id such as WKLY007, not \"XMAS002\""},
      {edit(
           TitleDataKey::Dungeon, +[](Viza::Dungeon& dungeon) { ++dungeon.dungeons[0].finalWave; }),
       "dungeon.json: finalWave of D001: expected"},
      {edit(
           TitleDataKey::Dungeon,
           +[](Viza::Dungeon& dungeon) { dungeon.chapters.push_back({.id = dungeon.chapters[0].id}); }),
       "dungeon.json: chapters.0.id: expected a unique value"},
      {edit(
           TitleDataKey::Dungeon, +[](Viza::Dungeon& dungeon) { dungeon.chapters[0].id.clear(); }),
       "dungeon.json: chapters: id: expected an id such as CHAP7"},
      {edit(
           TitleDataKey::Garage, +[](Viza::Garage& garage) { garage.trophyRewards[0].id.clear(); }),
       "garage.json: trophyRewards.0.id: expected a unique value"},
      {edit(
           TitleDataKey::AttendanceBundle,
           +[](AttendanceBundle& all) { all.attendances[0].id = all.attendances[1].id; }),
       "attendanceBundle.json: attendances.0.id: expected a unique value"},
      {edit(
           TitleDataKey::AttendanceBundle,
           +[](AttendanceBundle& all) {
             all.attendances.push_back(all.attendances[0]);
             all.attendances.back().id = 9;
           }),
       "attendanceBundle.json: attendances.3: expected another calendar with the nextAttendanceId 9"},
      {[](const ContentCopy& content) {
         const std::string file = "services/mails.json";
         auto mails = ReadJson<OrderedMap<std::string, MailTemplate>>(content.folder.Read(file)).value();
         mails["christmas"] = mails["league"];
         content.folder.Write(file, WriteJson(mails));
       },
       "mails.json: christmas: expected one of league, season"},
      {edit(TitleDataKey::Garage, kAddChest), "garage.json: christmas: expected an offer or a reward"},
      {edit(
           TitleDataKey::Garage, +[](Viza::Garage& garage) { garage.chestItems[1].name = "Comon Chest"; }),
       "garage.json: common.name: expected a name that matches the id"},
      {edit(
           TitleDataKey::Garage,
           +[](Viza::Garage& garage) { garage.quoriChestItems.push_back(garage.quoriChestItems[1]); }),
       "garage.json: quoriChestItems: expected at most 5"},
      {edit(
           TitleDataKey::Garage,
           +[](Viza::Garage& garage) { garage.tierPackages.push_back(garage.tierPackages[0]); }),
       "garage.json: tierPackages.0.tier: expected a unique value"},
      {edit(
           TitleDataKey::Garage, +[](Viza::Garage& garage) { garage.supportPackages.resize(2); }),
       "garage.json: supportPackages: expected at most one"},
      {edit(
           TitleDataKey::Leaderboard,
           +[](Viza::Leaderboard& prizes) {
             prizes.group.push_back(prizes.group[0]);
             prizes.group.back().group = "tr99";
           }),
       "leaderboard.json: group tr99: expected default, or a trophy tier"},
      {edit(
           TitleDataKey::Leaderboard,
           +[](Viza::Leaderboard& prizes) {
             prizes.weekly.push_back(prizes.weekly[0]);
             prizes.weekly.back().group = "WKLY009";
           }),
       "leaderboard.json: weekly WKLY009: expected a dungeon"},
      {[](const ContentCopy& content) {
         const std::string file = "titledata/attendanceBundle.json", text = content.folder.Read(file);
         content.folder.Write(file, std::regex_replace(text, std::regex(R"("id":\s*\d+,)"), "",
                                                       std::regex_constants::format_first_only));
       },
       "attendanceBundle.json: attendances.0: id is missing"},
      {[](const ContentCopy& content) {
         const std::string file = "titledata/garage.json", text = content.folder.Read(file);
         const std::regex price(R"(,\s*"price":\s*"\w+")");
         content.folder.Write(file,
                              std::regex_replace(text, price, "", std::regex_constants::format_first_only));
       },
       "garage.json: quoriChestItems.0: price is missing"},
      {[](const ContentCopy& content) {
         content.folder.Write("waves.py", content.folder.Read("waves.py") + "\n");
       },
       "/waves.py isn't used: the waves come from " ASSETS_SOURCE "/content/waves.py"},
      {[](const ContentCopy& content) {
         const std::string file = "services/mails.json", text = content.folder.Read(file);
         content.folder.Write(file, std::regex_replace(text, std::regex(R"("en-US")"), R"("en-UK")",
                                                       std::regex_constants::format_first_only));
       },
       "mails.json: league.title: expected a text for en-US"},
      {[](const ContentCopy& content) { content.folder.Write("version/version_info", "1.0.0\n"); },
       "version/version_info: expected two versions"},
      {[](const ContentCopy& content) {
         std::filesystem::remove_all(content.folder.path / "revision");
         std::filesystem::create_directory(content.folder.path / "revision");
         content.folder.Write("revision/revision_0.9.0", "0\n");
         content.folder.Write("version/version_info", "0.9.0\n0.9.0\n");
       },
       "revision: expected revision_" + Application::current->version}};
  for (const auto& [change, expected] : cases) {
    const ContentCopy content;
    change(content);
    const std::string problem = FindContentError(content.folder.path);
    EXPECT_THAT(problem, testing::HasSubstr(expected));
  }
}

}  // namespace
}  // namespace Viza
