/*
 * Checks pay components from their definition to their use: formulas, codes, membership in
 * reports, the copy kept in memory and bonus tables. The first two tests work on plain values; the
 * others go through the tables of MmDM and compare them with what the server has stored. A change
 * posted through a table reaches the copy in memory at once, while one made elsewhere waits for
 * lookForChangedDefinitions() or a Requery. Numbers of rows are written out in the tests, so they
 * depend on the order in which rows are added.
 */
#include "main/data.h"
#include "payroll/components/formula_names.h"
#include "payroll/definitions.h"
#include "payroll/system_fields/system_field.h"
#include "personnel/personnel_module.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

TEST(FormulaNames, ReferencesAreShownByNameAndStoredByNumber) {
    // Number 5 is both a component and a field, so only the function around it can tell which name
    // is meant. Two of the names contain brackets, which must not end a reference too early.
    const FormulaNames names = {.components = {{12, u"Premia"_s}, {5, u"Premia (uw)"_s}, {6, u"Dod.[1]"_s}},
                                .fields = {{5, u"DnUrlOkol"_s}}};
    // Brackets, wskl, wz and xwz refer to components, sys and wsysp to fields, and only the first
    // argument is a reference: sys(5,5) keeps its second 5. Unknown numbers such as [7], plain
    // parentheses, the upper-case WZ, an expression like 12+1 and an unclosed bracket stay as they
    // are in both directions.
    const std::pair<QStringView, QStringView> bothWays[] = {
        {u"wskl(12,3)+[7]", u"wskl(Premia,3)+[7]"},
        {u"wz(5)*[5]+[6]", u"wz(Premia (uw))*[Premia (uw)]+[Dod.[1]]"},
        {u"(5)+okr(12,5)+WZ(12)", u"(5)+okr(12,5)+WZ(12)"},
        {u"sys(5,5)-xwz(12)+wsysp(5)", u"sys(DnUrlOkol,5)-xwz(Premia)+wsysp(DnUrlOkol)"},
        {u"wskl([12])+sys(999)+sys()", u"wskl([Premia])+sys(999)+sys()"},
        {u"[premia]+ww(Inna)+[12", u"[premia]+ww(Inna)+[12"},
        {u"wz(12+1)", u"wz(12+1)"},
    };
    const auto nameIn = [](const FormulaNames::List &list) {
        return [&list](int number) {
            const auto found = std::ranges::find(list, number, &std::pair<int, QString>::first);
            // An empty name stands for an unknown number, which then stays in the formula.
            return found == list.end() ? QString() : found->second;
        };
    };
    for (const auto &[stored, shown] : bothWays) {
        EXPECT_EQ(formulaWithNames(stored, {nameIn(names.components), nameIn(names.fields)}),
                  shown.toString());
        EXPECT_EQ(formulaWithNumbers(shown, names), stored.toString());
    }
    // This holds in one direction only, as the spelling is lost: field names are found in any
    // case, whereas [premia] above is not taken for Premia. A number typed by hand is kept.
    EXPECT_EQ(formulaWithNumbers(u"sys(dnurlokol)+[12]+[Premia", names), u"sys(5)+[12]+[Premia"_s);
}

TEST(ComponentDefinition, BelongsToEveryReportThatCanExist) {
    // Number n is bit n-1 of a mask: 64 is bit 6 and gives 7, 1 << 15 gives 16, 1 << 25 gives 26.
    // Kod_POB ends at 7, so its bit for 8 is ignored though it is set, and 0 matches nothing.
    const ComponentDefinition last = {
        .Kod_POB = 64 | 128, .Kod_WDN = 1 << 15, .Kod_WZB = 1 << 25, .Kod_WKW = 128};
    EXPECT_TRUE(last.PobieracDaneZAngazu(7) && !last.PobieracDaneZAngazu(8) && !last.PobieracDaneZAngazu(0));
    EXPECT_TRUE(last.ZGrupyDanychDoNalicz(16) && last.SklWchodziDoZbiorowki(26) &&
                last.SklWchodziDoWynagrodzenia(8));
    EXPECT_TRUE(last.SklWchodziDoZestKoszt(0) && !last.SklWchodziDoZestKoszt(8) &&
                !last.SklWchodziDoZestKoszt(-1));

    // Code 0 is not counted as present, and a code in Kod_WPE does not make hasWPU() true or the
    // other way round. Component 4 names no X_IAngaz and belongs to each, while 9 is left out for
    // 1; asking for 0 gives both. The order is that of the input, not of the numbers.
    const ComponentDefinitions all({{.X_I = 9, .X_IAngaz = 2, .Kod_WPU = 29}, {.X_I = 4, .Kod_WPE = 30}});
    EXPECT_TRUE(all.hasWPU(29) && !all.hasWPU(0) && !all.hasWPE(30));
    EXPECT_EQ(std::tuple(all.AngUrl(0), all.AngUrl(1), all.AngUrl(2)),
              std::tuple(std::vector{9, 4}, std::vector{4}, std::vector{9, 4}));
}

