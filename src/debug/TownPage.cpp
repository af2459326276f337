/*
 * Builds the debug page for the town: who and what is in it, which pictures it holds, and switches
 * that change how it is peopled and seen. townPage registers the entries, and the functions above
 * it do the work when an entry is used, so their reports describe the town at that moment. The
 * people come from several indexes of the map and from the customer manager, and storyPeople
 * gathers those that the reports share. The largest report turns all of them into JSON and puts it
 * into a mail.
 */
#include <algorithm>
#include <functional>
#include <map>

#include "content/data/map/CharacterDefinitions.h"
#include "content/data/map/MapObjectDefinitions.h"
#include "debug/DebugOptions.h"
#include "engine/Json.h"
#include "engine/Links.h"
#include "engine/World.h"
#include "engine/draw/Picture.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "foundation/MoravelSettings.h"
#include "meta/MetaUpdateExecutor.h"
#include "meta/bubbles/BubbleController.h"
#include "meta/characters/DisabledMarkerIndicator.h"
#include "meta/characters/GenericCustomer.h"
#include "meta/characters/GenericCustomerReskin.h"
#include "meta/characters/MapCharacterController.h"
#include "meta/characters/MapCharacterIndexes.h"
#include "meta/characters/MapCustomerManager.h"
#include "meta/characters/MapLocationModel.h"
#include "meta/characters/RecolorItem.h"
#include "meta/map/MapArt.h"
#include "meta/map/MapCamera.h"
#include "meta/map/MapDebugDisplay.h"
#include "meta/map/MapManager.h"
#include "meta/map/MapPicture.h"
#include "meta/map/MapScene.h"
#include "meta/map/MapTasks.h"
#include "meta/map/WinLevelSequenceCameraController.h"
#include "meta/popups/RateUsPopup.h"
#include "save/player/PlayerModel.h"

