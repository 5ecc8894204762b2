// Workflow actions that users define for a table (OBIEGDOK): after a post, a delete or on request they send a
// mail about the row, perhaps with links by which its receiver answers, and record who hands over to whom.

#include "foundation/dates/calendar_dates.h"
#include "foundation/lib_text.h"
#include "foundation/mail/mail_text.h"
#include "foundation/main_var.h"
#include "foundation/messages.h"
#include "foundation/sql_dialect.h"
#include "tables/rado_edit_support.h"
#include "tables/rows_by_sql.h"
#include "tables/select/rado_statements.h"
#include "tables/user_defined/kept_definitions.h"
#include "tables/user_defined/user_questions.h"
#include "tables/user_defined/workflow_links.h"
#include "tables/user_defined/workflow_mail.h"

#include <QSet>

using namespace MainVar;
using namespace Qt::StringLiterals;
using namespace rado;

namespace {

constexpr int mailWithLinks = 1; // Rodzaj of OBIEGDOK

// Where the definitions lie. A firm may keep its own, which begin as a copy of the common ones when somebody
// first opens them there. Until then those hold.
bool CheckLocalDef() {
    if (!mainDaneXConnection || !mainDaneXConnection->Connected())
        return false;
    static KeptDefinitions<QSet<int>> firms(true, u"FIRM"_s, [] {
        const auto own =
            selectNumbers(commonDatabase, u"SELECT [X_I] FROM FIRM WITH (NOLOCK) WHERE [LocalDef]=1"_s);
        return QSet<int>(own.begin(), own.end());
    });
    static KeptDefinitions<bool> isCopied(false, u"OBIEGDOK"_s,
                                          [] { return TableExists(u"OBIEGDOK"_s, companyDatabase); });
    try {
        return firms.get().contains(mainFirmaIde) && isCopied.get();
    } catch (const Exception &) {
        return false;
    }
}

const DefinedMoments &definedActions(bool Bin) {
    const auto read = [](bool Bin) {
        return KeptDefinitions<DefinedMoments>(Bin, u"OBIEGDOK"_s, [Bin] {
            return readDefinedMoments(Bin, {u"OBIEGDOK"_s, u"Tabela"_s, u"Aktywna"_s, u"Trigger"_s});
        });
    };
    static KeptDefinitions<DefinedMoments> ofFirm = read(false), common = read(true);
    return (Bin ? common : ofFirm).get();
}

// The active ones with these values in their columns. IAction leaves only that one.
std::unique_ptr<TADOQuery> readActions(SqlParameters values, int IAction, bool Bin) {
    if (IAction > 0)
        values.emplace_back(u"X_I"_s, IAction);
    QString sql = u"SELECT * FROM OBIEGDOK WITH (NOLOCK) WHERE [Aktywna]=1"_s;
    for (const auto &[column, value] : values)
        sql += u" AND [%1]=:%1"_s.arg(column);
    return selectRows(WhichDatabase(Bin), sql + u" ORDER BY [X_I]"_s, values);
}

// Thrown once the administrator was told of a statement that fails: the other actions of the run would only
// repeat that.
struct RunEnded {};

class WorkflowAction {
public:
    // The key is that of the deleted row after a delete, when another one is current.
    WorkflowAction(RADOTable &table, const TDataSet &definition, bool Bin, const Variant &rowKey)
        : table(table), definition(definition), bin(Bin), rowKey(rowKey) {}

