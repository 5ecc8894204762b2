/*
 * Sets up a lookup combo over the accounts table, so that tests built on the template can try
 * different combo classes on the same five banks. SetUp adds the banks before it reopens the
 * accounts and binds the combo, and gives it the focus last; TearDown unbinds it before the
 * session goes.
 */
#pragma once

#include "forms/on_screen.h"
#include "main/data.h"
#include "modules/session.h"

// A lookup list for the bank of the firm's account, on a window that has the keyboard.
template <typename Combo>
class BankLookup : public Session {
protected:
    void SetUp() override {
        Session::SetUp();
        DM->BankT->Reopen();
        // Two banks are both called Żagiel, so a name alone doesn't tell them apart; banks keeps
        // their ids in this order, unsorted.
        for (const char16_t *name : {u"Żagiel", u"Łódzki", u"Zachodni", u"Żagiel", u"Zielony"})
            banks.push_back(addBank(QString::fromUtf16(name)));
        accounts().Reopen();
        source.SetDataSet(&accounts());
        combo.Sorted = true;
        combo.SetDataSource(&source);
        combo.SetDataField(QStringLiteral("Bank"));
        combo.setGeometry(10, 10, 120, 24);
        window.resize(300, 300);
        window.show();
        QApplication::setActiveWindow(&window);
        combo.setFocus();
    }
    void TearDown() override {
        combo.SetDataSource(nullptr);
        Session::TearDown();
    }

    static RADOTable &accounts() { return *DM->BankAccT; }
    static int addBank(const QString &name) {
        DM->BankT->Append();
        DM->BankT[u"Nazwa"].SetAsString(name);
        DM->BankT[u"Zagr"].SetAsBoolean(true);
        DM->BankT->Post();
        return DM->BankT[u"X_I"].AsInteger();
    }
    int bank() const { return accounts()[u"X_IBank"].AsInteger(); }

    std::vector<int> banks;
    QWidget window;
    TDataSource source;
    Combo combo{&window};
};
