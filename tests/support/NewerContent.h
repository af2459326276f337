#pragma once

#include <string>

#include "delivery/ContentNetwork.h"
#include "engine/Files.h"
#include "engine/Json.h"

namespace mirrowen {

// What the net says of a version that differs from the one that came with the game in one database.
inline std::string manifestOfNewer(const std::string& version, const std::string& social) {
  Json manifest = Json::parse(*readFile(programPath("Cms") / "manifest")), items = Json::list();
  for (Json item : manifest["items"].elements()) {
    if (item["databaseId"].text() == "social") {
      item.set("checksum", checksumOf(social));
      item.set("byteSize", int64_t(social.size()));
    }
    items.add(item);
  }
  manifest.set("items", items);
  manifest.set("contentVersion", version);
  return manifest.write();
}

}  // namespace mirrowen
