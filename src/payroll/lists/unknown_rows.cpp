#include "payroll/lists/unknown_rows.h"

#include "foundation/messages.h"
#include "payroll/interpreter/formula_reads.h"
#include "payroll/lists/list_definition.h"
#include "payroll/pay_component_module.h"
#include "payroll/system_fields/system_field.h"
#include "tables/rows_by_sql.h"
#include "worktime/cards/card_buffers.h"
#include "worktime/worktime_module.h"

using namespace Qt::StringLiterals;

namespace {

void warnOfUnknownRows(const QString &formula, const QString &whose) {
    const FormulaReads &reads = FormulaReads::of(formula, true);
    const auto warn = [&](const QString &what, int number) {
        WarningMsg(u"Nie znaleziono %1 nr %2 (%3: %4)"_s.arg(what, QString::number(number), whose, formula));
    };
    // Where there are others, computing has failed and said so.
    if (!reads.seniorityRates.empty() &&
        !findValue(databaseOf(*dtmTabele->tblStaze), u"SELECT TOP 1 [X_I] FROM Staze WITH (NOLOCK)"_s))
        warn(u"definicji stażu"_s, reads.seniorityRates.front());
    for (const int row : reads.cardRows)
        if (row >= KartaRows && row <= mostCardRows)
            warn(u"wiersza karty pracy"_s, row);
}

} // namespace

void warnOfUnknownRows(const ListDefinition &definition) {
    if (KartaRows == 0) // nobody was computed
        return;
    const ComponentDefinitions components = MmDM->components();
    for (const int id : definition.layout.ids[rpSkladnik])
        if (const ComponentDefinition *component = components.find(id))
            for (const QString &formula :
                 {component->Definicja, component->Definicja1, component->Definicja2})
                warnOfUnknownRows(formula, u"składnik "_s + component->Nazwa);
    for (const int id : definition.layout.ids[rpSystemowe])
        if (id > 0 && !systemField(id).definicja.isEmpty())
            warnOfUnknownRows(systemField(id).definicja,
                              u"pole systemowe "_s + systemField(id).PobierzNazwe());
}
