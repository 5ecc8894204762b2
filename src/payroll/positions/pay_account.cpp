#include "payroll/positions/pay_account.h"

#include "benefits/benefits_module.h"
#include "foundation/main_var.h"
#include "foundation/rounding.h"
#include "foundation/sql_helpers.h"
#include "payroll/interpreter/compiler.h"
#include "payroll/interpreter/component_reduction.h"
#include "payroll/pay_component_module.h"
#include "payroll/pay_list_module.h"
#include "payroll/positions/position_source.h"
#include "payroll/positions/taken_amounts.h"
#include "payroll/system_fields/leave/leave_kinds.h"
#include "payroll/tables/component_codes.h"
#include "platform/system/joined_numbers.h"
#include "tables/description/field_rules.h"
#include "tables/rows_by_sql.h"
#include "worktime/leave/leave_row.h"
#include "worktime/months/buffered_days.h"
#include "worktime/worktime_module.h"

#include <algorithm>
#include <map>

using namespace Qt::StringLiterals;

namespace {

// --- Which absences a position knew: the first day of its cards, and a letter for each day

constexpr QChar worked = u'.', partlyOnLeave = u'/', notEmployed = u'-';

bool isAbsence(QChar day) { return day != worked && day != notEmployed; }

QChar letterOf(const BufferedDay &day) {
    if (day.code() >= kpDniNieobjUm)
        return notEmployed;
    if (day.code() > kpDelegacje)
        return QChar(u'A' + day.code() - kpChorobowe);
    return day.actualTime(partDayLeaveValue) > 0 ? partlyOnLeave : worked;
}

QString absencesKnownNow(WholeDays period) {
    const auto [from, to] = period;
    QString days;
    walkBufferedRange(from, to, [&](const BufferedDay &day) { days += letterOf(day); });
    // A note that isn't on the lists lowers no pay, until somebody puts it there.
    for (const TKartZasBufor &card : ZDM->arrKartZasBufor)
        if (!card.KORZAS && !card.mayReducePay())
            for (TDateTime day = std::max(dateOf(card._OD), from); day <= std::min(dateOf(card._DO), to);
                 ++day)
                if (const qsizetype place = qsizetype(day - from); place < days.size())
                    days[place] = days[place].toLower();
    return days;
}

// Earlier versions stored only who has settled an absence. What nobody has yet was learnt late.
QString knownToEarlierVersion(WholeDays period, int position) {
    QString days = absencesKnownNow(period);
    const auto takeOut = [&, from = period.from, to = period.to](TDateTime first, TDateTime last,
                                                                 int settledBy) {
        if (settledBy == 0 || settledBy == position)
            for (TDateTime day = std::max(dateOf(first), from); day <= std::min(dateOf(last), to); ++day)
                if (const qsizetype place = qsizetype(day - from); place < days.size())
                    days[place] = worked;
    };
    for (const TKartZasBufor &card : ZDM->arrKartZasBufor)
        if (card.mayReducePay())
            takeOut(card._OD, card._DO, card.I_POZ_L_PD);
    for (const TKartUrlBufor &leave : dtmTabele->arrKartUrlBufor)
        takeOut(leave._OD, leave._DO, leave.I_POZ_LISTY);
    return days;
}

QString textOf(TDateTime from, const QString &days) { return u"%1:%2"_s.arg(int(from)).arg(days); }

// None where the position was computed for another month, and its list has moved since.
QString daysIn(const QString &text, TDateTime from) {
    const QString itsMonth = textOf(from, {});
    return text.startsWith(itsMonth) ? text.sliced(itsMonth.size()) : QString();
}

bool hasChanged(const QString &known, const QString &now) {
    for (qsizetype day = 0; day < std::min(known.size(), now.size()); ++day)
        if (known[day] != now[day] && known[day] != notEmployed && now[day] != notEmployed)
            return true;
    return false;
}

// The nominal hours of days in the wage period that were paid as worked.
double hoursLearntLate(WholeDays wagePeriod, TDateTime first, const QString &known, const QString &now) {
    int minutes = 0;
    walkBufferedRange(wagePeriod.from, wagePeriod.to, [&](const BufferedDay &day) {
        const qsizetype place = qsizetype(day.date() - first);
        if (place < std::min(known.size(), now.size()) && known[place] != notEmployed &&
            now[place] != notEmployed)
            minutes += (int(isAbsence(now[place])) - int(isAbsence(known[place]))) * day.nominal().NGP;
    });
    return minutes / 60.;
}

// --- What has been paid

struct PaidComponent {
    double paid = 0; // what its month's absences had left, whatever others have owed
    double part = 0; // of the month
    bool isTypedIn = false, hasPay = false;
};

// A position with its corrections, each of which has computed the whole month anew.
struct PaidPosition {
    int first = 0, number = 0, definition = 0; // X_I of the corrected one; X_NZatr
    std::vector<int> lists, positions;
    TDateTime from = 0, to = 0, cardsFrom = 0, cardsTo = 0;
    QString absences;
    bool isOfEarlierVersion = false;
    Taken taken;
    std::map<int, PaidComponent> components;

