/*
 * Keeps a map from the device's notification ids to the game's own ids, in step with both the
 * device and the provider's storage. OnRegistered has to run first: it reads the saved map and
 * registers the channel that scheduling names. After that, scheduling and clearing change the
 * device and the map together and then save the map, so that a later start can still take back
 * what an earlier one scheduled. The link built for a notification is read again at launch, when
 * the game gets the part behind its question mark.
 */
#include "services/providers/Engine_NotificationsWrapper.h"

#include "engine/Json.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Log.h"
#include "foundation/MoravelStringUtil.h"
#include "services/providers/ProviderEngine.h"

namespace mirrowen {

static constexpr const char* notificationsKey = "Engine_NotificationsWrapper_Android_SaveData";
static constexpr const char* channelId = "wrenMoorPrimary";

Engine_NotificationsWrapper::Engine_NotificationsWrapper(ProviderEngine& provider)
    : ServiceBase(provider),
      m_device(provider.serviceManager().dataFolder() / "notifications.json",
               provider.serviceManager().worker()) {}

void Engine_NotificationsWrapper::OnRegistered() {
  const std::string text = m_provider.storage().GetString(notificationsKey);
  if (!MoravelStringUtil::IsBlank(text)) {
    try {
      const Json save = Json::parse(text);
      for (const Json::Member& entry : save["IdToNotificationMap"].members()) {
        // The member's name is the device's id, so the "AndroidId" inside the entry isn't read. A
        // name that is no number makes stoi throw, which ends in the catch below.
        m_idToNotificationMap[std::stoi(entry.name)] = {
            entry.value["Id"].text(), entry.value["SourceId"].text(), entry.value["DefinitionId"].text()};
      }
    } catch (const std::exception& e) {
      Log::Exception("The notifications that were scheduled can't be read: all are taken back.", e);
      // The loop may have filled part of the map before it failed. Without the full list of ids
      // single notifications can't be taken back, so both sides start again from nothing.
      m_idToNotificationMap.clear();
      m_device.cancelAll();
    }
  }
  m_device.registerChannel(
      {.id = channelId, .name = "Notifications", .description = "Wren Moor Notifications", .importance = 4});
  m_device.cancelShown(m_provider.serviceManager().clock().utcNow());
  save();
}

void Engine_NotificationsWrapper::save() {
  Json map = Json::object();
  for (const auto& [id, record] : m_idToNotificationMap) {
    Json entry = Json::object();
    entry.set("Id", record.id);
    entry.set("AndroidId", id);
    entry.set("SourceId", record.sourceId);
    entry.set("DefinitionId", record.definitionId);
    map.set(std::to_string(id), std::move(entry));
  }
  Json save = Json::object();
  save.set("IdToNotificationMap", std::move(map));
  m_provider.storage().Set(notificationsKey, save.write());
  m_provider.storage().Save();
}

// "wrenmoor://deeplink?c=daily&s=quest-7"
static std::string deepLinkOf(const LocalNotification& notification) {
  std::string link = "wrenmoor://deeplink";
  char separator = '?';
  // Pointers, so that the list holds no copies of the strings.
  for (const auto& [name, value] : {std::pair("c=", &notification.context),
                                    std::pair("s=", &notification.sourceId),
                                    std::pair("d=", &notification.definitionId)}) {
    if (MoravelStringUtil::IsBlank(*value)) continue;
    // The brackets are needed: a char added straight to the pointer in name would move the pointer
    // instead of joining text.
    link += separator + (name + *value);
    separator = '&';
  }
  return link;
}

void Engine_NotificationsWrapper::ScheduleNotification(const LocalNotification& notification) {
  const int32_t id = m_device.schedule({notification.triggerTime,
                                        notification.title,
                                        notification.text,
                                        deepLinkOf(notification),
                                        channelId,
                                        "small_icon",
                                        "large_icon"});
  // The key is the id the device returned, which cancel needs later; the notification's own id
  // goes into the record.
  m_idToNotificationMap[id] = {notification.id, notification.sourceId, notification.definitionId};
  save();
}

template <class F>
void Engine_NotificationsWrapper::FindAndRemoveNotifications(F predicate) {
  // Serves as the log text and as the sign that something was found: each hit adds a line, so an
  // empty text means that the map is unchanged and needs no saving.
  std::string removed;
  std::erase_if(m_idToNotificationMap, [&](const auto& entry) {
    const auto& [id, record] = entry;
    if (!predicate(record)) return false;
    removed += "\n" + std::to_string(id) + " - " + record.sourceId + " :: " + record.definitionId;
    // Cancelled while its entry is being erased, so that no entry leaves the map with its
    // notification still scheduled.
    m_device.cancel(id);
    return true;
  });
  if (removed.empty()) return;
  Log::MessageRelease("LocalNotificationService: Removing found notifications" + removed);
  save();
}

void Engine_NotificationsWrapper::ClearAllNotifications() {
  m_idToNotificationMap.clear();
  m_device.cancelAll();
  save();
}

void Engine_NotificationsWrapper::ClearUnidentifiedNotifications() {
  FindAndRemoveNotifications([](const Record& r) {
    return MoravelStringUtil::IsBlank(r.sourceId) || MoravelStringUtil::IsBlank(r.definitionId);
  });
}

// A blank source matches nothing, not even records whose source is blank;
// ClearUnidentifiedNotifications takes those.
void Engine_NotificationsWrapper::ClearNotificationsFromSource(const std::string& sourceId) {
  FindAndRemoveNotifications(
      [&](const Record& r) { return !MoravelStringUtil::IsBlank(r.sourceId) && r.sourceId == sourceId; });
}

// The ids are those the game gave, not the device's numbers that serve as keys of the map.
void Engine_NotificationsWrapper::ClearNotifications(const std::vector<std::string>& ids) {
  FindAndRemoveNotifications([&](const Record& r) { return contains(ids, r.id); });
}

Request<bool> Engine_NotificationsWrapper::RequestPermission() { return succeededRequest(true); }

std::string Engine_NotificationsWrapper::GetDeepLinkInfoForLaunchNotification() {
  const std::string& link = m_device.launchData;
  if (link.empty()) return {};
  Log::MessageRelease("Deep Link Contents: " + link);
  const size_t question = link.find('?');
  return question == link.npos || question == 0 ? std::string() : link.substr(question + 1);
}

}  // namespace mirrowen
