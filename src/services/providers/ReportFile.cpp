/*
 * Makes one line of JSON from each report, masks long tokens in its texts and leaves the writing
 * to the worker. The caller gets the same line back that goes to the file.
 */
#include "services/providers/ReportFile.h"

#include <cctype>
#include <cstring>
#include <fstream>

#include "engine/TimeText.h"
#include "services/ServiceManager.h"

namespace mirrowen {

std::string withoutSecrets(const std::string& text) {
  // Nothing else is that long without a space, and has digits in it.
  constexpr size_t secretSize = 24;
  std::string clean;
  for (size_t from = 0; from < text.size();) {
    size_t end = from;
    bool hasDigit = false;
    // The casts matter for bytes above 127, which could otherwise arrive as negative numbers that
    // these functions don't allow.
    while (end < text.size() && (std::isalnum(uint8_t(text[end])) || std::strchr("-_=.+", text[end]))) {
      hasDigit |= std::isdigit(uint8_t(text[end])) != 0;
      ++end;
    }
    if (end == from) {
      // Moves on by one character, without which the loop would stand still here.
      clean += text[from++];
      continue;
    }
    // That of an event is as long, and tells which run of it somebody writes about. So are names of fields.
    const bool isSecret = end - from >= secretSize && hasDigit && !clean.ends_with("instance id: ") &&
                          text.compare(from, 2, "m_") != 0;
    // A run of 30 with a digit becomes three asterisks; one of 23, or one without digits, stays.
    clean += isSecret ? "***" : text.substr(from, end - from);
    from = end;
  }
  return clean;
}

ReportFile::ReportFile(ServiceManager& manager, const std::string& service)
    : m_manager(manager), m_file(manager.dataFolder() / "Reports" / (service + ".jsonl")) {}

std::string ReportFile::write(const std::string& what, Json details) {
  Json line = Json::object();
  line.set("time", toIsoText(m_manager.clock().utcNow()));
  line.set("what", what);
  for (const Json::Member& detail : details.members()) {
    line.set(detail.name, detail.value.isText() ? Json(withoutSecrets(detail.value.text())) : detail.value);
  }
  std::string written = line.write();
  (void)m_manager.worker().run([file = m_file, text = written] {
    constexpr uintmax_t maxSize = 1 << 20;
    std::filesystem::create_directories(file.parent_path());
    std::error_code isNew;
    // A file that isn't there has no size, so the error is asked for too. Beyond 1,048,576 bytes
    // the next line starts the file afresh.
    const bool isFull = std::filesystem::file_size(file, isNew) > maxSize && !isNew;
    std::ofstream(file, isFull ? std::ios::trunc : std::ios::app) << text << '\n';
  });
  return written;
}

}  // namespace mirrowen
