/*
 * Carries out the tutorial commands that concern the screen: highlights, pointers, locked input,
 * camera, lists, cutscenes and popups. An effect that lasts is a processor object: its constructor
 * looks up the target in the TutorialState by key and acts, UpdateCommand follows the target where
 * that is needed, and the destructor takes the effect back. An effect that is done at once is a
 * lambda that acts and returns null. addScreenCommands registers both sorts under the type of
 * their content record. Processors hold what they use of the scene weakly, because it can go
 * before the command does.
 */
#include <algorithm>
#include <cmath>

#include "content/CMSService.h"
#include "content/data/cutscenes/CutsceneContent.h"
#include "content/data/shared/ContentDatabase.h"
#include "content/data/tutorials/TutorialConfigs.h"
#include "content/data/tutorials/TutorialDefinitions.h"
#include "content/data/tutorials/TutorialScreenCommands.h"
#include "engine/Tween.h"
#include "engine/World.h"
#include "engine/assets/Assets.h"
#include "engine/audio/Audio.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/RectTransform.h"
#include "engine/canvas/ScrollView.h"
#include "engine/draw/Picture.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "meta/cutscenes/CutsceneQueueItem.h"
#include "meta/map/MapCamera.h"
#include "meta/story/ProgressionHandlingTask.h"
#include "meta/tutorials/TutorialCommandKinds.h"
#include "meta/tutorials/TutorialConfigurable.h"
#include "meta/tutorials/TutorialObjectHandler.h"
#include "meta/tutorials/TutorialState.h"
#include "services/AnalyticsEvents.h"
#include "ui/effects/ScrollUtilities.h"
#include "ui/framework/OstrelUIController.h"
#include "ui/highlight/MoravelUIHighlightController.h"
#include "ui/input/MoravelUIInputInterceptorController.h"
#include "ui/input/UILayerUtil.h"
#include "ui/localisation/Loc.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {
namespace {

// Fills the fields of a widget that the tutorial shows and then brings it in; the end of the
// command sends it out again. Without a widget under that key, nothing is filled and the
// destructor has nothing to hide.
class Configure final : public TutorialCommandProcessor {
 public:
  Configure(const TutorialCommandConfigure& command, TutorialState& tutorial)
      : m_persists(command.m_persistBeyondStep) {
    const ITutorialObjectHandler* object = tutorial.FindTutorialObject(command.m_objectKey);
    SceneObject* shown = object ? object->GetSceneObject() : nullptr;
    m_widget = shown ? shown->find<TutorialConfigurable>() : nullptr;
    if (!m_widget) return;
    // All fields are filled before Show, so that the widget doesn't come in with the contents of
    // its template.
    for (const Ref<TutorialConfig>& config : command.m_configs) configure(tutorial, config.get());
    m_widget->Show();
  }
  ~Configure() override {
    if (m_widget) m_widget->Hide();
  }
  bool persists() const override { return m_persists; }

 private:
  void configure(const TutorialState& tutorial, const TutorialConfig* config) {
    if (const auto* text = dynamic_cast<const TutorialConfigText*>(config)) {
      // Replacements belong to a TutorialDefinition. For another kind of definition the cast gives
      // null, and the translated text is used as it is.
      const auto* lesson = dynamic_cast<const TutorialDefinition*>(&tutorial.definition());
      std::string words = Loc::TranslateWithReplacements(text->m_text);
      if (lesson) {
        // Replacements work on the translated text, one after the other, so a later one also sees
        // what an earlier one has put in.
        for (const auto& [key, value] : lesson->m_stringReplacements) {
          words = Loc::DoReplacement(std::move(words), key, value);
        }
      }
      m_widget->SetConfigureString(text->m_fieldKey, words);
    } else if (const auto* sprite = dynamic_cast<const TutorialConfigSprite*>(config)) {
      auto& assets = Injection::Need<Assets>();
      // A config without a texture, or with an asset that isn't a Picture, still reaches the
      // widget, as a null picture for that field.
      const Ref<AssetLoad> load = sprite->m_texture ? assets.load(assetGuid(sprite->m_texture)) : nullptr;
      m_widget->SetConfigureSprite(sprite->m_fieldKey,
                                   Ref(load ? dynamic_cast<Picture*>(load->asset()) : nullptr));
    } else if (const auto* animation = dynamic_cast<const TutorialConfigAnimation*>(config)) {
      m_widget->SetConfigureAnimationParam(animation->m_fieldKey, animation->m_param, animation->m_value);
    }
  }