TEST_F(PayDefinitions, ANewComponentTakesTheCodesOfItsKindAndEntersTheReports) {
    const ModuleTable components = MmDM->SkladnikT;
    MmDM->WynagrodzeniaT->First();
    // Hidden on purpose: adding components that enter this report has to show it again, as checked
    // below.
    change(MmDM->WynagrodzeniaT, {{u"Pokazywac"_s, false}});
    addComponent(u"Zasadnicza"_s, 1);
    addComponent(u"Budżet"_s, 15);
    add(components, {{u"Nazwa"_s, u"Pranie"}, {u"Kod_WPE"_s, 5}, {u"Kod_RSK"_s, 71}});
    addComponent(u"Nieznany"_s, 5);
    // The row was added with a kind that brings no codes. Giving it another kind afterwards does
    // not fill them in, so its codes stay empty in the last row below and it enters no report.
    change(components, {{u"Kod_RSK"_s, 1}});
    EXPECT_EQ(
        stored(u"SELECT Kod_POB, Kod_POC, Kod_WPN, Kod_WPE, Kod_WRD, Kod_KOR, Kod_RodzDlaProgZewn, DL, Prec "
               "FROM SKLADNIK ORDER BY X_I"_s),
        u"1|1|63|2|0|1|6|1|2; 1|2|191|5|0|1|7|1|2; 0|0|0|5|1|2||1|2; |||||||0|2"_s);
    EXPECT_TRUE(MmDM->WynagrodzeniaT[u"Pokazywac"].AsBoolean());

    const QString items = u"SELECT X_I_ZB, IDE FROM POZZBIOR ORDER BY 2, 1"_s;
    EXPECT_EQ(stored(items), u"1|1; 1|2; 1|3"_s);
    components->First();
    // Bits 1 and 15 stand for reports 2 and 16, which replace report 1. Kod_WKW 0 takes the
    // component out of POZWYN.
    change(components, {{u"Kod_WZB"_s, 2 | 1 << 15}, {u"Kod_WKW"_s, 0}});
    // Posting an unrelated field must not enter the component twice.
    change(components, {{u"Opis"_s, u"jeszcze raz"}});
    EXPECT_EQ(stored(items), u"2|1; 16|1; 1|2; 1|3"_s);
    EXPECT_EQ(stored(u"SELECT IDE FROM POZWYN ORDER BY 1"_s), u"2; 3"_s);
    EXPECT_EQ(MmDM->PozZbiorT->RecordCount(), 2);
    // The flag holds back the work done after a post, so the rows of the reports survive although
    // the mask is now 0.
    MmDM->Sem_SkladnikAfterPost = true;
    change(components, {{u"Kod_WZB"_s, 0}});
    EXPECT_EQ(stored(items), u"2|1; 16|1; 1|2; 1|3"_s);

    // The name is checked before the kind: "a,b" has no kind either, yet it is refused for its
    // comma. "pranie" collides with "Pranie", so case does not make a name different.
    const std::pair<SqlParameters, QStringView> refused[] = {
        {{{u"Nazwa"_s, u"a,b"}}, u"Nazwa składnika nie może zawierać znaków specjalnych"},
        {{{u"Nazwa"_s, u"Etat"}}, u"Nazwa składnika (\"Etat\") jest taka sama jak pola systemowego"},
        {{{u"Kod_RSK"_s, 1}}, u"Nieokreślona nazwa składnika"},
        {{{u"Nazwa"_s, u"Nowy"}}, u"Nieokreślony rodzaj składnika"},
        {{{u"Nazwa"_s, u"pranie"}, {u"Kod_RSK"_s, 1}}, u"Składnik o takiej nazwie już istnieje"},
    };
    for (const auto &[values, reason] : refused)
        EXPECT_EQ(refusal([&] { add(components, values); }), reason.toString());
    components->Edit();
    // A field refuses a bad name as soon as it is set, without waiting for the post, and keeps its
    // old value.
    EXPECT_THROW(components[u"Nazwa"].SetAsString(u"Etat"_s), Exception);
    EXPECT_NE(components[u"Nazwa"].AsString(), u"Etat"_s);
}

