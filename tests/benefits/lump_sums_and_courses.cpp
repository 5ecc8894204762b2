// Lump sums, internships, cooperation contracts, courses and schools.

#include "benefits/benefits_module.h"
#include "worktime/at_work.h"

using namespace Qt::StringLiterals;

class SumsAndCourses : public AtWork {
protected:
    void SetUp() override {
        AtWork::SetUp();
        MainVar::mainCurDate = day(2023, 1, 10);
    }
};

TEST_F(SumsAndCourses, ALumpSumTakesTheCarThatItIsFor) {
    enum { clothing, laundry, privateCar, firstFree };
    enum { zlotys, kilometres, pieces };
    const int car = add(*PDM->SamochodT,
                        {{u"Marka", u"Fiat"_s}, {u"Nr_rejestracyjny", u"WA 1"_s}, {u"Pojemnosc_skokowa", 1}});
    const ModuleTable sums = ZDM->RyczaltT;
    add(*sums, {{u"OD", day(2023, 1, 1)},
                {u"DO", day(2023, 1, 31)},
                {u"JEDNOSTKA", pieces},
                {u"X_ISamochod", car},
                {u"RODZAJ", privateCar}});
    EXPECT_EQ(sums[u"NR_REJ"].AsString(), u"WA 1"_s);
    EXPECT_EQ(sums[u"JEDNOSTKA"].AsInteger(), kilometres);
    EXPECT_EQ(sums[u"UMOWADO"].AsDateTime(), day(2023, 1, 31));
    change(*sums, {{u"DO", day(2023, 2, 28)}, {u"RODZAJ", firstFree}});
    EXPECT_EQ(sums[u"UMOWADO"].AsDateTime(), day(2023, 1, 31)) << "it was entered before";
    EXPECT_EQ(sums[u"NR_REJ"].AsString(), QString());
    EXPECT_EQ(sums[u"JEDNOSTKA"].AsInteger(), kilometres);
    change(*sums, {{u"RODZAJ", laundry}});
    EXPECT_EQ(sums[u"JEDNOSTKA"].AsInteger(), zlotys);
    for (const QStringView last : {u"DO", u"UMOWADO"})
        EXPECT_EQ(refusalOf([&] {
                      change(*sums, {{last, day(2022, 12, 31)}});
                  }),
                  u"Data początkowa nie może być większa od końcowej"_s);
}

TEST_F(SumsAndCourses, AnInternshipLastsThreeMonthsAtMost) {
    const ModuleTable internships = ZDM->PraktAbsT;
    const auto dates = [&] {
        const QString start = internships[u"Data_rozpoczecia_pracy"].AsString();
        return start + u' ' + internships[u"Data_zakonczenia_pracy"].AsString();
    };
    const auto set = [&](QStringView name, const Variant &value) {
        change(*internships, {{name, value}});
        return dates();
    };
    add(*internships, {{u"Data_rozpoczecia_pracy", day(2023, 1, 10)}});
    EXPECT_EQ(dates(), u"10-01-2023 09-04-2023"_s);
    EXPECT_EQ(set(u"Data_zakonczenia_pracy", day(2023, 4, 30)), u"31-01-2023 30-04-2023"_s);
    EXPECT_EQ(set(u"Data_rozpoczecia_pracy", day(2023, 2, 1)), u"01-02-2023 30-04-2023"_s);
    EXPECT_EQ(refusalOf([&] { set(u"Data_zakonczenia_pracy", day(2023, 1, 9)); }),
              u"Data zakończenia praktyki nie może być wcześniejsza od daty zawarcia umowy (10-01-2023)"_s);

    EXPECT_EQ(set(u"Data_zawarcia_umowy", day(2023, 3, 1)), u"01-03-2023 31-05-2023"_s);
    EXPECT_EQ(
        refusalOf([&] { set(u"Data_wypow_um", day(2023, 2, 20)); }),
        u"Data wypowiedzenia praktyki nie mieści się w okresie jej odbywania (01-03-2023 - 31-05-2023)"_s);
    EXPECT_EQ(set(u"Data_wypow_um", day(2023, 3, 5)), u"01-03-2023 05-03-2023"_s);
    EXPECT_EQ(internships[u"Okres_wypow_um"].DisplayText(), u"O dni"_s);
    EXPECT_EQ(set(u"Okres_wypow_um", 1), u"01-03-2023 12-03-2023"_s);
    set(u"Data_wypow_um", {});
    EXPECT_TRUE(internships[u"Okres_wypow_um"].IsNull());
}

TEST_F(SumsAndCourses, DaysOfAnInternshipThatAreTypedInStayInWhateverOrder) {
    const ModuleTable internships = ZDM->PraktAbsT;
    const std::pair<QStringView, Variant> concluded = {u"Data_zawarcia_umowy", day(2023, 1, 20)},
                                          start = {u"Data_rozpoczecia_pracy", day(2023, 2, 1)},
                                          end = {u"Data_zakonczenia_pracy", day(2023, 2, 28)};
    const auto entered = [&](const Values &values) {
        internships->Insert();
        for (const auto &[column, value] : values)
            internships->FieldByName(column).SetValue(value);
        internships->Post();
        return internships[u"Data_rozpoczecia_pracy"].AsString() + u' ' +
               internships[u"Data_zakonczenia_pracy"].AsString();
    };
    for (const Values &order : {Values{concluded, start, end}, Values{start, end, concluded},
                                Values{end, start, concluded}, Values{end, concluded, start}})
        EXPECT_EQ(entered(order), u"01-02-2023 28-02-2023"_s);
    for (const Values &order : {Values{concluded, start}, Values{start, concluded}})
        EXPECT_EQ(entered(order), u"01-02-2023 30-04-2023"_s) << "three months from its start";

    change(*internships, {{u"Data_zakonczenia_pracy", day(2023, 3, 15)}});
    change(*internships, {{u"Data_zawarcia_umowy", day(2023, 1, 25)}});
    EXPECT_EQ(internships[u"Data_zakonczenia_pracy"].AsDateTime(), day(2023, 3, 15));
}

TEST_F(SumsAndCourses, CooperationContractsAndSchoolsKnowWhoseTheyAre) {
    const ModuleTable contracts = ZDM->UmowaWspolpracyT;
    add(*contracts, {{u"NazwaFirmy", u"Partner"_s}});
    EXPECT_EQ(contracts[u"X_IPracownik"].AsInteger(), PDM->PracownikT[u"X_I"].AsInteger());
    EXPECT_EQ(contracts[u"Data_Zawarcia_Umowy"].AsDateTime(), day(2023, 1, 10));
    EXPECT_EQ(refusalOf([&] {
                  change(*contracts, {{u"Data_rozpoczecia_pracy", day(2023, 2, 2)},
                                      {u"Data_zakonczenia_pracy", day(2023, 2, 1)}});
              }),
              u"Data początkowa nie może być większa od końcowej"_s);
    add(*ZDM->tblSzkoly, {{u"Nazwa", u"Liceum"_s}});
    EXPECT_EQ(ZDM->tblSzkoly->RecordCount(), 1);
    ZDM->tblKursy->Reopen();
    EXPECT_EQ(ZDM->tblKursy->RecordCount(), 0);
}
