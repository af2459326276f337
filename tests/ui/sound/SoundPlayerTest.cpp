/*
 * Checks what the sound player lets be heard and what the audio mixes, without a speaker. The
 * tests of the player ask Audio what is playing and where it stands, while frames() moves world
 * and audio on together. Those of Audio alone mix into memory and measure the samples, so there
 * time passes only through mix.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

#include "engine/Files.h"
#include "engine/Preferences.h"
#include "engine/World.h"
#include "engine/audio/Audio.h"
#include "foundation/Injection.h"
#include "support/TemporaryFolder.h"
#include "ui/framework/BaseLayerElement.h"
#include "ui/sound/MusicOfPage.h"
#include "ui/sound/SoundPlayer.h"

namespace mirrowen {
namespace {

class SoundPlayerTest : public testing::Test {
 protected:
  static Ref<SoundFile> sound(const std::string& name) {
    return SoundFile::load(assetPath("sounds/" + name + ".ogg"));
  }
  static Ref<MusicFile> music(const std::string& name) {
    return MusicFile::load(assetPath("music/" + name + ".ogg"));
  }
  bool plays(const std::string& name) const { return audio->isPlaying(*sound(name)); }
  // World and audio go on in equal steps of 0.05 seconds. A span in between is rounded up: 0.12
  // takes three steps.
  void frames(double seconds) {
    for (double at = 0; at < seconds; at += 0.05) {
      world->runFrame(TimeSpan::fromSeconds(0.05));
      audio->update(0.05);
    }
  }

  TemporaryFolder folder;
  Ref<Preferences> preferences = make<Preferences>(folder.path / "preferences.json");
  Ref<World> world = make<World>();
  Ref<Audio> audio = make<Audio>(Audio::Output::None);
  // Declared last because it is built from the three above. Members are destroyed in reverse, so
  // these outlive it.
  Ref<SoundPlayer> player = make<SoundPlayer>(*audio, *world, *preferences);
};

TEST_F(SoundPlayerTest, PlaysTheRecordingOfEachLevelOfMerging) {
  // The pitch chooses a recording instead of changing the speed: 1.26 plays merge-3, whose own
  // pitch stays at 1.
  const std::pair<float, const char*> levels[] = {
      {1, "merge-1"}, {1.26f, "merge-3"}, {1.9f, "merge-7"}, {2.5f, "merge-8"}};
  for (const auto& [pitch, name] : levels) {
    player->PlayMergeSound(pitch);
    EXPECT_TRUE(plays(name)) << pitch;
    EXPECT_EQ(sound(name)->m_pitch, 1);
    frames(5);
    EXPECT_FALSE(plays(name)) << pitch;
  }
}

TEST_F(SoundPlayerTest, LetsCoinsClimbAndBeginAnewAfterSilence) {
  const auto coin = [&] { player->PlaySound(TestAudioLibrarySounds::WinCoinCollectCashTill, 0, 1, 1); };
  coin();
  // The pause is short enough for the next coin to climb, and for coin-1 to be still heard beside
  // coin-2.
  frames(0.1);
  coin();
  EXPECT_TRUE(plays("coin-1") && plays("coin-2"));
  // After this silence the climb starts over. Otherwise the third coin would be coin-3.
  frames(3);
  coin();
  EXPECT_TRUE(plays("coin-1"));
  EXPECT_FALSE(plays("coin-3"));
  // Several customers who pay one after another.
  for (int i = 0; i < 10; ++i) {
    frames(0.1);
    coin();
  }
  EXPECT_TRUE(plays("coin-6")) << "the highest alone would rattle";
}

TEST_F(SoundPlayerTest, LetsAPopupGiveWayToTheNextInSilence) {
  player->PlayWindowOpen();
  // No frame has passed since a window opened, so the closing belongs to a change of popups and
  // stays silent. A second later it is heard.
  player->PlayWindowClosed();
  EXPECT_FALSE(plays("popup-closes"));
  frames(1);
  player->PlayWindowClosed();
  EXPECT_TRUE(plays("popup-closes"));
}

TEST_F(SoundPlayerTest, HearsPlacesAroundTheirMusic) {
  // The sounds of a place follow from its music: island brings the first, fair the second, and
  // lanterns neither.
  const Ref<MusicFile> sea = music("town-around"), people = music("board-around");
  player->CrossFadeMusic(music("island").get());
  EXPECT_TRUE(audio->isPlaying(*sea));
  player->CrossFadeMusic(music("fair").get());
  EXPECT_TRUE(!audio->isPlaying(*sea) && audio->isPlaying(*people));
  player->CrossFadeMusic(music("lanterns").get());
  EXPECT_FALSE(audio->isPlaying(*people));
}

TEST_F(SoundPlayerTest, PlaysUniqueSoundsOnce) {
  player->PlayPurchaseSuccessfulSound();
  const double length = sound("bought")->seconds();
  frames(length - 0.3);
  // The first is still playing, so this call does nothing. After another 0.4 seconds the sound is
  // 0.1 past its length and silent.
  player->PlayPurchaseSuccessfulSound();
  frames(0.4);
  EXPECT_FALSE(plays("bought"));
  player->PlayUniqueSound(TestAudioLibrarySounds::RewardScreenItemAppear, 0, 1, true);
  frames(length - 0.3);
  // With true as the last argument the sound begins anew, so at the same point in time it is still
  // heard.
  player->PlayUniqueSound(TestAudioLibrarySounds::RewardScreenItemAppear, 0, 1, true);
  frames(0.4);
  EXPECT_TRUE(plays("bought"));
}

TEST_F(SoundPlayerTest, CarriesTheMusicFromOneRoomToTheNext) {
  const Ref<MusicFile> town = music("town"), lanterns = music("lanterns");
  // Nobody has asked for it: the player begins with the town's music by itself, and comes back to
  // it when it is given null.
  EXPECT_TRUE(audio->isPlaying(*town));
  frames(10);
  player->CrossFadeMusic(lanterns.get());
  EXPECT_FALSE(audio->isPlaying(*town));
  // The new piece goes on where the old one was, at 10 seconds. Six seconds later the way back
  // starts at 16.
  EXPECT_NEAR(audio->position(*lanterns), 10, 0.1);
  frames(6);
  EXPECT_EQ(audio->position(*town), 0) << "has faded out";
  player->CrossFadeMusic(nullptr);
  EXPECT_TRUE(audio->isPlaying(*town));
  EXPECT_NEAR(audio->position(*town), 16, 0.2);
  // It never ends.
  frames(100);
  EXPECT_TRUE(audio->isPlaying(*town));
}

TEST_F(SoundPlayerTest, PlaysOnePieceAtATimeAfterTheGameWasBuiltAnew) {
  const Ref<MusicFile> town = music("town"), fair = music("fair");
  player->CrossFadeMusic(fair.get());
  // The player returns to the town's music and must forget that fair was on. Otherwise the next
  // request for fair would look like no change and be ignored.
  player->OnMetaReload();
  EXPECT_TRUE(audio->isPlaying(*town) && !audio->isPlaying(*fair));
  player->CrossFadeMusic(fair.get());
  EXPECT_TRUE(audio->isPlaying(*fair) && !audio->isPlaying(*town));
}

TEST_F(SoundPlayerTest, APageHasMusicOfItsOwnWhileItIsOpen) {
  Injection::Map<SoundPlayer>(player);
  const Ref<MusicFile> fair = music("fair"), paper = music("paper-lanterns");
  player->CrossFadeMusic(fair.get());
  SceneObject& page = world->root().createChild("page");
  // Inactive while the component is added, so that its music is named before it first becomes
  // active.
  page.setActive(false);
  page.add<MusicOfPage>().m_music = "paper-lanterns";
  // On and off without a frame in between, as when a page is prepared. The music must not start
  // from that alone.
  page.setActive(true);
  page.setActive(false);
  EXPECT_FALSE(audio->isPlaying(*paper)) << "it was only made ready";
  page.setActive(true);
  frames(6);
  EXPECT_TRUE(audio->isPlaying(*paper) && !audio->isPlaying(*fair));
  page.setActive(false);
  frames(6);
  EXPECT_TRUE(audio->isPlaying(*fair) && !audio->isPlaying(*paper));

  auto& popup = page.add<BaseLayerElement>();
  popup.Place(&world->root().createChild("layer").add<BaseLayerElement>());
  popup.Show();
  frames(6);
  // Hiding means that something covers the popup, so its music goes on. Only closing gives the
  // earlier music back.
  popup.Hide();
  frames(6);
  EXPECT_TRUE(audio->isPlaying(*paper)) << "another one lies on it";
  popup.Close();
  frames(6);
  EXPECT_TRUE(audio->isPlaying(*fair) && !audio->isPlaying(*paper));

  page.setActive(true);
  frames(1);
  // The music beneath changes while the page is open. When the page closes, the town has to follow
  // and not fair, which was on when the page opened.
  player->CrossFadeMusic(nullptr);  // the board was left
  page.setActive(false);
  EXPECT_TRUE(audio->isPlaying(*music("town")));
  // The mapping would otherwise outlive this test and its player.
  Injection::DestroyProvider(InjectionContext::Shell);
}

TEST_F(SoundPlayerTest, RemembersVolumesButNotThePreviewOfAnItem) {
  EXPECT_FALSE(player->hasStoredMusicVolume());
  player->setMusicVolume(0.6f);
  player->SetItemPreviewVolume();
  // Called twice on purpose: the preview plays at a quarter, 0.6 becoming 0.15, and must not be
  // quartered again to 0.0375.
  player->SetItemPreviewVolume();
  EXPECT_NEAR(audio->m_musicVolume, 0.15f, 1e-5f);
  player->SaveInternalVolumeSettings();
  // A second player on the same preferences takes over what was saved. That has to be 0.6, the
  // volume chosen, and not the preview's.
  const auto next = make<SoundPlayer>(*audio, *world, *preferences);
  EXPECT_NEAR(audio->m_musicVolume, 0.6f, 1e-5f);
}

TEST(AudioTest, IsNeverCutOff) {
  Audio audio(Audio::Output::Memory);
  for (const char* feast : {"level-up", "area-repaired", "merge-8", "task-done", "thunder"})
    audio.play(feast);
  // One second of samples, left and right in turn, hence twice the rate.
  std::vector<float> stereo(2 * Audio::Rate);
  audio.mix(stereo.data(), Audio::Rate);
  const auto [least, most] = std::ranges::minmax(stereo);
  // Five sounds at once have to stay below the limit on both sides, and yet the peak must be above
  // 0.7: turning everything down would not do.
  EXPECT_TRUE(most > 0.7f && most < 0.89f && least > -0.89f) << least << " to " << most;
}

// What comes out of the speaker: louder or softer, higher or lower, after a while, and music without a gap.
TEST(AudioTest, MixesWhatItPlays) {
  Audio audio(Audio::Output::Memory);
  // The root of the mean square over both channels. Measuring also moves the audio on by that
  // time, so a call whose result is dropped serves as a wait.
  const auto loudness = [&](double seconds) {
    std::vector<float> stereo(2 * size_t(seconds * Audio::Rate));
    audio.mix(stereo.data(), int(stereo.size() / 2));
    double sum = 0;
    for (const float value : stereo) sum += double(value) * value;
    return std::sqrt(sum / double(stereo.size()));
  };
  const Ref<SoundFile> sound = SoundFile::load(assetPath("sounds/merge-1.ogg"));
  ASSERT_TRUE(sound);
  audio.play(*sound);
  const double full = loudness(0.2);
  EXPECT_GT(full, 0.01);
  // Stopped, so that the next measurement starts at the beginning of the sound again and can be
  // compared with the first.
  audio.stop(*sound);
  EXPECT_EQ(loudness(0.2), 0);
  sound->m_volume = 0.5f;
  audio.play(*sound);
  EXPECT_NEAR(loudness(0.2), full / 2, 1e-4);
  audio.stop(*sound);
  sound->m_delay = 0.2f;
  sound->m_pitch = 2;
  audio.play(*sound);
  // Ends just before the delay of 0.2 seconds is over, so nothing at all may be heard yet.
  EXPECT_EQ(loudness(0.199), 0);
  EXPECT_GT(loudness(sound->seconds() / 2), 0);
  EXPECT_EQ(loudness(0.2), 0) << "played at double speed it takes half the time";

  const Ref<MusicFile> music = MusicFile::load(assetPath("music/town.ogg"));
  audio.play(*music, 1);
  // Half a second before the end. The three measurements take 0.1, 0.9 and 0.5 seconds, 1.5
  // together, so the piece passes its end and stands one second into the next round.
  audio.setPosition(*music, music->seconds() - 0.5);
  const double first = loudness(0.1);
  loudness(0.9);
  const double later = loudness(0.5);
  EXPECT_GT(later, first);
  EXPECT_NEAR(audio.position(*music), 1, 0.01);
}

}  // namespace
}  // namespace mirrowen
