/*
 * Turns the tutorial commands that concern the board into their effect. addBoardCommands registers
 * a factory for each command type; the restricting ones look up their objects by key, build a
 * restriction and wrap it in RestrictBoard. That processor adds the restriction to
 * IBoardRestrictions, narrows touches to the grid, and takes both back when it is destroyed, while
 * a restriction that confines input already goes once the tutorial has let go. Focusing a customer
 * and selecting an item happen once, at creation.
 */
#include <algorithm>

#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/grid/GameGrid.h"
#include "board/grid/GridLayoutController.h"
#include "board/grid/IGridHandler.h"
#include "board/hud/AbstractMergerUIGoalsItem.h"
#include "board/hud/MergerUIGoalsController.h"
#include "board/rules/BoardItemSolver.h"
#include "board/rules/GeneratorSolver.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/GeneratorComponents.h"
#include "content/data/gameplay/ItemBasicComponents.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/tutorials/TutorialBoardCommands.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "meta/tutorials/TutorialBoardRestrictions.h"
#include "meta/tutorials/TutorialCommandKinds.h"
#include "meta/tutorials/TutorialManager.h"
#include "meta/tutorials/TutorialState.h"
#include "meta/tutorials/TutorialTriggers.h"
#include "ui/input/MoravelUIInputInterceptorController.h"