namespace mirrowen {
namespace {

using People = std::vector<Ref<MapCharacter>>;

// The two lists may hold different types, as long as the elements of the second convert to
// Ref<MapCharacter>. Generic customers are added to the others in this way.
void add(People& all, const auto& more) { all.insert(all.end(), more.begin(), more.end()); }

// Customers are left out on purpose of the callers: two of them add customers themselves, and
// characterConfiguration needs them in lists of their own.
People storyPeople() {
  const auto& map = Injection::Need<MapManager>();
  People all = map.characterIndex().GetAllObjects();
  add(all, map.dynamicCharacterIndex().GetAllObjects());
  add(all, map.criticIndex().GetAllObjects());
  return all;
}

// Gives empty text for a character without an active marker, so log lines and JSON keep the field
// instead of dropping it.
std::string markerOf(const MapCharacter& character) {
  return character.activeMarker ? character.activeMarker->id() : "";
}

void PrintAllCharactersLoaded() {
  People all = storyPeople();
  add(all, Injection::Need<MapManager>().customerIndex().GetAllObjects());
  add(all, Injection::Need<MapCustomerManager>().ActiveGenericCustomers());
  for (const Ref<MapCharacter>& character : all) {
    const MapCharacterController* const body = character->characterController();
    // A character can be in an index without having a controller, and then there is no body to
    // report on. A missing animator only shortens the line by its state.
    if (!body) continue;
    const CharacterAnimator* const animator = body->m_characterAnimator.get();
    Log::MessageRelease(character->definition()->id() + " | " + markerOf(*character) +
                        (animator ? " | " + animator->GetStateString() : ""));
  }
}

void CheckCharacterVisibility() {
  const auto tell = [](const char* when, const MapCharacter& character) {
    Log::MessageRelease(std::string("Is character visible") + when + " " + character.definition()->id() +
                        " | " + (character.isCharacterOnMap() ? "True" : "False") + " | " +
                        markerOf(character));
  };
  People all = storyPeople();
  add(all, Injection::Need<MapManager>().customerIndex().GetAllObjects());
  for (const Ref<MapCharacter>& character : all) {
    // Logs each character before and after its visibility is worked out anew. A line that says
    // "False" under 1 and "True" under 2 belongs to a character whose visibility was out of date.
    // This is more than a report, since the update stays in effect.
    tell("1", *character);
    character->UpdateVisibility();
    tell("2", *character);
  }
}

// The pictures that the town's scenes share or hold alone, those with the most users first.
std::string picturesInUse() {
  const auto* map = Injection::Get<MapManager>();
  if (!map) return "There is no town";
  struct Use {
    int32_t count = 0;
    std::string name;
  };
  std::map<uint64_t, Use> uses;
  for (const Ref<MapScene>& scene : map->sceneIndex().GetAllObjects()) {
    if (const MapArt* art = scene->art())
      art->eachPicture([&uses](std::string_view name, const Picture& picture) {
        // Keyed by the picture's id and not by its name, so a picture that three scenes hold once
        // each is one entry with a count of 3. A new entry starts at 0 through the default of Use.
        // If the names differ, the last one met is shown.
        Use& use = uses[picture.id()];
        ++use.count;
        use.name = name;
      });
  }
  std::vector<Use> sorted;
  for (const auto& [id, use] : uses) sorted.push_back(use);
  // The map hands the entries over in the order of their ids, and the stable sort keeps that order
  // among equal counts, so the list does not jump about between two looks at the same town.
  std::ranges::stable_sort(sorted, std::greater(), &Use::count);
  constexpr size_t shown = 20;
  std::string text = std::to_string(sorted.size()) + " pictures";
  // The first line tells the full number, and the list stops at the limit: with 35 pictures it
  // says 35 and names 20. With fewer than the limit, all are named.
  for (size_t i = 0; i < std::min(shown, sorted.size()); ++i)
    text += "\n" + sorted[i].name + " => Refs: " + std::to_string(sorted[i].count);
  return text;
}

// ---- Who stands where, for those who arrange the town

Json numbers(std::initializer_list<float> values) {
  Json list = Json::list();
  for (const float value : values) list.add(double(value));
  return list;
}

// Uses the character's controller without a check, so callers must first leave out characters that
// have none, as characterConfiguration does for all three of its lists.
Json detailsOf(const MapCharacter& character) {
  const Vector3 place = character.position();
  Json details = Json::object();
  details.set("Id", character.definition()->id());
  details.set("SortOrder", double(character.characterController()->mapOrder()));
  details.set("Marker", markerOf(character));
  details.set("RawPosition", numbers({place.x, place.y, place.z}));
  details.set("Facing", character.direction() == CharacterFacing::Left ? "Left" : "Right");
  return details;
}

Json skinOf(const GenericCustomerReskin& dressed) {
  const GenericCustomerReskin::SkinConfiguration& worn = dressed.SkinConfig();
  Json skin = Json::object();
  skin.set("hair", worn.hair);
  skin.set("eyes", worn.eyes);
  skin.set("nose", worn.nose);
  skin.set("mouth", worn.mouth);
  skin.set("head", worn.head);
  skin.set("topGarment", worn.topGarment);
  skin.set("bottomGarment", worn.bottomGarment);
  skin.set("accessory", worn.accessory);
  skin.set("vest", worn.vest);
  skin.set("hairAccessory", worn.hairAccessory);
  skin.set("shouldUseBun", worn.shouldUseBun);
  skin.set("shouldUseVest", worn.shouldUseVest);
  return skin;
}

Json paletteOf(const SceneObject& body) {
  Json palette = Json::list();
  // The search includes inactive objects, so colours are found on hidden parts as well. Without a
  // RecolorItem the result is an empty list, and the "Palette" key is still written.
  const auto* colours = body.findBelow<RecolorItem>(Inactive::Include);
  if (!colours) return palette;
  for (const auto& [part, chosen] : colours->colorSettings()) {
    Json mapping = Json::object();
    // The part is written as the number of its enum value, so a reader of the report needs the
    // enum to tell the parts apart.
    mapping.set("colour", int32_t(part));
    mapping.set("highlight", numbers({chosen.highlight.r, chosen.highlight.g, chosen.highlight.b}));
    mapping.set("shadow", numbers({chosen.shadow.r, chosen.shadow.g, chosen.shadow.b}));
    palette.add(std::move(mapping));
  }
  return palette;
}

Json characterConfiguration() {
  const auto& camera = Injection::Need<MapCamera>();
  const Vector3 seen = camera.lookAt();
  Json people = Json::list(), customers = Json::list(), strangers = Json::list();
  for (const Ref<MapCharacter>& character : storyPeople())
    if (character->characterController()) people.add(detailsOf(*character));
  for (const Ref<MapCharacter>& character : Injection::Need<MapManager>().customerIndex().GetAllObjects())
    if (character->characterController()) customers.add(detailsOf(*character));
  for (const Ref<GenericCustomer>& stranger :
       Injection::Need<MapCustomerManager>().ActiveGenericCustomers()) {
    // Generic customers need a reskin object besides the controller, because skinOf takes it by
    // reference. One that lacks either is left out of the report altogether.
    if (!stranger->characterController() || !stranger->reskinObject()) continue;
    Json details = detailsOf(*stranger);
    details.set("Skin", skinOf(*stranger->reskinObject()));
    details.set("Palette", paletteOf(stranger->characterController()->object()));
    strangers.add(std::move(details));
  }
  Json all = Json::object();
  all.set("IsCutscene", Injection::Need<MetaUpdateExecutor>().hasExecutors());
  all.set("Progression", Injection::Need<PlayerModel>().CurrentStoryAddress());
  // Four numbers in one list: the point that the camera looks at, and then its distance from
  // there. It is not the place of the camera itself.
  all.set("CameraPosition", numbers({seen.x, seen.y, seen.z, camera.distance()}));
  all.set("CharacterDetails", std::move(people));
  all.set("StandardCustomers", std::move(customers));
  all.set("GenericCustomers", std::move(strangers));
  return all;
}

// Held weakly, because the object belongs to the town's scene and may go away with it. The flag on
// the page then reads as off, with no clearing needed here.
Weak<WinLevelSequenceCameraController> celebration;

// The view that a celebration ends with, for as long as that lasts.
void setCelebrated(bool isOn) {
  // An earlier view is removed in both cases, so switching on twice still leaves only one. The
  // container below is used without a check, which holds because townPage offers this switch only
  // when there is one.
  if (celebration) celebration->object().destroy();
  if (!isOn) return;
  SceneObject& town = *Injection::Need<MapManager>().characterContainer();
  celebration = &town.createChild("celebration").add<WinLevelSequenceCameraController>();
  // The target is set up before the transition is fetched and started, as the transition leads to
  // that target.
  celebration->SetupTargetCamera();
  celebration->GetTransitionToCameraQueueItem()->Start();
}

void changeCustomers(bool isFull) {
  // The flag is set before the customers are exchanged, so that the exchange already finds it.
  Injection::Need<MapLocationModel>().IsUseAllCustomerLocations_ForTestingOnly = isFull;
  Injection::Need<MapCustomerManager>().ChangeCustomersNow();
}

}  // namespace

void townPage(DebugPage& page) {
  // Serves as the test for whether a town is loaded, and without it the page stays empty. The
  // pointer is used only to read the flags while the page is written; the callbacks ask for the
  // model again.
  const auto* locations = Injection::Get<MapLocationModel>();
  if (!locations) return;
  page.action("ShowMetaMapStatistics", MapDebugDisplay::Toggle);
  page.action("ShowMetaMapDebugColors", [] { Injection::Need<MapPicture>().toggleColours(); });
  page.display("ShowSpriteAtlasManagerDebugInfo", picturesInUse);
  page.action("PrintTextureMemoryStats", AreaHandlingTask::PrintMapTextureStats);
  page.action("PrintAllCharactersLoaded", PrintAllCharactersLoaded);
  page.action("CheckCharacterVisibility", CheckCharacterVisibility);
  page.action("RateUs", [] { RateUsPopup::ShowPopup(); });
  page.action("BounceBubbles", [] {
    for (auto* bubble : Injection::Need<World>().root().findAllBelow<BubbleController>()) bubble->Bounce();
  });
  page.flag("PopulateAllLocationsWithCustomers",
            locations->IsUseAllCustomerLocations_ForTestingOnly,
            changeCustomers);
  // Besides storing the flag for later, the callback shows or hides the indicators that exist now,
  // so the change is seen at once.
  page.flag("ShowDisabledMarkers", locations->IsHighlightDisabledMarkersForTesting, [](bool isShown) {
    Injection::Need<MapLocationModel>().IsHighlightDisabledMarkersForTesting = isShown;
    isShown ? DisabledMarkerIndicator::ShowAll() : DisabledMarkerIndicator::HideAll();
  });
  // A board that is played on its own has no town.
  if (const SceneObject* people = Injection::Need<MapManager>().characterContainer()) {
    // The flag is the reverse of the container's active state. Switching the container takes all
    // that hangs below it along, without touching the characters one by one.
    page.flag("AreCharactersDisabled", !people->activeSelf(), [](bool isOff) {
      Injection::Need<MapManager>().characterContainer()->setActive(!isOff);
    });
    page.flag("SeeTownAfterCelebration", bool(celebration), setCelebrated);
  }
  page.action("EmailCurrentCharacterConfiguration", [] {
    Links::mail(Injection::Need<MoravelSettings>().GetText("debug.mail"),
                "LogCoreDetails",
                characterConfiguration().write(Json::Style::Indented));
  });
}

}  // namespace mirrowen
