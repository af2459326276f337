/*
 * Works out which asset files each remote package brings and lists them in a manifest. The path
 * runs from a package's rows to the assets they name, then to the files that those name in turn,
 * and at last drops what something outside the package needs as well. Assets is built first and
 * answers who names what; Packager adds packages to one shared manifest, progression packages
 * before features. The manifest is turned into text only after the last of them.
 */
#include "Packages.h"

#include <algorithm>
#include <map>
#include <set>

#include "content/CMSService.h"
#include "content/data/cutscenes/CutsceneContent.h"
#include "content/data/map/MapAtlasDefinitions.h"
#include "content/data/map/MapSceneDefinitions.h"
#include "content/data/packages/PackageDatabase.h"
#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskCmsRegistry.h"
#include "delivery/ContentNetwork.h"
#include "engine/Files.h"
#include "engine/Hash.h"
#include "engine/Json.h"

namespace mirrowen {
namespace {

namespace fs = std::filesystem;
using Names = std::set<std::string>;  // of assets, as "map/hill.json"

class Assets {
 public:
  explicit Assets(const fs::path& folder) {
    for (const auto& file : fs::recursive_directory_iterator(folder)) {
      if (!file.is_regular_file()) continue;
      const fs::path path = file.path().lexically_relative(folder);
      const std::string name = path.generic_string();
      // References and other files name an asset without its extension: "map/hill.json" is known
      // as "map/hill", by text and by Guid.
      const std::string stem = fs::path(path).replace_extension().generic_string();
      m_byGuid[guidOfPath(stem)] = name;
      m_byStem[stem] = name;
    }
    // Has to wait for the first loop: namedIn looks words up in m_byStem and would miss files not
    // yet listed.
    for (const auto& [stem, name] : m_byStem) {
      if (name.ends_with(".json")) m_named[name] = namedIn(readFile(folder / name).value_or(""));
    }
  }

  // What a row names by itself.
  Names namedBy(VeskItem& row) const {
    Names names;
    for (VeskAssetReferenceWrapper* reference : GetAssetReferenceWrappers(row)) {
      const auto found = m_byGuid.find(assetGuid(Ref(reference)));
      if (found != m_byGuid.end()) names.insert(found->second);
    }
    return names;
  }
  // What a file names.
  const Names& namedBy(const std::string& asset) const {
    static const Names none;
    const auto found = m_named.find(asset);
    return found == m_named.end() ? none : found->second;
  }
  const std::map<std::string, Names>& files() const { return m_named; }

 private:
  // Everything between quotes that is an asset's path. Scenes of the map are named without their folder.
  Names namedIn(const std::string& text) const {
    Names names;
    for (size_t begin = text.find('"'); begin != text.npos; begin = text.find('"', begin)) {
      const size_t end = text.find('"', begin + 1);
      if (end == text.npos) break;
      const std::string word = text.substr(begin + 1, end - begin - 1);
      for (const std::string& stem : {word, "map/" + word}) {
        if (const auto found = m_byStem.find(stem); found != m_byStem.end()) names.insert(found->second);
      }
      // Goes on behind the closing quote, so that it isn't taken for the next opening one. From
      // {"at": "hill"} come the words at and hill, and hill is also tried as "map/hill".
      begin = end + 1;
    }
    return names;
  }

  std::map<Guid, std::string> m_byGuid;
  std::map<std::string, std::string> m_byStem;
  std::map<std::string, Names> m_named;
};

using Rows = std::vector<VeskTableItem*>;

// May hold nulls for references that lead nowhere; add skips them.
Rows rowsOf(const AssetPackageDefinition& package) {
  Rows rows;
  for (const auto& cutscene : package.m_cutscenes) rows.push_back(cutscene.value());
  for (const auto& atlas : package.m_spriteAtlases) {
    rows.push_back(atlas.value());
    // The scenes count as the package's own rows, so what they name can go into it and isn't held
    // back by them in isNamedElsewhere.
    if (const auto* own = dynamic_cast<const SpecifiedMapSpriteAtlasDefinition*>(atlas.value())) {
      for (MapSceneDefinition* scene : ExtractValues(own->m_sourceScenes)) rows.push_back(scene);
    }
  }
  return rows;
}

Rows rowsOf(const FeaturePackageDefinition& package) { return ExtractValues(package.m_items); }

class Packager {
 public:
  // Looks up once what each row names, variants included, since isNamedElsewhere asks for it again
  // and again.
  Packager(const CompiledContent& content, const fs::path& folder, const std::string& version)
      : m_folder(folder), m_assets(folder) {
    m_manifest->contentVersion = version;
    for (const auto& [name, database] : content.databases) {
      for (const Ref<AbstractVeskTable>& table : database->GetTableList()) {
        for (const Ref<VeskTableItem>& row : table->rows()) {
          if (row) m_namedByRows.emplace_back(row.get(), m_assets.namedBy(*row));
        }
      }
    }
  }

