#include "foundation/rx_memory_data.h"
#include "hr/administration_module.h"
#include "main/data.h"
#include "personnel/organisation/work_fractions.h"
#include "personnel/staff.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

TEST(WorkFractions, AreAddedAndReduced) {
    const struct {
        std::vector<WorkFraction> parts;
        QStringView sum;
    } cases[] = {
        {{}, u"0/0"},         {{{1, 0}}, u"0/0"},         {{{1, 4}, {1, 2}}, u"3/4"},
        {{{8, 8}}, u"1/1"},   {{{1, 3}, {1, 3}}, u"2/3"}, {{{1, 2}, {1, 2}}, u"1/1"},
        {{{0.5, 1}}, u"1/2"}, {{{7.5, 8}}, u"15/16"},     {{{0.25, 1}}, u"1/5"},
    };
    for (const auto &[parts, sum] : cases)
        EXPECT_EQ(sumOfWorkFractions(parts), sum.toString());
}

// Three departments in the order of their names, and a branch.
class Organisation : public Staff {
protected:
    void SetUp() override {
        Staff::SetUp();
        ExecQuery(
            u"DELETE FROM DZIAL INSERT INTO DZIAL (Nazwa, X_J, Strukt, Aktywny) "
            u"VALUES ('Biuro', 3, 0, 1), ('Hala', 5, NULL, 0), ('R&D <1>', 7, 0, 1), ('Wschód', 1, 1, 1)"_s,
            false, 60);
        for (RADOTable *table : {PDM->DzialT, PDM->LkDzialT, BDM->OddzialT, BDM->LkOddzialT})
            table->Requery();
    }

    static int unit(QStringView name) {
        return stored(u"SELECT X_I FROM DZIAL WHERE Nazwa='%1'"_s.arg(name)).first().toInt();
    }
    static int hireInto(QStringView department, QStringView surname) {
        const int employee = hire(surname);
        change(*PDM->ZatrT, {{u"X_IDzial", unit(department)}});
        return employee;
    }
    static void recordEarlierDepartment(QStringView department, const Variant &from, TDateTime to) {
        ExecQuery(u"INSERT INTO FIELDHIST (X_TableName, X_FieldName, X_IRec, X_Trans, Od, [Do], [Value]) "
                  u"VALUES ('HISTORIA', 'X_IDzial', :Z, :Trans, :From, :To, :Unit)"_s,
                  {{u"Z"_s, PDM->ZatrT[u"X_I"].Value()},
                   {u"Trans"_s, int(to)},
                   {u"From"_s, from},
                   {u"To"_s, Variant::dateTime(to)},
                   {u"Unit"_s, QString::number(unit(department))}},
                  false, 60);
    }
    static QStringList surnamesIn(const QString &from, const QString &where) {
        return stored(u"SELECT A.Nazwisko FROM %1 WHERE %2 ORDER BY 1"_s.arg(from, where));
    }
    static QStringList employedIn(const QString &from, const QString &to, TDateTime on = 0,
                                  const QString &group = {}) {
        return surnamesIn(PDM->FromZatr(), PDM->WhereZatr({}, {}, from, to, {}, {}, {}, {}, true, group, true,
                                                          on, on, true, {}, {}));
    }
    static bool employmentIsIn(const QString &department, TDateTime on = 0) {
        return PDM->CheckZatrInDzial({}, {}, department, department, {}, {}, {}, on, {}, {});
    }

    QScopedValueRollback<bool> structure{MainVar::mainExDzial}, history{MainVar::mainHistory},
        reportsByHistory{MainVar::mainRapHist};
};

TEST_F(Organisation, PostsAreSummedIntoTheirDepartment) {
    RADOTable &posts = *PDM->ST_DzialT;
    const int position = add(*BDM->StanowiskaT, {{u"Nazwa", u"Tokarz"}});
    PDM->DzialT->Locate(u"Nazwa"_s, u"Hala");
    const int vacant = add(posts, {{u"X_IStanowiska", position}, {u"F_osobowy", 1000.10}});
    const int taken =
        add(posts, {{u"Etat", 0.5}, {u"X_IUmowy", 7}, {u"F_osobowy", 500.20}, {u"F_stazowy", 50}});
    const int ofTeam = add(posts, {{u"Etat", 0.5}, {u"X_IZespolu", 9}});
    const QString totals = u"SELECT Nazwa, Ilosc_etatow, Ilosc_vacatow, fund_osobowy, fund_staz FROM DZIAL "
                           u"WHERE Ilosc_etatow>0"_s;
    EXPECT_THAT(stored(totals), ElementsAre(u"Hala|2|1,5|1500,3|50"_s));
    for (const int post : {taken, ofTeam}) {
        posts.Locate(u"X_I"_s, post);
        EXPECT_THROW(posts.Edit(), AbortException);
        EXPECT_THROW(posts.Delete(), AbortException);
    }

    hireInto(u"Hala", u"Kot");
    PDM->GetVacats(0, 0);
    EXPECT_EQ(BDM->VacatT->RecordCount(), 2);
    EXPECT_EQ(BDM->VacatT->Lookup(u"Stanowisko"_s, u"Tokarz", u"Etat"_s).toDouble(), 1);
    MainVar::mainExDzial = true;
    change(*PDM->ZatrT, {{u"X_IZespol", 9}});
    PDM->GetVacats(0, 0);
    EXPECT_EQ(BDM->VacatT->RecordCount(), 1);

    PDM->DzialT->Locate(u"Nazwa"_s, u"Hala");
    PDM->DzialT->Edit();
    PDM->DzialT[u"Nazwa"].SetAsString(u"Halka"_s);
    posts.Locate(u"X_I"_s, vacant);
    EXPECT_EQ(posts[u"Vacat"].DisplayText(), u"X"_s);
    posts.Delete();
    EXPECT_EQ(PDM->DzialT[u"Ilosc_etatow"].AsFloat(), 1);
    EXPECT_THAT(stored(totals), ElementsAre(u"Hala|2|1,5|1500,3|50"_s));
    PDM->DzialT->Cancel();
}

