#include "Oversights.h"

#include <algorithm>
#include <functional>
#include <iterator>
#include <map>
#include <set>
#include <sstream>

#include "content/data/cutscenes/ChatContent.h"
#include "content/data/cutscenes/CutsceneContent.h"
#include "content/data/cutscenes/CutsceneStageCommands.h"
#include "content/data/cutscenes/CutsceneWorldCommands.h"
#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/EconomyAndRewardComponents.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/gameplay/GeneratorComponents.h"
#include "content/data/gameplay/ItemEffortSettings.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/liveops/GoalListDefinitions.h"
#include "content/data/liveops/LiveOpEventComponents.h"
#include "content/data/liveops/LiveOpPhaseDefinitions.h"
#include "content/data/liveops/LiveOpsDatabase.h"
#include "content/data/liveops/ScheduleDeliveryData.h"
#include "content/data/liveops/SmallLiveOpFeatures.h"
#include "content/data/localisation/LocalisationDatabase.h"
#include "content/data/map/CharacterDefinitions.h"
#include "content/data/map/MapDatabase.h"
#include "content/data/map/MapObjectDefinitions.h"
#include "content/data/map/MapSceneDefinitions.h"
#include "content/data/map/ShopItemDefinition.h"
#include "content/data/orders/CallACustomerSettings.h"
#include "content/data/orders/CustomerOrderDefinition.h"
#include "content/data/orders/OrderSettings.h"
#include "content/data/rewards/SupportGifts.h"
#include "content/data/settings/InGameSurveys.h"
#include "content/data/settings/InboxMessageDefinition.h"
#include "content/data/shared/ContentDatabase.h"
#include "content/data/tutorials/TutorialDefinitions.h"
#include "content/data/tutorials/TutorialGameCommands.h"
#include "content/data/tutorials/TutorialObjects.h"
#include "content/data/tutorials/TutorialScreenCommands.h"
#include "content/framework/SkinReferences.h"
#include "content/framework/VeskCmsRegistry.h"
#include "content/framework/VeskJson.h"
#include "engine/Files.h"
#include "engine/Hash.h"
#include "engine/Json.h"
#include "engine/canvas/Shapes.h"

namespace mirrowen {
namespace {

namespace fs = std::filesystem;
using Visit = std::function<void(VeskItem& record, const std::string& place)>;

// Every record below the item. A place is the path of the row that it stands in.
void visitAll(IVeskCmsItem& item, const std::string& place, const Visit& visit) {
  auto* record = dynamic_cast<VeskItem*>(&item);
  if (!record) return;
  const auto* named = dynamic_cast<VeskIdentifiedItem*>(record);
  const std::string here = named ? place + (place.empty() ? "" : "/") + named->id() : place;
  visit(*record, here);
  record->CmsChildrenCallback([&](IVeskCmsItem& child) { visitAll(child, here, visit); });
}

// The rows that it names, at any depth. What a place in town could show isn't there by that.
void collectNamed(IVeskCmsItem& item, std::set<Guid>& rows) {
  if (const auto* table = dynamic_cast<AbstractVeskTable*>(&item); table && table->id() == "mapUpgrades")
    return;
  if (const auto* reference = dynamic_cast<AbstractVeskItemReference*>(&item)) rows.insert(reference->guid());
  item.CmsChildrenCallback([&](IVeskCmsItem& child) { collectNamed(child, rows); });
}

class Search {
 public:
  Search(const CompiledContent& content, const fs::path& assets) : m_content(content), m_assets(assets) {
    for (const auto& [name, database] : content.databases) {
      if (name == database->id()) m_registry->AddDatabase(*database);
    }
    m_registry->PropagateRegistry();
  }

