#include "payroll/system_fields/tax/other_lists_of_month.h"

#include "payroll/sums/others_of_month.h"
#include "payroll/system_fields/pay_routines.h"
#include "personnel/pay_answers/kept_for_position.h"
#include "platform/system/joined_numbers.h"
#include "tables/rows_by_sql.h"

#include <algorithm>
#include <array>

using namespace Qt::StringLiterals;

namespace {

struct ByRules { // those in force, and those of 2021
    OtherListsOfMonth inForce, of2021;
    bool areExempt = false;
};

struct Charged {
    Money base, exempt, costs, tax, taxOf2021, health;
    bool isAtThreshold = false, isCorrected = false, isExempt = false;

    void add(const TDataSet &position) {
        const auto value = [&](QStringView column) { return position.FieldByName(column).AsCurrency(); };
        base += value(u"PodstOpodat"), exempt += value(u"ObnPodstOpodat26"), costs += value(u"KosztUzysk");
        tax += value(u"PodatDochNalicz"), taxOf2021 += value(u"PodatDochNalicz2022");
        health += value(u"KasaChor");
        isAtThreshold |= value(u"PodstOpodat30") != value(u"PodstOpodat");
        isExempt |= value(u"ObnPodstOpodat26") != Money();
        isCorrected |= position.FieldByName(u"X_IKorLista2").AsInteger() != 0;
    }
    // Costs come off exempt pay only while it is computed as if it were taxed.
    Money taxBase() const { return exempt > Money() && exempt >= base ? base - costs : base; }
};

// The employee's others under the same title of insurance.
std::unique_ptr<TDataSet> otherPositions(const TCompiler &compiler, const OthersOfMonth &others) {
    const TSourceData &s = compiler.Source;
    std::vector<int> listsBeside = others.correctedLists;
    listsBeside.push_back(s.ILista);
    SqlParameters values = others.values;
    values.emplace_back(u"Title"_s, compiler.CurrentUmowaKTU);
    values.emplace_back(u"List"_s, s.ILista);
    return selectRows(
        u"SELECT P.[PodstOpodat],P.[PodstOpodat30],P.[ObnPodstOpodat26],P.[KosztUzysk],P.[PodatDochNalicz],"
        u"P.[PodatDochNalicz2022],P.[KasaChor],L.[X_IKorLista2],CASE WHEN P.[X_ILista] IN (%1) AND EXISTS "
        u"(SELECT 1 FROM NPOZLIST C WHERE C.[X_ILista]=:List AND C.[X_IZatrudnienie]=P.[X_IZatrudnienie] "
        u"AND C.[X_NZatr]=P.[X_NZatr]) THEN 1 ELSE 0 END AS [CorrectedBeside] "
        u"FROM NPOZLIST P JOIN Lista L ON L.[X_I]=P.[X_ILista] WHERE P.[PodatRyczalt]=0 AND "
        u"P.[Kod_tytulu_ubezpieczenia]=:Title AND %2"_s.arg(joinedNumbers(listsBeside), others.condition),
        values);
}

struct Taken {
    Money costs, relief, reliefOf2021;
};

// A correction holds the difference.
Taken mostTakenBy(const std::vector<int> &corrected) {
    const auto positions = selectRows(
        u"SELECT [KosztUzysk],[UlgaPodat],[UlgaPodat2022] FROM NPOZLIST WHERE [X_I] IN (%1) ORDER BY [X_I]"_s
            .arg(joinedNumbers(corrected)));
    Taken now, most;
    const auto add = [&](QStringView column, Money Taken::*amount) {
        now.*amount += positions->FieldByName(column).AsCurrency();
        most.*amount = std::max(most.*amount, now.*amount);
    };
    for (; !positions->Eof(); positions->Next()) {
        add(u"KosztUzysk", &Taken::costs);
        add(u"UlgaPodat", &Taken::relief);
        add(u"UlgaPodat2022", &Taken::reliefOf2021);
    }
    return most;
}

ByRules readOtherLists(const TCompiler &compiler) {
    const OthersOfMonth others = othersOfMonth(compiler.Source);
    Charged onAll, onOtherLists;
    const auto positions = otherPositions(compiler, others);
    for (const TDataSet &position = *positions; !position.Eof(); positions->Next()) {
        onAll.add(position);
        if (position.FieldByName(u"CorrectedBeside").AsInteger() == 0)
            onOtherLists.add(position);
    }
    // Only a correction can have taken more than there is now. What a list takes back of earlier pay, and
    // what a correction gives back at the year's threshold, is tax of other months.
    const bool isOverdrawn = onAll.isCorrected && !onAll.isAtThreshold;
    const auto left = [isOverdrawn](Money ofOtherLists, Money ofAll) {
        if (ofAll <= Money())
            return isOverdrawn ? ofAll : Money();
        return std::clamp(ofOtherLists, Money(), ofAll); // those beside this one may have taken their part
    };
    const Taken taken = mostTakenBy(others.corrected);
    const auto by = [&](Money Charged::*tax, Money relief) {
        return OtherListsOfMonth{.taxBase = left(onOtherLists.taxBase(), onAll.taxBase()),
                                 .tax = left(onOtherLists.*tax, onAll.*tax),
                                 .taxAboveHealth =
                                     left(onOtherLists.*tax - onOtherLists.health, onAll.*tax - onAll.health),
                                 .costsBefore = taken.costs,
                                 .reliefBefore = relief};
    };
    return {.inForce = by(&Charged::tax, taken.relief),
            .of2021 = by(&Charged::taxOf2021, taken.reliefOf2021),
            .areExempt = onAll.isExempt};
}

bool hasOthersInMonth(const TSourceData &s) {
    return std::ranges::any_of(std::array{s.PZD, s.PDN, s.PDN2022, s.KUZ, s.UPO},
                               [](Money sum) { return sum != Money(); });
}

double share(double left, double here, Money ofOthers, Money before) {
    return std::min({left, here + ofOthers.toDouble(), std::max(here, before.toDouble())});
}

} // namespace

double OtherListsOfMonth::costs(double left, double taxedHere) const {
    return share(left, taxedHere, taxBase, costsBefore);
}

double OtherListsOfMonth::relief(double left, double taxHere) const {
    return share(left, taxHere, tax, reliefBefore);
}

// What is exempt has paid no tax to give back; it counts only as long as all is computed as if it were taxed.
OtherListsOfMonth OtherListsOfMonth::of(const TCompiler &compiler) {
    static KeptForPosition<int, ByRules> kept;
    const TSourceData &s = compiler.Source;
    if (!s.Korekta2 || s.IKorListy2 == 0 || s.Korekta || !hasOthersInMonth(s) || !hasCommonTaxSettings() ||
        (compiler.Mode26 && compiler.Sys(SysField::TObnPodstOpodat26) != 0))
        return {};
    const auto lists = kept.get(s.IPozListy, [&] { return readOtherLists(compiler); });
    if (compiler.Mode26 && lists->areExempt)
        return {};
    return compiler.Mode2022 ? lists->of2021 : lists->inForce;
}
