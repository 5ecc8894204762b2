/*
 * Checks the rules for trainings and their enrolment cards: limits of places, who is noted as
 * having decided, the defaults of a new training, and the protection of the basic course. The
 * fixture prepares one kind, BHP, and one training with three places. Cards are added for the
 * employee hired last, so hire comes before enrol, and change works on whatever row is current in
 * its table.
 */
#include "hr/administration_module.h"
#include "personnel/staff.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;
using testing::ElementsAre;

namespace {

class TrainingCards : public Staff {
protected:
    void SetUp() override {
        Staff::SetUp();
        const int kind =
            add(*BDM->RodzajeSzkolenT, {{u"Nazwa", u"BHP"}, {u"Okres", TOkres{2, 6, 0}.toColumn()}});
        training = add(*BDM->SzkoleniaT, {{u"X_IRodzSzkol", kind}, {u"Limit", 3}});
    }

    // No employee is passed, because the card takes the current one. A second call without a hire
    // in between is therefore a second enrolment of the same person.
    static int enrol(int training, int status = 1) {
        return add(*BDM->KartSzkolenT, {{u"X_ISzkolenia", training}, {u"Status", status}});
    }
    static QString refusalOfEnrolment(int training) {
        return refusalOf([=] { enrol(training); });
    }

    int training = 0;
};

TEST_F(TrainingCards, PlacesAreLimited) {
    // The statuses run 0, 1, 0, so undecided cards take places as well as accepted ones, and three
    // of them fill the limit.
    for (int i = 0; i < 3; ++i) {
        hire();
        enrol(training, i % 2);
    }
    hire();
    EXPECT_EQ(refusalOfEnrolment(training), u"Przekroczony limit miejsc (3)");
    EXPECT_EQ(refusalOfEnrolment(0), u"Nieokreślone szkolenie");
    // Status is left at its default, which needs a place, so the first Post is refused.
    BDM->KartSzkolenT->Insert();
    BDM->KartSzkolenT[u"X_ISzkolenia"].SetAsInteger(training);
    EXPECT_THROW(BDM->KartSzkolenT->Post(), Exception);
    BDM->KartSzkolenT[u"Status"].SetAsInteger(2); // the refused row can still be put right
    BDM->KartSzkolenT->Post();
    change(*BDM->KartSzkolenT, {{u"Uwagi", u"lista rezerwowa"}}); // who was rejected takes no place
    hire();
    EXPECT_EQ(refusalOfEnrolment(training), u"Przekroczony limit miejsc (3)");

    // A missing limit means no limit, whereas 0 means that there is no place at all.
    const int open = add(*BDM->SzkoleniaT, {}), full = add(*BDM->SzkoleniaT, {{u"Limit", 0}});
    enrol(open);
    change(*BDM->KartSzkolenT, {{u"Obecnosc", 1}}); // the row itself is no second enrolment
    EXPECT_EQ(refusalOfEnrolment(open), u"Pracownik już jest zapisany na to szkolenie");
    EXPECT_EQ(refusalOfEnrolment(full), u"Przekroczony limit miejsc (0)");
    // The training added last is the current one, so the open one has to be found before its limit
    // drops below the card it already has.
    BDM->SzkoleniaT->Locate(u"X_I"_s, open);
    change(*BDM->SzkoleniaT, {{u"Limit", 0}});
    change(*BDM->KartSzkolenT, {{u"Uwagi", u"był"}}); // whoever has a place keeps it
}

TEST_F(TrainingCards, SayWhoDecided) {
    hire();
    const ModuleTable &card = BDM->KartSzkolenT;
    // Under this group a card with status 1 is stored without a date of decision.
    const QScopedValueRollback group(MainVar::mainUserRightsName, u"Użytkownicy WWW"_s);
    enrol(training);
    EXPECT_TRUE(card[u"Data_zatw"].IsNull());
    MainVar::mainUserRightsName.clear();
    change(*card, {{u"Status", 2}});
    EXPECT_EQ(card[u"Zatwierdzil_wniosek"].AsString(), u"ADMIN");
    // Another name is written past the module to see whether a later decision overwrites it. Going
    // from 2 to 1 keeps EWA, and only status 0 clears the name and the date.
    ExecQuery(u"UPDATE KARTSZK SET Zatwierdzil_wniosek='EWA'"_s, false, 60);
    card->SetRef(false);
    card->Requery();
    change(*card, {{u"Status", 1}});
    EXPECT_EQ(card[u"Zatwierdzil_wniosek"].AsString(), u"EWA");
    change(*card, {{u"Status", 0}});
    EXPECT_EQ(card[u"Zatwierdzil_wniosek"].AsString() + card[u"Data_zatw"].AsString(), QString());
}

TEST_F(TrainingCards, ATrainingIsPlannedForTheMorning) {
    const ModuleTable &trainings = BDM->SzkoleniaT;
    EXPECT_EQ(trainings[u"Planowane"].DisplayText(), u"planowane");
    // Dates count in days, so 8 / 24. is eight o'clock and 0.5 is noon.
    EXPECT_DOUBLE_EQ(trainings[u"Od"].AsDateTime(), MainVar::mainCurDate + 8 / 24.);
    EXPECT_DOUBLE_EQ(trainings[u"Do"].AsDateTime(), MainVar::mainCurDate + 0.5);
    // No kind passes this filter, yet the training must still show the period of its kind.
    BDM->RodzajeSzkolenT->SetFilter({}, u"X_I=0"_s); // a host looks at others
    trainings->Requery();
    EXPECT_EQ(trainings[u"Okres"].AsString(), OkresToString({2, 6, 0}, false));
    BDM->RodzajeSzkolenT->RestoreFilter();
    QStringList kinds = {u"old"_s};
    // The old entry is dropped, and an empty one stands before the kinds.
    BDM->FillRodzajSzkolenia(kinds, true);
    EXPECT_THAT(kinds, ElementsAre(u""_s, u"BHP"_s));
}

TEST_F(TrainingCards, TheBasicSafetyCourseIsNobodysChoice) {
    const ModuleTable &kinds = BDM->KursyBHPRodzajT;
    kinds->Reopen();
    kinds->Locate(u"X_I"_s, 1);
    EXPECT_EQ(refusalOf([&] { kinds->Delete(); }), u"Nie wolno kasować kursu podstawowego");
    const int other = add(*kinds, {{u"Nazwa", u"Wózki"}});
    add(*BDM->StanowiskaT, {{u"Nazwa", u"Magazynier"}});
    add(*BDM->ST_RodzKursT, {{u"X_IRODZKURS", other}});
    EXPECT_EQ(refusalOf([] {
                  change(*BDM->ST_RodzKursT, {{u"X_IRODZKURS", 1}});
              }),
              u"Nie można wprowadzić kursu \"Podstawowy\"");
    // The refused change must not have reached the database either.
    EXPECT_THAT(stored(u"SELECT X_IRODZKURS FROM ST_RODZKURS"_s), ElementsAre(QString::number(other)));
}

} // namespace
