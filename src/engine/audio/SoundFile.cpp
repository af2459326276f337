/*
 * Hands out recordings by path, so that all who ask for the same path share one object while
 * somebody holds it. Length and samples are read from the file when first asked for, and kept.
 */
#include "engine/audio/SoundFile.h"

#include <filesystem>
#include <unordered_map>

#include "engine/audio/Vorbis.h"

namespace engine {

template <class File>
static Ref<File> shared(const std::string& path) {
  static std::unordered_map<std::string, Weak<File>> loaded;
  // The map holds weak references: an entry outlives its file, and a later load fills it anew.
  Weak<File>& entry = loaded[path];
  if (entry) return entry.lock();
  if (!std::filesystem::exists(path)) return nullptr;
  Ref<File> file = make<File>(path);
  entry = file;
  return file;
}

Ref<SoundFile> SoundFile::load(const std::string& path) { return shared<SoundFile>(path); }
Ref<MusicFile> MusicFile::load(const std::string& path) { return shared<MusicFile>(path); }

double SoundFile::seconds() const {
  if (m_seconds < 0) m_seconds = Vorbis(m_path).seconds();
  return m_seconds;
}

double MusicFile::seconds() const {
  if (m_seconds < 0) m_seconds = Vorbis(m_path).seconds();
  return m_seconds;
}

const std::vector<int16_t>& SoundFile::samples() const {
  if (m_samples.empty()) {
    Vorbis file(m_path);
    constexpr int step = 4096;
    for (int read = step; read == step;) {
      const size_t before = m_samples.size();
      m_samples.resize(before + 2 * step);
      // A short block is the last one: 5000 frames come as 4096 and 904, and the vector grows to
      // 16384 values before it is cut to 10000.
      read = file.read(&m_samples[before], step);
      m_samples.resize(before + 2 * size_t(read));
    }
  }
  return m_samples;
}

}  // namespace engine
