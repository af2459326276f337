/*
 * Checks which language is chosen, how labels follow it, and how texts get their replacements,
 * fonts, line distances and times. A few texts come with the language settings and are there right
 * after Loc::Initialise(); the others need the content, which is loaded per language. Choosing a
 * language therefore works in two steps: Loc switches and asks for a reload, and the reload brings
 * the remaining texts. The fixture's reloader merely counts the request, so a test can look at the
 * state between the two steps. Expected errors are counted on the recorded console.
 */
#include <gtest/gtest.h>

#include "content/CMSService.h"
#include "content/data/localisation/LocalisationDatabase.h"
#include "engine/Device.h"
#include "engine/Files.h"
#include "engine/Preferences.h"
#include "engine/World.h"
#include "engine/assets/Template.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/Theme.h"
#include "foundation/Injection.h"
#include "meta/IProgressionManager.h"
#include "shell/IMetaReloader.h"
#include "state/progression/ProgressionNode.h"
#include "support/ConsoleRecorder.h"
#include "support/FakePlayer.h"
#include "support/TemporaryFolder.h"
#include "ui/localisation/Loc.h"
#include "ui/localisation/LocTextField.h"
#include "ui/localisation/LocTextFieldDynamic.h"
#include "ui/localisation/LocalizationSettings.h"
#include "ui/localisation/TemplateLocalization.h"

namespace mirrowen {
namespace {

// Loads the content anew, as the game does after a change of language.
class Reloader final : public Object, public IMetaReloader {
 public:
  // Does not reload by itself; the tests call reload() when they want the second step.
  void TryReload() override { ++asked; }
  void reload() {
    // The order matters: the old content goes first, the variant for the present language is
    // mapped before Load() reads the databases, and Loc is told last, when the texts are there.
    CMSService::Dispose();
    CMSService& content = CMSService::Initialize();
    content.loader().AddDatabaseVariantMapping(CMS::DatabaseIds::localisation, "", Loc::databaseVariant());
    content.Load();
    Loc::setIsCMSAvailable(true);
  }
  int asked = 0;
};

class LocTest : public testing::Test {
 protected:
  LocTest() {
    // Comes before a label is made, since labels and the font test use the current theme.
    Theme::use(Theme::load(assetPath("theme.json")));
    Injection::Map<LocalizationSettings>(m_settings);
    Injection::Map<Preferences>(m_preferences);
    Injection::Map<Device>(m_device);
    Injection::Map<IMetaReloader>(m_reloader);
  }
  ~LocTest() override {
    // Loc goes before the content that it reads its texts from, and the mapped services go last.
    Loc::Dispose();
    CMSService::Dispose();
    Injection::DestroyProvider(InjectionContext::Shell);
    Injection::DestroyProvider(InjectionContext::Meta);
  }

  void start(const std::string& language = "en") {
    // The language has to be known before the reload, which asks Loc for the variant to load.
    Loc::Initialise(m_settings, language);
    m_reloader->reload();
  }

  SceneObject& instantiate(std::string_view json) {
    // Held by the fixture, so the template lives as long as the objects made from it are used.
    m_template = make<Template>(json, "");
    return m_template->instantiate(m_world->root());
  }

  TemporaryFolder m_folder;
  Ref<LocalizationSettings> m_settings = LocalizationSettings::load(assetPath("languages.json"));
  Ref<Preferences> m_preferences = make<Preferences>(m_folder.path / "preferences.json");
  Ref<Device> m_device = make<Device>();
  Ref<Reloader> m_reloader = make<Reloader>();
  Ref<World> m_world = make<World>();
  Ref<Template> m_template;
  ConsoleRecorder m_console;
};

TEST_F(LocTest, TheScreenFollowsTheChosenLanguage) {
  SceneObject& root = instantiate(R"({
    "Label": {}, "LocTextField": {"locText": "ui-loading"},
    "children": [{"name": "help", "Label": {"text": "?"}, "LocTextField": {"locText": "ui-settings-help"}}]
  })");
  // References to the labels' own texts, so the checks below see each change without asking again.
  const std::string& loading = root.find<Label>()->m_text;
  const std::string& help = root.child("help")->find<Label>()->m_text;
  Loc::Initialise(m_settings, "en");
  EXPECT_EQ(loading, "Loading");
  // "ui-loading" belongs to the texts that need no content. "ui-settings-help" does not, so its
  // label keeps what the template gave it until the reload.
  EXPECT_EQ(help, "?");
  m_reloader->reload();
  EXPECT_EQ(help, "Help");

