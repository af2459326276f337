#pragma once

#include <vector>

#include "content/data/map/MapObjectDefinitions.h"
#include "content/data/map/MapSceneDefinitions.h"
#include "engine/Component.h"
#include "foundation/Engine.h"
#include "meta/bubbles/IBubbleOwner.h"

namespace mirrowen {

// Marks the object that stands for one of the content's map objects. Bubbles can hang on it.
class CMSMapObjectID : public Component, public IBubbleOwner {
 public:
  explicit CMSMapObjectID(const MapSceneObjectDefinition& definition) : m_definition(&definition) {}

  const MapSceneObjectDefinition* definition() const { return m_definition.get(); }
  Vector3 bubbleWorldPosition() const override;

 private:
  const Weak<const MapSceneObjectDefinition> m_definition;
};

// Finds the object that stands for a map object of the content, in the scene on whose root it is. Objects are
// made when first asked for: what the player sees of them is drawn by the MapPicture.
class CMSObjectMapper final : public Component {
 public:
  static const ComponentType Type;

  // Where the camera may look once this scene is there, beyond what it may anyway; in units of the map.
  std::vector<Rect> m_cameraBoundsList;

  void Configure(const MapSceneDefinition& scene) { m_scene = &scene; }
  const MapSceneDefinition* sceneDefinition() const { return m_scene.get(); }
  CMSMapObjectID* LookupIDForCMSItem(const MapSceneObjectDefinition& definition);

  // Null while the scene of the object is not loaded.
  static CMSMapObjectID* GetIDForCMSItem(const MapSceneObjectDefinition& definition);
  static SceneObject* GetObjectForCMSItem(const MapSceneObjectDefinition& definition);

  using Objects = std::vector<VeskItemReference<MapObjectDefinition>>;
  // Shows or hides objects, whether their scenes are loaded or not.
  static void SetObjectActive(const MapSceneObjectDefinition& object, bool active, bool animate);
  static void SetObjectListActive(const Objects& objects, bool active, bool animate);
  // Objects with an animator change their look. What the picture draws for others has "Unlocked" behind its
  // name.
  static void SetObjectListUnlocked(const Objects& objects, bool unlocked, bool animate);
  static void ResetObjectList(const Objects& objects);

 private:
  Weak<const MapSceneDefinition> m_scene;
};

}  // namespace mirrowen
