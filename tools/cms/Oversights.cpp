/*
 * Looks through content that compiles but would fail silently in play, and returns one line for
 * each finding. findOversights builds the search first, which links the databases so that
 * references lead to their rows, then runs the checks one after another; those here share nothing
 * but that search and its list of findings. Some look at each record alone, others first collect
 * what the whole content names and then report the rows left over. checkValue alters a record for
 * a moment and puts the written value back.
 */
#include "Oversights.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <map>
#include <set>
#include <sstream>

#include "OversightSearch.h"
#include "content/data/ads/AdsDatabase.h"
#include "content/data/conditions/ContentConditions.h"
#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/EconomyAndRewardComponents.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/gameplay/GeneratorComponents.h"
#include "content/data/gameplay/ItemBasicComponents.h"
#include "content/data/gameplay/ItemEffortSettings.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/gameplay/SpawnDefinitions.h"
#include "content/data/localisation/LocalisationDatabase.h"
#include "content/data/map/MapDatabase.h"
#include "content/data/map/MapObjectDefinitions.h"
#include "content/data/map/MapSceneDefinitions.h"
#include "content/data/map/MapUpgradeDefinitions.h"
#include "content/data/orders/CallACustomerSettings.h"
#include "content/data/orders/CustomerOrderDefinition.h"
#include "content/data/orders/OrderGenerationSettings.h"
#include "content/data/orders/OrderSettings.h"
#include "content/data/quests/DailyQuestContent.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/data/settings/ABTestDefinition.h"
#include "content/data/settings/SettingsDatabase.h"
#include "content/data/store/MonetisationDatabase.h"
#include "content/data/store/PresentationRuleDefinitions.h"
#include "content/data/store/StoreProductDefinition.h"
#include "engine/EnumNames.h"
#include "engine/Hash.h"
#include "engine/Json.h"
#include "engine/canvas/Shapes.h"

