/*
 * Decodes an Ogg Vorbis file through vorbisfile into 16-bit stereo. The constructor drops a stream
 * that can't be opened, and a null stream then stands for an empty file: no length, no seeking, no
 * frames.
 */
#include "engine/audio/Vorbis.h"

#include <vorbis/vorbisfile.h>

#include <algorithm>

#include "engine/FilesAhead.h"

namespace engine {

struct Vorbis::Stream {
  OggVorbis_File file;
  // One that can't be opened leaves nothing to clear.
  bool open = false;
  ~Stream() {
    if (open) ov_clear(&file);
  }
};

Vorbis::Vorbis(const std::string& path) : m_stream(std::make_unique<Stream>()) {
  m_stream->open = ov_fopen(path.c_str(), &m_stream->file) == 0;
  if (!m_stream->open) m_stream.reset();
  if (m_stream) keepInMind(path);
}

Vorbis::~Vorbis() = default;

// An error comes as a negative number and counts as 0.
double Vorbis::seconds() const { return m_stream ? std::max(ov_time_total(&m_stream->file, -1), 0.0) : 0; }

void Vorbis::seek(double second) {
  if (m_stream) ov_time_seek(&m_stream->file, second);
}

int Vorbis::read(int16_t* stereo, int frames) {
  int done = 0;
  while (m_stream && done < frames) {
    float** sides = nullptr;
    int section = 0;
    // One call may give fewer frames than asked for, so the loop goes on until there are enough.
    const long count = ov_read_float(&m_stream->file, &sides, frames - done, &section);
    if (count == OV_HOLE) continue;
    // 0 is the end and a negative number an error; only a hole, a gap in the data, is passed over.
    if (count <= 0) break;
    const float* const left = sides[0];
    const float* const right = ov_info(&m_stream->file, section)->channels > 1 ? sides[1] : left;
    const auto sample = [](float value) { return int16_t(std::clamp(value, -1.f, 1.f) * 32767); };
    for (long i = 0; i < count; ++i) {
      *stereo++ = sample(left[i]);
      *stereo++ = sample(right[i]);
    }
    done += int(count);
  }
  return done;
}

}  // namespace engine
