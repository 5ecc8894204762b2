#include "payroll/calculator/pay_calculator.h"

#include "foundation/law.h"
#include "foundation/rounding.h"
#include "payroll/calculator/middle_class_relief.h"
#include "platform/system/exception.h"

#include <algorithm>
#include <span>

using namespace Qt::StringLiterals;

namespace {

constexpr const char16_t *resultLabels[] = {
    u"Wynagrodzenie brutto",
    u"Składka ZUS prac.E",
    u"Składka ZUS prac.R",
    u"Składka ZUS prac.C",
    u"Składka ZUS prac.",
    u"Składka zdrowotna",
    u"Koszty uzyskania",
    u"Koszty uzyskania 50%",
    u"Ulga dla klasy średniej",
    u"Podstawa opodatkowania",
    u"Składka zdrowotna odlicz.",
    u"Ulga podatkowa",
    u"Podatek dochodowy",
    u"PPK pracownik",
    u"Wynagrodzenie netto",
    u"Składka ZUS zakł.E",
    u"Składka ZUS.zakł.R",
    u"Składka ZUS.zakł.W",
    u"Składka ZUS zakł.",
    u"Składka na FP",
    u"Składka na FGŚP",
    u"PPK zakład",
    u"Koszty zakładu",
};

struct Contribution {
    TkpParametry slot, rate; // the slot's number is also its option
    bool onPensionBase = false;
};
constexpr Contribution employeeContributions[] = {
    {kpSklZUSPracE, kpSklZUSPracEProc, true},
    {kpSklZUSPracR, kpSklZUSPracRProc, true},
    {kpSklZUSPracC, kpSklZUSPracCProc},
};
constexpr Contribution employerContributions[] = {
    {kpSklZUSZaklE, kpSklZUSZaklEProc, true},
    {kpSklZUSZaklR, kpSklZUSZaklRProc, true},
    {kpSklZUSZaklW, kpSklZUSZaklWProc},
};
// The yearly limit of the pension base does not hold for the funds.
constexpr Contribution fundContributions[] = {{kpSklFP, kpSklFPProc}, {kpSklFGSP, kpSklFGSPProc}};

constexpr Money nothing, oneGrosz = Money::fromTenThousandths(100);
constexpr int mostTrials = 1'000'000, lastTrials = 200;

Money rounded(double amount, int exponent = -2) { return Money::fromDouble(MyRound(amount, exponent)); }

double percentOf(Money base, Money rate) { return base.toDouble() * rate.toDouble() / 100; }

} // namespace

TKalkulatorPlacowy::TKalkulatorPlacowy(const Rules &rules) : rules(rules) {
    for (size_t option = 0; option < FDane.size(); ++option)
        FParametry[option] = option != kpPodstWymER;
}

Money TKalkulatorPlacowy::gDane(int Index) const {
    return size_t(Index) < FDane.size() ? FDane[size_t(Index)] : nothing;
}

void TKalkulatorPlacowy::sDane(int Index, Money Value) {
    if (size_t(Index) < FDane.size())
        FDane[size_t(Index)] = Value;
}

bool TKalkulatorPlacowy::JestParametr(int Klucz) const {
    return size_t(Klucz) < FParametry.size() && FParametry[size_t(Klucz)];
}

void TKalkulatorPlacowy::UstawParametr(int Klucz, bool Wartosc) {
    if (size_t(Klucz) < FParametry.size())
        FParametry[size_t(Klucz)] = Wartosc;
}

void TKalkulatorPlacowy::sFKoszty(int kind) {
    FDane[kpKoszty] = kind == 1 ? rules.basicCosts : kind == 2 ? rules.raisedCosts : nothing;
}

void TKalkulatorPlacowy::sFUlga(int count) {
    FUlga = count;
    FDane[kpUlga] = count == 1 || count == 2 ? rules.monthlyRelief * count : nothing;
}

const char16_t *TKalkulatorPlacowy::Labels(int index) {
    return size_t(index) < std::size(resultLabels) ? resultLabels[index] : nullptr;
}

