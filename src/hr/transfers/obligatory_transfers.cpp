/*
 * Makes the transfers for social insurance, tax and capital plans and stores them in NPrzelewT in
 * place of earlier ones for the same period. Each public method describes the earlier transfers by
 * columns and values, and hands replace a question and a function that creates the new ones.
 * replace searches and asks, then deletes and creates as one unit, and new rows go through
 * addTransfer, which calls back for the fields that differ. The fields written must match the
 * columns searched, or the next run will not find what this one made. The user is told the outcome
 * only after replace has returned.
 */
#include "hr/transfers/obligatory_transfers.h"

#include "foundation/main_var.h"
#include "foundation/messages.h"
#include "foundation/my_lib_text.h"
#include "hr/tables/transfer_codes.h"
#include "hr/transfers/account_parts.h"
#include "hr/transfers/firm_accounts.h"
#include "hr/transfers/official_accounts.h"
#include "hr/transfers_module.h"
#include "main/data.h"
#include "main/firms/current_firm.h"
#include "platform/system/finally.h"
#include "platform/system/format_date.h"
#include "platform/system/format_text.h"
#include "tables/rows_by_sql.h"
#include "tables/table_walk.h"
#include "tables/transaction.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;
using namespace MainVar;

namespace {

// Before 2018 each fund was paid by a transfer of its own.
struct PaidFund {
    const FundCodes &codes;
    // A plain function pointer, to which a lambda without captures converts, so the table can be
    // constexpr.
    Money (*amount)(const TPrzelZusRec &);
};
// Gives at most four transfers, as two of the five amounts share one: FP 100 and FGSP 20 are paid
// as 120.
constexpr PaidFund paidFunds[] = {
    {socialInsurance, [](const TPrzelZusRec &owed) { return owed.Spol; }},
    {healthInsurance, [](const TPrzelZusRec &owed) { return owed.Zdrow; }},
    {labourFunds, [](const TPrzelZusRec &owed) { return owed.FP + owed.FGSP; }},
    {bridgingPensions, [](const TPrzelZusRec &owed) { return owed.FEP; }},
};

Money totalOf(const TPrzelZusRec &owed) { return owed.Spol + owed.Zdrow + owed.FP + owed.FGSP + owed.FEP; }

// Since version 5 the total is paid only along with social or health insurance.
bool anythingToPay(const TPrzelZusRec &owed) {
    // A negative Spol reduces what is owed, so the total decides: -100 with Zdrow 300 is paid,
    // -100 with Zdrow 50 is not. From version 5 on, FP 50 with neither Spol nor Zdrow is not paid,
    // though the total is positive.
    if (owed.PlatnikVer < 5 || owed.Spol < Money())
        return totalOf(owed) > Money();
    return owed.Spol > Money() || owed.Zdrow > Money();
}

QString zusAccountOf(const TPrzelZusRec &owed) {
    // Without an owner the account set for the firm applies.
    if (owed.IOwner < 1)
        return chosenFirmValue(u"KontoZus").toString();
    DM->OwnerT->Reopen();
    return DM->OwnerT[u"KontoZus"].AsString();
}

QString nameLine(const QString &name, int line = 0) {
    return name.mid(line * mainPrzelewNazwaMaxLength, mainPrzelewNazwaMaxLength);
}

QString created(int count) {
    return u"OK. Utworzono %1 %2."_s.arg(QString::number(count), SetKoncowka_ow(u"przelew"_s, count));
}

} // namespace

// --- Transfers made before, and new ones

// The component is searched, not the server, as tax numbers may be stored coded.
void ObligatoryTransfers::replace(const Earlier &earlier, const std::function<QString()> &question,
                                  const std::function<void()> &create) {
    NPrzelewT->Reopen();
    NPrzelewT->CheckedRequery();
    const auto find = [&] { return NPrzelewT->Locate(earlier.columns, earlier.values); };
    bool more = false;
    {
        // The question reads the row that find has stopped at, so it has to be asked here. No
        // deletion has begun while the user decides.
        const TableWalk walk(*NPrzelewT);
        more = find();
        if (more)
            confirmOrAbort(question());
    }
    // Deleting and creating belong together: if a new transfer can't be stored, the earlier ones
    // come back. create runs even when nothing was found, and it may add nothing, in which case
    // the earlier transfers are still removed.
    allOrNothing([&] {
        if (more) {
            const TableWalk walk(*NPrzelewT);
            // Each deletion takes away the row that was found, so the search starts again. With
            // mayBeSeveral it goes on until nothing matches, otherwise it ends after one.
            for (; more && find(); more = earlier.mayBeSeveral)
                NPrzelewT->Delete();
        }
        create();
    });
}

