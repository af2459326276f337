#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/World.h"
#include "engine/canvas/Graphic.h"
#include "engine/draw/Affine.h"
#include "engine/draw/Painter.h"
#include "foundation/Engine.h"
#include "foundation/InjectionContext.h"
#include "meta/map/MapArt.h"
#include "meta/map/MapWorks.h"

namespace mirrowen {

// Somebody who stands or walks among the things of the map.
class MapFigure {
 public:
  virtual Vector2 mapPlace() const = 0;
  // Like that of a thing; the larger is drawn first.
  virtual float mapOrder() const = 0;
  virtual void drawOnMap(Painter& painter) const = 0;
  // Something happens at a place of the map: they look there for so many seconds, and may cheer.
  virtual void watch(Vector2 /*place*/, double /*seconds*/, bool /*cheers*/) {}

 protected:
  ~MapFigure() = default;
};

// What something in town does for a moment, by itself.
enum class MapGesture : int32_t { Hop, Stretch, Duck, Swing };

// The town as the player sees it: draws what stands in all scenes of the map, and the people between it, in
// one order. Waves, smoke, boats and lanterns move by themselves.
class MapPicture final : public Graphic {
 public:
  static const ComponentType Type;
  static constexpr InjectionContext Context = InjectionContext::Meta;

  // Objects of the map that are shown from the start, for pictures of the town without the game.
  std::string m_shown;

  // An object of the map appears or goes, whether its scene is loaded or not: at once, or for all to see.
  void setShown(const std::string& mapObject, bool shown, bool animate = false);
  // Another progress may have built others.
  void forgetObjects();
  bool isShown(const std::string& mapObject) const;
  // What is drawn for an object, in units of the map, which count upwards; nothing while it is not loaded.
  Rect areaOf(const std::string& mapObject);

  // The objects that what is drawn there belongs to, as the player sees it; places as those of areas.
  std::vector<std::string> objectsAt(Vector2 place);
  void move(const std::string& mapObject, MapGesture gesture);
  // Draws an object by itself, as large as it fits, shown or not.
  void drawObject(const std::string& mapObject, Painter& painter, Vector2 size);
  // Something comes or goes before the player's eyes, until it is done; who has seen enough hurries it.
  bool isBuilding() const { return !m_isSettled || m_works.isBusy(); }
  void hurry() { m_works.hurry(); }
  // These objects jump once more, and everybody in sight is glad.
  void celebrate(const std::vector<std::string>& mapObjects);

  void add(MapArt& art);
  void remove(MapArt& art);
  void add(MapFigure& figure) { m_figures.push_back(&figure); }
  void remove(MapFigure& figure) { std::erase(m_figures, &figure); }
  // For those who draw the town: things that share a picture have one flat colour, and nothing else is seen.
  void toggleColours();

  // Before all of it is there, drawing it would be in vain.
  bool isWaiting = false;
  // While the loading screen still hides it, things are made ready without regard to the frame.
  bool hurries = false;
  // Behind the dark of a popup it stands still.
  bool rests = false;
  // The scale that its object will have when the camera has arrived; 0 while nobody knows.
  float comingScale = 0;

  void draw(Painter& painter, Vector2 size) override;
  // As it was seen last; false when nothing new was seen since the last time.
  bool drawAgain(Painter& painter);
  // Tells apart what was seen then: where the camera stood, and what is built.
  std::string lookSeenLast() const { return lookFrom(m_lastMap); }
  // A file with a picture from when it had that look.
  struct Memory {
    std::string file, look;
  };
  // While it has one of those looks, that is shown until the town itself is drawn, for which it can take its
  // time.
  void remember(std::vector<Memory> memories) { m_memories = std::move(memories); }
  // All that is seen is drawn, as sharp as it will be.
  bool isWhole() const;

 protected:
  void onCreated() override;
  // All that is to be seen comes with it.
  void onEnabled() override {
    m_arts.clear();
    m_isSorted = false;
  }
  void update() override { m_works.advance(world().time.delta); }
  void lateUpdate() override;

 private:
  struct MapObject {
    bool isKnown = false, isShown = false;
    // It has just come or gone, for all to see.
    bool isNews = false;
    double movedAt = -1e9;
    MapGesture gesture = MapGesture::Hop;
  };
  struct Entry {
    MapArt::Place* place;
    // All have to be shown.
    std::vector<const MapObject*> objects;
  };

  // What stands still, drawn at a scale as far as it was seen.
  struct Plane {
    Painter painter;
    float scale = 0;
    Rect drawn;
  };

  static bool meets(const Rect& a, const Rect& b) {
    return a.x < b.right() && b.x < a.right() && a.y < b.bottom() && b.y < a.bottom();
  }

  void sort();
  // Lets places come and go with their objects.
  void settle();
  void letWatch(const std::vector<MapArt::Place*>& places, bool cheers);
  std::vector<const Entry*> mainEntriesOf(const std::string& mapObject);
  // Something on the plane changes for so long.
  void tellNews(double seconds);
  bool isPlaneGood(const Affine& map);
  std::string lookFrom(const Affine& map) const;
  bool remembers(const Affine& map);
  void drawBehindMemory(const Affine& map, const RectInt& window);
  // Reads some of what is seen. Whether all of it is there.
  bool getReady();
  float planeScale(float scale);
  void showPlane(Painter& painter, const Affine& map) const;
  void drawPlane(const Affine& map, const RectInt& window);
  void drawOn(Plane& plane, const Rect& part, const Affine& map, const RectInt& window);
  bool mayBeSeen(const MapArt::Place& place, const Rect& view) const;
  // Those that are seen there.
  void drawThings(Painter& painter, const Rect& view);
  // As it is, and moved by its gesture.
  MapWorks::Look lookOf(const Entry& entry) const;
  void draw(Painter& painter,
            const Affine& map,
            const MapArt::Place& place,
            const MapWorks::Look& look) const;
  void drawMoving(Painter& painter,
                  const Affine& map,
                  const MapArt::Place& place,
                  const MapWorks::Look& look) const;
  void forgetUnseen();

  // When the scale changes, the next one is drawn piece by piece while the present one is still shown.
  std::unique_ptr<Plane> m_plane = std::make_unique<Plane>(), m_next = std::make_unique<Plane>();
  int m_pieces = 0;
  std::vector<Memory> m_memories;
  Ref<const Picture> m_memory;
  bool m_isLeftAlone = false;
  // Where the map was when a plane was drawn last.
  Affine m_lastMap;
  // For how many drawings the map has kept its scale, and until when something new may be seen.
  int m_sameScale = 0;
  double m_newsUntil = 0;
  std::map<std::string, MapObject, std::less<>> m_objects;
  std::vector<MapArt*> m_arts;
  std::vector<Entry> m_entries;
  std::vector<MapFigure*> m_figures;
  MapWorks m_works;
  // What was seen last, in units of the map, y downwards.
  Rect m_view;
  // How many things have been heard to land, and when the next may be.
  size_t m_landed = 0;
  double m_nextKnock = 0;
  double m_nextForgetting = 0;
  bool m_isSorted = true, m_isSettled = false, m_isComplete = false, m_isSeenAnew = false;
  bool m_showsColours = false;
};

}  // namespace mirrowen
