// What somebody earns must not depend on the rights of whoever pays him.

#include "interface/beside_ewa.h"
#include "interface/pay_list_host.h"
#include "interface/printed_page.h"

using namespace Qt::StringLiterals;

namespace {

// Prepares a pay list of two components, basic pay and washing, on which the tests compare what
// ADMIN works out with what EWA does under narrower rights. The comparison goes through amounts(),
// so a difference in a listed field shows without a check of its own.
class PayUnderRights : public BesideEwa<HostWhoPays> {
protected:
    void SetUp() override {
        HostWhoPays::SetUp();
        // The components come first because define() needs the numbers that they are given.
        // openLists() comes last, and the tests call it again after a change of user.
        const int basicPay = addComponent(u"Zasadnicza", 1, 1);
        const int washing = addComponent(u"Pranie", 41, 0, u"rycz(2)"_s);
        std::vector<int> fields = usualFields;
        fields.insert(fields.end(), {hoursOfEquivalent, leaveEquivalent, equivalentAverage});
        define(u"Płace", {basicPay, washing}, inOrder(fields));
        addRegister();
        openLists();
    }

    // Numbers of list fields. Three of them extend the usual ones in SetUp(), and gross and
    // leaveEquivalent are also read singly through valueOf().
    enum { gross = 68, hoursOfEquivalent = 17, leaveEquivalent = 18, equivalentAverage = 109 };
};

// Edits the row on which DANE PERSONALNE opens, so the person meant has to be the current
// employee, as after hire().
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
    // IL_GODZ takes minutes: 16 * 60 = 960 are two days of eight hours.
    constexpr int equivalentOfAnnualLeave = 6, minutes = 16 * 60;
    ASSERT_TRUE(succeeded(TableInsert(leaves) &&
                          SetTableFieldAsInteger(leaves, u"R_DNIA", equivalentOfAnnualLeave) &&
                          SetTableFieldAsDate(leaves, u"OD", dateOf(2025, 10, 31)) &&
                          SetTableFieldAsInteger(leaves, u"IL_GODZ", minutes) && TablePost(leaves)));
}

} // namespace

TEST_F(PayUnderRights, WhoMayAddNoCardsPaysTheSameForPartOfAMonth) {
    // Does all from hiring to the finished list for a new person, so that it can run once under
    // either user. The contract begins on the 16th, hence the expected warning, which contains the
    // surname in capitals.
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
    // The contract gives 6660 for a whole month. A gross below 6000 shows that the list really
    // pays for a part of it, which is the case to be compared.
    EXPECT_LT(valueOf(gross), 6000);
    // With false she loses the right to add rows here, as the refusal below shows. Without that
    // argument the registers are hidden from her, as in the next test.
    workWithout(
        {u"KARTA PRACY", u"KARTA URLOPOWA", u"AKTUALNE ZATRUDNIENIE", u"ADRESY", u"RATY DO UMOWY ZLECENIA"},
        false);
    openLists();
    EXPECT_EQ(payFromMidMonth(u"Lis"), byAdministrator);
    // Shows that the right is really gone; otherwise equal amounts would prove nothing.
    EXPECT_TRUE(refusedWith(TableInsert(OpenTable(u"KARTA PRACY", false)),
                            u"Nie masz praw do tworzenia nowych pozycji (KARTA PRACY)"_s));
    // She may not add instalments either, yet posting the contract has to make one of the whole
    // 3000 in RATYUM.
    const int mandates = OpenTable(u"UMOWY ZLECENIA", false);
    EXPECT_TRUE(succeeded(TableInsert(mandates) && SetTableFieldAsFloat(mandates, u"Kwota", 3000) &&
                          SetTableFieldAsBoolean(mandates, u"Zus", true) &&
                          SetTableFieldAsBoolean(mandates, u"Kasa_chorych", true) && TablePost(mandates)));
    EXPECT_EQ(onCompany(u"SELECT CAST(Kwota AS int) FROM RATYUM"_s), QStringList{u"3000"_s});
}

