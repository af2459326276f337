#pragma once

#include "content/data/story/ProgressionDefinitions.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class AbstractCustomerOrderDefinition;
class IVeskUnion;
class RewardItem;

// Whether customers also come with orders that nobody wrote.
enum class PlayerLevelProceduralOrderMode : int32_t {
  Enabled = 0,
  Disabled = 1,
  EnabledPredefinedPriority = 2,  // only while no predefined order waits
};

// One level of the player.
class PlayerLevelDefinition : public VeskTableItem, public IProgressionDefinition {
 public:
  static constexpr int32_t unlimited = -1;

  const Guid& guid() const override { return m_Guid; }
  const std::string& id() const override { return m_Id; }

  int32_t m_experience = 0;                    // completes the level
  std::vector<Ref<RewardItem>> m_rewardItems;  // given when it starts
  std::vector<Ref<AbstractCustomerOrderDefinition>> m_predefinedOrders;
  int32_t m_concurrentOrders = unlimited;  // how many order slots are in use
  PlayerLevelProceduralOrderMode m_proceduralOrders = PlayerLevelProceduralOrderMode::Enabled;
  MIRROWEN_RECORD(PlayerLevelDefinition, VeskTableItem)
};

extern const IVeskUnion PlayerLevelDefinitionInheritance;

// A part of the player's way through the levels.
class PlayerLevelDataDefinition : public VeskTableItem {
  MIRROWEN_RECORD(PlayerLevelDataDefinition, VeskTableItem)

 protected:
  PlayerLevelDataDefinition() = default;
};

class PlayerLevelCollectionDefinition : public PlayerLevelDataDefinition {
 public:
  std::vector<VeskItemReference<PlayerLevelDefinition>> m_levels;
  MIRROWEN_RECORD(PlayerLevelCollectionDefinition, PlayerLevelDataDefinition)
};

// Collections and further timelines, one after the other.
class PlayerLevelTimelineDefinition : public PlayerLevelDataDefinition,
                                      public IProgressionTimelineDefinition {
 public:
  const std::string& id() const override { return m_Id; }
  // Every level of the timeline, in order; null where a level is missing.
  std::vector<IProgressionDefinition*> GetProgressionNodes() const override;

  std::vector<VeskItemReference<PlayerLevelDataDefinition>> m_progression;
  MIRROWEN_RECORD(PlayerLevelTimelineDefinition, PlayerLevelDataDefinition)
};

extern const IVeskUnion PlayerLevelDataDefinitionInheritance;

}  // namespace mirrowen