TEST_F(Organisation, ADepartmentComesAndGoesWithItsPlaceInTheTree) {
    PDM->DzialT->Insert();
    EXPECT_THROW(PDM->ST_DzialT->Insert(), AbortException);
    EXPECT_THROW(PDM->SK_DzialT->Insert(), AbortException);
    PDM->DzialT->Cancel();

    const int department = add(*PDM->DzialT, {{u"Nazwa", u"Magazyn"}});
    EXPECT_TRUE(PDM->LkDzialT->Lookup(u"Nazwa"_s, u"Magazyn", u"RemoteRCP"_s).toBool());
    for (const int linked : {department, unit(u"Biuro"), department})
        add(*BDM->TreeT, {{u"X_IDDZ", linked}});
    PDM->DzialT->Delete();
    EXPECT_THAT(stored(u"SELECT X_IDDZ FROM DRZEWO"_s), ElementsAre(QString::number(unit(u"Biuro"))));
    EXPECT_EQ(PDM->LkDzialT->RecordCount(), 3);
}

TEST_F(Organisation, StatementsSelectByRangesOfUnits) {
    hireInto(u"Biuro", u"Kot");
    employ(day(2020, 1, 1), day(2020, 12, 31));
    hireInto(u"Hala", u"Lis");
    employ(day(2020, 1, 1));
    recordEarlierDepartment(u"Biuro", {}, day(2020, 6, 30));
    const int removed = hireInto(u"Hala", u"Sowa");
    ExecQuery(u"UPDATE PRACOWNK SET Skasowany=1 WHERE X_I=%1"_s.arg(removed), false, 60);

    PDM->DzialT->ResetFilter({}, u"[X_J]=7"_s);
    EXPECT_EQ(
        PDM->WhereZatrExt(u"Wschód"_s, {}, {}, u"Hala"_s, {}, {}, {}, {}, true, false, {}, false, 0, 0, {},
                          {}),
        u"(A.[X_I]>0) AND (A.[Skasowany]=0)  AND (D.[X_J]>=0) AND (D.[X_J]<=5) AND (B.[AktZatrudnienie]=1) "
        u"AND (B.[AzNazwa]<>'') "_s);
    EXPECT_THAT(employedIn({}, {}), ElementsAre(u"Kot"_s, u"Lis"_s));
    EXPECT_THAT(employedIn(u"Hala"_s, {}), ElementsAre(u"Lis"_s));
    EXPECT_THAT(employedIn({}, {}, day(2021, 1, 1)), ElementsAre(u"Lis"_s));
    EXPECT_THAT(employedIn({}, {}, day(2019, 12, 31)), IsEmpty());
    EXPECT_THAT(employedIn(u"Biuro"_s, u"Nieznany"_s), IsEmpty());
    EXPECT_THAT(employedIn({}, {}, 0, u"Nieznana"_s), IsEmpty());
    MainVar::mainHistory = MainVar::mainRapHist = true;
    EXPECT_THAT(employedIn(u"Biuro"_s, u"Biuro"_s, day(2020, 6, 30)), ElementsAre(u"Kot"_s, u"Lis"_s));
    EXPECT_THAT(employedIn(u"Biuro"_s, u"Biuro"_s, day(2020, 7, 1)), ElementsAre(u"Kot"_s));

    const auto employeesIn = [](const QString &department, bool withAnyEmployment) {
        return surnamesIn(PDM->FromPrac(), PDM->WherePrac({}, {}, department, department, {}, {}, {}, {},
                                                          true, withAnyEmployment, {}, false, 0, 0, {}, {}));
    };
    EXPECT_THAT(employeesIn(u"Hala"_s, false), ElementsAre(u"Lis"_s));
    EXPECT_THAT(employeesIn(u"Hala"_s, true), ElementsAre(u"Kot"_s, u"Lis"_s));
}