  const bool m_persists;
  Weak<TutorialConfigurable> m_widget;
};

// Darkens the screen around one object, or around two on the board.
class Mask final : public TutorialCommandProcessor {
 public:
  Mask(const TutorialCommandMask& command, TutorialState& tutorial)
      : m_persists(command.m_persistBeyondStep) {
    auto* screen = Injection::Get<OstrelUIController>();
    if (!screen) return;
    m_controller =
        command.m_settingsLayer ? screen->settingsHighlightController() : screen->highlightController();
    const ITutorialObjectHandler* first = tutorial.FindTutorialObject(command.m_objectKey);
    const ITutorialObjectHandler* second = tutorial.FindTutorialObject(command.m_secondaryObject);
    // A second object without a first takes its place, and is then treated like a single one:
    // first becomes the second object, second becomes null, and the demand for tiles below falls
    // away.
    if (!first) std::swap(first, second);
    if (!m_controller) return;
    // With neither object there, the command clears whatever highlight the controller shows at
    // that moment.
    if (!first) {
      hide();
      return;
    }
    std::vector<Vector2Int> tiles = first->GetTiles();
    if (second) {
      const std::vector<Vector2Int> more = second->GetTiles();
      // Two objects are shown as one area made from the cells of both, so each has to name at
      // least one cell. If one doesn't, the highlight stays as it was until the destructor hides
      // it.
      if (tiles.empty() || more.empty()) {
        Log::Error(std::string("TutorialError: ") + (tiles.empty() ? "Primary" : "Secondary") +
                   " Object in Mask Command doesn't provide grid tiles. When using two objects only ones on "
                   "the grid can be accepted. (" +
                   tutorial.id() + ")");
        return;
      }
      tiles.insert(tiles.end(), more.begin(), more.end());
    }
    // Cells come before the scene object: something on the board is framed by its cells even if it
    // has an object of its own.
    if (!tiles.empty()) {
      m_controller->ShowScreenArea(ScreenAreaOfTiles(tiles));
    } else if (SceneObject* shown = first->GetSceneObject()) {
      command.m_overlayInsteadBorder ? m_controller->TrackObjectOverlay(*shown)
                                     : m_controller->TrackObject(*shown);
    } else {
      // The object is known but has neither cells nor anything in the scene, so the whole screen
      // is darkened without a gap.
      m_controller->ShowScreenFade();
    }
  }
  ~Mask() override {
    if (m_controller) hide();
  }
  bool persists() const override { return m_persists; }

 private:
  void hide() {
    m_controller->highlightInstance().StopTrackingObjects();
    m_controller->highlightInstance().Hide();
  }

  const bool m_persists;
  Weak<MoravelUIHighlightController> m_controller;
};

// Nothing at all can be touched before the object is there.
class LockInput final : public TutorialInputCommand, public IInputInterceptEvaluator, public ClickListener {
 public:
  LockInput(const TutorialCommandLockInput& command, TutorialState& tutorial)
      : m_tutorial(tutorial),
        m_objectKey(command.m_objectKey),
        m_buttonPath(command.m_buttonPath),
        m_wantsButton(!command.m_dontSearchForButton) {
    if (!interceptor()) return;
    // This total block is for a target that the tutorial doesn't know yet. It gives way in
    // UpdateCommand, as soon as there is something to leave open.
    if (!tutorial.FindTutorialObject(m_objectKey)) interceptor()->InterceptEverything(this);
    interceptor()->AddInterceptEvaluator(*this);
    // A target that is there already is left open at once, without waiting for the next frame.
    UpdateCommand();
  }
  ~LockInput() override {
    if (interceptor()) interceptor()->RemoveInterceptEvaluator(*this);
  }
  // Runs in each frame until it has found something to leave open; m_isLocked then turns it into a
  // no-op, so the exception is set once and isn't moved to another object later.
  void UpdateCommand() override {
    const ITutorialObjectHandler* object = m_tutorial.FindTutorialObject(m_objectKey);
    if (!interceptor() || !object || m_isLocked) return;
    // A button that isn't found falls back to the scene object of the target, so the player can
    // still touch the whole of it.
    const Button* button = m_wantsButton ? object->GetButton(m_buttonPath) : nullptr;
    SceneObject* shown = button ? &button->object() : object->GetSceneObject();
    // The handler can exist before its scene object or its cells do. Locking now would leave open
    // an area of nothing, so it tries again in the next frame.
    if (!shown && object->GetTiles().empty()) return;
    shown ? interceptor()->InterceptInputExcept(*shown)
          : interceptor()->InterceptInputExcept(object->GetScreenArea());
    // Stays null for a target that is known by its cells alone. ShouldIntercept then answers
    // Ignore, and pointerClick does nothing.
    m_shown = shown;
    m_isLocked = true;
  }

