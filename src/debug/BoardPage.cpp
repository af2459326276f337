#include "board/items/GameMergeModel.h"
#include "board/items/MergePath.h"
#include "board/managers/IBoardManager.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/rewards/RewardItems.h"
#include "debug/DebugOptions.h"
#include "economy/RewardScope.h"
#include "economy/RewardsManager.h"
#include "foundation/Injection.h"

namespace mirrowen {

static bool isFrontOfQueue = false;

static void give(GameEntityDefinition& item) {
  const auto layout = make<GameEntityLevelLayoutItem>();
  layout->m_entity.setValue(&item);
  const auto reward = make<RewardItemGameEntity>();
  reward->m_items = {layout};
  reward->m_boardId = Injection::Need<IBoardManager>().boardId().id;
  const RewardScope scope(isFrontOfQueue ? RewardScopeFlags::PrioritiseInItemQueue : RewardScopeFlags::None);
  Injection::Need<RewardsManager>().ApplyReward(
      ApplyRewardData({reward}, RewardContext::Debug(), RewardReasonDebug::Debug()));
}

// A tap on a level gives that item.
void boardPage(DebugPage& page) {
  const auto* paths = Injection::Get<GameMergeModel>();
  if (!paths) return;
  page.flag("FrontOfQueue", isFrontOfQueue, [](bool isOn) { isFrontOfQueue = isOn; });
  for (const Ref<MergePath>& path : paths->GetAllPaths()) {
    std::vector<std::string> levels;
    for (int32_t level = 1; level <= path->LevelCount(); ++level) levels.push_back(std::to_string(level));
    page.choice(path->id(), "", levels, [path](const std::string& level) {
      if (auto* item = path->GetDefinitionAtLevel(std::atoi(level.c_str()) - 1)) give(*item);
    });
  }
}

}  // namespace mirrowen