  Loc::UserSelectedLanguage("ja");
  EXPECT_EQ(m_preferences->getText("user-selected-language"), "ja");
  EXPECT_EQ(m_reloader->asked, 1);
  // Between the choice and the reload the two labels show different languages: the early text has
  // switched and the other still shows the old content.
  EXPECT_EQ(loading, "読み込み中");
  EXPECT_EQ(help, "Help");
  m_reloader->reload();
  EXPECT_EQ(help, "ヘルプ");
  EXPECT_TRUE(m_console.errors.empty());
}

TEST_F(LocTest, StartsInTheLanguageOfThePlayerOrTheDevice) {
  const struct {
    const char *chosen, *device, *language;
  } cases[] = {
      {"", "ja-JP", "ja"}, {" ", "ja", "ja"}, {"en", "ja", "en"}, {"", "fr", "en"}, {"xx", "ja", "en"}};
  // The player's choice goes before the device, and a blank one counts as none. "ja-JP" is reduced
  // to "ja". An unsupported choice such as "xx" leads to English and not to the device's language.
  // Finding the language must not write it down as a choice, hence the check that the preference
  // is unchanged.
  for (const auto& [chosen, device, language] : cases) {
    m_preferences->setText("user-selected-language", chosen);
    m_device->language = device;
    EXPECT_EQ(Loc::GetCurrentLanguage()->code, language) << chosen << "/" << device;
    EXPECT_EQ(m_preferences->getText("user-selected-language"), chosen);
  }
}

TEST_F(LocTest, OnlyTheCodeOfASupportedLanguageNamesAFile) {
  Loc::Initialise(m_settings, "../../secret");
  // An unsupported code is not passed on: the variant stays empty and the texts are English.
  EXPECT_EQ(Loc::databaseVariant(), "");
  Loc::UserSelectedLanguage("ja");
  EXPECT_EQ(Loc::databaseVariant(), "ja");
  Loc::UserSelectedLanguage("ja/../x");
  // The variant must be emptied again, not left at the "ja" of the choice before.
  EXPECT_EQ(Loc::databaseVariant(), "");
  EXPECT_EQ(Loc::GetTranslationById("ui-loading"), "Loading");
}

TEST_F(LocTest, TheTextsBeforeTheContentAreThoseOfTheContent) {
  Loc::Initialise(m_settings, "en");
  for (const LanguageDefinition& language : Loc::supportedLanguages()) {
    Loc::ChangeLanguage(language.code);
    // Each language needs its own reload, as the content holds one language at a time. Without it
    // the early texts would be compared with the wrong content.
    m_reloader->reload();
    for (const auto& [id, text] : language.preMainLoadTexts) {
      EXPECT_EQ(Loc::GetTranslationById(id), text) << language.code;
    }
  }
}

TEST_F(LocTest, TheFontOfALanguageStandsBehindTheMainFonts) {
  const Ref<Font> main = Theme::current().font("main"), heavy = Theme::current().font("heavy");
  const LanguageDefinition& japanese = *m_settings->GetLanguageDefinition("ja");
  // A leftover that Initialise() has to remove: the list of fallbacks is set anew for the
  // language, not added to.
  main->m_fallbacks = {heavy};
  Loc::Initialise(m_settings, "en");
  EXPECT_TRUE(main->m_fallbacks.empty());

  // The language list shows every name in its own letters, and lets go of the fonts again.
  SceneObject& object = m_world->root().createChild("name");
  Label& label = object.add<Label>();
  Loc::AddSelectLanguageLabel(label, japanese);
  EXPECT_EQ(label.m_text, "日本語");
  // The language is still English; the extra font is there for this one label until the clean-up.
  EXPECT_EQ(main->m_fallbacks.size(), 1);
  Loc::CleanUpAfterLanguageSelectPopup();
  EXPECT_TRUE(main->m_fallbacks.empty());

  Loc::ChangeLanguage("ja");
  ASSERT_EQ(main->m_fallbacks.size(), 1);
  // The letters behind the heavy font are made bolder than those behind the main one, to go with
  // the weight of the font they stand in for.
  EXPECT_GT(heavy->m_fallbacks.at(0)->embolden(), main->m_fallbacks[0]->embolden());

  LanguageDefinition missing = japanese;
  // A copy of the definition, changed so that its font cannot be loaded. The label then keeps its
  // former text, and the failure is reported once.
  missing.customFont = "/no/such/font";
  missing.displayName = "?";
  Loc::AddSelectLanguageLabel(label, missing);
  EXPECT_EQ(label.m_text, "日本語");
  EXPECT_EQ(m_console.errors.size(), 1);
}

TEST_F(LocTest, LinesKeepTheDistanceThatTheLanguageWants) {
  // Works on a copy, so the changes below stay out of the fixture's settings. The first language
  // is English and the second Japanese.
  Ref<LocalizationSettings> settings = make<LocalizationSettings>(*m_settings);
  settings->supportedLanguages[0].lineSpacingAdjustment = -8;
  settings->supportedLanguages[1].forcedLineSpacing = 5;
  Loc::Initialise(settings, "en");
  Label& label = m_world->root().createChild("text").add<Label>();
  label.m_lineSpacing = 20;
  // Applied three times to show that the adjustment does not pile up: 20 - 8 = 12, not 20 - 3 * 8
  // = -4.
  for (int i = 0; i < 3; ++i) Loc::ApplyTranslation(label, {"ui-loading", {}});
  EXPECT_EQ(label.m_lineSpacing + label.languageLineSpacing, 12);
  Loc::ChangeLanguage("ja");
  Loc::AdjustLineSpacing(label);
  // A forced distance ignores the label's own 20, where the adjustment above was added to it.
  EXPECT_EQ(label.m_lineSpacing + label.languageLineSpacing, 5);
}

TEST_F(LocTest, ALabelIsSetDifferentlyInJapanese) {
  const SceneObject& object = instantiate(R"({
    "Label": {"maxSize": 60, "lineSpacing": 10}, "LocTextField": {"locText": "ui-done"},
    "LocTextFieldDynamic": {"fieldOptions": {"japanese": {
      "adjustAutoSize": true, "enableAutoSize": true, "autoSizeMin": 20, "autoSizeMax": 40,
      "adjustLineSpacing": true, "lineSpacingOverride": 3}}}
  })");
  const Label& label = *object.find<Label>();
  start("ja");
  EXPECT_TRUE(label.m_autoSize);
  EXPECT_EQ(label.m_maxSize, 40);
  EXPECT_EQ(label.m_lineSpacing + label.languageLineSpacing, 3);
  // Back in English the label must have its template's values again, so they have to survive the
  // Japanese options.
  Loc::UserSelectedLanguage("en");
  EXPECT_FALSE(label.m_autoSize);
  EXPECT_EQ(label.m_maxSize, 60);
  EXPECT_EQ(label.languageLineSpacing, 0);
}

