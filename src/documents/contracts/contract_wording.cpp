#include "documents/contracts/contract_wording.h"

#include "documents/engine/html.h"
#include "foundation/rounding.h"
#include "personnel/contracts/contract_kinds.h"
#include "platform/system/format_number.h"
#include "worktime/calendars/durations.h"

#include <algorithm>

using namespace Qt::StringLiterals;

QString contractKindText(int kind) {
    static constexpr QStringView texts[] = {
        u"na czas nieokreślony", u"na czas określony",  u"na czas wykonania określonej pracy",
        u"na okres próbny",      u"na czas zastępstwa", u"do dnia porodu",
        u"na czas zastępstwa",
    };
    return kind >= 0 && kind < std::ssize(texts) ? texts[kind].toString() : QString();
}

QString normOfWork(QStringView period, const QString &length, QStringView verb) {
    return u"norma %1 czasu pracy %2 <b>%3</b>"_s.arg(period, verb, length);
}

QString workingTimeNorm(WorkingTime time, int minutesOfDay, QStringView verb) {
    if (time.hours == HoursOf::week)
        return normOfWork(u"tygodniowa", floatToStr(time.numerator), verb);
    if (time.hours == HoursOf::month)
        return normOfWork(u"miesięczna", floatToStr(time.numerator), verb);
    if (time.denominator == 0 || minutesOfDay == 0)
        return {};
    const int minutes = IDod(time.numerator / time.denominator * minutesOfDay);
    return normOfWork(u"dobowa", Duration::of(minutes, 0).longText(), verb);
}

QString noticeText(int contractKind, TOkres counted) {
    switch (contractKind) {
    case ruNieokreslony:
        return counted >= TOkres{.Year = 3}    ? u"3 miesiące"_s
               : counted >= TOkres{.Month = 6} ? u"1 miesiąc"_s
                                               : u"2 tygodnie"_s;
    case ruOkreslony:
        return u"2 tygodnie jeśli zawarto taką klauzulę"_s;
    case ruOkresProbny:
        return counted >= TOkres{.Month = 3} ? u"2 tygodnie"_s
               : counted > TOkres{.Day = 14} ? u"1 tydzień"_s
                                             : u"3 dni robocze"_s;
    default:
        return {};
    }
}

QString leaveDaysText(int days) { return u"%1 %2"_s.arg(days).arg(days == 1 ? u"dzień" : u"dni"); }

QString schoolYear(TDateTime day) {
    if (day == 0)
        return {};
    constexpr int july = 7;
    const DateParts date = decodeDate(day);
    const int begun = date.month < july ? date.year - 1 : date.year;
    return u"%1/%2"_s.arg(begun).arg(begun + 1);
}

int seniorityAllowance(int years) {
    constexpr int firstYear = 3, highest = 20;
    return years < firstYear ? 0 : std::min(years, highest);
}

QString previousWorkText(const QString &work, const QString &position) {
    if (work.isEmpty())
        return position.isEmpty() ? QString() : u"poprzednie stanowisko: <b>%1</b>"_s.arg(html(position));
    const QString text = u"poprzedni rodzaj umówionej pracy: <b>%1</b>"_s.arg(html(work));
    return position.isEmpty() ? text : u"%1 na stanowisku <b>%2</b>"_s.arg(text, html(position));
}
