#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/Event.h"
#include "engine/Time.h"
#include "foundation/Engine.h"

namespace mirrowen {

class InPlaceLocalisableText;
class LocString;
class LocTextDefinition;
class LocalizationSettings;
struct EngineLocTextReference;
struct LanguageDefinition;

// Every text that players read comes from here, in the language that they chose:
//
//   Loc::Translate(item->m_name)                       a text that content names
//   Loc::GetTranslationById("ui-done")                 one that code names
//   Loc::TranslateWithReplacement("ui-files-left", "COUNT", "3")
//
// Templates name theirs themselves, see LocTextField.h. A text that code made is made again when onLocChanged
// is raised.
//
// The texts are the rows of the localisation database, which is loaded in one language. Before it is there,
// and from a change of language until it is loaded anew, the few texts in the settings are known by their id.
//
// "[KEY]" in a text is a gap to be filled. Who asks for a text that does not exist gets its id, or nothing,
// and the log says so.
class Loc {
 public:
  // Once; needs the theme. A code that no supported language has stands for the default language.
  static void Initialise(Ref<const LocalizationSettings> settings, const std::string& languageCode);
  // For the end of the program.
  static void Dispose();
  static bool isAvailable();

  // Raised when texts read otherwise than before: there is a language, another one, or its content has come.
  static inline Event<> onLocChanged;

  // The player's choice: remembers it, and has the content loaded in that language.
  static void UserSelectedLanguage(const std::string& languageCode);
  static void ChangeLanguage(const std::string& languageCode);
  // Where the player's choice is kept among the preferences.
  static constexpr const char* UserSelectedLanguageKey = "user-selected-language";

  // Null before Initialise.
  static const LanguageDefinition* selectedLanguage();
  static const std::vector<LanguageDefinition>& supportedLanguages();
  // The selected one, and before Initialise the one that it is going to be; null without settings.
  static const LanguageDefinition* GetCurrentLanguage();
  // The code of the language that the device speaks, or an empty text.
  static std::string DetectNativeLanguage();

  // Writes a language's name into a label of the language list, in its own letters, whose fonts stay until
  // the list has closed.
  static void AddSelectLanguageLabel(Label& label, const LanguageDefinition& language);
  static void CleanUpAfterLanguageSelectPopup();

  // The variant of the localisation database that holds the selected language; empty for English.
  static std::string databaseVariant();
  // Whether that variant is loaded. Who loads the content says so.
  static bool isCMSAvailable();
  static void setIsCMSAvailable(bool available);

  // Shows all letters as A, so that a text that nobody can translate stands out.
  static bool isDebugOn();
  static void setIsDebugOn(bool on);

  static std::string GetTranslationById(std::string_view id);
  static std::string Translate(const LocString& text);
  static std::string Translate(const InPlaceLocalisableText& text);
  // With `inputReplacements` it tells what the player has typed: [NAME].
  static std::string GetTranslatedText(const LocTextDefinition* text, bool inputReplacements = false);
  static std::string GetTranslatedText(const EngineLocTextReference& text);
  // These leave the label as it is when there is no such text.
  static void Translate(Label& label, const LocString& text, bool inputReplacements = false);
  static void ApplyTranslation(Label& label, const EngineLocTextReference& text);
  // Gives the lines of a label the distance that the selected language wants.
  static void AdjustLineSpacing(Label& label);

  // Fills all gaps of that key.
  static std::string DoReplacement(std::string text, std::string_view key, std::string_view value);
  static std::string TranslateWithReplacement(std::string_view id,
                                              std::string_view key,
                                              std::string_view replacement);
  using Replacements = std::vector<std::pair<std::string, std::string>>;
  static std::string TranslateWithReplacements(const LocString& text, const Replacements& replacements);
  // Fills in what the player has typed.
  static std::string TranslateWithReplacements(const LocString& text);
  static std::string TranslateDogName(std::string_view id);
  // The player's own level, or a given one.
  static std::string TranslateLevelText(std::string_view id);
  static std::string TranslateLevelText(std::string_view id, int level);
  static std::string TranslateLevelText(const LocString& text, int level);
  static std::string GetEventTranslation(std::string_view id, std::string_view eventName);
  static std::string GetEventTranslation(const LocString& text, std::string_view eventName);
  // With emojis where their names stand: [Emoji.Pie].
  static std::string TranslateWithEmojis(const LocString& text);
  static std::string TranslateWithEmojis(std::string_view id);
  // Replaces each "[locstring:id]" in a text that the backend wrote.
  static std::string ApplyInPlaceLocalisation(std::string_view text);
  static std::string LocalizePlayerSupportLink(std::string link);
  static std::string ReplaceWithDebugText(std::string text);

  enum class TimeFormatMinimumValue : int32_t { None, Minute };
  // The largest unit, and the next one if asked for: "2d 5h", "4m 30s". Whole minutes are rounded up.
  static std::string FormatTimeSpan_DHMS_maxTwo(
      TimeSpan time,
      bool displayTwoComponents,
      TimeFormatMinimumValue minimum = TimeFormatMinimumValue::None);
  // Like a clock, rounded up: "05:08" in minutes and seconds, "03:05" in hours and minutes, "2d 03:15".
  static std::string FormatTimeSpan(TimeSpan time);
  // Every unit that is not zero: "1d 5m 3s".
  static std::string FormatTimeSpanTarget(TimeSpan time);
  // The same in words: "2 days 1 hour".
  static std::string FormatTimeSpanLongTarget(TimeSpan time);
  // "May 01 2026"
  static std::string GetDate(DateTime date);
  // "1,800"
  static std::string GetNumber(int64_t number);
};

}  // namespace mirrowen
