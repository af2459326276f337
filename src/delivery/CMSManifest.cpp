#include "delivery/CMSManifest.h"

#include <algorithm>

#include "engine/Json.h"

namespace mirrowen {

std::string CMSManifestItem::name(const std::string& ending) const {
  return (context.empty() ? "" : context + "/") + databaseId + (variant.empty() ? "" : "." + variant) +
         ending + ".bytes";
}

// Names from outside become paths.
static bool isPlain(std::string_view name) {
  return !name.starts_with('.') && name.find_first_not_of(
                                       "abcdefghijklmnopqrstuvwxyz"
                                       "ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789_-.") == name.npos;
}

Ref<CMSManifest> CMSManifest::read(std::string bytes) {
  const auto manifest = make<CMSManifest>();
  try {
    const Json json = Json::parse(bytes);
    manifest->contentVersion = json["contentVersion"].text();
    for (const Json& item : json["items"].elements()) {
      manifest->items.push_back({item["databaseId"].text(),
                                 item["checksum"].text(),
                                 item["byteSize"].integer(),
                                 item["variant"].text(),
                                 item["context"].text()});
    }
  } catch (const std::exception&) {
    return nullptr;
  }
  const bool isSound = std::ranges::all_of(manifest->items, [](const CMSManifestItem& item) {
    return !item.databaseId.empty() && !item.checksum.empty() && isPlain(item.databaseId) &&
           isPlain(item.checksum) && isPlain(item.variant) && isPlain(item.context);
  });
  if (!isSound || manifest->items.empty()) return nullptr;
  manifest->bytes = std::move(bytes);
  return manifest;
}

const CMSManifestItem* CMSManifest::GetFileByDatabaseId(std::string_view databaseId,
                                                        std::string_view context,
                                                        std::string_view variant) const {
  const auto found = std::ranges::find_if(items, [&](const CMSManifestItem& item) {
    return item.databaseId == databaseId && item.context == context && item.variant == variant;
  });
  if (found != items.end()) return &*found;
  return variant.empty() ? nullptr : GetFileByDatabaseId(databaseId, context, {});
}

bool CMSManifest::has(const CMSManifestItem& item) const {
  return std::ranges::any_of(
      items, [&](const CMSManifestItem& own) { return own.GetFilenameLocal() == item.GetFilenameLocal(); });
}

}  // namespace mirrowen
