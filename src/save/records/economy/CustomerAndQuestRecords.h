/*
 * Holds what a save remembers of daily quests, drop bags and customers at tables, as data without
 * logic. The models refer to their smaller records by Ref, for which a forward declaration is
 * enough, and so the quest header isn't pulled in here.
 */
#pragma once

#include "content/framework/VeskItem.h"

namespace mirrowen {

class CustomerAtTableDto;
class DailyQuestDto;
class DropBagRecordDto;

class DailyQuestModelDto : public VeskItem {
 public:
  std::vector<Ref<DailyQuestDto>> m_quests;
  // Days are plain numbers and 0 is also the default, so a 0 alone doesn't tell a real day from
  // none.
  int32_t m_streakStartDay = 0;
  int32_t m_questsCompletedToday = 0;
  int32_t m_lastCompletedDay = 0;
  int32_t m_lastClaimedMilestone = 0;
  int32_t m_infiniteStreakMilestone = 0;
  int32_t m_timesLooped = 0;
  bool m_todaysMilestoneClaimed = false;
  int32_t m_timesStreakFailed = 0;
  MIRROWEN_RECORD(DailyQuestModelDto, VeskItem)
};

class DropModelDto : public VeskItem {
 public:
  std::vector<Ref<DropBagRecordDto>> m_bagRecords;
  MIRROWEN_RECORD(DropModelDto, VeskItem)
};

// The history is that of one bag, the one named by the guid; the list in DropModelDto doesn't
// itself prevent two records for the same bag.
class DropBagRecordDto : public VeskItem {
 public:
  Guid m_dropBagGuid;
  std::vector<int32_t> m_history;
  MIRROWEN_RECORD(DropBagRecordDto, VeskItem)
};

// Of a former version, as is the record below; nothing holds one any more. Slot 0 stays free.
class CustomerModelDto : public VeskItem {
 public:
  int32_t m_food = 0;
  std::vector<Ref<CustomerAtTableDto>> m_customersAtTables;
  std::vector<Guid> m_pendingVIPGuids;
  std::vector<Guid> m_introducedVIPGuids;
  MIRROWEN_RECORD(CustomerModelDto, VeskItem)
};

class CustomerAtTableDto : public VeskItem {
 public:
  Guid m_customerGuid;
  Guid m_chatGuid;
  int32_t m_foodQuantity = 0;
  MIRROWEN_RECORD(CustomerAtTableDto, VeskItem)
};

}  // namespace mirrowen
