#include <algorithm>
#include <cmath>

#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/grid/GridLayoutController.h"
#include "board/grid/IGridHandler.h"
#include "board/hud/AbstractMergerUIGoalsItem.h"
#include "board/hud/MergerUIGoalsController.h"
#include "board/rules/BoardItemSolver.h"
#include "board/rules/GeneratorSolver.h"
#include "content/CMSService.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/GeneratorComponents.h"
#include "content/data/gameplay/ItemBasicComponents.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/shared/ContentDatabase.h"
#include "content/data/tutorials/TutorialBoardCommands.h"
#include "content/data/tutorials/TutorialConfigs.h"
#include "content/data/tutorials/TutorialDefinitions.h"
#include "content/data/tutorials/TutorialGameCommands.h"
#include "content/data/tutorials/TutorialScreenCommands.h"
#include "content/framework/KindsOf.h"
#include "engine/Preferences.h"
#include "engine/Tween.h"
#include "engine/World.h"
#include "engine/assets/Assets.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/RectTransform.h"
#include "engine/canvas/ScrollView.h"
#include "engine/draw/Picture.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "meta/ITutorialManager.h"
#include "meta/collection/CardLessons.h"
#include "meta/collection/CollectionManager.h"
#include "meta/notifications/LocalNotificationManager.h"
#include "meta/popups/MetaSettingsPopup.h"
#include "meta/tutorials/TutorialBoardRestrictions.h"
#include "meta/tutorials/TutorialConfigurable.h"
#include "meta/tutorials/TutorialProcessors.h"
#include "meta/tutorials/TutorialState.h"
#include "meta/tutorials/TutorialTriggers.h"
#include "services/AnalyticsEvents.h"
#include "ui/effects/ScrollUtilities.h"
#include "ui/framework/OstrelUIController.h"
#include "ui/highlight/MoravelUIHighlightController.h"
#include "ui/input/MoravelUIInputInterceptorController.h"
#include "ui/localisation/Loc.h"

namespace mirrowen {
namespace {

class Configure final : public TutorialCommandProcessor {
 public:
  Configure(const TutorialCommandConfigure& command, TutorialState& tutorial)
      : m_persists(command.m_persistBeyondStep) {
    const ITutorialObjectHandler* object = tutorial.FindTutorialObject(command.m_objectKey);
    SceneObject* shown = object ? object->GetSceneObject() : nullptr;
    m_widget = shown ? shown->find<TutorialConfigurable>() : nullptr;
    if (!m_widget) return;
    for (const Ref<TutorialConfig>& config : command.m_configs) configure(tutorial, config.get());
    m_widget->Show();
  }
  ~Configure() override {
    if (m_widget && !m_persists) m_widget->Hide();
  }

 private:
  void configure(const TutorialState& tutorial, const TutorialConfig* config) {
    if (const auto* text = dynamic_cast<const TutorialConfigText*>(config)) {
      const auto* lesson = dynamic_cast<const TutorialDefinition*>(&tutorial.definition());
      std::string words = Loc::Translate(text->m_text);
      if (lesson) {
        for (const auto& [key, value] : lesson->m_stringReplacements) {
          words = Loc::DoReplacement(std::move(words), key, value);
        }
      }
      m_widget->SetConfigureString(text->m_fieldKey, words);
    } else if (const auto* sprite = dynamic_cast<const TutorialConfigSprite*>(config)) {
      auto& assets = Injection::Need<Assets>();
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
    if (!first) std::swap(first, second);
    if (!m_controller || !first) return;
    std::vector<Vector2Int> tiles = first->GetTiles();
    if (second) {
      const std::vector<Vector2Int> more = second->GetTiles();
      tiles.insert(tiles.end(), more.begin(), more.end());
    }
    if (!tiles.empty()) {
      m_controller->ShowScreenArea(ScreenAreaOfTiles(tiles));
    } else if (SceneObject* shown = first->GetSceneObject()) {
      command.m_overlayInsteadBorder ? m_controller->TrackObjectOverlay(*shown)
                                     : m_controller->TrackObject(*shown);
    } else {
      m_controller->ShowScreenFade();
    }
  }
  ~Mask() override {
    if (!m_controller || m_persists) return;
    m_controller->highlightInstance().StopTrackingObjects();
    m_controller->highlightInstance().Hide();
  }

 private:
  const bool m_persists;
  Weak<MoravelUIHighlightController> m_controller;
};

class InputCommand : public TutorialCommandProcessor {
 public:
  ~InputCommand() override {
    if (auto* screen = Injection::Get<OstrelUIController>())
      screen->inputInterceptor()->InterceptNothing(this);
  }
  bool restrictsInput() const override { return true; }

