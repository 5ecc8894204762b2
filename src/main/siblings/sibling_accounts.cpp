#include "main/siblings/sibling_accounts.h"

#include "main/data.h"
#include "main/firms/account_columns.h"
#include "main/firms/account_numbers.h"
#include "main/siblings/sibling_rows.h"
#include "platform/system/finally.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

namespace {

// Each program numbers banks by itself. An old number has "-" behind it, which sorts it last.
void linkBank(TADOConnection &sibling, TDataSet &account) {
    const QString number = bankNumberOf(account[u"Konto"].AsString());
    if (number.isEmpty())
        return;
    const auto bank = siblings::openQuery(sibling,
                                          u"SELECT TOP 1 [X_I] FROM BANK WITH (NOLOCK) WHERE [Nr_banku] IN "
                                          u"(:Number, :OldNumber) ORDER BY [Nr_banku]"_s,
                                          {{u"Number"_s, number}, {u"OldNumber"_s, number + u'-'}});
    if (!bank->IsEmpty())
        account[u"X_IBank"].SetValue(bank->Fields().front()->Value());
}

void setDefaultsOfSiblings(TDataSet &account) {
    const std::pair<QStringView, Variant> defaults[] = {{u"Pierwszy", 1},
                                                        {u"Wmiesiacu", 1},
                                                        {u"Wroku", decodeDate(today()).year},
                                                        {u"Uklad", u"#/RR"},
                                                        {u"Aktywny", true},
                                                        {u"PozwolNaLuki", false},
                                                        {u"KontoMoznaZmieniac", false}};
    for (const auto &[name, value] : defaults)
        if (TField *field = account.FindField(name))
            field->SetValue(value);
}

void postNewAccount(TADOConnection &sibling, TADOQuery &account) {
    const auto chooseNumbers = [&](const QString &state) {
        sibling.Execute(u"SET IDENTITY_INSERT [BANKACC] "_s + state);
    };
    chooseNumbers(u"ON"_s);
    const Finally serverChooses([&] { chooseNumbers(u"OFF"_s); });
    siblings::postRow(account, u"BANKACC"_s);
}

// A firm has one default account, there as here.
void clearOtherDefaults(TADOConnection &sibling, const TDataSet &account) {
    const auto others = siblings::openQuery(
        sibling, u"SELECT * FROM BANKACC WHERE [X_IFirma]=:Firm AND [X_I]<>:Ide AND [Domyslny]=1"_s,
        {{u"Firm"_s, account[u"X_IFirma"].AsInteger()}, {u"Ide"_s, account[u"X_I"].AsInteger()}});
    for (; !others->Eof(); others->Next()) {
        others->Edit();
        others->FieldByName(u"Domyslny").SetAsBoolean(false);
        siblings::postRow(*others, u"BANKACC"_s);
    }
}

void writeAccount(TADOConnection &sibling, const TDataSet &own, const QString &name, bool isNew) {
    const int firm = own[u"X_IFirma"].AsInteger();
    if (!holdsFirm(sibling, firm)) // the account would land under another one
        return;
    const auto account = siblings::beginWriting(
        sibling, {.table = u"BANKACC"_s, .ide = own[u"X_I"].AsInteger(), .name = name, .firm = firm}, isNew);
    if (!account)
        return;
    std::vector<QStringView> kept = accountColumnsOfSiblings;
    kept.push_back(u"X_IBank");
    const bool inserting = account->State() == TDataSetState::Insert;
    if (!inserting)
        kept.push_back(u"X_I"); // the server refuses to be given it again
    siblings::copyFields(own, *account, kept);
    linkBank(sibling, *account);
    if (inserting) {
        setDefaultsOfSiblings(*account);
        postNewAccount(sibling, *account);
    } else {
        siblings::postRow(*account, u"BANKACC"_s);
    }
    if (own[u"Domyslny"].AsBoolean())
        clearOtherDefaults(sibling, own);
}

} // namespace

bool holdsFirm(TADOConnection &sibling, int firm) {
    const auto name = findValue(commonDatabase, u"SELECT [Nazwa] FROM FIRM WITH (NOLOCK) WHERE [X_I]=:Firm"_s,
                                {{u"Firm"_s, firm}});
    return name && !siblings::findRow(sibling, {.table = u"FIRM"_s, .ide = firm, .name = name->toString()})
                        ->IsEmpty();
}

void SiblingAccounts::SynchronizeThisBankAcc(TDataSet &DataSet) {
    if (Synchronizing)
        return;
    const QString &before = DM->bankaccLastNazwa;
    forEachSibling([&](const QString &, TADOConnection &sibling) {
        writeAccount(sibling, DataSet, before.isEmpty() ? DataSet[u"Nazwa"].AsString() : before,
                     before.isEmpty() || DM->firmaLastNazwa.isEmpty());
    });
}

void writeAccountsOfFirm(TADOConnection &sibling, int firm) {
    const auto accounts = selectRows(
        commonDatabase, u"SELECT * FROM BANKACC WITH (NOLOCK) WHERE [X_IFirma]=:Firm ORDER BY [X_I]"_s,
        {{u"Firm"_s, firm}});
    for (const TDataSet &row : accounts)
        writeAccount(sibling, row, row.FieldByName(u"Nazwa").AsString(), true);
}
