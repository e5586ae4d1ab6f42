/*
 * Checks when a sound effect may start and how music tracks follow one another. The effect tests
 * use a small table built from inline XML, while the others use the game's own templates. Waiting
 * is expressed through RunFrames in frames of 0.02 s, so intervals, fades and clip lengths become
 * frame counts. Preferences are stored before the objects that read them are created.
 */
#include "core/sound/sound_manager.h"

#include <filesystem>
#include <set>

#include "core/sound/background_music.h"
#include "core/sound/play_sound.h"
#include "engine/device/preferences.h"
#include "fixtures/one_world.h"

namespace Viza {

class SoundManagerTest : public OneWorld {
 protected:
  SoundManagerTest() {
    AddTemplate("TestSounds", R"(
      <Object component="SoundManager">
        <Add component="ObjectPool" source-template="sound/SoundFx"/>
        <SoundElement ref="soundElements" name="Three" clips="Button Error" max-simultaneous-count="3"/>
        <SoundElement ref="soundElements" name="Rare" clips="Explode" min-sim-time-interval="0.1"/>
      </Object>)");
    SoundManager::SetOrigin({"TestSounds"});
    SoundManager::CreateInstance();
    RunFrames();
  }
  SoundManager& manager() { return *SoundManager::instance(); }
};

TEST_F(SoundManagerTest, PlaysNoMoreAtOnceThanAllowed) {
  for (int i = 0; i < 3; ++i) EXPECT_TRUE(PlaySound("Three"));
  EXPECT_FALSE(PlaySound("Three"));
  // Waits for the longer of the two clips, so it doesn't matter which of them was played. The cast
  // rounds down and the two extra frames make up for it: 0.51 s gives 25.5, so 25 + 2 = 27 frames,
  // or 0.54 s.
  RunFrames(static_cast<int>(std::max(SoundLength("Button"), SoundLength("Error")) / 0.02f) + 2);
  EXPECT_TRUE(PlaySound("Three"));
}

TEST_F(SoundManagerTest, AStoppedSoundCanBeReplacedInTheNextFrame) {
  SoundFx* first = PlaySound("Three");
  PlaySound("Three");
  PlaySound("Three");
  SoundManager::StopSound(first);
  // Stopping a sound does not free its place within the same frame, so the limit of three still
  // refuses this one.
  EXPECT_FALSE(PlaySound("Three"));
  RunFrames();
  EXPECT_TRUE(PlaySound("Three"));
}

TEST_F(SoundManagerTest, WaitsBetweenTwoStartsOfASound) {
  EXPECT_TRUE(PlaySound("Rare"));
  EXPECT_FALSE(PlaySound("Rare"));
  // Six frames make 0.12 s, just past the minimum interval of 0.1 s. Five would land on the limit,
  // where rounding could decide.
  RunFrames(6);
  EXPECT_TRUE(PlaySound("Rare"));
}

TEST_F(SoundManagerTest, PlaysAtZeroVolumeButNotWhenDisabled) {
  manager().SetMasterSFXEnabled(false);
  EXPECT_FALSE(PlaySound("Three"));
  manager().SetMasterSFXEnabled(true);
  manager().SetMasterSFXVolume(0);
  EXPECT_TRUE(PlaySound("Three"));
}

TEST_F(SoundManagerTest, AnUnknownSoundIsAWarning) {
  std::string lastLogLine;
  SetLogSink([&](LogLevel, std::string_view line) { lastLogLine = line; });
  EXPECT_FALSE(PlaySound("NoSuchSound"));
  EXPECT_EQ(lastLogLine, "NoSuchSound has no sound.");
}

TEST_F(SoundManagerTest, AnimationsGiveNameAndVolumeInOneText) {
  auto& component = NewObject("Wheel").Add<PlaySoundWithVolumeRate>();
  // The text must be split at the space. If "Rare 0.5" were taken as a name, nothing would start
  // and the next PlaySound would succeed.
  EXPECT_TRUE(CallOperation(component, "PlayWithVolume", "Rare 0.5"));
  EXPECT_FALSE(PlaySound("Rare"));  // this sound has just been played
}

class RealSoundsTest : public OneWorld {
 protected:
  RealSoundsTest() {
    SoundManager::SetOrigin({"sound/SoundManager"});
    BackgroundMusic::SetOrigin({"sound/BackgroundMusic"});
  }
  BackgroundMusic& music() { return *BackgroundMusic::instance(); }
};

TEST_F(RealSoundsTest, EverySoundOfTheAssetsIsInTheTable) {
  EXPECT_FALSE(PlaySound("Button"));  // there is no sound manager yet
  SoundManager::CreateInstance();
  RunFrames();
  std::set<std::string> clips;
  std::vector<SoundElement*> table;
  SoundManager::instance()->Object().CollectHereAndBelow(table, true);
  for (const SoundElement* element : table) {
    EXPECT_TRUE(PlaySound(element->Object().name)) << element->Object().name;
    clips.insert(element->clips.names.begin(), element->clips.names.end());
  }
  // The reverse check, from the folder to the table. A file is looked up without its extension, so
  // Button.wav would need Button in the clips of some element.
  for (const auto& file : std::filesystem::directory_iterator(ASSETS_SOURCE "/sounds"))
    EXPECT_TRUE(clips.contains(file.path().stem().string()))
        << "list " << file.path().filename() << " in assets/templates/sound/SoundManager.xml";
}

TEST_F(RealSoundsTest, SettingsAreKeptAfterARestart) {
  Preferences::SetFloat("sound_sfx_volume", 0.25f);
  Preferences::SetFloat("music_volume", 0.5f);
  Preferences::SetInt("sound_enabled", 0);
  SoundManager::CreateInstance();
  RunFrames();
  EXPECT_EQ(SoundManager::instance()->MasterSFXVolume(), 0.25f);
  EXPECT_EQ(music().Object().Get<SoundSource>()->Volume(), 0.5f * 0.7f);
  EXPECT_EQ(Preferences::GetInt("sound_enabled"), 1);  // each start of the game turns the sound on again
}

TEST_F(RealSoundsTest, FadesOneTrackOutBeforeTheNext) {
  SoundSource& source = *music().Object().Get<SoundSource>();
  music().PlayMusic("Main");
  EXPECT_EQ(music().CurrentMusic(), "Main");
  music().PlayMusic("Nobody");  // there is no such track
  EXPECT_EQ(music().CurrentMusic(), "Main");

  music().PlayMusic("BossOnly");
  // After 0.12 s the fade is still under way and no track counts as current. The eight frames
  // below bring it to 0.28 s, when the next track must have begun.
  RunFrames(6);
  EXPECT_EQ(music().CurrentMusic(), "");
  EXPECT_LT(source.Volume(), 0.4f);
  music().SetVolume(0.5f);  // a change during the fade is kept
  RunFrames(8);
  EXPECT_EQ(music().CurrentMusic(), "BossOnly");
  // The new setting of 0.5 times the factor 0.7 gives 0.35, so the next track starts neither
  // silent nor at the old volume.
  EXPECT_EQ(source.Volume(), 0.35f);
  EXPECT_FALSE(IsSoundLoaded("Main"));

  music().StopMusic(0);
  RunFrames();
  EXPECT_FALSE(source.IsPlaying());
  EXPECT_EQ(source.Volume(), 0.35f);
}

TEST_F(RealSoundsTest, PlaysTheLastTrackRequestedDuringAFade) {
  music().PlayMusic("Main");
  music().PlayMusic("ETC");
  RunFrames(2);
  music().PlayMusic("BossOnly");
  RunFrames(14);
  EXPECT_EQ(music().CurrentMusic(), "BossOnly");
  EXPECT_FALSE(IsSoundLoaded("ETC"));
}

class GreetingTest : public RealSoundsTest {
 protected:
  GreetingTest() {
    auto& greeting =
        World::Current().GetStage().ActiveScene().AddChild("Title").AddChild("Sound").Add<SoundSource>();
    sound = &greeting;
    greeting.clip.name = "Home";
    greeting.Play();
    // This must come before Destroy, because the source sits below "Title" and would otherwise go
    // with it. The music requested last then has to wait for the greeting.
    music().KeepPlayingUntilEnd(greeting);
    Destroy(World::Current().GetStage().ActiveScene().Find("Title"));
    music().PlayMusic("Main");
  }
  Ref<SoundSource> sound;
};

TEST_F(GreetingTest, PlaysToItsEndAfterTheSceneChanges) {
  // The clip "Home" must last longer than these 100 frames (2 s) and end within the 500 that
  // follow (12 s in total).
  RunFrames(100);
  ASSERT_TRUE(sound);
  EXPECT_TRUE(sound->IsPlaying());
  EXPECT_EQ(music().CurrentMusic(), "");
  RunFrames(500);
  EXPECT_FALSE(sound);
  EXPECT_EQ(music().CurrentMusic(), "Main");
}

/// Music that is stopped while it waits for the greeting to end must not begin afterwards.
TEST_F(GreetingTest, IsNotFollowedByStoppedMusic) {
  RunFrames(100);
  music().StopMusic(0.5f);
  RunFrames(500);
  EXPECT_FALSE(sound && sound->IsPlaying());
  EXPECT_EQ(music().CurrentMusic(), "");
}

}  // namespace Viza