 protected:
  static MoravelUIInputInterceptorController* interceptor() {
    auto* screen = Injection::Get<OstrelUIController>();
    return screen ? screen->inputInterceptor() : nullptr;
  }
};

class LockInput final : public InputCommand {
 public:
  LockInput(const TutorialCommandLockInput& command, TutorialState& tutorial) {
    const ITutorialObjectHandler* object = tutorial.FindTutorialObject(command.m_objectKey);
    if (!interceptor()) return;
    SceneObject* shown = object ? object->GetSceneObject() : nullptr;
    const Button* button = object && !command.m_dontSearchForButton ? object->GetButton() : nullptr;
    if (!object) {
      interceptor()->InterceptEverything(this);
    } else if (button) {
      interceptor()->InterceptInputExcept(button->object());
    } else if (shown) {
      interceptor()->InterceptInputExcept(*shown);
    } else if (!object->GetTiles().empty()) {
      interceptor()->InterceptInputExcept(object->GetScreenArea());
    }
  }
};

// Only the board can be touched, and there only what the restriction allows.
class RestrictBoard final : public InputCommand {
 public:
  explicit RestrictBoard(Ref<AbstractBoardRestriction> restriction) : m_restriction(std::move(restriction)) {
    const auto& handler = Injection::Need<IGridHandler>();
    Injection::Need<IBoardRestrictions>().AddBoardRestriction(m_restriction);
    if (interceptor() && handler.gridLayout()) {
      interceptor()->InterceptInputExcept(handler.gridLayout()->GetScreenCoordinates());
    }
  }
  ~RestrictBoard() override {
    if (auto* restrictions = Injection::Get<IBoardRestrictions>())
      restrictions->RemoveBoardRestriction(*m_restriction);
  }

 private:
  const Ref<AbstractBoardRestriction> m_restriction;
};

// Puts something that stands in the middle of its parent to a place on the screen.
void placeAt(SceneObject& pointer, Vector2 screenPoint, Vector2 offset = {}) {
  RectTransform& rect = needRect(pointer);
  rect.m_anchorMin = rect.m_anchorMax = {0.5f, 0.5f};
  rect.m_anchoredPosition = needRect(*pointer.parent()).toLocal(screenPoint) + offset;
}

class ShowArrow final : public TutorialCommandProcessor {
 public:
  ShowArrow(const TutorialCommandShowArrow& command, TutorialState& tutorial)
      : m_target(tutorial.FindTutorialObject(command.m_objectKey)),
        m_anchor{std::clamp(command.m_anchor.x, 0.f, 1.f), std::clamp(command.m_anchor.y, 0.f, 1.f)},
        m_offset(command.m_pixelOffset),
        m_arrow(m_target ? tutorial.MakePointer(command.m_template, command.m_settingsLayer) : nullptr) {
    if (!m_arrow) return;
    if (command.m_flip) m_arrow->place.scale.x *= -1;
    if (std::abs(command.m_rotation) >= 1) m_arrow->place.rotation = turnedBy(command.m_rotation);
    UpdateCommand();
  }
  ~ShowArrow() override {
    if (m_arrow) m_arrow->destroy();
  }
  void UpdateCommand() override {
    if (!m_arrow || !m_target) return;
    const Rect area = m_target->GetScreenArea();
    placeAt(*m_arrow, {area.x + area.width * m_anchor.x, area.y + area.height * m_anchor.y}, m_offset);
  }

