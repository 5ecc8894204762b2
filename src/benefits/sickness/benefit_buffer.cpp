#include "benefits/sickness/benefit_buffer.h"

#include "benefits/sickness/benefit_codes.h"
#include "foundation/dates/calendar_dates.h"
#include "foundation/main_var.h"
#include "payroll/interpreter/absence_parts.h"
#include "payroll/interpreter/compiler.h"
#include "payroll/pay_list_module.h"
#include "payroll/positions/claimed_details.h"
#include "payroll/system_fields/field_ids.h"
#include "personnel/personnel_module.h"
#include "tables/description/field_rules.h"
#include "worktime/work_context.h"
#include "worktime/worktime_module.h"

#include <ranges>

using namespace Qt::StringLiterals;

namespace {

// Stored instead of a position: the days must never reduce any pay.
constexpr int noPositionEver = 1'999'999'999;

bool isDue(const TKartZasBufor &card, TDateTime listEnd) { return card.WYPL_NA_KOL_L && card._DO <= listEnd; }

bool isOfPeriod(const TKartZasBufor &card) { return card._DO >= Compiler.Source.DataOd; }

bool isFree(int claimedBy, int position) { return claimedBy == 0 || claimedBy == position; }

bool isMaternityOrUnpaid(const TKartZasBufor &card) {
    return card.RIP_ZASILKU == BenefitKind::unpaid || isMaternityBenefit(card.RIP_ZASILKU);
}

bool isLoweredBy(const ComponentSlot &slot, const TKartZasBufor &card) {
    return isLoweredBySickness(slot.codes, isMaternityOrUnpaid(card));
}

// Of the position being computed.
bool lowersPay(const TKartZasBufor &card) {
    return std::ranges::any_of(Compiler.componentSlots(),
                               [&card](const ComponentSlot &slot) { return isLoweredBy(slot, card); });
}

// See claims::claimedBy. A card has one column for the lists of both claims.
void noteCorrection(TKartZasBufor &card, int list) {
    if (Compiler.Source.Korekta2 && card.I_POZ_L_WD == 0)
        card.I_L = list;
}

void claimAsReducer(TKartZasBufor &card, int list, int position) {
    if (card.I_POZ_L_PD == 0)
        noteCorrection(card, list);
    if (card.I_POZ_L_PD < noPositionEver)
        card.I_POZ_L_PD = position;
    card.CHANGED = true;
}

void claimAsPayer(TKartZasBufor &card, int list, int position) {
    constexpr int longestNumber = 25;
    if (Compiler.Source.Korekta2 && card.I_POZ_L_WD == position && card.I_L != list)
        return; // the corrected list has paid it
    card.I_POZ_L_WD = position;
    card.I_L = list;
    card.DATA_WYPL = LDM->ListaT[u"Data_wyplaty"].AsDateTime();
    card.NR_L_PLAC = LDM->ListaT[u"Numer"].AsString().left(longestNumber);
    card.POZ_L = LDM->PozListT[u"X_LP"].AsInteger();
    if (!card.KORZAS)
        card.WYPL_ZA_DNI = card.IL_DNI_ZAS;
    card.CHANGED = true;
}

// Another position of the period whose pay the days have lowered too, else 0. Left free, they would lower
// that pay again in a later month.
const QString heirOfClaim =
    u"ISNULL((SELECT MIN(P.[X_I]) FROM NPOZLIST P JOIN Lista L ON L.[X_I]=P.[X_ILista] "
    u"JOIN POZLSYS D ON D.[X_I_POZL]=P.[X_I] WHERE P.[X_IZatrudnienie]=KART_ZAS.[X_I_HISTORII] "
    u"AND P.[X_I]<>:Position AND :Original=:Position AND L.[Korekta]=0 AND L.[Korekta2]=0 "
    u"AND EXISTS (SELECT O.[X_I] FROM Lista O WHERE O.[X_I]=:OwnList AND O.[Od]=L.[Od] AND O.[Do]=L.[Do]) "
    u"AND KART_ZAS.[OKRES_DO]<=L.[Do] AND D.[X_I_SYS]=%1 AND D.[WW]>0 "
    u"AND EXISTS (SELECT S.[X_I] FROM POZLSKL S WHERE S.[X_I_POZL]=P.[X_I] AND S.[WSP]<1)), 0)"_s.arg(
        int(SysField::TDnZas));

template <typename Condition>
int sumOfDays(const std::vector<TKartZasBufor> &cards, Condition meets) {
    int days = 0;
    for (const TKartZasBufor &card : cards)
        if (meets(card))
            days += card.IL_DNI_ZAS;
    return days;
}

bool liesWithin(const TKartZasBufor &card, TDateTime from, TDateTime to) {
    return card._OD >= from && card._DO <= to;
}

} // namespace

