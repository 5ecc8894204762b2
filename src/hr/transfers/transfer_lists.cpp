#include "hr/transfers/transfer_lists.h"

#include "foundation/lib_general.h"
#include "foundation/main_var.h"
#include "hr/tables/transfer_codes.h"
#include "hr/transfers_module.h"
#include "main/data.h"
#include "platform/system/finally.h"
#include "platform/system/format_date.h"
#include "tables/rado_edit_support.h"
#include "tables/rows_by_sql.h"
#include "tables/table_walk.h"
#include "tables/transaction.h"

#include <QHash>

using namespace Qt::StringLiterals;

namespace {

struct KindRules {
    bool isOfUsers = false, isJoined = false, goesToOtherAccount = false;
};

QHash<int, KindRules> kindsOfTransfers(bool common) {
    QHash<int, KindRules> kinds;
    const auto rows = selectRows(
        WhichDatabase(common), u"SELECT [X_I],[X_IPredefined],[Laczyc_przelewy],[Rodz_rach] FROM RodzPrze"_s);
    for (const TDataSet &row : rows) {
        kinds[row[u"X_I"].AsInteger()] = {
            .isOfUsers = row[u"X_IPredefined"].AsInteger() > TransferKind::lastPredefined,
            .isJoined = row[u"Laczyc_przelewy"].AsBoolean(),
            .goesToOtherAccount = row[u"Rodz_rach"].AsInteger() == int(CreditedAccount::other)};
    }
    return kinds;
}

ListedTransfer listed(const TDataSet &transfer, const KindRules &kind) {
    return {
        .transfer = transfer[u"X_I"].AsInteger(),
        .kind = transfer[u"X_IRodzPrzel"].AsInteger(),
        .isOfUsersKind = kind.isOfUsers,
        .kindIsJoined = kind.isJoined,
        .goesToOtherAccount = kind.goesToOtherAccount,
        .amount = transfer[u"Kwota"].AsCurrency(),
        .currency = transfer[u"Waluta"].AsString(),
        .bankNumber = transfer[u"Nr_banku"].AsString(),
        .checkDigits = transfer[u"Lk"].AsString(),
        .account = transfer[u"Nr_rachunku_odbiorcy"].AsString(),
        .recipient1 = transfer[u"Nazwa_odbiorcy_1"].AsString(),
        .recipient2 = transfer[u"Nazwa_odbiorcy_2"].AsString(),
        .title1 = transfer[u"Tytulem_1"].AsString(),
        .title2 = transfer[u"Tytulem_2"].AsString(),
        .classification = transfer[u"Rozdzial"].AsString() + u'/' + transfer[u"Paragraf"].AsString() + u'/' +
                          transfer[u"Zadanie"].AsString(),
    };
}

// The other columns are those of the first transfer that the row stands for.
void store(RADOTable &list, const TDataSet &transfer, const ListedTransfer &row) {
    list.Insert();
    const Finally leaveNothingHalfDone([&] { list.Cancel(); });
    for (TField *field : list.Fields())
        if (const TField *same = transfer.FindField(field->FieldName);
            same && !same->IsNull() && rado::isOwnData(*field) && field->DataType() != TFieldType::AutoInc)
            field->SetValue(same->Value());
    list[u"Kwota"].SetAsCurrency(row.amount);
    list[u"Lk"].SetAsString(row.checkDigits);
    list[u"Nr_rachunku_odbiorcy"].SetAsString(row.account);
    list[u"Nazwa_odbiorcy_1"].SetAsString(row.recipient1);
    list[u"Nazwa_odbiorcy_2"].SetAsString(row.recipient2);
    list[u"Tytulem_1"].SetAsString(row.title1);
    list[u"Tytulem_2"].SetAsString(row.title2);
    list[u"Wyeksportowany"].SetAsBoolean(false);
    list[u"Lista_kontrolna"].SetAsBoolean(row.onControlList);
    list[u"Lista_informacyjna"].SetAsBoolean(row.onInformationList);
    list.Post();
}

// Made anew, as an earlier version may have left it with other columns.
void openEmpty(RADOTable &table, QStringView name) {
    table.Close();
    table.TableName = name.toString() + QString::number(MainVar::mainUserIde);
    table.DropTable();
    table.CreateTable(true);
    table.Open();
}

} // namespace

TransferLists::TransferLists() {
    for (RADOTable *table : {&*TmpT, &*TmpBisT})
        table->NoRefs = table->BatchInserting = true; // nobody else reads them
}

