/*
 * Checks how a UIContext follows the product that it is bound to. The fixture gives each test a
 * view in a world and a product whose state the test can change, and SetContext() ties the two
 * together.
 */
#include <gtest/gtest.h>

#include "engine/World.h"
#include "store/IStoreProduct.h"
#include "support/ConsoleRecorder.h"
#include "ui/framework/UIPurchaseContext.h"

namespace mirrowen {
namespace {

class Product final : public Object, public IStoreProduct {
 public:
  bool IsActive() const override { return isActive; }
  std::optional<StoreStock> stock() const override { return left; }

  // Both values are set before anybody is told, so a listener never sees the new state with the
  // old stock.
  void change(bool active, std::optional<StoreStock> stock) {
    isActive = active;
    left = stock;
    onStateChanged.raise();
  }

  bool isActive = true;
  std::optional<StoreStock> left;
};

class UIContextTest : public testing::Test {
 protected:
  Ref<World> m_world = make<World>();
  SceneObject& m_view = m_world->root().createChild("view");
  Ref<Product> m_product = make<Product>();
};

TEST_F(UIContextTest, AProductIsAvailableWhileItIsOfferedAndInStock) {
  // The product starts active and without any stock given, which has to count as available. Each
  // change below turns one condition: sold out, in stock again, then no longer offered.
  UIContext& context = UIContext::SetContext(m_view, m_product.get());
  EXPECT_TRUE(context.IsTargetRequired());
  EXPECT_TRUE(context.IsAvailable());
  m_product->change(true, StoreStock{.maxStock = 1, .hasStock = false});
  EXPECT_FALSE(context.IsAvailable());
  m_product->change(true, StoreStock{.maxStock = 1, .hasStock = true});
  EXPECT_TRUE(context.IsAvailable());
  m_product->change(false, std::nullopt);
  EXPECT_FALSE(context.IsAvailable());
}

TEST_F(UIContextTest, AFormerProductHasNoSayAnyMore) {
  UIContext& context = UIContext::SetContext(m_view, m_product.get());
  const auto next = make<Product>();
  // The view keeps its context when the target changes: the reference from the first call must
  // show the new product. The former one then becomes inactive, which must not make the context
  // unavailable.
  UIContext::SetContext(m_view, next.get());
  m_product->change(false, std::nullopt);
  EXPECT_EQ(context.Target(), next.get());
  EXPECT_TRUE(context.IsAvailable());
}

TEST_F(UIContextTest, BindsTheContextsBelowInPlaceOfAnotherKindAbove) {
  auto& own = m_view.add<UIContext>();
  auto& below = m_view.createChild("price").add<UIPurchaseContext>();
  // The view's own context is what comes back, yet the product goes to the purchase context below
  // it and the own one stays without a target. The count of two shows that no further context was
  // added.
  EXPECT_EQ(&UIContext::SetContext(m_view, m_product.get()), &own);
  EXPECT_EQ(own.Target(), nullptr);
  EXPECT_EQ(below.Target(), m_product.get());
  EXPECT_EQ(m_view.findAllBelow<UIContext>().size(), 2u);
}

TEST_F(UIContextTest, RefusesWhatIsNoProduct) {
  ConsoleRecorder console;
  auto& context = m_view.add<UIPurchaseContext>();
  const auto other = make<Object>();
  // A plain object is no store product: the target stays null and one error is written, which the
  // recorder catches.
  context.SetTarget(other.get());
  EXPECT_EQ(context.Target(), nullptr);
  EXPECT_FALSE(context.IsAvailable());
  // Has to stop the test if it fails, since the next line reads the first error.
  ASSERT_EQ(console.errors.size(), 1u);
  EXPECT_NE(console.errors[0].find("does not conform to T AbstractStoreProduct"), std::string::npos);
}

}  // namespace
}  // namespace mirrowen
