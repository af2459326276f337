#pragma once

#include "engine/Component.h"
#include "engine/assets/Template.h"
#include "store/screens/ProductDisplay.h"

namespace engine {
class StackLayout;
}

namespace mirrowen {

class CurrencyButtonContent;

// One section of the bank: a title, and its products in rows. Three small cells fill a row, or one that is as
// wide as they are.
class BankSection2 final : public Component {
 public:
  static const ComponentType Type;

  Weak<Label> m_titleLabel;
  Weak<SceneObject> m_rows;
  TemplateOf<StackLayout> m_row;
  // Unless the product has a cell of its own.
  TemplateOf<ProductDisplay> m_small, m_medium, m_large;
  int32_t m_rowSize = 3;  // 0 for a single row that goes on and on
  // When new goods come, and what it costs to have them now.
  Weak<SceneObject> m_refreshTime;
  Weak<Label> m_refreshTimeLabel;
  Weak<Button> m_refreshButton;
  Weak<CurrencyButtonContent> m_refreshCost;
  Weak<Button> m_refreshAdButton;

  void Initialize(AbstractStorePlacement& placement);
  // Keeps the cells of what stays.
  void ShowProducts(const std::vector<Ref<AbstractStoreProduct>>& products);
  AbstractStorePlacement* placement() const { return m_placement.get(); }
  // Of the template's button.
  void OnRefreshButton();
  void OnRefreshAdButton();

 private:
  void showRefreshTime();
  // As long as there are others than those that are shown.
  void offerRefresh();
  void offerAd();
  ProductDisplay* makeCell(const AbstractStoreProduct& product);
  void buildRows();

  Weak<AbstractStorePlacement> m_placement;
  bool m_bringsNewGoods = false;  // for those who refresh it
  std::vector<Weak<ProductDisplay>> m_displays;
};

// The products of a placement, in the sections that content makes of it, each with a look of its own. They
// follow what the store does.
class BankSections final : public Component {
 public:
  static const ComponentType Type;

  // By its id: one with sections inside it, or a single section.
  std::string m_placement;

  // Null while it has nothing to sell.
  BankSection2* GetSection(const std::string& placement) const;
  // The player looks at them.
  void MarkSeen();
  // At once, instead of with the next frame.
  void ShowChanges() { update(); }

 protected:
  void onCreated() override;
  void update() override;

 private:
  void RefreshSections();

  std::vector<Weak<BankSection2>> m_sectionsAll;
  bool m_pendingRefresh = true;
  bool m_isFirstLook = true, m_isSeen = false;
};

// How cells of these widths fill rows: as many as fit into each, and none moves up past another. What belongs
// to different groups shares a row only where a whole row fits in.
std::vector<std::vector<size_t>> ArrangeRows(const std::vector<std::pair<int32_t, const void*>>& cells,
                                             int32_t rowSize);

}  // namespace mirrowen
