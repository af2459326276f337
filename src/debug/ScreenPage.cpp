/*
 * Fills the debug page about the screen: texts that can stay on display, switches for parts of the
 * board, and settings for safe area and quality. The display functions are handed over as
 * callbacks and look up their objects anew at each call, so they cope with a game whose board or
 * meta part is absent. The switches are different: screenPage finds the board's objects while it
 * builds the page and holds them weakly. For that reason a switch is left out when its object
 * isn't there at that moment.
 */
#include <algorithm>

#include "analytics/FPSCounter.h"
#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/grid/GameplayGridController.h"
#include "board/grid/IGridHandler.h"
#include "board/managers/BonusItemManager.h"
#include "board/managers/IBoardManager.h"
#include "board/screen/GridGround.h"
#include "debug/DebugLogReport.h"
#include "debug/DebugOptions.h"
#include "engine/Device.h"
#include "engine/TypeName.h"
#include "engine/World.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "foundation/MoravelStringUtil.h"
#include "meta/MetaPriorityManager.h"
#include "meta/map/MapManager.h"
#include "meta/map/MapTasks.h"
#include "state/QualitySettings.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {
namespace {

// ---- What the screen can keep telling

// Frames a second, now and on average, and how many seconds the longest one took.
std::string frameRate() {
  const auto& counter = Injection::Need<FPSCounter>();
  // The floor of 0.001 seconds keeps a frame of zero length from dividing by zero and caps the
  // figure at 1000. A frame of 0.02 seconds gives 50.
  const double now = 1 / std::max(Injection::Need<World>().time.unscaledDelta, 0.001);
  return std::to_string(roundToInt(now)) + ", rolling " +
         std::to_string(roundToInt(counter.GetRollingFPS())) + ", highest " +
         MoravelStringUtil::Digits(counter.GetLongestFrameDurationSeconds());
}

// Whatever is drawn by itself counts.
std::string drawCalls() {
  constexpr size_t budget = 200;
  // Counts the Graphic components below the root of the world. The budget is just printed beside
  // the number, and nothing happens when it is exceeded.
  const size_t drawn = Injection::Need<World>().root().findAllBelow<Graphic>().size();
  return "Draw calls: " + std::to_string(drawn) + " of " + std::to_string(budget);
}

std::string priorities() {
  // Get is used instead of Need because the manager may be absent, and the text then says so.
  const auto* manager = Injection::Get<MetaPriorityManager>();
  if (!manager) return "There is no meta game";
  const auto ownerOf = [](const MetaPriorityManager::Promise& promise) {
    // The owner is dereferenced inside typeid to get the name of its actual class. A promise
    // without an owner gives an empty line.
    return promise.owner ? typeName(typeid(*promise.owner)) : "";
  };
  std::string text = FlagsToString(manager->GetMetaIdleFlags());
  if (manager->ActivePromise()) text += "\nACTIVE: " + ownerOf(*manager->ActivePromise());
  for (const auto& promise : manager->QueuedObjects()) text += "\n" + ownerOf(*promise);
  return text;
}

std::string bubbleChance() {
  // The grid handler can exist before it has a board manager, so both are tested before the
  // entities are searched.
  const auto* grid = Injection::Get<IGridHandler>();
  if (!grid || !grid->boardManager()) return "No Grid Handler Found";
  for (const GameEntity* item : Injection::Need<Contexts>().game().GetEntities()) {
    // The first selected entity decides the text: each path behind this test returns.
    if (!item->has<SelectedComponent>()) continue;
    const auto chance = grid->boardManager()->bonusItemManager()->GetSpawnChanceForItem(*item);
    // A negative chance marks an item that makes no bubbles, while zero is still written out with
    // its parts.
    if (chance.chance < 0) return "Item does not create bubbles";
    const auto* definition = item->find<DefinitionComponent>();
    // An item without a definition gets an empty name, and its figures are still shown. The last
    // number is the chance as the manager returned it and isn't added up here from the parts
    // before it.
    return (definition && definition->definition ? definition->definition->id() : "") + " (GPC) " +
           MoravelStringUtil::Digits(chance.gem.baseChance) + " + (GPB) " +
           MoravelStringUtil::Digits(chance.gem.bonusChance) + " + (IPC) " +
           MoravelStringUtil::Digits(chance.path.baseChance) + " + (IPB) " +
           MoravelStringUtil::Digits(chance.path.bonusChance) + " + (OB) " +
           MoravelStringUtil::Digits(chance.orderBias) + " = " + MoravelStringUtil::Digits(chance.chance);
  }
  return "No Item Selected";
}

// ---- How much this device gets

void writeQuality(DebugPage& page) {
  page.heading("Quality Settings");
  // The callbacks below keep the plain pointer to the profile, so the profiles have to live as
  // long as the page can be used.
  for (QualityProfile* profile : Injection::Need<QualitySettings>().all) {
    const auto nameOf = [profile](PresetQuality preset) -> std::string {
      // The result of the search is dereferenced at once, so a quality passed in has to be among
      // the profile's presets. That goes for activePreset and computed as well.
      return std::ranges::find(profile->presets, preset, &QualityProfile::Preset::quality)->name;
    };
    std::vector<std::string> names;
    for (const auto& preset : profile->presets) names.push_back(nameOf(preset.quality));
    // An extra entry that is no preset of its own; the callback below translates it.
    names.emplace_back("Default");
    page.choice(
        profile->name, nameOf(profile->activePreset), names, [profile, nameOf](const std::string& chosen) {
          // The choice comes back as a name and is matched against the names of the presets.
          // "Default" is first replaced by the name of the computed preset: if that is "High",
          // choosing "Default" sets the same preset as choosing "High".
          for (const auto& preset : profile->presets)
            if (nameOf(preset.quality) == (chosen == "Default" ? nameOf(profile->computed) : chosen))
              profile->SetPreset(preset.quality);
        });
  }
}

// ---- The rest

void writeSafeArea(DebugPage& page) {
  page.heading("UI Safe Area");
  // A reference into the device itself, so that a number typed on the page changes the edge in
  // place. The callbacks copy the pointer to their edge, which stays valid after the loop and its
  // list are gone.
  Insets& covered = Injection::Need<Device>().coveredEdges;
  for (const auto& [name, edge] : {std::pair{"safeAreaLeft", &covered.left},
                                   std::pair{"safeAreaRight", &covered.right},
                                   std::pair{"safeAreaTop", &covered.top},
                                   std::pair{"safeAreaBottom", &covered.bottom}})
    page.number(name, int64_t(*edge), [edge = edge](int64_t pixels) { *edge = int32_t(pixels); });
}

void PrintAllOpenPopups() {
  // A popup whose instance isn't there is skipped, as it has no object to name.
  for (const Ref<PopupInstance>& popup : Injection::Need<MoravelUIPopupController>().GetActivePopups())
    if (popup->instance()) Log::MessageRelease("Open popup " + popup->instance()->object().name);
}

}  // namespace

