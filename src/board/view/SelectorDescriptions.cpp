/*
 * Gives the texts that say what a selector picks; nothing here does the picking. Selectors that
 * work on another one put that one's text before their own, and the rest look theirs up by
 * m_selection in a list made by DESCRIBE. The order of each list therefore has to follow the
 * values of m_selection.
 */
#include "board/view/SequenceSelectors.h"

namespace mirrowen {

// Takes no source, so it can be the start of a chain, with its text on the first line.
std::string HitNodesSelector::GetSelectorDescription() const {
  return "Selects all nodes that are provided by actions defined as \"Hitting\" other objects.";
}

// The source builds its own text in the same way, so a chain reads from its start to its end, one
// step under the other. A NodeItemsSelector over a HitNodesSelector gives the text on hitting
// nodes, a line break, and then "Selects the entities on these nodes." Without a source only the
// own text is left. A chain must not lead back to itself, or the calls would not end.
static std::string after(const Weak<AbstractSequenceSelector>& source, const std::string& text) {
  return source ? source->GetSelectorDescription() + "\n" + text : text;
}

std::string NodeDistanceDivideSelector::GetSelectorDescription() const {
  return after(m_sourceSelector, "Results divided by the distance to the closest source nodes.");
}

// "These nodes" are those of the line before, so the text needs its source to make sense.
std::string NodeItemsSelector::GetSelectorDescription() const {
  return after(m_sourceSelector, "Selects the entities on these nodes.");
}

// A text for each thing that it can be asked for.
#define DESCRIBE(Class, ...)                                                         \
  std::string Class::GetSelectorDescription() const {                                \
    static constexpr const char* texts[] = {__VA_ARGS__};                            \
    return size_t(m_selection) < std::size(texts) ? texts[size_t(m_selection)] : ""; \
  }

// Shared by several lists below, so a change of wording shows in all of them. They have to be
// constexpr because the array inside DESCRIBE is, and it takes these pointers as its values.
static constexpr const char* spawning = "Select the generator entities (source) that spawned objects.";
static constexpr const char* spawned =
    "Entities that were generated from the source.\nThe target entity set is the Source of the generation.";
// Second in the lists of the expiry and the retire selector, whose first texts are their own.
static constexpr const char* created =
    "Entities that were created.\nThe target entity set is the Source of the generation.";
// Stands third wherever it is used, so 2 means everything involved for all of those selectors.
static constexpr const char* involved =
    "All entities involved in the action, this includes the source, generated and replced items.";

// The place in the list is the value: here 0 is the item dropped on to and 3 the one created. From
// 4 on the result is an empty string, not a read past the array. A new value in the middle needs
// its text at the same place, or all later texts shift. Neighbouring literals without a comma join
// into one text, as the long ones further down do, so a comma lost between two texts shifts the
// rest as well.
DESCRIBE(MatchActionEntitySelector,
         "When dropping a match target, this is the item you're dropping on to",
         "When merging this is the item you're dragging.",
         "When merging, these are all the items involved in the merge, dragged and on board.",
         "Select the item that has been created during the merge")
DESCRIBE(SwapActionEntitySelector,
         "The entity that is being dragged and dropped for the swap",
         "The entity you are targeting to swap with",
         "All entities being involved in the swap")
DESCRIBE(GeneratorActionSelector, spawning, spawned, involved)
DESCRIBE(BonusItemGenerateActionSelector, spawning, spawned, involved)
DESCRIBE(ExtraCoinGenerateActionSelector, spawning, spawned, involved)
DESCRIBE(BonusItemExpiryActionSelector, "Select the entities that are getting replaced", created, involved)
DESCRIBE(BonusItemUnlockActionSelector, spawning, spawned, involved)
DESCRIBE(BoosterCloneSelector, "no desc", "no desc", "no desc")
DESCRIBE(BoosterSplitSelector, "no desc", "no desc", "no desc")
DESCRIBE(BoosterInstantTimeSkipSelector, "no desc", "no desc")
DESCRIBE(CollectionSelector, "Selects all of the collected items")
DESCRIBE(StoryCustomerCollectionSelector,
         "Selects all of the collected items",
         "Selects all of the retired items (items that are getting removed)",
         "Selects all of the created items (items that are replacing the retired items)")
DESCRIBE(ConsumeSelector, "Selects all of the consumed items", "Selects the entity consuming others")
DESCRIBE(GeneratorKillActionSelector,
         "Selects the generator that was killed",
         "Selects the entity that was created")
DESCRIBE(PlaceQueueItemOntoBoardActionSelector, "Selects the queued items")
DESCRIBE(RemoveBoardItemActionSelector,
         "Selects the entities that have been removed",
         "Selects the adjacent items to the items that have been removed")
DESCRIBE(RetireBoardItemActionSelector, "Select the entities that are getting retired", created, involved)
DESCRIBE(TimerSkipActionSelector, "Selects the entity that was skipped")
DESCRIBE(
    CombineActionEntitySelector,
    "Selects the Combined items. This might include the target entity if it's part of the combination.",
    "Selects the Combined items and make sure that the target is excluded.",
    "Selects the Combine Target entity. If the combination spawns a result, this will be the spawn result.",
    "Selects the Combined items and make sure that all entities on the target tile are excluded. Can be "
    "useful if the combination spawns a new target.",
    "Selects the combine item on the target item tile.")
DESCRIBE(
    DropdownActionSelector,
    "On a Dropdown Hit action, select the source dropdown.",
    "On a Dropdown Swap action, select the source dropdown.\nTarget is set to the Swap Target entity.",
    "On a Dropdown Swap aciton, select the target entity we're swapping with.\nTarget is set to the Swap "
    "Source entity.")
DESCRIBE(ActionItemsSelector,
         "Selects the entities that were there before the action",
         "Selects the entities that the action has created",
         "Selects all entities of the action")

#undef DESCRIBE

}  // namespace mirrowen