// --- From the gross amount

Money TKalkulatorPlacowy::share(Money base, TkpParametry rate) const {
    return rounded(percentOf(base, FDane[rate]));
}

// An employee pays all of them; a contractor those whose options are on.
void TKalkulatorPlacowy::computeContributions(Contract contract) {
    const Money gross = FDane[kpBrutto];
    const auto charge = [&](std::span<const Contribution> contributions) {
        Money sum;
        for (const auto &[slot, rate, onPensionBase] : contributions) {
            const bool due = contract == Contract::employment || FParametry[slot];
            FDane[slot] = due ? share(onPensionBase ? pensionBase(gross) : gross, rate) : nothing;
            sum += FDane[slot];
        }
        return sum;
    };
    FDane[kpSklZUSPrac] = charge(employeeContributions);
    FDane[kpSklZUSZakl] = charge(employerContributions);
    charge(fundContributions);
    FDane[kpPPKPrac] = rounded(percentOf(gross, std::max(FPPKPrac, nothing)));
    FDane[kpPPKZakl] = rounded(percentOf(gross, std::max(FPPKZakl, nothing)));
}

// Half of the part of the pay that is for author's rights, less the contributions on that part.
Money TKalkulatorPlacowy::authorsCosts() {
    const double percent = FDane[kpProcentWynagrodzeniaObjete50Kosztami].toDouble();
    const float part =
        percent >= 0 && percent <= 100 ? float(percent / 100) : 0; // a double can differ by a grosz
    const Money covered = rounded(FDane[kpBrutto].toDouble() * part);
    FDane[kpKwotaWynagrodzeniaObjeta50ProcKosztami] = covered;
    if (covered == nothing)
        return {};
    FDane[kpSklZUSPrac50] = {};
    for (const auto &[slot, rate, onPensionBase] : employeeContributions)
        if (FParametry[slot])
            FDane[kpSklZUSPrac50] += share(onPensionBase ? pensionBase(covered) : covered, rate);
    return rounded((covered - FDane[kpSklZUSPrac50]).toDouble() / 2);
}

void TKalkulatorPlacowy::setTaxBase(Money base) {
    FDane[kpPodstOpod] = rules.roundsTaxBase ? rounded(base.toDouble(), 0) : base;
}

void TKalkulatorPlacowy::computeHealthInsurance(Money taxLimit, bool deductible) {
    const Money base = FDane[kpBrutto] - FDane[kpSklZUSPrac];
    FDane[kpSklZdrNal] = share(base, kpSklZdrProc);
    FDane[kpSklZdroNal] = share(base, kpSklZdroProc);
    FDane[kpSklZdr] = std::min(FDane[kpSklZdrNal], taxLimit);
    FDane[kpSklZdro] = deductible ? FDane[kpSklZdroNal] : nothing;
    if (taxLimit < FDane[kpSklZdrNal] && taxLimit <= FDane[kpSklZdroNal])
        FDane[kpSklZdro] = taxLimit;
}

void TKalkulatorPlacowy::computePayout() {
    const Money gross = FDane[kpBrutto], tax = rounded((FDane[kpPodatNal] - FDane[kpSklZdro]).toDouble());
    FDane[kpPodatDochodowy] = rounded(tax.toDouble(), rules.taxExponent);
    FDane[kpKosztZakladu] =
        gross + FDane[kpSklZUSZakl] + FDane[kpSklFP] + FDane[kpSklFGSP] + FDane[kpPPKZakl];
    FDane[kpNetto] =
        rounded((gross - FDane[kpSklZUSPrac] - FDane[kpSklZdr] - FDane[kpPodatDochodowy] - FDane[kpPPKPrac])
                    .toDouble());
}