 private:
  const Weak<ITutorialObjectHandler> m_target;
  const Vector2 m_anchor, m_offset;
  const Weak<SceneObject> m_arrow;
};

class FocusCustomer final : public TutorialCommandProcessor {
 public:
  FocusCustomer(const TutorialCommandFocusCustomer& command, TutorialState& tutorial) {
    const ITutorialObjectHandler* object = tutorial.FindTutorialObject(command.m_objectKey);
    SceneObject* shown = object ? object->GetSceneObject() : nullptr;
    auto* customer = shown ? shown->find<AbstractMergerUIGoalsItem>() : nullptr;
    if (customer && TutorialTriggers::Customers())
      TutorialTriggers::Customers()->ScrollToTarget(customer, 0, 0.3f);
  }
};

// A finger glides from one object to the other, over and over.
class AnimateAcrossGridTiles final : public TutorialCommandProcessor {
 public:
  AnimateAcrossGridTiles(const TutorialCommandAnimateAcrossGridTiles& command, TutorialState& tutorial)
      : m_start(tutorial.FindTutorialObject(command.m_startObjectKey)),
        m_end(tutorial.FindTutorialObject(command.m_endObjectKey)) {
    const TutorialConfiguration* configuration =
        CMS::content() ? CMS::content()->m_tutorialConfiguration.get() : nullptr;
    if (const auto* usual = configuration ? configuration->m_defaultAnimateAcrossTiles.get() : nullptr) {
      m_timing = {usual->m_timePerTile, usual->m_startDelay, usual->m_endDelay, usual->m_restartDelay};
      m_finger = tutorial.MakePointer(usual->m_template, false);
    }
    if (command.m_useCustomTiming) {
      m_timing = {command.m_timePerTile, command.m_startDelay, command.m_endDelay, command.m_restartDelay};
    }
    if (command.m_useCustomTemplate && command.m_template) {
      if (m_finger) m_finger->destroy();
      m_finger = tutorial.MakePointer(command.m_template, false);
    }
    UpdateCommand();
  }
  ~AnimateAcrossGridTiles() override {
    if (m_finger) m_finger->destroy();
  }
  void UpdateCommand() override {
    if (!m_finger || !m_start || !m_end) return;
    const auto middle = [](const ITutorialObjectHandler& object) {
      const Rect area = object.GetScreenArea();
      return Vector2{area.x + area.width / 2, area.y + area.height / 2};
    };
    const Vector2 from = middle(*m_start), way = middle(*m_end) - from;
    const float cell = std::max(1.f, m_start->GetScreenArea().width);
    const float glide = std::max(0.1f, m_timing.perTile * std::hypot(way.x, way.y) / cell);
    m_time += float(m_finger->world().time.unscaledDelta);
    const float visible = m_timing.before + glide + m_timing.after;
    if (m_time > visible + m_timing.pause) m_time = 0;
    m_finger->setActive(m_time <= visible);
    const float at = eased(Ease::InOutSine, std::clamp((m_time - m_timing.before) / glide, 0.f, 1.f));
    placeAt(*m_finger, from + way * at);
  }

