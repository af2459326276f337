/*
 * Points the screen's banners at an item, either at its view or at the tile of its cell. When the
 * banner controller, the view or the tile is missing, no banner is shown.
 */
#include "board/rules/ItemBanner.h"

#include "board/grid/GameGrid.h"
#include "board/grid/IGridHandler.h"
#include "board/view/AbstractEntitySceneObject.h"
#include "board/view/GridDecorators.h"
#include "foundation/Injection.h"

namespace mirrowen {

SceneObject* ObjectOf(const GameEntity& item) {
  const AbstractEntitySceneObject* view = EntityViewUtility::GetSceneObject(item);
  return view ? &view->object() : nullptr;
}

void ShowBanner(const GameEntity& item, void (ScreenBannerController::*banner)(SceneObject& target)) {
  auto* banners = Injection::Get<ScreenBannerController>();
  SceneObject* object = ObjectOf(item);
  if (banners && object) (banners->*banner)(*object);
}

// Goes by the node of the item and not by its view, which may be elsewhere on the screen. The
// highlight decorator supplies the tile as something to point at.
void ShowBannerAtCell(const GameEntity& item, void (ScreenBannerController::*banner)(SceneObject& target)) {
  auto* banners = Injection::Get<ScreenBannerController>();
  const GridDecorators* decorators = Injection::Need<IGridHandler>().gridDecorators();
  const GameGridNode* node = NodeOf(item);
  if (!banners || !node || !decorators || !decorators->m_gridHighlightDecorator) return;
  SceneObject* tile = decorators->m_gridHighlightDecorator->GetGridTileAtGridPosition(node->position);
  if (tile) (banners->*banner)(*tile);
}

// Needs its own function, as this banner takes the required definition too and doesn't fit the
// member pointer of ShowBanner.
void ShowItemRequiredBanner(const GameEntity& item, const GameEntityDefinition& required) {
  auto* banners = Injection::Get<ScreenBannerController>();
  SceneObject* object = ObjectOf(item);
  if (banners && object) banners->ShowItemRequiredBanner(*object, required);
}

}  // namespace mirrowen