TEST_F(LocTest, ATemplateTranslatesItsLabelsWithWhatFillsTheirGaps) {
  const SceneObject& object = instantiate(R"({
    "TemplateLocalization": {"isAutoTranslate": false, "mappings": [
      {"textfield": "size", "locReference": "ui-content-download-size"},
      {"textfield": "plain", "locReference": ""}]},
    "children": [{"name": "size", "Label": {"text": "-"}}, {"name": "plain", "Label": {"text": "as it is"}}]
  })");
  const Label& label = *object.child("size")->find<Label>();
  start();
  // Automatic translation is off, so loading the content alone leaves the label untouched.
  EXPECT_EQ(label.m_text, "-");
  // Starts at the label and finds the component on its parent.
  TemplateLocalization* localization = TemplateLocalization::FindLocDefinition(label);
  ASSERT_EQ(localization, object.find<TemplateLocalization>());
  // Fills the gap called SIZE. The replacement is stored in the mapping and takes effect with
  // TranslateFields().
  localization->GetMapping(label)->m_locReference.m_replacements = {
      {LocReplacementType::Custom, "12", "SIZE"}};
  localization->TranslateFields();
  EXPECT_EQ(label.m_text, "Room needed: 12 MB");
  // A mapping without a reference leaves its label alone instead of emptying it.
  EXPECT_EQ(object.child("plain")->find<Label>()->m_text, "as it is");
}

