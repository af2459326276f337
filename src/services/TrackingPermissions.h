#pragma once

#include <cstdint>

#include "engine/Async.h"

namespace mirrowen {

enum class TrackingPermissionStatus : int32_t { NotDetermined = 0, Denied = 1, Authorized = 2 };

// Whether the player lets advertisers recognise this device. Devices like ours have no such question, and
// always say yes. With the setting "tracking.ask = true" this one behaves like those that ask.
struct TrackingPermissions {
  static TrackingPermissionStatus GetTrackingPermissionStatus();
  // Has the device ask, where it does.
  static engine::Async<TrackingPermissionStatus> RequestTrackingPermissionsAsync();
};

}  // namespace mirrowen
