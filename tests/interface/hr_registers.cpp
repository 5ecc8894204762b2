#include "interface/pay_list_host.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int years = 1, months = 1 << 16; // in the columns that hold a length of time

bool addPost(int posts, double part, double funds, int contract) {
    return TableInsert(posts) && SetTableFieldAsFloat(posts, u"Etat", part) &&
           SetTableFieldAsFloat(posts, u"F_osobowy", funds) &&
           SetTableFieldAsInteger(posts, u"X_IUmowy", contract) && TablePost(posts);
}

} // namespace

TEST_F(HostWhoPays, HisBranchesSumUpTheirPosts) {
    const int branches = OpenTable(u"ODDZIAŁY", false), posts = OpenTable(u"STANOWISKA W ODDZIALE", false);
    ASSERT_TRUE(succeeded(TableInsert(branches) && SetTableFieldAsString(branches, u"Nazwa", u"Łódź") &&
                          TablePost(branches)));
    constexpr int vacant = 0, someContract = 7;
    EXPECT_TRUE(succeeded(addPost(posts, 1, 5000, someContract) && addPost(posts, 0.5, 2500, vacant) &&
                          addPost(posts, 0.25, 1250, vacant)));
    EXPECT_EQ(GetTableFieldAsFloat(branches, u"Ilosc_etatow"), 1.75);
    EXPECT_EQ(GetTableFieldAsFloat(branches, u"Ilosc_vacatow"), 0.75);
    EXPECT_EQ(GetTableFieldAsFloat(branches, u"fund_osobowy"), 8750);
}

TEST_F(HostWhoPays, HisEmployeePaysForAJacketThatWasNotWornOut) {
    constexpr int byMonths = 1;
    hire(u"Nowak", u"Anna");
    const int items = OpenTable(u"SKŁADNIKI WYPOSAŻENIA", false),
              issues = OpenTable(u"EWIDENCJA WYPOSAŻENIA", false);
    ASSERT_TRUE(succeeded(TableInsert(items) && SetTableFieldAsString(items, u"Nazwa", u"Kurtka") &&
                          TablePost(items)));
    ASSERT_TRUE(
        succeeded(TableInsert(issues) &&
                  SetTableFieldAsInteger(issues, u"X_IWyposazenia", GetTableFieldAsInteger(items, u"X_I")) &&
                  SetTableFieldAsDate(issues, u"Data_wydania", dateOf(2024, 3, 1)) &&
                  SetTableFieldAsInteger(issues, u"Ilosc", 1) && SetTableFieldAsFloat(issues, u"Cena", 480) &&
                  SetTableFieldAsInteger(issues, u"Rodz_okr_uzytkow", byMonths) &&
                  SetTableFieldAsInteger(issues, u"Okres_uzytkowania", 2 * years) &&
                  SetTableFieldAsInteger(issues, u"Okres_zwrotu", 1 * months) && TablePost(issues)));
    EXPECT_EQ(GetTableFieldAsDate(issues, u"Termin"), dateOf(2026, 3, 1));

    ASSERT_TRUE(succeeded(TableEdit(issues) &&
                          SetTableFieldAsDate(issues, u"Data_likwidacji", dateOf(2024, 9, 1)) &&
                          TablePost(issues)));
    EXPECT_EQ(GetTableFieldAsFloat(issues, u"Koszt_pracownika"), 360);
}

TEST_F(HostWhoPays, HisTrainingTakesAsManyAsItHasPlaces) {
    const int trainings = OpenTable(u"SZKOLENIA", false), enrolments = OpenTable(u"EWIDENCJA SZKOLEŃ", false);
    ASSERT_TRUE(succeeded(TableInsert(trainings) && SetTableFieldAsInteger(trainings, u"Limit", 3) &&
                          TablePost(trainings)));
    const auto enrol = [&](const dadeve_char *surname) {
        hire(surname, u"Ewa");
        return TableInsert(enrolments) &&
               SetTableFieldAsInteger(enrolments, u"X_ISzkolenia",
                                      GetTableFieldAsInteger(trainings, u"X_I")) &&
               TablePost(enrolments);
    };
    for (const dadeve_char *surname : {u"Lis", u"Wilk", u"Żuk"})
        EXPECT_TRUE(succeeded(enrol(surname)));
    EXPECT_TRUE(refusedWith(enrol(u"Kot"), u"Przekroczony limit miejsc (3)"_s));
    TableCancel(enrolments);

    const int participants = OpenTable(u"POZYCJE SZKOLEŃ", false), staff = OpenTable(u"PRACOWNICY", false);
    for (const auto &[person, reason] :
         {std::pair(u"Kot", u"Przekroczony limit miejsc (3)"_s),
          std::pair(u"Lis", u"Pracownik już jest zapisany na to szkolenie"_s)}) {
        ASSERT_TRUE(succeeded(
            TableLocate(staff, u"Nazwisko", variant(person), false) && TableInsert(participants) &&
            SetTableFieldAsInteger(participants, u"X_IPracownika", GetTableFieldAsInteger(staff, u"X_I"))));
        EXPECT_TRUE(refusedWith(TablePost(participants), reason));
        TableCancel(participants);
    }
    EXPECT_EQ(onCompany(u"SELECT COUNT(*) FROM KARTSZK"_s), QStringList{u"3"_s});
}

TEST_F(HostWhoPays, HisListsPayAnAwardOnce) {
    enum { award = 1, money = 0 };
    hire(u"Nowak", u"Anna");
    signContract(dateOf(2020, 1, 1), 5000);
    define(u"Nagrody", {addComponent(u"Nagroda", 41, 0, u"kng(1)"_s)});
    addRegister();
    openLists();
    const int awards = OpenTable(u"KARY I NAGRODY", false);
    ASSERT_TRUE(succeeded(TableInsert(awards) && SetTableFieldAsDate(awards, u"Data", dateOf(2024, 3, 5)) &&
                          SetTableFieldAsInteger(awards, u"Rodzaj", award) &&
                          SetTableFieldAsInteger(awards, u"Rodzaj_Kary_Nagr", money) &&
                          SetTableFieldAsFloat(awards, u"Kwota", 300) && TablePost(awards)));
    const int march = payList(dateOf(2024, 4, 10));
    EXPECT_EQ(amounts(), u"300"_s);
    compute();
    EXPECT_EQ(amounts(), u"300"_s) << "its own award counts again";
    payList(dateOf(2024, 5, 10));
    EXPECT_EQ(amounts(), u"0"_s);

    ASSERT_TRUE(goTo(march) && succeeded(TableDelete(positions)));
    payList(dateOf(2024, 5, 20));
    EXPECT_EQ(amounts(), u"300"_s) << "the first list gave it back";
}
