/*
 * Derives guids and checksums by MD5 from where an item stands in the store, so the same input
 * gives the same result in every run. A guid covers the way up to the top, a checksum the item and
 * its direct children. Checksums of running items and of saved records join their ids in the same
 * way, and must change together to stay comparable.
 */
#include "store/framework/StoreHierarchyUtil.h"

#include "content/framework/VeskTableItem.h"
#include "engine/Hash.h"
#include "save/records/player/StorePlacementStateRecords.h"
#include "save/records/player/StoreProductStateRecords.h"
#include "store/framework/AbstractStoreProduct.h"

namespace mirrowen {

// The digits of the digest in their order: a guid's text has some of its bytes the other way round.
static std::string checksumOf(const std::string& text) {
  std::string digits;
  for (const uint8_t byte : engine::md5(text)) {
    // The high half comes first: 0x4f gives 4, then f.
    digits += "0123456789abcdef"[byte >> 4];
    digits += "0123456789abcdef"[byte & 15];
  }
  return digits;
}

Guid StoreHierarchyUtil::CreateGuidFromString(const std::string& text) { return {engine::md5(text)}; }

Guid StoreHierarchyUtil::CreateItemGuid(const IStoreActiveItem* parent, const VeskTableItem& definition) {
  std::string path = definition.guid().toString();
  // The same definition under two different parents thus gets two guids. Without a parent the
  // result is still a hash, not the definition's own guid.
  for (; parent; parent = parent->Parent()) path += ":" + parent->guid().toString();
  return CreateGuidFromString(path);
}

std::string StoreHierarchyUtil::CreateProductChecksum(const IStoreActiveItem& item) {
  std::string text = item.id();
  // Order counts: a:b:c and a:c:b give different checksums.
  for (const Ref<AbstractStoreProduct>& product : item.GetProducts()) text += ":" + product->id();
  return checksumOf(text);
}

std::string StoreHierarchyUtil::CreateStateChecksum(const StorePresentationRuleStateDTO& state) {
  std::string text = state.m_PresentationRuleDefinitionId.m_Id;
  for (const auto& product : state.m_productStates) {
    if (product) text += ":" + product->m_stateId;
  }
  return checksumOf(text);
}

std::string StoreHierarchyUtil::CreateStateChecksum(const StoreProductStateDTO& state) {
  std::string text = state.m_stateId;
  for (const auto& product : state.m_childProducts) {
    // An empty entry is left out together with its colon.
    if (product) text += ":" + product->m_stateId;
  }
  return checksumOf(text);
}

}  // namespace mirrowen
