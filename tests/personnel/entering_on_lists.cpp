// Employments go on lists of trainings and plans, each once. Pay lists have their own tests.

#include "foundation/dates/okres.h"
#include "hr/administration_module.h"
#include "personnel/staff.h"

using namespace Qt::StringLiterals;

class EnteringOnLists_ : public Staff {
protected:
    void SetUp() override {
        Staff::SetUp();
        for (const QStringView name : {u"Nowak", u"Kowal", u"Lis"}) {
            hire(name);
            employ(day(2020, 1, 1));
        }
        ASSERT_NE(RApi::OpenTable(u"AKTUALNE ZATRUDNIENIA (WSZYSTKIE)"_s, false), 0);
        PDM->ZatrAllT->First();
    }

    static int open(const QString &table) { return RApi::OpenTable(table, false); }
};

TEST_F(EnteringOnLists_, TheCurrentOneGoesOnAPlanOnceAndTheNextIsCurrent) {
    open(u"PLANY PRACY"_s);
    add(*BDM->GrafikPPlanyT, {{u"Nazwa", u"Lato"_s}});
    const int first = PDM->ZatrAllT[u"X_I"].AsInteger();
    PDM->NewZatrInsert(EnteringOnLists::workPlan, EnteringOnLists::currentRow, false);
    EXPECT_NE(PDM->ZatrAllT[u"X_I"].AsInteger(), first);
    EXPECT_EQ(stored(u"SELECT X_I_Zatr FROM GRAFIKPPRAC"_s), QStringList(QString::number(first)));
    PDM->NewZatrInsert(EnteringOnLists::workPlan, EnteringOnLists::allRows, false);
    EXPECT_EQ(stored(u"SELECT X_I_Zatr FROM GRAFIKPPRAC"_s).size(), 3);
    PDM->NewZatrInsert(EnteringOnLists::workPlan, EnteringOnLists::allRows, false);
    EXPECT_EQ(stored(u"SELECT X_I_Zatr FROM GRAFIKPPRAC"_s).size(), 3);
}

TEST_F(EnteringOnLists_, ATrainingIsValidForTheTimeOfItsKind) {
    struct Case {
        Variant period;
        QString validUntil;
    };
    constexpr int year = 1, twoMonths = 2 << 16;
    for (const Case &each : {Case{year, u"2025-06-30"_s}, Case{twoMonths, u"2024-08-29"_s}, Case{0, {}}}) {
        open(u"RODZAJE SZKOLEŃ"_s);
        const int kind = add(*BDM->RodzajeSzkolenT, {{u"Nazwa", u"BHP"_s}, {u"Okres", each.period}});
        open(u"SZKOLENIA"_s);
        add(*BDM->SzkoleniaT, {{u"Nazwa", u"BHP"_s},
                               {u"X_IRodzSzkol", kind},
                               {u"Od", day(2024, 6, 29)},
                               {u"Do", day(2024, 6, 30)}});
        PDM->ZatrAllT->First();
        PDM->NewZatrInsert(EnteringOnLists::training, EnteringOnLists::currentRow, false);
        EXPECT_EQ(
            stored(u"SELECT CONVERT(varchar(10), WazneDo, 120) FROM KARTSZK WHERE X_ISzkolenia=%1"_s.arg(
                BDM->SzkoleniaT[u"X_I"].AsInteger())),
            QStringList(each.validUntil));
    }
}

TEST_F(EnteringOnLists_, OnlySelectedOnesGoWhenAskedSo) {
    open(u"PLANY URLOPU"_s);
    add(*BDM->GrafikUrlPlanyT, {{u"Nazwa", u"2024"_s}});
    PDM->NewZatrInsert(EnteringOnLists::leavePlan, EnteringOnLists::selectedRows, false);
    EXPECT_EQ(stored(u"SELECT X_I_Zatr FROM GRAFIKURLPRAC"_s), QStringList());
    PDM->ZatrAllT->Last();
    PDM->ZatrAllT->SelectRecord();
    const int last = PDM->ZatrAllT[u"X_I"].AsInteger();
    PDM->NewZatrInsert(EnteringOnLists::leavePlan, EnteringOnLists::selectedRows, false);
    EXPECT_EQ(stored(u"SELECT X_I_Zatr FROM GRAFIKURLPRAC"_s), QStringList(QString::number(last)));
}
