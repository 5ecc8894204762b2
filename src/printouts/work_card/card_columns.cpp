/*
 * Holds the heading, content and width of each card column, and adds one set of minutes to
 * another, place by place.
 */
#include "printouts/work_card/card_columns.h"

#include <algorithm>
#include <functional>

namespace {

// A new column needs its number in the header, too.
constexpr CardColumnRow cardColumns[] = {
    {u"Nom.<br>godz.<br>we", CardColumnRow::clock},
    {u"Nom.<br>godz.<br>wy", CardColumnRow::clock},
    {u"Nom.<br>godz.<br>pracy"},
    {u"Nom.<br>nadg."},
    {u"Rodz.<br>rejestr.", CardColumnRow::text},
    {u"Rodz.<br>wpisu", CardColumnRow::text},
    {u"Fakt.<br>we", CardColumnRow::clock},
    {u"Fakt.<br>wy", CardColumnRow::clock},
    {u"Czas<br>fakt."},
    {u"Zal.<br>wej.", CardColumnRow::clock},
    {u"Spóźn."},
    {u"Zal.<br>wyj.", CardColumnRow::clock},
    {u"Wcz.<br>wyj."},
    {u"Gp."},
    {u"G50"},
    {u"G100"},
    {u"Gn."},
    {u"Gnp"},
    {u"Gnn"},
    {u"Gnnn"},
    {u"Godb"},
    {u"Gdyż"},
    {u"Zlecenie", CardColumnRow::text, 80},
};
// This compares only the count with the enum; the rows must also stand in the order of CardColumn.
static_assert(std::size(cardColumns) == lastCardColumn);

} // namespace

// Columns are numbered from 1 and the table from 0, so column 5 is row 4. The number isn't
// checked: it must lie between 1 and lastCardColumn.
const CardColumnRow &cardColumn(int number) { return cardColumns[size_t(number - 1)]; }

CardMinutes &CardMinutes::operator+=(const CardMinutes &other) {
    std::ranges::transform(*this, other, begin(), std::plus());
    return *this;
}
