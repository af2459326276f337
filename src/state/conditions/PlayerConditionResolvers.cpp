/*
 * Lets content tell new players from others. The player model is looked up in the shell's context
 * at each question, so a model that arrives later counts.
 */
#include "content/data/conditions/PlayerConditions.h"
#include "foundation/Injection.h"
#include "save/IPlayerModel.h"
#include "state/conditions/ConditionResolvers.h"
#include "state/conditions/DataConditionalResolver.h"

namespace mirrowen {

void addPlayerConditions(DataConditionalResolver& resolver) {
  resolver.AddResolver<NewPlayerCondition>([](const NewPlayerCondition&) {
    const IPlayerModel* player = Injection::Get<IPlayerModel>(InjectionContext::Shell);
    return player && player->IsNewPlayer();
  });
}

}  // namespace mirrowen
