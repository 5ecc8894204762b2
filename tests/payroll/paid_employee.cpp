/*
 * Checks that goToPaidEmployee() reads an employee's row anew only if the counter in REFS has
 * moved since that employee was last read.
 */
#include "payroll/positions/paid_employee.h"
#include "personnel/staff.h"

using namespace Qt::StringLiterals;

namespace {

// A separate connection makes the change behind the program's back, as another workstation would.
void elsewhere(const TADOConnection &database, const QString &statement) {
    TADOConnection other;
    other.ConnectionString = database.ConnectionString;
    other.Execute(statement);
}

// There is no WHERE: all employees get the surname, so it tells when a row was read.
void rename(QStringView surname) {
    elsewhere(*MainVar::mainDaneXConnection, u"UPDATE PRACOWNK SET Nazwisko='%1'"_s.arg(surname));
}

void raiseCounter() {
    elsewhere(*MainVar::mainBinConnection,
              u"UPDATE REFS SET X_LASTREF=X_LASTREF+1 WHERE X_TABLENAME='PRACOWNK'"_s);
}

QString nameOfPaid(int employee) {
    EXPECT_TRUE(goToPaidEmployee(employee));
    return PDM->PracownikT[u"Nazwisko"].AsString();
}

} // namespace

using PaidEmployee = Staff;

TEST_F(PaidEmployee, IsReadOnceForEachChangeByOthers) {
    const int anna = hire(u"Nowak"), ewa = hire(u"Lis");
    rename(u"Kot");
    raiseCounter();
    EXPECT_EQ(nameOfPaid(anna), u"Kot"_s);
    rename(u"Wilk"); // not counted yet, so it tells who is read
    EXPECT_EQ(nameOfPaid(anna), u"Kot"_s);
    EXPECT_EQ(nameOfPaid(ewa), u"Wilk"_s) << "for the first time since the change";
    raiseCounter();
    EXPECT_EQ(nameOfPaid(anna), u"Wilk"_s);
}
