/*
 * Brings database tables up to the columns and indexes that the program expects, driven by a list
 * with one row for each component. When a module is passed in, the rows that bear its name are
 * picked out, and their steps are put in front of the table's BeforeOpen. The work itself is done
 * when the table opens, before the handlers that the event already had. The steps run in a fixed
 * order, since later ones rely on the columns that earlier ones have made.
 */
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

// "nothing" makes no attempt to create the table, "empty" creates it without rows, and
// "withCommonRows" leaves it to makeLocalCopy.
enum class Make { nothing, empty, withCommonRows }; // where the database lacks the table

// For a column that needs values from elsewhere as soon as it exists. One that may start out empty
// is covered by "grows".
struct Filling {
    QStringView column, statement; // which runs when the column was missing
};

// The steps of a component run in this order.
struct Upkeep {
    QStringView component; // with its module: u"DM.BankT"
    Make make = Make::nothing;
    tables::List<QStringView> drop = {}, widen = {};
    tables::List<Filling> fill = {}; // columns to add
    bool grows = false;              // may lack further columns
    bool index = false;
    // Runs last, when the columns and indexes are in place. It is a plain function pointer, so
    // that the list can be constexpr; a lambda fits only if it captures nothing.
    void (*also)(RADOTable &table) = nullptr;
};

constexpr tables::List<QStringView> unusedMark = {u"X_UC"};

// Nothing reads them but statements of users.
void addUnitsOfParticipants(RADOTable &participants) {
    // Each unit is filled only when its column has just been created, with the value in the
    // employee's row at that time. COALESCE gives 0 where that row or its unit is missing.
    for (const QString &unit : {u"X_JOddzial"_s, u"X_JDzial"_s, u"X_JZespol"_s})
        if (participants.CreateField(unit, TFieldType::Integer, 0, false, 0, false))
            changeRows(u"UPDATE KARTSZK SET [%1]=COALESCE((SELECT A.[%1] FROM PRACOWNK A WHERE "
                       u"A.[X_I]=KARTSZK.[X_IPracownika]),0)"_s.arg(unit));
}

// The table itself is not used, as the check belongs to the module. One of the tables with this
// step is in PDM and may open while BDM doesn't exist, hence the condition.
void repairStaffing(RADOTable &) {
    if (BDM)
        BDM->CheckHRStanow();
}

