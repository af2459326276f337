#pragma once

#include <filesystem>
#include <map>
#include <string>

#include "delivery/IPictureNetwork.h"
#include "engine/Clock.h"
#include "foundation/Engine.h"
#include "foundation/InjectionContext.h"
#include "services/backend/BackendClient.h"

namespace mirrowen {

// A file on the net, as it arrived, or why it didn't.
struct WebFile {
  enum class Outcome : uint8_t { Received, HttpError, NetworkError };
  Outcome outcome = Outcome::Received;
  std::string error;
  std::map<std::string, std::string> headers;
  std::string bytes;

  bool isReceived() const { return outcome == Outcome::Received; }
  // Empty for one that is not there.
  std::string header(const std::string& name) const;
};

// Brings the files that are published for the game after it was installed. As long as there is no place on
// the net for them, a folder of this machine stands for it, the setting "delivery.folder", with a folder for
// each host: https://data.mirrowen.invalid/Default/Data.bytes is data.mirrowen.invalid/Default/Data.bytes in
// it. Data.bytes.headers beside a file holds what its headers say, as JSON; without it they tell its hash.
class ContentNetwork final : public Object, public IPictureNetwork {
 public:
  static constexpr InjectionContext Context = InjectionContext::Shell;

  ContentNetwork(const Clock& clock, Worker& worker, std::filesystem::path folder)
      : m_clock(clock), m_worker(worker), m_folder(std::move(folder)) {}

  // Whoever waits for it may be told how much has arrived, from 0 to 1.
  Async<WebFile> Get(std::string url, float* progress = nullptr) {
    return fetch(std::move(url), true, progress);
  }
  // The headers alone.
  Async<WebFile> Head(std::string url) { return fetch(std::move(url), false, nullptr); }

  Async<Ref<Picture>> GetPicture(std::string url) override;

  // The same as the backend's.
  BackendConnection connection;

 private:
  Async<WebFile> fetch(std::string url, bool withBytes, float* progress);

  const Clock& m_clock;
  Worker& m_worker;
  const std::filesystem::path m_folder;
};

// As published files tell it: the MD5 sum in lower-case hexadecimal digits.
std::string checksumOf(std::string_view bytes);

}  // namespace mirrowen
