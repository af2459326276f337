/*
 * Groups quests, their lists and chains, and their looks into tables of one database, with
 * settings for display beside them.
 */
#pragma once

#include "content/framework/VeskDatabase.h"

namespace mirrowen {

class DailyQuestChainDefinition;
class DailyQuestDefinition;
class QuestDefinition;
class QuestList;
class QuestTrackerAssets;
class TrackerAssetDefinition;

class QuestDatabase : public VeskDatabase {
 public:
  float m_feedbackShowTime = 5;  // how long progress of a quest stays on the screen, in seconds
  Ref<QuestTrackerAssets> m_trackerAssets;
  // The constructor fills these refs in the order of declaration; being const, they cannot be
  // pointed at another table later.
  const Ref<VeskTable<QuestDefinition>> m_questDefinitions;
  const Ref<VeskTable<DailyQuestDefinition>> m_dailyQuestDefinintions;
  const Ref<VeskTable<TrackerAssetDefinition>> m_trackerAssetDefinitions;
  const Ref<VeskTable<QuestList>> m_questLists;
  const Ref<VeskTable<DailyQuestChainDefinition>> m_dailyQuestChains;

  explicit QuestDatabase(std::string id = "QuestDatabase");
  MIRROWEN_RECORD(QuestDatabase, VeskDatabase)
};

}  // namespace mirrowen
