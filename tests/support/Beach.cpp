/*
 * Gives the fields of the test records their numbers, and the kinds of shell theirs in a union. A
 * subclass lists just what it adds, so Pearl has a number 1 of its own beside the one in Shell.
 * Pebble adds nothing and has no place in ShellInheritance.
 */
#include "support/Beach.h"

namespace mirrowen {

// The numbers belong to the fields, not to their place in a list: Beach has gaps, such as 17 and
// 19, and names 10 before 9.
MIRROWEN_FIELDS(Shell, FIELD(0, m_size), FIELD(1, m_colour))

MIRROWEN_FIELDS(Pearl, FIELD(1, m_shine))

MIRROWEN_FIELDS(Pebble)

MIRROWEN_FIELDS(Nest, FIELD(0, m_inner), FIELD(1, m_eggs))

MIRROWEN_UNION(ShellInheritance, {&Shell::Record, 0}, {&Pearl::Record, 5})

MIRROWEN_FIELDS(Beach,
                FIELD(1, m_open),
                FIELD(2, m_steps),
                FIELD(3, m_mood),
                FIELD(4, m_grains),
                FIELD(5, m_waves),
                FIELD(6, m_width),
                FIELD(7, m_song),
                FIELD(8, m_owner),
                FIELD(10, m_built),
                FIELD(9, m_tide),
                FIELD(11, m_key),
                FIELD(12, m_next),
                FIELD(13, m_sand),
                FIELD(14, m_area),
                FIELD(15, m_best),
                FIELD(16, m_find).of(ShellInheritance),
                FIELD(18, m_hasShade),
                FIELD(20, m_price),
                FIELD(22, m_season),
                FIELD(25, m_flags),
                FIELD(26, m_moods),
                FIELD(27, m_heights),
                FIELD(28, m_names),
                FIELD(29, m_shells),
                FIELD(30, m_finds).of(ShellInheritance),
                FIELD(32, m_rocks),
                FIELD(33, m_paths),
                FIELD(34, m_visitors),
                FIELD(35, m_floods),
                FIELD(36, m_breaks))

}  // namespace mirrowen
