#include "texts/texts.h"
#include "rules/towers/viza_type.h"

#include "fixtures/one_world.h"
#include "rules/player_types.h"
#include "rules/quests/quest_kinds.h"
#include "rules/rewards/advertisement_types.h"
#include "rules/rewards/chest_types.h"
#include "rules/time_helper.h"
#include "rules/title_data.h"
#include "texts/localization_manager.h"

namespace Viza {
namespace {

class TextsTest : public OneWorld {};

TEST_F(TextsTest, EachWorldHasItsLanguage) {
  EXPECT_FALSE(Texts::IsTableSelected());
  Texts::SelectTable(static_cast<VimoLanguage>(99));
  EXPECT_TRUE(Texts::IsTableSelected());
  EXPECT_EQ(Texts::Get(TextKey{}), kEnglishTexts[0]);
  World other;
  const World::Scope scope(other);
  EXPECT_FALSE(Texts::IsTableSelected());
}

TEST_F(TextsTest, AliasesAndListsReturnTheirTexts) {
  EXPECT_EQ(Texts::popupProfileLeagueStatBestTrophy(), "Best Trophy");
  EXPECT_EQ(Texts::season_end_title(), Texts::leaderboardSeasonEnd());
  EXPECT_EQ(Texts::chestTypeCard(), Texts::Get(TextKey::ChestType_Card));
  EXPECT_EQ(Texts::loadingHints()[0](), Texts::Get(TextKey::loadingHints1));
  EXPECT_EQ(Texts::loadingHints()[17](), Texts::Get(TextKey::loadingHints18));
  EXPECT_EQ(Texts::DailyQuestSaying()[2](), Texts::dailyQuestSaying3());
  EXPECT_EQ(Texts::DailyShopSaying()[1](), Texts::dailyShopSaying2());
  EXPECT_EQ(Texts::GetTutorialText(TutoTextKey::tutorialTexts_1_20), Texts::Get(TextKey::tutorialTexts_1_20));
  EXPECT_EQ(Texts::GetTutorialText(TutoTextKey::tutorialTexts_1_280),
            Texts::Get(TextKey::tutorialTexts_1_280));
}

TEST_F(TextsTest, NewChestsAreNamedByTheContent) {
  TitleData::instance().Deserialize(
      {{"garage", R"({"chestItems": [{"id": "christmas", "name": "Christmas Chest",
      "titles": [{"language": "German", "value": "Weihnachtstruhe"}]}]})"}});
  for (const auto& [language, name] : {std::pair(VimoLanguage::German, "Weihnachtstruhe"),
                                       std::pair(VimoLanguage::French, "Christmas Chest")}) {
    LocalizationManager::playerLanguage.Get() = language;
    for (const char* nameOrId : {"christmas", "Christmas Chest"}) {
      EXPECT_EQ(Texts::GetChestName(nameOrId), name);
      EXPECT_EQ(Texts::GetShortChestName(nameOrId), name);
    }
  }
}

TEST_F(TextsTest, ValuesOfEnumerationsHaveTexts) {
  EXPECT_EQ(Texts::GetChestName(ChestType::Common), Texts::Get(TextKey::ChestType_Common));
  EXPECT_EQ(Texts::GetChestName("king's death"), Texts::GetChestName(ChestType::KingsDeath));
  EXPECT_EQ(Texts::GetChestName(""), Texts::Get(TextKey::ChestType_Common));
  EXPECT_EQ(Texts::GetShortChestName(ShortChestType::Common), Texts::Get(TextKey::ShortChestType_Common));
  EXPECT_EQ(Texts::GetVizaInfo(VizaType::Fire).fullName, Texts::Get(TextKey::VizaType_Fire_fullName));
  EXPECT_EQ(Texts::GetVizaInfo(VizaType::Wind).desc, Texts::Get(TextKey::VizaType_Wind_desc));
  EXPECT_EQ(Texts::bossDescs[BossType::Matrix].type, Texts::Get(TextKey::BossType_Matrix_type));
  EXPECT_EQ(Texts::skillInfos[VimoSkill::FrostNova].skillName,
            Texts::Get(TextKey::ZERiror_FrostNova_skillName));
  EXPECT_EQ(Texts::kingInfos[KingTowerType::Soul].name, Texts::Get(TextKey::KingTowerType_Soul_name));
  EXPECT_EQ(Texts::questTypeToStringMap[QuestType::MirrorPlayed],
            Texts::Get(TextKey::QuestType_MirrorPlayed));
  EXPECT_EQ(Texts::gimmickTypes[Gimmick::Types::SteelBlock], Texts::Get(TextKey::Types_SteelBlock));

  // Contains() returns true if the value's text is empty, but false if the value has no text. For towers
  // without a text, GetVizaInfo() returns a placeholder.
  EXPECT_TRUE(Texts::chestNames.Contains(ChestType::None));
  EXPECT_FALSE(Texts::bossDescs.Contains(BossType::Healer));
  for (const VizaType type : {VizaType::None, VizaType::UnknownCommon, VizaType::ENDOFDICES}) {
    EXPECT_EQ(Texts::GetVizaInfo(type).name, "타워");
    EXPECT_EQ(Texts::GetVizaInfo(type).desc, "-");
  }
  EXPECT_EQ(Texts::GetConditionalName("fire.3"), Texts::Get(TextKey::VizaType_Fire_name));
  EXPECT_EQ(Texts::GetConditionalName("Fire"), "");
}

TEST_F(TextsTest, FormatsNumbersRaritiesAndRanks) {
  const std::pair<std::string, std::string_view> cases[] = {
      {Texts::GetSizeTagged("x", 1.4f), "<size=140%>x</size>"},
      {Texts::GetSizeTagged("x", 0.999f), "<size=99%>x</size>"},
      {Texts::GetCommonInt(-1234567), "-1,234,567"},
      {Texts::GetCommonInt(1234, true), "1<size=70%>,<size=100%>234"},
      {Texts::ToRoman(3999), "MMMCMXCIX"},
      {Texts::ToRoman(1994), "MCMXCIV"},
      {Texts::ToRoman(4000), ""},
      {Texts::ToRoman(0), ""},
      {Texts::SplitCamelCase("QueensLegacy"), "Queens Legacy"},
      {Texts::SplitCamelCase("CoopHPBonus"), "Coop HP Bonus"},
      {Texts::RemoveLineFeed("Battle\nMode"), "Battle Mode"},
      {Texts::RemoveLineFeed("대전\n모드"), "대전 모드"},
      {Texts::RemoveLineFeed("一緒に\nプレイ"), "一緒にプレイ"},
      {Texts::GetRarityTower(Rarity::Epic), "Epic Tower"},
      {Texts::GetRarityTower(Rarity::None), ""},
      {Texts::GetColorTagged(Rarity::Legend), "Legend"},
      {Texts::GetColorTagged(Rarity::Epic), "<color=#E9A7EA>Epic</color>"},
      {Texts::GetColorTaggedAlt(Rarity::Legend, "x"), "<color=#FFC000>x</color>"},
      {Texts::GetOridinalRank(0), "-"},
      {Texts::GetOridinalRank(3), "Rank 3rd"},
      {Texts::GetOridinalRank(12), "Rank 12th"},
      {Texts::GetOridinalRank(22), "Rank 22nd"},
      {Texts::GetOridinalRank(111), "Rank 111th"},
      {Texts::GetTierPackageName(5), "Tier 5 Package"},
      {Texts::GetSpecialPackageName(2), "Special Package II"},
      {Texts::GetGameModeString(GameMode::Random), "Random"},
      {Texts::GetAdBuffDesc(AdBuffTypes::BattleTrophyBonus, 0.3f), "Trophy +30%"},
      {Texts::GetAdProductTitle(AdProductTypes::Ruby), "Ruby"},
      {Texts::GetAdProductTitle(static_cast<AdProductTypes>(9)), "9"},
  };
  for (const auto& [text, expected] : cases) EXPECT_EQ(text, expected);

  EXPECT_EQ(Texts::GetDiamondItemName(200), Texts::diaHandful());
  EXPECT_EQ(Texts::GetDiamondItemName(201), Texts::diamondText());
  EXPECT_EQ(Texts::GetNormalTowerSkillTitle(NormalTowerSkillType::RapidGrowth),
            Texts::Get(TextKey::towerSkill_rapidGrowth_title));
  EXPECT_EQ(Texts::GetNormalTowerSkillTitle(NormalTowerSkillType::NanoMagnet),
            Texts::Get(TextKey::towerSkill_nanoMagnet_title));
  EXPECT_EQ(Texts::GetNormalTowerSkillDesc(NormalTowerSkillType::None), "");
  for (const auto& [roleId, role] : {std::pair{"co_admins", Texts::clanRole_co_admins()},
                                     {"Co_admins", Texts::clanRole_members()},
                                     {"", Texts::clanRole_members()},
                                     {"0", Texts::clanRole_admins()},
                                     {"0x", Texts::clanRole_members()}})
    EXPECT_EQ(Texts::GetClanRole(std::string_view(roleId)), role) << roleId;
}

TEST_F(TextsTest, FormatsListsOfRarities) {
  using enum Rarity;
  const std::array three{Rare, Epic, Legend};
  EXPECT_EQ(Texts::GetRarityRichText(three),
            "<color=#00B9FA>Rare</color>, <color=#DF1DFF>Epic</color>, <color=#FFC000>Legend</color>");
  std::string first, last;
  Texts::GetRarityRichTextAlt(three, first, last, 1);
  EXPECT_EQ(first,
            "<size=100%><color=#00B9FA>Rare</color></size>, "
            "<size=100%><color=#DF1DFF>Epic</color></size>");
  EXPECT_EQ(last, "<size=100%><color=#FFC000>Legend</color></size>");
  Texts::GetRarityRichTextAlt(std::array{Epic, Epic}, first, last, 1);
  EXPECT_EQ(first, "");
  EXPECT_EQ(last, "<size=100%><color=#DF1DFF>Epic</color></size>");
}

TEST_F(TextsTest, FormatsTimes) {
  const std::int32_t now = TimeHelper::NowTimestamp();
  const std::pair<std::string, std::string_view> cases[] = {
      {Texts::GetTimeLeft(-1), "<size=100%>--<size=80%>sec"},
      {Texts::GetTimeLeft(59), "<size=100%>59<size=80%>sec"},
      {Texts::GetTimeLeft(90061),
       "<size=100%>25<size=80%>h <size=100%>01<size=80%>min <size=100%>01<size=80%>sec"},
      {Texts::GetEndsInText(now + 7200), "<size=80%>Ends in:<size=100%> 2 h"},
      {Texts::GetEndedAtString(now), "0 seconds ago"},
      {Texts::GetEndedAtString(now + 5), "-5 seconds ago"},
      {Texts::GetEndedAtString(now - 3599), "59 minutes ago"},
      {Texts::GetEndedAtString(now - 86400), "1 days ago"},
  };
  for (const auto& [text, expected] : cases) EXPECT_EQ(text, expected);
}

}  // namespace
}  // namespace Viza
