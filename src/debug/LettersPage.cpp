/*
 * Fills the debug page for the inbox, the surveys and the token shop. lettersPage writes the inbox
 * part, then calls writeSurveys and writeTokenShop, which list ids and give the chosen one to a
 * callback. The callbacks look up managers and definitions again by id when used, so none is kept
 * from the time the page was written. The two buttons that reset or clear saved data end in
 * saveAndReload.
 */
#include "content/CMSService.h"
#include "content/data/map/ShopItemDefinition.h"
#include "content/data/rewards/RewardItems.h"
#include "content/data/settings/SettingsDatabase.h"
#include "content/data/settings/SurveyDefinition.h"
#include "content/data/shared/ContentDatabase.h"
#include "content/data/store/MonetisationDatabase.h"
#include "debug/DebugOptions.h"
#include "economy/RewardsManager.h"
#include "foundation/Injection.h"
#include "meta/inbox/InboxManager.h"
#include "meta/rewards/MergerUIRewardController.h"
#include "meta/story/TokenShopManager.h"
#include "meta/surveys/InGameSurveyManager.h"
#include "meta/surveys/SurveyManager.h"
#include "save/ModelManager.h"
#include "save/player/PlayerModel.h"

namespace mirrowen {
namespace {

// Forces the save before the reload, so the change just made is written out first.
void saveAndReload() {
  Injection::Need<ModelManager>().ForceSave(true);
  ReloadMeta();
}

void writeSurveys(DebugPage& page) {
  page.heading("Surveys");
  std::vector<std::string> ids;
  for (const SurveyDefinition& survey : *CMS::settings()->m_surveys) ids.push_back(survey.id());
  page.choice("ShowSurvey", "", ids, [](const std::string& id) {
    const SurveyDefinition* survey = CMS::settings()->m_surveys->GetById(id);
    if (survey) Injection::Need<SurveyManager>().ShowPopup(*survey);
  });
  // The list serves twice. Unless it is emptied here, the second choice would also offer ids of
  // the first kind, which its callback doesn't look for.
  ids.clear();
  for (const auto& survey : Injection::Need<InGameSurveyManager>().surveys()) ids.push_back(survey->Id());
  page.choice("ShowInGameSurvey", "", ids, [](const std::string& id) {
    const auto& surveys = Injection::Need<InGameSurveyManager>();
    for (const auto& survey : surveys.surveys()) {
      if (survey->Id() == id) return surveys.ShowPopup(*survey);
    }
  });
  page.action("ClearOfferedSurveys", [] {
    Injection::Need<PlayerModel>().surveys.ClearOfferedSurveys();
    saveAndReload();
  });
}

// As a gift, for whoever confirms it.
void showTokenShopItem(const std::string& id) {
  // Made on the first call and kept for later ones, while the section rows are handed to it again
  // on each call.
  static const auto shop = make<TokenShopManager>();
  const auto reward = make<RewardItemShopItem>();
  reward->m_shopItem.setValue(CMS::content()->m_shopItems->GetById(id));
  for (const ShopDefinition& row : *CMS::monetisation()->m_shopDefinitions) {
    if (const auto* tokens = dynamic_cast<const SectionShopDefinition*>(&row)) shop->Initialize(*tokens);
  }
  // The callback applies the reward, plays the flight that comes of it and returns that same
  // flight as the queue item. It captures the reward by value, since the local variable ends with
  // this function.
  shop->BeginMetaItemFlow(*reward, 0, true, [reward]() -> Ref<AbstractQueueItem> {
    const auto shown = Injection::Need<RewardsManager>()
                           .ApplyRewardWithRewardUIQueue(
                               ApplyRewardData({reward}, RewardContext::Debug(), RewardReasonDebug::Debug()),
                               {},
                               FlySourceType::UI)
                           .flight;
    MergerUIRewardController::Play(shown.get());
    return shown;
  });
}

void writeTokenShop(DebugPage& page) {
  page.heading("Token shop");
  std::vector<std::string> ids;
  for (const ShopItemDefinition& item : *CMS::content()->m_shopItems) ids.push_back(item.id());
  page.choice("ShowTokenShopItem", "", ids, showTokenShopItem);
}

}  // namespace

void lettersPage(DebugPage& page) {
  // Without this manager the page stays empty and the Need calls below are not reached.
  if (!Injection::Get<InGameSurveyManager>()) return;
  page.heading("Letters");
  page.show("Unread", std::to_string(Injection::Need<InboxManager>().GetUnreadMessagesCount()));
  page.action("ResetAllInboxMessages", [] {
    Injection::Need<InboxManager>().ResetAllMessages();
    saveAndReload();
  });
  writeSurveys(page);
  writeTokenShop(page);
}

}  // namespace mirrowen
