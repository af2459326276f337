#include "services/TrackingPermissions.h"

#include "engine/Preferences.h"
#include "foundation/Injection.h"
#include "foundation/MoravelSettings.h"

namespace mirrowen {

static constexpr const char* answerKey = "TrackingPermission";

TrackingPermissionStatus TrackingPermissions::GetTrackingPermissionStatus() {
  const auto* settings = Injection::Get<MoravelSettings>();
  const bool isUnasked =
      settings && settings->GetBool("tracking.ask") && !Injection::Get<Preferences>()->has(answerKey);
  return isUnasked ? TrackingPermissionStatus::NotDetermined : TrackingPermissionStatus::Authorized;
}

Async<TrackingPermissionStatus> TrackingPermissions::RequestTrackingPermissionsAsync() {
  if (GetTrackingPermissionStatus() == TrackingPermissionStatus::NotDetermined)
    Injection::Get<Preferences>()->setInt(answerKey, int32_t(TrackingPermissionStatus::Authorized));
  co_return GetTrackingPermissionStatus();
}

}  // namespace mirrowen