    // An action for a document may send the printout that its caller has prepared.
    void run(const std::optional<QString> &printout) {
        if (!conditionHolds())
            return;
        const QString question = text(u"Pytanie");
        if (!question.isEmpty() && table.Confirm(question, buttonsYesNo) != answerYes)
            return;
        WorkflowMail mail{.recipients = text(u"Email").remove(u'\''),
                          .copies = text(u"Email_DW").remove(u'\''),
                          .blindCopies = text(u"Email_UDW").remove(u'\''),
                          .subject = text(u"Tytul"),
                          .body = text(u"Tresc", flag(u"SMS") ? userText : userHtml),
                          .report = text(u"Komunikat"),
                          .isPlainText = flag(u"SMS"),
                          .isForWindow = flag(u"Pokazuj")};
        if (printout)
            mail.attachment = flag(u"Print") ? *printout : QString();
        else
            attachFile(mail);
        if (definition[u"Rodzaj"].AsInteger() == mailWithLinks && !mainAppUrl.isEmpty())
            mail.body += workflowLinks(table, definition, bin, rowKey);
        sendWorkflowMail(table, mail);
        recordHandOver(keptMailText(mail.body));
    }

private:
    QString column(QStringView name) const { return valueIn(definition, name).toString(); }
    bool flag(QStringView name) const { return valueIn(definition, name).toBool(); }
    QString text(QStringView name, decltype(userText) &expand = userText) {
        return expand(table, column(name), [this](const QString &statement, const QString &error) {
            SendActionErrorMail(statement, error);
        });
    }

    bool conditionHolds() {
        const QString condition = column(u"Warunek");
        if (condition.trimmed().isEmpty())
            return false;
        const QString statement = conditionStatement(table, condition);
        try {
            return findValue(companyDatabase, statement, {}, longStatementTimeout).has_value();
        } catch (const Exception &error) {
            SendActionErrorMail(statement, error.message());
            return false;
        }
    }

    // To the administrator. Without his address the run goes on.
    void SendActionErrorMail(const QString &Query, const QString &ErrorText) {
        const auto address = findValue(commonDatabase, u"SELECT [Email] FROM USERS WHERE [X_I]=1"_s);
        if (!address || address->toString().isEmpty())
            return;
        const QString subject =
            u"Błąd wysyłki maila obiegu dokumentów \"%1\""_s.arg(definition[u"Nazwa"].AsString());
        sendWorkflowMail(table, {.recipients = address->toString(),
                                 .subject = subject,
                                 .body = u"Zapytanie, które spowodowało błąd:\r\n"_s + Query +
                                         u"\r\nTreść błędu:\r\n"_s + ErrorText,
                                 .report = subject,
                                 .isPlainText = true}); // a "<" of the statement would begin a tag
        throw RunEnded();
    }

    // The name may not lead out of the folder.
    static void attach(WorkflowMail &mail, QString name, const TField &content) {
        mail.attachment = mainTempDirectory + u'\\' + name.remove(u'/').remove(u'\\');
        mail.attachedContent = content.AsBytes();
    }

    // A file of the definition's, else the one that is stored with the row under that description.
    void attachFile(WorkflowMail &mail) const {
        const QString name = column(u"DocName"), description = column(u"Zalacznik");
        if (!name.isEmpty())
            return attach(mail, name, definition[u"DocFile"]);
        if (description.isEmpty())
            return;
        const auto document =
            selectRows(u"SELECT [DocFile], [Opis], [DocExt] FROM DOKZAL "
                       u"WHERE [Tabela]=:Table AND [X_ITabeli]=:Key AND [Opis]=:Description"_s,
                       {{u"Table"_s, table.TableName}, {u"Key"_s, rowKey}, {u"Description"_s, description}});
        if (!document->IsEmpty())
            attach(mail,
                   document->FieldByName(u"Opis").AsString() + document->FieldByName(u"DocExt").AsString(),
                   document->FieldByName(u"DocFile"));
    }

    // 0 for nobody in particular.
    int person(QStringView name) const {
        const QString written = column(name);
        if (!asksServer(written))
            return 0;
        try {
            return findValue(companyDatabase, table.ParseUserObject(written), {}, longStatementTimeout)
                .value_or(Variant())
                .toInt();
        } catch (const Exception &) {
            return 0;
        }
    }

