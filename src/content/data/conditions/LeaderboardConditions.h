#pragma once

#include "content/data/conditions/ConditionComparison.h"
#include "content/data/currency/CurrencyAmount.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class AbstractPlayerSegmentDefinition;
class LiveOpEventId;
class LiveOpThemeId;
class StoreOfferId;


enum class LeaderboardLeague : int32_t {
  None = 0,
  Wood = 1,
  Bronze = 2,
  Silver = 3,
  Gold = 4,
  Diamond = 5,
};

enum class SegmentConditionLogic : int32_t {};  // DRAFT

class LeaderboardRankCondition : public VeskTableItem {
 public:
  VeskItemReference<LiveOpEventId> m_eventId;
  ConditionComparison m_compare = {};
  int32_t m_rank = 0;
  MIRROWEN_RECORD(LeaderboardRankCondition, VeskTableItem)
};

class PreviousLeaderboardRankCondition : public VeskTableItem {
 public:
  VeskItemReference<LiveOpEventId> m_eventId;
  ConditionComparison m_compare = {};
  int32_t m_rank = 0;
  VeskItemReference<LiveOpThemeId> m_themeId;
  MIRROWEN_RECORD(PreviousLeaderboardRankCondition, VeskTableItem)
};

class PreviousLeaderboardLeagueCondition : public VeskTableItem {
 public:
  VeskItemReference<LiveOpEventId> m_eventId;
  LeaderboardLeague m_league = {};
  VeskItemReference<LiveOpThemeId> m_themeId;
  MIRROWEN_RECORD(PreviousLeaderboardLeagueCondition, VeskTableItem)
};

class EnergyChaserTriggerCondition : public VeskTableItem {
 public:
  VeskItemReference<StoreOfferId> m_offerId;
  CurrencyId m_currencyId = {};
  MIRROWEN_RECORD(EnergyChaserTriggerCondition, VeskTableItem)
};

class SegmentCondition : public VeskTableItem {
 public:
  VeskItemReference<AbstractPlayerSegmentDefinition> m_segment;
  SegmentConditionLogic m_logic = {};
  MIRROWEN_RECORD(SegmentCondition, VeskTableItem)
};

}  // namespace mirrowen
