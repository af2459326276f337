/*
 * Carries out the commands of a cutscene, with one runner class for each kind of work. create
 * picks the class from listRunners and gives it the cutscene, the step's time, the command and its
 * config. A runner overrides just the hooks it needs: assets are queued in AddToLoadQueue,
 * StartCommand begins, UpdateCommand counts on, IsComplete tells whether the step may end, and
 * FinalizeCommand tidies up. Abort, Skip and Restore often go straight to the result. Runners work
 * together through the cutscene, above all its camera, activeCharacters, upgradeRunner and task.
 */
#include "meta/cutscenes/CutsceneCommandRunner.h"

#include <algorithm>
#include <functional>

#include "content/CMSService.h"
#include "content/data/cutscenes/ChatContent.h"
#include "content/data/cutscenes/CutsceneStageCommands.h"
#include "content/data/cutscenes/CutsceneWorldCommands.h"
#include "content/data/map/MapObjectDefinitions.h"
#include "content/data/map/MapUpgradeDefinitions.h"
#include "content/data/map/ShopItemDefinition.h"
#include "content/data/settings/CutsceneSettings.h"
#include "content/data/settings/MetaModuleSettings.h"
#include "content/data/settings/SettingsDatabase.h"
#include "content/data/shared/ContentDatabase.h"
#include "content/data/story/StoryProgression.h"
#include "content/framework/KindsOf.h"
#include "engine/Hash.h"
#include "engine/audio/Audio.h"
#include "engine/audio/SoundFile.h"
#include "engine/timeline/PlayableDirector.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Injection.h"
#include "foundation/LoadQueue.h"
#include "foundation/Log.h"
#include "foundation/MetaBus.h"
#include "foundation/MoravelStringUtil.h"
#include "meta/characters/MapCharacterController.h"
#include "meta/characters/MapCharacterIndexes.h"
#include "meta/characters/MapCustomerManager.h"
#include "meta/chat/ChatDisplay.h"
#include "meta/chat/ChatState.h"
#include "meta/cutscenes/CutsceneCamera.h"
#include "meta/cutscenes/CutsceneObjects.h"
#include "meta/cutscenes/CutsceneRunner.h"
#include "meta/cutscenes/CutsceneScreens.h"
#include "meta/cutscenes/CutsceneVideo.h"
#include "meta/map/CMSObjectMapper.h"
#include "meta/map/MapManager.h"
#include "meta/map/MapPicture.h"
#include "meta/map/MapUpgradeSelectionRunner.h"
#include "meta/map/MapUpgradeToggles.h"
#include "meta/story/ItemShopManager.h"
#include "meta/story/MapUpgradeManager.h"
#include "meta/story/ProgressionTaskState.h"
#include "meta/story/StoryProgressionNodes.h"
#include "services/AnalyticsEvents.h"
#include "ui/framework/OstrelUIController.h"
#include "ui/sound/HapticsController.h"
#include "ui/sound/SoundPlayer.h"

namespace mirrowen {

namespace {

using Framing = CutsceneCamera::Framing;

MapManager& map() { return Injection::Need<MapManager>(); }
MapUpgradeManager& upgrades() { return Injection::Need<MapUpgradeManager>(); }

MapCharacter& characterOf(CharacterDefinition& definition) {
  return map().GetMapCharacterForCutscene(definition);
}

// The scene that an object stands in is there while the cutscene plays.
void needScene(LoadQueue& queue, const MapObjectDefinition* object) {
  // Objects without a scene, empty scenes and those that the index doesn't know are passed over. A
  // scene that is available already isn't queued again, but it is reserved all the same.
  const auto* const marker = dynamic_cast<const MapSceneObjectDefinition*>(object);
  MapSceneDefinition* const row = marker ? marker->m_scene.value() : nullptr;
  MapScene* const scene = row && !row->m_isEmpty ? map().sceneIndex().GetObject(*row) : nullptr;
  if (!scene) return;
  if (!scene->isAvailable()) queue.Add(Ref(&scene->loadItem()));
  scene->SetReserved(0);
}

// Upgrade and AreaUnlock ask this in IsComplete, so that their step lasts until the map has
// finished building.
bool isBuilding() { return Injection::Need<MapPicture>().isBuilding(); }

// Serves both fade commands and tells them apart by the command's type. A fade out whose config
// has m_dayStart set doesn't use the step's time: it covers the screen at once and jumps to the
// end of the step.
class Fade final : public CutsceneCommandRunner {
  void StartCommand() override {
    CutsceneFade* const fade = cutscene().fade();
    const auto* const config = configAs<CutsceneCommandConfigFadeOut>();
    if (!fade) return;
    if (dynamic_cast<const CutsceneTemplateCommandFadeIn*>(&commandAs<CutsceneTemplateCommand>())) {
      fade->FadeIn(stepTime());
    } else if (config && config->m_dayStart) {
      fade->SetAlpha(1);
      cutscene().JumpToStepEnd();
    } else {
      fade->FadeOut(stepTime());
    }
  }
};

// The middle of the box around the active characters, at the height of the highest. With
// characters at x 2, 4 and 12 it gives (2 + 12) / 2 = 7 and not their mean of 6, so a group on one
// side doesn't push a single one out of the picture.
Vector3 middleOfCharacters(CutsceneRunner& cutscene,
                           const CutsceneCommandConfigCameraPosition* config = nullptr) {
  Vector3 low{1e9f, 1e9f, 1e9f}, high{-1e9f, -1e9f, -1e9f};
  for (const auto& character : cutscene.activeCharacters) {
    const auto isIgnored = [&](const auto& ignored) { return ignored.value() == character->definition(); };
    if (config && std::ranges::any_of(config->m_ignoreCharacters, isIgnored)) continue;
    const Vector3 place = character->position();
    low = {std::min(low.x, place.x), std::min(low.y, place.y), std::min(low.z, place.z)};
    high = {std::max(high.x, place.x), std::max(high.y, place.y), std::max(high.z, place.z)};
  }
  // If nobody was counted, low.x is still 1e9 and high.x still -1e9, and the camera's present
  // place is returned instead.
  if (low.x <= high.x) return {(low.x + high.x) / 2, high.y, (low.z + high.z) / 2};
  const Vector3 now = cutscene.camera().lookAt();
  // A cutscene without active characters is no error; one whose config ignores all of them is.
  if (!cutscene.activeCharacters.empty()) {
    Log::Error(
        "CutsceneCommandRunner:: Ignore character list in Cutscene definition is equal to number of active "
        "characters. Camera may fail. To solve, reduce ignore character list. (" +
        std::to_string(now.x) + ", " + std::to_string(now.y) + ", " + std::to_string(now.z) + ")");
  }
  return now;
}

// Turns the command into a Shot for CutsceneCamera. Abort and Skip make the same move in no time,
// so that what follows starts from the right place; with toEnd the camera is left where it is.
class CameraMove final : public CutsceneCommandRunner {
  void AddToLoadQueue() override {
    if (const auto* config = configAs<CutsceneCommandConfigCameraPosition>())
      needScene(cutscene().loadQueue(), config->m_position.value());
  }
  void StartCommand() override { move(stepTime()); }
  void Abort() override { move(0); }
  void Skip(bool toEnd) override {
    if (!toEnd) move(0);
  }

