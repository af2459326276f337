#pragma once

#include <filesystem>
#include <map>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "foundation/Engine.h"

namespace mirrowen {

class ICmsRegistry;
class VeskDatabase;

// Knows which file holds a database in a context ("ab") and a variant ("ja"); both may be empty.
class ICMSLoaderFileProvider {
 public:
  struct File {
    std::filesystem::path path;
    bool compressed = false;
  };

  virtual ~ICMSLoaderFileProvider() = default;
  virtual std::optional<File> GetDatabaseFile(const std::string& databaseId,
                                              const std::string& context,
                                              const std::string& variant) const = 0;
};

// The content that came with the program: Cms/settings, Cms/localisation.ja, Cms/settings.ab.b.
class DefaultCMSFileProvider final : public ICMSLoaderFileProvider {
 public:
  std::optional<File> GetDatabaseFile(const std::string& databaseId,
                                      const std::string& context,
                                      const std::string& variant) const override;
};

// Fills databases from their files. A mapping chooses a database's variant, the language of its texts for
// example; another lays a patch over it. A file that lacks what it promises, is damaged or cut off is logged
// and refused: the database then keeps what it had.
class CMSLoader {
 public:
  struct DatabaseVariantLookup {
    std::string context, variant;
  };

  explicit CMSLoader(ICmsRegistry& registry) : m_registry(registry) {}

  // False when a file could not be used; the databases behind it are not read. One without a file ends up
  // empty.
  bool Load(const ICMSLoaderFileProvider& provider, std::span<VeskDatabase* const> databases);

  void AddDatabaseVariantMapping(const std::string& databaseId, std::string context, std::string variant) {
    m_variants[databaseId] = {std::move(context), std::move(variant)};
  }
  void AddDatabasePatchMapping(const std::string& databaseId, std::string context, std::string variant) {
    m_patches[databaseId] = {std::move(context), std::move(variant)};
  }
  // True when there was one.
  bool RemoveDatabasePatchMapping(const std::string& databaseId) { return m_patches.erase(databaseId); }
  // What is chosen for a database, or null.
  const DatabaseVariantLookup* GetVariantLookup(const std::string& databaseId) const {
    return find(m_variants, databaseId);
  }
  const DatabaseVariantLookup* GetPatchLookup(const std::string& databaseId) const {
    return find(m_patches, databaseId);
  }

 private:
  using Lookups = std::map<std::string, DatabaseVariantLookup>;

  static const DatabaseVariantLookup* find(const Lookups& lookups, const std::string& databaseId);
  bool load(const ICMSLoaderFileProvider& provider, VeskDatabase& database);
  void checkIdentities(const VeskDatabase& trial, const VeskDatabase& database) const;

  ICmsRegistry& m_registry;
  Lookups m_variants, m_patches;
};

}  // namespace mirrowen
