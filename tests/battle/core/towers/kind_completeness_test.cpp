#include <fstream>

#include "battle/core/towers/normal_tower_base.h"
#include "core/images/picture_names.h"
#include "engine/draw/sprite.h"
#include "fixtures/one_world.h"
#include "rules/title_data.h"
#include "rules/towers/additional_type.h"
#include "rules/towers/tower_helper.h"
#include "rules/towers/viza_type.h"
#include "rules/towers/viza_type_extensions.h"
#include "texts/enum_texts.h"
#include "texts/towers.h"

namespace Viza {
namespace {

class KindCompletenessTest : public OneWorld {
 protected:
  KindCompletenessTest() {
    std::ifstream constants(ASSETS_SOURCE "/content/titledata/constants.json");
    TitleData::instance().Deserialize(
        {{std::string(TitleDataKey::Constants), {std::istreambuf_iterator<char>(constants), {}}}});
  }
};

/// Reports what a kind of tower lacks, such as its class, a text or a picture. To add a kind, begin with a
/// value of VizaType and its row in src/rules/towers/tower_kind.cpp.
TEST_F(KindCompletenessTest, EachKindHasItsClassTextsAndPictures) {
  for (const auto& [type, name] : kValues<VizaType>) {
    if (VizaTypeExtensions::InvalidTypes(type)) continue;
    EXPECT_TRUE(TowerFactory::Contains(type)) << name << " lacks a class in src/battle/core/towers/kinds/";
    EXPECT_TRUE(Texts::vizaInfos.Contains(type))
        << name << " lacks its names and description in src/texts/keys/values.inc and src/texts/tables/";
    EXPECT_TRUE(Sprite::Exists(PictureNames::TowerCard(type)))
        << name << " lacks an emblem in assets/pictures/towers.py";
    EXPECT_TRUE(TowerHelper::IsDealess(type) || TitleData::instance().constants().GetDPS(type, 1, 1) > 0)
        << name
        << " lacks its damage per second in assets/content/titledata/constants.json: dps, see TitleDataDPS";
    const auto tower = NormalTowerBase::Make(type);
    for (const TowerSkill& skill : tower ? tower->TowerSkills() : std::vector<TowerSkill>()) {
      EXPECT_FALSE(Texts::GetNormalTowerSkillTitle(skill.type).empty())
          << NameOf(skill.type) << " lacks its texts: see SkillText in src/texts/towers.cpp";
      EXPECT_TRUE(Sprite::Exists(PictureNames::InFolder("skill", skill.type)))
          << NameOf(skill.type) << " lacks a picture in assets/pictures/stats.py, SKILLS";
    }
  }
}

/// Each AdditionalType needs a text and a picture, which panels show with the value.
TEST_F(KindCompletenessTest, EachStatHasItsTextAndPicture) {
  for (const auto& [type, name] : kValues<AdditionalType>) {
    if (type == AdditionalType::None) continue;
    EXPECT_FALSE(Texts::vizaInfoAdditionals[type].empty())
        << name << " lacks its text in src/texts/keys/values.inc and src/texts/tables/";
    EXPECT_TRUE(Sprite::Exists(PictureNames::InFolder("stat", type)))
        << name << " lacks a picture in assets/pictures/stats.py, VALUES";
  }
}

/// These multipliers belong to skills that increase the damage, so they must be above 1.
TEST_F(KindCompletenessTest, DamageMultipliersAreAboveOne) {
  EXPECT_GT(TitleData::instance().constants().towers.railgun.nsscf, 1);
  EXPECT_GT(TitleData::instance().constants().towers.landmine.nssdf, 1);
  EXPECT_GT(TitleData::instance().constants().towers.landmine.nssbdf, 1);
}

}  // namespace
}  // namespace Viza
