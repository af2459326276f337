/*
 * Shows the stock and the timers of a selected generator and its buffer, and lets a tester change
 * them while the game runs. Each update picks the generator to show and refreshes the texts, while
 * input fields hand their text to a matching FinishEdit method. m_edited marks the field being
 * typed in: it holds back the refresh of that field and the change to another generator until the
 * edit ends. The clear methods for the timers go through the same edit methods as typed text.
 */
#include "debug/DebugGeneratorInfoPanel.h"

#include <charconv>
#include <optional>

#include "board/GameEvents.h"
#include "board/entities/GameComponents.h"
#include "board/entities/GameEntity.h"
#include "board/hud/CoreInfoPanel.h"
#include "board/rules/GeneratorSolver.h"
#include "board/screen/GameplayScreenController.h"
#include "content/data/gameplay/GeneratorComponents.h"
#include "engine/ComponentType.h"
#include "engine/Hash.h"
#include "engine/World.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Template.h"
#include "engine/canvas/InputField.h"
#include "engine/canvas/Label.h"
#include "foundation/Injection.h"

namespace mirrowen {

SCREEN_TYPE(DebugGeneratorInfoPanel,
            Component,
            (m_name,
             m_rows,
             m_inventoryMax,
             m_bufferMax,
             m_invCdnMax,
             m_bufCdnMax,
             m_invInputField,
             m_bufInputField,
             m_invCdnField,
             m_bufCdnField),
            (EmptyInv, EmptyBuf, ClearICdn, ClearBCdn))

bool DebugGeneratorInfoPanel::Toggle() {
  // Weak, so it reads as empty again once the panel is destroyed, and the next call makes a new
  // one.
  static Weak<SceneObject> shown;
  if (shown) {
    shown->destroy();
    return false;
  }
  const Ref<Object> source =
      Injection::Need<Assets>().loadNow(guidOfPath("templates/debug/DebugGeneratorInfoPanel"));
  if (const auto* panel = dynamic_cast<const Template*>(source.get()))
    shown = &panel->instantiate(Injection::Need<World>().root());
  return bool(shown);
}

// 75:09, however many minutes there are.
static std::string toMinutes(TimeSpan time) {
  // A timer that has run past its end gives a negative rest, which is shown as 00:00.
  const int64_t seconds = std::max<int64_t>(int64_t(time.totalSeconds()), 0);
  const auto two = [](int64_t number) { return (number < 10 ? "0" : "") + std::to_string(number); };
  return two(seconds / 60) + ":" + two(seconds % 60);
}

static std::optional<int32_t> toNumber(std::string_view text) {
  int32_t number = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  // The whole text has to be a number: "12a", an empty text, "-1" and values too large for 32 bits
  // are refused.
  const bool isNumber = error == std::errc() && end == text.data() + text.size() && number >= 0;
  return isNumber ? std::optional(number) : std::nullopt;
}

// Minutes alone will do.
static std::optional<TimeSpan> toTime(std::string_view text) {
  const size_t colon = text.find(':');
  const auto minutes = toNumber(text.substr(0, colon));
  // "2:30" gives 150 seconds and "5" gives 300. "1:" and "1:75" are refused, the first for its
  // empty seconds and the second for seconds above 59.
  const auto seconds = colon == text.npos ? std::optional(0) : toNumber(text.substr(colon + 1));
  if (!minutes || !seconds || *seconds > 59) return std::nullopt;
  return TimeSpan::fromSeconds(60.0 * *minutes + *seconds);
}

template <class Timer>
static void setRest(GameEntity& generator, TimeSpan whole, TimeSpan rest) {
  // The timer stores when it began and how long it has run, not what is left. With 600 seconds in
  // whole and 150 to go, it is set as begun 450 seconds ago.
  generator.set<Timer>(boardNow() - (whole - rest), whole - rest);
}

template <class Timer>
static std::string restOf(const GameEntity& generator, TimeSpan whole) {
  const auto* timer = generator.find<Timer>();
  // The reverse of setRest: 450 seconds run out of 600 read as 02:30. Without a timer there is
  // nothing to wait for, hence 00:00.
  return toMinutes(timer ? whole - timer->timeSinceStart : TimeSpan());
}

void DebugGeneratorInfoPanel::onCreated() {
  listen(m_invInputField, &DebugGeneratorInfoPanel::FinishEditInventory);
  listen(m_bufInputField, &DebugGeneratorInfoPanel::FinishEditBufInv);
  listen(m_invCdnField, &DebugGeneratorInfoPanel::FinishEditInvCdn);
  listen(m_bufCdnField, &DebugGeneratorInfoPanel::FinishEditBufCdn);
}

void DebugGeneratorInfoPanel::listen(const Weak<InputField>& field, Edit edit) {
  if (!field) return;
  field->selected.add(*this, [this, field] { m_edited = field; });
  const auto finish = [this, field, edit](const std::string& text) {
    // Submitting may be followed by a deselect of the same field. The first of the two clears
    // m_edited, so the second is ignored and the edit is applied once.
    if (m_edited != field) return;
    m_edited.reset();
    // The generator may have gone from the board while the tester was typing; the text is then
    // dropped.
    if (m_entity && m_entity->isEnabled()) (this->*edit)(text);
  };
  field->submitted.add(*this, finish);
  field->deselected.add(*this, finish);
}

void DebugGeneratorInfoPanel::show(const Weak<InputField>& field, const std::string& text) {
  // The field in use is left alone, or the refresh on each update would overwrite what is being
  // typed.
  if (field && field != m_edited) field->setText(text);
}

void DebugGeneratorInfoPanel::update() {
  const auto* screen = GameplayScreenController::Current();
  const auto* panel = screen ? screen->object().findBelow<CoreInfoPanel>() : nullptr;
  GameEntity* selected = panel ? panel->target() : nullptr;
  // Selecting something else, or nothing, keeps the last generator on show. During an edit the
  // generator doesn't change, so the text reaches the one it was typed for.
  if (selected && selected->has<GeneratorComponent>() && !m_edited) m_entity = selected;
  const bool isKnown = m_entity && m_entity->isEnabled();
  m_rows->setActive(isKnown);
  const auto* definition = isKnown ? m_entity->find<DefinitionComponent>() : nullptr;
  m_name->m_text = definition && definition->definition ? definition->definition->id() : "Tap a generator";
  if (isKnown) Initialize(*m_entity);
}

void DebugGeneratorInfoPanel::Initialize(GameEntity& item) {
  m_entity = &item;
  const auto* generator = item.find<GeneratorComponent>();
  const auto* buffer = item.find<GeneratorBuffer>();
  m_inventoryMax->m_text = generator ? std::to_string(generator->inventoryCapacity()) : "N/A";
  m_bufferMax->m_text = buffer ? std::to_string(buffer->capacity()) : "N/A";
  m_invCdnMax->m_text = generator ? toMinutes(generator->rechargeTime()) : "N/A";
  m_bufCdnMax->m_text = buffer ? toMinutes(buffer->rechargeTime()) : "N/A";
  // A generator without a buffer has its two buffer fields locked.
  for (const Weak<InputField>& field : {m_bufInputField, m_bufCdnField}) field->m_interactable = buffer;
  const auto* inventory = item.find<GeneratorInventoryComponent>();
  const auto* reserve = item.find<GeneratorBufferInventoryComponent>();
  show(m_invInputField, std::to_string(inventory ? inventory->items : 0));
  show(m_bufInputField, std::to_string(reserve ? reserve->bufferItems : 0));
  show(m_invCdnField, restOf<ChargeTimerComponent>(item, generator ? generator->rechargeTime() : TimeSpan()));
  show(m_bufCdnField, restOf<BufferChargeTimerComponent>(item, buffer ? buffer->rechargeTime() : TimeSpan()));
}

// One that holds nothing lacks the component.
void DebugGeneratorInfoPanel::FinishEditInventory(const std::string& text) {
  const auto items = toNumber(text);
  // Text that is no number changes nothing, and the next refresh brings back the real value.
  if (items) *items > 0 ? m_entity->set<GeneratorInventoryComponent>(*items) : EmptyInv();
}

void DebugGeneratorInfoPanel::FinishEditBufInv(const std::string& text) {
  if (const auto items = toNumber(text)) m_entity->set<GeneratorBufferInventoryComponent>(*items);
}

// Needs m_entity to be set; both the field listener and ClearICdn check that before they call it.
void DebugGeneratorInfoPanel::FinishEditInvCdn(const std::string& text) {
  const auto* generator = m_entity->find<GeneratorComponent>();
  const auto rest = toTime(text);
  if (generator && rest) setRest<ChargeTimerComponent>(*m_entity, generator->rechargeTime(), *rest);
}

void DebugGeneratorInfoPanel::FinishEditBufCdn(const std::string& text) {
  const auto* buffer = m_entity->find<GeneratorBuffer>();
  const auto rest = toTime(text);
  if (buffer && rest) setRest<BufferChargeTimerComponent>(*m_entity, buffer->rechargeTime(), *rest);
}

void DebugGeneratorInfoPanel::EmptyInv() {
  if (m_entity) m_entity->remove<GeneratorInventoryComponent>();
}

void DebugGeneratorInfoPanel::EmptyBuf() {
  if (m_entity) m_entity->remove<GeneratorBufferInventoryComponent>();
}

void DebugGeneratorInfoPanel::ClearICdn() {
  // A rest of zero marks the full recharge time as run. Without a running timer nothing is done,
  // because the edit would otherwise start one.
  if (m_entity && m_entity->has<ChargeTimerComponent>()) FinishEditInvCdn("0");
}

void DebugGeneratorInfoPanel::ClearBCdn() {
  if (m_entity && m_entity->has<BufferChargeTimerComponent>()) FinishEditBufCdn("0");
}

}  // namespace mirrowen