  void move(float seconds) {
    const auto& command = commandAs<CutsceneTemplateCommandCameraMove>();
    const auto distance = CMS::settings()->m_cutsceneSettings->GetCameraDistance(int32_t(command.m_distance));
    // Without a distance in the settings for this value the camera doesn't move at all.
    if (!distance) return;
    // Indexed by the number of m_blend, so the order matters. The modulo below keeps larger
    // numbers in range: 7 becomes 1, which is InOutSine.
    static constexpr Ease eases[] = {
        Ease::OutSine, Ease::InOutSine, Ease::InSine, Ease::Linear, Ease::InCubic, Ease::OutCubic};
    const Vector3 place = target(command);
    // An upgrade is looked at from its own camera position, but its first collider object, if
    // there is one, becomes the subject of the shot. glide uses the subject instead of the place
    // in Talk framing.
    const MapUpgradeDefinition* const spot = command.m_target == CameraTarget::Upgrade ? upgrade() : nullptr;
    const auto* const object =
        spot && !spot->m_colliderList.empty()
            ? dynamic_cast<const MapSceneObjectDefinition*>(spot->m_colliderList.front().value())
            : nullptr;
    // A move that already ends in Talk framing spares a second one: ShowTalk then finds the
    // framing unchanged.
    cutscene().camera().MoveTo({place, object ? positionOf(*object) : place, *distance},
                               isBeforeTalk ? Framing::Talk : Framing::Place,
                               seconds,
                               eases[size_t(command.m_blend) % std::size(eases)]);
  }

  // An upgrade named in the config wins. Without one it is that of the runner which an Upgrade
  // command left in the cutscene, so a move may follow a choice without naming it again. Null if
  // there is neither.
  const MapUpgradeDefinition* upgrade() const {
    const auto* const config = configAs<CutsceneCommandConfigCameraPosition>();
    const MapUpgradeDefinition* const own = config ? config->m_upgrade.value() : nullptr;
    return own || !cutscene().upgradeRunner ? own : cutscene().upgradeRunner->upgrade();
  }

