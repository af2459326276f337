/*
 * Puts together the name and the text that a player reads about an item. TextOf collects pointers
 * to localised strings in the order in which they are read: the state of a chest, merging, the
 * item's own description, then recipe and booster hints. Only after that are they translated and
 * joined, so a string that turns out empty leaves no gap. An item in a bubble skips all this and
 * gets the one text of the bubble settings.
 */
#include "board/hud/ItemDescription.h"

#include <vector>

#include "board/entities/GameComponents.h"
#include "board/entities/GameEntity.h"
#include "board/hud/ItemActions.h"
#include "board/managers/IBoardManager.h"
#include "board/rules/MergeUtils.h"
#include "content/CMSService.h"
#include "content/data/gameplay/BoardBehaviourComponents.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/BonusItemSettings.h"
#include "content/data/gameplay/BoosterDefinitions.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/gameplay/GameplaySettings.h"
#include "content/data/gameplay/GeneratorComponents.h"
#include "content/data/gameplay/TriggerAndActivationComponents.h"
#include "foundation/Injection.h"
#include "foundation/MoravelStringUtil.h"
#include "ui/localisation/Loc.h"

namespace mirrowen {

std::string ItemDescription::NameOf(const GameEntityDefinition& item) {
  const std::string name = Loc::Translate(item.m_name);
  // A missing translation shows up on screen together with the id, so it can be traced to its
  // definition.
  return MoravelStringUtil::IsBlank(name) ? "MISSING TITLE " + item.m_Id : name;
}

// Null where the item says nothing about merging.
static const LocString* mergeText(const GameEntity& item, const GenericGameplaySettings& settings) {
  const auto* tally = item.find<GeneratorTallyComponent>();
  // A locked chest counts as opened once it has given out at least one item; from then on merging
  // is not mentioned.
  const bool isOpenedChest = item.has<TimerLockComponent>() && tally && tally->totalSpawnedCount > 0;
  const auto* level = item.find<MergeLevelComponent>();
  if (isOpenedChest || !level) return nullptr;
  return level->IsMaxLevel() ? &settings.m_itemIsMaxLevelDescription
                             : &settings.m_mergeToReachNextLevelDescription;
}

static bool isSplitBooster(const GameEntity& item) {
  const auto* type = item.find<BoosterTypeComponent>();
  // The cast gives null for any other kind of booster, and also for a missing config, so both
  // count as no split booster.
  return type && item.has<ActivationLimitComponent>() &&
         dynamic_cast<const BoosterSplitDefinition*>(type->config());
}

static int32_t usesLeft(const GameEntity& item) {
  const auto* limit = item.find<ActivationLimitComponent>();
  const auto* used = item.find<ActivationCountComponent>();
  // With 3 activations allowed and 1 used this gives 2. Without a limit it is 0.
  return limit ? limit->maxActivations() - (used ? used->count : 0) : 0;
}

std::string ItemDescription::TextOf(const GameEntity& item) {
  const GameEntityDefinition* definition = item.definition();
  const GenericGameplaySettings* settings = CMS::gameplay()->m_gameplaySettings.get();
  if (!definition || !settings) return {};
  if (MergeUtils::IsItemInBubble(item)) {
    const BonusItemSettings* bubbles = Injection::Need<IBoardManager>().bubbleSettings();
    return bubbles ? Loc::Translate(bubbles->m_description) : std::string();
  }

  std::vector<const LocString*> texts;
  if (const auto* lock = item.find<TimerLockComponent>()) {
    if (item.has<GeneratorInventoryComponent>()) {
      texts.push_back(&lock->unlockedDescription());
    } else if (ItemActions::IsOpeningChest()) {
      // Any chest being opened on the board is enough, so a closed chest shows this text too while
      // another one is opening.
      texts.push_back(&lock->unlockingDescription());
    }
  }
  // Must be taken before the merge text is added. It stands for the chest texts alone, and only
  // those push out the item's own description.
  const bool hasState = !texts.empty();
  const LocString* merge = mergeText(item, *settings);
  // Some items have the merge text as their own description; comparing the keys keeps it from
  // appearing twice.
  const bool isRepeated = merge && merge->GetKeyText() == definition->m_description.GetKeyText();
  if (merge) texts.push_back(merge);
  if (definition->m_description.hasReference() && !hasState && !isRepeated) {
    texts.push_back(&definition->m_description);
  }
  if (item.has<RecipeComponent>()) texts.push_back(&settings->m_recipeComponentDescription);
  if (isSplitBooster(item)) texts.push_back(&settings->m_activationLimitBoosterDescription);

  std::string joined;
  for (const LocString* text : texts) {
    const std::string translated = text->hasReference() ? Loc::Translate(*text) : std::string();
    if (translated.empty()) continue;
    // Japanese has no spaces between sentences, so its lines would end anywhere in them.
    if (!joined.empty()) joined += joined.ends_with("。") ? "\n" : " ";
    joined += translated;
  }
  // Done on the joined text, so the placeholder works in whichever part contains it.
  MoravelStringUtil::ReplaceAll(joined, "{COUNT}", std::to_string(usesLeft(item)));
  return joined;
}

}  // namespace mirrowen
