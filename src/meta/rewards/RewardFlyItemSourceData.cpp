/*
 * Tells where on the screen the rewards of a grant start to fly. The constructor settles the
 * source type and checks the list of sources; positions are worked out when asked for, from where
 * a source is at that moment.
 */
#include "meta/rewards/RewardFlyItemSourceData.h"

#include <algorithm>

#include "board/entities/GameEntity.h"
#include "content/data/rewards/RewardItems.h"
#include "engine/canvas/RectTransform.h"
#include "engine/canvas/Stage.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "ui/input/UILayerUtil.h"

namespace mirrowen {

// These are always shown large.
static bool fliesFromPopups(const Ref<RewardItem>& item) {
  return dynamic_cast<const RewardItemSeasonPremiumPass*>(item.get()) ||
         dynamic_cast<const RewardItemSeasonPremiumPassPlus*>(item.get()) ||
         dynamic_cast<const RewardItemTipJar*>(item.get());
}

// One reward of fliesFromPopups() turns the whole grant to UI: coins granted from the board
// together with a tip jar count as flying from a popup, too.
RewardFlyItemSourceData::RewardFlyItemSourceData(const Rewards& rewards,
                                                 const std::vector<SceneObject*>& sources,
                                                 FlySourceType type,
                                                 RewardFlyContext context)
    : m_flySourceType(std::ranges::any_of(rewards, fliesFromPopups) ? FlySourceType::UI : type),
      m_context(std::move(context)) {
  // With 3 sources for 5 rewards none is kept, and all rewards start from the middle of the
  // screen.
  if (sources.size() > 1 && sources.size() != rewards.size()) {
    Log::Error(
        "Trying to make a Multiple Source Reward Fly Item Data but the number of sources is not the same ");
  } else {
    m_sources.assign(sources.begin(), sources.end());
  }
}

Vector2 RewardFlyItemSourceData::GetSourceTransformScreenPositionForRewardItem(size_t reward) const {
  if (m_sources.empty()) return screenPosition(nullptr);
  return screenPosition((m_sources.size() == 1 ? m_sources.front() : m_sources[reward]).get());
}

Vector2 RewardFlyItemSourceData::screenPosition(const SceneObject* source) {
  if (!source) return Injection::Need<Stage>().size() * 0.5f;
  // Without a rect, world x and y are taken as the screen position as they are.
  if (!rectOf(*source)) return {source->worldPosition().x, source->worldPosition().y};
  return UILayerUtil::CalculateScreenCenter(*source);
}

}  // namespace mirrowen
