#pragma once

#include <filesystem>
#include <functional>
#include <set>
#include <string>
#include <vector>

#include "ContentCompiler.h"
#include "content/CMSService.h"
#include "content/framework/VeskCmsRegistry.h"
#include "engine/Json.h"

namespace mirrowen {

using Ids = CMS::DatabaseIds;

// What all searches for oversights need: the content, with every row at hand that it names, and a place for
// what they find.
class OversightSearch {
 public:
  OversightSearch(const CompiledContent& compiled, const std::filesystem::path& assetFolder);

  void add(const std::string& place, const std::string& what);
  void add(const std::string& place, const std::exception& error);
  // Null for a text that is damaged, which is then found.
  Json readAsset(const std::string& name);

  template <class T>
  const T& database(const char* id) const {
    return dynamic_cast<const T&>(*content.databases.at(id));
  }
  // Every record of the content. A place is the path of the row that it stands in.
  using Visit = std::function<void(VeskItem& record, const std::string& place)>;
  void visitContent(const Visit& visit) const;
  ICmsRegistry& registry() const { return *m_registry; }

  const CompiledContent& content;
  const std::filesystem::path assets;
  std::vector<std::string> found;
  const Json backend;

 private:
  const Ref<VeskCmsRegistry> m_registry = make<VeskCmsRegistry>();
};

// Every record below the item.
void visitAll(IVeskCmsItem& item, const std::string& place, const OversightSearch::Visit& visit);
// The rows that it names, at any depth. What a place in town could show isn't there by that.
void collectNamed(IVeskCmsItem& item, std::set<Guid>& rows);

// Lessons, scenes and talks.
void searchStory(OversightSearch& search);
// Live events and their dates, and what else the backend sends.
void searchEvents(OversightSearch& search);

}  // namespace mirrowen