TEST_F(PayUnderRights, WhatIsHiddenFromTheOfficerCounts) {
    hire(u"Nowak", u"Jan");
    signContract(dateOf(2025, 1, 1), 5000);
    // He is 22 in October 2025, and Polish law frees the young from income tax until they are 26.
    // If his birth date were lost along with the hidden register, the tax would change and so
    // would the amounts.
    enterBirth(2003); // he pays no tax yet
    enterWhatIsDue();
    const QString warning =
        u"Pracownik Nowak Jan: Średnia godzinowa urlopu z aktualnego miesiąca (Ostrzeżenie)"_s;
    const int october = payList(dateOf(2025, 10, 31), 0, 0, warning);
    const QString byAdministrator = amounts();
    // Makes sure that the equivalent for leave is part of the comparison. Were it 0 here, losing
    // sight of KARTA URLOPOWA would change nothing.
    EXPECT_GT(valueOf(leaveEquivalent), 0);
    // Still as ADMIN: the result may not depend on the register being open either. That keeps a
    // closed register apart from a hidden one, which follows below.
    TableClose(OpenTable(u"DANE PERSONALNE", false));
    compute(warning);
    EXPECT_EQ(amounts(), byAdministrator);

    const auto registers = {u"DANE PERSONALNE", u"KARTA URLOPOWA", u"RYCZAŁTY I EKWIWALENTY",
                            u"KARTA PRACY",     u"UMOWY O PRACĘ",  u"KARTA ZASIŁKOWA"};
    workWithout(registers);
    openLists();
    // Goes back to the list that ADMIN made, so that the very same list is computed again.
    ASSERT_TRUE(goTo(october));
    compute(warning);
    EXPECT_EQ(amounts(), byAdministrator);
    // Asked after computing, this shows both that the registers were hidden from her and that
    // computing has not opened them to her.
    for (const char16_t *name : registers)
        EXPECT_EQ(TableRecordCount(OpenTable(name, false)), 0) << QString::fromUtf16(name).toStdString();
}

TEST_F(PayUnderRights, TripsReachTheCardsOfWhoMayChangeNone) {
    hire(u"Nowak", u"Jan");
    signContract(dateOf(2025, 1, 1), 5000);
    const int firms = OpenTable(u"FIRMY", false);
    // Set while ADMIN is still logged in, before the rights are narrowed.
    ASSERT_TRUE(
        succeeded(TableEdit(firms) && SetTableFieldAsBoolean(firms, u"DelToKP", true) && TablePost(firms)));
    workWithout({u"KARTA PRACY"}, false);
    OpenTable(u"PRACOWNICY", false);
    const int trips = OpenTable(u"DELEGACJE", false);
    // The trip takes two days of one month, so a single card for October 2025 is expected, though
    // she may not add to KARTA PRACY. The count goes by SQL and does not depend on her rights.
    EXPECT_TRUE(succeeded(TableInsert(trips) &&
                          SetTableFieldAsDate(trips, u"DATA_ZLECENIA", dateOf(2025, 10, 6)) &&
                          SetTableFieldAsDate(trips, u"CZAS_OD", dateOf(2025, 10, 7)) &&
                          SetTableFieldAsDate(trips, u"CZAS_DO", dateOf(2025, 10, 8)) &&
                          SetTableFieldAsInteger(trips, u"STATUS", 1) && TablePost(trips)));
    EXPECT_EQ(onCompany(u"SELECT COUNT(*) FROM NKART_PR WHERE ROK=2025 AND MIESIAC=10"_s),
              QStringList{u"1"_s});
}

namespace {

// A small firm's spring, entered by a clerk who sees all registers but some. What she types in there, ADMIN
// does.
class ClerkWithoutSight : public PayUnderRights {
protected:
    void SetUp() override {
        PayUnderRights::SetUp();
        const int firms = OpenTable(u"FIRMY", false);
        ASSERT_TRUE(succeeded(TableEdit(firms) && SetTableFieldAsBoolean(firms, u"DelToKP", true) &&
                              TablePost(firms)));
    }

