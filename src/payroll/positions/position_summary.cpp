#include "payroll/positions/position_summary.h"

#include "foundation/rounding.h"
#include "payroll/interpreter/compiler.h"
#include "payroll/interpreter/position_slots.h"
#include "payroll/interpreter/source_data.h"
#include "payroll/pay_list_module.h"
#include "payroll/positions/position_columns.h"
#include "payroll/system_fields/system_field.h"
#include "payroll/system_fields/tax/tax_scale.h"
#include "platform/system/joined_numbers.h"
#include "tables/description/field_rules.h"
#include "tables/rows_by_sql.h"

#include <algorithm>
#include <cmath>
#include <variant>

using namespace Qt::StringLiterals;

namespace {

// --- Fields into results

struct CarriedField {
    int id;
    Money TSourceData::*result;
};

constexpr CarriedField carriedFields[] = {
    {SysField::TSklZaklZUS_E, &TSourceData::SklZaklZUS_E},
    {SysField::TSklZaklZUS_R, &TSourceData::SklZaklZUS_R},
    {SysField::TSklZaklZUS_W, &TSourceData::SklZaklZUS_W},
    {SysField::TSklPracZUS_E, &TSourceData::SklPracZUS_E},
    {SysField::TSklPracZUS_R, &TSourceData::SklPracZUS_R},
    {SysField::TSklPracZUS_C, &TSourceData::SklPracZUS_C},
    {SysField::TKasaChor, &TSourceData::KasaChor},
    {SysField::TKosztUzysk, &TSourceData::KosztUzysk},
    {SysField::TUlgaPodat, &TSourceData::UlgaPodat},
    {SysField::TPodatDochNalicz, &TSourceData::PodatDochNalicz},
    {SysField::TSklFP, &TSourceData::SklFP},
    {SysField::TKasaChorOdlicz, &TSourceData::KasaChorOdl},
    {SysField::TSklFGSP, &TSourceData::SklFGSP},
    {SysField::TPodstWymZdrOdl, &TSourceData::PodstWymZdrOdl},
    {SysField::TSklFEP, &TSourceData::SklFEP},
    {SysField::TPPKZaklPodst, &TSourceData::PPK_ZP},
    {SysField::TPPKZaklDodat, &TSourceData::PPK_ZD},
    {SysField::TPPKPracPodst, &TSourceData::PPK_PP},
    {SysField::TPPKPracDodat, &TSourceData::PPK_PD},
    {SysField::TObnPodstOpodat26, &TSourceData::ObnPodstOpodat26},
};

// Only on corrections, or when the field takes its value from a component.
constexpr CarriedField carriedBases[] = {
    {SysField::TPodstWymER, &TSourceData::PodstWymER},
    {SysField::TPodstWymCW, &TSourceData::PodstWymCW},
    {SysField::TPodstWymFP, &TSourceData::PodstWymFP},
    {SysField::TPodstWymFGSP, &TSourceData::PodstWymFGSP},
    {SysField::TPodstWymZdr, &TSourceData::PodstWymZdr},
    {SysField::TPodstWymFEP, &TSourceData::PodstWymFEP},
    {SysField::TPodstWymERB, &TSourceData::PodstWymERBudz},
    {SysField::TPodstOpodat, &TSourceData::PodstOpodat},
};

// Carried from every list, also when nobody has fixed them.
constexpr int alwaysCarried[] = {
    SysField::TKasaChor,         SysField::TPodstWymZdr,    SysField::TPodstOpodat,  SysField::TPodstWymER,
    SysField::TPodstWymERB,      SysField::TPodstWymCW,     SysField::TPodstWymFP,   SysField::TPodstWymFEP,
    SysField::TPodstWymFGSP,     SysField::TSklZaklZUS_W,   SysField::TSklFP,        SysField::TSklFGSP,
    SysField::TPPKZaklPodst,     SysField::TPPKZaklDodat,   SysField::TPPKPracPodst, SysField::TPPKPracDodat,
    SysField::TObnPodstOpodat26, SysField::TIsOddelegowany,
};

// An exempt position notes what it would be charged if it were taxed, which these fields don't show. So a
// correction compares it with what the corrected positions have noted.
constexpr int notedAsIfTaxed[] = {SysField::TKosztUzysk, SysField::TUlgaPodat, SysField::TPodatDochNalicz,
                                  SysField::TKasaChorOdlicz, SysField::TPodstWymZdrOdl};

bool isNotedAsIfTaxed(int id) { return std::ranges::find(notedAsIfTaxed, id) != std::end(notedAsIfTaxed); }

bool isFixed(const PEType &column) { return column.working.Korekta & computedValueFixed; }

bool grantsRelief(std::span<const PEType> columns) {
    return std::ranges::any_of(columns, [](const PEType &column) {
        return column.isSystemField() && column.I == SysField::TUlga26 && column.working.Ww != Money();
    });
}

int wholeDays(Money value) { return int(std::nearbyint(value.toDouble())); }

void carry(TSourceData &results, std::span<const CarriedField> fields, int id, Money value) {
    for (const CarriedField &field : fields)
        if (field.id == id)
            results.*field.result = value;
}

void carryField(TSourceData &results, int id, Money value, bool ofCorrection) {
    if (!ofCorrection || !isNotedAsIfTaxed(id))
        carry(results, carriedFields, id, value);
    if (id == SysField::TDnZas)
        results.DniChor = wholeDays(value);
    if (id == SysField::TIsOddelegowany)
        results.IsOddel = value != Money();
    if (!ofCorrection && systemField(id).link_skl == 0)
        return;
    // What a correction is taxed in the first bracket is known for the whole month only.
    if (id == SysField::TPodstOpodat && !(ofCorrection && results.P_PROG))
        results.PodstOpodat30 = value;
    carry(results, carriedBases, id, value);
    if (id == SysField::TKosztUzysk50 && !ofCorrection)
        results.KO_50 = value.toDouble();
}

// Of an author's pay, or of his contract. The corrected position has used up its own part of the year's.
void carryCorrectedAuthorsCosts(TSourceData &results, std::span<const PEType> columns) {
    Money costs;
    for (const PEType &column : columns)
        if (column.isSystemField() && (column.I == SysField::TKosztUzysk50 ||
                                       (column.I == SysField::TKosztUzysk && results.PrawaAutor)))
            costs += column.working.Ww;
    results.KO_50 = costs.toDouble();
}

// What a rule leaves for other positions may be more than its field shows: the month's costs are used up also
// where an exemption leaves nothing to take them off. Such a result stays, and only the field's own value
// gives way to the entry.
void replaceByEntry(TSourceData &results, const PEType &column, Money entered) {
    const auto replaceIn = [&](std::span<const CarriedField> fields) {
        for (const CarriedField &field : fields)
            if (field.id == column.I && results.*field.result == column.byRule)
                results.*field.result = entered;
    };
    replaceIn(carriedFields);
    replaceIn(carriedBases);
}

void carryEntry(TSourceData &results, const PEType &column) {
    const Money entered = column.working.Ww, change = entered - column.byRule;
    replaceByEntry(results, column, entered);
    const bool isOfAuthor = column.I == SysField::TKosztUzysk && results.PrawaAutor;
    if (isOfAuthor || column.I == SysField::TKosztUzysk50)
        results.KO_50 += change.toDouble();
    if (column.I == SysField::TSklPracZUSOdl)
        results.SklZUSOdl -= change;
    if (column.I == SysField::TDnZas)
        results.DniChor = wholeDays(entered);
}

// The correction shows a difference.
Money enteredForWholeMonth(int id) {
    return Money::fromDouble(MyRound(Compiler.fieldAt(Compiler.NrSys(id)).entered, -2));
}

// --- Results into columns

using Result =
    std::variant<Money TSourceData::*, double TSourceData::*, int TSourceData::*, bool TSourceData::*>;

struct SummaryColumn {
    QStringView name;
    Result result;
};

const SummaryColumn summaryColumns[] = {
    {u"PodstWymER", &TSourceData::PodstWymER},
    {u"PodstWymERBudz", &TSourceData::PodstWymERBudz},
    {u"PodstWymCW", &TSourceData::PodstWymCW},
    {u"SklZaklZUS_E", &TSourceData::SklZaklZUS_E},
    {u"SklZaklZUS_R", &TSourceData::SklZaklZUS_R},
    {u"SklZaklZUS_W", &TSourceData::SklZaklZUS_W},
    {u"SklPracZUS_E", &TSourceData::SklPracZUS_E},
    {u"SklPracZUS_R", &TSourceData::SklPracZUS_R},
    {u"SklPracZUS_C", &TSourceData::SklPracZUS_C},
    {u"PodstWymZdr", &TSourceData::PodstWymZdr},
    {u"PodstWymZdrOdl", &TSourceData::PodstWymZdrOdl},
    {u"KasaChor", &TSourceData::KasaChor},
    {u"RkRozl1", &TSourceData::KasaChorOdl},
    {u"PodatDochNalicz", &TSourceData::PodatDochNalicz},
    {u"PodatDochNalicz2022", &TSourceData::PodatDochNalicz2022},
    {u"UlgaPodat", &TSourceData::UlgaPodat},
    {u"UlgaPodat2", &TSourceData::PO_UP},
    {u"UlgaPodat2022", &TSourceData::UlgaPodat2022},
    {u"UlgaPodat2_2022", &TSourceData::PO_UP2022},
    {u"KosztUzysk", &TSourceData::KosztUzysk},
    {u"DniChor", &TSourceData::DniChor},
    {u"PodstOpodat", &TSourceData::PodstOpodat},
    {u"PodstOpodat30", &TSourceData::PodstOpodat30},
    {u"ObnPodstOpodat26", &TSourceData::ObnPodstOpodat26},
    {u"PodstUKS", &TSourceData::PodstUKS},
    {u"Pod2022Roznica", &TSourceData::Pod2022Roznica},
    {u"Pod2022Korekta", &TSourceData::Pod2022Korekta},
    {u"PodatDoch", &TSourceData::PodatDoch},
    {u"PodatDoch2021", &TSourceData::PD2021},
    {u"PodatRyczalt", &TSourceData::PodatRyczalt},
    {u"PrawaAutor", &TSourceData::PrawaAutor},
    {u"KontrMen", &TSourceData::KontrMen},
    {u"PodstFP", &TSourceData::PodstWymFP},
    {u"PodstFGSP", &TSourceData::PodstWymFGSP},
    {u"PodstFEP", &TSourceData::PodstWymFEP},
    {u"SklFP", &TSourceData::SklFP},
    {u"SklFGSP", &TSourceData::SklFGSP},
    {u"SklFEP", &TSourceData::SklFEP},
    {u"PodstPrzychOddel", &TSourceData::PodstPrzychOddel},
    {u"PodstZUSOddel", &TSourceData::PodstZUSOddel},
    {u"SklZUSOdl", &TSourceData::SklZUSOdl},
    {u"Dieta30Oddel", &TSourceData::Dieta30Oddel},
    {u"DietaOddel", &TSourceData::DietaOddel},
    {u"Oddel", &TSourceData::IsOddel},
    {u"KPodst", &TSourceData::K_PODST},
    {u"K50", &TSourceData::KO_50},
    {u"ZZA", &TSourceData::ZZA},
    {u"PPKZaklPodst", &TSourceData::PPK_ZP},
    {u"PPKZaklDodat", &TSourceData::PPK_ZD},
    {u"PPKPracPodst", &TSourceData::PPK_PP},
    {u"PPKPracDodat", &TSourceData::PPK_PD},
};

Variant columnValue(Money value) { return value; }
Variant columnValue(double value) { return Money::fromDouble(value); }
Variant columnValue(int value) { return value; }
Variant columnValue(bool value) { return value; }

// No field tells by how much a correction has changed these: its results have them for the whole month.
std::unique_ptr<TDataSet> chargedBefore(const std::vector<int> &corrected) {
    QStringList sums;
    for (const QStringView column :
         {u"KosztUzysk", u"UlgaPodat", u"PodatDochNalicz", u"RkRozl1", u"PodstWymZdrOdl",
          u"PodatDochNalicz2022", u"UlgaPodat2", u"UlgaPodat2022", u"UlgaPodat2_2022", u"Pod2022Roznica",
          u"Pod2022Korekta", u"PodatDoch", u"PodatDoch2021", u"PodstPrzychOddel", u"PodstZUSOddel",
          u"SklZUSOdl", u"Dieta30Oddel", u"DietaOddel"})
        sums += u"SUM([%1]) AS [%1]"_s.arg(column);
    return selectRows(
        u"SELECT %1 FROM NPOZLIST WHERE [X_I] IN (%2)"_s.arg(sums.join(u','), joinedNumbers(corrected)));
}

// The yearly limit of the pension base has cut the position's sickness insurance.
bool reachedLimit(const TSourceData &results) {
    return results.CP_OGR > 0 && MyRound(results.CP.SS, -2) == MyRound(results.CP_OGR, -2);
}

Money withheldTax() {
    const auto tax = std::ranges::find_if(arrPP, [](const PEType &column) {
        return column.isSystemField() && column.I == SysField::TPodatDoch;
    });
    return tax == arrPP.end() ? Money() : tax->working.Ww;
}

template <typename Take>
void forEachInSummary(const TSourceData &results, const std::vector<int> &corrected, Take take) {
    const auto charged = corrected.empty() ? nullptr : chargedBefore(corrected);
    const auto difference = [&charged](QStringView name, const Variant &whole) {
        const TField *before = charged ? charged->FindField(name.toString()) : nullptr;
        return before ? Variant(whole.toMoney() - before->AsCurrency()) : whole;
    };
    for (const SummaryColumn &column : summaryColumns) {
        // The comparison with the rules of 2021 keeps the tax from before it there.
        const bool isWithheldTax = column.name == u"PodatDoch" && !results.JBC;
        take(column.name,
             isWithheldTax ? Variant(withheldTax())
                           : difference(column.name,
                                        std::visit([&](auto result) { return columnValue(results.*result); },
                                                   column.result)));
    }
    const auto [reached, applied] = taxBrackets(results);
    take(u"ProgPodatFakt", Variant(reached));
    take(u"ProgPodat", Variant(applied));
    take(u"PrzekrC", Variant(reachedLimit(results)));
}

} // namespace

