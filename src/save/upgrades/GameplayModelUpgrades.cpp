/*
 * Brings older gameplay saves up to date by changing the loaded record in place. Each upgrade is
 * tied to one version in the table at the end, which registerGameplayUpgrades hands over in rising
 * order. Some upgrades gather items through allItems or walk the leaderboard ids through
 * forEachLeaderboard, while others go straight to the main board. Parts of a save may be absent,
 * so boards, inventories and leaderboards are tested before use.
 */
#include <algorithm>

#include "board/GameEntityDtoUtil.h"
#include "content/data/gameplay/BoardBehaviourComponents.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "save/records/board/BoardItemSaveRecords.h"
#include "save/records/board/BoardPartSaveRecords.h"
#include "save/records/board/GameplaySaveRecords.h"
#include "save/records/board/SpawnQueueSaveRecords.h"
#include "save/upgrades/SaveUpgrade.h"

namespace mirrowen {

// The items on all boards, in their storage and in their queues.
static std::vector<Ref<GameEntityDto>> allItems(const GameplayModelDto& gameplay) {
  // The default board may be null here; the loop skips it like any other missing board.
  std::vector<Ref<GameplayBoardDto>> boards{gameplay.m_defaultBoard};
  boards.insert(boards.end(), gameplay.m_additionalBoards.begin(), gameplay.m_additionalBoards.end());
  std::vector<Ref<GameEntityDto>> items;
  const auto add = [&](const std::vector<Ref<GameEntityDto>>& more) {
    items.insert(items.end(), more.begin(), more.end());
  };
  for (const auto& board : boards) {
    if (!board) continue;
    if (board->m_board) add(board->m_board->m_entities);
    if (board->m_inventory) add(board->m_inventory->m_storedEntities);
    if (!board->m_itemQueue) continue;
    for (const auto& queued : board->m_itemQueue->m_queuedItems) {
      // Queue entries of other kinds are passed over.
      if (const auto* entities = dynamic_cast<GameplayGameEntityItemQueueDto*>(queued.get())) {
        add(entities->m_entities);
      }
    }
  }
  // Callers dereference the items unchecked. The list is a copy, but its references lead to the
  // saved items: changing an item changes the save, while adding to or removing from this list
  // does not.
  std::erase(items, nullptr);
  return items;
}

// An item is named either by its own definition or by a merge path, and the matching id is
// returned. A missing identifier or one of another kind gives an empty string, because both casts
// then yield null.
static std::string idOf(const GameEntityDto& item) {
  const GameEntityIdentifierDto* identifier = item.m_identifier.get();
  if (const auto* single = dynamic_cast<const GameEntityDefinitionIdentifierDto*>(identifier)) {
    return single->m_gameEntityId;
  }
  const auto* onPath = dynamic_cast<const GameEntityMergePathIdentifierDto*>(identifier);
  return onPath ? onPath->m_pathId : std::string();
}

// These are gone from the main board.
static void GameplayModelUpgrade_0_8_19(GameplayModelDto& gameplay) {
  if (!gameplay.m_defaultBoard || !gameplay.m_defaultBoard->m_board) return;
  std::erase_if(gameplay.m_defaultBoard->m_board->m_entities, [](const Ref<GameEntityDto>& item) {
    // A null item gets an empty id, which matches neither test, so it stays in the list.
    const std::string id = item ? idOf(*item) : std::string();
    return id.starts_with("TarnsToyshop") || id == "blockers-grayDirt";
  });
}

// Saves are read before the content is, mostly: without it the items stay as they are, and the board makes
// the component when it builds them.
static void GameplayModelUpgrade_0_20_0(GameplayModelDto& gameplay) {
  for (const Ref<GameEntityDto>& item : allItems(gameplay)) {
    const GameEntityDefinition* definition = GameEntityDtoUtil::FindGameEntityDefinition(item.get());
    // The last test keeps an item from getting a second component.
    if (definition && definition->HasComponentDefinition<LiveOpItemComponent::Definition>() &&
        !item->GetComponent<LiveOpItemComponentDto>()) {
      item->m_components.push_back(make<LiveOpItemComponentDto>());
    }
  }
}

// True if eight digits stand in a row anywhere. Any other character sets the count back to 0:
// "x12345678" passes, while "1234-5678" reaches only 4 twice and fails.
static bool hasEventNumber(const std::string& instance) {
  int digits = 0;
  for (const char c : instance) {
    digits = c >= '0' && c <= '9' ? digits + 1 : 0;
    if (digits == 8) return true;
  }
  return false;
}

static void GameplayModelUpgrade_0_21_2(GameplayModelDto& gameplay) {
  if (!gameplay.m_defaultBoard) return;
  for (const Ref<GameEntityDto>& item : allItems(gameplay)) {
    auto* ofEvent = item->GetComponent<LiveOpItemComponentDto>();
    // Only the id is emptied; the component stays on the item.
    if (ofEvent && !hasEventNumber(ofEvent->m_liveOpInstanceId)) ofEvent->m_liveOpInstanceId.clear();
  }
}

// Slots beyond the first five can only have been bought.
static void GameplayModelUpgrade_0_24_0(GameplayModelDto& gameplay) {
  constexpr int32_t DEFAULT_UNLOCKED_SLOT_COUNT = 5;
  if (!gameplay.m_defaultBoard || !gameplay.m_defaultBoard->m_inventory) return;
  GameplayInventoryModelDto& inventory = *gameplay.m_defaultBoard->m_inventory;
  // With 8 unlocked slots and none noted as bought, 3 are noted. A count that is already there is
  // kept.
  if (inventory.m_unlockedSlotsCount > DEFAULT_UNLOCKED_SLOT_COUNT && inventory.m_gemSlotsPurchased == 0) {
    inventory.m_gemSlotsPurchased = inventory.m_unlockedSlotsCount - DEFAULT_UNLOCKED_SLOT_COUNT;
  }
}

// Passes each definition id by reference, so change edits the saved string itself. A save without
// leaderboards is left alone.
template <class F>
static void forEachLeaderboard(GameplayModelDto& gameplay, F change) {
  if (!gameplay.m_localLeaderboard) return;
  for (const auto& leaderboard : gameplay.m_localLeaderboard->m_leaderboards) {
    if (leaderboard) change(leaderboard->m_definitionId);
  }
}

static void GameplayModelUpgrade_0_36_0(GameplayModelDto& gameplay) {
  forEachLeaderboard(gameplay, [](std::string& id) {
    constexpr std::string_view name = "EndOfContent";
    // Turns "EndOfContent7" into "EndOfContent-7". An id that already has the hyphen would get
    // another, so this must run only once on a save.
    if (id.starts_with(name)) id.insert(name.size(), "-");
  });
}

static void GameplayModelUpgrade_0_40_1(GameplayModelDto& gameplay) {
  forEachLeaderboard(gameplay, [](std::string& id) {
    constexpr std::string_view name = "CustomerClashHigher", newName = "CustomerClash";
    if (!id.starts_with(name)) return;
    // Each search resumes behind the shorter name just put in, so the result is not matched again:
    // "CustomerClashHigherHigher" ends as "CustomerClashHigher".
    for (size_t at = 0; (at = id.find(name, at)) != id.npos; at += newName.size()) {
      id.replace(at, name.size(), newName);
    }
  });
}

static void GameplayModelUpgrade_0_44_1(GameplayModelDto& gameplay) {
  if (!gameplay.m_defaultBoard || !gameplay.m_defaultBoard->m_inventory) return;
  for (const Ref<GameEntityDto>& item : gameplay.m_defaultBoard->m_inventory->m_storedEntities) {
    const auto* onPath =
        item ? dynamic_cast<GameEntityMergePathIdentifierDto*>(item->m_identifier.get()) : nullptr;
    if (!onPath || onPath->m_pathId != "LevelUpChest") continue;
    // Only the path was compared, so a stored chest becomes the level 1 chest whatever else its
    // old identifier held. Chests on a board or in a queue are not touched.
    const auto chest = make<GameEntityDefinitionIdentifierDto>();
    chest->m_gameEntityId = "mergePath-levelUpChest-level 1";
    item->m_identifier = chest;
  }
}

void registerGameplayUpgrades() {
  // Static, so the table outlives this call.
  static constexpr SaveUpgrade<GameplayModelDto> upgrades[] = {{"0.8.19", GameplayModelUpgrade_0_8_19},
                                                               {"0.20.0", GameplayModelUpgrade_0_20_0},
                                                               {"0.21.2", GameplayModelUpgrade_0_21_2},
                                                               {"0.24.0", GameplayModelUpgrade_0_24_0},
                                                               {"0.36.0", GameplayModelUpgrade_0_36_0},
                                                               {"0.40.1", GameplayModelUpgrade_0_40_1},
                                                               {"0.44.1", GameplayModelUpgrade_0_44_1}};
  registerUpgrades(upgrades);
}

}  // namespace mirrowen