    // All that comes out for somebody new, in one text for each kind.
    QStringList spring(const QStringList &withoutSight) {
        // Kept in a member because enter() has to know which registers call for ADMIN.
        hidden = withoutSight;
        // A new letter gives each call a person of her own, Nowaka, then Nowakb. The surname keeps
        // its length, which matters because certificates are compared by their length.
        const QString surname = u"Nowak"_s + QChar(u'a' + people++);
        // The previous spring ended with EWA logged in, and hiring is to be done by ADMIN each
        // time.
        EXPECT_TRUE(succeeded(logInAsAdministrator()));
        hire(wide(surname), u"Anna");
        enterBirth(1985);
        signContract(dateOf(2025, 1, 1), 5000);
        // Both keys are read while the new person is current. The first finds her again after a
        // change of user, the second picks her rows in outcome().
        const int employee = GetTableFieldAsInteger(OpenTable(u"PRACOWNICY", false), u"X_I"),
                  employment = GetTableFieldAsInteger(OpenTable(u"AKTUALNE ZATRUDNIENIE", false), u"X_I");
        std::vector<const char16_t *> names;
        for (const QString &name : hidden)
            names.push_back(wide(name));
        workAgainWithout(names);

        enter(employee, u"DELEGACJE"_s, [](int trips) {
            return TableInsert(trips) && SetTableFieldAsDate(trips, u"DATA_ZLECENIA", dateOf(2025, 2, 3)) &&
                   SetTableFieldAsDate(trips, u"CZAS_OD", dateOf(2025, 2, 4)) &&
                   SetTableFieldAsDate(trips, u"CZAS_DO", dateOf(2025, 2, 5)) && TablePost(trips);
        });
        enter(employee, u"KARTA URLOPOWA"_s, [](int leaves) {
            return TableInsert(leaves) && SetTableFieldAsDate(leaves, u"OD", dateOf(2025, 2, 10)) &&
                   SetTableFieldAsDate(leaves, u"DO", dateOf(2025, 2, 12)) && TablePost(leaves);
        });
        enter(employee, u"KARTA ZASIŁKOWA"_s,
              [](int notes) { // the firm pays 33 days, or 14 from the age of 50 on
                  // From 3 March to 11 April there are 29 + 11 = 40 days, so the 33 run out on 4
                  // April, within the note. Born on 20 May 1985, she is 39 then, and the shorter
                  // limit does not apply.
                  return TableInsert(notes) && SetTableFieldAsDate(notes, u"OKRES_OD", dateOf(2025, 3, 3)) &&
                         SetTableFieldAsDate(notes, u"OKRES_DO", dateOf(2025, 4, 11)) && TablePost(notes);
              });
        enter(employee, u"UMOWY O PRACĘ"_s, [](int contracts) { // from then on half of full time
            constexpr int changeOfTerms = 1;
            // The kind of entry has to be announced before TableInsert() makes the row. This
            // change is dated before the sick note but entered after it, so ETAT in KART_ZAS is
            // compared after a later change of terms too.
            return UmPracaBeforeInsert(changeOfTerms) && TableInsert(contracts) &&
                   SetTableFieldAsDate(contracts, u"Data_zmiany_warunkow", dateOf(2025, 2, 17)) &&
                   SetTableFieldAsFloat(contracts, u"Etat_licznik", 1) &&
                   SetTableFieldAsFloat(contracts, u"Etat_mianownik", 2) && TablePost(contracts);
        });
        enter(employee, u"UMOWY O PRACĘ"_s, [](int contracts) {
            constexpr int termination = 3;
            return UmPracaBeforeInsert(termination) && TableInsert(contracts) &&
                   SetTableFieldAsDate(contracts, u"Data_zakonczenia_pracy", dateOf(2025, 6, 30)) &&
                   TablePost(contracts);
        });
        // The certificate has to stay last, as the test reads it with last().
        return outcome(employment) << certificateOf(employee);
    }

private:
    // Lets ADMIN do the work if the register is hidden from the clerk, and logs her in again
    // afterwards. The employee is looked up anew each time, since the user may have changed, and
    // the register is opened only after that so that it follows her.
    void enter(int employee, const QString &name, bool (*work)(int table)) {
        const bool byAdmin = hidden.contains(name);
        if (byAdmin) {
            EXPECT_TRUE(succeeded(logInAsAdministrator()));
        }
        const int employees = OpenTable(u"PRACOWNICY", false);
        EXPECT_TRUE(TableLocate(employees, u"X_I", variant(employee), false));
        EXPECT_TRUE(work(OpenTable(wide(name), false)))
            << name.toStdString() << ": " << lastError().toStdString();
        if (byAdmin) {
            // LoginUser() gives the number of the user, which is 7 for EWA.
            EXPECT_EQ(LoginUser(u"EWA", u"tajne"), 7);
        }
    }