TEST_F(Organisation, TheCurrentEmploymentIsTestedAgainstRanges) {
    const auto anyEmploymentIsIn = [](const QString &department, TDateTime on = 0) {
        return PDM->CheckAllZatrInDzial({}, {}, department, department, {}, {}, {}, on);
    };
    hireInto(u"Biuro", u"Kot");
    EXPECT_TRUE(anyEmploymentIsIn(u"Hala"_s)); // the firm's only employment
    hireInto(u"Hala", u"Lis");
    recordEarlierDepartment(u"Hala", Variant::dateTime(day(2020, 7, 1)), day(2020, 9, 30));
    recordEarlierDepartment(u"Biuro", Variant::dateTime(day(2020, 10, 1)), day(2020, 12, 31));
    recordEarlierDepartment(u"Biuro", {}, day(2020, 6, 30));

    EXPECT_FALSE(employmentIsIn(u"Biuro"_s, day(2020, 1, 1)));
    EXPECT_FALSE(PDM->CheckPracownik(false));
    EXPECT_TRUE(employmentIsIn(u"Hala"_s));
    EXPECT_TRUE(PDM->CheckPracownik(false));
    EXPECT_FALSE(PDM->CheckPracownik(true));
    EXPECT_TRUE(PDM->CheckPracInDzial(u"Wschód"_s, {}, u"Hala"_s, {}, {}, {}, {}, {}, {}));
    EXPECT_TRUE(anyEmploymentIsIn(u"Hala"_s));
    EXPECT_FALSE(anyEmploymentIsIn(u"Biuro"_s));
    MainVar::mainExDzial = MainVar::mainHistory = MainVar::mainRapHist = true;
    EXPECT_FALSE(PDM->CheckPracInDzial(u"Wschód"_s, {}, u"Hala"_s, {}, {}, {}, {}, {}, {}));
    EXPECT_TRUE(employmentIsIn(u"Biuro"_s, day(2020, 1, 1)));
    EXPECT_TRUE(anyEmploymentIsIn(u"Biuro"_s, day(2020, 1, 1)));

    const auto spansIn = [](const QString &department, TDateTime from, TDateTime to) {
        TArrDzialOkres spans;
        std::vector<TDateTime> ends;
        const bool found =
            PDM->CheckZatrInDzialEx({}, {}, department, department, {}, {}, from, to, spans, {}, {});
        for (size_t i = 0; found && spans[i]._Do > 0; ++i)
            ends.insert(ends.end(), {spans[i]._Od, spans[i]._Do});
        return ends;
    };
    EXPECT_THAT(spansIn(u"Hala"_s, day(2020, 1, 1), day(2021, 1, 1)),
                ElementsAre(day(2021, 1, 1), 99999, day(2020, 7, 1), day(2020, 9, 30)));
    EXPECT_THAT(spansIn(u"Biuro"_s, day(2020, 6, 1), day(2020, 9, 30)), ElementsAre(0, day(2020, 6, 30)));
    EXPECT_THAT(spansIn(u"Biuro"_s, day(2021, 1, 1), 0), IsEmpty());
}

TEST_F(Organisation, UnitsAreOfferedAndPrintedByName) {
    QStringList from = {u"old"_s}, to;
    PDM->FillDzialOdDo(from, to, true);
    EXPECT_THAT(from, ElementsAre(u""_s, u"Biuro"_s, u"Hala"_s, u"R&D <1>"_s));
    DM->WriteUserIniBool(u"DzialF"_s, u"Aktywne"_s, true);
    PDM->FillDzialOdDo(from, to, false);
    EXPECT_THAT(to, ElementsAre(u"Biuro"_s, u"R&D <1>"_s));

    const QString cell = u"<tr><td bgcolor=c align=center width=100%><FONT SIZE=4>"_s;
    const QString table = u"<table bgcolor=t cellspacing=0 cellpadding=1 width=\"100%\">"_s;
    const QString range = u"Od działu: <B>Biuro</B> do działu: <B>R&amp;D &lt;1&gt;</B>"_s;
    const auto printed = [&] { return PDM->DzialyToHTML({}, u"x"_s, to[0], to[1], {}, {}, u"t"_s, u"c"_s); };
    EXPECT_EQ(printed(), table + cell + range + u"</td></TR></table>"_s);
    MainVar::mainExDzial = true;
    EXPECT_EQ(printed(), table + cell + u"<B>Wszystkie oddziały</B></td></tr>"_s + cell + range +
                             u"</td></tr>"_s + cell + u"<B>Wszystkie zespoły</B></td></TR></table>"_s);

    hireInto(u"R&D <1>", u"Kot"); // and into the first branch
    const QString row =
        u" <TR><TD bgcolor=c VALIGN=\"CENTER\" ALIGN=\"JUSTIFY\"><P ALIGN=\"LEFT\">%1</P></TD></TR>"_s;
    EXPECT_EQ(PDM->DzialyNazwaToHTML(u"c"_s),
              u"<table cellspacing=0 cellpadding=0 WIDTH=\"100%\" bgcolor=c >"_s + row.arg(u"Wschód") +
                  row.arg(u"R&amp;D &lt;1&gt;") + row.arg(u"&nbsp") + u" </table>"_s);
}

} // namespace
