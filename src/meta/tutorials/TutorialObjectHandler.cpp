/*
 * Turns a step's description of a thing into a handler that can say where it is on the screen,
 * which button belongs to it and whether it is shown. MakeTutorialObject looks up the
 * description's class in the table of tutorialObjects(), whose entry either builds the handler
 * directly or first searches the board, the customers, the popups or the town. A handler that then
 * denies isThere is dropped, so the caller gets null. Targets can vanish while a step runs, so
 * they are held weakly and asked for anew. The lifetime of a handler matters too: a template's
 * widget closes with it, and a scroll target is withdrawn with it.
 */
#include "meta/tutorials/TutorialObjectHandler.h"

#include <algorithm>

#include "board/GameplayItemQueueItem.h"
#include "board/RandomNumberGenerators.h"
#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/grid/GameGrid.h"
#include "board/grid/GameNodeFilter.h"
#include "board/grid/GridLayoutController.h"
#include "board/grid/IGridHandler.h"
#include "board/hud/CoreDeeplinkController.h"
#include "board/hud/CoreDeeplinkRewardQueueItem.h"
#include "board/hud/LiveOpCustomerDeeplinkItem.h"
#include "board/hud/MergerUIGoalsController.h"
#include "board/hud/MergerUIGoalsCustomerItem.h"
#include "board/managers/IBoardManager.h"
#include "board/managers/ItemQueueManager.h"
#include "board/view/AbstractEntitySceneObject.h"
#include "content/data/gameplay/EconomyAndRewardComponents.h"
#include "content/data/gameplay/GeneratorComponents.h"
#include "content/data/gameplay/ItemBasicComponents.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/map/MapObjectDefinitions.h"
#include "content/data/map/MapUpgradeDefinitions.h"
#include "content/data/tutorials/TutorialDefinitions.h"
#include "content/data/tutorials/TutorialObjects.h"
#include "content/framework/KindsOf.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/RectTransform.h"
#include "engine/canvas/ScrollView.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Injection.h"
#include "meta/bubbles/MapProgressionBubbleController.h"
#include "meta/bubbles/WorldBubblesController.h"
#include "meta/characters/MapCharacter.h"
#include "meta/collection/CardLessons.h"
#include "meta/hud/MetaHudController.h"
#include "meta/map/CMSObjectMapper.h"
#include "meta/map/MapPicture.h"
#include "meta/map/MapUpgradeToggles.h"
#include "meta/tutorials/TutorialConfigurable.h"
#include "meta/tutorials/TutorialObjectReferenceUtil.h"
#include "meta/tutorials/TutorialState.h"
#include "meta/tutorials/TutorialTriggers.h"
#include "ui/framework/BaseUILayer.h"
#include "ui/framework/OstrelUIController.h"
#include "ui/input/UILayerUtil.h"
#include "ui/widgets/TutorialMarkers.h"

