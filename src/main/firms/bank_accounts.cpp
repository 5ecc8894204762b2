/*
 * Binds the accounts of the firm in FirmT to rules that run as BankAccT is used. The constructor
 * hangs the handlers on the table, and from then on its events drive most of the work: a new row
 * gets its starting values, a post settles the default mark or checks the number, and a finished
 * post or delete is passed on to the list of transfers and to dtmZASync when it exists. Default
 * marks are corrected by storeDefaultMark with the table's events off, so these handlers don't
 * answer it.
 */
#include "main/firms/bank_accounts.h"

#include "foundation/identifier_checks.h"
#include "foundation/lib_general.h"
#include "foundation/my_lib_text.h"
#include "foundation/window_message_numbers.h"
#include "main/data.h"
#include "main/firms/account_and_bank.h"
#include "main/firms/account_columns.h"
#include "main/firms/bank_export_kinds.h"
#include "main/synchronisation.h"
#include "platform/dataset/data_source.h"
#include "platform/system/finally.h"
#include "platform/system/window_messages.h"
#include "tables/description/upkeep.h"
#include "tables/new_row.h"
#include "tables/rado_edit_support.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

namespace {

// The column holds one character: "0" raised by the system's stored number.
void BankAccTSystemGetText(TField &system, QString &text, bool) {
    // The character ":" is "0" raised by 10, which is expV_BS, and shows as "Bank Spółdzielczy".
    // An empty column is passed through, as it has no first character to read; a number without a
    // system makes ExpVToExp throw.
    const QString stored = system.AsString();
    text = stored.isEmpty() ? stored : bankSystemName(ExpVToExp(expV_Ops(stored.front().unicode() - u'0')));
}

void BankAccTSystemSetText(TField &system, const QString &text) {
    // A text that names no system leaves the column as it was. "DB-Direct" is expDB, tenth from
    // zero in the offered order, yet is stored as "0", the number of expV_DB.
    if (const std::optional<expOps> named = bankSystemNamed(text))
        system.SetAsString(QChar(u'0' + int(ExpToExpV(*named))));
}

void BankAccTZbiorczeWyplatyPowyzejValidate(TField &count) {
    // Zero passes; only a negative count is refused.
    if (count.AsInteger() < 0)
        Lib::RaiseException(u"Niedozwolona wartość"_s);
}

// The list of transfers shows the accounts. Its module lies in a higher layer, and need not exist.
void tellListOfTransfers() {
    // The cast gives null for a component that is absent or of another type, and such a module is
    // skipped. So is a list that is being edited.
    for (const TDataModule *module : TDataModule::all())
        if (const auto *transfers = dynamic_cast<RADOTable *>(module->FindComponent(u"NPrzelewT"));
            transfers && !transfers->Editing())
            sendWindowMessage(transfers->_LFormHandle, accountsChangedMessage);
}

} // namespace

BankAccounts::BankAccounts() {
    BankAccT->BeforeOpen = handler(this, &BankAccounts::BankAccTBeforeOpen);
    BankAccT->AfterOpen = handler(this, &BankAccounts::BankAccTAfterOpen);
    BankAccT->BeforeInsert = handler(this, &BankAccounts::BankAccTBeforeInsert);
    BankAccT->OnNewRecord = newRow(
        {.usually = handler(this, &BankAccounts::BankAccTNewRecord), .always = [this](TDataSet &account) {
             // The first account of a firm starts as its default.
             account[u"Domyslny"].SetAsBoolean(storedAccountCount() == 0);
         }});
    BankAccT->BeforeEdit = BankAccT->BeforeDelete = handler(this, &BankAccounts::rememberAccount);
    BankAccT->BeforePost = handler(this, &BankAccounts::BankAccTBeforePost);
    BankAccT->AfterPost = handler(this, &BankAccounts::BankAccTAfterPost);
    BankAccT->AfterDelete = handler(this, &BankAccounts::BankAccTAfterDelete);
    BankAccT->OnCalcFields = handler(this, &BankAccounts::BankAccTCalcFields);
    BankAccT[u"Konto"].OnChange = handler(this, &BankAccounts::BankAccTKontoChange);
    BankAccT[u"X_IBank"].OnChange = handler(this, &BankAccounts::BankAccTIBankChange);
    BankAccT[u"X_System"].OnGetText = BankAccTSystemGetText;
    BankAccT[u"X_System"].OnSetText = BankAccTSystemSetText;
    BankAccT[u"X_ZbiorczeWyplatyPowyzej"].OnValidate = BankAccTZbiorczeWyplatyPowyzejValidate;
    BankAccT[u"X_Wydruk"].OnChange = [this](TField &) {
        sendWindowMessage(BankAccT->_LFormHandle, printoutChangedMessage);
    };
    FirmS->OnDataChange = [this](TDataSource &, TField *) {
        sendWindowMessage(PMainHandle, firmChangedMessage);
    };
}

