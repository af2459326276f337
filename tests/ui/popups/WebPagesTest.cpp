/*
 * Opens the terms, the privacy policy and the help in the running game, which shows them in a
 * popup of its own when no browser takes them. Links::opener takes the browser's place and answers
 * whether it has opened the address. The last test needs no game and compares the page files of
 * the languages.
 */
#include <sstream>

#include "engine/Device.h"
#include "engine/Files.h"
#include "engine/Links.h"
#include "engine/canvas/Label.h"
#include "foundation/MoravelSettings.h"
#include "support/RunningGame.h"
#include "ui/localisation/LocalizationSettings.h"
#include "ui/popups/PagePopup.h"
#include "ui/popups/WebPages.h"

namespace mirrowen {
namespace {

class WebPagesTest : public InstalledGame {
 protected:
  // The opener is static and would otherwise stay in place for the tests that follow.
  ~WebPagesTest() override { Links::opener = nullptr; }
};

TEST_F(WebPagesTest, TheTermsCanBeReadBeforeAnythingElse) {
  start();
  // The terms come up at some point while the game loads. The limit ends the wait if they never
  // do.
  for (int i = 0; i < 3000 && !(termsPopup() && termsPopup()->isShown()); ++i) frames(1);
  termsPopup()->TermsAndConditionsButton();
  frames(60);
  auto* page = popupOnLoadingScreen<PagePopup>();
  ASSERT_TRUE(page && page->isShown());
  EXPECT_EQ(page->m_title->m_text, "Terms");
  back();
  EXPECT_FALSE(popupOnLoadingScreen<PagePopup>());
  EXPECT_TRUE(termsPopup()->isShown()) << "they still wait for an answer";
}

TEST_F(WebPagesTest, TheGameShowsWhatNoBrowserDoes) {
  start();
  waitForGreeting();
  // The opener below captures nothing, so what it shares with the test has to be static. Statics
  // outlive a test, hence the clearing.
  static bool hasBrowser;
  static std::string opened;
  opened.clear();
  Links::opener = [](const std::string& url) {
    opened += url + "\n";
    return hasBrowser;
  };
  // Tells whether the game itself showed the page, and closes it again so that the next call
  // starts afresh.
  const auto isShown = [this] {
    WebPages::openPrivacyPolicy();
    frames(60);
    auto* page = popup<PagePopup>();
    if (!page || !page->isShown()) return false;
    EXPECT_EQ(page->m_title->m_text, "Privacy");
    page->Close();
    frames(60);
    return true;
  };
  EXPECT_TRUE(isShown());
  EXPECT_EQ(WebPages::addressOf("/letters"), "") << "nobody is sent there";
  EXPECT_EQ(opened, "");
  // Without an address the opener was not even asked. Now it is asked twice: it declines once, so
  // the game shows the page, and accepts once. That makes two equal lines in opened.
  Injection::Need<MoravelSettings>().Load("web.address = https://mirrowen.example");
  EXPECT_TRUE(isShown());
  hasBrowser = true;
  EXPECT_FALSE(isShown());
  EXPECT_EQ(opened, "https://mirrowen.example/privacy-policy\nhttps://mirrowen.example/privacy-policy\n");
}

// Or it would stand on the next one.
TEST_F(WebPagesTest, HelpDoesNotStayOnALoadingScreenThatGoes) {
  start();
  waitForGreeting();
  auto& loading = Injection::Need<MoravelLoadingScreenController>();
  const auto isShown = [](const PagePopup* page) { return page && page->isShown(); };
  // Help opened while the loading screen is up belongs to that screen and goes with it. Opened
  // after hiding has begun, it stands in the game and stays there. In neither case may the next
  // loading screen show it.
  for (const bool isEarlier : {true, false}) {
    loading.ShowLoadingScreen();
    frames(60);
    if (isEarlier) WebPages::openHelp();
    loading.HideLoadingScreen();
    if (!isEarlier) WebPages::openHelp();
    frames(60);
    EXPECT_EQ(isShown(popup<PagePopup>()), !isEarlier);
    loading.ShowLoadingScreen();
    frames(60);
    EXPECT_FALSE(isShown(popupOnLoadingScreen<PagePopup>())) << isEarlier;
    loading.HideLoadingScreen();
    frames(60);
  }
}

// What the player reads first in one language is there in all, with the same headings and gaps.
TEST(Pages, AreTheSameInAllLanguages) {
  // Reduces a page to a # for each heading and the gaps in full, in their order. A title followed
  // by two headings gives "##", whatever the text between them.
  const auto outline = [](const std::filesystem::path& file) {
    std::istringstream lines(readFile(file).value_or(""));
    std::string title, found;
    std::getline(lines, title);
    for (std::string line; std::getline(lines, line);) {
      if (line.starts_with("# ")) found += '#';
      if (line.starts_with("[FOLDER]")) found += line;
    }
    // Without this, a missing page would look the same as one without headings or gaps.
    return title.empty() ? "no such page" : found;
  };
  const auto settings = LocalizationSettings::load(assetPath("languages.json"));
  int count = 0;
  for (const auto& page : std::filesystem::directory_iterator(assetPath("pages/en"))) {
    ++count;
    for (const LanguageDefinition& language : settings->supportedLanguages) {
      EXPECT_EQ(outline(assetPath("pages") / language.code / page.path().filename()), outline(page.path()))
          << language.code << " " << page.path().filename();
    }
  }
  // With no English pages the loops above would compare nothing and pass.
  EXPECT_GT(count, 0);
}

}  // namespace
}  // namespace mirrowen
