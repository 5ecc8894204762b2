/*
 * Prepares trainings, their kinds, the cards of those enrolled and the safety courses for entry.
 * The cards are reached by employee and by training, and both ways run the same steps before a
 * post. checkEnrolment compares the card with what the server holds and throws when the employee
 * is already enrolled or no place is left; then the first decision is stamped. The count of places
 * holds just as long as the lock on the training does, so check and post belong together.
 */
#include "hr/qualifications/trainings.h"

#include "foundation/lib_general.h"
#include "foundation/main_var.h"
#include "foundation/window_message_numbers.h"
#include "hr/registers/approval_stamp.h"
#include "payroll/definition_tables.h"
#include "personnel/organisation/unit_names.h"
#include "personnel/seniority/periods.h"
#include "tables/description/upkeep.h"
#include "tables/new_row.h"
#include "tables/rows_by_sql.h"
#include "worktime/work_context.h"

using namespace Qt::StringLiterals;

namespace {

// The numbers are stored in Status. 0 must stay the undecided one, because stampFirstDecision
// takes it for an application.
enum EnrolmentStatus { enrolled = 0, qualified = 1, rejected = 2 };

constexpr int planned = 1;     // Planowane
constexpr int basicCourse = 1; // its X_I

void startTraining(TDataSet &training) {
    training[u"Planowane"].SetAsInteger(planned);
    // Times are fractions of a day, so these are 8 and 12 hours added to the current date. The
    // point after 24 matters: 8 / 24 in whole numbers would be 0.
    training[u"Od"].SetAsDateTime(MainVar::mainCurDate + 8 / 24.);
    training[u"Do"].SetAsDateTime(MainVar::mainCurDate + 12 / 24.);
}

// The training stays locked until the enrolment is stored, so that two users can't both take the last place.
void checkPlaces(int training, int ownRow) {
    // HOLDLOCK keeps the lock until the transaction ends, so this query and the post must run in
    // the same one. The count leaves out rejected cards and the card itself, which would otherwise
    // stand in its own way when posted again.
    const auto found =
        selectRows(u"SELECT T.[Limit], (SELECT COUNT(*) FROM KARTSZK K WHERE K.[Status]<>:Rejected AND "
                   u"K.[X_I]<>:Own AND K.[X_ISzkolenia]=T.[X_I]) AS [Zapisano] "
                   u"FROM SZKOL T WITH (UPDLOCK, HOLDLOCK) WHERE T.[X_I]=:Training"_s,
                   {{u"Rejected"_s, rejected}, {u"Own"_s, ownRow}, {u"Training"_s, training}});
    const TField &places = found->FieldByName(u"Limit");
    // A null limit leaves the number open, while 0 admits nobody. With a limit of 10, nine other
    // cards let this one in and ten refuse it.
    if (!places.IsNull() && found->FieldByName(u"Zapisano").AsInteger() >= places.AsInteger())
        Lib::RaiseException(u"Przekroczony limit miejsc (%1)"_s.arg(places.AsInteger()));
}

// Whoever holds a place keeps it, also where the limit was lowered since.
std::optional<Variant> holderOfPlace(int training, int ownRow) {
    // Gives the employee stored on the card. There is no result for a new card, for one stored as
    // rejected, or for one that was stored under another training.
    return findValue(u"SELECT [X_IPracownika] FROM KARTSZK WHERE [Status]<>:Rejected AND [X_I]=:Own "
                     u"AND [X_ISzkolenia]=:Training"_s,
                     {{u"Rejected"_s, rejected}, {u"Own"_s, ownRow}, {u"Training"_s, training}});
}

void checkEnrolment(const TDataSet &card) {
    const int training = card[u"X_ISzkolenia"].AsInteger(), ownRow = card[u"X_I"].AsInteger();
    if (training == 0)
        Lib::RaiseException(u"Nieokreślone szkolenie"_s);
    if (card[u"Status"].AsInteger() == rejected)
        return; // it takes no place, and must not be kept from giving one up
    const int employee = card[u"X_IPracownika"].AsInteger();
    const std::optional<Variant> holder = holderOfPlace(training, ownRow);
    // The same employee in the same training already has the place, so a change of other columns
    // passes without further checks.
    if (holder && holder->toInt() == employee)
        return;
    // Reached also when a stored card is given another employee, who may have a card of his own
    // for this training.
    if (findValue(u"SELECT TOP 1 [X_I] FROM KARTSZK WHERE [Status]<>:Rejected AND [X_I]<>:Own AND "
                  u"[X_IPracownika]=:Employee AND [X_ISzkolenia]=:Training"_s,
                  {{u"Rejected"_s, rejected},
                   {u"Own"_s, ownRow},
                   {u"Employee"_s, employee},
                   {u"Training"_s, training}}))
        Lib::RaiseException(u"Pracownik już jest zapisany na to szkolenie"_s);
    // A card passed on to another employee keeps its place and isn't counted again. A new card,
    // one moved from another training and one that was rejected need a free place.
    if (!holder)
        checkPlaces(training, ownRow);
}

} // namespace

