/*
 * Ties an SDL window to a stage: input goes in, finished pictures come out. `dispatch` empties
 * SDL's queue, translates places into the stage's pixels, whose y grows upwards, and notes whether
 * the window is away or its content was lost. `show` loads the changed parts of a picture into a
 * texture, presents it if there is reason to and keeps the pace; `rest` passes the time without a
 * new picture. They share `m_refused`, the time for which the display hasn't taken pictures:
 * `present` measures it, and `dispatch` concludes from it that nobody sees the window.
 */
#include "engine/Window.h"

#include <SDL.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <optional>
#include <string_view>
#include <thread>
#include <utility>

#include "engine/Console.h"
#include "engine/SceneObject.h"
#include "engine/canvas/Graphic.h"
#include "engine/canvas/InputField.h"
#include "engine/canvas/Stage.h"
#include "engine/canvas/WheelListener.h"
#include "engine/draw/Surface.h"

namespace engine {

// Marks a free place in `m_fingers`. The mouse has an index below those of the fingers, which
// start at 0.
static constexpr int64_t noFinger = -1;
static constexpr int mouse = -1;

template <class T>
static T* check(T* made) {
  if (!made) throw std::runtime_error(SDL_GetError());
  return made;
}

Window::VideoSystem::VideoSystem() {
#ifndef __ANDROID__
  // Left to itself, SDL draws where nobody sees it when there is no display. SDL_VIDEODRIVER overrules this.
  SDL_SetHint(SDL_HINT_VIDEODRIVER, SDL_getenv("WAYLAND_DISPLAY") ? "wayland,x11" : "x11");
#endif
  // Has to be set before the texture is made, as SDL reads it then. It smooths pictures that
  // `size` keeps smaller than the window.
  SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "linear");
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) throw NoDisplay();
  // SDL keeps the screen awake unless told otherwise.
  SDL_EnableScreenSaver();
}

Window::VideoSystem::~VideoSystem() { SDL_QuitSubSystem(SDL_INIT_VIDEO); }

static SDL_Window* createWindow(const char* title, Vector2Int size) {
  SDL_Rect usable;
  // A size of zero asks for an upright 9:16 window that fits the display: 1000 usable points of
  // height give 506 × 900.
  if (size == Vector2Int{} && SDL_GetDisplayUsableBounds(0, &usable) == 0) {
    size.y = std::min(usable.h * 9 / 10, 1920);
    size.x = size.y * 9 / 16;
  }
  return SDL_CreateWindow(title,
                          SDL_WINDOWPOS_CENTERED,
                          SDL_WINDOWPOS_CENTERED,
                          size.x,
                          size.y,
                          SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
}

Window::Window(const char* title, Vector2Int size)
    : m_window(check(createWindow(title, size)), SDL_DestroyWindow),
      m_renderer(check(SDL_CreateRenderer(m_window.get(), -1, SDL_RENDERER_PRESENTVSYNC)),
                 SDL_DestroyRenderer),
      m_texture(nullptr, SDL_DestroyTexture) {
  SDL_SetWindowMinimumSize(m_window.get(), 270, 270);
  m_mayBeUnseen = std::string_view(SDL_GetCurrentVideoDriver()) == "wayland";
}

void Window::setIcon(Surface& picture) {
  // The SDL surface only borrows the pixels of `picture`; freeing it below leaves them alone.
  SDL_Surface* icon = SDL_CreateRGBSurfaceWithFormatFrom(picture.row(0),
                                                         picture.width(),
                                                         picture.height(),
                                                         32,
                                                         picture.width() * int(sizeof(Pixel)),
                                                         SDL_PIXELFORMAT_ARGB8888);
  SDL_SetWindowIcon(m_window.get(), icon);
  SDL_FreeSurface(icon);
}

void Window::tell(const char* title, const char* text) {
  SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_INFORMATION, title, text, nullptr);
}

