/*
 * Gathers modifiers from the registered providers and writes the resulting rewards into each
 * container, going down into containers that hold others. Providers are registered first and
 * Activate() then listens to them, so one that is registered later is not heard until the next
 * Activate(). A change of modifiers evaluates everything again, while new containers are processed
 * alone with the modifiers already gathered.
 */
#include "economy/RewardModifierManager.h"

#include "content/data/rewards/RewardItem.h"
#include "content/data/settings/RewardModifiers.h"
#include "foundation/CollectionUtil.h"
#include "state/conditions/DataConditionalResolver.h"

namespace mirrowen {

// Registering twice has no effect.
template <class T>
static void addOnce(std::vector<Weak<T>>& providers, T& provider) {
  if (!contains(providers, &provider)) providers.emplace_back(&provider);
}

void RewardModifierManager::RegisterRewardModifierProvider(IRewardModifierProvider& provider) {
  addOnce(m_modifierProviders, provider);
}

void RewardModifierManager::RegisterRewardContainerProvider(IRewardContainerProvider& provider) {
  addOnce(m_containerProviders, provider);
}

void RewardModifierManager::Activate() {
  // Drops the old listeners first, so that activating twice doesn't make each event count double.
  Deactivate();
  for (const Weak<IRewardContainerProvider>& provider : m_containerProviders) {
    if (!provider) continue;
    provider->onNewRewardContainersAdded.add(*this, [this](const std::vector<IRewardContainer*>& containers) {
      for (IRewardContainer* container : containers) process(*container);
    });
  }
  for (const Weak<IRewardModifierProvider>& provider : m_modifierProviders) {
    if (provider) provider->onModifiersChanged.add(*this, [this] { evaluateAll(); });
  }
  evaluateAll();
}

// Only the listening ends; rewards already written into containers stay.
void RewardModifierManager::Deactivate() { stopListening(); }

// Who offers a modifier owns it, unless the provider named another: an event offers what its parts do.
void RewardModifierManager::updateModifiers() {
  m_modifiers.clear();
  for (const Weak<IRewardModifierProvider>& provider : m_modifierProviders) {
    if (!provider) continue;
    for (RewardModifierDefinition* modifier : provider->GetRewardModifiers()) {
      if (!modifier) continue;
      // An owner once set is kept, also when the modifiers are gathered again.
      if (!modifier->RewardModifierOwner)
        modifier->RewardModifierOwner = dynamic_cast<Object*>(provider.get());
      m_modifiers.emplace_back(modifier);
    }
  }
}

void RewardModifierManager::evaluateAll() {
  // Must come before the containers, which are processed with the list it fills.
  updateModifiers();
  for (const Weak<IRewardContainerProvider>& provider : m_containerProviders) {
    if (provider) process(*provider);
  }
}

void RewardModifierManager::process(IRewardContainer& container) {
  if (!container.GetRawRewards().empty()) {
    std::vector<RewardModifierDefinition*> active;
    IsModifierActiveForSource(container.GetRewardSource(), active);
    // Also done when no modifier is active, so that what an earlier one wrote is replaced.
    container.SetOverwriteRewards(ApplyRewardModifiers(active, container, m_random));
  }
  // Goes deeper even if the container pays nothing itself. Providers must not contain each other
  // in a circle, or this would not end.
  if (auto* provider = dynamic_cast<IRewardContainerProvider*>(&container)) {
    for (IRewardContainer* inner : provider->GetRewardContainers()) process(*inner);
  }
}

bool RewardModifierManager::IsModifierActiveForSource(RewardSource source,
                                                      std::vector<RewardModifierDefinition*>& result) const {
  result.clear();
  for (const Weak<RewardModifierDefinition>& modifier : m_modifiers) {
    // Conditions are resolved at each call, so two calls may differ though the list of modifiers
    // is the same.
    if (modifier && modifier->AppliesTo(source) &&
        DataConditionalResolver::Instance().Resolve(modifier->m_conditions, ResolveLogic::All)) {
      result.push_back(modifier.get());
    }
  }
  return !result.empty();
}

}  // namespace mirrowen