  std::vector<std::string> run() {
    m_backend = readAsset("backend.json");
    m_people = readAsset("map/people.json");
    m_faces = readFile(m_assets / "templates/portraits/Person.json").value_or("");
    for (const auto& [name, database] : m_content.databases) {
      if (name != database->id()) continue;
      visitAll(*database, "", [this](VeskItem& record, const std::string& place) {
        checkLevel(record, place);
        if (auto* pose = dynamic_cast<CharacterIdlePose*>(&record)) checkPose(pose->m_pose, place);
        if (auto* pose = dynamic_cast<CutsceneCommandCharacterPose*>(&record)) checkPose(pose->m_pose, place);
        if (auto* lesson = dynamic_cast<AbstractTutorialDefinition*>(&record)) checkLesson(*lesson, place);
        if (auto* scene = dynamic_cast<CutsceneDefinition*>(&record)) checkScene(*scene, place);
        if (auto* talk = dynamic_cast<ChatDefinition*>(&record)) checkTalk(*talk, place);
      });
    }
    checkUse();
    checkGenerators();
    checkMergePaths();
    checkBoards();
    checkEvents();
    checkMap();
    checkLanguages();
    checkBackend();
    return std::move(m_found);
  }

 private:
  void add(const std::string& place, const std::string& what) { m_found.push_back(place + ": " + what); }
  void add(const std::string& place, const std::exception& error) {
    const std::string what = error.what();  // begins with the library's own name for it, in brackets
    const size_t name = what.find("[json");
    add(place, name == what.npos ? what : what.substr(0, name) + what.substr(what.find("] ", name) + 2));
  }

  // Null for a text that is damaged.
  Json readAsset(const std::string& name) {
    try {
      return Json::parse(readFile(m_assets / name).value());
    } catch (const std::exception& error) {
      add("assets/" + name, error);
      return {};
    }
  }

  void checkBackend() {
    if (m_backend.isNull()) return;
    checkSchedules();
    checkDates();
    for (const Json::Member& letter : m_backend["lettersToNewcomers"].members())
      checkMessage<InboxMessageDefinition>(letter, "m_gifts", {"m_titleText", "m_bodyText"});
    for (const Json::Member& question : m_backend["titleData"].members()) {
      if (question.name.starts_with("ingameSurvey:"))
        checkMessage<InGameSurveyDefinition>(question, "m_rewards", {"m_questionText"});
    }
  }

  template <class T>
  const T& database(const char* id) const {
    return dynamic_cast<const T&>(*m_content.databases.at(id));
  }

  void checkLevel(VeskItem& record, const std::string& place) {
    const auto* item = dynamic_cast<MergePathLevelLayoutItem*>(&record);
    const GameplayMergePathDefinition* path = item ? item->mergePath() : nullptr;
    if (!path || (item->level() >= 0 && size_t(item->level()) < path->m_items.size())) return;
    add(place,
        path->m_Id + " has levels 0 to " + std::to_string(path->m_items.size() - 1) + ", no " +
            std::to_string(item->level()));
  }

  void checkPose(const std::string& pose, const std::string& place) {
    if (!pose.empty() && !m_people["animations"].has(pose))
      add(place, "nobody can take the pose \"" + pose + "\": assets/map/people.json has no such animation");
  }

  // Objects are known from their step on.
  void checkLesson(AbstractTutorialDefinition& lesson, const std::string& place) {
    if (const auto* taught = dynamic_cast<const TutorialDefinition*>(&lesson)) checkEnd(*taught, place);
    std::set<std::string> known, inTown;
    for (size_t i = 0; i < lesson.m_steps.size(); ++i) {
      if (!lesson.m_steps[i]) continue;
      for (const Ref<TutorialObject>& object : lesson.m_steps[i]->m_objects) {
        if (object) known.insert(object->m_key);
        if (dynamic_cast<const TutorialObjectScene*>(object.get()) ||
            dynamic_cast<const TutorialObjectMapUpgrade*>(object.get()))
          inTown.insert(object->m_key);
      }
      visitAll(*lesson.m_steps[i], "", [&](VeskItem& record, const std::string&) {
        // What it tells analytics is a name of its own.
        if (dynamic_cast<TutorialCommandSendCompletionEvent*>(&record)) return;
        if (const auto* look = dynamic_cast<const TutorialCommandLookAtObject*>(&record))
          inTown.erase(look->m_objectKey);
        if (const auto* move = dynamic_cast<const TutorialCommandMoveMetaCamera*>(&record))
          inTown.erase(move->m_objectKey);
        for (const RecordType* type = &record.recordType(); type; type = type->base) {
          for (const Field& field : type->fields) {
            if (field.type->kind != FieldKind::Text || field.type->isArray) continue;
            if (!std::string_view(field.name).ends_with("bjectKey") &&
                field.name != std::string_view("m_scrollToThisTargetKey"))
              continue;
            const auto& key = *static_cast<const std::string*>(field.in(record));
            if (!key.empty() && !known.contains(key))
              add(place, "step " + std::to_string(i + 1) + " knows no object \"" + key + '"');
          }
        }
      });
    }
    for (const std::string& key : inTown)
      add(place, "players may look elsewhere: no TutorialCommandLookAtObject shows them \"" + key + '"');
  }

