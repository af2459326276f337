/*
 * Walks through all JSON templates of a folder and gathers names that lead nowhere. A recursive
 * check goes down each file and writes into one shared Slips: undeclared animator parameters and
 * absent sounds at once, but names told by clips are only noted. Those are judged after the last
 * file, because the animator that declares a name may be in a template read later. The messages
 * are sorted at the end.
 */
#include "Animators.h"

#include <fstream>
#include <nlohmann/json.hpp>
#include <set>

namespace mirrowen {
namespace {

using OrderedJson = nlohmann::ordered_json;

// Fields may be written alone, by the first of them.
std::string nameIn(const OrderedJson& json, const char* field) {
  // Both "open" and { "parameter": "open" } give "open". An object without the field gives an
  // empty name; a value that is neither string nor object, or a field that is no string, makes the
  // library throw.
  return json.is_string() ? json.get<std::string>() : json.value(field, "");
}

// Gathers the parameters in the conditions of all ways, both those from anywhere and those of each
// state. Being a set, it holds a parameter once however many conditions use it, so one slip is
// told per name and animator.
std::set<std::string> askedFor(const OrderedJson& animator) {
  std::set<std::string> names;
  const auto add = [&names](const OrderedJson& ways) {
    for (const OrderedJson& way : ways) {
      // value() returns a copy, or the empty array when there is no "when". The loop keeps that
      // temporary alive until it ends.
      for (const OrderedJson& condition : way.value("when", OrderedJson::array()))
        names.insert(nameIn(condition, "parameter"));
    }
  };
  add(animator.value("fromAnywhere", OrderedJson::array()));
  for (const OrderedJson& state : animator.value("states", OrderedJson::array()))
    add(state.value("ways", OrderedJson::array()));
  return names;
}

// What one walk over all templates gathers. A single instance goes through every call of check, so
// the names declared in one file also count for clips in another.
struct Slips {
  std::filesystem::path sounds;
  std::vector<std::string> found;
  // Parameters of all animators in all templates, without regard to which animator has them.
  std::set<std::string> declared;
  // By the places where clips tell them.
  std::vector<std::pair<std::string, std::string>> told;
};

// `place` is the file, and the object in it.
void check(const OrderedJson& json, const std::string& place, Slips& slips) {
  // The member is looked for first because reading an absent key from a const value with [] isn't
  // allowed by the library.
  if (json.is_object() && json.contains("Animator")) {
    const OrderedJson& animator = json["Animator"];
    // Starts with all names asked for and strikes out the declared ones. If the ways ask for
    // "open" and "close" and the parameters hold just "open", "close" is left and gets told. This
    // compares within one animator, unlike the clips, which may match any.
    std::set<std::string> names = askedFor(animator);
    for (const OrderedJson& known : animator.value("parameters", OrderedJson::array())) {
      names.erase(nameIn(known, "name"));
      slips.declared.insert(nameIn(known, "name"));
    }
    for (const std::string& name : names)
      slips.found.push_back(place + ": the animator doesn't declare its parameter \"" + name + '"');
  }
  if (json.is_object() && json.contains("AnimatorParameterClip"))
    slips.told.emplace_back(place, json["AnimatorParameterClip"].value("parameterName", ""));
  // Any object may carry a sound, whatever kind of component it is. A "sound" that isn't a string
  // is some other setting and is passed over here.
  if (json.is_object() && json.contains("sound") && json["sound"].is_string()) {
    const std::string sound = json["sound"];
    // The ending is appended, not swapped in, so a dot within the name survives. "bell" is looked
    // for as "bell.ogg" and then as "bell-1.ogg".
    const auto exists = [&](const char* ending) {
      return std::filesystem::exists(slips.sounds / (sound + ending));
    };
    // Alone, or the first of several recordings.
    if (!sound.empty() && !exists(".ogg") && !exists("-1.ogg"))
      slips.found.push_back(place + ": there is no sound \"" + sound + '"');
  }
  // Ends the recursion at strings, numbers and null. A file that couldn't be parsed arrives as a
  // discarded value, which is no structure either, and so ends here without a message.
  if (!json.is_structured()) return;
  for (const auto& [key, part] : json.items()) {
    // Only objects in an array, such as children, add their name to the place. Members of an
    // object, such as its components, keep the place of the object they belong to.
    const std::string name = part.is_object() && json.is_array() ? part.value("name", "") : "";
    // The first name follows the file after a colon, later ones after a slash:
    // "assets/templates/shop.json", then "assets/templates/shop.json: sign", then
    // "assets/templates/shop.json: sign/text".
    const char* const before = place.ends_with(".json") ? ": " : "/";
    check(part, name.empty() ? place : place + before + name, slips);
  }
}

}  // namespace

std::vector<std::string> findSlipsInTemplates(const std::filesystem::path& templates,
                                              const std::filesystem::path& sounds) {
  Slips slips{.sounds = sounds};
  // Has to come before the iterator, which throws on a folder that isn't there. Without templates
  // there is nothing to tell.
  if (!std::filesystem::exists(templates)) return {};
  for (const auto& file : std::filesystem::recursive_directory_iterator(templates)) {
    // Compared exactly, so files with another ending, or with ".JSON" in capitals, are passed
    // over.
    if (file.path().extension() != ".json") continue;
    std::ifstream stream(file.path());
    // What can't be read at all the game tells itself.
    check(OrderedJson::parse(stream, nullptr, false, true),
          "assets/templates/" + file.path().lexically_relative(templates).string(),
          slips);
  }
  // Needs the complete set of declared names, hence after the loop over the files. It is enough
  // that some animator declares the name; whether the clip plays beside that animator isn't looked
  // at.
  for (const auto& [place, name] : slips.told) {
    if (!slips.declared.contains(name))
      slips.found.push_back(place + ": no animator declares the parameter \"" + name + '"');
  }
  // A directory iterator promises no order. Sorted, the same templates give the same list on every
  // machine, with the slips of one place side by side.
  std::sort(slips.found.begin(), slips.found.end());
  return slips.found;
}

}  // namespace mirrowen
