/*
 * Finds the row behind a guid in up to three places: the weakly cached row of an earlier read, the
 * registry, and the row that was set directly. A new guid or a change of registry drops the cached
 * row, so the next read searches again; setRow fills the cache at once.
 */
#include "content/framework/VeskItemReference.h"

#include "content/framework/ICmsRegistry.h"

namespace mirrowen {

void AbstractVeskItemReference::setGuid(const Guid& guid) {
  CmsClearCache();
  m_heldRow.reset();
  m_Guid = guid;
}

std::string AbstractVeskItemReference::rowId() const {
  const VeskIdentifiedItem* row = resolve(VeskIdentifiedItem::Record);
  return row ? row->id() : std::string();
}

void AbstractVeskItemReference::setRow(VeskIdentifiedItem* row) {
  m_Guid = row ? row->guid() : Guid();
  m_heldRow = Ref<VeskIdentifiedItem>(row);
  m_cachedValue = row;
}

void AbstractVeskItemReference::CmsInsertRegistry(ICmsRegistry& registry) {
  m_registry = &registry;
  CmsClearCache();
}

void AbstractVeskItemReference::CmsRemoveRegistry() {
  m_registry.reset();
  CmsClearCache();
}

void AbstractVeskItemReference::CmsClearCache() { m_cachedValue.reset(); }

VeskIdentifiedItem* AbstractVeskItemReference::resolve(const RecordType& type) const {
  if (VeskIdentifiedItem* row = m_cachedValue.get()) return row->recordType().isA(type) ? row : nullptr;
  VeskIdentifiedItem* row = nullptr;
  if (auto* registry = static_cast<ICmsRegistry*>(m_registry.get()); registry && !m_Guid.empty()) {
    row = registry->GetReference(m_Guid);
  }
  if (!row) row = m_heldRow.get();
  if (!row || !row->recordType().isA(type)) return nullptr;
  // Reached only with a row of the wanted class, so a failed search is tried again at the next
  // read.
  m_cachedValue = row;
  return row;
}

}  // namespace mirrowen