  // What players have learnt is kept under a name of its own, by the lesson itself.
  void checkEnd(const TutorialDefinition& lesson, const std::string& place) {
    const TutorialIdentifier* name = lesson.m_identifier.value();
    if (!name) return add(place, "it never begins: it has no identifier of content/tutorialIdentifiers");
    if (const auto [first, isNew] = m_lessons.emplace(name, place); !isNew)
      add(place,
          "who has learnt " + first->second + " never sees it: both have the identifier " + name->m_Id);
    bool isLearnt = false;
    for (const Ref<TutorialStep>& step : lesson.m_steps) {
      for (const Ref<TutorialCommand>& command : step ? step->m_commands : decltype(step->m_commands)())
        isLearnt |= dynamic_cast<const TutorialCommandSetTutorialCompleted*>(command.get()) != nullptr;
    }
    if (!isLearnt) add(place, "it comes again and again: no TutorialCommandSetTutorialCompleted ends it");
  }

  void checkScene(const CutsceneDefinition& scene, const std::string& place) {
    const CutsceneTemplateDefinition* choreography = scene.m_template.value();
    if (!choreography) return;
    std::map<int32_t, const RecordType*> wanted;
    for (const Ref<CutsceneTemplateStep>& step : choreography->m_steps) {
      for (const Ref<CutsceneTemplateCommand>& command : step->m_commands)
        wanted[command->m_commandId] = command->GetConfigClass();
    }
    for (const Ref<CutsceneCommandConfig>& config : scene.m_configs) {
      const auto command = wanted.find(config->m_templateCommandId);
      if (command == wanted.end() || command->second != &config->recordType())
        add(place, choreography->m_Id + " has no command for " + config->GetOrphanText());
    }
    checkSpeakers(scene, place);
  }

  // Wherever people are, a scene brings those who speak in it, and shows whom it gives a pose.
  void checkSpeakers(const CutsceneDefinition& scene, const std::string& place) {
    std::set<const CharacterDefinition*> present, posing;
    std::set<std::string> absent, unseen;
    for (const Ref<CutsceneCommandConfig>& config : scene.m_configs) {
      const auto* places = dynamic_cast<const CutsceneCommandConfigPositionList*>(config.get());
      for (const auto& person : places ? places->m_positionList : decltype(places->m_positionList)())
        present.insert(person->m_character.value());
      const auto* poses = dynamic_cast<const CutsceneCommandConfigPoseList*>(config.get());
      for (const auto& person : poses ? poses->m_poseList : decltype(poses->m_poseList)())
        posing.insert(person->m_character.value());
    }
    for (const CharacterDefinition* person : present) {
      if (person && !posing.contains(person)) unseen.insert(person->m_Id);
    }
    for (const std::string& person : unseen)
      add(place, person + " can't be seen: no CutsceneCommandConfigPoseList names them");
    for (const Ref<CutsceneCommandConfig>& config : scene.m_configs) {
      const auto* talk = dynamic_cast<const CutsceneCommandConfigChat*>(config.get());
      for (const CharacterDefinition* speaker : speakersOf(talk ? talk->m_chat.value() : nullptr)) {
        if (!present.contains(speaker)) absent.insert(speaker->m_Id);
      }
    }
    for (const std::string& speaker : absent)
      add(place, speaker + " speaks, but isn't there: no CutsceneCommandConfigPositionList names them");
  }

