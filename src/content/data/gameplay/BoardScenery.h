#pragma once

#include "content/framework/LocString.h"
#include "content/framework/VeskAssetReferenceWrapper.h"

namespace mirrowen {

class IVeskUnion;

// What stands behind a board and behind the shelf above it.
class CoreBackgroundDefinition : public VeskTableItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_boardBackground;
  Ref<VeskAssetReferenceWrapper> m_shelfBackground;
  MIRROWEN_RECORD(CoreBackgroundDefinition, VeskTableItem)
};

class CoreCustomerRewardCelebration : public VeskItem {
 public:
  LocString m_title;
  MIRROWEN_RECORD(CoreCustomerRewardCelebration, VeskItem)
};

// Someone who comes to a board with orders.
class CoreCustomerDefinition : public VeskTableItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_customerTemplate;
  std::vector<Ref<CoreCustomerRewardCelebration>> m_celebrationMessages;  // read by nothing
  MIRROWEN_RECORD(CoreCustomerDefinition, VeskTableItem)
};

extern const IVeskUnion CoreCustomerDefinitionInheritance;

// Items on the same cell are drawn by their layers, the highest order on top.
class EntityLayer : public VeskTableItem {
 public:
  int32_t m_order = 0;
  MIRROWEN_RECORD(EntityLayer, VeskTableItem)
};

}  // namespace mirrowen