    // The days whose absences it has counted: those of sickness and work, and of other absence.
    WholeDays days() const { return {std::min(from, cardsFrom), std::max(to, cardsTo)}; }
    bool isOn(int list, int _number) const {
        return number == _number && std::ranges::count(lists, list) > 0;
    }
};

int correctedBy(bool corrects, int list, bool adjusts, int adjusted) {
    return corrects ? list : adjusts ? adjusted : 0;
}

std::vector<PaidPosition> paidPositions(const TSourceData &source) {
    const auto rows = selectRows(
        u"SELECT P.[X_I], P.[X_ILista], P.[X_NZatr], P.[VerDate], P.[X_Nieobecnosci], P.[X_Rozliczone], "
        u"L.[X_IDefList], "
        u"L.[Od], L.[Do], L.[KpOd], L.[KpDo], L.[Korekta], L.[X_IKorLista], L.[Korekta2], L.[X_IKorLista2] "
        u"FROM NPOZLIST P WITH (NOLOCK) JOIN Lista L WITH (NOLOCK) ON L.[X_I]=P.[X_ILista] "
        u"WHERE P.[X_IZatrudnienie]=:Employment AND L.[Do]>=:Since AND P.[X_I]<>:Position ORDER BY P.[X_I]"_s,
        {{u"Employment"_s, source.IZatrudnienie},
         {u"Since"_s, Variant::dateTime(bufferedMonth(IlMiesLastLista).first())},
         {u"Position"_s, source.IPozListy}});
    std::vector<PaidPosition> all;
    for (const TDataSet &row = *rows; !row.Eof(); rows->Next()) {
        const int corrected = correctedBy(row[u"Korekta2"].AsBoolean(), row[u"X_IKorLista2"].AsInteger(),
                                          row[u"Korekta"].AsBoolean(), row[u"X_IKorLista"].AsInteger());
        const int number = row[u"X_NZatr"].AsInteger(), position = row[u"X_I"].AsInteger();
        auto found = std::ranges::find_if(
            all, [&](const PaidPosition &each) { return corrected > 0 && each.isOn(corrected, number); });
        if (found == all.end()) {
            all.push_back({.first = position,
                           .number = number,
                           .definition = row[u"X_IDefList"].AsInteger(),
                           .from = row[u"Od"].AsDateTime(),
                           .to = row[u"Do"].AsDateTime(),
                           .cardsFrom = row[u"KpOd"].AsDateTime(),
                           .cardsTo = row[u"KpDo"].AsDateTime()});
            found = all.end() - 1;
        }
        found->lists.push_back(row[u"X_ILista"].AsInteger());
        found->positions.push_back(position);
        if (row[u"VerDate"].IsNull()) // it was never computed
            continue;
        const QString absences = row[u"X_Nieobecnosci"].AsString();
        found->isOfEarlierVersion = absences.isEmpty();
        found->absences = found->isOfEarlierVersion ? knownToEarlierVersion(found->days(), source.IPozListy2)
                                                    : daysIn(absences, found->days().from);
        found->taken = takenIn(row[u"X_Rozliczone"].AsString());
    }
    return all;
}

void readComponents(std::vector<PaidPosition *> positions) {
    std::map<int, PaidPosition *> byRow;
    std::vector<int> keys;
    for (PaidPosition *const position : positions)
        for (const int row : position->positions) {
            byRow[row] = position;
            keys.push_back(row);
        }
    if (keys.empty())
        return;
    const auto rows =
        selectRows(u"SELECT [X_I_POZL], [X_I_SKL], [WW], [NOM], [WSP], [KOREKTA] FROM POZLSKL "
                   u"WITH (NOLOCK) WHERE [X_I_POZL] IN (%1) ORDER BY [X_I_POZL]"_s.arg(joinedNumbers(keys)));
    for (const TDataSet &row = *rows; !row.Eof(); rows->Next()) {
        PaidComponent &component =
            byRow.at(row[u"X_I_POZL"].AsInteger())->components[row[u"X_I_SKL"].AsInteger()];
        const double amount = row[u"WW"].AsCurrency().toDouble();
        component.paid += amount;
        component.part = row[u"WSP"].AsFloat();
        component.isTypedIn = row[u"KOREKTA"].AsInteger() & computedValueFixed;
        component.hasPay |= amount != 0 || row[u"NOM"].AsCurrency() != Money();
    }
    for (PaidPosition *const position : positions)
        for (const auto &[what, amount] : position->taken)
            if (const int id = what.second; id > 0) { // without a row where all of it was taken
                PaidComponent &component = position->components[id];
                component.paid += amount;
                component.hasPay |= component.paid != 0;
            }
}

// --- What the absences that are known now leave of a month

// Firms may count only the days of the list's own engagement.
class DaysOfEngagement {
public:
    explicit DaysOfEngagement(int engagement) : before(LDM->IAngazForUrl) {
        LDM->SetAngazForUrl(engagement);
        askAgain();
    }
    ~DaysOfEngagement() {
        LDM->IAngazForUrl = before;
        askAgain();
    }

private:
    static void askAgain() {
        for (TKartZasBufor &card : ZDM->arrKartZasBufor)
            card.ofListsEngagement.reset();
    }
    const int before;
};

class MonthNow {
public:
    MonthNow(const TCompiler &position, const PaidPosition &paid)
        : definition(LDM->definition(paid.definition)), month(position.Source), paid(paid),
          absences(absencesKnownNow(paid.days())) {
        const DaysOfEngagement own(engagement());
        month.DataOd = paid.from;
        month.DataDo = paid.to;
        month.KpOd = paid.cardsFrom;
        month.KpDo = paid.cardsTo;
        countDaysAndHours(month, MaternityDays::all);
    }

