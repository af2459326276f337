/*
 * Runs the server's work on the worker and plays a good or bad connection around it. `Call`
 * decides at the start whether the request is sent at all, waits frame by frame until the delay is
 * over, and then looks at the connection again before it gives out the answer. It needs `Update`
 * to go on, and the ticket from a delivered login goes along with each later request.
 */
#include "services/backend/BackendClient.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "foundation/Log.h"
#include "services/backend/BackendServer.h"

namespace mirrowen {

bool BackendConnection::parse(std::string_view text, BackendConnection& connection) {
  const size_t space = text.find(' ');
  const std::string_view name = text.substr(0, space);
  BackendConnection parsed;
  parsed.isMuddled = name == "muddled";
  double seconds = name == "slow" || parsed.isMuddled ? 3 : 0;
  if (space != text.npos) {
    const std::string_view number = text.substr(space + 1);
    const auto [end, error] = std::from_chars(number.data(), number.data() + number.size(), seconds);
    // All behind the space has to be a number: "slow 2.5s" is refused, before `connection` is
    // touched.
    if (error != std::errc() || end != number.data() + number.size()) return false;
  }
  if (name == "offline") {
    parsed.state = State::Offline;
  } else if (name == "failing") {
    parsed.state = State::Failing;
  } else if (name != "online" && name != "slow" && name != "muddled") {
    return false;
  }
  parsed.delay = TimeSpan::fromSeconds(seconds);
  connection = parsed;
  return true;
}

BackendClient::BackendClient(const Clock& clock,
                             Worker& worker,
                             std::filesystem::path file,
                             Json configuration)
    : m_clock(clock),
      m_worker(worker),
      m_server(std::make_shared<BackendServer>(std::move(file), std::move(configuration))) {}

BackendClient::~BackendClient() = default;

Async<BackendResult> BackendClient::ask(const std::string& operation, Json request) {
  // The job shares the server, so it may outlast this client, and it takes the time here, before
  // the worker gets to it.
  return m_worker.run([server = m_server, operation, request = std::move(request), now = m_clock.utcNow()] {
    BackendResult result;
    try {
      result.data = server->answer(operation, request, now);
      result.serverTime = now;
    } catch (const BackendError& error) {
      result.error = error;
    }
    return result;
  });
}

Async<BackendResult> BackendClient::Call(std::string operation, Json request) {
  const TimeSpan patience = TimeSpan::fromSeconds(10);
  const bool isTooSlow = connection.delay > patience;
  // Another part each time.
  const double part = connection.isMuddled ? std::fmod(double(++m_muddled) * 0.618, 1) : 1;
  // Muddled with a delay of 3 seconds, the first answer takes 0.618 of it, 1.854 seconds, and the
  // second 0.236, 0.708 seconds: it can overtake the first.
  const TimeSpan arrival =
      m_clock.steadyNow() + TimeSpan::fromSeconds(std::min(connection.delay, patience).totalSeconds() * part);
  const BackendConnection::State sentWith = isTooSlow ? BackendConnection::State::Offline : connection.state;
  BackendResult result;
  if (sentWith == BackendConnection::State::Online) {
    request.set("Ticket", m_ticket);
    // The request is copied here, since a muddled connection sends it a second time below.
    result = co_await ask(operation, request);
    // The game only hears that there is no backend: whoever has chosen its file wants to know why.
    if (result.error && result.error->code == BackendError::ServiceUnavailable)
      Log::Warning("The backend's file can't be used: " + result.error->message);
    if (connection.isMuddled) (void)co_await ask(operation, std::move(request));
  }
  // At least one frame passes even without a delay, so no call ends within itself.
  do {
    co_await m_nextUpdate;
  } while (m_clock.steadyNow() < arrival);

  // An answer may also find nobody any more.
  const BackendConnection::State state =
      sentWith == BackendConnection::State::Online ? connection.state : sentWith;
  // If the connection broke after sending, the server has done the work all the same; only its
  // answer is lost.
  if (state == BackendConnection::State::Offline) {
    co_return BackendResult{{}, {}, BackendError{BackendError::ConnectionError, 0, "", "No connection", {}}};
  }
  if (state == BackendConnection::State::Failing) {
    co_return BackendResult{
        {},
        {},
        BackendError{BackendError::ServiceUnavailable, 503, "ServiceUnavailable", "Try again later", {}}};
  }
  // A login whose answer got lost leaves the earlier ticket in place.
  if (operation == "Login" && !result.error) m_ticket = result.data["Ticket"].text();
  co_return result;
}

}  // namespace mirrowen
