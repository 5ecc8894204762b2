/*
 * Attaches defaults and checks to the tables of qualifications, of a position's demands and of
 * sets. The constructor just sets the handlers; they run later, when a row is opened, entered or
 * deleted. A check refuses a value by throwing. Ranks of demands and of members of a set both go
 * through checkRank, while choosing a qualification for a demand first proposes the lowest rank
 * that its range allows.
 */
#include "hr/qualifications/qualifications.h"

#include "foundation/code_fields.h"
#include "foundation/lib_general.h"
#include "hr/qualifications/position_demands.h"
#include "hr/qualifications/qualification_ranges.h"
#include "payroll/definition_tables.h"
#include "tables/description/upkeep.h"
#include "tables/new_row.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int usualRank = 5; // stored; one less than shown

// Both ends come from the row that holds the reference, so ends just typed count before they are
// posted.
void checkReference(const TField &reference) {
    const TDataSet &qualification = *reference.DataSet();
    if (reference.AsFloat() > qualification[u"Zakres_do"].AsInteger())
        Lib::RaiseException(u"Ocena odniesienia większa od zakresu oceny."_s);
    if (reference.AsFloat() < qualification[u"Zakres_od"].AsInteger())
        Lib::RaiseException(u"Ocena odniesienia mniejsza od zakresu oceny."_s);
}

// Either end may be entered first; 0 is none.
void keepInOrder(TField &from, TField &to) {
    // The handler keeps a reference to the other field, so both fields must live as long as the
    // handlers. With DO 5 already entered, OD 6 is refused. While DO is 0 the start passes, and
    // the handler of DO compares the two later.
    from.OnValidate = [&to](TField &start) {
        if (to.AsInteger() > 0 && to.AsInteger() < start.AsInteger())
            Lib::RaiseException(u"Zakres OD większy od zakresu DO."_s);
    };
    to.OnValidate = [&from](TField &end) {
        if (from.AsInteger() > 0 && from.AsInteger() > end.AsInteger())
            Lib::RaiseException(u"Zakres DO mniejszy od zakresu OD."_s);
    };
}

} // namespace

Qualifications::Qualifications() {
    KwalifikacjeT->BeforeOpen = [this](TDataSet &) { upkeep::addColumns(*KwalifikacjeT); };
    KwalifikacjeT[u"NAZWA"].OnChange = [this](TField &name) {
        // The name is copied just into a new row whose description is empty, so a text that was
        // typed first is kept, and once filled it no longer follows the name.
        if (KwalifikacjeT->State() == TDataSetState::Insert && KwalifikacjeT[u"OPIS"].AsString().isEmpty())
            KwalifikacjeT[u"OPIS"].SetAsString(name.AsString());
    };
    keepInOrder(KwalifikacjeT[u"Zakres_od"], KwalifikacjeT[u"Zakres_do"]);
    keepInOrder(KwalifikacjeT[u"Zakr_prior_od"], KwalifikacjeT[u"Zakr_prior_do"]);
    KwalifikacjeT[u"Ocena_odn"].OnValidate = checkReference;

    ST_KwalT->BeforeOpen = [this](TDataSet &) { upkeep::addColumns(*ST_KwalT); };
    ST_KwalT->OnNewRecord = newRow({.usually = [](TDataSet &demand) {
        demand[u"PRIORYTET"].SetAsInteger(usualRank);
        demand.FieldByName(assessmentMark).SetAsBoolean(true);
        for (const QStringView mark : stageMarks)
            demand.FieldByName(mark).SetAsBoolean(true);
    }});
    editAsMark(ST_KwalT->FieldByName(assessmentMark), tickMark);
    for (const QStringView mark : stageMarks)
        editAsMark(ST_KwalT->FieldByName(mark), tickMark);
    ST_KwalT[u"X_I_KWAL"].OnChange = [this](TField &qualification) {
        // Without a range the rank in the row stays, for example the usual 5. A range from 3 puts
        // in 2, replacing a rank entered before; 2 + 1 just meets the lower end in checkRank.
        if (const int rank = lowestRank(qualification.AsInteger()); rank >= 0)
            ST_KwalT[u"PRIORYTET"].SetAsInteger(rank);
    };
    ST_KwalT[u"PRIORYTET"].OnValidate = [this](TField &rank) {
        checkRank(ST_KwalT[u"X_I_KWAL"].AsInteger(), rank.AsInteger());
    };

    ZK_KwalifikacjeT->BeforeOpen = [this](TDataSet &) { upkeep::addColumns(*ZK_KwalifikacjeT); };
    ZK_KwalifikacjeT[u"Priorytet"].OnValidate = [this](TField &rank) {
        checkRank(ZK_KwalifikacjeT[u"X_IKwalifikacji"].AsInteger(), rank.AsInteger());
    };
    // The members go while their set is still the current row, so that none are left without a
    // set.
    ZestawyKwalifikacjiT->BeforeDelete = [this](TDataSet &) { deleteRowsOfMaster(*ZK_KwalifikacjeT); };
}
