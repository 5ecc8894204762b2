#include "payroll/definitions.h"
#include "platform/system/window_messages.h"
#include "tables/rado_buffer.h"

using namespace Qt::StringLiterals;

TEST_F(PayDefinitions, TablesThatStandForBitsFillThemselvesAndKeepTheirRows) {
    const std::tuple<RADOTable *, int, int, QStringView, QStringView> cases[] = {
        {MmDM->AngazT, 7, 7, u"1.Zasadniczy; 2.Godzinowy", u"7 angaży"},
        {MmDM->GrupaDNT, 16, 16, u"", u"16 grup"},
        {MmDM->ZbiorowkaT, 16, 26, u"1.Listy płac", u"26 zbiorówek"},
        {MmDM->WynagrodzeniaT, 8, 8, u"1.Podstawowe", u"8 kartotek wynagrodzeń"},
        {MmDM->ZestawieniaKosztoweT, 0, 8, u"", u"8 zestawień"},
    };
    for (const auto &[table, first, most, inUse, limit] : cases) {
        SCOPED_TRACE(table->Name.toStdString());
        table->Reopen();
        table->ForceReopen();
        EXPECT_EQ(table->RecordCount(), first);
        EXPECT_EQ(stored(u"SELECT Nazwa FROM %1 WHERE Pokazywac=1"_s.arg(table->TableName)),
                  inUse.toString());
        for (int number = first; number < most; ++number)
            add(table, {{u"Nazwa"_s, u"dalszy"}});
        EXPECT_THROW(table->Delete(), AbortException);
        table->SetFilter({}, u"[X_I]=1"_s);
        EXPECT_EQ(refusal([&] { table->Append(); }), u"Możesz wprowadzić tylko %1"_s.arg(limit));
    }

    const ModuleTable summaries = MmDM->ZbiorowkaT;
    EXPECT_EQ(refusal([&] {
                  change(summaries, {{u"Wg1"_s, false}});
              }),
              u"Musi być wybrane któreś z pól \"Według\""_s);
    std::vector<int> heard;
    summaries->_LFormHandle =
        registerWindow([&](int message, qint64, qint64) { return heard.push_back(message), 0; });
    change(summaries, {{u"Il_kolumn"_s, 0}, {u"Wys_wiersza"_s, 5}, {u"Forma"_s, 1}});
    unregisterWindow(std::exchange(summaries->_LFormHandle, 0));
    EXPECT_EQ(stored(u"SELECT Il_kolumn, Wys_wiersza FROM ZBIOROWA WHERE X_I=1"_s), u"10|5"_s);
    EXPECT_EQ(std::ranges::count(heard, 1024 + 546), 1);
}

TEST_F(PayDefinitions, AStatementByKeyNamesItsColumnsAndBuildsItsFilter) {
    const int bonus = addComponent(u"Premia"_s, 11);
    add(MmDM->KluczT, {{u"Nazwa"_s, u"Premie"}});
    EXPECT_EQ(stored(u"SELECT Ilosc_kolumn_tabeli, Szerokosc_opisu, Pomin_puste, Wg1 FROM KLUCZE"_s),
              u"8|50|1|0"_s);
    const std::pair<SqlParameters, QStringView> columns[] = {
        {{{u"X_I_SKL"_s, bonus}, {u"X_I_SYS"_s, 3}}, u"Etat"},
        {{{u"X_I_SYS"_s, 3}, {u"X_I_DAN"_s, bonus}}, u"Premia"},
        {{{u"X_I_DNI"_s, 112}, {u"X_I_GODZ"_s, 127}}, u"niepłatny (ngp)"},
        {{{u"X_I_SKL"_s, bonus}, {u"X_I_DNI"_s, 109}}, u"Premia"},
        {{{u"X_I_DNI"_s, 28}}, u"Urlop rehabilitacyjny"},
        {{{u"X_I_SKL"_s, bonus}, {u"X_I_GODZ"_s, 3}}, u"Godz.nadl.50% rozliczone"},
        {{{u"X_I_DNI"_s, 1}, {u"X_KAD_TABLE"_s, u"ADRESY"}, {u"X_KAD_POLE"_s, u"Ulica"}}, u"Ulica [ADRESY]"},
    };
    for (const auto &[sources, name] : columns) {
        add(MmDM->PozKluczT, sources);
        EXPECT_EQ(MmDM->PozKluczT[u"Nazwa"].AsString(), name.toString());
    }

    const ModuleTable filters = MmDM->FilterKluczT, conditions = MmDM->PolaT;
    add(filters, {{u"TABLENAME"_s, u"składniki"}});
    const auto addCondition = [&](Variant connector, Variant caption, Variant comparison, Variant value) {
        add(conditions,
            {{u"Op2"_s, connector}, {u"Pole"_s, caption}, {u"Op"_s, comparison}, {u"Wart"_s, value}});
    };
    addCondition(u"and", u"rodzaj składnika", u"=", u"potrącenia");
    addCondition(u"or", u"nieznane", u"=", u"1");
    addCondition(u"and", u"do zbiorówek", u">", u"5");
    addCondition(u"or", u"DD", u"<>", u"co innego");
    filters->Post();
    EXPECT_EQ(stored(u"SELECT [FILTER] FROM FLTKLUCZ"_s), u"[Kod_RSK]=61 and [Kod_WZB]>5 or [DD]<>3"_s);
    ASSERT_TRUE(conditions->Empty());
    filters->Post();
    EXPECT_EQ(stored(u"SELECT [FILTER] FROM FLTKLUCZ"_s), QString());

    MmDM->KluczT->Delete();
    EXPECT_EQ(stored(u"SELECT (SELECT COUNT(*) FROM POZKLUCZ), (SELECT COUNT(*) FROM FLTKLUCZ)"_s), u"0|1"_s);
}

