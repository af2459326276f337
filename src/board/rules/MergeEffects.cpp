/*
 * Adds what follows from a merge: inherited components, a blast on the cells around, sound, extra
 * coins and the counting of chains. Each system reacts to moves with a MatchAction, a
 * LevelUpAction or both, where the first names the items that went in and the second holds the
 * item that came out. They attach further actions to the move or create new ones, and don't call
 * each other.
 */
#include "board/rules/MergeEffects.h"

#include <algorithm>
#include <cmath>

#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/entities/MoveActions.h"
#include "board/entities/MoveComponents.h"
#include "board/grid/GameGrid.h"
#include "board/grid/GameGridGraph.h"
#include "board/grid/IGridHandler.h"
#include "board/items/MergePath.h"
#include "board/managers/IBoardManager.h"
#include "content/CMSService.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/gameplay/GameplaySettings.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "engine/audio/Audio.h"
#include "engine/entities/EntityRule.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "ui/sound/SoundPlayer.h"

namespace mirrowen {

Ref<System> MergeInheritanceSystem(Contexts& contexts, Inherit inherit) {
  const auto fits = PlayerMoveMatcher().AllOf<LevelUpAction, MatchAction>();
  return rule(contexts.playerMove(), fits, [inherit](PlayerMoveEntity& move) {
    GameEntity* const result = move.get<LevelUpAction>().entity.get();
    // Without a result there is nobody to inherit, and the callback may count on getting one.
    if (result) inherit(move.get<MatchAction>().entities.entities(), *result);
  });
}

Ref<System> NewMatchBlastSystem(Contexts& contexts) {
  return rule(contexts.playerMove(), PlayerMoveMatcher().AllOf<MatchAction>(), [](PlayerMoveEntity& move) {
    const auto& handler = Injection::Need<IGridHandler>();
    if (!handler.grid() || !handler.gridGraph()) return;
    const GameEntity* target = move.get<MatchAction>().target.get();
    GameGridNode* centre = target ? NodeOf(*target) : nullptr;
    if (!centre) return;
    std::vector<GameGridNode*> area = handler.gridGraph()->search().FindNodesSurrounding({centre});
    // The search starts from the centre, and the cell of the merge is put in front of what it
    // finds, so the blast reaches it first.
    area.insert(area.begin(), centre);
    auto blast = std::make_unique<ComponentBox<MatchBlastAction>>();
    blast->sourceNodes = {centre};
    blast->targetNodes = std::move(area);
    move.set(std::move(blast));
  });
}

// Level 1 gives 0 semitones and a pitch of 1, level 3 gives 4 semitones and about 1.26, level 8
// gives 12 and exactly 2. Levels beyond either end are clamped, so the pitch never leaves the
// octave.
float MergePitch(int32_t level) {
  static constexpr int majorScale[] = {0, 2, 4, 5, 7, 9, 11, 12};  // in semitones
  return std::pow(2.f, float(majorScale[std::clamp(level - 1, 0, 7)]) / 12);
}

Ref<System> MergeSoundSystem(Contexts& contexts) {
  const auto fits = PlayerMoveMatcher().AllOf<LevelUpAction, MatchAction>();
  return rule(contexts.playerMove(), fits, [](PlayerMoveEntity& move) {
    auto* sounds = Injection::Get<SoundPlayer>();
    if (!sounds) return;
    const GameEntity* result = move.get<LevelUpAction>().entity.get();
    const auto* merged = result ? result->find<MergeLevelComponent>() : nullptr;
    // Only sand lies on what can be merged. It is heard after the merge, as crates are.
    const GameEntity* target = move.get<MatchAction>().target.get();
    if (target && target->has<FollowedByComponent>()) Audio::current().play("sand-falls", 1, 1, 0.2f);
    if (move.has<RecipeAction>()) {
      sounds->PlayRecipeSound();
      // A recipe sounds at the base pitch whatever level its result has. Any other result without
      // a merge level gets no merge sound.
      sounds->PlayMergeSound(1);
    } else if (merged) {
      sounds->PlayMergeSound(MergePitch(merged->level));
    }
  });
}

Ref<System> ExtraCoinGenerationSystem(Contexts& contexts) {
  const auto fits = PlayerMoveMatcher().AllOf<LevelUpAction>();
  // Takes the moves as a list, so that a full board ends the search for all that remain.
  return rule(contexts.playerMove(), fits, [&contexts](const std::vector<PlayerMoveEntity*>& moves) {
    const GameplayDatabase* content = CMS::gameplay();
    const GameEntityDefinition* coin = content && content->m_gameplaySettings
                                           ? content->m_gameplaySettings->m_extraCoinDefinition.value()
                                           : nullptr;
    if (!coin) return;
    for (PlayerMoveEntity* move : moves) {
      GameEntity* merged = move->get<LevelUpAction>().entity.get();
      const auto* place = merged ? merged->find<MergeLevelComponent>() : nullptr;
      // -1 stands for no extra coins, and also covers a result without a level or path. The next
      // line can therefore read place->level once from is known not to be negative. With a spawn
      // level of 5, a result of level 4 brings nothing, while 5 and 6 bring a coin each.
      const int32_t from = place && place->path ? place->path->GetExtraCoinSpawnLevel() : -1;
      if (from < 0 || place->level < from) continue;
      const GameGridNode* node = FreeNodeNear(*merged);
      if (!node) return Log::Message("Board full");
      GameEntity& extra = contexts.game().CreateEntity(coin);
      // Placed at once, so that the search for the next move's coin can see that the cell is
      // taken.
      extra.set<GridPositionComponent>(node->position);
      auto& action = contexts.playerMove()
                         .entityFactory()
                         .CreateNewActionOrExtend<ExtraCoinGenerateAction>(move)
                         .get<ExtraCoinGenerateAction>();
      action.source = merged;
      action.entities.Add(extra);
    }
  });
}

static constexpr int32_t shownChain = 3;  // two come of themselves

static void end(Contexts& contexts, GameEntity& last) {
  PlayerMoveEntity& node =
      contexts.playerMove().entityFactory().CreateNewActionOrExtendTarget<MatchChainEndAction>(last);
  node.set<TargetComponent>(&last);
  node.get<MatchChainEndAction>().entity = &last;
}

Ref<System> MatchChainSystem(Contexts& contexts) {
  // Dead items aren't left out, as what went into the merge may be dead by now and its count is
  // still needed.
  const auto& chained = contexts.game().GetGroup(GameMatcher().AllOf<MatchChainCountComponent>());
  const auto fits = PlayerMoveMatcher().AllOf<MatchAction, LevelUpAction>();
  const auto apply = [&contexts, &chained](PlayerMoveEntity& move) {
    // Merging the latest result again continues the chain: 1, 2, then 3, at which it is first
    // shown. A merge without that result starts over at 1.
    int32_t count = 1;
    for (GameEntity* item : chained.GetEntities()) {
      const int32_t before = item->get<MatchChainCountComponent>().chainCount;
      if (move.get<MatchAction>().entities.Contains(*item)) {
        // The chain lives on in the result, so no end is announced for the item that was used up.
        count = before + 1;
      } else if (before >= shownChain && !item->has<DeadComponent>()) {
        end(contexts, *item);
      }
      // Taken off every item, so that after the merge only its result carries a count.
      item->remove<MatchChainCountComponent>();
    }
    GameEntity* result = move.get<LevelUpAction>().entity.get();
    if (!result) return;
    // Set even while the chain is too short to show, since the next merge counts on from it.
    result->set<MatchChainCountComponent>(count);
    if (count < shownChain) return;
    PlayerMoveEntity& node =
        contexts.playerMove().entityFactory().CreateChildAction<MatchChainStartAction>(&move);
    node.set<TargetComponent>(result);
    auto& chain = node.get<MatchChainStartAction>();
    chain.entity = result;
    chain.chainCount = count;
  };
  return rule(contexts.playerMove(), fits, apply);
}

}  // namespace mirrowen