Vector2Int Window::size() const {
  Vector2Int size;
  SDL_GetRendererOutputSize(m_renderer.get(), &size.x, &size.y);
  // Finer than the eye sees, and slower: the display enlarges the picture.
  constexpr double most = 1080 * 2400;
  // In double, so that the product can't overflow. A window of 2160 × 3840 has 3.2 times the
  // pixels allowed and is drawn at 1207 × 2147, in the same shape.
  const double all = double(size.x) * size.y;
  if (all <= most) return size;
  const double part = std::sqrt(most / all);
  return {int(std::lround(size.x * part)), int(std::lround(size.y * part))};
}

bool Window::dispatch(Stage& stage) {
  const bool typing = stage.focus() != nullptr;
  // Follows the stage's focus, since SDL sends typed text only while text input is on.
  if (typing && !SDL_IsTextInputActive()) SDL_StartTextInput();
  if (!typing && SDL_IsTextInputActive()) SDL_StopTextInput();

  SDL_Event event;
  while (SDL_PollEvent(&event)) {
    if (event.type == SDL_QUIT) return false;
    Console::guard([&] { dispatch(stage, event); });
  }
  const bool hasFocus = SDL_GetWindowFlags(m_window.get()) & SDL_WINDOW_INPUT_FOCUS;
  // At 60 turns a second, five pictures refused in a row are enough, as each adds 8/60 of a
  // second. A window with the keyboard's focus counts as seen all the same.
  m_isUnseen = m_refused > 0.6 && !hasFocus;
  // Nobody will tell when the player lets go.
  if (isAway()) {
    stage.releaseAll();
    m_fingers.clear();
    m_isHeld = false;
  }
  // The next absence begins with short waits again.
  if (!isAway()) m_rested = 0;
  return true;
}

static std::optional<EditKey> editKey(SDL_Keycode key) {
  switch (key) {
    case SDLK_BACKSPACE:
      return EditKey::Backspace;
    case SDLK_DELETE:
      return EditKey::Delete;
    case SDLK_LEFT:
      return EditKey::Left;
    case SDLK_RIGHT:
      return EditKey::Right;
    case SDLK_HOME:
      return EditKey::Home;
    case SDLK_END:
      return EditKey::End;
    case SDLK_RETURN:
    case SDLK_KP_ENTER:
      return EditKey::Enter;
    default:
      return {};
  }
}

// What other programs have copied may be long.
static std::string copiedLine() {
  const std::unique_ptr<char, void (*)(void*)> text(SDL_GetClipboardText(), SDL_free);
  // SDL may give null, which a string_view must not be made from.
  const std::string_view all = text ? text.get() : "";
  return std::string(all.substr(0, all.find_first_of("\r\n")));
}

