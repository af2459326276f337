/*
 * Plays sounds from a table of cues, one for each moment, and keeps music and the sounds of its
 * surroundings going. Every frame it starts music if none is playing and moves the music's volume
 * towards what speech or a feast calls for. A music override silences that restart until
 * CrossFadeMusic(nullptr) or OnMetaReload() clears it. The music volume that Audio gets is a
 * product of three factors, put together in setPreviewFactor() alone.
 */
#include "ui/sound/SoundPlayer.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <utility>

#include "engine/Files.h"
#include "engine/Preferences.h"
#include "engine/World.h"
#include "engine/audio/Audio.h"

namespace mirrowen {

// Both keys hold whole percent.
static constexpr const char* soundVolumeKey = "AudioSoundVolume";
static constexpr const char* musicVolumeKey = "AudioMusicVolume";
static constexpr float musicFade = 5;
// What is celebrated has the air to itself.
static constexpr const char* feasts[] = {
    "level-up", "area-repaired", "task-done", "lantern-lit", "card-gold", "bell", "horn", "wind", "thunder"};

SoundPlayer::SoundPlayer(Audio& audio, World& world, Preferences& preferences)
    : m_audio(&audio), m_preferences(&preferences) {
  // In the order of their enumeration.
  for (const char* name : {"button",
                           "chat-opens",
                           "chat-closes",
                           "merge",
                           "order-ready",
                           "bought",
                           "throw",
                           "task-ready",
                           "order-served",
                           "coin",
                           "popup-closes",
                           "popup-opens",
                           "recipe",
                           "bubble-pops",
                           "chat-line",
                           "level-up",
                           "snack"}) {
    // The enumeration's value is the index into this table: WindowOpen is 11 and finds
    // "popup-opens". A name added or moved here needs the same change there.
    m_cues.push_back({name});
  }
  // A volume never stored counts as 100, which is 1; a stored 70 gives 0.7.
  const auto stored = [&](const char* key) { return float(preferences.getInt(key, 100)) / 100; };
  setSoundVolume(stored(soundVolumeKey));
  setMusicVolume(stored(musicVolumeKey));
  // Unscaled time lets the music fade at the same pace when the game's time runs slower or faster.
  world.animate.add(*this, [this, &world] {
    keepMusicPlaying();
    keepMusicBack(float(world.time.unscaledDelta));
  });
  // Comes last, so that the first music already starts at the stored volume.
  OnMetaReload();
}

std::string SoundPlayer::recording(const Cue& cue) const {
  // The cue is recognised by its place in m_cues, so this needs a reference to the entry itself; a
  // copy would give the plain name.
  if (&cue != &m_cues[size_t(TestAudioLibrarySounds::CollectItem)]) return cue.name;
  // Each level has a recording of its own, for the pitch that it is asked for with.
  constexpr float pitches[] = {1, 1.12f, 1.26f, 1.33f, 1.5f, 1.68f, 1.89f, 2};
  // The smallest distance wins, and the lower pitch on a tie. For 1.3 that is 1.33, at index 3, so
  // "merge-4" is played; anything above 2 gets "merge-8".
  const auto* const nearest = std::min_element(std::begin(pitches), std::end(pitches), [&](float a, float b) {
    return std::abs(a - cue.pitch) < std::abs(b - cue.pitch);
  });
  return "merge-" + std::to_string(nearest - std::begin(pitches) + 1);
}

void SoundPlayer::play(TestAudioLibrarySounds sound) {
  const Cue& cue = m_cues.at(size_t(sound));
  const bool isOwnRecording = sound == TestAudioLibrarySounds::CollectItem;
  // The pitch has already chosen the recording here. Passing it on as well would raise the sound
  // twice.
  m_audio->play(recording(cue), isOwnRecording ? 1 : cue.pitch, cue.volume, cue.delay);
}

void SoundPlayer::PlaySound(TestAudioLibrarySounds sound, float delay, float pitch, float volume) {
  Cue& cue = m_cues.at(size_t(sound));
  // The whole cue is replaced, so its name has to be carried over.
  cue = {cue.name, delay, pitch, volume};
  play(sound);
}

void SoundPlayer::PlaySound(SoundFile& sound, float delay, float pitch, float volume) {
  // These are fields of the file itself: they must be set before it plays, and they stay for
  // whoever plays the same file next.
  sound.m_delay = delay;
  sound.m_pitch = pitch;
  sound.m_volume = volume;
  m_audio->play(sound);
}

void SoundPlayer::PlayUniqueSound(TestAudioLibrarySounds sound, float delay, float pitch, bool replay) {
  // The cue still has its former pitch here, so for CollectItem this names the recording that was
  // last asked for, not the one about to play.
  const std::string name = recording(m_cues.at(size_t(sound)));
  if (m_audio->isPlaying(name)) {
    if (!replay) return;
    m_audio->stop(name);
  }
  PlaySound(sound, delay, pitch, 1);
}

// Works like the one above, but asks Audio about the file instead of a name.
void SoundPlayer::PlayUniqueSound(SoundFile& sound, float delay, float pitch, bool replay) {
  if (m_audio->isPlaying(sound)) {
    if (!replay) return;
    m_audio->stop(sound);
  }
  PlaySound(sound, delay, pitch, 1);
}

void SoundPlayer::PlayWindowClosed() {
  const Cue& opening = m_cues[size_t(TestAudioLibrarySounds::WindowOpen)];
  // This only works if the opening sound of the next popup has begun before this call.
  if (!m_audio->isPlaying(opening.name)) play(TestAudioLibrarySounds::WindowClose);
}

void SoundPlayer::PlayChatStart() {
  // A flag, not a count: one PlayChatEnd() ends it, however many starts came before.
  // keepMusicBack() reads it every frame.
  m_isTalking = true;
  play(TestAudioLibrarySounds::ChatEnter);
}

void SoundPlayer::PlayChatEnd() {
  m_isTalking = false;
  play(TestAudioLibrarySounds::ChatExit);
}

void SoundPlayer::PlayMergeSound(float pitch) {
  // Only the pitch changes; delay and volume stay as the cue last had them. A pitch of 1.5 plays
  // "merge-5".
  m_cues[size_t(TestAudioLibrarySounds::CollectItem)].pitch = pitch;
  play(TestAudioLibrarySounds::CollectItem);
}

void SoundPlayer::PlayRecipeSound() {
  // Drawn anew each time, so that repeats differ slightly.
  m_cues[size_t(TestAudioLibrarySounds::WinMovesRemainBonus3)].pitch = m_random.between(0.9f, 1.1f);
  play(TestAudioLibrarySounds::WinMovesRemainBonus3);
}

void SoundPlayer::PlayGenerateSound() {
  m_cues[size_t(TestAudioLibrarySounds::ScreenTap)].pitch = m_random.between(0.9f, 1.1f);
  play(TestAudioLibrarySounds::ScreenTap);
}

void SoundPlayer::PlayPurchaseSuccessfulSound() {
  // A second purchase while this is still heard adds no sound.
  PlayUniqueSound(TestAudioLibrarySounds::RewardScreenItemAppear, 0, 1, false);
}

void SoundPlayer::PlayBonusItemPurchaseSound() {
  PlayUniqueSound(TestAudioLibrarySounds::WinMovesRemainBonusImpact, 0, 1, false);
}

Ref<MusicFile> musicFile(const std::string& name) {
  return MusicFile::load(assetPath("music/" + name + ".ogg").string());
}

Ref<MusicFile> SoundPlayer::music(TestAudioLibraryMusic which) const {
  // Every value but MetaLoop gives the board's music.
  return musicFile(which == TestAudioLibraryMusic::MetaLoop ? "town" : "board");
}

void SoundPlayer::startMusic(TestAudioLibraryMusic which) {
  m_mainMusic = music(which);
  if (m_mainMusic) m_audio->play(*m_mainMusic);
  // Without a file this gets null, and the surroundings fade out too. keepMusicPlaying() then
  // tries again in the next frame.
  setAround(m_mainMusic.get());
}

// The place is heard as well: the sea, or people.
void SoundPlayer::setAround(const MusicFile* music) {
  static constexpr std::pair<const char*, const char*> places[] = {{"town", "town-around"},
                                                                   {"island", "town-around"},
                                                                   {"board", "board-around"},
                                                                   {"fair", "board-around"},
                                                                   {"workshop", "workshop-around"},
                                                                   {"lanterns", "town-around"},
                                                                   {"paper-lanterns", "town-around"},
                                                                   {"boat-lanterns", "town-around"},
                                                                   {"turnip-lanterns", "town-around"}};
  Ref<MusicFile> around;
  for (const auto& [place, heard] : places) {
    // Compares files, not names, so musicFile() has to give the same object for the same name.
    if (music && music == musicFile(place)) around = musicFile(heard);
  }
  // Music that isn't listed, or null, leaves nothing around. From "board" to "fair" the
  // surroundings are the same and aren't stopped; from "town" to "workshop" one fades out while
  // the other fades in.
  const Ref<MusicFile> before = std::exchange(m_around, around);
  if (before && before != around) m_audio->stop(*before, musicFade);
  if (around) m_audio->play(*around, musicFade);
}

void SoundPlayer::OnMetaReload() {
  m_isTalking = false;
  const Ref<MusicFile> board = music(TestAudioLibraryMusic::CoreLoop),
                       town = music(TestAudioLibraryMusic::MetaLoop);
  if (board) m_audio->stop(*board);
  // The room that wanted it is gone without leaving it.
  if (const Ref<MusicFile> left = std::exchange(m_musicOverride, nullptr)) m_audio->stop(*left);
  // Town music that already plays isn't started anew.
  if (town && !m_audio->isPlaying(*town)) startMusic(TestAudioLibraryMusic::MetaLoop);
}

void SoundPlayer::keepMusicPlaying() {
  // While an override is set it counts as the music, even if it isn't playing.
  if (m_musicOverride || (m_mainMusic && m_audio->isPlaying(*m_mainMusic))) return;
  startMusic(TestAudioLibraryMusic(m_random.between(0, 2)));
}

// It goes within a tenth of a second, and takes its time to come back.
void SoundPlayer::keepMusicBack(float seconds) {
  const bool isFeast = std::ranges::any_of(
      feasts, [this](const char* name) { return m_audio->isPlaying(std::string_view(name)); });
  const float wanted = isFeast ? 0.35f : m_isTalking ? 0.6f : 1;
  if (wanted == m_distance) return;
  // The limits stop each step exactly at the wanted value, which the comparison above relies on to
  // end the change. For a feast, a frame of 0.05 seconds takes 1 to 0.7; the way back from 0.35 to
  // 1 needs nearly a second.
  m_distance = wanted < m_distance ? std::max(wanted, m_distance - 6 * seconds)
                                   : std::min(wanted, m_distance + 0.7f * seconds);
  setPreviewFactor(m_previewFactor);
}

void SoundPlayer::CrossFadeMusic(MusicFile* musicOverride) {
  // A reference of its own, because the override is replaced below while the old file is still
  // needed.
  const Ref<MusicFile> before = m_musicOverride ? m_musicOverride : m_mainMusic;
  // Read before the old music is stopped, so that the next can go on from there.
  const double position = before ? m_audio->position(*before) : 0;
  if (before) m_audio->stop(*before, musicFade);
  m_musicOverride = Ref<MusicFile>(musicOverride);
  // Returning always leads to the town, even if the board's music was the main one before.
  if (!musicOverride) m_mainMusic = music(TestAudioLibraryMusic::MetaLoop);
  const Ref<MusicFile>& next = musicOverride ? m_musicOverride : m_mainMusic;
  if (!next) return;
  m_audio->play(*next, musicFade);
  if (next != before) m_audio->setPosition(*next, position);
  setAround(next.get());
}

void SoundPlayer::setPreviewFactor(float factor) {
  m_previewFactor = factor;
  // With a volume of 0.8, a preview at 0.5 and talk at 0.6, Audio gets 0.24. Whoever changes one
  // factor calls this with the others unchanged.
  m_audio->m_musicVolume = m_musicVolume * factor * m_distance;
}

void SoundPlayer::setSoundVolume(float volume) {
  m_audio->m_soundVolume = m_soundVolume = std::clamp(volume, 0.f, 1.f);
}

void SoundPlayer::setMusicVolume(float volume) {
  m_musicVolume = std::clamp(volume, 0.f, 1.f);
  // The same preview factor again, just to have the product worked out with the new volume.
  setPreviewFactor(m_previewFactor);
}

// Tells a stored volume from the 100 that the constructor assumes without one.
bool SoundPlayer::hasStoredSoundVolume() const { return m_preferences->has(soundVolumeKey); }
bool SoundPlayer::hasStoredMusicVolume() const { return m_preferences->has(musicVolumeKey); }

// Setting a volume doesn't store it; that takes this call. Only the player's own volumes are
// written, without the preview or the stepping back, so 0.35 is kept as 35.
void SoundPlayer::SaveInternalVolumeSettings() {
  m_preferences->setInt(soundVolumeKey, std::lround(100 * m_soundVolume));
  m_preferences->setInt(musicVolumeKey, std::lround(100 * m_musicVolume));
  m_preferences->save();
}

}  // namespace mirrowen
