#pragma once

#include <string>
#include <vector>

#include "foundation/EventDispatcher.h"
#include "foundation/IManager.h"
#include "foundation/InjectionContext.h"

namespace mirrowen {

class MapUpgradeDefinition;
class RewardsManager;
class ShopItemDefinition;

// On the meta game's bus: a place in town was decorated, with the option of that number.
struct UpgradeChoiceMadeEvent : IEvent {
  std::string id, textOfChoice;
  bool isRedecoration;
  std::string context;
};

// The decorations that the player owns. Those for a place in town unlock it, and are put there at once.
class ItemShopManager final : public IManager {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  void Initialize() override;

  // Costs nothing: whoever sells the item takes the money.
  void PurchaseItem(const ShopItemDefinition& item);
  bool IsItemPurchased(const ShopItemDefinition& item) const;

  const std::vector<MapUpgradeDefinition*>& unlockedMapUpgrades() const { return m_unlockedMapUpgrades; }
  bool IsUpgradeUnlockedByPurchase(const MapUpgradeDefinition& upgrade) const;

 private:
  void unlock(const ShopItemDefinition& item);
  void readOldAnnouncements();

  std::vector<MapUpgradeDefinition*> m_unlockedMapUpgrades;
};

// Decorations, and the adjustments that support makes to the story.
void addStoryRewards(RewardsManager& rewards);

}  // namespace mirrowen
