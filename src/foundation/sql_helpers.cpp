/*
 * Runs SQL against the common database or the current company's, which the Bin argument picks
 * through sqlConnection. StatementText prepares each text: unchanged where the session rewrites
 * it, else through the cached NativeQuery. ExecQuery then binds the values itself and runs the
 * statement in the session, while ParseSQL and TableExists open a TADOQuery filled by
 * setStatement. The user log and the user name lookup are built on these. A connection in MainVar
 * may be null: ExecQuery and inTransaction then throw, while ParseSQL gives back a closed query.
 */
#include "foundation/sql_helpers.h"

#include "foundation/connection_strings.h"
#include "foundation/dates/calendar_dates.h"
#include "foundation/field_key.h"
#include "foundation/main_var.h"
#include "foundation/sql_dialect.h"
#include "foundation/stored_constants.h"
#include "platform/ado/ado_query.h"
#include "platform/ado/bracketed_name.h"
#include "platform/dataset/field_value.h"
#include "platform/dataset/params_in_order.h"
#include "platform/system/decimal_point.h"
#include "platform/system/format_number.h"

#include <QCache>
#include <QRegularExpression>

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

// The text goes in before the values, because the values are written into the parameters the query
// holds for that text.
void setStatement(TADOQuery &query, const QString &sql, const SqlParameters &parameters, int timeout) {
    query.CommandTimeout = timeout;
    query.SetSQL(StatementText(sql));
    ParamsInOrder inOrder(query.Parameters);
    for (const auto &[name, value] : parameters) {
        TParam *param = inOrder.find(name);
        (param ? *param : query.Parameters.ParamByName(name)).Value = value;
    }
}

// The Boolean words of a statement in order, without those inside quotes, brackets and comments.
std::vector<QRegularExpressionMatch> booleanWords(const QString &sql) {
    // Quoted texts, bracketed names and comments are matched first and so consumed whole; only the
    // last alternative captures, which is how the loop tells a real word from a skipped stretch.
    // The look-behind also rules out :True, @true and t.True, which are a parameter, a variable
    // and a column.
    static const QRegularExpression wordOrSkipped(
        uR"('[^']*'|"[^"]*"|\[(?:[^\]]++|\]\])*+\]|--[^\n]*|/\*.*?\*/|(?<![\w@#$:.])(true|false)(?![\w@#$]))"_s,
        QRegularExpression::CaseInsensitiveOption | QRegularExpression::DotMatchesEverythingOption |
            QRegularExpression::UseUnicodePropertiesOption);
    std::vector<QRegularExpressionMatch> words;
    for (const QRegularExpressionMatch &match : wordOrSkipped.globalMatch(sql))
        if (match.hasCaptured(1))
            words.push_back(match);
    return words;
}

} // namespace

TADOConnection *sqlConnection(bool Bin) {
    return Bin ? MainVar::mainBinConnection : MainVar::mainDaneXConnection;
}

namespace {

QString readNativeQuery(QString sql) {
    // A word is changed only when an exactly written one stands at its place or after it, so a
    // text without "True" and "False" in this spelling needs no search.
    if (sql.contains(u"True") || sql.contains(u"False")) {
        const auto words = booleanWords(sql);
        // Backwards, so that the places of the words before stay right.
        bool trueSeen = false, falseSeen = false;
        for (auto word = words.rbegin(); word != words.rend(); ++word) {
            const QString text = word->captured(1);
            const bool isTrue = text.size() == 4;
            // Each value has its own flag: in "a=TRUE and b=False" the False becomes 0, but TRUE
            // stays, as no exact True follows it.
            bool &exactSeen = isTrue ? trueSeen : falseSeen;
            exactSeen |= text == (isTrue ? u"True" : u"False");
            if (exactSeen)
                sql.replace(word->capturedStart(1), text.size(),
                            isTrue ? sqlDialect().trueLiteral() : u"0"_s);
        }
    }
    return sqlDialect().translate(sql);
}

// For each place of the text. They mostly stand in its order.
std::vector<ado::Parameter> valuesFor(const ado::QueryText &query, const SqlParameters &parameters) {
    const auto named = [](const QString &name) {
        return [&name](const auto &known) { return name.compare(known, Qt::CaseInsensitive) == 0; };
    };
    // A given value that the text doesn't name is an error. The name at the same place is compared
    // first, and the search without regard to case runs only when that differs. The reverse is
    // allowed: a name in the text without a value is sent as an empty Variant.
    for (size_t place = 0; place < parameters.size(); ++place)
        if (const QString &name = parameters[place].first;
            query.distinctNames.value(qsizetype(place)) != name &&
            std::ranges::none_of(query.distinctNames, named(name)))
            throw DatabaseError(u"Parameter '%1' not found"_s.arg(name));
    std::vector<ado::Parameter> values;
    // A name may stand in the text more than once. With ":A, :B, :A" and the values A and B, next
    // moves from A to B and then to the end, so the third place searches from the start and finds
    // A again.
    auto next = parameters.begin();
    for (const QString &name : query.names) {
        if (next == parameters.end() || next->first != name)
            next = std::ranges::find_if(parameters, named(name), &SqlParameters::value_type::first);
        values.push_back(
            {.value = next == parameters.end() ? Variant() : fieldValue(TFieldType::Unknown, next->second)});
        // Adds 0 at the end, so the iterator never passes it.
        next += next != parameters.end();
    }
    return values;
}

} // namespace

