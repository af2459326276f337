#include "engine/Notifications.h"

#include "engine/Console.h"
#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/TimeText.h"

namespace engine {

Notifications::Notifications(std::filesystem::path file, Worker& worker)
    : m_file(std::move(file)), m_worker(worker) {
  try {
    const Json list = Json::parse(readFile(m_file).value_or("[]"));
    for (const Json& entry : list.elements()) {
      Notification& notification = m_scheduled[int32_t(entry["id"].integer())];
      notification = {{}, entry["title"].text(), entry["text"].text(), entry["data"].text()};
      parseIsoText(entry["time"].text(), notification.time);
    }
  } catch (const std::exception& e) {
    Console::error("The notifications can't be read: " + std::string(e.what()));
  }
}

void Notifications::save() const {
  Json list = Json::list();
  for (const auto& [id, notification] : m_scheduled) {
    Json entry = Json::object();
    entry.set("id", id);
    entry.set("time", toIsoText(notification.time));
    entry.set("title", notification.title);
    entry.set("text", notification.text);
    entry.set("data", notification.data);
    list.add(std::move(entry));
  }
  (void)m_worker.run(
      m_lastOnly([file = m_file, text = list.write(Json::Style::Indented)] { replaceFile(file, text); }));
}

int32_t Notifications::schedule(Notification notification) {
  const int32_t id = m_scheduled.empty() ? 1 : m_scheduled.rbegin()->first + 1;
  m_scheduled[id] = std::move(notification);
  save();
  return id;
}

void Notifications::cancel(int32_t id) {
  if (m_scheduled.erase(id)) save();
}

void Notifications::cancelAll() {
  if (!m_scheduled.empty()) {
    m_scheduled.clear();
    save();
  }
}

void Notifications::cancelShown(DateTime now) {
  if (std::erase_if(m_scheduled, [&](const auto& entry) { return entry.second.time <= now; })) save();
}

}  // namespace engine