  // Whatever can't be found falls back to the present place, so such a move changes no more than
  // distance and framing.
  Vector3 target(const CutsceneTemplateCommandCameraMove& command) const {
    const auto* const config = configAs<CutsceneCommandConfigCameraPosition>();
    const Vector3 now = cutscene().camera().lookAt();
    switch (command.m_target) {
      case CameraTarget::Characters:
        return middleOfCharacters(cutscene(), config);
      case CameraTarget::MapObject: {
        const auto* const object =
            config ? dynamic_cast<const MapSceneObjectDefinition*>(config->m_position.value()) : nullptr;
        return object ? positionOf(*object) : now;
      }
      case CameraTarget::Upgrade:
        return upgrade() ? upgrade()->m_activeCameraPosition : now;
      case CameraTarget::Keep:
        break;
    }
    return now;
  }
};

// The length comes from the command and not from the step. Whichever way the command ends, the
// shake is stopped with it, and doesn't go on into the next step.
class CameraShake final : public CutsceneCommandRunner {
  void StartCommand() override {
    const auto& command = commandAs<CutsceneTemplateCommandCameraShake>();
    cutscene().camera().Shake(command.m_strength, command.m_time);
  }
  void FinalizeCommand() override { cutscene().camera().StopShaking(); }
  void Abort() override { cutscene().camera().StopShaking(); }
};

// Places characters and makes them the cutscene's activeCharacters. middleOfCharacters reads that
// list for camera moves and chats, so those that are to be framed have to be placed first.
class CharacterPosition final : public CutsceneCommandRunner {
  void AddToLoadQueue() override {
    forEach([this](const CutsceneCommandCharacterPosition& place, MapCharacter& character) {
      // Each character is reserved, whether its body still has to be loaded or not. The scene of
      // its marker is asked for as well, since the marker's position is needed in StartCommand.
      character.SetReserved(0);
      AbstractQueueItem* const body = character.loadItem();
      if (body && !body->isLoaded()) cutscene().loadQueue().Add(Ref(body));
      needScene(cutscene().loadQueue(), place.m_position.value());
    });
  }
  void StartCommand() override {
    const auto* const config = configAs<CutsceneCommandConfigPositionList>();
    if (!config || config->m_positionList.empty()) return;
    // Done only while nobody is active yet, so a later placement in the same cutscene doesn't
    // reset poses.
    if (cutscene().activeCharacters.empty()) map().characterIndex().SetAllCharactersToNeutral();
    // Everybody is hidden and the list begun anew, so whoever isn't in this config no longer takes
    // part. Nothing here calls Show: that is left to CharacterPose.
    map().characterIndex().HideAllCharacters(false);
    cutscene().activeCharacters.clear();
    forEach([this](const CutsceneCommandCharacterPosition& place, MapCharacter& character) {
      const auto* const marker = dynamic_cast<const MapSceneObjectDefinition*>(place.m_position.value());
      // A raw position goes before a marker. It belongs to no object, so the character lets go of
      // its activeMarker.
      if (place.m_useRawPosition) {
        character.activeMarker = nullptr;
        character.setPosition(place.m_rawPosition);
      } else if (marker) {
        character.setPosition(positionOf(*marker));
      } else {
        cutscene().LogError("not configured");
      }
      cutscene().activeCharacters.emplace_back(&character);
    });
  }
  void Skip(bool toEnd) override {
    if (!toEnd) StartCommand();
  }

  // Entries that are null or name no character are passed over, so the callbacks get valid
  // references. Without a config nothing is called.
  template <class F>
  void forEach(F call) const {
    const auto* const config = configAs<CutsceneCommandConfigPositionList>();
    if (!config) return;
    for (const auto& place : config->m_positionList) {
      CharacterDefinition* const character = place ? place->m_character.value() : nullptr;
      if (character) call(*place, characterOf(*character));
    }
  }
};

// Sets the poses of characters, at once or after a delay for each. StartCommand applies what has
// no delay and puts the rest in m_pending, UpdateCommand counts those down, and m_awaited holds
// the animators whose intro the step has to wait for.
class CharacterPose final : public CutsceneCommandRunner {
  struct Pending {
    // Not owned here: it belongs to the config's m_poseList.
    const CutsceneCommandCharacterPose* pose;
    float delay;
  };

  // Returns a reference, so the case without a config needs a list that outlives the call.
  const std::vector<Ref<CutsceneCommandCharacterPose>>& poses() const {
    static const std::vector<Ref<CutsceneCommandCharacterPose>> none;
    const auto* const config = configAs<CutsceneCommandConfigPoseList>();
    return config ? config->m_poseList : none;
  }
  // Null while the character has no body. The pose must name a character, which callers check
  // first.
  static CharacterAnimator* animatorOf(const CutsceneCommandCharacterPose& pose) {
    const MapCharacterController* const body = characterOf(*pose.m_character.value()).characterController();
    return body ? body->m_characterAnimator.get() : nullptr;
  }

