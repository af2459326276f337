#pragma once

#include <filesystem>
#include <map>
#include <string>

#include "engine/Time.h"
#include "engine/Worker.h"

namespace engine {

// What the device shows at a given time, whether the program runs or not, and hands back to it when the
// player taps it. A phone has a facility for that. Here they are only kept in a file, and taken for shown
// once their time has come.
class Notifications {
 public:
  struct Notification {
    DateTime time;  // UTC
    std::string title;
    std::string text;
    std::string data;
  };

  Notifications(std::filesystem::path file, Worker& worker);

  int32_t schedule(Notification notification);
  void cancel(int32_t id);
  void cancelAll();
  // Takes those away that the player sees now.
  void cancelShown(DateTime now);
  const std::map<int32_t, Notification>& scheduled() const { return m_scheduled; }

  // With what the player has opened the program; empty for any other start.
  std::string launchData;

 private:
  void save() const;

  const std::filesystem::path m_file;
  Worker& m_worker;
  std::map<int32_t, Notification> m_scheduled;
  const LastOnly m_lastOnly;
};

}  // namespace engine
