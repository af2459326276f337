/*
 * Builds the debug page of an open board: it gives what orders ask for, clears items, marks
 * generator levels as seen or created, changes the speed of time and hands out single items from
 * merge paths. Item gifts all pass through give, which turns definitions into rewards and applies
 * them together. The list of orders is written as the page is built, while GiveAllOrders and
 * CompleteCurrentOrder fetch the active orders again when they run.
 */
#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/entities/MoveComponents.h"
#include "board/hud/InventoryPopup.h"
#include "board/items/GameMergeModel.h"
#include "board/items/MergePath.h"
#include "board/managers/BonusItemManager.h"
#include "board/managers/IBoardManager.h"
#include "board/moves/PlayerMoveUtil.h"
#include "board/orders/AbstractOrdersManager.h"
#include "board/orders/GameplayOrder.h"
#include "board/view/AbstractEntitySceneObject.h"
#include "content/data/gameplay/BoardBehaviourComponents.h"
#include "content/data/gameplay/BoardScenery.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/rewards/RewardItems.h"
#include "debug/DebugOptions.h"
#include "economy/RewardItemExtensions.h"
#include "economy/RewardScope.h"
#include "economy/RewardsManager.h"
#include "engine/Hash.h"
#include "engine/World.h"
#include "foundation/ExecutionQueue.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "foundation/MoravelStringUtil.h"
#include "meta/popups/EGPEffectPopup.h"
#include "save/gameplay/GameplayModel.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

// give reads this on each call, so a change counts from the next gift on. Being static, it keeps
// its value when the page is built again.
static bool isFrontOfQueue = false;

using Items = std::vector<GameEntityDefinition*>;

// All at once, the way rewarded items come.
static void give(const Items& items) {
  Rewards rewards;
  for (GameEntityDefinition* item : items) {
    // Each definition is wrapped twice: a layout item holds the entity, and a reward holds a list
    // with just that layout item and the id of the current board. Three items thus make three
    // rewards in one ApplyReward call.
    const auto layout = make<GameEntityLevelLayoutItem>();
    layout->m_entity.setValue(item);
    const auto reward = make<RewardItemGameEntity>();
    reward->m_items = {layout};
    reward->m_boardId = Injection::Need<IBoardManager>().boardId().id;
    rewards.push_back(reward);
  }
  // Has to be a named local, so that it lives until ApplyReward has returned; an unnamed one would
  // be gone by the next statement.
  const RewardScope scope(isFrontOfQueue ? RewardScopeFlags::PrioritiseInItemQueue : RewardScopeFlags::None);
  Injection::Need<RewardsManager>().ApplyReward(
      ApplyRewardData(rewards, RewardContext::Debug(), RewardReasonDebug::Debug()));
}

static void giveAllGenerators() {
  const auto& paths = Injection::Need<GameMergeModel>();
  Items best;
  for (const Ref<MergePath>& path : paths.GetAllPaths()) {
    // Levels count from 0, so the best item of a path with 5 levels is at level 4.
    if (paths.IsGeneratorPath(*path)) best.push_back(path->GetDefinitionAtLevel(path->LevelCount() - 1));
  }
  // give puts each entry into a reward without a check, so nulls are taken out beforehand.
  std::erase(best, nullptr);
  give(best);
}

// A board without an orders manager gives an empty list, which spares the callers a null check.
static std::vector<Ref<GameplayOrder>> activeOrders() {
  const AbstractOrdersManager* orders = Injection::Need<IBoardManager>().orders();
  return orders ? orders->GetCurrentActiveOrders() : std::vector<Ref<GameplayOrder>>();
}

// What customers want, and a way to have it.
static void writeOrders(DebugPage& page) {
  page.heading(activeOrders().empty() ? "No orders" : "Orders");
  for (const Ref<GameplayOrder>& order : activeOrders()) {
    std::string wanted;
    for (const GameEntityDefinition* item : order->GetCollectedGameEntityDefinitions())
      wanted += item->id() + ", ";
    wanted += "for";
    for (const Ref<RewardItem>& reward : order->GetPlayerRewardItems())
      wanted += " " + RewardItemExtensions::GetPrettyName(*reward);
    page.show(order->customerDefinition ? order->customerDefinition->id() : "", wanted);
    // The order is held weakly, as it may be gone while its button still stands; a tap then does
    // nothing.
    page.action("Give-" + order->orderSlot->id(), [order = Weak(order.get())] {
      if (order) give(order->GetCollectedGameEntityDefinitions());
    });
  }
  page.action("GiveAllOrders", [] {
    for (const Ref<GameplayOrder>& order : activeOrders()) give(order->GetCollectedGameEntityDefinitions());
  });
}

// Sets DeadComponent on the items that have all the given Parts. A fold over && with no operands
// is true, so clear<> takes every item, while clear<BlockerComponent> takes only those with that
// component.
template <class... Parts>
static void clear() {
  for (GameEntity* item : Injection::Need<Contexts>().game().GetEntities()) {
    if ((item->has<Parts>() && ...)) item->set<DeadComponent>();
  }
}

static void completeFirstOrder() {
  const auto active = activeOrders();
  // A list that is not empty proves that orders() is not null, since activeOrders returns nothing
  // without a manager.
  if (!active.empty()) Injection::Need<IBoardManager>().orders()->CompleteOrder(*active.front());
}

