/*
 * Plays one decoration's path through the store in a running game: from the offer's info button to
 * a preview popup in town, then to buying or cancelling, and back to the shop or on to a second
 * look at what was bought. The fixture reloads the game with known progress and 100 gems and
 * leaves the shop open, so a test that wants another starting place has to go back first. Steps
 * are driven by calling the handlers directly, and a run of frames must follow each one before its
 * popup or picture can be checked.
 */
#include "board/BoardEvents.h"
#include "content/CMSService.h"
#include "content/data/map/MapUpgradeDefinitions.h"
#include "content/data/map/ShopItemDefinition.h"
#include "content/data/shared/ContentDatabase.h"
#include "content/data/store/MonetisationDatabase.h"
#include "content/data/store/StoreProductDefinition.h"
#include "content/data/store/StoreProductFeatures.h"
#include "economy/CurrencyManager.h"
#include "engine/animation/Animator.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Label.h"
#include "foundation/MetaBus.h"
#include "meta/hud/RewardImageDisplay.h"
#include "meta/map/MapCamera.h"
#include "meta/map/MapPicture.h"
#include "meta/map/MapProjection.h"
#include "meta/map/MetaItemPreviewDisplayPopup.h"
#include "meta/map/MetaItemPreviewRunner.h"
#include "meta/story/ItemShopManager.h"
#include "meta/story/ProgressionManager.h"
#include "store/IBank.h"
#include "store/framework/AbstractStoreProduct.h"
#include "store/screens/MainBankPopup.h"
#include "store/screens/ProductDisplay.h"
#include "store/screens/ProductPreview.h"
#include "store/screens/PurchaseSuccessPopup.h"
#include "support/RunningGame.h"
#include "ui/framework/BaseUILayer.h"
#include "ui/framework/OstrelUIController.h"
#include "ui/sound/SoundPlayer.h"
#include "ui/widgets/AssetImage.h"

