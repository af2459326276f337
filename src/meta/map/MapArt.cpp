/*
 * Reads the places and things of a scene from its file and hands the scene to the MapPicture above
 * it. The file is cut into pieces of text first; the shapes of a thing are built when read is
 * called for it. Names and texts of things are views into m_text, so that string must not change
 * while they are in use. Scenes share their looks through a table of weak references.
 */
#include "meta/map/MapArt.h"

#include <algorithm>
#include <unordered_map>

#include "engine/ComponentType.h"
#include "engine/EnumNames.h"
#include "engine/Files.h"
#include "engine/Hash.h"
#include "engine/Json.h"
#include "engine/draw/Picture.h"
#include "foundation/Log.h"
#include "meta/map/MapPicture.h"
#include "ui/localisation/Loc.h"
#include "ui/localisation/LocalizationSettings.h"

namespace mirrowen {

COMPONENT_TYPE(MapArt, Component, (m_file))

void MapArt::onEnabled() {
  // Reading again would leave the views into the old text dangling and add all places twice. A
  // file that couldn't be read leaves the text empty, so the next enabling tries again.
  if (m_text.empty()) readFile();
  m_picture = object().findAbove<MapPicture>();
  if (m_picture) m_picture->add(*this);
}

// While all of the town is out of sight, its things can still be drawn by themselves.
void MapArt::onDisabled() {
  if (m_picture && m_picture->running()) m_picture->remove(*this);
}

void MapArt::onDestroyed() {
  if (m_picture) m_picture->remove(*this);
}

static MapMotion motionOf(std::string name) {
  // The file writes "swing" where the enum has Swing. The sum holds for small letters from a to z;
  // a name that the enum doesn't know gives None.
  if (!name.empty()) name[0] = char(name[0] - 'a' + 'A');
  return MapMotion(enumValue(enumName<MapMotion>, name).value_or(int32_t(MapMotion::None)));
}

// The places are few and read at once. Of the things, whose shapes make up nearly all of the file, only the
// beginnings are looked for: each stands at the start of a line.
void MapArt::readFile() {
  m_text = engine::readFile(assetPath("map/" + m_file + ".json")).value_or("");
  // The line breaks count: a file laid out in another way is reported as missing.
  constexpr std::string_view middle = "],\n\"things\":{\n";
  const std::string_view text = m_text;
  const size_t end = text.find(middle);
  if (end == text.npos) return Log::Error("There is no map scene " + m_file);
  size_t at = end + middle.size();
  while (at < text.size() && text[at] == '"') {
    const size_t quote = text.find('"', at + 1);
    size_t next = text.find("\n\"", quote);
    if (next == text.npos) next = text.size();
    // Skips the quote and the colon. For "tent":[1], the closing quote is at 5, so the shapes
    // start at 7; the cut after the last bracket then drops the comma, or the braces that end the
    // file.
    std::string_view shapes = text.substr(quote + 2, next - quote - 2);
    shapes = shapes.substr(0, shapes.find_last_of(']') + 1);
    auto thing = std::make_unique<Thing>();
    thing->text = shapes;
    m_things.emplace_back(text.substr(at + 1, quote - at - 1), std::move(thing));
    at = next + 1;
  }
  // The search by halves below needs this order.
  std::sort(m_things.begin(), m_things.end(), [](const auto& a, const auto& b) { return a.first < b.first; });

  const auto find = [this](const std::string& name) -> Thing* {
    const auto thing =
        std::lower_bound(m_things.begin(), m_things.end(), name, [](const auto& a, const std::string& b) {
          return a.first < b;
        });
    // The search gives the first name that isn't smaller, which may be another one or the end.
    return thing == m_things.end() || thing->first != name ? nullptr : thing->second.get();
  };
  const LanguageDefinition* const language = Loc::GetCurrentLanguage();
  // The text stops before the bracket that closes the places, so that and the outer brace are put
  // back. The things are never parsed here.
  const Json places = Json::parse(std::string(text.substr(0, end)) + "]}");
  m_shown = places["shown"].text();
  for (const Json& place : places["places"].elements()) {
    const std::vector<Json>& entry = place.elements();
    const std::string name = entry.at(0).text();
    Thing* thing = language ? find(name + "-" + language->code) : nullptr;
    if (!thing) thing = find(name);
    if (!thing) {
      Log::Error("The map scene " + m_file + " has no thing " + name);
      continue;
    }
    const size_t count = entry.size();
    // Name, position and order are required. With five fields the scale stays 1 and the motion
    // None.
    m_places.push_back({thing,
                        {float(entry[1].number()), float(entry[2].number())},
                        float(entry[3].number()),
                        count > 5 ? float(entry[5].number()) : 1.f,
                        count > 6 ? motionOf(entry[6].text()) : MapMotion::None,
                        count > 4 ? entry[4].text() : std::string()});
  }
}

void MapArt::eachPicture(const std::function<void(std::string_view, const Picture&)>& tell) const {
  for (const auto& thing : m_things) {
    const Ref<Look>& shapes = thing.second->shapes;
    if (shapes) shapes->eachPicture([&](const Picture& picture) { tell(thing.first, picture); });
  }
}

std::vector<std::string> MapArt::picturesOf(const std::vector<const Thing*>& things) {
  constexpr std::string_view mark = "[\"picture\",\"";
  const std::string folder = assetPath("").string() + "/pictures/";
  std::vector<std::string> paths;
  for (const Thing* thing : things) {
    const std::string_view text = thing->text;
    // Looks through the raw text, so the pictures are known before shapes are built. The mark has
    // to stand there without blanks; a picture used twice is listed twice.
    for (size_t at = text.find(mark); at != text.npos; at = text.find(mark, at)) {
      at += mark.size();
      const std::string_view name = text.substr(at, text.find('"', at) - at);
      paths.push_back(folder + std::string(name) + ".webp");
    }
  }
  return paths;
}

void MapArt::read(Thing& thing) {
  static std::unordered_map<Guid, Weak<Look>> known;
  // Set before the attempt and kept when it fails: a thing that is read but has no shapes couldn't
  // be read.
  thing.isRead = true;
  // Things with the same text share one look. The table doesn't keep it alive; once the last
  // holder is gone, the lock gives nothing and it is built anew.
  Weak<Look>& look = known[Guid{md5(thing.text)}];
  thing.shapes = look.lock();
  if (thing.shapes) return;
  try {
    thing.shapes = make<Look>(thing.text, assetPath("").string());
    look = thing.shapes;
  } catch (const std::exception& e) {
    Log::Exception("A thing of the map can't be read", e);
  }
}

}  // namespace mirrowen
