#include "personnel/personal_data/identity_rules.h"

using namespace Qt::StringLiterals;

int singleStatusOf(int sex) { return sex == Sex::woman ? 1 : 0; }

bool statusSuitsSex(int maritalStatus, int sex) {
    constexpr int lastWithTwoForms = 5;
    if (maritalStatus < 0 || maritalStatus > lastWithTwoForms || (sex != Sex::woman && sex != Sex::man))
        return true;
    return maritalStatus % 2 == singleStatusOf(sex);
}

int sexOfGivenName(const QString &polishName) {
    return polishName.endsWith(u'a', Qt::CaseInsensitive) ? Sex::woman : Sex::man;
}

int sexInPesel(const QString &pesel) { return (pesel[9].unicode() - u'0') % 2; }

std::optional<QString> peselBeginning(TDateTime birth) {
    const DateParts day = decodeDate(birth);
    if (day.year >= 2100)
        return std::nullopt;
    const int centuryMark = day.year < 1900 ? 80 : day.year < 2000 ? 0 : 20;
    return QString::asprintf("%02d%02d%02d", day.year % 100, day.month + centuryMark, day.day);
}

QString disagreementWithPesel(const QString &pesel, TDateTime birth, int sex) {
    const std::optional<QString> beginning = peselBeginning(birth);
    if (!beginning || (pesel.isEmpty() && birth == 0))
        return {};
    if (pesel.size() > 9 && sexInPesel(pesel) != sex)
        return u"płeć <> PESEL"_s;
    return pesel.startsWith(*beginning) ? QString() : u"data urodzenia <> PESEL"_s;
}
