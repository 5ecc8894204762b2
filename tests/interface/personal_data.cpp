// The registers that hold one row for each employee and have no X_I, and who gets at employees' data.

#include "interface/beside_ewa.h"

using namespace Qt::StringLiterals;
using testing::ElementsAre;

namespace {

// Checks how employees' data are stored when coding is switched on or off, and what a user without
// certain rights can still reach. Each test starts with one employee put in by SQL, works through
// the table calls and, where storage matters, compares the result with what SQL finds in the
// database. Coding and rights are changed in the middle of a test, and tables are then opened
// anew.
class HostWithEmployee : public BesideEwa<HostAtWork> {
protected:
    void SetUp() override {
        HostAtWork::SetUp();
        onCompany(u"INSERT INTO PRACOWNK (Nazwisko, Imie) VALUES ('Nowak', 'Jan')"_s);
    }

    // The setting is written before the host shuts down and starts again. The restart calls the
    // base SetUp, since this class's own would insert a second Nowak. Tables opened earlier have
    // to be opened again.
    void switchCoding(bool on) {
        WriteProgramIniBool(u"DBaseEncrypt", u"Encrypt", on);
        ApiFinalize();
        HostAtWork::SetUp();
    }

    static int rowsIn(const char16_t *name) {
        const int table = OpenTable(name, false);
        EXPECT_TRUE(succeeded(table));
        return TableRecordCount(table);
    }
};

} // namespace

TEST_F(HostWithEmployee, CodedPersonalDataIsStoredWithItsRowOrNotAtAll) {
    switchCoding(true);
    ASSERT_EQ(rowsIn(u"PRACOWNICY"), 1);
    const int data = OpenTable(u"DANE PERSONALNE", false);
    // An empty register gets a new row, otherwise the current one is changed. The result is
    // returned unchecked because the first call is meant to fail.
    const auto enter = [&](const char16_t *pesel) {
        EXPECT_TRUE(succeeded((TableRecordCount(data) == 0 ? TableInsert : TableEdit)(data)));
        return SetTableFieldAsString(data, u"PESEL", pesel) && TablePost(data);
    };
    const auto stored = [&] { return onCompany(u"SELECT X_IPracownik, DATALENGTH(PESEL) FROM PRACDANE"_s); };

    // The column is too short for the coded text.
    onCompany(u"DELETE FROM PRACDANE ALTER TABLE PRACDANE ALTER COLUMN PESEL varchar(11)"_s);
    // The rows were deleted by SQL behind the open table, and enter decides by its row count.
    TableRequery(data);
    // The number itself has 11 characters and would fit, so the failure shows that longer text is
    // being stored.
    EXPECT_FALSE(enter(u"44051401359"));
    EXPECT_THAT(lastError().toStdString(), testing::HasSubstr("truncated"));
    EXPECT_THAT(stored(), ElementsAre());
    // Drops the row left over from the failed post, so that the next enter starts with an insert
    // again.
    TableCancel(data);

    onCompany(u"ALTER TABLE PRACDANE ALTER COLUMN PESEL varchar(21)"_s);
    for (const char16_t *pesel : {u"44051401359", u"02070803628"}) { // a new row, then a change
        EXPECT_TRUE(succeeded(enter(pesel)));
        // One row for employee 1 both times, with 21 bytes that just fill the widened column.
        EXPECT_THAT(stored(), ElementsAre(u"1|21"_s));
        // Makes the value come from the database, so that it has to be decoded.
        TableRequery(data);
        EXPECT_EQ(textIn(data, u"PESEL"), QStringView(pesel).toString());
    }

    ASSERT_TRUE(succeeded(TableEdit(data)));
    // The lock carries the employee's number, as the register has no X_I of its own.
    EXPECT_THAT(onCommon(u"SELECT X_IDE FROM LOCKS WHERE X_TABLENAME='PRACDANE'"_s), ElementsAre(u"1"_s));
}