  // Whoever taps elsewhere sees what to tap, and is left alone when that is not what he wants.
  InputInterceptResult ShouldIntercept(Vector2 point) override {
    // A scene in town hides its buttons, and may want an answer itself.
    if (m_shown && !m_shown->activeInHierarchy()) return InputInterceptResult::Allow;
    // The rectangle is worked out for each tap, since the target may have moved since it was
    // locked.
    const bool isBeside = m_shown && !UILayerUtil::CalculateScreenRect(*m_shown).contains(point);
    return isBeside ? InputInterceptResult::Block : InputInterceptResult::Ignore;
  }
  void pointerClick(const Pointer&) override {
    if (!m_shown) return;
    // The first taps go on from before it came up.
    constexpr float look = 1;
    // The time is tested first, so early taps don't count. With taps at 0.4, 1.2, 1.5 and 2
    // seconds the last is the third that counts, and it calls LoseListener. Each later tap calls
    // it again, which matters for a gift: that can't be refused before its own, longer time is up.
    if (m_tutorial.stepTime() > look && ++m_tapsBeside >= 3) m_tutorial.LoseListener();
    // One hop at a time: a second punch on top of the first would start from a scale that is
    // already changed. The tap has been counted above all the same.
    if (m_hop && m_hop->running()) return;
    Audio::current().play("refuse");
    m_hop = tweenPunchScale(*m_shown, {0.2f, 0.2f, 0}, 0.5f, 3);
  }

 private:
  TutorialState& m_tutorial;  // owns it
  // Copies, not references: TutorialState::lockInput makes this processor from a command on its
  // stack, which is gone when the function returns.
  const std::string m_objectKey, m_buttonPath;
  const bool m_wantsButton;
  bool m_isLocked = false;
  int32_t m_tapsBeside = 0;
  Weak<SceneObject> m_shown;
  Ref<Tween> m_hop;
};

// Puts something that stands in the middle of its parent to a place on the screen.
void placeAt(SceneObject& pointer, Vector2 screenPoint, Vector2 offset = {}) {
  RectTransform& rect = needRect(pointer);
  // Both anchors in one point keep the pointer at its own size, whatever the size of its parent.
  // They are set here because a template may bring others.
  rect.m_anchorMin = rect.m_anchorMax = {0.5f, 0.5f};
  rect.m_anchoredPosition = needRect(*pointer.parent()).toLocal(screenPoint) + offset;
}

// Keeps a pointer at a chosen spot of its target. The arrow is made along with the processor,
// moved in each update and destroyed with it; without a target none is made.
class ShowArrow final : public TutorialCommandProcessor {
 public:
  ShowArrow(const TutorialCommandShowArrow& command, TutorialState& tutorial)
      : m_target(tutorial.FindTutorialObject(command.m_objectKey)),
        m_anchor{std::clamp(command.m_anchor.x, 0.f, 1.f), std::clamp(command.m_anchor.y, 0.f, 1.f)},
        m_offset(command.m_pixelOffset),
        m_arrow(m_target ? tutorial.MakePointer(command.m_template, command.m_settingsLayer) : nullptr) {
    if (!m_arrow) return;
    if (command.m_flip) m_arrow->place.scale.x *= -1;
    // A turn of less than one degree either way counts as none, and leaves the rotation that the
    // template has.
    if (std::abs(command.m_rotation) >= 1) m_arrow->place.rotation = turnedBy(command.m_rotation);
    UpdateCommand();
  }
  ~ShowArrow() override {
    if (m_arrow) m_arrow->destroy();
  }
  void UpdateCommand() override {
    // When the target goes, the arrow stays at its last place until the command ends.
    if (!m_arrow || !m_target) return;
    const Rect area = m_target->GetScreenArea();
    // The anchor is a share of the target's area, from 0 to 1: for an area at x = 100 that is 200
    // wide, 0.5 gives 200. The offset is added after the change to the parent's coordinates.
    placeAt(*m_arrow, {area.x + area.width * m_anchor.x, area.y + area.height * m_anchor.y}, m_offset);
  }

