#include "main/firms/owner_zus_upkeep.h"

#include "foundation/main_var.h"
#include "foundation/sql_helpers.h"
#include "tables/description/upkeep.h"
#include "tables/rado_table.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

namespace {

constexpr QStringView copiedFlags[] = {u"Ubezp_E", u"Ubezp_R", u"Ubezp_C", u"Ubezp_W",   u"Ubezp_Z",
                                       u"FGSP",    u"PStInd",  u"PStObn",  u"Przekr_E_R"};
constexpr QStringView copiedValues[] = {
    u"Prawo_do_emer_renty", u"Grupa_inwalidzka",    u"Kod_tytulu_ubezpieczenia",
    u"Ilosc_skladek",       u"Ilosc_skladek_zdrow", u"Podstawa_E_R",
    u"Podstawa_C_W",        u"Podstawa_Zdr",        u"Przychod_ub_rok",
    u"DochUbRok",           u"KPodPrzychod",        u"KPodDochod",
    u"RyczPrzychod",        u"RyczDochod",          u"ZasOgPrzychod",
    u"ZasOgDochod"};

enum TaxForm { scale = 1, flatTax, taxCard, lumpSum, noForm }; // FormaOpodatkowania

// Filled, when it is created, in the periods of its form of taxation.
struct LaterColumn {
    QStringView name;
    TaxForm form;
    QStringView movedFrom = {};                      // none: it is the form's flag
    std::initializer_list<TaxForm> withoutYear = {}; // forms that lose the yearly sums of the lump sum
};

constexpr LaterColumn laterZusColumns[] = {
    {u"FOSkala", scale},
    {u"FOLiniowy", flatTax},
    {u"FOKarta", taxCard},
    {u"FORyczalt", lumpSum},
    {u"FOBezFormy", noForm},
    {u"DochodMCLiniowy", flatTax, u"DochodMc", {flatTax, scale}},
    {u"SkladkaZdrowNaleznaLin", flatTax, u"SkladkaZdrowNalezna"},
    {u"Podstawa_ZdrLin", flatTax, u"Podstawa_Zdr"},
    {u"SkladkaZdrowNaleznaKarta", taxCard, u"SkladkaZdrowNalezna", {taxCard}},
    {u"Podstawa_ZdrKarta", taxCard, u"Podstawa_Zdr"},
    {u"Podstawa_ZdrRyczalt", lumpSum, u"Podstawa_Zdr"},
    {u"SkladkaZdrowNaleznaRyczalt", lumpSum, u"SkladkaZdrowNalezna"},
    {u"Podstawa_ZdrBezFormy", noForm, u"Podstawa_Zdr", {noForm}},
    {u"SkladkaZdrowNaleznaBezFormy", noForm, u"SkladkaZdrowNalezna"},
};

void giveEachOwnerAPeriod() {
    QString columns = u"[X_IOwner], [DataOd], [PodstPrzych], [PodstSkladek]"_s;
    QString values = u"[X_I], :First, ISNULL([GenRcaDra], 0), [Najnizsza_podstER]"_s;
    for (const QStringView flag : copiedFlags) {
        columns += u", [%1]"_s.arg(flag);
        values += u", ISNULL([%1], 0)"_s.arg(flag);
    }
    for (const QStringView column : copiedValues) {
        columns += u", [%1]"_s.arg(column);
        values += u", [%1]"_s.arg(column);
    }
    changeRows(commonDatabase, u"INSERT INTO OWNERZUS (%1) SELECT %2 FROM Owners"_s.arg(columns, values),
               {{u"First"_s, Variant::dateTime(firstDayOfOwnerZus())}});
}

void updatePeriods(TaxForm form, const QString &assignments) {
    changeRows(commonDatabase, u"UPDATE OWNERZUS set %1 where [FormaOpodatkowania]=:Form"_s.arg(assignments),
               {{u"Form"_s, int(form)}});
}

void fill(const LaterColumn &column) {
    updatePeriods(column.form, column.movedFrom.isEmpty()
                                   ? u"[%1]=1"_s.arg(column.name)
                                   : u"[%1]=[%2], [%2]=0.00"_s.arg(column.name, column.movedFrom));
    for (const TaxForm form : column.withoutYear)
        updatePeriods(form,
                      u"[Przychod_biez_rok]=0.00, [SkladkaZdrowRok]=0.00, [SkladkaZdrowNalezRok]=0.00"_s);
}

} // namespace

void prepareOwnerZusTable(RADOTable &periods, RADOTable &owners) {
    if (MainVar::NoCreate || periods.NoLocalCreate)
        return;
    if (!periods.TableExists())
        owners._DoBeforeOpen(); // some of the columns to copy came later themselves
    // As one step: what was created but not filled would never be filled.
    inTransaction(commonDatabase, [&] {
        if (periods.CreateTable(false))
            giveEachOwnerAPeriod();
        for (const LaterColumn &column : laterZusColumns)
            if (upkeep::addColumn(periods, column.name))
                fill(column);
    });
}
