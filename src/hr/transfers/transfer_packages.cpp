#include "hr/transfers/transfer_packages.h"

#include "foundation/main_var.h"
#include "foundation/window_message_numbers.h"
#include "hr/transfers/firm_accounts.h"
#include "hr/transfers_module.h"
#include "platform/system/format_date.h"
#include "platform/system/window_messages.h"
#include "tables/description/field_rules.h"
#include "tables/description/upkeep.h"
#include "tables/new_row.h"
#include "tables/row_by_key.h"

using namespace Qt::StringLiterals;
using namespace MainVar;

namespace {

// The X_I of the current employer's row with these values, which is made when there is none; `made` then gets
// it too. The row is read locked, so that two programs don't both make it.
int findOrMake(RADOTable &table, const SqlParameters &key, const SqlParameters &more, int &made) {
    SqlParameters wanted = key;
    if (mainPracAsFirm)
        wanted.emplace_back(u"X_IPCD"_s, mainPcdIde);
    QStringList conditions;
    for (const auto &[name, value] : wanted)
        conditions += u"[%1]=:%1"_s.arg(name);
    const QString find = u"SELECT MIN([X_I]) FROM %1 WITH (UPDLOCK, HOLDLOCK) WHERE %2"_s.arg(
        table.TableName, conditions.join(u" AND "));
    if (const Variant found = selectValue(find, wanted); !found.isNull())
        return found.toInt();
    SqlParameters columns = key;
    columns.insert(columns.end(), more.begin(), more.end());
    insertRow(table, columns);
    made = selectValue(find, wanted).toInt();
    showChanges(table);
    return made;
}

// Of the year only the last two digits; paczkaNazwa puts the others in front.
QString packageName(TDateTime date, const QString &account) {
    return formatDateTime(u"yy-mm-dd", date) + u' ' + account;
}

} // namespace

TransferPackages::TransferPackages() {
    PaczkaT->BeforeOpen = [this](TDataSet &) {
        upkeep::addColumns(*PaczkaT);
        upkeep::addIndexes(*PaczkaT);
    };
    PaczkaT->AfterOpen = [this](TDataSet &) { RodzajeT->Reopen(); };
    PaczkaT->OnNewRecord =
        newRow({.usually =
                    [](TDataSet &package) {
                        if (const FirmAccount account = FirmAccounts().defaultOne(); account.ide != 0)
                            package[u"X_IWCiezar"].SetAsInteger(account.ide);
                    },
                .always = handler(this, &TransferPackages::PaczkaTNewRecord)});
    PaczkaT->BeforePost = handler(this, &TransferPackages::endEditsOfTransfers);
    PaczkaT->AfterPost = handler(this, &TransferPackages::PaczkaTAfterPost);
    for (const QStringView part : {u"Data", u"X_IWCiezar"})
        PaczkaT->FieldByName(part).OnChange = handler(this, &TransferPackages::nameAfterDateAndAccount);

    PaczkaT->BeforeDelete = [this](TDataSet &) { tellOfDelete(packageDeleted); };
    RodzajeT->BeforeDelete = TmpRodzajeT->BeforeDelete = [this](TDataSet &) { tellOfDelete(linkDeleted); };
}

void TransferPackages::tellOfDelete(Deleted what) {
    if (NPrzelewT->_LFormHandle != 0 && !NPrzelewT->DeletingAllSelectedRecords)
        NPrzelewT->SendMessage(NPrzelewT->_LFormHandle, packagesChangedMessage, what == linkDeleted ? -1 : 0,
                               what == packageDeleted ? -1 : 0);
}

// --- Packages

void TransferPackages::PaczkaTNewRecord() {
    PaczkaT[u"Data"].SetAsDateTime(mainCurDate);
    for (const QStringView column : {u"Numer", u"X_ILista"})
        PaczkaT->FieldByName(column).SetAsInteger(0);
}

void TransferPackages::nameAfterDateAndAccount() {
    const FirmAccount account = FirmAccounts().withIde(PaczkaT[u"X_IWCiezar"].AsInteger());
    PaczkaT[u"Nazwa"].SetAsString(packageName(PaczkaT[u"Data"].AsDateTime(), account.name));
}

QString TransferPackages::paczkaNazwa() const {
    const QString name = QString::number(decodeDate(PaczkaT[u"Data"].AsDateTime()).year).first(2) +
                         PaczkaT[u"Nazwa"].AsString();
    if (const int list = PaczkaT[u"X_ILista"].AsInteger(); list > 0)
        return u"%1 [%2]"_s.arg(name).arg(list);
    const int number = PaczkaT[u"Numer"].AsInteger();
    return number > 0 ? u"%1 [*%2]"_s.arg(name).arg(number) : name;
}

