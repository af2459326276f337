/*
 * Holds the saved state of one board as a set of parts, each wrapping a copy of its own record. A
 * setter on a part raises that part's onChange, which the board passes on as its own, so an owner
 * need listen in one place. Loading replaces the records without raising anything; saving collects
 * copies from the parts into a new board record.
 */
#include "save/gameplay/BoardModel.h"

#include <algorithm>

#include "foundation/Log.h"
#include "foundation/MoravelStringUtil.h"

namespace mirrowen {

void OrdersModel::LoadFromDto(const Ref<GameplayOrdersModelDto>& dto) {
  BoardModelPart::LoadFromDto(dto);
  // The copied record replaces the one that the constructor filled, and its progress records may
  // be null, so the gaps are filled again after each load.
  fillGaps();
}

template <class Dto>
static void fill(Ref<Dto>& record) {
  if (!record) record = make<Dto>();
}

void OrdersModel::fillGaps() {
  fill(m_dto->m_playerLevelOrders);
  fill(m_dto->m_identifiedOrders);
  fill(m_dto->m_timedOrders);
  fill(m_dto->m_generation);
}

void InventoryModel::SetEntities(std::vector<Ref<GameEntityDto>> stored,
                                 std::vector<Ref<GameEntityDto>> extra) {
  // Assigned without raising a change; the setter on the next line raises it, when both rows are
  // already new.
  m_dto->m_storedEntities = std::move(stored);
  SetExtraStoredEntities(std::move(extra));
}

int32_t InventoryModel::GetSlotPurchasesForCurrency(CurrencyId currency) const {
  const auto found = m_purchases.find(currency);
  return found == m_purchases.end() ? 0 : found->second;
}

void InventoryModel::LoadFromDto(const Ref<GameplayInventoryModelDto>& dto) {
  BoardModelPart::LoadFromDto(dto);
  // Without a record the base class keeps its old one, so the purchase counts stay too.
  if (!dto) return;
  m_purchases[CurrencyId::Gems] = dto->m_gemSlotsPurchased;
  m_purchases[CurrencyId::Hearts] = dto->m_heartSlotsPurchased;
}

Ref<GameplayInventoryModelDto> InventoryModel::SaveToDto() const {
  Ref<GameplayInventoryModelDto> dto = BoardModelPart::SaveToDto();
  // While the game runs the counts live in m_purchases, not in m_dto, so they have to be written
  // into the copy here.
  dto->m_gemSlotsPurchased = GetSlotPurchasesForCurrency(CurrencyId::Gems);
  dto->m_heartSlotsPurchased = GetSlotPurchasesForCurrency(CurrencyId::Hearts);
  return dto;
}

void BonusItemModel::RegisterPurchase(Ref<GameEntityDto> item, DateTime now) {
  const auto purchase = make<BonusItemPurchaseDto>();
  purchase->m_gameEntity = std::move(item);
  purchase->m_purchaseDate = now;
  // The latest purchase goes to the front, so that cutting the end on saving drops the oldest.
  m_dto->m_purchaseHistory.insert(m_dto->m_purchaseHistory.begin(), purchase);
  RegisterChange();
}

Ref<GameplayBonusItemModelDto> BonusItemModel::SaveToDto() const {
  constexpr size_t savedPurchases = 50;
  Ref<GameplayBonusItemModelDto> dto = BoardModelPart::SaveToDto();
  // Cuts the copy, not the history in memory. The minimum keeps resize from padding a short list
  // with empty entries: 12 purchases stay 12, while 60 become the latest 50.
  dto->m_purchaseHistory.resize(std::min(dto->m_purchaseHistory.size(), savedPurchases));
  return dto;
}

BoardModel::BoardModel() {
  const auto forward = [this](auto& part) { part.onChange.add(*this, [this] { onChange.raise(); }); };
  forward(*m_grid);
  forward(*m_orders);
  forward(*m_inventory);
  forward(*m_itemQueue);
  forward(*m_spawnQueue);
  forward(*m_boardTracking);
  forward(*m_callACustomer);
  forward(*m_bonusItem);
}

void BoardModel::SetBoardId(const BoardId& id) {
  if (id == m_boardId) return;
  // A board that has an id keeps it. Setting the same id again has already returned silently
  // above; a different one is logged and ignored.
  if (!MoravelStringUtil::IsBlank(m_boardId.id)) {
    Log::Error("Board Id already set=" + m_boardId.id + ", trying to change to " + id.id);
    return;
  }
  m_boardId = id;
  onChange.raise();
}

void BoardModel::SetBoardDefinitionId(std::string id) {
  m_boardDefinitionId = std::move(id);
  onChange.raise();
}

bool BoardModel::LoadFromDto(const GameplayBoardDto* dto) {
  if (!dto) return false;
  // Assigned directly, since SetBoardId would refuse to replace an id and would raise a change.
  m_boardId = dto->m_boardId;
  m_boardDefinitionId = dto->m_boardDefinitionId;
  m_grid->LoadFromDto(dto->m_board);
  m_orders->LoadFromDto(dto->m_orders);
  m_inventory->LoadFromDto(dto->m_inventory);
  m_itemQueue->LoadFromDto(dto->m_itemQueue);
  m_spawnQueue->LoadFromDto(dto->m_spawnQueue);
  m_boardTracking->LoadFromDto(dto->m_boardTracking);
  m_callACustomer->LoadFromDto(dto->m_callACustomer);
  m_bonusItem->LoadFromDto(dto->m_bonusItem);
  return true;
}

Ref<GameplayBoardDto> BoardModel::SaveToDto() const {
  Ref<GameplayBoardDto> dto = make<GameplayBoardDto>();
  dto->m_boardId = m_boardId.id;
  dto->m_boardDefinitionId = m_boardDefinitionId;
  dto->m_board = m_grid->SaveToDto();
  dto->m_orders = m_orders->SaveToDto();
  dto->m_inventory = m_inventory->SaveToDto();
  dto->m_itemQueue = m_itemQueue->SaveToDto();
  dto->m_spawnQueue = m_spawnQueue->SaveToDto();
  dto->m_boardTracking = m_boardTracking->SaveToDto();
  dto->m_callACustomer = m_callACustomer->SaveToDto();
  dto->m_bonusItem = m_bonusItem->SaveToDto();
  return dto;
}

}  // namespace mirrowen
