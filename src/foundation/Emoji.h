#pragma once

#include <string_view>
#include <utility>

namespace mirrowen {

// The emoji that translators write by name: in every translated text, each name in turn gives way to its
// emoji.
inline constexpr std::pair<std::string_view, std::string_view> Emojis[] = {
    {"Emoji.HeartRed", "\u2764"},
    {"Emoji.Pie", "\U0001F967"},
    {"Emoji.AppleRed", "\U0001F34E"},
    {"Emoji.Strawberry", "\U0001F353"},
    {"Emoji.MoneyBag", "\U0001F4B0"},
    {"Emoji.CookWoman", "\U0001F468\u200D\U0001F373"},
    {"Emoji.CookMan", "\U0001F468\U0001F3FD\u200D\U0001F373"},
    {"Emoji.FireFighterWoman", "\U0001F469\u200D\U0001F692"},
    {"Emoji.FireFighterMan", "\U0001F468\u200D\U0001F692"},
    {"Emoji.DetectiveWoman", "\U0001F575\uFE0F\u200D\u2640\uFE0F"},
    {"Emoji.DetectiveMan", "\U0001F575\uFE0F\u200D\u2642\uFE0F"},
    {"Emoji.Shortcake", "\U0001F370"},
    {"Emoji.Cupcake", "\U0001F9C1"},
    {"Emoji.Croissant", "\U0001F950"},
    {"Emoji.PartyPopper", "\U0001F389"},
    {"Emoji.WrappedGift", "\U0001F381"},
    {"Emoji.Chair", "\U0001FA91"},
    {"Emoji.Saw", "\U0001FA9A"},
    {"Emoji.Fire", "\U0001F525"},
    {"Emoji.Coffee", "\u2615"},
    {"Emoji.Dog", "\U0001F436"},
    {"Emoji.JackOLantern", "\U0001F383"},
    {"Emoji.Ghost", "\U0001F47B"},
    {"Emoji.PrideFlag", "\U0001F3F3\uFE0F\u200D\U0001F308"},
    {"Emoji.Purse", "\U0001F45B"},
    {"Emoji.TeddyBear", "\U0001F9F8"},
    {"Emoji.Rainbow", "\U0001F308"},
    {"Emoji.HighVoltage", "\u26A1"},
    {"Emoji.RacingCar", "\U0001F3CE"},
    {"Emoji.Warning", "\u26A0"},
};

}  // namespace mirrowen
