#pragma once

#include <filesystem>
#include <string>
#include <vector>

namespace engine {

// A request over the net, and its answer. Only https is spoken, and only with whom the machine's certificates
// vouch for; nobody is followed elsewhere, since the headers may hold secrets. Blocks: belongs on a worker.
struct HttpRequest {
  struct Answer {
    long status = 0;  // 0 when nobody answered
    std::string body;
    std::string error;  // why
  };

  std::string url;
  std::vector<std::string> headers;
  // Sent with POST, as it is or as the part "file" of a form; GET without either.
  std::string body;
  std::filesystem::path file;
  std::string contentType;
  // Seconds until nobody waits for an answer any more.
  long patience = 60;

  Answer Send() const;

  // What sends them; tests put their own in its place.
  static inline Answer (*sender)(const HttpRequest& request) = nullptr;
};

}  // namespace engine
