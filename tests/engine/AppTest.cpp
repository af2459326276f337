/*
 * Runs the whole application frame by frame and checks what reaches a scene from touch scripts and
 * from SDL events. A pad that covers the window writes presses, releases and the back signal into
 * one string, so a single comparison covers order, pointer number and position. Scripts are read
 * from a temporary folder, while the SDL tests push events into the queue and then run a frame to
 * have them handled. Failures in listeners and a missing display are provoked as well.
 */
#include <SDL.h>
#include <gtest/gtest.h>

#include "engine/App.h"
#include "engine/Files.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/InputField.h"
#include "support/ConsoleRecorder.h"
#include "support/TemporaryFolder.h"

namespace engine {
namespace {

// Covers the whole window and notes, in pixels from the lower left, how it is touched.
class TouchPad final : public Graphic, public PressListener {
 public:
  void draw(Painter&, Vector2) override {}
  void pointerDown(const Pointer& pointer) override { note("down", pointer); }
  void pointerUp(const Pointer& pointer) override { note("up", pointer); }
  // The casts drop fractions of a pixel, which keeps the expected strings exact. Moves leave no
  // note, so a changed position shows only in the release.
  void note(const char* what, const Pointer& pointer) {
    notes += std::string(what) + std::to_string(pointer.id) + "@" + std::to_string(int(pointer.position.x)) +
             "," + std::to_string(int(pointer.position.y)) + " ";
  }
  std::string notes;
};

TouchPad& addTouchPad(App& app) {
  SceneObject& scene = app.world().root().createChild("scene");
  scene.add<Canvas>();
  TouchPad& pad = scene.add<TouchPad>();
  // The pad is the owner of the listener, and its notes take the back signal in the same order as
  // the touches.
  app.stage().back.add(pad, [&pad] { pad.notes += "back "; });
  return pad;
}

TEST(App, PlaysTouchesInAWindowOfAnySize) {
  TemporaryFolder folder;
  replaceFile(folder.path / "touches",
              "# over the middle\n"
              "1 press 540 960\n"
              "2 move 540 1440\n\n"
              "0.05s release\n"
              "5 back\n");
  App app("", {.window = false, .size = {600, 960}, .touches = folder.path / "touches"});
  TouchPad& pad = addTouchPad(app);
  for (int i = 0; i < 8; ++i) EXPECT_TRUE(app.runFrame());
  // Script positions scale with the window and count from the top: 540 and 960 are the middle, 300
  // and 480 of 600 x 960. The move to 1440 is three quarters down, 720 pixels, which is 240 from
  // the bottom.
  EXPECT_EQ(pad.notes, "down0@300,480 up0@300,240 back ");

  // One line has an unknown action, the other an unknown unit of time. Both must be refused when
  // the script is read, with the number of the line in the message.
  for (const std::string line : {"2 jump", "500ms back"}) {
    replaceFile(folder.path / "touches", "1 press 540 960\n" + line + "\n");
    try {
      TouchScript script(folder.path / "touches");
      ADD_FAILURE() << "took a line that means nothing: " << line;
    } catch (const std::runtime_error& e) {
      EXPECT_NE(std::string(e.what()).find("line 2"), std::string::npos);
    }
  }
}

TEST(App, GoesOnWhenTheGameFails) {
  TemporaryFolder folder;
  replaceFile(folder.path / "touches", "1 press 540 960\n2 back\n");
  App app("", {.window = false, .size = {}, .touches = folder.path / "touches"});
  TouchPad& pad = addTouchPad(app);
  app.stage().touched.add(pad, [](const Pointer&) { throw std::runtime_error("no sand"); });
  app.world().animate.add(pad, [] { throw std::runtime_error("no sea"); });
  ConsoleRecorder console;
  for (int i = 0; i < 4; ++i) EXPECT_TRUE(app.runFrame());
  // The listener for touches throws before the pad hears of the press, so there is no "down"; the
  // back signal one step later still arrives.
  EXPECT_EQ(pad.notes, "back ");
  // One error from the press and one from animate in each of the four frames.
  EXPECT_EQ(console.errors.size(), 5u);
}

TEST(App, TellsOfAMissingDisplay) {
  // SDL_VIDEODRIVER has to go too, since it could name a driver that needs no display.
  for (const char* name : {"DISPLAY", "WAYLAND_DISPLAY", "SDL_VIDEODRIVER"}) unsetenv(name);
  EXPECT_THROW(App("", {}), NoDisplay);
}

TEST(App, HearsFingersMouseAndKeys) {
  // SDL's dummy drivers let a window open without a screen or a sound device. They must be set
  // before App starts SDL.
  setenv("SDL_VIDEODRIVER", "dummy", 1);
  setenv("SDL_AUDIODRIVER", "dummy", 1);
  App app("", {.window = true, .size = {400, 800}, .touches = {}});
  TouchPad& pad = addTouchPad(app);
  InputField& field = pad.object().createChild("field").add<InputField>();
  app.runFrame();

  // Finger positions are fractions of the window from its upper left: 0.5 and 0.25 in 400 x 800
  // become 200 and 800 - 200 = 600. SDL copies the pushed event, so the local one may go.
  const auto finger = [](uint32_t type, int64_t id, float x, float y) {
    SDL_Event event{};
    event.type = type;
    event.tfinger.fingerId = id;
    event.tfinger.x = x;
    event.tfinger.y = y;
    SDL_PushEvent(&event);
  };
  // The second finger keeps its number when the first one leaves, and a new one takes that one's place.
  finger(SDL_FINGERDOWN, 71, 0.5f, 0.25f);
  finger(SDL_FINGERDOWN, 72, 0.25f, 0.5f);
  finger(SDL_FINGERUP, 71, 0.5f, 0.25f);
  finger(SDL_FINGERDOWN, 73, 0.75f, 0.75f);
  finger(SDL_FINGERUP, 72, 0.25f, 0.5f);
  finger(SDL_FINGERUP, 73, 0.75f, 0.75f);
  app.runFrame();
  EXPECT_EQ(pad.notes, "down0@200,600 down1@100,400 up0@200,600 down0@300,200 up1@100,400 up0@300,200 ");

  // Nobody tells of one that leaves while the window is away.
  pad.notes.clear();
  SDL_Event event{};
  event.type = SDL_WINDOWEVENT;
  event.window.event = SDL_WINDOWEVENT_MINIMIZED;
  finger(SDL_FINGERDOWN, 74, 0.5f, 0.25f);
  SDL_PushEvent(&event);
  app.runFrame();
  event.window.event = SDL_WINDOWEVENT_RESTORED;
  SDL_PushEvent(&event);
  finger(SDL_FINGERDOWN, 75, 0.5f, 0.25f);
  finger(SDL_FINGERUP, 75, 0.5f, 0.25f);
  for (int i = 0; i < 2; ++i) app.runFrame();
  // Minimizing releases finger 74 where it was last seen. Its number is free again, so finger 75
  // becomes 0 and not 1.
  EXPECT_EQ(pad.notes, "down0@200,600 up0@200,600 down0@200,600 up0@200,600 ");

  // The mouse gives pixels, not fractions, and goes by the pointer number -1. Only the type
  // changes between press and release, so button and position carry over.
  pad.notes.clear();
  event = {};
  event.type = SDL_MOUSEBUTTONDOWN;
  event.button.button = SDL_BUTTON_LEFT;
  event.button.x = 40;
  event.button.y = 100;
  SDL_PushEvent(&event);
  event.type = SDL_MOUSEBUTTONUP;
  SDL_PushEvent(&event);
  event = {};
  event.type = SDL_KEYDOWN;
  event.key.keysym.sym = SDLK_ESCAPE;
  SDL_PushEvent(&event);
  app.runFrame();
  EXPECT_EQ(pad.notes, "down-1@40,700 up-1@40,700 back ");

  app.stage().setFocus(&field);
  event = {};
  event.type = SDL_TEXTINPUT;
  SDL_strlcpy(event.text.text, "Aé", sizeof event.text.text);
  SDL_PushEvent(&event);
  event = {};
  event.type = SDL_KEYDOWN;
  event.key.keysym.sym = SDLK_BACKSPACE;
  SDL_PushEvent(&event);
  app.runFrame();
  // The é takes two bytes in UTF-8; one backspace must remove both, or half a character would stay
  // behind.
  EXPECT_EQ(field.m_text, "A");

  event = {};
  event.type = SDL_QUIT;
  SDL_PushEvent(&event);
  // A false result is how runFrame tells its caller to stop.
  EXPECT_FALSE(app.runFrame());
  unsetenv("SDL_VIDEODRIVER");
  unsetenv("SDL_AUDIODRIVER");
}

}  // namespace
}  // namespace engine
