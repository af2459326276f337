/*
 * Opens the survey popups in a running game and presses their buttons as a player would. Each test
 * looks at what is left behind: the gems, the offer saved for the question, and the web pages that
 * would have been opened. Showing and closing take time, so frames have to run between a request
 * and the look at its result.
 */
#include "content/CMSService.h"
#include "content/data/settings/SettingsDatabase.h"
#include "content/data/settings/SurveyDefinition.h"
#include "economy/CurrencyManager.h"
#include "engine/Links.h"
#include "engine/canvas/Button.h"
#include "foundation/MoravelSettings.h"
#include "meta/inbox/PlayerDataUriBuilder.h"
#include "meta/surveys/InGameSurveyManager.h"
#include "meta/surveys/SurveyManager.h"
#include "meta/surveys/SurveyPopups.h"
#include "meta/tutorials/TutorialManager.h"
#include "save/records/player/SurveySaveRecords.h"
#include "support/RunningGame.h"

namespace mirrowen {
namespace {

class SurveyPopupsTest : public GameWithoutLessons {
 protected:
  // The welcome popup and the tutorials are cleared away first, since they could stand in front of
  // the surveys. Links are caught in a list, and the answer true tells the caller that the page
  // was opened.
  SurveyPopupsTest() {
    popup<WelcomePopup>()->Close();
    Injection::Get<TutorialManager>()->Destroy();
    frames(60);
    Injection::Need<MoravelSettings>().Load("web.address = https://mirrowen.example");
    Links::opener = [](const std::string& url) {
      pages.push_back(url);
      return true;
    };
  }
  // The opener and the list are static and outlive the fixture, so they are reset here, or the
  // next test would begin with the pages of this one.
  ~SurveyPopupsTest() override {
    Links::opener = nullptr;
    pages.clear();
  }
  static float gems() { return Injection::Need<CurrencyManager>().GetCurrency(CurrencyId::Gems)->GetValue(); }
  // Takes the first survey that is loaded; there has to be at least one.
  static InGameSurvey& question() { return *Injection::Need<InGameSurveyManager>().surveys().front(); }
  void ask() {
    Injection::Need<InGameSurveyManager>().ShowPopup(question());
    frames(60);
  }
  template <class T>
  T* invite(const char* id) {
    // The id has to exist in the settings, as the row is used without a check.
    Injection::Need<SurveyManager>().ShowPopup(*CMS::settings()->m_surveys->GetById(id));
    frames(60);
    return popup<T>();
  }

  static inline std::vector<std::string> pages;
};

TEST_F(SurveyPopupsTest, AnAnswerIsPaidOnce) {
  const float before = gems();
  ask();
  // The game closes the popup here, not the player. That must not be saved as a refusal, whereas
  // the close button further down is one, and it pays nothing.
  Injection::Need<MoravelUIPopupController>().ForceCloseAllPopups();
  frames(60);
  const SurveyOfferDto* offer = question().GetPlayerOffer();
  EXPECT_FALSE(offer && offer->m_triggerStatus == SurveyTriggerStatus::Declined) << "the game did that";
  ask();
  popup<InGameSurveyPopup>()->OnCloseButton();
  frames(60);
  EXPECT_EQ(question().GetPlayerOffer()->m_triggerStatus, SurveyTriggerStatus::Declined);
  EXPECT_EQ(gems(), before);

  ask();
  auto& asked = *popup<InGameSurveyPopup>();
  asked.Send();
  EXPECT_EQ(gems(), before) << "nothing was chosen";
  asked.object().findAllBelow<InGameSurveyRadioOption>()[1]->m_toggle->pointerClick({});
  EXPECT_TRUE(asked.m_sendButton->m_interactable);
  EXPECT_FALSE(asked.m_beside->activeSelf()) << "a slip of the finger must not lose the answer";
  // The second press finds the answer already sent, so the three gems are paid once.
  for (int i = 0; i < 2; ++i) asked.Send();
  EXPECT_EQ(gems(), before + 3);
  EXPECT_TRUE(asked.m_doneButton->activeSelf()) << "there is a way out";
  back();
  EXPECT_FALSE(popup<InGameSurveyPopup>());
  // The acceptance replaces the refusal saved earlier for the same question.
  EXPECT_EQ(question().GetPlayerOffer()->m_triggerStatus, SurveyTriggerStatus::Accepted);
}

TEST_F(SurveyPopupsTest, NobodyIsAskedWhatHasGoneWhileAFingerRested) {
  // While the blocker is on, the popup has to wait. The manager with its surveys is destroyed in
  // the meantime, so when the blocker goes, the waiting popup has no question left and must not
  // appear.
  PopupBlocker finger(Injection::Need<MoravelUIPopupController>(), PopupIntentFlags::None);
  finger.Enable();
  ask();
  Injection::Need<InGameSurveyManager>().Destroy();
  finger.Disable();
  frames(60);
  EXPECT_FALSE(popup<InGameSurveyPopup>());
}

// The page hears who comes.
TEST_F(SurveyPopupsTest, LeadsToAPageOnTheWeb) {
  invite<SurveyPromptPopup>("opinion")->OnSurveyLinkButton();
  frames(60);
  const std::string player = Links::percentEncoded(PlayerDataUriBuilder::playerId());
  // An empty id would make the comparison below pass without showing that the page learns who
  // comes.
  ASSERT_FALSE(player.empty());
  EXPECT_EQ(pages, std::vector{"https://mirrowen.example/opinion?u=" + player + "&l=1&p=0"});
}

TEST_F(SurveyPopupsTest, TheFirstVisitToFriendsIsPaid) {
  const float before = gems();
  auto* friends = invite<SocialMediaPopup>("friends");
  friends->OnInstagramButton();
  friends->OnFacebookButton();
  // Two buttons were pressed, but one page was opened.
  EXPECT_EQ(pages, std::vector<std::string>{"https://mirrowen.example/photos"});
  friends->Close();
  frames(200);
  // The reward is looked at after the popup has closed and further frames have run. It is ten gems
  // for the visit, not ten per button.
  EXPECT_EQ(gems(), before + 10);
}

}  // namespace
}  // namespace mirrowen
