#include "benefits/sickness/benefit_buffer.h"

#include "benefits/sickness/benefit_codes.h"
#include "benefits/sickness/maternity_month.h"
#include "foundation/dates/calendar_dates.h"
#include "foundation/main_var.h"
#include "payroll/interpreter/absence_parts.h"
#include "payroll/interpreter/compiler.h"
#include "payroll/pay_list_module.h"
#include "payroll/positions/claimed_details.h"
#include "payroll/positions/lowered_pay.h"
#include "payroll/system_fields/pay_routines.h"
#include "payroll/system_fields/tax/youth_relief.h"
#include "personnel/personnel_module.h"
#include "tables/description/field_rules.h"
#include "tables/rows_by_sql.h"
#include "worktime/work_context.h"
#include "worktime/worktime_module.h"

#include <array>
#include <limits>
#include <map>
#include <ranges>

using namespace Qt::StringLiterals;

namespace {

bool isDue(const TKartZasBufor &card, TDateTime listEnd) { return card.WYPL_NA_KOL_L && card._DO <= listEnd; }

bool isOfPeriod(const TKartZasBufor &card) { return card._DO >= Compiler.Source.DataOd; }

bool isFree(int claimedBy, int position) { return claimedBy == 0 || claimedBy == position; }

bool isLoweredBy(const ComponentSlot &slot, const TKartZasBufor &card) {
    return isLoweredBySickness(slot.codes, isMaternityOrUnpaid(card.RIP_ZASILKU));
}

LoweringDays daysOf(const TKartZasBufor &card) {
    return {.key = card.I,
            .kind = card.RIP_ZASILKU,
            .last = card._DO,
            .days = card.IL_DNI_ZAS,
            .settledBy = card.I_POZ_L_PD,
            .neverWait = !card.mayReducePay()};
}

std::vector<LoweringDays> daysOf(std::span<const TKartZasBufor> cards) {
    std::vector<LoweringDays> days;
    for (const TKartZasBufor &card : cards)
        days.push_back(daysOf(card));
    return days;
}

// Of the position being computed.
std::vector<int> componentsLoweredBy(const TKartZasBufor &card) {
    std::vector<int> components;
    for (const ComponentSlot &slot : Compiler.componentSlots())
        if (isLoweredBy(slot, card))
            components.push_back(slot.Skladnik);
    return components;
}

bool lowersPay(const TKartZasBufor &card) {
    return std::ranges::any_of(Compiler.componentSlots(),
                               [&card](const ComponentSlot &slot) { return isLoweredBy(slot, card); });
}

// See claims::claimedBy. A card has one column for the lists of both claims.
void noteCorrection(TKartZasBufor &card, int list) {
    if (Compiler.Source.Korekta2 && card.I_POZ_L_WD == 0)
        card.I_L = list;
}

// Where another list has paid the card, nothing would tell that the correction has claimed its days: they
// would stay used when it is deleted.
bool canClaimDays(const TKartZasBufor &card, int list) {
    return !Compiler.Source.Korekta2 || card.I_POZ_L_PD != 0 || card.I_POZ_L_WD == 0 || card.I_L == list;
}

void claimAsReducer(TKartZasBufor &card, int list, int position) {
    if (card.I_POZ_L_PD == 0)
        noteCorrection(card, list);
    if (card.I_POZ_L_PD < TKartZasBufor::noPositionEver)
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

// One that somebody has typed in as 0 is stored as null (CardAmounts): 0 itself is on every card that was
// entered before the employment had its benefits raised.
constexpr Money waivedTopUp = Money::fromTenThousandths(std::numeric_limits<qint64>::min());

Money storedTopUp(const TField &topUp, int benefit) {
    return topUp.IsNull() && isMaternityBenefit(benefit) ? waivedTopUp : topUp.AsCurrency();
}

// The relief, or whether benefits are raised at all, may have changed since the cards were entered. A top-up
// that somebody has typed in stays: it is none that the program reckons.
void raiseMaternityAgain(CardMonth month, const std::vector<TKartZasBufor *> &cards) {
    if (std::ranges::none_of(cards, isMaternityBenefit, &TKartZasBufor::RIP_ZASILKU) ||
        std::ranges::count(cards, waivedTopUp, &TKartZasBufor::WYR_MAC) > 0)
        return;
    Money before;
    for (const TKartZasBufor *card : cards)
        before += card->WYR_MAC;
    MaternityPay pay = MaternityPay::stored(month);
    pay.topUps -= before;
    const auto missing = [&](int reliefs) { return pay.missing(reliefOfMonth(month.year, reliefs)); };
    const TDateTime paid = Compiler.Source.DataW;
    const auto whenExempt = pay.missing({}),
               due = isMaternityExempt(paid) ? whenExempt
                                             : missing(taxChoiceOn(paid, taxSettings()[u"Ulga_podatkowa"]));
    const bool isReckoned =
        before == Money() || std::ranges::count(std::array{missing(0), missing(1), missing(2), whenExempt},
                                                std::optional(before)) > 0;
    if (!due || *due == before || !isReckoned)
        return;
    Money left = *due;
    for (TKartZasBufor *card : cards) {
        card->WYR_MAC = card == cards.back() ? left : std::min(card->WYR_MAC, left);
        left -= card->WYR_MAC;
    }
}

std::vector<TKartZasBufor> cardsOf(int employment) {
    std::vector<TKartZasBufor> cards;
    const auto rows = selectRows(
        u"SELECT [X_I], [X_I_POZ_L_PD], [X_I_POZ_L_WD], [X_I_L], [WYPL_NA_KOL_L], [ZAS_BRUTTO], "
        u"[RIP_ZASILKU], [IL_DNI_ZAS], [DATA_WYPL], [POZ_L], [NR_L_PLAC], [WYPL_ZA_DNI], [OKRES_OD], "
        u"[OKRES_DO], [X_KORZAS], [X_DZIEN_NIEPLATNY], [NIE_POMN_NA_KOL_L], [WYR_MAC] "
        u"FROM KART_ZAS WITH (NOLOCK) WHERE [X_I_HISTORII]=:Employment AND [X_ZAMIEN_NA_URLOP]=0 "
        u"ORDER BY [OKRES_OD], [X_I]"_s,
        {{u"Employment"_s, employment}});
    for (TDataSet &row = *rows; !row.Eof(); row.Next()) {
        const TDateTime from = row[u"OKRES_OD"].AsDateTime(), to = row[u"OKRES_DO"].AsDateTime();
        const bool corrects = row[u"X_KORZAS"].AsBoolean();
        cards.push_back({.I = row[u"X_I"].AsInteger(),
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
                         .WYR_MAC = storedTopUp(row[u"WYR_MAC"], row[u"RIP_ZASILKU"].AsInteger())});
    }
    return cards;
}

constexpr QStringView ofPositionsEmployment =
    u"[X_I_HISTORII]=(SELECT [X_IZatrudnienie] FROM NPOZLIST WHERE [X_I]=:Position)";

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

// Cards that the pay list knows by its number of sick days.
const AbsenceRegister AbsenceRegister::benefits = {
    .counted = &AbsencesOfPosition::benefitCards,
    .daysAreStored = true,
    .areOfEngagements = &MainVar::mainSklZmAng,
    .lowers =
        [](const ComponentDefinition &component, int kind) {
            return isLoweredBySickness(SlotCodes::of(component), isMaternityOrUnpaid(kind));
        },
    .isCountedOn =
        [](const ListDefinition &definition, int) {
            return std::ranges::count(definition.layout.ids[rpSystemowe], int(SysField::TDnZas)) > 0;
        },
};

void BenefitBuffer::GetKartaToBufor() {
    bufferedContracts.reset();
    bufferedPay.reset();
    maternityIsRaised = false;
    arrKartZasBufor = cardsOf(worktime::employment());
}

void BenefitBuffer::releaseCardsOf(int position) {
    const bool countsDays = Compiler.IstniejePole(SysField::TDnZas);
    for (TKartZasBufor &card : arrKartZasBufor) {
        if (!countsDays && card.I_POZ_L_PD == position) {
            card.I_POZ_L_PD = 0;
            card.CHANGED = true;
        }
        if (card.I_POZ_L_WD != position)
            continue;
        card.I_POZ_L_WD = card.I_L = card.POZ_L = card.WYPL_ZA_DNI = 0;
        card.DATA_WYPL = 0;
        card.NR_L_PLAC.clear();
        card.CHANGED = true;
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

// A bonus on a list of its own must not save the salary from sickness, nor the salary the bonus.
bool BenefitBuffer::reducesPay(const TKartZasBufor &card, int position, TDateTime listEnd) {
    if (!isDue(card, listEnd) || !card.mayReducePay())
        return false;
    if (card.I_POZ_L_PD == position)
        return true;
    const bool lowers = lowersPay(card);
    if (!lowers && !isOfPeriod(card))
        return false; // they would count again for every later month
    if (loweredPay().isSettled(daysOf(card)))
        return false;
    return !lowers || std::ranges::any_of(componentsLoweredBy(card), [&](int component) {
        return loweredPay().isToLower(daysOf(card), component);
    });
}

const LoweredPay &BenefitBuffer::loweredPay() {
    if (!bufferedPay) {
        std::vector<LoweringDays> concerning;
        for (const TKartZasBufor &card : arrKartZasBufor)
            if (card.mayReducePay() && isDue(card, Compiler.Source.DataDo) && lowersPay(card))
                concerning.push_back(daysOf(card));
        bufferedPay = std::make_shared<const LoweredPay>(
            LoweredPay::before(Compiler.Source, LDM->ListaT[u"X_IDefList"].AsInteger(),
                               AbsenceRegister::benefits, daysOf(arrKartZasBufor), concerning));
    }
    return *bufferedPay;
}

QString BenefitBuffer::countedCards() const {
    std::vector<int> cards;
    for (const TKartZasBufor &card : arrKartZasBufor)
        if (card.isCounted)
            cards.push_back(card.I);
    return AbsencesOfPosition::text(cards);
}

int BenefitBuffer::daysLoweredBefore(int component, bool onlyMaternityAndUnpaid) {
    return sumOfDays(arrKartZasBufor, [=, this](const TKartZasBufor &card) {
        return card.isCounted && (!onlyMaternityAndUnpaid || isMaternityOrUnpaid(card.RIP_ZASILKU)) &&
               !loweredPay().isToLower(daysOf(card), component);
    });
}

// While other pay waits for them, the days stay free, and only the position itself tells that they have
// lowered it.
void BenefitBuffer::claimDays(TKartZasBufor &card, int list, int position) {
    if (canClaimDays(card, list) && !loweredPay().isAwaited(daysOf(card), componentsLoweredBy(card))) {
        claimAsReducer(card, list, position);
    } else if (card.I_POZ_L_PD != 0) {
        card.I_POZ_L_PD = 0;
        card.CHANGED = true;
    }
}

int BenefitBuffer::GetCHZ(int IdeListy, int IdePozListy, TDateTime DataListyDo, int &DniP) {
    TSourceData &source = Compiler.Source;
    source.DniChor = source.DniChorInnych = 0;
    std::vector<TKartZasBufor *> counted;
    int days = 0;
    for (TKartZasBufor &card : arrKartZasBufor) {
        card.isCounted = reducesPay(card, IdePozListy, DataListyDo) && isOfListsEngagement(card);
        if (!card.isCounted)
            continue;
        days += card.IL_DNI_ZAS;
        counted.push_back(&card);
        if (loweredPay().isCountedBeside(daysOf(card)))
            source.DniChorInnych += card.IL_DNI_ZAS;
        else if (lowersPay(card))
            source.DniChor += card.IL_DNI_ZAS;
        if (isFree(card.I_POZ_L_PD, IdePozListy) && lowersPay(card))
            claimDays(card, IdeListy, IdePozListy);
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
            claimDays(*card, IdeListy, IdePozListy);
        pay += card->ZAS_BRUTTO;
    }
    return pay;
}

double BenefitBuffer::GetKwotaWyrZasMac(int IdeListy, int IdePozListy, TDateTime DataListyDo) {
    if (!PDM->ZatrT[u"Podw_macierz"].AsBoolean())
        return 0;
    std::map<CardMonth, std::vector<TKartZasBufor *>> months;
    for (TKartZasBufor *card : payable(IdePozListy, DataListyDo, [](int) { return true; })) {
        claimAsPayer(*card, IdeListy, IdePozListy);
        months[CardMonth::of(card->_OD)].push_back(card);
    }
    const bool raisesAgain = !std::exchange(maternityIsRaised, true);
    Money topUps;
    for (const auto &[month, cards] : months) {
        if (raisesAgain)
            raiseMaternityAgain(month, cards);
        for (const TKartZasBufor *card : cards)
            if (card->WYR_MAC != waivedTopUp)
                topUps += card->WYR_MAC;
    }
    return topUps.toDouble();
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
        SqlParameters columns = {{u"X_I_POZ_L_PD"_s, card.I_POZ_L_PD},
                                 {u"X_I_POZ_L_WD"_s, card.I_POZ_L_WD},
                                 {u"DATA_WYPL"_s, dateOrNull(card.DATA_WYPL)},
                                 {u"NR_L_PLAC"_s, card.NR_L_PLAC},
                                 {u"POZ_L"_s, card.POZ_L},
                                 {u"WYPL_ZA_DNI"_s, card.WYPL_ZA_DNI},
                                 {u"X_I_L"_s, card.I_L}};
        if (isMaternityBenefit(card.RIP_ZASILKU) && card.WYR_MAC != waivedTopUp)
            columns.emplace_back(u"WYR_MAC"_s, card.WYR_MAC);
        updateRow(*KartZasT, card.I, std::move(columns));
        written = true;
    }
    arrKartZasBufor.clear();
    if (written) {
        showChanges(*KartZasT);
        showChanges(*TmpKartZasT);
    }
}

void BenefitBuffer::ClearKartaZasWypl(int IdePozListy) {
    if (IdePozListy == 0)
        return;
    const SqlParameters claimant = claims::claimant(IdePozListy);
    const bool reduced = releaseDays(IdePozListy, claimant);
    const int paid =
        changeRows(u"UPDATE KART_ZAS SET [X_I_POZ_L_WD]=0, [DATA_WYPL]=NULL, [NR_L_PLAC]='', [POZ_L]=NULL, "
                   u"[WYPL_ZA_DNI]=NULL, [X_I_L]=0 WHERE %1 AND %2"_s.arg(
                       ofPositionsEmployment, claims::claimedBy(u"X_I_POZ_L_WD", u"X_I_L")),
                   claimant);
    if (reduced || paid > 0) {
        showChanges(*KartZasT);
        showChanges(*TmpKartZasT);
    }
}

// Days that have lowered all they had to on other lists stay used. Those that another position has settled
// are free again when it had relied on this one for some of its pay.
bool BenefitBuffer::releaseDays(int position, const SqlParameters &claimant) {
    const std::vector<int> counted =
        AbsencesOfPosition::storedBy(position).benefitCards.value_or(std::vector<int>());
    const auto claimed = selectRows(
        u"SELECT [X_I], [X_I_HISTORII], [OKRES_DO] FROM KART_ZAS WHERE %1 AND (%2 OR [X_I] IN (%3)) "
        u"ORDER BY [OKRES_DO]"_s.arg(ofPositionsEmployment, claims::claimedBy(u"X_I_POZ_L_PD", u"X_I_L"),
                                     AbsencesOfPosition::text(counted)),
        claimant);
    if (claimed->IsEmpty())
        return false;
    PositionsWanted wanted = {.employment = (*claimed)[u"X_I_HISTORII"].AsInteger(),
                              .without = position,
                              .absentFrom = (*claimed)[u"OKRES_DO"].AsDateTime()};
    std::vector<int> released;
    for (const TDataSet &row = *claimed; !row.Eof(); claimed->Next()) {
        wanted.absentTo = row[u"OKRES_DO"].AsDateTime();
        released.push_back(row[u"X_I"].AsInteger());
    }
    std::vector<TKartZasBufor> cards = cardsOf(wanted.employment);
    for (TKartZasBufor &card : cards)
        if (std::ranges::count(released, card.I) > 0)
            card.I_POZ_L_PD = 0;
    const LoweredPay left(AbsenceRegister::benefits, daysOf(cards), positionsBeside(wanted), {});
    for (const int card : released) {
        const auto found = std::ranges::find(cards, card, &TKartZasBufor::I);
        updateRow(*KartZasT, card,
                  {{u"X_I_POZ_L_PD"_s, found == cards.end() ? 0 : left.heirOf(daysOf(*found))}});
    }
    return true;
}
