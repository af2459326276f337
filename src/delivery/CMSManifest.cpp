/*
 * Reads the list of a content version's files from JSON and answers lookups in it. A manifest is
 * taken whole or not at all, so the lookups can rely on each item having an id and a checksum.
 * They search the items from the front and return pointers into that vector, which hold only as
 * long as it isn't changed.
 */
#include "delivery/CMSManifest.h"

#include <algorithm>

#include "engine/Json.h"

namespace mirrowen {

// Database map with context x, variant b and checksum 12ab is x/map.b.12ab.bytes on the device and
// x/map.b.bytes on the net.
std::string CMSManifestItem::name(const std::string& ending) const {
  return (context.empty() ? "" : context + "/") + databaseId + (variant.empty() ? "" : "." + variant) +
         ending + ".bytes";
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
  // One bad item rejects the whole manifest. The ids, variants and contexts become parts of paths,
  // hence the check of each.
  const bool isSound = std::ranges::all_of(manifest->items, [](const CMSManifestItem& item) {
    return !item.databaseId.empty() && !item.checksum.empty() && isFileName(item.databaseId) &&
           isFileName(item.checksum) && isFileName(item.variant) && isFileName(item.context);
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
  // Just the variant is given up, the context still has to match. The second call has an empty
  // variant, so it goes no deeper.
  return variant.empty() ? nullptr : GetFileByDatabaseId(databaseId, context, {});
}

std::vector<const CMSManifestItem*> CMSManifest::GetFilesByVariant(std::string_view context,
                                                                   std::string_view variant) const {
  std::vector<const CMSManifestItem*> files;
  for (const CMSManifestItem& item : items) {
    // Exact matches, without falling back to the plain database.
    if (item.context == context && item.variant == variant) files.push_back(&item);
  }
  return files;
}

std::vector<ContentDeliveryFile> CMSManifest::GetAllFiles() const {
  std::vector<ContentDeliveryFile> files;
  for (const CMSManifestItem& item : items) files.push_back(item.file());
  return files;
}

const CMSManifestItem* CMSManifest::GetFileByLocalName(std::string_view name) const {
  const auto found = std::ranges::find(items, name, &CMSManifestItem::GetFilenameLocal);
  return found == items.end() ? nullptr : &*found;
}

}  // namespace mirrowen
