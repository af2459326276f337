/*
 * Ties map objects of the content to scene objects and changes how they look. A lookup goes from
 * the definition to its scene, from there to the mapper on that scene, and then to a child named
 * after the definition's id, which is made if it is missing. Showing and unlocking also reach the
 * MapPicture, which draws by id and needs no loaded scene. That is why those calls go on where a
 * lookup gives null.
 */
#include "meta/map/CMSObjectMapper.h"

#include "content/data/map/MapSceneDefinitions.h"
#include "engine/ComponentType.h"
#include "engine/SceneObject.h"
#include "engine/animation/Animator.h"
#include "engine/canvas/RectTransform.h"
#include "foundation/Injection.h"
#include "meta/map/MapManager.h"
#include "meta/map/MapPicture.h"
#include "meta/map/MapProjection.h"

namespace mirrowen {

COMPONENT_TYPE(CMSObjectMapper, Component, (m_cameraBoundsList))

Vector3 CMSMapObjectID::bubbleWorldPosition() const {
  return m_definition ? m_definition->m_cachedPosition : Vector3();
}

CMSMapObjectID* CMSObjectMapper::LookupIDForCMSItem(const MapSceneObjectDefinition& definition) {
  // The scene's template has some of them already.
  SceneObject* known = object().child(definition.id());
  if (!known) known = &object().createChild(definition.id());
  // A second request for the same definition ends here, so an object is never marked twice.
  if (auto* id = known->find<CMSMapObjectID>()) return id;
  // Without a size until somebody points at it.
  if (!known->find<RectTransform>()) known->add<RectTransform>().m_sizeDelta = {};
  return &known->add<CMSMapObjectID>(definition);
}

static CMSMapObjectID* find(const MapSceneObjectDefinition& definition) {
  const auto& map = Injection::Need<MapManager>();
  const MapSceneDefinition* const row = definition.m_scene.value();
  // A definition without a scene and a map manager that is already destroyed both count as not
  // found.
  if (!row || map.isDestroyed()) return nullptr;
  const MapScene* const scene = map.sceneIndex().GetObject(*row);
  CMSObjectMapper* const mapper = scene ? scene->objectMapper() : nullptr;
  return mapper ? mapper->LookupIDForCMSItem(definition) : nullptr;
}

// As large as what is drawn for it, so that it can be pointed at. That is only known once its shapes were
// read.
static void fit(const CMSMapObjectID& object) {
  RectTransform& rect = needRect(object.object());
  // A width above zero means that the template or an earlier call has set the size, and both are
  // kept.
  if (rect.m_sizeDelta.x > 0) return;
  const Rect area = Injection::Need<MapPicture>().areaOf(object.definition()->id());
  const Vector2 place = MapProjection::ToCanvas(object.definition()->m_cachedPosition);
  const bool isDrawn = area.width > 0;
  // The anchor is the middle of the drawn area: x 10, y 20, width 30, height 40 gives (25, 40).
  // What has no drawn area gets a square of 40 around its cached position instead.
  rect.m_anchoredPosition = isDrawn ? Vector2{area.x + area.width / 2, area.y + area.height / 2} : place;
  rect.m_sizeDelta = isDrawn ? Vector2{area.width, area.height} : Vector2{40, 40};
}

CMSMapObjectID* CMSObjectMapper::GetIDForCMSItem(const MapSceneObjectDefinition& definition) {
  CMSMapObjectID* const id = find(definition);
  if (id) fit(*id);
  return id;
}

SceneObject* CMSObjectMapper::GetObjectForCMSItem(const MapSceneObjectDefinition& definition) {
  const CMSMapObjectID* const id = GetIDForCMSItem(definition);
  return id ? &id->object() : nullptr;
}

template <class Work>
static void forEach(const CMSObjectMapper::Objects& objects, Work work) {
  for (MapObjectDefinition* row : ExtractValues(objects)) {
    // The list may hold other kinds of map objects, or null; the cast passes over both.
    if (const auto* object = dynamic_cast<const MapSceneObjectDefinition*>(row)) work(*object);
  }
}

void CMSObjectMapper::SetObjectActive(const MapSceneObjectDefinition& definition, bool active, bool animate) {
  // Comes before the lookup, so that the picture changes even when the scene is not loaded.
  if (auto* picture = Injection::Get<MapPicture>()) picture->setShown(definition.id(), active, animate);
  // The plain lookup is enough here, because showing an object does not need its size.
  const CMSMapObjectID* const id = find(definition);
  if (!id) return;
  Animator* const animator = animate ? id->object().find<Animator>() : nullptr;
  animator ? animator->setBool("Appear", true) : id->object().setActive(active);
}

void CMSObjectMapper::SetObjectListActive(const Objects& objects, bool active, bool animate) {
  forEach(objects, [&](const MapSceneObjectDefinition& object) { SetObjectActive(object, active, animate); });
}

void CMSObjectMapper::SetObjectListUnlocked(const Objects& objects, bool unlocked, bool animate) {
  auto* const picture = Injection::Get<MapPicture>();
  forEach(objects, [&](const MapSceneObjectDefinition& definition) {
    SceneObject* const object = GetObjectForCMSItem(definition);
    Animator* const animator = object ? object->find<Animator>() : nullptr;
    // Taken for objects without an animator and also while their scene is not loaded. An object
    // with the id "well" has the shape "wellUnlocked".
    if (!animator && picture) picture->setShown(definition.id() + "Unlocked", unlocked, animate);
    if (!animator) return;
    animator->setBool("Unlocked", unlocked);
    animator->setBool("Appear", animate);
  });
}

void CMSObjectMapper::ResetObjectList(const Objects& objects) {
  forEach(objects, [](const MapSceneObjectDefinition& definition) {
    SceneObject* const object = GetObjectForCMSItem(definition);
    // Objects without an animator, or whose scene is not loaded, are left as they are.
    if (Animator* animator = object ? object->find<Animator>() : nullptr) animator->setTrigger("Reset");
  });
}

}  // namespace mirrowen