void screenPage(DebugPage& page) {
  page.display("DisplayFPSCounter", frameRate);
  page.display("ShowDrawcallBudget", drawCalls);
  page.display("ToggleMetaPriorityDisplay", priorities);
  page.display("ToggleBubbleSpawnBarDisplay", bubbleChance);
  const auto* grid = Injection::Get<IGridHandler>();
  // The switch says "disabled", the opposite of active, hence the negation both here and in the
  // callback. The container may be destroyed while the page is still open, so the callback holds
  // it weakly and then does nothing.
  if (SceneObject* items = grid ? grid->itemContainer() : nullptr)
    page.flag("AreItemsDisabled", !items->activeSelf(), [items = Weak(items)](bool isOff) {
      if (items) items->setActive(!isOff);
    });
  const auto* board = grid ? grid->gridController() : nullptr;
  // Inactive objects are included in the search. Otherwise a ground that was switched off would
  // not be found when the page is next built, and there would be no switch to bring it back.
  if (auto* ground = board ? board->object().findBelow<GridGround>(Inactive::Include) : nullptr)
    page.flag("AreTilesDisabled", !ground->object().activeSelf(), [ground = Weak(ground)](bool isOff) {
      if (ground) ground->object().setActive(!isOff);
    });
  page.action("UnloadAllUnusedAssets", [] {
    // Without a map manager there are no areas to eject, and the action does nothing.
    if (Injection::Get<MapManager>()) AreaHandlingTask::EjectOffscreenAssets();
  });
  page.action("PrintAllOpenPopups", PrintAllOpenPopups);
  writeSafeArea(page);
  writeQuality(page);
}

}  // namespace mirrowen