    // Of what the position has paid for the component.
    double partOfPaid(const ComponentDefinition &component, const PaidComponent &before) const {
        const DaysOfEngagement own(engagement());
        if (isPaidByTheHour(component)) {
            const double hours = hoursOfHourlyPay(month, MainVar::mainPlacagodzBezNadg),
                         paidHours = hours + hoursLearntLate({paid.from, paid.to}, paid.days().from,
                                                             paid.absences, absences);
            return paidHours > 0 ? hours / paidHours : 1;
        }
        const auto isOnList = [this](int field) {
            return definition && std::ranges::count(definition->layout.ids[rpSystemowe], field) > 0;
        };
        return before.part > 0 ? ComponentReduction::of(month, component, isOnList).left / before.part : 1;
    }

private:
    int engagement() const { return definition ? definition->X_IAngaz : 0; }

    const std::shared_ptr<const ListDefinition> definition;
    TSourceData month;
    const PaidPosition &paid;
    const QString absences;
};

// --- Opening the account

class Account {
public:
    explicit Account(TCompiler &position)
        : position(position), source(position.Source), others(paidPositions(source)) {
        const int corrected =
            correctedBy(source.Korekta2, source.IKorListy2, source.Korekta, source.IKorListy);
        first = source.IPozListy;
        const auto own = std::ranges::find_if(others, [&](const PaidPosition &each) {
            return corrected > 0 && each.isOn(corrected, source.NZatr);
        });
        if (own != others.end()) {
            first = own->first;
            if (!source.Korekta2)
                refuseWhenNotesChanged(own->positions);
            others.erase(own);
        }
        for (const PaidPosition &other : others)
            for (const auto &[what, amount] : other.taken)
                taken[what] += amount;
    }

