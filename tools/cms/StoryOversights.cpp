/*
 * Searches the story content for things that compile but would go wrong in the game: tutorials,
 * cutscenes, chats, poses and places in the story. searchStory reads the assets to compare with,
 * checks the responders once, then visits each record and hands it to the checks for its class.
 * The checks report through OversightSearch::add and change no content. They share little: the
 * lessons found so far are passed along, to catch two with one identifier, and the days of the
 * story are looked up anew by each check that needs them.
 */
#include <cstdlib>
#include <map>
#include <set>

#include "OversightSearch.h"
#include "content/data/conditions/PlayerConditions.h"
#include "content/data/cutscenes/ChatContent.h"
#include "content/data/cutscenes/CutsceneContent.h"
#include "content/data/cutscenes/CutsceneStageCommands.h"
#include "content/data/cutscenes/CutsceneWorldCommands.h"
#include "content/data/map/CharacterDefinitions.h"
#include "content/data/shared/ContentDatabase.h"
#include "content/data/story/ProgressionResponders.h"
#include "content/data/story/StoryProgression.h"
#include "content/data/tutorials/TutorialDefinitions.h"
#include "content/data/tutorials/TutorialGameCommands.h"
#include "content/data/tutorials/TutorialObjects.h"
#include "content/data/tutorials/TutorialScreenCommands.h"
#include "engine/Files.h"
#include "engine/Json.h"

