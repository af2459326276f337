/*
 * Loads the templates of five HUD parts, builds them on the screen and takes them through showing,
 * hiding and destruction. Initialise queues the loads, and Construct expects them to be finished,
 * since it reads the assets. SecondaryConstruct shows what was built, Exit hides it and Dispose
 * destroys it. The steps share m_elements, which holds the elements weakly, so each loop checks
 * whether an element still exists.
 */
#include "meta/hud/MetaHudTask.h"

#include "content/CMSService.h"
#include "content/data/settings/MetaModuleSettings.h"
#include "content/data/settings/SettingsDatabase.h"
#include "engine/TypeName.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "meta/hud/FeedbackCells.h"
#include "meta/hud/MetaHudController.h"
#include "meta/hud/MetaHudTopBarController.h"
#include "meta/hud/ScreenBannerController.h"
#include "meta/rewards/MergerUIRewardController.h"
#include "save/player/PlayerModel.h"
#include "ui/framework/OstrelUIController.h"

namespace mirrowen {

Ref<LoadAddressableQueueItem> MetaHudTask::load(const Guid& source) const {
  auto item = make<LoadAddressableQueueItem>(source);
  // The queue and the caller share the item; build later reads the loaded asset from it.
  m_loadQueue->Add(item);
  return item;
}

void MetaHudTask::Initialise() {
  const MetaModuleSettings& settings = *CMS::settings()->m_metaModule;
  m_hud = load(assetGuid(settings.m_hudController));
  m_topBar = load(assetGuid(settings.m_hudTopBarController));
  m_rewards = load(assetGuid(settings.m_hudRewardController));
  m_notes = load(assetGuid(settings.m_inGameNotificationController));
  m_banners = load(assetGuid(settings.m_hudScreenBannerController));
}

template <class T>
T* MetaHudTask::build(const Ref<LoadAddressableQueueItem>& source,
                      const char* name,
                      const UILayerDefinition& layer) {
  auto& screen = Injection::Need<OstrelUIController>();
  const auto* look = source->Asset<Template>();
  SceneObject* object = look ? &look->instantiate(screen.object()) : nullptr;
  T* element = object ? object->find<T>() : nullptr;
  // Reached both when the asset is missing and when the template lacks a T. The message is the
  // same for both, and the other parts are still built.
  if (!element) {
    Log::Error(std::string("The template of CMS.settings.metaModule.") + name + " has no " +
               typeName(typeid(T)));
    // An instance without its component would be in no list, and Dispose would never find it.
    if (object) object->destroy();
    return nullptr;
  }
  // Mapped before it is added to the layer, so that code run by the adding can already have it
  // injected.
  Injection::Map<T>(Ref(element));
  screen.AddElement(layer, *element);
  m_elements.emplace_back(element);
  return element;
}

void MetaHudTask::Construct() {
  build<MetaHudController>(m_hud, "hudController", DefaultLayers::DefaultHUD);
  build<MetaHudTopBarController>(m_topBar, "hudTopBarController", OstrelUIController::Layers::MetaTopBar);
  build<ScreenBannerController>(
      m_banners, "hudScreenBannerController", OstrelUIController::Layers::ScreenBanners);
  // The rewards are mapped a second time under their interface, for those who know only
  // IRewardPresenter. If building fails, neither mapping exists.
  if (auto* rewards = build<MergerUIRewardController>(
          m_rewards, "hudRewardController", OstrelUIController::Layers::MetaRewards)) {
    Injection::Map<IRewardPresenter>(Ref(rewards));
  }
  build<AbstractFeedbackCellController>(
      m_notes, "inGameNotificationController", OstrelUIController::Layers::InGameNotifications);
}

void MetaHudTask::SecondaryConstruct() {
  // Walks a copy, so the loop survives if showing an element changes m_elements.
  for (const auto& element : std::vector(m_elements)) {
    if (element) element->Show();
  }
  Injection::Need<PlayerModel>().behaviour.SetMetaSeen();
}

void MetaHudTask::Exit() {
  for (const auto& element : std::vector(m_elements)) {
    if (element) element->Hide();
  }
}

void MetaHudTask::Dispose() {
  // The list is emptied before anything is destroyed, so a second call finds nothing to do.
  for (const auto& element : std::exchange(m_elements, {})) {
    if (element) element->object().destroy();
  }
}

}  // namespace mirrowen