RADOTable *TransferLists::PrepareTmpT(TDateTime CurrentDate, int CurrentRachunek, int CurrentRodzaj,
                                      ptOps _ptMode, bool SelectedOnly) {
    NPrzelewT->Reopen();
    NPrzelewT->CheckBrowseMode(); // what the user is changing counts
    NPrzelewT->CheckedRequery();
    Request request{.day = dateOf(CurrentDate),
                    .account = FirmAccounts().withIde(CurrentRachunek),
                    .kind = CurrentRodzaj,
                    .bank = ChosenBank,
                    .user = MainVar::mainUserIde,
                    .mode = _ptMode,
                    .timesRead = NPrzelewT->TimesRead()};
    request.account.ide = CurrentRachunek;
    bool &changed = PrzDM->NPrzelewTModified;
    if (!changed && !SelectedOnly && request == prepared)
        return PrepareTmpTLastResult;

    changed = true; // until the tables hold the new list
    if (!prepare(request, SelectedOnly))
        return nullptr;
    changed = SelectedOnly;
    prepared = request;
    prepared.timesRead = NPrzelewT->TimesRead();
    return PrepareTmpTLastResult = TmpBisT;
}

// False when the user breaks off.
bool TransferLists::prepare(const Request &request, bool selectedOnly) {
    QString filter = u"[X_IBankAccZlec]=%1 AND [Data]=#%2#"_s.arg(QString::number(request.account.ide),
                                                                  dateToStr(request.day));
    if (request.kind > 0)
        filter += u" AND [X_IRodzPrzel]=%1"_s.arg(request.kind);
    const TableWalk walk(*NPrzelewT,
                         {.filter = filter,
                          .order = u"Nr_banku;Nazwa_odbiorcy_1;Nazwa_odbiorcy_2;Nr_rachunku_odbiorcy;X_I"_s});

    std::vector<ListedTransfer> byRecipient =
        joinedByRecipient(chosenTransfers(request, selectedOnly), request.account.paysEachApart);
    std::vector<ListedTransfer> final =
        joinedByBank(byRecipient, {.apply = request.mode == ptPrint && request.account.paysSalariesByBank,
                                   .most = request.account.moreSalariesThan});
    std::erase_if(final, [](const ListedTransfer &transfer) { return transfer.amount <= Money(); });
    if (final.empty())
        Lib::RaiseException(u"Brak poleceń przelewów"_s);

    openEmpty(*TmpT, u"TEMP1_");
    openEmpty(*TmpBisT, u"TEMP2_");
    return write(*TmpT, byRecipient, u"Łączenie przelewów dla pracownika"_s) &&
           write(*TmpBisT, final, u"Łączenie przelewów dla banków odbiorcy"_s);
}

std::vector<ListedTransfer> TransferLists::chosenTransfers(const Request &request, bool selectedOnly) {
    QString bank = DM->LkBankT->Lookup(u"X_I"_s, request.bank, u"Nr_banku"_s, true).toString();
    for (const QChar separator : {u'-', u' '})
        if (const qsizetype place = bank.indexOf(separator); place >= 0)
            bank.remove(place, 1);
    const QHash<int, KindRules> kinds = kindsOfTransfers(RodzPrzelT->_Bin);
    std::vector<ListedTransfer> chosen;
    for (NPrzelewT->First(); !NPrzelewT->Eof(); NPrzelewT->Next())
        if ((!selectedOnly || NPrzelewT->SelectedRecord()) &&
            (request.bank == 0 || NPrzelewT[u"Nr_banku"].AsString() == bank))
            chosen.push_back(listed(*NPrzelewT, kinds.value(NPrzelewT[u"X_IRodzPrzel"].AsInteger())));
    return chosen;
}

bool TransferLists::write(RADOTable &table, const std::vector<ListedTransfer> &list, const QString &step) {
    constexpr int fewestShown = 20;
    NPrzelewT->BeginStripe(fewestShown, int(list.size()), false, prgBreakEnable, step,
                           u"Przygotowywanie wydruku"_s);
    const Finally stripe([this] { NPrzelewT->EndStripe(); });
    const auto off = rado::eventsOff(table);
    bool whole = true;
    allOrNothing([&] {
        for (const ListedTransfer &row : list) {
            if (NPrzelewT->GoStripe({})) {
                whole = false;
                return;
            }
            NPrzelewT->Locate(u"X_I"_s, row.transfer);
            store(table, *NPrzelewT, row);
        }
    });
    table.First();
    return whole;
}