// Lists would pay 0 for it without a word.
TEST_F(PayDefinitions, ASlipInAFormulaIsToldAsItIsStored) {
    const QString basicPay = u"[%1]"_s.arg(addComponent(u"Płaca zasadnicza"_s, 1));
    addComponent(u"Premia"_s, 31);
    // %1 becomes the stored reference to the basic pay. A percent sign is an operator here and
    // needs a value after it, so 10% is a slip. A name in brackets is one too, because references
    // are stored by number. The last three, with braces, a sign after "?" and nothing at all, must
    // pass in silence.
    const std::pair<QString, QString> cases[] = {
        {u"if(%1>0,100,0)"_s, u"Nieznana funkcja \"if\""_s},
        {u"1+premia(1)"_s, u"Nieznana funkcja \"premia\""_s},
        {u"%1*10%"_s, u"Brak wartości za znakiem \"%\""_s},
        {u"okr(10%*%1,2)"_s, u"Brak wartości za znakiem \"%\""_s},
        {u"(%1<>)*2"_s, u"Brak wartości za znakiem \"<>\""_s},
        {u"%1>1 and "_s, u"Brak wartości za znakiem \"and\""_s},
        {u"[Płaca zasadnicza]*0.1"_s, u"Nieznany składnik [Płaca zasadnicza]"_s},
        {u"%1 *0.1"_s, u"Niedozwolony znak \" \" w definicji"_s},
        {u"okr(%1*0.1,-2){+100}"_s, {}},
        {u"%1!=0?-%1*0.1:(2 and 3)"_s, {}},
        {QString(), {}},
    };
    for (const auto &[formula, warning] : cases) {
        MainVar::mainLastError.clear();
        // A plain replace also suits the formulas without %1, for which arg() would log a warning.
        change(MmDM->SkladnikT, {{u"Definicja"_s, QString(formula).replace(u"%1"_s, basicPay)}});
        EXPECT_TRUE(warning.isEmpty() ? MainVar::mainLastError.isEmpty()
                                      : MainVar::mainLastError.startsWith(warning))
            << formula.toStdString() << ": " << MainVar::mainLastError.toStdString();
    }
}

