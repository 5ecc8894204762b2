#include "main/server_answers.h"

using namespace Qt::StringLiterals;
using namespace MainVar;
using testing::ElementsAre;

using Procedures = ServerAnswers;

TEST_F(Procedures, CountersStartPastTheUserAndCatchUpWithTheirTable) {
    const struct {
        int firm, least;
        QStringView next;
    } calls[] = {{1, 10, u"13"}, {1, 10, u"14"}, {1, 20, u"23"}, {2, 1, u"4"}, {1, 24, u"24"}, {0, 1, u"25"}};
    for (const auto &[firm, least, next] : calls)
        EXPECT_THAT(
            rowsOf(
                u"DECLARE @I int EXEC GetNextI 'T', %1, %2, 3, @I OUTPUT SELECT @I"_s.arg(firm).arg(least)),
            ElementsAre(next.toString()));

    onCommon(u"INSERT INTO REFS (X_TABLENAME, X_FIRMIDE, X_LASTREF) VALUES ('T',1,5), ('T',2,5); "
             u"EXEC SetRefs 'T', 2; EXEC SetRefs 'T', 3"_s);
    expect({{u"X_LASTREF FROM REFS WHERE X_TABLENAME='T' ORDER BY X_FIRMIDE", u"5; 6"}}, true);
}

TEST_F(Procedures, ALockNamesItsHolder) {
    const std::pair<QStringView, QStringView> calls[] = {
        {u"5, 'T', 1, 3, 'ANNA'", u"|0"},    {u"5, 'T', 1, 3, 'X'", u"ANNA|0"},
        {u"5, 'T', 1, 4, 'EWA'", u"ANNA|1"}, {u"5, 'T', 0, 4, 'EWA'", u"|0"},
        {u"5, 'T', 2, 4, 'EWA'", u"|0"},     {u"6, 'T', 1, 4, 'EWA'", u"|0"},
    };
    for (const auto &[arguments, answer] : calls)
        EXPECT_THAT(
            rowsOf(u"DECLARE @Holder varchar(127), @Flag bit EXEC SetLock %1, @Holder OUTPUT, @Flag OUTPUT "
                   u"SELECT @Holder, CAST(@Flag AS int)"_s.arg(arguments)),
            ElementsAre(answer.toString()));
    expect({{u"COUNT(*), @@TRANCOUNT FROM LOCKS", u"4|0"}}, true);
}

TEST_F(Procedures, ServeTablesAndSettingsWhenSwitchedOn) {
    UseStoredProc = true;
    mainUserIde = 3;
    mainUserName = u"ANNA"_s;
    RADOTable &firms = *DM->FirmT;
    onCommon(u"DELETE FROM NEXTI"_s);
    EXPECT_EQ(firms.GetLastI(), 2 + 3);
    EXPECT_EQ(firms.GetLastI(), 2 + 3 + 1);

    firms.SetLock(1);
    firms.SetLock(1);
    mainUserIde = 4;
    EXPECT_EQ(failureOf([&] { firms.SetLock(1); }),
              u"Rekord w tabeli FIRM jest zablokowany przez użytkownika ANNA"_s);

    for (const QString &value : {u"first"_s, u"O'Neil \"ż\""_s}) {
        DM->WriteProgramIniString(u"S"_s, u"K"_s, value);
        DM->WriteSystemIniString(DOCSYSINI, u"S"_s, u"K"_s, value + u'!');
        EXPECT_EQ(DM->ReadProgramIniString(u"S"_s, u"K"_s, {}), value);
        EXPECT_EQ(DM->ReadSystemIniString(DOCSYSINI, u"S"_s, u"K"_s, {}), value + u'!');
    }
    expect({{u"COUNT(*) FROM DBASEINIT WHERE [SECTION]='S'", u"2"}}, true);
}

TEST_F(Procedures, PayValuesHaveARowOnlyWhileTheyAreNotEmpty) {
    onCompany(u"EXEC PzLstSetSys 1,1,7,10,0; EXEC PzLstSetSys 1,1,8,12.5,0; EXEC PzLstSetSys 1,2,9,0,1; "
              u"EXEC PzLstSetSys 2,1,7,5,0; EXEC PzLstSetSys 2,1,7,0,0; "
              u"EXEC PzLstSetSkl 1,1,7,1,0,0,0,0; EXEC PzLstSetSkl 1,1,8,1,2,3,4,5; "
              u"EXEC PzLstSetSkl 1,2,7,0,0,0,0,0.5; EXEC PzLstSetSkl 2,1,7,1,1,1,1,1; "
              u"EXEC PzLstSetSkl 2,1,8,0,0,0,0,0; EXEC InsPozKartZas 4"_s);
    expect({
        {u"X_I_POZL, X_IP, X_I_SYS, WW, KOREKTA FROM POZLSYS ORDER BY X_I", u"1|1|8|12.5|0; 1|2|9|0|1"},
        {u"X_I_POZL, X_IP, X_I_SKL, WW, WZ, KOREKTA, NOM, WSP FROM POZLSKL ORDER BY X_I",
         u"1|1|8|1|2|3|4|5; 1|2|7|0|0|0|0|0.5"},
        {u"COUNT(*) FROM POZ_KRTZ WHERE X_I_KARTY=4", u"12"},
    });
}

