/*
 * Shows the odds of a pack: what it holds for certain, and how likely each source is for the rest.
 * Setup sorts the drops of the pack: one with a single source becomes an element with a quantity,
 * any other a section with one element per source and its share of the weight. Both kinds of
 * element end in show(), which goes by the source's type to present a card, stars or an album. The
 * figures come from content; CollectionManager is only asked about the promise of a new card.
 */
#include "meta/collection/PackDropRates.h"

#include <algorithm>
#include <cmath>

#include "content/data/collection/CollectionFeatureConfig.h"
#include "content/data/collection/PackDefinitions.h"
#include "content/data/rewards/CollectionRewards.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/Panel.h"
#include "foundation/Injection.h"
#include "meta/collection/CollectionCardUIElement.h"
#include "meta/collection/CollectionManager.h"
#include "meta/hud/RewardImageDisplay.h"
#include "ui/framework/OstrelUIController.h"
#include "ui/popups/MoravelUIPopupController.h"
#include "ui/popups/WebPages.h"
#include "ui/widgets/AssetImage.h"

namespace mirrowen {

SCREEN_TYPE(CollectionPackDropRateElement,
            Component,
            (m_stamp, m_certain, m_field, m_stars, m_room, m_card, m_text))
SCREEN_TYPE(CollectionPackDropRateSection, Component, (m_dropRateDetailParent, m_sectionCardCount))
SCREEN_TYPE(CollectionPackDropRatePopup,
            DefaultSoundsPopupBase,
            (m_pack,
             m_stars,
             m_count,
             m_certain,
             m_certainElements,
             m_chances,
             m_sections,
             m_new,
             m_section,
             m_element),
            (OnInfoButton))

// With two decimals at most: "33.33%", "12.5%", "25%".
static std::string asPercent(double chance) {
  // Counted in whole hundredths of a percent: 1/3 gives 3333, split into 33 and 33, and 0.0505
  // gives 505, split into 5 and 5, which is written "5.05%". Rounded shares need not add up to
  // 100%.
  const auto hundredths = int64_t(std::lround(chance * 10'000));
  std::string text = std::to_string(hundredths / 100);
  if (const int64_t rest = hundredths % 100; rest > 0) {
    text += '.' + std::to_string(rest / 10);
    if (rest % 10 > 0) text += std::to_string(rest % 10);
  }
  return text + '%';
}

void CollectionPackDropRateElement::SetupForChance(const AbstractPoolSource& source, double chance) {
  m_certain->setActive(false);
  m_text->m_text = asPercent(chance);
  show(source);
}

void CollectionPackDropRateElement::SetupForQuantity(const AbstractPoolSource& source, int32_t count) {
  m_certain->setActive(true);
  m_text->m_text = "x" + std::to_string(count);
  show(source);
}

void CollectionPackDropRateElement::showRarity(const RarityDefinition* rarity) {
  m_stars->SetupCardDefinitionStars(rarity);
  m_field->m_style = CollectionRarityStarUI::StampStyle(rarity);
}

void CollectionPackDropRateElement::show(const AbstractPoolSource& source) {
  const auto* single = dynamic_cast<const CardPoolSource*>(&source);
  const CardDefinition* card = single ? single->m_card.value() : nullptr;
  m_card->object().setActive(card);
  m_stamp->setActive(!card);
  m_stars->object().setActive(!card);
  m_room->object().setActive(false);
  if (card) return m_card->SetCard(*card);
  if (const auto* all = dynamic_cast<const RarityPoolSource*>(&source))
    return showRarity(all->m_rarity.value());
  const auto* whole = dynamic_cast<const RoomPoolSource*>(&source);
  if (!whole || !whole->m_room.value()) return;
  m_room->object().setActive(true);
  m_room->Show(assetGuid(whole->m_room.value()->m_roomIconCard));
  // Stars only where all of its cards have the same.
  const auto& weights = whole->m_roomRarityWeights;
  // Null entries and those without weight don't count. Weights of 0, 5 and 0 leave one rarity,
  // whose stars are shown; with 3, 5 and 0 there are two, and showRarity gets null.
  const auto counts = [](const Ref<RoomRarityWeight>& weight) { return weight && weight->m_weight != 0; };
  const bool isOne = std::ranges::count_if(weights, counts) == 1;
  showRarity(isOne ? (*std::ranges::find_if(weights, counts))->m_rarity.value() : nullptr);
}

void CollectionPackDropRatePopup::ShowPopup(const PackDefinition& pack) {
  // The pack is captured by reference, so it has to live until the popup has run Setup.
  Injection::Need<MoravelUIPopupController>().ShowPopup<CollectionPackDropRatePopup>(
      assetGuid(CollectionManager::config()->m_collectionPackInfoPopup),
      [&pack](CollectionPackDropRatePopup& popup) { popup.Setup(pack); },
      &Injection::Need<OstrelUIController>().LayerOfDetails());
}

void CollectionPackDropRatePopup::Setup(const PackDefinition& pack) {
  RewardItemCollectionPack reward;
  reward.m_pack.setValue(const_cast<PackDefinition*>(&pack));
  m_pack->SetReward(reward);
  m_stars->SetupCardDefinitionStars(pack.m_uiRarity.value());
  m_count->m_text = std::to_string(pack.GetTotalCardCount());
  // The children are copied before the loop, since destroying one may change the list being
  // walked.
  for (const auto& list : {m_certainElements, m_sections}) {
    for (const auto& old : std::vector(list->children())) old->destroy();
  }
  bool isAnyCertain = false, isAnyChance = false;
  for (const Ref<CardDropDefinition>& drop : pack.m_packContents) {
    if (!drop) continue;
    // Certain is the source, not the card: one rarity with 3 cards reads "x3". The size of the
    // pool decides, so of two sources with one null, the other still goes into a section.
    if (drop->m_cardPool.size() == 1 && drop->m_cardPool[0]) {
      m_element.instantiate(*m_certainElements)
          ->SetupForQuantity(*drop->m_cardPool[0], drop->m_numberOfCards);
      isAnyCertain = true;
      continue;
    }
    auto* section = m_section.instantiate(*m_sections);
    section->m_sectionCardCount->m_text = std::to_string(drop->m_numberOfCards);
    // The chance is that of a single card, not of the whole drop: weights 1 and 3 give 25% and
    // 75%, however many cards the section has. A total of zero shows 0% instead of dividing by it.
    const auto total = double(drop->GetInternalTotalWeight());
    for (const Ref<AbstractPoolSource>& source : drop->m_cardPool) {
      if (source)
        m_element.instantiate(*section->m_dropRateDetailParent)
            ->SetupForChance(*source, total > 0 ? double(source->weight()) / total : 0);
    }
    isAnyChance = true;
  }
  m_certain->setActive(isAnyCertain);
  m_chances->setActive(isAnyChance);
  const auto& collection = Injection::Need<CollectionManager>();
  // A pack may promise a new card while none is left to find; then the note stays hidden.
  m_new->setActive(collection.PromisesNewCard(pack) && collection.CanFindNewCard());
}

void CollectionPackDropRatePopup::OnInfoButton() { WebPages::openHelp("345", "packs"); }

}  // namespace mirrowen
