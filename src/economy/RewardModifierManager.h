#pragma once

#include <vector>

#include "content/data/rewards/IRewardContainer.h"
#include "engine/Event.h"
#include "foundation/Engine.h"
#include "foundation/InjectionContext.h"

namespace mirrowen {

class RandomNumberGenerator;
class RewardModifierDefinition;

// Offers modifiers of rewards: a running event, the end of the story.
class IRewardModifierProvider {
 public:
  virtual std::vector<RewardModifierDefinition*> GetRewardModifiers() const = 0;
  Event<> onModifiersChanged;

 protected:
  ~IRewardModifierProvider() = default;
};

// Has others that pay rewards, such as the orders of a board, and may pay some itself.
class IRewardContainerProvider : public IRewardContainer {
 public:
  virtual std::vector<IRewardContainer*> GetRewardContainers() const = 0;
  Event<const std::vector<IRewardContainer*>&> onNewRewardContainersAdded;

 protected:
  ~IRewardContainerProvider() override = default;
};

// Writes into every order what it pays while modifiers are active. It looks again when a provider
// offers other modifiers or has new containers, not when a modifier's conditions turn.
class RewardModifierManager final : public Object {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  // The chance that picks from pools of rewards: the board's.
  explicit RewardModifierManager(RandomNumberGenerator& random) : m_random(random) {}

  // Both may be anything that is an Object, and are forgotten when they go.
  void RegisterRewardModifierProvider(IRewardModifierProvider& provider);
  void RegisterRewardContainerProvider(IRewardContainerProvider& provider);
  void Activate();
  void Deactivate();

  // The modifiers that hold now for rewards of that source; true when there are any.
  bool IsModifierActiveForSource(RewardSource source, std::vector<RewardModifierDefinition*>& result) const;

 private:
  void updateModifiers();
  void evaluateAll();
  void process(IRewardContainer& container);

  RandomNumberGenerator& m_random;
  std::vector<Weak<IRewardModifierProvider>> m_modifierProviders;
  std::vector<Weak<IRewardContainerProvider>> m_containerProviders;
  std::vector<Weak<RewardModifierDefinition>> m_modifiers;
};

}  // namespace mirrowen
