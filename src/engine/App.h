#pragma once

#include <filesystem>
#include <optional>

#include "engine/Clock.h"
#include "engine/TouchScript.h"
#include "engine/Window.h"
#include "engine/World.h"
#include "engine/audio/Audio.h"
#include "engine/canvas/Stage.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Surface.h"

namespace engine {

// The program as somebody plays it: a world, the stage that shows it, and the loop that keeps both moving.
// Without a window it draws into memory, sixty frames to a second of its own time, however long they take.
class App final : public Object {
 public:
  struct Options {
    bool window = true;
    // In pixels; 0 chooses a size.
    Vector2Int size;
    // A file of touches to play, or empty.
    std::filesystem::path touches;
  };

  // Throws NoDisplay where no window can be opened, and a std::runtime_error when the touches can't be read.
  App(const char* title, const Options& options);
  ~App() override;

  // The time as the program is to see it. Without a window it goes with the frames.
  const Ref<Clock>& clock() const { return m_programClock; }
  // What a line of the touch script says.
  Event<const std::string&> said;

  // A link that belongs to the program was opened while it runs. The one that started it waits in
  // `launchLink` until somebody takes it.
  Event<const std::string&> linkOpened;
  std::string launchLink;

  // True when the player leaves the program without closing it, false when they come back.
  Event<bool> paused;

  World& world() { return *m_world; }
  Stage& stage() { return *m_stage; }
  Audio& audio() { return *m_audio; }
  // What the last frame drew.
  const Surface& picture() const { return *m_picture; }

  // False once the player has closed the window or left the game.
  bool runFrame();
  // There is no frame after that, but perhaps something to be finished.
  void closeWindow() { m_window.reset(); }

  // In pixels. Only without a window, which else has a size of its own.
  void resize(Vector2Int size);

 private:
  void draw();

  DeviceClock m_clock;
  Ref<SettableClock> m_frameClock;  // without a window
  Ref<Clock> m_programClock;
  std::optional<Window> m_window;
  std::optional<TouchScript> m_touches;
  Ref<Surface> m_picture;
  Painter m_painter;
  Ref<World> m_world = make<World>();
  Ref<Stage> m_stage = make<Stage>(*m_world);
  Ref<Audio> m_audio;
  TimeSpan m_frameBegan;
  double m_nextDrawing = 0;
};

}  // namespace engine
