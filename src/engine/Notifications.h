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
  // What the player sets the manner of notifications for, in the settings of the device.
  struct Channel {
    std::string id;
    std::string name;
    std::string description;
    int32_t importance = 3;  // from 0, none, to 4, high
    std::string group;
    bool bypassesDoNotDisturb = false;
    bool showsBadge = false;
    bool lights = false;
    bool vibrates = false;
    int32_t lockScreenVisibility = 0;  // private

    friend bool operator==(const Channel&, const Channel&) = default;
  };
  struct Notification {
    DateTime time;  // UTC
    std::string title;
    std::string text;
    std::string data;
    std::string channel;  // its id
    std::string smallIcon;
    std::string largeIcon;
  };

  Notifications(std::filesystem::path file, Worker& worker);

  // Before anything is scheduled on it. One with the same id is brought up to date.
  void registerChannel(Channel channel);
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
  std::map<std::string, Channel> m_channels;
  std::map<int32_t, Notification> m_scheduled;
  const LastOnly m_lastOnly;
};

}  // namespace engine
