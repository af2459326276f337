#pragma once

#include <vector>

#include "engine/Tween.h"
#include "engine/canvas/Graphic.h"
#include "engine/canvas/Stage.h"
#include "engine/canvas/WheelListener.h"
#include "foundation/Engine.h"
#include "foundation/InjectionContext.h"
#include "meta/map/IMapView.h"
#include "meta/map/MapRecognizer.h"

namespace mirrowen {

// Looks at the town: it moves and scales the object that the town is drawn on. One finger drags it and throws
// it, two zoom; others send it to places of the story. It never leaves the town, nor comes nearer or goes
// farther than the content says.
//
// Places that it looks at are on the ground; a distance of 9.2 shows the map in its own size. It stands on an
// object that fills the screen behind everything else, and so hears of those touches that nothing else wants.
class MapCamera final : public Graphic,
                        public IMapView,
                        public PressListener,
                        public DragListener,
                        public ClickListener,
                        public LongPressListener,
                        public WheelListener {
 public:
  static const ComponentType Type;
  static constexpr InjectionContext Context = InjectionContext::Meta;

  Weak<RectTransform> m_map;
  // What there is to see, in units of the map from its lower left corner.
  Rect m_bounds{-880, -1400, 2780, 3790};
  // A throw keeps so much of its speed in each sixtieth of a second, until that is less than so many units.
  float m_throwInertia = 0.9f, m_throwCutoff = 0.5f;

  // A tap, or a finger that stays, on the map itself; on the screen.
  Event<Vector2> tapped, longPressed;
  // A finger has left it.
  Event<> released;

  // Distances as the settings have them.
  void ResetZoomToDefaults();
  // Until then it may come so near.
  void SetMinDistance(float distance) { m_minDistance = distance; }
  void UpdateBounds(const Rect& more);

  Vector3 lookAt() const;
  float distance() const { return m_distance; }
  void WarpToPosition(Vector3 lookAt) { WarpToLookAtAndDistance(lookAt, m_distance); }
  void WarpToLookAtAndDistance(Vector3 lookAt, float distance);
  // In steps a second, within a tenth of a second and a whole one. The player may only take over where they
  // `canInterrupt`.
  Ref<Tween> MoveToPosition(Vector3 lookAt, float speed, bool canInterrupt) {
    return MoveToLookAtAndDistance(lookAt, m_distance, speed, canInterrupt);
  }
  Ref<Tween> MoveToLookAtAndDistance(Vector3 lookAt, float distance, float speed, bool canInterrupt);
  void BlockScrolling() { m_disableScrolling = true; }
  void UnblockScrolling() { m_disableScrolling = false; }

  // How large it will show the map once it has arrived; 0 while it goes nowhere.
  float comingScale() const;

  // 0 is nearest.
  float GetDistanceFromZoomFactor(float factor) const;
  // 1 is nearest.
  float CalculateZoom() const override;

  // While somebody shows something else, the highest priority is seen; the player's own view waits below.
  void SetView(const Object& owner, int32_t priority, Vector3 lookAt, float distance);
  void ClearView(const Object& owner);
  // By how much a scene shakes its view at this moment: in steps, and in units of the canvas.
  Vector3 shake;
  Vector2 ShakeOnCanvas() const;
  // Goes on from what somebody else has shown: glides to this place, as far away as the player was before.
  void ReturnFrom(Vector3 shown, float distance, Vector3 lookAt);

  Vector2 ToScreen(Vector3 place) const override;
  // In units of the map, from below.
  Vector2 ToMap(Vector2 screen) const;
  Rect visibleArea() const;
  // What the canvas shows of the map at a distance.
  Vector2 viewSize(float distance) const;

  void draw(Painter&, Vector2) override {}
  void pointerDown(const Pointer& pointer) override { m_recognizer.TouchBegan(pointer.id, pointer.position); }
  void pointerUp(const Pointer& pointer) override {
    m_recognizer.TouchEnded(pointer.id);
    released.raise();
  }
  void pointerClick(const Pointer& pointer) override { tapped.raise(pointer.position); }
  void pointerLongPress(const Pointer& pointer) override { longPressed.raise(pointer.position); }
  void dragBegin(const Pointer& pointer) override { drag(pointer); }
  void drag(const Pointer& pointer) override { m_recognizer.TouchMoved(pointer.id, pointer.position); }
  void dragEnd(const Pointer&) override {}
  // Comes nearer or goes away.
  void wheelTurned(Vector2 position, Vector2 turns) override;

 protected:
  void onCreated() override { ResetZoomToDefaults(); }
  // Fingers that leave the screen while the town is away are not heard of.
  void onDisabled() override;
  void update() override;
  void lateUpdate() override { show(); }

 private:
  struct View {
    Weak<const Object> owner;
    int32_t priority;
    Vector2 target;
    float distance;
  };

  // From so far away, a wide screen shows all of the town's width.
  float farthest() const;
  // What can be seen from there without looking beyond the town.
  Vector2 inTown(Vector2 target, float distance) const;
  // False when it had to give way.
  bool clamp();
  void cancelMove();
  void pan();
  const View* topView();
  void show();

  MapRecognizer m_recognizer{12.6f};
  Vector2 m_target;
  float m_distance = 16, m_minDistance = 8, m_maxDistance = 16;
  Vector2 m_throw;  // in a sixtieth of a second
  struct Pan {
    Vector2 way;
    double since;
  };
  std::vector<Pan> m_lastPans;
  Ref<Tween> m_move;
  float m_comingDistance = 0;
  bool m_canInterrupt = false, m_isPanning = false, m_disableScrolling = false;
  std::vector<View> m_views;
};

}  // namespace mirrowen
