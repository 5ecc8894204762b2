// Computing and storing a pay list of 6,000 positions, after a year of earlier lists: under 10 seconds. The
// time for a position should be the same among 600, in the whole list and one at a time.

#include "foundation/main_var.h"
#include "interface/r_api.h"
#include "interface/r_api_connect.h"
#include "interface/r_api_login.h"
#include "interface/r_api_pay_lists.h"
#include "interface/r_api_tables.h"
#include "payroll/pay_component_module.h"
#include "payroll/pay_list_module.h"
#include "payroll/system_fields/catalogue.h"
#include "support/installation.h"
#include "tables/rado_statements.h"

#include <benchmark/benchmark.h>

using namespace Qt::StringLiterals;

namespace {

// What lists of salaries usually have.
constexpr int usualFields[] = {
    SysField::TEtat,
    SysField::TDnUrlWyp,
    SysField::TSrDzUrlWyp,
    SysField::TWynagUrlWyp,
    SysField::TWynagUrlRazem,
    SysField::TWynagChorZakl,
    SysField::TWynagChorZaklRazem,
    SysField::TDnZas,
    SysField::TPodstWymER,
    SysField::TPodstWymCW,
    SysField::TPodstWymFP,
    SysField::TPodstWymFGSP,
    SysField::TSklZaklZUS_E,
    SysField::TSklZaklZUS_R,
    SysField::TSklZaklZUS_W,
    SysField::TSklZaklZUS,
    SysField::TSklFP,
    SysField::TSklFGSP,
    SysField::TPlacaBrutto,
    SysField::TPrzychodBrutto,
    SysField::TSklPracZUS_E,
    SysField::TSklPracZUS_R,
    SysField::TSklPracZUS_C,
    SysField::TSklPracZUS,
    SysField::TPodstWymZdr,
    SysField::TKasaChor,
    SysField::TKosztUzysk,
    SysField::TUlga26,
    SysField::TObnPodstOpodat26,
    SysField::TPodstOpodat,
    SysField::TUlgaPodat,
    SysField::TPodatDochNalicz,
    SysField::TKasaChorOdlicz,
    SysField::TPodatDoch,
    SysField::TPPKZaklPodst,
    SysField::TPPKPracPodst,
    SysField::TKomornikGlob,
    SysField::TPotrRazem,
    SysField::TPlacaNetto,
    SysField::TRachRoz1,
    SysField::TDoWyplaty,
};

// Two components, then these fields in the order in which a list computes them: for an INSERT.
struct Columns {
    QStringList slotNames, ids;
    QString index = u"0x0102"_s;

