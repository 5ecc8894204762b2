/*
 * Answers questions about the current employment's absences, for one position, month or day at a
 * time. Those about what a position pays walk the rows of the benefit card table that is already
 * at hand; those about days and corrections read the database, so they see what is stored there.
 * The check of a whole month lays work cards and absences over one array of days. Nothing is
 * changed in the data, and apart from the employment that is set in the work context the calls
 * need no order among themselves.
 */
#include "benefits/sickness/benefit_queries.h"

#include "benefits/sickness/late_terms.h"
#include "payroll/system_fields/leave/opening_balance.h"
#include "personnel/detail_rows.h"
#include "platform/system/format_number.h"
#include "tables/rows_by_sql.h"
#include "worktime/cards/absences.h"
#include "worktime/cards/stored_cards.h"
#include "worktime/tables/card_codes.h"
#include "worktime/work_context.h"

#include <ranges>

using namespace Qt::StringLiterals;

namespace {

// X_I settles the order of cards that begin on the same day, so that the walk doesn't depend on
// how the rows were loaded.
const QString byStart = u"OKRES_OD, X_I"_s;

// A correction repeats the days of the card that it corrects.
bool hasDaysOfItsOwn(const DetailRows::Row &card) {
    return !card[u"X_ZAMIEN_NA_URLOP"].toBool() && !card[u"X_KORZAS"].toBool();
}

// A payer of 0 means that no position has taken the card yet, so it fits whichever one asks.
// Without WYPL_NA_KOL_L the card fits none.
bool mayBePaidBy(const DetailRows::Row &card, int position) {
    const int payer = card[u"X_I_POZ_L_WD"].toInt();
    return card[u"WYPL_NA_KOL_L"].toBool() && (payer == 0 || payer == position);
}

// Of the reports to the insurer.
constexpr struct {
    int code;
    // A view of a literal, which lasts as long as the program, so the table owns no strings;
    // RspToStr copies the text it returns.
    QStringView text;
} reportCodes[] = {
    {111, u"Urlop bezpłatny"},
    {121, u"Urlop wychowawczy udzielony na podstawie art. 186 § 1  ustawy z dnia 26 czerwca 1974r. - Kodeksu "
          u"pracy (Dz.U. z 1998 r. Nr 21, poz. 94, z późn. zm.)"},
    {151, u"Okres usprawiedliwionej nieobecności w pracy, bez prawa do wynagrodzenia lub zasiłku"},
    {152, u"Okres nieusprawiedliwionej nieobecności w pracy"},
    {311, u"Zasiłek macierzyński z ubezpieczenia chorobowego"},
    {312, u"Zasiłek opiekuńczy z ubezpieczenia chorobowego"},
    {313, u"Zasiłek chorobowy z ubezpieczenia chorobowego"},
    {314, u"Zasiłek chorobowy z ubezpieczenia wypadkowego"},
    {315, u"Wyrównanie zasiłku macierzyńskiego z ubezpieczenia chorobowego"},
    {316, u"Wyrównanie zasiłku opiekuńczego z ubezpieczenia chorobowego"},
    {317, u"Wyrównanie zasiłku chorobowego z ubezpieczenia chorobowego"},
    {318, u"Wyrównanie zasiłku chorobowego z ubezpieczenia wypadkowego"},
    {319, u"Zasiłek macierzyński z ubezpieczenia chorobowego za okres ustalony jako okres urlopu "
          u"rodzicielskiego"},
    {320, u"Wyrównanie zasiłku macierzyńskiego z ubezpieczenia chorobowego za okres ustalony jako okres "
          u"urlopu rodzicielskiego"},
    {321, u"Świadczenie rehabilitacyjne z ubezpieczenia chorobowego"},
    {322, u"Świadczenie rehabilitacyjne z ubezpieczenia wypadkowego"},
    {323, u"Wyrównanie świadczenia rehabilitacyjnego z ubezpieczenia chorobowego"},
    {324, u"Wyrównanie świadczenia rehabilitacyjnego z ubezpieczenia wypadkowego"},
    {325, u"Zasiłek macierzyński z ubezpieczenia chorobowego za okres ustalony jako okres dodatkowego urlopu "
          u"macierzyńskiego lub dodatkowego urlopu na warunkach urlopu macierzyńskiego"},
    {326, u"Wyrównanie zasiłku macierzyńskiego z ubezpieczenia chorobowego za okres ustalony jako okres "
          u"dodatkowego urlopu macierzyńskiego lub dodatkowego urlopu na warunkach urlopu macierzyńskiego"},
    {327, u"Zasiłek macierzyński z ubezpieczenia chorobowego za okres ustalony jako okres urlopu "
          u"ojcowskiego"},
    {328, u"Wyrównanie zasiłku macierzyńskiego z ubezpieczenia chorobowego za okres ustalony jako okres "
          u"urlopu ojcowskiego"},
    {331, u"Wynagrodzenie za czas niezdolności do pracy z powodu choroby, finansowane ze środków pracodawcy"},
    {335, u"Wyrównanie wynagrodzenia za czas niezdolności do pracy z powodu choroby, finansowane ze środków "
          u"pracodawcy"},
    {350, u"Inne świadczenia/przerwy"},
};

} // namespace

