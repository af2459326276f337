/*
 * Checks where a component's fields get their values: a value assigned to the entity wins, and
 * otherwise the read goes through to the definition, which the assignment leaves unchanged. Reset
 * drops the assigned values and the definition together, so SetDefinition has to run again before
 * a field such as energyCost can be read.
 */
#include <gtest/gtest.h>

#include "content/data/gameplay/BoardScenery.h"
#include "content/data/gameplay/GeneratorComponents.h"
#include "content/data/gameplay/ItemBasicComponents.h"
#include "content/data/gameplay/ViewAndSequenceComponents.h"
#include "content/framework/DefinedComponent.h"

namespace mirrowen {

TEST(DefinedComponent, ReadsItsDefinitionUntilTheEntityHasItsOwnValue) {
  const auto definition = make<GeneratorComponent::Definition>();
  GeneratorComponent generator;
  generator.SetDefinition(definition.get());
  EXPECT_EQ(generator.energyCost(), 1);
  generator.energyCost = 0;
  EXPECT_EQ(generator.energyCost(), 0);
  EXPECT_EQ(definition->m_energyCost, 1);

  generator.Reset();
  EXPECT_EQ(generator.definition(), nullptr);
  EXPECT_THROW(generator.energyCost(), std::logic_error);
  generator.SetDefinition(definition.get());
  // 1 and not 0 shows that Reset also dropped the entity's own cost, not just the link to the
  // definition.
  EXPECT_EQ(generator.energyCost(), 1);

  EXPECT_THROW(generator.SetDefinition(make<HealthComponent::Definition>().get()), std::logic_error);
}

TEST(DefinedComponent, FallsBackWhenTheRowOfAnEntityIsGone) {
  const auto authored = make<EntityLayer>();
  const auto definition = make<DepthComponent::Definition>();
  definition->m_layer.setValue(authored.get());
  DepthComponent depth;
  EXPECT_EQ(depth.layer(), nullptr);
  depth.SetDefinition(definition.get());
  auto own = make<EntityLayer>();
  depth.layer = own.get();
  EXPECT_EQ(depth.layer(), own.get());
  // The component does not keep its layer alive, so once the last owner lets go the read moves on
  // to the authored layer.
  own.reset();
  EXPECT_EQ(depth.layer(), authored.get());
}

// A pooled component must not show what the entity before it was like.
TEST(DefinedComponent, ResetClearsTheStateOfTheGameToo) {
  const auto definition = make<HealthComponent::Definition>();
  HealthComponent health;
  health.SetDefinition(definition.get());
  EXPECT_EQ(health.currentHealth(), 1);
  health.startingHealth = 3;
  // Current health was already settled at 1, so a later change of startingHealth does not move it.
  EXPECT_EQ(health.currentHealth(), 1);
  health.Reset();
  definition->m_startingHealth = 2;
  health.SetDefinition(definition.get());
  // A 1 or a 3 here would be left over from before Reset.
  EXPECT_EQ(health.currentHealth(), 2);

  SpriteChooserComponent chooser;
  chooser.spriteIndex = 7;
  chooser.Reset();
  EXPECT_EQ(chooser.spriteIndex, 0);
}

}  // namespace mirrowen