TEST_F(HostWithEmployee, CodedNamesStayReadableOnceCodingIsSwitchedOff) {
    const int fields = OpenTable(u"POLA UŻYTKOWNIKA", false);
    ASSERT_TRUE(succeeded(TableInsert(fields)));
    // Defines a calculated field with the first two letters of the surname in capitals, so Nowak
    // gives NO.
    for (const auto &[name, value] : {std::pair(u"TABLENAME", u"PRACOWNICY"),
                                      {u"FIELDNAME", u"Skrot"},
                                      {u"SIZE", u"10"},
                                      {u"FIELDKIND", u"2"},
                                      {u"CALCVALUE", u"UPPER(SUBSTRING([Nazwisko],1,2))"}})
        SetTableFieldAsString(fields, name, value);
    ASSERT_TRUE(succeeded(TablePost(fields)));
    switchCoding(true);
    int employees = OpenTable(u"PRACOWNICY", false);
    for (const char16_t *name : {u"Żak", u"Lis"})
        ASSERT_TRUE(succeeded(TableInsert(employees) && SetTableFieldAsString(employees, u"Nazwisko", name) &&
                              SetTableFieldAsString(employees, u"Imie", u"Anna") && TablePost(employees)));
    // Tells plain names from coded ones by length: the plain names here have at most five letters,
    // and coded ones come out longer.
    const auto plainNames = [&] {
        return onCompany(u"SELECT Nazwisko FROM PRACOWNK WHERE LEN(Nazwisko)<6 ORDER BY X_I"_s).join(u',');
    };
    // Nowak was stored before coding was switched on and stays plain, yet the calculated field is
    // right for all three.
    EXPECT_EQ(plainNames(), u"Nowak"_s);
    EXPECT_EQ(walk(employees, u"Skrot"), u"NO,ŻA,LI"_s);

    switchCoding(false);
    employees = OpenTable(u"PRACOWNICY", false);
    // The two walks are joined without a separator, hence LisNO.
    EXPECT_EQ(walk(employees, u"Nazwisko") + walk(employees, u"Skrot"), u"Nowak,Żak,LisNO,ŻA,LI"_s);
    TableFilter(employees, u"", u"[Nazwisko]='Lis'");
    ASSERT_EQ(TableRecordCount(employees), 1);
    ASSERT_TRUE(succeeded(TableEdit(employees) && SetTableFieldAsString(employees, u"Imie", u"Ewa") &&
                          TablePost(employees)));
    EXPECT_EQ(textIn(employees, u"Nazwisko") + textIn(employees, u"Imie"), u"LisEwa"_s);
    // Changing only the first name stored the whole name of Lis plain again, while Żak, left
    // untouched, is still coded.
    EXPECT_EQ(plainNames(), u"Nowak,Lis"_s);
}

TEST_F(HostWithEmployee, RegistersWithoutAnIdentifierCanBeTakenAway) {
    const auto registers = {u"DANE PERSONALNE", u"ADRESY", u"RACHUNKI BANKOWE PRACOWNIKÓW"};
    for (const QString &table : {u"PRACDANE"_s, u"ADRES"_s, u"RACHUNKI"_s})
        onCompany(u"INSERT INTO %1 (X_IPracownik) VALUES (1)"_s.arg(table));
    ASSERT_EQ(rowsIn(u"PRACOWNICY"), 1);
    for (const char16_t *name : registers)
        EXPECT_EQ(rowsIn(name), 1);

    workWithout(registers);
    // The employee is still there, so the empty registers below come from their own missing rights
    // and not from a missing employee.
    ASSERT_EQ(rowsIn(u"PRACOWNICY"), 1);
    for (const char16_t *name : registers)
        EXPECT_EQ(rowsIn(name), 0);
}

TEST_F(HostWithEmployee, OnlyTheAdministratorWritesThroughALookupTwin) {
    const int own = OpenTable(u"PRACOWNICY (LOOKUP)", false);
    EXPECT_TRUE(succeeded(TableEdit(own) && TableCancel(own)));

    workWithout({u"PRACOWNICY"});
    // Pairs each question with the call that does the thing; both must be refused for the same
    // reason.
    const struct {
        decltype(&TableEdit) ask, change;
        QString what;
    } changes[] = {{TableCanInsert, TableInsert, u"tworzenia nowych pozycji"_s},
                   {TableCanEdit, TableEdit, u"poprawiania"_s},
                   {TableCanDelete, TableDelete, u"usuwania"_s}};
    // The second twin is refused too, although only the right to PRACOWNICY was taken away.
    // Reading stays possible in both.
    for (const QString &name : {u"PRACOWNICY (LOOKUP)"_s, u"FIRMY (LOOKUP)"_s}) {
        const int twin = OpenTable(wide(name), false);
        for (const auto &[ask, change, what] : changes)
            for (const auto call : {ask, change})
                EXPECT_TRUE(refusedWith(call(twin), u"Nie masz praw do %1 (%2)"_s.arg(what, name)));
        EXPECT_EQ(TableRecordCount(twin), 1);
    }
}

TEST_F(HostWithEmployee, AModuleCreatedAfterTheLoginIsUnderTheUsersRights) {
    workWithout({u"PRACOWNICY"});
    const std::function<void()> ways[] = {
        [] { CreateDataModule(u"PData"); },
        [] { CreateAllDataModules(); },
        [] { FreeDataModule(u"RData"), CreateDataModule(u"PData"), CreateDataModule(u"RData"); },
    };
    for (const auto &create : ways) {
        ASSERT_TRUE(succeeded(FreeDataModule(u"PData")));
        create();
        EXPECT_EQ(rowsIn(u"PRACOWNICY"), 0);
        EXPECT_FALSE(TableCanInsert(OpenTable(u"PRACOWNICY", false)));
        // A register that was not taken away stays writable, so the refusal above is not a general
        // one.
        EXPECT_TRUE(TableCanInsert(OpenTable(u"DZIAŁY", false)));
    }

    // While nobody can tell his rights he has none.
    ASSERT_TRUE(
        succeeded(FreeDataModule(u"RData") && FreeDataModule(u"PData") && CreateDataModule(u"PData")));
    // RData stays freed this time, unlike in the third way above.
    EXPECT_EQ(rowsIn(u"PRACOWNICY"), 0);
}
