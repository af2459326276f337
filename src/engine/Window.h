#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <stdexcept>
#include <vector>

#include "engine/Math.h"

struct SDL_Renderer;
struct SDL_Texture;
struct SDL_Window;
union SDL_Event;

namespace engine {

class Stage;
class Surface;

struct NoDisplay : std::runtime_error {
  NoDisplay() : std::runtime_error("There is no display to open a window on") {}
};

// The window that the player looks at and touches; on a phone, the whole screen.
class Window {
 public:
  // Throws NoDisplay where there is none. A size of 0 chooses one that suits the display.
  Window(const char* title, Vector2Int size);

  // For its title bar and the list of programs.
  void setIcon(Surface& picture);
  // A message of its own, for when there is no window to show it in. Waits for the player.
  static void tell(const char* title, const char* text);

  // In pixels.
  Vector2Int size() const;

  // Tells the stage what the player did since the last call. False once the player has closed the window.
  bool dispatch(Stage& stage);
  // Whether the player has put it away for now.
  bool isAway() const { return m_isAway || m_isUnseen; }
  // Until something happens, but not for long.
  void rest();
  // Shows a picture of the window's size, of which only `changes` differ from the one before, and waits until
  // the display can take the next. Without any, nothing is sent to the display.
  void show(const Surface& picture, std::span<const RectInt> changes);

 private:
  void dispatch(Stage& stage, const SDL_Event& event);
  void toggleFullScreen();
  // Of the display, in seconds.
  double turn() const;
  // Shows what the texture holds.
  void present();
  int fingerIndex(int64_t finger);

  struct VideoSystem {
    VideoSystem();
    ~VideoSystem();
  };
  template <class T>
  using Owned = std::unique_ptr<T, void (*)(T*)>;

  VideoSystem m_video;
  Owned<SDL_Window> m_window;
  Owned<SDL_Renderer> m_renderer;
  Owned<SDL_Texture> m_texture;
  Vector2Int m_textureSize;
  // The fingers on the screen; their places in the list are the numbers that the game knows them by.
  std::vector<int64_t> m_fingers;
  double m_shownAt = 0;
  bool m_isAway = false;
  bool m_isHeld = false;        // the mouse's button
  bool m_wasMaximized = false;  // before it filled the screen
  // Wayland tells no program that its window is put away: it only stops taking pictures.
  bool m_mayBeUnseen = false, m_isUnseen = false;
  // For so many seconds. On a fast display, a busy machine is late for a few pictures, too.
  double m_refused = 0;
  // How often in a row, while it is away.
  int m_rested = 0;
  double m_presentedAt = 0;
  // The display has lost what it showed.
  bool m_isExposed = false;
};

}  // namespace engine
