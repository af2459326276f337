#include "meta/tutorials/TutorialTriggers.h"

#include <algorithm>
#include <cmath>

#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/grid/GameGridGraph.h"
#include "board/grid/GameMatcherCache.h"
#include "board/grid/IGridHandler.h"
#include "board/hud/CallACustomerDeeplink.h"
#include "board/hud/CoreDeeplinkController.h"
#include "board/hud/CoreDeeplinkTaskItem.h"
#include "board/hud/MergerUIGoalsController.h"
#include "board/managers/BoardAssetManager.h"
#include "board/managers/IBoardManager.h"
#include "board/orders/AbstractOrdersManager.h"
#include "board/screen/GameplayScreenController.h"
#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/BoardScenery.h"
#include "content/data/orders/CustomerOrderDefinition.h"
#include "content/data/tutorials/TutorialDefinitions.h"
#include "content/data/tutorials/TutorialTriggers.h"
#include "economy/CurrencyManager.h"
#include "engine/Unicode.h"
#include "foundation/Injection.h"
#include "meta/IProgressionManager.h"
#include "meta/ITutorialManager.h"
#include "meta/collection/CardLessons.h"
#include "meta/hud/MetaEntrypointController.h"
#include "meta/hud/MetaHudController.h"
#include "meta/rewards/MergerUIRewardController.h"
#include "meta/tutorials/TutorialTriggerKinds.h"
#include "state/conditions/ConditionComparisonUtil.h"
#include "state/progression/ProgressionNode.h"
#include "ui/framework/OstrelUIController.h"
#include "ui/framework/UIContext.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

const IGridHandler* TutorialTriggers::OpenBoard(const BoardDefinition* wanted) {
  const auto& handler = Injection::Need<IGridHandler>();
  const auto* board = handler.isReady() ? handler.boardManager() : nullptr;
  return board && (!wanted || board->definition() == wanted) ? &handler : nullptr;
}

// Items in the middle of a move don't count, and moves that go on hold everything up.
static bool hasLockedItems() {
  return Injection::Need<Contexts>()
             .game()
             .GetGroup(GameMatcher().AllOf<LockedComponent>().NoneOf<DeadComponent>())
             .count() > 0;
}

static int32_t freeCells(const IGridHandler& handler) {
  return int32_t(handler.gridGraph()->emptyNodes().count());
}

bool TutorialTriggers::IsBoardFull(const BoardDefinition* wanted) {
  const IGridHandler* handler = OpenBoard(wanted);
  return handler && freeCells(*handler) == 0;
}

bool TutorialTriggers::IsCalm() {
  const auto* rewards = Injection::Get<MergerUIRewardController>();
  if (rewards && rewards->IsPlaying()) return false;
  auto* contexts = Injection::Get<Contexts>();
  return !contexts || (contexts->playerMove().count() == 0 && contexts->input().count() == 0);
}

static bool isOnBoard(const GameGrid& grid, const GameEntityDefinition* definition, bool ignoreBlocked) {
  return std::ranges::any_of(grid.GetNodes(), [&](const GameGridNode* node) {
    if (!ignoreBlocked) {
      const GameEntity* item = GameMatcherCache::SelectableFilter().First(*node);
      return item && item->definition() == definition;
    }
    return std::ranges::any_of(node->GetEntities(),
                               [&](const GameEntity* item) { return item->definition() == definition; });
  });
}

static bool isOpen(const PopupOpenTriggerDefinition& wanted) {
  const auto* popups = Injection::Get<MoravelUIPopupController>();
  if (!popups || wanted.m_popupName.empty()) return false;
  const auto isWanted = [&](const Ref<PopupInstance>& popup) {
    return popup && popup->State() == PopupInstanceState::Instanced &&
           engine::lowerCase(popup->instance()->object().name).find(engine::lowerCase(wanted.m_popupName)) !=
               std::string::npos;
  };
  return wanted.m_popupMustBeOnTop ? isWanted(popups->GetTopActivePopup())
                                   : std::ranges::any_of(popups->GetActivePopups(), isWanted);
}