namespace mirrowen {
namespace {

// Records of another class and items without a merge path pass. With three items on the path,
// level 2 passes, while 3 and -1 are reported with "levels 0 to 2".
void checkLevel(OversightSearch& search, VeskItem& record, const std::string& place) {
  const auto* item = dynamic_cast<MergePathLevelLayoutItem*>(&record);
  const GameplayMergePathDefinition* path = item ? item->mergePath() : nullptr;
  if (!path || (item->level() >= 0 && size_t(item->level()) < path->m_items.size())) return;
  // An empty path gets words of its own, since size() - 1 is unsigned and would wrap round to a
  // huge number.
  const std::string levels =
      path->m_items.empty() ? "no levels" : "levels 0 to " + std::to_string(path->m_items.size() - 1);
  search.add(place, path->m_Id + " has " + levels + ", no " + std::to_string(item->level()));
}

// What its item can't have, the board changes without a word. 0 means as usual.
template <class Item>
void checkValue(OversightSearch& search,
                VeskItem& record,
                const std::string& place,
                int32_t Item::*value,
                const char* name) {
  auto* item = dynamic_cast<Item*>(&record);
  const GameEntityDefinition* entity = item ? item->GetGameEntityDefinition() : nullptr;
  if (!entity || item->*value == 0) return;
  // Validate works on the record itself, so the written value is kept first. The exchange then
  // reads what Validate left and puts the written value back in one step. If 9 was written and 5
  // is left, the limit is "at most 5"; if 0 is left, the item has "none".
  const int32_t written = item->*value;
  item->Validate();
  const int32_t possible = std::exchange(item->*value, written);
  if (possible == written) return;
  const std::string limit = written > possible ? "at most " : "at least ";
  search.add(place,
             entity->m_Id + " can't have the " + name + ' ' + std::to_string(written) + ": it has " +
                 (possible == 0 ? "none" : limit + std::to_string(possible)));
}

// What letters bring, by the field that lists it.
void collectGifts(const Json& backend, const char* field, const std::string& table, std::set<Guid>& rows) {
  // Letters give mere ids, so each is joined to its table's path, which has to end with a slash,
  // and turned into the Guid that a reference to the row would hold. An id that no row has only
  // adds a Guid that matches nothing.
  for (const Json::Member& letter : backend["lettersToNewcomers"].members()) {
    for (const Json& gift : letter.value["m_gifts"].elements()) {
      for (const Json& id : gift[field].elements()) rows.insert(guidOfPath(table + id.text()));
    }
  }
}

// What nobody names, no player ever sees.
void checkUse(OversightSearch& search) {
  // Tables whose rows matter only if something names them, each with the text for a row that
  // nothing names. at() throws for a database that the content lacks.
  static constexpr struct {
    const char *database, *table, *lack;
  } kinds[] = {
      {Ids::collection, "packs", "nobody can get it: no reward names it"},
      {Ids::content, "cutscenes", "nothing plays it, such as a task in content/storyProgression"},
      {Ids::content, "chats", "nobody says it: no scene names it"},
      {Ids::content, "shopItems", "nobody can get it: no reward names it"},
      {Ids::content, "storyProgression", "nobody gets there: no progressionList names it"},
      {Ids::content,
       "tutorials",
       "it never begins: neither defaultTutorials in content/settings.json nor another lesson names it"},
      {Ids::gameplay,
       "boardDefinitions",
       "nobody gets there: no event has it as its SecondBoardLiveOpComponent"},
      {Ids::liveOps, "eventDefinitions", "it never runs: liveOps/scheduleOverwrites has no dates for it"},
      {Ids::map, "mapUpgrades", "nobody can choose it: no scene names it"},
      {Ids::monetisation, "products", "nobody can buy it: no presentation rule names it"},
      {Ids::progression, "orders", "nobody orders it: no level and no bell names it"},
      {Ids::quests, "dailyQuestDefinintions", "nobody is given it: no list in quests/questLists names it"},
      {Ids::quests, "questLists", "nobody is given its quests: quests/dailyQuestChains doesn't name it"}};
  // Names count wherever they stand, even in a row that nobody names. If nothing names a scene and
  // that scene alone names a chat, only the scene is reported.
  std::set<Guid> named;
  for (const auto& [name, database] : search.content.databases) collectNamed(*database, named);
  collectGifts(search.backend, "m_itemIds", "content/shopItems/", named);
  for (const auto& kind : kinds) {
    for (const Ref<VeskTableItem>& row :
         search.content.databases.at(kind.database)->GetTable(kind.table)->rows()) {
      // Customers of the story come by themselves.
      if (!named.contains(row->m_Guid) && !dynamic_cast<const StoryCustomerOrderDefinition*>(row.get()))
        search.add(std::string(kind.database) + '/' + kind.table + '/' + row->m_Id, kind.lack);
    }
  }
}

bool hasRewards(const QuestDefinition& quest) {
  const auto* daily = dynamic_cast<const DailyQuestDefinition*>(&quest);
  return quest.m_defaultCurrencyReward > 0 || (quest.m_rewards && !quest.m_rewards->m_rewardItems.empty()) ||
         (daily && !daily->m_randomisedRewards.empty());
}

// The three tests stand apart, so a quest that lacks everything is reported three times. Quests
// are found wherever they stand in the content, not just in one table.
void checkQuests(OversightSearch& search) {
  search.visitContent([&](VeskItem& record, const std::string& place) {
    const auto* quest = dynamic_cast<QuestDefinition*>(&record);
    if (quest && quest->m_trackers.empty())
      search.add(place, "nobody can finish it: it has no trackers, which count what is done");
    if (quest && quest->m_targetAmount <= 0)
      search.add(place, "it is done before anybody begins: it has no targetAmount");
    if (quest && !hasRewards(*quest)) search.add(place, "nobody gets anything for it: it has no rewards");
  });
}

// Of one kind for one board, the game knows the last.
void checkAds(OversightSearch& search) {
  for (const AdTypeMap& map : *search.database<AdsDatabase>(Ids::ads).m_adTypeMaps) {
    std::map<std::string, int> kinds;
    for (const Ref<AdPlacementConfig>& config : map.m_adPlacementConfigs) {
      const RecordType& type = config->recordType();
      // For these two classes the board type is left out of the key, so two of them clash even if
      // their board types differ. The others clash only if class and board type are both the same.
      const bool isForAllBoards =
          &type == &AdStoreItemPlacementConfig::Record || &type == &AdStoreCardPackPlacementConfig::Record;
      const std::string_view board = enumName<BoardType>(int32_t(config->m_boardType));
      const std::string kind = std::string(type.name) +
                               (isForAllBoards ? std::string() : " for the board type " + std::string(board));
      // Exactly 2, so that a third or fourth of the kind doesn't repeat the message.
      if (++kinds[kind] == 2)
        search.add("ads/adTypeMaps/" + map.m_Id, "has two " + kind + ": only the last counts");
    }
  }
}

void checkOrders(OversightSearch& search) {
  search.visitContent([&](VeskItem& record, const std::string& place) {
    const auto* order = dynamic_cast<CustomerOrderDefinition*>(&record);
    if (order && order->GetEntities().empty()) search.add(place, "nobody comes with it: it has no items");
    const auto* slot = dynamic_cast<CustomerProceduralOrderSlotDefinition*>(&record);
    // The upper limit has to reach the lower one and also be at least 1: 0 to 0 is reported, and
    // so is 8 to 5, but 0 to 1 passes.
    if (slot && slot->m_energyCostMax < std::max(slot->m_energyCostMin, 1))
      search.add(place, "nobody comes there: its energyCostMax is too small");
    const auto* kind = dynamic_cast<OrderGenerationSettings*>(&record);
    if (kind && kind->m_upperEffortValue < kind->m_lowerEffortValue)
      search.add(place, "nobody comes with it: its upperEffortValue is too small");
  });
}

// Conditions name them as mere texts.
void checkExperiments(OversightSearch& search) {
  const auto& experiments = *search.database<SettingsDatabase>(Ids::settings).m_abTestDefinitions;
  search.visitContent([&](VeskItem& record, const std::string& place) {
    const auto* condition = dynamic_cast<ABTestCondition*>(&record);
    if (!condition) return;
    const std::string& variant = condition->m_abTestVariantId;
    const auto isMeant = [&](const auto& known) { return known->GetVariantId() == variant; };
    const ABTestDefinition* experiment = experiments.GetById(condition->m_abTestId);
    // An empty variant is accepted as long as the experiment exists; any other has to match one of
    // its variants exactly. Without the experiment there is no list to compare with, so that is
    // reported alone.
    if (!experiment) {
      search.add(place, "settings/abTestDefinitions has no \"" + condition->m_abTestId + '"');
    } else if (!variant.empty() && std::ranges::none_of(experiment->m_variantList, isMeant)) {
      search.add(place, "the experiment " + condition->m_abTestId + " has no variant \"" + variant + '"');
    }
  });
}

// An item that nobody gives is never merged, and nor are those behind it.
void checkSources(OversightSearch& search) {
  // A second collection beside the one in checkUse, since the merge paths have to stay out of it:
  // each path names its own items, and with them every path would seem to be supplied.
  std::set<Guid> named;
  for (const auto& [name, database] : search.content.databases) {
    for (const auto& table : database->GetTableList()) {
      if (table->id() != "entityMergePaths") collectNamed(*table, named);
    }
  }
  collectGifts(search.backend, "m_entityIds", "gameplay/gameEntities/", named);
  for (const GameplayMergePathDefinition& path :
       *search.database<GameplayDatabase>(Ids::gameplay).m_entityMergePaths) {
    // One item named elsewhere, at any level, or a name for the path itself clears the whole path.
    // Of a path with five items of which only the fourth is named, nothing is reported.
    const auto isGiven = [&](const auto& item) { return named.contains(item.guid()); };
    if (!named.contains(path.m_Guid) && std::ranges::none_of(path.m_items, isGiven))
      search.add("gameplay/entityMergePaths/" + path.m_Id,
                 "nobody can get any of it: nothing brings its items");
  }
}

// How many first items of the path the generator brings on average.
float outputOf(const GeneratorSpawnList::Definition& list, const GameplayMergePathDefinition& path) {
  // An item of level n counts as 2^n first items, as two of a level merge into one of the next.
  // Take a group of weight 3 with an item of level 0 and a group of weight 1 with one of level 2:
  // (3 * 1 + 1 * 4) / 4 = 1.75.
  float sum = 0, weights = 0;
  for (const auto& group : list.m_generatorSpawn->m_items) {
    weights += float(group->m_weight);
    for (const auto& item : group->m_items) {
      const int32_t level = path.GetLevelForDefinition(item->GetGameEntityDefinition());
      // An item with a negative level adds nothing, but the weight of its group still counts,
      // which lowers the average.
      if (level >= 0) sum += float(group->m_weight) * std::exp2(float(level));
    }
  }
  return weights > 0 ? sum / weights : 0;
}

// Compares what a generator claims to bring with what its spawn list gives by outputOf. One
// without Lvl1Output passes here, as checkGenerators reports that itself.
void checkOutput(OversightSearch& search, const GameEntityDefinition& generator) {
  const auto* output = generator.GetComponentDefinition<Lvl1Output::Definition>();
  const auto* list = generator.GetComponentDefinition<GeneratorSpawnList::Definition>();
  if (!output || !list || !list->m_generatorSpawn) return;
  std::map<const GameplayMergePathDefinition*, float> stated;
  for (const auto& goods : output->m_output) stated[goods->m_mergePath.value()] = goods->m_lvl1ExpectedValue;
  // All paths are compared, not just the stated ones. stated[&path] gives 0 for a path without a
  // claim, so goods that the list brings and nobody stated are found, as are claims for goods that
  // it never brings.
  for (const GameplayMergePathDefinition& path :
       *search.database<GameplayDatabase>(Ids::gameplay).m_entityMergePaths) {
    const float real = outputOf(*list, path);
    // Leaves authors room to round: for a real 1.72 a stated 1.7 passes and 1.6 doesn't. The
    // message then gives the real value with two decimals.
    constexpr float rounded = 0.05f;
    if (std::abs(real - stated[&path]) > rounded)
      search.add("gameplay/gameEntities/" + generator.m_Id,
                 "customers want too much or too little of " + path.m_Id +
                     ": by its GeneratorSpawnList its Lvl1Output is " +
                     Json(std::round(real * 100) / 100.0).write());
  }
}

// It would rest for ever.
void checkCharges(OversightSearch& search) {
  for (const GameEntityDefinition& item : *search.database<GameplayDatabase>(Ids::gameplay).m_gameEntities) {
    const auto* generator = item.GetComponentDefinition<GeneratorComponent::Definition>();
    if (!item.m_isAbstract && generator && generator->m_inventoryCapacity <= 0)
      search.add("gameplay/gameEntities/" + item.m_Id,
                 "it never makes anything: its GeneratorComponent has no inventoryCapacity");
  }
}

// Customers of the market want what generators bring that count there.
void checkGenerators(OversightSearch& search) {
  // Two passes: the first goes through the generators of each path and gathers in made which paths
  // they state as output, the second asks for a price on the items of those paths. They can't be
  // one, because a path may come before the generator that brings it.
  const auto& gameplay = search.database<GameplayDatabase>(Ids::gameplay);
  std::set<const VeskItem*> counted, ofEvents;
  if (gameplay.m_itemEffortSettings) {
    for (const auto& limit : gameplay.m_itemEffortSettings->m_generatorLimits)
      counted.insert(limit->m_genPath.value());
  }
  for (const BoardDefinition& board : *gameplay.m_boardDefinitions) {
    const BoardLayoutDefinition* layout = board.m_layout.value();
    if (board.m_Id == "default" || !layout) continue;
    // Whatever lies on the layout of a board other than "default" belongs to that event, and its
    // generators don't supply the market.
    for (const Ref<LevelLayoutItem>& item : layout->m_items) ofEvents.insert(item->GetGameEntityDefinition());
  }
  // The null test comes first, as a reference may lead nowhere. To count, an item needs a spawn
  // list, must not be temporary and must not lie on an event's board.
  const auto isCounted = [&](const GameEntityDefinition* item) {
    return item && !ofEvents.contains(item) &&
           item->HasComponentDefinition<GeneratorSpawnList::Definition>() &&
           !item->HasComponentDefinition<GeneratorTemporary::Definition>();
  };
  std::set<const VeskItem*> made;
  for (const GameplayMergePathDefinition& path : *gameplay.m_entityMergePaths) {
    bool hasGenerators = false;
    for (const auto& item : path.m_items) {
      if (!isCounted(item.value())) continue;
      hasGenerators = true;
      checkOutput(search, *item.value());
      const auto* output = item.value()->GetComponentDefinition<Lvl1Output::Definition>();
      if (!output)
        search.add("gameplay/gameEntities/" + item.value()->m_Id,
                   "no customer wants what it makes: it has no Lvl1Output");
      // Without an output the loop gets an empty list. The paths come from what Lvl1Output states,
      // not from the spawn list; where the two differ, checkOutput has spoken already.
      for (const auto& goods : output ? output->m_output : std::vector<Ref<Lvl1OutputObjectData>>())
        made.insert(goods->m_mergePath.value());
    }
    // Asked once per path, after its items, so several generators on one path give one finding.
    if (hasGenerators && !counted.contains(&path))
      search.add(
          "gameplay/entityMergePaths/" + path.m_Id,
          "no customer wants what it makes: itemEffortSettings.generatorLimits in gameplay/settings.json "
          "doesn't list it");
  }
  for (const GameplayMergePathDefinition& path : *gameplay.m_entityMergePaths) {
    // Every item of the path is asked, not just those that the generators bring themselves. A cost
    // of 0 or less is as good as no component.
    for (const auto& reference : made.contains(&path) ? path.m_items : decltype(path.m_items)()) {
      const GameEntityDefinition* item = reference.value();
      const auto* price =
          item ? item->GetComponentDefinition<CustomerTargetComponent::Definition>() : nullptr;
      if (item && (!price || price->m_cost <= 0))
        search.add("gameplay/gameEntities/" + item->m_Id,
                   "no customer wants it: it lacks a CustomerTargetComponent with what they pay");
    }
  }
}

// The game knows an item on one path only.
void checkMergePaths(OversightSearch& search) {
  // Remembers the first path of each item across all paths, so that the message for a later place
  // can name both.
  std::map<const GameEntityDefinition*, const GameplayMergePathDefinition*> known;
  for (const GameplayMergePathDefinition& path :
       *search.database<GameplayDatabase>(Ids::gameplay).m_entityMergePaths) {
    for (const auto& item : path.m_items) {
      if (!item.value()) continue;
      // emplace keeps an entry that is there already and returns it with isNew false. The test for
      // the GridOccupierComponent hangs on isNew, so an item on two paths is reported for it once.
      const auto [first, isNew] = known.emplace(item.value(), &path);
      if (!isNew)
        search.add("gameplay/gameEntities/" + item.value()->m_Id,
                   first->second == &path
                       ? "stands twice on the merge path " + path.m_Id
                       : "stands on two merge paths: " + first->second->m_Id + " and " + path.m_Id);
      if (isNew && !item.value()->HasComponentDefinition<GridOccupierComponent::Definition>())
        search.add("gameplay/gameEntities/" + item.value()->m_Id,
                   "others land on it: it has no GridOccupierComponent, nor a baseDefinition with one");
    }
  }
}

void checkLooks(OversightSearch& search) {
  for (const GameEntityDefinition& item : *search.database<GameplayDatabase>(Ids::gameplay).m_gameEntities) {
    if (item.m_isAbstract) continue;
    const std::string place = "gameplay/gameEntities/" + item.m_Id;
    if (!item.HasComponentDefinition<ViewTemplateComponent::Definition>())
      search.add(place, "nobody sees it: it has no ViewTemplateComponent");
    // Only what can be selected needs a title, so other items may go without a name.
    if (item.HasComponentDefinition<SelectableComponent::Definition>() && !item.m_name.hasReference())
      search.add(place, "who taps it reads \"MISSING TITLE\": it has no name");
  }
}

// Composites fill in what their own products lack.
void checkOffers(OversightSearch& search) {
  for (const auto& rule :
       search.database<MonetisationDatabase>(Ids::monetisation).m_presentationRules->rows()) {
    const auto* offers = dynamic_cast<const StorePresentationRuleDefinition*>(rule.get());
    // A rule of another class yields an empty list; decltype only names the type and doesn't touch
    // the null pointer. Just the products that a rule names directly are looked at, so the parts
    // of a composite may lack rewards or a cost.
    for (const auto& reference : offers ? offers->m_products : decltype(offers->m_products)()) {
      const auto* product = dynamic_cast<const StoreProductDefinition*>(reference.value());
      if (!product) continue;
      const std::string place = "monetisation/products/" + product->m_Id;
      if (product->m_rewards.empty()) search.add(place, "who buys it gets nothing: it has no rewards");
      if (!product->m_cost) search.add(place, "nobody can buy it: it has no cost");
    }
  }
}

void checkBoards(OversightSearch& search) {
  for (const BoardDefinition& board : *search.database<GameplayDatabase>(Ids::gameplay).m_boardDefinitions) {
    if (board.m_Id != "default" && board.m_gameEntityFilter.empty())
      search.add(
          "gameplay/boardDefinitions/" + board.m_Id,
          "things for the market can land there, and are lost with the event: it has no gameEntityFilter");
    // Each step may end in null: other order settings, no bell, or no order to fall back on. The
    // loop then gets an empty list, and the board passes.
    const auto* orders = dynamic_cast<const LegacyOrderSettings*>(board.m_orderSettings.value());
    const CallACustomerSettings* bell = orders ? orders->m_callACustomer.value() : nullptr;
    const CustomerOrderDefinition* order = bell ? bell->m_fallbackOrder.value() : nullptr;
    for (const GameEntityDefinition* item : order ? order->GetEntities() : decltype(order->GetEntities())()) {
      if (!board.AcceptsItem(item->m_Id))
        search.add("progression/callACustomerSettings/" + bell->m_Id,
                   "who is called wants " + item->m_Id + ", which the board " + board.m_Id + " doesn't have");
    }
  }
}

// Objects of the town are seen as what assets/map/ draws for them.
void checkMap(OversightSearch& search) {
  // Filled from all files of the folder before an object is looked up, since any of them may name
  // it.
  std::set<std::string> drawn;
  // With an error code, a missing folder gives an empty walk instead of an exception; each object
  // of a scene that isn't empty is then reported as unseen.
  std::error_code none;
  for (const std::filesystem::directory_entry& file :
       std::filesystem::directory_iterator(search.assets / "map", none)) {
    const std::string name = "map/" + file.path().filename().string();
    const Json scene = search.readAsset(name);
    for (const Json::Member& thing : scene["things"].members()) {
      // The shapes are made only to see whether that throws, and then dropped. The try stands
      // inside the loop, so one broken thing doesn't hide the next.
      try {
        make<Shapes>(thing.value.write(), search.assets.string());
      } catch (const std::exception& error) {
        search.add("assets/" + name + ": " + thing.name, error);
      }
    }
    for (const Json& place : scene["places"].elements()) {
      // The first element of a place names its thing, the fifth the objects it shows, with blanks
      // between them: "gate fence" adds gate and fence. A shorter entry shows no objects.
      const std::vector<Json>& entry = place.elements();
      const std::string thing = entry.empty() ? "" : entry[0].text();
      if (!scene["things"].has(thing)) search.add("assets/" + name, "things has no \"" + thing + '"');
      std::istringstream objects(entry.size() > 4 ? entry[4].text() : "");
      drawn.insert(std::istream_iterator<std::string>(objects), {});
    }
  }
  for (const MapObjectDefinition& object : *search.database<MapDatabase>(Ids::map).m_mapObjects) {
    const auto* part = dynamic_cast<const MapSceneObjectDefinition*>(&object);
    const MapSceneDefinition* scene = part ? part->m_scene.value() : nullptr;
    if (scene && !scene->m_isEmpty && !drawn.contains(object.m_Id))
      search.add("map/mapObjects/" + object.m_Id, "nobody sees it: no place in assets/map/ names it");
  }
}

// What the player has chosen can be changed by whoever holds a finger on it.
void checkChoices(OversightSearch& search) {
  for (const MapUpgradeDefinition& place : *search.database<MapDatabase>(Ids::map).m_mapUpgrades) {
    std::set<std::string> touched;
    for (const auto& object : place.m_colliderList) touched.insert(object.rowId());
    for (const Ref<MapUpgradeOption>& option : place.m_options) {
      const MapUpgradeToggleList* look = option->m_toggleList.get();
      // Places that the player doesn't choose and options that show nothing pass. This also makes
      // sure that front() below has an object.
      if (!place.IsPlayerSelected() || !look || look->m_showObjectList.empty()) continue;
      const auto isTouched = [&](const auto& object) { return touched.contains(object.rowId()); };
      // One object in common is enough: with gate in colliderList, an option that shows fence and
      // gate passes. With only tree there, it is reported under fence, its first object.
      if (std::ranges::none_of(look->m_showObjectList, isTouched))
        search.add("map/mapUpgrades/" + place.m_Id,
                   "who chooses " + look->m_showObjectList.front().rowId() +
                       " can't change it any more: colliderList lacks it");
    }
  }
}

// What the game fills in, in any order: "{0}", "[LEVEL]", and the tags of rich text.
std::multiset<std::string> gapsIn(const std::string& text) {
  // A multiset, since the number counts as well: a translation with "{0}" once doesn't match an
  // original that has it twice.
  std::multiset<std::string> found;
  // Each gap runs from an opening bracket up to the next closing one, which is left out: "Go {0}
  // [LEVEL]" gives "{0" and "[LEVEL". begin moves on by one character only, so brackets inside
  // others are found, too: "[x{0}]" gives "[x{0" and "{0". Without a closing bracket the rest of
  // the text is taken.
  for (size_t begin = 0; (begin = text.find_first_of("{[<", begin)) != text.npos; ++begin)
    found.insert(text.substr(begin, text.find_first_of("}]>", begin) - begin));
  return found;
}

void checkLanguages(OversightSearch& search) {
  const auto& originals = *search.database<LocalisationDatabase>(Ids::localisation).m_locTexts;
  for (const auto& [name, variant] : search.content.databases) {
    const auto* language = dynamic_cast<const LocalisationDatabase*>(variant.get());
    // Languages are variants of the localisation database, kept under another name than their id;
    // the one whose name is its id holds the originals.
    if (!language || name == language->id()) continue;
    for (const LocTextDefinition& text : originals) {
      const LocTextDefinition* translation = language->m_locTexts->GetById(text.m_Id);
      if (!translation) {
        search.add(name + "/locTexts", "there is no \"" + text.m_Id + '"');
      } else if (gapsIn(translation->m_keyText) != gapsIn(text.m_keyText)) {
        search.add(name + "/locTexts/" + text.m_Id, "it fills in something else than the English text");
      }
    }
    // The way back: the loop above can't see texts that only the translation has.
    for (const LocTextDefinition& text : *language->m_locTexts) {
      if (!originals.GetById(text.m_Id))
        search.add(name + "/locTexts/" + text.m_Id, "nobody reads it: there is no English text of that name");
    }
  }
}

}  // namespace

std::vector<std::string> findOversights(const CompiledContent& content, const std::filesystem::path& assets) {
  OversightSearch search(content, assets);
  searchStory(search);
  search.visitContent([&](VeskItem& record, const std::string& place) {
    checkLevel(search, record, place);
    checkValue(search, record, place, &GameEntityLevelLayoutItem::m_health, "health");
    checkValue(search, record, place, &SpriteChooserLevelLayoutItem::m_spriteIndex, "spriteIndex");
  });
  checkUse(search);
  checkSources(search);
  checkQuests(search);
  checkAds(search);
  checkOrders(search);
  checkExperiments(search);
  checkCharges(search);
  checkGenerators(search);
  checkMergePaths(search);
  checkLooks(search);
  checkOffers(search);
  checkBoards(search);
  checkMap(search);
  checkChoices(search);
  checkLanguages(search);
  searchEvents(search);
  // found is a member of search, so a plain return would copy it. The move empties it, which no
  // longer matters, as search ends here.
  return std::move(search.found);
}

}  // namespace mirrowen
