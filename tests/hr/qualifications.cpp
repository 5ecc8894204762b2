/*
 * These tests edit qualifications, the demands made of a position and the sets that group
 * qualifications, and check which values the tables refuse. Qualifications come first because
 * demands and set entries point at them by key and take their priority limits from them. Refusals
 * are compared by their text, and the rows are read back from the database to show that a refused
 * value was not stored.
 */
#include "hr/graded_position.h"

using namespace Qt::StringLiterals;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class Qualifications : public GradedPosition {
protected:
    // The edit goes to the current row of KwalifikacjeT, so the caller must be standing on the
    // right one. An accepted value gives an empty text.
    static QString refusalOfValue(QStringView field, int value) {
        return refusalOf([=] { change(*BDM->KwalifikacjeT, {{field, value}}); });
    }
};

TEST_F(Qualifications, RangesKeepTheirOrder) {
    addQualification(u"Rysunek", {{u"Zakres_od", 2}, {u"Zakres_do", 6}, {u"Ocena_odn", 4}});
    EXPECT_EQ(BDM->KwalifikacjeT[u"OPIS"].AsString(), u"Rysunek");
    EXPECT_EQ(refusalOfValue(u"Zakres_od", 7), u"Zakres OD większy od zakresu DO.");
    EXPECT_EQ(refusalOfValue(u"Zakres_do", 1), u"Zakres DO mniejszy od zakresu OD.");
    EXPECT_EQ(refusalOfValue(u"Ocena_odn", 7), u"Ocena odniesienia większa od zakresu oceny.");
    EXPECT_EQ(refusalOfValue(u"Ocena_odn", 1), u"Ocena odniesienia mniejsza od zakresu oceny.");
    // Equal bounds are accepted, so 3 to 3 stands, while lowering the end to 2 on the next line is
    // refused.
    change(*BDM->KwalifikacjeT, {{u"Zakr_prior_od", 3}, {u"Zakr_prior_do", 3}});
    EXPECT_EQ(refusalOfValue(u"Zakr_prior_do", 2), u"Zakres DO mniejszy od zakresu OD.");
    EXPECT_THAT(stored(u"SELECT Zakres_od, Zakres_do, Ocena_odn, Zakr_prior_do FROM KWALIFIKACJE"_s),
                ElementsAre(u"2|6|4|3"_s));
}

TEST_F(Qualifications, PrioritiesStayInTheirRange) {
    const int qualification = addQualification(u"Rysunek", {{u"Zakr_prior_od", 2}, {u"Zakr_prior_do", 4}});
    const int openEnded = addQualification(u"Spawanie", {{u"Zakr_prior_od", 7}});
    // The demands below must still find their qualifications and limits while the host's own table
    // is narrowed by this filter.
    BDM->KwalifikacjeT->SetFilter({}, u"X_I=0"_s); // a host looks at others
    const ModuleTable &demands = BDM->ST_KwalT;
    add(*demands, {{u"X_I_KWAL", openEnded}});
    EXPECT_EQ(demands[u"PRIORYTET"].DisplayText(), u"7");
    add(*demands, {{u"X_I_KWAL", qualification}});
    EXPECT_EQ(demands[u"PRIORYTET"].DisplayText() + demands[u"X_5E"].DisplayText() +
                  demands[u"X_OC"].DisplayText(),
              u"2üü");
    // The raw value lies one below the priority that is shown: 1 and 3 pass as 2 and 4, while 0
    // and 4 fall outside the range 2-4.
    for (const auto &[rank, allowed] : {std::pair(0, false), {1, true}, {3, true}, {4, false}})
        EXPECT_EQ(refusalOf([&] {
                      change(*demands, {{u"PRIORYTET", rank}});
                  }),
                  allowed ? u""_s : u"Priorytet nie mieści się w zakresie (2-4)"_s);

    add(*BDM->ZestawyKwalifikacjiT, {{u"Nazwa", u"Warsztat"}});
    add(*BDM->ZK_KwalifikacjeT, {{u"X_IKwalifikacji", qualification}, {u"Priorytet", 1}});
    EXPECT_THROW(change(*BDM->ZK_KwalifikacjeT, {{u"Priorytet", 4}}), Exception);
    add(*BDM->ZestawyKwalifikacjiT, {{u"Nazwa", u"Biuro"}});
    add(*BDM->ZK_KwalifikacjeT, {{u"X_IKwalifikacji", openEnded}});
    // Deleting the current set, Biuro, must also remove its entries that this filter hides. The
    // entry of Warsztat stays.
    BDM->ZK_KwalifikacjeT->SetFilter(u"X_I=0"_s, {});
    BDM->ZestawyKwalifikacjiT->Delete();
    EXPECT_THAT(stored(u"SELECT X_IKwalifikacji FROM KWAL_ZEST_KW"_s),
                ElementsAre(QString::number(qualification)));
}

} // namespace