  void StartCommand() override {
    // Set to the configured time only once a pose with a character is found. If there is none it
    // stays 0, nothing is pending or awaited, and the command is complete at once.
    m_timer = 0;
    for (const auto& pose : poses()) {
      if (!pose) continue;
      if (!pose->m_character.value()) {
        cutscene().LogError("Character not set.");
        continue;
      }
      m_timer = commandAs<CutsceneTemplateCommandCharacterPose>().m_configuredTime;
      if (pose->m_delayTime <= 0) {
        apply(*pose, false);
        continue;
      }
      m_pending.push_back({pose.get(), pose->m_delayTime});
      MapCharacter& character = characterOf(*pose->m_character.value());
      // While its delay runs, a hidden character already stands there, unless m_delayAppearance
      // keeps it away. It also faces the way of its coming pose, unless
      // m_forceHoldDirectionDuringDelay is set.
      if (pose->m_delayAppearance || character.isShown()) continue;
      character.Show();
      if (!pose->m_forceHoldDirectionDuringDelay) character.setDirection(pose->m_facing);
    }
  }
  void apply(const CutsceneCommandCharacterPose& pose, bool snap) {
    if (!pose.m_character.value()) return;
    MapCharacter& character = characterOf(*pose.m_character.value());
    // Asked before Show changes the answer. The graphic is refreshed below only for a character
    // that was hidden until now.
    const bool wasHidden = !character.isShown();
    character.Show();
    character.UnpauseCharacter(false);
    // With snap the pose is reached without blending and its intro is left out, as Abort and Skip
    // need it; m_noBlend leaves out the blending alone.
    const bool isCut = snap || commandAs<CutsceneTemplateCommandCharacterPose>().m_noBlend;
    character.SetPose(
        pose.m_pose, false, isCut ? &CharacterAnimator::s_NoBlend : nullptr, pose.m_forceRestart);
    character.setDirection(pose.m_facing);
    CharacterAnimator* const animator = animatorOf(pose);
    if (!animator) return;
    if (snap || pose.m_skipIntro) animator->JumpToIntroEnd();
    if (wasHidden) animator->RefreshGraphic();
    if (pose.m_waitForIntro) m_awaited.emplace_back(animator);
  }
  void UpdateCommand(float seconds) override {
    // Counts down by frame time: a delay of 0.5 with frames of 0.2 goes to 0.3, 0.1 and -0.1, so
    // the pose comes in the third frame. Returning true removes the entry, so it is applied once.
    std::erase_if(m_pending, [&](Pending& pending) {
      pending.delay -= seconds;
      if (pending.delay > 0) return false;
      apply(*pending.pose, false);
      return true;
    });
    // Comes after the pending poses, so those applied just now are looked at too. An animator that
    // no longer exists is dropped, or the step would wait for it for ever.
    std::erase_if(m_awaited, [](const auto& animator) { return !animator || !animator->IsIntroActive(); });
    m_timer -= seconds;
  }
  // A step without a length of its own may end before all delays have.
  bool IsComplete(bool pastStep) const override {
    return m_timer <= 0 && m_awaited.empty() && (m_pending.empty() || (!pastStep && stepTime() <= 0));
  }
  // In a step of 0 seconds with a delay of 1.5 still running, IsComplete(false) can be true while
  // this is true as well: the step may end, and the pose still gets its updates afterwards.
  bool ShouldRunPastStep() const override { return !IsComplete(true); }
  void Abort() override {
    // The list is emptied before the poses are applied, so none of them can come a second time.
    for (const Pending& pending : std::exchange(m_pending, {})) apply(*pending.pose, true);
  }
  // Applies every pose in its final state, whatever its delay, unless the skip goes to the end.
  void Skip(bool toEnd) override {
    for (const auto& pose : poses()) {
      if (pose && !toEnd) apply(*pose, true);
    }
  }

  float m_timer = 0;
  std::vector<Pending> m_pending;
  std::vector<Weak<CharacterAnimator>> m_awaited;
};

// Plays a chat through ChatState and keeps the number of lines reached in the task, so that a chat
// that was left goes on from there.
class Chat final : public CutsceneCommandRunner {
  const ChatDefinition* chat() const {
    const auto* const config = configAs<CutsceneCommandConfigChat>();
    return config ? config->m_chat.value() : nullptr;
  }
  bool isTalk() const override { return true; }
  // One input node anywhere in the chat is enough. StartCommand then forbids skipping, and
  // FinalizeCommand allows it again under the same condition.
  bool needsPlayer() const override {
    const auto isInput = [](const auto& node) { return dynamic_cast<const ChatNodeInput*>(node.get()); };
    return chat() && std::ranges::any_of(chat()->m_nodes, isInput);
  }

  void AddToLoadQueue() override {
    if (!chat()) return cutscene().LogError("Chat is null. Exiting");
    AddChatToLoadQueue(*chat(), cutscene().loadQueue());
  }
  void StartCommand() override {
    if (!chat()) return;
    ProgressionTaskState* const task = cutscene().task();
    m_state = ChatState::InitializeChat(*chat(), task ? task->place().lines : 0);
    cutscene().camera().ShowTalk(middleOfCharacters(cutscene()));
    if (needsPlayer()) cutscene().SetSkipEnabled(false);
  }
  void UpdateCommand(float) override {
    if (!m_state) return;
    m_state->UpdateChat();
    ProgressionTaskState* const task = cutscene().task();
    if (task && m_state->lines() > task->place().lines) task->SetPlace(task->place().step, m_state->lines());
  }
  bool IsComplete(bool) const override { return !m_state || m_state->IsCompleted(); }
  void FinalizeCommand() override {
    if (m_state) m_state->Cleanup(false);
    if (needsPlayer()) cutscene().SetSkipEnabled(true);
  }
  void Abort() override {
    // A display that Abort hands back is still to be closed, and the cutscene waits for that.
    if (ChatDisplay* display = m_state ? m_state->Abort() : nullptr) cutscene().AwaitClosing(*display);
  }
  void Skip(bool) override {
    // A skipped chat gets a ChatState of its own for this one call; it is neither kept nor
    // updated.
    if (chat()) make<ChatState>(*chat())->Cleanup(true);
  }
  void Restore() override {}

  Ref<ChatState> m_state;
};

// Lets the player choose how a place is rebuilt, or rebuilds it.
class Upgrade final : public CutsceneCommandRunner {
  // Null without a config or an upgrade in it. The command then works on with the runner that an
  // earlier one left in the cutscene.
  MapUpgradeDefinition* upgrade() const {
    const auto* const config = configAs<CutsceneCommandConfigUpgrade>();
    return config ? config->m_upgrade.value() : nullptr;
  }
  bool needsPlayer() const override { return upgrade() && upgrade()->IsPlayerSelected(); }

