/*
 * Shows the details of one item: name, level, where it comes from, its merge path and, for
 * generators, what it and its next level give. ShowPopup picks the prefab and the layer and leaves
 * the filling to Setup, which runs on the popup that is made. Most answers come from walking merge
 * paths and generator outputs through the static functions here. The cells are made from a
 * template and remembered in m_itemImages, which is emptied before each filling and on closing.
 */
#include "board/hud/ItemDetailsPopup.h"

#include <algorithm>

#include "board/GameEntityDtoUtil.h"
#include "board/hud/ItemDescription.h"
#include "board/items/GameMergeModel.h"
#include "board/items/MergePath.h"
#include "board/managers/IBoardManager.h"
#include "board/orders/AbstractOrdersManager.h"
#include "board/orders/NarrativeOrderManager.h"
#include "board/rules/BoardItemSolver.h"
#include "content/CMSService.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/gameplay/GameplaySettings.h"
#include "content/data/gameplay/GeneratorComponents.h"
#include "content/data/gameplay/SpawnDefinitions.h"
#include "engine/canvas/Label.h"
#include "foundation/Injection.h"
#include "meta/hud/RewardImageDisplay.h"
#include "meta/popups/ChestPopups.h"
#include "save/gameplay/GameplayModel.h"
#include "ui/framework/BaseUILayer.h"
#include "ui/framework/OstrelUIController.h"
#include "ui/localisation/Loc.h"
#include "ui/popups/MoravelUIPopupController.h"
#include "ui/widgets/AssetImage.h"

