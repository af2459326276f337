/*
 * Plays short sounds as voices and long music as tracks, and mixes both into stereo floats. Calls
 * to play and stop change the two lists; mix() reads them on the thread of the audio device, so
 * both sides take m_mutex. Time moves on in one of two ways: while somebody listens, mix()
 * advances positions and volumes by the frames it delivers, and otherwise update() does it by the
 * seconds that pass. update() also removes what has ended.
 */
#include "engine/audio/Audio.h"

#include <SDL.h>

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <string>

#include "engine/Console.h"
#include "engine/Files.h"
#include "engine/audio/Heard.h"
#include "engine/audio/Vorbis.h"

namespace engine {

// A sound that is being played. `at` counts its own frames, below zero while it waits.
struct Audio::Voice {
  Ref<SoundFile> sound;
  // Null when nobody hears them.
  const std::vector<int16_t>* samples;
  // A step of 2 takes two frames of the recording for each one delivered, which plays it twice as
  // fast and an octave higher.
  double at, frames, step;
  float volume;
  double began;
};

struct Audio::Track {
  Ref<MusicFile> music;
  // What is heard around a place belongs to the sounds, and is as loud as they are set.
  bool isAround;
  std::unique_ptr<Vorbis> stream;
  // In seconds, unlike the position of a voice, which counts frames.
  double at = 0;
  // Now, where it is going, and by how much a second.
  float volume = 0, target = 1, speed = 0;
  // Kept from one mix to the next to save allocating it each time.
  std::vector<int16_t> buffer;
};

// The recordings of one sound that take turns.
struct Audio::Row {
  std::string name;
  std::vector<Ref<SoundFile>> sounds;
  // Which recording comes next, and when the row was last used, by the clock m_now.
  size_t next = 0;
  double last = -1;
};

struct Audio::Speaker {
  // Zero means that no device is open.
  SDL_AudioDeviceID device = 0;

  explicit Speaker(Audio& audio) {
    // Asking for one that is not there would fill the console.
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0 || SDL_GetNumAudioDevices(0) == 0) return;
    SDL_AudioSpec wish{};
    wish.freq = Rate;
    wish.format = AUDIO_F32SYS;
    wish.channels = 2;
    wish.samples = 512;
    wish.userdata = &audio;
    wish.callback = [](void* audio, Uint8* to, int bytes) {
      // A frame is two floats, 8 bytes, so 4096 bytes are 512 frames.
      static_cast<Audio*>(audio)->mix(reinterpret_cast<float*>(to), bytes / int(2 * sizeof(float)));
    };
    // Allowing no changes makes SDL convert for the hardware, so mix() can rely on stereo floats
    // at Rate. The device starts paused.
    device = SDL_OpenAudioDevice(nullptr, 0, &wish, nullptr, 0);
  }
  ~Speaker() {
    if (device) SDL_CloseAudioDevice(device);
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
  }
};

// Memory counts as heard from the start though no device is open; whoever wants the sound calls
// mix().
Audio::Audio(Output output) : m_heard(output == Output::Memory), m_hasSpeaker(output == Output::Speaker) {
  if (m_hasSpeaker) openSpeaker();
}

void Audio::openSpeaker() {
  m_speaker = std::make_unique<Speaker>(*this);
  // Without a device m_heard stays false, and update() keeps time in silence.
  if (!m_speaker->device) return m_speaker.reset();
  {
    const std::lock_guard lock(m_mutex);
    beginToListen();
  }
  // Comes after beginToListen(), so that the first callback finds samples and streams ready, and
  // outside the lock that the callback takes.
  SDL_PauseAudioDevice(m_speaker->device, 0);
}

// Gives voices and tracks that ran unheard what they need to be mixed, from the point they have
// reached by now. The caller holds m_mutex.
void Audio::beginToListen() {
  m_heard = true;
  for (const auto& voice : m_voices) voice->samples = &voice->sound->samples();
  for (const auto& track : m_tracks) {
    track->stream = std::make_unique<Vorbis>(track->music->m_path);
    track->stream->seek(track->at);
  }
}