  void AddToLoadQueue() override {
    if (!upgrade()) return cutscene().LogError("No upgrade set for cutscene. Exiting.");
    // GetAvailableVariants gives the options themselves, while the loader takes their positions in
    // m_options. If the first and third of three are available, options becomes {0, 2}.
    const std::vector<MapUpgradeOption*> available = GetAvailableVariants(*upgrade());
    std::vector<int32_t> options;
    for (size_t i = 0; i < upgrade()->m_options.size(); ++i) {
      if (contains(available, upgrade()->m_options[i].get())) options.push_back(int32_t(i));
    }
    // Hidden until one is chosen.
    AddSelectedOptionScenesToLoadQueue(*upgrade(), cutscene().loadQueue(), options, true);
    if (upgrade()->IsPlayerSelected()) AddSelectorUIToLoadQueue(*upgrade(), cutscene().loadQueue());
  }
  void StartCommand() override {
    // With neither an upgrade of its own nor a runner to take over there is nothing to choose, and
    // the step mustn't wait.
    m_isComplete = !upgrade() && !cutscene().upgradeRunner;
    if (m_isComplete) return;
    cutscene().camera().SetFraming(Framing::Place);
    if (needsPlayer()) cutscene().SetSkipEnabled(false);
    Ref<MapUpgradeSelectionRunner>& runner = cutscene().upgradeRunner;
    // A runner that is there already is used on, unless this command names another upgrade. Where
    // a new one is made, upgrade() can't be null: either there was no runner and the check above
    // has passed, or the two upgrades differ.
    const bool isNew = !runner || (upgrade() && runner->upgrade() != upgrade());
    if (isNew) {
      runner = make<MapUpgradeSelectionRunner>();
      runner->Configure(*upgrade(), SelectionMode::MultipleOptions, false, -1);
    }
    // A runner that was taken over may have finished before, and would then not confirm anything
    // to this command.
    m_isComplete = runner->IsCompleted();
    // Added before Start, so that no confirmation is missed. What the player chose is stored in
    // the task, where Restore looks for it.
    runner->m_onSelectionConfirmed.add(*this, [this](MapUpgradeDefinition& chosen, int32_t option) {
      if (chosen.IsPlayerSelected() && cutscene().task()) cutscene().task()->AddUpgrade(chosen, option);
      m_isComplete = true;
      Audio::current().play("task-done");
    });
    if (isNew) runner->Start(-1, -1);
    // What leaves no choice comes by itself.
    if (isNew && !needsPlayer()) runner->SetOptionVisible(0, true);
  }
  bool IsComplete(bool) const override { return m_isComplete && !isBuilding(); }
  void FinalizeCommand() override { cutscene().SetSkipEnabled(true); }
  void Skip(bool) override {
    // A choice that is the player's isn't made for them by skipping.
    if (!needsPlayer()) StartCommand();
  }
  void Restore() override {
    // Stays -1 without a task or where the player has no say. Anything below 0 goes to Skip, which
    // rebuilds only what needs no choice.
    const int32_t option =
        needsPlayer() && cutscene().task() ? cutscene().task()->chosenOption(*upgrade()) : -1;
    if (option < 0) return Skip(false);
    // Kept in the cutscene although it asks nothing, because SetUpgradeVisible and CameraMove look
    // for it there.
    cutscene().upgradeRunner = make<MapUpgradeSelectionRunner>();
    cutscene().upgradeRunner->Configure(*upgrade(), SelectionMode::Never, false, option);
    cutscene().upgradeRunner->Start(option, option);
  }

  bool m_isComplete = false;
};

// Gives a place another look for good, without asking.
class ChangeUpgrade final : public CutsceneCommandRunner {
  void AddToLoadQueue() override {
    forOption([this](MapUpgradeDefinition& upgrade, int32_t option, const char*) {
      AddSelectedOptionScenesToLoadQueue(upgrade, cutscene().loadQueue(), {option}, true);
    });
  }
  void StartCommand() override { forOption(change); }
  void Skip(bool) override { StartCommand(); }

  // Serves two commands with different configs: one names upgrade and option itself, the other a
  // shop item that has both. The third argument becomes the context of the event that change
  // sends.
  template <class F>
  void forOption(F call) const {
    const auto* config = configAs<CutsceneCommandChangeUpgradeVariant>();
    const auto* shop = configAs<CutsceneCommandConfigShopItemUpgradeVariant>();
    const auto* item = shop ? shop->m_shopItemUpgradeVariant.value() : nullptr;
    if (config && config->m_upgrade.value())
      call(*config->m_upgrade.value(), config->m_variantIndex, "initial");
    if (item && item->m_upgrade.value()) call(*item->m_upgrade.value(), item->m_optionIndex, "changed");
  }

  static void change(MapUpgradeDefinition& upgrade, int32_t option, const char* context) {
    const auto runner = make<MapUpgradeSelectionRunner>();
    runner->Configure(upgrade, SelectionMode::Never, false, option);
    // Has to come before the new result is recorded, while the earlier choice is still the current
    // one.
    upgrades().CachePreviousSelectionForUpgrade(upgrade);
    upgrades().RecordMapUpgradeResult(upgrade, option);
    tellMeta(UpgradeChoiceMadeEvent{{}, upgrade.id(), std::to_string(option), true, context});
    // This runner lives only for the call. Unlike that of Upgrade it isn't left in the cutscene,
    // so later commands don't work on it.
    runner->SetOptionVisible(option, true);
  }
};

// Works on the runner that an Upgrade command has left in the cutscene; without one it does
// nothing. The same value goes into both arguments.
class SetUpgradeVisible final : public CutsceneCommandRunner {
  void StartCommand() override {
    const bool isVisible = commandAs<CutsceneTemplateCommandSetUpgradeVisible>().m_visible;
    if (cutscene().upgradeRunner) cutscene().upgradeRunner->SetConfirmedUpgradeVisible(isVisible, isVisible);
  }
  void Skip(bool) override { StartCommand(); }
};

class IgnoreUpgrade final : public CutsceneCommandRunner {
  void StartCommand() override {
    const auto* const config = configAs<CutsceneCommandConfigIgnoreUpgrade>();
    if (config && config->m_upgrade.value()) upgrades().IgnoreMapUpgrade(*config->m_upgrade.value());
  }
  // Marks the upgrade once more at the end, so IgnoreMapUpgrade has to bear being called twice for
  // the same one.
  void FinalizeCommand() override { StartCommand(); }
};

// Repairs a whole area, once the camera shows it.
class AreaUnlock final : public CutsceneCommandRunner {
  // Waiting lasts until the camera stands still, Building until the map has finished, and Done
  // lets the step end.
  enum class State { Waiting, Building, Done };

