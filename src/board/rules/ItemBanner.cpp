#include "board/rules/ItemBanner.h"

#include "board/view/AbstractEntitySceneObject.h"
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

void ShowItemRequiredBanner(const GameEntity& item, const GameEntityDefinition& required) {
  auto* banners = Injection::Get<ScreenBannerController>();
  SceneObject* object = ObjectOf(item);
  if (banners && object) banners->ShowItemRequiredBanner(*object, required);
}

}  // namespace mirrowen