bool TutorialTriggers::IsAvailable(const TutorialTriggerDefinition& trigger) {
  if (const auto* open = dynamic_cast<const BoardOpenTriggerDefinition*>(&trigger)) {
    return (OpenBoard(open->m_boardDefinition.value()) != nullptr) != open->m_negate;
  }
  if (const auto* items = dynamic_cast<const BoardItemTutorialTriggerDefinition*>(&trigger)) {
    const IGridHandler* handler = OpenBoard();
    return handler && !hasLockedItems() && freeCells(*handler) >= items->m_requiredBoardSpaces &&
           std::ranges::all_of(items->m_targets, [&](const auto& target) {
             return isOnBoard(*handler->grid(), target.value(), items->m_ignoreBlockedStatus);
           });
  }
  if (const auto* full = dynamic_cast<const BoardFullTriggerDefinition*>(&trigger)) {
    const ProgressionNode* level = Injection::Need<IProgressionManager>().currentPlayerLevel();
    return level && int32_t(level->index) >= full->m_playerLevel && IsBoardFull(full->m_boardDef.value()) &&
           !hasLockedItems();
  }
  if (const auto* ready = dynamic_cast<const CustomerOrderReadyTutorialTriggerDefinition*>(&trigger)) {
    const MergerUIGoalsController* customers = OpenBoard(ready->m_boardDef.value()) ? Customers() : nullptr;
    return customers && customers->GetFirstReadyCustomer();
  }
  if (const auto* deeplink = dynamic_cast<const DeeplinkTutorialTriggerDefinition*>(&trigger)) {
    const MergerUIGoalsController* customers = OpenBoard() ? Customers() : nullptr;
    const CoreDeeplinkController* shortcuts = customers ? customers->deeplinkController() : nullptr;
    return shortcuts && (deeplink->m_type == DeeplinkTriggerType::TaskReady
                             ? shortcuts->IsDeepLinkItemShown<CoreDeeplinkTaskItem>()
                             : shortcuts->IsDeepLinkItemShown<CallACustomerDeeplink>());
  }
  if (const auto* balance = dynamic_cast<const CurrencyTutorialTriggerDefinition*>(&trigger)) {
    const CurrencyStat* currency = Injection::Need<CurrencyManager>().GetCurrency(balance->m_currency);
    if (!currency) return false;
    // What recharges has parts of one.
    const float apart = std::abs(currency->GetValue() - balance->m_value);
    if (balance->m_logic == ConditionComparison::Equals) return apart < 1;
    if (balance->m_logic == ConditionComparison::NotEquals) return apart > 1;
    return ConditionComparisonUtil::ResolveDouble(balance->m_logic, balance->m_value, currency->GetValue());
  }
  if (const auto* entryPoint = dynamic_cast<const EntrypointTutorialTriggerDefinition*>(&trigger)) {
    return FindEntryPoint(entryPoint->m_referenceObject.value());
  }
  if (const auto* popup = dynamic_cast<const PopupOpenTriggerDefinition*>(&trigger)) return isOpen(*popup);
  if (const auto* lesson = dynamic_cast<const TutorialIsCompletedTriggerDefinition*>(&trigger)) {
    const VeskTableItem* learnt = lesson->m_referenceObject.value();
    return learnt && Injection::Need<ITutorialManager>().IsTutorialCompleted(CmsId(*learnt));
  }
  if (dynamic_cast<const CollectionSameCardTwiceTriggerDefinition*>(&trigger))
    return CardLessons::CanShowSameCardTwice();
  return AskBoardTrigger(trigger) || AskTownTrigger(trigger);
}

bool TutorialTriggers::CanTutorialTrigger(const TutorialDefinition& tutorial) {
  return !tutorial.m_triggers.empty() && std::ranges::all_of(tutorial.m_triggers, [](const auto& trigger) {
    return trigger && IsAvailable(*trigger);
  });
}

const Object* TutorialTriggers::FindContextObject(VeskTableItem* row) {
  const AbstractOrdersManager* orders = Injection::Need<IBoardManager>().orders();
  const auto* order = dynamic_cast<const CustomerOrderDefinition*>(row);
  if (order && orders) return orders->GetOrderByDefinition(*order);
  return row;
}

SceneObject* TutorialTriggers::FindElement(VeskTableItem& row) {
  const Object* target = FindContextObject(&row);
  const MergerUIGoalsController* customers = Customers();
  const CoreDeeplinkController* shortcuts = customers ? customers->deeplinkController() : nullptr;
  const DeeplinkPlaceholder* shortcut = shortcuts && target ? shortcuts->GetByTarget(*target) : nullptr;
  if (shortcut && shortcut->deeplinkItem()) return &shortcut->deeplinkItem()->object();
  for (const UIContext* context : Injection::Need<OstrelUIController>().object().findAllBelow<UIContext>()) {
    if (target && context->Target() == target) return &context->object();
  }
  return nullptr;
}

EntrypointPlaceholder* TutorialTriggers::FindEntryPoint(VeskTableItem* row) {
  const auto& hud = Injection::Need<MetaHudController>();
  const Object* target = FindContextObject(row);
  return target && hud.entryPointController() ? hud.entryPointController()->GetByTarget(*target) : nullptr;
}

MergerUIGoalsController* TutorialTriggers::Customers() {
  const IGridHandler* handler = OpenBoard();
  const BoardAssetManager* assets = handler ? handler->boardManager()->assetManager() : nullptr;
  const GameplayScreenController* screen = assets ? assets->gameplayScreenController() : nullptr;
  return screen ? screen->goalsController() : nullptr;
}

}  // namespace mirrowen