TEST_F(PayDefinitions, CodesOfComponentsAreShownAndEnteredAsTexts) {
    // One known row makes the texts of Kod_WKO predictable: 3 is found here, 4 is not.
    ExecQuery(u"DELETE FROM RODZ_KO; INSERT INTO RODZ_KO (NAZWA, NR) VALUES ('Budowa', 3)"_s, true, 60);
    addComponent(u"Premia"_s, 11);
    const ModuleTable components = MmDM->SkladnikT;
    components->Edit();
    // A code beyond its list shows "!!!" or, for DD, its own text, while some codes within a list
    // show nothing. Masks are shown as letters, bit 0 being A: 1 | 4 | 1024 has bits 0, 2 and 10,
    // hence ACK.
    const std::tuple<QStringView, int, QStringView> shown[] = {
        {u"Kod_POC", 1, u"tak o 1/30"},
        {u"Kod_POC", 5, u""},
        {u"Kod_POC", 6, u"!!!"},
        {u"Kod_POU", 3, u""},
        {u"Kod_RSK", 98, u""},
        {u"Kod_RSK", -1, u"!!!"},
        {u"Kod_ZUS", 51, u"!!!"},
        {u"DD", 3, u"<błędna wartość>"},
        {u"Kod_POB", 1 | 4 | 1024, u"ACK"},
        {u"Kod_WDN", 1 << 15, u"P"},
        {u"Kod_WZB", 1, u""},
        {u"Kod_WPN", 63, u""},
        {u"Kod_WKO", 3, u"Budowa"},
        {u"Kod_WKO", 4, u"nie wchodzi"},
        {u"Kod_WKO", 127, u"oblicz na zestawieniu ..."},
        {u"Link_SYS", 3, u"Etat"},
        {u"Link_SYS", 0, u"<brak>"},
        {u"DL", 0, u"nie"},
    };
    for (const auto &[name, value, text] : shown) {
        components->FieldByName(name).SetValue(value);
        EXPECT_EQ(components->FieldByName(name).DisplayText(), text.toString())
            << name.toString().toStdString();
    }
    constexpr int before = 1;
    // Texts that are not on the list leave the value alone, and the match is exact, down to the
    // blank at the end of the text for 28. In masks the order of letters is free and a repeated
    // one counts once: CA is 4 + 1, and BB?a is 2, as the unknown sign and the small letter are
    // skipped.
    const std::tuple<QStringView, QStringView, int> entered[] = {
        {u"Kod_POP", u"tak o 1/ndmies", 5},
        {u"Kod_POP", u"TAK", before},
        {u"Kod_POP", u"", 0},
        {u"DD", u"", before},
        {u"Kod_WPU", u"wart.wylicz.z aktualnych zatr.plus b.o. ", 28},
        {u"Kod_WPU", u"wart.wylicz.z aktualnych zatr.plus b.o.", before},
        {u"Kod_WZB", u"CA", 5},
        {u"Kod_WZB", u"BB?a", 2},
        {u"Kod_WPN", u"ECYE", 517},
        {u"Kod_WPN", u"nie", 0},
        {u"Kod_WKO", u"Budowa", 3},
        {u"Kod_WKO", u"Inny", before},
        {u"Link_SYS", u"Godzinowy", 191},
    };
    for (const auto &[name, text, value] : entered) {
        TField &field = components->FieldByName(name);
        // Starting from 1 each time shows whether a text was refused or really gave 0.
        field.SetValue(before);
        field.SetText(text.toString());
        EXPECT_EQ(field.AsInteger(), value)
            << name.toString().toStdString() << ' ' << text.toString().toStdString();
    }
    // SetText() takes names and stores numbers, whereas Text() turns them back and restores the
    // spelling of Etat.
    components[u"Definicja2"].SetText(u"wskl(Premia,3)*sys(etat)"_s);
    EXPECT_EQ(components[u"Definicja2"].AsString(), u"wskl(1,3)*sys(3)"_s);
    EXPECT_EQ(components[u"Definicja2"].Text(), u"wskl(Premia,3)*sys(Etat)"_s);
    EXPECT_EQ(stored(u"SELECT dbo.fn_Kod('SKLADNIK','Kod_RSK',61)"_s), u"potrącenia"_s);
}

TEST_F(PayDefinitions, ComponentsInMemoryFollowEveryChangeButNoFilter) {
    // The rows are inserted against their X_J, so Drugi is component 1 but comes second in the
    // list.
    ExecQuery(u"INSERT INTO SKLADNIK (Nazwa, X_J, Kod_POC, Kod_WPN, Kod_POB, Kod_WDN, Kod_RSK) "
              "VALUES ('Drugi',2,2,833,128,2,1), ('Pierwszy',1,1,65,0,0,1)"_s,
              true, 60);
    const auto names = [] {
        QStringList all;
        for (const ComponentDefinition &component : MmDM->components())
            all += component.Nazwa;
        return all.join(u',');
    };
    EXPECT_EQ(names(), u"Pierwszy,Drugi"_s);
    const auto second = MmDM->component(1);
    // 833 is 512 + 256 + 64 + 1 and is read as 897, which is 512 + 256 + 128 + 1. The 64 of the
    // other component stays.
    EXPECT_EQ(std::pair(second->Kod_WPN, MmDM->component(2)->Kod_WPN),
              std::pair(897, 65)); // P became M, once
    EXPECT_TRUE(MmDM->PobieracDaneZDanychDoNaliczen(*second, 1));
    // Kod_WDN 2 is the bit of group 2, so group 1 drops out once this flag is set, while group 2
    // stays.
    change(MmDM->GrupaDNT, {{u"Pokazywac"_s, true}});
    EXPECT_FALSE(MmDM->PobieracDaneZDanychDoNaliczen(*second, 1));
    EXPECT_TRUE(MmDM->PobieracDaneZDanychDoNaliczen(*second, 2));

    // The filter hides component 2 from the table only; the copy in memory must keep it and still
    // take over the change to component 1.
    MmDM->SkladnikT->SetFilter({}, u"[X_I]=1"_s);
    change(MmDM->SkladnikT, {{u"Nazwa"_s, u"Inny"}, {u"Definicja1"_s, u"calcgl(1,2,3)"}});
    EXPECT_EQ(names(), u"Pierwszy,Inny"_s);
    EXPECT_TRUE(MmDM->component(1)->seeksGoal && MmDM->IsSkladnik(u"Pierwszy"_s));
    EXPECT_EQ(second->Nazwa, u"Drugi"_s); // whoever holds a definition keeps it

    changeElsewhere(u"SKLADNIK"_s, u"UPDATE SKLADNIK SET Nazwa='Obcy' WHERE X_I=2"_s);
    // The copy stays as it was until someone asks for changes made elsewhere.
    EXPECT_EQ(names(), u"Pierwszy,Inny"_s);
    MmDM->lookForChangedDefinitions();
    EXPECT_EQ(names(), u"Obcy,Inny"_s);
    MmDM->SkladnikT->Delete();
    EXPECT_EQ(names(), u"Obcy"_s);
    MmDM->SkladnikT->RestoreFilter();
    EXPECT_EQ(names(), u"Obcy"_s);
    // The copy has to follow the transaction both ways, or it would keep a name that the server
    // has rolled back.
    MainVar::mainBinConnection->BeginTrans();
    ExecQuery(u"UPDATE SKLADNIK SET Nazwa='Cichy'"_s, true, 60);
    EXPECT_EQ(names(), u"Cichy"_s);
    MainVar::mainBinConnection->RollbackTrans();
    EXPECT_EQ(names(), u"Obcy"_s);
    // No counter of this table is raised, so the explicit Requery is what brings the new names.
    changeElsewhere(u"none"_s, u"UPDATE SKLADNIK SET Nazwa='Niepoliczony'"_s);
    MmDM->SkladnikT->Requery();
    EXPECT_EQ(names(), u"Niepoliczony"_s);
}

