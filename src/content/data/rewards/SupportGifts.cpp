/*
 * Binds the fields of the rewards that support sends and describes some of them to tools. Ids are
 * printed as they arrived, with no lookup of a row. The gift list uses the general reward union,
 * so it can hold ordinary rewards beside the support kinds.
 */
#include "content/data/rewards/SupportGifts.h"

#include "content/data/rewards/RewardDefinition.h"
#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(RewardItemSupportGameEntity, FIELD(1, m_entityIds), FIELD(2, m_boardId))

MIRROWEN_FIELDS(RewardItemSupportShopItem, FIELD(1, m_itemIds))

MIRROWEN_FIELDS(RewardItemSupportProgressionAdjustment, FIELD(1, m_level), FIELD(2, m_progression))

MIRROWEN_FIELDS(RewardItemSupportCurrencySpentAdjustment, FIELD(1, m_currencyType))

MIRROWEN_FIELDS(RewardItemSupportTipJarInProgress)

MIRROWEN_FIELDS(SupportGiftsDto, FIELD(1, m_gifts).of(RewardItemInheritance))

std::string RewardItemSupportGameEntity::GetDescriptiveString() const {
  // The amount appears once because it applies to the whole list. Two ids give a heading with the
  // amount and then one line for each id.
  if (m_entityIds.empty()) return "Game Entity: No rewards set";
  if (m_entityIds.size() == 1) return "Game Entity: #cmsid[" + m_entityIds[0] + "] " + amountInMarkup();
  std::string text = "Game Entities " + amountInMarkup();
  for (const std::string& id : m_entityIds) text += "\n - " + id;
  return text;
}

std::string RewardItemSupportProgressionAdjustment::GetDescriptiveString() const {
  return "Progression Adjustment: story=" + m_progression + ", level=" + std::to_string(m_level);
}

std::string RewardItemSupportCurrencySpentAdjustment::GetDescriptiveString() const {
  return "Currency Spent Adjustment: " + std::string(enumName<CurrencyId>(int32_t(m_currencyType))) + " " +
         amountInMarkup();
}

}  // namespace mirrowen
