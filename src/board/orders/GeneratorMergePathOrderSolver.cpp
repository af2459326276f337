/*
 * Makes up an order from one merge path, sized by what the tools on the board yield in a session.
 * FindProceduralOrder picks the path, a forced one first and then others at random, until
 * generateOrder gives items for one. That in turn asks itemsPerSession for the yield and fills the
 * order from the highest level down. Amounts are counted in first items of the path, so an item at
 * level index n costs 2^n.
 */
#include "board/orders/GeneratorMergePathOrderSolver.h"

#include <algorithm>

#include "board/RandomNumberGenerators.h"
#include "board/items/GameMergeModel.h"
#include "board/managers/IBoardManager.h"
#include "board/orders/AbstractOrdersManager.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/GeneratorComponents.h"
#include "content/data/orders/OrderSlots.h"
#include "engine/TimeText.h"
#include "foundation/Injection.h"

namespace mirrowen {

// Goes by the highest single level and not by the number of items: one item of level 7 outweighs
// three of level 5. On a tie the path found first stays. Null when no made-up order wants an item
// with a level above 0.
const MergePath* GeneratorMergePathOrderSolver::mostWantedPath() const {
  const auto& mergeModel = Injection::Need<GameMergeModel>();
  const MergePath* mostWanted = nullptr;
  int32_t highest = 0;
  for (const Ref<GameplayOrder>& order : m_board.orders()->GetCurrentActiveOrders()) {
    if (!dynamic_cast<const ProceduralGameplayOrder*>(order.get())) continue;
    for (const GameEntityDefinition* item : order->GetCollectedGameEntityDefinitions()) {
      const MergePath* path = mergeModel.GetPath(*item);
      const int32_t level = path ? path->GetLevelNumber(*item) : 0;
      if (level <= highest) continue;
      highest = level;
      mostWanted = path;
    }
  }
  return mostWanted;
}

int32_t GeneratorMergePathOrderSolver::itemsPerSession(const MergePath& path,
                                                       const SlotDefinition& slot) const {
  const auto& mergeModel = Injection::Need<GameMergeModel>();
  const auto levelOf = [&](const GameEntityDefinition* generator) {
    const MergePath* own = mergeModel.GetPath(*generator);
    // Puts tools without a path of their own behind those that have a level.
    return own ? own->GetLevelNumber(*generator) : -1;
  };
  // The best tools are used first, each until it is empty.
  std::vector<const GameEntityDefinition*> generators = m_boardGenerators;
  std::ranges::stable_sort(generators, std::greater(), levelOf);
  int32_t energy = slot.m_energyPerSession;
  float items = 0;
  for (const GameEntityDefinition* generator : generators) {
    const auto* output = generator->GetComponentDefinition<Lvl1Output::Definition>();
    if (!output) continue;
    // The last one for the path: nothing is emptied twice.
    const auto entry =
        std::find_if(output->m_output.rbegin(), output->m_output.rend(), [&](const auto& candidate) {
          return candidate && candidate->m_mergePath.value() == path.definition.get();
        });
    if (entry == output->m_output.rend()) continue;
    // A tool is used until it is empty or the session's energy is gone. With 100 energy and
    // capacities of 60 and 80, the first gets 60 uses and the second the 40 left; at expected
    // values of 1.5 and 1 that makes 90 + 40 = 130 items.
    const int32_t uses = std::min(
        energy, generator->GetComponentDefinition<GeneratorComponent::Definition>()->m_inventoryCapacity);
    items += (*entry)->m_lvl1ExpectedValue * float(uses);
    energy -= uses;
  }
  // Cut to a whole number only after the sum, so that the fractions of several tools can still add
  // up.
  return int32_t(items);
}

GeneratorMergePathOrderSolver::Items GeneratorMergePathOrderSolver::generateOrder(
    const MergePath& path, const SlotDefinition& slot) const {
  RandomNumberGenerator& chance = Injection::Need<RandomNumberGenerators>().gameplay;
  const int32_t session = itemsPerSession(path, slot);
  // With 2 sessions of 30 items the order must be worth 60. If it may have 3 items and the highest
  // level index made is 4, at most 3 * 16 = 48 can be reached, and no order is made.
  const int32_t least = slot.m_minSessions * session;
  // Nothing that the player ever made is enough.
  if (session < 1 || slot.m_maxItemsInOrder * (1 << std::max(0, highestMade(path))) < least) return {};

  Items order;
  int32_t spent = 0;
  // The level only goes down when an item can't be asked for or doesn't fit, so the same item may
  // be taken again. With a limit of 40 and 4 as the highest level that can be asked for, two items
  // of 16 fit, a third would make 48, and one of 8 fills the rest.
  for (int32_t level = path.LevelCount() - 1; level >= 0;) {
    GameEntityDefinition* item = path.GetDefinitionAtLevel(level);
    if (!item || PriceOf({item}) <= 0) break;  // and nothing below what no customer wants
    const int32_t cost = 1 << level;
    if (!canAskFor(path, level) || spent + cost > slot.m_maxSessions * session) {
      --level;
      continue;
    }
    order.push_back(item);
    spent += cost;
    if (int32_t(order.size()) >= slot.m_maxItemsInOrder) break;
    // The roll starts once the least is reached; a higher chance in content makes for longer
    // orders.
    if (spent >= least && chance.GetFloat() > slot.m_additionalItemRollChance) break;
  }
  return order;
}

template <class T>
static std::string idsOf(const std::vector<T*>& rows) {
  std::string ids;
  for (const T* row : rows) ids += (ids.empty() ? "" : ", ") + row->id();
  return "[" + ids + "]";
}

GeneratorMergePathOrderSolver::Items GeneratorMergePathOrderSolver::FindProceduralOrder(
    const SlotDefinition& slot, const MergePath* pathToAvoid) {
  if (m_generatedMergePaths.empty()) return {};
  // A copy, since paths that are avoided or fail are taken out of it while the member must stay
  // whole for the next call.
  std::vector<MergePath*> paths = m_generatedMergePaths;
  // New players have too few paths to avoid one, and some boards have but one.
  const bool isForNewPlayers = slot.id().find("ftue") != std::string::npos;
  if (paths.size() > 1 && (pathToAvoid || !isForNewPlayers))
    std::erase(paths, pathToAvoid ? pathToAvoid : mostWantedPath());
  // The list of ids is taken here, before failed paths are removed, so the trace shows the whole
  // choice. A path without an order leaves the previous trace in place.
  const auto generate = [&, choice = idsOf(paths)](const MergePath& path) {
    const Items order = generateOrder(path, slot);
    if (order.empty()) return order;
    m_trace = "GENERATING ORDER FOR SLOT: " + slot.id() + ". MinSesh: " + std::to_string(slot.m_minSessions) +
              ". MaxSesh: " + std::to_string(slot.m_maxSessions) +
              ". EnergyPerSesh: " + std::to_string(slot.m_energyPerSession) +
              ". Order Duration: " + toClockText(slot.m_orderDuration);
    m_trace += "\nAVAILABLE MERGE PATHS FOR ORDER: " + choice;
    m_trace += "\nLEVEL1TOTALPERSESSION FOR CHOSEN PATH: " + std::to_string(itemsPerSession(path, slot)) +
               " (" + path.id() + ")";
    m_trace += "\nORDER GENERATION COMPLETE: " + idsOf(order);
    return order;
  };
  const ITimedOrderManager* timed = m_board.orders()->timedOrderManager();
  // The override for timed customers goes before the path forced by the slot. Either counts only
  // if it is still among the paths, so one that was just avoided doesn't come back this way.
  auto forced = std::ranges::find(paths, timed ? timed->timedCustomerMergePathOverride.get() : nullptr);
  if (forced == paths.end())
    forced = std::ranges::find_if(paths, [&](const MergePath* path) {
      return slot.m_forcedMergePath.value() && path->definition == slot.m_forcedMergePath.value();
    });
  if (forced != paths.end()) {
    if (Items order = generate(**forced); !order.empty()) return order;
    // A forced path that gives no order isn't tried again; the random choice goes on with the
    // others.
    paths.erase(forced);
  }
  auto& random = Injection::Need<RandomNumberGenerators>();
  // Each failure shortens the list, so no path is tried twice and the loop ends.
  while (!paths.empty()) {
    const auto path = paths.begin() + random.gameplay.GetInt(int32_t(paths.size()));
    if (Items order = generate(**path); !order.empty()) return order;
    paths.erase(path);
  }
  return {};
}

}  // namespace mirrowen
