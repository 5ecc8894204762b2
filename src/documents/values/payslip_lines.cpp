/*
 * Collects what a payslip prints: lines of pay, sums of days and hours, and a summary of system
 * fields. Lines are found again by name, and a new one gets the place of its column, so KolSkl
 * must be prepared before the first line and stay unchanged until the payslip is done. Amounts
 * that later lists compute anew are kept out on the way in.
 */
#include "documents/values/payslip_lines.h"

#include "documents/values/pay_columns.h"
#include "payroll/pay_component_module.h"
#include "payroll/sums/later_lists.h"
#include "payroll/system_fields/system_field.h"

#include <algorithm>

using namespace Qt::StringLiterals;
using namespace SysField;

namespace {

const QString taxRate = u"Procent podatku"_s;
constexpr size_t mostSums = 150;

// Working time, leave and sickness: an adjustment repeats them in full.
constexpr Id repeatedByAdjustment[] = {
    TEtatLicznik,
    TEtatMianownik,
    TEtat,
    TDnUrlWyp,
    TDnUrlOkol,
    TDnUrlOpDziec,
    TDnUrlNieobPlat,
    TDnUrlDod,
    TDnEkwiwUrl,
    TMinKraj,
    TDnZas,
    TDnWynagChorZakl,
    TDnWynagChorZaklWyp,
    TDnZasChorZUS,
    TDnZasChorZUSWyp,
    TDnSwiadReh,
    TDnSwiadRehWyp,
    TDnZasOpDziec,
    TDnZasOpInne,
    TDnZasMac,
    TDnUrlSzkol,
    TDnEkwiwUrlDod,
};

// The order here is the order of places in PayslipSummary: TPrzychodBrutto has place 0,
// TPodstOpodat place 2. The two must change together.
constexpr Id summaryFields[payslipSummaryPlaces] = {
    TPrzychodBrutto, TKosztUzysk,           TPodstOpodat,       TUlgaPodat,   TPodatDoch,  TPodstWymER,
    TSklZaklZUS_E,   TSklZaklZUS_R,         TSklZaklZUS_W,      TSklZaklZUS,  TPodstWymCW, TSklPracZUS_E,
    TSklPracZUS_R,   TSklPracZUS_C,         TSklPracZUS,        TPodstWymZdr, TKasaChor,   TIloscZasRodz,
    TIloscZasPiel,   TZasNieOpodatZUSRazem, TZasOpodatZUSRazem,
};

// With an adjusting list TEtat doesn't count, but with a mere correction it does. A component
// counts if its Kod_KORZB is 0; unknown fields and components don't count.
bool countsBesideCorrection(const temp_list &line, const LaterCorrections &corrections) {
    if (line.idsys > 0) {
        const auto field = std::ranges::find_if(
            tab_ob, [&](const auto &each) { return each && each->nr_pola == line.idsys; });
        return field != tab_ob.end() &&
               !(corrections.adjusts &&
                 std::ranges::find(repeatedByAdjustment, (*field)->i_pola) != std::end(repeatedByAdjustment));
    }
    const auto component = MmDM->component(line.idskl);
    return component && component->Kod_KORZB == 0;
}

// None when the table is full.
temp_list *newLine(PayslipLines &Lines, temp_list &line) {
    // A component also bears the number of the next field, so a field is matched only where idskl
    // is 0.
    const auto column = std::ranges::find_if(KolSkl, [&](const TKolSkl &each) {
        return line.idsys > 0 ? each.idsys == line.idsys && each.idskl == 0
                              : line.idskl > 0 && each.idskl == line.idskl;
    });
    if (column != KolSkl.end()) {
        line.idsys = column->idsys;
        return &Lines[size_t(column - KolSkl.begin())];
    }
    // Behind the columns: the line of a column that is still empty may come later.
    const auto free = std::find_if(Lines.begin() + qsizetype(KolSkl.size()), Lines.end(),
                                   [](const temp_list &each) { return each.nazwa.isEmpty(); });
    // An empty name marks a free place.
    return free == Lines.end() ? nullptr : &*free;
}

} // namespace

PayslipLines emptyPayslip() { return PayslipLines(mostPayColumns); }

LaterCorrections LaterCorrections::of(int list, int employment) {
    const bool any = LaterLists::CheckKorOrWyrList(list, employment);
    // The second question is asked only after a yes to the first, so adjusts implies any.
    return {.any = any, .adjusts = any && LaterLists::CheckWyrList(list, employment)};
}

void AddPasekLine(PayslipLines &Lines, temp_list line, const LaterCorrections &corrections, bool Zeruj) {
    // This part goes for lines that still count, too.
    if (corrections.any)
        line.wartosc_z = 0;
    const bool counts = !corrections.any || countsBesideCorrection(line, corrections);
    // The line needs a name, as an empty one would match an unused place.
    const auto known = std::ranges::find(Lines, line.nazwa, &temp_list::nazwa);
    if (known == Lines.end()) {
        // A line that doesn't count begins nothing, and one that finds no place is dropped.
        if (temp_list *begun = counts ? newLine(Lines, line) : nullptr)
            *begun = std::move(line);
        return;
    }
    // Happens even if the new amount doesn't count: 100 and then 50 give 150, with Zeruj 50, and 0
    // if the 50 doesn't count.
    if (Zeruj)
        known->wartosc = known->wartosc_z = 0;
    known->BoldPrint = line.BoldPrint;
    if (!counts || (line.idsys > 0 && line.nazwa == taxRate)) // a rate is never summed
        return;
    known->wartosc += line.wartosc;
    known->wartosc_z += line.wartosc_z;
}

void AddPasekSum(PayslipSums &Sums, const QString &Name, double Amount, int Kind) {
    if (Name.isEmpty())
        return;
    // Sums are stored under the wrapped name, so the search needs it as well. The same name with
    // another kind is a separate sum.
    const QString name = u"<nobr>%1</nobr>"_s.arg(Name);
    for (temp_godz &sum : Sums)
        if (sum.nazwa == name && sum.mode == Kind) {
            sum.ilosc += Amount;
            return;
        }
    // When the table is full new names are dropped, while known ones still grow.
    if (Sums.size() < mostSums)
        Sums.push_back({.nazwa = name, .ilosc = Amount, .mode = Kind});
}

void AddPasekSysSum(PayslipSummary &Slots, int field, const QString &Label, double Amount) {
    const auto place = std::ranges::find(summaryFields, field);
    if (place == std::end(summaryFields))
        return;
    // Throws if the caller hasn't given the summary all its places.
    temp_list &slot = Slots.at(size_t(place - std::begin(summaryFields)));
    // The latest label stays, while the amounts add up.
    slot.nazwa = Label;
    slot.wartosc += Amount;
}
