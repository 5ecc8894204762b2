/*
 * Checks which remote-work periods are accepted and how they create monthly work cards. The
 * fixture adds or changes a row through the shared data-module tables and turns a refusal into
 * text, where an empty string means that the row was accepted. The card months are then read back
 * by SQL, so a refused change can be seen to leave no card behind. Later steps use the current row
 * and the cards left by earlier ones, so their order matters.
 */
#include "worktime/at_work.h"

using namespace Qt::StringLiterals;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

class RemoteWorkPeriods : public AtWork {
protected:
    static QString refusalToAdd(TDateTime from, TDateTime to, int entry = 0, int status = 0) {
        return refusalOf([&] {
            add(*PDM->PracaZdalnaT,
                {{u"PracaZdalnaOD", from}, {u"PracaZdalnaDO", to}, {u"DoKP", entry}, {u"Status", status}});
        });
    }
    static QStringList cardMonths() {
        return stored(u"SELECT MIESIAC FROM NKART_PR WHERE X_I_HISTORII=%1 ORDER BY 1"_s.arg(employment()));
    }
};

TEST_F(RemoteWorkPeriods, LieApartInOpenDaysOfTheEmployment) {
    EXPECT_EQ(refusalToAdd(day(2019, 12, 31), day(2020, 1, 5)),
              u"Data początkowa mniejsza od daty zatrudnienia. Wpisz np. 01-01-2020"_s);
    const QString inverted = u"Data początkowa nie może być większa od końcowej"_s;
    EXPECT_EQ(refusalToAdd(day(2021, 3, 5), day(2021, 3, 4)), inverted);
    EXPECT_EQ(refusalToAdd(day(2021, 3, 1), day(2021, 3, 5), 1, 2), QString());
    // Both ends belong to a period: 5 March alone is shared with the stored 1 to 5 March, and that
    // is enough to refuse.
    EXPECT_EQ(refusalToAdd(day(2021, 3, 5), day(2021, 3, 9)),
              u"Znaleziono pracę zdalną w tym samym okresie."_s);

    const auto refusalToChange = [](QStringView field, const Variant &value) {
        return refusalOf([&] { change(*PDM->PracaZdalnaT, {{field, value}}); });
    };
    EXPECT_EQ(refusalToChange(u"PracaZdalnaOD", {}), u"Data początkowa nie może być pusta"_s);
    EXPECT_EQ(refusalToChange(u"PracaZdalnaDO", {}), u"Data końcowa nie może być pusta"_s);
    // The row still ends on 5 March, so moving its start to the 6th inverts it.
    EXPECT_EQ(refusalToChange(u"PracaZdalnaOD", day(2021, 3, 6)), inverted);
    // Going back from status 2 to 0 must also leave the approver empty, hence nothing after the
    // bar.
    EXPECT_EQ(refusalToChange(u"Status", 0), QString());
    EXPECT_THAT(stored(u"SELECT Status, Zatwierdzil_wniosek FROM PRACA_ZDALNA"_s), ElementsAre(u"0|"_s));
    EXPECT_THAT(cardMonths(), IsEmpty()); // the firm has not asked for entries

    takeOn(u"Kot", MainVar::mainCurDate + 30);
    add(*PDM->PracaZdalnaT, {});
    EXPECT_EQ(PDM->PracaZdalnaT[u"PracaZdalnaOD"].AsDateTime(), MainVar::mainCurDate + 30);
}

TEST_F(RemoteWorkPeriods, ChangeNoCardWhileAnotherUserHoldsOne) {
    setOptions({u"PZToKP"});
    EXPECT_EQ(refusalToAdd(day(2021, 1, 4), day(2021, 1, 8), 1, 1), QString());
    EXPECT_THAT(cardMonths(), IsEmpty()); // only planned

    lockByAnotherUser(u"NKART_PR", workMonth(2021, 6));
    // The filter hides the locked June card from the table, yet the lock must still be found. The
    // period also touches May, for which no card may remain after the refusal.
    dtmTabele->tblKartaPracy->ResetFilter(u"MIESIAC=1"_s, {});
    EXPECT_THAT(refusalToAdd(day(2021, 5, 31), day(2021, 6, 1), 1).toStdString(),
                HasSubstr("jest zablokowany przez"));
    EXPECT_THAT(cardMonths(), ElementsAre(u"6"_s));

    EXPECT_EQ(refusalToAdd(day(2021, 2, 26), day(2021, 3, 2), 2), QString());
    EXPECT_THAT(cardMonths(), ElementsAre(u"2"_s, u"3"_s, u"6"_s));
    // The new cards are for months 2 and 3, so the filter on month 1 still shows none.
    EXPECT_EQ(dtmTabele->tblKartaPracy->RecordCount(), 0);

    // The months of the row that was edited before are nothing to a new one.
    change(*PDM->PracaZdalnaT, {{u"Opis", u"z domu"}});
    lockByAnotherUser(
        u"NKART_PR",
        stored(u"SELECT X_I FROM NKART_PR WHERE MIESIAC=3 AND X_I_HISTORII>0"_s).first().toInt());
    EXPECT_THAT(refusalOf([] { PDM->PracaZdalnaT->Delete(); }).toStdString(),
                HasSubstr("jest zablokowany przez"));
    EXPECT_EQ(refusalToAdd(day(2021, 4, 1), day(2021, 4, 2), 1), QString());
}

TEST_F(RemoteWorkPeriods, ChangeNoCardWhenALaterOneRefuses) {
    setOptions({u"PZToKP"});
    workMonth(2021, 6);
    RADOTable &cards = *dtmTabele->tblKartaPracy;
    // Wraps the handler already installed, so cards of other months keep their usual handling and
    // June alone fails.
    cards.BeforeEdit = [usual = cards.BeforeEdit](TDataSet &card) {
        if (card[u"MIESIAC"].AsInteger() == 6)
            throw Exception(u"not June"_s);
        usual(card);
    };
    EXPECT_EQ(refusalToAdd(day(2021, 5, 31), day(2021, 6, 1), 1), u"not June"_s);
    EXPECT_THAT(cardMonths(), ElementsAre(u"6"_s));
    EXPECT_EQ(cards.RecordCount(), 1);
    EXPECT_EQ(refusalToAdd(day(2021, 5, 31), day(2021, 5, 31), 1), QString());
    EXPECT_THAT(cardMonths(), ElementsAre(u"5"_s, u"6"_s));
}

} // namespace
