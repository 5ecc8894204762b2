/*
 * Answers whether a card month is closed to changes and whether the current row of tblKartUrl
 * collides with trips, sicknesses or other people's leave. The leave checks read rows from the
 * database and pass them to meetsLeave, which compares whole days. They depend on where tblKartUrl
 * stands, so the caller must place it on the right row first.
 */
#include "worktime/cards/card_checks.h"

#include "foundation/dates/calendar_dates.h"
#include "foundation/messages.h"
#include "personnel/personnel_module.h"
#include "tables/rows_by_sql.h"
#include "worktime/cards/stored_cards.h"
#include "worktime/work_context.h"

using namespace Qt::StringLiterals;

// Without the option KPD no card is looked up and the answer is true. Otherwise the flag DONALICZ
// of the month's card decides.
bool CardChecks::CheckKPAcceptDate(TDateTime ADate) {
    if (!worktime::hasOption(u"KPD"))
        return true;
    const CardMonth month = CardMonth::of(ADate);
    const bool isAccepted = (*selectCard(u"[DONALICZ]"_s, month))[u"DONALICZ"].AsBoolean();
    if (isAccepted)
        ErrorMsg(u"Karta pracy za %1'%2 została już zaakceptowana do naliczeń"_s.arg(month.year)
                     .arg(month.month, 2, 10, QChar(u'0')));
    return !isAccepted;
}

// Both comparisons are strict. For a leave from the 4th to the 7th, a break from the 3rd at 16:00
// to the 7th at 08:00 counts, as the last day is passed as its midnight. A break that begins on
// the 4th at 00:00 does not.
bool CardChecks::PrzerwaDelegacjiQ(TDateTime dat_od, TDateTime dat_do, int x_i_deleg) {
    return !selectValue(u"SELECT TOP 1 [X_I] FROM PRZER_DELEG WITH (NOLOCK) "
                        u"WHERE [X_I_DELEGACJE]=:Trip AND [DATA_OD]<:First AND [DATA_DO]>:Last"_s,
                        {{u"Trip"_s, x_i_deleg},
                         {u"First"_s, Variant::dateTime(dat_od)},
                         {u"Last"_s, Variant::dateTime(dat_do)}})
                .isNull();
}

// The row begins with its two dates. By whole days, as trips have hours and leaves have none.
bool CardChecks::meetsLeave(const TDataSet &period) const {
    return CommonPeriods(dateOf(period.Fields()[0]->AsDateTime()), dateOf(period.Fields()[1]->AsDateTime()),
                         dateOf(tblKartUrl[u"OD"].AsDateTime()), dateOf(tblKartUrl[u"DO"].AsDateTime()));
}

// The query must take its parameter as :Key and select the two dates first, as meetsLeave reads
// them by position.
bool CardChecks::anyMeetsLeave(const QString &sql, int key) const {
    for (const TDataSet &row : selectRows(sql, {{u"Key"_s, key}}))
        if (meetsLeave(row))
            return true;
    return false;
}

bool CardChecks::SprawdzDelegacje() const {
    if (tblKartUrl[u"EKWIWALENT"].AsBoolean())
        return false;
    const TDateTime from = tblKartUrl[u"OD"].AsDateTime(), to = tblKartUrl[u"DO"].AsDateTime();
    const auto trips =
        selectRows(u"SELECT [CZAS_OD_KP], [CZAS_DO_KP], [X_I] FROM DELEGACJE WITH (NOLOCK) "
                   u"WHERE [X_I_HISTORII]=:Employment AND [STATUS]<>2 AND [CZAS_OD_KP] IS NOT NULL"_s,
                   {{u"Employment"_s, worktime::employment()}});
    // The times are compared in full here: a trip that ends on the 4th at 00:00 shares that date
    // with a leave from the 4th, yet does not collide with it. The query for breaks stands last,
    // so it runs only for trips that passed the other tests.
    for (const TDataSet &trip : trips)
        if (meetsLeave(trip) && trip[u"CZAS_OD_KP"].AsDateTime() != to &&
            trip[u"CZAS_DO_KP"].AsDateTime() != from &&
            !PrzerwaDelegacjiQ(from, to, trip[u"X_I"].AsInteger()))
            return true;
    return false;
}

bool CardChecks::SprawdzZasilki() const {
    return !tblKartUrl[u"EKWIWALENT"].AsBoolean() &&
           anyMeetsLeave(u"SELECT [OKRES_OD], [OKRES_DO] FROM KART_ZAS WITH (NOLOCK) "
                         u"WHERE [X_I_HISTORII]=:Key AND [X_ZAMIEN_NA_URLOP]=0"_s,
                         worktime::employment());
}

bool CardChecks::SprawdzNieobZastepcy() const {
    constexpr QStringView absences[] = {
        u"SELECT A.[OD], A.[DO] FROM HISTORIA H JOIN KART_URL A ON A.[X_I_HISTORII]=H.[X_I] "
        u"WHERE H.[X_IPracownik]=:Key AND A.[ANULUJ]=0 AND A.[L]=0 AND A.[STATUS]<>2",
        u"SELECT A.[OKRES_OD], A.[OKRES_DO] FROM HISTORIA H JOIN KART_ZAS A ON A.[X_I_HISTORII]=H.[X_I] "
        u"WHERE H.[X_IPracownik]=:Key AND A.[X_ZAMIEN_NA_URLOP]=0",
        u"SELECT A.[Od], A.[Do] FROM HISTORIA H JOIN OkresHis A ON A.[X_IHistoria]=H.[X_I] "
        u"WHERE H.[X_IPracownik]=:Key AND A.[Anuluj]=0 AND A.[Status]<2",
    };
    // This is the key of a person, not of an employment, so the queries go through HISTORIA and
    // cover all his employments. 0 means that no substitute was named.
    const int substitute = tblKartUrl[u"X_IZastepca"].AsInteger();
    return substitute != 0 && std::ranges::any_of(absences, [&](QStringView sql) {
               return anyMeetsLeave(sql.toString(), substitute);
           });
}

void CardChecks::SprawdzUrlopZastepowanego(QString &Nazwa) const {
    // Emptied first, so an empty name tells the caller that nobody was found. Of several leaves
    // that meet, the one that begins first gives the name.
    Nazwa.clear();
    const auto leaves = selectRows(
        u"SELECT A.[OD], A.[DO], C.[Nazwisko], C.[Imie] FROM KART_URL A "
        u"LEFT JOIN HISTORIA B ON A.[X_I_HISTORII]=B.[X_I] LEFT JOIN PRACOWNK C ON B.[X_IPracownik]=C.[X_I] "
        u"WHERE A.[X_IZastepca]=:Employee AND A.[ANULUJ]=0 AND A.[L]=0 AND A.[STATUS]<>2 ORDER BY A.[OD]"_s,
        {{u"Employee"_s, PDM->PracownikT[u"X_I"].AsInteger()}});
    TDataSet &leave = *leaves;
    while (!leave.Eof() && !meetsLeave(leave))
        leave.Next();
    if (!leave.Eof())
        Nazwa = leave[u"Nazwisko"].AsString() + u' ' + leave[u"Imie"].AsString();
}
