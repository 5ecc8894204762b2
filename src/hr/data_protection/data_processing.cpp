/*
 * Fits the data protection tables with their handlers and compares entries about personal data
 * with the consents and authorisations on record. Opening a table creates it first, and a new row
 * gets its default dates and status. Before an entry with a scope is posted, one handler looks for
 * the current employee's consent, the other for the recipient's authorisation. Where that is
 * missing the user is warned and asked, and on a yes recordBreach copies the entry into the
 * breaches. Whatever he answers, these handlers let the entry itself be posted.
 */
#include "hr/data_protection/data_processing.h"

#include "foundation/lib_general.h"
#include "foundation/main_var.h"
#include "foundation/messages.h"
#include "hr/administration_module.h"
#include "hr/data_protection/consent_codes.h"
#include "personnel/employees/shown_employee.h"
#include "personnel/personnel_module.h"
#include "tables/description/upkeep.h"
#include "tables/row_by_key.h"

using namespace Qt::StringLiterals;

namespace {

// The scope stands on the request and the answer on the employee's row, hence the join. One row
// with consentGiven is enough; an unanswered or refused request counts like none at all.
bool isConsentGiven(int employee, int scope) {
    return !selectValue(
                u"SELECT TOP 1 A.[X_I] FROM ZGODYRODOPRAC A WITH (NOLOCK) INNER JOIN ZGODYRODO B WITH "
                u"(NOLOCK) "
                u"ON A.[X_I_KOM]=B.[X_I] WHERE A.[X_I_PRAC]=:Employee AND A.[Zgoda]=:Given AND "
                u"B.[X_IZakres]=:Scope"_s,
                {{u"Employee"_s, employee}, {u"Given"_s, consentGiven}, {u"Scope"_s, scope}})
                .isNull();
}

// Both ends of the authorisation count, and one without an end stays in force. The time is cut off
// the day because an entry of 14:30 on the last day would otherwise fall after a DataZak stored as
// midnight.
bool isAuthorised(int recipient, int scope, TDateTime day) {
    return !selectValue(u"SELECT TOP 1 [X_I] FROM RODO_UPOWAZNIENIA WITH (NOLOCK) WHERE "
                        u"[X_IZakres]=:Scope AND [X_IPodmiotu]=:Recipient AND [DataRozp]<=:Day AND "
                        u"([DataZak]>=:Day OR [DataZak] IS NULL)"_s,
                        {{u"Scope"_s, scope},
                         {u"Recipient"_s, recipient},
                         {u"Day"_s, Variant::dateTime(dateOf(day))}})
                .isNull();
}

// The entry's own display columns still show the row of before when only the key was set.
QString nameIn(const RADOTable &library, int row) {
    // A table name can't be an SQL parameter, so it is put into the text, while the key goes
    // separately.
    return valueByKey(u"SELECT [Nazwa] FROM %1 WITH (NOLOCK)"_s.arg(library.TableName), row).toString();
}

bool isBreachToBeRecorded(const QString &warning) {
    WarningMsg(warning);
    return Confirm(u"Czy zapisać naruszenie RODO ?"_s) == answerYes;
}

} // namespace