namespace mirrowen {

// Takes the first button in the order of findAllBelow, or null when nothing stands on the screen
// or it has no button. UIHandler and CustomerHandler look for a better one first and come back to
// this.
Button* ITutorialObjectHandler::GetButton() const {
  const SceneObject* shown = GetSceneObject();
  const auto buttons = shown ? shown->findAllBelow<Button>() : std::vector<Button*>();
  return buttons.empty() ? nullptr : buttons.front();
}

// An empty path goes to the virtual GetButton, so a handler's own choice counts there. With a
// path, the button is looked for on the named object itself, not further below it.
Button* ITutorialObjectHandler::GetButton(const std::string& path) const {
  if (path.empty()) return GetButton();
  const SceneObject* shown = GetSceneObject();
  const SceneObject* part = shown ? shown->child(path) : nullptr;
  return part ? part->find<Button>() : nullptr;
}

// Items are there before they are seen. What belongs to a closed popup isn't, though nobody has hidden it.
bool ITutorialObjectHandler::isShown() const {
  // An item counts as shown even while it has no view. A handler with neither item nor scene
  // object, such as one for tiles, answers false.
  const SceneObject* shown = GetSceneObject();
  return GetGameEntity() || (shown && shown->activeInHierarchy());
}

// Does nothing for what has no scene object, such as tiles. Templates and objects in town replace
// this, because they are shown and hidden by other means.
void ITutorialObjectHandler::SetShown(bool shown) {
  if (SceneObject* object = GetSceneObject()) object->setActive(shown);
}

// Tiles come before the scene object, so an item on the board gets the area of its cell and not
// that of its picture. Its view is measured when it has no grid position, and with neither the
// area is empty.
Rect ITutorialObjectHandler::GetScreenArea() const {
  const std::vector<Vector2Int> tiles = GetTiles();
  if (!tiles.empty()) return ScreenAreaOfTiles(tiles);
  const SceneObject* shown = GetSceneObject();
  return shown ? UILayerUtil::CalculateScreenRect(*shown) : Rect();
}

// Gives one rectangle around the lowest and highest cell on both axes, so cells that lie between
// the given ones are covered as well. It is empty while there is no grid layout.
Rect ScreenAreaOfTiles(const std::vector<Vector2Int>& tiles) {
  const GridLayoutController* layout = Injection::Need<IGridHandler>().gridLayout();
  if (!layout || tiles.empty()) return {};
  // Starting from the first tile needs a list that isn't empty, which the line above has made sure
  // of.
  Vector2Int low = tiles[0], high = tiles[0];
  for (const Vector2Int tile : tiles) {
    low = {std::min(low.x, tile.x), std::min(low.y, tile.y)};
    high = {std::max(high.x, tile.x), std::max(high.y, tile.y)};
  }
  // Whole grid coordinates mean the middle of a cell, so half a cell is added on each side. Tiles
  // {2,3} and {4,1} give low {2,1} and high {4,3}, and so the corners {1.5,0.5} and {4.5,3.5},
  // which is three cells by three.
  const Vector2 from = layout->GridToScreen({float(low.x) - 0.5f, float(low.y) - 0.5f});
  const Vector2 to = layout->GridToScreen({float(high.x) + 0.5f, float(high.y) + 0.5f});
  return {from.x, from.y, to.x - from.x, to.y - from.y};
}

namespace {

// A template of the tutorial's own.
class TemplateHandler final : public ITutorialObjectHandler {
 public:
  // The tutorial makes the widget, and the handler keeps just a weak reference to it. Without a
  // widget isThere is false, and the object is dropped.
  TemplateHandler(const TutorialObjectTemplate& definition, TutorialState& tutorial)
      : m_widget(tutorial.MakeWidget(definition)), m_template(definition.m_template) {}
  // Dropping the handler takes the widget off the screen. It may have gone before, hence the test.
  ~TemplateHandler() override {
    if (m_widget) m_widget->Close();
  }
  bool isThere() const override { return m_widget != nullptr; }
  SceneObject* GetSceneObject() const override { return m_widget ? &m_widget->object() : nullptr; }
  // Goes through the widget's own Show and Hide instead of switching the scene object on and off
  // as the base does.
  void SetShown(bool shown) override {
    if (m_widget) shown ? m_widget->Show() : m_widget->Hide();
  }
  Ref<VeskAssetReferenceWrapper> GetTemplate() const override { return m_template; }

 private:
  const Weak<TutorialConfigurable> m_widget;
  const Ref<VeskAssetReferenceWrapper> m_template;
};

// A part of the screen, which may come later than the step, or make place for another of its kind.
class UIHandler final : public ITutorialObjectHandler {
 public:
  // Nothing is looked for yet, and isThere stays true as in the base. A part that is missing when
  // the step begins therefore doesn't cost the step its object.
  UIHandler(const TutorialObjectUI& definition, TutorialState& tutorial)
      : m_definition(&definition), m_tutorial(tutorial) {}
  // Looks until something is found and then keeps it. When that object is destroyed the weak
  // reference becomes null, and the next call looks again, which is how a successor of the same
  // kind is picked up.
  SceneObject* GetSceneObject() const override {
    if (!m_found) m_found = m_tutorial.FindElement(*m_definition);
    return m_found.get();
  }
  // A button marked as the primary one wins over the first in the hierarchy. Without a mark, or
  // when the mark has no button, the base's choice is used.
  Button* GetButton() const override {
    const SceneObject* shown = GetSceneObject();
    const auto* primary = shown ? shown->findBelow<PrimaryButtonIdentifier>() : nullptr;
    Button* button = primary ? primary->GetButton() : nullptr;
    return button ? button : ITutorialObjectHandler::GetButton();
  }

