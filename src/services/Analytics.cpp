/*
 * Turns event values into the JSON that is sent, leaving out unknown values where a parameter asks
 * for it, and tells whether the backend can be reached.
 */
#include <algorithm>
#include <charconv>

#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/GeneratorComponents.h"
#include "content/data/gameplay/TriggerAndActivationComponents.h"
#include "foundation/Log.h"
#include "services/AnalyticsEvents.h"
#include "services/ServiceManager.h"
#include "services/backend/BackendClient.h"
#include "services/backend/ProviderBackend.h"

namespace mirrowen {

// Goes through the shortest text that gives the same float: 0.1f is written as "0.1" and read back
// as the double 0.1.
double withoutNoise(float number) {
  char text[32];
  const auto written = std::to_chars(text, text + sizeof text, number);
  double exact = 0;
  std::from_chars(text, written.ptr, exact);
  return exact;
}

bool isOnline() {
  const auto* services = Injection::Get<ServiceManager>();
  auto* backend = services ? services->GetProvider<ProviderBackend>() : nullptr;
  // Without a service manager or a backend provider the answer is true.
  return !backend || backend->client().connection.state != BackendConnection::State::Offline;
}

Json toJson(std::initializer_list<AnalyticsParameter> parameters) {
  Json json = Json::object();
  for (const AnalyticsParameter& parameter : parameters) {
    // The search finds the first parameter with this key, so any later one is logged and dropped,
    // even if the first was null and left out.
    if (std::ranges::find(parameters, parameter.key, &AnalyticsParameter::key) != &parameter) {
      Log::Error("An analytics record is declaring multiple fields with name " + std::string(parameter.key));
      continue;
    }
    if (parameter.when == AnalyticsParameter::Always || !parameter.value.isNull())
      json.set(parameter.key, parameter.value);
  }
  return json;
}

Json joined(const std::vector<std::string>& texts) {
  std::string list;
  // {"a", "b"} gives "a,b", and no texts give an empty one.
  for (const std::string& text : texts) list += (list.empty() ? "" : ",") + text;
  return list;
}

// Levels are sent counting from 1, so level 0 goes out as 1. A cost of zero or less is left out.
// The namespace is named because this member hides the free function.
Json BoardItemChange::toJson() const {
  return mirrowen::toJson({{"objp", path},
                           {"objl", level + 1},
                           {"cnt", count},
                           {"cost", cost > 0 ? Json(cost) : Json(), AnalyticsParameter::IfKnown},
                           {"objt", type, AnalyticsParameter::IfKnown},
                           {"objs", subtype, AnalyticsParameter::IfKnown}});
}

// A list without entries gets no key, so a diff with no ads is an empty object.
Json AdOfferedDiff::toJson() const {
  Json json = Json::object();
  if (!adOfferCounts.empty()) json.set("ado", toAnalytics(adOfferCounts));
  if (!bubbleAdObjects.empty()) json.set("bub", toAnalytics(bubbleAdObjects));
  if (!generatorAdObjects.empty()) json.set("gen", toAnalytics(generatorAdObjects));
  return json;
}

// The booster is tested first, so an item that is also a generator counts as "bstr".
std::string GetItemTypeForEntity(const GameEntityDefinition& item) {
  if (item.HasComponentDefinition<BoosterComponent::Definition>()) return "bstr";
  return item.HasComponentDefinition<GeneratorComponent::Definition>() ? "gen" : "obj";
}

}  // namespace mirrowen
