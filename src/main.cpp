/*
 * Runs the game from the command line and can record it as pictures and sound. main has the
 * arguments read into Options, and play builds the app and the game from them and runs frame after
 * frame. Meanwhile Strip keeps copies of chosen frames and Recording collects the mixed audio;
 * both are written once the loop has ended. Errors travel as exceptions up to main, which prints
 * them and returns 1.
 */
#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "engine/App.h"
#include "engine/Device.h"
#include "engine/Files.h"
#include "engine/FilesAhead.h"
#include "engine/audio/Heard.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "shell/Game.h"

using namespace mirrowen;

#if __has_feature(address_sanitizer)
// Drivers of displays lose a little, and so does the system's bus. The tests look for leaks of ours.
extern "C" int __lsan_is_turned_off() { return 1; }
#endif

// A new option needs its lines here and a branch in readOptions, since refuse sends people to this
// text.
static const char usage[] = R"(./play [options]

  --size WxH        the size of the window, in pixels
  --offscreen       draw into memory, without a window
  --frames N        end after so many frames
  --picture FILE    write the last frame to a PNG file
  --strip N[/K]     write the last N frames instead, every second or Kth one, in rows of ten
  --sound FILE      write what is heard to a WAV file, and name each sound in the log; with --offscreen
  --script FILE     play the touches that FILE lists, such as "30 press 540 960"; see README.md. Places are
                    those of a picture of 1080x1920, whatever --size is
  --link LINK       start the game with a link: mirrowen://popup/open?id=store
  --page NAME       show nothing but a template of assets/templates: pages/Parts shows all parts of screens
  --set NAME=VALUE  change a setting for this run, as often as you like:
                      backend.file=FILE         share a backend with other installs
                      backend.connection=HOW    online, offline, failing, slow or muddled, and the
                                                seconds that an answer takes: "slow 2.5"
                      delivery.folder=FOLDER    what is published on the net after the game was
                                                installed (src/delivery/ContentNetwork.h)
                      delivery.packages=false   all of the game came with it
                      terms.required=false      begin without accepting the terms
                      tutorials.enabled=false   play without lessons
                      play.board=NAME           play a board on its own, from its first item on: a row of
                                                content/gameplay/boardDefinitions.json; nothing is kept
                      play.report=FOLDER        go on where a tester has reported something; only
                                                in builds for development
  --help
)";

