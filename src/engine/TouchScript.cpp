/*
 * Reads a whole script into steps at construction and plays them back as input to a stage. `parse`
 * turns one line into a step or throws, and the constructor turns that into an error with file and
 * line. `play` is meant to be called again and again: `m_next` remembers how far it got, and each
 * call carries out the steps that have become due, in the order of the file.
 */
#include "engine/TouchScript.h"

#include <algorithm>
#include <array>
#include <sstream>
#include <stdexcept>

#include "engine/Console.h"
#include "engine/Files.h"
#include "engine/World.h"
#include "engine/canvas/InputField.h"
#include "engine/canvas/Stage.h"

namespace engine {

static constexpr Vector2 referenceSize{1080, 1920};

TouchScript::TouchScript(const std::filesystem::path& file) {
  const std::optional<std::string> text = readFile(file);
  if (!text) throw std::runtime_error("There is no file " + file.string());
  std::istringstream lines(*text);
  std::string line;
  // Blank lines and remarks are counted too, so the number in the error fits the file.
  for (int number = 1; std::getline(lines, line); ++number) {
    if (line.find_first_not_of(" \t\r") == line.npos || line.starts_with('#')) continue;
    try {
      m_steps.push_back(parse(line));
    } catch (const std::exception&) {
      throw std::runtime_error(
          file.string() + ", line " + std::to_string(number) +
          ": expected a time, then press X Y, move X Y, release, back, type TEXT or say TEXT");
    }
  }
}

TouchScript::Step TouchScript::parse(const std::string& line) {
  // In the order of `Action`, because the index found here is cast to it.
  static constexpr std::array<std::string_view, 6> names = {
      "press", "move", "release", "back", "type", "say"};
  std::istringstream words(line);
  std::string when, what;
  words >> when >> what;
  const auto name = std::find(names.begin(), names.end(), what);
  size_t digits = 0;
  // The members are initialised from left to right, so `digits` is set by the time `inSeconds`
  // reads it: "1.5s" leaves "s", "30" leaves nothing. An unknown word gives an action past the
  // last one, which is refused below.
  Step step{std::stod(when, &digits), when.substr(digits) == "s", Action(name - names.begin()), {}, {}};
  const bool isTime = step.inSeconds || digits == when.size();
  const bool needsPlace = step.action == Action::Press || step.action == Action::Move;
  if (!isTime || name == names.end() || (needsPlace && !(words >> step.where.x >> step.where.y))) {
    throw std::invalid_argument(line);
  }
  if (step.action >= Action::Type) std::getline(words >> std::ws, step.text);
  // If there is nothing but blanks, npos + 1 is 0 and the whole text goes.
  step.text.erase(step.text.find_last_not_of(" \t\r") + 1);
  return step;
}

void TouchScript::play(Stage& stage, const FrameTime& time, const Event<const std::string&>& said) {
  // A canvas lies in the middle of a window of another shape, as large as it can.
  const Vector2 size = stage.size();
  const float scale = std::min(size.x / referenceSize.x, size.y / referenceSize.y);
  while (m_next < m_steps.size()) {
    const Step& step = m_steps[m_next];
    // The first step that isn't due holds up all behind it, even one with an earlier time.
    if (step.when > (step.inSeconds ? time.unscaledNow : double(time.frame))) return;
    // Moved on before the step is carried out, so a step that throws isn't repeated at the next
    // call.
    ++m_next;
    // Scripts count y downwards, the stage upwards. In a window of 540 × 960 the scale is 0.5, and
    // 540 700 lands at 270, 610.
    const Vector2 fromCenter = (step.where - referenceSize * 0.5f) * scale;
    const Vector2 place{size.x / 2 + fromCenter.x, size.y / 2 - fromCenter.y};
    switch (step.action) {
      case Action::Press:
        stage.pointerDown(0, m_finger = place);
        break;
      case Action::Move:
        stage.pointerMove(0, m_finger = place);
        break;
      case Action::Release:
        // A release has no place of its own and happens where the finger was last.
        stage.pointerUp(0, m_finger);
        break;
      case Action::Back:
        stage.back.raise();
        break;
      case Action::Type:
        if (InputField* field = stage.focus()) {
          field->type(step.text);
        } else {
          Console::write(ConsoleLevel::Warning,
                         "No text field was tapped to type \"" + step.text + "\" into");
        }
        break;
      case Action::Say:
        said.raise(step.text);
        break;
    }
  }
}

}  // namespace engine
