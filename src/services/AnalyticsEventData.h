#pragma once

#include <string_view>
#include <typeindex>
#include <vector>

#include "engine/Json.h"
#include "engine/Time.h"
#include "foundation/Engine.h"

namespace mirrowen {

// Something that happened in the game and that we want to learn from, as the services that take it see it.
class AnalyticsEventData : public Object {
 public:
  DateTime timeStamp;  // UTC
  // The classes of the services that alone are to get it; all do when there is none.
  std::vector<std::type_index> targetService;

  virtual std::string_view eventName() const = 0;
  // What it tells, by short names.
  virtual Json parameters() const { return Json::object(); }
};

}  // namespace mirrowen