Audio::~Audio() = default;

static Ref<Audio>& used() {
  // Until use() puts another in its place there is one without output, so callers of current()
  // need not ask.
  static Ref<Audio> audio = make<Audio>(Audio::Output::None);
  return audio;
}

Audio& Audio::current() { return *used(); }
void Audio::use(Ref<Audio> audio) { used() = std::move(audio); }

Event<const std::string&, float>& heard() {
  static Event<const std::string&, float> event;
  return event;
}

static void tell(const std::string& path, float delay) {
  // Listeners get the bare name, "click" for "sounds/click.ogg". Without any, the work on the path
  // is saved.
  if (!heard().empty()) heard().raise(std::filesystem::path(path).stem(), delay);
}

void Audio::play(SoundFile& sound) {
  auto voice = std::make_unique<Voice>();
  voice->sound = Ref<SoundFile>(&sound);
  voice->samples = m_heard ? &sound.samples() : nullptr;
  // The lower bound also keeps the voice moving: with a step of zero it would never end.
  voice->step = std::clamp(sound.m_pitch, 0.1f, 10.f);
  voice->frames = sound.seconds() * Rate;
  // Scaled by the step because the wait is counted down in steps as well. Half a second at step 2
  // starts at -Rate, and Rate / 2 delivered frames bring it to zero.
  voice->at = -double(std::max(sound.m_delay, 0.f)) * Rate * voice->step;
  voice->volume = sound.m_volume;
  voice->began = m_now;
  constexpr double instant = 0.03;
  {
    const std::lock_guard lock(m_mutex);
    // The same sound started twice within 0.03 seconds would just be louder, so the second is
    // dropped and not told to listeners either. One with a delay is let through.
    const bool doubled = std::ranges::any_of(m_voices, [&](const auto& other) {
      return other->sound == &sound && m_now - other->began < instant && sound.m_delay <= 0;
    });
    if (doubled) return;
    m_voices.push_back(std::move(voice));
  }
  // Told after the lock is released, so a listener may call back into this class.
  tell(sound.m_path, std::max(sound.m_delay, 0.f));
}

Audio::Row& Audio::row(std::string_view name) {
  for (const auto& row : m_rows) {
    if (row->name == name) return *row;
  }
  // Who builds the program alone has none.
  static Row silence;
  std::error_code isMissing;
  // is_empty() gives false when it fails, so a folder that is not there shows in the error code
  // alone.
  if (std::filesystem::is_empty(assetPath("sounds"), isMissing) || isMissing) return silence;
  // The row is kept even if no recording is found, so a missing sound is searched for and warned
  // about once.
  Row& row = *m_rows.emplace_back(std::make_unique<Row>());
  row.name = name;
  const std::string path = assetPath("sounds/" + row.name).string();
  if (Ref<SoundFile> only = SoundFile::load(path + ".ogg")) row.sounds.push_back(std::move(only));
  // Takes "tap-1.ogg", "tap-2.ogg" and so on up to the first gap; a "tap-4.ogg" without a
  // "tap-3.ogg" is not found.
  for (int i = 1; Ref<SoundFile> one = SoundFile::load(path + "-" + std::to_string(i) + ".ogg"); ++i) {
    row.sounds.push_back(std::move(one));
  }
  if (row.sounds.empty() && !name.empty())
    Console::write(ConsoleLevel::Warning, "There is no sound " + row.name);
  return row;
}

void Audio::play(std::string_view name, float pitch, float volume, float delay) {
  Row& row = this->row(name);
  if (row.sounds.empty()) return;
  constexpr double silence = 0.5;
  // After a pause of more than half a second the row begins anew.
  if (m_now - row.last > silence) row.next = 0;
  row.last = m_now;
  SoundFile& sound = *row.sounds[row.next];
  // The highest alone, over and over, would rattle.
  if (++row.next == row.sounds.size()) row.next /= 2;
  // These are set on the shared sound, but play() copies them into the voice, so those already
  // playing keep their own.
  sound.m_delay = delay;
  sound.m_pitch = pitch;
  sound.m_volume = volume;
  play(sound);
}

