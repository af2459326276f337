#include "Animators.h"

#include <fstream>
#include <nlohmann/json.hpp>
#include <set>

namespace mirrowen {
namespace {

using Json = nlohmann::ordered_json;

// Fields may be written alone, by the first of them.
std::string nameIn(const Json& json, const char* field) {
  return json.is_string() ? json.get<std::string>() : json.value(field, "");
}

std::set<std::string> askedFor(const Json& animator) {
  std::set<std::string> names;
  const auto add = [&names](const Json& ways) {
    for (const Json& way : ways) {
      for (const Json& condition : way.value("when", Json::array()))
        names.insert(nameIn(condition, "parameter"));
    }
  };
  add(animator.value("fromAnywhere", Json::array()));
  for (const Json& state : animator.value("states", Json::array())) add(state.value("ways", Json::array()));
  return names;
}

// `place` is the file, and the object in it.
void check(const Json& json, const std::string& place, std::vector<std::string>& found) {
  if (json.is_object() && json.contains("Animator")) {
    const Json& animator = json["Animator"];
    std::set<std::string> names = askedFor(animator);
    for (const Json& known : animator.value("parameters", Json::array())) names.erase(nameIn(known, "name"));
    for (const std::string& name : names)
      found.push_back(place + ": the animator doesn't declare its parameter \"" + name + '"');
  }
  if (!json.is_structured()) return;
  for (const auto& [key, part] : json.items()) {
    const std::string name = part.is_object() && json.is_array() ? part.value("name", "") : "";
    const char* const before = place.ends_with(".json") ? ": " : "/";
    check(part, name.empty() ? place : place + before + name, found);
  }
}

}  // namespace

std::vector<std::string> findUndeclaredParameters(const std::filesystem::path& templates) {
  std::vector<std::string> found;
  if (!std::filesystem::exists(templates)) return found;
  for (const auto& file : std::filesystem::recursive_directory_iterator(templates)) {
    if (file.path().extension() != ".json") continue;
    std::ifstream stream(file.path());
    // What can't be read at all the game tells itself.
    check(Json::parse(stream, nullptr, false, true),
          "assets/templates/" + file.path().lexically_relative(templates).string(),
          found);
  }
  std::sort(found.begin(), found.end());
  return found;
}

}  // namespace mirrowen
