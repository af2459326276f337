/*
 * Answers web addresses from files below a folder, in which the first part of the path is the
 * host. fetch() has the file read by a worker, then holds the answer back until the connection's
 * delay has passed, and last lets the connection's state turn it into a failure. Errors come back
 * as a WebFile with an outcome and a text. GetPicture builds on Get and gives null for what can't
 * become a picture.
 */
#include "delivery/ContentNetwork.h"

#include <algorithm>

#include "engine/Files.h"
#include "engine/Hash.h"
#include "engine/Json.h"
#include "engine/World.h"
#include "engine/draw/Picture.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"

namespace mirrowen {

static WebFile failed(WebFile::Outcome outcome, std::string error) {
  WebFile file;
  file.outcome = outcome;
  file.error = std::move(error);
  return file;
}

std::string WebFile::header(const std::string& name) const {
  const auto found = headers.find(name);
  return found == headers.end() ? std::string() : found->second;
}

std::string checksumOf(std::string_view bytes) {
  constexpr const char* digits = "0123456789abcdef";
  std::string text;
  // Two digits for each byte, the high half first: 63 is 3 * 16 + 15 and gives 3f.
  for (const uint8_t byte : md5(bytes)) text += {digits[byte >> 4], digits[byte & 15]};
  return text;
}

// Where an address leads, below the folder and nowhere else; empty for one that is none.
static std::filesystem::path pathOf(const std::string& url) {
  constexpr std::string_view scheme = "https://";
  if (!url.starts_with(scheme)) return {};
  const std::filesystem::path path = std::string_view(url).substr(scheme.size());
  // Joining a folder with an absolute path would drop the folder, and a part of two dots would
  // climb out of it.
  const bool isPlain =
      !path.is_absolute() &&
      std::ranges::none_of(path, [](const std::filesystem::path& part) { return part == ".."; });
  return isPlain ? path : std::filesystem::path();
}

static WebFile readPublished(const std::filesystem::path& folder, const std::string& url, bool withBytes) {
  const std::filesystem::path path = pathOf(url);
  // Without a folder for the host it is a network error; a host that lacks the file answers with
  // 404 below.
  if (folder.empty() || path.empty() || !std::filesystem::exists(folder / *path.begin()))
    return failed(WebFile::Outcome::NetworkError, "Unknown host");
  std::optional<std::string> bytes =
      std::filesystem::is_regular_file(folder / path) ? readFile(folder / path) : std::nullopt;
  if (!bytes) return failed(WebFile::Outcome::HttpError, "404 Not Found");
  WebFile file;
  file.headers["x-amz-meta-hash"] = checksumOf(*bytes);
  const Json headers = Json::parse(readFile(folder / (path.string() + ".headers")).value_or("{}"));
  // Comes after the computed hash, so a .headers file beside the content can replace it.
  for (const auto& [name, value] : headers.members()) file.headers[name] = value.text();
  if (withBytes) file.bytes = std::move(*bytes);
  return file;
}

Async<WebFile> ContentNetwork::fetch(std::string url, bool withBytes, float* progress) {
  // Nobody waits longer for what the game can do without.
  const TimeSpan patience = TimeSpan::fromSeconds(10);
  const TimeSpan began = m_clock.steadyNow(), delay = connection.delay;
  const bool isTooSlow = delay > patience;
  // With a delay of 3 seconds the answer comes after 3, reading included, and progress is 0.5
  // halfway. With 15 it ends after 10 as timed out, progress having come to about 0.67. Without a
  // delay the loop isn't entered, so nothing is divided by zero.
  const TimeSpan arrival = began + std::min(delay, patience);
  WebFile file = co_await m_worker.run(
      [folder = m_folder, url, withBytes] { return readPublished(folder, url, withBytes); });
  while (m_clock.steadyNow() < arrival) {
    if (progress && connection.state == BackendConnection::State::Online)
      *progress = float((m_clock.steadyNow() - began).totalSeconds() / delay.totalSeconds());
    co_await Injection::Need<World>().nextFrame;
  }
  // The state is read after the wait, so a connection lost meanwhile still fails the request,
  // though the file was read.
  if (connection.state == BackendConnection::State::Offline || isTooSlow)
    co_return failed(WebFile::Outcome::NetworkError, isTooSlow ? "Timed out" : "No connection");
  if (connection.state == BackendConnection::State::Failing)
    co_return failed(WebFile::Outcome::HttpError, "503 Service Unavailable");
  co_return file;
}

Async<Ref<Picture>> ContentNetwork::GetPicture(std::string url) {
  constexpr size_t mostBytes = 4 << 20;
  constexpr int mostPixels = 2048 * 2048;
  const WebFile file = co_await Get(url);
  // Bytes over the limit are not even decoded; exactly 4194304 still are.
  const auto pixels = file.bytes.size() <= mostBytes ? Surface::decode(file.bytes, mostPixels) : nullptr;
  if (!pixels) Log::Warning("Cannot retrieve texture at " + url);
  co_return pixels ? make<Picture>(pixels) : nullptr;
}

}  // namespace mirrowen