 private:
  // Has to stay above m_arrow: members are initialised in the order of their declaration, and the
  // arrow is made only if m_target is set.
  const Weak<ITutorialObjectHandler> m_target;
  const Vector2 m_anchor, m_offset;
  const Weak<SceneObject> m_arrow;
};

// A finger glides from one object to the other, over and over: along all cells that they name.
class AnimateAcrossGridTiles final : public TutorialCommandProcessor {
 public:
  AnimateAcrossGridTiles(const TutorialCommandAnimateAcrossGridTiles& command, TutorialState& tutorial)
      : m_tutorial(tutorial),
        m_ends{{tutorial.FindTutorialObject(command.m_startObjectKey), command.m_startObjectKey},
               {tutorial.FindTutorialObject(command.m_endObjectKey), command.m_endObjectKey}} {
    const TutorialConfiguration* configuration =
        CMS::content() ? CMS::content()->m_tutorialConfiguration.get() : nullptr;
    // Timing and finger from the configuration, for a command that brings none of its own. Without
    // a configuration the defaults of Timing hold, and a finger has to come from the command.
    const auto* usual = configuration ? configuration->m_defaultAnimateAcrossTiles.get() : nullptr;
    if (command.m_useCustomTiming) {
      m_timing = {command.m_timePerTile, command.m_startDelay, command.m_endDelay, command.m_restartDelay};
    } else if (usual) {
      m_timing = {usual->m_timePerTile, usual->m_startDelay, usual->m_endDelay, usual->m_restartDelay};
    }
    if (command.m_useCustomTemplate) {
      // A custom finger is sought in the object that the command names, then in the command
      // itself. If neither can be made, the usual one below steps in.
      const ITutorialObjectHandler* own = tutorial.FindTutorialObject(command.m_templateObjectKey);
      const auto source = own ? own->GetTemplate() : nullptr;
      m_finger = tutorial.MakePointer(source ? source : command.m_template, false);
    }
    if (!m_finger && usual) m_finger = tutorial.MakePointer(usual->m_template, false);
    if (m_finger) m_animator = m_finger->find<Animator>();
    // One that comes by itself takes a moment for that.
    constexpr float appearance = 0.55f;
    // The finger waits at the start for as long as its animation takes, or it would glide while
    // still coming in. A finger without an animator is there at once and needs no such time.
    if (m_animator) m_timing.before += appearance;
    // A negative delay is evened out after the appearance has been added: -1 becomes -0.45, and
    // then 0.
    m_timing.before = std::max(m_timing.before, 0.f);
    UpdateCommand();
  }
  ~AnimateAcrossGridTiles() override {
    if (m_finger) m_finger->destroy();
  }
  // One round is a wait at the start, the glide, a wait at the end and a pause out of sight. With
  // cells 100 wide, a way of 300, 0.25 seconds a cell, 0.55 before, 0 after and a pause of 1, the
  // glide takes 0.75, the finger is visible for 1.3 seconds, and the next round begins after 2.3.
  void UpdateCommand() override {
    if (!m_finger) return;
    const std::vector<Vector3> way = findWay();
    // Time stands still while there is no way, so the round goes on from the same point once there
    // is one again.
    if (way.empty()) return setVisible(false);
    float length = 0;
    for (size_t i = 1; i < way.size(); ++i) length += distance(way[i - 1], way[i]);
    // The width of a cell on the screen, which changes with the view of the board; measured
    // against it, the pace is the same per cell at any size. The lower bound keeps the division
    // below from going through zero.
    const float cell = std::max(1.f, ScreenAreaOfTiles({{0, 0}}).width);
    // Both ends can be the same spot. The length is then 0, and without a least duration the
    // progress below would divide by zero.
    const float glide = std::max(0.1f, m_timing.perTile * length / cell);
    // Unscaled time, so the finger keeps its pace when the game runs slower or stands still.
    m_time += float(m_finger->world().time.unscaledDelta);
    const float visible = m_timing.before + glide + m_timing.after;
    constexpr float blink = 0.2f;
    // If the player has touched something else, the pause shrinks to a blink: in the example above
    // the next round begins after 1.5 seconds, not 2.3. A shorter pause stays as short as it is.
    if (m_time > visible + (m_isWanted ? std::min(blink, m_timing.pause) : m_timing.pause)) {
      m_time = 0;
      m_isWanted = false;
    }
    setVisible(m_time <= visible);
    // The clamp holds the finger at the start during the first wait and at the end during the
    // last.
    const float at = eased(Ease::InOutSine, std::clamp((m_time - m_timing.before) / glide, 0.f, 1.f));
    const Vector3 point = pointOnCurve(way, at);
    placeAt(*m_finger, {point.x, point.y});
  }
  // Shortens the next pause and leaves a glide that is under way alone. The wish is used up when a
  // round begins.
  void ShowAgain() override { m_isWanted = true; }

