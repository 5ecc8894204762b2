// What every template can print of the rows that the host has chosen.

#include "documents/letter.h"
#include "documents/values/pay_columns.h"
#include "documents/values/payslip_lines.h"
#include "hr/administration_module.h"
#include "interface/r_api_documents.h"
#include "main/data.h"
#include "payroll/pay_component_module.h"
#include "payroll/pay_list.h"
#include "payroll/system_fields/system_field.h"

#include <QRegularExpression>
#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

template <typename Fixture>
struct Printing : WithLetter<Fixture> {
    void SetUp() override {
        Fixture::SetUp();
        ASSERT_TRUE(RApi::CreateMakiety()) << MainVar::mainLastError.toStdString();
        this->addLetter();
    }

    QString line(const QString &line) { return this->print({line}).join(u'\f'); }
};

using CommonValues = Printing<Staff>;

TEST_F(CommonValues, ComeFromTheHostsRows) {
    hire(u"Kos"_s);
    hire();
    employ(day(2024, 2, 1));
    for (const QStringView child : {u"Ala", u"Ola", u"Iga"})
        add(*PDM->DzieciT, {{u"Imie", child.toString()}, {u"Nazwisko", u"Nowak"_s}});
    PDM->DzieciT->Locate(u"Imie"_s, u"Ola"_s);

    EXPECT_EQ(line(u"#F_Nazwa#|#USR_Nazwa#|#P_Nazwisko#|#R_Imię#|#AZ_Od#"_s),
              DM->FirmT[u"Nazwa"].AsString() + u"|ADMIN|Nowak|Ola|01-02-2024"_s);
    // A walk over a master leaves its details where they were.
    EXPECT_EQ(print({u"#LOOP Pracownik#"_s, u"#P_Nazwisko# #R_Imię#"_s, u"#ENDLOOP#"_s}),
              QStringList(u"Kos Ola\nNowak Ola"_s));
    EXPECT_EQ(PDM->DzieciT[u"Imie"].AsString(), u"Ola");
}

TEST_F(CommonValues, AreThereForEveryCategoryWhateverTheHostHasOpened) {
    hire();
    for (const ctSet &looped : {ctSet(), RmlDM->DocCollection})
        for (size_t mode = 0; mode < ctCount; ++mode) {
            const auto &[prefix, description] = CategoryTable()[mode];
            const QStringList template_ =
                looped[mode]
                    ? QStringList{u"#LOOP %1#"_s.arg(description), u"#%1_Ide#"_s.arg(prefix), u"#ENDLOOP#"_s}
                    : QStringList(u"#%1_Ide#"_s.arg(prefix));
            EXPECT_EQ(refusalOf([&] { print(template_); }), QString()) << description.toStdString();
        }
    EXPECT_FALSE(RmlDM->CommonTags.contains(u"#USR_Hasło#"_s));
}

TEST_F(CommonValues, UnitsAreThoseOfTheEmployment) {
    const int office = add(*PDM->DzialT, {{u"Nazwa", u"Kadry"_s}});
    add(*PDM->DzialT, {{u"Nazwa", u"Magazyn"_s}});
    hire();
    change(*PDM->ZatrT, {{u"X_IDzial", 0}});
    EXPECT_EQ(line(u"#DZI_Nazwa#"_s), u"");
    change(*PDM->ZatrT, {{u"X_IDzial", office}});
    PDM->DzialT->TDataSet::SetFilter(u"Nazwa='Magazyn'"_s);
    PDM->DzialT->SetFiltered(true);
    EXPECT_EQ(line(u"#DZI_Nazwa#"_s), u"Kadry");
    EXPECT_EQ(PDM->DzialT[u"Nazwa"].AsString(), u"Magazyn");
}

TEST_F(CommonValues, FirmAndParametersAreThoseInForce) {
    ExecQuery(u"INSERT INTO FIRM (X_I, Nazwa) VALUES (77, 'Inna')"_s, true, 60);
    DM->FirmT->Requery();
    DM->FirmT->Last();
    EXPECT_EQ(line(u"#F_Nazwa#"_s), Installation::firmName);
    EXPECT_EQ(DM->FirmT[u"Nazwa"].AsString(), u"Inna");

    MmDM->ParametrPolaSysT->Reopen();
    MmDM->ParametrPolaSysT->First();
    EXPECT_EQ(line(u"#PRN_Ide# #PRN_Aktywny#"_s), u"%1 Tak"_s.arg(MmDM->activeParameterSet()->X_I));
}

