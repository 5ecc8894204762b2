// A host writes pages about the current rows to paths of its own.

#include "interface/printed_page.h"
#include "interface/table_host.h"

using namespace Qt::StringLiterals;
using testing::AllOf;
using testing::AnyOf;
using testing::HasSubstr;
using testing::Not;

namespace {

// Prints pages of forms for an employee whose surname has Polish letters and a hyphen. A test puts
// rows in with enter or change, and print then gives the page as one line of text.
class Printouts : public HostAtWork {
protected:
    using Values = std::initializer_list<std::array<const dadeve_char *, 2>>;

    void SetUp() override {
        HostAtWork::SetUp();
        enter(u"PRACOWNICY", {{u"Nazwisko", u"żółć-Kowalska"}, {u"Imie", u"Anna"}});
    }

    // The table must already be in insert or edit, as enter and change see to, because the values
    // go into its open row.
    static void store(int table, const Values &values) {
        for (const auto &[field, value] : values)
            SetTableFieldAsString(table, field, value);
        EXPECT_TRUE(succeeded(TablePost(table)));
    }
    static void enter(const dadeve_char *table, const Values &values) {
        const int handle = OpenTable(table, false);
        EXPECT_TRUE(succeeded(handle && TableInsert(handle)));
        store(handle, values);
    }
    // Edits the row the table stands on, so it suits rows that a test has just entered or that
    // came with the employee.
    static void change(const dadeve_char *table, const Values &values) {
        const int handle = OpenTable(table, false);
        EXPECT_TRUE(succeeded(handle && TableEdit(handle)));
        store(handle, values);
    }

    // What people read on the page that was written, in one line.
    template <typename Printout, typename... Arguments>
    std::string print(Printout printout, Arguments... arguments) {
        const QString path = installation.folder() + u"/page.htm"_s;
        // Without this, a printout that wrote nothing could pass with the page of an earlier call.
        QFile::remove(path);
        printout(wide(path), arguments...);
        EXPECT_EQ(lastError(), u"");
        return readable(pageIn(path));
    }
};

} // namespace

TEST_F(Printouts, CareForAChildIsAppliedForWithTheEmployeesData) {
    change(u"DANE PERSONALNE", {{u"Seria_i_nr_DO", u"abc<1>"}});
    change(u"ADRESY", {{u"M_Ulica", u"Długa & Krótka"}, {u"M_Nr_domu", u"7a"}, {u"M_Nr_lokalu", u"3"}});
    // The number is stored with spaces, and page 4 must show its 26 digits without them.
    onCompany(u"UPDATE Rachunki SET Nr_rachunku_1='61 1090 1014 0000 0712 1981 2874'"_s);
    enter(u"CZŁONKOWIE RODZINY",
          {{u"Imie", u"Ewa"}, {u"Nazwisko", u"Kowalska"}, {u"Data_urodzenia", u"05-03-2019"}});

    // Values are put in capitals, Polish letters included, and escaped for HTML: abc<1> is read as
    // ABC, an escaped bracket, 1 and another.
    EXPECT_THAT(
        print(GetZ15a, 1),
        AllOf(HasSubstr("dokumentu potwierdzającego tożsamość ABC&lt;1&gt;"),
              HasSubstr("Nazwisko ŻÓŁĆ-KOWALSKA Ulica DŁUGA &amp; KRÓTKA Numer domu 7A Numer lokalu 3"),
              HasSubstr("Nazwa państwa Podaj, jeśli"), HasSubstr("Strona 1 z 4")));
    EXPECT_THAT(print(GetZ15a, 2), HasSubstr("Imię EWA Nazwisko KOWALSKA Data urodzenia dziecka 05032019"));
    // For a child born today neither answer on the page may be marked.
    change(u"CZŁONKOWIE RODZINY", {{u"Data_urodzenia", wide(QDate::currentDate().toString(u"dd-MM-yyyy"))}});
    EXPECT_THAT(print(GetZ15a, 2), Not(AnyOf(HasSubstr("X TAK"), HasSubstr("X NIE"))));
    // The employee's own surname ends in KOWALSKA too, so neither name may be on page 3.
    EXPECT_EQ(print(GetZ15a, 3).find("KOWALSKA"), std::string::npos);
    EXPECT_THAT(print(GetZ15a, 4), HasSubstr("rachunek bankowy 61109010140000071219812874"));
    // The form has four pages, so asking for a fifth must leave no file behind.
    GetZ15a(wide(installation.folder() + u"/none.htm"_s), 5);
    EXPECT_FALSE(QFile::exists(installation.folder() + u"/none.htm"_s));
}

TEST_F(Printouts, CareForARelativeNamesTheRelationAndTheHousehold) {
    // The code 2 in Rodzaj is printed as the word MATKA. The birth date is left out, so its field
    // shows only the dd of its hint.
    enter(u"CZŁONKOWIE RODZINY", {{u"Imie", u"Ewa"}, {u"Nazwisko", u"Nowak"}, {u"Rodzaj", u"2"}});
    EXPECT_THAT(print(GetZ15b, 1), HasSubstr("Stopień pokrewieństwa MATKA Data urodzenia dd"));
    // WspolneGosp has not been set yet, and the answer is already TAK; setting it to false moves
    // the mark to NIE.
    EXPECT_THAT(print(GetZ15b, 2), AllOf(HasSubstr("w okresie sprawowania opieki X TAK NIE"),
                                         HasSubstr("Nazwisko ŻÓŁĆ-KOWALSKA")));
    const int relatives = OpenTable(u"CZŁONKOWIE RODZINY", false);
    EXPECT_TRUE(TableEdit(relatives) && SetTableFieldAsBoolean(relatives, u"WspolneGosp", false) &&
                TablePost(relatives));
    EXPECT_THAT(print(GetZ15b, 2), HasSubstr("w okresie sprawowania opieki TAK X NIE"));
    EXPECT_THAT(print(GetZ15a, 2), HasSubstr("w okresie sprawowania opieki TAK X NIE")); // no birth date
    EXPECT_THAT(print(GetZ15b, 3), Not(HasSubstr("NOWAK")));
    // No account was entered in this test, so the next sentence of the form follows the label at
    // once.
    EXPECT_THAT(print(GetZ15b, 4), HasSubstr("rachunek bankowy Oświadczam"));

    // Called directly because print expects an empty error, while a folder that does not exist has
    // to give one naming the path.
    GetZ15b(wide(installation.folder() + u"/missing/page.htm"_s), 1);
    EXPECT_THAT(lastError().toStdString(), HasSubstr("missing/page.htm"));
}
