/*
 * Turns the expenses of one kind into five HTML cells, adding one line to each cell per expense so
 * that the lines match across the row.
 */
#include "documents/trips/expense_columns.h"

#include "documents/trips/trip_cells.h"

using namespace Qt::StringLiterals;

namespace {

QString amountLine(Money amount) { return FormatKwotaCell(amount).text + u"<BR>"_s; }

} // namespace

ExpenseColumns ExpenseColumns::of(std::span<const BilledExpense> expenses, int kind) {
    ExpenseColumns columns;
    for (const BilledExpense &expense : expenses) {
        if (expense.kind != kind)
            continue;
        columns.costs += amountLine(expense.cost);
        columns.nights += amountLine(Money::fromInteger(expense.nights));
        columns.prices += amountLine(expense.price);
        // Without a price the currency is left out, but the blank and the break stay, or the later
        // lines would move up.
        columns.currencies += (expense.price > Money() ? expense.currency : QString()) + u"&nbsp;<BR>"_s;
        columns.marks += expense.isAttached ? u"X<BR>"_s : u"&nbsp;<BR>"_s;
    }
    return columns;
}
