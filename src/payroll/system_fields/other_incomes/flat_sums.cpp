#include "payroll/system_fields/other_incomes/flat_sums.h"

#include "benefits/benefits_module.h"
#include "payroll/interpreter/compiler.h"
#include "payroll/system_fields/field_lists.h"
#include "payroll/system_fields/system_field.h"
#include "personnel/detail_rows.h"
#include "personnel/pay_answers/kept_for_position.h"

using namespace Qt::StringLiterals;

namespace {

FlatSums readFlatSums(int employment, WholeDays wagePeriod) {
    FlatSums sums;
    for (const auto &row : DetailRows(*ZDM->RyczaltT, u"OD, X_I"_s, employment)) {
        if (row[u"Anuluj"].toBool())
            continue;
        const FlatSum sum = {.kind = row[u"RODZAJ"].toInt(),
                             .inForce = WholeDays::between(row[u"OD"].toDateTime(), row[u"DO"].toDateTime()),
                             .engineClass = row[u"POJ_SKOKOWA"].toInt(),
                             .quantity = row[u"ILOSC"].toDouble(),
                             .amount = row[u"WARTOSC"].toMoney()};
        sums.hasCar = sums.hasCar || sum.kind == FlatSum::car;
        if (!sum.inForce.within(wagePeriod).isEmpty())
            sums.inPeriod.push_back(sum);
    }
    return sums;
}

double flatSum(TCompiler &compiler, const TPrzodek &field, double) {
    const int kind = fieldLists::kindOf(field.i_pola, fieldLists::flatSumsByKind);
    Money total;
    for (const FlatSum &sum : FlatSums::of(compiler.Source)->inPeriod)
        total += sum.kind == kind ? sum.amount : Money();
    return total.toDouble();
}

const FieldRules flatSumRules(fieldLists::flatSums, flatSum);

} // namespace

std::shared_ptr<const FlatSums> FlatSums::of(const TSourceData &source) {
    static KeptForPosition<int, FlatSums> kept;
    return kept.get(source.IPozListy, [&] {
        return readFlatSums(source.IZatrudnienie, WholeDays::between(source.DataOd, source.DataDo));
    });
}
