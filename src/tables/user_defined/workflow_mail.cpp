/*
 * Sends a workflow mail after the commit, either directly or through the main window.
 * sendWorkflowMail hands the work to afterCommit; deliverMail then copies the mail into the
 * MainVar globals, writes the attachment and sends. In library mode the outcome is gathered in
 * mainLastInfo, else the table shows the report.
 */
#include "tables/user_defined/workflow_mail.h"

#include "foundation/mail/mail.h"
#include "foundation/main_var.h"
#include "foundation/whole_file.h"
#include "foundation/window_message_numbers.h"
#include "platform/system/exception.h"
#include "platform/system/window_messages.h"
#include "tables/rado_table.h"
#include "tables/transaction.h"

#include <QScopedValueRollback>

using namespace MainVar;
using namespace Qt::StringLiterals;

namespace {

// Where a program with windows looks for the mail.
void publishMail(const WorkflowMail &mail) {
    mainEmail = mail.recipients;
    mainEmailDW = mail.copies;
    mainEmailUDW = mail.blindCopies;
    mainTytul = mail.subject;
    mainTresc = mail.body;
    mainAttachment = mail.attachment;
    mainKomunikat = mail.report;
}

// Only now: mails that wait together may carry different files of one name.
void saveAttachment(const WorkflowMail &mail) {
    // Asks whether there is content, not how long it is, so an empty one still writes an empty
    // file.
    if (mail.attachedContent)
        writeWholeFile(mail.attachment, *mail.attachedContent);
}

bool sendAsUser(const WorkflowMail &mail) {
    // mainUserWWWIde counts in library mode and from 1 up; otherwise mainUserIde is the sender.
    const int sender = mainDLL && mainUserWWWIde >= 1 ? mainUserWWWIde : mainUserIde;
    return Lib::SendMail(mail.recipients, mail.copies, mail.blindCopies, mail.subject, mail.body,
                         mail.attachment, sender);
}

void deliverMail(const ComponentPointer<RADOTable> &table, const WorkflowMail &mail) {
    publishMail(mail);
    const QScopedValueRollback keepHtml(mainMailAttachPlain, false);
    // This can switch HTML off for one mail but not on. Both globals get their values back on
    // leaving, also after an exception.
    const QScopedValueRollback html(mainMailHTML, mainMailHTML && !mail.isPlainText);
    if (mainDLL) {
        try {
            saveAttachment(mail);
            if (sendAsUser(mail))
                addToLastInfo(mail.report);
        } catch (const Exception &error) {
            addToLastInfo(error.message());
        }
        return;
    }
    saveAttachment(mail);
    // The message carries no mail: the window reads what publishMail has stored, so that has to
    // come first.
    if (mail.isForWindow)
        sendWindowMessage(MainFormHandle, showMailMessage);
    else if (sendAsUser(mail) && table)
        table->InfoMsg(mail.report, {});
}

} // namespace

void addToLastInfo(const QString &text) {
    if (!mainLastInfo.isEmpty() && !text.isEmpty())
        mainLastInfo += u"\r\n\r\n"_s;
    mainLastInfo += text;
}

void sendWorkflowMail(RADOTable &table, WorkflowMail mail) {
    // The table may be gone by the time of the commit, so a ComponentPointer is kept, which
    // deliverMail tests before InfoMsg.
    afterCommit(table._Bin,
                [table = ComponentPointer(&table), mail = std::move(mail)] { deliverMail(table, mail); });
}
