#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "delivery/AbstractContentDeliveryService.h"

namespace mirrowen {

// One file of the content: a database, or a variant of it.
struct CMSManifestItem {
  std::string databaseId;
  std::string checksum;  // MD5
  int64_t byteSize = 0;
  std::string variant, context;  // mostly empty

  // With its checksum in it, so that files of several versions lie side by side.
  std::string GetFilenameLocal() const { return name("." + checksum); }
  std::string GetFilenameRemote() const { return name(""); }
  ContentDeliveryFile file() const { return {GetFilenameLocal(), GetFilenameRemote(), checksum, byteSize}; }

 private:
  std::string name(const std::string& ending) const;
};

// A version of the content: which files it has. It comes with the game, and from the net after that:
//
//   { "contentVersion": "0.46.1", "items": [ { "databaseId": "map", "checksum": "…", "byteSize": 5120 }, … ]
//   }
class CMSManifest final : public ContentDeliveryManifest {
 public:
  // Null for what can't be read, or names files that would not lie in the folder of the content.
  static Ref<CMSManifest> read(std::string bytes);

  std::vector<CMSManifestItem> items;
  std::vector<ContentDeliveryFile> GetAllFiles() const override;

  // Without such a variant the plain database, and null without that.
  const CMSManifestItem* GetFileByDatabaseId(std::string_view databaseId,
                                             std::string_view context,
                                             std::string_view variant) const;
  // Of all databases.
  std::vector<const CMSManifestItem*> GetFilesByVariant(std::string_view context,
                                                        std::string_view variant) const;
  // Null for a file of other versions.
  const CMSManifestItem* GetFileByLocalName(std::string_view name) const;
  bool has(std::string_view filenameLocal) const { return GetFileByLocalName(filenameLocal); }
};

}  // namespace mirrowen