void Window::dispatch(Stage& stage, const SDL_Event& event) {
  const Vector2 pixels = stage.size();
  // Fingers come in parts of the window, the mouse in its points, of which a pixel may be less.
  const auto fingerPlace = [&] {
    // SDL counts from the top: 0.25 down the window is 0.75 of the height up.
    return Vector2{event.tfinger.x * pixels.x, (1 - event.tfinger.y) * pixels.y};
  };
  const auto mousePlace = [&](int x, int y) {
    Vector2Int points;
    SDL_GetWindowSize(m_window.get(), &points.x, &points.y);
    // A window 540 points wide with 1080 pixels gives 2. The lower limit of 1 avoids a division by
    // zero.
    const float scale = pixels.x / float(std::max(points.x, 1));
    return Vector2{float(x) * scale, pixels.y - float(y) * scale};
  };

  switch (event.type) {
    case SDL_FINGERDOWN:
      stage.pointerDown(fingerIndex(event.tfinger.fingerId), fingerPlace());
      break;
    case SDL_FINGERMOTION:
      stage.pointerMove(fingerIndex(event.tfinger.fingerId), fingerPlace());
      break;
    case SDL_FINGERUP: {
      const int index = fingerIndex(event.tfinger.fingerId);
      // The place is given up before the stage hears of it, so it is free even if a listener
      // throws. `index` stays valid for this last call.
      m_fingers[size_t(index)] = noFinger;
      stage.pointerUp(index, fingerPlace());
      break;
    }
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP: {
      // A finger is reported as a mouse too.
      if (event.button.which == SDL_TOUCH_MOUSEID || event.button.button != SDL_BUTTON_LEFT) break;
      const Vector2 place = mousePlace(event.button.x, event.button.y);
      // SDL does not hear of a release while the window is away, and leaves out the next press.
      if (!m_isHeld) stage.pointerDown(mouse, place);
      // So a release whose press was missed reaches the stage as both, and a second press without
      // a release between them as nothing.
      m_isHeld = event.type == SDL_MOUSEBUTTONDOWN;
      if (!m_isHeld) stage.pointerUp(mouse, place);
      break;
    }
    case SDL_MOUSEMOTION:
      // Only dragging with the left button counts; mere hovering isn't passed on.
      if (event.motion.which == SDL_TOUCH_MOUSEID || !(event.motion.state & SDL_BUTTON_LMASK)) break;
      stage.pointerMove(mouse, mousePlace(event.motion.x, event.motion.y));
      break;
    case SDL_MOUSEWHEEL: {
      int x = 0, y = 0;
      // Asks SDL for the place, in the window points that `mousePlace` expects.
      SDL_GetMouseState(&x, &y);
      const std::vector<Graphic*> below = stage.graphicsAt(mousePlace(x, y));
      auto* listener = below.empty() ? nullptr : below[0]->object().findAbove<WheelListener>();
      if (listener) {
        listener->wheelTurned(mousePlace(x, y), {event.wheel.preciseX, event.wheel.preciseY});
      }
      break;
    }
    case SDL_WINDOWEVENT:
      if (event.window.event == SDL_WINDOWEVENT_MINIMIZED) m_isAway = true;
      if (event.window.event == SDL_WINDOWEVENT_RESTORED) m_isAway = false;
      // The window's content may be gone, so `show` has to present again even if the picture
      // hasn't changed.
      if (event.window.event == SDL_WINDOWEVENT_EXPOSED) m_isExposed = true;
      break;
    case SDL_APP_DIDENTERBACKGROUND:
      m_isAway = true;
      break;
    case SDL_APP_DIDENTERFOREGROUND:
      m_isAway = false;
      break;
    case SDL_TEXTINPUT:
      if (InputField* field = stage.focus()) field->type(event.text.text);
      break;
    case SDL_KEYDOWN: {
      const SDL_Keycode key = event.key.keysym.sym;
      // Holding the key down goes back once, not at each repetition.
      if ((key == SDLK_ESCAPE || key == SDLK_AC_BACK) && !event.key.repeat) stage.back.raise();
      if (key == SDLK_F11 && !event.key.repeat) toggleFullScreen();
      const std::optional<EditKey> edit = editKey(key);
      // The focus is asked for anew each time, because going back or pressing Enter may have
      // changed it.
      if (InputField* field = stage.focus(); field && edit) field->press(*edit);
      if (InputField* field = stage.focus(); field && key == SDLK_v && event.key.keysym.mod & KMOD_CTRL)
        field->type(copiedLine());
      break;
    }
  }
}

void Window::toggleFullScreen() {
  const uint32_t flags = SDL_GetWindowFlags(m_window.get());
  const bool isFull = flags & SDL_WINDOW_FULLSCREEN_DESKTOP;
  // On X11, SDL forgets it on the way.
  if (!isFull) m_wasMaximized = flags & SDL_WINDOW_MAXIMIZED;
  SDL_SetWindowFullscreen(m_window.get(), isFull ? 0 : SDL_WINDOW_FULLSCREEN_DESKTOP);
  if (isFull && m_wasMaximized) SDL_MaximizeWindow(m_window.get());
}

// Gives a finger the same small index until it lifts. If fingers A and B have 0 and 1 and A lifts,
// the next one gets 0 while B keeps 1.
int Window::fingerIndex(int64_t finger) {
  auto found = std::find(m_fingers.begin(), m_fingers.end(), finger);
  if (found == m_fingers.end()) found = std::find(m_fingers.begin(), m_fingers.end(), noFinger);
  if (found == m_fingers.end()) found = m_fingers.insert(found, finger);
  *found = finger;
  return int(found - m_fingers.begin());
}