// Knows nothing but the player's level, which is all that the texts here ask for.
class Progression final : public Object, public IProgressionManager {
 public:
  const ProgressionNode* currentPlayerLevel() const override { return level.get(); }
  const ProgressionNode* currentStoryNode() const override { return nullptr; }
  const ProgressionNode* GetStoryNodeFromAddress(const std::string&) const override { return nullptr; }

  const Ref<ProgressionNode> level = make<ProgressionNode>();
};

TEST_F(LocTest, FillsTheGapsOfTexts) {
  start();
  const Ref<FakePlayer> player = make<FakePlayer>();
  player->words = " Rex";
  const Ref<Progression> progression = make<Progression>();
  progression->level->pathIndex = 6;
  // Neither model is mapped yet. The level text comes out empty, the other text without its
  // addition, and each reports one error.
  EXPECT_EQ(Loc::TranslateLevelText("ui-level"), "");
  EXPECT_EQ(Loc::TranslateDogName("ui-done"), "Done");
  EXPECT_EQ(m_console.errors.size(), 2);
  Injection::Map<IPlayerModel>(player);
  Injection::Map<IProgressionManager>(progression);
  // The index counts from 0 and the text from 1, so 6 gives "Level 7".
  EXPECT_EQ(Loc::TranslateLevelText("ui-level"), "Level 7");
  EXPECT_EQ(Loc::TranslateDogName("ui-done"), "Done Rex");
  // The value contains the gap itself. It is put in once and not searched again, or this would not
  // end.
  EXPECT_EQ(Loc::TranslateWithReplacement("ui-level", "LEVEL", "[LEVEL] 3"), "Level [LEVEL] 3");
  // All occurrences are replaced, but upper and lower case are told apart.
  EXPECT_EQ(Loc::DoReplacement("[A][a][A]", "A", "b"), "b[a]b");
  EXPECT_EQ(Loc::LocalizePlayerSupportLink("https://example.com/[LANG]/faq"), "https://example.com/en/faq");

  LocTextDefinition* row = CMS::localisation()->m_locTexts->GetById("ui-level");
  const LocString text(row);
  // The replacements run one after the other on the result so far: [LEVEL] becomes [X], and then
  // [X] becomes y.
  EXPECT_EQ(Loc::TranslateWithReplacements(text, {{"LEVEL", "[X]"}, {"X", "y"}}), "Level y");
  EXPECT_EQ(Loc::TranslateWithReplacements(text), "Level [LEVEL] Rex");
  // Changes the row behind the LocString, which refers to it and so gives the new text.
  row->m_keyText = "[Emoji.Pie] and [Emoji.Dog]";
  EXPECT_EQ(Loc::TranslateWithEmojis(text), "\U0001F967 and \U0001F436");
  // Still the two errors from before the models were mapped.
  EXPECT_EQ(m_console.errors.size(), 2);
}

TEST_F(LocTest, TellsOfTextsThatAreMissing) {
  start();
  Label& label = m_world->root().createChild("text").add<Label>();
  label.m_text = "as it was";
  // A missing text asked for by its id gives the id back, while an empty or unknown LocString
  // gives an empty text.
  EXPECT_EQ(Loc::GetTranslationById("no-such-text"), "no-such-text");
  EXPECT_EQ(Loc::Translate(LocString()), "");
  EXPECT_EQ(Loc::Translate(LocString(Guid{{1}})), "");
  Loc::ApplyTranslation(label, {"no-such-text", {}});
  Loc::Translate(label, LocString());
  EXPECT_EQ(label.m_text, "as it was");
  // One error for each of the five calls. The two that work on the label leave its text as it was.
  EXPECT_EQ(m_console.errors.size(), 5);
}

TEST_F(LocTest, DebugTextsKeepWhatStandsInBrackets) {
  // Plain letters become A. Tags, closed brackets, digits and the accented letter stay. A bracket
  // without its partner protects nothing, so the b and the c are replaced.
  EXPECT_EQ(Loc::ReplaceWithDebugText("<b>Hello {0} [NAME]</b> 1é a]b [c"),
            "<b>AAAAA {0} [NAME]</b> 1é a]A [A");
  start();
  Loc::setIsDebugOn(true);
  // The level is passed in, so no progression has to be mapped.
  EXPECT_EQ(Loc::TranslateLevelText("ui-level", 3), "AAAAA 3");
}