namespace mirrowen {

COMPONENT_TYPE(ItemDetailsPopup,
               DefaultSoundsPopupBase,
               (m_itemName,
                m_itemLevel,
                m_itemDescription,
                m_currentItemImage,
                m_itemImageTemplate,
                m_pathItemParent,
                m_generatorWrapper,
                m_generatorItemParent,
                m_generatorNextLevelWrapper,
                m_generatorNextLevelItemParent))

using State = ItemDetailImage::GameplayItemUIState;

static MergePath* pathOf(const GameEntityDefinition& item) {
  return Injection::Need<GameMergeModel>().GetPath(item);
}

static bool isGenerator(const GameEntityDefinition* item) {
  return item && item->GetComponentDefinition<GeneratorComponent::Definition>();
}

// Null for an item without a path; isGenerator and showOutputs both accept that.
static const GameEntityDefinition* nextOf(const GameEntityDefinition& item) {
  const MergePath* path = pathOf(item);
  return path ? path->GetDefinitionAtLevel(path->GetLevelNumber(item) + 1) : nullptr;
}

static bool isWanted(const GameEntityDefinition& item) {
  const IBoardManager& board = Injection::Need<IBoardManager>();
  return board.orders() && board.orders()->HasGoalForItem(item);
}

// Also what a customer waits for: he has told about it.
static bool isKnown(const GameEntityDefinition& item) {
  if (isWanted(item)) return true;
  const MergePath* path = pathOf(item);
  GameplayModel& model = Injection::Need<GameplayModel>();
  // Without a path there is no place to look up whether the item was seen, so it counts as known.
  if (!path) return true;
  const auto id = GameEntityDtoUtil::GetIdentifierForEntityOnPath(*path, path->GetLevelNumber(item));
  return model.itemDiscovery().HasPlayerSeenItem(id.get());
}

// What a generator makes one after the other, or draws from.
static const std::vector<Ref<SpawnDefinitionItem>>* outputsOf(const GameEntityDefinition& generator) {
  // A spawn definition to draw from comes first; the queue is asked only where there is none. Null
  // means that neither is there.
  if (const SpawnDefinition* drawn = GetSpawnDefinition(generator)) return &drawn->m_items;
  const auto* queue = generator.GetComponentDefinition<QueueComponent::Definition>();
  const SpawnQueueDefinition* list = queue ? queue->m_spawnQueueReference.value() : nullptr;
  return list && list->m_queueSpawn ? &list->m_queueSpawn->m_items : nullptr;
}

// What comes out of it at a time, the same things once; nothing for what is no generator.
static std::vector<const SpawnDefinitionItem*> groupsMadeBy(const GameEntityDefinition* generator) {
  std::vector<const SpawnDefinitionItem*> made;
  const auto* groups = isGenerator(generator) ? outputsOf(*generator) : nullptr;
  if (!groups) return made;
  for (const Ref<SpawnDefinitionItem>& group : *groups) {
    if (!group) continue;
    const auto items = ItemsOf(*group);
    // Groups are the same when their items match in the same order. Two groups of A and B give one
    // entry, while B and A would be another. Groups that have no items left are dropped.
    const auto isSame = [&items](const SpawnDefinitionItem* other) { return ItemsOf(*other) == items; };
    if (!items.empty() && std::ranges::none_of(made, isSame)) made.push_back(group.get());
  }
  return made;
}

// The groups laid out flat. Only whole groups are compared before, so an item can come up twice:
// the groups A and A, B give A, A, B.
static std::vector<const GameEntityDefinition*> itemsMadeBy(const GameEntityDefinition* generator) {
  std::vector<const GameEntityDefinition*> made;
  for (const SpawnDefinitionItem* group : groupsMadeBy(generator)) {
    const auto items = ItemsOf(*group);
    made.insert(made.end(), items.begin(), items.end());
  }
  return made;
}

// What makes the item, or what merges into it: the best that lies on the board or in the basket, or else,
// away from the board, the best that the player knows.
static const GameEntityDefinition* sourceOf(const GameEntityDefinition& item) {
  const MergePath* path = pathOf(item);
  if (!path) return nullptr;
  // The item can be reached by merging upwards from the same path. For an item at level 3, a
  // generator that gives level 1 or 3 counts, and one that gives level 4 does not.
  const auto becomesIt = [&](const GameEntityDefinition* made) {
    return pathOf(*made) == path && path->GetLevelNumber(*made) <= path->GetLevelNumber(item);
  };
  BoardItemSolver::Definitions sources;
  for (const Ref<MergePath>& other : Injection::Need<GameMergeModel>().GetAllPaths()) {
    for (int32_t level = 0; level < other->LevelCount(); ++level) {
      const GameEntityDefinition* generator = other->GetDefinitionAtLevel(level);
      // A level without a definition gives no items, so any_of is false and the pointer is not
      // followed. The order of the two conditions matters for that.
      if (std::ranges::any_of(itemsMadeBy(generator), becomesIt) && isKnown(*generator))
        sources.push_back(generator);
    }
  }
  if (sources.empty()) return nullptr;
  const auto* items = Injection::Get<BoardItemSolver>();
  // Sources were added path by path with rising levels, so searching from the back finds the
  // highest level first. If levels 2, 3 and 4 of a generator make the item and the player has 2
  // and 3, the answer is 3. Where none is owned, or there is no solver to ask, the last source is
  // taken.
  const auto owned = std::find_if(sources.rbegin(), sources.rend(), [&](const auto* source) {
    return items &&
           (!items->FindAllTargets({source}).empty() || !items->FindAllTargetsInStorage({source}).empty());
  });
  return owned == sources.rend() ? sources.back() : *owned;
}

void ItemDetailsPopup::ShowPopup(const GameEntityDefinition& item, bool looksAhead) {
  // These chests have a popup of their own, which takes over completely.
  if (ChoiceChestDetailsPopup::IsChoiceChest(item)) return ChoiceChestDetailsPopup::ShowPopup(item);
  const GenericGameplaySettings* settings = CMS::gameplay()->m_gameplaySettings.get();
  if (!settings) return;
  const auto parameters = make<PopupInstanceParameters<ItemDetailsPopup>>();
  parameters->UnloadRule = AutoUnloadRule::DontAutoUnload;
  parameters->SetupFunction = [shown = Ref(&item)](ItemDetailsPopup& popup) { popup.Setup(*shown); };
  const BaseUILayer* store = Injection::Need<OstrelUIController>().GetLayer(DefaultLayers::Store);
  // When the store is open the popup goes to the store's layer; otherwise the layer is left as the
  // parameters have it.
  if (store && store->isShown()) parameters->LayerDefinition = &DefaultLayers::Store;
  // With looksAhead, an item that makes nothing yet but becomes a generator at the next level also
  // gets the generator layout.
  const bool makesItems = isGenerator(&item) || (looksAhead && isGenerator(nextOf(item)));
  Injection::Need<MoravelUIPopupController>().ShowPopup<ItemDetailsPopup>(
      assetGuid(makesItems ? settings->m_itemDetailsGeneratorPopup : settings->m_itemDetailsPopup),
      parameters);
}

void ItemDetailsPopup::Setup(const GameEntityDefinition& item) {
  // Without this, filling the popup a second time would add the new cells to the old ones.
  clear();
  if (m_itemName) m_itemName->m_text = ItemDescription::NameOf(item);
  if (m_currentItemImage) {
    m_currentItemImage->Clear();
    // Guests of the board come without what they lie on there.
    if (auto* picture = m_currentItemImage->object().find<AssetImage>()) {
      // Set before the item is given to the image, so that the handler is in place when the
      // picture is drawn.
      picture->onDrawn.set(*this, [](const SceneObject& look) {
        if (auto* ground = look.child("ground")) ground->setActive(false);
      });
    }
    m_currentItemImage->SetGameEntity(item);
  }
  const MergePath* path = pathOf(item);
  const int32_t level = path ? path->GetLevelNumber(item) : 0;
  // The outputs of this level are handed to the next call, so the section for the next level
  // appears only if it has something to add.
  const Items made = showOutputs(&item, {}, m_generatorWrapper, m_generatorItemParent);
  showOutputs(nextOf(item), made, m_generatorNextLevelWrapper, m_generatorNextLevelItemParent);
  // Levels count from 0 in the code and from 1 on screen, so level 3 reads as 4. An item without a
  // path would read as 1, and the next line hides its label.
  if (m_itemLevel) m_itemLevel->m_text = Loc::TranslateLevelText("ui-level", level + 1);
  if (m_itemLevel) m_itemLevel->object().setActive(path);
  if (m_itemDescription) {
    const GameEntityDefinition* source = sourceOf(item);
    // A source is named if there is one. An item on a path without a source gets no text and its
    // label is hidden; only an item without a path falls back to its own description.
    m_itemDescription->m_text =
        source ? Loc::TranslateWithReplacement("board-comes-from", "ITEM", ItemDescription::NameOf(*source))
        : path ? std::string()
               : Loc::Translate(item.m_description);
    m_itemDescription->object().setActive(!m_itemDescription->m_text.empty());
  }
  GameplayModel& model = Injection::Need<GameplayModel>();
  // Has to come before showPath, whose cells depend on what has been seen; otherwise the item just
  // opened could appear locked in its own path.
  if (path && path->definition) model.itemDiscovery().SetItemSeen(*path->definition, level);
  showPath(item);
}

void ItemDetailsPopup::showPath(const GameEntityDefinition& item) {
  const MergePath* path = pathOf(item);
  setActive(m_pathItemParent, path != nullptr);
  if (!path) return;
  const std::vector<bool> seen = GetSeenValuesForPathOfItem(item);
  for (size_t level = 0; level < seen.size(); ++level) {
    const GameEntityDefinition* other = path->GetDefinitionAtLevel(int32_t(level));
    ItemDetailImage* cell = other ? addCell(m_pathItemParent) : nullptr;
    if (!cell) continue;
    // Locked is tested first, so it wins even over the current item. Something a customer wants is
    // shown although the player has not seen it yet.
    const State state = !seen[level] && !isWanted(*other) ? State::Locked
                        : other == &item                  ? State::Current
                                                          : State::Unlocked;
    // Each cell but the last gets an arrow to the one after it: a path of 5 levels has arrows at 0
    // to 3.
    cell->Initialize(*other, state, level + 1 < seen.size());
  }
}

// Fills one section and returns everything the generator makes, whether or not the section is
// shown. With a null generator the section is hidden and the result is empty.
ItemDetailsPopup::Items ItemDetailsPopup::showOutputs(const GameEntityDefinition* generator,
                                                      const Items& known,
                                                      const Weak<SceneObject>& wrapper,
                                                      const Weak<SceneObject>& parent) {
  const auto made = itemsMadeBy(generator);
  const auto* shared =
      generator ? generator->GetComponentDefinition<GeneratorGlobalSpawnList::Definition>() : nullptr;
  const bool isOpen = shared && shared->m_ignoreItemDiscovery;
  // One new item is enough to show the whole section. If this level gives A and B, a next level
  // with A and B stays hidden, while one with A, B and C shows all three. The first call passes an
  // empty set, so anything made counts.
  const bool isNews = std::ranges::any_of(made, [&](const auto* item) { return !known.contains(item); });
  if (wrapper) wrapper->setActive(isNews);
  for (const SpawnDefinitionItem* group : groupsMadeBy(generator)) {
    ItemDetailImage* cell = isNews ? addCell(parent) : nullptr;
    // addCell fails for want of a parent or a template, which would be the same for the remaining
    // groups.
    if (!cell) break;
    // One unknown item locks the whole group, unless the generator's list ignores discovery.
    const bool isFound =
        isOpen || std::ranges::all_of(ItemsOf(*group), [](const auto* item) { return isKnown(*item); });
    cell->Initialize(*group, isFound ? State::Unlocked : State::Locked, false);
  }
  return Items(made.begin(), made.end());
}

ItemDetailImage* ItemDetailsPopup::addCell(const Weak<SceneObject>& parent) {
  if (!parent || !m_itemImageTemplate) return nullptr;
  ItemDetailImage* cell = m_itemImageTemplate.instantiate(*parent);
  // Kept so that clear() can destroy the cell later; one that is not listed here would stay under
  // its parent.
  m_itemImages.push_back(&cell->object());
  return cell;
}

void ItemDetailsPopup::clear() {
  for (SceneObject* cell : m_itemImages) cell->destroy();
  // The pointers are worthless once the cells are destroyed. Setup and closing both call clear(),
  // so the list must be empty before the next call.
  m_itemImages.clear();
}

void ItemDetailsPopup::DoCompleteClose() {
  clear();
  DefaultSoundsPopupBase::DoCompleteClose();
}

}  // namespace mirrowen