    void tellComponents() {
        std::map<std::pair<TDateTime, TDateTime>, std::vector<PaidPosition *>> months;
        for (PaidPosition &other : others)
            if (isBefore(other))
                months[{other.from, other.to}].push_back(&other);
        std::vector<PaidPosition *> concerned;
        for (auto &[month, paid] : months)
            if (isSettled(paid))
                paid.clear();
            else
                concerned.insert(concerned.end(), paid.begin(), paid.end());
        readComponents(concerned);
        for (int i = 1; i <= position.SkladnikCount(); ++i) {
            ComponentSlot &slot = position.componentAt(i);
            const auto definition = MmDM->component(slot.Skladnik);
            if (!definition || !isLoweredByAbsence(*definition) || !isComputedAnew(slot, *definition))
                continue;
            for (const auto &[month, paid] : months)
                takeFrom(paid, slot, *definition);
            if (!slot.isLoweredBefore)
                giveBack(slot.Skladnik);
        }
    }

    // Pay for leave that has become sickness since. A correction pays what is left of the leave.
    void tellLeavePay() {
        for (const auto &[paidBy, kind, hours] : dtmTabele->overpaidLeave(source.IPozListy2)) {
            const auto leave = std::ranges::find(settledLeave, kind, &SettledLeave::kind);
            const auto paid = std::ranges::find_if(others, [paidBy](const PaidPosition &each) {
                return std::ranges::count(each.positions, paidBy) > 0;
            });
            if (leave == std::end(settledLeave) || paid == others.end() || !isBefore(*paid))
                continue;
            const auto stored = selectRows(
                u"SELECT SUM(CASE WHEN [X_I_SYS]=%1 THEN [WW] ELSE 0 END) AS Pay, MAX(CASE WHEN [X_I_SYS]=%2 "
                u"THEN [WW] ELSE 0 END) AS Hours FROM POZLSYS WITH (NOLOCK) WHERE [X_I_POZL] IN (%3)"_s
                    .arg(leave->pay)
                    .arg(leave->hours)
                    .arg(joinedNumbers(paid->positions)));
            double before = stored->FieldByName(u"Pay").AsCurrency().toDouble();
            for (const auto &[what, amount] : paid->taken)
                before += what.second == -leave->pay ? amount : 0;
            if (const double paidHours = stored->FieldByName(u"Hours").AsCurrency().toDouble(); paidHours > 0)
                overpaid[{paid->from, -leave->pay}] += before * std::min(hours / paidHours, 1.);
        }
        for (const auto &[what, amount] : taken)
            overpaid[what] += 0;
        for (const SettledLeave &leave : settledLeave) {
            if (isCashEquivalent(leave.kind) || !position.IstniejePole(leave.pay) ||
                position.SysKorekta(leave.pay))
                continue;
            giveBack(-leave.pay);
            for (const auto &[what, amount] : overpaid)
                if (what.second == -leave.pay && what.first < source.DataOd)
                    owe(what.first, what.second, amount, 2);
        }
    }

private:
    // An adjustment pays further benefits, but none back.
    void refuseWhenNotesChanged(const std::vector<int> &adjusted) const {
        if (findValue(u"SELECT TOP 1 [X_I] FROM KART_ZAS WITH (NOLOCK) WHERE [X_I_HISTORII]=:Employment AND "
                      u"[X_I_POZ_L_WD] IN (%1) AND [X_KORZAS]=0 AND ([X_ZAMIEN_NA_URLOP]=1 OR "
                      u"[WYPL_ZA_DNI]>[IL_DNI_ZAS])"_s.arg(joinedNumbers(adjusted)),
                      {{u"Employment"_s, source.IZatrudnienie}}))
            throw Exception(u"Zwolnienie wypłacone na wyrównywanej liście zostało skrócone lub anulowane. "
                            u"Wyrównanie nie odbiera zasiłków: utwórz korektę tej listy"_s);
    }

