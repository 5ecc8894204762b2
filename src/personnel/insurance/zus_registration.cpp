/*
 * Makes, moves and deletes the insurer documents of the current employee for contracts that begin
 * or end, and tells which registration is in force. Both registering methods go through
 * registerFor, which tries in turn to move the contract's own document, to take over a superseded
 * one and to add a new one, the last two only if needsRegistration agrees. changeDocument and
 * addDocument do the writing and hold up flags meanwhile that mark it as the work of a rule.
 * PracownikT must stand on the employee and, for a deregistration, ZatrT on the employment that
 * ends.
 */
#include "personnel/insurance/zus_registration.h"

#include "foundation/messages.h"
#include "personnel/detail_rows.h"
#include "personnel/insurance/insurer_documents.h"
#include "personnel/personnel_module.h"
#include "platform/system/finally.h"
#include "tables/past_rights.h"
#include "tables/rado_edit_support.h"
#include "tables/rows_by_sql.h"
#include "tables/table_walk.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

constexpr int lastReasonOfDeregistration = 4;

// Contracts and terminations are also entered late, between documents that exist. So it is the last one that
// has taken effect by the day that counts.
std::optional<ZusDocument> documentInEffect(TDateTime day) {
    // The loop doesn't stop at the first match, so the answer relies on insurerDocuments giving
    // the documents in order of time. With a registration of 1 March and a deregistration of 1
    // June, 15 May gives the former and 1 June already the latter.
    std::optional<ZusDocument> last;
    for (const ZusDocument &document : insurerDocuments())
        if ((document.kind == zusZWUA ? document.deregistered : document.registered) <= day)
            last = document;
    return last;
}

// The registration that a later contract has made, and that one from an earlier day makes superfluous. What
// the insurer has got already stays.
int supersededRegistration(const QString &contractColumn, const QString &title, TDateTime date) {
    // Only the first row from that day on is judged. If it has another kind or title, wasn't made
    // by the same sort of contract or is exported, the answer is 0 and no later row is tried.
    for (const auto &row : DetailRows(*PDM->ZUST, byOperationDate))
        if (row[u"DATA"].toDateTime() >= date)
            return row[u"RODZAJ"].toInt() == zusZUA && row[u"KOD_UBEZP"].toString() == title &&
                           row.valueByName(contractColumn).toInt() > 0 && !row[u"EXP"].toBool()
                       ? row[u"X_I"].toInt()
                       : 0;
    return 0;
}

} // namespace

// --- Questions

std::optional<ZusDocument> ZusRegistration::inForce(TDateTime from, TDateTime to) const {
    return registrationInForce(insurerDocuments(), from, to);
}

QString ZusRegistration::ZUSTGetLKU(TDateTime DataOd, TDateTime DataDo) const {
    const auto registration = inForce(DataOd, DataDo);
    return registration ? registration->title : QString();
}

int ZusRegistration::ZUSTGetRKU(TDateTime DataOd, TDateTime DataDo) const {
    const auto registration = inForce(DataOd, DataDo);
    return registration ? registration->kind : -1;
}

QString ZusRegistration::ZUSTCheckKU(TDateTime Data, const TDataSet &Table) const {
    QString title = ZUSTGetLKU(Data, Data);
    if (title.isEmpty() || title == Table[u"Kod_tytulu_ubezpieczenia"].AsString())
        return title;
    if (ShowKTUMessage) {
        InfoMsg(u"Pracownik jest już zarejestrowany z kodem ubezpieczenia "_s + title);
    } else {
        title = u"3000"_s;
        PDM->ktuSetEndOfKod(title, Data);
    }
    return title;
}

void ZusRegistration::offerRegisteredTitle(const RADOTable &contract, quint16 buttons) const {
    TField &title = contract[u"Kod_tytulu_ubezpieczenia"];
    const QString registered = ZUSTCheckKU(contract[u"Data_zawarcia_umowy"].AsDateTime(), contract);
    // Without ShowKTUMessage, ZUSTCheckKU may answer with a title that it has built itself instead
    // of the registered one, so nothing is offered then.
    if (ShowKTUMessage && !registered.isEmpty() && registered != title.AsString() &&
        Confirm(u"Zmienić kod tytułu ubezpieczenia z %1 na %2 ?"_s.arg(title.AsString(), registered),
                buttons) == answerYes)
        title.SetAsString(registered);
}

bool ZusRegistration::ZUSTWasRegistered() const { return !DetailRows(*ZUST, byOperationDate).empty(); }