// A further component is a row here.
constexpr Upkeep stepsOfComponents[] = {
    {.component = u"DM.MailBookT", .make = Make::empty, .grows = true},
    {.component = u"DM.BankT", .drop = unusedMark, .grows = true},
    {.component = u"DM.tblGMN", .index = true},
    {.component = u"DM.tblWOJ", .index = true},
    {.component = u"DM.UrzSkarbT", .drop = unusedMark, .widen = {u"Nazwa_1"}},
    {.component = u"DM.MailBoxT", .make = Make::empty},
    {.component = u"DM.UserColAttrT", .make = Make::empty},

    {.component = u"KDM.KontrT", .drop = unusedMark, .grows = true},
    {.component = u"KDM.LkKontrT", .grows = true},

    {.component = u"ZDM.PozBoT1", .grows = true},
    {.component = u"ZDM.PozPotrcnT",
     .fill = {{u"X_IKomornik", u"UPDATE POZ_POTR SET [X_IKomornik]=(SELECT A.[X_IKomornik] FROM POTRCN A "
                               u"WHERE A.[X_I]=POZ_POTR.[X_I_POTR])"}},
     .grows = true},
    {.component = u"ZDM.AkordT", .grows = true},
    {.component = u"ZDM.PozKomorT", .grows = true},

    {.component = u"BDM.tblZdarzenia", .make = Make::empty},
    {.component = u"BDM.tblEwidZdarz", .make = Make::empty},
    {.component = u"BDM.RejestrPracT", .make = Make::empty},
    {.component = u"BDM.ST_RodzKursT", .make = Make::empty},
    {.component = u"BDM.tblSkladOkr", .make = Make::empty},
    {.component = u"BDM.RodzajeBadanT", .make = Make::empty},
    {.component = u"BDM.RodzajeKwalifikacjiT", .make = Make::empty},
    {.component = u"BDM.ZestawyKwalifikacjiT", .make = Make::empty},
    {.component = u"BDM.Doch_swiadczT", .make = Make::empty},
    {.component = u"BDM.NagrodyT", .grows = true},
    {.component = u"BDM.KartSzkolenLockT", .grows = true, .also = addUnitsOfParticipants},
    {.component = u"BDM.RejestrUZT", .drop = unusedMark, .grows = true},
    {.component = u"BDM.KartSzkolenT", .grows = true},
    {.component = u"BDM.DoNaliczT", .grows = true},
    {.component = u"BDM.GrafikPPlanyT", .grows = true},
    {.component = u"BDM.ST_ZespolT", .grows = true, .also = repairStaffing},
    {.component = u"BDM.ST_OddzialT", .also = repairStaffing},
    {.component = u"BDM.HRStanowT", .also = repairStaffing},
    {.component = u"BDM.OcenaT", .also = numberAssessmentsByProgram},
    {.component = u"BDM.Kart_swiadczeniaT", .grows = true},

    {.component = u"JDM.RejestrDT", .widen = {u"Uklad_numeru"}, .grows = true},
    {.component = u"JDM.BiblWydDelT", .make = Make::empty},

    {.component = u"PDM.UmDzieloT",
     .drop = unusedMark,
     .widen = {u"X_Uklad", u"Numer"},
     .also = [](RADOTable &contracts) { contracts.AutoTransactBuffer = false; }},
    {.component = u"PDM.RatyUmDzT", .grows = true},
    {.component = u"PDM.UmOrgT", .drop = unusedMark},
    {.component = u"PDM.KursyBHPT", .drop = unusedMark, .grows = true},
    {.component = u"PDM.ST_DzialT", .grows = true, .also = repairStaffing},

    {.component = u"LDM.RejestrT", .drop = unusedMark},
    {.component = u"LDM.GrupaSzablT", .make = Make::empty},

    {.component = u"dtmTabele.tblZlec", .drop = unusedMark, .grows = true},

    {.component = u"MmDM.PracAlertsT", .make = Make::withCommonRows, .grows = true},
    {.component = u"MmDM.RightsAlertsT", .make = Make::withCommonRows},
    {.component = u"MmDM.ExpDekrT", .make = Make::empty, .grows = true},

    {.component = u"PrzDM.RodzajeT", .drop = unusedMark},
    {.component = u"PrzDM.TmpRodzajeT", .drop = unusedMark},
};

// Creation comes first, because the other steps need a table to work on.
void bringUpToDate(RADOTable &table, const Upkeep &steps) {
    if (steps.make == Make::empty)
        table.CreateTable(false);
    else if (steps.make == Make::withCommonRows)
        makeLocalCopy(table);
    for (const QStringView column : steps.drop)
        table.DropField(column.toString(), false);
    for (const QStringView column : steps.widen)
        upkeep::widen(table, column);
    // Must come before the general adding of columns. If that created X_IKomornik first, addColumn
    // would no longer find it missing, and its statement would not run.
    for (const Filling &filling : steps.fill)
        if (upkeep::addColumn(table, filling.column))
            changeRows(filling.statement.toString());
    if (steps.grows)
        upkeep::addColumns(table);
    // Indexes follow the columns, since an index can only be made on columns that exist.
    if (steps.index)
        upkeep::addIndexes(table);
    if (steps.also)
        steps.also(table);
}

} // namespace

// A row's component is split at its dot: "BDM.NagrodyT" gives the module "BDM" and the component
// "NagrodyT". Each row therefore needs a dot, and the module must have its name and its components
// before this call.
void addEarlierUpkeep(const TDataModule &module) {
    for (const Upkeep &steps : stepsOfComponents)
        if (const qsizetype dot = steps.component.indexOf(u'.'); steps.component.first(dot) == module.Name) {
            // The component named in a row has to exist in the module and be a RADOTable; one of
            // another type ends in std::bad_cast.
            auto &table = dynamic_cast<RADOTable &>(*module.FindComponent(steps.component.sliced(dot + 1)));
            // The handler keeps a reference to its row, which lasts because the list is static.
            // The event comes with each opening, so a step must bear being repeated: the
            // statements for new columns do, as they run only when the column was missing.
            runBefore(table.BeforeOpen, [&table, &steps](TDataSet &) { bringUpToDate(table, steps); });
        }
}
