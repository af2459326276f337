#pragma once

#include "board/entities/LockableEntity.h"
#include "engine/entities/EntityContext.h"

namespace mirrowen {

// A node in the tree of a player's move. The root stands for the whole move: a drop, a tap, an order served,
// something that the board does by itself. Each node below it carries one or more actions that say what
// happened (MoveActions.h); the rules of the board react to them, and the view plays a sequence for each node
// and locks it until that is over.
class PlayerMoveEntity : public LockableEntityWith<struct IdComponent,
                                                   LockedComponent,
                                                   struct TriggerComponent,
                                                   struct RootComponent,
                                                   struct ParentComponent,
                                                   struct ActionsComponent,
                                                   struct PrimaryComponent,
                                                   struct CompletedComponent,
                                                   struct TargetComponent,
                                                   struct PlaceholdersComponent,
                                                   struct SequenceOwnerComponent,
                                                   struct CompositeCheckAction,
                                                   struct ConsumeTargets,
                                                   struct CloneBoosterQueryComponent,
                                                   struct SplitBoosterQueryComponent,
                                                   struct InstantTimeSkipGeneratorQueryComponent,

                                                   struct AttemptBuybackBoardItemAction,
                                                   struct BoardJumpAction,
                                                   struct BoardRewardAction,
                                                   struct BoardStuckAction,
                                                   struct BonusItemExpiryAction,
                                                   struct BonusItemGenerateAction,
                                                   struct BonusItemUnlockAction,
                                                   struct BoosterAttemptAction,
                                                   struct BoosterCloneAction,
                                                   struct BoosterInstantTimeSkipAction,
                                                   struct BoosterSplitAction,
                                                   struct BoosterTriggerAction,
                                                   struct BuybackBoardItemAction,
                                                   struct ChestStartOpeningAction,
                                                   struct CollectionAction,
                                                   struct CollectionAttemptAction,
                                                   struct CombineAction,
                                                   struct ConsumeAction,
                                                   struct ConsumeTriggerAction,
                                                   struct DragDropAction,
                                                   struct DropdownItemAction,
                                                   struct ExtraCoinGenerateAction,
                                                   struct GenerateAction,
                                                   struct GeneratorInventoryFillAction,
                                                   struct GeneratorTemporaryKillAction,
                                                   struct GeneratorToItemQueueAction,
                                                   struct GeneratorTriggerAction,
                                                   struct GrowAction,
                                                   struct LevelStartSwipeAction,
                                                   struct LevelUpAction,
                                                   struct MatchAction,
                                                   struct MatchBlastAction,
                                                   struct MatchChainStartAction,
                                                   struct MatchLeftoverAction,
                                                   struct OrderTimedOutAction,
                                                   struct OrderTimedOutAttemptAction,
                                                   struct PlaceQueuedItemOntoBoardAction,
                                                   struct PowerupExecuteEffectAction,
                                                   struct QueuedItemPlaceAttemptAction,
                                                   struct RecipeAction,
                                                   struct RemoveBoardItemAction,
                                                   struct RetireBoardItemAction,
                                                   struct SellBoardItemAction,
                                                   struct SpawnAdjacentAction,
                                                   struct SpawnRewardMovesAction,
                                                   struct StoryCustomerCollectionSequenceAction,
                                                   struct SwapAction,
                                                   struct TapAction,
                                                   struct TimerSkipAction,
                                                   struct WonGameCelebrationAction> {};

using PlayerMoveMatcher = Matcher<PlayerMoveEntity>;

}  // namespace mirrowen
