#include "foundation/lib_codes.h"
#include "hr/graded_position.h"
#include "main/data.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class Assessments : public GradedPosition {
protected:
    void SetUp() override {
        GradedPosition::SetUp();
        MainVar::mainCurDate = day(2024, 3, 15);
        drawing = addQualification(u"Rysunek", {{u"Zakres_od", 1}, {u"Zakres_do", 9}, {u"Ocena_odn", 5}});
        welding = addQualification(u"Spawanie", {{u"Zakres_do", 10}, {u"Ocena_odn", 2}});
        demand(drawing, 2);
        demand(welding, 0);
        demand(addQualification(u"Obsługa wózka"), 4, {{u"X_OC", false}});
        hire();
        employAt(position, u"20240101"_s);
    }

    static void employAt(int position, const QString &from) {
        ExecQuery(u"INSERT INTO UMPRACA (X_IPracownik, X_IStanowiska, OkresOd, Status, X_Sym) VALUES "
                  u"(%1, %2, '%3', 0, 0)"_s.arg(PDM->PracownikT[u"X_I"].AsInteger())
                      .arg(position)
                      .arg(from),
                  false, 60);
    }
    static void grade(const ModuleTable &view, int qualification, const QString &grade) {
        view->Locate(u"X_IKwalifikacji"_s, qualification);
        change(*view, {{u"Ocena", grade}});
    }
    // Average, reference and percentage.
    static QString shown(QStringView average, QStringView reference, QStringView percentage) {
        const RADOTable &row = *BDM->OcenaT;
        return row.FieldByName(average).DisplayText() + u'|' + row.FieldByName(reference).AsString() + u'|' +
               row.FieldByName(percentage).DisplayText();
    }
    static QStringList gradedRows() {
        return stored(
            u"SELECT K.NAZWA, COUNT(*) FROM OCENAKWAL G JOIN KWALIFIKACJE K ON K.X_I=G.X_IKwalifikacji "
            u"WHERE G.X_IOceny>0 GROUP BY K.NAZWA ORDER BY K.NAZWA"_s);
    }

    int drawing = 0, welding = 0;
    QScopedValueRollback<TDateTime> today{MainVar::mainCurDate};
};

TEST_F(Assessments, WeighGradesOfTheSuperiorAndTheEmployee) {
    const ModuleTable &bySuperior = BDM->OcenaKwalStanPrzelT, &additional = BDM->OcenaKwalDodPrzelT;
    BDM->OcenaT->Reopen();
    BDM->OcenaT->Insert();
    EXPECT_EQ(bySuperior->RecordCount(), 2);
    EXPECT_EQ(BDM->OcenaKwalStanPracT->RecordCount(), 2);
    grade(bySuperior, drawing, u"6"_s);
    grade(bySuperior, welding, u"1"_s);
    EXPECT_EQ(bySuperior[u"Ocena"].DisplayText(), u"1");
    add(*additional, {{u"X_IKwalifikacji", welding}, {u"Priorytet", 1}, {u"Ocena", u"10"_s}});
    // 3 x 6 + 1 x 1, expected 3 x 5 + 1 x 2; with 2 x 10 and 2 x 2
    EXPECT_EQ(shown(u"OcenaPrzel", u"OcenaOdnPrzel", u"OcenaPrzelProc"), u"4,75|4,25|111,76");
    EXPECT_EQ(shown(u"OcenaPrzelDod", u"OcenaOdnPrzelDod", u"OcenaPrzelDodProc"), u"10|2|500");
    EXPECT_EQ(shown(u"SumOcenaPrzel", u"SumOcenaOdnPrzel", u"SumOcenaPrzelProc"), u"6,5|3,5|185,71");
    BDM->OcenaT->Post();
    EXPECT_EQ(shown(u"OcenaPrac", u"OcenaOdnPrac", u"OcenaPracProc"), u"0|4,25|0");
    EXPECT_EQ(shown(u"OcenaPracDod", u"OcenaOdnPracDod", u"OcenaPracDodProc"), u"0|0|");
    EXPECT_EQ(shown(u"SumOcenaPrzel", u"SumOcenaOdnPrzel", u"SumOcenaPrzelProc"), u"6,5|3,5|185,71");
    const QStringList scrambled =
        stored(u"SELECT SumOcenaPrzel FROM OCENA UNION ALL SELECT Ocena FROM OCENAKWAL "
               u"WHERE Ocena<>'' "_s);
    EXPECT_EQ(scrambled.size(), 4);
    for (const QString &text : scrambled)
        EXPECT_GT(text.size(), 4);

    // Grades that change outside an edit count with the next post.
    grade(bySuperior, drawing, u"2"_s);
    EXPECT_EQ(shown(u"OcenaPrzel", u"OcenaOdnPrzel", u"OcenaPrzelProc"), u"4,75|4,25|111,76");
    change(*BDM->OcenaT, {{u"Uwagi", u"x"}});
    EXPECT_EQ(shown(u"OcenaPrzel", u"OcenaOdnPrzel", u"OcenaPrzelProc"), u"1,75|4,25|41,18");
    BDM->OcenaT->Delete();
    EXPECT_THAT(stored(u"SELECT X_I FROM OCENAKWAL"_s), IsEmpty());
}