TEST_F(CommonValues, FirmIsThatOfTheEmployerWhereEachIsAFirm) {
    const QScopedValueRollback several(MainVar::mainPracodawcy, true), apart(MainVar::mainPracAsFirm, true);
    ASSERT_TRUE(RApi::CreateMakiety()) << MainVar::mainLastError.toStdString();
    addLetter();
    ExecQuery(
        u"INSERT INTO FIRM (X_I, Nazwa, Miejscowosc, Imie_os_reprez) VALUES (77, 'Inna', 'Gdynia', 'Ewa')"_s,
        true, 60);
    DM->FirmT->Requery();
    const int employer = add(*BDM->PracodawcyT, {{u"Pracodawca", u"Inna"_s}, {u"X_IFirma", 77}});
    const QString firm = u"#F_Nazwa#, #F_Miejscowość#, #F_Pan/Pani#"_s;
    hire();
    change(*PDM->PracownikT, {{u"X_IPracodawcy", employer}});
    EXPECT_EQ(line(firm), u"Inna, Gdynia, Pani");
    change(*PDM->PracownikT, {{u"X_IPracodawcy", 0}});
    EXPECT_TRUE(line(firm).startsWith(Installation::firmName));
}

TEST_F(CommonValues, UsersTablesHaveTagsToo) {
    constexpr int basicData = 1;
    add(*DM->UserTablesT, {{u"NAME", u"Okulary"_s}, {u"TABLENAME", u"OKULARY"_s}, {u"KIND", basicData}});
    ASSERT_TRUE(RApi::ConnectDaneX(1) && RApi::CreateMakiety()) << MainVar::mainLastError.toStdString();
    addLetter();
    hire();
    RADOTable &glasses = *RADOTable::FindTableByName(u"OKULARY"_s);
    const QStringList rows = {QString::number(add(glasses, {})), QString::number(add(glasses, {}))};
    EXPECT_EQ(print({u"#LOOP Okulary#"_s, u"#DN1_Ide#"_s, u"#ENDLOOP#"_s}), QStringList(rows.join(u'\n')));
}

TEST_F(CommonValues, TagsOfUsersTablesStayWithThem) {
    constexpr int basicData = 1;
    const auto define = [&](const QString &name) {
        add(*DM->UserTablesT, {{u"NAME", name}, {u"TABLENAME", name.toUpper()}, {u"KIND", basicData}});
    };
    define(u"Buty"_s);
    define(u"Okulary"_s);
    ASSERT_TRUE(DM->UserTablesT->Locate(u"NAME"_s, u"Buty"_s));
    DM->UserTablesT->Delete();
    // For a moment the helmets are another kind of table, which must not free their number.
    define(u"Kaski"_s);
    change(*DM->UserTablesT, {{u"KIND", 2}});
    define(u"Kurtki"_s);
    ASSERT_TRUE(DM->UserTablesT->Locate(u"NAME"_s, u"Kaski"_s));
    change(*DM->UserTablesT, {{u"KIND", basicData}});
    ASSERT_TRUE(RApi::ConnectDaneX(1) && RApi::CreateMakiety()) << MainVar::mainLastError.toStdString();
    addLetter();
    hire();
    const QString glasses = QString::number(add(*RADOTable::FindTableByName(u"OKULARY"_s), {{u"X_P", 5}})),
                  helmets = QString::number(add(*RADOTable::FindTableByName(u"KASKI"_s), {}));
    EXPECT_EQ(line(u"#DN2_Ide# #DN3_Ide#"_s), glasses + u' ' + helmets);
}

TEST_F(CommonValues, AddressPeopleByTheirSex) {
    hire();
    const auto forms = [&](int sex) {
        change(*PDM->PracDaneT, {{u"Plec", sex}});
        return line(u"#D_Pana/Panią# #D_zwanym# #D_był/była#"_s);
    };
    EXPECT_EQ(forms(0), u"Panią zwaną była");
    EXPECT_EQ(forms(1), u"Pana zwanym był");

    const auto representative = [&](const QString &givenName) {
        change(*DM->FirmT, {{u"Imie_os_reprez", givenName}});
        return line(u"#F_Panem/Panią#|#F_BrakLogo#|#F_LogoFirmy#"_s);
    };
    EXPECT_EQ(representative(u"Maria"_s), u"Panią|Tak|");
    EXPECT_EQ(print({u"#LOOP Firma#"_s, u"#F_Pan/Pani#|#F_LogoFirmy#"_s, u"#ENDLOOP#"_s}),
              QStringList(u"Pani|"_s));
    EXPECT_EQ(representative(u""_s), u"Panem|Tak|");
}

