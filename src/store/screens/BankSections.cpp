/*
 * Turns a store placement into the sections of a shop screen and keeps them in step with the
 * store. Store changes, and customers found gone on a tick, set a flag; update clears it, and
 * RefreshSections then filters and sorts the goods of each child placement and hands them to a
 * BankSection2. That section keeps the cells of goods that stay, makes those of new ones and has
 * ArrangeRows split them into rows. Initialize has to come before ShowProducts, since cells are
 * chosen by the section's placement. What isn't carried over into a new list of sections or cells
 * is destroyed.
 */
#include "store/screens/BankSections.h"

#include "content/data/currency/CurrencyAmount.h"
#include "content/data/rewards/CollectionRewards.h"
#include "content/data/store/StoreProductFeatures.h"
#include "economy/AdsManager.h"
#include "economy/TimersManager.h"
#include "engine/ComponentType.h"
#include "engine/assets/Assets.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/Layout.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Injection.h"
#include "meta/collection/CollectionManager.h"
#include "meta/hud/CurrencyButtonContent.h"
#include "save/records/player/MonetisationRegistryRecords.h"
#include "store/IBank.h"
#include "store/StorePlacementId.h"
#include "store/framework/BoardItemsListProduct.h"
#include "store/framework/PlacementFeatureRefreshCycle.h"
#include "store/framework/StoreManager.h"
#include "store/framework/StoreProduct.h"
#include "ui/input/InputGuards.h"
#include "ui/localisation/Loc.h"