namespace mirrowen {
namespace {

// By the names that players learn them under.
using Lessons = std::map<const TutorialIdentifier*, std::string>;

// An empty pose asks for nothing and passes.
void checkPose(OversightSearch& search,
               const Json& people,
               const std::string& pose,
               const std::string& place) {
  if (!pose.empty() && !people["animations"].has(pose))
    search.add(place,
               "nobody can take the pose \"" + pose + "\": assets/map/people.json has no such animation");
}

// Objects are known from their step on.
void checkLesson(OversightSearch& search, AbstractTutorialDefinition& lesson, const std::string& place) {
  // `known` grows from step to step. `inTown` has the objects of the town that no command has
  // shown yet; what is left at the end is reported.
  std::set<std::string> known, inTown;
  for (size_t i = 0; i < lesson.m_steps.size(); ++i) {
    if (!lesson.m_steps[i]) continue;
    // A step's objects are entered before its commands are visited, so these may name them. A
    // command in step 2 that names an object of step 3 is reported.
    for (const Ref<TutorialObject>& object : lesson.m_steps[i]->m_objects) {
      if (object) known.insert(object->m_key);
      // A null object fails both casts, so its key isn't touched.
      if (dynamic_cast<const TutorialObjectScene*>(object.get()) ||
          dynamic_cast<const TutorialObjectMapUpgrade*>(object.get()))
        inTown.insert(object->m_key);
    }
    visitAll(*lesson.m_steps[i], "", [&](VeskItem& record, const std::string&) {
      // What it tells analytics is a name of its own.
      if (dynamic_cast<TutorialCommandSendCompletionEvent*>(&record)) return;
      // Counts from the object's own step on. A look in an earlier step comes before the insertion
      // and doesn't help.
      if (const auto* look = dynamic_cast<const TutorialCommandLookAtObject*>(&record))
        inTown.erase(look->m_objectKey);
      if (const auto* move = dynamic_cast<const TutorialCommandMoveMetaCamera*>(&record))
        inTown.erase(move->m_objectKey);
      // A key may be declared in a base class, so the whole chain is searched.
      for (const RecordType* type = &record.recordType(); type; type = type->base) {
        for (const Field& field : type->fields) {
          if (field.type->kind != FieldKind::Text || field.type->isArray) continue;
          // The first letter is left out to match both m_objectKey and names that end in
          // "ObjectKey".
          if (!std::string_view(field.name).ends_with("bjectKey") &&
              field.name != std::string_view("m_scrollToThisTargetKey"))
            continue;
          // The cast holds because the kind was found to be a single Text above.
          const auto& key = *static_cast<const std::string*>(field.in(record));
          if (!key.empty() && !known.contains(key))
            search.add(place, "step " + std::to_string(i + 1) + " knows no object \"" + key + '"');
        }
      }
    });
  }
  for (const std::string& key : inTown)
    search.add(place, "players may look elsewhere: no TutorialCommandLookAtObject shows them \"" + key + '"');
}

// What players have learnt is kept under a name of its own, by the lesson itself.
void checkEnd(OversightSearch& search,
              Lessons& lessons,
              const TutorialDefinition& lesson,
              const std::string& place) {
  // Without an identifier there is nothing to compare the rest with, so the check ends here.
  const TutorialIdentifier* name = lesson.m_identifier.value();
  if (!name) return search.add(place, "it never begins: it has no identifier of content/tutorialIdentifiers");
  // emplace keeps the first lesson with the identifier. Each later one is reported with the place
  // of the first.
  if (const auto [first, isNew] = lessons.emplace(name, place); !isNew)
    search.add(place,
               "who has learnt " + first->second + " never sees it: both have the identifier " + name->m_Id);
  bool isLearnt = false;
  for (const Ref<TutorialStep>& step : lesson.m_steps) {
    if (!step) continue;
    // A step without objects has nothing to show and may pass at once.
    if (!step->m_objects.empty() && step->m_condition.empty())
      search.add(place, "one of its steps is over before anybody sees it: it has no condition");
    for (const Ref<TutorialCommand>& command : step->m_commands) {
      const auto* learnt = dynamic_cast<const TutorialCommandSetTutorialCompleted*>(command.get());
      // Completing another lesson doesn't count: the command must point to the very identifier of
      // this one.
      isLearnt |= learnt && learnt->m_tutorialToComplete.value() == name;
    }
  }
  if (!isLearnt)
    search.add(
        place,
        "who leaves it in the middle never sees the rest: no TutorialCommandSetTutorialCompleted names " +
            name->m_Id);
}

// Takes null, which gives no speakers. Lines without a character are left out.
std::set<const CharacterDefinition*> speakersOf(const ChatDefinition* talk) {
  std::set<const CharacterDefinition*> people;
  for (const Ref<ChatNode>& node : talk ? talk->m_nodes : std::vector<Ref<ChatNode>>()) {
    const auto* line = dynamic_cast<const ChatNodeText*>(node.get());
    if (const CharacterDefinition* speaker = line ? line->m_character.value() : nullptr)
      people.insert(speaker);
  }
  return people;
}

// Wherever people are, a scene brings those who speak in it, and shows whom it gives a pose.
void checkSpeakers(OversightSearch& search, const CutsceneDefinition& scene, const std::string& place) {
  std::set<const CharacterDefinition*> present, posing;
  // Ids instead of pointers, so that the messages come in a stable order and name a person once,
  // however many chats they speak in.
  std::set<std::string> absent, unseen;
  for (const Ref<CutsceneCommandConfig>& config : scene.m_configs) {
    const auto* places = dynamic_cast<const CutsceneCommandConfigPositionList*>(config.get());
    for (const auto& person : places ? places->m_positionList : decltype(places->m_positionList)()) {
      // May put in null for an entry without a character, which is why the loop over `present`
      // tests for it.
      present.insert(person->m_character.value());
      // A position that refers to a row has no effect while the raw one is in use.
      if (person->m_position.hasReference() && person->m_useRawPosition)
        search.add(
            place,
            "nobody stands at " + person->m_position.rowId() + ": that needs \"useRawPosition\": false");
    }
    const auto* poses = dynamic_cast<const CutsceneCommandConfigPoseList*>(config.get());
    for (const auto& person : poses ? poses->m_poseList : decltype(poses->m_poseList)())
      posing.insert(person->m_character.value());
  }
  for (const CharacterDefinition* person : present) {
    if (person && !posing.contains(person)) unseen.insert(person->m_Id);
  }
  for (const std::string& person : unseen)
    search.add(place, person + " can't be seen: no CutsceneCommandConfigPoseList names them");
  // A second pass, because a chat may stand in the list before the positions of its speakers.
  for (const Ref<CutsceneCommandConfig>& config : scene.m_configs) {
    const auto* talk = dynamic_cast<const CutsceneCommandConfigChat*>(config.get());
    for (const CharacterDefinition* speaker : speakersOf(talk ? talk->m_chat.value() : nullptr)) {
      if (!present.contains(speaker)) absent.insert(speaker->m_Id);
    }
  }
  for (const std::string& speaker : absent)
    search.add(place, speaker + " speaks, but isn't there: no CutsceneCommandConfigPositionList names them");
}

// Each config must fit a command of the template by id and by class. If command 3 wants a chat, a
// pose list with id 3 is reported, and so is a config with an id that the template lacks. Without
// a template there is nothing to compare, and the speakers aren't checked either.
void checkScene(OversightSearch& search, const CutsceneDefinition& scene, const std::string& place) {
  const CutsceneTemplateDefinition* choreography = scene.m_template.value();
  if (!choreography) return;
  std::map<int32_t, const RecordType*> wanted;
  for (const Ref<CutsceneTemplateStep>& step : choreography->m_steps) {
    for (const Ref<CutsceneTemplateCommand>& command : step->m_commands)
      wanted[command->m_commandId] = command->GetConfigClass();
  }
  for (const Ref<CutsceneCommandConfig>& config : scene.m_configs) {
    const auto command = wanted.find(config->m_templateCommandId);
    // Compares the addresses of the record types, so a class derived from the wanted one doesn't
    // fit.
    if (command == wanted.end() || command->second != &config->recordType())
      search.add(place, choreography->m_Id + " has no command for " + config->GetOrphanText());
  }
  checkSpeakers(search, scene, place);
}

// `faces` is the text of the portrait's file, not parsed JSON. A feeling "happy" is sought as
// "name": "happy" with exactly one space, so the file's layout matters.
void checkTalk(OversightSearch& search,
               const std::string& faces,
               const ChatDefinition& talk,
               const std::string& place) {
  for (const Ref<ChatNode>& node : talk.m_nodes) {
    const auto* line = dynamic_cast<const ChatNodeText*>(node.get());
    const std::string feeling = line ? line->m_emotionString : "";
    if (!feeling.empty() && faces.find("\"name\": \"" + feeling + '"') == faces.npos)
      search.add(
          place,
          "no face shows \"" + feeling + "\": assets/templates/portraits/Person.json has no such state");
  }
  const std::set<const CharacterDefinition*> people = speakersOf(&talk);
  // The sides are compared for exactly two speakers, the first and the last of the set. Monologues
  // and larger groups pass.
  if (people.size() == 2 &&
      talk.GetSideForCharacter(*people.begin()) == talk.GetSideForCharacter(*people.rbegin()))
    search.add(place, "both stand on the same side: characterConfigurations should name one for the other");
}

using StoryNodes = std::vector<IProgressionDefinition*>;

// Empty when the config or the story is missing. Callers then skip their checks, as there are no
// days to measure against.
StoryNodes daysOf(const OversightSearch& search) {
  const ProgressionConfig* config = search.database<ContentDatabase>(Ids::content).m_config.get();
  const auto* story = config ? config->m_storyProgression.value() : nullptr;
  return story ? story->GetProgressionNodes() : StoryNodes();
}

// What holds on a stretch of the story counts days, and what each is made of, from 0.
void checkStretches(OversightSearch& search) {
  const StoryNodes days = daysOf(search);
  if (days.empty()) return;
  // Goes one level down for each index: [5, 2] is the third part of the sixth day. An empty list
  // is the story itself and exists.
  const auto exists = [&days](const std::vector<int32_t>& place) {
    StoryNodes nodes = days;
    for (const int32_t index : place) {
      if (index < 0 || size_t(index) >= nodes.size()) return false;
      nodes = nodes[size_t(index)]->GetChildren();
    }
    return true;
  };
  for (const ProgressionResponderDefinition& responder :
       *search.database<ContentDatabase>(Ids::content).m_storyRespondersData) {
    for (const auto& end : {responder.m_startLocation, responder.m_endLocation}) {
      // Either end may be missing, which leaves nothing to check there.
      if (!end || exists(end->m_index)) continue;
      std::string place;
      for (const int32_t index : end->m_index) place += (place.empty() ? "" : ", ") + std::to_string(index);
      search.add("content/storyRespondersData/" + responder.m_Id,
                 "the story has no place [" + place + "]: days and their parts count from 0");
    }
  }
}

// "6", "6.2", "6.Intro" or "6.Outro". The day behind the last one is when the story has been told.
void checkPlace(OversightSearch& search, const std::string& address, const std::string& place) {
  const StoryNodes days = daysOf(search);
  if (days.empty()) return;
  // Gives 0 for anything but digits, and for an empty text. As days and tasks count from 1 here, 0
  // can stand for "not a number".
  const auto numberOf = [](const std::string& text) {
    return text.find_first_not_of("0123456789") == text.npos ? size_t(std::atoi(text.c_str())) : 0;
  };
  const size_t dot = address.find('.'), number = numberOf(address.substr(0, dot));
  // With 10 days, "11" still passes as the end of the story, and "12" is reported.
  if (number == 0 || number > days.size() + 1)
    return search.add(place,
                      "it waits for \"" + address + "\", and the last day is " + std::to_string(days.size()));
  // A day alone means its beginning: "6" is checked like "6.Intro".
  const std::string task = dot == address.npos ? "Intro" : address.substr(dot + 1);
  // Null for the day behind the last one, which has no tasks to compare with.
  const auto* day =
      number <= days.size() ? dynamic_cast<StoryProgressionDayDefinition*>(days[number - 1]) : nullptr;
  if (!day || task == "Intro" || (task == "Outro" && day->m_outro)) return;
  // "Outro" gets here if the day has none, counts as 0 and is reported. So does "6.2.1", whose
  // task would be "2.1".
  if (numberOf(task) == 0 || numberOf(task) > day->m_tasks.size())
    search.add(place,
               "it waits for \"" + address + "\", and the last task of that day is " +
                   std::to_string(day->m_tasks.size()));
}

}  // namespace

void searchStory(OversightSearch& search) {
  const Json people = search.readAsset("map/people.json");
  // If the file is missing, the text is empty and each feeling that a line names is reported.
  std::string faces = readFile(search.assets / "templates/portraits/Person.json").value_or("");
  // Behind the animator's states other things have such names, too.
  faces.resize(std::min(faces.size(), faces.find(']', faces.find("\"states\""))));
  // Lives as long as the whole visit, so that lessons in different places are compared.
  Lessons lessons;
  checkStretches(search);
  search.visitContent([&](VeskItem& record, const std::string& place) {
    // These tests don't exclude each other: a lesson that is of both tutorial classes gets both
    // checks.
    if (auto* condition = dynamic_cast<StoryProgressionCondition*>(&record))
      checkPlace(search, condition->m_storyProgression, place);
    if (auto* pose = dynamic_cast<CharacterIdlePose*>(&record))
      checkPose(search, people, pose->m_pose, place);
    if (auto* pose = dynamic_cast<CutsceneCommandCharacterPose*>(&record))
      checkPose(search, people, pose->m_pose, place);
    if (auto* lesson = dynamic_cast<TutorialDefinition*>(&record)) checkEnd(search, lessons, *lesson, place);
    if (auto* lesson = dynamic_cast<AbstractTutorialDefinition*>(&record))
      checkLesson(search, *lesson, place);
    if (auto* scene = dynamic_cast<CutsceneDefinition*>(&record)) checkScene(search, *scene, place);
    if (auto* talk = dynamic_cast<ChatDefinition*>(&record)) checkTalk(search, faces, *talk, place);
  });
}

}  // namespace mirrowen