void TKalkulatorPlacowy::ObliczUPNetto() {
    const Money gross = FDane[kpBrutto];
    const bool exempt = FDane[kpUlga26] != nothing;
    computeContributions(Contract::employment);
    FDane[kpKoszty50] = exempt ? nothing : authorsCosts();
    if (FDane[kpUlgaKlasaSr] > nothing)
        FDane[kpUlgaKlasaSr] = middleClassRelief(gross.toDouble());
    setTaxBase(gross - FDane[kpSklZUSPrac] + FDane[kpPPKZakl] - FDane[kpKoszty] - FDane[kpKoszty50] -
               FDane[kpUlgaKlasaSr]);

    const auto taxBy = [this](double rate, double relief) {
        return std::max(rounded(FDane[kpPodstOpod].toDouble() * rate / 100 - relief), nothing);
    };
    const double rate = FDane[kpPodatProc].toDouble();
    const Money tax = taxBy(rate, FDane[kpUlga].toDouble());
    computeHealthInsurance(
        rules.from2022 ? taxBy(firstRateOf2021(rate), FUlga * monthlyReliefOf2021.toDouble()) : tax, true);
    FDane[kpPodatNal] = tax;
    if (exempt)
        FDane[kpPodatNal] = FDane[kpSklZdro] = {};
    computePayout();
}

void TKalkulatorPlacowy::ObliczUZNetto() {
    const Money gross = FDane[kpBrutto], threshold = FDane[kpProgNalKosztow];
    const bool author = FParametry[kpPrawaAutorskieProc], foreigner = FParametry[kpPodatProcRyczZagr];
    const bool flat =
        foreigner || (FParametry[kpUwzglProgKoszt] && threshold > nothing && gross <= threshold);
    FDane[kpUlga] = {};
    computeContributions(Contract::mandate);
    const Money income = gross - FDane[kpSklZUSPrac] + FDane[kpPPKZakl];
    FDane[kpKoszty] = flat ? nothing : share(income, author ? kpPrawaAutorskieProc : kpUmZlecProc);
    setTaxBase(flat ? gross + FDane[kpPPKZakl] : rounded((income - FDane[kpKoszty]).toDouble()));

    const Money tax = share(FDane[kpPodstOpod], foreigner ? kpPodatProcRyczZagr : kpPodatProcRycz);
    computeHealthInsurance(tax, !flat);
    FDane[kpPodatNal] = std::max(tax, nothing);
    if (tax < nothing || !FParametry[kpSklZdr])
        FDane[kpSklZdr] = FDane[kpSklZdro] = {};
    if (FDane[kpUlga26] != nothing && !author && !FParametry[kpUwzglProgKoszt])
        FDane[kpPodatNal] = FDane[kpSklZdro] = {};
    computePayout();
}

// --- Back to the gross amount

// Downward from a start above the answer, in steps of 10 złoty, then of a tenth of that, down to a grosz.
void TKalkulatorPlacowy::search(Contract contract, TkpParametry target, Money wanted) {
    const bool employment = contract == Contract::employment;
    auto resultOf = [&, reliefSwitch = FDane[kpUlgaKlasaSr], trials = 0](Money gross) mutable {
        if (++trials > mostTrials)
            throw Exception(u"Nie można znaleźć kwoty brutto"_s);
        FDane[kpBrutto] = gross;
        FDane[kpUlgaKlasaSr] = reliefSwitch; // a trial outside the relief's range has left 0 there
        employment ? ObliczUPNetto() : ObliczUZNetto();
        return FDane[target];
    };

    Money gross = rounded(FDane[kpBrutto].toDouble() * (employment ? 1.8 : 2));
    while (resultOf(gross) < wanted)
        gross = rounded(std::max({gross, wanted, oneGrosz}).toDouble() * 2);

    Money step = Money::fromInteger(100);
    do {
        gross += step;
        step = rounded(step.toDouble() / 10);
        do
            gross -= step;
        while (resultOf(gross) > wanted);
    } while (FDane[target] != wanted && step > oneGrosz);
    if (!employment || FDane[target] == wanted)
        return;

    // A tax in whole złoty makes the net pay jump, so a slightly lower gross amount may hit it.
    for (int lower = 1; lower <= lastTrials; ++lower)
        if (resultOf(gross - oneGrosz * lower) == wanted)
            return;
    resultOf(gross);
}
