/*
 * Walks UI templates recursively and collects a line for each label whose letters nobody can
 * translate and for each text id that the localisation database lacks. One test tries this on a
 * small sample and then expects nothing from the game's own templates, which needs the CMS loaded
 * first.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cctype>
#include <nlohmann/json.hpp>

#include "content/CMSService.h"
#include "content/data/localisation/LocalisationDatabase.h"
#include "engine/Files.h"

namespace mirrowen {
namespace {

using Json = nlohmann::json;

// What is wrong with the texts of a template, a mistake a line.
std::string mistakesIn(const Json& json) {
  std::string mistakes;
  if (json.is_object() && json.value("Label", Json()).is_object() && !json.contains("LocTextField")) {
    const std::string text = json["Label"].value("text", "");
    // Where char is signed, UTF-8 bytes beyond ASCII are negative. They count as letters here and
    // never reach isalpha, which must not be given them.
    const auto isLetter = [](char c) { return c < 0 || std::isalpha(c); };
    const bool isSign = text == "∞";
    if (!isSign && std::any_of(text.begin(), text.end(), isLetter))
      mistakes += "nobody can translate \"" + text + "\"\n";
  }
  // For an array the keys are indices, so lists of children go through the same loop as objects.
  for (const auto& [key, value] : json.items()) {
    if (key == "locText" || key == "locReference" || key == "locTitle") {
      const std::string id = value.is_object() ? value.value("id", "") : value.get<std::string>();
      if (!CMS::localisation()->m_locTexts->GetById(id)) mistakes += "no text \"" + id + "\"\n";
    } else if (value.is_structured()) {
      mistakes += mistakesIn(value);
    }
  }
  return mistakes;
}

TEST(TemplateTextsTest, AllThatPlayersReadCanBeTranslated) {
  CMSService::Initialize().Load();
  EXPECT_EQ(mistakesIn(Json::parse(R"([{"Label": {"text": "Buy"}}, {"Label": {"text": "+1"}},
    {"Label": {}, "LocTextField": {"locText": "ui-done"}}, {"LocTextField": {"locText": {"id": "ui-dnoe"}}}])")),
            "nobody can translate \"Buy\"\nno text \"ui-dnoe\"\n");
  for (const auto& file : std::filesystem::recursive_directory_iterator(assetPath("templates"))) {
    // Testers read English.
    if (file.path().extension() != ".json" || file.path().parent_path().filename() == "debug") continue;
    // The last two arguments let a broken file throw and allow comments in it.
    EXPECT_EQ(mistakesIn(Json::parse(*readFile(file.path()), nullptr, true, true)), "") << file.path();
  }
  CMSService::Dispose();
}

}  // namespace
}  // namespace mirrowen