void BenefitBuffer::GetKartaToBufor() {
    arrKartZasBufor.clear();
    bufferedContracts.reset();
    bufferedOthers.reset();
    const auto cards = worktime::selectRows(
        u"SELECT [X_I], [X_I_POZ_L_PD], [X_I_POZ_L_WD], [X_I_L], [WYPL_NA_KOL_L], [ZAS_BRUTTO], "
        u"[RIP_ZASILKU], [IL_DNI_ZAS], [DATA_WYPL], [POZ_L], [NR_L_PLAC], [WYPL_ZA_DNI], [OKRES_OD], "
        u"[OKRES_DO], [X_KORZAS], [X_DZIEN_NIEPLATNY], [NIE_POMN_NA_KOL_L], [WYR_MAC] "
        u"FROM KART_ZAS WITH (NOLOCK) WHERE [X_I_HISTORII]=:Employment AND [X_ZAMIEN_NA_URLOP]=0 "
        u"ORDER BY [OKRES_OD], [X_I]"_s,
        {{u"Employment"_s, worktime::employment()}});
    for (TDataSet &row = *cards; !row.Eof(); row.Next()) {
        const TDateTime from = row[u"OKRES_OD"].AsDateTime(), to = row[u"OKRES_DO"].AsDateTime();
        const bool corrects = row[u"X_KORZAS"].AsBoolean();
        arrKartZasBufor.push_back({.I = row[u"X_I"].AsInteger(),
                                   .I_POZ_L_PD = row[u"X_I_POZ_L_PD"].AsInteger(),
                                   .I_POZ_L_WD = row[u"X_I_POZ_L_WD"].AsInteger(),
                                   .I_L = row[u"X_I_L"].AsInteger(),
                                   .WYPL_NA_KOL_L = row[u"WYPL_NA_KOL_L"].AsBoolean(),
                                   .ZAS_BRUTTO = row[u"ZAS_BRUTTO"].AsCurrency().toDouble(),
                                   .RIP_ZASILKU = row[u"RIP_ZASILKU"].AsInteger(),
                                   .IL_DNI_ZAS = corrects ? 0 : row[u"IL_DNI_ZAS"].AsInteger(),
                                   .IL_DNI_ZWOL = corrects ? 0 : int(dateOf(to) - dateOf(from)) + 1,
                                   .DATA_WYPL = row[u"DATA_WYPL"].AsDateTime(),
                                   .POZ_L = row[u"POZ_L"].AsInteger(),
                                   .NR_L_PLAC = row[u"NR_L_PLAC"].AsString(),
                                   .WYPL_ZA_DNI = row[u"WYPL_ZA_DNI"].AsInteger(),
                                   ._OD = from,
                                   ._DO = to,
                                   .KORZAS = corrects,
                                   .NP = row[u"X_DZIEN_NIEPLATNY"].AsBoolean(),
                                   .NPKL = row[u"NIE_POMN_NA_KOL_L"].AsBoolean(),
                                   .WYR_MAC = row[u"WYR_MAC"].AsCurrency()});
    }
}

// The fields of a position ask in every lap, so each card is looked up once.
bool BenefitBuffer::isOfListsEngagement(TKartZasBufor &card) {
    if (!MainVar::mainSklZmAng || LDM->IAngazForUrl == 0)
        return true;
    if (!card.ofListsEngagement)
        card.ofListsEngagement = dtmTabele->CheckZmUrlDays(LDM->IAngazForUrl, card._OD, card._DO);
    return *card.ofListsEngagement;
}

// --- Days that reduce pay

bool BenefitBuffer::reducesPay(const TKartZasBufor &card, int position, TDateTime listEnd) {
    if (!isDue(card, listEnd) || card.KORZAS || card.NPKL)
        return false;
    if (!isFree(card.I_POZ_L_PD, position))
        return lowersPayBeside(card);
    // Nobody claims days that lower nothing: they would count again for every later month.
    return isOfPeriod(card) || card.I_POZ_L_PD == position || lowersPay(card);
}

// A bonus of its own list must not save the salary from sickness, nor the salary the bonus.
bool BenefitBuffer::lowersPayBeside(const TKartZasBufor &card) {
    if (card.I_POZ_L_PD >= noPositionEver ||
        std::ranges::count(othersOfPeriod(), card.I_POZ_L_PD, &PositionBeside::position) == 0)
        return false;
    if (!lowersPay(card))
        return isOfPeriod(card);
    return std::ranges::any_of(Compiler.componentSlots(), [&](const ComponentSlot &slot) {
        return isLoweredBy(slot, card) && !hasLowered(card, slot.Skladnik);
    });
}