 private:
  static float distance(Vector3 a, Vector3 b) { return std::hypot(b.x - a.x, b.y - a.y); }
  struct End {
    Weak<ITutorialObjectHandler> object;
    std::string key;
    bool isKnown = false;  // whether it is there
  };
  // Found anew in each frame, because the ends can move, appear or go. The points are in order: a
  // start with cells A and B and an end with cell C give A, B, C. An end that isn't there is left
  // out, and the finger then stays with the other.
  std::vector<Vector3> findWay() {
    std::vector<Vector3> way;
    const auto add = [&way](Rect area) {
      way.push_back({area.x + area.width / 2, area.y + area.height / 2, 0});
    };
    for (End& end : m_ends) {
      if (!end.object) continue;
      const std::vector<Vector2Int> tiles = end.object->GetTiles();
      for (const Vector2Int tile : tiles) add(ScreenAreaOfTiles({tile}));
      // It may be gone, or still to come.
      const bool isThere = !tiles.empty() || end.object->GetSceneObject();
      if (tiles.empty() && isThere) add(end.object->GetScreenArea());
      constexpr float patience = 4;
      const bool isMissing = !isThere && m_tutorial.stepTime() > patience;
      // Reported once for each end. One that has been there before is known, so its going later
      // isn't reported.
      if (isMissing && !end.isKnown) {
        m_tutorial.ReportMissing(
            "Tutorial Error: Tried to plot animation path to " + end.key +
            " object. But it was NULL - possibly a wrong configuration in tutorial (object not found).");
      }
      end.isKnown |= isThere || isMissing;
    }
    return way;
  }
  // The tutorial calls UpdateCommand, not the finger's object, so switching that object off
  // doesn't stop the round. With an animator, Reset is triggered only on the change from hidden to
  // shown; in each frame it would start the animation over and over.
  void setVisible(bool visible) {
    if (!m_animator) return m_finger->setActive(visible);
    if (visible && !m_animator->getBool("Show")) m_animator->setTrigger("Reset");
    m_animator->setBool("Show", visible);
  }