namespace mirrowen {

COMPONENT_TYPE(BankSection2,
               Component,
               (m_titleLabel,
                m_rows,
                m_row,
                m_small,
                m_medium,
                m_large,
                m_rowSize,
                m_refreshTime,
                m_refreshTimeLabel,
                m_refreshButton,
                m_refreshCost,
                m_refreshAdButton),
               (OnRefreshButton, OnRefreshAdButton))
COMPONENT_TYPE(BankSections, Component, (m_placement))

std::vector<std::vector<size_t>> ArrangeRows(const std::vector<std::pair<int32_t, const void*>>& cells,
                                             int32_t rowSize) {
  struct Row {
    std::vector<size_t> cells;
    int32_t size;
    const void* group;
  };
  std::vector<Row> rows;
  for (size_t i = 0; i < cells.size(); ++i) {
    const auto [size, group] = cells[i];
    // Cells are taken in order and the last row alone is open, so none fills an earlier gap. A
    // change of group opens a new row even where there is room. A cell wider than rowSize still
    // gets a row of its own.
    if (rows.empty() || rows.back().group != group || rows.back().size + size > rowSize) {
      rows.push_back({{}, 0, group});
    }
    rows.back().cells.push_back(i);
    rows.back().size += size;
  }
  // From the bottom up, a whole row joins the one above if both fit. With rowSize 3, two cells of
  // width 1 in group A, one of width 1 in B and one of width 3 in C first give rows of 2, 1 and 3;
  // the last stays, since 1 + 3 is too wide, and the middle one moves up to make 3. Going upwards,
  // erasing row i leaves the indices still to come as they were.
  for (size_t i = rows.size(); i-- > 1;) {
    Row& above = rows[i - 1];
    if (above.size + rows[i].size > rowSize) continue;
    above.cells.insert(above.cells.end(), rows[i].cells.begin(), rows[i].cells.end());
    above.size += rows[i].size;
    rows.erase(rows.begin() + std::ptrdiff_t(i));
  }
  std::vector<std::vector<size_t>> result;
  for (Row& row : rows) result.push_back(std::move(row.cells));
  return result;
}

// Gives null for an empty guid and for an asset of another type, so that makeCell can fall back on
// the sizes and makeSection can leave the section out.
static Ref<Template> templateOf(const Guid& asset) {
  const Ref<Object> found = asset.empty() ? nullptr : Injection::Need<Assets>().loadNow(asset);
  return Ref(dynamic_cast<Template*>(found.get()));
}

void BankSection2::Initialize(AbstractStorePlacement& placement) {
  m_placement = &placement;
  const auto* section = dynamic_cast<const BankSectionPlacementDefinition*>(&placement.Definition());
  if (m_titleLabel) {
    const bool hasTitle = section && section->m_title.hasReference();
    m_titleLabel->object().setActive(hasTitle);
    if (hasTitle) m_titleLabel->m_text = Loc::Translate(section->m_title);
  }
  const PlacementFeatureRefreshCycle* cycle = placement.RefreshCycle();
  const CurrencyAmount* cost = cycle ? cycle->RefreshCycleCost() : nullptr;
  setActive(m_refreshTime, cycle != nullptr);
  if (m_refreshCost && cost) m_refreshCost->SetValue(*cost);
  offerRefresh();
  if (!cycle) return;
  showRefreshTime();
  Injection::Need<TimersManager>().onTick.add(*this, [this] { showRefreshTime(); });
}

// BringsNewGoods is asked here and kept, because offerAd runs with each tick and uses the stored
// answer. It is true only if there is a cycle, so the cost can be read from the cycle behind it.
void BankSection2::offerRefresh() {
  const auto* cycle = m_placement ? m_placement->RefreshCycle() : nullptr;
  m_bringsNewGoods = cycle && cycle->BringsNewGoods();
  if (m_refreshButton) m_refreshButton->object().setActive(m_bringsNewGoods && cycle->RefreshCycleCost());
  offerAd();
}

void BankSection2::showRefreshTime() {
  const auto* cycle = m_placement ? m_placement->RefreshCycle() : nullptr;
  if (cycle && m_refreshTimeLabel) {
    m_refreshTimeLabel->m_text = Loc::FormatTimeSpan_DHMS_maxTwo(cycle->RemainingCycleTime(), true);
  }
  offerAd();
}

// Analytics hear of it each time that there is one.
void BankSection2::offerAd() {
  const auto* cycle = m_placement ? m_placement->RefreshCycle() : nullptr;
  if (!m_refreshAdButton) return;
  if (!cycle) return m_refreshAdButton->object().setActive(false);
  auto& ads = Injection::Need<AdsManager>();
  // The state before is read first, since ShowOffer is given the button and may change it. An
  // offer that stays up from tick to tick is then noted once, and again only after it has been
  // away.
  const bool wasOffered = m_refreshAdButton->object().activeSelf() && m_refreshAdButton->m_interactable;
  const bool isOffered = ads.ShowOffer(Weak(&m_refreshAdButton->object()),
                                       cycle->RefreshAdType(),
                                       m_bringsNewGoods && cycle->OffersRefreshForAd());
  if (isOffered && !wasOffered) ads.NoteOffer(cycle->RefreshAdType());
}

void BankSection2::OnRefreshButton() {
  auto* cycle = m_placement ? m_placement->RefreshCycle() : nullptr;
  if (cycle) cycle->InvokeCurrencyRefresh();
}

void BankSection2::OnRefreshAdButton() {
  auto* cycle = m_placement ? m_placement->RefreshCycle() : nullptr;
  if (cycle) cycle->InvokeAdRefresh();
}

static PlacementSize sizeOf(const AbstractStoreProduct& product, const AbstractStorePlacement& placement) {
  const SectionCellProductFeatureDefinition* cell = product.GetSectionCell(placement);
  return cell ? cell->m_size : PlacementSize::Small;
}

// A template of the product's own wins over the three sizes. The cell is made straight under
// m_rows and belongs to no row yet; buildRows moves it into one.
ProductDisplay* BankSection2::makeCell(const AbstractStoreProduct& product) {
  const SectionCellProductFeatureDefinition* cell = product.GetSectionCell(*m_placement);
  const Guid own = cell ? assetGuid(Ref(cell->m_customCellTemplate.AssetWrapper())) : Guid();
  if (const Ref<Template> look = templateOf(own))
    return TemplateOf<ProductDisplay>(look).instantiate(*m_rows);
  const PlacementSize size = sizeOf(product, *m_placement);
  const auto& source = size == PlacementSize::Large    ? m_large
                       : size == PlacementSize::Medium ? m_medium
                                                       : m_small;
  return source.instantiate(*m_rows);
}

void BankSection2::ShowProducts(const StoreProducts& products) {
  offerRefresh();
  std::vector<Weak<ProductDisplay>> displays;
  for (const auto& product : products) {
    auto known = std::ranges::find_if(
        m_displays, [&](const auto& display) { return display && display->product() == product.get(); });
    if (known != m_displays.end()) {
      displays.push_back(*known);
      continue;
    }
    ProductDisplay* display = makeCell(*product);
    display->SetProduct(*product, m_placement.get());
    displays.push_back(display);
  }
  // The same cells in the same order leave the rows untouched. A changed order alone is enough to
  // build them anew.
  if (displays == m_displays) return;
  for (const auto& display : std::exchange(m_displays, displays)) {
    if (display && !contains(m_displays, display)) display->object().destroy();
  }
  buildRows();
}

void BankSection2::buildRows() {
  std::vector<std::pair<int32_t, const void*>> cells;
  for (const auto& display : m_displays) {
    const AbstractStoreProduct& product = *display->product();
    // The width is the number of the size plus one: number 0 takes one unit of m_rowSize and
    // number 2 takes three, a full row by default. The group is the address of the presentation
    // rule, which is compared and not read.
    cells.emplace_back(int32_t(sizeOf(product, *m_placement)) + 1, product.PresentationRule());
  }
  // The old rows are collected before new ones exist, and destroyed after the kept cells have
  // moved out of them; in another order new rows or kept cells would go too. The search can also
  // find layouts inside cells, hence the test for a parent of m_rows.
  const auto before = m_rows->findAllBelow<StackLayout>();
  for (const std::vector<size_t>& row : ArrangeRows(cells, m_rowSize > 0 ? m_rowSize : INT32_MAX)) {
    SceneObject& object = m_row.instantiate(*m_rows)->object();
    for (const size_t i : row) m_displays[i]->object().setParent(object);
  }
  for (StackLayout* row : before) {
    if (row->object().parent() == m_rows.get()) row->object().destroy();
  }
}

// For a customer who has left while the shop was open.
static bool isTooLate(const AbstractStoreProduct& product) {
  // A product inside a list is judged by the list, and goods that aren't of a timed customer are
  // never too late.
  const AbstractStoreProduct* list = product.ParentProduct() ? product.ParentProduct() : &product;
  const auto* goods = dynamic_cast<const TimedCustomerBoardItemsListProduct*>(list);
  return goods && !goods->IsCustomerThere();
}

// Where screens are only looked at there is no store.
void BankSections::onCreated() {
  auto* store = Injection::Get<StoreManager>();
  m_pendingRefresh = store != nullptr;
  if (!store) return;
  store->onChange.add(*this, [this] { m_pendingRefresh = true; });
  // A customer's leaving is looked for on each tick. productsOf drops goods by the same isTooLate,
  // so the refresh that this asks for takes them away.
  Injection::Need<TimersManager>().onTick.add(*this, [this] {
    const auto goods = object().findAllBelow<ProductDisplay>();
    const auto isLeft = [](const ProductDisplay* shown) {
      return shown->product() && isTooLate(*shown->product());
    };
    m_pendingRefresh |= std::ranges::any_of(goods, isLeft);
  });
}

// Once a frame at most, however much has happened.
void BankSections::update() {
  // The flag is cleared before the refresh, so a change that comes up during it is kept for the
  // next frame.
  if (std::exchange(m_pendingRefresh, false)) RefreshSections();
}

// What a popup asks to leave out: too little of what the player is short of.
static bool isTooLittle(const AbstractStoreProduct& product, const IBankSectionCostFilterProvider* filter) {
  const auto* plain = dynamic_cast<const StoreProduct*>(&product);
  const RewardItem* first = plain ? plain->GetFirstReward() : nullptr;
  const auto* currency = dynamic_cast<const IRewardItemCurrency*>(first);
  // An amount equal to the cost is left out too: with CostToFilter at 50, a pack of 50 goes and
  // one of 51 stays. Without a filter, or with a first reward of another currency or kind, the
  // product is kept.
  return filter && currency && currency->Currency() == filter->CurrencyId() &&
         first->m_rewardAmount <= filter->CostToFilter();
}

// Packs for those who lack a card, while the player has all that there are.
static bool isEmptyPromise(const AbstractStoreProduct& product) {
  const auto* cards = Injection::Get<CollectionManager>();
  return cards && std::ranges::any_of(product.GetRewardItems(), [&](const RewardItem* reward) {
           const auto* item = dynamic_cast<const RewardItemCollectionPack*>(reward);
           const PackDefinition* pack = item ? item->m_pack.value() : nullptr;
           return pack && !cards->CanKeepPromise(*pack);
         });
}

static int64_t priceOf(const AbstractStoreProduct& product) {
  const auto* plain = dynamic_cast<const StoreProduct*>(&product);
  const auto* currency = plain ? plain->Cost<CurrencyCostDefinition>() : nullptr;
  // An amount of currency and a value in cents are compared as bare numbers, so 100 of a currency
  // ranks above 99 cents. What isn't a StoreProduct counts as 0.
  return currency ? currency->m_cost->m_amount : plain ? plain->ValueInCents() : 0;
}

static StoreProducts productsOf(const AbstractStorePlacement& placement,
                                const IBankSectionCostFilterProvider* filter) {
  // Those on offer stand in the order in which they came until the game starts anew. This one lasts.
  StoreProducts products = Injection::Need<StoreManager>().Products.GetProductsForPlacement(placement);
  // The test for a section cell does more than hide goods: the sort by size below reads the cell
  // without asking whether it is there.
  std::erase_if(products, [&](const auto& product) {
    return !product->IsActive() || !product->GetSectionCell(placement) || !product->IsVisible() ||
           isTooLittle(*product, filter) || isEmptyPromise(*product) || isTooLate(*product);
  });
  const auto* section = dynamic_cast<const BankSectionPlacementDefinition*>(&placement.Definition());
  const auto sorting = section ? section->m_pricePointSorting : PricePointSorting::None;
  const auto price = [](const auto& product) { return priceOf(*product); };
  const auto size = [&](const auto& product) { return product->GetSectionCell(placement)->m_size; };
  // None still sorts, by size instead of price: Small, Large, Small turns into the Large one and
  // then the two Small ones as they stood. The sorts are stable to keep the store's order among
  // equals.
  if (sorting == PricePointSorting::None) std::ranges::stable_sort(products, std::ranges::greater(), size);
  if (sorting == PricePointSorting::PriceLowToHigh) std::ranges::stable_sort(products, {}, price);
  if (sorting == PricePointSorting::PriceHighToLow) {
    std::ranges::stable_sort(products, std::ranges::greater(), price);
  }
  return products;
}

// Null where content gives the section no look.
static BankSection2* makeSection(AbstractStorePlacement& placement, SceneObject& parent) {
  const auto* content = dynamic_cast<const PresencePlacementDefinition*>(&placement.Definition());
  const Ref<Template> look = templateOf(content ? assetGuid(content->m_containerTemplate) : Guid());
  BankSection2* section = look ? TemplateOf<BankSection2>(look).instantiate(parent) : nullptr;
  if (section) section->Initialize(placement);
  return section;
}

void BankSections::RefreshSections() {
  auto& store = Injection::Need<StoreManager>();
  AbstractStorePlacement* whole = store.Placements.GetPlacement(m_placement);
  if (!whole) return;
  const auto* filter = object().findAbove<IBankSectionCostFilterProvider>();
  const auto shownBefore = object().findAllBelow<ProductDisplay>();
  auto placements = whole->GetChildren();
  if (placements.empty()) placements.push_back(Ref(whole));
  // Some goods are chosen at this moment.
  if (std::exchange(m_isFirstLook, false)) {
    // This happens once per BankSections, and before productsOf asks for the goods, so that those
    // chosen now can be among them.
    for (const auto& placement : placements)
      if (placement->IsActive()) store.Evaluator.Evaluate(*placement, {.IsShowEvaluation = true});
  }
  std::vector<Weak<BankSection2>> sections;
  for (const auto& placement : placements) {
    const StoreProducts products = placement->IsActive() ? productsOf(*placement, filter) : StoreProducts();
    // Sections are looked up in the old list, which stands until the loop is over. One whose
    // placement is inactive or has nothing left isn't carried into the new list and is destroyed
    // below.
    BankSection2* section = GetSection(placement->id());
    if (products.empty()) continue;
    if (!section) section = makeSection(*placement, object());
    if (!section) continue;
    section->ShowProducts(products);
    // Each section in turn goes to the end, so that they stand in the order of the placements,
    // wherever new ones came in.
    section->object().setSiblingIndex(SIZE_MAX);
    sections.push_back(section);
  }
  for (const auto& section : std::exchange(m_sectionsAll, sections)) {
    if (section && !contains(m_sectionsAll, section)) section->object().destroy();
  }
  // What stays slides into the place of what has gone, and a tap may still be meant for that.
  if (object().findAllBelow<ProductDisplay>() != shownBefore) {
    for (ConsideredButton* button : object().findAllBelow<ConsideredButton>()) button->ComeUp();
    // Whoever has these before them needn't be told that there are new goods.
    if (m_isSeen) MarkSeen();
  }
  const std::string callout = filter ? filter->Callout() : "";
  if (callout.empty()) return;
  // One display at most gets the callout: the first that accepts it ends the search.
  for (ProductDisplay* display : object().findAllBelow<ProductDisplay>()) {
    if (display->AddCallout(callout)) return;
  }
}

BankSection2* BankSections::GetSection(const std::string& placement) const {
  for (const auto& section : m_sectionsAll) {
    if (section && section->placement() && section->placement()->id() == placement) return section.get();
  }
  return nullptr;
}

// Whoever has been to any of the shops today isn't told what there is.
void BankSections::MarkSeen() {
  // From here on RefreshSections calls this again whenever the displayed cells change.
  m_isSeen = true;
  const auto& placements = Injection::Need<StoreManager>().Placements;
  for (const std::string& id : {m_placement, std::string(StorePlacementId::GreatDeals_PopupPlacement)}) {
    AbstractStorePlacement* placement = placements.GetPlacement(id);
    if (placement) placement->RegisterSeen(SeenType::Popup);
  }
}

}  // namespace mirrowen
