#pragma once

#include <filesystem>

#include "engine/Clock.h"
#include "engine/Json.h"
#include "engine/Worker.h"
#include "foundation/Engine.h"

namespace mirrowen {

class ServiceManager;

// Takes what an outside service would be told, as long as we have no account there: one line for each report,
// in the folder "Reports". No secret gets into it.
class ReportFile final : public Object {
 public:
  ReportFile(ServiceManager& manager, const std::string& service);
  // Gives the line.
  std::string write(const std::string& what, Json details = Json::object());

 private:
  ServiceManager& m_manager;
  const std::filesystem::path m_file;
};

// Without what leads into an account: ids, tokens and keys, wherever they stand in a text.
std::string withoutSecrets(const std::string& text);

}  // namespace mirrowen
