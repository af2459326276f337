#pragma once

#include <functional>
#include <nlohmann/json.hpp>
#include <string>

namespace mirrowen {

// What lies on a board is drawn, so that authors see what players will see:
//
//   { "map":    [ ".      shell+sand",      the top row first, a word a cell
//                 "crate  shell" ],
//     "legend": { "shell": { "MergePathLevelLayoutItem": … }, "sand": "sand", "crate": "crate" } }
//
// This makes the plain list of it: every thing in its cell, with its "position" from the lower left corner.
// Null, and a mistake, when a word has no meaning or the rows differ in length.
nlohmann::ordered_json listDrawing(const nlohmann::ordered_json& drawing,
                                   const std::function<void(const std::string&)>& mistake);

// A board item stands for itself where something for a board is wanted: "gloves".
nlohmann::ordered_json layoutOf(const nlohmann::ordered_json& itemId);

}  // namespace mirrowen