  // In seconds.
  struct Timing {
    // The constructor fills these by position: a new field or another order has to be followed
    // there too.
    float perTile = 0.25f, before = 0, after = 0, pause = 1;
  };
  const TutorialState& m_tutorial;  // owns it
  End m_ends[2];
  Timing m_timing;
  float m_time = 0;
  bool m_isWanted = false;
  Weak<SceneObject> m_finger;
  Weak<Animator> m_animator;
};

// The town keeps still.
class DisableMetaCamera : public TutorialCommandProcessor {
 public:
  DisableMetaCamera() { Injection::Need<MapCamera>().BlockScrolling(); }
  // The camera may be gone by the time the command ends, so here it is asked for and tested, while
  // the constructor demands it.
  ~DisableMetaCamera() override {
    if (auto* camera = Injection::Get<MapCamera>()) camera->UnblockScrolling();
  }
};

// Moves the camera to an object and keeps the player from scrolling away. The base class blocks
// scrolling before the move starts, and does so even if the object has no place to look at.
class LookAtObject final : public DisableMetaCamera {
 public:
  LookAtObject(const TutorialCommandLookAtObject& command, TutorialState& tutorial) {
    const ITutorialObjectHandler* object = tutorial.FindTutorialObject(command.m_objectKey);
    const auto place = object ? object->GetCameraPosition() : std::nullopt;
    auto& camera = Injection::Need<MapCamera>();
    constexpr float speed = 8;
    // A distance of 0 or less keeps the present one, so the camera moves sideways without zooming.
    const float distance = command.m_distance > 0 ? command.m_distance : camera.distance();
    if (place) camera.MoveToLookAtAndDistance(*place, distance, speed, false);
  }
};

// Holds a list still while the step runs, so that its target can't be scrolled away.
class DisableScroll final : public TutorialCommandProcessor {
 public:
  DisableScroll(const TutorialCommandDisableScroll& command, TutorialState& tutorial) {
    const ITutorialObjectHandler* object = tutorial.FindTutorialObject(command.m_objectKey);
    const SceneObject* shown = object ? object->GetSceneObject() : nullptr;
    m_view = shown ? shown->find<ScrollView>() : nullptr;
    if (m_view) m_view->setEnabled(false);
  }
  ~DisableScroll() override {
    if (m_view) m_view->setEnabled(true);
  }

 private:
  Weak<ScrollView> m_view;
};

// The list of a popup, to one of its entries or to a place: in a column between its end, 0, and its top, 1,
// in a row between its beginning and its end.
void scroll(const TutorialState& tutorial, const TutorialCommandSetScrollPosition& command) {
  const auto find = [&](const std::string& key) {
    const ITutorialObjectHandler* object = tutorial.FindTutorialObject(key);
    return object ? object->GetSceneObject() : nullptr;
  };
  const SceneObject* popup = find(command.m_objectKey);
  auto* view = popup ? popup->findBelow<ScrollView>() : nullptr;
  if (!view) return;
  // A list that scrolls both ways counts as a column.
  const bool isRow = !view->m_vertical;
  // Starts from the present position, so the direction that isn't meant keeps its value. The
  // reference below writes into this copy, and the list itself moves by the tween at the end.
  Vector2 to = view->normalizedPosition();
  float& place = isRow ? to.x : to.y;
  // An entry that isn't found is treated like none: the list goes to the position in the command.
  if (SceneObject* entry = find(command.m_scrollToThisTargetKey)) {
    const RectTransform& content = *view->m_content;
    const Vector2 hidden = content.size() - view->viewport().size();
    const Vector2 way = scrollPositionOf(*view, *entry) - content.m_anchoredPosition;
    const auto offset = float(command.m_scrollToThisTargetOffset);
    // From pixels to a share of what doesn't fit into the view, with opposite signs for rows and
    // columns. In a column 1000 high in a view of 400, 600 are hidden; a way of 150 with an offset
    // of 30 lowers the place by 180 / 600 = 0.3, so from 1 to 0.7. A list that fits completely
    // would divide by 0 or less without the lower bound.
    place -= (isRow ? way.x - offset : way.y + offset) / std::max(isRow ? hidden.x : hidden.y, 1.f);
    place = std::clamp(place, 0.f, 1.f);
  } else {
    place = command.m_normalizedPosition;
  }
  tweenScroll(*view, to, command.m_scrollTime);
}

// Unlike the processors, this isn't undone when the step ends; another command has to do that. An
// unknown key is passed over in silence.
void setShown(TutorialState& tutorial, const std::string& key, bool shown) {
  if (ITutorialObjectHandler* object = tutorial.FindTutorialObject(key)) object->SetShown(shown);
}

// Null if the object is unknown, isn't in the scene or has no animator; the commands that use it
// then do nothing.
Animator* animatorOf(const TutorialState& tutorial, const std::string& key) {
  const ITutorialObjectHandler* object = tutorial.FindTutorialObject(key);
  const SceneObject* shown = object ? object->GetSceneObject() : nullptr;
  return shown ? shown->find<Animator>() : nullptr;
}

}  // namespace

