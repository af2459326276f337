/*
 * Turns what an item's state means into what is seen: animator parameters, shown or hidden parts,
 * a picture, a turn or a nudge of the item. Initialize gathers the animators and ends in OnReset,
 * so an interpreter starts from its resting look; the later calls change that look.
 * PlaceholderInterpreter is no component: it stores calls and replays them through TransferTo.
 */
#include "board/view/Interpreters.h"

#include <cmath>

#include "board/view/AbstractEntitySceneObject.h"
#include "board/view/BoardGraphics.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "engine/Tween.h"
#include "engine/animation/Animator.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Image.h"
#include "foundation/Injection.h"
#include "foundation/ManagedPool.h"
#include "meta/rewards/RewardSettingsController.h"
#include "ui/widgets/AssetImage.h"

namespace mirrowen {

// The second argument names the base, and the brackets hold only the fields that the class itself
// adds. So m_display stands at DisplayInterpreter and is not repeated by the types derived from
// it.
COMPONENT_TYPE(AbstractInterpreterBehaviour, Component, ())
COMPONENT_TYPE(AnimatorInterpreter, AbstractInterpreterBehaviour, ())
COMPONENT_TYPE(ItemStateInterpreter, AbstractInterpreterBehaviour, ())
COMPONENT_TYPE(AimInterpreter, AbstractInterpreterBehaviour, (m_itemContainer))
COMPONENT_TYPE(HintInterpreter,
               AbstractInterpreterBehaviour,
               (m_itemContainer, m_animateTime, m_hintDistance))
COMPONENT_TYPE(SpriteChooserInterpreter, AbstractInterpreterBehaviour, (m_image, m_sprites))
COMPONENT_TYPE(DisplayInterpreter, AbstractInterpreterBehaviour, (m_display))
COMPONENT_TYPE(AlertDisplayInterpreter, DisplayInterpreter, ())
COMPONENT_TYPE(MergeCandidateInterpreter, DisplayInterpreter, ())
COMPONENT_TYPE(MergePathInterpreter, DisplayInterpreter, ())
COMPONENT_TYPE(ChargeTimerInterpreter, DisplayInterpreter, (m_ring, m_item))
COMPONENT_TYPE(RecipeIconInterpreter, DisplayInterpreter, (m_icon))
COMPONENT_TYPE(ConsumeBlockerInterpreter, DisplayInterpreter, (m_requiredItem))
COMPONENT_TYPE(GeneratorInventoryInterpreter,
               AbstractInterpreterBehaviour,
               (m_itemsCostDisplay, m_itemsRequiredDisplay, m_openedDisplay, m_requiredItem, m_energyIcon))

namespace {

// What an item looks like in a bubble of another.
void showItem(const GameEntityDefinition& item, const Weak<SpriteInstancePlaceholder>& placeholder) {
  auto& pool = Injection::Need<AddressableManagedPool>();
  const ViewTemplateComponent::Definition* view = item.GetViewTemplateDefinition();
  // Without a placeholder or a view template nothing is linked, and the placeholder is left as it
  // was.
  if (placeholder && view) pool.LinkPlaceholder(assetGuid(view->m_template), *placeholder);
}

}  // namespace

AbstractEntitySceneObject* AbstractInterpreterBehaviour::entitySceneObject() const {
  // Only Initialize fills the handle, and it takes an AbstractEntitySceneObject, so the unchecked
  // downcast holds. The header merely declares that class, which is why the cast has to stand
  // here.
  return static_cast<AbstractEntitySceneObject*>(m_entitySceneObject.get());
}

// May run again: the old list is cleared first, so no animator is told twice. Inactive objects are
// searched too, since a display that an earlier reset has hidden would otherwise lose its
// animators. OnReset comes last because some overrides already speak to the animators.
void AbstractInterpreterBehaviour::Initialize(AbstractEntitySceneObject& entitySceneObject) {
  m_entitySceneObject = &entitySceneObject;
  m_animators.clear();
  for (Animator* animator : object().findAllBelow<Animator>(Inactive::Include))
    m_animators.push_back(animator);
  OnInitialize();
  OnReset();
}

void AbstractInterpreterBehaviour::setTrigger(std::string_view name) const {
  for (const Weak<Animator>& animator : m_animators) {
    // The list is not refreshed between calls of Initialize, so an animator that has gone since
    // then is skipped here.
    if (animator) animator->setTrigger(name);
  }
}

void AbstractInterpreterBehaviour::setBool(std::string_view name, bool value) const {
  for (const Weak<Animator>& animator : m_animators) {
    if (animator) animator->setBool(name, value);
  }
}

// Works by the interfaces that the interpreter has, and one may have none of them. The triggers
// are moved out, so the first animator interpreter gets them and a second one gets nothing. The
// hint and the sprite index stay and can be handed to several.
void PlaceholderInterpreter::TransferTo(AbstractInterpreterBehaviour& interpreter) {
  if (auto* animator = dynamic_cast<IAnimatorInterpreter*>(&interpreter)) {
    for (const std::string& trigger : std::exchange(m_triggers, {})) animator->SetTrigger(trigger);
  }
  auto* hint = dynamic_cast<IHintInterpreter*>(&interpreter);
  // The flag decides and not the direction, because a zero direction is a hint as well. Without an
  // active hint the interpreter is not touched.
  if (hint && m_hint.isActive) hint->SetHint(m_hint.direction);
  if (auto* sprites = dynamic_cast<ISpriteChooserInterpreter*>(&interpreter))
    sprites->SetSprite(m_spriteIndex);
}

void AnimatorInterpreter::OnReset() {
  for (const Weak<Animator>& animator : animators()) {
    if (animator) animator->resetParameters();
  }
}

// Writes only where the value differs, and goes on after the first change so that all animators
// end up equal. With two animators at 3 and 5, setting 5 changes the first and returns true; the
// same call again returns false, as it does when there are no animators.
bool ItemStateInterpreter::Set(std::string_view parameter, int32_t value) const {
  bool isNew = false;
  for (const Weak<Animator>& animator : animators()) {
    if (!animator || animator->getInteger(parameter) == value) continue;
    animator->setInteger(parameter, value);
    isNew = true;
  }
  return isNew;
}

void AimInterpreter::Aim(Vector2 way) {
  if (!m_itemContainer) return;
  // The arguments are swapped, x before y, so that the angle is measured from straight up. It is
  // halved for the quaternion below: (1, 0) gives an angle of 90 degrees, half is -45, and z and w
  // become about -0.71 and 0.71, which turns up into right.
  const float half = way == Vector2() ? 0 : -std::atan2(way.x, way.y) / 2;
  m_itemContainer->place.rotation = {0, 0, std::sin(half), std::cos(half)};
}

void HintInterpreter::SetHint(Vector3 direction) {
  // Ends an earlier hint first and brings the container home, so that two tweens never move it at
  // once.
  stop();
  m_targetDirection = direction;
  m_hintActive = true;
  // Flag, direction and animators are set before the container is checked, so a hint counts as
  // active even where nothing can be moved.
  setBool("Hint", true);
  if (!m_itemContainer) return;
  // There and back, for as long as the hint lasts: quickly off, slowly home. What goes nowhere swells.
  const Vector3 reach = direction * m_hintDistance;
  const float swell = direction == Vector3() ? 0.12f : 0;
  const auto lean = [this, reach, swell](float at) {
    // Rises from 0 to 1 in the first quarter and falls back over the rest: 0.125 gives 0.5, 0.25
    // gives 1, 0.625 gives 0.5 again. Both ends are 0, so the start of the next round shows no
    // jump.
    const float part = at < 0.25f ? at * 4 : (1 - at) / 0.75f;
    // Asked at every step, since the container may go while the tween still runs.
    if (!m_itemContainer) return;
    m_itemContainer->place.position = reach * part;
    m_itemContainer->place.scale = Vector3{1, 1, 1} * (1 + swell * part);
  };
  m_animateTween = tweenValue(world(), *m_itemContainer, 0.f, 1.f, m_animateTime, lean);
  // Linear, because the lambda does the shaping itself; another ease would move the turning point
  // away from a quarter of m_animateTime.
  m_animateTween->ease(Ease::Linear).repeat(0);
}

void HintInterpreter::RemoveHint() {
  m_hintActive = false;
  m_targetDirection = {};
  setBool("Hint", false);
  stop();
}

// Without a tween the container is left alone. The tween is killed before the container is
// checked, so it ends even when the container has gone. The flag and the direction are kept; only
// RemoveHint clears them.
void HintInterpreter::stop() {
  if (!m_animateTween) return;
  m_animateTween->kill();
  m_animateTween.reset();
  if (!m_itemContainer) return;
  m_itemContainer->place.position = {};
  m_itemContainer->place.scale = {1, 1, 1};
}

void SpriteChooserInterpreter::SetSprite(int32_t spriteIndex) {
  if (spriteIndex < 0 || size_t(spriteIndex) >= m_sprites.size()) return;
  // Remembered before the image is checked, so GetCurrentSpriteIndex reports the choice even
  // without an image.
  m_spriteIndex = spriteIndex;
  if (!m_image) return;
  m_image->m_picture = m_sprites[size_t(spriteIndex)];
  // Also brings the image back when a picture follows an index that had none.
  m_image->setEnabled(bool(m_image->m_picture));
}

void DisplayInterpreter::show(bool visible) const { setActive(m_display, visible); }

void ChargeTimerInterpreter::ShowProgress(float progress) {
  m_showing = true;
  show(true);
  if (m_ring) m_ring->m_fillAmount = progress;
  if (m_item) m_item->m_alpha = 0.6f;
}

void ChargeTimerInterpreter::Hide() {
  m_showing = false;
  show(false);
  // Full opacity is written on every reset too, not only after ShowProgress.
  if (m_item) m_item->m_alpha = 1;
}

void RecipeIconInterpreter::SetRecipeIcon(Color color) {
  show(true);
  if (m_icon) m_icon->m_color = color;
}

void ConsumeBlockerInterpreter::SetRequiredItems(const GameEntityDefinition& requiredItem) {
  show(true);
  showItem(requiredItem, m_requiredItem);
}

void GeneratorInventoryInterpreter::SetItemsInInventory(int32_t items,
                                                        CurrencyId cost,
                                                        const GameEntityDefinition* requiredItem) {
  // Kept in a field so that ShowItemCostDisplay can restore the right state after
  // HideItemCostDisplay. This method shows the display itself, so a caller that wants it hidden
  // has to hide it again afterwards.
  m_shouldShowItemCostDisplay = cost != CurrencyId::None && items > 0;
  ShowItemCostDisplay();
  const auto& rewards = Injection::Need<RewardSettingsController>();
  // The icon is loaded only when a different currency is to be shown. A reset passes None and
  // leaves m_shownEnergy alone, so the same currency needs no second load.
  if (m_shouldShowItemCostDisplay && m_energyIcon && m_shownEnergy != cost) {
    m_shownEnergy = cost;
    if (const auto* look = rewards.GetRewardSettingsForCurrencyId(cost)) {
      m_energyIcon->Show(assetGuid(look->m_icon));
    }
  }
  setActive(m_itemsRequiredDisplay, requiredItem != nullptr);
  if (requiredItem) showItem(*requiredItem, m_requiredItem);
  setBool("Inventory_HasItems", items > 0);
}

void GeneratorInventoryInterpreter::SetOpened(bool isOpened) const { setActive(m_openedDisplay, isOpened); }

void GeneratorInventoryInterpreter::HideItemCostDisplay() const { setActive(m_itemsCostDisplay, false); }

void GeneratorInventoryInterpreter::ShowItemCostDisplay() const {
  setActive(m_itemsCostDisplay, m_shouldShowItemCostDisplay);
}

}  // namespace mirrowen
