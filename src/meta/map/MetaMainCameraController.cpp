/*
 * Creates the town's canvas and hands its camera and picture to each meta game that starts. Open
 * makes the controller once and registers it; JoinMeta then resets the view and maps the parts for
 * injection. Code that asks for MapCamera or MapPicture through Need therefore depends on JoinMeta
 * having run.
 */
#include "meta/map/MetaMainCameraController.h"

#include <stdexcept>

#include "content/CMSService.h"
#include "content/data/map/MapObjectDefinitions.h"
#include "content/data/settings/MetaModuleSettings.h"
#include "content/data/settings/SettingsDatabase.h"
#include "engine/ComponentType.h"
#include "engine/Hash.h"
#include "engine/SceneObject.h"
#include "engine/World.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Template.h"
#include "foundation/Injection.h"
#include "meta/map/CameraViewVolume.h"
#include "meta/map/MapCamera.h"
#include "meta/map/MapPicture.h"

namespace mirrowen {

COMPONENT_TYPE(MetaMainCameraController, Component, (m_camera, m_picture))

MetaMainCameraController& MetaMainCameraController::Open() {
  if (auto* open = Injection::Get<MetaMainCameraController>()) return *open;
  const Guid named = assetGuid(CMS::settings()->m_metaModule->m_metaControllerScene);
  const Ref<Object> source =
      Injection::Need<Assets>().loadNow(named.empty() ? guidOfPath("templates/map/Map") : named);
  // A failed load, an asset that isn't a template and a template without this component all leave
  // opened null and end in the same exception. Nothing is registered in that case.
  const auto* scene = dynamic_cast<const Template*>(source.get());
  SceneObject& root = Injection::Need<World>().root();
  auto* opened = scene ? scene->instantiate(root).find<MetaMainCameraController>() : nullptr;
  if (!opened) throw std::runtime_error("The scene of the town is missing or damaged");
  Injection::Map<MetaMainCameraController>(Ref(opened));
  return *opened;
}

void MetaMainCameraController::JoinMeta() {
  if (!m_camera || !m_picture) return;
  // The picture outlives a meta game, so what it holds from the last one has to go before the new
  // town is put together.
  m_picture->forgetObjects();
  m_camera->ResetZoomToDefaults();
  // In the middle of the town, until somebody knows better.
  const MetaModuleSettings& settings = *CMS::settings()->m_metaModule;
  const auto* center = dynamic_cast<const MapSceneObjectDefinition*>(settings.m_cafeCenter.value());
  // Without a centre that is a scene object, the camera starts at the zero position.
  m_camera->WarpToLookAtAndDistance(center ? center->m_cachedPosition : Vector3(),
                                    settings.GetCameraDistance(settings.m_defaultCameraZoomFactor));
  // One object is mapped under two types: users of IMapView and of MapCamera share the same
  // camera.
  Injection::Map<MapCamera>(Ref(m_camera.get()));
  Injection::Map<IMapView>(Ref(m_camera.get()));
  Injection::Map<MapPicture>(Ref(m_picture.get()));
  Injection::Map<CameraViewVolume>(make<CameraViewVolume>(*m_camera));
}

void MetaMainCameraController::SetMapActive(bool active) {
  // Switches the children and not the object itself, so the controller stays active and can turn
  // them on again.
  for (const Ref<SceneObject>& child : object().children()) child->setActive(active);
}

}  // namespace mirrowen