namespace {

// The defaults stand for options that weren't given: no limit of frames, no files to write, and a
// strip of just the last frame.
struct Options {
  App::Options app;
  // 0 plays until the window is closed.
  long frames = 0;
  std::string picture;
  // How many of the last frames go into the picture, and which of them.
  long strip = 1, stripStep = 2;
  std::string sound;
  std::string link;
  Game::Options game;
};

// It throws instead of ending the program, so that main reports wrong options the same way as
// later errors.
[[noreturn]] void refuse(const std::string& why) { throw std::invalid_argument(why + "; see ./play --help"); }

// The whole text as a number from 1 on, else 0.
long readCount(std::string_view text) {
  long number = 0;
  const char* end = text.data() + text.size();
  const auto [read, error] = std::from_chars(text.data(), end, number);
  // Text has to be used up to its end: "60x" gives 0, and so do an empty text, "-5" and a number
  // too large for a long. Callers can therefore take 0 as a refusal.
  return error == std::errc() && read == end ? std::max(0L, number) : 0;
}

void readStrip(const std::string& value, Options& options) {
  constexpr long most = 200;
  const size_t slash = value.find('/');
  // Without a slash the position is npos, and substr takes the whole text; stripStep then keeps
  // its default. "60/3" gives 60 and 3, while "60/" gives a step of 0 and is refused below.
  options.strip = readCount(std::string_view(value).substr(0, slash));
  if (slash != std::string::npos) options.stripStep = readCount(std::string_view(value).substr(slash + 1));
  if (!options.strip || !options.stripStep) {
    refuse("--strip needs a number of frames, such as 60, or 60/3 for every third one; not " + value);
  }
  if (options.strip / options.stripStep > most) {
    // The step suggested is the smallest that passes the check above. For 1000/2, which would be
    // 500 pictures, it is 1000 / 201 + 1 = 5, and 1000 / 5 is exactly 200.
    refuse("A strip has room for " + std::to_string(most) + " pictures: try --strip " +
           std::to_string(options.strip) + "/" + std::to_string(options.strip / (most + 1) + 1));
  }
}

Options readOptions(int count, char** arguments) {
  Options options;
  for (int i = 1; i < count; ++i) {
    const std::string name = arguments[i];
    if (name == "--help") {
      std::fputs(usage, stdout);
      std::exit(0);
    }
    if (name == "--offscreen") {
      options.app.window = false;
      continue;
    }
    // Options without a value have been dealt with above, so from here on the next argument
    // belongs to this one. At the end of the line it can't be told whether the name or the value
    // is wrong, so the message names both.
    if (++i == count) refuse("Unknown option, or one without its value: " + name);
    const char* value = arguments[i];
    if (name == "--size") {
      Vector2Int& size = options.app.size;
      int end = 0;
      // %n stores how many characters were read and isn't counted in the result, so 2 means both
      // numbers were found. For "540x960p" end is 7, and the "p" there has it refused.
      if (std::sscanf(value, "%dx%d%n", &size.x, &size.y, &end) != 2 || value[end] ||
          std::min(size.x, size.y) < 1 || std::max(size.x, size.y) > 8192) {
        refuse(std::string("--size needs pixels, such as 540x960, and 8192 at most; not ") + value);
      }
    } else if (name == "--frames") {
      options.frames = readCount(value);
      if (!options.frames) refuse(std::string("--frames needs a number from 1 on, not ") + value);
    } else if (name == "--picture") {
      options.picture = value;
    } else if (name == "--strip") {
      readStrip(value, options);
    } else if (name == "--sound") {
      options.sound = value;
    } else if (name == "--link") {
      options.link = value;
    } else if (name == "--page") {
      options.game.page = value;
    } else if (name == "--set") {
      if (!std::strchr(value, '=')) refuse(std::string("--set needs NAME=VALUE, not ") + value);
      // Each setting goes on a line of its own, in the order given.
      options.game.settings += std::string(value) + "\n";
    } else if (name == "--script") {
      options.app.touches = value;
    } else {
      refuse("Unknown option: " + name);
    }
  }
  // Rules between two options wait until all are read, so their order on the command line doesn't
  // matter. Without a window nobody can close the game, so it needs a number of frames.
  if (!options.app.window && options.frames == 0) refuse("--offscreen needs --frames");
  if (options.strip > 1 && options.picture.empty()) refuse("--strip needs --picture");
  if (options.app.window && !options.sound.empty()) refuse("--sound needs --offscreen");
  return options;
}

// Frames beside each other, so that one can look at a motion.
class Strip {
 public:
  void add(const Surface& frame) {
    // The pixels are copied, as the surface passed in belongs to the app, which goes on drawing.
    m_frames.push_back(make<Surface>(frame.width(), frame.height()));
    for (int y = 0; y < frame.height(); ++y)
      std::copy_n(frame.row(y), frame.width(), m_frames.back()->row(y));
  }
  bool savePng(const std::string& path) const {
    // There must be at least one frame, and all must be as large as the first. play sees to the
    // former by adding the last frame before it saves.
    const int width = m_frames[0]->width(), height = m_frames[0]->height(), count = int(m_frames.size());
    // The number of rows is rounded up: 23 frames make a picture 10 frames wide and (23 + 9) / 10
    // = 3 frames high.
    Surface all(width * std::min(count, Row), height * ((count + Row - 1) / Row));
    for (int i = 0; i < count; ++i) {
      for (int y = 0; y < height; ++y) {
        // Frame 12, counted from 0, lands in row 1 and column 2: its lines start one frame height
        // down and two widths in.
        std::copy_n(m_frames[size_t(i)]->row(y), width, all.row(i / Row * height + y) + i % Row * width);
      }
    }
    return all.savePng(path);
  }