// --- For other modules

bool BankAccounts::BankAccTLocateKontoZleceniodawcy(const TDataSet &Dataset, QString &konto, QString &nazwa) {
    // Both columns are joined because the search compares all the digits of Konto, and Zlk holds
    // those in front.
    if (!BankAccTLocateKontoZleceniodawcy(Dataset[u"Zlk"].AsString() +
                                          Dataset[u"Nr_rachunku_zleceniodawcy"].AsString()))
        return false;
    konto = BankAccT[u"Konto"].AsString();
    nazwa = BankAccT[u"Nazwa"].AsString();
    return true;
}

// Compares digits only, so "94 1090 1522 0000 0000 5225 5177" finds "94109015220000000052255177".
// A hit leaves the cursor on that row, from which the overload above reads Konto and Nazwa; a miss
// leaves it behind the last row.
bool BankAccounts::BankAccTLocateKontoZleceniodawcy(const QString &KontoZleceniodawcy) {
    const QString digits = OnlyDigits(KontoZleceniodawcy);
    BankAccT->DisableControls();
    const Finally controls([this] { BankAccT->EnableControls(); });
    for (BankAccT->First(); !BankAccT->Eof(); BankAccT->Next())
        if (OnlyDigits(BankAccT[u"Konto"].AsString()) == digits)
            return true;
    return false;
}

// Built on X_I, so the settings stay with an account whose number or name changes.
QString BankAccounts::BankAccTSetSection() const {
    return u"Przelewy do rachunku %1"_s.arg(BankAccT[u"X_I"].AsInteger());
}

// --- The default account

// The table itself is asked: behind a filter a firm only seems to have no account.
int BankAccounts::storedAccountCount() const {
    return selectValue(commonDatabase, u"SELECT COUNT(*) FROM BANKACC WITH (NOLOCK) WHERE [X_IFirma]=:Firm"_s,
                       {{u"Firm"_s, FirmT[u"X_I"].AsInteger()}})
        .toInt();
}

// The row goes through the usual handlers, which make it the default. If one of them or Post
// throws, Cancel takes the unfinished row back; it is declared last and so runs before the window
// is enabled again.
void BankAccounts::giveFirmAnAccount() {
    if (storedAccountCount() > 0)
        return;
    BankAccT->Reopen();
    BankAccT->DisableLForm();
    const Finally window([this] { BankAccT->EnableLForm(); });
    BankAccT->Insert();
    const Finally leaveNothingHalfDone([this] { BankAccT->Cancel(); });
    BankAccT[u"Nazwa"].SetAsString(u"Główny"_s);
    BankAccT->Post();
}

// Changes the current row only. With the events on, the post would check the number, tell the list
// of transfers and synchronise, all for a mere change of the mark.
void BankAccounts::storeDefaultMark(bool isDefault) {
    const auto off = rado::eventsOff(*BankAccT);
    BankAccT->Edit();
    const Finally leaveNothingHalfDone([this] { BankAccT->Cancel(); });
    BankAccT[u"Domyslny"].SetAsBoolean(isDefault);
    BankAccT->Post();
}