void Audio::stop(std::string_view name) {
  for (const Ref<SoundFile>& sound : row(name).sounds) stop(*sound);
}

bool Audio::isPlaying(std::string_view name) {
  const std::vector<Ref<SoundFile>>& sounds = row(name).sounds;
  return std::ranges::any_of(sounds, [this](const auto& sound) { return isPlaying(*sound); });
}

void Audio::stop(const SoundFile& sound) {
  const std::lock_guard lock(m_mutex);
  std::erase_if(m_voices, [&](const auto& voice) { return voice->sound == &sound; });
}

bool Audio::isPlaying(const SoundFile& sound) const {
  const std::lock_guard lock(m_mutex);
  // A voice still waiting for its delay counts as playing; one that has ended but is not yet
  // removed does not.
  return std::ranges::any_of(
      m_voices, [&](const auto& voice) { return voice->sound == &sound && voice->at < voice->frames; });
}

// The caller holds m_mutex.
Audio::Track* Audio::find(const MusicFile& music) const {
  for (const auto& track : m_tracks) {
    if (track->music == &music) return track.get();
  }
  return nullptr;
}

void Audio::play(MusicFile& music, float fade) {
  // Stands before the lock because isPlaying() takes it too. Music that is fading out counts as
  // not playing, so it is told again.
  if (!isPlaying(music)) tell(music.m_path, 0);
  const std::lock_guard lock(m_mutex);
  // Music that is still fading out is picked up where it is, at its present position and volume.
  Track* track = find(music);
  if (!track) {
    track = m_tracks.emplace_back(std::make_unique<Track>()).get();
    track->music = Ref<MusicFile>(&music);
    track->isAround = music.m_path.ends_with("-around.ogg");
    if (m_heard) track->stream = std::make_unique<Vorbis>(music.m_path);
  }
  track->target = 1;
  // Volume per second: a fade of 2 seconds moves it by 0.5 each second.
  track->speed = fade > 0 ? 1 / fade : 0;
  if (fade <= 0) track->volume = 1;
}

void Audio::stop(const MusicFile& music, float fade) {
  const std::lock_guard lock(m_mutex);
  Track* const track = find(music);
  if (!track) return;
  // The track stays in the list while it fades, and update() removes it once it is silent.
  track->target = 0;
  track->speed = fade > 0 ? 1 / fade : 0;
  if (fade <= 0) track->volume = 0;
}

bool Audio::isPlaying(const MusicFile& music) const {
  const std::lock_guard lock(m_mutex);
  const Track* const track = find(music);
  return track && track->target > 0;
}

double Audio::position(const MusicFile& music) const {
  const std::lock_guard lock(m_mutex);
  const Track* const track = find(music);
  return track ? track->at : 0;
}

void Audio::setPosition(const MusicFile& music, double second) {
  const double length = music.seconds();
  const std::lock_guard lock(m_mutex);
  Track* const track = find(music);
  if (!track || length <= 0) return;
  // Wraps around the end: second 75 of a piece of 60 becomes 15. Negative values become 0.
  track->at = std::fmod(std::max(second, 0.0), length);
  if (track->stream) track->stream->seek(track->at);
}

// Moves volumes on their way.
void Audio::advance(double seconds) {
  for (const auto& track : m_tracks) {
    const float step = track->speed * float(seconds);
    // Stops exactly at the target, which update() relies on when it compares volumes with zero.
    track->volume = track->volume < track->target ? std::min(track->volume + step, track->target)
                                                  : std::max(track->volume - step, track->target);
  }
}

void Audio::setPaused(bool paused) {
  m_paused = paused;
  if (!m_hasSpeaker) return;
  if (!paused) return openSpeaker();
  // The device is closed first, so no callback runs while m_heard changes. From then on update()
  // moves everything along.
  m_speaker.reset();
  m_heard = false;
}

