/*
 * Turns rewards, currencies and board items into pictures on a tile, with an amount, and lays them
 * out in panels. SetReward for a whole reward clears the cell, picks a branch by the reward's
 * type, falls back to a name if no picture came of it, and writes the amount near the end. The
 * smaller setters lead to show for one picture or showPile for several, and do not clear what was
 * there. m_items remembers the board items on display for the details popup. RewardsPanel adds up
 * equal rewards first and gives them one cell.
 */
#include "meta/hud/RewardImageDisplay.h"

#include <algorithm>
#include <map>

#include "board/BoardRewards.h"
#include "board/GameEntityDtoUtil.h"
#include "board/GameplayItemQueueItem.h"
#include "board/hud/ItemDetailsPopup.h"
#include "board/managers/IBoardManager.h"
#include "content/CMSService.h"
#include "content/data/collection/CollectionDatabase.h"
#include "content/data/collection/CollectionFeatureConfig.h"
#include "content/data/collection/PackDefinitions.h"
#include "content/data/currency/RewardTypeSettings.h"
#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/EconomyAndRewardComponents.h"
#include "content/data/gameplay/InventoryDefinitions.h"
#include "content/data/gameplay/ItemBasicComponents.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/gameplay/SpawnDefinitions.h"
#include "content/data/gameplay/ViewAndSequenceComponents.h"
#include "content/data/map/ShopItemDefinition.h"
#include "content/data/rewards/CollectionRewards.h"
#include "content/data/rewards/GoodCauseRewards.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/data/rewards/RewardItems.h"
#include "content/data/rewards/SupportGifts.h"
#include "content/data/settings/InboxSettings.h"
#include "content/data/settings/SettingsDatabase.h"
#include "content/data/settings/UISettings.h"
#include "content/data/shared/ContentDatabase.h"
#include "economy/CurrencyName.h"
#include "engine/assets/Assets.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/Panel.h"
#include "engine/canvas/RectTransform.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "liveops/LiveOpExtensionMethods.h"
#include "meta/collection/PackHistory.h"
#include "meta/hud/RewardContents.h"
#include "meta/rewards/RewardSettingsController.h"
#include "meta/tipjar/TipJarManager.h"
#include "save/records/board/BoardItemSaveRecords.h"
#include "ui/localisation/Loc.h"
#include "ui/widgets/AssetImage.h"

