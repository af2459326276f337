#pragma once

// Every action of a move is shown by a sequence: a timeline from assets/templates/board/sequences. From the
// frame in which the action happens until the timeline is over, the sequence locks the move and its items.

#include <string>
#include <vector>

#include "engine/ComponentType.h"
#include "engine/assets/Template.h"
#include "foundation/Engine.h"

namespace mirrowen {

class Contexts;
class SequenceSceneObject;

// Which sequence shows which action, by the name of its class. It stands on the board's grid.
class ViewSequenceListAsset final : public Component {
 public:
  static const ComponentType Type;

  using Sequence = TemplateOf<SequenceSceneObject>;
  struct Entry {
    std::string m_action;
    Sequence m_sequence;
  };
  std::vector<Entry> m_sequences;

  // Null for an action that nothing shows.
  const Sequence* find(std::string_view action) const;
};

// Begins a sequence for each action of its kind, in the order of the list in the .cpp.
void addActionSequences(SystemGroup& systems, Contexts& contexts);

// Gives each sequence its object from the pool.
Ref<System> SequenceViewCreationSystem(Contexts& contexts);
Ref<System> ViewSequencePlaySystem(Contexts& contexts);

// A sequence that plays no more is dead. One that never got an object is as well.
Ref<System> ViewSequenceCompleteCheckSystem(Contexts& contexts);

// Lets go of the move and its items, and ends the sequence.
Ref<System> ViewSequenceUnlockingSystem(Contexts& contexts);

}  // namespace mirrowen
