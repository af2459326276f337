#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/canvas/Graphic.h"
#include "engine/draw/Affine.h"
#include "engine/draw/Painter.h"
#include "foundation/Engine.h"
#include "foundation/InjectionContext.h"
#include "meta/map/MapArt.h"

namespace mirrowen {

// Somebody who stands or walks among the things of the map.
class MapFigure {
 public:
  virtual Vector2 mapPlace() const = 0;
  // Like that of a thing; the larger is drawn first.
  virtual float mapOrder() const = 0;
  virtual void drawOnMap(Painter& painter) const = 0;

 protected:
  ~MapFigure() = default;
};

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
  bool isShown(const std::string& mapObject) const;
  // What is drawn for an object, in units of the map, which count upwards; nothing while it is not loaded.
  Rect areaOf(const std::string& mapObject);

  // The objects that what is drawn there belongs to, as the player sees it; places as those of areas.
  std::vector<std::string> objectsAt(Vector2 place);
  // Lets an object jump for joy.
  void hop(const std::string& mapObject);
  // Draws an object by itself, as large as it fits, shown or not.
  void drawObject(const std::string& mapObject, Painter& painter, Vector2 size);

  void add(MapArt& art);
  void remove(MapArt& art);
  void add(const MapFigure& figure) { m_figures.push_back(&figure); }
  void remove(const MapFigure& figure) { std::erase(m_figures, &figure); }
  // True once everything in sight is ready to be drawn.
  bool isComplete() const { return m_isComplete; }
  // While nobody looks, things are made ready without regard to the frame.
  bool hurries = false;

  void draw(Painter& painter, Vector2 size) override;

 protected:
  void onCreated() override;

 private:
  struct MapObject {
    bool isKnown = false, isShown = false;
    // When it came or went before the player's eyes.
    double changedAt = -1e9, hoppedAt = -1e9;
  };
  struct Entry {
    MapArt::Place* place;
    // All have to be shown.
    std::vector<const MapObject*> objects;
  };
  // How much of something is there while it comes or goes.
  struct Presence {
    float alpha = 1, size = 1;
  };

  void sort();
  std::vector<const Entry*> mainEntriesOf(const std::string& mapObject);
  void drawThings(Painter& painter);
  Presence presenceOf(const Entry& entry) const;
  float heightOf(const Entry& entry) const;
  void draw(Painter& painter, const Affine& map, const MapArt::Place& place, Presence presence) const;
  void forgetUnseen();

  Painter m_plane;
  std::map<std::string, MapObject, std::less<>> m_objects;
  std::vector<MapArt*> m_arts;
  std::vector<Entry> m_entries;
  std::vector<const MapFigure*> m_figures;
  double m_nextForgetting = 0;
  bool m_isSorted = true, m_isComplete = false;
};

}  // namespace mirrowen
