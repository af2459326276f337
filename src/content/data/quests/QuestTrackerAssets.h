#pragma once

#include "content/framework/LocString.h"
#include "content/framework/VeskAssetReferenceWrapper.h"

namespace mirrowen {

// How a quest looks that is counted by one kind of tracker.
class TrackerAssetDefinition : public VeskTableItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_targetTemplate;  // shows what to do
  LocString m_description;                          // with "{TARGET}" and "{COUNT}" in it
  int32_t m_reportingInterval = 1;  // tell players about their progress each time it has grown by that
  MIRROWEN_RECORD(TrackerAssetDefinition, VeskTableItem)
};

// The looks by kind of tracker.
class QuestTrackerAssets : public VeskItem {
 public:
  VeskItemReference<TrackerAssetDefinition> m_Default;  // for all other kinds
  VeskItemReference<TrackerAssetDefinition> m_MergeAnyItem;
  VeskItemReference<TrackerAssetDefinition> m_MergePath;
  VeskItemReference<TrackerAssetDefinition> m_MergeEntity;
  VeskItemReference<TrackerAssetDefinition> m_GenerateAnyItem;
  VeskItemReference<TrackerAssetDefinition> m_GenerateEntity;
  VeskItemReference<TrackerAssetDefinition> m_EnergyUsage;
  VeskItemReference<TrackerAssetDefinition> m_ServeCustomers;
  VeskItemReference<TrackerAssetDefinition> m_EarnCurrency;
  VeskItemReference<TrackerAssetDefinition> m_AdWatch;
  VeskItemReference<TrackerAssetDefinition> m_SellItem;
  VeskItemReference<TrackerAssetDefinition> m_GemSpend;
  VeskItemReference<TrackerAssetDefinition> m_BubbleSpend;
  MIRROWEN_RECORD(QuestTrackerAssets, VeskItem)
};

// No content holds such a record.
class QuestTargetTemplateMappings : public VeskItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_Default;
  Ref<VeskAssetReferenceWrapper> m_MergeAnyItem;
  Ref<VeskAssetReferenceWrapper> m_MergePath;
  Ref<VeskAssetReferenceWrapper> m_MergeEntity;
  MIRROWEN_RECORD(QuestTargetTemplateMappings, VeskItem)
};

}  // namespace mirrowen
