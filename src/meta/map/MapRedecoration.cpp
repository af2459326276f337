/*
 * Lets the player choose anew among the variants of a map upgrade. A long press on one shows an
 * indicator that fills up; when it is full, start() hides behind a runner that does the choosing,
 * and m_runner being set is what marks the state as active. A confirmed option is recorded and
 * reported, a tap on another upgrade moves the same runner on, and the back key gives up.
 * Confirming and giving up both end in stop(), which undoes what start() has set up.
 */
#include "meta/map/MapRedecoration.h"

#include <algorithm>

#include "content/data/map/MapObjectDefinitions.h"
#include "content/data/map/MapUpgradeDefinitions.h"
#include "engine/ComponentType.h"
#include "engine/Hash.h"
#include "engine/World.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Template.h"
#include "engine/canvas/ProgressBar.h"
#include "engine/canvas/RectTransform.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Injection.h"
#include "foundation/MetaBus.h"
#include "meta/hud/HudVisibilityInterceptor.h"
#include "meta/map/MapCamera.h"
#include "meta/map/MapPicture.h"
#include "meta/map/MapUpgradeSelectionRunner.h"
#include "meta/map/MapUpgradeToggles.h"
#include "meta/story/ItemShopManager.h"
#include "meta/story/MapUpgradeManager.h"
#include "save/player/PlayerModel.h"
#include "services/PlayerTraitKeys.h"