TEST_F(CommonValues, EmploymentsLastUntilTodayOrTheirEnd) {
    MainVar::mainCurDate = day(2024, 6, 30);
    hire();
    const int first = employ(day(2024, 2, 1), day(2024, 3, 31));
    const int second = add(*PDM->ZatrT, {{u"Od", day(2024, 4, 1)}, {u"Do", Variant()}});
    PDM->ZatrT->Locate(u"X_I"_s, first);
    lockByAnotherUser(u"HISTORIA", second);
    EXPECT_EQ(line(u"#AZ_Okres_do_urlopu#"_s).trimmed(), u"2M 0D");
    EXPECT_EQ(PDM->ZatrT[u"X_I"].AsInteger(), first);
    ExecQuery(u"DELETE FROM LOCKS"_s, true, 60);
    PDM->ZatrT->Locate(u"X_I"_s, second);
    EXPECT_EQ(line(u"#AZ_Okres_do_urlopu#"_s).trimmed(), u"3M 0D");
}

TEST_F(CommonValues, LengthsOfEmploymentsKeepToTheirRule) {
    hire();
    employ(day(2024, 2, 1), day(2024, 3, 31));
    change(*PDM->ZatrT, {{u"Zaliczyc_do_stazu", false}, {u"Zaliczyc_do_urlopu", true}});
    add(*PDM->OkresZatrT, {{u"Od", day(2024, 3, 1)}, {u"Do", day(2024, 3, 10)}, {u"Pomn_staz_urlop", true}});
    const QString lengths = u"SELECT Okres_do_stazu, Okres_do_urlopu FROM HISTORIA"_s;
    const QStringList before = stored(lengths);
    EXPECT_EQ(line(u"#AZ_Okres_do_stazu#|#AZ_Okres_do_urlopu#"_s).remove(u' '), u"\u00A0|1M20D");
    EXPECT_EQ(stored(lengths), before);
}

TEST_F(CommonValues, SayWhatWorkWasAgreed) {
    hire();
    employ(day(2024, 2, 1));
    const int tester = add(*BDM->StanowiskaT, {{u"Nazwa", u"Tester"_s}, {u"NazwaUmowa", u"<tester>"_s}});
    add(*PDM->UmPracaT, {{u"Data_zawarcia_umowy", day(2024, 2, 1)}, {u"X_IStanowiska", tester}});
    EXPECT_EQ(line(u"#UP_N_Stanowisko#: #UP_N_Rodzaj_pracy#"_s),
              u"&lt;tester&gt;: stanowisko: <b>&lt;tester&gt;</b>");
}

struct PositionValues : Printing<PayList> {
    // The texts of a table's cells.
    QString cells(const QString &template_) {
        return line(template_).replace(QRegularExpression(u"<[^>]+>"_s), u" "_s).simplified();
    }
};

TEST_F(PositionValues, StandInTheColumnsOfTheList) {
    compute();
    EXPECT_EQ(cells(u"#PZL_Skladniki_listy_nazwa#"_s), u"Zasadnicza Premia Podst.wym.skł.E-R");
    EXPECT_EQ(cells(u"#PZL_Skladniki_listy_wartość#"_s), u"5 000,00 500,00 5 000,00");
    EXPECT_EQ(line(u"#SKL_Premia#|#SYS_Podst.wym.skł.E-R#|#SKL_Nieznany#"_s),
              u"500,00|5\u00A0000,00|#SKL_Nieznany#");
    LDM->PozListT->Close(); // the host hasn't opened it
    EXPECT_EQ(line(u"#SKL_Premia#"_s), u"500,00");

    hire(u"Lis");
    conclude(day(2020, 1, 1), 0, 7000);
    enter();
    compute();
    const auto looped = [&](const QString &tag, const QString &behind) {
        return print({u"#LOOP Pozycje listy płac#"_s, tag + u';', u"#ENDLOOP#"_s, behind})
            .join(u'\f')
            .replace(QRegularExpression(u"<[^>]+>"_s), u" "_s)
            .simplified();
    };
    EXPECT_EQ(looped(u"#PZL_Skladniki_listy_wartość#"_s, u"#PZL_Skladniki_listy_suma#"_s),
              u"5 000,00 500,00 5 000,00 ; 7 000,00 700,00 7 000,00 ; 12 000,00 1 200,00 12 000,00");
    EXPECT_EQ(looped(u"#PZL_Skladniki_listy_nazwa#"_s, {}).count(u"Premia"_s), 2);
}

