#include "payroll/system_fields/field_values.h"
#include "payroll/system_fields/pay_routines.h"
#include "personnel/personnel_module.h"

using namespace SysField;

namespace {

double untaxedBenefits(TCompiler &compiler, const TPrzodek &, double) {
    return toGrosz(sumOfFields(compiler, {TZasRodz, TZasPiel, TZasWych, TZasPorod, TZasPogrz, TDRUrodz,
                                          TDRSamWych, TDRKsztNiep, TDRRozpSzk, TDRSzkPozaMsc, TWyrZasMac}));
}

double untaxedAdditions(const TCompiler &compiler) {
    return toGrosz(compiler.SumaSkladnikowWgKodu(kodWRD, warEqual, 1) + untaxedFlatSums(compiler));
}

template <gdwOps destination>
double standingOrder(TCompiler &, const TPrzodek &, double) {
    return PDM->compKwStalaRachRoz(destination).toDouble();
}

// --- Where the pay goes

struct Payout {
    double account1 = 0, account2 = 0, cash = 0;

    // "1" and "2" are the accounts, all else is cash.
    double &destination(const QString &code) {
        return code == u"1" ? account1 : code == u"2" ? account2 : cash;
    }
};

struct Orders {
    Payout fixed;
    QString rest; // where all else goes
};

template <typename Ask>
Orders ordersOfContract(Ask ask) {
    return {.fixed = {ask(umzldzRachunek1).toDouble(), ask(umzldzRachunek2).toDouble(),
                      ask(umzldzGotowka).toDouble()},
            .rest = ask(umzldzGdzieReszta).toString()};
}

Orders ordersFor(const TCompiler &compiler) {
    const TSourceData &s = compiler.Source;
    if (compiler.IstniejePole(TKwUmZlec))
        return ordersOfContract([&](umzldzOps term) { return CompUmZlec(compiler, term); });
    if (compiler.IstniejePole(TKwUmDzielo))
        return ordersOfContract([&](umzldzOps term) { return CompUmDzielo(compiler, term); });
    Orders orders = {.fixed = {}, .rest = PDM->compGdzieReszta()};
    if (s.Main && !s.Korekta && !s.Korekta2)
        orders.fixed = {PDM->compKwStalaRachRoz(gdwRachunek1).toDouble(),
                        PDM->compKwStalaRachRoz(gdwRachunek2).toDouble(),
                        compiler.IstniejePole(TKwStalaDoWyplaty)
                            ? compiler.Sys(TKwStalaDoWyplaty)
                            : PDM->compKwStalaRachRoz(gdwGotowka).toDouble()};
    return orders;
}

// None when the program decides. What a user has entered for an account is taken as it is, also while the
// account is always entered: else the cash would pay the same money once more.
std::optional<double> enteredShare(const TCompiler &compiler, int account) {
    const bool isEntered = compiler.IstniejePole(account) &&
                           (compiler.SysKorekta(account) || systemField(account).UserCanEdit());
    return isEntered ? std::optional(compiler.enteredOr(account, compiler.Sys(account))) : std::nullopt;
}

Payout split(const TCompiler &compiler) {
    const double total = toGrosz(PlacaBrutto(compiler) - deductionsWithoutTransfers(compiler) +
                                 compiler.Sys(TZasNieOpodatZUSRazem) + untaxedAdditions(compiler));
    const Orders orders = ordersFor(compiler);
    Payout payout;
    if (total <= 0) {
        (compiler.Source.Main ? payout.cash : payout.destination(orders.rest)) = total;
        return payout;
    }
    const auto entered1 = enteredShare(compiler, TRachRoz1), entered2 = enteredShare(compiler, TRachRoz2);
    payout.account1 = entered1.value_or(std::min(total, orders.fixed.account1));
    payout.account2 = entered2.value_or(std::min(total - payout.account1, orders.fixed.account2));
    const double left = total - payout.account1 - payout.account2;
    payout.cash = entered1 || entered2 ? left : std::min(left, orders.fixed.cash);
    payout.destination(orders.rest) += left - payout.cash;
    return payout;
}

double GetDoWyplaty(const TCompiler &compiler, gdwOps kind) {
    const Payout payout = split(compiler);
    return toGrosz(kind == gdwRachunek1   ? payout.account1
                   : kind == gdwRachunek2 ? payout.account2
                                          : payout.cash);
}

template <gdwOps account>
double toAccount(TCompiler &compiler, const TPrzodek &field, double ww) {
    return field.UserCanEdit() ? ww : GetDoWyplaty(compiler, account);
}

double inCash(TCompiler &compiler, const TPrzodek &, double) {
    return std::max(GetDoWyplaty(compiler, gdwGotowka), 0.);
}

double toBeReturned(TCompiler &compiler, const TPrzodek &, double) {
    return std::max(-GetDoWyplaty(compiler, gdwGotowka), 0.);
}

double transfersAmongDeductions(TCompiler &compiler, const TPrzodek &, double) {
    double sum = 0;
    for (const int account : {TRachRoz1, TRachRoz2})
        if (optionOf(account, u"wchodzi_do_potr"))
            sum += compiler.Sys(account);
    return optionOf(TRachRozPotr, u"pomn_o_nieopod")
               ? toGrosz(sum - sumOfFields(compiler, {TZasNieOpodatZUSRazem, TDodatNieOpodatRazem}))
               : sum;
}

const FieldRules payoutRules{
    {TZasNieOpodatZUSRazem, untaxedBenefits},
    {TDodatNieOpodatRazem,
     [](TCompiler &compiler, const TPrzodek &, double) { return untaxedAdditions(compiler); }},
    {TKwStalaRachRoz1, standingOrder<gdwRachunek1>},
    {TKwStalaRachRoz2, standingOrder<gdwRachunek2>},
    {TKwStalaDoWyplaty, standingOrder<gdwGotowka>},
    {TRachRoz1, toAccount<gdwRachunek1>},
    {TRachRoz2, toAccount<gdwRachunek2>},
    {TDoWyplaty, inCash},
    {TDoZwrotu, toBeReturned},
    {TRachRozPotr, transfersAmongDeductions},
};

} // namespace
