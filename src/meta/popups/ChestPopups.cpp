/*
 * Fills two popups that tell what a chest holds: one lists its drops with counts or chances, the
 * other the items to choose from. Each static ShowPopup goes through showChest, which has the
 * popup controller open the template and then runs Setup with the chest's definition. Setup clears
 * the old cells before it makes new ones from a template, so it can run again on the same popup.
 * IsChest and IsChoiceChest tell callers which popup suits an item.
 */
#include "meta/popups/ChestPopups.h"

#include <algorithm>
#include <cmath>

#include "board/hud/ItemDescription.h"
#include "board/items/GameMergeModel.h"
#include "board/items/MergePath.h"
#include "content/CMSService.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/EconomyAndRewardComponents.h"
#include "content/data/gameplay/GeneratorComponents.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/gameplay/SpawnDefinitions.h"
#include "content/data/rewards/RewardItems.h"
#include "content/data/store/MonetisationDatabase.h"
#include "content/data/store/StoreSettings.h"
#include "engine/canvas/Label.h"
#include "foundation/Injection.h"
#include "meta/hud/RewardImageDisplay.h"
#include "ui/framework/OstrelUIController.h"
#include "ui/localisation/Loc.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

SCREEN_TYPE(ItemDropRatePopupItem, Component, (m_item, m_dropRateLabel))
SCREEN_TYPE(ItemDropRatePopup,
            DefaultSoundsPopupBase,
            (m_itemName,
             m_itemLevel,
             m_numberOfItemsDroppedLabel,
             m_currentItemImage,
             m_chanceToProduceText,
             m_generatorItemParent,
             m_itemImageTemplate))
SCREEN_TYPE(ChoiceChestDetailsPopup,
            DefaultSoundsPopupBase,
            (m_itemName, m_currentItemImage, m_container, m_itemImageTemplate))

template <class Popup>
static void showChest(const Ref<VeskAssetReferenceWrapper>& look, const GameEntityDefinition& chest) {
  Injection::Need<MoravelUIPopupController>().ShowPopup<Popup>(
      assetGuid(look),
      [shown = Ref(&chest)](Popup& popup) { popup.Setup(*shown); },
      &Injection::Need<OstrelUIController>().LayerOfDetails());
}

static void clearCells(const SceneObject& list) {
  // Goes through a copy, since destroying a cell may change the list of children.
  for (const auto& cell : std::vector(list.children())) cell->destroy();
}

void ItemDropRatePopupItem::SetSpawnNumber(int64_t number) {
  m_dropRateLabel->m_text = "x" + std::to_string(number);
}

// With one decimal where there is one: "12.5%", "25%".
void ItemDropRatePopupItem::SetDropRateLabel(double rate) {
  // Counts tenths of a percent: 0.3333 gives 333 and so "33.3%", and 0.0004 gives 0 and so "0%".
  // Each cell is rounded by itself, so three equal chances add up to 99.9%.
  const int64_t tenths = std::llround(rate * 1000);
  const std::string decimal = tenths % 10 > 0 ? "." + std::to_string(tenths % 10) : "";
  m_dropRateLabel->m_text = std::to_string(tenths / 10) + decimal + "%";
}

bool ItemDropRatePopup::IsChest(const GameEntityDefinition& item) {
  // Generators that are also store products don't count as chests here.
  return item.HasComponentDefinition<GeneratorTemporary::Definition>() &&
         !item.HasComponentDefinition<StoreProductComponent::Definition>();
}

void ItemDropRatePopup::ShowPopup(const GameEntityDefinition& chest) {
  showChest<ItemDropRatePopup>(CMS::monetisation()->m_bankSettings->m_bankChestDropRateInfoPopupTemplate,
                               chest);
}

