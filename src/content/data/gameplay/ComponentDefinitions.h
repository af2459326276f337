#pragma once

namespace mirrowen {

class IVeskUnion;

// Every component that content can give to a board item or a view entity. Its type ids stand in content
// beyond the lists of components: blockers name what they withhold by them.
extern const IVeskUnion EcsComponentDefinitionInheritance;

}  // namespace mirrowen
