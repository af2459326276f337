/*
 * Checks how store products inherit features from their bases, and when a date range tied to an
 * event is valid. The fixture keeps one database in a registry, where a product's base can be
 * found by the guid that the product stores.
 */
#include <gtest/gtest.h>

#include "content/data/store/ActivationControls.h"
#include "content/data/store/IStoreDurationContext.h"
#include "content/data/store/MonetisationDatabase.h"
#include "content/data/store/StoreProductDefinition.h"
#include "content/data/store/StoreProductFeatures.h"
#include "content/framework/VeskCmsRegistry.h"
#include "support/ConsoleRecorder.h"

namespace mirrowen {
namespace {

class StoreProductTest : public testing::Test {
 protected:
  StoreProductTest() { m_registry.AddDatabase(*m_database); }

  Ref<StoreProductDefinition> add(const char* id,
                                  uint8_t guid,
                                  AbstractStoreProductDefinition* base = nullptr) {
    auto product = make<StoreProductDefinition>();
    product->m_Id = id;
    product->m_Guid.bytes[0] = guid;
    // Only the guid is stored, so products need different numbers; with equal ones a base couldn't
    // be told from its product.
    if (base) product->m_baseDefinition.setGuid(base->m_Guid);
    m_database->m_products->Add(product);
    return product;
  }

  static Ref<StockStoreProductFeatureDefinition> stock(int32_t maximum) {
    auto feature = make<StockStoreProductFeatureDefinition>();
    feature->m_maxStock = maximum;
    return feature;
  }

  // Declared before the registry, so it is created first and destroyed last.
  const Ref<MonetisationDatabase> m_database = make<MonetisationDatabase>("monetisation");
  VeskCmsRegistry m_registry;
};

TEST_F(StoreProductTest, TakesTheFeaturesOfItsBasesExceptThoseItBrings) {
  const auto base = add("base", 1);
  base->UpdateFeatures({stock(3), make<OfferIdProductFeatureDefinition>()});
  const auto product = add("product", 2, base.get());
  product->UpdateFeatures({stock(7)});
  const auto& features = product->GetFeatures();
  // The base's stock gives way to the product's own and only the offer id is inherited, which
  // makes 2 features and not 3.
  ASSERT_EQ(features.size(), 2u);
  // The cast isn't checked: it relies on the product's own features coming before the inherited
  // ones.
  EXPECT_EQ(static_cast<StockStoreProductFeatureDefinition&>(*features[0]).m_maxStock, 7);
  EXPECT_NE(features[1], base->GetFeatures()[1]) << "an inherited feature belongs to the product alone";
}

TEST_F(StoreProductTest, AProductBasedOnItselfStillHasFeatures) {
  ConsoleRecorder console;
  const auto product = add("round", 1);
  // The base leads back to the product itself. Following it must end, with the product's own
  // feature counted once.
  product->m_baseDefinition.setGuid(product->m_Guid);
  product->UpdateFeatures({stock(1)});
  EXPECT_EQ(product->GetFeatures().size(), 1u);
}

class ThreeDays final : public IStoreDurationContext {
 public:
  DateTime GetStartDate() const override { return DateTime(2030, 1, 1); }
  DateTime GetEndDate() const override { return DateTime(2030, 1, 4); }
};

TEST_F(StoreProductTest, ARelativeDateRangeFollowsItsEvent) {
  ActivationControlRelativeDateRange range;
  range.m_startDate = make<DateTimeRelative>();
  range.m_startDate->m_relativeTo = DateTimeEventRelativeTo::StartOfEvent;
  range.m_startDate->m_comparison = DateTimeEventRelativeComparison::After;
  range.m_startDate->m_offset = TimeSpan::fromDays(1);
  range.m_endDate = make<DateTimeRelative>();
  range.m_endDate->m_relativeTo = DateTimeEventRelativeTo::EndOfEvent;
  range.m_endDate->m_comparison = DateTimeEventRelativeComparison::Before;
  range.m_endDate->m_offset = TimeSpan::fromHours(1);

  // The range runs from 1 January plus one day, 2 January 0:00, to 4 January minus one hour, 3
  // January 23:00. The start belongs to it, the end doesn't. Without an event there is nothing to
  // measure from, so no date is valid.
  const ThreeDays event;
  EXPECT_FALSE(range.IsDateValid(&event, DateTime(2030, 1, 1, 23, 59, 59)));
  EXPECT_TRUE(range.IsDateValid(&event, DateTime(2030, 1, 2)));
  EXPECT_FALSE(range.IsDateValid(&event, DateTime(2030, 1, 3, 23, 0, 0)));
  EXPECT_FALSE(range.IsDateValid(nullptr, DateTime(2030, 1, 2)));
  EXPECT_EQ(range.GetDescriptiveString(), "from 1.00:00:00 After StartOfEvent to 01:00:00 Before EndOfEvent");
}

}  // namespace
}  // namespace mirrowen
