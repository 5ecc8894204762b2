/*
 * Reads the objects that users wrote from tables of the common database and brings one database
 * into line with them. The read functions turn rows into lists, named after what each script
 * really creates. installChanged compares a digest of the entries for that database with the mark
 * kept in the program ini and stops if they agree. Otherwise it drops what is no longer wanted,
 * installs the lists, notes each success in InstalledObjects and stores the new mark.
 * forgetInstalled deletes the mark, so that existing entries are installed again even if their
 * texts are the same.
 */
#include "main/server_objects/users_objects.h"

#include "foundation/messages.h"
#include "main/data.h"
#include "main/server_objects/built_in_objects.h"
#include "main/server_objects/installed_objects.h"
#include "platform/ado/query_text.h"
#include "tables/rows_by_sql.h"

#include <QCryptographicHash>
#include <QRegularExpression>

using namespace Qt::StringLiterals;

namespace {

// The numbers 0 and 1 are stored in the table and used in the query, so the order must stay.
enum class Routine { function, procedure }; // USERFUNCS.Rodzaj

QStringList linesOf(const QString &memo) {
    static const QRegularExpression lineEnd(u"\r\n|\n|\r"_s);
    return memo.trimmed().isEmpty() ? QStringList() : memo.split(lineEnd);
}

// What the script makes is called, whatever its entry is; empty when that can't be told.
QString nameInScript(const QStringList &lines) {
    // The first group takes a bracketed name, the second a plain one. A name followed by a dot is
    // a schema other than dbo and is refused: CREATE VIEW sales.Orders gives nothing, and the
    // possessive ++ keeps the match from falling back to "sale".
    static const QRegularExpression creation(
        uR"(\bCREATE\s+(?:OR\s+ALTER\s+)?(?:FUNCTION|PROC(?:EDURE)?|VIEW)\s+(?:\[?dbo\]?\s*\.\s*)?)"
        uR"((?:\[((?:[^\]]|\]\])+)\]|([\w@#$]++))(?!\s*\.))"_s,
        QRegularExpression::CaseInsensitiveOption | QRegularExpression::UseUnicodePropertiesOption);
    const QString script = lines.join(u'\n');
    qsizetype start = 0; // its author may begin with comments
    // Goes on over blanks and skipped passages until passageEnd no longer moves, which is where
    // the code proper begins.
    for (qsizetype end; start < script.size(); start = end)
        if (end = script[start].isSpace() ? start + 1 : ado::passageEnd(script, start); end == start)
            break;
    // Anchored there, so a CREATE further down doesn't count; a script that starts with another
    // statement gives an empty name.
    const QRegularExpressionMatch match = creation.match(script, start, QRegularExpression::NormalMatch,
                                                         QRegularExpression::AnchorAtOffsetMatchOption);
    // One of the two groups is empty. In brackets a doubled ] stands for one: [My]]View] becomes
    // My]View.
    return match.captured(1).replace(u"]]"_s, u"]"_s) + match.captured(2);
}

// People rename an entry and leave its script, or change that later: then the object keeps its former name
// for so long. Another entry of that name comes first.
void nameAsMade(std::vector<ServerObjects::Entry> &entries) {
    // An entry "Report2" whose script creates Report becomes "Report", unless some entry already
    // has that name. Names change during the loop, so of two scripts that create the same object
    // only the first entry takes its name.
    for (ServerObjects::Entry &entry : entries)
        if (const QString made = nameInScript(entry.SQL);
            !made.isEmpty() && std::ranges::none_of(entries, [&made](const ServerObjects::Entry &other) {
                return other.Name.compare(made, Qt::CaseInsensitive) == 0;
            }))
            entry.Name = made;
}

template <typename List>
List readList(const RADOTable &table, const QString &condition = {}) {
    List list;
    // The fixed order matters: it decides which entry nameAsMade serves first, and the digest of
    // the texts depends on it.
    const QString select =
        u"SELECT [Nazwa], [Funkcja], [Bin] FROM %1 %2 ORDER BY [X_I]"_s.arg(table.TableName, condition);
    for (const TDataSet &row : selectRows(commonDatabase, select))
        list.entries.push_back({.Name = row.FieldByName(u"Nazwa").AsString(),
                                .SQL = linesOf(row.FieldByName(u"Funkcja").AsString()),
                                .Bin = row.FieldByName(u"Bin").AsBoolean(),
                                .byUser = true});
    nameAsMade(list.entries);
    return list;
}

QString ofKind(Routine kind) { return u"WHERE [Rodzaj]=%1"_s.arg(int(kind)); }

// Removes the entries that share a name with a built-in object, whichever database either belongs
// to. The built-in list is made only for its names, and retired objects are in it too.
template <typename List>
void leaveToLibrary(List &list, void (*addBuiltIn)(List &)) {
    List builtIn;
    addBuiltIn(builtIn);
    std::erase_if(list.entries, [&](const ServerObjects::Entry &own) {
        return std::ranges::any_of(builtIn.entries, [&](const ServerObjects::Entry &entry) {
            return entry.Name.compare(own.Name, Qt::CaseInsensitive) == 0;
        });
    });
}

// The former version stays in force, which nobody would notice.
void tellOf(const ServerObjects::Failures &failures) {
    QStringList texts;
    for (const ServerObjects::Failure &failure : failures)
        texts += failure.name + u": "_s + failure.reason;
    if (!texts.isEmpty())
        WarningMsg(texts.join(u"\r\n"_s));
}

QString sectionOf(int firm) { return u"Firma_%1"_s.arg(firm); }
const QString markKey = u"UserObjects"_s;

} // namespace