void carryFieldsIntoResults(TSourceData &results, std::span<const PEType> columns, bool ofCorrection) {
    for (const PEType &column : columns) {
        if (!column.isSystemField())
            continue;
        // An exempt income that is typed in without the relief uses up nothing of the year's.
        if (column.I == SysField::TObnPodstOpodat26 && !ofCorrection && isFixed(column) &&
            !grantsRelief(columns))
            continue;
        if (ofCorrection || std::ranges::find(alwaysCarried, column.I) != std::end(alwaysCarried))
            carryField(results, column.I, column.working.Ww, ofCorrection);
        if (!isFixed(column))
            continue;
        if (!ofCorrection)
            carryEntry(results, column);
        else if (isNotedAsIfTaxed(column.I))
            replaceByEntry(results, column, enteredForWholeMonth(column.I));
    }
    if (ofCorrection)
        carryCorrectedAuthorsCosts(results, columns);
}

std::vector<int> completeResults(TSourceData &results) {
    carryFieldsIntoResults(results, arrPP, results.Korekta2);
    std::vector<int> corrected;
    if (!results.Korekta2)
        return corrected;
    const std::vector<CorrectedPosition> positions = LDM->correctedBy(results);
    for (const CorrectedPosition &position : positions) {
        corrected.push_back(position.X_I);
        if (results.P_PROG)
            results.PodstOpodat30 -= position.PodstOpodat30;
    }
    results.PodatRyczalt = !positions.empty() && positions.front().PodatRyczalt;
    if (!Compiler.IstniejePole(SysField::TPodstWymERB))
        results.PodstWymERBudz =
            Money::fromDouble(MyRound((results.PodstWymERBudz - LDM->correctedBenefitBase()).toDouble(), -2));
    return corrected;
}