// A pair of types is for an effect that is kept while it lasts, a lambda for one that needs no
// object afterwards. A lambda that returns null leaves nothing to update or to undo.
void addScreenCommands(TutorialCommandKinds& kinds) {
  kinds.Add<TutorialCommandConfigure, Configure>();
  kinds.Add<TutorialCommandMask, Mask>();
  kinds.Add<TutorialCommandLockInput, LockInput>();
  kinds.Add<TutorialCommandShowArrow, ShowArrow>();
  kinds.Add<TutorialCommandAnimateAcrossGridTiles, AnimateAcrossGridTiles>();
  kinds.Add<TutorialCommandLookAtObject, LookAtObject>();
  kinds.Add<TutorialCommandDisableScroll, DisableScroll>();
  // The class takes neither command nor tutorial, so it can't be registered as a pair like those
  // above.
  kinds.Add<TutorialCommandDisableMetaCamera>(
      [](const auto&, TutorialState&) { return make<DisableMetaCamera>(); });
  kinds.Add<TutorialCommandMoveMetaCamera>([](const auto& command, TutorialState& tutorial) {
    const ITutorialObjectHandler* object = tutorial.FindTutorialObject(command.m_objectKey);
    const auto place = object ? object->GetCameraPosition() : std::nullopt;
    if (place) {
      // Moves without blocking the scrolling, and the step doesn't hold the camera afterwards;
      // LookAtObject does.
      Injection::Need<MapCamera>().MoveToPosition(*place, command.m_speed, false);
    } else {
      Log::Error("Tutorial Object does not implement ITutorialObjectCameraPositionProvider: " +
                 command.m_objectKey + " of " + tutorial.id());
    }
    return nullptr;
  });
  kinds.Add<TutorialCommandPlayCutscene>([](const auto& command, TutorialState&) {
    // The scene is put in the queue and not waited for. A step that has to wait for it needs a
    // condition.
    if (CutsceneDefinition* scene = command.m_cutscene.value())
      Injection::Need<ProgressionHandlingQueue>().Add(make<CutsceneQueueItem>(*scene));
    return nullptr;
  });
  kinds.Add<TutorialCommandShowGenericPopup>([](const auto& command, TutorialState&) {
    Injection::Need<MoravelUIPopupController>().ShowPopup(assetGuid(command.m_popup));
    return nullptr;
  });
  kinds.Add<TutorialCommandShow>([](const auto& command, TutorialState& tutorial) {
    setShown(tutorial, command.m_objectKey, true);
    return nullptr;
  });
  kinds.Add<TutorialCommandHide>([](const auto& command, TutorialState& tutorial) {
    setShown(tutorial, command.m_objectKey, false);
    return nullptr;
  });
  kinds.Add<TutorialCommandSetHudShown>([](const auto& command, TutorialState& tutorial) {
    // Outlasts the step: the HUD stays hidden until another command shows it or the tutorial is
    // destroyed.
    tutorial.SetHudVisible(command.m_shown);
    return nullptr;
  });
  kinds.Add<TutorialCommandAnimatorSetBool>([](const auto& command, TutorialState& tutorial) {
    if (auto* animator = animatorOf(tutorial, command.m_objectKey))
      animator->setBool(command.m_parameterName, command.m_active);
    return nullptr;
  });
  kinds.Add<TutorialCommandAnimatorSetTrigger>([](const auto& command, TutorialState& tutorial) {
    if (auto* animator = animatorOf(tutorial, command.m_objectKey))
      animator->setTrigger(command.m_parameterName);
    return nullptr;
  });
  kinds.Add<TutorialCommandSetScrollPosition>([](const auto& command, TutorialState& tutorial) {
    scroll(tutorial, command);
    return nullptr;
  });
  kinds.Add<TutorialCommandSendCompletionEvent>([](const auto& command, TutorialState& tutorial) {
    // The key serves as the name of the event here, not as that of an object; when it is empty,
    // the tutorial's own id is sent.
    track(TutorialStepCompleteEvent{command.m_objectKey.empty() ? tutorial.id() : command.m_objectKey,
                                    std::to_string(tutorial.stepIndex())});
    return nullptr;
  });
}

}  // namespace mirrowen