// All that generators can become.
template <class F>
static void forGenerators(F mark) {
  const auto& paths = Injection::Need<GameMergeModel>();
  for (const Ref<MergePath>& path : paths.GetAllPaths()) {
    // The generator test is part of the loop condition, so other paths end before their first
    // step. A generator path of 4 levels is marked for levels 0 to 3.
    for (int32_t level = 0; paths.IsGeneratorPath(*path) && level < path->LevelCount(); ++level)
      mark(Injection::Need<GameplayModel>().itemDiscovery(), *path->definition, level);
  }
}

// Appends the parent's line before those of its actions, each step down indented by one more tab.
static void describe(const PlayerMoveEntity& move, const std::string& indent, std::string& text) {
  text += indent + PlayerMoveUtil::ToString(move);
  text += move.has<LockedComponent>() ? " locked: True\n" : " locked: False\n";
  for (const PlayerMoveEntity* action : PlayerMoveUtil::GetActions(move)) {
    describe(*action, indent + "\t", text);
  }
}

// One that never ends keeps its items locked. The latest are worth most.
static void logOpenMoves() {
  constexpr size_t maxMessageLength = 980;
  std::string moves;
  for (const PlayerMoveEntity* move : Injection::Need<Contexts>().playerMove().GetEntities()) {
    // Moves with a ParentComponent are skipped here because describe reaches actions through the
    // moves that hold them.
    if (!move->has<ParentComponent>()) describe(*move, "", moves);
  }
  if (moves.empty()) moves = "No active player moves.";
  // Cuts from the front and keeps the tail: of 1000 characters the first 20 go, possibly in the
  // middle of a line. The prefix added below is not counted in the limit.
  if (moves.size() > maxMessageLength) moves.erase(0, moves.size() - maxMessageLength);
  Log::Error("PlayerMovesStateException: " + moves);
}

// The count is captured by value, so the setup function does not depend on this call still
// running.
static void announceMoves(int64_t count) {
  Injection::Need<MoravelUIPopupController>().ShowPopup<EGPEffectPopup>(
      guidOfPath("templates/EGPEffectPopup"),
      [count](EGPEffectPopup& popup) { popup.SetMoveCount(int32_t(count)); });
}

// A tap on a level gives that item.
void boardPage(DebugPage& page) {
  // Without a merge model the page stays empty.
  const auto* paths = Injection::Get<GameMergeModel>();
  if (!paths) return;
  page.action("CompleteCurrentOrder", completeFirstOrder);
  page.action("ClearBoard", clear<>).isFinal = true;
  page.action("ClearBlockers", clear<BlockerComponent>).isFinal = true;
  page.action("SetAllItemsDiscovered", [] {
    forGenerators([](auto& items, const auto& path, int32_t level) { items.SetItemSeen(path, level); });
  });
  page.action("SetAllItemsCreated", [] {
    forGenerators([](auto& items, const auto& path, int32_t level) { items.SetItemCreated(path, level); });
  });
  page.action("LogOpenMoves", logOpenMoves);
  page.choice("AnimateItems",
              "",
              {"Spawn", "SingleTap", "Lift", "Drop", "Active", "Idle", "Triggered"},
              [](const std::string& trigger) {
                for (const GameEntity* item : Injection::Need<Contexts>().game().GetEntities()) {
                  EntityViewUtility::Animate(item, trigger);
                }
              });
  const auto speed = float(Injection::Need<World>().time.scale);
  page.text("TimeScale", MoravelStringUtil::Digits(speed), [](const std::string& text) {
    char* end = nullptr;
    const double scale = std::strtod(text.c_str(), &end);
    // Turns down text without a number, text with something after it, such as "2x", and negative
    // values. Written as !(scale >= 0) because a NaN, which strtod reads from "nan", would slip
    // through scale < 0. Zero is accepted.
    if (end == text.c_str() || *end || !(scale >= 0)) return Log::Error("Not a speed: " + text);
    Injection::Need<World>().time.scale = scale;
  });
  // The last slot opens once more, for all to see.
  page.action("ShowSlotUnlock", [] {
    // There may be no flow to show, and the action then does nothing.
    const auto flow = InventoryPopup::MakeSlotUnlockFlow(Injection::Need<IBoardManager>().boardId());
    if (flow) flow->Start();
  });
  page.number("AnnounceMoves", 0, announceMoves);
  writeOrders(page);
  page.heading("Items");
  page.action("GiveAllGenerators", giveAllGenerators);
  page.flag("ForceBubbleSpawn", BonusItemManager::forceBubbleSpawn, [](bool isOn) {
    BonusItemManager::forceBubbleSpawn = isOn;
  });
  page.flag("FrontOfQueue", isFrontOfQueue, [](bool isOn) { isFrontOfQueue = isOn; });
  for (const Ref<MergePath>& path : paths->GetAllPaths()) {
    std::vector<std::string> levels{"any"};
    // Levels are offered from 1 but looked up from 0, so "3" asks for level 2. "any" is sorted out
    // before atoi sees the text.
    for (int32_t level = 1; level <= path->LevelCount(); ++level) levels.push_back(std::to_string(level));
    const int32_t sold = path->StoreFirstProductLevel();
    // The store level counts from 0 as well: 2 is noted as "in shops from 3". Zero and below leave
    // the note empty.
    const std::string note = sold > 0 ? "in shops from " + std::to_string(sold + 1) : "";
    // The lambda copies the Ref, not the loop's reference, so the path stays alive as long as this
    // entry does.
    page.choice(path->id(), note, levels, [path](const std::string& level) {
      auto* item = level == "any" ? path->GetDefinitionAtRandomLevel()
                                  : path->GetDefinitionAtLevel(std::atoi(level.c_str()) - 1);
      // The lookup can come back null, and then nothing is given.
      if (item) give({item});
    });
  }
}

}  // namespace mirrowen
