#include "platform/system/format_date.h"
#include "printouts/work_card/work_card.h"
#include "support/page_text.h"
#include "worktime/at_work.h"

using namespace Qt::StringLiterals;
using testing::ElementsAre;

namespace {

class CardOnPaper : public AtWork {
protected:
    static constexpr QStringView noColumns = u"", ordersToo = u"11111111111111111111111";

    // The rows of March 2024 from that day on, as they were read.
    QStringList print(int fromDay, QStringView columns = noColumns) const {
        const QString path = installation.folder() + u"/card.htm"_s;
        FillKartaECP(path, columns.toString());
        const QStringList rows = tableRows(pageIn(path));
        const auto isDay = [&](const QString &row) {
            return row.startsWith(dateToStr(day(2024, 3, fromDay)));
        };
        return rows.mid(std::ranges::find_if(rows, isDay) - rows.begin());
    }
};

} // namespace

TEST_F(CardOnPaper, ADaySaysWhatItWasAndHidesRegistrationsOfAnAbsence) {
    const int card = workMonth(2024, 3), template1 = put(u"HCP_TEMPL", {{u"NAZWA", u"Rano & noc"}});
    for (const int number : {4, 5, 6})
        put(u"ECP", {{u"X_I_KARTY", card}, {u"DZIEN", number}, {u"OPIS", u"<brama>"}, {u"REJESTR", 1}});
    put(u"HCP", {{u"X_I_KARTY", card}, {u"DZIEN", 6}, {u"X_IHARM", template1}});
    put(u"KPODD",
        {{u"X_I_KARTY", card}, {u"DZIEN", 7}, {u"X_I_ZATR", employment()}, {u"DATA", day(2024, 3, 15)}});
    read(2024, 3);
    arrKartaPracy[4].code() = kpDelegacje;
    arrKartaPracy[5].code() = kpChorobowe;
    arrOdprac[7][actualGivenBack] = 1090;
    arrNDUrl[8][0] = {rdUrlopWypoczynkowy, 120};
    arrDniNominalne[8].NGP = 1500;
    arrKartaPracy[11].code() = 300;
    const QStringList rows = print(4, u"00101");
    EXPECT_THAT(rows.first(8),
                ElementsAre(u"04-03-2024|P|De|08:00|SŁ &lt;brama&gt;"_s, u"05-03-2024|P|Ch|08:00|"_s,
                            u"06-03-2024|P - Rano &amp; noc||08:00|SŁ &lt;brama&gt;"_s,
                            u"07-03-2024|P (dzień wolny za 15-03-2024 (1:30))||08:00|"_s,
                            u"08-03-2024|P|Uw (2:00)|25:00|"_s, u"09-03-2024|W|||"_s, u"10-03-2024|Ś|||"_s,
                            u"11-03-2024|P||08:00|"_s));
    EXPECT_EQ(rows[28], u"Razem|185:00|"_s);
}

TEST_F(CardOnPaper, AMonthWithoutACardHasNoRegistrations) {
    const int card = workMonth(2024, 3), order = put(u"ZLEC", {{u"NAZWA", u"Most "}});
    put(u"ECP", {{u"X_I_KARTY", card}, {u"DZIEN", 2}, {u"X_IZLEC", order}});
    read(2024, 3);
    EXPECT_TRUE(print(2, ordersToo).first().endsWith(u"|Most"));
    read(2024, 4);
    const QStringList april = print(2, ordersToo);
    EXPECT_EQ(april.filter(u"Most"_s), QStringList());
}

TEST_F(CardOnPaper, NamesThePlaceAndTheEmploymentAmongOthers) {
    setEmployment({{u"X_IDzial", put(u"Dzial", {{u"Nazwa", u"R&D<br>"}})}, {u"AzNazwa", u"Biuro"}});
    read(2024, 3);
    const auto heading = [this] {
        print(1);
        return tableRows(pageIn(installation.folder() + u"/card.htm"_s)).first(2);
    };
    EXPECT_TRUE(heading().first().endsWith(u"za miesiąc: marzec 2024"));
    EXPECT_EQ(heading().last(),
              u"Nazwisko Nowak Anna|Dział R&amp;D&lt;br&gt;|Nr. karty RCP|Nazwa kalendarza Główny"_s);
    PDM->ZatrT->ColumnRights = {{.FieldName = u"Dzial"_s, .Hidden = true}};
    EXPECT_TRUE(heading().last().contains(u"|Dział *******|"));
    put(u"HISTORIA", {{u"X_IPracownik", PDM->PracownikT[u"X_I"].Value()}, {u"AktZatrudnienie", true}});
    EXPECT_TRUE(heading().first().endsWith(u"marzec 2024 (Biuro)"));
}
