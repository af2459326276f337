#pragma once

#include "foundation/Engine.h"
#include "ui/effects/ScrollUtilities.h"

namespace mirrowen {

class EntrypointPlaceholder;
class VeskTableItem;

// What a row of content stands for in the running game: a feature for its button over the town, the family of
// an event for the event that runs, an order for the customer who waits for it.
class TutorialObjectReferenceUtil final : public Object, public IVeskObjectReferenceUtil {
 public:
  // Null while there is nothing of the kind.
  static const Object* FindContextObject(const VeskTableItem* row);
  // Where that stands on the screen, or null.
  static SceneObject* FindElement(const VeskTableItem& row);
  // The button in town that opens it, or null.
  static EntrypointPlaceholder* FindEntryPoint(const VeskTableItem* row);

  SceneObject* FindContextTarget(const VeskTableItem& row) override { return FindElement(row); }
};

}  // namespace mirrowen
