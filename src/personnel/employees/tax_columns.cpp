#include "personnel/employees/tax_columns.h"

#include "foundation/shared_rows.h"
#include "tables/description/upkeep.h"
#include "tables/rado_table.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

namespace {

// A new choice: its column in both tables, and a row here. Rules ask isChosen(). Positions keep by what they
// were computed, for their corrections, in the order of these numbers: a new choice has the next one.
constexpr TaxChoice allChoices[] = {
    {.name = u"GLOBAL", .onlyIn = ofAllEmployments, .usual = {}, .history = {}, .kept = 1},
    {.name = u"Koszty_uzyskania", .usual = usualEarningCosts, .history = u"1", .kept = 1},
    {.name = u"Ulga_podatkowa", .usual = singleTaxRelief, .history = u"1", .kept = 1},
    {.name = u"Obnizenie_progu", .kept = 1},
    {.name = u"Podwyzszenie_progu", .nameInEmployment = u"Podw_progu_podatkowego", .kept = 1},
    {.name = u"PITZeroInne, PITZero_152, PITZero_153", .kept = 1},
    {.name = u"UlgaKlSr", .usual = 1, .history = u"Tak", .kept = 1},
    {.name = u"NoPodUmZl, PodPor, PodPorZ", .kept = 1},
    {.name = u"PITZero26", .usual = 1, .history = u"Tak", .kept = 2},
    // What the firm adds to the capital plan is taxed, too.
    {.name = u"PPK", .onlyIn = ofPayingFirm, .usual = {}, .history = {}, .kept = 3},
    {.name = u"RyczaltWgProgu", .history = {}, .kept = 4},
    // Amounts from elsewhere belong to a year, and the rest is asked for 2019 or not at all.
    {.name = u"Kwota_progu", .usual = {}, .history = u"null"},
    {.name = u"Koszty_50", .onlyIn = ofAllEmployments, .usual = {}, .history = u"null"},
    {.name = u"PrzychZwol26", .usual = {}, .history = {}},
    {.name = u"SrPodat, PITZero_154", .history = {}},
    {.name = u"KosztyWieleZatr", .onlyIn = ofAllEmployments, .history = {}},
};

} // namespace

QStringView TaxChoice::columnIn(QStringView table) const {
    if (onlyIn.isEmpty() ? table == ofPayingFirm : table != onlyIn)
        return {};
    return table == ofEachEmployment && !nameInEmployment.isEmpty() ? nameInEmployment : name;
}

std::span<const TaxChoice> taxChoices() {
    static const std::vector<TaxChoice> choices = withoutSharedRows<TaxChoice>(allChoices);
    return choices;
}

void setUsualChoices(RADOTable &table) {
    for (const TaxChoice &choice : taxChoices())
        if (const QStringView column = choice.columnIn(table.TableName); choice.usual && !column.isEmpty())
            table.FieldByName(column).SetAsInteger(*choice.usual);
}

void addMissingColumns(RADOTable &table) {
    // One flag used to stand for both kinds of contract.
    upkeep::addColumn(table, u"PodPor");
    if (upkeep::addColumn(table, u"PodPorZ"))
        changeRows(u"update %1 set [PodPorZ]=[PodPor]"_s.arg(table.TableName));
    upkeep::addColumns(table);
}

void keepHistoryOfTaxChoices(RADOTable &table) {
    for (const TaxChoice &choice : taxChoices())
        if (const QStringView column = choice.columnIn(table.TableName);
            !choice.history.isEmpty() && !column.isEmpty())
            table.AddHistoryField(column.toString(), 0, 0, choice.history.toString());
}
