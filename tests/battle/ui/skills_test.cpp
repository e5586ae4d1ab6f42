#include "battle/core/towers/king_tower_base.h"
#include "battle/core/towers/skill_impl.h"
#include "battle/ui/canvas_fixture.h"
#include "battle/ui/chat/chat_bubble.h"
#include "battle/ui/chat/chat_photon_view.h"
#include "battle/ui/skills/passive_activated_receiver.h"
#include "battle/ui/skills/ui_active_skill_button.h"
#include "core/sound/play_sound.h"
#include "core/sound/sound_manager.h"

namespace Viza {
namespace {

TEST_F(CanvasTest, SkillTakesEffectAndThenRecharges) {
  AddTemplate("OneClick", R"(
    <Object component="SoundManager">
      <Add component="ObjectPool" source-template="sound/SoundFx"/>
      <Add component="PressFeedback"/>
      <SoundElement ref="soundElements" name="Button" max-simultaneous-count="1"/>
    </Object>)");
  SoundManager::SetOrigin({"OneClick"});
  SoundManager::CreateInstance();
  StartBattleWithCanvas();
  KingTowerBase& king = *battle->Player.VizaField.KingTower();
  king.OwnSkills.push_back(SkillImpl::CreateSkill(
      {.SkillCategory = SkillCategory::Active, .BaseCoolTime = 20, .BaseDuration = 5}, 1));
  king.InitSkillTimeStamp(battle->GSM->GameTimestamp() - 25'000);
  RunFrames(2);
  std::vector<UIActiveSkillButton*> buttons = FindWidgets<UIActiveSkillButton>();
  std::erase_if(buttons,
                [](const auto* button) { return !button->Object().template GetHereOrBelow<Button>(true); });
  const SceneObject& button = buttons.front()->Object();
  Tap(button);
  EXPECT_TRUE(king.OwnSkills.back()->IsEffecting);
  EXPECT_FALSE(PlaySound("Button")) << "the press should have played the sound already";
  EXPECT_EQ(TextsOf(button), std::vector<std::string>());
  RunFrames(20 * 50);
  EXPECT_TRUE(ShowsText(button, "5"))
      << "of 20 seconds, the effect took five, so five seconds of loading should be left";
  Tap(button);
  EXPECT_FALSE(king.OwnSkills.back()->IsEffecting);
  EXPECT_TRUE(PlaySound("Button")) << "a press must be silent while the skill loads";
  RunFrames(6 * 50);
  EXPECT_EQ(TextsOf(button), std::vector<std::string>());
  std::vector<Image*> images;
  button.CollectHereAndBelow(images);
  for (const Image* image : images)
    EXPECT_NE(image->sprite.Name(), "effect/burst") << "the flash should be over";
}

/// The other client sends messages with missing or invalid values. They must not be shown. A text that is too
/// long is shortened.
TEST_F(CanvasTest, InvalidRemoteMessagesAreNotShown) {
  StartBattleWithCanvas();
  battle->Player.VizaField.KingTower()->OwnSkills.push_back(
      SkillImpl::CreateSkill({.Skill = VimoSkill::DoubleSP, .SkillCategory = SkillCategory::Passive}, 1));
  RunFrames(2);
  auto& passive = GetWidget<PassiveActivatedReceiver>();
  const auto doubled = static_cast<std::uint8_t>(VimoSkill::DoubleSP);
  for (const RoomValues& wrong :
       {RoomValues{}, RoomValues{1, doubled}, RoomValues{1, doubled, std::string("12"), 0},
        RoomValues{1, std::uint8_t{250}, 12, 0}})
    passive.OnRemoteCall("PassiveActivated", wrong, nullptr);
  RunFrames();
  EXPECT_FALSE(ShowsText(passive.Object(), "+12"));
  passive.OnRemoteCall("PassiveActivated", {1, doubled, 12, 0}, nullptr);
  RunFrames();
  EXPECT_TRUE(ShowsText(passive.Object(), "+12"));

  auto& chat = GetWidget<ChatPhotonView>();
  chat.OnRemoteCall("ChatMessage", {7}, nullptr);
  chat.OnRemoteCall("ChatEmoticon", {std::string("nobody")}, nullptr);
  chat.OnRemoteCall("ChatMessage", {std::string(1000, 'x')}, nullptr);
  RunFrames(2);
  EXPECT_TRUE(ShowsText(chat.Object(), std::string(80, 'x')));
}

}  // namespace
}  // namespace Viza
