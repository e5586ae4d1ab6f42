#include "core/components/activation_developer_mode.h"
#include "core/components/disable_button.h"
#include "core/components/skill_data_container.h"
#include "core/components/world_text.h"
#include "core/images/picture_names.h"
#include "core/popups/toast_message.h"
#include "rules/global_common.h"
#include "texts/texts.h"
#include "worlds/one_world.h"

namespace Viza {
namespace {

class SmallComponents : public OneWorld {};

TEST_F(SmallComponents, NumbersAreShortAndNeverRoundedUp) {
  const std::pair<std::int64_t, std::string_view> cases[] = {{0, "0"},
                                                             {999, "999"},
                                                             {1'999, "1K"},
                                                             {999'999, "999K"},
                                                             {1'000'000, "1.0M"},
                                                             {1'299'999, "1.2M"},
                                                             {999'999'999, "999.9M"},
                                                             {2'050'000'000, "2.0B"},
                                                             {7'770'000'000'000, "7.7T"}};
  for (const auto& [number, text] : cases) EXPECT_EQ(ShortNumber(number), text);
}

TEST_F(SmallComponents, DevelopersSeeMoreOutsideProduction) {
  const SceneObject& hidden = NewObject("for developers").Add<ActivationDeveloperMode>().Object();
  EXPECT_FALSE(hidden.OwnActive());
  for (const auto& [isProduction, isOn] :
       {std::pair(true, true), std::pair(false, true), std::pair(false, false)}) {
    GlobalCommon::production = isProduction;
    GlobalCommon::SetDeveloperMode(isOn);
    EXPECT_EQ(hidden.OwnActive(), isOn && !isProduction);
  }
}

TEST_F(SmallComponents, EveryEmoticonHasItsPicture) {
  for (const auto& kind : kValues<Emoticon::Types>)
    EXPECT_FALSE(Sprite(PictureNames::Emoticon(kind.value)).IsMissing()) << kind.name;
}

TEST_F(SmallComponents, KingsHaveTheirSkills) {
  SkillDataContainer::SetOrigin({"SkillDataContainer"});
  const SkillDataContainer& skills = *SkillDataContainer::instance();
  for (const KingTowerType king : {KingTowerType::Iron, KingTowerType::Frozen, KingTowerType::Soul}) {
    ASSERT_FALSE(skills.SkillsOf(king).empty());
    for (const VimoSkill skill : skills.SkillsOf(king))
      EXPECT_FALSE(Sprite(skills.SkillDictionary().at(skill).SkillSprite).IsMissing());
  }
  EXPECT_TRUE(skills.SkillsOf(KingTowerType::None).empty());
}

TEST_F(SmallComponents, AToastTellsWhatItKnows) {
  ToastMessage::SetOrigin({"ToastMessage"});
  ToastMessage& toast = *ToastMessage::instance();
  const Label& label = *toast.Object().GetBelow<Label>();
  const Animator& animator = *toast.Object().GetBelow<Animator>();
  toast.ShowMessage(3);
  Frames();
  EXPECT_EQ(label.text, "");
  EXPECT_EQ(animator.CurrentState(), "Hidden");
  toast.ShowMessage(ToastMessage::TextOf(ClanErrorCode::Banned));
  Frames();
  EXPECT_EQ(label.text, Texts::clanError_banned());
  EXPECT_EQ(animator.CurrentState(), "Shown");
  toast.ShowMessage(0);
  EXPECT_EQ(label.text, Texts::alertPopupFailedWithUnknown());
}

TEST_F(SmallComponents, AButtonMayOnlyLookDisabled) {
  AddTemplate("Paste", R"x(
    <Canvas><Object component="DisableButton" enabled-sprite="button/gold" disabled-sprite="button/disabled"/></Canvas>)x");
  auto& button = *Instantiate("Paste").GetBelow<DisableButton>();
  int taps = 0;
  button.onClick.Add(&button, [&] { ++taps; });
  button.SetAbleState(false);
  EXPECT_EQ(button.sprite.Name(), "button/disabled");
  button.Click();
  EXPECT_EQ(taps, 1);
}

}  // namespace
}  // namespace Viza