// Whoever claims a card lowers all that he computes. Others of the period have counted it if they have more
// days than their own.
bool BenefitBuffer::hasLowered(const TKartZasBufor &card, int component) {
    return std::ranges::any_of(othersOfPeriod(), [&](const PositionBeside &other) {
        const PositionBeside::Component *const paid = other.find(component);
        return paid &&
               (other.position == card.I_POZ_L_PD || (paid->isLowered && !other.isCorrection &&
                                                      other.benefitDays > daysClaimedBy(other.position)));
    });
}

const std::vector<PositionBeside> &BenefitBuffer::othersOfPeriod() {
    if (!bufferedOthers)
        bufferedOthers = positionsBeside(Compiler.Source);
    return *bufferedOthers;
}

int BenefitBuffer::daysClaimedBy(int position) const {
    return sumOfDays(arrKartZasBufor,
                     [position](const TKartZasBufor &card) { return card.I_POZ_L_PD == position; });
}

int BenefitBuffer::daysLoweredBefore(int component, bool onlyMaternityAndUnpaid) {
    return sumOfDays(arrKartZasBufor, [=, this](const TKartZasBufor &card) {
        return card.lowersBeside && (!onlyMaternityAndUnpaid || isMaternityOrUnpaid(card)) &&
               hasLowered(card, component);
    });
}

int BenefitBuffer::GetCHZ(int IdeListy, int IdePozListy, TDateTime DataListyDo, int &DniP) {
    TSourceData &source = Compiler.Source;
    source.DniChor = source.DniChorInnych = 0;
    std::vector<TKartZasBufor *> counted;
    int days = 0;
    for (TKartZasBufor &card : arrKartZasBufor) {
        card.lowersBeside = false;
        if (!reducesPay(card, IdePozListy, DataListyDo) || !isOfListsEngagement(card))
            continue;
        days += card.IL_DNI_ZAS;
        counted.push_back(&card);
        if (!isFree(card.I_POZ_L_PD, IdePozListy)) {
            card.lowersBeside = true;
            source.DniChorInnych += card.IL_DNI_ZAS;
        } else if (lowersPay(card)) {
            claimAsReducer(card, IdeListy, IdePozListy);
            source.DniChor += card.IL_DNI_ZAS;
        }
    }
    source.FirstChDate = counted.empty() ? 0 : counted.front()->_OD;
    source.LastChDate = counted.empty() ? 0 : counted.back()->_DO;
    DniP = MainVar::mainPomnChorAngaz && !counted.empty()
               ? daysUnderFirstContract(counted, {source.FirstChDate, source.LastChDate})
               : 0;
    return days;
}

int BenefitBuffer::daysUnderFirstContract(const std::vector<TKartZasBufor *> &cards, WholeDays sickness) {
    if (!bufferedContracts)
        bufferedContracts = dtmTabele->contractsOf(worktime::employment());
    const auto lastOn = [this](TDateTime day) {
        const auto found = std::ranges::find_if(
            *bufferedContracts | std::views::reverse,
            [day](const ContractTerms &contract) { return contract.inForce.contains(dateOf(day)); });
        return found == bufferedContracts->rend() ? nullptr : &*found;
    };
    const ContractTerms *const first = lastOn(sickness.from);
    int days = 0;
    if (first && first != lastOn(sickness.to))
        for (const TKartZasBufor *card : cards)
            if (const auto common = ZawOkresy(card->_OD, card->_DO, first->inForce.from, first->inForce.to))
                days += common->days;
    return days;
}

int BenefitBuffer::GetCHZNP(int, int IdePozListy, TDateTime DataListyDo) {
    return sumOfDays(arrKartZasBufor, [=, this](const TKartZasBufor &card) {
        return card.RIP_ZASILKU == BenefitKind::unpaid && reducesPay(card, IdePozListy, DataListyDo);
    });
}

int BenefitBuffer::GetCHZMac(int, int IdePozListy, TDateTime DataListyDo) {
    return sumOfDays(arrKartZasBufor, [=, this](const TKartZasBufor &card) {
        return isMaternityBenefit(card.RIP_ZASILKU) && reducesPay(card, IdePozListy, DataListyDo);
    });
}

// --- What the position pays

template <typename Condition>
std::vector<TKartZasBufor *> BenefitBuffer::payable(int position, TDateTime upTo, Condition meets) {
    std::vector<TKartZasBufor *> cards;
    for (TKartZasBufor &card : arrKartZasBufor)
        if (meets(card.RIP_ZASILKU) && isDue(card, upTo) && isFree(card.I_POZ_L_WD, position) &&
            isOfListsEngagement(card))
            cards.push_back(&card);
    return cards;
}

int BenefitBuffer::GetDniZas(int IdeListy, int IdePozListy, int What, TDateTime DataListyDo) {
    int days = 0;
    for (TKartZasBufor *card :
         payable(IdePozListy, DataListyDo, [What](int benefit) { return benefit == What; })) {
        noteCorrection(*card, IdeListy);
        card->I_POZ_L_WD = IdePozListy;
        card->CHANGED = true;
        days += card->IL_DNI_ZAS;
    }
    return days;
}