static double seconds() {
  return double(SDL_GetPerformanceCounter()) / double(SDL_GetPerformanceFrequency());
}

void Window::rest() {
  // Presenting is the only way to learn that the window is seen again: a picture that is taken
  // sets `m_refused` back. SDL's own waiting keeps this from spinning.
  if (m_isUnseen) return present();
  // For some seconds, what was begun is still saved and sent.
  SDL_WaitEventTimeout(nullptr, ++m_rested < 50 ? 100 : 500);
}

static void waitUntil(double when) {
  const double left = when - seconds();
  if (left > 0) std::this_thread::sleep_for(std::chrono::duration<double>(left));
}

// How long the display shows one picture, in seconds; 1/60 if SDL doesn't know the rate.
double Window::turn() const {
  SDL_DisplayMode mode{};
  SDL_GetCurrentDisplayMode(std::max(SDL_GetWindowDisplayIndex(m_window.get()), 0), &mode);
  return 1.0 / (mode.refresh_rate > 0 ? mode.refresh_rate : 60);
}

void Window::present() {
  // SDL waits ten turns of the display for one that doesn't take the last picture.
  const double refusal = 8 * turn();
  SDL_RenderCopy(m_renderer.get(), m_texture.get(), nullptr, nullptr);
  const double begin = seconds();
  SDL_RenderPresent(m_renderer.get());
  m_presentedAt = seconds();
  // Judged by how long SDL took. Only Wayland holds pictures back like this, so elsewhere each
  // counts as taken.
  const bool isTaken = !m_mayBeUnseen || m_presentedAt - begin < refusal;
  m_refused = isTaken ? 0 : m_refused + refusal;
}

void Window::show(const Surface& picture, std::span<const RectInt> changes) {
  // Stays at this level because `changes` may point to it until the end of the loop.
  const RectInt all{0, 0, picture.width(), picture.height()};
  if (m_textureSize != Vector2Int{picture.width(), picture.height()}) {
    m_textureSize = {picture.width(), picture.height()};
    m_texture.reset(check(SDL_CreateTexture(m_renderer.get(),
                                            SDL_PIXELFORMAT_ARGB8888,
                                            SDL_TEXTUREACCESS_STREAMING,
                                            picture.width(),
                                            picture.height())));
    // A new texture is empty, so the caller's list of changes isn't enough for it.
    changes = {&all, 1};
  }
  for (const RectInt& changed : changes) {
    const SDL_Rect area{changed.x, changed.y, changed.width, changed.height};
    // The pointer goes to the first changed pixel, while the pitch remains that of a whole row.
    SDL_UpdateTexture(
        m_texture.get(), &area, picture.row(changed.y) + changed.x, picture.width() * int(sizeof(Pixel)));
  }
  // The exchange stands first so that the mark is cleared each time, whatever else holds. On
  // Wayland a picture is presented at least about twice a second, to notice whether it is still
  // taken.
  const bool isNew = std::exchange(m_isExposed, false) || !changes.empty() ||
                     (m_mayBeUnseen && seconds() - m_presentedAt > 0.5);

  // At some sixty pictures a second: a faster display shows each for two or more of its turns.
  const double turn = this->turn();
  // At 144 turns a second, 2.4 is rounded to 2, which makes 72 pictures; at 60 it is 1.
  const double turns = std::max(std::round(1 / (60 * turn)), 1.0);
  // Sleeps until just after the turn before the one that is due, so that the present below waits
  // for the right one: at 144 turns, 1.1 turns after the last picture.
  waitUntil(m_shownAt + (turns - 0.9) * turn);
  if (isNew) present();
  // Not every driver waits for the display.
  waitUntil(m_shownAt + turns * turn - 0.001);
  // Taken after the wait, so a late picture moves the following ones back instead of making them
  // hurry.
  m_shownAt = seconds();
}

}  // namespace engine
