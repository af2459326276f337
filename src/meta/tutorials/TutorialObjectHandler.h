#pragma once

#include <optional>
#include <vector>

#include "content/framework/VeskAssetReferenceWrapper.h"
#include "engine/Math.h"
#include "foundation/Engine.h"

namespace mirrowen {

class GameEntity;
class TutorialObject;
class TutorialState;
enum class TutorialFreePurchaseId : int32_t;

// Something in the running game that a step of a tutorial points at.
class ITutorialObjectHandler : public Object {
 public:
  // Otherwise the tutorial goes on without it.
  virtual bool isThere() const { return true; }
  // What stands for it on the screen; null once that is gone, and for places on the board.
  virtual SceneObject* GetSceneObject() const { return nullptr; }
  // The first button of what stands on the screen, unless there is a better one.
  virtual Button* GetButton() const;
  // That of the object at the path below it.
  Button* GetButton(const std::string& path) const;
  virtual bool isShown() const;
  virtual void SetShown(bool shown);
  // Null for what isn't an item of the board.
  virtual GameEntity* GetGameEntity() const { return nullptr; }
  // Empty for what isn't on the board.
  virtual std::vector<Vector2Int> GetTiles() const { return {}; }
  // Where the map's camera looks to show it; none for what doesn't stand in town.
  virtual std::optional<Vector3> GetCameraPosition() const { return {}; }
  // What it was made of, when the tutorial has made it itself.
  virtual Ref<VeskAssetReferenceWrapper> GetTemplate() const { return nullptr; }
  // What costs nothing while it is there; none for most.
  virtual TutorialFreePurchaseId freePurchase() const { return {}; }

  // In pixels.
  Rect GetScreenArea() const;
};

// In pixels, the cells with all between them.
Rect ScreenAreaOfTiles(const std::vector<Vector2Int>& tiles);

// Null, with a line in the log, when it isn't there.
Ref<ITutorialObjectHandler> MakeTutorialObject(TutorialState& tutorial, const TutorialObject& definition);
bool IsTutorialObjectPlayed(const VeskItem& object);

}  // namespace mirrowen
