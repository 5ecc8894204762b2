// Papers about an employee's own vehicle.

#include "benefits/benefits_module.h"
#include "documents/papers.h"
#include "documents/trips/vehicle_allowances.h"
#include "payroll/pay_list_module.h"
#include "payroll/positions/position_values.h"
#include "payroll/system_fields/field_ids.h"
#include "support/zloty.h"

using namespace Qt::StringLiterals;
using testing::AllOf;
using testing::HasSubstr;
using testing::Not;

// The answer is the id of an allowance, and the choice follows the order of the list. An allowance
// without an end date stays in force from its start. The one with id 4 starts with id 3 and stands
// after it, yet is not chosen, since its kind 3 does not count here.
TEST(VehicleAllowance, IsTheLastInForceOrElseTheFirstOfAll) {
    const Allowance allowances[] = {
        {.id = 1, .kind = 1, .from = day(2024, 1, 1)},
        {.id = 2, .kind = 2, .from = day(2024, 1, 1), .to = day(2024, 3, 31)},
        {.id = 3, .kind = 2, .from = day(2024, 3, 20)},
        {.id = 4, .kind = 3, .from = day(2024, 3, 20)},
    };
    // March touches both 2, which ends on the 31st, and 3, which starts on the 20th, and the later
    // in the list wins. By December 2 has ended.
    for (const auto &[month, expected] : {std::pair{1, 2}, {2, 2}, {3, 3}, {12, 3}})
        EXPECT_EQ(vehicleAllowance(allowances, day(2024, month, 1), day(2024, month, 28)), expected);
    // Before anything is in force the first in the list is taken, and an empty list gives 0.
    EXPECT_EQ(vehicleAllowance(allowances, day(2023, 1, 1), day(2023, 1, 31)), 1);
    EXPECT_EQ(vehicleAllowance({}, day(2024, 1, 1), day(2024, 1, 31)), 0);
}

namespace {

class PrivateVehicle : public Papers {
protected:
    enum Document { agreement = 29, bill = 30 };

    void SetUp() override {
        Papers::SetUp();
        employ(day(2020, 1, 1));
        drives(2, day(2024, 1, 1));
    }

    // The registration number holds angle brackets, so what is printed shows whether data is
    // escaped for HTML.
    static void drives(int engine, TDateTime from) {
        add(*ZDM->RyczaltT, {{u"RODZAJ", 2},
                             {u"OD", from},
                             {u"NR_REJ", u"WA <1>"_s},
                             {u"POJ_SKOKOWA", engine},
                             {u"ILOSC", 300}});
    }

    // Puts the list table on a position for March 2024.
    static void pay(const std::vector<std::pair<int, double>> &fields) {
        // Both rows go in as one batch, in which MAX(X_I) finds the list just inserted. The
        // position belongs to whoever PracownikT and ZatrT stand on at the call.
        ExecQuery(
            u"INSERT INTO Lista (Data_wyplaty, Od, Do) VALUES ('20240328', '20240301', '20240331') "
            "INSERT INTO NPOZLIST (X_ILista, X_IPracownik, X_IZatrudnienie) SELECT MAX(X_I), %1, %2 FROM "
            "Lista"_s.arg(PDM->PracownikT[u"X_I"].AsInteger())
                .arg(PDM->ZatrT[u"X_I"].AsInteger()),
            false, 60);
        // The rows were written past the datasets, so these must be reopened before X_I of the
        // position can be read.
        LDM->ListaT->Reopen();
        LDM->PozListT->Reopen();
        // Slots count from 1 in the order of the pairs.
        for (int slot = 0; const auto &[field, amount] : fields)
            pzlstSetSys(LDM->PozListT[u"X_I"].AsInteger(), ++slot,
                        {.I = field, .ww = Money::fromDouble(amount)});
    }
};

} // namespace

TEST_F(PrivateVehicle, AgreementTellsItsKindAndRate) {
    EXPECT_THAT(print(agreement), HasSubstr("WA &lt;1&gt;, o pojemności skokowej silnika pow.900 ccm."));
    drives(3, day(2024, 2, 1));
    // The full stop right after the number shows that a motorcycle gets no engine capacity.
    EXPECT_THAT(print(agreement), AllOf(HasSubstr("używał motocykla"), HasSubstr("WA &lt;1&gt;.")));
    drives(0, day(2024, 3, 1)); // for something else
    EXPECT_THAT(print(agreement), HasSubstr("według stawki zł"));
}

TEST_F(PrivateVehicle, BillIsAboutWhoeverWasPaid) {
    // This allowance starts after the March list, so the bill must still describe the one from
    // January.
    drives(1, day(2024, 4, 1));
    pay({{SysField::TIlKmRyczSam, 300},
         {SysField::TRyczaltSamochMies, 345},
         {SysField::TIlDniRobNieobecn, 2},
         {SysField::TRyczaltSamochZmniejsz, 31.36},
         {SysField::TPlacaNetto, 281.5}});
    // The tables now stand on Kowal, yet the bill must name Nowak, whose position it is, and leave
    // Kowal's row current.
    hire(u"Kowal", u"Jan");
    const std::string page = print(bill);
    for (const char *shown : {"Nowak Anna", "W OKRESIE OD 01-03-2024 DO 31-03-2024 UŻYWAŁAM", "pow.900 ccm",
                              "2 dni", "31,36 zł", "dwieście osiemdziesiąt jeden 50/100"})
        EXPECT_THAT(page, HasSubstr(shown));
    EXPECT_EQ(PDM->PracownikT[u"Nazwisko"].AsString(), u"Kowal");

    ExecQuery(u"DELETE FROM NPOZLIST"_s, false, 60);
    QString file;
    EXPECT_FALSE(RApi::PreviewMakieta(bill, {}, {}, file));
    EXPECT_EQ(MainVar::mainLastError, u"Nie znaleziono takiej umowy");
}

TEST_F(PrivateVehicle, BillNeverChargesASalary) {
    pay({{SysField::TPlacaBrutto, 313.64}, {SysField::TRyczaltSamoch, 313.64}});
    print(bill);
    // Slot 1 is where pay put the gross. It was equal to the allowance, 313.64, and now exceeds it
    // by 5,000, so the bill is refused.
    pzlstSetSys(LDM->PozListT[u"X_I"].AsInteger(), 1, {.I = SysField::TPlacaBrutto, .ww = zl(5313.64)});
    QString file;
    EXPECT_FALSE(RApi::PreviewMakieta(bill, {}, {}, file));
    EXPECT_TRUE(MainVar::mainLastError.contains(u"nie tylko ryczałt"))
        << MainVar::mainLastError.toStdString();
}
