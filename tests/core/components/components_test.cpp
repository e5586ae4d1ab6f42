#include "core/components/activation_developer_mode.h"
#include "core/components/adjust_camera.h"
#include "core/components/conditional_aspect.h"
#include "core/components/disable_button.h"
#include "core/components/scroll_detector.h"
#include "core/components/skill_data_container.h"
#include "core/components/text_updater.h"
#include "core/components/utility_components.h"
#include "core/components/world_number.h"
#include "core/images/picture_names.h"
#include "core/objects/engine_extensions.h"
#include "core/popups/toast_message.h"
#include "engine/ui/input.h"
#include "fixtures/one_world.h"
#include "rules/global_common.h"
#include "rules/rewards/emoticon_types.h"
#include "texts/clans.h"
#include "texts/failures.h"

namespace Viza {
namespace {

class SmallComponents : public OneWorld {};

TEST_F(SmallComponents, LargeNumbersAreShortenedAndRoundedDown) {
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

TEST_F(SmallComponents, DeveloperObjectsAreHiddenInProduction) {
  const SceneObject& hidden = NewObject("for developers").Add<ActivationDeveloperMode>().Object();
  EXPECT_FALSE(hidden.IsSelfActive());
  for (const auto& [isProduction, isOn] :
       {std::pair(true, true), std::pair(false, true), std::pair(false, false)}) {
    GlobalCommon::production = isProduction;
    GlobalCommon::SetDeveloperMode(isOn);
    EXPECT_EQ(hidden.IsSelfActive(), isOn && !isProduction);
  }
}

class Source : public Component, public ITextUpdaterSource {
 public:
  std::string GetTextForTextUpdater(std::string_view name) override { return "<" + std::string(name) + ">"; }
  std::optional<Number> GetNumberForTextUpdater(std::string_view name) override {
    return name == "SP" ? std::optional(Number{12345, true}) : std::nullopt;
  }
};

TEST_F(SmallComponents, LabelsUpdateOnlyWhenTheirSourceChanges) {
  AddTemplate("Updater", "<Object component='TextUpdater' text-name='SP'><Label ref='text'/></Object>");
  SceneObject& object = Instantiate("Updater");
  TextUpdater& updater = *object.Get<TextUpdater>();
  Label& label = *object.GetHereOrBelow<Label>();
  updater.SetTextUpdaterSource(&object.Add<Source>());
  RunFrames();
  EXPECT_EQ(label.text, "12,345");
  label.text = "changed";
  RunFrames();
  EXPECT_EQ(label.text, "changed");
  updater.textName = "Name";
  RunFrames();
  EXPECT_EQ(label.text, "<Name>");
}

TEST_F(SmallComponents, TheCameraSeesMoreInANarrowWindow) {
  const Vec2 before = ScreenSize();
  SceneObject& object = NewObject("Camera");
  Camera& camera = object.Add<Camera>();
  camera.size = 4.5f;
  object.Add<AdjustCamera>().additionalOrthoSize = 1;
  const std::pair<Vec2, float> cases[] = {
      {{1080, 2400}, 6.25f}, {{1080, 4000}, 1.3333334f * 5}, {{1440, 2560}, 4.5f}, {{1536, 2048}, 4.5f}};
  for (const auto& [screen, size] : cases) {
    SetScreenSize(screen);
    RunFrames();
    EXPECT_FLOAT_EQ(camera.size, size + 1) << screen.x;
  }
  SetScreenSize(before);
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

TEST_F(SmallComponents, ToastsAppearOnlyIfThereIsAText) {
  ToastMessage::SetOrigin({"ToastMessage"});
  ToastMessage& toast = *ToastMessage::instance();
  const Label& label = *toast.Object().GetHereOrBelow<Label>();
  const Animator& animator = *toast.Object().GetHereOrBelow<Animator>();
  toast.ShowMessage(3);
  RunFrames();
  EXPECT_EQ(label.text, "");
  EXPECT_EQ(animator.CurrentState(), "Hidden");
  toast.ShowMessage(ToastMessage::TextOf(ClanErrorCode::Banned));
  RunFrames();
  EXPECT_EQ(label.text, Texts::clanError_banned());
  EXPECT_EQ(animator.CurrentState(), "Shown");
  toast.ShowMessage(0);
  EXPECT_EQ(label.text, Texts::alertPopupFailedWithUnknown());
}

TEST_F(SmallComponents, ScrollViewsReportTheEndOfScrolling) {
  AddTemplate("List", R"x(
    <Canvas><ScrollView size="100 100"><Add component="ScrollDetector"/><Object anchor="fill-top" size="0 2000"/></ScrollView></Canvas>)x");
  SceneObject& list = *Instantiate("List").Child(0);
  int callCount = 0;
  const Vec2 middle = ScreenSize() * 0.5f;
  NextInput().MouseDown(middle), RunFrames();
  for (int i = 1; i <= 5; ++i)
    NextInput().MouseMove(middle + Vec2{0, 30.0f * static_cast<float>(i)}), RunFrames();
  NextInput().MouseUp(middle + Vec2{0, 150}), RunFrames();
  list.Get<ScrollDetector>()->StartDetect([&](Vec2) { ++callCount; });
  RunFrames(3);
  EXPECT_EQ(callCount, 0);
  RunFrames(200);
  EXPECT_EQ(callCount, 1);
}

TEST_F(SmallComponents, DisablingATintRestoresTheColours) {
  AddTemplate("Tinted",
              "<Object component='AllSpriteRenderers'><SpriteRenderer ref='spriteRenderers' "
              "colour='#FF0000'/></Object>");
  SceneObject& object = Instantiate("Tinted");
  auto& all = *object.Get<AllSpriteRenderers>();
  const auto& renderer = *object.GetHereOrBelow<SpriteRenderer>();
  all.color = kBlack;
  RunFrames();
  EXPECT_EQ(renderer.colour, kBlack);
  all.SetEnabled(false);
  EXPECT_EQ(renderer.colour, Colour::FromBytes(255, 0, 0));
}

TEST_F(SmallComponents, ContentIsScaledWithinItsLimits) {
  SceneObject& object = NewObject("Content");
  auto& scaler = object.Add<ParentScaler>();
  scaler.contentHeight = 100;
  scaler.minScale = 0.5f;
  scaler.maxScale = 2;
  for (const auto& [height, scale] : {std::pair(10.0f, 0.5f), {150.0f, 1.5f}, {900.0f, 2.0f}}) {
    object.SetSize({100, height});
    RunFrames();
    EXPECT_EQ(object.scale.x, scale);
  }
}

TEST_F(SmallComponents, AspectModeDependsOnTheRectangle) {
  AddTemplate("Banner", R"x(
    <Object component="ConditionalAspect" aspect-mode-below-ratio="FitInParent" aspect-mode-above-ratio="EnvelopeParent">
      <Image ref="rect"><Add component="AspectRatioFitter" ref="aspectRatioFitter"/></Image>
    </Object>)x");
  SceneObject& banner = *Instantiate("Banner").Child(0);
  const auto getAspectModeAt = [&](Vec2 size) {
    banner.SetSize(size);
    RunFrames();
    return banner.Get<AspectRatioFitter>()->aspectMode;
  };
  EXPECT_EQ(getAspectModeAt({400, 400}), AspectMode::EnvelopeParent);
  EXPECT_EQ(getAspectModeAt({300, 400}), AspectMode::FitInParent);
  EXPECT_EQ(getAspectModeAt({300, 0}), AspectMode::EnvelopeParent);
}

TEST_F(SmallComponents, ButtonsThatLookDisabledCanBeClicked) {
  AddTemplate("Paste", R"x(
    <Canvas><Object component="DisableButton" enabled-sprite="button/gold" disabled-sprite="button/disabled"/></Canvas>)x");
  auto& button = *Instantiate("Paste").GetHereOrBelow<DisableButton>();
  int taps = 0;
  button.onClick.Add(&button, [&] { ++taps; });
  button.SetAbleState(false);
  EXPECT_EQ(button.sprite.Name(), "button/disabled");
  button.Click();
  EXPECT_EQ(taps, 1);
}

TEST_F(SmallComponents, RectangleEdgesMoveIndependently) {
  Rect rect{.anchorMin = {0, 0}, .anchorMax = {1, 1}, .pivot = {0.25f, 0.5f}};
  InterfaceRectExtensions::SetLeft(rect, 30);
  InterfaceRectExtensions::SetRight(rect, 50);
  EXPECT_EQ(rect.SizeIn({1000, 10}).x, 920);
  EXPECT_EQ(rect.position.x + 0.25f * 1000, 30 + 920 / 4);  // the position of the pivot
}

}  // namespace
}  // namespace Viza
