#pragma once

#include "content/framework/VeskTableItem.h"
#include "engine/Component.h"
#include "foundation/Engine.h"

namespace mirrowen {

// What tutorials look for on a screen whose layout they don't know.

class ButtonIdentifier : public Component {
 public:
  // The first one here or below, or null.
  Button* GetButton() const;
};

// The button of a popup that matters most.
class PrimaryButtonIdentifier final : public ButtonIdentifier {
 public:
  static const ComponentType Type;
};

class LeaderboardContainer final : public Component {
 public:
  static const ComponentType Type;
};

class LeaderboardCurrentPlayerEntry final : public Component {
 public:
  static const ComponentType Type;

  CanvasGroup* canvasGroup() const;
};

// What a component is, beside its own class, when it shows one row of the content.
class IVeskIdentifiedSceneObject {
 public:
  virtual const VeskTableItem* VeskIdentifiedItem() const = 0;

 protected:
  ~IVeskIdentifiedSceneObject() = default;
};

struct VeskIdentifiedSceneObject {
  // The object on the screen that shows the row, or null.
  static SceneObject* Find(const VeskTableItem& item);
};

}  // namespace mirrowen
