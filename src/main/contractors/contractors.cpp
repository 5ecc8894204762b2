#include "main/contractors/contractors.h"

#include "foundation/code_fields.h"
#include "foundation/identifier_checks.h"
#include "foundation/main_var.h"
#include "foundation/messages.h"
#include "foundation/window_message_numbers.h"
#include "main/data.h"
#include "main/firms/account_and_bank.h"
#include "platform/system/finally.h"
#include "platform/system/window_messages.h"
#include "tables/new_row.h"

using namespace Qt::StringLiterals;

Contractors::Contractors() {
    KontrT->AfterClose = [](TDataSet &) { DM->BankT->Close(); };
    KontrT->OnNewRecord =
        newRow({.usually = [](TDataSet &contractor) { contractor[u"PlatnikVat"].SetAsBoolean(false); }});
    KontrT->BeforePost = handler(this, &Contractors::KontrTBeforePost);
    KontrT->OnCalcFields = handler(this, &Contractors::KontrTCalcFields);
    KontrT->AfterPost = KontrT->AfterDelete = handler(LkKontrT, &RADOTable::Requery);
    KontrT[u"Skrot"].OnChange = handler(this, &Contractors::KontrTSkrotChange);
    KontrT[u"Dane"].OnChange = [this](TField &) {
        sendWindowMessage(KontrT->_LFormHandle, addressChangedMessage);
    };
    KontrT[u"X_IB"].OnChange = [this](TField &bank) {
        accountFollowsBank(bank, KontrT[u"BankKonto"], DisableKontrTIBChange);
    };
    KontrT[u"BankKonto"].OnChange = [this](TField &account) {
        bankFollowsAccount(account, KontrT[u"X_IB"], DisableKontrTIBChange);
    };
    KontrT[u"Nip"].OnChange = [this](TField &nip) { KontrTNipChange(nip); };
    UwagaT[u"Nazwa"].OnChange = handler(this, &Contractors::UwagaTNazwaChange);
    PrzeterminowaneQ->BeforeOpen = [this](TDataSet &) {
        PrzeterminowaneQ->Parameters.ParamByName(u"Today").Value = DateTimeValue{MainVar::mainCurDate};
    };
}

void Contractors::ChangeDataBase() {
    for (int i = 0; i < ComponentCount(); ++i)
        if (auto *table = dynamic_cast<RADOTable *>(Components(i)))
            table->Close();
}

void Contractors::KontrTSkrotChange() {
    if (KontrT->Editing() && KontrT[u"Dane"].AsString().isEmpty())
        KontrT[u"Dane"].SetAsString(KontrT[u"Skrot"].AsString());
}

// --- The tax number

QString Contractors::othersWithNip(const QString &nip) {
    UniqueNipQ->Close();
    UniqueNipQ->Parameters.ParamByName(u"Nip").Value = nip;
    UniqueNipQ->Open();
    const Finally close([this] { UniqueNipQ->Close(); });
    QString names;
    for (; !UniqueNipQ->Eof(); UniqueNipQ->Next())
        if (UniqueNipQ->FieldByName(u"X_I").AsInteger() != KontrT[u"X_I"].AsInteger())
            names += UniqueNipQ->FieldByName(u"SKROT").AsString() + u"\r\n"_s;
    return names;
}

void Contractors::KontrTNipChange(TField &nip) {
    if (const QString number = nip.AsString(); !number.isEmpty())
        if (const QString others = othersWithNip(number); !others.isEmpty())
            WarningMsg(
                u"Wpisany numer NIP (%1) mają już kontrahenci:\r\n\r\n%2"_s.arg(nip.DisplayText(), others));
    sendWindowMessage(KontrT->_LFormHandle, taxNumberChangedMessage);
}

// --- The row

void Contractors::KontrTBeforePost() {
    if (const QString name = KontrT[u"Nazwa_1"].AsString();
        !name.isEmpty() && KontrT[u"Dane"].AsString().isEmpty())
        WriteMemoField(name + u"\r\n"_s + KontrT[u"Nazwa_2"].AsString(), KontrT[u"Dane"]);
    checkAccountNumber(KontrT[u"BankKonto"].AsString(), KontrT[u"BankLk"].AsString(),
                       KontrT[u"X_IB"].AsInteger(), warnOfWrongAccount);
}

void Contractors::KontrTCalcFields() {
    KontrT[u"BankLk"].SetAsString(CreateLk(KontrT[u"BankKonto"].AsString(), clkLong));
    KontrT[u"SkrotQ"].SetAsString(KontrT[u"Skrot"].AsString());
    KontrT[u"Dni_po_terminie"].SetAsInteger(0);
}

void Contractors::UwagaTNazwaChange() {
    if (UwagaT[u"Uwaga"].AsString().isEmpty())
        UwagaT[u"Uwaga"].SetAsString(UwagaT[u"Nazwa"].AsString());
}
