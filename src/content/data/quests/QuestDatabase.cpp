/*
 * Lists the fields of the quest database and creates its five tables.
 */
#include "content/data/quests/QuestDatabase.h"

#include "content/data/quests/DailyQuestContent.h"
#include "content/data/quests/QuestTrackerAssets.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// The constructor below is kept out of the header because the row types are complete only here,
// through the includes. Each table is added under its member's name without the prefix, so the
// spelling of dailyQuestDefinintions has to agree wherever it is used.
MIRROWEN_FIELDS(QuestDatabase,
                FIELD(4, m_feedbackShowTime),
                FIELD(2, m_trackerAssets),
                FIELD(1, m_questDefinitions),
                FIELD(6, m_dailyQuestDefinintions),
                FIELD(3, m_trackerAssetDefinitions),
                FIELD(5, m_questLists),
                FIELD(7, m_dailyQuestChains))

QuestDatabase::QuestDatabase(std::string id)
    : VeskDatabase(std::move(id)),
      m_questDefinitions(addTable<QuestDefinition>("questDefinitions")),
      m_dailyQuestDefinintions(addTable<DailyQuestDefinition>("dailyQuestDefinintions")),
      m_trackerAssetDefinitions(addTable<TrackerAssetDefinition>("trackerAssetDefinitions")),
      m_questLists(addTable<QuestList>("questLists")),
      m_dailyQuestChains(addTable<DailyQuestChainDefinition>("dailyQuestChains")) {}

}  // namespace mirrowen
