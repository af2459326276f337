#pragma once

#include "engine/App.h"
#include "engine/Async.h"
#include "foundation/Engine.h"

namespace mirrowen {

class ContentNetwork;
class ServiceManager;

// Starts the services, which run until the end of the program, and signs the player in. Without a connection
// the game does not begin: a popup stands in the way until there is one.
//
// A touch script can change the world outside while the game runs:
//
//   60 say connection offline                   or online, failing, slow 2.5
//   90 say title feature_Store-Feature=false    what the backend tells all players
//   92 say attribution LINK FRIEND              an advertisement's link, and who has sent it
//   92 say conversion lighthouse-campaign       where the install came from
//   93 say token a1b2                           under which the device gets messages
//   94 say message sale StoreDebug              one that was tapped: its type and id
//   95 say score lanternNight=70                on a leaderboard
//   99 say leaderboard lanternNight             writes it to the console
class GameServices final : public Object {
 public:
  explicit GameServices(App& app);
  ~GameServices() override;

  Async<> signIn();
  // What a script says of the world outside; false for what is nothing of the kind.
  bool Obey(const std::string& verb, const std::string& rest);

 private:
  void listLeaderboard(const std::string& name);
  Async<> setTitleData(std::string key, std::string value);
  void setConnection(const std::string& connection);
  void handleLogin();

  const Ref<ServiceManager> m_manager;
  Ref<ContentNetwork> m_network;
};

}  // namespace mirrowen
