#pragma once

#include <vector>

#include "content/data/quests/AbstractTrackerDefinition.h"
#include "engine/Event.h"
#include "foundation/Engine.h"

namespace mirrowen {

class GameEntityDefinition;
class TrackerAssetDefinition;

// Counts one kind of thing that happens in the game, as its definition says. It keeps no score: the quest or
// the event that has it adds up what it reports.
//
// A new kind is a rule and a line in GameplayTracker.cpp.
class GameplayTracker final : public Object {
 public:
  // One of a kind that nobody counts says so in the log, and never reports.
  explicit GameplayTracker(Ref<AbstractTrackerDefinition> definition);

  // What it was worth; below 0 for what was taken back.
  Event<int32_t> onTrackerUpdate;

  void Activate();
  // From then on it reports nothing, also of what is being told at this moment.
  void Deactivate() { stopListening(); }
  // For testers: reports once, as if it had happened.
  void DebugForceUpdate() { onTrackerUpdate.raise(definition().m_scoreAwarded); }

  // What the player has already, for rankings. Only kinds that count what he owns know it; 0 for all others.
  int32_t GetScoreAwarded() const;

  // The board items that count; empty for all of them.
  const std::vector<GameEntityDefinition*>& targets() const { return m_targets; }
  void SetTargets(std::vector<GameEntityDefinition*> targets) { m_targets = std::move(targets); }
  // For "{TARGET}" in the description of a quest. Empty where nothing needs a name.
  std::string GetTargetString(bool useSingular) const;

  template <class T = AbstractTrackerDefinition>
  const T& definition() const {
    return static_cast<const T&>(*m_definition);
  }

 private:
  const Ref<AbstractTrackerDefinition> m_definition;
  std::vector<GameEntityDefinition*> m_targets;
};

// Whether anything is ever counted for such content.
bool IsTrackerPlayed(const VeskItem& definition);

// How quests look that are counted by that kind of tracker: their description, their picture, and how often
// they tell of their progress.
const TrackerAssetDefinition* GetAssetsForTracker(const AbstractTrackerDefinition& definition);

// Its word for analytics.
std::string GetTrackerName(const AbstractTrackerDefinition& definition);

// What something costs, as points: for trackers that count prices, and for screens that promise them.
int32_t GetScoreForPrice(float scoreMultiplier, float price);

}  // namespace mirrowen