QString NativeQuery(const QString &S) {
    // The limit counts letters of the source texts, not entries. Each text costs its length plus
    // one, so that an empty one has a cost too.
    constexpr qsizetype lettersKept = 2'000'000;
    static QCache<QString, QString> known(lettersKept);
    static const SqlDialect *dialect = nullptr;
    if (std::exchange(dialect, &sqlDialect()) != dialect)
        known.clear();
    if (const QString *native = known.object(S))
        return *native;
    const QString native = readNativeQuery(S);
    // The cache owns the copy and deletes it at once if it costs more than the whole limit, so the
    // local string is returned and not the inserted one.
    known.insert(S, new QString(native), S.size() + 1);
    return native;
}

QString StatementText(const QString &SQL) {
    // Rewriting here as well would put the text through the dialect twice.
    return sqlDialect().rewritesInSession() ? SQL : NativeQuery(SQL);
}

int ExecQuery(const QString &SQL, bool Bin, int Timeout) { return ExecQuery(SQL, {}, Bin, Timeout); }

int ExecQuery(const QString &SQL, const SqlParameters &Parameters, bool Bin, int Timeout) {
    TADOConnection *connection = sqlConnection(Bin);
    if (!connection)
        throw DatabaseError(u"The database is not connected"_s);
    const ado::QueryText query = ado::knownQueryText(StatementText(SQL));
    std::vector<ado::Parameter> values = valuesFor(query, Parameters);
    const auto results = connection->Session().execute(
        query.text, values, {.timeoutSeconds = Timeout, .writes = &connection->Writes()});
    // Results without a count carry a negative number. The first real count is returned, not the
    // sum: counts of -1, 3 and 5 give 3, and no count at all gives -1.
    const auto counted =
        std::ranges::find_if(results, [](const auto &result) { return result.rowsAffected >= 0; });
    return counted == results.end() ? -1 : int(counted->rowsAffected);
}

std::unique_ptr<TADOQuery> ParseSQL(const QString &SQL, bool Bin, int Timeout) {
    return ParseSQL(SQL, {}, Bin, Timeout);
}

std::unique_ptr<TADOQuery> ParseSQL(const QString &SQL, const SqlParameters &Parameters, bool Bin,
                                    int Timeout) {
    auto query = std::make_unique<TADOQuery>();
    TADOConnection *connection = sqlConnection(Bin);
    query->SetConnection(connection);
    // The caller gets a query object in any case and must test Active() before reading fields, as
    // Lib::GetUserName does.
    if (!connection || !connection->Connected())
        return query;
    query->AutoCalcFields = false;
    setStatement(*query, SQL, Parameters, Timeout);
    // Disabled before opening, so that moving through the rows notifies no controls. Nothing here
    // enables them again.
    query->DisableControls();
    query->Open();
    return query;
}

void inTransaction(bool Bin, const std::function<void()> &work) {
    TADOConnection *connection = sqlConnection(Bin);
    if (!connection)
        throw DatabaseError(u"The database is not connected"_s);
    // An exception from nested work passes through without a rollback here; an outer inTransaction
    // that receives it undoes everything, including what was done before the nested call.
    if (connection->InTransaction())
        return work();
    connection->BeginTrans();
    try {
        work();
        // The commit is inside the try, so a commit that fails is rolled back too if the
        // transaction is still open.
        connection->CommitTrans();
    } catch (...) {
        if (connection->InTransaction()) // some errors end it on the server
            connection->RollbackTrans();
        throw;
    }
}