TEST_F(PayDefinitions, ACopiedStatementByKeyHasItsFilters) {
    const ModuleTable statements = MmDM->KluczT;
    add(statements, {{u"Nazwa"_s, u"Premie"}});
    for (const char16_t *kind : {u"potrącenia", u"premia"}) {
        add(MmDM->FilterKluczT, {{u"TABLENAME"_s, u"składniki"}});
        add(MmDM->PolaT, {{u"Pole"_s, u"nazwa"}, {u"Op"_s, u"="}, {u"Wart"_s, kind}});
    }
    statements->Buffer->SaveRecord();
    statements->_FromBufInsert = true;
    const int copy = add(statements, {{u"Nazwa"_s, u"Kopia"}});
    EXPECT_EQ(stored(u"SELECT C.[Wart] FROM FLTKLUCZ F JOIN CODEFLTKLUCZ C ON C.[X_IFiltr]=F.[X_I] "
                     u"WHERE F.[X_I_DEFKLUCZ]=%1 ORDER BY F.[X_I]"_s.arg(copy)),
              u"potrącenia; premia"_s);
}

TEST_F(PayDefinitions, LinesOfAPostingAreStoredInTheirOrder) {
    addComponent(u"Premia"_s, 11);
    add(MmDM->DekretT, {{u"NAZWA"_s, u"Płace"}});
    const ModuleTable lines = MmDM->PozDekrT;
    for (const char16_t *name : {u"Etat", u"Premia", u"ostatnia"})
        add(lines, {{u"POLE"_s, name}});
    lines->First();
    add(lines, {{u"POLE"_s, u"wstawiona"}, {u"WNMA"_s, 3}});
    EXPECT_EQ(lines[u"POLE"].AsString() + lines[u"WNMA"].DisplayText(), u"wstawiona"_s);
    const QString inOrder = u"SELECT LP, POLE, RODZAJ, IDE FROM POZDEKR ORDER BY LP"_s;
    EXPECT_EQ(stored(inOrder), u"1|Etat|0|3; 2|wstawiona||; 3|Premia|1|1; 4|ostatnia||"_s);
    lines->Delete();
    EXPECT_EQ(stored(u"SELECT COUNT(*) FROM POZDEKR"_s), u"3"_s);
    MmDM->DekretT->Delete();
    EXPECT_EQ(stored(inOrder), QString());
}

TEST_F(PayDefinitions, AUserSeesOnlyHisOwnAlertResultsAndChangesNone) {
    ExecQuery(u"INSERT INTO ALERTRESULTS (X_IUser) VALUES (2)"_s, false, 60);
    const ModuleTable results = MmDM->AlertResultsT;
    add(results, {{u"X_IAlert"_s, add(MmDM->PracAlertsT, {{u"KOMUNIKAT"_s, u"Badania"}})}});
    EXPECT_EQ(MmDM->PracAlertsT[u"ALERTDAYWEEK"].DisplayText(), u"poniedziałek"_s);
    results->Requery();
    EXPECT_EQ(std::pair(results->RecordCount(), results[u"Komunikat"].AsString()),
              std::pair(1, u"Badania"_s));
    EXPECT_THROW(results->Edit(), AbortException);
    EXPECT_THROW(results->Delete(), AbortException);
    MmDM->FromAlertResults = true;
    EXPECT_THROW(results->Insert(), AbortException);
}
