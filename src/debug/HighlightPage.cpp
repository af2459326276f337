#include "debug/DebugOptions.h"
#include "engine/canvas/Canvas.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "ui/framework/OstrelUIController.h"
#include "ui/highlight/MoravelUIHighlightController.h"

namespace mirrowen {

// An object of the screen, by its name.
static SceneObject* findObject(const std::string& name) {
  const auto& screen = Injection::Need<OstrelUIController>();
  SceneObject* const found = OstrelUIController::FindChildWithNameRecursive(screen.object(), name);
  if (!found) Log::Error("There is no " + name + " on the screen");
  return found;
}

// For pictures that show where something is: the screen is dark but for it.
void highlightPage(DebugPage& page) {
  const auto* screen = Injection::Get<OstrelUIController>();
  if (!screen) return;
  page.text("Highlight", "", [](const std::string& name) {
    if (SceneObject* object = findObject(name)) MoravelUIHighlightController::Current()->TrackObject(*object);
  });
  page.action("FlashHighlight", [] {
    auto* highlight =
        dynamic_cast<BaseHighlightLayout*>(&MoravelUIHighlightController::Current()->highlightInstance());
    if (highlight) highlight->Flash();
  });
  page.text("PointAtAlso", "", [screen](const std::string& name) {
    if (SceneObject* object = findObject(name)) screen->greyOutController()->UnGreyOutUIObject(*object);
  });
  page.action("PointAtNothing", [screen] {
    MoravelUIHighlightController::Current()->highlightInstance().Hide();
    screen->greyOutController()->greyOutInstance().Hide();
  });
}

}  // namespace mirrowen
