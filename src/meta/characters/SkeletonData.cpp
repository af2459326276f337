/*
 * Reads the skins, animations and default colours of the town's people from one file and builds
 * figures out of them. The data is shared for as long as somebody holds it. Skins stay as JSON
 * text until combine joins those that are worn into a single list of shapes.
 */
#include "meta/characters/SkeletonData.h"

#include <algorithm>

#include "engine/ColorText.h"
#include "engine/Files.h"
#include "engine/Json.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Log.h"

namespace mirrowen {

static AnimationCurve curveOf(const Json& list) {
  const std::vector<Json>& values = list.elements();
  std::vector<AnimationCurve::Key> keys;
  // Takes pairs of time and value, so [0, 1.14, 0.25, 1] makes two keys. A last value without a
  // partner is ignored.
  for (size_t i = 0; i + 1 < values.size(); i += 2)
    keys.push_back({.time = float(values[i].number()), .value = float(values[i + 1].number())});
  return AnimationCurve(std::move(keys));
}

SkeletonData::Bones SkeletonData::Animation::at(float time) const {
  // Height is a factor that drawing also divides by, so without a curve it has to be 1.
  return {rise.evaluate(time), height.keys().empty() ? 1 : height.evaluate(time), turn.evaluate(time)};
}

SkeletonData::SkeletonData() {
  Json file;
  try {
    // A file that can't be read counts as an empty object. One that can't be parsed is logged and
    // leaves no skins, animations or colours.
    file = Json::parse(readFile(assetPath("map/people.json")).value_or("{}"));
  } catch (const std::exception& error) {
    Log::Exception("The people of the town can't be read", error);
    return;
  }
  for (const Json::Member& colour : file["colours"].members())
    parseColor(colour.value.text(), m_colours[colour.name]);
  for (const Json::Member& skin : file["skins"].members())
    m_skins.emplace_back(skin.name, skin.value.write());
  for (const Json::Member& entry : file["animations"].members()) {
    const Json& value = entry.value;
    Animation& animation = m_animations[entry.name];
    // The lower limit on the duration keeps looping from dividing by zero.
    animation = {.name = entry.name,
                 .duration = std::max(float(value["duration"].number()), 0.01f),
                 .look = value["look"].text(),
                 .push = float(value["push"].number()),
                 .events = {},
                 .rise = curveOf(value["rise"]),
                 .height = curveOf(value["height"]),
                 .turn = curveOf(value["turn"])};
    for (const Json::Member& event : value["events"].members())
      animation.events.emplace_back(event.name, float(event.value.number()));
  }
}

Ref<const SkeletonData> SkeletonData::load() {
  // Weak, so the data goes with its last user and the next call reads the file again.
  static Weak<const SkeletonData> loaded;
  if (Ref<const SkeletonData> known = loaded.lock()) return known;
  const Ref<const SkeletonData> data = make<SkeletonData>();
  loaded = data;
  return data;
}

const SkeletonData::Animation* SkeletonData::FindAnimation(const std::string& name) const {
  const auto found = m_animations.find(name);
  return found == m_animations.end() ? nullptr : &found->second;
}

bool SkeletonData::hasSkin(std::string_view name) const {
  return std::ranges::any_of(m_skins, [name](const auto& skin) { return skin.first == name; });
}

Ref<Shapes> SkeletonData::combine(const std::vector<std::string>& skins,
                                  const std::string& look,
                                  const Shapes::Colours& colours) const {
  std::vector<std::string> worn = skins;
  for (std::string& skin : worn) {
    // The look "sweeps" turns "tilda" into "tilda-sweeps"; a skin that has no such variant is worn
    // unchanged.
    if (!look.empty() && hasSkin(skin + "-" + look)) skin += "-" + look;
  }
  std::string shapes;
  // Going through the known skins, not the worn ones, keeps the order of the file and adds a skin
  // named twice only once. Text shorter than 3 is an empty list and would leave a stray comma.
  for (const auto& [name, text] : m_skins) {
    if (!contains(worn, name) || text.size() < 3) continue;
    if (!shapes.empty()) shapes += ',';
    // Cuts off the outer brackets: "[a]" and "[b,c]" become "a,b,c".
    shapes.append(text, 1, text.size() - 2);
  }
  Shapes::Colours own = colours;
  // Inserting doesn't overwrite, so a person's own colours win over the defaults.
  own.insert(m_colours.begin(), m_colours.end());
  return make<Shapes>('[' + shapes + ']', assetPath("").string(), own);
}

}  // namespace mirrowen
