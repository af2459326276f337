/*
 * Shows the state of the store and lets a developer push it about. offersPage writes a few general
 * actions, then the placements, the rules and the products, reading them from the StoreManager as
 * the page is written. The callbacks run later, so they hold their item weakly and fetch the store
 * anew through store(). A separate action writes the hierarchy of rules and products to a file.
 */
#include <fstream>

#include "content/data/store/StoreCostDefinitions.h"
#include "debug/DebugOptions.h"
#include "debug/StoreDebugTask.h"
#include "engine/TimeText.h"
#include "foundation/Injection.h"
#include "services/ServiceManager.h"
#include "state/TimeUtil.h"
#include "store/framework/CompositeProducts.h"
#include "store/framework/PlacementFeatureRefreshCycle.h"
#include "store/framework/ProductFeatures.h"
#include "store/framework/StoreHierarchyUtil.h"
#include "store/framework/StoreManager.h"

namespace mirrowen {
namespace {

StoreManager& store() { return Injection::Need<StoreManager>(); }

// How many of them there are, and those that are not active. The others follow.
template <class Items>
void writeOthers(DebugPage& page, const std::string& what, const std::string& unit, const Items& items) {
  // With five items of which two are active, the headings say 5 and 2, and the three other ids
  // follow on one line. The last heading is left open on purpose: the caller lists the active
  // items under it.
  const auto active = std::ranges::count_if(items, [](const auto& item) { return item->IsActive(); });
  page.heading("Total " + unit + ": " + std::to_string(items.size()));
  page.heading("Active " + unit + ": " + std::to_string(active));
  std::string others;
  for (const auto& item : items)
    if (!item->IsActive()) others += item->id() + " ";
  page.show("Inactive " + what + ":", others);
  page.heading("Active " + what);
}

void writePlacements(DebugPage& page) {
  const auto placements = store().Placements.GetAllItems();
  writeOthers(page, "Placements", "placements", placements);
  for (const Ref<AbstractStorePlacement>& placement : placements) {
    if (!placement->IsActive()) continue;
    // Without a refresh cycle there is no next date to show and nothing to refresh, so the id
    // stands alone.
    if (!placement->RefreshCycle()) {
      page.show(placement->id(), "");
      continue;
    }
    const std::string next = toIsoText(placement->RefreshCycle()->NextCycleRefreshDate());
    // A choice with a single entry serves as a button beside the id and date, which is why the
    // callback ignores the text it is given. The rules and products below do the same with "end".
    page.choice(placement->id(), next, {"refresh"}, [placement = Weak(placement.get())](auto&) {
      if (placement) store().Evaluator.Evaluate(*placement, {.IsRefresh = true});
    });
  }
}

void writeRules(DebugPage& page) {
  const auto rules = store().PresentationRules.GetAllItems();
  writeOthers(page, "Presentation Rules", "rules", rules);
  for (const Ref<StorePresentationRule>& rule : rules) {
    if (!rule->IsActive()) continue;
    page.choice(rule->id(), "", {"end"}, [rule = Weak(rule.get())](auto&) {
      if (rule) store().PresentationRules.DeactivateItem(*rule);
    });
    // The activation is optional; a rule without one gets no "when:" line.
    const auto& control = rule->Definition().m_activation;
    if (control) page.show("when:", control->GetDescriptiveString());
  }
}

void writeProducts(DebugPage& page) {
  page.heading("Total products: " + std::to_string(store().Products.GetAllProducts().size()));
  page.heading("Active Products: " + std::to_string(store().Products.GetAllActiveProducts().size()));
  // Unlike placements and rules, inactive products are only counted in the total above, not named.
  for (const Ref<AbstractStoreProduct>& product : store().Products.GetAllActiveProducts()) {
    const std::string name = product->Definition().id();
    page.choice(name, "", {"end"}, [product = Weak(product.get())](auto&) {
      if (product) product->Deactivate(TimeUtil::now());
    });
    // The cost is read from StoreProductDefinition, so a definition of another type, or one with
    // no cost set, gets no "costs:" line.
    const auto* plain = dynamic_cast<const StoreProductDefinition*>(&product->Definition());
    if (plain && plain->m_cost) page.show("costs:", plain->m_cost->GetDescriptiveString());
    if (const auto* duration = product->GetFeature<ProductFeatureDuration>())
      page.show("duration end date:", toIsoText(duration->GetEndDate()));
    const auto* stock = product->GetFeature<ProductFeatureStock>();
    // Leaves the loop early, so whatever is added below this line appears only for products with a
    // stock. Lines meant for all active products belong above it.
    if (!stock) continue;
    page.show("stock:", std::to_string(stock->RemainingStock()) + "/" + std::to_string(stock->MaxStock()));
    // The product's id in front keeps the restock buttons of different products apart.
    page.action(name + "Restock", [product = Weak(product.get())] {
      if (product) product->GetFeature<ProductFeatureStock>()->Restock();
    });
  }
}

// Six of them, among the gems.
void offerMadeUpProducts() {
  const auto made = make<MockStoreCompositeDynamicProductDefinition>();
  // The id has to be set before the next line, which makes the guid from it.
  made->setId("MadeUpProducts");
  made->setGuid(StoreHierarchyUtil::CreateGuidFromString(made->id()));
  StoreDebugTask::Offer(*made);
}

// Which products there are, and what stands below them, as a file.
void PrintProductHierarchyIndex() {
  // Opening the stream this way empties an earlier report, so the file holds just the latest run.
  std::ofstream report(Injection::Need<ServiceManager>().dataFolder() / "ProductReport.txt");
  // Writes two lines for each owner. A product "a" with "b" and "c" below it gives "Product a: 2"
  // and then "b,c,", with a comma after the last one too.
  const auto write = [&report](const char* what, const std::string& id, const StoreProducts& products) {
    report << what << " " << id << ": " << products.size() << "\n";
    for (const Ref<AbstractStoreProduct>& product : products) report << product->id() << ",";
    report << "\n";
  };
  // Goes through the rules and then the products, active or not, so a product can appear both
  // below its rule and as an owner with its own line.
  for (const Ref<StorePresentationRule>& rule : store().PresentationRules.GetAllItems())
    write("Presentation rule", rule->id(), rule->GetProducts());
  for (const Ref<AbstractStoreProduct>& product : store().Products.GetAllProducts())
    write("Product", product->id(), product->GetProducts());
}

}  // namespace

void offersPage(DebugPage& page) {
  if (!Injection::Get<StoreManager>()) return;
  page.heading("New Monetisation");
  page.action("CheckForBankDebug", [] { (void)StoreDebugTask::InvokeDebugCheck(); });
  page.action("OfferMadeUpProducts", offerMadeUpProducts);
  page.action("PrintProductHierarchyIndex", PrintProductHierarchyIndex);
  writePlacements(page);
  writeRules(page);
  writeProducts(page);
}

}  // namespace mirrowen
