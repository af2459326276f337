/*
 * Finds the content that a skin gives for a key. A reference in a record climbs the record's
 * parents to the nearest skinned object, takes the skin of that object or of its context, and
 * looks its key up in the mapping of that skin. Each step that finds nothing gives null. The
 * tables at the top say how skins and their entries are stored, with an id for each class of
 * entry.
 */
#include "content/framework/SkinReferences.h"

#include "content/framework/Fields.h"
#include "foundation/Log.h"

namespace mirrowen {

MIRROWEN_FIELDS(SkinItemId)

MIRROWEN_FIELDS(AbstractSkinKV, FIELD(0, m_key), FIELD(1, m_isNull))

MIRROWEN_FIELDS(SkinReferenceKeyValue, FIELD(1, m_reference))

MIRROWEN_FIELDS(SkinAssetKeyValue, FIELD(1, m_reference))

MIRROWEN_UNION(AbstractSkinKVInheritance,
               {&AbstractSkinKV::Record, 0},
               {&SkinReferenceKeyValue::Record, 1},
               {&SkinAssetKeyValue::Record, 2})

MIRROWEN_FIELDS(SkinObjectDefinition, FIELD(1, m_mapping).of(AbstractSkinKVInheritance))

// The first entry of that kind for the key; entries of other kinds are passed over.
template <class Entry>
static Entry* findEntry(const SkinObjectDefinition& skin, const SkinItemId& key) {
  for (const Ref<AbstractSkinKV>& entry : skin.m_mapping) {
    // Keys are compared by address, so both references must lead to the same row object; an equal
    // id is not enough.
    if (!entry || entry->m_key.value() != &key) continue;
    if (auto* found = dynamic_cast<Entry*>(entry.get())) return found;
  }
  return nullptr;
}

VeskAssetReferenceWrapper* SkinObjectDefinition::GetSkinAsset(const SkinItemId& key) const {
  const auto* entry = findEntry<SkinAssetKeyValue>(*this, key);
  // An entry marked as null gives null without a message, while one whose asset is missing is
  // logged below. In that case the caller still gets the wrapper, which may be null or have an
  // empty guid.
  if (!entry || entry->m_isNull) return nullptr;
  if (!entry->m_reference || entry->m_reference->m_AssetGUID.empty()) {
    Log::Error("Attempting to fetch a SkinAsset from " + m_Id + ":" + key.m_Id +
               " but the reference is null.");
  }
  return entry->m_reference.get();
}

VeskTableItem* SkinObjectDefinition::GetSkinItemRef(const SkinItemId& key) const {
  const auto* entry = findEntry<SkinReferenceKeyValue>(*this, key);
  return entry ? entry->m_reference.value() : nullptr;
}

SkinObjectDefinition* IContextSkinnedVeskObject::GetContextSkin() const {
  const SkinItemId* id = GetSkinReferenceId();
  const ISkinnedVeskObject* context = GetSkinContext();
  const SkinObjectDefinition* contextSkin = id && context ? context->GetSkin() : nullptr;
  VeskTableItem* row = contextSkin ? contextSkin->GetSkinItemRef(*id) : nullptr;
  auto* skin = dynamic_cast<SkinObjectDefinition*>(row);
  // Only a row of the wrong class is logged. A missing id, context, skin or entry gives null
  // silently.
  if (row && !skin) {
    Log::Error("[Skin] Invalid ContextSkin object reference, expected SkinObjectDefinition, got " +
               std::string(row->recordType().name));
  }
  return skin;
}

SkinObjectDefinition* AbstractSkinItemReference::skin() const {
  // The first skinned object decides, even if its skin turns out null: the search doesn't go on to
  // those above it.
  for (VeskItem* item = m_cmsParent.get(); item; item = item->CmsParent()) {
    const auto* skinned = dynamic_cast<ISkinnedVeskObject*>(item);
    if (!skinned) continue;
    const auto* contextual = dynamic_cast<const IContextSkinnedVeskObject*>(skinned);
    // With both an id and a context, the context's answer is final; there is no return to the
    // object's own skin if it is null.
    return contextual && contextual->HasValidSkinContextReference() ? contextual->GetContextSkin()
                                                                    : skinned->GetSkin();
  }
  return nullptr;
}

VeskTableItem* SkinItemReference::Asset() const {
  const SkinItemId* key = value();
  // Without a key the climb through the parents is spared.
  const SkinObjectDefinition* from = key ? skin() : nullptr;
  return from ? from->GetSkinItemRef(*key) : nullptr;
}

VeskAssetReferenceWrapper* SkinAssetReference::AssetWrapper() const {
  const SkinItemId* key = value();
  const SkinObjectDefinition* from = key ? skin() : nullptr;
  return from ? from->GetSkinAsset(*key) : nullptr;
}

}  // namespace mirrowen