    // A row for each of the two, whom their histories belong to.
    void recordHandOver(const QString &body) const {
        const int group = definition[u"X_IGrupa"].AsInteger();
        if (group <= 0 || !mainDaneXConnection || !mainDaneXConnection->Connected())
            return;
        const int from = person(u"X_DefFrom"), to = person(u"X_DefTo");
        for (const int owner : {from, to}) {
            try {
                changeRows(u"INSERT INTO HISTOBIEGDOK ([X_IPracownik],[X_IFrom],[X_ITo],[X_IGrupa],[X_IRec],"
                           u"[TableName],[Data],[Tresc]) "
                           u"VALUES (:Owner,:From,:To,:Group,:Key,:Table,:Moment,:Body)"_s,
                           {{u"Owner"_s, owner},
                            {u"From"_s, from},
                            {u"To"_s, to},
                            {u"Group"_s, group},
                            {u"Key"_s, rowKey},
                            {u"Table"_s, table._OutTableName},
                            {u"Moment"_s, Variant::dateTime(wholeSeconds(now()))},
                            {u"Body"_s, body}});
            } catch (const Exception &) {
                // The mail counts, not the note of it.
            }
        }
    }

    RADOTable &table;
    const TDataSet &definition;
    const bool bin;
    const Variant rowKey;
};

} // namespace

void RADOTable::CheckUserActions() {
    if (NoAdvancedFields || !sqlDialect().can.userDefinitions || _OutTableName.isEmpty() ||
        isLookupOrTemporary())
        return;
    IlUA = 0;
    try {
        IlUA = int(definedActions(!CheckLocalDef()).value(Lib::PLUpperCase(_OutTableName)).size());
    } catch (const Exception &) {
        // A table must open also when nobody can say what actions it has.
    }
}

void RADOTable::DoUserActions(int Rodz, int IDoc, int IAction) {
    const bool forDocument = IDoc > 0;
    if (DisableUserActions || (!forDocument && (IlUA == 0 || Rodz == forDocumentActions)))
        return;
    if (!forDocument && Rodz == afterPostActions && (!Active() || NoRecords()))
        return; // a host asks for them by himself, and there is nothing to tell
    const bool common = !CheckLocalDef();
    if (definedActions(common).isEmpty()) // an older database may lack their tables
        return;
    const auto actions = readActions(
        forDocument ? SqlParameters{{u"Trigger"_s, forDocumentActions}, {u"X_IDoc"_s, IDoc}}
                    : SqlParameters{{u"Trigger"_s, Rodz}, {u"Tabela"_s, Lib::PLUpperCase(_OutTableName)}},
        IAction, common);
    const Variant key = Rodz == afterDeleteActions ? Variant(deletedKey) : currentKey();
    const auto printout =
        forDocument ? std::optional(mainAttachment) : std::nullopt; // sending a mail changes it
    for (const TDataSet &row : actions) {
        try {
            WorkflowAction(*this, row, common, key).run(printout);
        } catch (const RunEnded &) {
            return;
        } catch (const Exception &error) {
            if (!mainDLL)
                throw;
            addToLastInfo(error.message()); // as a failure a host would take it for one of his post
        }
    }
}

int RADOTable::CheckTableUserActions(int Ide) {
    constexpr int notApplicable = -1;
    if (DisableUserActions || IlUA == 0)
        return notApplicable;
    const bool common = !CheckLocalDef();
    if (definedActions(common).isEmpty())
        return notApplicable;
    const auto steps =
        selectRows(WhichDatabase(common),
                   u"SELECT O.[Warunek] FROM POZOBIEGDOK P WITH (NOLOCK) "
                   u"JOIN OBIEGDOK O ON P.[X_IAction]=O.[X_I] WHERE P.[X_I]=:Step AND O.[Aktywna]=1"_s,
                   {{u"Step"_s, Ide}});
    const QString condition = steps->IsEmpty() ? QString() : steps->FieldByName(u"Warunek").AsString();
    if (condition.trimmed().isEmpty())
        return notApplicable;
    try {
        return userConditionHolds(*this, condition, false);
    } catch (const Exception &) {
        return notApplicable;
    }
}