 private:
  static constexpr int Row = 10;
  std::vector<Ref<Surface>> m_frames;
};

// What is heard and felt, as a WAV file and in the log.
class Recording {
 public:
  explicit Recording(App& app) : m_app(app) {
    // Also what is heard while the game ends, after this.
    heard().add(app, [&app](const std::string& name, float delay) {
      char time[20];
      // The delay is added so that the log tells when the sound begins, not when it was asked for:
      // 12.5 with a delay of 0.25 is logged as 12.75.
      std::snprintf(time, sizeof time, "%7.2f s ", app.world().time.unscaledNow + double(delay));
      Log::MessageRelease("Heard at " + (time + name));
    });
  }
  void addFrame() {
    // Each call adds a sixtieth of a second, whatever time the frame really took. At a rate of
    // 48000 that would be 800 pairs of left and right.
    constexpr size_t frames = Audio::Rate / 60;
    float stereo[2 * frames];
    m_app.audio().mix(stereo, frames);
    // Values from -1 to 1 become 16-bit numbers: 1 gives 32767, and 0.5 is rounded to 16384.
    for (const float value : stereo) m_samples.push_back(int16_t(std::lround(value * 32767)));
  }
  void save(const std::string& path) const {
    const auto size = uint32_t(m_samples.size() * sizeof(int16_t));
    const uint32_t rate = Audio::Rate;
    std::string file;
    // The bytes go in just as they lie in memory, so the type of each argument decides the width
    // of its field. An argument of another type would shift all that follows.
    const auto add = [&file](const auto... values) {
      (file.append(reinterpret_cast<const char*>(&values), sizeof values), ...);
    };
    file += "RIFF";
    // This length leaves out the first 8 bytes of the file: 4 for "WAVE", 24 for the format and 8
    // for the head of the data make 36, and the samples come on top.
    add(size + 36);
    file += "WAVEfmt ";
    // Plain samples in two channels: 2 channels of 2 bytes are 4 bytes for each moment, hence rate
    // * 4 bytes a second.
    add(uint32_t(16), uint16_t(1), uint16_t(2), rate, rate * 4, uint16_t(4), uint16_t(16));
    file += "data";
    add(size);
    file.append(reinterpret_cast<const char*>(m_samples.data()), size);
    replaceFile(path, file);
  }

 private:
  App& m_app;
  std::vector<int16_t> m_samples;
};

}  // namespace

static void play(const Options& options) {
  if (options.app.window) readFilesAhead(Device::detect("mirrowen").dataFolder);
  App app("Mirrowen", options.app);
  app.launchLink = options.link;
  // The app must outlive the game and the recording, which refer to it. Being declared first, it
  // is destroyed last.
  const Game game(app, options.game);
  Strip strip;
  std::optional<Recording> recording;
  if (!options.sound.empty()) recording.emplace(app);
  // The count is compared after a frame has run, so the last one leaves the loop before the body:
  // with --frames 3 the body runs twice. A limit of 0 is never met, as counting starts at 1.
  for (long frame = 1; app.runFrame() && frame != options.frames; ++frame) {
    const long left = options.frames - frame;
    // left is how many frames are still to come. With --frames 10 --strip 6/2, frames 6 and 8 are
    // kept here, and frame 10 is added after the loop.
    if (left > 0 && left < options.strip && left % options.stripStep == 0) strip.add(app.picture());
    if (recording) recording->addFrame();
  }
  Injection::Disable();
  if (recording) recording->save(options.sound);
  // The last frame is added in any case, also when the window was closed early, so savePng has
  // something to write.
  strip.add(app.picture());
  if (!options.picture.empty() && !strip.savePng(options.picture)) {
    throw std::runtime_error("Can't write " + options.picture);
  }
}

int main(int count, char** arguments) {
  bool hasWindow = false;
  try {
    const Options options = readOptions(count, arguments);
    // Only a game without a limit of frames shows its error in a dialog. The flag stays false
    // while options are read, so wrong ones are just printed.
    hasWindow = options.app.window && options.frames == 0;
    play(options);
    return 0;
  } catch (const NoDisplay&) {
    std::fputs(
        "There is no display to open a window on: use ./play --offscreen --frames 60 --picture out.png\n",
        stderr);
  } catch (const std::exception& e) {
    std::fprintf(stderr, "%s\n", e.what());
    if (hasWindow) Window::tell("Mirrowen", e.what());
  }
  // Only the handlers above lead here.
  return 1;
}
