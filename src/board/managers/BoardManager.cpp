/*
 * Builds the managers of a board's parts, starts and ends them together, and answers for them
 * through IBoardManager. The constructor makes the parts in the order of the fields; SetModel must
 * come before Initialize, which hands the model to each part. The IBoardManager methods reach the
 * fields through board(), which is the object itself for a BoardManager and may be null for a
 * BoardProxy, so they have an answer for the case without a board.
 */
#include "board/managers/BoardManager.h"

#include "board/managers/BoardAssetManager.h"
#include "board/managers/BoardTrackingManager.h"
#include "board/managers/BonusItemManager.h"
#include "board/managers/CallACustomerManager.h"
#include "board/managers/GridManager.h"
#include "board/managers/IBoardOwner.h"
#include "board/managers/InventoryManager.h"
#include "board/managers/ItemQueueManager.h"
#include "board/managers/SpawnQueueManager.h"
#include "board/orders/LegacyOrdersManager.h"
#include "board/orders/OrdersManager2.h"
#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/gameplay/BonusItemSettings.h"
#include "content/data/orders/OrderSettings.h"
#include "foundation/Log.h"
#include "foundation/MoravelStringUtil.h"

namespace mirrowen {

// The component is on the list as soon as it is made, so the order of these calls is the order in
// which the parts are initialised and destroyed. m_components must stay declared above the parts,
// since their initialisers already fill it.
template <class T>
Ref<T> BoardManager::addComponent() {
  const Ref<T> component = make<T>();
  m_components.push_back(component);
  return component;
}

// Null for a board without customers.
Ref<AbstractOrdersManager> BoardManager::makeOrders() {
  // m_definition is the first field and so is set before this runs. Missing settings fail both
  // casts, and then no orders manager is made or listed.
  const AbstractOrderSettings* settings = m_definition->m_orderSettings.value();
  if (dynamic_cast<const DefaultOrderSettings*>(settings)) return addComponent<OrdersManager2>();
  if (dynamic_cast<const LegacyOrderSettings*>(settings)) return addComponent<LegacyOrdersManager>();
  return nullptr;
}

BoardManager::BoardManager(BoardDefinition& definition)
    : m_definition(&definition),
      m_itemQueue(addComponent<ItemQueueManager>()),
      m_inventory(addComponent<InventoryManager>()),
      m_grid(addComponent<GridManager>()),
      m_orders(makeOrders()),
      m_assetManager(addComponent<BoardAssetManager>()),
      m_spawnQueueManager(addComponent<SpawnQueueManager>()),
      m_boardTrackingManager(addComponent<BoardTrackingManager>()),
      m_callACustomerManager(addComponent<CallACustomerManager>()),
      m_bonusItemManager(addComponent<BonusItemManager>()) {}

BoardManager::~BoardManager() = default;

// Links both sides. An owner that already refers to this board is left alone, so a repeated call
// does nothing.
void BoardManager::SetBoardOwner(IBoardOwner& owner) {
  if (owner.boardManagerReference() == this) return;
  m_boardOwner = &owner;
  owner.SetBoardManagerReference(this);
}

void BoardManager::Initialize() {
  for (const Ref<AbstractBoardManagerComponent>& component : m_components) {
    component->Initialize(*this, *m_model);
  }
  // Set before the event, so that listeners find the board initialised.
  m_isInitialized = true;
  onInitialised.raise(*this);
}

void BoardManager::Destroy() {
  // Listeners go first, then the parts, which get Destroy just when they had Initialize. The part
  // fields still hold their objects after the list is cleared, so inventory() and the like give
  // the ended parts until the board itself goes.
  onInitialised.clear();
  if (m_isInitialized) {
    for (const Ref<AbstractBoardManagerComponent>& component : m_components) component->Destroy();
  }
  m_components.clear();
  m_isInitialized = false;
}

void BoardManager::OnStoreInitialised() {
  if (m_orders) m_orders->OnStoreInitialised();
}

bool BoardManager::BoardGameEntityFilter(const std::string& itemId) const {
  return m_definition && m_definition->AcceptsItem(itemId);
}

// ---- What others ask of a board

template <class T>
static T* partOf(const BoardManager* board, const Ref<T> BoardManager::*part) {
  // IBoardManager is a friend and may name the private fields; this function gets them as member
  // pointers and needs no access of its own.
  return board ? (board->*part).get() : nullptr;
}

BoardId IBoardManager::boardId() const {
  return board() && board()->m_model ? board()->m_model->boardId() : BoardId();
}
BoardDefinition* IBoardManager::definition() const { return board() ? board()->m_definition.get() : nullptr; }
IBoardOwner* IBoardManager::boardOwner() const { return board() ? board()->m_boardOwner.get() : nullptr; }
// A board without an owner counts as open.
bool IBoardManager::isOpen() const { return !boardOwner() || boardOwner()->isOpen(); }
InventoryManager* IBoardManager::inventory() const { return partOf(board(), &BoardManager::m_inventory); }
ItemQueueManager* IBoardManager::itemQueue() const { return partOf(board(), &BoardManager::m_itemQueue); }
AbstractOrdersManager* IBoardManager::orders() const { return partOf(board(), &BoardManager::m_orders); }
GridManager* IBoardManager::grid() const { return partOf(board(), &BoardManager::m_grid); }
SpawnQueueManager* IBoardManager::spawnQueueManager() const {
  return partOf(board(), &BoardManager::m_spawnQueueManager);
}
BoardTrackingManager* IBoardManager::boardTrackingManager() const {
  return partOf(board(), &BoardManager::m_boardTrackingManager);
}
CallACustomerManager* IBoardManager::callACustomerManager() const {
  return partOf(board(), &BoardManager::m_callACustomerManager);
}
BonusItemManager* IBoardManager::bonusItemManager() const {
  return partOf(board(), &BoardManager::m_bonusItemManager);
}
BoardAssetManager* IBoardManager::assetManager() const {
  return partOf(board(), &BoardManager::m_assetManager);
}

// The owner's id wins unless it is blank; with neither owner nor definition the id is empty.
std::string IBoardManager::trackingId() const {
  const std::string owners = boardOwner() ? boardOwner()->boardTrackingId() : "";
  if (!MoravelStringUtil::IsBlank(owners)) return owners;
  return definition() ? definition()->id() : "";
}

const BonusItemSettings* IBoardManager::bubbleSettings() const {
  const BoardDefinition* content = definition();
  return content ? content->m_bonusItemSettings.value() : nullptr;
}

CurrencyId IBoardManager::energyType() const {
  // No definition counts as the main board, without an error. A type that the cases lack falls out
  // of the switch and is logged before it gets the same energy.
  const BoardType type = definition() ? definition()->m_boardType : BoardType::Main;
  switch (type) {
    case BoardType::Main:
      return CurrencyId::Energy;
    case BoardType::Toyshop:
      return CurrencyId::ToyshopEnergy;
    case BoardType::Arcade:
      return CurrencyId::ArcadeEnergy;
  }
  Log::Error("[BoardManager] GetEnergyType => No energy type defined for board type '" +
             std::to_string(int32_t(type)) + "', will default to Main board energy.");
  return CurrencyId::Energy;
}

}  // namespace mirrowen
