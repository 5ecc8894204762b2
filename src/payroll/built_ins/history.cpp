// Sums over earlier pay lists. A name says what it sums:
//     d, w, k           months by the date of payment, the wage period, the pay card
//     n                 from January on: (id, back). Without it a range: (id, near, far), in months back
//     skl, skz, sys     computed values, given values, a system field
//     p                 over all employments of the employee

#include "payroll/built_ins/history.h"

#include "payroll/built_ins/built_in.h"
#include "payroll/built_ins/periods.h"
#include "payroll/pay_list_module.h"

namespace {

StoredSum sumNamed(QStringView name) {
    using Value = StoredSum::Value;
    using Basis = StoredSum::Basis;
    return {.value = name.contains(u"sys")   ? Value::field
                     : name.contains(u"skz") ? Value::given
                                             : Value::computed,
            .basis = name[0] == u'd'   ? Basis::payment
                     : name[0] == u'w' ? Basis::wagePeriod
                                       : Basis::card,
            .scope = name.endsWith(u'p') ? StoredSum::Scope::employee : StoredSum::Scope::employment};
}

formulaPeriods::Month monthOfBasis(StoredSum::Basis basis, Call call) {
    if (basis == StoredSum::Basis::payment)
        return formulaPeriods::monthOf(call.paymentDay());
    if (basis == StoredSum::Basis::wagePeriod)
        return {call.Source.YearDo, call.Source.MonthDo};
    return {call.Source.YearWyn, call.Source.MonthWyn};
}

double earlierLists(Call call) {
    const std::optional<StoredSum> sum = storedSumOf(call);
    return sum ? LDM->sumOfStored(*sum, positionSummedFor(call.Source, call.ISkl)).toDouble() : 0;
}

constexpr BuiltIn historyFamily[] = {
    {u"dskl", earlierLists, 0},   {u"dsklp", earlierLists, 0}, {u"wskl", earlierLists, 0},
    {u"wsklp", earlierLists, 0},  {u"kskl", earlierLists, 0},  {u"dnskl", earlierLists, 0},
    {u"wnskl", earlierLists, 0},  {u"knskl", earlierLists, 0}, {u"dnsklp", earlierLists, 0},
    {u"wnsklp", earlierLists, 0}, {u"dskz", earlierLists, 0},  {u"wskz", earlierLists, 0},
    {u"kskz", earlierLists, 0},   {u"dsys", earlierLists, 0},  {u"dsysp", earlierLists, 0},
    {u"wsys", earlierLists, 0},   {u"wsysp", earlierLists, 0}, {u"ksys", earlierLists, 0},
    {u"dnsys", earlierLists, 0},  {u"wnsys", earlierLists, 0}, {u"knsys", earlierLists, 0},
};

} // namespace

std::optional<StoredSum> storedSumOf(Call call) {
    StoredSum sum = sumNamed(call.name);
    const formulaPeriods::Month base = monthOfBasis(sum.basis, call);
    if (call.name[1] == u'n') {
        const auto [id, back] = call.last<2>();
        if (wholeNumber(back) >= base.month)
            return {};
        sum.id = wholeNumber(id);
        sum.from = encodeDate(base.year, 1, 1);
        sum.to = base.backWithinAYear(wholeNumber(back)).lastDay();
    } else {
        const auto [id, near, far] = call.last<3>();
        sum.id = wholeNumber(id);
        sum.from = base.backWithinAYear(wholeNumber(far)).firstDay();
        sum.to = base.backWithinAYear(wholeNumber(near)).lastDay();
    }
    return sum;
}

std::span<const BuiltIn> historyBuiltIns() { return historyFamily; }