SummaryChange writeSummary(TDataSet &position, const TSourceData &results,
                           const std::vector<int> &corrected) {
    SummaryChange change = SummaryChange::none;
    forEachInSummary(results, corrected, [&](QStringView name, const Variant &value) {
        TField &field = position.FieldByName(name);
        if (const Money before = field.AsCurrency(); value.holds<Money>() && value.as<Money>() != before)
            change =
                std::max(change, value.as<Money>() < before ? SummaryChange::lowered : SummaryChange::raised);
        setWhenOther(field, value);
    });
    return change;
}

bool holdsSummary(const TDataSet &position, const TSourceData &results, const std::vector<int> &corrected) {
    bool same = true;
    forEachInSummary(results, corrected, [&](QStringView name, const Variant &value) {
        same = same && position.FieldByName(name).AsCurrency() == value.toMoney();
    });
    return same;
}

void clearSummaries(int list) {
    QString values = u"[ProgPodatFakt]=0,[ProgPodat]=0,[PrzekrC]=0"_s;
    for (const SummaryColumn &column : summaryColumns)
        values += u",[%1]=0"_s.arg(column.name);
    changeRows(u"UPDATE NPOZLIST SET %1 WHERE [X_ILista]=:List"_s.arg(values), {{u"List"_s, list}});
}