int BenefitBuffer::GetDniZasNP(int, int IdePozListy, TDateTime DataListyDo) const {
    return int(std::ranges::count_if(arrKartZasBufor, [=](const TKartZasBufor &card) {
        return card.NP && isDue(card, DataListyDo) && isFree(card.I_POZ_L_WD, IdePozListy);
    }));
}

double BenefitBuffer::GetKwotaZas(int IdeListy, int IdePozListy, int What, TDateTime DataListyDo) {
    double pay = 0;
    for (TKartZasBufor *card :
         payable(IdePozListy, DataListyDo, [What](int benefit) { return benefit == What; })) {
        claimAsPayer(*card, IdeListy, IdePozListy);
        pay += card->ZAS_BRUTTO;
    }
    return pay;
}

double BenefitBuffer::GetKwotaZasAll(int IdeListy, int IdePozListy, TDateTime DataListyDo) {
    double pay = 0;
    for (TKartZasBufor *card : payable(IdePozListy, DataListyDo, std::not_fn(isPaidByEmployer))) {
        claimAsPayer(*card, IdeListy, IdePozListy);
        if (isFree(card->I_POZ_L_PD, IdePozListy) && lowersPay(*card))
            claimAsReducer(*card, IdeListy, IdePozListy);
        pay += card->ZAS_BRUTTO;
    }
    return pay;
}

double BenefitBuffer::GetKwotaWyrZasMac(int IdeListy, int IdePozListy, TDateTime DataListyDo) {
    Money topUp;
    if (!PDM->ZatrT[u"Podw_macierz"].AsBoolean())
        return 0;
    for (TKartZasBufor *card : payable(IdePozListy, DataListyDo, [](int) { return true; })) {
        claimAsPayer(*card, IdeListy, IdePozListy);
        topUp += card->WYR_MAC;
    }
    return topUp.toDouble();
}

// --- For documents

int BenefitBuffer::GetDniChor(int What, TDateTime DataOd, TDateTime DataDo) const {
    return sumOfDays(arrKartZasBufor, [=](const TKartZasBufor &card) {
        return card.RIP_ZASILKU == What && liesWithin(card, DataOd, DataDo);
    });
}

int BenefitBuffer::GetDniChorNP(TDateTime DataOd, TDateTime DataDo) const {
    return int(std::ranges::count_if(arrKartZasBufor, [=](const TKartZasBufor &card) {
        return card.NP && liesWithin(card, DataOd, DataDo);
    }));
}

// --- The marks on the cards

void BenefitBuffer::PutBuforToKarta() {
    bool written = false;
    for (const TKartZasBufor &card : arrKartZasBufor) {
        if (!card.CHANGED)
            continue;
        worktime::updateRow(*KartZasT, card.I,
                            {{u"X_I_POZ_L_PD"_s, card.I_POZ_L_PD},
                             {u"X_I_POZ_L_WD"_s, card.I_POZ_L_WD},
                             {u"DATA_WYPL"_s, dateOrNull(card.DATA_WYPL)},
                             {u"NR_L_PLAC"_s, card.NR_L_PLAC},
                             {u"POZ_L"_s, card.POZ_L},
                             {u"WYPL_ZA_DNI"_s, card.WYPL_ZA_DNI},
                             {u"X_I_L"_s, card.I_L}});
        written = true;
    }
    arrKartZasBufor.clear();
    if (written)
        claims::showEntries({KartZasT, TmpKartZasT});
}

void BenefitBuffer::ClearKartaZasWypl(int IdePozListy) {
    if (IdePozListy == 0)
        return;
    const SqlParameters claimant = claims::claimant(IdePozListy);
    const auto release = [&claimant](QStringView columns, QStringView claim) {
        return ExecQuery(
            u"UPDATE KART_ZAS SET %1 WHERE [X_I_HISTORII]=(SELECT [X_IZatrudnienie] FROM "
            u"NPOZLIST WHERE [X_I]=:Position) AND %2"_s.arg(columns, claims::claimedBy(claim, u"X_I_L")),
            claimant, false, 60);
    };
    const int reducing = release(u"[X_I_POZ_L_PD]="_s + heirOfClaim, u"X_I_POZ_L_PD"),
              paid = release(u"[X_I_POZ_L_WD]=0, [DATA_WYPL]=NULL, [NR_L_PLAC]='', [POZ_L]=NULL, "
                             u"[WYPL_ZA_DNI]=NULL, [X_I_L]=0",
                             u"X_I_POZ_L_WD");
    if (paid + reducing > 0)
        claims::showEntries({KartZasT, TmpKartZasT});
}