    // What somebody has typed in stays as it is, and some components a correction pays in another way.
    bool isComputedAnew(const ComponentSlot &slot, const ComponentDefinition &definition) const {
        enum { comparesAdjusted = 1, comparesCorrected = 0 };
        return !(slot.SkladnikKorekta & computedValueFixed) &&
               (!source.Korekta || definition.Kod_KOR == comparesAdjusted) &&
               (!source.Korekta2 || definition.Kod_KOR2 == comparesCorrected);
    }

    // Of two lists of a month that have a component, the first one is lowered by the month's absences.
    bool isBefore(const PaidPosition &other) const {
        return other.from < source.DataOd || (isOfSameMonth(other) && other.first < first);
    }
    bool isOfSameMonth(const PaidPosition &other) const {
        return other.from == source.DataOd && other.to == source.DataDo;
    }

    bool isSettled(std::span<PaidPosition *const> paid) const {
        const PaidPosition &any = *paid.front();
        const QString now = absencesKnownNow(any.days());
        const auto month = taken.lower_bound({any.from, 0});
        const bool hasEntries = month != taken.end() && month->first.first == any.from;
        return !hasEntries && !(isOfSameMonth(any) && std::ranges::any_of(now, isAbsence)) &&
               std::ranges::none_of(
                   paid, [&](const PaidPosition *each) { return hasChanged(each->absences, now); });
    }

    // The month is paid as it is now.
    void giveBack(int pay) {
        if (const auto found = taken.find({source.DataOd, pay}); found != taken.end())
            source.debts.all.push_back({source.DataOd, pay, -found->second});
    }

    void takeFrom(std::span<PaidPosition *const> paid, ComponentSlot &slot,
                  const ComponentDefinition &definition) {
        const auto lowered = std::ranges::find_if(paid, [&](const PaidPosition *each) {
            const auto found = each->components.find(slot.Skladnik);
            return found != each->components.end() && found->second.hasPay && !found->second.isTypedIn;
        });
        if (lowered == paid.end())
            return;
        slot.isLoweredBefore |= isOfSameMonth(**lowered);
        const PaidComponent &before = (*lowered)->components.at(slot.Skladnik);
        const double tooMuch = before.paid * (1 - monthNow(**lowered).partOfPaid(definition, before));
        if (!owe((*lowered)->from, slot.Skladnik, tooMuch, definition.Prec))
            return;
        const bool hasPay = isPaidByTheHour(definition)
                                ? source.GP > 0
                                : ComponentReduction::of(position, slot, definition).left > 0;
        if (hasPay)
            countLateNotes(**lowered);
        if (std::exchange((*lowered)->isOfEarlierVersion, false))
            source.absencesOfEarlierVersion.emplace_back(
                (*lowered)->positions.back(), textOf((*lowered)->days().from, (*lowered)->absences));
    }

    // Without what others have taken of it. Whether anything is left.
    bool owe(TDateTime month, int pay, double tooMuch, int decimals) {
        constexpr size_t most = 40; // as many as a position can store; the others wait
        constexpr double nothing = 0.005;
        const auto entry = taken.find({month, pay});
        const double owed = MyRound(tooMuch - (entry == taken.end() ? 0 : entry->second), -decimals);
        // What a month was paid too little, its correction pays.
        const bool corrects = source.Korekta2 || source.Korekta;
        if (std::abs(owed) < nothing || (owed < 0 && !corrects) || source.debts.all.size() >= most)
            return false;
        source.debts.all.push_back({month, pay, owed});
        return owed > 0;
    }