TEST_F(PayDefinitions, AFirmWithItsOwnDefinitionsComputesAndReportsByThem) {
    addComponent(u"Wspólna"_s, 1);
    // One amount for each of the server functions summed below: 70 from the contract, 5 from the
    // component and 300 from the field on a list, together 375.
    ExecQuery(u"INSERT INTO UMPRACA (X_ISkl01, X_01Wyliczony) VALUES (1, 70); "
              "INSERT INTO LISTA (Data_wyplaty) VALUES ('20240110'); "
              "INSERT INTO NPOZLIST (X_ILista, X_IZatrudnienie) VALUES (1,1); "
              "INSERT INTO POZLSKL (X_I_POZL, X_I_SKL, WW) VALUES (1,1,5); "
              "INSERT INTO POZLSYS (X_I_POZL, X_I_SYS, WW) VALUES (1,3,300)"_s,
              false, 60);
    const auto onServer = [](const QString &expression) {
        return selectValue(u"SELECT "_s + expression).toString().simplified();
    };
    const auto sumsOf = [&](QStringView component, QStringView field) {
        return onServer(
            u"dbo.fn_ANG_Skl(1,'%1',1) + dbo.fn_LP_DSkl('%1',1,0,0) + dbo.fn_LP_DSys('%2',1,0,0)"_s.arg(
                component, field));
    };
    // The option takes effect only after the firm is read again and the connection renewed.
    const auto keepOwn = [](bool own) {
        ExecQuery(u"UPDATE FIRM SET LocalDef=:Own"_s, {{u"Own"_s, own}}, true, 60);
        DM->FirmT->Requery();
        ASSERT_TRUE(RApi::ConnectDaneX(1));
    };
    keepOwn(true);
    EXPECT_EQ(sumsOf(u"Wspólna", u"Etat"), u"375"_s); // nothing is moved yet

    DM->FirmT->SetFilter({}, u"[X_I]=2"_s); // a host may leave the list of firms anywhere
    MmDM->SkladnikT->First();
    DM->FirmT->RestoreFilter();
    change(MmDM->SkladnikT, {{u"Nazwa"_s, u"Własna"}});
    ASSERT_TRUE(MmDM->PolaSysT->Locate(u"X_I"_s, 3));
    change(MmDM->PolaSysT, {{u"Nazwa"_s, u"Wymiar"}});
    EXPECT_EQ(MmDM->component(1)->Nazwa, u"Własna"_s);
    // The functions look up by name, so with its own definitions the firm finds the 375 under the
    // new names and 0 under the common ones.
    EXPECT_EQ(sumsOf(u"Własna", u"Wymiar"), u"375"_s);
    EXPECT_EQ(sumsOf(u"Wspólna", u"Etat"), u"0"_s);
    EXPECT_EQ(onServer(u"dbo.fn_UP_Wynagr(1)"_s), u"- Własna: 70.00"_s);

    keepOwn(false);
    // The renaming touched only the firm's own set, so the common names are back unchanged.
    EXPECT_EQ(MmDM->component(1)->Nazwa, u"Wspólna"_s);
    EXPECT_EQ(sumsOf(u"Wspólna", u"Etat"), u"375"_s);
}

