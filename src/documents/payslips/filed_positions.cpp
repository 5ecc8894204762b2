/*
 * Reads positions of pay lists together with the list and register they belong to. Both public
 * functions only supply a condition and its parameters; a single query joins the tables and maps
 * each row to a FiledPosition. The order of its rows, by payment date and then position, carries
 * over to the payslip.
 */
#include "documents/payslips/filed_positions.h"

#include "hr/statements/special_variables.h"
#include "payroll/pay_list_module.h"
#include "personnel/personnel_module.h"
#include "platform/ado/ado_query.h"
#include "tables/rows_by_sql.h"
#include "tables/select/rado_statements.h"

using namespace Qt::StringLiterals;

namespace {

// The condition becomes part of the statement, so it has to use the aliases P, L and R and name
// its values as parameters.
std::vector<FiledPosition> positionsWhere(const QString &condition, const SqlParameters &parameters) {
    // L.* brings the list's own X_I, so the position's is selected as Position to keep the two
    // apart. The register is joined from the left: a list without one still appears, while a
    // position without a list doesn't. All four texts are inserted by one arg call, so a percent
    // sign within the condition isn't taken for a placeholder.
    const QString statement =
        u"SELECT P.[X_I] AS [Position], P.[X_IZatrudnienie], P.[Kod_tytulu_ubezpieczenia], "
        "R.[Nazwa] AS [Register], L.* FROM %1 P WITH (NOLOCK) "
        "INNER JOIN %2 L WITH (NOLOCK) ON L.[X_I]=P.[X_ILista] "
        "LEFT JOIN %3 R WITH (NOLOCK) ON R.[X_I]=L.[X_IRejestr] "
        "WHERE %4 ORDER BY L.[Data_wyplaty], P.[X_I]"_s.arg(rado::nameInSql(*LDM->PozListT),
                                                            rado::nameInSql(*LDM->ListaT),
                                                            rado::nameInSql(*LDM->RejestrT), condition);
    std::vector<FiledPosition> positions;
    for (const TDataSet &row : selectRows(statement, parameters))
        positions.push_back({.position = row.FieldByName(u"Position").AsInteger(),
                             .employment = row[u"X_IZatrudnienie"].AsInteger(),
                             .list = row[u"X_I"].AsInteger(),
                             .insuranceTitle = row[u"Kod_tytulu_ubezpieczenia"].AsString().trimmed(),
                             .listRegister = row.FieldByName(u"Register").AsString(),
                             .listNumber = row[u"Numer"].AsString(),
                             .paid = row[u"Data_wyplaty"].AsDateTime(),
                             .card = row[u"X_Data_kartoteki"].AsDateTime(),
                             .cardMonth = row[u"Kartoteka_z_miesiaca"].AsInteger(),
                             .wages = {row[u"Od"].AsDateTime(), row[u"Do"].AsDateTime()},
                             .definition = row[u"X_IDefList"].AsInteger(),
                             .layout = ListLayout::of(row)});
    return positions;
}

} // namespace

// A position that isn't found, or has no list, gives no value instead of an empty record.
std::optional<FiledPosition> filedPosition(int position) {
    const auto found = positionsWhere(u"P.[X_I]=:Position"_s, {{u"Position"_s, position}});
    return found.empty() ? std::nullopt : std::optional(found.front());
}

// Either date is enough, with both ends of each range included. For cards of January and payments
// of February, a list with a January card paid in March is returned too, so the caller must still
// test which range a position fits. The parentheses keep the employee and the filters binding on
// both alternatives.
std::vector<FiledPosition> filedPositions(const DayRange &payments, const DayRange &cards) {
    return positionsWhere(
        u"P.[X_IPracownik]=:Employee AND ((L.[Data_wyplaty]>=:PaidFrom AND L.[Data_wyplaty]<=:PaidTo) "
        "OR (L.[X_Data_kartoteki]>=:CardFrom AND L.[X_Data_kartoteki]<=:CardTo)) AND "_s +
            PodstawZmienneSpecjalne(u"<LISTY PŁAC/L.FILTER> AND <POZYCJE LISTY/P.FILTER>"_s),
        {{u"Employee"_s, PDM->PracownikT[u"X_I"].AsInteger()},
         {u"PaidFrom"_s, Variant::dateTime(payments.from)},
         {u"PaidTo"_s, Variant::dateTime(payments.to)},
         {u"CardFrom"_s, Variant::dateTime(cards.from)},
         {u"CardTo"_s, Variant::dateTime(cards.to)}});
}