  static std::set<const CharacterDefinition*> speakersOf(const ChatDefinition* talk) {
    std::set<const CharacterDefinition*> people;
    for (const Ref<ChatNode>& node : talk ? talk->m_nodes : std::vector<Ref<ChatNode>>()) {
      const auto* line = dynamic_cast<const ChatNodeText*>(node.get());
      if (const CharacterDefinition* speaker = line ? line->m_character.value() : nullptr)
        people.insert(speaker);
    }
    return people;
  }

  void checkTalk(const ChatDefinition& talk, const std::string& place) {
    for (const Ref<ChatNode>& node : talk.m_nodes) {
      const auto* line = dynamic_cast<const ChatNodeText*>(node.get());
      const std::string feeling = line ? line->m_emotionString : "";
      if (!feeling.empty() && m_faces.find("\"name\": \"" + feeling + '"') == m_faces.npos)
        add(place,
            "no face shows \"" + feeling + "\": assets/templates/portraits/Person.json has no such state");
    }
    const std::set<const CharacterDefinition*> people = speakersOf(&talk);
    if (people.size() == 2 &&
        talk.GetSideForCharacter(*people.begin()) == talk.GetSideForCharacter(*people.rbegin()))
      add(place, "both stand on the same side: characterConfigurations should name one for the other");
  }

  // What nobody names, no player ever sees.
  void checkUse() {
    static constexpr struct {
      const char *database, *table, *lack;
    } kinds[] = {
        {"content", "cutscenes", "nothing plays it, such as a task in content/storyProgression"},
        {"content", "chats", "nobody says it: no scene names it"},
        {"content", "shopItems", "nobody can get it: no reward names it"},
        {"content", "storyProgression", "nobody gets there: no progressionList names it"},
        {"content",
         "tutorials",
         "it never begins: neither defaultTutorials in content/settings.json nor another lesson names it"},
        {"gameplay",
         "boardDefinitions",
         "nobody gets there: no event has it as its SecondBoardLiveOpComponent"},
        {"liveOps", "eventDefinitions", "it never runs: liveOps/scheduleOverwrites has no dates for it"},
        {"map", "mapUpgrades", "nobody can choose it: no scene names it"},
        {"quests", "dailyQuestDefinintions", "nobody is given it: no list in quests/questLists names it"},
        {"quests", "questLists", "nobody is given its quests: quests/dailyQuestChains doesn't name it"}};
    std::set<Guid> named;
    for (const auto& [name, database] : m_content.databases) collectNamed(*database, named);
    for (const Json::Member& letter : m_backend["lettersToNewcomers"].members()) {
      for (const Json& gift : letter.value["m_gifts"].elements()) {
        for (const Json& id : gift["m_itemIds"].elements())
          named.insert(guidOfPath("content/shopItems/" + id.text()));
      }
    }
    for (const auto& kind : kinds) {
      for (const Ref<VeskTableItem>& row :
           m_content.databases.at(kind.database)->GetTable(kind.table)->rows()) {
        if (!named.contains(row->m_Guid))
          add(std::string(kind.database) + '/' + kind.table + '/' + row->m_Id, kind.lack);
      }
    }
  }

  // Customers of the market want what generators bring that count there.
  void checkGenerators() {
    const auto& gameplay = database<GameplayDatabase>("gameplay");
    std::set<const VeskItem*> counted, ofEvents;
    if (gameplay.m_itemEffortSettings) {
      for (const auto& limit : gameplay.m_itemEffortSettings->m_generatorLimits)
        counted.insert(limit->m_genPath.value());
    }
    for (const BoardDefinition& board : *gameplay.m_boardDefinitions) {
      const BoardLayoutDefinition* layout = board.m_layout.value();
      if (board.m_Id == "default" || !layout) continue;
      for (const Ref<LevelLayoutItem>& item : layout->m_items)
        ofEvents.insert(item->GetGameEntityDefinition());
    }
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
        const auto* output = item.value()->GetComponentDefinition<Lvl1Output::Definition>();
        if (!output)
          add("gameplay/gameEntities/" + item.value()->m_Id,
              "no customer wants what it makes: it has no Lvl1Output");
        for (const auto& goods : output ? output->m_output : std::vector<Ref<Lvl1OutputObjectData>>())
          made.insert(goods->m_mergePath.value());
      }
      if (hasGenerators && !counted.contains(&path))
        add("gameplay/entityMergePaths/" + path.m_Id,
            "no customer wants what it makes: itemEffortSettings.generatorLimits in gameplay/settings.json "
            "doesn't list it");
    }
    for (const GameplayMergePathDefinition& path : *gameplay.m_entityMergePaths) {
      for (const auto& reference : made.contains(&path) ? path.m_items : decltype(path.m_items)()) {
        const GameEntityDefinition* item = reference.value();
        const auto* price =
            item ? item->GetComponentDefinition<CustomerTargetComponent::Definition>() : nullptr;
        if (item && (!price || price->m_cost <= 0))
          add("gameplay/gameEntities/" + item->m_Id,
              "no customer wants it: it lacks a CustomerTargetComponent with what they pay");
      }
    }
  }

