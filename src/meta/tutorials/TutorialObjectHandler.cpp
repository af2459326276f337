#include "meta/tutorials/TutorialObjectHandler.h"

#include <algorithm>

#include "board/RandomNumberGenerators.h"
#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/grid/GameGrid.h"
#include "board/grid/GameMatcherCache.h"
#include "board/grid/GridLayoutController.h"
#include "board/grid/IGridHandler.h"
#include "board/hud/CoreDeeplinkController.h"
#include "board/hud/CoreDeeplinkTaskItem.h"
#include "board/hud/MergerUIGoalsController.h"
#include "board/hud/MergerUIGoalsCustomerItem.h"
#include "board/view/AbstractEntitySceneObject.h"
#include "content/data/gameplay/EconomyAndRewardComponents.h"
#include "content/data/gameplay/GeneratorComponents.h"
#include "content/data/gameplay/ItemBasicComponents.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/tutorials/TutorialObjects.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/RectTransform.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "meta/collection/CardLessons.h"
#include "meta/hud/MetaEntrypointController.h"
#include "meta/tutorials/TutorialConfigurable.h"
#include "meta/tutorials/TutorialState.h"
#include "meta/tutorials/TutorialTriggers.h"
#include "ui/input/UILayerUtil.h"

namespace mirrowen {

Button* ITutorialObjectHandler::GetButton() const {
  const SceneObject* shown = GetSceneObject();
  const auto buttons = shown ? shown->findAllBelow<Button>() : std::vector<Button*>();
  return buttons.empty() ? nullptr : buttons.front();
}

Rect ITutorialObjectHandler::GetScreenArea() const {
  const std::vector<Vector2Int> tiles = GetTiles();
  if (!tiles.empty()) return ScreenAreaOfTiles(tiles);
  const SceneObject* shown = GetSceneObject();
  return shown ? UILayerUtil::CalculateScreenRect(*shown) : Rect();
}

Rect ScreenAreaOfTiles(const std::vector<Vector2Int>& tiles) {
  const GridLayoutController* layout = Injection::Need<IGridHandler>().gridLayout();
  if (!layout || tiles.empty()) return {};
  Vector2Int low = tiles[0], high = tiles[0];
  for (const Vector2Int tile : tiles) {
    low = {std::min(low.x, tile.x), std::min(low.y, tile.y)};
    high = {std::max(high.x, tile.x), std::max(high.y, tile.y)};
  }
  const Vector2 from = layout->GridToScreen({float(low.x) - 0.5f, float(low.y) - 0.5f});
  const Vector2 to = layout->GridToScreen({float(high.x) + 0.5f, float(high.y) + 0.5f});
  return {from.x, from.y, to.x - from.x, to.y - from.y};
}

namespace {

// A template of the tutorial's own.
class TemplateHandler final : public ITutorialObjectHandler {
 public:
  TemplateHandler(TutorialState& tutorial, const TutorialObjectTemplate& definition)
      : m_widget(tutorial.MakeWidget(definition)) {}
  ~TemplateHandler() override {
    if (m_widget) m_widget->Close();
  }
  bool isThere() const { return m_widget != nullptr; }
  SceneObject* GetSceneObject() const override { return m_widget ? &m_widget->object() : nullptr; }

 private:
  const Weak<TutorialConfigurable> m_widget;
};

// Something that is looked for when the step begins.
class SceneObjectHandler final : public ITutorialObjectHandler {
 public:
  explicit SceneObjectHandler(SceneObject* object) : m_object(object) {}
  bool isThere() const { return m_object != nullptr; }
  SceneObject* GetSceneObject() const override { return m_object.get(); }

 private:
  const Weak<SceneObject> m_object;
};

// The button is the one that serves the order.
class CustomerHandler final : public ITutorialObjectHandler {
 public:
  explicit CustomerHandler(MergerUIGoalsCustomerItem* customer) : m_customer(customer) {}
  bool isThere() const { return m_customer != nullptr; }
  SceneObject* GetSceneObject() const override { return m_customer ? &m_customer->object() : nullptr; }
  Button* GetButton() const override {
    const SceneObject* ready = m_customer ? m_customer->m_orderReadyContainer.get() : nullptr;
    const auto buttons = ready ? ready->findAllBelow<Button>() : std::vector<Button*>();
    return buttons.empty() ? ITutorialObjectHandler::GetButton() : buttons.front();
  }

