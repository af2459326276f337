/*
 * Checks that a sale written into the player data reaches the store as a product, provided that a
 * test environment is set. The task looks for it when it is entered and when a StoreDebug
 * notification comes over the shell bus. A sale that was put into the store is gone from the
 * player data, and the next one replaces it.
 */
#include "content/data/store/StoreProductDefinition.h"
#include "content/framework/VeskJson.h"
#include "debug/StoreDebugTask.h"
#include "engine/Json.h"
#include "foundation/MoravelSettings.h"
#include "services/NotificationConsumed.h"
#include "state/environment/EnvironmentModel.h"
#include "support/StoreGame.h"

namespace mirrowen {
namespace {

// A test environment that is active from the start, so setting it on the model is enough.
struct Storm final : Object, ITestEnvironmentConfig {
  bool IsActive() const override { return true; }
  std::string environmentId() const override { return "storm"; }
  std::string GetEnvironmentDataUrl(const std::string&) const override { return {}; }
  bool IgnoreDataLossPrevention() const override { return false; }
};

class StoreDebugTaskTest : public StoreGame {
 protected:
  void SetUp() override {
    StoreGame::SetUp();
    Injection::Map<EnvironmentModel>(environments);
  }
  // A product of the content, as somebody else would write it down.
  void sell(const std::string& row, const std::string& id) {
    // Going through JSON gives a copy of its own, so the new id and guid leave the product in the
    // store as it is.
    const auto sale = VeskJson::Create(AbstractStoreProductDefinitionInheritance,
                                       VeskJson::Write(product(row).Definition()));
    static_cast<AbstractStoreProductDefinition&>(*sale).setId(id);
    static_cast<AbstractStoreProductDefinition&>(*sale).setGuid(Guid::unique());
    playerData.values["qa:bankSaleDebug"] = VeskJson::Write(*sale);
  }
  void push() { shellBus->Dispatch(GameEvents::NotificationConsumed{{}, "StoreDebug", {}, {}}); }

  const Ref<Storm> storm = make<Storm>();
  const Ref<EnvironmentModel> environments = make<EnvironmentModel>(Json::list(), MoravelSettings());
};

TEST_F(StoreDebugTaskTest, PutsASaleBeforeTestersInTheirWorld) {
  const auto sales = make<StoreDebugTask>();
  const std::string row = store->Products.GetAllActiveProducts().front()->Definition().id();
  sell(row, "stormSale");
  sales->Enter();
  // Without a test environment the sale stays in the data and out of the store.
  EXPECT_EQ(playerData.values.size(), 1u);
  EXPECT_FALSE(store->Products.GetProduct("stormSale"));

  environments->SetTestEnvironment(storm.get());
  push();
  wait();
  EXPECT_TRUE(playerData.values.empty());
  ASSERT_TRUE(store->Products.GetProduct("stormSale"));
  EXPECT_TRUE(store->Products.GetProduct("stormSale")->IsActive());

  // The next one takes its place; what is no product changes nothing.
  sell(row, "calmSale");
  push();
  wait();
  EXPECT_FALSE(store->Products.GetProduct("stormSale"));
  ASSERT_TRUE(store->Products.GetProduct("calmSale"));
  // Readable JSON, but of another type, so the calm sale has to stay.
  playerData.values["qa:bankSaleDebug"] = R"({"$type": "PlayerModelDto"})";
  push();
  EXPECT_TRUE(store->Products.GetProduct("calmSale"));
  sales->stopListening();
}

}  // namespace
}  // namespace mirrowen
