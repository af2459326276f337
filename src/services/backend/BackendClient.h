#pragma once

#include <filesystem>
#include <memory>
#include <optional>
#include <string>

#include "engine/Clock.h"
#include "engine/Worker.h"
#include "foundation/Engine.h"
#include "services/backend/BackendError.h"

namespace mirrowen {

class BackendServer;

// How well the backend can be reached. Whoever tries out the game with a bad connection sets it.
struct BackendConnection {
  enum class State : uint8_t { Online, Offline, Failing };
  State state = State::Online;
  TimeSpan delay;  // of every answer
  // All that is sent arrives twice, and answers overtake each other: each takes some part of `delay`.
  bool isMuddled = false;

  // "online", "offline", "failing", "slow" or "muddled", each with the seconds that an answer takes if you
  // like: "slow 2.5". False, and nothing changed, for anything else.
  static bool parse(std::string_view text, BackendConnection& connection);
};

struct BackendResult {
  Json data;
  std::optional<DateTime> serverTime;
  std::optional<BackendError> error;
};

// Calls the game's backend, and brings the answers back to the main thread:
//
//   const BackendResult result = co_await client.Call("GetTitleData");
//
// What the operations are called, and what they take and give, stands in BackendServer, which does the work.
class BackendClient final : public Object {
 public:
  BackendClient(const Clock& clock, Worker& worker, std::filesystem::path file, Json configuration);
  ~BackendClient() override;

  // Never ends within the call, and always ends: what takes too long counts as no connection.
  Async<BackendResult> Call(std::string operation, Json request = Json::object());
  // Every frame.
  void Update() { m_nextUpdate.resumeAll(); }
  // Before the end: whoever still waits never hears more.
  void stop() { m_nextUpdate.dropAll(); }

  bool isLoggedIn() const { return !m_ticket.empty(); }

  BackendConnection connection;

 private:
  Async<BackendResult> ask(const std::string& operation, Json request);

  const Clock& m_clock;
  Worker& m_worker;
  // Belongs to the worker.
  const std::shared_ptr<BackendServer> m_server;
  WaitingRoutines m_nextUpdate;
  // Shows the backend who calls; secret.
  std::string m_ticket;
  int64_t m_muddled = 0;
};

}  // namespace mirrowen