    QStringList outcome(int employment) const {
        QStringList facts;
        // Each SELECT becomes one text, its rows joined by slashes. HISTORIA is the employment
        // itself and goes by X_I, while the other tables point to it through X_I_HISTORII. The
        // keys are left out of the columns because they differ from person to person. Style 2 of
        // CONVERT turns binary columns into hexadecimal text, so any changed byte shows.
        for (const QString &select :
             {u"OKRES_OD, OKRES_DO, ETAT, PODST_WYM_ZAS, RIP_ZASILKU FROM KART_ZAS"_s,
              u"OD, DO, L, LIMIT, IL_GODZ FROM KART_URL"_s,
              u"ROK, MIESIAC, CONVERT(varchar(99), DP, 2), CONVERT(varchar(199), NGP, 2) FROM NKART_PR"_s,
              u"Od, Do FROM HISTORIA"_s})
            facts += onCompany(u"SELECT %1 WHERE %2=%3 ORDER BY 1, 2"_s
                                   .arg(select, select.endsWith(u"HISTORIA") ? u"X_I"_s : u"X_I_HISTORII"_s)
                                   .arg(employment))
                         .join(u'/');
        return facts;
    }

    // Whole, or refused.
    QString certificateOf(int employee) const {
        EXPECT_TRUE(succeeded(CreateMakiety()));
        EXPECT_TRUE(TableLocate(OpenTable(u"PRACOWNICY", false), u"X_I", variant(employee), false));
        constexpr int certificateOfWork = 10;
        const QString page = printed(certificateOfWork);
        const QString refusal = u"Dokument byłby niekompletny"_s;
        return page.isEmpty() && lastError().contains(refusal) ? refusal : QString::number(page.size());
    }

    QStringList hidden;
    int people = 0;
};

} // namespace

TEST_F(ClerkWithoutSight, WorksOutTheSame) {
    // With nothing hidden the clerk types in everything herself, and this is the measure for all
    // turns.
    const QStringList expected = spring({});
    EXPECT_GT(expected.last().toInt(), 1000) << "the length of her certificate";
    // Who doesn't see these can't choose whom she works for.
    const QStringList needed = {u"PRACOWNICY"_s, u"AKTUALNE ZATRUDNIENIE"_s, u"FIRMY"_s};
    const QStringList typedInto = {u"DELEGACJE"_s, u"KARTA URLOPOWA"_s, u"KARTA ZASIŁKOWA"_s,
                                   u"UMOWY O PRACĘ"_s};
    // Registers that are typed into get a turn each, since ADMIN then does that work. The rest are
    // hidden twelve at a time, because every turn costs a whole spring.
    QList<QStringList> turns;
    for (const QString &name : typedInto)
        turns += {name};
    constexpr int together = 12;
    // Counts the registers placed so far. The 1st, 13th, 25th and so on open a new turn, so more
    // than 90 make at least eight.
    int others = 0;
    for (const QString &name : onCommon(u"SELECT DISTINCT TABLENAME FROM TBRIGHTS ORDER BY TABLENAME"_s))
        if (!needed.contains(name) && !typedInto.contains(name))
            (others++ % together == 0 ? turns.emplaceBack() : turns.last()) += name;
    // Guards against a query that finds few names, with which the turns would pass while hiding
    // next to nothing.
    EXPECT_GT(others, 90);
    for (const QStringList &turn : turns) {
        QStringList found = spring(turn);
        if (found.last().toInt() == 0)
            found.last() = expected.last();
        EXPECT_EQ(found, expected) << "hidden: " << turn.join(u", ").toStdString();
    }
}
