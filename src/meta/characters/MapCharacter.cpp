/*
 * Keeps a town person's place, pose and facing apart from their body, and applies them once there
 * is one. Load starts the queue item, onLoaded checks its result, and CreateAssetInstance makes
 * the body, places it and lets UpdateVisibility decide whether it is seen. From then on
 * PauseCharacter and UnpauseCharacter hide and show it, depending on the camera flags, on
 * reservation and on whether the person still has a place. Unload lets go of the body, which may
 * still walk off by itself.
 */
#include "meta/characters/MapCharacter.h"

#include "engine/assets/Template.h"
#include "foundation/Injection.h"
#include "foundation/LoadQueue.h"
#include "foundation/Log.h"
#include "meta/characters/CustomerBehavior.h"
#include "meta/characters/MapCharacterController.h"
#include "meta/characters/MapCustomerManager.h"
#include "meta/map/CameraViewVolume.h"
#include "meta/map/MapManager.h"
#include "meta/map/MapProjection.h"

namespace mirrowen {

Vector3 positionOf(const MapSceneObjectDefinition& marker) { return marker.m_cachedPosition; }

MapCharacter::MapCharacter(CharacterDefinition& definition)
    : AbstractLoadable(false), m_definition(&definition) {}

MapCharacter::~MapCharacter() {
  if (m_characterController) m_characterController->object().destroy();
}

void MapCharacter::SetPose(const std::string& pose, bool oneShot, const PoseBlend* blend, bool force) {
  m_pose = pose;
  m_oneShot = oneShot;
  m_hasBlend = blend != nullptr;
  // Copied, because the caller's pointer is not kept and the pose may have to wait for a body.
  if (blend) m_blend = *blend;
  m_force = force;
  m_poseDirty = true;
  if (isShown()) _UpdatePose();
}

void MapCharacter::_UpdatePose() {
  if (!m_poseDirty) return;
  m_poseDirty = false;
  if (!isLoadedAndVisible()) return;
  const PoseBlend* const blend = m_hasBlend ? &m_blend : nullptr;
  m_pose.empty() ? m_characterController->ClearPose(blend)
                 : m_characterController->SetPose(m_pose, m_oneShot, blend, m_force);
}

void MapCharacter::setDirection(CharacterFacing direction) {
  m_direction = direction;
  if (m_characterController) m_characterController->SetFacing(direction);
}

void MapCharacter::setPosition(Vector3 position) {
  m_position = position;
  const Vector2 feet = MapProjection::ToCanvas(position);
  // Feet at (100, 50) give {60, 38, 80, 130}: 80 wide with the feet in the middle, so a figure
  // counts as near before its feet are in view.
  cameraArea = {feet.x - 40, feet.y - 12, 80, 130};
  m_comesOnFoot = Injection::Need<MapCustomerManager>().isTownWatched;
  moveBody();
}

// Who talks in a scene is there when it begins, and walks through nobody.
void MapCharacter::moveBody() {
  if (!m_characterController) return;
  const bool walks = m_comesOnFoot && !isReserved();
  m_characterController->moveTo(
      m_position, walks ? MapCharacterController::Way::OnFoot : MapCharacterController::Way::AtOnce);
}

// Both need a body, otherwise nothing happens. The bodies are swapped, not copied, so each person
// still owns exactly one: the other gets ours, hidden at once, and dismisses it when they unload.
// Marked as paused and on foot, we pass the guard in UnpauseCharacter and walk from where the
// other stood to our own position.
void MapCharacter::ComeFrom(MapCharacter& other) {
  if (!m_characterController || !other.m_characterController) return;
  std::swap(m_characterController, other.m_characterController);
  other.m_characterController->setVisible(false, MapCharacterController::Way::AtOnce);
  SetPose({}, false, &CharacterAnimator::s_NoBlend, false);
  m_isPaused = m_comesOnFoot = true;
  moveBody();
}

void MapCharacter::SetCustomerToMarker(MapSceneObjectDefinition& marker,
                                       Vector3 position,
                                       CharacterFacing facing) {
  setDirection(facing);
  activeMarker = &marker;
  setPosition(position);
}

void MapCharacter::UpdateState() {
  if (!isShown()) return PauseCharacter();
  // Shown again during a load: the body that is on its way is wanted after all.
  m_isUnwanted = false;
  UpdateCharacterState();
  UpdateVisibility();
}

void MapCharacter::UpdateCharacterState() {
  if (!isLoadedAndVisible()) return;
  _UpdatePose();
  m_characterController->SetFacing(m_direction);
}

bool MapCharacter::UpdateVisibility() {
  if (!isShown()) return false;
  // Somebody without a camera area, or reserved for a scene, counts as visible wherever the camera
  // is. The flags include the load range, so a body is made ready before it comes into view.
  const bool isVisible = !cameraArea || isReserved() || CheckCameraHandlerFlag(VisibleFlag | LoadFlag);
  if (!isVisible) {
    PauseCharacter();
  } else if (m_characterController) {
    UnpauseCharacter(false);
  } else if (isReserved() || WantsToLoad()) {
    Load();
  }
  return isVisible;
}

// Who has given up their place leaves it on foot.
void MapCharacter::PauseCharacter() {
  if (!m_characterController) return;
  if (m_isPaused && isPlaced()) return;
  m_isPaused = true;
  m_characterController->setVisible(
      false, isPlaced() ? MapCharacterController::Way::AtOnce : MapCharacterController::Way::OnFoot);
  // Who walks away keeps their animator running; it is paused only for those who vanish on the
  // spot.
  if (isPlaced() && m_characterController->m_characterAnimator)
    m_characterController->m_characterAnimator->Pause();
  if (m_characterController->m_customerBehavior) m_characterController->m_customerBehavior->setEnabled(false);
}

void MapCharacter::UnpauseCharacter(bool force) {
  if (!m_characterController || (!m_isPaused && !force)) return;
  m_isPaused = false;
  m_characterController->setVisible(
      true, m_comesOnFoot ? MapCharacterController::Way::OnFoot : MapCharacterController::Way::AtOnce);
  // The way of coming holds for one appearance. When the camera returns later, they are simply
  // there.
  m_comesOnFoot = false;
  if (m_characterController->m_characterAnimator) m_characterController->m_characterAnimator->Unpause();
  // The behaviour comes on before the pose is applied, since a pose switches it off again. The
  // other way round, both would run together.
  if (m_characterController->m_customerBehavior) m_characterController->m_customerBehavior->setEnabled(true);
  UpdateCharacterState();
}

AbstractQueueItem* MapCharacter::loadItem() {
  if (!m_loadItem) {
    const Guid body =
        m_definition && m_definition->m_body ? assetGuid(m_definition->m_body->m_template) : Guid();
    if (body.empty()) return nullptr;
    m_loadItem = make<LoadAddressableQueueItem>(body);
    // Called after a failure too, which is why onLoaded asks isLoaded first.
    m_loadItem->onComplete.add(*this, [this](AbstractQueueItem&) { onLoaded(); });
  }
  return m_loadItem.get();
}

void MapCharacter::Load() {
  m_isUnwanted = false;
  // A call during a load or after it starts nothing new; it only takes back an earlier Unload.
  if (loadState() != LoadState::Unloaded) return;
  AbstractQueueItem* const item = loadItem();
  if (!item) return;
  SetLoadState(LoadState::Loading);
  item->Start();
}

void MapCharacter::onLoaded() {
  if (!m_loadItem->isLoaded()) {
    Log::Error("The body of " + (m_definition ? m_definition->id() : "") + " can't be loaded");
    m_loadItem.reset();
    return failLoading();
  }
  SetLoadState(LoadState::Loaded);
  // The state must be Loaded by now, because Unload does nothing but set a flag while it is still
  // Loading.
  if (m_isUnwanted) return Unload();
  CreateAssetInstance();
}

void MapCharacter::CreateAssetInstance() {
  SceneObject* const container = Injection::Need<MapManager>().characterContainer();
  const Template* const body = m_loadItem->Asset<Template>();
  if (!container || !body) return;
  if (m_leavingBody) m_leavingBody->object().destroy();  // nobody is in two places
  SceneObject& made = body->instantiate(*container);
  m_characterController = made.find<MapCharacterController>();
  if (!m_characterController) {
    Log::Error("The body of " + (m_definition ? m_definition->id() : "") + " has no MapCharacterController");
    return made.destroy();
  }
  OnCharacterControllerAvailable(*m_characterController);
  m_characterController->SetFacing(m_direction);
  moveBody();
  m_poseDirty = true;
  // A new body starts out hidden, and counting as paused lets the first UnpauseCharacter through
  // its guard to show it.
  m_isPaused = true;
  if (isShown()) UpdateVisibility();
}

void MapCharacter::Unload() {
  activeResponder = nullptr;
  // A running load is not broken off. The flag makes onLoaded unload as soon as it ends, unless
  // Load or UpdateState clears it before.
  if (loadState() == LoadState::Loading) m_isUnwanted = true;
  if (loadState() != LoadState::Loaded) return;
  SetLoadState(LoadState::Unloading);
  isPlacedWithRawPositionData = false;
  // The body moves to m_leavingBody, so the person counts as having none while the old one is
  // still walking off. A new body made meanwhile ends the old one.
  m_leavingBody = std::exchange(m_characterController, nullptr);
  if (m_leavingBody) m_leavingBody->dismiss();
  const Ref<LoadAddressableQueueItem> item = std::exchange(m_loadItem, nullptr);
  SetLoadState(LoadState::Unloaded);
  if (item) item->Unload();
}

Vector3 MapCharacter::bubbleWorldPosition() const {
  if (m_characterController) return m_characterController->place() + m_characterController->m_bubblePosition;
  return m_position + (m_definition ? m_definition->m_bubbleOffset : Vector3());
}

}  // namespace mirrowen
