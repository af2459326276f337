/*
 * Hands out texts in the selected language, all from one state that the whole file shares.
 * Initialise fills that state and has to come before language changes and label translation;
 * Dispose empties it. A text is looked up by its id or through the row that content refers to, is
 * masked if debugging is on, and then has its gaps filled. When the language or the available
 * content changes, onLocChanged tells listeners to fetch their texts again.
 */
#include "ui/localisation/Loc.h"

#include <cctype>
#include <optional>

#include "content/CMSService.h"
#include "content/data/localisation/ILocalisation.h"
#include "content/data/localisation/InPlaceLocalisableText.h"
#include "content/data/localisation/LocalisationDatabase.h"
#include "engine/Device.h"
#include "engine/Preferences.h"
#include "engine/canvas/Label.h"
#include "foundation/Emoji.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "foundation/MoravelStringUtil.h"
#include "meta/IProgressionManager.h"
#include "save/IPlayerModel.h"
#include "services/ILanguageService.h"
#include "services/IServiceManager.h"
#include "shell/IMetaReloader.h"
#include "state/progression/ProgressionNode.h"
#include "ui/localisation/EngineLocTextReference.h"
#include "ui/localisation/LocalizationSettings.h"
#include "ui/localisation/SpecialFontSupport.h"

namespace mirrowen {
namespace {

// Having settings is what counts as available. The selected language comes out of those settings,
// so the two are replaced and cleared together.
struct State {
  Ref<const LocalizationSettings> settings;
  const LanguageDefinition* selected = nullptr;
  std::optional<SpecialFontSupport> specialFonts;
  bool isCMSAvailable = false, isDebugOn = false;
} state;

// For the rooms that only want to know the language.
class Localisation final : public Object, public ILocalisation {
 public:
  // Empty until a language has been selected, which callers such as databaseVariant() pass on.
  std::string GetSelectedLanguageCode() const override { return state.selected ? state.selected->code : ""; }
  std::string GetDefaultLanguageCode() const override {
    return state.settings ? state.settings->defaultLanguage().code : "";
  }
  std::string GetTranslationById(std::string_view id) const override { return Loc::GetTranslationById(id); }
};

std::string selectedCode() { return Localisation().GetSelectedLanguageCode(); }

// The text of that id, or null.
const std::string* textOf(std::string_view id) {
  // Until the content is there, the texts that come with the language go first. An id that they
  // lack is still looked for in the database, if there is one.
  if (!state.isCMSAvailable && state.selected) {
    const auto text = state.selected->preMainLoadTexts.find(id);
    if (text != state.selected->preMainLoadTexts.end()) return &text->second;
  }
  const LocalisationDatabase* texts = CMS::localisation();
  const LocTextDefinition* row = texts ? texts->m_locTexts->GetById(id) : nullptr;
  return row ? &row->m_keyText : nullptr;
}

std::string shown(const std::string& text) {
  return state.isDebugOn ? Loc::ReplaceWithDebugText(text) : text;
}

// The row that content names; a reference that leads nowhere is logged.
const LocTextDefinition* resolve(const LocString& text) {
  const LocTextDefinition* row = text.value();
  if (!row) {
    const std::string guid = text.guid().toString();
    Log::Error(text.hasReference() ? "Supplied locstring with " + guid +
                                         " has no text definition for language " + selectedCode()
                                   : "Supplied locstring " + guid + " has no reference");
  }
  return row;
}

// Without a player model the text comes back as it is, with its gaps unfilled, rather than empty.
std::string withPlayersWords(std::string text) {
  if (const auto* player = Injection::Get<IPlayerModel>())
    return player->ApplyStringReplacements(std::move(text));
  Log::Error("Attempt to access player model before initialised");
  return text;
}

}  // namespace

void Loc::Initialise(Ref<const LocalizationSettings> settings, const std::string& languageCode) {
  // A second call changes nothing, not even the language, until Dispose has been called.
  if (isAvailable()) return;
  // The fonts are set up before the settings are moved away, and both must be in place before
  // ChangeLanguage uses them.
  state.specialFonts.emplace(settings->mainFonts);
  state.settings = std::move(settings);
  Injection::Map<ILocalisation, Localisation>();
  ChangeLanguage(languageCode);
  onLocChanged.raise();
}

void Loc::Dispose() {
  state = {};
  // Listeners are dropped as well, so they have to register again after the next Initialise.
  onLocChanged.clear();
}

bool Loc::isAvailable() { return state.settings != nullptr; }

void Loc::UserSelectedLanguage(const std::string& languageCode) {
  auto& preferences = Injection::Need<Preferences>();
  preferences.setText(UserSelectedLanguageKey, languageCode);
  preferences.save();
  ChangeLanguage(languageCode);
  // Has to come before the event: the database variant is changed only further down, so listeners
  // should first get the texts that come with the new language. It also lets the later
  // setIsCMSAvailable(true) count as a change and raise the event again.
  state.isCMSAvailable = false;
  onLocChanged.raise();

  if (CMSService* content = CMSService::SharedInstance()) {
    content->loader().AddDatabaseVariantMapping(CMS::DatabaseIds::localisation, "", databaseVariant());
  }
  // Comes after the mapping, so that the reload finds the new variant.
  Injection::Need<IMetaReloader>().TryReload();
}

// Raises no event; its callers do so once the rest of their state fits the new language.
void Loc::ChangeLanguage(const std::string& languageCode) {
  const LanguageDefinition* language = state.settings->GetLanguageDefinition(languageCode);
  if (!language) language = &state.settings->defaultLanguage();
  // An unknown code ends here too when the default language is already selected.
  if (language == state.selected) return;
  state.selected = language;
  state.specialFonts->ClearUnusedFallbackFonts(*language);
  if (auto* service = IServiceManager::Find<ILanguageService>()) service->SetLanguage(language->code);
}

const LanguageDefinition* Loc::selectedLanguage() { return state.selected; }

const std::vector<LanguageDefinition>& Loc::supportedLanguages() {
  return state.settings->supportedLanguages;
}

// Also answers before Initialise, from the injected settings: the player's saved choice counts
// first, then the device's language, then the default. Null means that there are no settings yet.
const LanguageDefinition* Loc::GetCurrentLanguage() {
  if (state.selected) return state.selected;
  const auto* settings = Injection::Get<LocalizationSettings>();
  if (!settings) return nullptr;
  std::string code = Injection::Need<Preferences>().getText(UserSelectedLanguageKey);
  if (MoravelStringUtil::IsBlank(code)) code = DetectNativeLanguage();
  const LanguageDefinition* language = settings->GetLanguageDefinition(code);
  return language ? language : &settings->defaultLanguage();
}

std::string Loc::DetectNativeLanguage() {
  const Device& device = Injection::Need<Device>();
  // "pt-BR" becomes "pt". Without a hyphen, find returns npos and substr keeps the whole code.
  const std::string code = device.language.substr(0, device.language.find('-'));
  Log::MessageRelease("device language : " + code);
  return code;
}

void Loc::AddSelectLanguageLabel(Label& label, const LanguageDefinition& language) {
  // The name is set only if the font for it could be added; otherwise the label keeps what it had.
  if (isAvailable() && state.specialFonts->AddCustomFontFallbackToMainFontAssets(language)) {
    label.m_text = language.displayName;
  }
}

void Loc::CleanUpAfterLanguageSelectPopup() {
  if (isAvailable()) state.specialFonts->ClearUnusedFallbackFonts(*state.selected);
}

std::string Loc::databaseVariant() {
  const std::string code = selectedCode();
  // English is the database without a variant. "de" gives "de", and with no language selected the
  // result is empty as well.
  return code == "en" ? "" : code;
}

bool Loc::isCMSAvailable() { return state.isCMSAvailable; }

void Loc::setIsCMSAvailable(bool available) {
  if (available == state.isCMSAvailable) return;
  state.isCMSAvailable = available;
  // Only the turn to available is announced. Turning it off is silent, and setting the same value
  // again does nothing.
  if (available) onLocChanged.raise();
}

bool Loc::isDebugOn() { return state.isDebugOn; }

void Loc::setIsDebugOn(bool on) { state.isDebugOn = on; }

// A missing text gives its id back, so the gap can be seen on the screen. The overload of
// GetTranslatedText for a template's reference returns an empty string instead and logs nothing.
std::string Loc::GetTranslationById(std::string_view id) {
  if (const std::string* text = textOf(id)) return shown(*text);
  Log::Error("Could not find id " + std::string(id) + " in db for language " + selectedCode());
  return std::string(id);
}

std::string Loc::Translate(const LocString& text) { return GetTranslatedText(resolve(text)); }

std::string Loc::Translate(const InPlaceLocalisableText& text) {
  return text.GetLocalisedText(Localisation());
}

std::string Loc::GetTranslatedText(const LocTextDefinition* text, bool inputReplacements) {
  if (!text || text->m_keyText.empty()) return {};
  // Masked before the player's words are put in, so that those stay readable while debugging.
  std::string translated = shown(text->m_keyText);
  return inputReplacements ? withPlayersWords(std::move(translated)) : translated;
}

std::string Loc::GetTranslatedText(const EngineLocTextReference& text) {
  const std::string* found = textOf(text.m_id);
  return found ? shown(*found) : "";
}

void Loc::Translate(Label& label, const LocString& text, bool inputReplacements) {
  // If the reference leads nowhere, the label keeps its old text.
  if (const LocTextDefinition* row = resolve(text)) label.m_text = GetTranslatedText(row, inputReplacements);
}

void Loc::ApplyTranslation(Label& label, const EngineLocTextReference& reference) {
  if (!isAvailable()) {
    Log::Error("Loc::ApplyTranslation:Loc system is not available yet, listen to Loc::onLocChanged.");
    return;
  }
  AdjustLineSpacing(label);
  const std::string* found = textOf(reference.m_id);
  if (!found) {
    // Before the content is there a missing text is to be expected, so it isn't logged. The label
    // stays as it is, and can be translated again at the event that setIsCMSAvailable raises.
    if (state.isCMSAvailable) {
      Log::Error("No translation found in language " + state.selected->displayName + " with id " +
                 reference.m_id + " :: for textfield " + label.object().name);
    }
    return;
  }
  std::string text = shown(*found);
  // PlayerLevel and DogName build the text anew from the id, whereas Custom works on the text so
  // far. None and EventName leave it unchanged.
  for (const LocReplacement& replacement : reference.m_replacements) {
    if (replacement.m_type == LocReplacementType::PlayerLevel) {
      text = TranslateLevelText(reference.m_id);
    } else if (replacement.m_type == LocReplacementType::DogName) {
      text = TranslateDogName(reference.m_id);
    } else if (replacement.m_type == LocReplacementType::Custom) {
      text = DoReplacement(std::move(text), replacement.m_key, replacement.m_value);
    }
  }
  label.m_text = std::move(text);
}

void Loc::AdjustLineSpacing(Label& label) {
  const LanguageDefinition& language = *state.selected;
  // A forced spacing is stored as the difference from the label's own: with 10 forced and -20 on
  // the label it is 30, and the two add up to 10.
  label.languageLineSpacing = language.forcedLineSpacing ? *language.forcedLineSpacing - label.m_lineSpacing
                                                         : language.lineSpacingAdjustment;
}

std::string Loc::DoReplacement(std::string text, std::string_view key, std::string_view value) {
  // The text is masked before the value goes in, so the value that this call inserts stays
  // readable. Both ways of writing a gap are filled: with key "LEVEL" and value "7", "{LEVEL}" and
  // "[LEVEL]" each become "7".
  if (state.isDebugOn) text = ReplaceWithDebugText(std::move(text));
  MoravelStringUtil::ReplaceAll(text, '{' + std::string(key) + '}', value);
  MoravelStringUtil::ReplaceAll(text, '[' + std::string(key) + ']', value);
  return text;
}

std::string Loc::TranslateWithReplacement(std::string_view id,
                                          std::string_view key,
                                          std::string_view replacement) {
  // Passes on the unmasked text, since DoReplacement masks it itself. An unknown id gives an empty
  // string here, not the id.
  if (const std::string* text = textOf(id)) return DoReplacement(*text, key, replacement);
  Log::Error("Loc::DoReplacements: No textdef found for key " + std::string(id));
  return {};
}

std::string Loc::TranslateWithReplacements(const LocString& text, const Replacements& replacements) {
  std::string translated = Translate(text);
  // Goes pair by pair over the result so far, so a gap that one value brings along can be filled
  // by a later pair.
  for (const auto& [key, value] : replacements) translated = DoReplacement(std::move(translated), key, value);
  return translated;
}

std::string Loc::TranslateWithReplacements(const LocString& text) {
  // Reads the row directly instead of through resolve(), so a reference that leads nowhere gives
  // an empty string without a log entry.
  return GetTranslatedText(text.value(), true);
}

std::string Loc::TranslateDogName(std::string_view id) { return withPlayersWords(GetTranslationById(id)); }

std::string Loc::TranslateLevelText(std::string_view id) {
  const auto* progression = Injection::Get<IProgressionManager>();
  const ProgressionNode* level = progression ? progression->currentPlayerLevel() : nullptr;
  // Players count levels from 1: a pathIndex of 4 is shown as level 5. Without a manager or a
  // current level, the result is empty.
  if (level) return TranslateLevelText(id, level->pathIndex + 1);
  Log::Error("Attempt to access ProgressionManager before initialised");
  return {};
}

std::string Loc::TranslateLevelText(std::string_view id, int level) {
  return DoReplacement(GetTranslationById(id), "LEVEL", std::to_string(level));
}

std::string Loc::TranslateLevelText(const LocString& text, int level) {
  return DoReplacement(Translate(text), "LEVEL", std::to_string(level));
}

std::string Loc::GetEventTranslation(std::string_view id, std::string_view eventName) {
  return DoReplacement(GetTranslationById(id), "EVENTNAME", eventName);
}

std::string Loc::GetEventTranslation(const LocString& text, std::string_view eventName) {
  return DoReplacement(Translate(text), "EVENTNAME", eventName);
}

std::string Loc::TranslateWithEmojis(const LocString& text) {
  // The row only lends its id; the text itself is looked up again by that id, as in the other
  // overload.
  if (const LocTextDefinition* row = text.value()) return TranslateWithEmojis(row->id());
  Log::Error("No translation for locString");
  return {};
}

std::string Loc::TranslateWithEmojis(std::string_view id) {
  std::string text = GetTranslationById(id);
  // Each emoji's name is treated as the key of a gap, so the text has to hold it in square or
  // curly brackets.
  for (const auto& [name, emoji] : Emojis) text = DoReplacement(std::move(text), name, emoji);
  return text;
}

std::string Loc::ApplyInPlaceLocalisation(std::string_view text) {
  return InPlaceLocalisableText::ApplyInPlaceLocalisation(text, Localisation());
}

std::string Loc::LocalizePlayerSupportLink(std::string link) {
  // "help-[LANG]" becomes "help-de" when German is selected. With no language selected, the
  // placeholder is simply removed.
  MoravelStringUtil::ReplaceAll(link, "[LANG]", selectedCode());
  return link;
}

// What stands in brackets is no text: gaps, placeholders and tags keep their letters.
std::string Loc::ReplaceWithDebugText(std::string text) {
  bool inBrackets[3] = {};
  // Goes from the end to the start, so a closing bracket begins a protected stretch and the
  // opening one of its kind ends it. "Hi [NAME]!" becomes "AA [NAME]!", and a lone "<" protects
  // nothing.
  for (size_t i = text.size(); i-- > 0;) {
    const char character = text[i];
    for (int kind = 0; kind < 3; ++kind) {
      if (character == "]}>"[kind]) inBrackets[kind] = true;
      if (character == "[{<"[kind]) inBrackets[kind] = false;
    }
    // Bytes from 128 up belong to longer UTF-8 characters and must stay whole: "Très" becomes
    // "AAèA". The cast is needed because isalpha isn't defined for negative values other than EOF.
    const bool isLetter = std::isalpha(static_cast<unsigned char>(character)) && uint8_t(character) < 128;
    if (isLetter && !inBrackets[0] && !inBrackets[1] && !inBrackets[2]) text[i] = 'A';
  }
  return text;
}

}  // namespace mirrowen
