#pragma once

#include <filesystem>
#include <memory>
#include <optional>
#include <string>
#include <unordered_map>

#include "engine/Database.h"
#include "engine/Json.h"
#include "engine/Time.h"
#include "foundation/EncryptedSerializer.h"
#include "foundation/Engine.h"
#include "services/backend/BackendError.h"

namespace mirrowen {

// The game's backend, as long as there is none on the net: it does the same work on this machine, in one
// SQLite file that several installs may share. It keeps accounts, player data, cloud saves, statistics and
// events, publishes the title data that `configuration` lists (assets/backend.json), and writes its letters
// to newcomers.
//
// A damaged file is put aside: whoever signs in then is new to the backend, and brings the progress along.
//
// It runs on a worker. Whoever signs in gets a ticket, which every other call brings along.
class BackendServer {
 public:
  BackendServer(std::filesystem::path file, Json configuration);

  // Throws a BackendError for what it refuses, in which case nothing has changed.
  Json answer(const std::string& operation, const Json& request, DateTime now);

 private:
  struct Call {
    const Json& request;
    DateTime now;
    std::string player;  // the id; empty for calls before a sign-in
  };
  using Operation = Json (BackendServer::*)(const Call&);
  struct Entry;
  static const Entry entries[];

  void open();
  void beginAnew();

  // Accounts and the identities that lead to them.
  Json Login(const Call& call);
  Json LinkIdentity(const Call& call);
  Json UnlinkIdentity(const Call& call);
  Json SocialNetworkLogin(const Call& call);
  Json ExecuteFunction(const Call& call);
  Json SetDisplayName(const Call& call);
  Json SetAvatar(const Call& call);
  Json SetLanguage(const Call& call);
  Json RegisterForPush(const Call& call);
  std::string identityOf(const Json& request);
  std::string findPlayer(const std::string& kind, const std::string& identity);
  std::string createPlayer(DateTime now);
  void writeLetters(const std::string& player, DateTime now);
  Json signInOf(const std::string& player);
  void link(const std::string& player, const std::string& kind, const std::string& identity);
  void purgeDeleted(DateTime now);

  // What is kept about players and for all of them.
  Json GetTime(const Call& call);
  Json GetTitleData(const Call& call);
  Json SetTitleData(const Call& call);
  Json GetPlayerData(const Call& call);
  Json UpdatePlayerData(const Call& call);
  Json UpdateStatistics(const Call& call);
  Json GetLeaderboard(const Call& call);
  Json GetSegments(const Call& call);
  Json WriteEvents(const Call& call);
  Json titleData(DateTime now);
  Json playerData(const std::string& player);
  std::string withTotals(const std::string& communityGoals, DateTime now);
  Json runGiftLink(const Call& call, const Json& parameters);

  // Files go to and from addresses that are handed out for one transfer.
  Json InitiateFileUploads(const Call& call);
  Json FinalizeFileUploads(const Call& call);
  Json AbortFileUploads(const Call& call);
  Json GetFiles(const Call& call);
  Json SetFilesAside(const Call& call);
  Json Upload(const Call& call);
  Json Download(const Call& call);
  void forgetUpload(const std::string& player, const std::string& name);
  // How often the player's files were saved.
  int64_t countSaves(const std::string& player);

  const std::filesystem::path m_file;
  const Json m_configuration;
  std::optional<Database> m_database;
  std::optional<EncryptedSerializer> m_secrets;
  std::unordered_map<std::string, std::string> m_sessions;  // players by ticket
};

}  // namespace mirrowen