// A transfer that is being edited would go back to the package of its former date. The user's own is stored
// first.
void TransferPackages::endEditsOfTransfers() {
    if (NPrzelewT->Active())
        NPrzelewT->CheckBrowseMode();
    const QString ofOthers =
        u"SELECT [X_IDE] FROM LOCKS WHERE [X_TABLENAME]=:Name AND [X_FIRMIDE]=:Firm AND [X_IUSER]<>:User"_s;
    for (const int transfer : selectNumbers(
             commonDatabase, ofOthers,
             {{u"Name"_s, NPrzelewT->TableName}, {u"Firm"_s, mainFirmaIde}, {u"User"_s, mainUserIde}}))
        if (valueByKey(u"SELECT [X_IPaczka] FROM NPrzelew"_s, transfer) == PaczkaT[u"X_I"].Value())
            NPrzelewT->CheckLock(transfer, false);
}

// By a statement, as nothing else in the transfers changes. Those from an account that the firm doesn't have
// keep its number, which stands nowhere else.
void TransferPackages::PaczkaTAfterPost() {
    SqlParameters values = {{u"Data"_s, PaczkaT[u"Data"].Value()}};
    if (const FirmAccount account = FirmAccounts().withIde(PaczkaT[u"X_IWCiezar"].AsInteger());
        account.ide != 0) {
        const auto [checkDigits, number] = orderingAccount(account.number);
        values.insert(values.end(), {{u"ZLk"_s, checkDigits},
                                     {u"Nr_rachunku_zleceniodawcy"_s, number},
                                     {u"X_IBankAccZlec"_s, account.ide}});
    }
    QStringList changes;
    for (const auto &[name, value] : values)
        changes += u"[%1]=:%1"_s.arg(name);
    values.emplace_back(u"Package"_s, PaczkaT[u"X_I"].Value());
    changeRows(*NPrzelewT, u"UPDATE NPrzelew SET %1 WHERE [X_IPaczka]=:Package"_s.arg(changes.join(u", ")),
               values);
    PrzDM->NPrzelewTModified = true;
    sendWindowMessage(NPrzelewT->_LFormHandle, packageStoredMessage, PaczkaT[u"X_I"].AsInteger());
}

// --- The transfer that is being stored or deleted

void TransferPackages::putIntoPackage() {
    NewPaczkaI = NewRodzajI = 0;
    const FirmAccount account = FirmAccounts().orderingFrom(
        NPrzelewT[u"ZLk"].AsString(), NPrzelewT[u"Nr_rachunku_zleceniodawcy"].AsString());
    const Variant date = NPrzelewT[u"Data"].Value();
    const SqlParameters key = {{u"X_IWCiezar"_s, account.ide},
                               {u"Data"_s, date},
                               {u"X_ILista"_s, NrPaczki > 0 ? 0 : NPrzelewT[u"X_ILista"].AsInteger()},
                               {u"Numer"_s, std::max(NrPaczki, 0)}};
    const int package =
        findOrMake(*PaczkaT, key, {{u"Nazwa"_s, packageName(date.toDateTime(), account.name)}}, NewPaczkaI);
    const int link = findOrMake(
        *RodzajeT, {{u"X_IPaczka"_s, package}, {u"X_IRodzPrzel"_s, NPrzelewT[u"X_IRodzPrzel"].AsInteger()}},
        {}, NewRodzajI);
    setWhenOther(NPrzelewT[u"X_IBankAccZlec"], account.ide);
    setWhenOther(NPrzelewT[u"X_IPaczka"], package);
    setWhenOther(NPrzelewT[u"X_IRodzaje"], link);
}

void TransferPackages::tellOfNewPackage() {
    const int link = std::exchange(NewRodzajI, 0), package = std::exchange(NewPaczkaI, 0);
    if (NPrzelewT->_LFormHandle != 0)
        NPrzelewT->SendMessage(NPrzelewT->_LFormHandle, packagesChangedMessage, link, package);
}

void TransferPackages::rememberPackage() {
    BefDelIPaczka = NPrzelewT[u"X_IPaczka"].AsInteger();
    BefDelIRodzPrzel = NPrzelewT[u"X_IRodzPrzel"].AsInteger();
}

void TransferPackages::dropEmptyPackage() {
    const SqlParameters package = {{u"Package"_s, BefDelIPaczka}},
                        link = {{u"Package"_s, BefDelIPaczka}, {u"Kind"_s, BefDelIRodzPrzel}};
    const auto dropUnused = [this](RADOTable &table, const QString &row, const QString &itsTransfers,
                                   const SqlParameters &key, Deleted what) {
        if (selectValue(u"SELECT COUNT(*) FROM NPrzelew WHERE "_s + itsTransfers, key).toInt() > 0)
            return;
        tellOfDelete(what);
        changeRows(table, u"DELETE FROM %1 WHERE %2"_s.arg(table.TableName, row), key);
    };
    dropUnused(*RodzajeT, u"[X_IPaczka]=:Package AND [X_IRodzPrzel]=:Kind"_s,
               u"[X_IPaczka]=:Package AND ISNULL([X_IRodzPrzel],0)=:Kind"_s, link, linkDeleted);
    dropUnused(*PaczkaT, u"[X_I]=:Package"_s, u"[X_IPaczka]=:Package"_s, package, packageDeleted);
}
