/*
 * Splits map rows at blanks into cells and cells at '+' into words, then swaps each word for its
 * legend entry. Items come out from the top row down. The first mistake ends the work with null,
 * so no partial list gets out.
 */
#include "Drawing.h"

#include <sstream>

namespace mirrowen {

using OrderedJson = nlohmann::ordered_json;

OrderedJson layoutOf(const OrderedJson& itemId) {
  return {{"GameEntityLevelLayoutItem", {{"entity", itemId}}}};
}

OrderedJson listDrawing(const OrderedJson& drawing,
                        const std::function<void(const std::string&)>& mistake) try {
  if (!drawing.contains("map") || !drawing.contains("legend") || drawing.size() != 2) {
    mistake("this is a list, [ … ], or a drawing, { \"map\": [ … ], \"legend\": { … } }");
    return nullptr;
  }
  const auto rows = drawing["map"].get<std::vector<std::string>>();
  const OrderedJson& legend = drawing["legend"];
  OrderedJson list = OrderedJson::array();
  int width = 0;
  for (size_t i = 0; i < rows.size(); ++i) {
    std::istringstream cells(rows[i]);
    int x = 0;
    for (std::string cell; cells >> cell; ++x) {
      if (cell == ".") continue;
      std::istringstream things(cell);
      for (std::string word; std::getline(things, word, '+');) {
        // An empty entry has no front() to hold a position.
        if (!legend.contains(word) || legend[word].empty()) {
          mistake("the legend doesn't explain \"" + word + '"');
          return nullptr;
        }
        // A copy, so a word drawn twice gets two separate positions.
        OrderedJson thing = legend[word].is_string() ? layoutOf(legend[word]) : legend[word];
        // Rows count from the bottom: of two, i = 0 gets y = 1.
        thing.front()["position"] = {x, int(rows.size() - 1 - i)};
        list.push_back(std::move(thing));
      }
    }
    // The first row sets the width.
    if (i > 0 && x != width) {
      mistake("row " + std::to_string(i + 1) + " has " + std::to_string(x) + " cells, not " +
              std::to_string(width));
      return nullptr;
    }
    width = x;
  }
  return list;
} catch (const OrderedJson::exception&) {
  // Wrongly typed JSON throws, from get() for instance, and ends here.
  mistake("the map is a list of texts, the legend names items or { \"Class\": { … } }");
  return nullptr;
}

}  // namespace mirrowen
