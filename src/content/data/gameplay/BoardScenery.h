#pragma once

#include "content/framework/LocString.h"
#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class CoreCustomerRewardCelebration;

class CoreBackgroundDefinition : public VeskTableItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_boardBackground;
  Ref<VeskAssetReferenceWrapper> m_shelfBackground;
  MIRROWEN_RECORD(CoreBackgroundDefinition, VeskTableItem)
};

class CoreCustomerDefinition : public VeskTableItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_customerTemplate;
  std::vector<Ref<CoreCustomerRewardCelebration>> m_celebrationMessages;
  MIRROWEN_RECORD(CoreCustomerDefinition, VeskTableItem)
};

class CoreCustomerRewardCelebration : public VeskItem {
 public:
  LocString m_title;
  MIRROWEN_RECORD(CoreCustomerRewardCelebration, VeskItem)
};

class EntityLayer : public VeskTableItem {
 public:
  int32_t m_order = 0;
  MIRROWEN_RECORD(EntityLayer, VeskTableItem)
};

extern const IVeskUnion CoreCustomerDefinitionInheritance;

}  // namespace mirrowen
