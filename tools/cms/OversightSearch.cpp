/*
 * Holds the compiled content while it is searched for oversights: it links the databases through
 * one registry, reads assets, and gathers each finding as a place and a text. Walks go depth first
 * from a database into its children and hand down the path of the named rows. Findings are only
 * appended, so their order is the order of the searches.
 */
#include "OversightSearch.h"

#include "content/framework/VeskItemReference.h"
#include "engine/Files.h"

namespace mirrowen {

// backend is read while the members are set up, and readAsset uses assets and may add to found;
// both therefore have to stay declared before backend in the class.
OversightSearch::OversightSearch(const CompiledContent& compiled, const std::filesystem::path& assetFolder)
    : content(compiled), assets(assetFolder), backend(readAsset("backend.json")) {
  // A variant, such as a language, is kept under a name that differs from its id and stays out of
  // the registry.
  for (const auto& [name, database] : content.databases) {
    if (name == database->id()) m_registry->AddDatabase(*database);
  }
  m_registry->PropagateRegistry();
}

void OversightSearch::add(const std::string& place, const std::string& what) {
  found.push_back(place + ": " + what);
}

void OversightSearch::add(const std::string& place, const std::exception& error) {
  const std::string what = error.what();  // begins with the library's own name for it, in brackets
  const size_t name = what.find("[json");
  add(place, name == what.npos ? what : what.substr(0, name) + what.substr(what.find("] ", name) + 2));
}

Json OversightSearch::readAsset(const std::string& name) {
  try {
    const std::string text = readFile(assets / name).value();
    for (const std::string& member : findDoubles(text)) add("assets/" + name, member + " is there twice");
    return Json::parse(text);
  } catch (const std::exception& error) {
    add("assets/" + name, error);
    return {};
  }
}

void OversightSearch::visitContent(const Visit& visit) const {
  for (const auto& [name, database] : content.databases) {
    if (name == database->id()) visitAll(*database, "", visit);
  }
}

void visitAll(IVeskCmsItem& item, const std::string& place, const OversightSearch::Visit& visit) {
  auto* record = dynamic_cast<VeskItem*>(&item);
  if (!record) return;
  const auto* named = dynamic_cast<VeskIdentifiedItem*>(record);
  const std::string here = named ? place + (place.empty() ? "" : "/") + named->id() : place;
  visit(*record, here);
  record->CmsChildrenCallback([&](IVeskCmsItem& child) { visitAll(child, here, visit); });
}

void collectNamed(IVeskCmsItem& item, std::set<Guid>& rows) {
  if (const auto* table = dynamic_cast<AbstractVeskTable*>(&item); table && table->id() == "mapUpgrades")
    return;
  if (const auto* reference = dynamic_cast<AbstractVeskItemReference*>(&item)) rows.insert(reference->guid());
  item.CmsChildrenCallback([&](IVeskCmsItem& child) { collectNamed(child, rows); });
}

}  // namespace mirrowen
