#include "engine/format.h"
#include "fixtures/one_world.h"
#include "rules/time_helper.h"
#include "rules/towers/viza_type.h"
#include "texts/localization_manager.h"
#include "texts/texts.h"
#include "texts/time_texts.h"

namespace Viza {
namespace {

class LanguagesTest : public OneWorld {};

TEST_F(LanguagesTest, FormatsRanksAndFloorsInEachLanguage) {
  struct Case {
    VimoLanguage language;
    std::string_view rank, floor;
  };
  const Case cases[] = {
      {VimoLanguage::None, "Rank 21st", "21th Floor"},
      {VimoLanguage::Korean, "랭크 21위", "21층"},
      {VimoLanguage::English, "Rank 21st", "21st Floor"},
      {VimoLanguage::Simplified, "排名 第21位", "21楼"},
      {VimoLanguage::Traditional, "排名 第21位", "21樓"},
      {VimoLanguage::Japanese, "ランク21位", "21階"},
      {VimoLanguage::German, "Rang 21", "21. Stock"},
      {VimoLanguage::French, "Classement 21ème", "21ème étage"},
      {VimoLanguage::Spanish, "Clasificación 21º", "21º piso"},
      {VimoLanguage::Portuguese, "Classificação 21º", "21º andar"},
      {VimoLanguage::Russian, "№ 21 в рейтинге", "21-й этаж"},
  };
  for (const Case& each : cases) {
    LocalizationManager::SetupTextData(each.language);
    LocalizationManager::playerLanguage.Get() = each.language;
    EXPECT_EQ(Texts::GetOridinalRank(21), each.rank);
    EXPECT_EQ(Format(Texts::dungeonStageFormat(), LocalizationManager::GetOridinal(21)), each.floor);
    EXPECT_EQ(LocalizationManager::GetLanguageText(VimoLanguage::Russian), "Русский");
  }
}

TEST_F(LanguagesTest, TextsChangeWithTheLanguage) {
  const auto hint = Texts::loadingHints()[0];
  const std::string_view english = hint();
  const std::string_view line = Texts::GetTutorialText(TutoTextKey::tutorialTexts_1_10);
  LocalizationManager::SetupTextData(VimoLanguage::Korean);
  EXPECT_NE(hint(), english);
  EXPECT_EQ(Texts::vizaInfos[VizaType::Fusion].desc, "같은 머지 레벨의 어느 타워와도 합칠 수 있다.");
  EXPECT_NE(Texts::GetTutorialText(TutoTextKey::tutorialTexts_1_10), line);
  EXPECT_EQ(TimeHelper::ToString(std::chrono::seconds(330)), "5분 30초");
}

}  // namespace
}  // namespace Viza
