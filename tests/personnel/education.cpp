#include "personnel/period_texts.h"
#include "personnel/staff.h"

using namespace Qt::StringLiterals;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Nowak finished a technical school in 2010.
class Schooling : public Staff {
protected:
    void SetUp() override {
        Staff::SetUp();
        nowak = hire();
        change(*PDM->WyksztalcenieT, {{u"Wyksztalcenie", 3}, {u"Data_ukonczenia_szkoly", day(2010, 6, 30)}});
    }

    static QStringList schools(QStringView columns = u"Od, Do") {
        return stored(u"SELECT %1 FROM HISTORIA WHERE Rodzaj_zatrudnienia=4 ORDER BY Od"_s.arg(columns));
    }

    int nowak = 0;
};

} // namespace

TEST_F(Schooling, FollowsTheLevelAndTheGraduation) {
    RADOTable &education = *PDM->WyksztalcenieT;
    EXPECT_THAT(schools(u"Od, Do, Nazwa_zakladu, Zaliczyc_do_urlopu, Zaliczyc_do_stazu"),
                ElementsAre(u"01-07-2005|30-06-2010|31 - średnie zawodowe techniczne|1|0"_s));
    EXPECT_EQ(periodText(education[u"Okres_do_urlopu"]), u"5/0/0");

    change(education, {{u"Stopien_naukowy", 2}});
    EXPECT_EQ(education[u"Wyksztalcenie"].AsInteger(), 6);
    EXPECT_THAT(schools(), ElementsAre(u"01-07-2002|30-06-2010"_s));
    EXPECT_EQ(refusalOf([&] {
                  change(education, {{u"Ilosc_lat_szkoly", 31}});
              }),
              u"Za duża liczba w polu ILOŚĆ LAT SZKOŁY");

    change(education, {{u"Wyksztalcenie", 1}});
    EXPECT_THAT(schools(), IsEmpty());
    EXPECT_THAT(stored(u"SELECT Ilosc_lat_szkoly, Stopien_naukowy, Okres_do_urlopu FROM Wyksztal"_s),
                ElementsAre(u"0|0|0"_s));
}

TEST_F(Schooling, EnteredByHandIsLeftAlone) {
    add(*PDM->SzkolaT, {{u"Od", day(2009, 7, 1)}, {u"Do", day(2012, 6, 30)}});
    EXPECT_TRUE(PDM->WyksztalcenieT->Editing());
    PDM->SzkolaT->SetFilter(u"Od > '01-01-2009'"_s, {}); // a host sees one of the two
    change(*PDM->WyksztalcenieT, {{u"Wyksztalcenie", 1}});
    EXPECT_EQ(periodText(PDM->WyksztalcenieT[u"Okres_do_urlopu"]), u"7/0/0");
    EXPECT_EQ(refusalOf([] { PDM->SzkolaT->Delete(); }), u"Na pewno usunąć z okna OKRESY DO URLOPU?");
    EXPECT_THAT(schools(), ElementsAre(u"01-07-2005|30-06-2010"_s, u"01-07-2009|30-06-2012"_s));

    PDM->WyksztalcenieT->Delete();
    EXPECT_THAT(schools(), IsEmpty());
    add(*PDM->SzkolaT, {{u"Od", day(2001, 9, 1)}, {u"Do", day(2004, 6, 30)}});
    EXPECT_THAT(schools(), ElementsAre(u"01-09-2001|30-06-2004"_s));
}

TEST_F(Schooling, ComesBackWholeWhenTheEducationIsCancelled) {
    RADOTable &education = *PDM->WyksztalcenieT;
    change(*PDM->SzkolaT, {{u"Zaliczyc_do_jubileuszu", true}, {u"Do", day(2010, 5, 31)}});
    education.Post();
    constexpr QStringView columns =
        u"X_IPracownik, Od, Do, Nazwa_zakladu, Zaliczyc_do_jubileuszu, Okres_do_urlopu";
    const QStringList before = schools(columns);
    for (const int level : {6, 1}) {
        education.Edit();
        education[u"Wyksztalcenie"].SetAsInteger(level);
        ASSERT_NE(schools(columns), before);
        education.Cancel();
        EXPECT_EQ(schools(columns), before) << level;
    }
    education.Insert();
    education.Cancel();
    EXPECT_EQ(schools(columns), before);
    add(*PDM->SzkolaT, {{u"Od", day(2011, 7, 1)}, {u"Do", day(2012, 6, 30)}});
    education.Cancel();
    EXPECT_EQ(schools(columns), before) << "a new row that the education never counted";
}

TEST_F(Schooling, BeingChangedIsKeptWhenTheHostMovesToAnotherEmployee) {
    const int other = hire(u"Lis", u"Ewa");
    const auto moveTo = [](int employee) { ASSERT_TRUE(PDM->PracownikT->Locate(u"X_I"_s, employee)); };
    const auto years = [] {
        return stored(u"SELECT ISNULL(Okres_do_urlopu, 0) FROM Wyksztal ORDER BY X_IPracownik"_s);
    };
    moveTo(nowak);
    PDM->SzkolaT->Edit();
    PDM->SzkolaT[u"Od"].SetAsDateTime(day(2007, 7, 1));
    moveTo(other);
    EXPECT_THAT(schools(), ElementsAre(u"01-07-2007|30-06-2010"_s));
    EXPECT_THAT(years(), ElementsAre(u"3"_s, u"0"_s));

    moveTo(nowak);
    PDM->SzkolaT->Insert();
    PDM->SzkolaT[u"Od"].SetAsDateTime(day(2011, 1, 1));
    PDM->SzkolaT[u"Do"].SetAsDateTime(day(2011, 12, 31));
    moveTo(other);
    EXPECT_FALSE(PDM->WyksztalcenieT->Editing());
    EXPECT_THAT(years(), ElementsAre(u"4"_s, u"0"_s));
}