bool ZusRegistration::CheckZWUA(const QString &KTU, TDateTime Data) const {
    return findValue(u"SELECT [X_I] FROM ZUSUBEZP WHERE [X_I_PRACOWNIK]=:Employee AND [RODZAJ]=:Kind "
                     u"AND [KOD_UBEZP]=:Title AND [DATA_WYREJ]=:Day"_s,
                     {{u"Employee"_s, PracownikT[u"X_I"].AsInteger()},
                      {u"Kind"_s, int(zusZWUA)},
                      {u"Title"_s, KTU},
                      {u"Day"_s, Variant::dateTime(Data)}})
        .has_value();
}

// --- Writing for a contract

void ZusRegistration::changeDocument(const std::function<void()> &assign) {
    const QScopedValueRollback byRule(InternalUmPracaTChange, true),
        unasked(ZUST->_BeforePostConfirmation, false);
    ZUST->Edit();
    // Runs on every way out, so an exception from assign or Post doesn't leave the row in editing.
    // Being declared after the two flags, it runs before they are restored.
    const Finally leaveNothingHalfDone([this] { ZUST->Cancel(); });
    assign();
    ZUST->Post();
}

void ZusRegistration::addDocument(ZusDocumentKind kind, const QString &title,
                                  const std::function<void()> &assign) {
    const auto off = rado::eventsOff(*ZUST);
    const QScopedValueRollback byRule(InternalZUSTChange, true);
    ZUST->Insert();
    const Finally leaveNothingHalfDone([this] { ZUST->Cancel(); });
    ZUST[u"EXP"].SetAsBoolean(false);
    ZUST[u"ZWUA_KOREKTA"].SetAsBoolean(false);
    ZUST[u"X_I_PRACOWNIK"].SetAsInteger(PracownikT[u"X_I"].AsInteger());
    ZUST[u"RODZAJ"].SetAsInteger(kind);
    ZUST[u"KOD_UBEZP"].SetAsString(title);
    assign();
    ZUST->SetNewRecordInfo();
    ZUST->Post();
}

void ZusRegistration::ZUSTExported() {
    const PastRights rights(*ZUST);
    ZUST->DisableControls();
    const Finally controls([this] { ZUST->EnableControls(); });
    changeDocument([this] { ZUST[u"EXP"].SetAsBoolean(true); });
}

// The question stands last in each condition, so the user is asked only where a yes leads to a
// registration. With silent, it counts as answered by yes.
bool ZusRegistration::needsRegistration(const QString &title, TDateTime date, bool silent, bool force) const {
    const auto agreed = [&](QStringView how) {
        return silent ||
               Confirm(
                   u"Pracownik jest zarejestrowany z %1 niż na obecnej umowie. Utworzyć nowe zgłoszenie ? "_s
                       .arg(how)) == answerYes;
    };
    const std::optional<ZusDocument> inEffect = documentInEffect(date);
    // Nothing has taken effect by the day. With no later documents a registration is needed
    // without asking; if the first later one is a registration, the user decides; if it is of
    // another kind, none is made.
    if (!inEffect) {
        const std::vector<ZusDocument> later = insurerDocuments();
        return later.empty() || (later.front().kind == zusZUA && agreed(u"późniejszą datą"));
    }
    if (inEffect->kind != zusZUA)
        return inEffect->kind == zusZWUA;
    // force waives only the comparison of titles, not that of days: where a registration of 1
    // March is in effect, a contract from 1 March gets no new one, whatever its title.
    return date > inEffect->registered && (force || title != inEffect->title) &&
           agreed(u"innym kodem ubezpieczenia");
}

