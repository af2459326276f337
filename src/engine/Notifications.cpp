/*
 * Keeps channels and scheduled notifications in two maps and mirrors both in one JSON file. The
 * constructor fills the maps from that file; after that the maps are what counts, and each method
 * that changes them calls save(), which writes everything anew. The text is put together on the
 * calling thread, and only the replacing of the file is handed to the worker. The keys that save()
 * writes and the constructor reads must stay the same.
 */
#include "engine/Notifications.h"

#include "engine/Console.h"
#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/TimeText.h"

namespace engine {

Notifications::Notifications(std::filesystem::path file, Worker& worker)
    : m_file(std::move(file)), m_worker(worker) {
  try {
    // A file that isn't there reads as an empty object, and so as no channels and no
    // notifications. Text that is no JSON throws here, before any entry is stored, so both maps
    // stay empty.
    const Json kept = Json::parse(readFile(m_file).value_or("{}"));
    for (const Json& entry : kept["channels"].elements()) {
      m_channels[entry["id"].text()] = {entry["id"].text(),
                                        entry["name"].text(),
                                        entry["description"].text(),
                                        int32_t(entry["importance"].integer()),
                                        entry["group"].text(),
                                        entry["bypassesDoNotDisturb"].boolean(),
                                        entry["showsBadge"].boolean(),
                                        entry["lights"].boolean(),
                                        entry["vibrates"].boolean(),
                                        int32_t(entry["lockScreenVisibility"].integer())};
    }
    // Before there were channels, the file was this list.
    for (const Json& entry : (kept.isList() ? kept : kept["notifications"]).elements()) {
      // Entries keep their ids across runs, so that cancel() still finds them. If an id occurs
      // twice, the later entry wins.
      Notification& notification = m_scheduled[int32_t(entry["id"].integer())];
      notification = {{},
                      entry["title"].text(),
                      entry["text"].text(),
                      entry["data"].text(),
                      entry["channel"].text(),
                      entry["smallIcon"].text(),
                      entry["largeIcon"].text()};
      // Fills the time that was left at its default above.
      parseIsoText(entry["time"].text(), notification.time);
    }
  } catch (const std::exception& e) {
    Console::error("The notifications can't be read: " + std::string(e.what()));
  }
}

// The task gets its own copies of the path and the finished text, so it never touches the maps,
// which may change again while it waits.
void Notifications::save() const {
  Json channels = Json::list();
  for (const auto& [id, channel] : m_channels) {
    Json entry = Json::object();
    entry.set("id", id);
    entry.set("name", channel.name);
    entry.set("description", channel.description);
    entry.set("importance", channel.importance);
    entry.set("group", channel.group);
    entry.set("bypassesDoNotDisturb", channel.bypassesDoNotDisturb);
    entry.set("showsBadge", channel.showsBadge);
    entry.set("lights", channel.lights);
    entry.set("vibrates", channel.vibrates);
    entry.set("lockScreenVisibility", channel.lockScreenVisibility);
    channels.add(std::move(entry));
  }
  Json list = Json::list();
  for (const auto& [id, notification] : m_scheduled) {
    Json entry = Json::object();
    entry.set("id", id);
    entry.set("time", toIsoText(notification.time));
    entry.set("title", notification.title);
    entry.set("text", notification.text);
    entry.set("data", notification.data);
    entry.set("channel", notification.channel);
    entry.set("smallIcon", notification.smallIcon);
    entry.set("largeIcon", notification.largeIcon);
    list.add(std::move(entry));
  }
  Json file = Json::object();
  file.set("channels", std::move(channels));
  file.set("notifications", std::move(list));
  (void)m_worker.run(
      m_lastOnly([path = m_file, text = file.write(Json::Style::Indented)] { replaceFile(path, text); }));
}

void Notifications::registerChannel(Channel channel) {
  // A new id first gets a default entry, whose own id is empty, so a channel with an id differs
  // from it and is stored. Registering the same channel again writes nothing.
  Channel& known = m_channels[channel.id];
  if (known == channel) return;
  known = std::move(channel);
  save();
}

int32_t Notifications::schedule(Notification notification) {
  // One above the highest id in use: with 1, 2 and 5 scheduled, the next is 6. Once 5 is cancelled
  // it would be 3, so an id can come again after its notification is gone.
  const int32_t id = m_scheduled.empty() ? 1 : m_scheduled.rbegin()->first + 1;
  m_scheduled[id] = std::move(notification);
  save();
  return id;
}

void Notifications::cancel(int32_t id) {
  // An unknown id erases nothing and costs no write.
  if (m_scheduled.erase(id)) save();
}

void Notifications::cancelAll() {
  if (!m_scheduled.empty()) {
    m_scheduled.clear();
    save();
  }
}

void Notifications::cancelShown(DateTime now) {
  // One that is due exactly now counts as shown. The times are UTC, so now must be too.
  if (std::erase_if(m_scheduled, [&](const auto& entry) { return entry.second.time <= now; })) save();
}

}  // namespace engine
