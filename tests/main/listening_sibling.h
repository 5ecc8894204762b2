#pragma once

#include "main/data.h"
#include "main/synchronisation.h"

// The synchronisation module for as long as it lives. Notes each call, with the name that the row had before.
class ListeningSibling final : public Synchronisation {
public:
    QStringList heard;

    void SynchronizeThisUser(stuOps mode) override { note(QString::number(mode), DM->userLastNazwa); }
    void DeleteThisUser() override { note(u"deleted", DM->userLastNazwa); }
    void SynchronizeThisFirm() override { note(u"firm", DM->firmaLastNazwa); }
    void DeleteThisFirm() override { note(u"firm deleted", DM->firmaLastNazwa); }
    void SynchronizeThisBankAcc(TDataSet &) override { note(u"account", DM->bankaccLastNazwa); }
    void DeleteThisBankAcc() override { note(u"account deleted", DM->bankaccLastNazwa); }
    void reopenTable() override { heard += QStringLiteral("opened"); }
    bool IsZAksiega() override { return false; }

private:
    void note(QStringView call, const QString &name) { heard += call.toString() + u':' + name; }

    GlobalInstance<Synchronisation> instance{dtmZASync, this};
};