 private:
  const Ref<const TutorialObjectUI> m_definition;
  TutorialState& m_tutorial;  // owns it
  mutable Weak<SceneObject> m_found;
};

// Something that is looked for when the step begins.
class SceneObjectHandler final : public ITutorialObjectHandler {
 public:
  // The object is settled here and isn't looked for again, unlike in UIHandler. Null makes isThere
  // false, and an object destroyed later leaves GetSceneObject null from then on.
  explicit SceneObjectHandler(SceneObject* object) : m_object(object) {}
  bool isThere() const override { return m_object != nullptr; }
  SceneObject* GetSceneObject() const override { return m_object.get(); }

 private:
  const Weak<SceneObject> m_object;
};

// The button is the one that serves the order, or takes what somebody brings for an event.
class CustomerHandler final : public ITutorialObjectHandler {
 public:
  explicit CustomerHandler(AbstractMergerUIGoalsItem* customer) : m_customer(customer) {}
  bool isThere() const override { return m_customer != nullptr; }
  SceneObject* GetSceneObject() const override { return m_customer ? &m_customer->object() : nullptr; }
  // The two classes hold their ready container separately, so the item is tried as one and then as
  // the other. Another kind of item, or a container without a button, falls back to the first
  // button of the whole item.
  Button* GetButton() const override {
    const SceneObject* ready = nullptr;
    if (const auto* customer = dynamic_cast<const MergerUIGoalsCustomerItem*>(m_customer.get())) {
      ready = customer->m_orderReadyContainer.get();
    } else if (const auto* guest = dynamic_cast<const LiveOpCustomerDeeplinkItem*>(m_customer.get())) {
      ready = guest->m_orderReadyContainer.get();
    }
    Button* serve = ready ? ready->findBelow<Button>() : nullptr;
    return serve ? serve : ITutorialObjectHandler::GetButton();
  }

 private:
  const Weak<AbstractMergerUIGoalsItem> m_customer;
};

// Stands for one item of the board, chosen before the handler is made. Place and view are read
// from the item at each call, so the answers follow it when it moves and become empty when it is
// gone.
class GameEntityHandler final : public ITutorialObjectHandler {
 public:
  explicit GameEntityHandler(GameEntity* item) : m_item(item) {}
  bool isThere() const override { return m_item != nullptr; }
  GameEntity* GetGameEntity() const override { return m_item.get(); }
  // An item without a grid position gives no tiles, and GetScreenArea then turns to its view.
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

// Something that stands in town, drawn by the map's picture.
class MapObjectHandler final : public ITutorialObjectHandler {
 public:
  // Null and map objects of another class both end as a null definition here, which makes isThere
  // false. The methods below that use the definition without a test rely on such a handler having
  // been dropped by MakeTutorialObject.
  MapObjectHandler(const MapObjectDefinition* object, std::optional<Vector3> view)
      : m_definition(dynamic_cast<const MapSceneObjectDefinition*>(object)), m_view(view) {}
  bool isThere() const override { return GetSceneObject(); }
  SceneObject* GetSceneObject() const override {
    return m_definition ? CMSObjectMapper::GetObjectForCMSItem(*m_definition) : nullptr;
  }
  // The picture of the map is asked by id, because it decides what is drawn in town.
  bool isShown() const override { return Injection::Need<MapPicture>().isShown(m_definition->id()); }
  void SetShown(bool shown) override { CMSObjectMapper::SetObjectActive(*m_definition, shown, true); }
  // A view that came with the place goes before the position of the object itself.
  std::optional<Vector3> GetCameraPosition() const override {
    return m_view ? m_view : positionOf(*m_definition);
  }

