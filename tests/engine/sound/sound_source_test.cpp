/*
 * Checks how a SoundSource plays its clips and how the Speaker behind it treats its device. The
 * first fixture opens no device, so sounds there end when enough frames have passed for their
 * length. SpeakerTest adds SDL's dummy device, and some of its tests ask SDL_mixer directly what
 * is playing. Several tests take the device away and bring it back, and expect the speaker to
 * remember what should be playing.
 */
#include "engine/sound/sound_source.h"

#include <SDL.h>

#include <algorithm>
#include <atomic>
#include <functional>
#include <span>

#include "engine/sound/speaker.h"
#include "fixtures/one_world.h"

namespace Engine {

class SoundSourceTest : public OneWorld {
 protected:
  // Rounds down and adds one, so the sound is over after that many frames of 0.02 s. A sound of
  // 0.51 s gives 25 + 1 = 26 frames, or 0.52 s.
  int FramesToPlay(std::string_view sound) { return static_cast<int>(SoundLength(sound) / 0.02f) + 1; }
  SoundSource& source = NewObject("Source").Add<SoundSource>();
};

TEST_F(SoundSourceTest, SoundsEndAfterTheirLengthWithoutADevice) {
  // A sound longer than one frame makes FramesToPlay() at least 2, so the count below can't be
  // negative. With 0.51 s, 24 frames end at 0.48 s and three more at 0.54 s.
  ASSERT_GT(SoundLength("Button"), 0.02f);
  EXPECT_TRUE(source.PlayOnce("Button"));
  EXPECT_TRUE(source.IsPlaying());
  RunFrames(FramesToPlay("Button") - 2);
  EXPECT_TRUE(source.IsPlaying());
  RunFrames(3);
  EXPECT_FALSE(source.IsPlaying());
}

TEST_F(SoundSourceTest, ALoopPlaysUntilItIsStopped) {
  source.clip.name = "Button";
  source.loops = true;
  source.Play();
  RunFrames(3 * FramesToPlay("Button"));
  EXPECT_TRUE(source.IsPlaying());
  source.Stop();
  EXPECT_FALSE(source.IsPlaying());
}

TEST_F(SoundSourceTest, PlayRestartsItsClipButNotOtherSounds) {
  source.clip.name = "Button";
  source.loops = true;
  source.Play();
  source.PlayOnce("Explode");
  source.loops = false;
  // The restart has to replace the looping voice with one that ends. If the loop went on beside
  // it, the source would still be playing at the end.
  source.Play();
  RunFrames(FramesToPlay("Button"));
  EXPECT_TRUE(source.IsPlaying());  // the explosion is still playing
  RunFrames(FramesToPlay("Explode"));
  EXPECT_FALSE(source.IsPlaying());
}

TEST_F(SoundSourceTest, UnknownSoundsAreLoggedOnce) {
  int lines = 0;
  SetLogSink([&](LogLevel level, std::string_view) { lines += level == LogLevel::Warning; });
  EXPECT_FALSE(source.PlayOnce("NoSuchSound"));
  EXPECT_FALSE(source.PlayOnce("NoSuchSound"));
  EXPECT_FALSE(source.IsPlaying());
  EXPECT_EQ(lines, 1);
}

TEST_F(SoundSourceTest, ADisabledSourceIsSilent) {
  source.PlayOnce("Button");
  source.SetEnabled(false);
  EXPECT_FALSE(source.IsPlaying());
  EXPECT_FALSE(source.PlayOnce("Button"));
}

/// Uses SDL's dummy device, which plays nothing.
class SpeakerTest : public SoundSourceTest {
 protected:
  SpeakerTest() {
    UseDriver("dummy");
    EXPECT_TRUE(Speaker::Open());
  }
  ~SpeakerTest() override { Speaker::Close(); }
  /// Selects SDL's audio driver, even if SDL_AUDIODRIVER names another one.
  static void UseDriver(const char* name) {
    SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, name, SDL_HINT_OVERRIDE);
  }
};

TEST_F(SpeakerTest, PlaysSoundsAndMusicTogether) {
  Speaker& speaker = *Speaker::Current();
  const auto button = speaker.Play("Button", false, 1);
  const auto tune = speaker.Play("Main", true, 0.5f);
  EXPECT_TRUE(button);
  EXPECT_TRUE(tune);
  EXPECT_NE(button, tune);
  EXPECT_FALSE(speaker.Play("NoSuchSound", false, 1));
}

TEST_F(SpeakerTest, ReopensWithAnotherBufferSize) {
  source.clip.name = "Main";
  source.loops = true;
  source.Play();
  for (const int bufferSamples : {256, 1024, 512}) {
    EXPECT_TRUE(Speaker::Current()->Reopen(bufferSamples));
    EXPECT_EQ(Speaker::Current()->BufferSamples(), bufferSamples);
  }
  EXPECT_FALSE(Speaker::Current()->Reopen(0));
  EXPECT_EQ(Speaker::Current()->BufferSamples(), 512);
  EXPECT_TRUE(source.PlayOnce("Button"));
  source.SetMuted(true);
  source.Stop();
}

