#include "board/BoardEvents.h"
#include "board/hud/CallACustomerPopup.h"
#include "board/hud/InventoryPopup.h"
#include "board/managers/CallACustomerManager.h"
#include "board/managers/LoneBoardOwner.h"
#include "board/managers/MultipleBoardsManager.h"
#include "content/CMSService.h"
#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/shared/ContentDatabase.h"
#include "content/data/tutorials/TutorialDefinitions.h"
#include "economy/CurrencyManager.h"
#include "engine/canvas/Button.h"
#include "foundation/MetaBus.h"
#include "meta/popups/NotEnoughGemsPopup.h"
#include "meta/tutorials/TutorialManager.h"
#include "save/gameplay/InventorySlot.h"
#include "state/features/FeatureModel.h"
#include "store/IBank.h"
#include "store/screens/MonetisationPopupTracking.h"
#include "support/RunningGame.h"

namespace mirrowen {
namespace {

// What players buy beside the board, in the real game.
class BoardButtonsTest : public RunningGame {
 protected:
  BoardButtonsTest() {
    back();
    // No lessons now.
    Injection::Get<TutorialManager>()->Destroy();
    for (const TutorialIdentifier& lesson : *CMS::content()->m_tutorialIdentifiers)
      Injection::Get<TutorialManager>()->SetTutorialCompleted(CmsId(lesson));
    for (const auto feature : {GameFeature::Monetisation_Feature, GameFeature::CallACustomer_Feature}) {
      FeatureModel::GetFeature(feature)->SetActive(true);
    }
  }
  void open(const BoardId& id) {
    tellMeta(GameEvents::RequestPlayCore(id));
    frames(200);
  }
  static BoardManager& board() { return *Injection::Get<MultipleBoardsManager>()->currentBoard(); }
  static CurrencyStat& gems() { return *Injection::Get<CurrencyManager>()->GetCurrency(CurrencyId::Gems); }
};

TEST_F(BoardButtonsTest, WhoHasTooFewGemsForASlotIsLedToTheShop) {
  open(BoardId::Default);
  gems().SetValue(1, true);
  InventoryPopup::ShowPopup();
  frames(60);
  ASSERT_TRUE(popup<InventoryPopup>());
  for (auto* cell : popup<InventoryPopup>()->m_slotsContainer->findAllBelow<InventoryPopupItemController>()) {
    if (cell->definition().m_canBePurchased) tap(cell->m_buySlotButton->object());
  }
  auto* shortage = popup<NotEnoughGemsPopupOld>();
  ASSERT_TRUE(shortage);
  EXPECT_EQ(gems().GetValue(), 1);
  tap(*shortage->m_goToBankButton);
  EXPECT_TRUE(Injection::Get<IBank>()->IsBankOpen());
  frames(60);
  const auto& seen = Injection::Get<MoravelUIMonetisationPopupTrackingController>()->PopupSessionData();
  ASSERT_FALSE(seen.empty());
  EXPECT_NE(seen.back().trackedButton.find("Popup: NotEnoughGems"), std::string::npos)
      << seen.back().trackedButton;
}

TEST_F(BoardButtonsTest, TheBellBringsACustomerForItsPrice) {
  const auto owner = make<LoneBoardOwner>(*CMS::gameplay()->m_boardDefinitions->GetById("toyWorkshop"));
  auto& boards = *Injection::Get<MultipleBoardsManager>();
  if (!boards.GetBoard(owner->boardId())) boards.CreateBoard(*owner);
  open(owner->boardId());
  CallACustomerManager& bell = *board().callACustomerManager();
  ASSERT_TRUE(bell.IsActive());
  gems().SetValue(1000, true);
  const int32_t price = bell.GetNextCost()->m_amount;
  bell.ShowCallACustomerPopup();
  frames(60);
  ASSERT_TRUE(popup<CallACustomerPopup>());
  popup<CallACustomerPopup>()->OnButtonPressed();
  frames(200);
  EXPECT_TRUE(bell.HasActiveCallACustomerOrder());
  EXPECT_EQ(gems().GetValue(), 1000 - price);
}

}  // namespace
}  // namespace mirrowen