namespace mirrowen {
namespace {

// Only the board can be touched, and there only what the restriction allows.
class RestrictBoard final : public TutorialInputCommand,
                            public IInputInterceptEvaluator,
                            public PressListener {
 public:
  RestrictBoard(TutorialState& tutorial,
                Ref<AbstractBoardRestriction> restriction,
                Ref<ITutorialObjectHandler> wanted = nullptr)
      : m_tutorial(tutorial), m_restriction(std::move(restriction)), m_wanted(std::move(wanted)) {
    const auto& handler = Injection::Need<IGridHandler>();
    // After the tutorial has let go, a confining restriction is not even added; one whose
    // confinesInput is false, such as the charge timer's, still is.
    if (m_tutorial.hasLetGo() && m_restriction->confinesInput()) return;
    Injection::Need<IBoardRestrictions>().AddBoardRestriction(m_restriction);
    if (!interceptor() || !handler.gridLayout()) return;
    interceptor()->InterceptInputExcept(handler.gridLayout()->GetScreenCoordinates());
    interceptor()->AddInterceptEvaluator(*this);
  }
  ~RestrictBoard() override {
    // The interceptor was handed a reference to this object, which must be withdrawn before the
    // object is gone. The base destructor then lifts the interception itself.
    if (interceptor()) interceptor()->RemoveInterceptEvaluator(*this);
    release();
  }
  void UpdateCommand() override {
    if (!m_tutorial.hasLetGo() && isDraggedInVain()) m_tutorial.TouchBeside();
    // hasLetGo is asked a second time, so that if TouchBeside makes the tutorial let go, the
    // restriction falls in the same update. release runs again on later updates and in the
    // destructor, for a restriction already removed.
    if (m_tutorial.hasLetGo() && m_restriction->confinesInput()) release();
  }

  bool canLetGo() const override { return true; }
  bool wantsOneThing() const override { return m_wanted || !m_restriction->confinesInput(); }

  // Whoever touches something else is busy with that: it is done, and he sees again what he was told.
  InputInterceptResult ShouldIntercept(Vector2 point) override {
    return isOpen(point) ? InputInterceptResult::Ignore : InputInterceptResult::Block;
  }
  void pointerDown(const Pointer& pointer) override {
    m_tutorial.TouchBeside();
    Injection::Need<TutorialManager>().KeepTouch(pointer);
  }
  void pointerUp(const Pointer& pointer) override { Injection::Need<TutorialManager>().pointerUp(pointer); }

 private:
  // A point inside the grid's rectangle is open if no input restriction holds, or if at least one
  // entity on its node may be selected. While a restriction holds, an empty node is therefore
  // closed.
  static bool isOpen(Vector2 point) {
    const auto& handler = Injection::Need<IGridHandler>();
    const GridLayoutController* layout = handler.gridLayout();
    const auto& restrictions = Injection::Need<IBoardRestrictions>();
    if (!layout || !handler.grid() || !layout->GetScreenCoordinates().contains(point)) return false;
    // Rounds to the nearest node: grid coordinates (2.4, 3.6) belong to node (2, 4). The node can
    // be null, which the test below allows for.
    const GameGridNode* node = handler.grid()->GetNode(roundToInt(layout->ScreenToGrid(point)));
    return !restrictions.HasInputRestrictions() ||
           (node && std::ranges::any_of(node->GetEntities(), [&](GameEntity* item) {
              return !restrictions.IsSelectionRestricted(*item);
            }));
  }
  // Whoever drags what he is to tap has other plans for it.
  bool isDraggedInVain() const {
    // It doesn't matter which item is being dragged: one drag gesture is enough, provided the
    // wanted item exists and may not be dragged itself.
    GameEntity* wanted = m_wanted ? m_wanted->GetGameEntity() : nullptr;
    const auto& drags =
        Injection::Need<Contexts>().input().GetGroup(InputMatcher().AllOf<DragGestureComponent>());
    return wanted && drags.count() > 0 &&
           Injection::Need<IBoardRestrictions>().IsDragStartRestricted(*wanted);
  }
  void release() {
    // Get tolerates missing restrictions, which matters because the destructor comes here too.
    if (auto* restrictions = Injection::Get<IBoardRestrictions>())
      restrictions->RemoveBoardRestriction(*m_restriction);
  }

  TutorialState& m_tutorial;  // owns it
  const Ref<AbstractBoardRestriction> m_restriction;
  const Ref<ITutorialObjectHandler> m_wanted;
};

// All the work is done in the constructor. If the object, its scene object, the goals item in it
// or the customers' controller is missing, nothing scrolls and nothing is logged.
class FocusCustomer final : public TutorialCommandProcessor {
 public:
  FocusCustomer(const TutorialCommandFocusCustomer& command, TutorialState& tutorial) {
    const ITutorialObjectHandler* object = tutorial.FindTutorialObject(command.m_objectKey);
    SceneObject* shown = object ? object->GetSceneObject() : nullptr;
    auto* customer = shown ? shown->find<AbstractMergerUIGoalsItem>() : nullptr;
    if (customer && TutorialTriggers::Customers())
      TutorialTriggers::Customers()->ScrollToTarget(customer, 0, 0.3f);
  }
};

// Keeps the configured order. An entry that is null or has no definition is logged and left out,
// so the queue may be shorter than the configuration or even empty.
std::deque<GameEntityDefinition*> itemsOf(const TutorialCommandRestrictGeneration& command) {
  std::deque<GameEntityDefinition*> items;
  for (const Ref<LevelLayoutItem>& entry : command.m_generatedEntities) {
    GameEntityDefinition* item = entry ? entry->GetGameEntityDefinition() : nullptr;
    item ? items.push_back(item)
         : Log::Error(
               "Tutorial Error: Config is incorrect, step has a Generator Object Restriction with a invalid "
               "item.");
  }
  return items;
}

void select(const ITutorialObjectHandler* object) {
  GameEntity* item = object ? object->GetGameEntity() : nullptr;
  // A bubble is selected with what is in it.
  if (const auto* follow = item ? item->find<FollowComponent>() : nullptr) item = follow->entity.get();
  auto& items = Injection::Need<BoardItemSolver>();
  // Checked before the deselection, so a missing or unselectable item leaves the present selection
  // as it was. The followed entity may be null too.
  if (!item || !item->has<SelectableComponent>()) return;
  items.ForceDeselect();
  item->set<SelectedComponent>();
}

// Who is to learn how generators are woken needs some that rest. Those that really do go on.
void letGeneratorsRest(int32_t minutes) {
  // The tutorial timer set below is not named in this matcher, so the group stays the same during
  // the loop.
  const auto& awake = Injection::Need<Contexts>().game().GetGroup(
      GameMatcher()
          .AllOf<GeneratorComponent>()
          .NoneOf<GeneratorTemporary, ChargeTimerComponent, BufferChargeTimerComponent>());
  for (GameEntity* generator : awake.GetEntities()) {
    // With 30 minutes at 12:00 the first value is 11:30; the second is an empty span.
    generator->set<TutorialChargeTimerComponent>(boardNow() - TimeSpan::fromMinutes(minutes), TimeSpan());
  }
}

// Gives null if no object has the key; the restrictions take a null target as no demand and answer
// Optional.
Ref<ITutorialObjectHandler> targetOf(TutorialState& tutorial, const std::string& key) {
  return Ref(tutorial.FindTutorialObject(key));
}

}  // namespace

void addBoardCommands(TutorialCommandKinds& kinds) {
  kinds.Add<TutorialCommandFocusCustomer, FocusCustomer>();
  kinds.Add<TutorialCommandRestrictMerge>([](const auto& command, TutorialState& tutorial) {
    const auto start = targetOf(tutorial, command.m_startObjectKey);
    const auto end = targetOf(tutorial, command.m_targetObjectKey);
    return make<RestrictBoard>(tutorial, make<BoardMergeRestriction>(start, end), start);
  });
  kinds.Add<TutorialCommandRestrictDrag>([](const auto& command, TutorialState& tutorial) {
    const auto start = targetOf(tutorial, command.m_startObjectKey);
    const auto end = targetOf(tutorial, command.m_endObjectKey);
    return make<RestrictBoard>(tutorial, make<BoardDragRestriction>(start, end), start);
  });
  kinds.Add<TutorialCommandRestrictActivation>([](const auto& command, TutorialState& tutorial) {
    const auto item = targetOf(tutorial, command.m_objectKey);
    return make<RestrictBoard>(tutorial, make<BoardObjectActivationRestriction>(item), item);
  });
  kinds.Add<TutorialCommandRestrictStoragePut>([](const auto& command, TutorialState& tutorial) {
    const auto item = targetOf(tutorial, command.m_objectKey);
    return make<RestrictBoard>(tutorial, make<BoardObjectStoragePutRestriction>(item), item);
  });
  kinds.Add<TutorialCommandRestrictSelection>([](const auto& command, TutorialState& tutorial) {
    if (command.m_forceDeselect) Injection::Need<BoardItemSolver>().ForceDeselect();
    const auto item = targetOf(tutorial, command.m_objectKey);
    return make<RestrictBoard>(tutorial, make<BoardSelectionRestriction>(item), item);
  });
  kinds.Add<TutorialCommandRestrictGeneration>([](const auto& command, TutorialState& tutorial) {
    const auto generator = targetOf(tutorial, command.m_objectKey);
    return make<RestrictBoard>(tutorial, make<GeneratorObjectRestriction>(generator, itemsOf(command)));
  });
  kinds.Add<TutorialCommandRestrictChargeTimer>([](const auto&, TutorialState& tutorial) {
    return make<RestrictBoard>(tutorial, make<DefaultChargeTimerRestriction>());
  });
  kinds.Add<TutorialCommandRestrictAndSetChargeTimer>([](const auto& command, TutorialState& tutorial) {
    // The timers are set first; the restriction then refuses to let charge timers finish while
    // this processor lives, even after the tutorial has let go.
    letGeneratorsRest(command.m_chargeTime);
    return make<RestrictBoard>(tutorial, make<DefaultChargeTimerRestriction>());
  });
  kinds.Add<TutorialCommandSelectBoardItem>([](const auto& command, TutorialState& tutorial) {
    select(tutorial.FindTutorialObject(command.m_objectKey));
    return nullptr;
  });
}

}  // namespace mirrowen
