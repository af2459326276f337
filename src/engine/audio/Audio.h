#pragma once

#include <atomic>
#include <memory>
#include <mutex>
#include <string_view>
#include <vector>

#include "engine/Object.h"
#include "engine/audio/SoundFile.h"

namespace engine {

// All that the player hears: any number of short sounds, and pieces of music that fade into each other.
//
// Without a speaker everything goes on as if there were one, at no cost: sounds end after their time, and
// music moves on.
class Audio final : public Object {
 public:
  // Memory gives the sound to whoever calls mix(), and so does None from the first call on.
  enum class Output { Speaker, Memory, None };
  // Where no speaker can be opened, there is none.
  explicit Audio(Output output);
  ~Audio() override;

  // The one that buttons use; silent until there is one.
  static Audio& current();
  static void use(Ref<Audio> audio);

  // From 0 to 1. The speaker's own thread reads them.
  std::atomic<float> m_soundVolume = 1, m_musicVolume = 1;

  // The same sound twice in an instant is one.
  void play(SoundFile& sound);
  // By its name in the assets, "button". Of those with several recordings (coin-1, coin-2 …) each play takes
  // the next, after the last one that in the middle, and after a short silence the first.
  void play(std::string_view name, float pitch = 1, float volume = 1, float delay = 0);
  void stop(const SoundFile& sound);
  void stop(std::string_view name);
  bool isPlaying(const SoundFile& sound) const;
  bool isPlaying(std::string_view name);

  // Fades in within so many seconds, from where it is when it plays already.
  void play(MusicFile& music, float fade = 0);
  // Ends once it has faded out.
  void stop(const MusicFile& music, float fade = 0);
  // Not fading out.
  bool isPlaying(const MusicFile& music) const;
  // Where it is, in seconds; 0 when it doesn't play.
  double position(const MusicFile& music) const;
  void setPosition(const MusicFile& music, double second);

  // Silent, while everything goes on. The speaker may sleep meanwhile.
  void setPaused(bool paused);
  // Every frame.
  void update(double seconds);
  // What comes next, left and right by turns.
  static constexpr int Rate = 44100;
  void mix(float* stereo, int frames);

 private:
  struct Voice;
  struct Track;
  struct Speaker;
  struct Row;

  Track* find(const MusicFile& music) const;
  Row& row(std::string_view name);
  void advance(double seconds);
  void openSpeaker();
  void beginToListen();

  // What the speaker's own thread reads. Only the main thread adds and removes, and counts references.
  mutable std::mutex m_mutex;
  std::vector<std::unique_ptr<Voice>> m_voices;
  std::vector<std::unique_ptr<Track>> m_tracks;
  std::vector<std::unique_ptr<Row>> m_rows;
  double m_now = 0;
  // The music's volume at the end of the last mix, from where it glides: a jump would click.
  float m_mixedVolume = 0;
  bool m_heard, m_hasSpeaker = false, m_paused = false;
  // Last, so that it falls silent before all else goes.
  std::unique_ptr<Speaker> m_speaker;
};

}  // namespace engine
