/*
 * Stores the state of the tip jar, the products of the token shop and two sets of key and value
 * strings. The shop reuses the catalog type of the purchase records, with one catalog each for
 * daily, weekly and permanent products, and keeps a refresh time for the first two.
 */
#pragma once

#include "content/framework/VeskItem.h"
#include "engine/Time.h"

namespace mirrowen {

class BankCatalogDto;
class TitleDataModelKVPDto;

enum class TipJarStatus : int32_t {
  // Must stay 0: the empty braces on m_status yield 0, so a new tip jar starts as unavailable.
  Unavailable = 0,
  Filling = 1,
  Full = 2,
  Purchasing = 3,
  Cooldown = 4,
  Hibernation = 5,
};

class TipJarModelDto : public VeskItem {
 public:
  TipJarStatus m_status = {};
  std::vector<float> m_announcementLevelsSeen;
  DateTime m_reachedFullStatusDateTime;
  std::string m_activeTipJarId;
  std::string m_selectedChaser;
  MIRROWEN_RECORD(TipJarModelDto, VeskItem)
};

class TokenShopModelDto : public VeskItem {
 public:
  Ref<BankCatalogDto> m_dailyProducts;
  Ref<BankCatalogDto> m_weeklyProducts;
  Ref<BankCatalogDto> m_permanentProducts;
  DateTime m_dailyRefreshTime;
  DateTime m_weeklyRefreshTime;
  MIRROWEN_RECORD(TokenShopModelDto, VeskItem)
};

// The pairs are kept in lists and not in maps, so the type itself does not rule out a key that
// occurs twice.
class TitleDataModelDto : public VeskItem {
 public:
  std::vector<Ref<TitleDataModelKVPDto>> m_titleData;
  std::vector<Ref<TitleDataModelKVPDto>> m_playerData;
  MIRROWEN_RECORD(TitleDataModelDto, VeskItem)
};

class TitleDataModelKVPDto : public VeskItem {
 public:
  std::string m_key;
  std::string m_value;
  MIRROWEN_RECORD(TitleDataModelKVPDto, VeskItem)
};

}  // namespace mirrowen