TEST_F(PositionValues, PayOfTheContractIsForThoseWhoMaySeeIt) {
    const QString template_ = u"#UPZ_Zasadnicza#|#UPW_Zasadnicza#|#UPZ_Premia#"_s;
    EXPECT_EQ(line(template_), u"5\u00A0000,00|5\u00A0000,00|\u00A0");
    const QScopedValueRollback withoutRights(MainVar::mainUserRights, -1);
    EXPECT_EQ(line(template_), u"\u00A0|\u00A0|\u00A0");
}

QString namesOfColumns() {
    QStringList names;
    for (const TKolSkl &column : KolSkl)
        names += column.nazwa;
    return names.join(u'|');
}

TEST_F(PositionValues, ColumnsAreThoseOfTheDefinitionThatWasAskedFor) {
    const int ofList = LDM->ListaT[u"X_IDefList"].AsInteger();
    const int other = define(u"Premie"_s, {bonus}, {SysField::TPrzychodBrutto, SysField::TPotrRazem});
    PrepareKolSklLista(ofList);
    EXPECT_EQ(namesOfColumns(), u"Zasadnicza|Premia|Podst.wym.skł.E-R");
    EXPECT_EQ(KolSklSection1End, noSectionEnd);
    PrepareKolSklLista(other);
    EXPECT_EQ(KolSkl.size(), 3u);
    EXPECT_EQ(KolSklSection1End, 1);
    EXPECT_EQ(KolSklSection2End, 2);
    PrepareKolSkl();
    EXPECT_EQ(KolSkl.size(), 5u);

    DM->WriteLocalDefProgramIniString(u"Wydruki plac"_s, u"R11"_s, u"Podst.wym.skł.E-R"_s);
    DM->WriteLocalDefProgramIniString(u"Wydruki plac"_s, u"R12"_s, u"Nieznane"_s);
    PrepareKolSklLista(ofList);
    EXPECT_EQ(KolSklSection1End, 2);
    EXPECT_EQ(KolSklSection2End, noSectionEnd);

    DM->WriteLocalDefProgramIniString(u"Wydruki plac"_s, u"R12"_s, {}); // as in a firm that names no fields
    PrepareKolSklLista(other);
    EXPECT_EQ(KolSklSection1End, 1);
    EXPECT_EQ(KolSklSection2End, 2);
}

TEST_F(PositionValues, PayslipLeavesOutWhatALaterListPaysAnew) {
    PrepareKolSkl();
    const auto paid = [](const temp_list &line, const LaterCorrections &corrections) {
        PayslipLines lines = emptyPayslip();
        AddPasekLine(lines, line, corrections);
        double sum = 0;
        for (const temp_list &each : lines)
            sum += each.wartosc + each.wartosc_z;
        return sum;
    };
    const LaterCorrections corrected = {.any = true}, adjusted = {.any = true, .adjusts = true};
    const temp_list leaveDays = {.idsys = systemField(SysField::TDnEkwiwUrl).nr_pola,
                                 .nazwa = u"Dni"_s,
                                 .wartosc = 3},
                    premium = {.idskl = bonus, .nazwa = u"Premia"_s, .wartosc = 500, .wartosc_z = 10};
    EXPECT_EQ(paid(leaveDays, corrected), 3);
    EXPECT_EQ(paid(leaveDays, adjusted), 0);
    EXPECT_EQ(paid(premium, {}), 510);
    EXPECT_EQ(paid(premium, corrected), 500);
    MmDM->SkladnikT->Locate(u"X_I"_s, bonus);
    change(*MmDM->SkladnikT, {{u"Kod_KORZB", 1}});
    EXPECT_EQ(paid(premium, corrected), 0);
}

} // namespace
