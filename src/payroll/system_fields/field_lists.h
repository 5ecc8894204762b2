#pragma once

#include "payroll/system_fields/field_ids.h"

#include <algorithm>
#include <initializer_list>

// Lists of system fields that several rules share.
namespace fieldLists {

using namespace SysField;
using Fields = std::initializer_list<int>;

// --- What can be paid

inline constexpr Fields leavePay = {
    TWynagUrlWyp,
    TWynagUrlOkol,
    TWynagUrlOpDziec,
    TWynagUrlNieobPlat,
    TWynagUrlNieobPPracy,
    TWynagUrlNieobEkwiw,
    TWynagUrlSzkol,
    TWynagUrlDod,
    TWynagUrlRehabil,
    TWynagUrlRazem,
    TEkwiwUrl,
    TEkwiwUrlDod,
    TWynagrUczniow,
    TDodWyr,
};
inline constexpr Fields sickPay = {TWynagChorZakl, TWynagChorZaklWyp, TWynagChorZaklRazem, TWynagChorZaklWyr};
inline constexpr Fields taxedBenefits = {TZasChorZUS,        TZasChorZUSWyp, TSwiadReh,     TSwiadRehWyp,
                                         TZasOpDziec,        TZasOpInne,     TZasMac,       TZasChorZUSWyr,
                                         TZasOpodatZUSRazem, TSwiadczUrlop,  TRyczaltSamoch};
// Pay and benefits for absences.
inline constexpr Fields sicknessBenefits = {TWynagChorZakl, TWynagChorZaklWyp, TZasChorZUS, TZasChorZUSWyp,
                                            TSwiadReh,      TSwiadRehWyp,      TZasOpDziec, TZasOpInne};
inline constexpr Fields maternityBenefits = {TZasMac, TZasWych};
inline constexpr Fields mandates = {TKwUmZlec, TKwUmZlecPremia, TKwUmZlecDod};
inline constexpr Fields civilContracts = {TKwUmZlec, TKwUmZlecPremia, TKwUmZlecDod, TKwUmDzielo, TKwOrgStan};
inline constexpr Fields flatSums = {TEkwiwZaOdziez, TEkwiwZaPranie, TRyczalt1, TRyczalt2,
                                    TRyczalt3,      TRyczalt4,      TRyczalt5};
inline constexpr Fields moneyCapital = {TOdpZbyciePapWartosc, TRealizacjaPraw, TOdpZbycieIRealizacja,
                                        TOdpZbycieUdzialow, TObjUdzWZamianZaWkladNiep};

// Pay and benefits of employees as they enter both the gross pay and the taxed income.
inline constexpr Fields taxedPay = {TWynagUrlRazem, TEkwiwUrl,         TEkwiwUrlDod,
                                    TWynagrUczniow, TWynagChorZaklWyr, TWynagChorZaklRazem,
                                    TZasChorZUSWyr, TZasOpodatZUSRazem};
// The income of employees on which reliefs rest. Benefits of the insurer have none.
inline constexpr Fields incomeOfWork = {TWynagUrlRazem,    TEkwiwUrl,           TEkwiwUrlDod, TWynagrUczniow,
                                        TWynagChorZaklWyr, TWynagChorZaklRazem, TDodWyr,      TSwiadczUrlop,
                                        TFilar3,           TRyczaltSamoch};
// What a mandate adds by TKwUmZlecDod is taxed, but paid elsewhere.
inline constexpr Fields paidContracts = {TKwUmZlec, TKwUmZlecPremia, TKwUmDzielo, TKwOrgStan};
inline constexpr Fields otherIncomes = {
    TDywidenda,        TWygrane,       TEmerBylPrac,           TFunkcSlMund,    TOdsetkiOdPoz,
    TPrzychod2930,     TInneDochody,   TDochodWolneZawody,     TDzialArtSport,  TPrawaMajatkowe,
    TWynagrDyrektorow, TUdzRolnSpProd, TEmerytRentZagraniczne, TWynagrPraktAbs, TSwiadFPiFGSP};

// --- Kinds of income with a tax of their own

// A position that has one is taxed at a flat rate as a whole.
inline constexpr Fields flatRateIncomes = {TDywidenda,     TWygrane,         TEmerBylPrac, TFunkcSlMund,
                                           TOdsetkiOdPoz,  TPrzychod2930,    TInneDochody, TDochodWolneZawody,
                                           TDzialArtSport, TWynagrDyrektorow};
// Of these, the ones that nothing else on the position brings back to the scale.
inline constexpr Fields neverOnScale = {TEmerBylPrac, TFunkcSlMund,       TOdsetkiOdPoz,  TPrzychod2930,
                                        TInneDochody, TDochodWolneZawody, TDzialArtSport, TWynagrDyrektorow};

// --- What is taken off

// Without the components, and without TNadplPodatUbRok, which is given back.
inline constexpr Fields taxAndContributions = {TPodatDoch, TKasaChor, TSklPracZUS, TDoplPodatUbRok};
// In their turn, which is also that of their computation: each has what those before it leave.
inline constexpr Fields savingsAndDebts = {
    TPPKPracPodst, TPPKPracDodat, TKomornik,     TKomornikGlob, TKZPRata,      TPozMieszk,    TInnePoz,
    TPotracenie1,  TPotracenie2,  TPotracenie3,  TPotracenie4,  TPotracenie5,  TPotracenie6,  TPotracenie7,
    TPotracenie8,  TPotracenie9,  TPotracenie10, TPotracenie11, TPotracenie12, TPotracenie13, TPotracenie14,
    TPotracenie15, TKZPWklad,     TMieszkWklad,  TInneWklad};

// --- Through which field each kind of an employee's entries is paid or taken, by the kind's stored number

inline constexpr int deductionsByKind[] = {
    TKZPRata,      TPozMieszk,    TKomornik,     TInnePoz,      TPotracenie1, TPotracenie2, TPotracenie3,
    TPotracenie4,  TPotracenie5,  TPotracenie6,  TPotracenie7,  TPotracenie8, TPotracenie9, TPotracenie10,
    TPotracenie11, TPotracenie12, TPotracenie13, TPotracenie14, TPotracenie15};
inline constexpr int savingsByKind[] = {TKZPWklad, TMieszkWklad, TInneWklad};
inline constexpr int flatSumsByKind[] = {TEkwiwZaOdziez, TEkwiwZaPranie, TRyczaltSamoch, TRyczalt1,
                                         TRyczalt2,      TRyczalt3,      TRyczalt4,      TRyczalt5};

// The size of the list for a field that isn't in it.
template <size_t count>
constexpr int kindOf(int field, const int (&fieldsByKind)[count]) {
    return int(std::ranges::find(fieldsByKind, field) - fieldsByKind);
}

} // namespace fieldLists