namespace mirrowen {

COMPONENT_TYPE(FallbackRewardDisplay, Component, (m_label))
COMPONENT_TYPE(RewardImageDisplay,
               Component,
               (m_image, m_amount, m_tile, m_shouldShowLabelAtZeroAmount, m_showEntityAmount),
               (ShowItemDetailsPopup))
COMPONENT_TYPE(RewardsPanel, Component, (m_cell))

void RewardImageDisplay::Clear() {
  if (m_image) m_image->Clear();
  if (m_amount) m_amount->m_text.clear();
  if (m_fallback) m_fallback->destroy();
  if (m_pile) m_pile->destroy();
  m_items.clear();
  // Only the action goes; whether the button is active is decided later by its SetItem or
  // SetReward.
  if (auto* contents = object().findBelow<RewardContentsButton>(Inactive::Include))
    contents->onPreview.clear();
}

bool RewardImageDisplay::HasItems() const { return (m_image && m_image->isSet()) || m_fallback || m_pile; }

void RewardImageDisplay::show(const Ref<VeskAssetReferenceWrapper>& picture,
                              const char* tileStyle,
                              const PackDefinition* pack) {
  // The tile takes its colour even if there turns out to be no picture.
  if (m_tile) m_tile->m_style = tileStyle;
  if (!m_image || !picture) return;
  // The listener of an earlier pack has to go, or it would colour the next picture too, whatever
  // that is.
  m_image->onDrawn.remove(*this);
  // Added before Show, so that it is in place however soon the picture is drawn.
  if (pack)
    m_image->onDrawn.add(*this, [known = Ref(pack)](const SceneObject& look) { ColourPack(look, *known); });
  m_image->Show(assetGuid(picture));
}

void RewardImageDisplay::showName(const std::string& name) {
  const Guid source = assetGuid(CMS::settings()->m_uiSettings->m_defaultRewardDisplayPrefab);
  const Ref<Object> asset = Injection::Need<Assets>().loadNow(source);
  const auto* look = dynamic_cast<const Template*>(asset.get());
  auto* display = look ? look->instantiate(object()).find<FallbackRewardDisplay>() : nullptr;
  if (!display) return Log::Error("There is no template for rewards without a picture");
  // Kept so that HasItems counts the name as content and Clear can destroy it.
  m_fallback = &display->object();
  display->m_label->m_text = name;
}

void RewardImageDisplay::SetReward(const RewardTypeSettings& settings) { show(settings.m_icon, "tile"); }

// As a running event may have changed it.
void RewardImageDisplay::SetReward(CurrencyId currency) {
  const auto* looks = Injection::Get<RewardSettingsController>();
  const RewardTypeSettings* settings = looks ? looks->GetRewardSettingsForCurrencyId(currency) : nullptr;
  // Without settings for the currency nothing is drawn; the SetReward for a whole reward finds
  // that out through HasItems.
  if (settings) show(settings->m_icon, currency == CurrencyId::Gems ? "tileBlue" : "tile");
}

void RewardImageDisplay::SetReward(const std::vector<CurrencyId>& currencies) {
  // A single currency gets the whole space and its own tile; in a pile even gems lie on the plain
  // one.
  if (currencies.size() == 1) return SetReward(currencies[0]);
  const auto* looks = Injection::Get<RewardSettingsController>();
  std::vector<PileItem> pictures;
  for (const CurrencyId currency : currencies) {
    const RewardTypeSettings* settings = looks ? looks->GetRewardSettingsForCurrencyId(currency) : nullptr;
    // A currency without settings is left out, so it takes no step in the pile.
    if (settings) pictures.push_back({CurrencyName::InCode(currency), settings->m_icon});
  }
  showPile(pictures, "tile");
}

void RewardImageDisplay::SetGameEntity(const GameEntityDefinition& item) {
  const auto* view = item.GetComponentDefinition<ViewTemplateComponent::Definition>();
  if (!view) return Log::Error("The item " + item.id() + " has no picture");
  // For ShowItemDetailsPopup, which has no other way to know what is on display.
  m_items.emplace_back(&item);
  show(view->m_template, "tileLilac");
  // Turns the button on for a chest and off for other items. When a whole reward is being set, its
  // own call to the button comes later and replaces this.
  if (auto* contents = object().findBelow<RewardContentsButton>(Inactive::Include)) contents->SetItem(item);
}

void RewardImageDisplay::SetGameEntity(const std::vector<const GameEntityDefinition*>& items) {
  std::vector<const GameEntityDefinition*> kinds;
  for (const GameEntityDefinition* item : items) {
    // Nulls and repeats drop out and the order of first appearance stays: A, B, A gives A, B.
    if (item && !contains(kinds, item)) kinds.push_back(item);
  }
  // An empty list goes on to showPile, which returns at once.
  if (kinds.size() == 1) return SetGameEntity(*kinds[0]);
  std::vector<PileItem> pictures;
  for (const GameEntityDefinition* kind : kinds) {
    const auto* view = kind->GetComponentDefinition<ViewTemplateComponent::Definition>();
    // A kind without a picture keeps its entry and so its step in the pile, unlike a currency
    // without settings, but the details popup will not know it.
    pictures.push_back({kind->id(), view ? view->m_template : nullptr});
    if (pictures.back().picture) m_items.emplace_back(kind);
  }
  showPile(pictures, "tileLilac");
}

void RewardImageDisplay::showPile(const std::vector<PileItem>& items, const char* tileStyle) {
  if (items.empty() || !m_image) return;
  if (m_tile) m_tile->m_style = tileStyle;
  m_pile = &m_image->object().createChild("pile");
  // Both anchors with no extra size tie the rectangle to a share of its parent, so the pile scales
  // with the picture's space.
  const auto place = [](SceneObject& object, Vector2 from, Vector2 to) {
    RectTransform& rect = needRect(object);
    rect.m_anchorMin = from;
    rect.m_anchorMax = to;
    rect.m_sizeDelta = {};
  };
  place(*m_pile, {0, 0}, {1, 1});
  // From the lower right, behind, to the upper left, in front.
  constexpr float Size = 0.7f;
  // Runs from the last entry to the first, because later children are drawn over earlier ones and
  // the first entry belongs on top.
  for (size_t i = items.size(); i-- > 0;) {
    if (!items[i].picture) continue;
    SceneObject& picture = m_pile->createChild(items[i].name);
    // Three entries get the steps 0, 0.15 and 0.3: the first spans 0 to 0.7 across and 0.3 to 1
    // upwards, the last 0.3 to 1 across and 0 to 0.7 upwards. The max keeps a single entry from
    // dividing by zero.
    const float step = (1 - Size) * float(i) / std::max(float(items.size()) - 1, 1.f);
    place(picture, {step, 1 - Size - step}, {step + Size, 1 - step});
    // The pictures take no touches themselves, so a tap on the pile is left to the cell's other
    // parts.
    picture.add<Image>().m_touchable = false;
    picture.add<AssetImage>().Show(assetGuid(items[i].picture));
  }
}

void RewardImageDisplay::showItems(const std::vector<Ref<LevelLayoutItem>>& items) {
  std::vector<const GameEntityDefinition*> definitions;
  // Missing entries become null here and are dropped by SetGameEntity.
  for (const auto& item : items) definitions.push_back(item ? item->GetGameEntityDefinition() : nullptr);
  SetGameEntity(definitions);
}

void RewardImageDisplay::SetGameEntity(const SpawnDefinitionItem& entry) { showItems(entry.m_items); }

void RewardImageDisplay::SetGameEntity(const std::vector<Ref<GameEntityDto>>& items) {
  std::vector<const GameEntityDefinition*> definitions;
  for (const Ref<GameEntityDto>& item : items)
    definitions.push_back(GameEntityDtoUtil::FindGameEntityDefinition(item.get()));
  SetGameEntity(definitions);
}

void RewardImageDisplay::SetQueueItem(const GameplayItemQueueItem& entry) {
  const auto* items = dynamic_cast<const GameEntityGameplayItemQueueItem*>(&entry);
  // An entry of another type leaves the display as it is.
  if (items) SetGameEntity(items->gameEntityDto());
}

void RewardImageDisplay::ShowItemDetailsPopup() {
  // Items with a blocker or a follow-attach component are passed over, as are those that are gone.
  // The first one left is explained; if there is none, the tap does nothing.
  const auto isItem = [](const Weak<const GameEntityDefinition>& item) {
    return item && !item->GetComponentDefinition<BlockerComponent::Definition>() &&
           !item->GetComponentDefinition<FollowAttachComponent::Definition>();
  };
  const auto item = std::ranges::find_if(m_items, isItem);
  if (item != m_items.end()) ItemDetailsPopup::ShowPopup(**item);
}

// Call this after SetReward: that clears the preview and decides anew whether the button is
// active. The new preview replaces an earlier one and goes before the reward's own popup.
void RewardImageDisplay::AddCollectionRewardPreviewButton(const Object& owner,
                                                          std::function<void()> preview) {
  auto* contents = object().findBelow<RewardContentsButton>(Inactive::Include);
  if (!contents) return;
  contents->onPreview.clear();
  contents->onPreview.add(owner, std::move(preview));
  contents->object().setActive(true);
}

static const ShopItemDefinition* decorationOf(const RewardItem& reward) {
  if (const auto* thing = dynamic_cast<const RewardItemShopItem*>(&reward)) return thing->m_shopItem.value();
  const auto* gift = dynamic_cast<const RewardItemSupportShopItem*>(&reward);
  if (!gift || gift->m_itemIds.empty()) return nullptr;
  if (gift->m_itemIds.size() > 1) {
    Log::Warning(
        "[RewardImageDisplay] Only supports support single support shop item array. Will display the first "
        "one exclusively");
  }
  return CMS::content()->m_shopItems->GetById(gift->m_itemIds[0]);
}

// Reached only by rewards that SetReward could not place as currency, board items, pack or tip
// jar. Null is a normal answer and leaves the cell to the name, if one is wanted.
static VeskAssetReferenceWrapper* iconOf(const RewardItem& reward) {
  if (const auto* option = dynamic_cast<const ShopItemDefinitionUpgradeOption*>(decorationOf(reward))) {
    return option->m_icon.get();
  }
  if (const auto* picture = dynamic_cast<const RewardItemGenericAsset*>(&reward)) {
    return GetSkinItemOrDefault(picture->m_skinIcon, picture->m_icon.get());
  }
  if (const auto* scene = dynamic_cast<const RewardItemCutscene*>(&reward)) return scene->m_icon.get();
  if (const auto* good = dynamic_cast<const AbstractGoodCauseRewardItem*>(&reward)) {
    return GetSkinItemOrDefault(good->m_rewardIcon, nullptr);
  }
  if (dynamic_cast<const RewardItemSupportCollectionPrestige*>(&reward)) {
    const auto* config = CMS::collection()->m_config.value();
    return config ? config->m_prestigeGenericInboxRewardIcon.get() : nullptr;
  }
  // Only newer content knows what it is.
  const bool isGift = dynamic_cast<const RewardItemSupportGameEntity*>(&reward) ||
                      dynamic_cast<const RewardItemSupportCollectionPack*>(&reward) ||
                      dynamic_cast<const RewardItemSupportShopItem*>(&reward);
  if (isGift && !decorationOf(reward)) {
    // The inbox picture stands in for a gift that could not be resolved. A gift whose decoration
    // was found, but which is no upgrade option, goes past this, gets null at the end and is shown
    // by its name.
    const InboxTagDefinition* gift = CMS::settings()->m_inboxTagDefinitions->GetById("reward");
    return gift ? gift->m_prefab.get() : nullptr;
  }
  if (!dynamic_cast<const RewardItemStorage*>(&reward)) return nullptr;
  const auto& board = Injection::Need<IDefaultBoardManager>();
  // The picture belongs to the inventory of the default board; without a definition of either
  // there is none.
  const auto* storage = board.definition() ? board.definition()->m_inventoryDefinition.value() : nullptr;
  if (!storage || !storage->m_deliverable) Log::Error("unable to find storage reward icon!");
  return storage ? storage->m_deliverable.get() : nullptr;
}

// "Season Premium Pass", from the name of its class.
static std::string nameOf(const RewardItem& reward) {
  // The name of a decoration is translated, while a pack shows its id as it stands.
  if (const ShopItemDefinition* thing = decorationOf(reward)) return Loc::Translate(thing->m_name);
  if (const PackDefinition* pack = RewardContents::PackOf(reward)) return pack->id();
  if (const auto* scene = dynamic_cast<const RewardItemCutscene*>(&reward)) return scene->m_cutscene.rowId();
  std::string name;
  std::string_view rest = reward.recordType().name;
  // The longer prefix has to come first. The other way round, "RewardItemSupportShopItem" would
  // lose only "RewardItem" and keep "Support".
  for (const std::string_view prefix : {"RewardItemSupport", "RewardItem"}) {
    if (rest.starts_with(prefix)) rest.remove_prefix(prefix.size());
  }
  for (const char letter : rest) {
    // A space goes before each capital but the first, so "ShopItem" becomes "Shop Item".
    if (letter >= 'A' && letter <= 'Z' && !name.empty()) name += ' ';
    name += letter;
  }
  return name;
}

// A bag of coins is worth counting even if it is alone.
static bool isBagOfMoney(const GameEntityDefinition* item) {
  const auto* worth = item ? item->GetComponentDefinition<RewardComponent::Definition>() : nullptr;
  const RewardDefinition* inside = worth ? worth->m_rewardDefinition.get() : nullptr;
  const auto* money = inside && inside->m_rewardItems.size() == 1
                          ? inside->GetRewardItemType<IRewardItemCurrency>()
                          : nullptr;
  // A bag with one reward of 50 coins passes; one with a single coin, another currency or several
  // rewards inside does not.
  return money && money->Currency() == CurrencyId::Coins && inside->m_rewardItems[0]->m_rewardAmount > 1;
}

void RewardImageDisplay::SetReward(const RewardItem& reward, bool allowFallbackDisplay, int32_t more) {
  object().setActive(true);
  // Cells may be filled again, and the branches below only add: an old pile, name or amount would
  // stay beside the new reward.
  Clear();
  // The panel passes in `more` what equal rewards add to this one.
  int32_t amount = reward.m_rewardAmount + more;
  const std::vector<Ref<LevelLayoutItem>> items = GetItems(reward);
  const PackDefinition* pack = RewardContents::PackOf(reward);
  bool isBag = false;
  // The first match wins, so a reward that fits several branches is shown by the earliest of them.
  if (const auto* currency = dynamic_cast<const IRewardItemCurrency*>(&reward)) {
    SetReward(currency->Currency());
  } else if (!items.empty()) {
    showItems(items);
    // Items of one kind share a picture, so their number goes into the amount: two equal items,
    // three times over, give 6. A pile shows its kinds itself and keeps the reward's amount.
    if (!m_pile) amount *= int32_t(items.size());
    isBag = items.size() == 1 && items[0] && isBagOfMoney(items[0]->GetGameEntityDefinition());
  } else if (pack) {
    // The pack goes along so that the picture can be coloured for it once drawn.
    show(pack->m_uiTemplate, "tilePink", pack);
  } else if (dynamic_cast<const RewardItemTipJar*>(&reward)) {
    SetReward(CurrencyId::Gems);
    // What is in the jar now replaces the reward's own amount, and `more` with it.
    amount = Injection::Need<TipJarManager>().GetCurrentTipJarRewardAmount();
  } else {
    show(Ref(iconOf(reward)), "tile");
  }
  // Decorations and packs have names of their own.
  if (!HasItems() && (allowFallbackDisplay || pack || decorationOf(reward))) showName(nameOf(reward));
  // A cell that got neither picture, pile nor name is turned off instead of showing an empty tile.
  object().setActive(HasItems());
  // One alone gets no number unless it is a bag of money or the label is always wanted. Board
  // items need m_showEntityAmount besides, whatever their amount.
  const bool isCounted =
      (amount > 1 || isBag || m_shouldShowLabelAtZeroAmount) && (items.empty() || m_showEntityAmount);
  // Board items and packs read "x3", currencies and the rest plain "3". Where nothing is written
  // the label stays empty from Clear.
  if (m_amount && isCounted) m_amount->m_text = (items.empty() && !pack ? "" : "x") + std::to_string(amount);
  // Has to follow the branches: it drops the preview that SetGameEntity may have set for an item,
  // and judges by the whole reward.
  if (auto* contents = object().findBelow<RewardContentsButton>(Inactive::Include))
    contents->SetReward(reward);
}

void RewardsPanel::Clear() {
  for (SceneObject* cell : m_cells) cell->destroy();
  m_cells.clear();
}

RewardImageDisplay* RewardsPanel::addCell(const Guid& special) {
  // If the special template cannot be used or holds no display, the usual cell takes its place;
  // only without that one is the result null.
  const Ref<Object> asset = special.empty() ? nullptr : Injection::Need<Assets>().loadNow(special);
  const auto* look = dynamic_cast<const Template*>(asset.get());
  RewardImageDisplay* cell = look ? look->instantiate(object()).find<RewardImageDisplay>() : nullptr;
  if (!cell && m_cell) cell = m_cell.instantiate(object());
  if (!cell) return nullptr;
  m_cells.push_back(&cell->object());
  return cell;
}

// What lies on one pile with others of its kind; null for what has a place of its own.
static const VeskTableItem* kindOf(const RewardItem& reward) {
  const auto items = GetItems(reward);
  // A reward of several items forms no pile with others, even if they hold the same items.
  if (items.size() == 1 && items[0]) return items[0]->GetGameEntityDefinition();
  return RewardContents::PackOf(reward);
}

void RewardsPanel::SetRewards(const Rewards& rewards, bool allowFallbackDisplay) {
  Clear();
  struct Pile {
    int32_t amount = 0;
    SceneObject* cell = nullptr;
  };
  // Rewards without a kind all meet under the null key; its total and cell are written but not
  // used.
  std::map<const VeskTableItem*, Pile> piles;
  // The sums need a pass of their own, because the first cell of a pile must know the total when
  // it is filled. Amounts of 2 and 3 of one item give a cell for 2 with 3 more, which shows 5.
  for (const Ref<RewardItem>& reward : rewards) {
    if (reward) piles[kindOf(*reward)].amount += reward->m_rewardAmount;
  }
  for (const Ref<RewardItem>& reward : rewards) {
    if (!reward) continue;
    const VeskTableItem* kind = kindOf(*reward);
    Pile& pile = piles[kind];
    if (kind && pile.cell) {
      m_cells.push_back(pile.cell);
      continue;
    }
    RewardImageDisplay* cell = addCell(specialCell ? specialCell(*reward) : Guid());
    if (!cell) continue;
    pile.cell = &cell->object();
    // SetReward adds the reward's own amount itself, so only the rest of the pile is passed.
    cell->SetReward(*reward, allowFallbackDisplay, kind ? pile.amount - reward->m_rewardAmount : 0);
  }
}

void RewardsPanel::SetItems(const std::vector<GameEntityDefinition*>& items) {
  Clear();
  for (const GameEntityDefinition* item : items) {
    // Unlike in SetRewards, equal items are not put together: each gets its own cell, without an
    // amount.
    if (RewardImageDisplay* cell = item ? addCell() : nullptr) cell->SetGameEntity(*item);
  }
}

}  // namespace mirrowen