  // The game knows an item on one path only.
  void checkMergePaths() {
    std::map<const GameEntityDefinition*, const GameplayMergePathDefinition*> known;
    for (const GameplayMergePathDefinition& path :
         *database<GameplayDatabase>("gameplay").m_entityMergePaths) {
      for (const auto& item : path.m_items) {
        const auto first = item.value() ? known.emplace(item.value(), &path).first : known.end();
        if (first != known.end() && first->second != &path)
          add("gameplay/gameEntities/" + item.value()->m_Id,
              "stands on two merge paths: " + first->second->m_Id + " and " + path.m_Id);
      }
    }
  }

  void checkBoards() {
    for (const BoardDefinition& board : *database<GameplayDatabase>("gameplay").m_boardDefinitions) {
      if (board.m_Id != "default" && board.m_gameEntityFilter.empty())
        add("gameplay/boardDefinitions/" + board.m_Id,
            "things for the market can land there, and are lost with the event: it has no gameEntityFilter");
      const auto* orders = dynamic_cast<const LegacyOrderSettings*>(board.m_orderSettings.value());
      const CallACustomerSettings* bell = orders ? orders->m_callACustomer.value() : nullptr;
      const CustomerOrderDefinition* order = bell ? bell->m_fallbackOrder.value() : nullptr;
      for (const GameEntityDefinition* item :
           order ? order->GetEntities() : decltype(order->GetEntities())()) {
        if (!board.AcceptsItem(item->m_Id))
          add("progression/callACustomerSettings/" + bell->m_Id,
              "who is called wants " + item->m_Id + ", which the board " + board.m_Id + " doesn't have");
      }
    }
  }

  // An event's phase takes the whole place of its base's, and with it that of the popup that players come
  // back to.
  void checkEvents() {
    const auto hasPopup = [](const std::vector<Ref<AbstractLiveOpPhaseDefinition>>& phases) {
      const AbstractLiveOpPhaseDefinition* running = nullptr;
      for (const Ref<AbstractLiveOpPhaseDefinition>& phase : phases) {
        if (dynamic_cast<const RunningPhaseDefinition*>(phase.get())) running = phase.get();
      }
      return running && running->m_skinPhasePopup.hasReference();
    };
    const auto& liveOps = database<LiveOpsDatabase>("liveOps");
    std::set<Guid> running;
    collectNamed(*liveOps.m_scheduleOverwrites, running);
    for (const LiveOpEventDefinition& event : *liveOps.m_eventDefinitions) {
      if (running.contains(event.m_Guid)) checkRunningEvent(event);
      const LiveOpEventDefinition* base = event.m_baseDefinition.value();
      if (base && hasPopup(base->GetPhases()) && !hasPopup(event.GetPhases()))
        add("liveOps/eventDefinitions/" + event.m_Id,
            "its RunningPhaseDefinition has no skinPhasePopup, as that of " + base->m_Id + " has");
    }
  }