  void StartCommand() override {
    cutscene().camera().SetFraming(Framing::Area);
    m_state = State::Waiting;
  }
  void UpdateCommand(float) override {
    // change sets Building even if there is nothing to change, so the check below can go on to
    // Done in the same update and the step doesn't hang.
    if (m_state == State::Waiting && !cutscene().camera().isMoving()) change();
    if (m_state != State::Building || isBuilding()) return;
    m_state = State::Done;
    Injection::Need<MapPicture>().celebrate({});
  }
  bool IsComplete(bool) const override { return m_state == State::Done && !isBuilding(); }
  void Abort() override {
    // From Building on the change has been made already, and isn't made again.
    if (m_state == State::Waiting) change();
  }
  void Skip(bool) override { change(); }
  // Restored without being seen: the area takes its state, and no sound is played.
  void Restore() override { change(false); }

  void change(bool isSeen = true) {
    m_state = State::Building;
    const auto* const config = configAs<CutsceneCommandConfigAreaUnlock>();
    MapAreaDefinition* const row = config ? config->m_mapArea.value() : nullptr;
    MapArea* const area = row ? map().areaIndex().GetObject(*row) : nullptr;
    const bool isLocked = commandAs<CutsceneTemplateCommandAreaUnlock>().m_setLocked;
    // An area that is in the wanted state already is left alone, so a repeated command neither
    // resets its animations nor plays the sound.
    if (!area || area->isLocked() == isLocked) return;
    if (isLocked) area->ResetAnimations();
    area->SetIsLocked(isLocked, isSeen);
    if (!isLocked && isSeen) Audio::current().play("area-repaired");
  }

  State m_state = State::Done;
};

// Two groups are handled side by side: the characters of the customer index are hidden or
// restored, and the generic customers are paused or go on. Both branches have to cover both
// groups, or one of them stays behind.
class SetCustomersVisible final : public CutsceneCommandRunner {
  void StartCommand() override {
    auto& customers = Injection::Need<MapCustomerManager>();
    if (commandAs<CutsceneTemplateCommandSetCustomersVisible>().m_visible) {
      map().customerIndex().RestoreAllCharacters();
      customers.UnpauseAllGenericCustomers();
    } else {
      map().customerIndex().HideAllCharacters(false);
      customers.PauseAllGenericCustomers();
    }
  }
  // Nobody is away for good.
  void Skip(bool) override { StartCommand(); }
};

// Has no work of its own. It holds its step until the cutscene reports that it is loaded.
class WaitForLoad final : public CutsceneCommandRunner {
  bool IsComplete(bool) const override { return cutscene().isLoaded(); }
};

// Starts a sound and doesn't wait for its end. Without a clip, a loaded file or a SoundPlayer the
// step goes on in silence.
class PlaySound final : public CutsceneCommandRunner {
  void AddToLoadQueue() override {
    const Guid sound = assetGuid(commandAs<CutsceneTemplateCommandPlaySound>().m_audioClip);
    if (sound.empty()) return;
    // Kept as a member, because StartCommand gets the loaded file from this item.
    m_sound = make<LoadAddressableQueueItem>(sound);
    cutscene().loadQueue().Add(m_sound);
  }
  void StartCommand() override {
    const auto& command = commandAs<CutsceneTemplateCommandPlaySound>();
    auto* const player = Injection::Get<SoundPlayer>();
    auto* const sound = m_sound ? m_sound->Asset<SoundFile>() : nullptr;
    if (player && sound) player->PlaySound(*sound, 0, command.m_pitch, command.m_volume);
  }

  Ref<LoadAddressableQueueItem> m_sound;
};

// Shows something over the town: a title, a letter.
class UITemplate final : public CutsceneCommandRunner {
  // Used for loading as well as for creating, so both get the same template, including one that
  // the config puts in its place.
  Guid source() const {
    return assetGuid(Ref(commandAs<CutsceneTemplateCommandUITemplate>().GetTemplateReference(
        configAs<CutsceneCommandConfigUITemplateOverride>())));
  }
  void AddToLoadQueue() override { cutscene().loadQueue().AddAsset(source()); }
  void StartCommand() override {
    m_element = CutsceneRunner::createElement<BaseLayerElement>(source());
    if (!m_element) return cutscene().LogError("there is nothing to show");
    // The template needn't have a CutsceneObject. Without one the command is complete at once, and
    // FinalizeCommand closes the element.
    m_object = m_element->object().find<CutsceneObject>();
    cutscene().ShowElement(*m_element);
    if (commandAs<CutsceneTemplateCommandUITemplate>().m_addOnBottom) m_element->object().setSiblingIndex(0);
    // The element may outlast its command, so it is told separately when the whole cutscene is
    // over.
    cutscene().onComplete.add(*this, [this](CutsceneRunner&) {
      if (m_object) m_object->OnCutsceneCompleted();
    });
  }
  bool IsComplete(bool) const override { return !m_object || m_object->IsCompleted(); }
  void FinalizeCommand() override {
    // An object that closes itself is left to do so; closing it here would cut it short.
    if (m_element && !(m_object && m_object->ClosesSelf())) m_element->Close();
    if (m_object) m_object->OnFinalize();
  }
  void Restore() override { StartCommand(); }