bool ZusRegistration::registerFor(const QString &contractColumn, int contract, const QString &title,
                                  TDateTime date, bool silent, bool force) {
    const auto setDates = [&] {
        ZUST[u"DATA_REJESTR"].SetAsDateTime(date);
        ZUST[u"DATA"].SetAsDateTime(date);
    };
    const PastRights rights(*ZUST);
    const TableWalk walk(*ZUST, {.order = byOperationDate});
    // Comes before needsRegistration, so that a contract which already has its document causes no
    // question, and a repeated call makes no second document.
    if (ZUST->Locate(contractColumn, contract, {}, true)) {
        changeDocument(setDates);
        return false;
    }
    if (!needsRegistration(title, date, silent, force))
        return false;
    // Example: contract 7 made a registration for 10 May, and contract 9 with the same title is
    // then entered for 2 May. That row moves to 2 May and now carries 9, so the next call for
    // contract 9 finds it by the contract column.
    if (const int superseded = supersededRegistration(contractColumn, title, date);
        superseded != 0 && ZUST->Locate(u"X_I"_s, superseded)) {
        changeDocument([&] {
            setDates();
            ZUST->FieldByName(contractColumn).SetAsInteger(contract);
        });
        return false;
    }
    addDocument(zusZUA, title, [&] {
        setDates();
        ZUST[u"ZUA_UBEZP"].SetAsInteger(0);
        ZUST[u"ZUA_RODZAJ"].SetAsInteger(0);
        ZUST->FieldByName(contractColumn).SetAsInteger(contract);
    });
    return true;
}

bool ZusRegistration::ZUSTDoRegister(const QString &KTU, TDateTime Data, int IUmowa, bool Silent,
                                     bool ForceKTU) {
    return registerFor(u"X_IUmowa"_s, IUmowa, KTU, Data, Silent, ForceKTU);
}

bool ZusRegistration::ZUSTDoRegisterUZ(const QString &KTU, TDateTime Data, int IUmowa, bool Silent,
                                       bool ForceKTU) {
    return registerFor(u"X_IUZ"_s, IUmowa, KTU, Data, Silent, ForceKTU);
}

// One without dates counts too. One that begins on that very day is registered by itself, as if it had been
// entered after the end of this one.
bool ZusRegistration::hasOtherEmploymentOn(TDateTime date) const {
    // Example for 1 June: an employment that ended on 31 May doesn't count, one that ends on 1
    // June does.
    return findValue(u"SELECT [X_I] FROM HISTORIA WHERE [X_IPracownik]=:Employee AND [AktZatrudnienie]=1 "
                     u"AND [X_I]<>:Own AND ([Od] IS NULL OR [Od]<:Day) AND ([Do] IS NULL OR [Do]>=:Day)"_s,
                     {{u"Employee"_s, PracownikT[u"X_I"].AsInteger()},
                      {u"Own"_s, ZatrT[u"X_I"].AsInteger()},
                      {u"Day"_s, Variant::dateTime(date)}})
        .has_value();
}

// The document is looked up by X_IUmowa alone, whatever its kind, so IUmowa must not be the number
// under which the registration was made.
bool ZusRegistration::ZUSTDoUnregister(const QString &KTU, TDateTime Data, int IUmowa,
                                       int KodPrzyczynyWyrejestrowania) {
    const bool knownReason =
        KodPrzyczynyWyrejestrowania >= 0 && KodPrzyczynyWyrejestrowania <= lastReasonOfDeregistration;
    // DATA lies a day before the deregistration, which puts it ahead of a registration for the
    // same day: an end on 1 June gets 31 May, a registration for 1 June gets 1 June. A reason
    // outside 0 to 4 is stored as 0.
    const auto setEnd = [&] {
        ZUST[u"DATA_WYREJ"].SetAsDateTime(Data);
        ZUST[u"DATA"].SetAsDateTime(Data - 1);
        ZUST[u"ZWUA_KOD_WYREJESTROWANIA"].SetAsInteger(knownReason ? KodPrzyczynyWyrejestrowania : 0);
    };
    const PastRights rights(*ZUST);
    const TableWalk walk(*ZUST, {.order = byOperationDate});
    if (ZUST->Locate(u"X_IUmowa"_s, IUmowa, {}, true)) {
        changeDocument(setEnd);
        return false;
    }
    const std::optional<ZusDocument> inEffect = documentInEffect(Data);
    if (!inEffect || inEffect->kind == zusZWUA || hasOtherEmploymentOn(Data))
        return false;
    addDocument(zusZWUA, KTU, [&] {
        setEnd();
        ZUST[u"ZWUA_RODZAJ"].SetAsInteger(0);
        ZUST[u"X_IUmowa"].SetAsInteger(IUmowa);
    });
    return true;
}

// A number of zero or below stands for no contract, and nothing is deleted.
void ZusRegistration::deleteRegistrationOf(int IUmowa) {
    const PastRights rights(*ZUST);
    const QScopedValueRollback byRule(InternalUmPracaTChange, true);
    const TableWalk allRows(*ZUST);
    if (IUmowa > 0 && ZUST->Locate(u"X_IUmowa"_s, IUmowa, {}, true))
        ZUST->Delete();
}
