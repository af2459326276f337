/*
 * Fills databases from content files, replacing a database's rows only after a trial read of the
 * same bytes has succeeded. The provider turns an id with its chosen context and variant into a
 * path; the bytes are read, unpacked and patched where that is asked for, and a throwaway record
 * of the same class reads them first. Missing fields and clashing guids are looked for in that
 * copy, with the registry telling who owns a guid. Load stops at the first database that fails, so
 * those in front of it already have their new content.
 */
#include "content/CMSLoader.h"

#include <unordered_set>

#include "content/framework/ContentError.h"
#include "content/framework/ICmsRegistry.h"
#include "content/framework/VeskDatabase.h"
#include "engine/Compression.h"
#include "engine/Files.h"
#include "foundation/Log.h"

namespace mirrowen {

// Contexts and variants come from settings and the backend, and become part of a path.
static bool isPlainName(const std::string& name) {
  if (name.find("..") != name.npos || name.starts_with('.') || name.ends_with('.')) return false;
  // Path separators are not in this set, so a name stays one part of a path. An empty name passes,
  // which load needs: a database without a variant asks with two empty ones.
  return name.find_first_not_of("abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789_-.") ==
         name.npos;
}

std::optional<ICMSLoaderFileProvider::File> DefaultCMSFileProvider::GetDatabaseFile(
    const std::string& databaseId, const std::string& context, const std::string& variant) const {
  if (!isPlainName(databaseId) || !isPlainName(context) || !isPlainName(variant)) return std::nullopt;
  std::string name = databaseId;
  if (!context.empty()) name += "." + context;
  if (!variant.empty()) name += "." + variant;
  // Whether the file exists is not asked here: a missing one fails later in readBytes, while a
  // refused name gives no file at all, which load takes for an empty database.
  return File{programPath("Cms") / name};
}

static std::optional<std::vector<uint8_t>> readBytes(const ICMSLoaderFileProvider::File& file) {
  const std::optional<std::string> bytes = readFile(file.path);
  if (!bytes) {
    Log::Error("CMSLoader: Couldn't load data as the data file doesn't exist under path " +
               file.path.string() + ". (load method=File)");
    return std::nullopt;
  }
  const std::span<const uint8_t> content(reinterpret_cast<const uint8_t*>(bytes->data()), bytes->size());
  if (file.compressed) return gunzip(content);
  return std::vector<uint8_t>(content.begin(), content.end());
}

const CMSLoader::DatabaseVariantLookup* CMSLoader::find(const Lookups& lookups,
                                                        const std::string& databaseId) {
  // The pointer leads into the map and lasts until that mapping is erased.
  const auto lookup = lookups.find(databaseId);
  return lookup == lookups.end() ? nullptr : &lookup->second;
}

bool CMSLoader::Load(const ICMSLoaderFileProvider& provider, std::span<VeskDatabase* const> databases) {
  for (VeskDatabase* database : databases) {
    if (!load(provider, *database)) return false;
    m_registry.PropagateRegistry(*database);
  }
  return true;
}

// What the registry would refuse: rows without an identity, and guids that are taken. `trial` is a copy of
// the database with the new rows, which replace its own.
void CMSLoader::checkIdentities(const VeskDatabase& trial, const VeskDatabase& database) const {
  std::unordered_set<Guid> seen;
  for (const Ref<AbstractVeskTable>& table : trial.GetTableList()) {
    for (const Ref<VeskTableItem>& row : table->rows()) {
      if (!row) continue;
      if (row->guid().empty() || row->id().empty())
        throw ContentError("a row of " + table->id() + " has no name");
      const VeskIdentifiedItem* other = m_registry.GetItem(row->guid());
      // From the row to its table to its database. A row of the database being loaded is no clash,
      // as the new rows take its place; one without a parent counts as another's.
      const VeskIdentifiedItem* owner = other && other->parent() ? other->parent()->parent() : nullptr;
      // `seen` finds a guid that stands twice in the new rows.
      if (!seen.insert(row->guid()).second || (other && owner != &database)) {
        throw ContentError("the guid of " + row->id() + " in " + table->id() + " is another's too");
      }
    }
  }
}

bool CMSLoader::load(const ICMSLoaderFileProvider& provider, VeskDatabase& database) {
  const std::string& id = database.id();
  const DatabaseVariantLookup* variant = GetVariantLookup(id);
  const auto file =
      provider.GetDatabaseFile(id, variant ? variant->context : "", variant ? variant->variant : "");
  if (!file) {
    for (const Ref<AbstractVeskTable>& table : database.GetTableList()) table->Clear();
    return true;
  }
  std::string source = "The content file " + file->path.string() + " can't be used: ";
  try {
    std::optional<std::vector<uint8_t>> bytes = readBytes(*file);
    if (!bytes) return false;
    if (const DatabaseVariantLookup* patch = GetPatchLookup(id)) {
      const auto& [context, name] = *patch;
      // A patch for which the provider has no file is passed over silently, but one whose file
      // can't be read fails the whole load.
      if (const auto patchFile = provider.GetDatabaseFile(id, context, name)) {
        source = "Skipping applying patch for " + id + ", context: " + context + ", variant: " + name + ". ";
        const auto patchBytes = readBytes(*patchFile);
        if (!patchBytes) {
          Log::Error(source + "Reason: Binary Data not loaded");
          return false;
        }
        source += "Patch unable to apply: ";
        // The patch works on the unpacked bytes. `source` keeps the patch's text from here on, so
        // an error in the reading below names the patch too.
        bytes = applyBinaryPatch(*bytes, *patchBytes);
      }
    }
    // Read aside first: what breaks in the middle must not have replaced half of the database. This finds
    // patches for another version too, which give a file of the right length with anything inside.
    const Ref<VeskItem> trial = database.recordType().create();
    trial->FromBuffer(*bytes);
    if (const auto missing = static_cast<VeskDatabase&>(*trial).GetMissingFields(); !missing.empty()) {
      Log::Error(source + "it lacks " + std::string(missing.front()));
      return false;
    }
    checkIdentities(static_cast<VeskDatabase&>(*trial), database);
    // Only now are the database's own rows touched, with bytes that the trial has read to the end.
    database.FromBuffer(*bytes);
    return true;
  } catch (const std::exception& error) {
    Log::Error(source + error.what());
    return false;
  }
}

}  // namespace mirrowen