bool TableExists(const QString &TableName, bool Bin, const QString &Database) {
    try {
        // Declared before the query, so it is destroyed after the query that uses it.
        TADOConnection ownConnection;
        TADOConnection *connection = sqlConnection(Bin);
        if (!Database.isEmpty()) {
            ownConnection.ConnectionString = administrativeConnectionString(Database);
            connection = &ownConnection;
        }
        TADOQuery query;
        query.SetConnection(connection);
        const SqlDialect::Question question = sqlDialect().tableNamed(TableName);
        // Passes the query's own timeout back to it, which leaves the default in force.
        setStatement(query, question.sql, question.parameters, query.CommandTimeout);
        query.Open();
        return !query.IsEmpty();
    } catch (const Exception &) {
        return false;
    }
}

// Builds the expression from the layout of a coded value: marker at places 1 to 8, shift at 9,
// length at 10, text from 11. A value without the marker comes out unchanged through the else
// branch. Count must be at least 1, or substring would have nothing to cut; a longer text loses
// what lies beyond Count.
QString DecodeFieldSQL(const QString &Owner, const QString &Column, int Count) {
    if (MainVar::mainFieldKey.isEmpty() || !sqlDialect().can.serverObjects) // then the fields decode it
        return Column;
    const auto codeAt = [&](int place) {
        return u"%1fn_Ord(substring(%2,%3,1))"_s.arg(Owner, Column).arg(place);
    };
    // fn_Byte brings a difference back into 0 to 255.
    const auto lowered = [&](int place, const QString &by) {
        return u"%1fn_Byte(%2-%3)"_s.arg(Owner, codeAt(place), by);
    };
    const auto keyByte = [](int place) { return QString::number(fieldKeyByte(place)); };

    QStringList marker, letters;
    // Only the first four places of the marker are compared. Places count from 1, the array from
    // 0.
    for (int place = 1; place <= 4; ++place)
        marker += u"(%1=%2)"_s.arg(lowered(place, keyByte(place))).arg(codedValueMarker[size_t(place - 1)]);
    // The value stands behind the marker of eight characters, its shift and its length.
    const QString shift = codeAt(9) + u'-';
    // Length and letters are both lowered by the shift and by a key byte: byte 1 for the length,
    // byte i + 2 for letter i. With a shift of 5, a key byte of 7 and a stored code of 20, the
    // result is 8.
    for (int i = 0; i < Count; ++i)
        letters += u"char(%1)"_s.arg(lowered(i + 11, shift + keyByte(i + 2)));
    return u"case when %1 then substring((%2),1,%3) else %4 end"_s.arg(
        marker.join(u" and "), letters.join(u'+'), lowered(10, shift + keyByte(1)), Column);
}

QString bracketed(const QString &name) { return ado::bracketedName(name); }

// The point is forced because a decimal comma would split the number into two values inside a
// statement.
QString SQLFormatFloat(double X) { return formatFloat(u"0.0000", X, withDecimalPoint()); }

void WriteUserLog(const QString &Title, const QString &Value) {
    AddUserLogRow(Title, u"Value%"_s + Value + u"\r\n"_s, MainVar::mainFirmaIde);
}

void AddUserLogRow(const QString &Title, const QString &Lines, int Firm) {
    using namespace MainVar;
    // Read once, so that date and time can't fall on different sides of midnight.
    const TDateTime moment = now();
    // The row goes to the common database whatever the firm. A null Lines is stored as NULL, an
    // empty one as text.
    ExecQuery(u"INSERT INTO USERLOG ([X_IUSER],[TITLE],[DATE],[TIME],[VALUE],[X_IFIRMA])"
              u" VALUES (:User,:Title,:Date,:Time,:Value,:Firm)"_s,
              {{u"User"_s, mainUserIde},
               {u"Title"_s, Title},
               {u"Date"_s, Variant::dateTime(dateOf(moment))},
               {u"Time"_s, Variant::dateTime(wholeSeconds(moment))},
               {u"Value"_s, Lines.isNull() ? Variant() : Variant(Lines)},
               {u"Firm"_s, Firm}},
              commonDatabase, 60);
}

// NOLOCK keeps the lookup from waiting for someone's open transaction, at the price that an
// uncommitted name may be read.
QString Lib::GetUserName(int Ide) {
    const auto query = ParseSQL(u"SELECT [Nazwa] FROM USERS WITH (NOLOCK) WHERE [X_I]=:Ide"_s,
                                {{u"Ide"_s, Ide}}, commonDatabase, 60);
    return query->Active() && !query->IsEmpty() ? query->FieldByName(u"Nazwa").AsString() : QString();
}
