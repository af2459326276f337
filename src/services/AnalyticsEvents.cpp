/*
 * Builds the JSON parameters of two events by hand, under the same keys that their declarations in
 * the header list.
 */
#include "services/AnalyticsEvents.h"

namespace mirrowen {

Json UAConversionEvent::parameters() const {
  Json json = Json::object();
  json.set("cvrs", conversionData);
  json.set("apfi", attributionId);
  return json;
}

Json OpenedFromNotificationEvent::parameters() const {
  Json json = Json::object();
  json.set("ntfnid", notificationId);
  json.set("ntfntyp", notificationType);
  return json;
}

}  // namespace mirrowen
