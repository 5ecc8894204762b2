// Payslips as people get them.

#include "documents/documents_module.h"
#include "documents/print_options.h"
#include "documents/realistic_firm.h"
#include "foundation/sql_helpers.h"
#include "worktime/worktime_module.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;
using testing::AllOf;
using testing::HasSubstr;
using testing::Not;

namespace {

// Pay by the payments of the one month, income by the cards of the other. Year 0 takes the choice back.
void chooseMonths(int year, int paid, int card) {
    // Sets year and month for both ends of both ranges, so that each range is a single month.
    for (const auto &[range, month] : {std::pair{u"Wypl", paid}, {u"Kart", card}})
        for (const QStringView end : {u"Od", u"Do"}) {
            const auto set = [&](const QString &name, int value) {
                setPrintOption(name.arg(range, end), year == 0 ? Variant() : Variant(value));
            };
            set(u"mainPasekRok%1%2"_s, year);
            set(u"mainPasekMc%1%2"_s, month);
        }
}

class Payslips : public RealisticFirm {
protected:
    void TearDown() override {
        // The options would otherwise reach the next test, so they are taken back before the
        // fixture goes.
        chooseMonths(0, 0, 0);
        RealisticFirm::TearDown();
    }

    // Reads what the last printing left in the document's tags, so print has to come first.
    static QString valueOf(int document, const QString &tag) {
        return RmlDM->document(document)->Tags.find(tag)->Value.text;
    }
    // Writes all five settings and turns off those not named, so a second call replaces the first.
    static void setPrinting(std::initializer_list<QStringView> settings) {
        for (const QStringView key : {u"DP", u"GP", u"DPG", u"UP", u"SLD"})
            DM->WriteProgramIniBool(u"Wydruki plac"_s, key.toString(), std::ranges::count(settings, key) > 0);
    }
};

} // namespace

TEST_F(Payslips, ShowWhoeverWasPaidWhereverTheHostStands) {
    const int anna = PDM->PracownikT[u"X_I"].AsInteger(), other = hire(u"Zając", u"Jan");
    const QString onlyOther = u"[X_I]<>%1"_s.arg(anna);
    // The host's filter hides the employee who was paid and leaves the table on the other one. The
    // payslip must reach past it, and afterwards filter and record must be as they were.
    PDM->PracownikT->ResetFilter(onlyOther, {});
    EXPECT_THAT(print(33), AllOf(HasSubstr("Brzęczyszczykiewicz-Żółkiewska Anna"), HasSubstr("85052012340"),
                                 HasSubstr("Etat: 8/8"), Not(HasSubstr("NFZ")), Not(HasSubstr("Zając"))));
    EXPECT_EQ(PDM->PracownikT[u"X_I"].AsInteger(), other);
    EXPECT_EQ(PDM->PracownikT->Filter(), onlyOther);
    PDM->PracownikT->ResetFilter({}, {});
}

TEST_F(Payslips, HideColumnsThatTheUserMayNotSee) {
    change(*PDM->UbezpieczeniaT, {{u"Kasa_chorych", 7}});
    chooseMonths(2024, 5, 4);
    // Stars take the place of both codes, while Etat, which isn't hidden, stays readable.
    PDM->UbezpieczeniaT->ColumnRights = {{.FieldName = u"Kasa_chorych"_s, .Hidden = true}};
    LDM->PozListT->ColumnRights = {{.FieldName = u"Kod_tytulu_ubezpieczenia"_s, .Hidden = true}};
    for (const int document : {33, 47})
        EXPECT_THAT(print(document), HasSubstr("Kod ub.: ****** NFZ: *** Etat: 8/8"));
}

TEST_F(Payslips, ShowWhatTheHostHasClosed) {
    change(*PDM->UbezpieczeniaT, {{u"Kasa_chorych", 7}});
    chooseMonths(2024, 5, 4);
    // The payslip takes its codes and Etat from the database even so, and has to cope with these
    // four tables being closed.
    for (RADOTable *closed : {&*LDM->PozListT, &*LDM->ListaT, &*PDM->UST, &*PDM->UbezpieczeniaT})
        closed->Close();
    EXPECT_THAT(print(47), HasSubstr("Kod ub.: 011000 NFZ: 07R Etat: 8/8"));
}

TEST_F(Payslips, DivideThePayAtGrossIncomeAndDeductions) {
    // The lambda below reads tags, which this printing fills.
    print(33);
    const auto column = [](int number) {
        return valueOf(33, u"#Wynagrodzenia_%1#"_s.arg(number)).toStdString();
    };
    EXPECT_THAT(column(1), AllOf(HasSubstr("Zasadnicza:"), HasSubstr("Przychód brutto:")));
    EXPECT_THAT(column(2), AllOf(HasSubstr("Składka zdrow.:"), HasSubstr("Potrącenia razem:")));
    EXPECT_THAT(column(3), HasSubstr("Wynagrodzenie netto:"));
}

TEST_F(Payslips, FollowEachChange) {
    const auto setEnds = [](const QString &first, const QString &second) {
        DM->WriteProgramIniString(u"Wydruki plac"_s, u"R11"_s, first);
        DM->WriteProgramIniString(u"Wydruki plac"_s, u"R12"_s, second);
    };
    print(33);
    setEnds(u"Etat"_s, u"Przychód brutto"_s);
    // The statement goes past the open tables, so the new number appears only if printing reads
    // the list anew.
    ExecQuery(u"UPDATE Lista SET [Numer]='9/24' WHERE [Numer]='3/24'"_s, false, 60); // by another program
    EXPECT_THAT(print(33), HasSubstr("Nr listy: 9/24"));
    // With the first column ending at Etat, the gross pay moves from the first column, where it
    // stands by default, to the second.
    EXPECT_THAT(valueOf(33, u"#Wynagrodzenia_2#"_s).toStdString(), HasSubstr("Przychód brutto:"));
    setEnds({}, {});
}