/// A sound must fade out when it is stopped or paused, because a sudden end causes an audible click.
TEST_F(SpeakerTest, ASoundFadesOutWhenItIsStoppedOrPaused) {
  // The audio thread writes these values while the test waits for them, hence the atomics.
  struct Output {
    std::atomic<bool> isSilent = true;
    std::atomic<int> last = 0;  // last sample that isn't silent
  } output;
  const auto listen = [](int, void* data, int bytes, void* to) {
    auto& [isSilent, last] = *static_cast<Output*>(to);
    const std::span samples(static_cast<const std::int16_t*>(data), static_cast<std::size_t>(bytes) / 2);
    const auto lastAudible = std::ranges::find_if(samples.rbegin(), samples.rend(), std::identity());
    if (lastAudible != samples.rend()) last = *lastAudible;
    // Set after the last sample, so a test that wakes up on silence reads the final audible one. A
    // buffer that is silent throughout leaves that sample as it was.
    isSilent = lastAudible == samples.rend();
    isSilent.notify_one();
  };
  Mix_RegisterEffect(MIX_CHANNEL_POST, listen, nullptr, &output);
  Speaker& speaker = *Speaker::Current();
  for (const bool pauses : {false, true}) {
    const auto voice = speaker.Play("TowerLaser", true, 1);
    output.isSilent.wait(true);
    if (pauses) {
      speaker.SetPaused(true);
    } else {
      speaker.Stop(voice);
    }
    output.isSilent.wait(false);
    // A fade leaves a last sample near zero. 100 is about 0.3 % of the 16-bit maximum of 32,767.
    EXPECT_LT(std::abs(output.last), 100);
  }
  speaker.SetPaused(false);
  // Polls for about 5 s instead of waiting on the atomic, so a sound that doesn't come back fails
  // the test rather than blocking it.
  for (int wait = 0; output.isSilent && wait < 5'000; ++wait) SDL_Delay(1);
  EXPECT_FALSE(output.isSilent) << "the sound should continue after the pause";
  speaker.OnDeviceLost();
  EXPECT_LT(std::abs(output.last), 100);
  // The output is a local variable, so the effect must be gone before the test returns.
  Mix_UnregisterEffect(MIX_CHANNEL_POST, listen);
}

TEST_F(SpeakerTest, MusicStartsWhenADeviceBecomesAvailable) {
  Speaker& speaker = *Speaker::Current();
  source.clip.name = "Main";
  source.loops = true;
  // The music must start with the new device whether the source began to play before the loss or
  // after it.
  for (const bool playsBefore : {true, false}) {
    if (playsBefore) source.Play();
    speaker.OnDeviceLost();
    speaker.SetPaused(false);  // as when a minimised game is restored
    if (!playsBefore) source.Play();
    EXPECT_TRUE(source.PlayOnce("Button"));
    UseDriver("none");
    speaker.EnsureDevice();
    EXPECT_FALSE(Mix_PlayingMusic());
    UseDriver("dummy");
    speaker.EnsureDevice();
    EXPECT_TRUE(Mix_PlayingMusic());
    source.Stop();
    EXPECT_FALSE(Mix_PlayingMusic());
  }
}

TEST_F(SpeakerTest, MusicResumesItsPositionAfterALongPause) {
  Speaker& speaker = *Speaker::Current();
  const auto pause = [&](auto meanwhile) {
    speaker.SetPaused(true);
    speaker.ReleaseDevice();
    EXPECT_FALSE(Mix_QuerySpec(nullptr, nullptr, nullptr)) << "the device should be closed during the pause";
    meanwhile();
    speaker.SetPaused(false);
    speaker.EnsureDevice();
  };
  source.clip.name = "Main";
  for (const bool loops : {true, false}) {
    source.loops = loops;
    source.Play();
    Mix_SetMusicPosition(20);
    // The volume changes while no device is open, so the speaker has to apply it when the music
    // returns. Half of SDL_mixer's maximum of 128 is 64.
    pause([&] { source.SetVolume(0.5f); });
    EXPECT_TRUE(Mix_PlayingMusic() && !Mix_PausedMusic());
    EXPECT_NEAR(Mix_GetMusicPosition(nullptr), 20, 2);
    EXPECT_EQ(Mix_VolumeMusic(-1), MIX_MAX_VOLUME / 2);
    EXPECT_TRUE(speaker.Play("Button", false, 1));
    // Stopping during the pause must also keep the music from resuming.
    pause([&] { source.Stop(); });
    EXPECT_FALSE(Mix_PlayingMusic());
  }
}

TEST_F(SpeakerTest, MusicCanBeUnloadedWhilePlaying) {
  source.clip.name = "Main";
  source.Play();
  EXPECT_TRUE(IsSoundLoaded("Main"));
  UnloadSound("Main");
  EXPECT_FALSE(IsSoundLoaded("Main"));
  source.Stop();
}

}  // namespace Engine
