/*
 * Creates the container with WorldBubblesController in it and queues the prefabs of all bubble
 * definitions for loading. Initialise() has to run first, as it makes and maps the controller that
 * the other steps use: SecondaryConstruct() shows it, Exit() closes it and Dispose() destroys its
 * object.
 */
#include "meta/bubbles/MetaBubblesTask.h"

#include "content/CMSService.h"
#include "content/data/settings/BubbleSettings.h"
#include "content/data/settings/SettingsDatabase.h"
#include "engine/canvas/RectTransform.h"
#include "foundation/Injection.h"
#include "meta/bubbles/WorldBubblesController.h"
#include "meta/hud/PopupHudHider.h"
#include "ui/framework/OstrelUIController.h"

namespace mirrowen {

void MetaBubblesTask::Initialise() {
  auto& screen = Injection::Need<OstrelUIController>();
  SceneObject& container = screen.object().createChild("[Bubble Container]");
  auto& rect = needRect(container);
  // Anchors in opposite corners and no size difference make the container as large as its parent,
  // also when that is resized.
  rect.m_anchorMin = {0, 0};
  rect.m_anchorMax = {1, 1};
  rect.m_sizeDelta = {0, 0};
  m_controller = &container.add<WorldBubblesController>();
  screen.AddElement(DefaultLayers::DefaultHUD, *m_controller);
  m_uiHider = make<PopupHudHider>(*m_controller);
  Injection::Map<WorldBubblesController>(Ref(m_controller.get()));

  m_bubblesLoadQueue = make<LoadQueue>();
  m_bubblesLoadQueue->concurrentItems = 10;
  // One prefab that can't be loaded doesn't keep the other bubbles from the player.
  m_bubblesLoadQueue->ignoreFailedItems = true;
  for (const auto& definition : *CMS::settings()->m_bubbleDefinitions)
    m_bubblesLoadQueue->AddAsset(assetGuid(definition.m_prefab));
  m_moduleQueue->Add(m_bubblesLoadQueue);
}

void MetaBubblesTask::SecondaryConstruct() {
  if (m_controller) m_controller->Show();
}
void MetaBubblesTask::Exit() {
  // The hider works on the controller, so it is released before that is closed.
  m_uiHider.reset();
  if (m_controller) m_controller->Close();
}
void MetaBubblesTask::Dispose() {
  if (m_controller) m_controller->object().destroy();
  m_bubblesLoadQueue.reset();
}

}  // namespace mirrowen
