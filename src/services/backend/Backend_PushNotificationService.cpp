/*
 * Registers the device's push token with the backend and passes opened notifications on to the
 * game. Register queues a request, and Start checks the sign-in and the token before registerToken
 * makes the call. The token may come later than the request: OnTokenReceived then registers again.
 * OnMessageReceived works apart from this and needs no registration state.
 */
#include "services/backend/Backend_PushNotificationService.h"

#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "foundation/MoravelStringUtil.h"
#include "services/AnalyticsEvents.h"
#include "services/IEventTrackingService.h"
#include "services/NotificationConsumed.h"
#include "services/backend/ProviderBackend.h"

namespace mirrowen {

void Backend_PushNotificationService::Register() {
  m_provider.sequentialRequests().AddRequestForService(*this);
}

void Backend_PushNotificationService::Start(SequentialServiceRequest& request) {
  // Kept before the checks, so that a request that fails for want of a token still tells
  // OnTokenReceived that registration was asked for.
  m_request = Ref(&request);
  if (!m_provider.loggedInUser()) {
    request.RaiseError({FrameworkError::None, {}, 0, "The player is not logged in to the backend"});
  } else if (MoravelStringUtil::IsBlank(m_pushToken)) {
    request.RaiseError({FrameworkError::None, {}, 0, "Push token not set"});
  } else {
    (void)registerToken(m_request);
  }
}

// Has its own reference to the request, as m_request may point to a later one by the time the
// answer comes.
Async<> Backend_PushNotificationService::registerToken(Ref<SequentialServiceRequest> request) {
  Json call = Json::object();
  call.set("Token", m_pushToken);
  call.set("Confirmation", "Push notifications registered successfully");
  const BackendResult result = co_await client().Call("RegisterForPush", std::move(call));
  if (result.error) {
    Log::MessageRelease("The device can't be registered for messages: " + result.error->message);
    request->RaiseError({FrameworkError::None, {}, result.error->code, {}});
  } else {
    Log::MessageRelease("The device is registered for messages");
    request->RaiseSuccess();
  }
}

void Backend_PushNotificationService::OnTokenReceived(const std::string& token) {
  Log::MessageRelease("A push token arrived");
  m_pushToken = token;
  // Before the first Start, or without a signed-in player, the token is only stored.
  if (m_request && m_provider.loggedInUser()) Register();
}

void Backend_PushNotificationService::OnMessageReceived(const std::string& messageId,
                                                        const std::map<std::string, std::string>& data) {
  Log::MessageRelease("Message received: " + messageId);
  const auto type = data.find("notificationType"), id = data.find("notificationId");
  // A message that lacks either entry is neither dispatched nor tracked.
  if (type == data.end() || id == data.end()) return;
  auto& bus = Injection::Need<EventDispatcher>();
  GameEvents::NotificationConsumed event;
  event.notificationId = id->second;
  event.notificationType = type->second;
  event.messageData = data;
  bus.Dispatch(event);
  track(OpenedFromNotificationEvent{id->second, type->second});
  Log::MessageRelease("Opened from the notification " + id->second + " of type " + type->second);
}

}  // namespace mirrowen