void ObligatoryTransfers::addTransfer(TDateTime day, const QString &fromAccount,
                                      const std::function<void()> &fill) {
    NPrzelewT->Insert();
    // Runs on every way out, so an exception from fill or Post leaves no unfinished row behind.
    const Finally leaveNothingHalfDone([this] { NPrzelewT->Cancel(); });
    fill();
    // Set after fill, so the date and the ordering account from here prevail over anything it
    // wrote.
    NPrzelewT[u"Data"].SetAsDateTime(dateOf(day));
    // A name that no account of the firm has gives ide 0, and the ordering account is then left as
    // it is.
    if (const FirmAccount account = FirmAccounts().named(fromAccount); account.ide != 0)
        PrzDM->SetRachunekZleceniodawcy(account.number);
    // Turns the question off for this Post only. The former value returns even if Post throws, and
    // before the Cancel above, as destructors run in reverse order.
    const QScopedValueRollback noQuestion(NPrzelewT->_BeforePostConfirmation, false);
    NPrzelewT->Post();
}

// --- Contributions

void ObligatoryTransfers::CreatePrzelewyZUS(const TPrzelZusRec &owed) {
    // Decided by the date of the payment, this selects both how earlier transfers are recognised
    // and which new ones are made.
    const bool toOneAccount = hasOwnZusAccount(owed.Data);
    const QString period = declarationPeriod(owed.DeklaracjaRok, owed.DeklaracjaMsc, owed.Data);
    const QString account = toOneAccount ? zusAccountOf(owed) : QString();
    const AccountParts parts = accountParts(account);
    // The values stand in the order of the column names. With one account the transfer is known by
    // the recipient's account, cut into parts. Otherwise it is known by the payer's tax number and
    // name, and there may be one for each fund.
    const Earlier earlier =
        toOneAccount ? Earlier{u"X_IRodzPrzel;Deklaracja;Numer_deklaracji;Lk;Nr_banku;Nr_rachunku_odbiorcy"_s,
                               {TransferKind::zus, period, owed.NrDeklaracji, parts.checkDigits,
                                parts.bankNumber, parts.number},
                               true}
                     : Earlier{u"Zus;NIP_platnika;Deklaracja;Numer_deklaracji;Nazwa_zleceniodawcy_1"_s,
                               {true, OnlyDigits(owed.NIP), period, owed.NrDeklaracji, nameLine(owed.Nazwa)},
                               true};
    const auto question = [this] {
        return u"Przelewy do ZUS za ten miesiąc zostały już sporządzone w dniu %1. Kontynuować?"_s.arg(
            dateToStr(NPrzelewT[u"Data"].AsDateTime()));
    };
    // Raised only after addTransfer has returned, so it counts transfers that were stored.
    int count = 0;
    const auto add = [&](const std::function<void()> &fill) {
        addTransfer(owed.Data, owed.NazwaKonta, [&] {
            NPrzelewT[u"X_IRodzPrzel"].SetAsInteger(TransferKind::zus);
            NPrzelewT[u"Typ_wplaty"].SetAsString(owed.TypWplaty);
            NPrzelewT[u"Deklaracja"].SetAsString(period);
            NPrzelewT[u"Numer_deklaracji"].SetAsString(owed.NrDeklaracji);
            fill();
        });
        ++count;
    };
    replace(earlier, question, [&] {
        // One transfer with everything, or one for each fund that is owed, never both. Under the
        // older rule Zdrow 300, FP 40 and FGSP 5 without Spol give two, of 300 and 45.
        if (toOneAccount && anythingToPay(owed))
            add([&] { fillForZus(owed, account); });
        for (const auto &[codes, amount] : paidFunds)
            if (!toOneAccount && amount(owed) > Money())
                add([&] {
                    // Sets what the funds have in common; only the code and the amount differ.
                    fillForFund(owed);
                    NPrzelewT[u"Nr_rachunku_ZUS"].SetAsString(fundCode(codes, owed.Data));
                    NPrzelewT[u"Kwota"].SetAsCurrency(amount(owed));
                });
    });
    // Zero amounts still have an effect: earlier transfers for the period are gone by now.
    if (count == 0)
        WarningMsg(u"Nie utworzono żadnego przelewu ze względu na zerowe kwoty składek."_s);
    else
        InfoMsg(created(count));
}

