#include "payroll/sums/charged_amounts.h"

#include "payroll/sums/stored_position.h"
#include "payroll/system_fields/field_ids.h"
#include "platform/system/exception.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

using Rules = ChargedAmount::Rules;

consteval size_t column(std::u16string_view name) { // doesn't compile for one that positions are not read with
    return size_t(
        &chargedColumns.at(size_t(std::ranges::find(chargedColumns, name) - chargedColumns.begin())) -
        chargedColumns.data());
}

constexpr ChargedAmount chargedAmounts[] = {
    {SysField::TPodstWymER, column(u"PodstWymER"), Rules::contributions},
    {SysField::TPodstWymERB, column(u"PodstWymERBudz"), Rules::contributions},
    {SysField::TPodstWymCW, column(u"PodstWymCW"), Rules::contributions},
    {SysField::TPodstWymFP, column(u"PodstFP"), Rules::contributions},
    {SysField::TPodstWymFGSP, column(u"PodstFGSP"), Rules::contributions},
    {SysField::TPodstWymFEP, column(u"PodstFEP"), Rules::contributions},
    {SysField::TSklZaklZUS_E, column(u"SklZaklZUS_E"), Rules::contributions},
    {SysField::TSklZaklZUS_R, column(u"SklZaklZUS_R"), Rules::contributions},
    {SysField::TSklZaklZUS_W, column(u"SklZaklZUS_W"), Rules::contributions},
    {SysField::TSklFP, column(u"SklFP"), Rules::contributions},
    {SysField::TSklFGSP, column(u"SklFGSP"), Rules::contributions},
    {SysField::TSklFEP, column(u"SklFEP"), Rules::contributions},
    {SysField::TSklPracZUS_E, column(u"SklPracZUS_E"), Rules::contributions},
    {SysField::TSklPracZUS_R, column(u"SklPracZUS_R"), Rules::contributions},
    {SysField::TSklPracZUS_C, column(u"SklPracZUS_C"), Rules::contributions},
    {StoredColumn::insuredSicknessBase, column(u"PodstWymCW"), Rules::insuredContributions},
    {SysField::TPodstWymZdr, column(u"PodstWymZdr"), Rules::health},
    {SysField::TPodstWymZdrOdl, column(u"PodstWymZdrOdl"), Rules::health},
    {SysField::TKasaChor, column(u"KasaChor"), Rules::health},
    {SysField::TKasaChorOdlicz, column(u"RkRozl1"), Rules::health},
    {SysField::TPodatDochNalicz, column(u"PodatDochNalicz"), Rules::health},
    {StoredColumn::taxOf2022, column(u"PodatDochNalicz2022"), Rules::health},
    {SysField::TUlgaPodat, column(u"UlgaPodat"), Rules::tax},
    {StoredColumn::grantedRelief, column(u"UlgaPodat"), Rules::tax, SysField::TUlgaPodat},
    {StoredColumn::reliefOf2022, column(u"UlgaPodat2022"), Rules::tax},
    {StoredColumn::grantedReliefOf2022, column(u"UlgaPodat2022"), Rules::tax, SysField::TUlgaPodat},
    {SysField::TDnZas, column(u"DniChor"), Rules::tax},
    {SysField::TKosztUzysk, column(u"KosztUzysk"), Rules::taxWithBasicCosts},
    {StoredColumn::grantedCosts, column(u"KosztUzysk"), Rules::taxWithBasicCosts, SysField::TKosztUzysk},
    {SysField::TPodstOpodat, column(u"PodstOpodat"), Rules::tax},
    {StoredColumn::baseOfFirstBracket, column(u"PodstOpodat30"), Rules::tax},
    {SysField::TObnPodstOpodat26, column(u"ObnPodstOpodat26"), Rules::tax},
    {StoredColumn::exemptByScale, column(u"ObnPodstOpodat26"), Rules::taxByScale},
    {StoredColumn::authorCosts, column(u"K50"), Rules::tax},
    {SysField::TPPKZaklPodst, column(u"PPKZaklPodst"), Rules::capitalPlan},
    {SysField::TPPKZaklDodat, column(u"PPKZaklDodat"), Rules::capitalPlan},
    {SysField::TPPKPracPodst, column(u"PPKPracPodst"), Rules::capitalPlan},
    {SysField::TPPKPracDodat, column(u"PPKPracDodat"), Rules::capitalPlan},
    {SysField::TPodstPPK, ChargedAmount::noColumn, Rules::capitalPlan},
    {SysField::TUlgaKlasaSr, ChargedAmount::noColumn, Rules::taxAdvance},
    {StoredColumn::middleClassBase, column(u"PodstUKS"), Rules::taxAdvance},
    {StoredColumn::taxDifference, column(u"Pod2022Roznica"), Rules::taxAdvance},
    {StoredColumn::taxCorrection, column(u"Pod2022Korekta"), Rules::taxAdvance},
    {StoredColumn::incomeTax, column(u"PodatDoch"), Rules::taxAdvance},
    {StoredColumn::postedIncome, column(u"PodstPrzychOddel"), Rules::tax},
    {StoredColumn::postedZusBase, column(u"PodstZUSOddel"), Rules::tax},
    {StoredColumn::postedUntaxedAllowance, column(u"Dieta30Oddel"), Rules::tax},
    {StoredColumn::deductibleZus, column(u"SklZUSOdl"), Rules::tax},
    {StoredColumn::postedAllowance, column(u"DietaOddel"), Rules::tax},
};

} // namespace

const ChargedAmount &ChargedAmount::of(int IPole) {
    const auto found = std::ranges::find(chargedAmounts, IPole, &ChargedAmount::IPole);
    if (found == std::end(chargedAmounts))
        throw Exception(u"Pozycje list nie przechowują pola %1"_s.arg(IPole));
    return *found;
}

bool ChargedAmount::isCountedOn(const StoredPosition &position, const QString &KTU) const {
    const bool sameTitle = position.Kod_tytulu_ubezpieczenia == KTU;
    // clang-format off
    switch (rules) {
    case Rules::contributions:
    case Rules::capitalPlan: return KTU.isEmpty() || sameTitle;
    case Rules::insuredContributions: return position.bearsSicknessInsurance && (KTU.isEmpty() || sameTitle);
    case Rules::health: return sameTitle && !position.PodatRyczalt && position.hasDefinition && !position.X_NOKASA;
    case Rules::tax: return !position.PodatRyczalt;
    case Rules::taxByScale: return !position.PodatRyczalt && position.charged[::column(u"PodstOpodat")] != Money();
    case Rules::taxWithBasicCosts: return !position.PodatRyczalt && position.KPodst;
    case Rules::taxAdvance: return true;
    }
    // clang-format on
    return false;
}