  Weak<BaseLayerElement> m_element;
  Weak<CutsceneObject> m_object;
};

// Shows a film on a screen of its own. The end of the film, an error and a missing clip all lead
// to finish, which sets m_isOver and so lets the step end.
class Video final : public CutsceneCommandRunner {
  const CutsceneTemplateCommandVideo& command() const { return commandAs<CutsceneTemplateCommandVideo>(); }
  void AddToLoadQueue() override {
    cutscene().loadQueue().AddAsset(assetGuid(command().m_template));
    cutscene().loadQueue().AddAsset(assetGuid(command().m_videoClip));
  }
  void StartCommand() override {
    const Guid clip = assetGuid(command().m_videoClip);
    m_screen = CutsceneRunner::createElement<CutsceneVideo>(assetGuid(command().m_template));
    // Either the clip or the backup path is enough. With neither, or with no screen to play it on,
    // finish is called here, since no film will ever report its end.
    if (!m_screen || !m_screen->m_videoRunner ||
        (clip.empty() && MoravelStringUtil::IsBlank(command().m_backupPath))) {
      Log::Error("No video to play");
      finish();
    }
    if (!m_screen) return;
    // Shown even if there is no film, as end closes it in either case.
    cutscene().ShowElement(*m_screen);
    if (m_isOver) return;
    OstrelVideoRunner& film = *m_screen->m_videoRunner;
    // All listeners are added before PlayVideo, so that an error raised at once is heard.
    film.LoadComplete.add(*this, [] { Log::MessageRelease("VideoState Set: Starting"); });
    film.loopPointReached.add(*this, [this] { finish(); });
    film.ErrorReceived.add(*this, [this] {
      Log::MessageRelease("On Video Error, State Set: Fallback");
      finish();
    });
    film.PlayVideo(clip.empty() ? guidOfPath(command().m_backupPath) : clip);
  }
  void UpdateCommand(float seconds) override {
    m_seconds += seconds;
    const bool isPlaying = m_screen && m_screen->m_videoRunner && m_screen->m_videoRunner->isPlaying();
    // The exchange makes the message appear only for the first update in which the film is
    // playing.
    if (isPlaying && !std::exchange(m_hasBegun, true)) Log::MessageRelease("VideoState Set: Playing");
  }
  // May be called more than once, for instance after an error, but logs only the first time.
  void finish() {
    if (!std::exchange(m_isOver, true)) Log::MessageRelease("VideoState Set: Done");
  }
  bool IsComplete(bool) const override { return m_isOver || !m_screen; }
  void FinalizeCommand() override { end(false); }
  void Abort() override { end(true); }
  void end(bool isSkipped) {
    if (m_screen) m_screen->Close();
    // Counts from the start of the command, so the time before the film begins is in it. Fractions
    // are dropped: 12.9 seconds are told as 12.
    if (command().m_introAnalytics) track(IntroCutsceneEvent{isSkipped, int32_t(m_seconds)});
  }

  Weak<CutsceneVideo> m_screen;
  float m_seconds = 0;
  bool m_hasBegun = false, m_isOver = false;
};

class HapticFeedback final : public CutsceneCommandRunner {
  void StartCommand() override {
    if (const auto* config = configAs<CutsceneCommandConfigHapticFeedback>())
      HapticsController::TriggerHaptic(config->m_type);
  }
};

// Starts the timeline and doesn't wait for it. If the row, its object or a director on it is
// missing, nothing happens.
class PlayTimeline final : public CutsceneCommandRunner {
  void StartCommand() override {
    const auto* const config = configAs<CutsceneCommandConfigPlayTimeline>();
    const auto* const row = config ? config->m_timelineObject.value() : nullptr;
    SceneObject* const object = row ? CMSObjectMapper::GetObjectForCMSItem(*row) : nullptr;
    if (auto* director = object ? object->find<PlayableDirector>() : nullptr) director->play();
  }
};

class EnableSceneObject final : public CutsceneCommandRunner {
  void StartCommand() override {
    const auto* const config = configAs<CutsceneCommandConfigEnableSceneObject>();
    const auto* const row = config ? config->m_sceneObject.value() : nullptr;
    // Between two moments it is simply there, or gone.
    if (row) CMSObjectMapper::SetObjectActive(*row, config->m_enable, stepTime() > 0);
  }
  void Restore() override { StartCommand(); }
};

// Shows the screen between two days. It isn't in listRunners but comes from createEndOfDay, which
// sets neither command, config nor step time, so its methods must do without them.
class EndOfDay final : public CutsceneCommandRunner {
  const GoalIntroProgressionNode& intro() const {
    // Holds only for a cutscene whose task stands at a GoalIntroProgressionNode: neither the task
    // nor the type is checked here.
    return static_cast<const GoalIntroProgressionNode&>(cutscene().task()->storyNode());
  }
  // Some days have a screen of their own.
  const Guid source() const {
    const auto* const day = dynamic_cast<const DayIntroDataDefinition*>(intro().definition.get());
    const Guid own = day ? assetGuid(day->m_dayStartFadeOverride) : Guid();
    return own.empty() ? assetGuid(CMS::settings()->m_cutsceneSettings->m_dayStartCutsceneFadePrefab) : own;
  }

