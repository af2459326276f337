#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "engine/Event.h"
#include "engine/Math.h"

namespace engine {

class Stage;
struct FrameTime;

// Touches written down in a text file, one a line, for a run that nobody plays:
//
//   # when   what      where
//   30       press     540 960
//   32       move      540 700
//   40       release
//   1.5s     back
//   1.6s     type      Nell
//   2s       say       connection offline
//
// When is a frame or a time, counted from the start and growing from line to line. Where is in pixels from
// the upper left of a window of 1080 × 1920, whatever size the real one has. What is typed goes to the text
// field that was tapped last; what is said is for the program to understand.
class TouchScript {
 public:
  // Throws a std::runtime_error that names the line which can't be read.
  explicit TouchScript(const std::filesystem::path& file);

  // Does what was due up to now.
  void play(Stage& stage, const FrameTime& time, const Event<const std::string&>& said);

 private:
  enum class Action { Press, Move, Release, Back, Type, Say };
  struct Step {
    double when;
    bool inSeconds;
    Action action;
    Vector2 where;
    std::string text;
  };
  static Step parse(const std::string& line);

  std::vector<Step> m_steps;
  size_t m_next = 0;
  Vector2 m_finger;
};

}  // namespace engine