 private:
  const Weak<const MapSceneObjectDefinition> m_definition;
  const std::optional<Vector3> m_view;
};

// Stands for bare cells, whatever lies on them. The list is fixed when the handler is made, and an
// empty one makes isThere false.
class TilesHandler final : public ITutorialObjectHandler {
 public:
  explicit TilesHandler(std::vector<Vector2Int> tiles) : m_tiles(std::move(tiles)) {}
  bool isThere() const override { return !m_tiles.empty(); }
  std::vector<Vector2Int> GetTiles() const override { return m_tiles; }

 private:
  const std::vector<Vector2Int> m_tiles;
};

// The next popup opens at it.
class AutoScrollHandler final : public ITutorialObjectHandler {
 public:
  // The target is set for as long as the handler lives, so the handler must be kept until the
  // popup has opened. Without a row nothing is set, but the handler still counts as there.
  AutoScrollHandler(const TutorialObjectAutoScroll& definition, TutorialState&)
      : m_row(definition.m_referenceTarget.value()) {
    if (m_row) AutoScrollTarget::SetTarget(*m_row);
  }
  ~AutoScrollHandler() override {
    if (m_row) AutoScrollTarget::CleanTarget(*m_row);
  }

 private:
  const Weak<VeskTableItem> m_row;
};

// Has nothing on the screen. Its existence is the whole effect: while it is among the tutorial's
// objects, it can be asked which purchase it stands for.
class FreePurchaseHandler final : public ITutorialObjectHandler {
 public:
  explicit FreePurchaseHandler(TutorialFreePurchaseId purchase) : m_purchase(purchase) {}
  TutorialFreePurchaseId freePurchase() const override { return m_purchase; }

