// A host prints what the firm tells an employee about the insurance of a month.

#include "interface/paid_employee.h"

using namespace Qt::StringLiterals;

using HostWhoInformsTheInsured = HostWithPaidEmployee;

TEST_F(HostWhoInformsTheInsured, OfTheMonthOfTheWorkCard) {
    int32_t *days[32];
    GetKartaPracy(2025, 10, days);
    const QString page = textOfPage(141);
    for (const QStringView text :
         {u"10/2025", u"Podstawa wymiaru składki 5 000,00 5 000,00 5 000,00 4 314,50",
          u"ubezpieczonego 488,00 75,00 122,50 0,00 388,31", u"płatnika 488,00 325,00 0,00 83,50 0,00",
          u"Łączna kwota składek 1 970,31"})
        EXPECT_TRUE(page.contains(text)) << text.toUtf8().data() << " is not in " << page.toStdString();
}
