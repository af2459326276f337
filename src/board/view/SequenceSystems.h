#pragma once

// Every action of a move is shown by a sequence: a timeline from assets/templates/board/sequences. From the
// frame in which the action happens until the timeline is over, the sequence locks the move and its items.

#include <string>
#include <vector>

#include "board/entities/Contexts.h"
#include "engine/ComponentType.h"
#include "engine/assets/Template.h"
#include "engine/entities/EntitySystem.h"

namespace mirrowen {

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
class SequenceViewCreationSystem final : public ReactiveSystem<ViewEntity> {
 public:
  explicit SequenceViewCreationSystem(Contexts& contexts);

 private:
  bool Filter(ViewEntity& sequence) override;
  void Execute(const std::vector<ViewEntity*>& sequences) override;
};

class ViewSequencePlaySystem final : public ReactiveSystem<ViewEntity> {
 public:
  explicit ViewSequencePlaySystem(Contexts& contexts);

 private:
  bool Filter(ViewEntity& sequence) override;
  void Execute(const std::vector<ViewEntity*>& sequences) override;
};

// A sequence that plays no more is dead. One that never got an object is as well.
class ViewSequenceCompleteCheckSystem final : public System {
 public:
  explicit ViewSequenceCompleteCheckSystem(Contexts& contexts);
  void Execute() override;

 private:
  const Group<ViewEntity>& m_sequences;
};

// Lets go of the move and its items, and ends the sequence.
class ViewSequenceUnlockingSystem final : public ReactiveSystem<ViewEntity> {
 public:
  explicit ViewSequenceUnlockingSystem(Contexts& contexts);

 private:
  bool Filter(ViewEntity& sequence) override;
  void Execute(const std::vector<ViewEntity*>& sequences) override;
};

}  // namespace mirrowen