DataProcessing::DataProcessing() {
    // The handlers outlive the loop, so each keeps its own copy of the table pointer.
    for (RADOTable *library : {RodoPodmiotyT, RodoZakresT})
        library->BeforeOpen = [library](TDataSet &) { library->CreateTable(false); };
    for (RADOTable *scoped : {RodoDokumentyT, RodoDokumentyAllT, RodoUpowaznieniaT, RodoNaruszeniaT})
        scoped->BeforeOpen = [scoped](TDataSet &) {
            scoped->CreateTable(false);
            upkeep::addColumns(*scoped);
        };
    RodoDokumentyT->AfterOpen = [this](TDataSet &) { RodoPodmiotyT->Reopen(); };

    for (RADOTable *entries : {RodoDokumentyT, RodoDokumentyAllT}) {
        entries->OnNewRecord = [](TDataSet &entry) {
            entry[u"Zgoda"].SetAsBoolean(false);
            entry[u"Status"].SetAsInteger(dataPassedOn);
            entry[u"Data"].SetAsDateTime(MainVar::mainCurDate);
        };
    }
    // DataZak stays empty, which isAuthorised reads as an authorisation without an end.
    RodoUpowaznieniaT->OnNewRecord = [this](TDataSet &) {
        RodoUpowaznieniaT[u"Data"].SetAsDateTime(today());
        RodoUpowaznieniaT[u"DataRozp"].SetAsDateTime(today());
    };
    RodoNaruszeniaT->OnNewRecord = [this](TDataSet &) { RodoNaruszeniaT[u"Data"].SetAsDateTime(today()); };

    // Rows that name an employee are closed to editing in this table; those with no employee, or
    // 0, stay open.
    RodoDokumentyAllT->BeforeEdit = [this](TDataSet &) {
        if (RodoDokumentyAllT[u"X_IPracownika"].AsInteger() > 0)
            Lib::RaiseException(u"Tej pozycji nie wolno edytować"_s);
    };
    RodoDokumentyAllT[u"X_IPracownika"].OnValidate = requireShownEmployee;
    RodoDokumentyT->BeforePost = handler(this, &DataProcessing::RodoDokumentyTBeforePost);
    RodoDokumentyAllT->BeforePost = handler(this, &DataProcessing::RodoDokumentyAllTBeforePost);
}

void DataProcessing::RodoDokumentyTBeforePost() {
    const int scope = RodoDokumentyT[u"X_IZakres"].AsInteger();
    if (scope <= 0)
        return;
    ZgodyT->Reopen(); // an older database gets its tables by it
    // The order of the conditions matters: the question appears only when the consent is missing,
    // and the breach is written only after a yes.
    if (!isConsentGiven(PDM->PracownikT[u"X_I"].AsInteger(), scope) &&
        isBreachToBeRecorded(u"Brak zgody pracownika na przetwarzanie danych w zakresie \"%1\""_s.arg(
            nameIn(*RodoZakresT, scope))))
        recordBreach(*RodoDokumentyT, u"Pracownik %1 : Brak zgody pracownika"_s.arg(
                                          PDM->PracownikT[u"Nazwisko_Imie"].AsString()));
}

void DataProcessing::RodoDokumentyAllTBeforePost() {
    const int scope = RodoDokumentyAllT[u"X_IZakres"].AsInteger();
    const int recipient = RodoDokumentyAllT[u"X_IPodmiotu"].AsInteger();
    if (scope <= 0)
        return;
    RodoUpowaznieniaT->Reopen();
    // The authorisation must cover the entry's own date, not today's, so an entry dated back is
    // held against what was in force then.
    if (!isAuthorised(recipient, scope, RodoDokumentyAllT[u"Data"].AsDateTime()) &&
        isBreachToBeRecorded(
            u"Brak upoważnienia dla podmiotu \"%1\" na przetwarzanie danych w zakresie \"%2\""_s.arg(
                nameIn(*RodoPodmiotyT, recipient), nameIn(*RodoZakresT, scope))))
        recordBreach(*RodoDokumentyAllT, u"Brak upoważnienia lub upoważnienie przeterminowane"_s);
}

// Past the component: a host may be editing another breach, or have no right to enter any.
void DataProcessing::recordBreach(const TDataSet &entry, const QString &remarks) {
    // Opening runs BeforeOpen, which creates the table and adds its columns, so the insert below
    // has somewhere to go.
    RodoNaruszeniaT->Reopen();
    SqlParameters breach = {{u"Uwagi"_s, remarks}};
    // The values are copied by column name, so both tables of entries must keep these five names
    // in common with the breaches.
    for (const QStringView column : {u"Status", u"Data", u"Tresc", u"X_IPodmiotu", u"X_IZakres"})
        breach.emplace_back(column.toString(), entry.FieldByName(column).Value());
    insertRow(*RodoNaruszeniaT, breach);
    showChanges(*RodoNaruszeniaT);
}
