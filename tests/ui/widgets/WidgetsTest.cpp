/*
 * Builds three widgets from short JSON scenes, drives each the way the game would, and reads the
 * result from active flags and label texts. Each test makes its own scene, but some state lies
 * outside it: the mapped settings, the opener of links and the chosen language are set before the
 * widget that may need them is built. The opener and the language are taken back afterwards, so
 * that neither reaches another test.
 */
#include "engine/Files.h"
#include "engine/Links.h"
#include "engine/assets/Assets.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Label.h"
#include "foundation/MoravelSettings.h"
#include "ui/ScreenFixture.h"
#include "ui/localisation/Loc.h"
#include "ui/localisation/LocalizationSettings.h"
#include "ui/widgets/BreadcrumbUIController.h"
#include "ui/widgets/LoadingAppSupportTextLabel.h"
#include "ui/widgets/LocalisedContentSelectorBehaviour.h"

namespace mirrowen {
namespace {

using WidgetsTest = ScreenTest;

// One badge goes through all cases, so each case starts from the state that the one before it
// left.
TEST_F(WidgetsTest, ABadgeCountsNews) {
  auto& badge = build<BreadcrumbUIController>(R"({
    "BreadcrumbUIController": { "text": "count", "shouldUseIconForOne": true, "optionalIcon": "icon" },
    "children": [ { "name": "count", "Label": {} }, { "name": "icon" } ]
  })");
  // Boils the badge down to what a player sees: nothing when it is hidden, "!" for the icon, else
  // the number. The badge itself is asked first, since the icon's own flag tells nothing while its
  // parent is off.
  const auto seen = [&] {
    if (!badge.object().activeSelf()) return std::string();
    return badge.object().child("icon")->activeSelf() ? "!" : badge.m_text->m_text;
  };
  struct Case {
    int32_t news;
    bool isChange;
    const char* seen;
  };
  // The order matters. The first 0 counts as a change on a fresh badge, the second 0 doesn't. 1
  // shows the icon because of shouldUseIconForOne, and 12 has to switch back from the icon to the
  // text.
  for (const Case& c : {Case{0, true, ""}, Case{0, false, ""}, Case{1, true, "!"}, Case{12, true, "12"}}) {
    EXPECT_EQ(badge.SetBreadcrumb(c.news), c.isChange) << c.news;
    EXPECT_EQ(seen(), c.seen);
  }
}

TEST_F(WidgetsTest, FiveQuickTapsOnTheVersionAskForHelp) {
  // Static, so the opener can count without capturing a local that might die before it. It is set
  // to 0 by hand because a static keeps its value when the test is repeated in one process.
  static int opened;
  opened = 0;
  const auto settings = make<MoravelSettings>();
  settings->Load("web.address = https://mirrowen.example");
  Injection::Map<MoravelSettings>(settings);
  Links::opener = [](const std::string&) { return ++opened > 0; };
  auto& version = build<LoadingAppSupportTextLabel>(R"({
    "LoadingAppSupportTextLabel": { "Label": "version", "Button": "version" },
    "children": [ { "name": "version", "Label": {}, "Button": {} } ]
  })");
  // Lets one frame of the given length pass and then clicks. It gives the running total of opened
  // links, not whether this very tap opened one.
  const auto tap = [&](double after) {
    frames(1, after);
    version.Button->click();
    return opened;
  };
  // Four taps, one short of the goal. The long pause before the first does no harm, as no row has
  // begun yet.
  for (const double pause : {5.0, 1.0, 1.0, 1.0}) EXPECT_EQ(tap(pause), 0);
  // One dot for each tap counted so far: four taps, four dots.
  EXPECT_TRUE(version.Label->m_text.ends_with(" .... ")) << version.Label->m_text;
  // A pause of 3 breaks the row, where pauses of 1 kept it. This tap is therefore the first of a
  // new row, not the fifth of the old one.
  EXPECT_EQ(tap(3), 0) << "too late: it begins anew";
  // Taps two to four of the new row; the next one is the fifth and opens the link.
  for (int i = 0; i < 3; ++i) EXPECT_EQ(tap(1), 0);
  EXPECT_EQ(tap(1), 1);
  // The count isn't reset by opening: a sixth quick tap opens the link again.
  EXPECT_EQ(tap(1), 2);
  // The opener is shared by the whole process. The expectations above don't leave the test when
  // they fail, so this line is reached then too.
  Links::opener = nullptr;
}

// "boat" is in both lists and has to stay visible in both languages. A selector that switched the
// chosen list on and then the other one off would hide it.
TEST_F(WidgetsTest, PicturesWithWordsFollowTheLanguage) {
  constexpr const char* choices = R"({
    "LocalisedContentSelectorBehaviour": {
      "DefaultContent": [ "harbour", "boat" ], "JapaneseContent": [ "minato", "boat" ]
    },
    "children": [ { "name": "harbour" }, { "name": "minato" }, { "name": "boat" } ]
  })";
  for (const bool isJapanese : {true, false}) {
    // The language has to be set before the sign is built, and each pass builds a new sign, so
    // this doesn't test a change of language on a living one.
    Loc::Initialise(LocalizationSettings::load(assetPath("languages.json")), isJapanese ? "ja" : "en");
    const SceneObject& sign = build<LocalisedContentSelectorBehaviour>(choices).object();
    EXPECT_EQ(sign.child("minato")->activeSelf(), isJapanese);
    EXPECT_EQ(sign.child("harbour")->activeSelf(), !isJapanese);
    EXPECT_TRUE(sign.child("boat")->activeSelf());
    // Ends this language before the next pass initialises another.
    Loc::Dispose();
  }
}

}  // namespace
}  // namespace mirrowen