  void checkRunningEvent(const LiveOpEventDefinition& event) {
    const std::string place = "liveOps/eventDefinitions/" + event.m_Id;
    bool hasGoals = false, pays = false;
    std::set<std::string> missing;
    if (!event.m_LiveOpId.value())
      add(place, "it never begins: it has no liveOpId, and takes none from its base");
    for (const Ref<AbstractLiveOpFeatureDefinition>& feature : event.GetFeatureDefinitionsInherited()) {
      hasGoals |= dynamic_cast<const GoalListLiveOpFeatureDefinition*>(feature.get()) != nullptr;
      pays |= dynamic_cast<const RewardBehaviourLiveOpFeatureDefinition*>(feature.get()) != nullptr;
      findMissingLooks(*feature, event.m_skin.value(), missing);
    }
    if (hasGoals && !pays)
      add(place, "nobody sees its goals: it has no RewardBehaviourLiveOpFeatureDefinition");
    if (hasGoals && !event.GetComponent<UICharacterTextLiveOpComponent>())
      add(place, "its popup has an empty speech bubble: it has no UICharacterTextLiveOpComponent");
    for (const Ref<AbstractLiveOpPhaseDefinition>& phase : event.GetPhases())
      findMissingLooks(*phase, event.m_skin.value(), missing);
    for (const std::string& key : missing) add(place, "its skin has no \"" + key + '"');
  }

  static void findMissingLooks(IVeskCmsItem& item,
                               const SkinObjectDefinition* skin,
                               std::set<std::string>& missing) {
    const auto* reference = dynamic_cast<const AbstractSkinItemReference*>(&item);
    const SkinItemId* key = reference ? reference->value() : nullptr;
    const auto isKey = [&](const Ref<AbstractSkinKV>& entry) { return entry->m_key.value() == key; };
    if (key && !(skin && std::ranges::any_of(skin->m_mapping, isKey))) missing.insert(key->m_Id);
    item.CmsChildrenCallback([&](IVeskCmsItem& child) { findMissingLooks(child, skin, missing); });
  }

  // Objects of the town are seen as what assets/map/ draws for them.
  void checkMap() {
    std::set<std::string> drawn;
    std::error_code none;
    for (const fs::directory_entry& file : fs::directory_iterator(m_assets / "map", none)) {
      const std::string name = "map/" + file.path().filename().string();
      const Json scene = readAsset(name);
      for (const Json::Member& thing : scene["things"].members()) {
        try {
          make<Shapes>(thing.value.write(), m_assets.string());
        } catch (const std::exception& error) {
          add("assets/" + name + ": " + thing.name, error);
        }
      }
      for (const Json& place : scene["places"].elements()) {
        const std::vector<Json>& entry = place.elements();
        const std::string thing = entry.at(0).text();
        if (!scene["things"].has(thing)) add("assets/" + name, "things has no \"" + thing + '"');
        std::istringstream objects(entry.size() > 4 ? entry[4].text() : "");
        drawn.insert(std::istream_iterator<std::string>(objects), {});
      }
    }
    for (const MapObjectDefinition& object : *database<MapDatabase>("map").m_mapObjects) {
      const auto* part = dynamic_cast<const MapSceneObjectDefinition*>(&object);
      const MapSceneDefinition* scene = part ? part->m_scene.value() : nullptr;
      if (scene && !scene->m_isEmpty && !drawn.contains(object.m_Id))
        add("map/mapObjects/" + object.m_Id, "nobody sees it: no place in assets/map/ names it");
    }
  }

  void checkLanguages() {
    const auto& originals = *database<LocalisationDatabase>("localisation").m_locTexts;
    for (const auto& [name, variant] : m_content.databases) {
      const auto* language = dynamic_cast<const LocalisationDatabase*>(variant.get());
      if (!language || name == language->id()) continue;
      for (const LocTextDefinition& text : originals) {
        if (!language->m_locTexts->GetById(text.m_Id))
          add(name + "/locTexts", "there is no \"" + text.m_Id + '"');
      }
    }
  }