 private:
  const TutorialFreePurchaseId m_purchase;
};

// Those of its kind that no other object of the tutorial is. What lies below something else counts only when
// the content says where to look, and there is nothing better.
GameEntity* findItem(const TutorialState& tutorial, const TutorialObjectGameEntity& definition) {
  // Built once and shared by later calls, as it depends on nothing in the definition.
  static const GameBlockerNodeFilter usable(GameMatcher()
                                                .AllOf<DefinitionComponent>()
                                                .AnyOf<SelectableComponent, MatchableComponent>()
                                                .NoneOf<DeadComponent>());
  const GameEntityDefinition* target =
      definition.m_targetEntity ? definition.m_targetEntity->GetGameEntityDefinition() : nullptr;
  const GameGrid* grid = CurrentGrid();
  auto& random = Injection::Need<RandomNumberGenerators>();
  if (!target || !grid) return nullptr;
  // Being covered matters just for kinds that can be selected. For other kinds each match counts
  // as found, wherever it lies in its cell.
  const bool isSelectable = target->HasComponentDefinition<SelectableComponent::Definition>();
  std::vector<GameEntity*> found, covered;
  for (GameGridNode* node : grid->GetNodes()) {
    if (definition.m_restrictTiles && !contains(definition.m_restrictedTiles, node->position)) continue;
    const GameEntity* const top = usable.First(*node);
    for (GameEntity* item : node->GetEntities()) {
      // Leaving out what is already an object of the tutorial lets two descriptions of the same
      // kind end up with two different items, as long as the first is known to the tutorial before
      // the second is looked for.
      if (item->definition() != target || item->has<DeadComponent>() || tutorial.IsObject(*item)) continue;
      (isSelectable && item != top ? covered : found).push_back(item);
    }
  }
  if (found.empty() && definition.m_restrictTiles) found = covered;
  if (found.empty()) return nullptr;
  // The draw is made from the gameplay generator and moves it on, even with a single candidate.
  // The empty list had to be ruled out first, as there would be no index to draw.
  if (!definition.m_prioritiseNewItem) return found[size_t(random.gameplay.GetInt(int32_t(found.size())))];
  // The highest id stands for the newest item: of the ids 12, 40 and 31, the item with 40 is
  // taken.
  return *std::ranges::max_element(
      found, {}, [](const GameEntity* item) { return item->get<IdComponent>().value; });
}

// Something that the player can pick up, and that no customer wants, if there is any.
GameEntity* findAnyItem(const TutorialObjectAnyGameEntity& definition) {
  // All four components are required, so an item that can be selected but not dragged or matched
  // is passed over.
  static const GameBlockerNodeFilter movable(
      GameMatcher()
          .AllOf<DefinitionComponent, SelectableComponent, MatchableComponent, DraggableComponent>()
          .NoneOf<DeadComponent>());
  // Blockers are refused in each case, and the two flags of the definition add generators and
  // rewards to that.
  GameMatcher unwanted = GameMatcher().AnyOf<BlockerComponent>();
  if (definition.m_noGenerators) unwanted.AnyOf<GeneratorComponent>();
  if (definition.m_noConsumables) unwanted.AnyOf<RewardComponent>();
  const GameGrid* grid = CurrentGrid();
  if (!grid) return nullptr;
  GameEntity* found = nullptr;
  for (const GameGridNode* node : grid->GetNodes()) {
    GameEntity* const item = movable.First(*node);
    // The first candidate is taken whatever it is, and a later one replaces it if it is no goal.
    // With goal A, free B, goal C and free D, the choice goes from A to B, stays, and ends at D.
    // When all are goals, the first remains.
    if (item && !unwanted.matches(*item) && (!found || !item->has<GoalTargetComponent>())) found = item;
  }
  return found;
}

// A row named by the content goes before the customer type. It is resolved to what runs for it,
// such as an order or an event, and the customers are then asked for the item that shows this.
AbstractMergerUIGoalsItem* findCustomer(const TutorialObjectCustomer& definition) {
  const MergerUIGoalsController* customers = TutorialTriggers::Customers();
  if (!customers) return nullptr;
  if (const VeskTableItem* reference = definition.m_referenceObject.value())
    return customers->GetGoalItemForObject(TutorialObjectReferenceUtil::FindContextObject(reference));
  switch (definition.m_customerType) {
    case CustomerType::Ready:
      return customers->GetFirstReadyCustomer();
    case CustomerType::AnyProceduralOrder:
      return customers->GetFirstActiveCustomer<ProceduralGameplayOrder>();
    case CustomerType::CallACustomer:
      return customers->GetCallACustomer();
    // Types without a case of their own end here and accept the first active customer.
    default:
      return customers->GetFirstActiveCustomer();
  }
}

// Looks just at the head of the queue. If the wanted item is second, the result is null until the
// one before it has left. What is returned is the queue's item among the customers, not a picture
// of the wanted item.
CoreDeeplinkRewardQueueItem* findQueue(const TutorialObjectQueuedItem& wanted) {
  const MergerUIGoalsController* customers = TutorialTriggers::Customers();
  const auto* board = Injection::Get<IBoardManager>();
  const auto* next = board && board->itemQueue() ? board->itemQueue()->GetNextItem() : nullptr;
  const GameEntityDefinition* item =
      wanted.m_targetEntity ? wanted.m_targetEntity->GetGameEntityDefinition() : nullptr;
  if (!customers || !customers->deeplinkController() || !next || !item || !next->ContainsGameEntity(*item))
    return nullptr;
  return customers->deeplinkController()->GetDeepLinkItem<CoreDeeplinkRewardQueueItem>();
}

// Of those over the town: the one about the next task, or one that somebody says.
BubbleController* findBubble(BubbleSource source) {
  for (auto* bubble : Injection::Need<WorldBubblesController>().object().findAllBelow<BubbleController>()) {
    const bool isTask = dynamic_cast<const MapProgressionBubbleController*>(bubble);
    // Both sides are yes or no, so a task source takes a progression bubble, and another source
    // takes a bubble of another class. Hidden bubbles are passed over.
    if (bubble->isShown() && isTask == (source == BubbleSource::Task)) return bubble;
  }
  return nullptr;
}

// The player's own row, as far as it can be seen.
SceneObject* findPlayer(const TutorialObjectLeaderboardPlayer& wanted) {
  // The layer is null while that popup isn't open, and then there is no row to point at.
  const BaseUILayer* layer =
      Injection::Need<OstrelUIController>().GetLayer(TutorialTriggers::LayerOf(wanted.m_uiLayer));
  if (!layer) return nullptr;
  for (const auto* list : layer->object().findAllBelow<LeaderboardContainer>()) {
    if (!TutorialTriggers::IsNamed(list->object(), wanted.m_containerName)) continue;
    for (const auto* row : list->object().findAllBelow<LeaderboardCurrentPlayerEntry>()) {
      // A row without a canvas group can't be faded and counts as seen. One at 0.1 or below is as
      // good as invisible, and the search goes on to the next.
      if (!row->canvasGroup() || row->canvasGroup()->m_alpha > 0.1f) return &row->object();
    }
  }
  return nullptr;
}

// It keeps its place, unless its list has more than can be seen at once.
SceneObject* findEntryPoint(const VeskTableItem* row) {
  // This search can change the screen: a button in a list that is too long is moved to the top, so
  // that it can be seen and touched.
  EntrypointPlaceholder* button = TutorialObjectReferenceUtil::FindEntryPoint(row);
  if (!button) return nullptr;
  const auto* list = button->object().findAbove<ScrollView>();
  // The one unit of slack keeps rounding from counting as overflow. In a view of 400, content of
  // 400.6 stays where it is, and content of 480 is moved.
  if (list && list->m_content->size().y > list->viewport().size().y + 1) {
    // The controller can be used without a test, since FindEntryPoint gets its button from it and
    // gives null without it.
    auto& all = *Injection::Need<MetaHudController>().entryPointController();
    all.ScrollEntrypointListToTop(button->location());
    all.MoveEntrypointToTop(*button);
  }
  return &button->object();
}

// The first collider stands for the whole place. Null when there is no place, no collider, or an
// empty reference in front.
const MapObjectDefinition* markOf(const MapUpgradeDefinition* place) {
  return place && !place->m_colliderList.empty() ? place->m_colliderList.front().value() : nullptr;
}

// Hands on the place's own camera position, so that the map shows the place as it does for the
// upgrade and not just centred on its collider.
Ref<ITutorialObjectHandler> placeInTown(const MapUpgradeDefinition* place) {
  if (!markOf(place)) return nullptr;
  return make<MapObjectHandler>(markOf(place), place->m_activeCameraPosition);
}

// Both corners belong to the area and may be given in either order: {3,2} and {1,2} give {1,2},
// {2,2} and {3,2}. The pairs from minmax refer to the fields of the area, so they must not be fed
// with temporaries.
std::vector<Vector2Int> tilesOf(const TutorialObjectGridArea& area) {
  std::vector<Vector2Int> tiles;
  const auto [left, right] = std::minmax(area.m_min.x, area.m_max.x);
  const auto [low, high] = std::minmax(area.m_min.y, area.m_max.y);
  for (int32_t y = low; y <= high; ++y) {
    for (int32_t x = left; x <= right; ++x) tiles.push_back({x, y});
  }
  return tiles;
}

// Passes null on, so that a search without a result can go straight into a handler.
SceneObject* objectOf(const Component* component) { return component ? &component->object() : nullptr; }

// A new object takes a line here, and its class where none of those above will do.
const auto& tutorialObjects() {
  // Built at the first call and kept. Entries with a function do their search while the object is
  // made, and a null result is left to the handler's isThere.
  static const auto kinds =
      KindsOf<ITutorialObjectHandler, const TutorialObject, TutorialState&>()
          .Add<TutorialObjectTemplate, TemplateHandler>()
          .Add<TutorialObjectUI, UIHandler>()
          .Add<TutorialObjectGameEntity>([](const auto& item, TutorialState& tutorial) {
            return make<GameEntityHandler>(findItem(tutorial, item));
          })
          .Add<TutorialObjectAnyGameEntity>(
              [](const auto& item, TutorialState&) { return make<GameEntityHandler>(findAnyItem(item)); })
          .Add<TutorialObjectGridTiles>(
              [](const auto& tiles, TutorialState&) { return make<TilesHandler>(tiles.m_tiles); })
          .Add<TutorialObjectGridArea>(
              [](const auto& area, TutorialState&) { return make<TilesHandler>(tilesOf(area)); })
          .Add<TutorialObjectCustomer>([](const auto& customer, TutorialState&) {
            return make<CustomerHandler>(findCustomer(customer));
          })
          .Add<TutorialObjectQueuedItem>([](const auto& item, TutorialState&) {
            return make<SceneObjectHandler>(objectOf(findQueue(item)));
          })
          .Add<TutorialObjectEntryPoint>([](const auto& button, TutorialState&) {
            return make<SceneObjectHandler>(findEntryPoint(button.m_referenceObject.value()));
          })
          .Add<TutorialObjectLeaderboardPlayer>(
              [](const auto& player, TutorialState&) { return make<SceneObjectHandler>(findPlayer(player)); })
          .Add<TutorialObjectCollectionAlbum>([](const auto& album, TutorialState&) {
            return make<SceneObjectHandler>(CardLessons::FindAlbum(album.m_findRequirement));
          })
          .Add<TutorialObjectCollectionCard>([](const auto& card, TutorialState&) {
            return make<SceneObjectHandler>(CardLessons::FindCard(card.m_findRequirement));
          })
          .Add<TutorialObjectBubble>([](const auto& bubble, TutorialState&) {
            return make<SceneObjectHandler>(objectOf(findBubble(bubble.m_bubbleSource)));
          })
          .Add<TutorialObjectScene>([](const auto& object, TutorialState&) {
            // No view is given, so the camera goes to the position of the object itself.
            return make<MapObjectHandler>(object.m_sceneObject.value(), std::nullopt);
          })
          .Add<TutorialObjectMapUpgrade>(
              [](const auto& place, TutorialState&) { return placeInTown(place.m_upgrade.value()); })
          .Add<TutorialObjectMapMultipleUpgrade>([](const auto& places, TutorialState&) {
            for (const MapUpgradeDefinition* place : ExtractValues(places.m_upgrade)) {
              // Takes the first place that offers a choice, meaning more than one available
              // variant. One without a mark is skipped here, or it would end the search with null.
              if (markOf(place) && GetAvailableVariants(*place).size() > 1) return placeInTown(place);
            }
            // Spelled out as a Ref, because both returns of the lambda must have the same type.
            return Ref<ITutorialObjectHandler>();
          })
          .Add<TutorialObjectFreePurchase>([](const auto& purchase, TutorialState&) {
            return make<FreePurchaseHandler>(purchase.m_purchaseId);
          })
          .Add<TutorialObjectAutoScroll, AutoScrollHandler>();
  return kinds;
}

}  // namespace

// Needs the content alone and no running tutorial, so content can be checked before anything is
// started.
bool IsTutorialObjectPlayed(const VeskItem& object) { return tutorialObjects().Plays(object); }

Ref<ITutorialObjectHandler> MakeTutorialObject(TutorialState& tutorial, const TutorialObject& definition) {
  const Ref<ITutorialObjectHandler> handler = tutorialObjects().Create(definition, tutorial);
  // Null covers both a class without an entry and a target that isn't there. In the second case
  // the handler is destroyed on return, and its destructor undoes what its constructor did.
  return handler && handler->isThere() ? handler : nullptr;
}

}  // namespace mirrowen