TEST_F(Procedures, AbsencesComeFromThreeRegistersAndTheCards) {
    onCommon(u"DELETE FROM KODY; INSERT INTO KODY (TABLENAME, FIELDNAME, [VALUE], [TEXT]) VALUES "
             u"('KART_ZAS','R_NIEOB',0,'Choroba'), "
             u"('KART_URL','R_DNIA',0,'Urlop'), ('NKART_PR','NAZWA_DNIA',19,'USPRAWIEDLIWIONA')"_s);
    QList<int> days(31, 2);
    days[5] = days[30] = 19; // April has no day 31
    onCompany(uR"(
        INSERT INTO KART_ZAS (X_I, X_I_HISTORII, OKRES_OD, OKRES_DO, R_NIEOB)
        VALUES (1,1,'20240401','20240402',0), (2,1,'20240401','20240402',0), (3,2,'20240408','20240408',0)
        INSERT INTO KART_URL (X_I_HISTORII, OD, DO, R_DNIA, L) VALUES (1,'20240403','20240404',0,0), (1,'20240101',NULL,0,1)
        INSERT INTO OKRESHIS (X_IHistoria, Od, Do, Rodzaj_nieobecnosci) VALUES (1,'20240405','20240405',0)
        INSERT INTO NKART_PR (X_I, X_I_HISTORII, ROK, MIESIAC, DP) VALUES (1,1,2024,4,%1))"_s.arg(
        dayBuffer(days)));

    QStringList found;
    for (auto rows = ParseSQL(u"EXEC Nieobecnosci 1"_s, false, 60); !rows->Eof(); rows->Next()) {
        const auto day = [&](QStringView name) {
            return rows->FieldByName(name).AsDateTime() - encodeDate(2024, 3, 31);
        };
        found += u"%1-%2 %3"_s.arg(day(u"Od")).arg(day(u"Do")).arg(rows->FieldByName(u"Rodzaj").AsString());
    }
    EXPECT_THAT(found, testing::UnorderedElementsAre(u"1-2 Choroba"_s, u"3-4 Urlop"_s, u"5-5 "_s,
                                                     u"6-6 usprawiedliwiona"_s));
    EXPECT_EQ(rowsOf(u"EXEC Nieobecnosci 0"_s, false).size(), 5);
}

using GeneralFunctions = ServerAnswers;

TEST_F(GeneralFunctions, KeepTheirRulesForNullAndZero) {
    onCompany(u"INSERT INTO POZFIELDFTR (X_IMaster, X_DisplayLabel, [Value]) VALUES (1,'Dział','Kadry'), "
              u"(1,'@IDzial','4'), (1,'Uwagi',NULL), (2,'Opis',REPLICATE('x',200))"_s);
    expect({
        {u"dbo.fn_BDate(2,2024), dbo.fn_EDate(2,2024), dbo.fn_EDate(12,2023)",
         u"2024-02-01|2024-02-29|2023-12-31"},
        {u"dbo.fn_BDate(0,2024), dbo.fn_EDate(2,0)", u"1900-01-01|1900-01-01"},
        {u"dbo.fn_Podziel(5,0,2), dbo.fn_Podziel(NULL,0,2), dbo.fn_Podziel(2,3,2)", u"0|NULL|0.67"},
        {u"dbo.fn_Kod_Chor(0), dbo.fn_Kod_Chor(6), dbo.fn_Kod_Chor(7), dbo.fn_Kod_Chor(-1)",
         u"-|F|NULL|NULL"},
        {u"dbo.fn_Min_Date(NULL,2), dbo.fn_Min_Date(2,NULL), dbo.fn_Min_Date(1,2), dbo.fn_Min_Date(2,1)",
         u"NULL|NULL|1900-01-02|1900-01-02"},
        {u"dbo.fn_Max_Date(NULL,2), dbo.fn_Max_Date(2,NULL), dbo.fn_Max_Date(1,2), dbo.fn_Max_Date(2,1)",
         u"1900-01-03|1900-01-03|1900-01-03|1900-01-03"},
        {u"dbo.fn_Max(NULL,5), dbo.fn_Max(5,NULL), dbo.fn_Max(5,5.5), dbo.fn_Max(6,5)", u"5|5|5.5|6"},
        {u"dbo.fn_Byte(-300), dbo.fn_Byte(-600), dbo.fn_Ord('A')", u"212|-88|65"},
        {u"dbo.fn_PozFtr(1), LEN(dbo.fn_PozFtr(2)), dbo.fn_PozFtr(3)", u"\r\nDział: Kadry \r\nUwagi:  |102|"},
    });

    onCommon(u"INSERT INTO KODY (TABLENAME, FIELDNAME, [VALUE], [TEXT]) VALUES ('T','F',1,'jeden'); "
             u"INSERT INTO HIGHLIGHTS (X_TABLENAME, X_IREC, X_USERIDE) VALUES ('T',9,31)"_s);
    expect(
        {
            {u"dbo.fn_Kod('T','F',1), dbo.fn_Kod('T','F',2)", u"jeden|"},
            {u"dbo.fn_Podsw(9,4,3,'T'), dbo.fn_Podsw(9,4,2,'T'), dbo.fn_Podsw(9,536870912,30,'T')", u"1|0|1"},
            {u"dbo.fn_Podsw(9,0,31,'T'), dbo.fn_Podsw(8,-1,31,'T'), dbo.fn_Podsw(9,-1,32,'T')", u"1|0|0"},
        },
        true);
}
