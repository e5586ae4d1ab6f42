#include "core/components/disable_button.h"
#include "core/components/skill_data_container.h"
#include "core/components/sprite_number.h"
#include "core/images/picture_names.h"
#include "core/objects/engine_extensions.h"
#include "core/popups/toast_message.h"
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

TEST_F(SmallComponents, ANumberTakesTheDigitsItNeeds) {
  std::string digits;
  for (int i = 0; i < 9; ++i) digits += "<SpriteRenderer ref='digits'/>";
  AddTemplate("Number",
              "<Object component='SpriteNumber' enable-auto-sizing='true' total-width='1.2' char-width='0.2'"
              " max-scale='1.5'><Object ref='digitsParent'>" +
                  digits + "</Object></Object>");
  SceneObject& object = Instantiate("Number");
  SpriteNumber& number = *object.Get<SpriteNumber>();
  std::vector<SpriteRenderer*> renderers;
  object.GetAllBelow(renderers);
  const auto shown = [&] {
    std::string names;
    for (const auto* renderer : renderers)
      if (renderer->Enabled()) names += renderer->sprite.Name().substr(6) + " ";
    return names;
  };
  number.SetNumber(1'234'567);
  EXPECT_EQ(shown(), "1 dot 2 m ");
  EXPECT_FLOAT_EQ(object.Child(0)->scale.x, 1.5f);
  number.SetNumber(-5);
  EXPECT_EQ(shown(), "0 5 ");
  number.totalWidth = 0.6f;
  number.SetNumber(7);
  EXPECT_FLOAT_EQ(object.Child(0)->scale.x, 1);  // as for three digits
  EXPECT_FLOAT_EQ(object.Child(0)->LocalPosition().x, 0.8f);

  number.alpha = 0.5f;
  Frames();
  EXPECT_EQ(number.GetColor().a, 0.5f);
}

TEST_F(SmallComponents, EveryEmoticonHasItsPicture) {
  for (const auto& kind : kValues<Emoticon::Types>)
    EXPECT_FALSE(Sprite(PictureNames::Emoticon(kind.value)).IsMissing()) << kind.name;
}

TEST_F(SmallComponents, KingsHaveTheirSkills) {
  SkillDataContainer::SetOrigin({"SkillDataContainer"});
  const SkillDataContainer& skills = *SkillDataContainer::instance();
  for (const KingTowerType king : {KingTowerType::Iron, KingTowerType::Frozen, KingTowerType::Soul}) {
    ASSERT_TRUE(skills.GetKingTowerSkill(king));
    for (const VimoSkill skill : *skills.GetKingTowerSkill(king))
      EXPECT_FALSE(Sprite(skills.SkillDictionary().at(skill).SkillSprite).IsMissing());
  }
  EXPECT_EQ(skills.GetKingTowerSkill(KingTowerType::None), nullptr);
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

TEST_F(SmallComponents, AnEdgeMovesAlone) {
  Rect rect{.anchorMin = {0, 0}, .anchorMax = {1, 1}, .pivot = {0.25f, 0.5f}};
  InterfaceRectExtensions::SetLeft(rect, 30);
  InterfaceRectExtensions::SetRight(rect, 50);
  EXPECT_EQ(rect.SizeIn({1000, 10}).x, 920);
  EXPECT_EQ(rect.PivotIn({1000, 10}).x, 30 + 920 / 4);
}

}  // namespace
}  // namespace Viza
