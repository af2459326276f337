#pragma once

#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/AnimationCurve.h"
#include "engine/Math.h"
#include "engine/canvas/Shapes.h"
#include "foundation/Engine.h"

namespace mirrowen {

// How the people of the town may look and move, from assets/map/people.json:
//
//   {"colours": {"SplatR_Highlight": "#ffbfbd", …},
//    "skins": {"tilda": [shapes], "tilda-sweeps": [shapes], …},
//    "animations": {"sits": {"duration": 2.9, "look": "sits", "push": 1.5, "events": {"LoopStart": 0.25},
//                            "height": [0, 1.14, 0.25, 1, …], "rise": […], "turn": […]}, …}}
//
// Shapes (engine/canvas/Shapes.h) count from between the feet. Whoever wears several skins wears them in the
// order of the file. The colours are those that each person may have their own of. A look is another skin for
// a while: "tilda-sweeps" for "tilda". Who sits is pushed before what they sit on, by so many steps. Curves
// are [time, value, time, value, …]: how high the feet are, how tall the person is, how many degrees they
// lean.
class SkeletonData final : public Object {
 public:
  struct Bones {
    float rise = 0, height = 1, turn = 0;
  };
  struct Animation {
    std::string name;
    float duration = 1;
    std::string look;
    float push = 0;
    std::vector<std::pair<std::string, float>> events;
    AnimationCurve rise, height, turn;

    Bones at(float time) const;
  };

  SkeletonData();
  // Shared by all people of the town.
  static Ref<const SkeletonData> load();

  // Null when there is none.
  const Animation* FindAnimation(const std::string& name) const;
  bool hasSkin(std::string_view name) const;
  // One figure in all these skins, some in colours of its own. Unknown skins add nothing. Throws like the
  // shapes' constructor.
  Ref<Shapes> combine(const std::vector<std::string>& skins,
                      const std::string& look,
                      const Shapes::Colours& colours) const;

 private:
  std::vector<std::pair<std::string, std::string>> m_skins;
  std::unordered_map<std::string, Animation> m_animations;
  Shapes::Colours m_colours;
};

}  // namespace mirrowen
