/*
 * These tests take a job candidate through the stages of recruitment. Adding the candidate creates
 * stage 0 with a grade row for each demand of the position, and a further stage can begin after
 * the current one is passed. The number of the latest stage is kept on the candidate and must
 * follow the stages as they are added and deleted. The last test enters grades and checks how they
 * become the scores of the stage.
 */
#include "hr/graded_position.h"

using namespace Qt::StringLiterals;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class Recruitment : public GradedPosition {
protected:
    // The demands must exist before the candidate, as his first stage gets its grade rows from
    // them. The second demand has X_2E off, which leaves stage 1 with one grade where the others
    // have two.
    void SetUp() override {
        GradedPosition::SetUp();
        drawing = addQualification(u"Rysunek", {{u"Zakres_od", 2}});
        demand(drawing, 0);
        demand(addQualification(u"Spawanie"), 2, {{u"X_2E", false}});
        add(*PDM->RekrutT, {{u"Nazwisko", u"Lis"}, {u"Imie", u"Jan"}, {u"X_IStanowisko", position}});
    }

    static QString stageOfCandidate() { return stored(u"SELECT Etap FROM REKRUT"_s).join(u' '); }
    static QStringList gradesOfStages() {
        // The outer join keeps stages without grades in the result, where they count as 0.
        return stored(
            u"SELECT E.Etap, COUNT(K.X_I) FROM REKRETAP E LEFT JOIN REKRKWAL K ON K.X_I_REKRUT=E.X_I "
            u"GROUP BY E.Etap ORDER BY E.Etap"_s);
    }

    int drawing = 0;
};

TEST_F(Recruitment, StagesFollowEachOther) {
    RADOTable &stages = *BDM->RekrEtapyT;
    EXPECT_THAT(gradesOfStages(), ElementsAre(u"0|2"_s));
    EXPECT_EQ(refusalOf([&] { stages.Insert(); }),
              u"Nie można rozpocząć kolejnego etapu, gdyż poprzedni nie zakończył się pomyślnie");
    // Each pass marks the current stage as passed and adds the next one. The four passes make
    // stages 1 to 4.
    for (int stage = 2; stage <= 5; ++stage) {
        change(stages, {{u"Status", 1}});
        add(stages, {{u"Uwagi", u"x"}});
    }
    EXPECT_THAT(gradesOfStages(), ElementsAre(u"0|2"_s, u"1|1"_s, u"2|2"_s, u"3|2"_s, u"4|2"_s));
    EXPECT_EQ(stageOfCandidate(), u"4");
    change(stages, {{u"Status", 1}});
    // Stage 4 is the last one, so even a passed stage allows no further one.
    EXPECT_EQ(refusalOf([&] { stages.Insert(); }), u"Operation aborted");

    stages.Locate(u"Etap"_s, 3);
    EXPECT_EQ(refusalOf([&] { stages.Delete(); }),
              u"Nie można skasować tego etapu, ponieważ nie jest ostatni");
    // Deleting from the top moves the candidate back one stage at a time. Without any stage his
    // number is empty and not 0.
    for (int stage = 4; stage >= 0; --stage) {
        EXPECT_EQ(stageOfCandidate(), QString::number(stage));
        stages.Locate(u"Etap"_s, stage);
        stages.Delete();
    }
    EXPECT_EQ(stageOfCandidate(), u"");
    EXPECT_THAT(stored(u"SELECT X_I FROM REKRKWAL"_s), IsEmpty());
}

TEST_F(Recruitment, ACancelledEditOfTheCandidateKeepsHisStage) {
    change(*BDM->RekrEtapyT, {{u"Status", 1}});
    // The stage is added while the candidate's own row is being edited. Cancelling that edit must
    // not bring back stage 0.
    PDM->RekrutT->Edit();
    add(*BDM->RekrEtapyT, {{u"Uwagi", u"x"}});
    PDM->RekrutT->Cancel();
    EXPECT_EQ(stageOfCandidate(), u"1");
}

TEST_F(Recruitment, ADeletedCandidateLeavesNoGrades) {
    change(*BDM->RekrEtapyT, {{u"Status", 1}});
    add(*BDM->RekrEtapyT, {{u"Uwagi", u"x"}});
    PDM->RekrutT->Delete();
    EXPECT_THAT(gradesOfStages(), IsEmpty());
    EXPECT_THAT(stored(u"SELECT X_I FROM REKRKWAL"_s), IsEmpty());
}

TEST_F(Recruitment, StagesAreScored) {
    const ModuleTable &demanded = BDM->RekrKwalT, &additional = BDM->RekrKwalDodT;
    // The demanded grades come with the stage, so rows can be neither added nor removed by hand.
    EXPECT_THROW(demanded->Insert(), AbortException);
    EXPECT_THROW(demanded->Delete(), AbortException);
    // The stage stays in edit mode while grades are entered, so its score can be read from the row
    // before it is posted.
    BDM->RekrEtapyT->Edit();
    for (const int grade : {-1, 11}) {
        EXPECT_THAT(refusalOf([&] {
                        change(*demanded, {{u"OCENA", grade}});
                    }).toStdString(),
                    testing::EndsWith("od 0 do 10"));
        demanded->Cancel();
    }
    change(*demanded, {{u"OCENA", 6}});
    demanded->Next();
    change(*demanded, {{u"OCENA", 2}});
    // The plain mean of 6 and 2 would be 4. Weights of 1 and 3 give (6 * 1 + 2 * 3) / 4 = 3.
    EXPECT_EQ(BDM->RekrEtapyT[u"Ocena"].AsFloat(), 3);
    for (const int grade : {3, 4, 4})
        add(*additional, {{u"X_I_KWAL", drawing}, {u"OCENA", grade}});
    // The grade 1 lies below the lower limit 2. The upper limit was not set and shows as 0, which
    // doesn't stop the grades 3 and 4 above.
    EXPECT_EQ(
        refusalOf([&] {
            change(*additional, {{u"OCENA", 1}});
        }),
        u"Ocena spoza zakresu, poniżej zakresu od.\r\nZakres ocen dla kwalifikacji : Rysunek\r\nod 2 do 0");
    BDM->RekrEtapyT->Post();
    // The additional grades count equally, (3 + 4 + 4) / 3 = 3,6667, and the refused 1 has no part
    // in it.
    EXPECT_THAT(stored(u"SELECT Ocena, OcenaDod FROM REKRETAP"_s), ElementsAre(u"3|3,6667"_s));
    additional->Delete(); // counts with the next post
    EXPECT_THAT(stored(u"SELECT Ocena, OcenaDod FROM REKRETAP"_s), ElementsAre(u"3|3,6667"_s));
}

} // namespace
