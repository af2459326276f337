/*
 * Decides from the camera, the reservation and the shown flag when a part of the map is loaded or
 * dropped. UpdateLoadState does at most one of the two per call, and does nothing while a load or
 * unload is under way.
 */
#include "meta/map/AbstractLoadable.h"

#include "engine/World.h"
#include "foundation/Injection.h"
#include "meta/map/CameraViewVolume.h"

namespace mirrowen {

static double now() { return Injection::Need<World>().time.unscaledNow; }

void AbstractLoadable::setShown(bool shown) {
  m_isShown = shown;
  UpdateState();
}

bool AbstractLoadable::CheckCameraHandlerFlag(uint8_t flags) const {
  // The people of a running event are there before the town.
  const auto* volume = Injection::Get<CameraViewVolume>();
  return volume && cameraArea && (volume->Overlap(*cameraArea) & flags) != 0;
}

bool AbstractLoadable::WantsToLoad() const {
  return cameraArea && !isReserved() && m_loadState == LoadState::Unloaded && m_isShown &&
         CheckCameraHandlerFlag(VisibleFlag | LoadFlag) && now() >= m_nextTry;
}

// The wider UnloadFlag frame counts here but not for loading, so something at the edge is not
// loaded and dropped in turn. Hiding it drops it even in full view.
bool AbstractLoadable::WantsToUnload() const {
  return cameraArea && !isReserved() && m_loadState == LoadState::Loaded &&
         !(m_isShown && CheckCameraHandlerFlag(VisibleFlag | LoadFlag | UnloadFlag));
}

void AbstractLoadable::UpdateLoadState() {
  if (WantsToLoad()) {
    Load();
  } else if (WantsToUnload()) {
    Unload();
  }
}

void AbstractLoadable::failLoading() {
  constexpr double pause = 5;
  // Set before the state changes, since WantsToLoad would otherwise hold again at once.
  m_nextTry = now() + pause;
  SetLoadState(LoadState::Unloaded);
}

}  // namespace mirrowen
