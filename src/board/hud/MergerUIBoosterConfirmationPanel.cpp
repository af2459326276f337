/*
 * Shows what a booster does and turns the player's attempt into a move. SetItem takes the move
 * entity with the attempt and fills the panel from its booster; Confirm copies the attempt into a
 * BoosterTriggerAction. The entity is held weakly, and update hides the panel once the entity is
 * gone or has lost its attempt.
 */
#include "board/hud/MergerUIBoosterConfirmationPanel.h"

#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/entities/MoveActions.h"
#include "board/hud/SceneObjectActiveDictionary.h"
#include "board/moves/PlayerMoveFactory.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/BoosterDefinitions.h"
#include "content/data/gameplay/TriggerAndActivationComponents.h"
#include "content/data/gameplay/ViewAndSequenceComponents.h"
#include "engine/ComponentType.h"
#include "engine/canvas/Label.h"
#include "foundation/Injection.h"
#include "ui/localisation/Loc.h"
#include "ui/widgets/AssetImage.h"

namespace mirrowen {

COMPONENT_TYPE(MergerUIBoosterConfirmationPanel,
               AnimatedLayerElement,
               (m_picture,
                m_boosterDescriptionText,
                m_timeSkipTimerText,
                m_confirmationButtonText,
                m_timeSkipObjectParent,
                m_confirmationButtonWrapper),
               (Confirm))

void MergerUIBoosterConfirmationPanel::SetItem(PlayerMoveEntity& attempt, bool showConfirmationButton) {
  m_previewedEntity = &attempt;
  // The entity has to carry the attempt already, as get takes it for granted; the booster in it
  // may be null.
  const GameEntity* item = attempt.get<BoosterAttemptAction>().booster.get();
  const auto* type = item ? item->find<BoosterTypeComponent>() : nullptr;
  const BoosterTypeDefinition* booster = type ? type->config() : nullptr;
  const auto* skip = dynamic_cast<const BoosterInstantTimeSkipDefinition*>(booster);
  SceneObjectActiveDictionary shown;
  shown.SetState(m_confirmationButtonWrapper.get(), showConfirmationButton);
  shown.SetState(m_timeSkipObjectParent.get(), skip != nullptr);
  shown.Apply();
  // Without a booster type only the visibility above is set; picture and texts keep what they had.
  if (!booster) return;

  // item can't be null from here on, since booster was reached through it.
  const auto* view = item->definition()->GetComponentDefinition<ViewTemplateComponent::Definition>();
  if (m_picture && view) m_picture->Show(assetGuid(view->m_template));
  std::string text = Loc::Translate(booster->m_activationConfirmationDescription);
  if (skip) {
    // For a skip of 30 minutes, "mins" in the description becomes 30, and the timer label reads 30
    // with the translated abbreviation behind it.
    const std::string minutes = std::to_string(skip->m_minutesToSkip);
    text = Loc::DoReplacement(std::move(text), "mins", minutes);
    if (m_timeSkipTimerText) {
      m_timeSkipTimerText->m_text = minutes + Loc::GetTranslationById("liveops-timer-abrv-minute-multiple");
    }
  }
  if (m_boosterDescriptionText) m_boosterDescriptionText->m_text = text;
  if (m_confirmationButtonText) {
    m_confirmationButtonText->m_text = Loc::Translate(booster->m_confirmationButtonDescription);
  }
}

void MergerUIBoosterConfirmationPanel::Confirm() {
  const BoosterAttemptAction* attempt =
      m_previewedEntity ? m_previewedEntity->find<BoosterAttemptAction>() : nullptr;
  if (!attempt) return;
  // Copied before the factory gets the entity, so the values hold whatever happens to its
  // components there.
  const BoosterAttemptAction chosen = *attempt;
  // The cast makes the assignment fill only the part that the trigger shares with the attempt;
  // fields of its own stay as they were created.
  static_cast<BoosterAttemptAction&>(
      Injection::Need<Contexts>()
          .playerMove()
          .entityFactory()
          .CreateNewActionOrExtend<BoosterTriggerAction>(m_previewedEntity.get())
          .get<BoosterTriggerAction>()) = chosen;
  Hide();
}

void MergerUIBoosterConfirmationPanel::update() {
  if (!m_previewedEntity || !m_previewedEntity->has<BoosterAttemptAction>()) Hide();
}

void MergerUIBoosterConfirmationPanel::DoCompleteHide() {
  AnimatedLayerElement::DoCompleteHide();
  // Let go of before the event goes out, so that a listener that calls SetItem at once keeps its
  // new entity.
  m_previewedEntity.reset();
  Injection::Need<EventDispatcher>().Dispatch(BoosterPanelClosedEvent());
}

}  // namespace mirrowen