void ItemDropRatePopup::Setup(const GameEntityDefinition& chest) {
  m_itemName->m_text = ItemDescription::NameOf(chest);
  m_currentItemImage->SetGameEntity(chest);
  const MergePath* path = Injection::Need<GameMergeModel>().GetPath(chest);
  // Levels count from zero in the path and from one for the player. An item without a path is
  // shown as level 1.
  m_itemLevel->m_text = Loc::TranslateLevelText("ui-level", path ? path->GetLevelNumber(chest) + 1 : 1);
  const auto* temporary = chest.GetComponentDefinition<GeneratorTemporary::Definition>();
  // -1 stands for no limit. The sum of weights is never negative, so it can't match and chances
  // are shown instead of counts.
  const int32_t limit = temporary ? temporary->m_limit : -1;
  m_numberOfItemsDroppedLabel->m_text = std::to_string(std::max(limit, 0));
  SetupGeneratorInfo(chest, limit);
}

// Where it holds exactly what its list counts, nothing is left to chance.
void ItemDropRatePopup::SetupGeneratorInfo(const GameEntityDefinition& chest, int32_t limit) {
  clearCells(*m_generatorItemParent);
  const SpawnDefinition* list = GetSpawnDefinition(chest);
  std::vector<std::pair<const GameEntityDefinition*, int64_t>> items;
  int64_t sum = 0;
  for (const Ref<SpawnDefinitionItem>& group :
       list ? list->m_items : std::vector<Ref<SpawnDefinitionItem>>()) {
    for (const Ref<LevelLayoutItem>& place : group ? group->m_items : std::vector<Ref<LevelLayoutItem>>()) {
      const GameEntityDefinition* item = place ? place->GetGameEntityDefinition() : nullptr;
      // Each place in a group gets the group's full weight, which isn't shared out. A group of
      // weight 2 with places for A and B gives 2 to each and a sum of 4. With a limit of 4 the
      // cells say "x2", with a limit of 3 they say "50%".
      const int32_t weight = std::max(group->m_weight, 0);
      // Left out of the sum too, or the chances of the others would come out too low.
      if (!item) continue;
      const auto known =
          std::ranges::find(items, item, &std::pair<const GameEntityDefinition*, int64_t>::first);
      if (known == items.end()) {
        items.emplace_back(item, weight);
      } else {
        // An item found in several places gets one cell with the weights added, where it was first
        // met.
        known->second += weight;
      }
      sum += weight;
    }
  }
  // The words about chances go with percentages only, so this test has to match the one for the
  // cells below.
  m_chanceToProduceText->setActive(sum != limit);
  for (const auto& [item, weight] : items) {
    auto* cell = m_itemImageTemplate.instantiate(*m_generatorItemParent);
    cell->m_item->SetGameEntity(*item);
    // With a sum of 0 and another limit, the check before the division makes the cell say "0%".
    sum == limit ? cell->SetSpawnNumber(weight)
                 : cell->SetDropRateLabel(sum > 0 ? double(weight) / double(sum) : 0);
  }
}

bool ChoiceChestDetailsPopup::IsChoiceChest(const GameEntityDefinition& item) {
  return item.HasComponentDefinition<ChoiceChestComponent::Definition>();
}

void ChoiceChestDetailsPopup::ShowPopup(const GameEntityDefinition& chest) {
  showChest<ChoiceChestDetailsPopup>(
      CMS::monetisation()->m_bankSettings->m_bankChoiceChestDetailsPopupTemplate, chest);
}

void ChoiceChestDetailsPopup::Setup(const GameEntityDefinition& chest) {
  m_itemName->m_text = ItemDescription::NameOf(chest);
  m_currentItemImage->SetGameEntity(chest);
  clearCells(*m_container);
  const auto* choices = chest.GetComponentDefinition<ChoiceChestComponent::Definition>();
  // The component isn't checked for, so Setup must get only chests for which IsChoiceChest is
  // true.
  for (const Ref<RewardItemGameEntity>& choice : choices->m_itemChoices) {
    // Only the first item of a choice is shown. Choices that are empty or lead to no definition
    // get no cell.
    const GameEntityDefinition* item = choice && !choice->m_items.empty() && choice->m_items[0]
                                           ? choice->m_items[0]->GetGameEntityDefinition()
                                           : nullptr;
    if (item) m_itemImageTemplate.instantiate(*m_container)->SetGameEntity(*item);
  }
}

}  // namespace mirrowen