    const MonthNow &monthNow(const PaidPosition &paid) {
        std::unique_ptr<const MonthNow> &known = monthsNow[paid.first];
        if (!known)
            known = std::make_unique<const MonthNow>(position, paid);
        return *known;
    }

    // The list shows their days, and the cards show the list.
    void countLateNotes(const PaidPosition &paid) const {
        for (TKartZasBufor &card : ZDM->arrKartZasBufor)
            if (card._DO >= paid.from && card._DO <= paid.to && card._DO < source.DataOd &&
                (card.I_POZ_L_PD == 0 || card.I_POZ_L_PD == source.IPozListy2))
                if (const qsizetype day = qsizetype(dateOf(card._DO) - paid.days().from);
                    day >= 0 && day < paid.absences.size() && !paid.absences[day].isLetter())
                    card.isLate = true;
    }

    TCompiler &position;
    TSourceData &source;
    std::vector<PaidPosition> others;
    int first = 0;  // what others has of this position
    Taken taken;    // by others
    Taken overpaid; // of leave
    std::map<int, std::unique_ptr<const MonthNow>> monthsNow;
};

WholeDays daysOf(const TSourceData &source) {
    return {std::min(source.DataOd, source.KpOd), std::max(source.DataDo, source.KpDo)};
}

bool hasAbsences() {
    bool found = false;
    walkBufferedRange(bufferedMonth(IlMiesLastLista).first(), bufferedMonth(0).last(),
                      [&](const BufferedDay &day) { found |= isAbsence(letterOf(day)); });
    return found;
}

} // namespace

void payAccount::open(TCompiler &position) {
    TSourceData &source = position.Source;
    source.absencesKnown = absencesKnownNow(daysOf(source));
    source.debts.all.clear();
    source.absencesOfEarlierVersion.clear();
    const bool isLowered = std::ranges::any_of(position.componentSlots(), [](const ComponentSlot &slot) {
        const auto definition = MmDM->component(slot.Skladnik);
        return definition && isLoweredByAbsence(*definition);
    });
    if (!isLowered || !(source.Korekta2 || source.Korekta || hasAbsences()))
        return;
    Account account(position);
    account.tellComponents();
    account.tellLeavePay();
}

void payAccount::store(const TCompiler &position, TDataSet &row) {
    const TSourceData &source = position.Source;
    Taken taken;
    for (const PayDebt &debt : source.debts.all)
        taken[{debt.month, debt.pay}] += debt.taken;
    // The cards are going to name this position.
    for (const auto &[earlier, absences] : source.absencesOfEarlierVersion)
        changeRows(u"UPDATE NPOZLIST SET [X_Nieobecnosci]=:Absences WHERE [X_I]=:Position"_s,
                   {{u"Absences"_s, absences}, {u"Position"_s, earlier}});
    setWhenOther(row[u"X_Nieobecnosci"], textOf(daysOf(source).from, source.absencesKnown));
    setWhenOther(row[u"X_Rozliczone"], textOf(taken));
}

bool payAccount::isKnownToClosedList(int employment, TDateTime day) {
    const auto rows =
        selectRows(u"SELECT P.[X_Nieobecnosci] FROM NPOZLIST P WITH (NOLOCK) JOIN Lista L WITH (NOLOCK) ON "
                   u"L.[X_I]=P.[X_ILista] WHERE P.[X_IZatrudnienie]=:Employment AND L.[Zamknieta]=1 AND "
                   u"(:Day BETWEEN L.[Od] AND L.[Do] OR :Day BETWEEN L.[KpOd] AND L.[KpDo])"_s,
                   {{u"Employment"_s, employment}, {u"Day"_s, Variant::dateTime(day)}});
    for (const TDataSet &row = *rows; !row.Eof(); rows->Next()) {
        const QString text = row[u"X_Nieobecnosci"].AsString();
        const qsizetype first = text.indexOf(u':') + 1,
                        place = first + qsizetype(day - QStringView(text).left(first - 1).toInt());
        if (first > 0 && place >= first && place < text.size() && isAbsence(text[place]))
            return true;
    }
    return false;
}
