#include "services/Analytics.h"

namespace mirrowen {

Json toJson(std::initializer_list<AnalyticsParameter> parameters) {
  Json json = Json::object();
  for (const AnalyticsParameter& parameter : parameters) {
    if (parameter.when == AnalyticsParameter::Always || !parameter.value.isNull())
      json.set(parameter.key, parameter.value);
  }
  return json;
}

}  // namespace mirrowen