TEST_F(LocTest, WritesTimes) {
  start();
  // Adds the parts up to seconds: 3 hours, 20 minutes and 10 seconds make 12010. Negative parts
  // give a negative span.
  const auto time = [](int days, int hours, int minutes, double seconds) {
    return TimeSpan::fromSeconds(((days * 24 + hours) * 60 + minutes) * 60 + seconds);
  };
  constexpr auto None = Loc::TimeFormatMinimumValue::None, Minute = Loc::TimeFormatMinimumValue::Minute;
  const struct {
    TimeSpan time;
    // Whether the second unit is shown too: with it 4m 30s rounds to "0h 5m" under Minute, without
    // it to "5m".
    bool two;
    // Minute rounds up to whole minutes, so 23:59:30 becomes "1d 0h". None rounds up to whole
    // seconds, 44.2 to 45, and then cuts off the smaller units, so the same 23:59:30 gives "23h
    // 59m".
    Loc::TimeFormatMinimumValue minimum;
    const char* text;
  } cases[] = {
      {TimeSpan(), true, None, "0h 0m"},
      {time(0, 0, 0, -5), false, None, "0h"},
      {time(0, 1, 0, 0), false, None, "1h"},
      {time(0, 3, 20, 10), true, None, "3h 20m"},
      {time(2, 5, 0, 0), true, None, "2d 5h"},
      {time(0, 0, 4, 30), true, None, "4m 30s"},
      {time(0, 0, 4, 30), true, Minute, "0h 5m"},
      {time(0, 0, 4, 30), false, Minute, "5m"},
      {time(0, 23, 59, 30), true, Minute, "1d 0h"},
      {time(0, 23, 59, 30), true, None, "23h 59m"},
      {time(0, 0, 0, 44.2), true, None, "0m 45s"},
      {time(0, 0, 59, 59.5), true, None, "1h 0m"},
      {time(0, 0, 59, 30), false, Minute, "1h"},
  };
  for (const auto& [span, two, minimum, text] : cases) {
    EXPECT_EQ(Loc::FormatTimeSpan_DHMS_maxTwo(span, two, minimum), text) << span.totalSeconds();
  }

  // Rounding up decides the units: 59.2 seconds become 60 and read as minutes and seconds, while
  // 59:59.5 becomes a full hour and reads as hours and minutes. Both give "01:00".
  EXPECT_EQ(Loc::FormatTimeSpan(time(0, 0, 0, 59.2)), "01:00");
  EXPECT_EQ(Loc::FormatTimeSpan(time(0, 0, 59, 59.5)), "01:00");
  EXPECT_EQ(Loc::FormatTimeSpan(time(0, 1, 0, 1)), "01:01");
  EXPECT_EQ(Loc::FormatTimeSpan(time(0, 23, 59, 30)), "1d 00:00");
  // From an hour on the seconds round the minutes up, here 3 minutes and 4 seconds to 04.
  EXPECT_EQ(Loc::FormatTimeSpan(time(1, 2, 3, 4)), "1d 02:04");
  // This form leaves out units that are zero and cuts fractions off, so half a second is "0s".
  EXPECT_EQ(Loc::FormatTimeSpanTarget(time(1, 0, 5, 0)), "1d 5m");
  EXPECT_EQ(Loc::FormatTimeSpanTarget(time(0, 0, 0, 0.5)), "0s");
  EXPECT_EQ(Loc::FormatTimeSpanLongTarget(time(2, 1, 0, 0)), "2 days 1 hour");
  // Nothing is left to write for an empty span, unlike the "0h 0m" above.
  EXPECT_EQ(Loc::FormatTimeSpanLongTarget(TimeSpan()), "");
  EXPECT_EQ(Loc::GetDate(DateTime(2026, 5, 1)), "May 01 2026");

  Loc::UserSelectedLanguage("ja");
  // The units are read from the content, so the Japanese ones need the reload.
  m_reloader->reload();
  EXPECT_EQ(Loc::FormatTimeSpan_DHMS_maxTwo(time(0, 15, 59, 0), true, None), "15時間59分");
  EXPECT_EQ(Loc::FormatTimeSpanTarget(time(0, 13, 59, 30)), "13時間59分30秒");
  EXPECT_EQ(Loc::FormatTimeSpanLongTarget(time(2, 1, 0, 0)), "2日1時間");
}

}  // namespace
}  // namespace mirrowen
