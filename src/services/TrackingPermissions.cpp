/*
 * Works out the status from a setting and a stored preference: NotDetermined only while the
 * setting asks and no answer is stored, otherwise Authorized. A request stores the answer first,
 * so that its second look finds one.
 */
#include "services/TrackingPermissions.h"

#include "engine/Preferences.h"
#include "foundation/Injection.h"
#include "foundation/MoravelSettings.h"

namespace mirrowen {

static constexpr const char* answerKey = "TrackingPermission";

TrackingPermissionStatus TrackingPermissions::GetTrackingPermissionStatus() {
  // Only the key's presence counts, not the number stored under it.
  const bool isUnasked = Injection::Need<MoravelSettings>().GetBool("tracking.ask") &&
                         !Injection::Need<Preferences>().has(answerKey);
  return isUnasked ? TrackingPermissionStatus::NotDetermined : TrackingPermissionStatus::Authorized;
}

Async<TrackingPermissionStatus> TrackingPermissions::RequestTrackingPermissionsAsync() {
  if (GetTrackingPermissionStatus() == TrackingPermissionStatus::NotDetermined)
    Injection::Need<Preferences>().setInt(answerKey, int32_t(TrackingPermissionStatus::Authorized));
  co_return GetTrackingPermissionStatus();
}

}  // namespace mirrowen