  void AddToLoadQueue() override { cutscene().loadQueue().AddAsset(source()); }
  void StartCommand() override {
    m_screen = CutsceneRunner::createElement<CutsceneEndOfDayScreen>(source());
    if (!m_screen) return;
    m_screen->Setup(intro());
    // Goes to the Tutorials layer directly and not through the cutscene's ShowElement, so
    // FinalizeCommand, Abort and Skip have to close it.
    Injection::Need<OstrelUIController>().AddElement(OstrelUIController::Layers::Tutorials, *m_screen);
    m_screen->Show();
  }
  // Once it covers all, nothing has to be dark behind it.
  void UpdateCommand(float) override {
    CutsceneFade* const fade = cutscene().fade();
    if (fade && m_screen && m_screen->state() == UiShowHideState::Shown) fade->SetAlpha(0);
  }
  // Relies on the order of UiShowHideState: Hiding and all that comes after it count as done. A
  // screen that is gone does too.
  bool IsComplete(bool) const override { return !m_screen || m_screen->state() >= UiShowHideState::Hiding; }
  void FinalizeCommand() override {
    if (m_screen) m_screen->Close();
  }
  void Abort() override { FinalizeCommand(); }
  void Skip(bool) override { FinalizeCommand(); }

  Weak<CutsceneEndOfDayScreen> m_screen;
};

// A new command takes its class and a line here.
const auto& listRunners() {
  // Built once, at the first call. Fade and ChangeUpgrade stand here twice, as each of them serves
  // two commands.
  static const auto runners = KindsOf<CutsceneCommandRunner, const CutsceneTemplateCommand>()
                                  .Add<CutsceneTemplateCommandFadeOut, Fade>()
                                  .Add<CutsceneTemplateCommandFadeIn, Fade>()
                                  .Add<CutsceneTemplateCommandCameraMove, CameraMove>()
                                  .Add<CutsceneTemplateCommandCameraShake, CameraShake>()
                                  .Add<CutsceneTemplateCommandCharacterPosition, CharacterPosition>()
                                  .Add<CutsceneTemplateCommandCharacterPose, CharacterPose>()
                                  .Add<CutsceneTemplateCommandChat, Chat>()
                                  .Add<CutsceneTemplateCommandUpgrade, Upgrade>()
                                  .Add<CutsceneTemplateCommandSetUpgradeVisible, SetUpgradeVisible>()
                                  .Add<CutsceneTemplateCommandAreaUnlock, AreaUnlock>()
                                  .Add<CutsceneTemplateCommandIgnoreUpgrade, IgnoreUpgrade>()
                                  .Add<CutsceneTemplateCommandWaitForLoad, WaitForLoad>()
                                  .Add<CutsceneTemplateCommandSetCustomersVisible, SetCustomersVisible>()
                                  .Add<CutsceneTemplateCommandPlaySound, PlaySound>()
                                  .Add<CutsceneTemplateCommandUITemplate, UITemplate>()
                                  .Add<CutsceneTemplateCommandVideo, Video>()
                                  .Add<CutsceneTemplateCommandHapticFeedback, HapticFeedback>()
                                  .Add<CutsceneTemplateCommandChangeUpgradeVariant, ChangeUpgrade>()
                                  .Add<CutsceneTemplateCommandShopItemUpgradeVariant, ChangeUpgrade>()
                                  .Add<CutsceneTemplateCommandPlayTimeline, PlayTimeline>()
                                  .Add<CutsceneTemplateCommandEnableSceneObject, EnableSceneObject>();
  return runners;
}

}  // namespace

// Tells without creating anything whether create would find a class for the command.
bool CutsceneCommandRunner::Plays(const VeskItem& command) { return listRunners().Plays(command); }

// Null if no class is listed for the command, which callers have to expect. The fields are filled
// in after the runner was made, so its constructor can't use the cutscene or the command yet.
Ref<CutsceneCommandRunner> CutsceneCommandRunner::create(CutsceneRunner& cutscene,
                                                         const CutsceneTemplateStep& step,
                                                         CutsceneTemplateCommand& command) {
  const Ref<CutsceneCommandRunner> runner = listRunners().Create(command);
  if (!runner) return nullptr;
  runner->m_cutscene = &cutscene;
  runner->m_stepTime = step.m_time;
  runner->m_command = Ref(&command);
  // There may be no config for a command, which is why the runners check the result of configAs
  // before they use it.
  runner->m_config = Ref(cutscene.definition().GetConfig(command));
  return runner;
}

// Belongs to no step and no command, so only the cutscene is set.
Ref<CutsceneCommandRunner> CutsceneCommandRunner::createEndOfDay(CutsceneRunner& cutscene) {
  const Ref<CutsceneCommandRunner> runner = make<EndOfDay>();
  runner->m_cutscene = &cutscene;
  return runner;
}

}  // namespace mirrowen