void Audio::update(double seconds) {
  m_now += seconds;
  const std::lock_guard lock(m_mutex);
  // While it is heard, mix() does this; doing it here too would let time run twice as fast.
  if (!m_heard || m_paused) {
    advance(seconds);
    for (const auto& voice : m_voices) voice->at += seconds * Rate * voice->step;
    for (const auto& track : m_tracks) {
      const double length = track->music->seconds();
      track->at = length > 0 ? std::fmod(track->at + seconds, length) : 0;
    }
  }
  std::erase_if(m_voices, [](const auto& voice) { return voice->at >= voice->frames; });
  std::erase_if(m_tracks, [](const auto& track) { return track->target == 0 && track->volume == 0; });
}

// When much is heard at once, the loudest moments are rounded instead of cut off.
static float rounded(float value) {
  constexpr float straight = 0.65f, room = 0.2f;
  // Up to 0.65 nothing changes; beyond that the value nears 0.85 without passing it. A value of
  // 1.0 is 0.35 over and comes out at about 0.84.
  const float over = std::abs(value) - straight;
  return over > 0 ? std::copysign(straight + room * std::tanh(over / room), value) : value;
}

void Audio::mix(float* stereo, int frames) {
  std::fill_n(stereo, 2 * frames, 0.f);
  const std::lock_guard lock(m_mutex);
  if (!m_heard) beginToListen();
  const float soundVolume = m_soundVolume, musicVolume = m_musicVolume;
  for (const auto& voice : m_voices) {
    const std::vector<int16_t>& samples = *voice->samples;
    const float volume = voice->volume * soundVolume / 32768;
    // Index of the last frame. Each step also reads the frame after its own, so a voice has to end
    // before this one. An empty recording gives -1 and ends at once.
    const auto last = int64_t(samples.size() / 2) - 1;
    for (int i = 0; i < frames; ++i, voice->at += voice->step) {
      // Rounds down instead of towards zero, so -0.5 still counts as waiting.
      const auto at = int64_t(std::floor(voice->at));
      if (at < 0) continue;
      if (at >= last) {
        // Marks it as ended; update() removes it.
        voice->at = voice->frames;
        break;
      }
      const auto part = float(voice->at - double(at));
      for (size_t side = 0; side < 2; ++side) {
        const float now = samples[size_t(at) * 2 + side], next = samples[size_t(at) * 2 + 2 + side];
        // At 10.25 this is three quarters of frame 10 and one quarter of frame 11.
        stereo[size_t(i) * 2 + side] += (now + (next - now) * part) * volume;
      }
    }
  }
  for (const auto& track : m_tracks) {
    track->buffer.assign(size_t(frames) * 2, 0);
    int read = track->stream->read(track->buffer.data(), frames);
    track->at += double(frames) / Rate;
    if (read < frames) {
      // From the start, without a gap.
      track->stream->seek(0);
      // With 512 frames wanted and 200 left, 312 come from the start, and that is the new
      // position.
      track->at = double(frames - read) / Rate;
      track->stream->read(&track->buffer[size_t(read) * 2], frames - read);
    }
    const float from = track->volume;
    // The same way that advance() goes at the end of this method. Spread over the block here, it
    // makes a fade without steps.
    const float way = std::min(track->speed * float(frames) / Rate, std::abs(track->target - from));
    const float to = from < track->target ? from + way : from - way;
    for (int i = 0; i < 2 * frames; ++i) {
      const float part = float(i) / float(2 * frames);
      // Glides from the music volume of the last block to the present one, so that a change of the
      // setting does not click.
      const float music = m_mixedVolume + (musicVolume - m_mixedVolume) * part;
      // By the root, one piece that goes and one that comes are together as loud as either.
      const float volume =
          std::sqrt(from + (to - from) * part) * (track->isAround ? soundVolume : music) / 32768;
      stereo[i] += float(track->buffer[size_t(i)]) * volume;
    }
  }
  // Stored after the loop, as all tracks need the old value for their glide.
  m_mixedVolume = musicVolume;
  advance(double(frames) / Rate);
  // Applied to the finished sum, since single voices that are low enough can still be too loud
  // together.
  std::transform(stereo, stereo + 2 * frames, stereo, rounded);
}

}  // namespace engine