// --- Cards that a position pays

int BenefitQueries::CheckL4Cont(int IPozListy, TDateTime Data) {
    // Walks from the latest card back. Until a card is found that ended by Data and suits the
    // position, runBegins stays 0; from then on it holds the first day of the run so far. With
    // cards of 20 to 31 January, 1 to 10 February, 11 to 28 February and 1 to 5 March, and Data on
    // 5 March, the result is 2.
    TDateTime runBegins = 0;
    int changes = 0;
    const DetailRows cards(*TmpKartZasT, byStart);
    for (const DetailRows::Row &card :
         std::ranges::subrange(cards.begin(), cards.end()) | std::views::reverse) {
        const TDateTime from = dateOf(card[u"OKRES_OD"].toDateTime()),
                        to = dateOf(card[u"OKRES_DO"].toDateTime());
        // Passed over before the test for adjacency, as a correction between two cards would
        // otherwise end the run.
        if (!hasDaysOfItsOwn(card))
            continue;
        if (runBegins == 0) {
            // The payer is asked only of this last card; the earlier ones join the run whoever
            // pays them.
            if (to <= Data && mayBePaidBy(card, IPozListy))
                runBegins = from;
            continue;
        }
        if (to + 1 != runBegins)
            break;
        // Compares the end of one card with the beginning of the next, so a single card that
        // reaches over the end of a month adds nothing.
        changes += CardMonth::of(to) != CardMonth::of(runBegins);
        runBegins = from;
    }
    return changes;
}

int BenefitQueries::GetL4Days(int IPozListy, int Year, int Month) {
    int days = 0;
    // A card counts with all its days in the month where it begins: one from 25 January to 5
    // February adds its whole IL_DNI_ZAS to January and nothing to February.
    for (const DetailRows::Row &card : DetailRows(*TmpKartZasT, byStart))
        if (CardMonth::of(card[u"OKRES_OD"].toDateTime()) == CardMonth{Year, Month} &&
            hasDaysOfItsOwn(card) && mayBePaidBy(card, IPozListy))
            days += card[u"IL_DNI_ZAS"].toInt();
    return days;
}

// --- Days

bool BenefitQueries::CheckMiesUrl(int Year, int Month) {
    const CardMonth month = CardMonth::checked(Year, Month);
    const int employment = worktime::employment();
    // A month that the opening balance covers to its last day is never reported as free of work,
    // whatever the cards say.
    if (leaveOpeningBalance(employment).KARTA_URL_DO >= month.last())
        return false;

    // Starts each day as one without a card, which counts as a day of possible work. Only a card
    // or an absence can change that, so a month with neither gives false. Index 0 is unused, so
    // that the day of the month is the index.
    constexpr int withoutCard = 99, absent = 0;
    std::array<int, mostDaysOfMonth + 1> codes;
    codes.fill(withoutCard);
    if (const auto cards = readCardHeaders(employment, month, month); !cards.empty())
        for (int day = 1; day <= month.days(); ++day) {
            const TGlobalKPBuf &card = cards.front();
            // A day worked as planned has no kind of its own on the card; the plan tells whether
            // it was a working day.
            const bool isAsPlanned = card.DP[day] == kpNominalne && isWorkingKind(card.NDP[day]);
            codes[size_t(day)] = isAsPlanned ? int(kpDniPracy) : card.DP[day];
        }

    // The absences come after the cards because they overwrite their codes; the other way round,
    // the card would bring back a day of work under a sickness.
    const WholeDays days = WholeDays::ofMonths(month, month);
    const auto cover = [&](WholeDays absence) {
        if (absence.to != MAX_DATE) // one without an end is still being entered
            forEachDay(absence.within(days),
                       [&](const DateParts &date) { codes[size_t(date.day)] = absent; });
    };
    for (const TGlobalKZBuf &sickness : readSicknesses(employment, days))
        cover(sickness.days);
    for (const TGlobalKNBuf &period : readAbsencePeriods(employment, days))
        if (period.R_NIEOB < TGlobalKNBuf::unexcused)
            cover(period.days);
        else // no day of work either, but none that does without a card
            forEachDay(period.days.within(days), [&](const DateParts &date) {
                // A reference, so the assignment below reaches the array.
                if (int &code = codes[size_t(date.day)]; code != withoutCard)
                    code = absent;
            });
    // Leave that is only planned doesn't take the day away.
    for (const TGlobalKUBuf &leave : readLeaves(employment, days))
        if (!leave.planned)
            cover(leave.days);
    // Stops at the month's own last day. In April the entry for the 31st still says that there is
    // no card, and would make each answer false.
    return std::none_of(codes.begin() + 1, codes.begin() + 1 + month.days(), [](int code) {
        return code == kpDniPracy || code == kpDelegacje || code == withoutCard;
    });
}

