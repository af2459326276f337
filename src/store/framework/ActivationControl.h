#pragma once

#include "content/data/store/ActivationControls.h"
#include "store/framework/StoreActiveItem.h"

namespace mirrowen {

// Answers whether a placement or a rule may be active now. It never switches anything itself: the component
// that holds the item asks it, and acts.
class AbstractStoreActivationControl : public Object {
 public:
  explicit AbstractStoreActivationControl(AbstractStoreActiveItem& owner) : m_owner(owner) {}

  // From the start: it is not looked at again until its owner asks for it.
  virtual bool IsDisqualified() const { return false; }
  virtual bool CanBeActive() = 0;
  // False while what decides is not there yet; the item then stays as it is.
  virtual bool ReadyToEvaluate() const { return true; }
  // Whether the game's state can change the answer, and whether the invocation of a placement can.
  virtual bool HasTriggerConditions() const { return false; }
  virtual bool HasTriggerPlacementReactions() const { return false; }
  // True when whoever asks for the item gets it at once.
  virtual bool ActivatesOnRequest() const { return false; }
  // Null when there is none.
  virtual const AbstractActivationControlDateRange* DateRange() const { return nullptr; }

 protected:
  bool HasAnyActiveProducts() const;
  bool isInDateRange() const;

  AbstractStoreActiveItem& m_owner;
};

// Always.
class StaticActivationControl final : public AbstractStoreActivationControl {
 public:
  using AbstractStoreActivationControl::AbstractStoreActivationControl;
  bool CanBeActive() override { return true; }
  bool ActivatesOnRequest() const override { return true; }
};

// While code says so.
class ScriptedActivationControl final : public AbstractStoreActivationControl {
 public:
  using AbstractStoreActivationControl::AbstractStoreActivationControl;
  bool IsDisqualified() const override { return true; }
  bool CanBeActive() override { return m_owner.IsActive(); }
  bool ActivatesOnRequest() const override { return true; }
};

// As content says, and within its dates.
template <class Definition>
class DefinedActivationControl : public AbstractStoreActivationControl {
 public:
  DefinedActivationControl(const Definition& definition, AbstractStoreActiveItem& owner)
      : AbstractStoreActivationControl(owner), m_definition(&definition) {}
  const AbstractActivationControlDateRange* DateRange() const final {
    return m_definition->m_DateRange.get();
  }

 protected:
  const Ref<const Definition> m_definition;
};

// While its conditions hold.
class ConditionalActivationControl final
    : public DefinedActivationControl<ConditionalActivationControlDefinition> {
 public:
  using DefinedActivationControl::DefinedActivationControl;
  bool IsDisqualified() const override;
  bool CanBeActive() override;
  bool ReadyToEvaluate() const override;
  bool HasTriggerConditions() const override { return true; }
};

// From one moment to another.
class TriggerActivationControl final : public DefinedActivationControl<TriggerActivationControlDefinition> {
 public:
  using DefinedActivationControl::DefinedActivationControl;
  bool IsDisqualified() const override;
  bool CanBeActive() override;
  bool HasTriggerConditions() const override;
  bool HasTriggerPlacementReactions() const override;

 private:
  bool endsWithItsProducts() const;
};

// Once for each player, from some moment on.
class UniqueOfferActivationControl final
    : public DefinedActivationControl<UniqueOfferActivationControlDefinition> {
 public:
  using DefinedActivationControl::DefinedActivationControl;
  bool IsDisqualified() const override;
  bool CanBeActive() override;
  bool HasTriggerConditions() const override;
  bool HasTriggerPlacementReactions() const override;

 private:
  mutable bool m_isKnownToBeNew = false;
};

// What relative dates count from: the last run of the event that they name, or else the owner of the offer.
const IStoreDurationContext* DurationContextOf(const AbstractActivationControlDateRange* range,
                                               const Object* owner);
// A range that depends on an event needs one: see StorePresentationRule::SetTargetContext.
bool IsReadyToEvaluate(const AbstractActivationControlDateRange& range, const AbstractStoreActiveItem& owner);

}  // namespace mirrowen