  // Of each family of events one can run at a time.
  void checkDates() {
    struct Run {
      DateTime start, end;
      std::string schedule;
    };
    std::map<const LiveOpEventId*, std::vector<Run>> families;
    for (const Json& name : m_backend["schedules"].elements()) {
      const auto* schedule = database<LiveOpsDatabase>("liveOps").m_scheduleOverwrites->GetById(name.text());
      const auto* forWhom =
          schedule ? dynamic_cast<const LiveOpScheduleTemplateDefinition*>(schedule->m_template.get())
                   : nullptr;
      if (!forWhom || forWhom->m_eventSegmentation.empty()) continue;
      const LiveOpEventDefinition* event = forWhom->m_eventSegmentation.front()->m_eventDefinition.value();
      for (const Ref<AbstractScheduleOccurrenceDefinition>& run : schedule->m_occurrences) {
        if (run->m_endTime <= run->m_startTime)
          add("liveOps/scheduleOverwrites/" + name.text(), "\"" + run->m_id + "\" ends before it begins");
        if (event)
          families[event->m_LiveOpId.value()].push_back({run->m_startTime, run->m_endTime, name.text()});
      }
    }
    std::set<std::pair<std::string, std::string>> clashes;
    for (auto& [family, runs] : families) {
      std::ranges::sort(runs, {}, &Run::start);
      for (size_t i = 1; i < runs.size(); ++i) {
        if (runs[i].start < runs[i - 1].end) clashes.emplace(runs[i].schedule, runs[i - 1].schedule);
      }
    }
    for (const auto& [late, early] : clashes)
      add("liveOps/scheduleOverwrites/" + late,
          "it can't begin before " + early + " has ended: their events have the same liveOpId");
  }

  void checkSchedules() {
    const auto& written = *database<LiveOpsDatabase>("liveOps").m_scheduleOverwrites;
    std::set<std::string> known;
    for (const char* list : {"schedules", "schedulesHeldBack"}) {
      for (const Json& name : m_backend[list].elements()) {
        known.insert(name.text());
        if (!written.GetById(name.text()))
          add("assets/backend.json: " + std::string(list),
              "liveOps/scheduleOverwrites has no \"" + name.text() + '"');
      }
    }
    for (const ScheduleTemplateOverwrite& schedule : written) {
      if (!known.contains(schedule.m_Id))
        add("liveOps/scheduleOverwrites/" + schedule.m_Id,
            "nobody delivers it: \"schedules\" in assets/backend.json doesn't list it");
    }
  }

  // A letter or a question, which the game reads only when it arrives.
  template <class T>
  void checkMessage(const Json::Member& message, const char* gifts, const std::vector<const char*>& texts) {
    const std::string place = "assets/backend.json: " + message.name;
    const std::string json = message.value.write();
    const auto record = make<T>();
    try {
      VeskJson::Read(*record, json);
    } catch (const std::exception& error) {
      return add(place, error.what());
    }
    for (const char* text : texts) {
      if (message.value[text]["m_baseText"].text().empty()) add(place, std::string(text) + " is missing");
    }
    static constexpr std::string_view reference = "[locstring:";
    for (size_t at = 0; (at = json.find(reference, at)) != json.npos;) {
      at += reference.size();
      const std::string id = json.substr(at, json.find(']', at) - at);
      if (!database<LocalisationDatabase>("localisation").m_locTexts->GetById(id))
        add(place, "localisation/locTexts has no \"" + id + '"');
    }
    for (const Json& gift : message.value[gifts].elements()) {
      for (const Json& id : gift["m_entityIds"].elements()) {
        if (!database<GameplayDatabase>("gameplay").m_gameEntities->GetById(id.text()))
          add(place, "gameplay/gameEntities has no \"" + id.text() + '"');
      }
      for (const Json& id : gift["m_itemIds"].elements()) {
        if (!database<ContentDatabase>("content").m_shopItems->GetById(id.text()))
          add(place, "content/shopItems has no \"" + id.text() + '"');
      }
    }
  }

  const CompiledContent& m_content;
  const fs::path m_assets;
  Json m_backend, m_people;
  std::string m_faces;
  std::map<const TutorialIdentifier*, std::string> m_lessons;
  const Ref<VeskCmsRegistry> m_registry = make<VeskCmsRegistry>();
  std::vector<std::string> m_found;
};

}  // namespace

std::vector<std::string> findOversights(const CompiledContent& content, const fs::path& assets) {
  return Search(content, assets).run();
}

}  // namespace mirrowen
