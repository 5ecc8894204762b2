// What somebody earns must not depend on the rights of whoever pays him.

#include "interface/beside_ewa.h"
#include "interface/pay_list_host.h"

using namespace Qt::StringLiterals;

namespace {

class PayUnderRights : public BesideEwa<HostWhoPays> {
protected:
    void SetUp() override {
        HostWhoPays::SetUp();
        const int basicPay = addComponent(u"Zasadnicza", 1, 1);
        const int washing = addComponent(u"Pranie", 41, 0, u"rycz(2)"_s);
        std::vector<int> fields = usualFields;
        fields.insert(fields.end(), {hoursOfEquivalent, leaveEquivalent, equivalentAverage});
        define(u"Płace", {basicPay, washing}, inOrder(fields));
        addRegister();
        openLists();
    }

    enum { gross = 68, hoursOfEquivalent = 17, leaveEquivalent = 18, equivalentAverage = 109 };
};

void enterBirth(int year) {
    const int persons = OpenTable(u"DANE PERSONALNE", false);
    ASSERT_TRUE(succeeded(TableEdit(persons) &&
                          SetTableFieldAsDate(persons, u"Data_urodzenia", dateOf(year, 5, 20)) &&
                          TablePost(persons)));
}

// Beside his pay he gets 60.00 for his washing, and two days of leave that he has not taken.
void enterWhatIsDue() {
    const int sums = OpenTable(u"RYCZAŁTY I EKWIWALENTY", false);
    ASSERT_TRUE(succeeded(TableInsert(sums) && SetTableFieldAsDate(sums, u"OD", dateOf(2025, 1, 1)) &&
                          SetTableFieldAsInteger(sums, u"RODZAJ", 1) &&
                          SetTableFieldAsFloat(sums, u"WARTOSC", 60) && TablePost(sums)));
    const int leaves = OpenTable(u"KARTA URLOPOWA", false);
    constexpr int equivalentOfAnnualLeave = 6, minutes = 16 * 60;
    ASSERT_TRUE(succeeded(TableInsert(leaves) &&
                          SetTableFieldAsInteger(leaves, u"R_DNIA", equivalentOfAnnualLeave) &&
                          SetTableFieldAsDate(leaves, u"OD", dateOf(2025, 10, 31)) &&
                          SetTableFieldAsInteger(leaves, u"IL_GODZ", minutes) && TablePost(leaves)));
}

} // namespace

TEST_F(PayUnderRights, WhoMayAddNoCardsPaysTheSameForPartOfAMonth) {
    const auto payFromMidMonth = [this](const dadeve_char *surname) {
        hire(surname, u"Anna");
        enterBirth(1985);
        signContract(dateOf(2025, 10, 16), 6660);
        payList(
            dateOf(2025, 10, 31), 0, 0,
            u"%1 ANNA\r\n\r\nAngaż (16-10-2025 - 31-10-2025) nie obejmuje całego okresu wynagrodzeń listy "
            u"(Ostrzeżenie)"_s.arg(QStringView(surname).toString().toUpper()));
        return amounts();
    };
    const QString byAdministrator = payFromMidMonth(u"Nowak");
    EXPECT_LT(valueOf(gross), 6000);
    workWithout(
        {u"KARTA PRACY", u"KARTA URLOPOWA", u"AKTUALNE ZATRUDNIENIE", u"ADRESY", u"RATY DO UMOWY ZLECENIA"},
        false);
    openLists();
    EXPECT_EQ(payFromMidMonth(u"Lis"), byAdministrator);
    EXPECT_TRUE(refusedWith(TableInsert(OpenTable(u"KARTA PRACY", false)),
                            u"Nie masz praw do tworzenia nowych pozycji (KARTA PRACY)"_s));
    const int mandates = OpenTable(u"UMOWY ZLECENIA", false);
    EXPECT_TRUE(succeeded(TableInsert(mandates) && SetTableFieldAsFloat(mandates, u"Kwota", 3000) &&
                          TablePost(mandates)));
    EXPECT_EQ(onCompany(u"SELECT CAST(Kwota AS int) FROM RATYUM"_s), QStringList{u"3000"_s});
}

TEST_F(PayUnderRights, WhatIsHiddenFromTheOfficerCounts) {
    hire(u"Nowak", u"Jan");
    signContract(dateOf(2025, 1, 1), 5000);
    enterBirth(2003); // he pays no tax yet
    enterWhatIsDue();
    const QString warning =
        u"Pracownik Nowak Jan: Średnia godzinowa urlopu z aktualnego miesiąca (Ostrzeżenie)"_s;
    const int october = payList(dateOf(2025, 10, 31), 0, 0, warning);
    const QString byAdministrator = amounts();
    EXPECT_GT(valueOf(leaveEquivalent), 0);
    TableClose(OpenTable(u"DANE PERSONALNE", false));
    compute(warning);
    EXPECT_EQ(amounts(), byAdministrator);

    const auto registers = {u"DANE PERSONALNE", u"KARTA URLOPOWA", u"RYCZAŁTY I EKWIWALENTY",
                            u"KARTA PRACY",     u"UMOWY O PRACĘ",  u"KARTA ZASIŁKOWA"};
    workWithout(registers);
    openLists();
    ASSERT_TRUE(goTo(october));
    compute(warning);
    EXPECT_EQ(amounts(), byAdministrator);
    for (const char16_t *name : registers)
        EXPECT_EQ(TableRecordCount(OpenTable(name, false)), 0) << QString::fromUtf16(name).toStdString();
}

TEST_F(PayUnderRights, TripsReachTheCardsOfWhoMayChangeNone) {
    hire(u"Nowak", u"Jan");
    signContract(dateOf(2025, 1, 1), 5000);
    const int firms = OpenTable(u"FIRMY", false);
    ASSERT_TRUE(
        succeeded(TableEdit(firms) && SetTableFieldAsBoolean(firms, u"DelToKP", true) && TablePost(firms)));
    workWithout({u"KARTA PRACY"}, false);
    OpenTable(u"PRACOWNICY", false);
    const int trips = OpenTable(u"DELEGACJE", false);
    EXPECT_TRUE(succeeded(TableInsert(trips) &&
                          SetTableFieldAsDate(trips, u"DATA_ZLECENIA", dateOf(2025, 10, 6)) &&
                          SetTableFieldAsDate(trips, u"CZAS_OD", dateOf(2025, 10, 7)) &&
                          SetTableFieldAsDate(trips, u"CZAS_DO", dateOf(2025, 10, 8)) &&
                          SetTableFieldAsInteger(trips, u"STATUS", 1) && TablePost(trips)));
    EXPECT_EQ(onCompany(u"SELECT COUNT(*) FROM NKART_PR WHERE ROK=2025 AND MIESIAC=10"_s),
              QStringList{u"1"_s});
}