namespace mirrowen {
namespace {

// In the shop of a player who has put up a letter box.
class ProductPreviewTest : public GameWithoutLessons {
 protected:
  // Progress and gems are set before the reload, so the shop opens on a game that has come up
  // again with them. The bank is shown last and given 60 frames, because offer() finds nothing
  // until its popup is there.
  ProductPreviewTest() {
    back();
    Injection::Get<ProgressionManager>()->ForceProgressionToAddress("4.1");
    Injection::Get<CurrencyManager>()->GetCurrency(CurrencyId::Gems)->SetValue(100, true);
    app.said.raise("reload");
    frames(5);
    waitForGreeting();
    back();
    Injection::Get<IBank>()->ShowBank();
    frames(60);
  }
  // Searches the open shop anew at each call, so no test holds on to a cell across a purchase.
  // Null means either that the shop popup isn't there or that no cell carries the product.
  ProductDisplayMetaItemPreviewFeature* offer() const {
    auto* const shop = popup<MainBankPopup>();
    if (!shop) return nullptr;
    for (auto* cell : shop->object().findAllBelow<ProductDisplayMetaItemPreviewFeature>()) {
      const auto* product = cell->object().find<ProductDisplay>()->product();
      // A cell may have no product yet. The id is matched by its ending because a prefix and a
      // colon stand before the name the content tables use.
      if (product && product->id().ends_with(":goldenLetterBox")) return cell;
    }
    return nullptr;
  }
  static bool isOwned() {
    return Injection::Get<ItemShopManager>()->IsItemPurchased(
        *CMS::content()->m_shopItems->GetById("goldenLetterBox"));
  }
};

TEST_F(ProductPreviewTest, ShowsADecorationInTownAndSellsItThere) {
  const auto& town = *Injection::Get<MapPicture>();
  // Cancelling has to come first, since buying takes the offer out of the shop. With false the red
  // box stays and nothing is owned; with true the golden one replaces it and is owned.
  for (const bool buys : {false, true}) {
    ASSERT_TRUE(offer());
    EXPECT_TRUE(Injection::Need<OstrelUIController>().GetLayer(DefaultLayers::Store)->isShown());
    offer()->OnInfoButton();
    frames(90);
    auto* const preview = popup<MetaItemPreviewDisplayPopup>();
    ASSERT_TRUE(preview);
    // Holds in both rounds: the preview puts the decoration in town before anything is paid.
    EXPECT_TRUE(town.isShown("goldenLetterBox"));
    buys ? preview->OnConfirm() : preview->OnCancel();
    frames(90);
    EXPECT_EQ(isOwned(), buys);
    EXPECT_EQ(town.isShown("goldenLetterBox"), buys);
    EXPECT_EQ(town.isShown("redLetterBox"), !buys);
    EXPECT_TRUE(Injection::Get<IBank>()->IsBankOpen()) << "the shop comes back";
  }
  EXPECT_FALSE(offer()) << "sold only once";
  ASSERT_TRUE(popup<PurchaseSuccessPopup>());
  popup<PurchaseSuccessPopup>()->Close();
  frames(90);
  EXPECT_TRUE(popup<MetaItemPreviewDisplayPopup>()) << "what was bought is looked at in town";
  EXPECT_TRUE(town.isShown("goldenLetterBox"));
}

TEST_F(ProductPreviewTest, AnOffersOwnPictureStandsAloneForADecorationWithout) {
  auto& offered = *CMS::monetisation()->m_products->GetById("goldenLetterBox");
  // A copy, so the product keeps its old features until UpdateFeatures is given the longer list.
  auto features = offered.GetFeatures();
  for (const auto& feature : CMS::monetisation()->m_products->GetById("handfulOfGems")->GetFeatures()) {
    if (dynamic_cast<ThumbnailStoreProductFeatureDefinition*>(feature.get())) features.push_back(feature);
  }
  offered.UpdateFeatures(features);
  // With the item's own icon gone, the borrowed thumbnail is what remains to fill the image.
  dynamic_cast<ShopItemDefinitionUpgradeOption&>(*CMS::content()->m_shopItems->GetById("goldenLetterBox"))
      .m_icon.reset();
  ASSERT_TRUE(offer());
  const auto& display = *offer()->object().find<ProductDisplay>();
  // The shop was opened before the definitions were changed, so the display has to be told to draw
  // itself again.
  display.product()->onStateChanged.raise();
  frames(1);
  EXPECT_TRUE(display.m_reward->m_image->isSet());
  EXPECT_FALSE(display.m_reward->object().findBelow<FallbackRewardDisplay>());
}

TEST_F(ProductPreviewTest, SaysWhatIsMissingForATooDearDecorationAndStays) {
  Injection::Get<CurrencyManager>()->GetCurrency(CurrencyId::Gems)->SetValue(1, true);
  ASSERT_TRUE(offer());
  offer()->OnInfoButton();
  frames(90);
  auto* const preview = popup<MetaItemPreviewDisplayPopup>();
  ASSERT_TRUE(preview);
  const auto& words = *preview->object().child("sheet/missing")->find<CanvasGroup>();
  // The message is hidden at first, fully visible 30 frames after the call and hidden again 180
  // frames later. The popup's own group stays at 1, so only the words fade.
  EXPECT_EQ(words.m_alpha, 0);
  preview->OnCantAfford();
  frames(30);
  EXPECT_EQ(words.m_alpha, 1);
  frames(180);
  EXPECT_EQ(words.m_alpha, 0);
  EXPECT_EQ(preview->object().find<CanvasGroup>()->m_alpha, 1);
}

TEST_F(ProductPreviewTest, SpeaksOfCoinsWhereCoinsAreMissing) {
  back();
  auto data = MetaItemPreviewData::Of(*dynamic_cast<const ShopItemDefinitionUpgradeOption*>(
                                          CMS::content()->m_shopItems->GetById("goldenLetterBox")),
                                      guidOfPath("templates/MetaItemPreviewDisplayPopup"),
                                      "");
  // Must be changed before Configure, which hands the data to the runner.
  data.currency = CurrencyId::Coins;
  const auto runner = make<MetaItemPreviewRunner>();
  runner->Configure(data);
  runner->Start();
  frames(90);
  auto* const preview = popup<MetaItemPreviewDisplayPopup>();
  ASSERT_TRUE(preview);
  // The text is already right without OnCantAfford being called, so it is chosen when the popup
  // opens.
  EXPECT_EQ(preview->m_tooltipAnimator->object().findBelow<Label>()->m_text, "Not enough coins yet.");
}

// The market leaves for it, and takes the view back to the story as it goes.
TEST_F(ProductPreviewTest, TurnsToWhatWasBoughtAtTheMarket) {
  back();
  // Far from the letter box.
  Injection::Get<ProgressionManager>()->ForceProgressionToAddress("10.4");
  tellMeta(GameEvents::RequestPlayCore(BoardId::Default));
  frames(200);
  Injection::Get<IBank>()->ShowBank();
  frames(60);
  const auto* const item = dynamic_cast<const ShopItemDefinitionUpgradeOption*>(
      CMS::content()->m_shopItems->GetById("goldenLetterBox"));
  // The upgrade's camera position is turned into canvas coordinates, the same ones visibleArea()
  // is compared in below.
  const Vector2 place = MapProjection::ToCanvas(item->m_upgrade.value()->m_activeCameraPosition);
  ASSERT_TRUE(offer());
  offer()->OnInfoButton();
  frames(150);
  ASSERT_TRUE(popup<MetaItemPreviewDisplayPopup>());
  popup<MetaItemPreviewDisplayPopup>()->OnConfirm();
  frames(90);
  ASSERT_TRUE(popup<PurchaseSuccessPopup>());
  popup<PurchaseSuccessPopup>()->Close();
  frames(150);
  ASSERT_TRUE(popup<MetaItemPreviewDisplayPopup>());
  // Asks only that the place is in view, not that it is centred.
  EXPECT_TRUE(Injection::Get<MapCamera>()->visibleArea().contains(place));

  // Whoever puts the game away now comes back to the town.
  EXPECT_TRUE(Injection::Get<SoundPlayer>()->musicOverride());
  // The override was just seen to be on, so finding it off afterwards is the work of the reload.
  app.said.raise("reload");
  frames(5);
  waitForGreeting();
  EXPECT_FALSE(Injection::Get<SoundPlayer>()->musicOverride()) << "the market's music is left there";
}

}  // namespace
}  // namespace mirrowen
