#pragma once

#include <string>

#include "content/data/currency/CurrencyAmount.h"
#include "engine/Event.h"
#include "engine/Hash.h"
#include "foundation/EventDispatcher.h"

namespace mirrowen {

class GameplayScreenController;
class LoadQueue;
class MapUpgradeDefinition;
class MetaItemPreviewDisplayPopup;
class ShopItemDefinitionUpgradeOption;

struct MetaItemPreviewData {
  // What all have: that decoration, in that popup.
  static MetaItemPreviewData Of(const ShopItemDefinitionUpgradeOption& shopItem,
                                const Guid& popup,
                                const std::string& trackingSource);

  Weak<const ShopItemDefinitionUpgradeOption> shopItem;
  std::string itemName;
  // A MetaItemPreviewDisplayPopup.
  Guid previewDisplayTemplate = guidOfPath("templates/MetaItemPreviewDisplayPopup");
  int32_t cost = 0;
  CurrencyId currency = CurrencyId::Gems;
  bool canBuy = false;
  std::string trackingSource, trackingItemName;
  bool isPremium = false;
  // The goal of a live event that it is the prize for; -1 for none.
  int32_t liveOpGoalIndex = -1;
  // Says what is missing before anybody has tried to buy.
  bool forceShowTooltip = false;
  // It has just become the player's: the town cheers once he looks at it.
  bool isGiven = false;
};

// Shows a decoration in its place in town, to be bought or just given. Whatever covers the town steps aside
// and comes back with Cleanup, which also brings back what the player has there unless he has just confirmed.
//
// A popup that closes says onCancel, also when it closes because of a confirmation: after it.
class MetaItemPreviewRunner final : public Object {
 public:
  ~MetaItemPreviewRunner() override;

  // With the item's name and the option; -1 for a cancel.
  Event<const std::string&, int32_t> onCancel, onSelectionConfirmed;

  void Configure(const MetaItemPreviewData& data);
  void Start();
  void Cleanup();

  // For the popup.
  void OnConfirmSelection(int32_t option);
  void OnCancel();

 private:
  void clearView();
  void activate();
  void lookThere();
  void closePopup();

  MetaItemPreviewData m_previewData;
  Weak<MapUpgradeDefinition> m_upgradeDefinition;
  // What has to be there before the player looks.
  Ref<LoadQueue> m_loadQueue;
  Weak<MetaItemPreviewDisplayPopup> m_previewPopup;
  Weak<GameplayScreenController> m_hiddenScreen;
  int32_t m_previousIndex = -1, m_shownIndex = -1;
  bool m_itemBought = false, m_hasHiddenBank = false;
};

}  // namespace mirrowen