TEST_F(PayDefinitions, ABonusIsReadFromTheLastTableOfThePeriod) {
    // The second place holds component 1, added below: 2.5 from January, 3.5 from October. The row
    // for September fills it too, but its X_SkladnikCount of 1 leaves that place out.
    ExecQuery(
        u"INSERT INTO PRACOWNK (Nazwisko, Skasowany) VALUES ('Nowak', 0); "
        "INSERT INTO HISTORIA (X_IPracownik, AktZatrudnienie, X_Default, Skasowany) VALUES (1, 1, 1, 0); "
        "INSERT INTO Donalicz (X_IAktZatrudnienie, OdDaty, DoDaty, X_SkladnikCount, X_ISkl02, Skl02) VALUES "
        "(1,'20230101',NULL,2,1,2.5), (1,'20230901','20230930',1,1,1), (1,'20231001',NULL,2,1,3.5)"_s,
        false, 60);
    PDM->PracownikT->Reopen();
    PDM->ZatrT->Reopen(true);
    const int points = addComponent(u"Punkty"_s, 99);
    const int kind = add(MmDM->GrupyPremiiT, {{u"X_X"_s, points}});
    EXPECT_EQ(MmDM->GrupyPremiiT[u"NazwaKolumny"].AsString() + u'/' +
                  MmDM->GrupyPremiiT[u"NazwaWiersza"].AsString(),
              u"Punkty/Kategoria zaszeregowania"_s);
    const auto day = [](int month, int number) { return encodeDate(2023, month, number); };
    for (const auto &[from, to] :
         {std::pair(day(1, 1), Variant::dateTime(day(6, 30))), std::pair(day(7, 1), Variant())})
        add(MmDM->TabelePremiiT, {{u"X_IPremii"_s, kind}, {u"Od"_s, Variant::dateTime(from)}, {u"Do"_s, to}});
    EXPECT_EQ(MmDM->TabelePremiiWKolT->RecordCount(), 4);
    change(MmDM->GrupyPremiiT, {{u"IL_Kolumn"_s, 4}, {u"IL_Wierszy"_s, 1}, {u"X_Y"_s, 0}});
    // Posting the table again fits its cells to the new size; the first table is not posted and
    // keeps its four.
    change(MmDM->TabelePremiiT, {{u"X_IPremii"_s, kind}});
    EXPECT_EQ(MmDM->TabelePremiiWKolT->RecordCount(), 6);

    // Each cell tells where it lies: hundreds for the table, tens for pozX, units for pozY.
    changeElsewhere(
        u"TabPremiiWKol"_s,
        u"UPDATE TabPremiiWKol SET wartosc=10*pozX+pozY+100*(SELECT COUNT(*) FROM TABELEPREMII T WHERE T.X_I<=X_ITabPremii)"_s);
    MmDM->lookForChangedDefinitions();
    const auto bonus = [&](TDateTime from, TDateTime to) {
        return MmDM->OdczytajWartosc_TabPremii(kind, from, to).toDouble();
    };
    // 2.5 points give column 2 and 3.5 below give column 4, so halves go to the even number. 121
    // is thus table 1, column 2, row 1.
    EXPECT_EQ(bonus(day(3, 1), day(3, 31)), 121);
    // The period touches both tables, and the later one decides.
    EXPECT_EQ(bonus(day(6, 15), day(7, 15)), 221);
    EXPECT_EQ(bonus(day(9, 1), day(9, 30)), 0); // the last row of that month lacks the component
    EXPECT_EQ(bonus(day(11, 1), day(11, 30)), 241);
    // No table covers 2022, which yields 0 and not an error.
    EXPECT_EQ(bonus(encodeDate(2022, 1, 1), encodeDate(2022, 1, 31)), 0);
    // The current second table takes its six cells along, and the four of the first remain.
    MmDM->TabelePremiiT->Delete();
    EXPECT_EQ(stored(u"SELECT COUNT(*) FROM TabPremiiWKol"_s), u"4"_s);
}
