#pragma once

#include "content/framework/LocString.h"
#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {


class TrackerAssetDefinition : public VeskTableItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_targetTemplate;
  LocString m_description;
  int32_t m_reportingInterval = 0;
  MIRROWEN_RECORD(TrackerAssetDefinition, VeskTableItem)
};

class QuestTrackerAssets : public VeskItem {
 public:
  int32_t m_Default = 0;  // DRAFT 
  int32_t m_MergeAnyItem = 0;  // DRAFT 
  int32_t m_MergePath = 0;  // DRAFT 
  int32_t m_MergeEntity = 0;  // DRAFT 
  int32_t m_GenerateAnyItem = 0;  // DRAFT 
  int32_t m_GenerateEntity = 0;  // DRAFT 
  int32_t m_EnergyUsage = 0;  // DRAFT 
  int32_t m_ServeCustomers = 0;  // DRAFT 
  int32_t m_EarnCurrency = 0;  // DRAFT 
  int32_t m_AdWatch = 0;  // DRAFT 
  int32_t m_SellItem = 0;  // DRAFT 
  int32_t m_GemSpend = 0;  // DRAFT 
  int32_t m_BubbleSpend = 0;  // DRAFT 
  MIRROWEN_RECORD(QuestTrackerAssets, VeskItem)
};

}  // namespace mirrowen