// A card that only touches the period is summed whole. For 15 March 2020 the period begins on 15
// March 2019, and a card from 10 to 20 March 2019 gives all its days, not just the last six.
int BenefitQueries::GetDniChorInYearBefore(int What, TDateTime Data) {
    return selectValue(
               u"SELECT SUM([IL_DNI_ZAS]) FROM KART_ZAS WITH (NOLOCK) WHERE %1 AND [R_NIEOB]=:Kind AND "
               u"[OKRES_OD]<=:Last AND [OKRES_DO]>=:First"_s.arg(countedNotes),
               {{u"Employment"_s, worktime::employment()},
                {u"Kind"_s, What},
                {u"Last"_s, Variant::dateTime(Data)},
                {u"First"_s, Variant::dateTime(addMonths(Data, -12))}})
        .toInt();
}

int BenefitQueries::IsNieob(int Year, int Month) {
    const CardMonth month{Year, Month};
    // A month that doesn't exist is answered like one without absences.
    if (!month.exists())
        return 0;
    const auto absences = readAbsencePeriods(worktime::employment(), WholeDays::ofMonths(month, month));
    // The kinds begin at 0, so one is added to keep 0 free for none.
    return absences.empty() ? 0 : absences.front().R_NIEOB + 1;
}

// The missing card needs -1, since 0 is a kind of benefit, sick pay at 80 %. If several cards
// cover the day, the one with the lowest X_I decides.
int BenefitQueries::CheckDayZUS(quint16 Year, quint16 Month, quint16 Day) {
    constexpr int none = -1;
    const Variant kind = selectValue(
        u"SELECT TOP 1 [RIP_ZASILKU] FROM KART_ZAS WITH (NOLOCK) WHERE [X_I_HISTORII]=:Employment AND "
        u"[OKRES_OD]<=:Day AND [OKRES_DO]>=:Day AND [X_ZAMIEN_NA_URLOP]=0 ORDER BY [X_I]"_s,
        {{u"Employment"_s, worktime::employment()},
         {u"Day"_s, Variant::dateTime(encodeDate(Year, Month, Day))}});
    return kind.isNull() ? none : kind.toInt();
}

// If several cards correct this one, the earliest by its first day is returned.
int BenefitQueries::FindKorZas(int Ide) {
    return selectValue(u"SELECT TOP 1 [X_I] FROM KART_ZAS WITH (NOLOCK) WHERE "
                       u"[X_I_HISTORII]=:Employment AND [X_ZAMIEN_NA_URLOP]=0 AND [X_I_KOR]=:Card "
                       u"ORDER BY [OKRES_OD], [X_I]"_s,
                       {{u"Employment"_s, worktime::employment()}, {u"Card"_s, Ide}})
        .toInt();
}

// --- Codes and kinds

QString BenefitQueries::RspToStr(const QString &Rsp) {
    const double number = strToFloat(Rsp);
    for (const auto &[code, text] : reportCodes)
        if (code == number)
            return text.toString();
    return {};
}

bool BenefitQueries::IsRodzKoszt() {
    RodzAkorT->Reopen();
    // Asks the database rather than the open rows, so no record is moved. The name of the table is
    // put into the text because SQL takes no parameter in that place.
    return findValue(databaseOf(*RodzAkorT),
                     u"SELECT TOP 1 [X_I] FROM %1 WITH (NOLOCK) WHERE [X_I_RODZKOSZT]>0"_s.arg(
                         RodzAkorT->TableName))
        .has_value();
}
