#include "legacy/data/table_upkeep.h"

#include "hr/administration_module.h"
#include "legacy/data/assessment_keys.h"
#include "legacy/data/joined_handlers.h"
#include "main/local_copy.h"
#include "tables/description/table_data.h"
#include "tables/description/upkeep.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

namespace {

enum class Make { nothing, empty, withCommonRows }; // where the database lacks the table

struct Filling {
    QStringView column, statement; // which runs when the column was missing
};

// The steps of a component run in this order.
struct Upkeep {
    QStringView component; // with its module: u"DM.BankT"
    Make make = Make::nothing;
    tables::List<QStringView> drop = {}, widen = {}, add = {};
    tables::List<Filling> fill = {}; // columns to add
    bool index = false;
    void (*also)(RADOTable &table) = nullptr;
};

constexpr tables::List<QStringView> unusedMark = {u"X_UC"};

void addLaterComponents(RADOTable &data) {
    for (int number = 41; number <= 50; ++number)
        for (const QString &name : {u"X_ISkl%1"_s, u"Skl%1"_s})
            upkeep::addColumn(data, name.arg(number));
}

// Nothing reads them but statements of users.
void addUnitsOfParticipants(RADOTable &participants) {
    for (const QString &unit : {u"X_JOddzial"_s, u"X_JDzial"_s, u"X_JZespol"_s})
        if (participants.CreateField(unit, TFieldType::Integer, 0, false, 0, false))
            changeRows(u"UPDATE KARTSZK SET [%1]=COALESCE((SELECT A.[%1] FROM PRACOWNK A WHERE "
                       u"A.[X_I]=KARTSZK.[X_IPracownika]),0)"_s.arg(unit));
}

void repairStaffing(RADOTable &) {
    if (BDM)
        BDM->CheckHRStanow();
}

// A further component is a row here.
constexpr Upkeep stepsOfComponents[] = {
    {.component = u"DM.MailBookT", .make = Make::empty, .add = {u"X_P"}},
    {.component = u"DM.BankT", .drop = unusedMark, .add = {u"Swift", u"Zagr"}},
    {.component = u"DM.tblGMN", .index = true},
    {.component = u"DM.tblWOJ", .index = true},
    {.component = u"DM.UrzSkarbT", .drop = unusedMark, .widen = {u"Nazwa_1"}},
    {.component = u"DM.MailBoxT", .make = Make::empty},
    {.component = u"DM.UserColAttrT", .make = Make::empty},

    {.component = u"KDM.KontrT", .drop = unusedMark, .add = {u"Subkonto"}},
    {.component = u"KDM.LkKontrT", .add = {u"Subkonto"}},

    {.component = u"ZDM.PozBoT1", .add = {u"WYJ"}},
    {.component = u"ZDM.PozPotrcnT",
     .add = {u"KOR"},
     .fill = {{u"X_IKomornik", u"UPDATE POZ_POTR SET [X_IKomornik]=(SELECT A.[X_IKomornik] FROM POTRCN A "
                               u"WHERE A.[X_I]=POZ_POTR.[X_I_POTR])"}}},
    {.component = u"ZDM.AkordT", .add = {u"X_P"}},
    {.component = u"ZDM.PozKomorT", .add = {u"KWOTAZUS"}},

    {.component = u"BDM.tblZdarzenia", .make = Make::empty},
    {.component = u"BDM.tblEwidZdarz", .make = Make::empty},
    {.component = u"BDM.RejestrPracT", .make = Make::empty},
    {.component = u"BDM.ST_RodzKursT", .make = Make::empty},
    {.component = u"BDM.tblSkladOkr", .make = Make::empty},
    {.component = u"BDM.RodzajeBadanT", .make = Make::empty},
    {.component = u"BDM.RodzajeKwalifikacjiT", .make = Make::empty},
    {.component = u"BDM.ZestawyKwalifikacjiT", .make = Make::empty},
    {.component = u"BDM.Doch_swiadczT", .make = Make::empty},
    {.component = u"BDM.NagrodyT", .add = {u"WYPL_NA_KOL_L", u"X_I_POZ_LISTY", u"X_I_LISTY", u"Od", u"Do"}},
    {.component = u"BDM.KartSzkolenLockT", .add = {u"Status"}, .also = addUnitsOfParticipants},
    {.component = u"BDM.RejestrUZT", .drop = unusedMark, .add = {u"X_IRodzKoszt"}},
    {.component = u"BDM.KartSzkolenT", .add = {u"Status", u"Zatwierdzil_wniosek", u"Data_zatw"}},
    {.component = u"BDM.DoNaliczT", .add = {u"X_IGrupaDN"}, .also = addLaterComponents},
    {.component = u"BDM.GrafikPDzienT",
     .add = {u"GWE", u"GWY", u"NPLUS", u"NMINUS", u"KWEPLUS", u"KWEMINUS", u"KWYPLUS", u"KWYMINUS",
             u"KOREKTA"}},
    {.component = u"BDM.GrafikPPlanyT", .add = {u"LStan"}},
    {.component = u"BDM.ST_ZespolT", .add = {u"X_IDzialu2", u"X_IOddzialu2"}, .also = repairStaffing},
    {.component = u"BDM.ST_OddzialT", .also = repairStaffing},
    {.component = u"BDM.HRStanowT", .also = repairStaffing},
    {.component = u"BDM.OcenaT",
     .add = {u"OcenaPrzel", u"OcenaPrzelDod", u"OcenaPrac", u"OcenaPracDod", u"OcenaOdnPrzel",
             u"OcenaOdnPrzelDod", u"OcenaOdnPrac", u"OcenaOdnPracDod", u"OcenaPrzelProc",
             u"OcenaPrzelDodProc", u"OcenaPracProc", u"OcenaPracDodProc"},
     .also = numberAssessmentsByProgram},
    {.component = u"BDM.Kart_swiadczeniaT",
     .add = {u"Status", u"Zatwierdzil_wniosek", u"Data_zatw", u"X_ICr1", u"X_ICr2", u"X_ICr3", u"X_ICr4",
             u"X_ICr5", u"X_IDochody"}},

    {.component = u"JDM.RejestrDT", .widen = {u"Uklad_numeru"}, .add = {u"Nakl"}},
    {.component = u"JDM.BiblWydDelT", .make = Make::empty},

    {.component = u"PDM.UmDzieloT",
     .drop = unusedMark,
     .widen = {u"X_Uklad", u"Numer"},
     .add = {u"X_IZlec", u"FEP"},
     .fill = {{u"Do_podst_chor", u"UPDATE UMDZIELO SET [Do_podst_chor]=[Pracownik_wlasny]"}},
     .also = [](RADOTable &contracts) { contracts.AutoTransactBuffer = false; }},
    {.component = u"PDM.RatyUmDzT", .add = {u"W"}},
    {.component = u"PDM.UmOrgT",
     .drop = unusedMark,
     .add = {u"ZUS", u"KasaChor", u"Kod_tytulu_ubezpieczenia", u"FP"}},
    {.component = u"PDM.KursyBHPT", .drop = unusedMark, .add = {u"Instr_stan_od", u"Instr_stan_do"}},
    {.component = u"PDM.ST_DzialT", .add = {u"X_IDzialu2", u"X_IOddzialu2"}, .also = repairStaffing},

    {.component = u"LDM.RejestrT", .drop = unusedMark},
    {.component = u"LDM.GrupaSzablT", .make = Make::empty},

    {.component = u"dtmTabele.tblZlec", .drop = unusedMark, .add = {u"Nr"}},

    {.component = u"MmDM.PracAlertsT",
     .make = Make::withCommonRows,
     .add = {u"X_JODDZIALOD", u"X_JODDZIALDO", u"X_JDZIALOD", u"X_JDZIALDO", u"X_JZESPOLOD", u"X_JZESPOLDO",
             u"X_IGRUPA", u"ZATRONLY", u"AKTYWNY", u"DURATION"}},
    {.component = u"MmDM.RightsAlertsT", .make = Make::withCommonRows},
    {.component = u"MmDM.ExpDekrT",
     .make = Make::empty,
     .add = {u"MPK_2", u"WYROZNIK", u"PRZEKROJ4", u"PRZEKROJ5"}},

    {.component = u"PrzDM.RodzajeT", .drop = unusedMark},
    {.component = u"PrzDM.TmpRodzajeT", .drop = unusedMark},
};

void bringUpToDate(RADOTable &table, const Upkeep &steps) {
    if (steps.make == Make::empty)
        table.CreateTable(false);
    else if (steps.make == Make::withCommonRows)
        makeLocalCopy(table);
    for (const QStringView column : steps.drop)
        table.DropField(column.toString(), false);
    for (const QStringView column : steps.widen)
        upkeep::widen(table, column);
    upkeep::addColumns(table, steps.add);
    for (const Filling &filling : steps.fill)
        if (upkeep::addColumn(table, filling.column))
            changeRows(filling.statement.toString());
    if (steps.index)
        upkeep::addIndexes(table);
    if (steps.also)
        steps.also(table);
}

} // namespace

void addEarlierUpkeep(const TDataModule &module) {
    for (const Upkeep &steps : stepsOfComponents)
        if (const qsizetype dot = steps.component.indexOf(u'.'); steps.component.first(dot) == module.Name) {
            auto &table = dynamic_cast<RADOTable &>(*module.FindComponent(steps.component.sliced(dot + 1)));
            runBefore(table.BeforeOpen, [&table, &steps](TDataSet &) { bringUpToDate(table, steps); });
        }
}
