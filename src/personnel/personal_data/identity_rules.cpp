#include "personnel/personal_data/identity_rules.h"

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