    Columns(int pay, int bonus)
        : slotNames{u"X_ISkl01"_s, u"X_ISkl02"_s}, ids{QString::number(pay), QString::number(bonus)} {
        for (const catalogue::Entry &field : catalogue::entries())
            if (std::ranges::count(usualFields, field.id) > 0) {
                const int slot = int(slotNames.size()) - 1;
                slotNames += u"X_ISys%1"_s.arg(slot, 3, 10, QChar(u'0'));
                ids += QString::number(field.id);
                index += QString::number(50 + slot, 16);
            }
    }
};

// Everybody has a contract with "Zasadnicza", a card for each month, and a position on twelve lists.
constexpr QStringView staffScript = uR"(
    BEGIN TRAN
    DECLARE @n int, @Month datetime
    SET @n = 0
    WHILE @n < %1 BEGIN
      INSERT INTO PRACOWNK (Nazwisko, Imie, Skasowany, Umowa_o_prace)
      VALUES ('Kowalska '+CAST(@n*7919 % 10007 AS varchar(9)), 'Żaneta', 0, 1)
      SET @n = @n + 1
    END
    INSERT INTO PracDane (X_IPracownik, Plec, Data_urodzenia) SELECT X_I, 0, '19850520' FROM PRACOWNK
    INSERT INTO US (X_IPracownik, Rozliczenie_PIT) SELECT X_I, 1 FROM PRACOWNK
    INSERT INTO PODLICZ (X_I_PRAC, GLOBAL, Koszty_uzyskania, Ulga_podatkowa) SELECT X_I, 1, 1, 1 FROM PRACOWNK
    INSERT INTO HISTORIA (X_IPracownik, AktZatrudnienie, X_Default, Od, X_IKalendarz, Skasowany)
    SELECT X_I, 1, 1, '20200101', 1, 0 FROM PRACOWNK
    INSERT INTO UMPRACA (X_IAktZatrudnienie, X_IPracownik, X_Sym, Status, Data_zawarcia_umowy,
                         Data_rozpoczecia_pracy, OkresOd, Etat_licznik, Etat_mianownik, Rodzaj_umowy,
                         X_SkladnikCount, X_ISkl01, X_01Zadany, X_01Wyliczony)
    SELECT X_I, X_IPracownik, 0, 0, Od, Od, Od, 1, 1, 0, 1, %2, 5000+X_I, 5000+X_I FROM HISTORIA
    SET @n = 0
    WHILE @n <= 12 BEGIN
      SET @Month = DATEADD(m, @n, '20230301')
      INSERT INTO NKART_PR (X_I, X_I_HISTORII, X_I_KALENDARZA, ROK, MIESIAC, NDP, DP, NGP, NGPK)
      SELECT @n * %1 + X_I, X_I, 1, YEAR(@Month), MONTH(@Month), 0x%5, 0x%6, 0x%7, 0x%7 FROM HISTORIA
      INSERT INTO Lista (X_IDefList, Numer, Od, Do, KpOd, KpDo, Data_wyplaty, Data_wyplaty_ZUS, Data_wyplaty_PIT,
                         Kartoteka_z_roku, Kartoteka_z_miesiaca, X_Data_kartoteki, Zamknieta, Korekta, Korekta2,
                         X_IKorLista, X_IKorLista2, X_Indeks, %8)
      VALUES (%4, CAST(@n+1 AS varchar(9)), @Month, DATEADD(m, 1, @Month)-1, @Month, DATEADD(m, 1, @Month)-1,
              DATEADD(m, 1, @Month)+9, DATEADD(m, 1, @Month)+9, DATEADD(m, 1, @Month)+9, YEAR(@Month), MONTH(@Month),
              @Month+14, 0, 0, 0, 0, 0, CAST(%10 AS binary(200)), %9)
      INSERT INTO NPOZLIST (X_ILista, X_IPracownik, X_IZatrudnienie, X_NZatr, Nazwisko, Imie, X_Indeks,
                            Kod_tytulu_ubezpieczenia)
      SELECT SCOPE_IDENTITY(), P.X_I, H.X_I, 0, P.Nazwisko, P.Imie, CAST(%10 AS binary(200)), '011000'
      FROM PRACOWNK P JOIN HISTORIA H ON H.X_IPracownik=P.X_I
      SET @n = @n + 1
    END
    INSERT INTO POZKART (X_I_KARTY, X_N, X_G, X_S) SELECT X_I, 2, NGP, 0 FROM NKART_PR
    INSERT INTO POZLSKL (X_I_POZL, X_IP, X_I_SKL, WZ, WW, NOM, WSP, KOREKTA)
    SELECT X_I, 1, %2, 5000, 5000, 5000, 1, 0 FROM NPOZLIST WHERE X_ILista<13
    INSERT INTO POZLSKL (X_I_POZL, X_IP, X_I_SKL, WZ, WW, NOM, WSP, KOREKTA)
    SELECT X_I, 2, %3, 500, 500, 500, 1, 0 FROM NPOZLIST WHERE X_ILista<13
    COMMIT)";

