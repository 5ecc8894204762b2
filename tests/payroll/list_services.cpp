// What the pay-list module does for hosts beside the lists themselves.

#include "main/data.h"
#include "payroll/system_fields/system_field.h"
#include "payroll/with_lists.h"
#include "tables/rado_buffer.h"

using namespace Qt::StringLiterals;

TEST_F(WithLists, FieldsComputeWithTheRatesOfTheDayOfPayment) {
    ExecQuery(u"DELETE FROM PARAM_PS; INSERT INTO PARAM_PS (Od, Do, Min_kraj) VALUES "
              u"('2023-01-01','2023-12-31',3600), ('2024-01-01','2024-12-31',4300)"_s,
              true, 60);
    MmDM->ParametrPolaSysT->ForceReopen();
    MmDM->lookForChangedDefinitions();
    define(u"Główna"_s, {basicPay});
    const auto minimum = [] { return MmDM->setInFields()[u"Min_kraj"].toDouble(); };
    const auto active = [] { return DM->ReadUserIniInt(u"Parametry"_s, u"Aktywny"_s, -1); };
    const auto sets = *MmDM->parameterSets();

    const int earlier = addList(day(2023, 5, 10));
    LDM->CheckActiveParameters(true);
    EXPECT_EQ(std::tuple(minimum(), active(), LDM->LastListaId), std::tuple(3600, sets[0].X_I, earlier));
    addList(day(2024, 5, 10));
    LDM->CheckActiveParameters(true);
    EXPECT_EQ(std::tuple(minimum(), active()), std::tuple(4300, sets[1].X_I));

    // A set that is changed or chosen elsewhere counts for a list that was checked before.
    MmDM->storeParameters(sets[1].X_I, {{u"Min_kraj"_s, Money::fromInteger(4500)}});
    LDM->CheckActiveParameters(true);
    EXPECT_EQ(minimum(), 4500);
    MmDM->passToFields(sets[0]);
    LDM->CheckActiveParameters(true);
    EXPECT_EQ(minimum(), 4500);

    // Without a set for its day a list has the last one before, whichever list was looked at.
    LDM->ListaT->Locate(u"X_I"_s, earlier);
    LDM->CheckActiveParameters(true);
    EXPECT_EQ(minimum(), 3600);
    const int later = addList(day(2030, 5, 10));
    LDM->CheckActiveParameters(true);
    EXPECT_EQ(std::tuple(minimum(), LDM->LastListaId), std::tuple(4500, later));
    add(*MmDM->ParametrPolaSysT, {{u"Od", day(2025, 1, 1)}, {u"Min_kraj", 4700}});
    LDM->CheckActiveParameters(true);
    EXPECT_EQ(minimum(), 4700);
}

TEST_F(WithLists, EmployeesAndListsAreMarkedByTheirPositions) {
    const int nowak = PDM->PracownikT[u"X_I"].AsInteger(), other = hire(u"Lis"), none = hire(u"Ryś");
    define(u"Główna"_s, {basicPay});
    const int first = addList(day(2024, 4, 10)), second = addList(day(2024, 5, 10));
    ExecQuery(u"INSERT INTO NPOZLIST (X_ILista, X_IPracownik, X_IZatrudnienie) "
              u"VALUES (%1,%3,1), (%2,%3,1), (%1,%4,2)"_s.arg(first)
                  .arg(second)
                  .arg(nowak)
                  .arg(other),
              false, 60);
    const auto marked = [](RADOTable &table) {
        std::set<int> keys;
        for (table.First(); !table.Eof(); table.Next())
            if (table.SelectedRecord())
                keys.insert(table[u"X_I"].AsInteger());
        return keys;
    };
    RADOTable &employees = *PDM->PracownikT, &lists = *LDM->ListaT;
    using Keys = std::set<int>;
    lists.Locate(u"X_I"_s, first);
    LDM->HightlightPracFromList();
    EXPECT_EQ(marked(employees), (Keys{nowak, other}));
    lists.Locate(u"X_I"_s, second);
    LDM->UnhightlightPracFromList();
    EXPECT_EQ(marked(employees), Keys{other});
    employees.Locate(u"X_I"_s, none);
    employees.SelectRecord();
    LDM->HightlightOnlyPracFromList();
    EXPECT_EQ(marked(employees), Keys{nowak});
    LDM->UnhighlightAllPrac();
    EXPECT_EQ(marked(employees), Keys{});

    employees.Locate(u"X_I"_s, nowak);
    LDM->HighlightListFromPrac();
    EXPECT_EQ(marked(lists), (Keys{first, second}));
    employees.Locate(u"X_I"_s, other);
    LDM->HighlightOnlyListFromPrac();
    EXPECT_EQ(marked(lists), Keys{first});
    LDM->UnhighlightListFromPrac();
    EXPECT_EQ(marked(lists), Keys{});
}