 private:
  // In seconds.
  struct Timing {
    float perTile = 0.25f, before = 0, after = 0, pause = 1;
  };
  const Weak<ITutorialObjectHandler> m_start, m_end;
  Timing m_timing;
  float m_time = 0;
  Weak<SceneObject> m_finger;
};

std::deque<GameEntityDefinition*> itemsOf(const TutorialCommandRestrictGeneration& command) {
  std::deque<GameEntityDefinition*> items;
  for (const Ref<LevelLayoutItem>& entry : command.m_generatedEntities) {
    GameEntityDefinition* item = entry ? entry->GetGameEntityDefinition() : nullptr;
    if (item) items.push_back(item);
  }
  return items;
}

void select(const ITutorialObjectHandler* object) {
  GameEntity* item = object ? object->GetGameEntity() : nullptr;
  // A bubble is selected with what is in it.
  if (const auto* follow = item ? item->find<FollowComponent>() : nullptr) item = follow->entity.get();
  auto& items = Injection::Need<BoardItemSolver>();
  if (!item || !item->has<SelectableComponent>()) return;
  items.ForceDeselect();
  item->set<SelectedComponent>();
}

// Who is to learn how generators are woken needs some that rest. Those that really do go on.
void letGeneratorsRest(int32_t minutes) {
  const auto& awake = Injection::Need<Contexts>().game().GetGroup(
      GameMatcher()
          .AllOf<GeneratorComponent>()
          .NoneOf<GeneratorTemporary, ChargeTimerComponent, BufferChargeTimerComponent>());
  for (GameEntity* generator : awake.GetEntities()) {
    generator->set<TutorialChargeTimerComponent>(boardNow() - TimeSpan::fromMinutes(minutes), TimeSpan());
  }
}

// The list of a popup, to one of its entries or to a place between its end, 0, and its top, 1.
void scroll(const TutorialState& tutorial, const TutorialCommandSetScrollPosition& command) {
  const auto find = [&](const std::string& key) {
    const ITutorialObjectHandler* object = tutorial.FindTutorialObject(key);
    return object ? object->GetSceneObject() : nullptr;
  };
  const SceneObject* popup = find(command.m_objectKey);
  auto* view = popup ? popup->findBelow<ScrollView>() : nullptr;
  if (!view) return;
  const float time = command.m_scrollTime;
  if (SceneObject* entry = find(command.m_scrollToThisTargetKey)) {
    RectTransform& content = *view->m_content;
    tweenMember(
        view->world(), content, content.m_anchoredPosition.y, scrollPositionOf(*view, *entry).y, time);
  } else {
    tweenValue(view->world(),
               *view,
               view->normalizedPosition().y,
               command.m_normalizedPosition,
               time,
               [view](float at) {
                 view->setNormalizedPosition({0, at});
               });
  }
}

Ref<ITutorialObjectHandler> objectOf(TutorialState& tutorial, const std::string& key) {
  return Ref(tutorial.FindTutorialObject(key));
}

// A new command takes its class and a line here.
const auto& tutorialCommands() {
  static const auto kinds =
      KindsOf<TutorialCommandProcessor, const TutorialCommand, TutorialState&>()
          .Add<TutorialCommandConfigure, Configure>()
          .Add<TutorialCommandMask, Mask>()
          .Add<TutorialCommandLockInput, LockInput>()
          .Add<TutorialCommandShowArrow, ShowArrow>()
          .Add<TutorialCommandFocusCustomer, FocusCustomer>()
          .Add<TutorialCommandAnimateAcrossGridTiles, AnimateAcrossGridTiles>()
          .Add<TutorialCommandSetHudShown>([](const auto& command, TutorialState& tutorial) {
            tutorial.SetHudVisible(command.m_shown);
            return nullptr;
          })
          .Add<TutorialCommandRestrictMerge>([](const auto& command, TutorialState& tutorial) {
            return make<RestrictBoard>(make<BoardMergeRestriction>(
                objectOf(tutorial, command.m_startObjectKey), objectOf(tutorial, command.m_targetObjectKey)));
          })
          .Add<TutorialCommandRestrictDrag>([](const auto& command, TutorialState& tutorial) {
            return make<RestrictBoard>(make<BoardDragRestriction>(
                objectOf(tutorial, command.m_startObjectKey), objectOf(tutorial, command.m_endObjectKey)));
          })
          .Add<TutorialCommandRestrictActivation>([](const auto& command, TutorialState& tutorial) {
            return make<RestrictBoard>(
                make<BoardObjectActivationRestriction>(objectOf(tutorial, command.m_objectKey)));
          })
          .Add<TutorialCommandRestrictStoragePut>([](const auto& command, TutorialState& tutorial) {
            return make<RestrictBoard>(
                make<BoardObjectStoragePutRestriction>(objectOf(tutorial, command.m_objectKey)));
          })
          .Add<TutorialCommandRestrictSelection>([](const auto& command, TutorialState& tutorial) {
            if (command.m_forceDeselect) Injection::Need<BoardItemSolver>().ForceDeselect();
            return make<RestrictBoard>(
                make<BoardSelectionRestriction>(objectOf(tutorial, command.m_objectKey)));
          })
          .Add<TutorialCommandRestrictGeneration>([](const auto& command, TutorialState& tutorial) {
            return make<RestrictBoard>(
                make<GeneratorObjectRestriction>(objectOf(tutorial, command.m_objectKey), itemsOf(command)));
          })
          .Add<TutorialCommandRestrictChargeTimer>([](const auto&, TutorialState&) {
            return make<RestrictBoard>(make<DefaultChargeTimerRestriction>());
          })
          .Add<TutorialCommandRestrictAndSetChargeTimer>([](const auto& command, TutorialState&) {
            letGeneratorsRest(command.m_chargeTime);
            return make<RestrictBoard>(make<DefaultChargeTimerRestriction>());
          })
          .Add<TutorialCommandSelectBoardItem>([](const auto& command, TutorialState& tutorial) {
            select(tutorial.FindTutorialObject(command.m_objectKey));
            return nullptr;
          })
          .Add<TutorialCommandSetTutorialCompleted>([](const auto& command, TutorialState& tutorial) {
            const auto* lesson = dynamic_cast<const TutorialDefinition*>(&tutorial.definition());
            const TutorialIdentifier* learnt = command.m_tutorialToComplete.value();
            if (!learnt && lesson) learnt = lesson->m_identifier.value();
            if (learnt) Injection::Need<ITutorialManager>().SetTutorialCompleted(CmsId(*learnt));
            return nullptr;
          })
          .Add<TutorialCommandSetScrollPosition>([](const auto& command, TutorialState& tutorial) {
            scroll(tutorial, command);
            return nullptr;
          })
          .Add<TutorialCommandMarkAllCollectionAlbumsAsSeen>([](const auto&, TutorialState&) {
            Injection::Need<CollectionManager>().AcknowledgeAllRoomsUnlock();
            return nullptr;
          })
          .Add<TutorialCommandPrestigeCardTutorialPack>([](const auto&, TutorialState&) {
            CardLessons::GivePrestigePack();
            return nullptr;
          })
          .Add<TutorialCommandSendCompletionEvent>([](const auto& command, TutorialState& tutorial) {
            track(TutorialStepCompleteEvent{command.m_objectKey.empty() ? tutorial.id() : command.m_objectKey,
                                            std::to_string(tutorial.stepIndex())});
            return nullptr;
          })
          .Add<TutorialCommandNotificationsPermission>([](const auto&, TutorialState&) {
            if (Injection::Need<Preferences>().getInt(MetaSettingsPopup::s_notifPrefsKey) == 1)
              Injection::Need<LocalNotificationManager>().RequestPermission();
            return nullptr;
          })
          .Add<TutorialCommandNotificationsPermissionPrompt>([](const auto&, TutorialState&) {
            auto& preferences = Injection::Need<Preferences>();
            preferences.setInt(MetaSettingsPopup::s_notifPrefsKey, 1);
            preferences.save();
            return nullptr;
          });
  return kinds;
}

}  // namespace

bool IsTutorialCommandPlayed(const VeskItem& command) { return tutorialCommands().Plays(command); }

Ref<TutorialCommandProcessor> MakeTutorialCommand(TutorialState& tutorial, const TutorialCommand& command) {
  if (!IsTutorialCommandPlayed(command))
    Log::Error("No lesson can do a " + std::string(command.recordType().name));
  return tutorialCommands().Create(command, tutorial);
}

}  // namespace mirrowen
