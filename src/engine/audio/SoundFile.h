#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/Object.h"

namespace engine {

// A short recording. What is said about its plays holds until somebody says otherwise.
class SoundFile final : public Object {
 public:
  // For load().
  explicit SoundFile(std::string path) : m_path(std::move(path)) {}
  // An Ogg file, once for as long as somebody holds it. Null when there is none.
  static Ref<SoundFile> load(const std::string& path);

  // In seconds; a pitch of 2 is an octave higher.
  float m_delay = 0, m_pitch = 1, m_volume = 1;

  // At its own pitch.
  double seconds() const;

 private:
  friend class Audio;
  // Left and right by turns. Read when first needed; empty when the file is damaged.
  const std::vector<int16_t>& samples() const;

  std::string m_path;
  mutable double m_seconds = -1;
  mutable std::vector<int16_t> m_samples;
};

// A piece of music, which is read while it plays and begins anew at its end.
class MusicFile final : public Object {
 public:
  explicit MusicFile(std::string path) : m_path(std::move(path)) {}
  static Ref<MusicFile> load(const std::string& path);

  double seconds() const;

 private:
  friend class Audio;

  std::string m_path;
  mutable double m_seconds = -1;
};

}  // namespace engine