TEST_F(WithLists, HostsSelectPositionsByUnitsAndRights) {
    const auto where = [](const QString &fromDepartment, const QString &toDepartment, const QString &branch) {
        return LDM->WherePozList(branch, {}, fromDepartment, toDepartment, {}, {}, {}, {}, {}, {}, {});
    };
    const QString all = u"(A.[X_I]>0) "_s;
    add(*PDM->DzialT, {{u"Nazwa", u"Biuro"_s}});
    const QString order = PDM->DzialT[u"X_J"].AsString();
    MainVar::mainExDzial = false;
    EXPECT_EQ(where({}, {}, u"Biuro"_s), all);
    EXPECT_EQ(where(u"Biuro"_s, u"Nikt"_s, {}),
              all + u"AND (F.[X_J]>='%1') AND (F.[X_J]<='1999999999') "_s.arg(order));

    define(u"Główna"_s, {basicPay});
    const int list = addList(day(2024, 4, 10));
    ExecQuery(
        u"INSERT INTO NPOZLIST (X_ILista, X_IPracownik, X_IDzial) VALUES (%1,1,5), (%1,1,6)"_s.arg(list),
        false, 60);
    LDM->PozListT->RFilter = u"([@IDzial] in (5))"_s;
    LDM->ListaT->RFilter = u"([@JRejestr]>=0)"_s;
    EXPECT_EQ(stored(u"SELECT A.[X_I] FROM "_s + LDM->FromPozList() + u"WHERE "_s + LDM->RightsPozList()),
              QStringList{u"1"_s});

    RADOTable &employees = *PDM->PracownikT;
    const std::pair<QString, QString> filters[] = {
        {u"[X_I]=0"_s, {}},
        {u"(1=1) AND ([X_I]>1)"_s, {}},
        {u"[X_IDzial]=5"_s, u"[X_IDzial]=5"_s},
        {u"([X_IDzial]=5 AND (1=1)) AND ([X_I]>1)"_s, u"([X_IDzial]=5)"_s},
        {u"([X_IDzial]=5) AND (1=1)"_s, u"([X_IDzial]=5)"_s},
    };
    for (const auto &[filter, positions] : filters) {
        employees.CFilter = filter;
        EXPECT_EQ(LDM->MakePozListFilter(), positions) << filter.toStdString();
    }
    employees.CFilter.clear();
}

TEST_F(WithLists, TemplatesAndPrintSettingsAreChecked) {
    const ModuleTable templates = LDM->SzablonT;
    const std::pair<QStringView, QStringView> missing[] = {
        {u"X_IGrupaSzabl", u"Brak zestawu szablonów"}, {u"X_IDefList", u"Brak definicji listy"},
        {u"X_IRejestr", u"Brak rejestru listy"},       {u"X_IRodzaj", u"Brak rodzaju listy"},
        {u"Przel", u"Brak rachunku bankowego"},
    };
    templates->Reopen();
    templates->Append();
    for (const auto &[column, refusal] : missing) {
        EXPECT_EQ(refusalOf([&] { templates->Post(); }), column == u"Przel" ? QString() : refusal.toString());
        if (templates->State() == TDataSetState::Browse)
            templates->Edit();
        templates->FieldByName(column).SetValue(1);
    }
    EXPECT_EQ(refusalOf([&] { templates->Post(); }), u"Brak rachunku bankowego"_s);
    templates->Cancel();
    EXPECT_EQ(templates[u"MiesWyplaty"].DisplayText(), u"Miesiąc"_s);
    change(*templates, {{u"Przel", false}, {u"DzienWyplaty", 10}});
    templates->Buffer->SaveRecord();
    templates->_FromBufInsert = true;
    add(*templates, {{u"Nazwa", u"Kopia"_s}});
    EXPECT_EQ(templates[u"DzienWyplaty"].AsInteger(), 10);

    const int definition = define(u"Główna"_s, {basicPay}, {}, {{u"Il_kol", 50}, {u"Forma", 1}});
    EXPECT_THROW(change(*LDM->DefListT, {{u"Il_kol", 51}}), Exception);
    addList(day(2024, 4, 10));
    LDM->TmpListaT->First();
    EXPECT_EQ(std::tuple(LDM->GetPrintListKol(), LDM->GetPrintListTab()), std::tuple(16, false));
    LDM->DefListT->Locate(u"X_I"_s, definition);
    change(*LDM->DefListT, {{u"Indywid", true}});
    EXPECT_EQ(std::tuple(LDM->GetPrintListKol(), LDM->GetPrintListTab()), std::tuple(50, true));
}

TEST_F(WithLists, TheInstallationGetsRoomForMoreComponentsOnce) {
    const Finally usual([] {
        ComponentSlots::MaxSkladnik = 50;
        ComponentSlots::MaxPola = 150;
    });
    const int definition = define(u"Główna"_s, {basicPay}, {SysField::TPlacaBrutto});
    const int list = addList(day(2024, 4, 10));
    const auto codes = [&] { return LDM->ListaT[u"X_Indeks"].AsBytes().first(2).toHex().toStdString(); };
    EXPECT_EQ(codes(), "0133");
    LDM->EnhanceMaxPola();
    EXPECT_EQ(MainVar::mainLastInfo, u"Powiększono liczbę składników w 2 rekordach"_s);
    EXPECT_TRUE(
        refusalOf([] {
            LDM->ListaT->Reopen();
        }).endsWith(u"Liczba składników w tabeli Lista nie zgadza się z zadeklarowaną ilością (50)"_s));
    LDM->CheckMaxPola();
    LDM->ListaT->Reopen();
    EXPECT_EQ(codes(), "0164");
    EXPECT_EQ(LDM->ListaT[u"X_I"].AsInteger(), list);
    EXPECT_EQ(LDM->definition(definition)->layout.columns(),
              (std::vector<ListColumn>{{rpSkladnik, 1}, {rpSystemowe, 1}}));
    LDM->EnhanceMaxPola();
    EXPECT_EQ(MainVar::mainLastInfo, u"Liczba składników została już wcześniej powiększona"_s);
}
