/*
 * Adds the game's own layers to the default ones, chooses screen settings by data rules, and finds
 * scene objects in the layers by name or path. The base class calls CreateDefaultLayers during
 * Initialize and sorts afterwards, so depth follows the order numbers and not the sequence of
 * creation. It also asks for the settings whenever it works out the safe area, which is why a
 * choice is kept once made. FindElement picks an element of a layer and searches below it, with
 * helpers that accept partial names.
 */
#include "ui/framework/OstrelUIController.h"

#include <algorithm>

#include "content/VeskDataAsset.h"
#include "content/data/conditions/DataCondition.h"
#include "content/data/settings/DeviceScreenDefinition.h"
#include "engine/ComponentType.h"
#include "engine/canvas/Canvas.h"
#include "foundation/MoravelStringUtil.h"
#include "state/conditions/DataConditionalResolver.h"
#include "ui/framework/BaseUILayer.h"
#include "ui/highlight/MoravelUIHighlightController.h"
#include "ui/input/MoravelUIInputInterceptorController.h"

namespace mirrowen {

using enum UILayerPurpose;
using Layers = OstrelUIController::Layers;

COMPONENT_TYPE(OstrelUIController,
               MoravelUIController,
               (m_highlightController, m_settingsHighlightController))

constinit const UILayerDefinition Layers::CoreHUD{"CoreHUD", HUD, 700, true};
// At 800 it lies in front of the camera effect, which takes its place at 750, while CoreHUD at 700
// lies behind it; popups over popups change that.
constinit const UILayerDefinition Layers::MetaTopBar{"MetaTopBar", HUD, 800, true};
constinit const UILayerDefinition Layers::CollectionPackReward{"CollectionPackReward", Popup, 1050, true};
constinit const UILayerDefinition Layers::ScreenBanners{"ScreenBanners", HUD, 1100, true};
// The false leaves this layer out of the fitting to the safe area, so it reaches to the edges of
// the canvas.
constinit const UILayerDefinition Layers::Tutorials{"Tutorials", HUD, 1500, false};
constinit const UILayerDefinition Layers::CutsceneOverlay{"CutsceneOverlay", HUD, 1750, true};
constinit const UILayerDefinition Layers::SettingsTutorials{"SettingsTutorials", HUD, 2250, false};
constinit const UILayerDefinition Layers::MetaRewards{"MetaRewards", Reward, 2300, true};
// Declared last, yet at 2200 it lies behind SettingsTutorials at 2250 and MetaRewards at 2300.
constinit const UILayerDefinition Layers::InGameNotifications{"InGameNotification", Reward, 2200, true};

// In front of lifted objects and of the input interceptor.
static constexpr int32_t systemPopupsOrder = 4000;

void OstrelUIController::CreateDefaultLayers() {
  // Has to come first, as the layer for system popups, which gets its canvas below, is created
  // there.
  MoravelUIController::CreateDefaultLayers();
  for (const UILayerDefinition* layer : {&Layers::CoreHUD,
                                         &Layers::MetaTopBar,
                                         &Layers::CollectionPackReward,
                                         &Layers::ScreenBanners,
                                         &Layers::MetaRewards,
                                         &Layers::Tutorials,
                                         &Layers::CutsceneOverlay,
                                         &Layers::SettingsTutorials,
                                         &Layers::InGameNotifications}) {
    CreateLayer(*layer);
  }
  auto& canvas = GetLayer(DefaultLayers::SystemPopups)->object().add<Canvas>();
  // With this on, the canvas is sorted by its own number and no longer by its place among the
  // other layers.
  canvas.m_overrideSorting = true;
  canvas.m_sortingOrder = systemPopupsOrder;
}

MoravelUIGreyOutController* OstrelUIController::greyOutController() const {
  return object().find<MoravelUIGreyOutController>();
}

MoravelUIInputInterceptorController* OstrelUIController::inputInterceptor() const {
  return object().find<MoravelUIInputInterceptorController>();
}

const UILayerDefinition& OstrelUIController::LayerOfDetails() const {
  // Needs the default layers to exist, since the result of GetLayer is used directly.
  const bool isOverPack = GetLayer(Layers::CollectionPackReward)->isShown();
  return isOverPack ? Layers::CollectionPackReward : DefaultLayers::Store;
}

static UIScreenSettings settingsOf(const DeviceScreenDefinition& rule) {
  const auto insets = [](const RectInt& edges) {
    // The rectangle serves as four edges, not as position and size: x 10, y 20, width 30, height
    // 40 mean left 10, right 20, top 30, bottom 40.
    return Insets{.left = edges.x, .right = edges.y, .top = edges.width, .bottom = edges.height};
  };
  return {.safeArea = insets(rule.m_uiSafeArea),
          .forceSafeArea = rule.m_overwriteSafeArea,
          .saveAreaOffset = insets(rule.m_uiSafeAreaOffset),
          .referenceResolution = rule.m_referenceResolution};
}

UIScreenSettings OstrelUIController::GetUISettings() const {
  // The base class asks every frame through lateUpdate, so the rules are not resolved again after
  // one has matched.
  if (m_selectedScreenSettings) return *m_selectedScreenSettings;
  static const auto rules = VeskDataAssetTable<DeviceScreenDefinition>("deviceScreens");
  const DeviceScreenDefinition* chosen = nullptr;
  for (const Ref<DeviceScreenDefinition>& rule : rules) {
    // Skips rules that could not win before resolving their conditions. On a tie the earlier one
    // stays: of matching rules with priorities 5, 5 and 7 the third wins, of two with 5 the first.
    if (chosen && chosen->m_priority >= rule->m_priority) continue;
    if (DataConditionalResolver::Instance().Resolve(rule->m_conditions, ResolveLogic::Any))
      chosen = rule.get();
  }
  // This result is not stored, so the rules are tried again at the next call.
  if (!chosen) return MoravelUIController::GetUISettings();
  m_selectedScreenSettings = settingsOf(*chosen);
  m_screenSettingsId = chosen->id();
  return *m_selectedScreenSettings;
}

// True when the search is over: it met the very name, or a leaf after a name that begins so.
static bool searchBelow(const SceneObject& root, std::string_view name, SceneObject*& best) {
  for (const Ref<SceneObject>& child : root.children()) {
    if (child->name.starts_with(name)) best = child.get();
    if (child->name == name || searchBelow(*child, name, best)) return true;
  }
  // Once best is set, the first object without children ends the whole walk. Looking for "Button",
  // a ButtonRow that holds a ButtonIcon yields ButtonIcon, and a Button standing after ButtonRow
  // is not reached.
  return best != nullptr;
}

SceneObject* OstrelUIController::FindChildWithNameRecursive(const SceneObject& root, std::string_view name) {
  SceneObject* best = nullptr;
  searchBelow(root, name, best);
  return best;
}

static SceneObject* elementOf(SceneObject& container, std::string_view name) {
  // An empty name stands for the layer's own object, so that a path can be searched through all of
  // it.
  if (name.empty()) return &container;
  if (SceneObject* named = container.child(name)) return named;
  const auto& children = container.children();
  // Failing the exact name, the first child that contains it will do: "Shop" finds "ShopPopup".
  const auto like = std::ranges::find_if(
      children, [&](const auto& child) { return child->name.find(name) != std::string::npos; });
  return like == children.end() ? nullptr : like->get();
}

static SceneObject* findBelow(SceneObject& from, std::string_view path) {
  const auto search = [](const SceneObject& below, std::string_view part) {
    // A part without a slash is looked for at any depth and may be just the beginning of a name;
    // one with a slash is followed as a path from this object.
    return part.find('/') == part.npos ? OstrelUIController::FindChildWithNameRecursive(below, part)
                                       : below.child(part);
  };
  if (path.find('/') == path.npos || path.find('*') == path.npos) return search(from, path);
  SceneObject* found = &from;
  while (found && !path.empty()) {
    std::string_view part = path.substr(0, path.find('*'));
    // The extra one skips the star; the last part has none after it, so the minimum keeps the cut
    // within the string.
    path.remove_prefix(std::min(path.size(), part.size() + 1));
    while (part.starts_with('/')) part.remove_prefix(1);
    while (part.ends_with('/')) part.remove_suffix(1);
    found = search(*found, part);
  }
  return found;
}

SceneObject* OstrelUIController::FindElement(const UILayerDefinition& definition,
                                             std::string_view name,
                                             std::string_view path) const {
  const BaseUILayer* layer = GetLayer(definition);
  if (!layer || (MoravelStringUtil::IsBlank(name) && MoravelStringUtil::IsBlank(path))) return nullptr;
  // Closed popups may stay in their layer, and covered ones do. What can be seen comes first.
  for (const Ref<SceneObject>& element : layer->object().children()) {
    // With a name given, this loop finds nothing and the lookup by name below decides.
    SceneObject* found = name.empty() && element->activeSelf() ? findBelow(*element, path) : nullptr;
    if (found) return found;
  }
  SceneObject* element = elementOf(layer->object(), name);
  // Reached without a name, this searches the whole layer, including elements that are switched
  // off. A name without a path gives the element itself.
  return element && !path.empty() ? findBelow(*element, path) : element;
}

}  // namespace mirrowen
