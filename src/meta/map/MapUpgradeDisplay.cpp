/*
 * Builds the row of looks a place can have and passes the player's choice to the selection runner.
 * Configure makes one tile for each available variant, a tap on a tile selects it by its place in
 * the row, and the runner is told the matching place in the upgrade's full list. These two indices
 * differ once some options aren't available, so the display translates between them. Each tile
 * draws the option's objects straight from the town's pictures, or an icon if the option lists no
 * objects.
 */
#include "meta/map/MapUpgradeDisplay.h"

#include <algorithm>

#include "content/CMSService.h"
#include "content/data/map/MapDatabase.h"
#include "content/data/map/MapObjectDefinitions.h"
#include "content/data/map/MapUpgradeDefinitions.h"
#include "content/data/map/ShopItemDefinition.h"
#include "engine/ComponentType.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/RectTransform.h"
#include "engine/draw/Painter.h"
#include "foundation/Injection.h"
#include "foundation/LoadQueue.h"
#include "foundation/Log.h"
#include "meta/map/MapPicture.h"
#include "meta/map/MapUpgradeSelectionRunner.h"
#include "meta/map/MapUpgradeToggles.h"
#include "ui/widgets/AssetImage.h"

namespace mirrowen {

COMPONENT_TYPE(MapObjectImage, Graphic, (m_objects, m_instead))
COMPONENT_TYPE(MapUpgradeOptionDisplay, Component, (m_baseIcon, m_activeIcon), (OnClick))
COMPONENT_TYPE(MapUpgradeDisplay,
               DefaultSoundsPopupBase,
               (m_button, m_optionContainer, m_optionTemplate, m_optionTemplate_smallUpgrade),
               (OnClickConfirm))

// An index of -1 stands for the only option that is free. Where content has no picture, the next in line
// serves.
static Guid iconOf(const MapUpgradeOption& option, int32_t uiIndex) {
  // Candidates are gathered in order of preference: the shop item's upgrade icon, its general
  // icon, then the defaults by place. The search at the end takes the first GUID that isn't empty.
  std::vector<Guid> pictures;
  const auto add = [&](const MapUpgradeIcon* icon) {
    if (icon) pictures.push_back(assetGuid(icon->m_upgradeIcon));
  };
  if (const auto* item =
          dynamic_cast<const ShopItemDefinitionUpgradeOption*>(option.m_requiredItem.value())) {
    add(item->m_upgradeIcon.value());
    pictures.push_back(assetGuid(item->m_icon));
  }
  if (const MapUpgradeIconConfig* config = CMS::map()->m_upgradeIconConfig.get()) {
    const auto defaults = ExtractValues(config->m_defaultLargeUpgradeVariantIcons);
    if (uiIndex < 0) add(config->m_defaultSmallUpgradeVariantIcon.value());
    // With three defaults, index 1 adds the second and then the first as a reserve, while index 5
    // adds just the first. An index of -1 turns into a huge size_t and fails the test, so it needs
    // no check of its own.
    if (size_t(uiIndex) < defaults.size()) add(defaults[size_t(uiIndex)]);
    if (!defaults.empty()) add(defaults.front());
  }
  const auto found = std::ranges::find(pictures, false, &Guid::empty);
  return found == pictures.end() ? Guid() : *found;
}

void MapObjectImage::showOption(const MapUpgradeOption* option, int32_t uiIndex) {
  // What an earlier call left is removed first, so a tile can be given another option, and null
  // simply empties it.
  m_objects.clear();
  if (m_icon) m_icon->object().destroy();
  if (!option) return;
  if (option->m_toggleList) {
    for (const auto& object : option->m_toggleList->m_showObjectList) m_objects.push_back(object.rowId());
  }
  // The icon is looked up just for options without objects, so the two are not shown on top of
  // each other.
  const Guid icon = m_objects.empty() ? iconOf(*option, uiIndex) : Guid();
  if (icon.empty()) return;
  SceneObject& picture = object().createChild("icon");
  needRect(picture).fillParent();
  // The picture takes no touches itself, as it covers the whole tile.
  picture.add<Image>().m_touchable = false;
  m_icon = &picture.add<AssetImage>();
  m_icon->Show(icon);
}

void MapObjectImage::onEnabled() {
  if (!m_instead) return;
  auto* town = Injection::Get<MapPicture>();
  const auto isThere = [&](const std::string& object) { return town->areaOf(object).width > 0; };
  // Shown without a town, or while none of the objects has an area with a width; one that has is
  // enough to hide it. This is decided on enabling, not in each frame.
  m_instead->setActive(!town || !std::ranges::any_of(m_objects, isThere));
}

void MapObjectImage::draw(Painter& painter, Vector2 size) {
  auto* town = Injection::Get<MapPicture>();
  if (!town) return;
  // Placement and alpha are kept from before the loop and put back after each object, so that
  // whatever drawing one does to them doesn't shift or fade the next.
  const Affine place = painter.placement();
  const float alpha = painter.alpha();
  for (const std::string& object : m_objects) {
    town->drawObject(object, painter, size);
    painter.setPlacement(place, alpha);
  }
}

void MapUpgradeOptionDisplay::Configure(MapUpgradeDisplay& display,
                                        const MapUpgradeOption& option,
                                        int32_t uiIndex) {
  m_display = &display;
  m_upgradeOption = &option;
  m_uiIndex = uiIndex;
  // A small upgrade's option that requires no item gets -1, which makes iconOf try the default for
  // small upgrades before the first large one.
  const bool isOnlyFreeOne = display.upgrade()->IsSmall() && !option.m_requiredItem.hasReference();
  if (m_baseIcon) m_baseIcon->showOption(&option, isOnlyFreeOne ? -1 : uiIndex);
}

void MapUpgradeOptionDisplay::SetSelected(bool selected) { setActive(m_activeIcon, selected); }

void MapUpgradeOptionDisplay::OnClick() {
  if (m_display) m_display->SelectByUIIndex(m_uiIndex);
}

void MapUpgradeDisplay::Configure(const MapUpgradeDefinition& upgrade,
                                  MapUpgradeSelectionRunner& runner,
                                  Ref<LoadQueue> loadQueue) {
  m_upgrade = &upgrade;
  m_runner = &runner;
  m_loadQueue = std::move(loadQueue);
  // Tiles of an earlier upgrade are destroyed before the list is cleared, since the list is what
  // leads to them.
  for (const auto& option : m_optionList) {
    if (option) option->object().destroy();
  }
  m_optionList.clear();
  const std::vector<MapUpgradeOption*> variants = GetAvailableVariants(upgrade);
  const bool isSmall = upgrade.IsSmall() && m_optionTemplate_smallUpgrade;
  const auto& look = isSmall ? m_optionTemplate_smallUpgrade : m_optionTemplate;
  for (const MapUpgradeOption* variant : variants) {
    MapUpgradeOptionDisplay* const option =
        look.instantiate(m_optionContainer ? *m_optionContainer : object());
    if (!option) return;
    // The size of the list before the tile is added is the tile's index, so the first gets 0 and
    // m_uiIndex always matches its place in m_optionList.
    option->Configure(*this, *variant, int32_t(m_optionList.size()));
    option->SetSelected(false);
    m_optionList.emplace_back(option);
  }
  // With a choice, it comes with the first tap.
  setActive(m_button, variants.size() < 2);
}

void MapUpgradeDisplay::SelectByUIIndex(int32_t index) {
  m_selectedUIIndex = index;
  setActive(m_button, true);
  for (size_t i = 0; i < m_optionList.size(); ++i) {
    // Going through all tiles also takes the mark off the one chosen before.
    if (m_optionList[i]) m_optionList[i]->SetSelected(int32_t(i) == index);
  }
  // The runner counts in the upgrade's own list, so the index is translated before it is passed
  // on.
  if (m_runner) m_runner->SetOptionVisible(optionIndexOf(index), isShown());
}

int32_t MapUpgradeDisplay::optionIndexOf(int32_t uiIndex) const {
  const auto count = m_upgrade ? int32_t(m_upgrade->m_options.size()) : 0;
  // A negative index, as before the first selection, gives 0, and one past the upgrade's list
  // gives its last place. With options A, B and C of which A and C are available, 0 gives 0, 1
  // finds C and gives 2, and 5 is held at 2.
  if (uiIndex < 0 || count == 0) return 0;
  if (uiIndex >= count) return count - 1;
  // Reached by an index that fits the upgrade's list but has no tile, such as 2 in a row of two
  // tiles for three options.
  if (uiIndex >= int32_t(m_optionList.size()) || !m_optionList[size_t(uiIndex)]) {
    Log::Error("MapUpgradeDisplay: The currently selected index for " + m_upgrade->id() + " (" +
               std::to_string(uiIndex) +
               ") is out of bounds (Length = " + std::to_string(m_optionList.size()) + ")");
    return 0;
  }
  const auto& options = m_upgrade->m_options;
  // The option is found by its address, so the tile must refer to the very object in the upgrade's
  // list, not to an equal one.
  const auto found = std::ranges::find(
      options, m_optionList[size_t(uiIndex)]->GetUpgradeOption(), &Ref<MapUpgradeOption>::get);
  return found == options.end() ? 0 : int32_t(found - options.begin());
}

int32_t MapUpgradeDisplay::selectedUpgradeOptionIndex() const { return optionIndexOf(m_selectedUIIndex); }

void MapUpgradeDisplay::SelectByUpgradeOptionIndex(int32_t option) {
  int32_t index = 0;
  // The reverse of optionIndexOf, done by asking it about each tile: with A and C available,
  // option 2 leads to tile 1. An option without a tile falls back to tile 0.
  for (size_t i = 0; i < m_optionList.size(); ++i) {
    if (optionIndexOf(int32_t(i)) == option) index = int32_t(i);
  }
  SelectByUIIndex(index);
}

void MapUpgradeDisplay::OnClickConfirm() {
  // A tap while the popup isn't shown is ignored, so the runner gets no confirmation from a hidden
  // display.
  if (m_runner && isShown()) m_runner->OnConfirmSelection(selectedUpgradeOptionIndex());
}

}  // namespace mirrowen
