#pragma once

#include <cstdint>
#include <memory>
#include <string>

namespace engine {

// Reads an Ogg file from its beginning to its end, as stereo at Audio's rate.
class Vorbis {
 public:
  // Damaged or missing files are empty.
  explicit Vorbis(const std::string& path);
  ~Vorbis();

  double seconds() const;
  void seek(double second);
  // Gives how many frames there were; fewer than asked for only at the end.
  int read(int16_t* stereo, int frames);

 private:
  struct Stream;
  std::unique_ptr<Stream> m_stream;
};

}  // namespace engine