namespace mirrowen {

COMPONENT_TYPE(MapRedecorationHoldIndicator, Component, (m_fill, m_holdTime))

void MapRedecorationHoldIndicator::StartTimer(Vector2 place) {
  // An indicator that is already running can be started again, and then counts from nothing at the
  // new place.
  m_timer = 0;
  RectTransform& rect = needRect(object());
  if (const RectTransform* room = rect.parent()) {
    rect.m_anchorMin = rect.m_anchorMax = {0.5f, 0.5f};
    rect.m_anchoredPosition = needRect(room->object()).toLocal(place);
  }
  object().setActive(true);
}

void MapRedecorationHoldIndicator::Abort() { object().destroy(); }

void MapRedecorationHoldIndicator::update() {
  // The timer is a share of the hold time, from 0 to 1: with a hold time of 0.5, a frame of 0.1
  // adds 0.2. The lower bound keeps a hold time of 0 from dividing by zero.
  m_timer += float(world().time.delta) / std::max(m_holdTime, 0.01f);
  if (m_fill) m_fill->m_value = std::min(m_timer, 1.f);
  if (m_timer < 1) return;
  completed.raise();
  object().destroy();
}

MapUpgradeRedecorationState::MapUpgradeRedecorationState()
    : m_interceptor(make<HudVisibilityInterceptor>("MapRedecoration")) {}
MapUpgradeRedecorationState::~MapUpgradeRedecorationState() = default;

void MapUpgradeRedecorationState::Register() {
  auto& camera = Injection::Need<MapCamera>();
  camera.longPressed.add(*this, [this](Vector2 screen) { onHold(screen); });
  // Letting go early destroys the indicator before it is full, so completed isn't raised and
  // nothing starts.
  camera.released.add(*this, [this] {
    if (m_indicator) m_indicator->Abort();
  });
  camera.tapped.add(*this, [this](Vector2 screen) { onTap(screen); });
}

void MapUpgradeRedecorationState::Unregister() {
  stopListening();
  if (m_indicator) m_indicator->object().destroy();
  if (m_runner) InvokeHook();  // as by the back key
}

IBackButtonHook::Action MapUpgradeRedecorationState::DesiredAction() const {
  return m_runner && m_runner->isChoosing() ? Action::Use : Action::None;
}

// Needs a runner: Unregister() checks for one first, and DesiredAction() asks for the key only
// while one is choosing.
void MapUpgradeRedecorationState::InvokeHook() {
  m_runner->SetOptionVisible(m_runner->GetInitialIndex(), false);
  stop();
}

// Where several upgrades have an object at this point, the first in the manager's list wins,
// whatever the order of the objects. Null if none has.
MapUpgradeDefinition* MapUpgradeRedecorationState::upgradeAt(Vector2 screen) const {
  auto& camera = Injection::Need<MapCamera>();
  auto& picture = Injection::Need<MapPicture>();
  const auto& manager = Injection::Need<MapUpgradeManager>();
  const std::vector<std::string> objects = picture.objectsAt(camera.ToMap(screen));
  for (MapUpgradeDefinition* upgrade : manager.GenerateActiveUpgradeList()) {
    for (const auto& object : upgrade->m_colliderList) {
      if (contains(objects, object.rowId())) return upgrade;
    }
  }
  return nullptr;
}

void MapUpgradeRedecorationState::onHold(Vector2 screen) {
  MapUpgradeDefinition* const upgrade = upgradeAt(screen);
  // Asked twice, when the hold begins and when the indicator is full, since a runner or an
  // executor may have come up in between.
  const auto isBusy = [this] {
    const auto* const executor = Injection::Get<MetaUpdateExecutor>();
    return m_runner || (executor && executor->hasExecutors());
  };
  // With fewer than two variants there is nothing to choose between.
  if (isBusy() || !upgrade || GetAvailableVariants(*upgrade).size() < 2) return;
  if (!m_indicator) {
    const Ref<Object> source = Injection::Need<Assets>().loadNow(guidOfPath("templates/map/HoldIndicator"));
    const auto* const look = dynamic_cast<const Template*>(source.get());
    if (!look) return;
    // Above the town, which lies beside its camera.
    SceneObject& canvas = *Injection::Need<MapCamera>().object().parent();
    m_indicator = look->instantiate(canvas).find<MapRedecorationHoldIndicator>();
  }
  if (!m_indicator) return;
  // An indicator left from an earlier hold still has that hold's listener, which would start the
  // former upgrade as well.
  m_indicator->completed.clear();
  // The upgrade is held weakly, so one that is gone by the time the indicator is full starts
  // nothing.
  m_indicator->completed.add(*this, [this, isBusy, pending = Weak<MapUpgradeDefinition>(upgrade)] {
    if (pending && !isBusy()) start(*pending);
  });
  m_indicator->StartTimer(screen);
}

void MapUpgradeRedecorationState::start(MapUpgradeDefinition& upgrade) {
  m_interceptor->Enable();
  if (auto* back = MoravelBackButtonController::Current()) back->RegisterHook(*this);
  const auto& camera = Injection::Need<MapCamera>();
  // Remembered before the runner is set up, so that stop() can bring the camera back to where the
  // player had it.
  m_cameraStart = camera.lookAt();
  m_cameraDistance = camera.distance();
  m_runner = make<MapUpgradeSelectionRunner>();
  m_runner->Configure(upgrade, SelectionMode::MultipleOptions, true, -1);
  m_runner->SetupUILoad();
  m_runner->SetupSceneLoadAll();
  m_runner->m_onSelectionConfirmed.add(
      *this, [this](MapUpgradeDefinition& chosen, int32_t option) { onConfirmed(chosen, option); });
  m_runner->Start(Injection::Need<MapUpgradeManager>().CachePreviousSelectionForUpgrade(upgrade), -1);
  onRedecorationStateChanged.raise();
  Injection::Need<PlayerModel>().segmentation.traits.IncrementInt(PlayerTraitKeys::ChangeDecorationCount);
}

// Who taps another place has decided about this one. While that is still being loaded, taps don't count.
void MapUpgradeRedecorationState::onTap(Vector2 screen) {
  if (!m_runner || m_runner->IsCompleted() || !m_runner->isChoosing()) return;
  MapUpgradeDefinition* const upgrade = upgradeAt(screen);
  if (!upgrade || upgrade == m_runner->upgrade() || GetAvailableVariants(*upgrade).size() < 2) return;
  const int32_t option = m_runner->GetSelectedOptionIndex();
  // A negative option means that none is selected, and then nothing is recorded for the upgrade
  // that is left.
  if (option >= 0) Injection::Need<MapUpgradeManager>().RecordMapUpgradeResult(*m_runner->upgrade(), option);
  // The runner stays and start() isn't run again, so the camera returns in the end to where it was
  // before the first upgrade.
  m_runner->ChangeUpgrade(*upgrade);
}

void MapUpgradeRedecorationState::onConfirmed(MapUpgradeDefinition& upgrade, int32_t option) {
  Injection::Need<MapUpgradeManager>().RecordMapUpgradeResult(upgrade, option);
  // Has to be found out before stop(), which empties m_runner. With an initial index of 1, option
  // 1 is "kept" and option 2 is "changed".
  const bool isKept = m_runner && option == m_runner->GetInitialIndex();
  tellMeta(
      UpgradeChoiceMadeEvent{{}, upgrade.id(), std::to_string(option), true, isKept ? "kept" : "changed"});
  stop();
}

void MapUpgradeRedecorationState::stop() {
  // Emptied first, so that whoever hears of the change below already finds no choice going on. The
  // local reference holds the runner until the end, which matters when its own signal has led here
  // through onConfirmed().
  const Ref<MapUpgradeSelectionRunner> runner = std::exchange(m_runner, nullptr);
  m_interceptor->Disable();
  if (auto* back = MoravelBackButtonController::Current()) back->UnregisterHook(*this);
  constexpr float speed = 10;
  Injection::Need<MapCamera>().MoveToLookAtAndDistance(m_cameraStart, m_cameraDistance, speed, false);
  if (runner) runner->Cleanup();
  onRedecorationStateChanged.raise();
}

}  // namespace mirrowen
