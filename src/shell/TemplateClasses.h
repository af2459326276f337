#pragma once

namespace engine {
class TemplateTypes;
}

namespace mirrowen {

// Everything that templates of this game may name: each folder's own list.
void addTemplateClasses(engine::TemplateTypes& types);

}  // namespace mirrowen