RStoredProc UsersObjects::readProcedures() {
    return readList<RStoredProc>(*DM->UserFuncsT, ofKind(Routine::procedure));
}
RFunc UsersObjects::readFunctions() { return readList<RFunc>(*DM->UserFuncsT, ofKind(Routine::function)); }
RView UsersObjects::readViews() { return readList<RView>(*DM->UserViewsT); }

// Covers names as well as scripts, so a rename alone counts as a change. Without entries the mark
// is empty, like one never written; once the last entry is deleted it differs from the stored
// mark, and the object still gets dropped.
QString UsersObjects::markOfTexts(bool bin) const {
    QCryptographicHash texts(QCryptographicHash::Sha1);
    texts.addData("names noted"); // other than the marks of versions that didn't
    bool any = false;
    const ServerObjects *const lists[] = {&procedures, &views, &functions};
    for (const ServerObjects *list : lists)
        for (const ServerObjects::Entry &entry : list->entries)
            if (entry.Bin == bin) {
                any = true;
                texts.addData((entry.Name + u'\n' + entry.SQL.join(u'\n') + u'\n').toUtf8());
            }
    return any ? QString::fromLatin1(texts.result().toHex()) : QString();
}

void UsersObjects::installChanged(int firm) const {
    const bool bin = firm == 0;
    const QString mark = markOfTexts(bin);
    // The role is asked for only after a change. A login without it leaves the old mark, so a
    // later one with the role still does the work.
    if (mark == DM->ReadProgramIniString(sectionOf(firm), markKey, {}) ||
        !DM->IsRoleMember(u"db_owner"_s, bin))
        return;
    // Copies, since the member lists must stay whole for the mark and for the next database.
    RStoredProc ownProcedures = procedures;
    RFunc ownFunctions = functions;
    leaveToLibrary(ownProcedures, addBuiltInProcedures);
    leaveToLibrary(ownFunctions, addBuiltInFunctions);
    InstalledObjects installed(firm);
    const std::pair<QString, const ServerObjects *> lists[] = {
        {u"PROCEDURE"_s, &ownProcedures}, {u"FUNCTION"_s, &ownFunctions}, {u"VIEW"_s, &views}};
    for (const auto &[word, list] : lists)
        for (const ServerObjects::Entry &entry : list->entries)
            if (entry.Bin == bin)
                installed.keep(word, entry.Name);
    // Needs all the keeps above, or it would drop objects that users still want.
    ServerObjects::Failures failures = installed.dropOthers();
    bool isWhole = failures.empty();
    // Views come last because CREATE VIEW fails if a function that it uses doesn't exist yet.
    for (const auto &[word, list] : lists) {
        const ServerObjects::Failures ofList = bin ? list->InitBin() : list->InitDaneX();
        // Only what went in without a failure is noted, as a noted object may be dropped later.
        for (const ServerObjects::Entry &entry : list->entries)
            if (entry.Bin == bin &&
                std::ranges::find(ofList, entry.Name, &ServerObjects::Failure::name) == ofList.end())
                installed.note(word, entry.Name);
        // A view may read a table of users, which a new firm gets a moment later: the next connection tries
        // again.
        if (list == &views)
            isWhole &= ofList.empty();
        else
            failures.insert(failures.end(), ofList.begin(), ofList.end());
    }
    tellOf(failures);
    // A failed drop or view keeps the old mark, and the next call repeats everything. A failed
    // procedure or function doesn't: it is reported once and tried again when the texts change or
    // the mark is forgotten.
    if (isWhole)
        DM->WriteProgramIniString(sectionOf(firm), markKey, mark);
}

// Called after the library has installed its own objects for a firm, just before users' objects
// are installed again.
void UsersObjects::forgetInstalled(int firm) { DM->DeleteProgramIniKey(sectionOf(firm), markKey); }