// The rule that stores it adds the recipient and the title.
void ObligatoryTransfers::fillForFund(const TPrzelZusRec &owed) {
    NPrzelewT[u"Rodzaj"].SetAsInteger(int(OrderKind::zus));
    NPrzelewT[u"Zus"].SetAsBoolean(true);
    NPrzelewT[u"Nazwa_zleceniodawcy_1"].SetAsString(nameLine(owed.Nazwa));
    NPrzelewT[u"Nazwa_zleceniodawcy_2"].SetAsString(nameLine(owed.Nazwa, 1));
    NPrzelewT[u"Lk"].Clear();
    // Digits only, as CreatePrzelewyZUS searches for it.
    NPrzelewT[u"NIP_platnika"].SetAsString(OnlyDigits(owed.NIP));
    NPrzelewT[u"Typ_ident_uzupeln"].SetAsString(owed.TypIdent);
    NPrzelewT[u"Identyfikator_uzupeln"].SetAsString(owed.IdentUzup);
}

void ObligatoryTransfers::fillForZus(const TPrzelZusRec &owed, const QString &account) {
    NPrzelewT[u"Rodzaj"].SetAsInteger(int(OrderKind::ordinary));
    NPrzelewT[u"Nazwa_zleceniodawcy_1"].SetAsString(nameLine(owed.Nazwa1));
    NPrzelewT[u"Nazwa_zleceniodawcy_2"].SetAsString(nameLine(owed.Nazwa2));
    NPrzelewT[u"Nazwa_odbiorcy_1"].SetAsString(u"ZUS"_s);
    NPrzelewT[u"Nazwa_odbiorcy_2"].Clear();
    // Later searches compare the stored account with what accountParts makes of the same number,
    // so both have to cut it alike.
    PrzDM->SetRachunekOdbiorcy(account);
    NPrzelewT[u"Kwota"].SetAsCurrency(totalOf(owed));
    NPrzelewT[u"Tytulem_1"].SetAsString(u"Przelew do ZUS"_s);
    NPrzelewT[u"Tytulem_2"].SetAsString(u"e-składka"_s);
}

// --- Tax and capital plans

void ObligatoryTransfers::CreatePrzelewyPIT(const TPrzelPitRec &tax) {
    // The current date counts here, not that of the payment. Leaving at this point keeps earlier
    // transfers, since nothing has been searched or deleted yet.
    if (hasOwnTaxAccount(mainCurDate) && chosenFirmValue(u"KontoPIT").toString().trimmed().isEmpty())
        return WarningMsg(
            u"Nie utworzono przelewu ze względu na brak numeru konta PIT.(Firmy/Dane do "
            u"przelewów)\r\nOd 1 stycznia 2020 przelewy podatkowe są wykonywane na indywidualny "
            u"mikrorachunek podatkowy."_s);
    replacePayment(
        tax, {}, [this] { fillForTaxOffice(); },
        u"Nie utworzono przelewu ze względu na zerową kwotę podatku."_s);
}

void ObligatoryTransfers::CreatePrzelewyPPK(const TPrzelPPKRec &contributions) {
    // The semicolon at the end is needed, because replacePayment appends its own columns directly.
    replacePayment(
        contributions, {u"Rodzaj;"_s, {int(OrderKind::ordinary)}}, [this] { fillForCapitalPlan(); },
        u"Nie utworzono przelewu ze względu na zerową kwotę PPK."_s);
}