class Company {
public:
    explicit Company(int size) {
        RApi::libraryLoaded(
            {.programName = u"Bench", .settingsFile = u"Dididiz.ini", .programVersion = u"10.00"});
        if (!RApi::ConnectBin(installation.folder()) ||
            !RApi::LoginUser(u"ADMIN"_s, Installation::administratorPassword.toString()) ||
            !RApi::ConnectDaneX(1))
            throw Exception(MainVar::mainLastError);
        const int pay =
            addComponent(u"Zasadnicza"_s, ComponentKind::basicPay, ValueSource::firstEngagement, {});
        const int bonus = addComponent(u"Premia"_s, ComponentKind::oneOffPayment, 0, u"[%1]*0.1"_s.arg(pay));
        const Columns columns(pay, bonus);
        const QString slotNames = columns.slotNames.join(u','), ids = columns.ids.join(u',');
        ExecQuery(
            u"INSERT INTO DEFLIST (Nazwa, X_MAIN, X_DBL, X_NOKART, X_Indeks, %1) "
            u"VALUES ('Płace', 1, 0, 1, CAST(%2 AS binary(200)), %3)"_s.arg(slotNames, columns.index, ids),
            true, 60);
        const int definition = rado::firstValue(u"SELECT MAX(X_I) FROM DEFLIST"_s, {}, true)->toInt();
        installation.open(Installation::prefix.toString() + u"_dane_1"_s)
            ->execute(staffScript
                          .arg(QString::number(size), QString::number(pay), QString::number(bonus),
                               QString::number(definition), u"0300"_s.repeated(31), u"0200"_s.repeated(31),
                               u"E001"_s.repeated(31), slotNames, ids)
                          .arg(columns.index),
                      {}, {.timeoutSeconds = 0});
        if (RApi::OpenTable(u"PRACOWNICY"_s, false) == 0 || RApi::OpenTable(u"LISTY PŁAC"_s, false) == 0 ||
            RApi::OpenTable(u"POZYCJE LISTY"_s, false) == 0)
            throw Exception(MainVar::mainLastError);
        LDM->ListaT->Locate(u"X_I"_s, 13); // the newest, which nobody has computed yet
    }
    ~Company() { RApi::ApiFinalize(); }

    Installation installation;

private:
    static int addComponent(const QString &name, int kind, int source, const QString &formula) {
        RADOTable &components = *MmDM->SkladnikT;
        components.Reopen();
        components.Append();
        components[u"Nazwa"].SetAsString(name);
        components[u"Kod_RSK"].SetAsInteger(kind);
        components[u"Kod_POB"].SetAsInteger(source);
        components[u"Definicja"].SetAsString(formula);
        components.Post();
        return components[u"X_I"].AsInteger();
    }
};

// Of a list that nobody has computed yet.
void measure(benchmark::State &state, int positions, const std::function<void()> &compute) {
    for (auto _ : state)
        compute();
    // Of the least pay, 5,500.00, about 4,080.00 is left.
    const Variant paid =
        *rado::firstValue(u"SELECT COUNT(*) FROM POZLSYS V JOIN NPOZLIST P ON P.X_I=V.X_I_POZL "
                          u"WHERE P.X_ILista=13 AND V.X_I_SYS=:NetPay AND V.WW>4000"_s,
                          {{u"NetPay"_s, int(SysField::TPlacaNetto)}}, false);
    if (paid.toInt() != positions)
        state.SkipWithError(("not everybody was paid: " + MainVar::mainLastError.toStdString()).c_str());
    state.counters["each"] =
        benchmark::Counter(positions, benchmark::Counter::kIsRate | benchmark::Counter::kInvert);
}

void computeList(benchmark::State &state) {
    const int size = int(state.range(0));
    const Company company(size);
    measure(state, size, [] { LDM->pzlstPrzeliczWszystkichZListy(pwzlAloud, false, false, false); });
}
BENCHMARK(computeList)->Arg(600)->Arg(6'000)->Unit(benchmark::kMillisecond)->Iterations(1);

void computeOneByOne(benchmark::State &state) {
    const Company company(int(state.range(0)));
    const std::vector<int> positions =
        rado::firstColumn(u"SELECT TOP 300 X_I FROM NPOZLIST WHERE X_ILista=13 ORDER BY X_I"_s, {}, false);
    measure(state, int(positions.size()), [&] {
        for (const int position : positions)
            RApi::PrzeliczPozListy(position);
    });
}
BENCHMARK(computeOneByOne)->Arg(600)->Arg(6'000)->Unit(benchmark::kMillisecond)->Iterations(1);

} // namespace
