#pragma once

#include <string>
#include <vector>

#include "engine/Random.h"
#include "foundation/Engine.h"
#include "foundation/InjectionContext.h"

namespace mirrowen {

// The moments of the game that have a sound.
enum class TestAudioLibrarySounds : int32_t {
  ButtonPress,
  ChatEnter,
  ChatExit,
  CollectItem,
  GreenTick,
  RewardScreenItemAppear,
  ScreenTap,
  StoryStarSpend,
  WinCashTillClose,
  WinCoinCollectCashTill,
  WindowClose,
  WindowOpen,
  WinMovesRemainBonus3,
  WinMovesRemainBonusImpact,
  BubbleAppear,
  EpisodeRewards,
  PurchaseExtraMoves
};

// By its name in assets/music/.
Ref<MusicFile> musicFile(const std::string& name);

enum class TestAudioLibraryMusic : int32_t { MetaLoop, CoreLoop };

// Plays the game's sounds by the moment that they belong to, and sees to it that there is always music: the
// town's, or that of the board in front. It steps back while people talk, and further for a feast.
//
// What a moment was last played with, it keeps: its delay, pitch and volume hold for later plays that say
// nothing else. Buttons sound by themselves.
class SoundPlayer final : public Object {
 public:
  static constexpr InjectionContext Context = InjectionContext::Shell;

  SoundPlayer(Audio& audio, World& world, Preferences& preferences);

  void PlaySound(TestAudioLibrarySounds sound, float delay, float pitch, float volume);
  void PlaySound(SoundFile& sound, float delay, float pitch, float volume);
  // One that plays already goes on, or begins anew with `replay`.
  void PlayUniqueSound(TestAudioLibrarySounds sound, float delay, float pitch, bool replay);
  void PlayUniqueSound(SoundFile& sound, float delay, float pitch, bool replay);

  void PlayButtonClick() { play(TestAudioLibrarySounds::ButtonPress); }
  void PlayWindowOpen() { play(TestAudioLibrarySounds::WindowOpen); }
  // Silent when the next one has opened in its place.
  void PlayWindowClosed();
  void PlayBubbleAppear() { play(TestAudioLibrarySounds::BubbleAppear); }
  void PlayChatStart();
  void PlayChatEnd();
  // The pitch rises with the level of what comes out.
  void PlayMergeSound(float pitch);
  void PlayRecipeSound();
  void PlayGenerateSound();
  void PlayOrderReadySound() { play(TestAudioLibrarySounds::GreenTick); }
  void PlayOrderCompleteSound() { play(TestAudioLibrarySounds::WinCashTillClose); }
  void PlayTaskReadySound() { play(TestAudioLibrarySounds::StoryStarSpend); }
  void PlayPurchaseSuccessfulSound();
  void PlayBonusItemPurchaseSound();

  // Takes five seconds from the music that plays to another, which goes on from the same moment: a board's
  // own, or with null the town's.
  void CrossFadeMusic(MusicFile* musicOverride);
  const Ref<MusicFile>& musicOverride() const { return m_musicOverride; }
  // The town's music, from the first frame or after a reload.
  void OnMetaReload();
  // Quieter while an item shows what it can do. They do not nest.
  void SetItemPreviewVolume() { setPreviewFactor(m_previewFactor * 0.5f); }
  void ResetItemPreviewVolume() { setPreviewFactor(m_previewFactor * 2); }

  // What the player has chosen, from 0 to 1.
  float soundVolume() const { return m_soundVolume; }
  float musicVolume() const { return m_musicVolume; }
  void setSoundVolume(float volume);
  void setMusicVolume(float volume);
  bool hasStoredSoundVolume() const;
  bool hasStoredMusicVolume() const;
  // So that the device remembers them.
  void SaveInternalVolumeSettings();

 private:
  struct Cue {
    const char* name;
    float delay = 0, pitch = 1, volume = 1;
  };

  void play(TestAudioLibrarySounds sound);
  // The recording for a cue as it is held now.
  std::string recording(const Cue& cue) const;
  Ref<MusicFile> music(TestAudioLibraryMusic which) const;
  void startMusic(TestAudioLibraryMusic which);
  void keepMusicPlaying();
  void keepMusicBack(float seconds);
  void setAround(const MusicFile* music);
  void setPreviewFactor(float factor);

  const Ref<Audio> m_audio;
  const Ref<Preferences> m_preferences;
  std::vector<Cue> m_cues;
  Ref<MusicFile> m_mainMusic, m_musicOverride, m_around;
  float m_soundVolume = 1, m_musicVolume = 1, m_previewFactor = 1;
  bool m_isTalking = false;
  float m_distance = 1;
  Random m_random = Random::unpredictable();
};

}  // namespace mirrowen
