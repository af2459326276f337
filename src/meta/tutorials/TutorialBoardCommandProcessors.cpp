#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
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
#include "meta/tutorials/TutorialState.h"
#include "meta/tutorials/TutorialTriggers.h"
#include "ui/input/MoravelUIInputInterceptorController.h"

namespace mirrowen {
namespace {

// Only the board can be touched, and there only what the restriction allows.
class RestrictBoard final : public TutorialInputCommand {
 public:
  explicit RestrictBoard(Ref<AbstractBoardRestriction> restriction) : m_restriction(std::move(restriction)) {
    const auto& handler = Injection::Need<IGridHandler>();
    Injection::Need<IBoardRestrictions>().AddBoardRestriction(m_restriction);
    if (interceptor() && handler.gridLayout()) {
      interceptor()->InterceptInputExcept(handler.gridLayout()->GetScreenCoordinates());
    }
  }
  ~RestrictBoard() override {
    if (auto* restrictions = Injection::Get<IBoardRestrictions>())
      restrictions->RemoveBoardRestriction(*m_restriction);
  }

 private:
  const Ref<AbstractBoardRestriction> m_restriction;
};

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

std::deque<GameEntityDefinition*> itemsOf(const TutorialCommandRestrictGeneration& command) {
  std::deque<GameEntityDefinition*> items;
  for (const Ref<LevelLayoutItem>& entry : command.m_generatedEntities) {
    GameEntityDefinition* item = entry ? entry->GetGameEntityDefinition() : nullptr;
    item ? items.push_back(item) : Log::Error("Tutorial Error: a generator is to make nothing");
  }
  return items;
}

void select(const ITutorialObjectHandler* object) {
  GameEntity* item = object ? object->GetGameEntity() : nullptr;
  // A bubble is selected with what is in it.
  if (const auto* follow = item ? item->find<FollowComponent>() : nullptr) item = follow->entity.get();
  auto& items = Injection::Need<BoardItemSolver>();
  if (!item || !item->has<SelectableComponent>()) return;
  items.ForceDeselect();
  item->set<SelectedComponent>();
}

// Who is to learn how generators are woken needs some that rest. Those that really do go on.
void letGeneratorsRest(int32_t minutes) {
  const auto& awake = Injection::Need<Contexts>().game().GetGroup(
      GameMatcher()
          .AllOf<GeneratorComponent>()
          .NoneOf<GeneratorTemporary, ChargeTimerComponent, BufferChargeTimerComponent>());
  for (GameEntity* generator : awake.GetEntities()) {
    generator->set<TutorialChargeTimerComponent>(boardNow() - TimeSpan::fromMinutes(minutes), TimeSpan());
  }
}

Ref<ITutorialObjectHandler> targetOf(TutorialState& tutorial, const std::string& key) {
  return Ref(tutorial.FindTutorialObject(key));
}

}  // namespace

void addBoardCommands(TutorialCommandKinds& kinds) {
  kinds.Add<TutorialCommandFocusCustomer, FocusCustomer>();
  kinds.Add<TutorialCommandRestrictMerge>([](const auto& command, TutorialState& tutorial) {
    return make<RestrictBoard>(make<BoardMergeRestriction>(targetOf(tutorial, command.m_startObjectKey),
                                                           targetOf(tutorial, command.m_targetObjectKey)));
  });
  kinds.Add<TutorialCommandRestrictDrag>([](const auto& command, TutorialState& tutorial) {
    return make<RestrictBoard>(make<BoardDragRestriction>(targetOf(tutorial, command.m_startObjectKey),
                                                          targetOf(tutorial, command.m_endObjectKey)));
  });
  kinds.Add<TutorialCommandRestrictActivation>([](const auto& command, TutorialState& tutorial) {
    return make<RestrictBoard>(
        make<BoardObjectActivationRestriction>(targetOf(tutorial, command.m_objectKey)));
  });
  kinds.Add<TutorialCommandRestrictStoragePut>([](const auto& command, TutorialState& tutorial) {
    return make<RestrictBoard>(
        make<BoardObjectStoragePutRestriction>(targetOf(tutorial, command.m_objectKey)));
  });
  kinds.Add<TutorialCommandRestrictSelection>([](const auto& command, TutorialState& tutorial) {
    if (command.m_forceDeselect) Injection::Need<BoardItemSolver>().ForceDeselect();
    return make<RestrictBoard>(make<BoardSelectionRestriction>(targetOf(tutorial, command.m_objectKey)));
  });
  kinds.Add<TutorialCommandRestrictGeneration>([](const auto& command, TutorialState& tutorial) {
    return make<RestrictBoard>(
        make<GeneratorObjectRestriction>(targetOf(tutorial, command.m_objectKey), itemsOf(command)));
  });
  kinds.Add<TutorialCommandRestrictChargeTimer>(
      [](const auto&, TutorialState&) { return make<RestrictBoard>(make<DefaultChargeTimerRestriction>()); });
  kinds.Add<TutorialCommandRestrictAndSetChargeTimer>([](const auto& command, TutorialState&) {
    letGeneratorsRest(command.m_chargeTime);
    return make<RestrictBoard>(make<DefaultChargeTimerRestriction>());
  });
  kinds.Add<TutorialCommandSelectBoardItem>([](const auto& command, TutorialState& tutorial) {
    select(tutorial.FindTutorialObject(command.m_objectKey));
    return nullptr;
  });
}

}  // namespace mirrowen