 private:
  const Weak<MergerUIGoalsCustomerItem> m_customer;
};

class GameEntityHandler final : public ITutorialObjectHandler {
 public:
  explicit GameEntityHandler(GameEntity* item) : m_item(item) {}
  bool isThere() const { return m_item != nullptr; }
  GameEntity* GetGameEntity() const override { return m_item.get(); }
  std::vector<Vector2Int> GetTiles() const override {
    const auto* place = m_item ? m_item->find<GridPositionComponent>() : nullptr;
    return place ? std::vector{place->position} : std::vector<Vector2Int>();
  }
  SceneObject* GetSceneObject() const override {
    AbstractEntitySceneObject* view = m_item ? EntityViewUtility::GetSceneObject(*m_item) : nullptr;
    return view ? &view->object() : nullptr;
  }

 private:
  const Weak<GameEntity> m_item;
};

class TilesHandler final : public ITutorialObjectHandler {
 public:
  explicit TilesHandler(std::vector<Vector2Int> tiles) : m_tiles(std::move(tiles)) {}
  std::vector<Vector2Int> GetTiles() const override { return m_tiles; }

 private:
  const std::vector<Vector2Int> m_tiles;
};

class FreePurchaseHandler final : public ITutorialObjectHandler {
 public:
  explicit FreePurchaseHandler(TutorialFreePurchaseId purchase) : m_purchase(purchase) {}
  TutorialFreePurchaseId freePurchase() const override { return m_purchase; }

