#pragma once

#include <vector>

#include "engine/Event.h"
#include "engine/Math.h"
#include "engine/Object.h"
#include "engine/draw/Affine.h"

namespace engine {

class Canvas;
class Graphic;
class InputField;
class Painter;
class SceneObject;
class Stage;
class World;

// A finger on the screen, or the mouse with its button down.
struct Pointer {
  int id = 0;
  // In pixels from the lower left of the window, like all places on a canvas.
  Vector2 position, pressPosition;
  // Since the last report.
  Vector2 delta;
  // It has moved too far for a tap.
  bool dragging = false;
  Weak<SceneObject> pressed;
  Stage* stage = nullptr;
};

// What a component is, beside its own class, to hear of fingers on its object or on a part of it. The nearest
// component above the touched graphic that wants to know gets the call: a button in a list hears taps, and
// the list is dragged.
class PressListener {
 public:
  virtual void pointerDown(const Pointer& pointer) = 0;
  // Also when it turns out to be a drag of something else.
  virtual void pointerUp(const Pointer& pointer) = 0;

 protected:
  ~PressListener() = default;
};
class ClickListener {
 public:
  virtual void pointerClick(const Pointer& pointer) = 0;

 protected:
  ~ClickListener() = default;
};
class LongPressListener {
 public:
  // The click that would follow is dropped.
  virtual void pointerLongPress(const Pointer& pointer) = 0;

 protected:
  ~LongPressListener() = default;
};
class DragListener {
 public:
  virtual void dragBegin(const Pointer& pointer) = 0;
  virtual void drag(const Pointer& pointer) = 0;
  virtual void dragEnd(const Pointer& pointer) = 0;

 protected:
  ~DragListener() = default;
};

// The window as all canvases of a world share it: lays them out, draws them, and tells who is touched.
class Stage final : public Object {
 public:
  explicit Stage(World& world) : m_world(world) {}

  // In pixels. The canvases follow with the next layout.
  void setSize(Vector2 size) { m_size = size; }
  Vector2 size() const { return m_size; }

  // The player leaves: the program ends after this frame.
  bool isClosing = false;
  // Draws only every so many frames: for times in which other work is more urgent.
  int drawInterval = 1;

  void layOut();
  void draw(Painter& painter);
  // Whether something that is still out of sight can be drawn at once. Until then, each frame makes some of
  // it ready.
  bool prepare(SceneObject& object);
  // Whether the pictures of all that is shown of it have been read. Until then, other cores read them.
  static bool hasPictures(const SceneObject& object);

  // Reports of the pointer `id`: the first finger is 0, the left mouse button -1. Places count from the lower
  // left.
  void pointerDown(int id, Vector2 position);
  void pointerMove(int id, Vector2 position);
  void pointerUp(int id, Vector2 position);
  // Whatever is held is let go where it is, and nothing is clicked.
  void releaseAll();
  // Any touch, whatever it meets: as it begins, before anybody else hears of it; and after it was a tap,
  // or slipped and was a click all the same.
  Event<const Pointer&> touched, tapped;
  // The phone's back key, or Escape.
  Event<> back;
  // Whether any finger is on the screen.
  bool isTouched() const { return !m_fingers.empty(); }
  // Every frame, for long presses.
  void update(float seconds);

  // The field that the keyboard writes into, or null. On a phone the keyboard comes and goes with it.
  InputField* focus() const;
  void setFocus(InputField* field);
  Event<> focusChanged;

  // All graphics that a touch there would meet, topmost first.
  std::vector<Graphic*> graphicsAt(Vector2 screenPoint);

  // How far a finger may slip, as a part of the window's width, before it drags.
  static constexpr float DragDistance = 0.015f;
  static constexpr float LongPressSeconds = 0.5f;

 private:
  // A graphic as it appears, and what clips it.
  struct Shown {
    Graphic* graphic;
    // From its own area, y downwards, to the window, y downwards.
    Affine place;
    Vector2 size;
    float alpha;
    bool touchable;
    int clip;
    int order;
    int growing;
  };
  struct Clip {
    Affine place;
    Vector2 size;
    float radius;
    bool inverted;
    float fadeIn;
    int parent;
    // Below 1 it clips nothing: all that stands under it fades as one.
    float alpha = 1;
  };
  struct State {
    Affine place;
    float alpha = 1;
    // What its clips take away.
    float fade = 1;
    bool touchable = true;
    int clip = -1;
    int order = 0;
    // From where things will be, once what they stand in has grown, to where they are.
    Affine grown;
    // What shows it as a picture of that size until then.
    int growing = -1;
    // It is a part of something that comes and goes as one.
    bool isPart = false;
    // It stands in what clips it, and may be moved there.
    bool isInMask = false;
  };
  struct Finger;
  struct Growing;
  struct Preparation;
  struct Clips;

  std::vector<Canvas*> roots() const;
  // Lists all that can be seen, in the order in which it is drawn. What grows is drawn as large as it will
  // be.
  void collect(bool isToDraw = false);
  void collect(SceneObject& object, State state);
  bool grow(SceneObject& object, State& state, bool isWhole);
  RectInt nearby() const;
  void goOn(Preparation& preparation);
  void drawPlain(size_t firstShown, size_t firstClip, const Growing& growing);
  bool isClipped(const Shown& shown, Vector2 place) const;
  SceneObject* topmostAt(Vector2 screenPoint);
  Ref<Finger> finger(int id) const;

  World& m_world;
  Vector2 m_size{1080, 1920};
  std::vector<Shown> m_shown;
  std::vector<Clip> m_clips;
  std::vector<Ref<Growing>> m_growing;
  std::vector<Ref<Preparation>> m_preparations;
  bool m_isDrawing = false;
  std::vector<Ref<Finger>> m_fingers;
  Weak<InputField> m_focus;
};

}  // namespace engine