// While a host keeps the details from following FirmT, the rows in sight are those of another firm.
void BankAccounts::clearOtherDefaults() {
    // Both are read before the loop, which moves the cursor off the account that was just posted.
    const int kept = BankAccT[u"X_I"].AsInteger(), firm = BankAccT[u"X_IFirma"].AsInteger();
    BankAccT->DisableLFormBMRmF({}, {});
    const Finally window([this] { BankAccT->EnableLFormBMRmF(); });
    for (BankAccT->First(); !BankAccT->Eof(); BankAccT->Next())
        if (BankAccT[u"Domyslny"].AsBoolean() && BankAccT[u"X_I"].AsInteger() != kept &&
            BankAccT[u"X_IFirma"].AsInteger() == firm)
            storeDefaultMark(false);
}

// --- The table

void BankAccounts::BankAccTBeforeOpen() { upkeep::addColumns(*BankAccT); }

void BankAccounts::BankAccTAfterOpen() {
    // Only the sole account of a firm gets the mark unasked. One row in sight may be one of
    // several behind a filter, so the database has to agree; it is asked last, which saves the
    // query in the other cases.
    if (BankAccT->RecordCount() != 1 || BankAccT[u"Domyslny"].AsBoolean() || storedAccountCount() != 1)
        return;
    storeDefaultMark(true);
    BankAccT->First(); // also computes the check digits, which was left out while the events were off
}

void BankAccounts::BankAccTBeforeInsert() {
    bankaccLastNazwa.clear();
    bankaccLastIde = 0;
}

// Runs before an edit or a delete, while the row still holds its old name and key.
void BankAccounts::rememberAccount() {
    bankaccLastNazwa = BankAccT[u"Nazwa"].AsString();
    bankaccLastIde = BankAccT[u"X_I"].AsInteger();
}

void BankAccounts::BankAccTNewRecord() {
    // "0" in X_System is the stored number of expV_DB, so a new account shows "DB-Direct" until
    // another system is chosen.
    for (const QStringView name : {u"X_Wydruk", u"X_System"})
        BankAccT->FieldByName(name).SetAsString(u"0"_s);
    for (const QStringView name : {u"X_ZbiorczeWyplaty", u"X_WyplatyBezAdresow", u"SOD"})
        BankAccT->FieldByName(name).SetAsBoolean(false);
    BankAccT[u"X_ZbiorczeWyplatyPowyzej"].SetAsInteger(1);
    BankAccT[u"X_CommonPrintOps"].SetAsBoolean(true);
}

void BankAccounts::BankAccTBeforePost() {
    // The first account becomes the default even when the mark was taken off by hand.
    if (storedAccountCount() == 0)
        BankAccT[u"Domyslny"].SetAsBoolean(true);
    else
        BeforePostCheckAccountNumber(u"Konto", u"Lk", *BankAccT, refuseWrongAccount);
}

void BankAccounts::BankAccTAfterPost() {
    // The other marks go only once the new default is stored: a post that fails leaves the old
    // default in place.
    if (BankAccT[u"Domyslny"].AsBoolean())
        clearOtherDefaults();
    if (dtmZASync && FirmT->State() != TDataSetState::Insert) // a new firm takes its accounts along
        dtmZASync->SynchronizeThisBankAcc(*BankAccT);
    tellListOfTransfers();
}

void BankAccounts::BankAccTAfterDelete() {
    tellListOfTransfers();
    if (dtmZASync)
        dtmZASync->DeleteThisBankAcc();
}

// --- The number and the bank

void BankAccounts::BankAccTCalcFields() {
    // At a foreign bank the number has no check digits to compute, so the column stays empty.
    const bool foreign = DM->isForeignBank(BankAccT[u"X_IBank"].AsInteger());
    BankAccT[u"Lk"].SetAsString(foreign ? QString() : CreateLk(BankAccT[u"Konto"].AsString(), clkLong));
}

// Shares its flag with BankAccTIBankChange: setting the bank here raises that event, which must
// not write the number back while it is still being typed.
void BankAccounts::BankAccTKontoChange() {
    bankFollowsAccount(BankAccT[u"Konto"], BankAccT[u"X_IBank"], DisableBankAccTIBankChange);
}

void BankAccounts::BankAccTIBankChange() {
    accountFollowsBank(BankAccT[u"X_IBank"], BankAccT[u"Konto"], DisableBankAccTIBankChange);
}
