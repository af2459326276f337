#pragma once

#include <optional>

#include "engine/Math.h"
#include "foundation/LockRefCounter.h"

namespace mirrowen {

enum class LoadState : int32_t { Unloaded, Loading, Loaded, Unloading };

using MapItemRefCounter = LockRefCounter;

// A part of the map that is loaded when the camera comes near, and dropped when it has gone: a scene, or
// somebody who stands there. Whoever needs one regardless of the camera reserves it, and loads it by itself.
class AbstractLoadable : public Object {
 public:
  explicit AbstractLoadable(bool isShown = true) : m_isShown(isShown) {}

  LoadState loadState() const { return m_loadState; }
  bool isShown() const { return m_isShown; }
  void Show() { setShown(true); }
  void Hide() { setShown(false); }

  bool isReserved() const { return m_reservedFlag != 0; }
  void SetReserved(int32_t flag) { m_reservedFlag = 1 << flag; }
  void ClearReservedAll() { m_reservedFlag = 0; }

  // Who needs it. That only tells: it keeps nothing loaded.
  void Require(Object& owner) { m_owners.Retain(owner); }
  void Release(Object& owner) { m_owners.Release(owner); }
  void ReleaseAll() { m_owners.ReleaseAll(); }
  bool IsRequiredBy(const Object& owner) const { return m_owners.IsRetainedBy(owner); }
  bool isRequired() const { return m_owners.retainCount() > 0; }

  // Where it is on the canvas, for the camera to find it. Without that, nothing but a reservation loads it.
  std::optional<Rect> cameraArea;
  bool CheckCameraHandlerFlag(uint8_t flags) const;
  bool WantsToLoad() const;
  bool WantsToUnload() const;
  void UpdateLoadState();
  virtual bool StreamingHighPriority() const { return false; }

 protected:
  virtual void SetLoadState(LoadState state) { m_loadState = state; }
  virtual void Load() = 0;
  virtual void Unload() = 0;
  // Brings what is loaded in line with whether it is shown.
  virtual void UpdateState() = 0;

  // What could not be loaded is tried again after a while.
  void failLoading();

 private:
  void setShown(bool shown);

  LoadState m_loadState = LoadState::Unloaded;
  int32_t m_reservedFlag = 0;
  MapItemRefCounter m_owners;
  bool m_isShown;
  double m_nextTry = 0;
};

}  // namespace mirrowen
