/*
 * Lists the fields that describe how quests look for each kind of tracker. QuestTrackerAssets has
 * one reference per kind, and each leads to a TrackerAssetDefinition row with template, text and
 * interval.
 */
#include "content/data/quests/QuestTrackerAssets.h"

#include "content/framework/Fields.h"

namespace mirrowen {

// QuestTargetTemplateMappings at the end differs in that it holds template assets directly,
// without a row and so without text or interval.
MIRROWEN_FIELDS(TrackerAssetDefinition,
                FIELD(1, m_targetTemplate),
                FIELD(2, m_description),
                FIELD(3, m_reportingInterval))

MIRROWEN_FIELDS(QuestTrackerAssets,
                FIELD(0, m_Default),
                FIELD(1, m_MergeAnyItem),
                FIELD(2, m_MergePath),
                FIELD(3, m_MergeEntity),
                FIELD(4, m_GenerateAnyItem),
                FIELD(5, m_GenerateEntity),
                FIELD(6, m_EnergyUsage),
                FIELD(7, m_ServeCustomers),
                FIELD(8, m_EarnCurrency),
                FIELD(9, m_AdWatch),
                FIELD(10, m_SellItem),
                FIELD(11, m_GemSpend),
                FIELD(12, m_BubbleSpend))

MIRROWEN_FIELDS(QuestTargetTemplateMappings,
                FIELD(0, m_Default),
                FIELD(1, m_MergeAnyItem),
                FIELD(2, m_MergePath),
                FIELD(3, m_MergeEntity))

}  // namespace mirrowen