TEST_F(Payslips, LeaveTheOvertimeThatAnotherPositionClaims) {
    ExecQuery(u"UPDATE FIRM SET [NadgOdprac]=1"_s, true, 60);
    DM->FirmT->Requery();
    const QScopedValueRollback paidApart(MainVar::mainPlacagodzBezNadg, true);
    // Both payslips must leave this waiting entry as it is and add none of their own to the shared
    // buffer.
    dtmTabele->arrKPBufor = {{.I = 999, .CHANGED = true}}; // computed, and yet to be posted
    setPrinting({u"GP"});
    chooseMonths(2024, 5, 4);
    for (const int document : {33, 47})
        print(document);
    ASSERT_EQ(dtmTabele->arrKPBufor.size(), 1U);
    EXPECT_EQ(dtmTabele->arrKPBufor.front().I, 999);
    dtmTabele->arrKPBufor.clear();
}

TEST_F(Payslips, ShowTimeOnlyWithTheWagesThemselves) {
    EXPECT_THAT(print(33), Not(HasSubstr("Rozliczenie czasu pracy")));
    setPrinting({u"DP", u"DPG"});
    EXPECT_THAT(print(33),
                AllOf(HasSubstr("Nominalne dni pracy: 20 Dni pracy: 20 Nominalne dni pracy (godz): 160:00"),
                      HasSubstr("Url.wypocz.do wykorzyst.(dni):")));
    setPrinting({u"GP", u"UP"});
    EXPECT_THAT(print(33), AllOf(HasSubstr("Nominalne godz.pracy: 160:00"), Not(HasSubstr("do wykorzyst."))));
    // The list's definition decides as well: once X_MAIN is false the time table is gone, although
    // the setting for it still reads "Tak" in the tags.
    ASSERT_TRUE(LDM->DefListT->Locate(u"X_I"_s, LDM->ListaT[u"X_IDefList"].AsInteger()));
    change(*LDM->DefListT, {{u"X_MAIN", false}});
    EXPECT_THAT(print(33), Not(HasSubstr("Rozliczenie czasu pracy")));
    EXPECT_EQ(valueOf(33, u"#Drukuj_Gp#"_s), u"Tak");
}

// A later list has corrected the one for May by a bonus.
TEST_F(Payslips, KeepTheirAmountsAfterACorrection) {
    const int may = LDM->ListaT[u"X_I"].AsInteger();
    change(*MmDM->SkladnikT, {{u"Kod_KORZB", 1}, {u"DPWZ", true}, {u"Nazwa_WZ", u"Stawka"_s}});
    const std::string before = print(33);
    EXPECT_THAT(before, HasSubstr("Stawka: 7 250,00 Zasadnicza: 7 250,00"));
    // The correction is a list of its own, tied to May's by X_IKorLista2. Its position has to be
    // added and computed before the table goes back to May, whose payslip must then be the same
    // letter for letter.
    addList(day(2024, 6, 10), {{u"Korekta2", true}, {u"X_IKorLista2", may}});
    PDM->ZatrAllT->Requery();
    add(*LDM->PozListT, {});
    LDM->pzlstPrzelicz(pwzlAloud);
    ASSERT_TRUE(LDM->ListaT->Locate(u"X_I"_s, may));
    EXPECT_EQ(print(33), before);

    // Payslip 47 collects by month instead of taking the current list, so here the correction does
    // show: Zasadnicza is gone and the gross pay is still 7 250,00.
    chooseMonths(2024, 5, 4);
    EXPECT_THAT(print(47), AllOf(Not(HasSubstr("Zasadnicza")), HasSubstr("Wynagrodzenie brutto: 7 250,00")))
        << "its correction brings the pay";
}

TEST_F(Payslips, FromTheFileShowNoListThatTheUserMayNotSee) {
    chooseMonths(2024, 5, 4);
    // List 3/24 gets in by its payment in May, 2/24 by the card for April.
    EXPECT_THAT(print(47), AllOf(HasSubstr("Płace 3/24 28-05-2024"), HasSubstr("Płace 2/24 28-04-2024")));
    // RFilter limits the rows that the user may see; a list outside it must stay off the payslip
    // even though its month is chosen.
    LDM->ListaT->RFilter = u"[Numer]<>'3/24'"_s;
    EXPECT_THAT(print(47), AllOf(Not(HasSubstr("3/24")), HasSubstr("Płace 2/24")));
    LDM->ListaT->RFilter.clear();
}

TEST_F(Payslips, FromTheFileOfferTheAbsencesToUsersTemplates) {
    // The absence runs from 31 May into June and still counts for the card of May.
    add(*PDM->OkresZatrT, {{u"Rodzaj_nieobecnosci", 4}, {u"Od", day(2024, 5, 31)}, {u"Do", day(2024, 6, 2)}});
    chooseMonths(2024, 5, 5);
    print(47);
    EXPECT_THAT(valueOf(47, u"#Absencja#"_s).toStdString(), HasSubstr("152-Okres nieusprawiedliwionej"));
    // Without maternity the two tags hold the same rows.
    EXPECT_EQ(valueOf(47, u"#Absencja_plus_macierzyński#"_s), valueOf(47, u"#Absencja#"_s));
    EXPECT_EQ(valueOf(47, u"#Jest_macierzyński#"_s), u"Nie");
}
