/*
 * Checks how transfer orders are gathered into packages by their date and how the two tables
 * follow each other's changes. SetUp touches the bank account and opens both tables; the tests
 * then work through these handles, so the current row of a table decides what an edit or a delete
 * acts on.
 */
#include "interface/table_host.h"

using namespace Qt::StringLiterals;

namespace {

class HostWithTransfers : public HostAtWork {
protected:
    void SetUp() override {
        HostAtWork::SetUp();
        const int accounts = OpenTable(u"RACHUNKI BANKOWE", false);
        ASSERT_TRUE(succeeded(TableEdit(accounts) &&
                              SetTableFieldAsString(accounts, u"Konto", u"94109015220000000052255177") &&
                              TablePost(accounts)));
        transfers = OpenTable(u"PRZELEWY", false);
        packages = OpenTable(u"PACZKI PRZELEWÓW", false);
        ASSERT_TRUE(succeeded(transfers && packages));
    }

    bool order(int day) const {
        return TableInsert(transfers) && SetTableFieldAsDate(transfers, u"Data", dateOf(2024, 3, day)) &&
               SetTableFieldAsInteger(transfers, u"X_IRodzPrzel", 3) &&
               SetTableFieldAsString(transfers, u"Nazwa_odbiorcy_1", u"Gazownia") &&
               SetTableFieldAsFloat(transfers, u"Kwota", 120.50) && TablePost(transfers);
    }

    int transfers = 0, packages = 0;
};

} // namespace

TEST_F(HostWithTransfers, TheyGatherInPackages) {
    // Three orders on two days give two packages, so the second order of 5 March joins the package
    // that the first one made.
    ASSERT_TRUE(succeeded(order(5) && order(5) && order(6)));
    EXPECT_EQ(walk(packages, u"Nazwa"), u"24-03-05 Główny,24-03-06 Główny"_s);

    TableFirst(packages);
    ASSERT_TRUE(succeeded(TableEdit(packages) && SetTableFieldAsDate(packages, u"Data", dateOf(2024, 3, 8)) &&
                          TablePost(packages)));
    // Both orders of the first package took over its new date; the order of 6 March kept its own.
    EXPECT_EQ(walk(transfers, u"Data"), u"08-03-2024,08-03-2024,06-03-2024"_s);
    TableFirst(packages);
    EXPECT_TRUE(refusedWith(TableDelete(packages),
                            u"Tej pozycji nie można usunąć, gdyż jest ona używana 2 razy w tabelach:\r\n"
                            u"PRZELEWY.[X_IPaczka] (2)"_s));
    TableFirst(transfers);
    // Deleting the last order of a package removes the package too.
    ASSERT_TRUE(succeeded(TableDelete(transfers) && TableDelete(transfers)));
    EXPECT_EQ(walk(packages, u"Nazwa"), u"24-03-06 Główny"_s);
}

TEST_F(HostWithTransfers, AnOrderWithoutTheRecipientsBankIsRefused) {
    ASSERT_TRUE(succeeded(TableInsert(transfers) && SetTableFieldAsString(transfers, u"Nr_banku", u"109")));
    EXPECT_TRUE(refusedWith(TablePost(transfers), u"Nieprawidłowy nr banku odbiorcy"_s));
    // The refused row is still being inserted, so it has to be cancelled; no package was made for
    // it.
    EXPECT_TRUE(succeeded(TableCancel(transfers)));
    EXPECT_EQ(walk(packages, u"Nazwa"), QString());
}
