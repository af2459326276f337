#pragma once

#include <functional>
#include <type_traits>
#include <unordered_map>

#include "content/framework/VeskItem.h"

namespace mirrowen {

// Which class of the game plays which class of content: the commands of a lesson, the products of the store.
// Each family of content has one such list, beside the classes that play it:
//
//   static const auto commands =
//       KindsOf<TutorialCommandProcessor, const TutorialCommand, TutorialState&>()
//           .Add<TutorialCommandMask, Mask>()
//           .Add<TutorialCommandSetHudShown>([](const auto& command, TutorialState& tutorial) { … });
//
// A new kind takes its class and a line there. `./cms` names content that nobody plays, for the families that
// shell/PlayedContent.cpp knows. Where an answer is all that content asks for, Item is a plain type:
//
//   KindsOf<bool, const TutorialTriggerDefinition>().Add<BoardFullTriggerDefinition>(isBoardFull)
template <class Item, class Content, class... Context>
class KindsOf {
  using Result = std::conditional_t<std::is_class_v<Item>, Ref<Item>, Item>;

 public:
  // For content of exactly that class: what derives from it may mean something else. A Player is made of its
  // content and the context; one that keeps its content takes it last, as a Ref. One that takes nothing is
  // told of it by whoever asked.
  template <class Kind, class Player>
  KindsOf&& Add() {
    return Add<Kind>([](auto& content, Context... context) {
      if constexpr (std::is_constructible_v<Player, decltype(content), Context...>) {
        return make<Player>(content, context...);
      } else if constexpr (std::is_default_constructible_v<Player>) {
        return make<Player>();
      } else {
        return make<Player>(context..., Ref(&content));
      }
    });
  }
  // What is done at once gives null.
  template <class Kind, class Make>
  KindsOf&& Add(Make play) {
    using Row = std::conditional_t<std::is_const_v<Content>, const Kind, Kind>;
    m_kinds[&Kind::Record] = [play](Content& content, Context... context) -> Result {
      return play(static_cast<Row&>(content), context...);
    };
    return std::move(*this);
  }

  bool Plays(const VeskItem& content) const { return Plays(content.recordType()); }
  bool Plays(const RecordType& kind) const { return m_kinds.contains(&kind); }
  // Null, or false, for content that nobody plays.
  Result Create(Content& content, Context... context) const {
    const auto kind = m_kinds.find(&content.recordType());
    return kind == m_kinds.end() ? Result() : kind->second(content, context...);
  }

 private:
  std::unordered_map<const RecordType*, std::function<Result(Content&, Context...)>> m_kinds;
};

}  // namespace mirrowen