 private:
  const TutorialFreePurchaseId m_purchase;
};

// Those of its kind that no other object of the tutorial is. What lies below something else counts only when
// the content says where to look.
GameEntity* findItem(const TutorialState& tutorial, const TutorialObjectGameEntity& definition) {
  const GameEntityDefinition* target =
      definition.m_targetEntity ? definition.m_targetEntity->GetGameEntityDefinition() : nullptr;
  const GameGrid* grid = CurrentGrid();
  auto& random = Injection::Need<RandomNumberGenerators>();
  if (!target || !grid) return nullptr;
  std::vector<GameEntity*> found;
  for (GameGridNode* node : grid->GetNodes()) {
    if (definition.m_restrictTiles && !std::ranges::count(definition.m_restrictedTiles, node->position))
      continue;
    const bool isSelectable = target->HasComponentDefinition<SelectableComponent::Definition>();
    const std::vector<GameEntity*> items =
        isSelectable && !definition.m_restrictTiles
            ? std::vector{GameMatcherCache::SelectableFilter().First(*node)}
            : node->GetEntities();
    for (GameEntity* item : items) {
      if (item && item->definition() == target && !tutorial.IsObject(*item)) found.push_back(item);
    }
  }
  if (found.empty()) return nullptr;
  if (!definition.m_prioritiseNewItem) return found[size_t(random.gameplay.GetInt(int32_t(found.size())))];
  return *std::ranges::max_element(
      found, {}, [](const GameEntity* item) { return item->get<IdComponent>().value; });
}

// Something that the player can pick up.
GameEntity* findAnyItem(const TutorialObjectAnyGameEntity& definition) {
  static const GameBlockerNodeFilter movable(
      GameMatcher()
          .AllOf<DefinitionComponent, SelectableComponent, MatchableComponent, DraggableComponent>()
          .NoneOf<DeadComponent>());
  GameMatcher unwanted = GameMatcher().AnyOf<BlockerComponent>();
  if (definition.m_noGenerators) unwanted.AnyOf<GeneratorComponent>();
  if (definition.m_noConsumables) unwanted.AnyOf<RewardComponent>();
  const GameGrid* grid = CurrentGrid();
  if (!grid) return nullptr;
  GameEntity* found = nullptr;
  for (const GameGridNode* node : grid->GetNodes()) {
    GameEntity* const item = movable.First(*node);
    if (item && !unwanted.matches(*item)) found = item;
  }
  return found;
}

MergerUIGoalsCustomerItem* findCustomer(const TutorialObjectCustomer& definition) {
  const MergerUIGoalsController* customers = TutorialTriggers::Customers();
  if (!customers) return nullptr;
  if (VeskTableItem* reference = definition.m_referenceObject.value()) {
    return dynamic_cast<MergerUIGoalsCustomerItem*>(
        customers->GetGoalItemForObject(TutorialTriggers::FindContextObject(reference)));
  }
  switch (definition.m_customerType) {
    case CustomerType::Ready:
      return customers->GetFirstReadyCustomer();
    case CustomerType::AnyProceduralOrder:
      return customers->GetFirstActiveCustomer<ProceduralGameplayOrder>();
    case CustomerType::CallACustomer:
      return customers->GetCallACustomer();
    default:
      return customers->GetFirstActiveCustomer();
  }
}

SceneObject* objectOf(const Component* component) { return component ? &component->object() : nullptr; }

Ref<ITutorialObjectHandler> makeHandler(TutorialState& tutorial, const TutorialObject& definition) {
  const auto ifThere = [](const auto& handler) -> Ref<ITutorialObjectHandler> {
    return handler->isThere() ? handler : nullptr;
  };
  if (const auto* made = dynamic_cast<const TutorialObjectTemplate*>(&definition)) {
    return ifThere(make<TemplateHandler>(tutorial, *made));
  }
  if (const auto* item = dynamic_cast<const TutorialObjectGameEntity*>(&definition)) {
    return ifThere(make<GameEntityHandler>(findItem(tutorial, *item)));
  }
  if (const auto* item = dynamic_cast<const TutorialObjectAnyGameEntity*>(&definition)) {
    return ifThere(make<GameEntityHandler>(findAnyItem(*item)));
  }
  if (const auto* customer = dynamic_cast<const TutorialObjectCustomer*>(&definition)) {
    return ifThere(make<CustomerHandler>(findCustomer(*customer)));
  }
  if (const auto* element = dynamic_cast<const TutorialObjectUI*>(&definition)) {
    return ifThere(make<SceneObjectHandler>(tutorial.FindElement(*element)));
  }
  if (const auto* entryPoint = dynamic_cast<const TutorialObjectEntryPoint*>(&definition)) {
    return ifThere(make<SceneObjectHandler>(
        objectOf(TutorialTriggers::FindEntryPoint(entryPoint->m_referenceObject.value()))));
  }
  if (const auto* album = dynamic_cast<const TutorialObjectCollectionAlbum*>(&definition)) {
    return ifThere(make<SceneObjectHandler>(CardLessons::FindAlbum(album->m_findRequirement)));
  }
  if (const auto* card = dynamic_cast<const TutorialObjectCollectionCard*>(&definition)) {
    return ifThere(make<SceneObjectHandler>(CardLessons::FindCard(card->m_findRequirement)));
  }
  if (const auto* purchase = dynamic_cast<const TutorialObjectFreePurchase*>(&definition)) {
    return make<FreePurchaseHandler>(purchase->m_purchaseId);
  }
  if (const auto* tiles = dynamic_cast<const TutorialObjectGridTiles*>(&definition)) {
    return make<TilesHandler>(tiles->m_tiles);
  }
  if (const auto* area = dynamic_cast<const TutorialObjectGridArea*>(&definition)) {
    std::vector<Vector2Int> tiles;
    const auto [left, right] = std::minmax(area->m_min.x, area->m_max.x);
    const auto [low, high] = std::minmax(area->m_min.y, area->m_max.y);
    for (int32_t y = low; y <= high; ++y) {
      for (int32_t x = left; x <= right; ++x) tiles.push_back({x, y});
    }
    return make<TilesHandler>(std::move(tiles));
  }
  return nullptr;
}

}  // namespace

Ref<ITutorialObjectHandler> MakeTutorialObject(TutorialState& tutorial, const TutorialObject& definition) {
  const Ref<ITutorialObjectHandler> handler = makeHandler(tutorial, definition);
  if (!handler) Log::Error("Tutorial Error: there is no " + definition.m_key + " in " + tutorial.id());
  return handler;
}

}  // namespace mirrowen