  // First takes everything within reach, then gives back what others need. If the rows name A and
  // A names B, both are in. If a row outside names A, A goes; now A stands outside and names B, so
  // B is dropped as well, at the latest in the next round. The rounds end when one drops nothing.
  void add(const std::string& id, int32_t index, const Rows& rows) {
    Names names;
    for (VeskTableItem* row : rows) {
      if (row) names.merge(m_assets.namedBy(*row));
    }
    // Each round follows only the assets that the last one brought in, so files that name each
    // other don't keep it going for ever.
    for (Names added = names; !added.empty();) {
      Names next;
      for (const std::string& asset : added) {
        for (const std::string& named : m_assets.namedBy(asset)) {
          if (names.insert(named).second) next.insert(named);
        }
      }
      added = std::move(next);
    }
    // What is left out may name others, which then have to stay, too.
    while (std::erase_if(names,
                         [&](const std::string& asset) { return isNamedElsewhere(asset, names, rows); })) {
    }
    for (const std::string& asset : names) addEntry(asset, id, index);
  }

  Ref<OstrelAssetBundleManifest> finish() { return m_manifest; }

 private:
  bool isNamedElsewhere(const std::string& asset, const Names& package, const Rows& rows) const {
    for (const auto& [file, named] : m_assets.files()) {
      // Pages are for authors, who have everything.
      if (!package.contains(file) && !file.starts_with("templates/pages/") && named.contains(asset))
        return true;
    }
    return std::ranges::any_of(m_namedByRows, [&](const auto& row) {
      return row.second.contains(asset) && std::ranges::find(rows, row.first) == rows.end();
    });
  }

  void addEntry(const std::string& asset, const std::string& id, int32_t index) {
    // Two packages can both have an asset if they share the rows that name it. It stays one entry
    // with both ids, and keeps the packageIndex of the package added first.
    const auto known = std::ranges::find(m_manifest->entries, asset, &OstrelAssetBundleManifestEntry::asset);
    if (known != m_manifest->entries.end()) {
      known->packageIds.push_back(NormalisedPackageId(id));
      return;
    }
    const std::string bytes = readFile(m_folder / asset).value();
    OstrelAssetBundleManifestEntry entry;
    entry.asset = asset;
    entry.computedHash = checksumOf(bytes);
    // The folder is left out and the checksum put in, so that changed bytes get a new name:
    // "map/hill.json" with the checksum ab12 becomes "hill.ab12.bytes".
    entry.filename = fs::path(asset).stem().string() + "." + entry.computedHash + ".bytes";
    entry.packageIndex = index;
    entry.packageIds = {NormalisedPackageId(id)};
    entry.fileSize = int64_t(bytes.size());
    m_manifest->entries.push_back(std::move(entry));
  }

  const fs::path m_folder;
  const Assets m_assets;
  std::vector<std::pair<const VeskTableItem*, Names>> m_namedByRows;
  const Ref<OstrelAssetBundleManifest> m_manifest = make<OstrelAssetBundleManifest>();
};

std::string write(const OstrelAssetBundleManifest& manifest) {
  Json entries = Json::list();
  for (const OstrelAssetBundleManifestEntry& entry : manifest.entries) {
    Json item = Json::object(), ids = Json::list();
    for (const std::string& id : entry.packageIds) ids.add(id);
    item.set("asset", entry.asset);
    item.set("filename", entry.filename);
    item.set("storageType", int32_t(entry.storageType));
    item.set("computedHash", entry.computedHash);
    item.set("packageIndex", entry.packageIndex);
    item.set("packageIds", ids);
    item.set("fileSize", entry.fileSize);
    entries.add(item);
  }
  Json json = Json::object();
  json.set("contentVersion", manifest.contentVersion);
  json.set("entries", entries);
  return json.write(Json::Style::Indented);
}

}  // namespace

Ref<OstrelAssetBundleManifest> makePackages(const CompiledContent& content,
                                            const fs::path& assetFolder,
                                            const std::string& version) {
  VeskCmsRegistry registry;
  for (const auto& [name, database] : content.databases) {
    const bool isVariant = name != database->id();
    if (!isVariant) registry.AddDatabase(*database);
  }
  // Comes before the packages are read, as rowsOf follows references, which are resolved through
  // the registry.
  registry.PropagateRegistry();
  Packager packager(content, assetFolder, version);
  const auto& packages =
      dynamic_cast<const PackageDatabase&>(*content.databases.at(CMS::DatabaseIds::packages));
  for (const AssetPackageDefinition& package : *packages.m_progressionPackages) {
    if (package.m_remote) packager.add(package.id(), package.m_packageIndex, rowsOf(package));
  }
  // Feature packages get -1 in place of an index. As they come second, an asset that they share
  // with a progression package keeps that one's index.
  for (const FeaturePackageDefinition& package : *packages.m_featurePackages) {
    if (package.m_remote) packager.add(package.id(), -1, rowsOf(package));
  }
  const Ref<OstrelAssetBundleManifest> manifest = packager.finish();
  manifest->bytes = write(*manifest);
  return manifest;
}

}  // namespace mirrowen