void ObligatoryTransfers::replacePayment(const TPrzelPitRec &payment, const Earlier &kind,
                                         const std::function<void()> &fillRecipient,
                                         const QString &nothingToPay) {
    const QString taxNumber = OnlyDigits(chosenFirmValue(u"NIP").toString());
    Earlier earlier = kind;
    // Values follow in the same order, after those of the kind: five for tax, six for a capital
    // plan, where Rodzaj comes first.
    earlier.columns += u"NIP_platnika;Rok;Typ_okresu;Nr_okresu;Tytulem_1";
    for (const Variant &value :
         Variant::Array{taxNumber, payment.Rok, payment.TypOkresu, payment.Mc, payment.Symbol})
        earlier.values.push_back(value);
    const auto question = [this] {
        return u"Taki przelew został już sporządzony w dniu %1 na kwotę %2. Kontynuować?"_s.arg(
            dateToStr(NPrzelewT[u"Data"].AsDateTime()),
            formatText(u"%8.2n"_s, {NPrzelewT[u"Kwota"].AsCurrency()}).trimmed());
    };
    // When nothing is to be paid, replace still runs and removes the earlier transfer, but no new
    // one is added.
    const bool pays = payment.Kwota > Money();
    replace(earlier, question, [&] {
        if (!pays)
            return;
        addTransfer(payment.Data, payment.NazwaKonta, [&] {
            // Comes first, so the fields below, which are the same for tax and capital plans, have
            // the last word.
            fillRecipient();
            NPrzelewT[u"Zus"].SetAsBoolean(false);
            NPrzelewT[u"NIP_platnika"].SetAsString(taxNumber);
            NPrzelewT[u"Typ_identyfikatora"].SetAsString(u"N"_s);
            NPrzelewT[u"Rok"].SetAsInteger(payment.Rok);
            NPrzelewT[u"Typ_okresu"].SetAsString(payment.TypOkresu);
            NPrzelewT[u"Nr_okresu"].SetAsString(payment.Mc);
            NPrzelewT[u"Tytulem_1"].SetAsString(payment.Symbol);
            NPrzelewT[u"Kwota"].SetAsCurrency(payment.Kwota);
        });
    });
    pays ? InfoMsg(created(1)) : WarningMsg(nothingToPay);
}

void ObligatoryTransfers::fillForTaxOffice() {
    NPrzelewT[u"Rodzaj"].SetAsInteger(int(OrderKind::tax));
    NPrzelewT[u"X_IRodzPrzel"].SetAsInteger(TransferKind::tax);
    // The search also moves the table to the office, and the lines below read that row. Without an
    // office the transfer gets no recipient's name, and an account only if the firm has its own.
    if (!DM->LkUrzSkarbT->Locate(u"X_I"_s, chosenFirmValue(u"X_IUrzad").toInt(), {}, true)) {
        if (hasOwnTaxAccount(mainCurDate)) // it is the firm's, whatever its office
            PrzDM->SetRachunekOdbiorcy(chosenFirmValue(u"KontoPIT").toString());
        return;
    }
    NPrzelewT[u"X_IOdbiorca"].SetAsInteger(DM->LkUrzSkarbT[u"X_I"].AsInteger());
    NPrzelewT[u"X_Kontrahent"].SetAsBoolean(false);
    NPrzelewT[u"Nazwa_odbiorcy_1"].SetAsString(nameLine(DM->LkUrzSkarbT[u"Nazwa_1"].AsString()));
    NPrzelewT[u"Nazwa_odbiorcy_2"].SetAsString(nameLine(DM->LkUrzSkarbT[u"Nazwa_2"].AsString()));
    NPrzelewT[u"X_IRodzajRachunku"].SetAsInteger(rrachPIT); // brings the recipient's account along
}

void ObligatoryTransfers::fillForCapitalPlan() {
    NPrzelewT[u"Rodzaj"].SetAsInteger(int(OrderKind::ordinary));
    // The number in X_IPredefined is not the row's X_I, so the key has to be looked up, unlike for
    // the other two kinds, which are written directly.
    const Variant kind =
        selectValue(databaseOf(*RodzPrzelT), u"SELECT [X_I] FROM RodzPrze WHERE [X_IPredefined]=:Kind"_s,
                    {{u"Kind"_s, int(TransferKind::ppk)}});
    NPrzelewT[u"X_IRodzPrzel"].SetValue(kind);
    NPrzelewT[u"Nazwa_odbiorcy_1"].SetAsString(chosenFirmValue(u"NazwaPPK").toString());
    NPrzelewT[u"Nazwa_odbiorcy_2"].Clear();
    // The kind of account may bring an account along, as it does for the tax office, so the plan's
    // own number is set after it.
    NPrzelewT[u"X_IRodzajRachunku"].SetAsInteger(rrachCIT);
    PrzDM->SetRachunekOdbiorcy(chosenFirmValue(u"KontoPPK").toString());
}
