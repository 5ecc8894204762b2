#include "main/host_messages.h"

#include "foundation/lib_files.h"
#include "foundation/main_var.h"
#include "foundation/sql_helpers.h"
#include "main/data.h"
#include "platform/system/machine.h"
#include "tables/description/upkeep.h"
#include "tables/transaction.h"

#include <QSysInfo>
#include <QVersionNumber>

using namespace Qt::StringLiterals;
using namespace MainVar;

namespace {

const QString warningsSection = u"Komunikaty"_s;

QString systemVersion() {
    const auto version = QVersionNumber::fromString(QSysInfo::kernelVersion());
    return u"%1.%2.%3"_s.arg(version.majorVersion()).arg(version.minorVersion()).arg(version.microVersion());
}

} // namespace

HostMessages::HostMessages() {
    setMessageStore(this);
    UserLogT->BeforeOpen = [this](TDataSet &) { upkeep::addIndexes(*UserLogT); };
    DllMessageT->BeforeOpen = [this](TDataSet &) {
        DllMessageT->CreateTable(false);
        DllMessageT->PFilter = u"[X_IUSER]=%1"_s.arg(mainUserIde);
    };
}

void HostMessages::record(MessageKind kind, const QString &caption, const QString &message,
                          std::optional<int> buttons) {
    // With the work that it tells of, the message would be taken back.
    afterAllOrNothing([=, this] {
        if (!DllMessageT->Active())
            return;
        DllMessageT->Append();
        DllMessageT[u"X_IUSER"].SetAsInteger(mainUserIde);
        DllMessageT[u"KIND"].SetAsInteger(int(kind));
        DllMessageT[u"CAPTION"].SetAsString(caption);
        DllMessageT[u"MESSAGE"].SetAsString(message);
        if (buttons)
            DllMessageT[u"BUTTONS"].SetAsInteger(*buttons);
        DllMessageT->Post();
    });
}

bool HostMessages::isWarningShown(int number, cwOps scope) {
    const QString key = QString::number(number);
    return scope == cwMainIni ? DM->ReadProgramIniBool(warningsSection, key, true)
                              : DM->ReadUserIniBool(warningsSection, key, true);
}

int HostMessages::warningAnswer(int number, cwOps scope, int defaultAnswer) {
    const QString key = u"_%1"_s.arg(number);
    return scope == cwMainIni ? DM->ReadProgramIniInt(warningsSection, key, defaultAnswer)
                              : DM->ReadUserIniInt(warningsSection, key, defaultAnswer);
}

void HostMessages::showWarningAgain(int number, cwOps scope) {
    const QString key = QString::number(number);
    scope == cwMainIni ? DM->WriteProgramIniBool(warningsSection, key, true)
                       : DM->WriteUserIniBool(warningsSection, key, true);
}

void HostMessages::hideWarning(int number, cwOps scope, int answer) {
    const QString key = QString::number(number);
    if (scope == cwMainIni) {
        DM->WriteProgramIniBool(warningsSection, key, false);
        DM->WriteProgramIniInt(warningsSection, u'_' + key, answer);
    } else {
        DM->WriteUserIniBool(warningsSection, key, false);
        DM->WriteUserIniInt(warningsSection, u'_' + key, answer);
    }
}

void HostMessages::OpenUserLog() {
    loggedOff = false;
    AddUserLogRow(u"Logged On"_s,
                  u"OS%"_s + systemVersion() + u"\r\nVersion%"_s + GetFileVersionDateTime(mainDLLName) +
                      u"\r\nMachine%"_s + computerName() + u"\r\n"_s,
                  0);
}

void HostMessages::CloseUserLog() {
    if (loggedOff || mainErrorInBinTables || !mainBinConnection || mainUserIde == 0)
        return;
    AddUserLogRow(u"Logged Off"_s, {}, 0);
    loggedOff = true;
}
