// Document 124.

#include "documents/papers.h"
#include "documents/print_options.h"
#include "main/data.h"
#include "tables/editing.h"

using namespace Qt::StringLiterals;

namespace {

class Invoice : public Papers {
protected:
    static void choose(std::initializer_list<std::pair<QString, Variant>> choices) {
        for (const auto &[name, value] : choices)
            setPrintOption(u"mainFakt"_s + name, value);
    }
    void TearDown() override {
        for (const QStringView name :
             {u"Numer", u"Tresc", u"KwotaBrutto", u"Zaplacono", u"SposobZaplaty", u"Termin"})
            setPrintOption(u"mainFakt%1"_s.arg(name), {});
        Papers::TearDown();
    }
};

TEST_F(Invoice, SaysWhatIsPaidAndWhatIsDue) {
    const struct {
        QString gross, paid, term;
        int way;
        std::string sentence;
    } cases[] = {
        {u"1230,00"_s, u"0"_s, u"14"_s, 1, "Do zapłaty 1 230,00 przelewem w terminie 14 dni"},
        {u"1 230,00"_s, u"230,00 zł"_s, {}, 0, "Zapłacono 230,00 zł gotówką Do zapłaty 1 000,00 gotówką"},
        {u"100,00"_s, u"100,00"_s, u"0"_s, 2, "Zapłacono 100,00 kartą"},
        {u"100,00"_s, u"150,00"_s, {}, 3, "Zapłacono 150,00 kompensatą"},
        {u"100,00"_s, u"-"_s, {}, 7, "Do zapłaty 100,00"},
    };
    for (const auto &each : cases) {
        choose({{u"KwotaBrutto"_s, each.gross},
                {u"Zaplacono"_s, each.paid},
                {u"Termin"_s, each.term},
                {u"SposobZaplaty"_s, each.way}});
        const std::string page = print(124);
        const auto from = page.find("Słownie"), to = page.find("Podpis nabywcy");
        ASSERT_TRUE(from < to);
        EXPECT_TRUE(QString::fromStdString(page.substr(from, to - from))
                        .simplified()
                        .endsWith(QString::fromStdString(each.sentence)))
            << page.substr(from, to - from);
    }
}

TEST_F(Invoice, NamesBothPartiesAndTheDefaultAccount) {
    PDM->DzialT->Reopen();
    add(*PDM->DzialT, {{u"Nazwa", u"Biuro"_s},
                       {u"P_Nazwa", u"Kowal & Syn"_s},
                       {u"Kod_pocztowy", u"00-950"_s},
                       {u"Poczta", u"Warszawa"_s},
                       {u"Ulica", u"Krucza"_s},
                       {u"Nr_domu", u"5"_s},
                       {u"Nr_lokalu", u"7"_s},
                       {u"NIP", u"526-000-12-46"_s}});
    DM->BankAccT->Reopen();
    change(*DM->BankAccT, {{u"Konto", u"61 1090 1014 0000 0712 1981 2874"_s}});
    choose({{u"Numer"_s, u"FV 1/2025"_s},
            {u"Tresc"_s, u"<b>Szkolenie</b>"_s},
            {u"KwotaBrutto"_s, u"1 230,00"_s}});
    const std::string page = print(124);
    for (const char *part :
         {"nr FV 1/2025", "Kowal &amp; Syn 00-950 Warszawa Krucza 5/7", "526-000-12-46",
          "61 1090 1014 0000 0712 1981 2874", "&lt;b&gt;Szkolenie&lt;/b&gt;", "tysiąc dwieście trzydzieści"})
        EXPECT_THAT(page, testing::HasSubstr(part));

    PDM->DzialT->ColumnRights = {{.FieldName = u"NIP"_s, .Hidden = true}};
    EXPECT_THAT(print(124), testing::Not(testing::HasSubstr("526-000-12-46")));
    PDM->DzialT->ColumnRights.clear();
}

TEST_F(Invoice, LeavesTheAccountThatIsBeingEntered) {
    insertInto(u"BANK"_s, {{u"Nazwa"_s, u"Miejski"_s}}, true);
    ExecQuery(u"UPDATE BANKACC SET [Konto]='61 1090 1014', [X_IBank]=(SELECT MAX([X_I]) FROM BANK)"_s, true,
              60);
    DM->BankAccT->Insert();
    DM->BankAccT[u"Nazwa"].SetAsString(u"Nowy"_s);
    EXPECT_THAT(print(124), testing::HasSubstr("BANK: Miejski KONTO: 61 1090 1014"));
    EXPECT_EQ(DM->BankAccT->State(), TDataSetState::Insert);
    DM->BankAccT->Cancel();
}

} // namespace