Trainings::Trainings() {
    RodzajeSzkolenT->BeforeOpen = [this](TDataSet &) { upkeep::addColumns(*RodzajeSzkolenT); };
    for (const ModuleTable &kinds : {RodzajeSzkolenT, SzkoleniaWymaganeT}) {
        showAsPeriod(kinds[u"Okres"]);
        showAsPeriod(kinds[u"PrzyslugujePo"]);
    }
    // Its window knows this moment by the number of the one before.
    SzkoleniaWymaganeT->AfterPost = tellsWindow(*SzkoleniaWymaganeT, beforePostMessage);

    SzkoleniaT->BeforeOpen = [this](TDataSet &) {
        upkeep::addColumns(*SzkoleniaT);
        // A yes/no column is changed before the table opens, because startTraining writes a number
        // into it.
        if (SzkoleniaT->FieldType(u"Planowane"_s) == TFieldType::Boolean)
            upkeep::retype(*SzkoleniaT, u"Planowane");
        // The kinds are reopened before the trainings, whose calculated length is looked up in
        // them.
        RodzajeSzkolenT->Reopen();
    };
    SzkoleniaT->AfterOpen = [this](TDataSet &) { KartSzkolenLockT->Reopen(); };
    SzkoleniaT->OnNewRecord = startTraining;
    SzkoleniaT->OnCalcFields = [this](TDataSet &training) {
        const int kind = training[u"X_IRodzSzkol"].AsInteger();
        Variant length = RodzajeSzkolenT->Lookup(u"X_I"_s, kind, u"Okres"_s);
        // The second lookup is tried just for a training that has a kind; when both find nothing,
        // Okres isn't set.
        if (length.isNull() && kind > 0) // a host may look at other kinds
            length = RodzajeSzkolenT->GetLookup(u"X_I"_s, kind, u"Okres"_s);
        if (!length.isNull())
            training[u"Okres"].SetAsString(OkresToString(TOkres::fromColumn(length.toInt()), false));
    };

    for (RADOTable *cards : {KartSzkolenT, KartSzkolenLockT}) { // by employee and by training
        // A card entered here counts as decided from the start, so its first post by someone other
        // than a web user also stamps it.
        cards->OnNewRecord = [](TDataSet &card) { card[u"Status"].SetAsInteger(qualified); };
        cards->BeforePost = [](TDataSet &card) {
            // The check has to come first: it throws, and a refused card then gets no stamp.
            checkEnrolment(card);
            stampFirstDecision(card);
        };
    }

    KursyBHPRodzajT->OnNewRecord = newRow({.usually = [](TDataSet &kind) {
        kind[u"waznosc_sw"].SetAsInteger(0);
        kind[u"waznosc_so"].SetAsInteger(0);
    }});
    KursyBHPRodzajT->BeforeDelete = [](TDataSet &kind) {
        // The course is known by its key, so renaming it doesn't lift the protection.
        if (kind[u"X_I"].AsInteger() == basicCourse)
            worktime::refuse(u"Nie wolno kasować kursu podstawowego"_s);
    };
    ST_RodzKursT[u"X_IRODZKURS"].OnValidate = [](TField &kind) {
        if (kind.AsInteger() == basicCourse)
            Lib::RaiseException(u"Nie można wprowadzić kursu \"Podstawowy\""_s);
    };
}

void Trainings::FillRodzajSzkolenia(QStringList &R1, bool AddEmpty) {
    // The list is replaced, so what the caller had in it is lost.
    R1 = choicesFrom(*RodzajeSzkolenT, u"Nazwa", AddEmpty);
}
