/*
 * Declares small records that each add one aspect of display or sale to a former-bank product. A
 * product keeps a list of them through their common base, so aspects combine freely and a new one
 * needs no new member on the product. Some carry templates, flags or numbers, while others are
 * bare markers whose type is the whole message. The union declared at the end tells the types
 * apart.
 */
#pragma once

#include "content/framework/SkinReferences.h"
#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItem.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

// The type in mirrowen itself, not bank::StoreProductDefinition from RetiredStoreRecords.h, which
// shares its short name.
class StoreProductDefinition;

// Where and how the former bank showed its products.

class AbstractProductPresenceDefinition : public VeskItem {
  MIRROWEN_RECORD(AbstractProductPresenceDefinition, VeskItem)

 protected:
  AbstractProductPresenceDefinition() = default;
};

// A middle layer that groups the presences derived from it, so code can ask for this type and find
// either a ProductAssetPresenceDefinition or a CustomStoreCellPresenceDefinition.
class StoreListPresenceDefinition : public AbstractProductPresenceDefinition {
  MIRROWEN_RECORD(StoreListPresenceDefinition, AbstractProductPresenceDefinition)

 protected:
  StoreListPresenceDefinition() = default;
};

class ProductAssetPresenceDefinition : public StoreListPresenceDefinition {
 public:
  Ref<VeskAssetReferenceWrapper> m_productViewTemplate;
  MIRROWEN_RECORD(ProductAssetPresenceDefinition, StoreListPresenceDefinition)
};

class PromoPopupPresenceDefinition : public AbstractProductPresenceDefinition {
 public:
  Ref<VeskAssetReferenceWrapper> m_promoPopup;
  // The two flags have opposite defaults: a record that sets neither has this one on and
  // m_isShowImmediately off.
  bool m_showOnAvailable = true;
  bool m_isShowImmediately = false;
  MIRROWEN_RECORD(PromoPopupPresenceDefinition, AbstractProductPresenceDefinition)
};

class MetaEntrypointPresenceDefinition : public AbstractProductPresenceDefinition {
 public:
  Ref<VeskAssetReferenceWrapper> m_entrypointTemplate;
  MIRROWEN_RECORD(MetaEntrypointPresenceDefinition, AbstractProductPresenceDefinition)
};

class CustomSuccessPresenceDefinition : public AbstractProductPresenceDefinition {
 public:
  Ref<VeskAssetReferenceWrapper> m_customSuccessPopup;
  MIRROWEN_RECORD(CustomSuccessPresenceDefinition, AbstractProductPresenceDefinition)
};

// A marker without members: what counts is whether a product's list contains it.
class MultipleOffersPopupPresenceDefinition : public AbstractProductPresenceDefinition {
  MIRROWEN_RECORD(MultipleOffersPopupPresenceDefinition, AbstractProductPresenceDefinition)
};

class CustomStoreCellPresenceDefinition : public StoreListPresenceDefinition {
 public:
  Ref<VeskAssetReferenceWrapper> m_cellTemplate;
  bool m_hideInShop = false;
  MIRROWEN_RECORD(CustomStoreCellPresenceDefinition, StoreListPresenceDefinition)
};

class SortPriorityPresenceDefinition : public AbstractProductPresenceDefinition {
 public:
  int32_t m_sortPriority = 0;
  MIRROWEN_RECORD(SortPriorityPresenceDefinition, AbstractProductPresenceDefinition)
};

class PurchaseLimitPresenceDefinition : public AbstractProductPresenceDefinition {
 public:
  // Starts at 0, whereas BankProductDefinition::m_maximumStock starts at -1, so the two defaults
  // cannot be read the same way.
  int32_t m_purchaseLimit = 0;
  MIRROWEN_RECORD(PurchaseLimitPresenceDefinition, AbstractProductPresenceDefinition)
};

class ValueCallOutAssetPresenceDefinition : public AbstractProductPresenceDefinition {
 public:
  Ref<VeskAssetReferenceWrapper> m_valueCallOutAsset;
  MIRROWEN_RECORD(ValueCallOutAssetPresenceDefinition, AbstractProductPresenceDefinition)
};

class SortSeparatelyPresenceDefinition : public AbstractProductPresenceDefinition {
 public:
  // Same name and default as in SortPriorityPresenceDefinition, but the two classes are siblings,
  // so a search for one type does not find the other.
  int32_t m_sortPriority = 0;
  MIRROWEN_RECORD(SortSeparatelyPresenceDefinition, AbstractProductPresenceDefinition)
};

class InfoButtonPresenceDefinition : public AbstractProductPresenceDefinition {
 public:
  Ref<VeskAssetReferenceWrapper> m_infoPopup;
  Ref<VeskAssetReferenceWrapper> m_tooltipTemplate;
  MIRROWEN_RECORD(InfoButtonPresenceDefinition, AbstractProductPresenceDefinition)
};

class ScrollTargetOverridePresenceDefinition : public AbstractProductPresenceDefinition {
  MIRROWEN_RECORD(ScrollTargetOverridePresenceDefinition, AbstractProductPresenceDefinition)
};

class MetaItemPreviewPopupPresenceDefinition : public AbstractProductPresenceDefinition {
 public:
  Ref<VeskAssetReferenceWrapper> m_previewPopup;
  // Held by value and with a type of its own, unlike m_previewPopup, which is a Ref to a wrapper.
  SkinAssetReference m_skinPopup;
  MIRROWEN_RECORD(MetaItemPreviewPopupPresenceDefinition, AbstractProductPresenceDefinition)
};

class ConsideredAsBundleForPurchasePopupsPresenceDefinition : public AbstractProductPresenceDefinition {
  MIRROWEN_RECORD(ConsideredAsBundleForPurchasePopupsPresenceDefinition, AbstractProductPresenceDefinition)
};

// Links to a product of the other store type instead of describing how this one looks.
class NextGenProductPresenceDefinition : public AbstractProductPresenceDefinition {
 public:
  VeskItemReference<StoreProductDefinition> m_storeProduct;
  MIRROWEN_RECORD(NextGenProductPresenceDefinition, AbstractProductPresenceDefinition)
};

// A new presence type needs its own tag in this union, in BankPresences.cpp, besides its class
// here.
extern const IVeskUnion AbstractProductPresenceDefinitionInheritance;

}  // namespace mirrowen
