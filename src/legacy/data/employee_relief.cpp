/*
 * Keeps a table of relief supplied with numbered pairs of columns, one pair for each deduction
 * slot. The fields are declared at once, while the columns in the database are created before the
 * table opens, since an opened table must already have them. Two further fields are computed for
 * each row.
 */
#include "legacy/data/employee_relief.h"

#include "hr/pay_inputs/deduction_slots.h"
#include "legacy/data/joined_handlers.h"
#include "tables/description/declared_fields.h"
#include "tables/rado_table.h"

using namespace Qt::StringLiterals;

namespace {

// Also where the other edition has recorded the table as up to date: it doesn't know these columns.
void addSlots(RADOTable &settings) {
    // The loop below creates this column last, so finding it means that the loop once ran to its
    // end.
    if (settings.FieldExists(u"ODL%1"_s.arg(deductionSlots), false))
        return;
    for (int slot = 1; slot <= deductionSlots; ++slot) {
        settings.CreateField(u"X_I_POZ_L%1"_s.arg(slot), TFieldType::Integer, 0, true, 0, true);
        settings.CreateField(u"ODL%1"_s.arg(slot), TFieldType::Currency, 0, true, 0, true);
    }
}

} // namespace

void keepReliefOfEmployees(const ModuleTable &settings) {
    static constexpr tables::List<tables::Field> slotFields = {
        {.name = u"X_I_POZ_L#", .type = tables::Type::integer, .count = deductionSlots},
        {.name = u"ODL#", .type = tables::Type::currency, .count = deductionSlots}};
    for (const tables::Field &field : tables::writtenOut(slotFields))
        declareField(*settings, field);
    runBefore(settings->BeforeOpen, [settings](TDataSet &) { addSlots(*settings); });
    // This assignment replaces the handler instead of joining it, so a step for the same event has
    // to be added after this call.
    settings->OnCalcFields = [](TDataSet &row) {
        row[u"POZOSTALO"].SetAsCurrency(deductionLeft(row));
        row[u"P40ROZL"].SetAsBoolean(row[u"P40I_POZ_L"].AsInteger() > 0);
    };
}