TEST_F(Assessments, GradesStayInTheirRange) {
    add(*BDM->OcenaT, {{u"Uwagi", u"x"}});
    const ModuleTable &grades = BDM->OcenaKwalStanPrzelT;
    grades->Locate(u"X_IKwalifikacji"_s, drawing);
    const QString range = u"\r\nZakres ocen dla kwalifikacji : Rysunek\r\nod 1 do 9"_s;
    grades->Edit();
    EXPECT_EQ(refusalOf([&] { grades[u"Ocena"].SetText(u"0"_s); }),
              u"Ocena spoza zakresu, poniżej zakresu od."_s + range);
    EXPECT_EQ(refusalOf([&] { grades[u"Ocena"].SetAsString(u"10"_s); }),
              u"Ocena spoza zakresu, powyżej zakresu do."_s + range);
    grades[u"Ocena"].SetText(u"9"_s);
    grades[u"Ocena"].SetText(u"dobra"_s);
    for (const QString &unknown : {u"11"_s, u"dobra"_s}) // would count as 0
        EXPECT_THROW(grades[u"Ocena"].SetAsString(unknown), AbortException);
    grades->Post();
    EXPECT_EQ(grades[u"Ocena"].DisplayText(), u"9");
    EXPECT_EQ(DecodeStringEx(grades[u"Ocena"].AsString()), u"10");
}

TEST_F(Assessments, AreCopiedWithTheirGrades) {
    add(*BDM->OcenaT, {{u"Uwagi", u"x"}});
    grade(BDM->OcenaKwalStanPrzelT, drawing, u"6"_s);
    BDM->OcenaT->Buffer->SaveRecord();
    BDM->OcenaT->_FromBufInsert = true;
    add(*BDM->OcenaT, {});
    EXPECT_THAT(gradedRows(), ElementsAre(u"Rysunek|4"_s, u"Spawanie|4"_s)); // two by each in both
    EXPECT_EQ(shown(u"OcenaPrzel", u"OcenaOdnPrzel", u"OcenaPrzelProc"), u"4,5|4,25|105,88");
}

TEST_F(Assessments, FollowThePositionOfTheirDay) {
    add(*BDM->StanowiskaT, {{u"Nazwa", u"Spawacz"}});
    demand(welding, 7);
    employAt(BDM->StanowiskaT[u"X_I"].AsInteger(), u"20240301"_s);
    add(*BDM->OcenaT, {{u"Data", day(2024, 2, 29)}});
    EXPECT_THAT(gradedRows(), ElementsAre(u"Rysunek|2"_s, u"Spawanie|2"_s));
    grade(BDM->OcenaKwalStanPrzelT, drawing, u"6"_s);

    // What a change of the day takes away comes back while it isn't posted.
    BDM->OcenaT->Edit();
    BDM->OcenaT[u"Data"].SetAsDateTime(day(2024, 3, 1));
    EXPECT_THAT(gradedRows(), ElementsAre(u"Spawanie|2"_s));
    EXPECT_EQ(BDM->OcenaKwalStanPrzelT->RecordCount(), 1);
    BDM->OcenaT->Cancel();
    EXPECT_THAT(gradedRows(), ElementsAre(u"Rysunek|2"_s, u"Spawanie|2"_s));
    ExecQuery(u"UPDATE OCENAKWAL SET X_IOceny=-X_IOceny"_s, false, 60); // as a killed program leaves them
    change(*BDM->OcenaT, {{u"Uwagi", u"x"}});
    BDM->OcenaKwalStanPrzelT->Locate(u"X_IKwalifikacji"_s, drawing);
    EXPECT_EQ(BDM->OcenaKwalStanPrzelT[u"Ocena"].DisplayText(), u"6");
    change(*BDM->OcenaT, {{u"Data", day(2024, 3, 1)}});
    EXPECT_THAT(stored(u"SELECT X_IKwalifikacji FROM OCENAKWAL"_s),
                ElementsAre(QString::number(welding), QString::number(welding)));
    BDM->OcenaT->Insert();
    BDM->OcenaT->Cancel();
    EXPECT_EQ(stored(u"SELECT X_I FROM OCENAKWAL"_s).size(), 2);

    DM->WriteProgramIniBool(u"Ewidencje"_s, u"checkOcenyRozwoju"_s, true);
    DM->WriteProgramIniDate(u"Ewidencje"_s, u"dataOcenyRozwoju"_s, day(2024, 3, 1));
    EXPECT_NE(refusalOf([] { change(*BDM->OcenaT, {{u"Uwagi", u"y"}}); }), QString());
    EXPECT_NE(refusalOf([] { BDM->OcenaT->Delete(); }), QString());
    EXPECT_EQ(gradedRows().size(), 1);
}

} // namespace
