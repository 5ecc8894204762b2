#include "main/row_entry.h"

using namespace Qt::StringLiterals;
using testing::ElementsAre;

using Libraries = ConnectedModules;

TEST_F(Libraries, CountriesAreAddedOnlyToWhatEarlierVersionsLeft) {
    const auto afterOpening = [] {
        DM->KrajT->ForceReopen();
        return DM->KrajT->RecordCount();
    };
    EXPECT_EQ(afterOpening(), 246);
    EXPECT_EQ(DM->ideOfPoland(), Variant(141));
    onCommon(u"DELETE FROM Kraje WHERE [X_I]>200"_s);
    EXPECT_EQ(afterOpening(), 200);
    onCommon(u"DELETE FROM Kraje WHERE [X_I]>198"_s);
    EXPECT_EQ(afterOpening(), 199);
    EXPECT_THAT(rowsOf(u"SELECT [Kod] FROM Kraje WHERE [X_I]>198"_s), ElementsAre(u"BA"_s));
    EXPECT_EQ(afterOpening(), 246);
    DM->KrajT->RFilter = u"[X_I]=0"_s;
    EXPECT_EQ(afterOpening(), 0);
    EXPECT_THAT(rowsOf(u"SELECT COUNT(*) FROM Kraje"_s), ElementsAre(u"246"_s));
}

TEST_F(Libraries, OlderTablesAreCompletedBeforeTheyOpen) {
    const std::pair<RADOTable *, QString> missing[] = {
        {DM->tblPOW, u"Tag"_s}, {DM->ZawodT, u"X_Sys"_s}, {DM->VersionT, u"HELP"_s}};
    onCommon(
        u"INSERT INTO POW ([NPOW]) VALUES ('Łódzki Wschodni'); DROP TABLE FILTERS; DROP TABLE HELPSEARCH; "
        u"DELETE FROM VERS"_s);
    for (const auto &[table, column] : missing) {
        ASSERT_TRUE(table->DropField(column, true));
        table->Open();
    }
    DM->FiltersT->Open();
    DM->HelpSearchTmpT->Open();
    EXPECT_EQ(valuesOf(*DM->tblPOW, {u"NPOW"}), u"łódzki Wschodni"_s);

    onCommon(u"UPDATE POW SET [NPOW]='Warszawa'; DELETE FROM VERS"_s);
    DM->tblPOW->ForceReopen();
    EXPECT_EQ(valuesOf(*DM->tblPOW, {u"NPOW"}), u"Warszawa"_s);
}

TEST_F(Libraries, EveryRateOfInterestCounts) {
    const TDateTime start = encodeDate(2023, 1, 1);
    for (int day = 0; day < 12; ++day) // a day for each, and the last one open
        addRow(*DM->OdsetkiT, {{u"Od", Variant::dateTime(start + day)},
                               {u"Do", day < 11 ? Variant::dateTime(start + day) : Variant()},
                               {u"Wartosc", day + 1}});
    EXPECT_EQ(DM->OdsetkiWartosc(Money::fromInteger(36500), start - 1, start + 12),
              Money::fromInteger(78 + 12));
    DM->OdsetkiT->Edit();
    EXPECT_EQ(refusalOf(*DM->OdsetkiT, u"Wartosc", -0.01), u"Wartośc ujemna jest niedozwolona"_s);
}

TEST_F(Libraries, ATaxOfficeIsPrintedShortOrInFull) {
    connectCompany();
    const int office = addRow(
        *DM->UrzSkarbT,
        {{u"Nazwa", u"US Ełk"}, {u"Nazwa_1", u"Urząd Skarbowy"}, {u"Nazwa_2", u"w Ełku"}, {u"Kod", u"2806"}});
    changeRow(*DM->FirmT, {{u"X_IUrzad", office}});
    const auto names = [] { return QStringList{DM->GetUSNazwa(), DM->KodUSToUS(u"2806"_s)}; };
    EXPECT_THAT(names(), testing::Each(u"US Ełk"_s));
    DM->WriteLocalDefProgramIniBool(u"Wydruki plac"_s, u"USFull"_s, true);
    EXPECT_THAT(names(), testing::Each(u"Urząd Skarbowy w Ełku"_s));
    EXPECT_EQ(DM->KodUSToUS(u"9999"_s), QString());
}
