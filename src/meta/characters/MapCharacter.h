#pragma once

#include <string>

#include "content/data/map/MapObjectDefinitions.h"
#include "meta/bubbles/IBubbleOwner.h"
#include "meta/characters/CharacterAnimator.h"
#include "meta/map/AbstractLoadable.h"
#include "state/progression/ContentResponders.h"

namespace mirrowen {

class AbstractQueueItem;
class LoadAddressableQueueItem;
class MapCharacterController;

// Where a marker of the map is.
Vector3 positionOf(const MapSceneObjectDefinition& marker);

// Somebody who lives in town or comes by. Remembers where they stand, in which pose and which way they look,
// whether they have a body or not: that is loaded when the camera comes near.
class MapCharacter : public AbstractLoadable, public IBubbleOwner {
 public:
  explicit MapCharacter(CharacterDefinition& definition);
  ~MapCharacter() override;

  CharacterDefinition* definition() const { return m_definition.get(); }
  // Null until loaded.
  MapCharacterController* characterController() const { return m_characterController.get(); }
  // For queues that load the body; null for somebody who has none.
  AbstractQueueItem* loadItem();

  // What the story says about them now.
  Weak<CharacterPoseResponder> activeResponder;
  // Nobody else may stand there.
  Weak<MapSceneObjectDefinition> activeMarker;
  // Somewhere without a marker.
  bool isPlacedWithRawPositionData = false;

  // Somewhere on the map, on purpose.
  bool isPlaced() const { return activeMarker || isPlacedWithRawPositionData; }
  bool isCharacterOnMap() const { return isShown(); }
  bool isLoadedAndVisible() const { return m_characterController && isShown() && !m_isPaused; }

  void SetPose(const std::string& pose, bool oneShot, const PoseBlend* blend, bool force);
  const std::string& pose() const { return m_pose; }
  Vector3 position() const { return m_position; }
  void setPosition(Vector3 position);
  CharacterFacing direction() const { return m_direction; }
  void setDirection(CharacterFacing direction);
  void SetCustomerToMarker(MapSceneObjectDefinition& marker, Vector3 position, CharacterFacing facing);

  // Goes on from where the other stood, in their body: both are the same person.
  void ComeFrom(MapCharacter& other);

  // Is seen, or will be soon; gets a body then. Somebody reserved always is.
  bool UpdateVisibility();
  void PauseCharacter();
  void UnpauseCharacter(bool force);

  void Load() override;
  // Also while it is still loading.
  void Unload() override;

  Vector3 bubbleWorldPosition() const override;

 protected:
  virtual void OnCharacterControllerAvailable(MapCharacterController& /*body*/) {}

 private:
  void UpdateState() override;
  void onLoaded();
  void CreateAssetInstance();
  void UpdateCharacterState();
  void _UpdatePose();
  void moveBody();

  const Weak<CharacterDefinition> m_definition;
  Ref<LoadAddressableQueueItem> m_loadItem;
  // The second one is still on its way out of town.
  Weak<MapCharacterController> m_characterController, m_leavingBody;
  Vector3 m_position;
  CharacterFacing m_direction = CharacterFacing::Left;
  std::string m_pose;
  PoseBlend m_blend;
  bool m_oneShot = false, m_hasBlend = false, m_force = false, m_poseDirty = false;
  bool m_isPaused = false, m_isUnwanted = false;
  // Came while the player could look on.
  bool m_comesOnFoot = false;
};

}  // namespace mirrowen
